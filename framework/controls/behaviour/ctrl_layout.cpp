#include "framework/controls/behaviour/ctrl_layout.h"

#include <algorithm>

#include "framework/controls/behaviour/ctrl_factory.h"
#include "framework/controls/behaviour/ctrl_manager.h"
#include "framework/controls/behaviour/ctrl_toggle.h"
#include "framework/foundation/data_stream.h"
#include "framework/foundation/stream_src_memory.h"

namespace {

constexpr uint32_t kVersion = 0x100;
constexpr uint16_t kNone = 0xFFFF;

using Controls = std::vector<std::unique_ptr<IControl>>;

IControl* Get(const Controls& controls, uint16_t index) {
  return index < controls.size() ? controls[index].get() : nullptr;
}

void ReadRadioGroups(SDataStream& stream, const Controls& controls) {
  uint16_t index = kNone;
  while (stream.ReadValue(&index) && index != kNone) {
    IControl* group = Get(controls, index);
    const bool isGroup = group && group->GetKind() == CtrlKind::kRadioGroup;
    uint16_t count = 0;
    stream.ReadValue(&count);
    for (uint16_t i = 0; i < count && stream.ReadValue(&index); ++i) {
      IControl* button = Get(controls, index);
      if (isGroup && button && button->GetKind() == CtrlKind::kRadioButton) {
        static_cast<ICtrlRadioGroup*>(group)->AddButton(static_cast<ICtrlRadioBtn*>(button));
      }
    }
  }
}

void ReadLinks(SDataStream& stream, const Controls& controls) {
  uint16_t index = kNone;
  while (stream.ReadValue(&index) && index != kNone) {
    IControl* source = Get(controls, index);
    uint32_t count = 0;
    stream.ReadValue(&count);
    for (uint32_t i = 0; i < count; ++i) {
      uint16_t event = 0, action = 0;
      stream.ReadValue(&event);
      stream.ReadValue(&action);
      if (!stream.ReadValue(&index)) return;
      IControl* target = Get(controls, index);
      if (source && target) {
        source->AddLink(static_cast<LinkEvent>(event), target, static_cast<LinkAction>(action));
      }
    }
  }
}

}  // namespace

bool WriteCtrlLayout(SDataStream& stream, const std::vector<IControl*>& controls) {
  const auto indexOf = [&controls](const IControl* control) {
    const auto found = std::find(controls.begin(), controls.end(), control);
    return found == controls.end() ? kNone : static_cast<uint16_t>(found - controls.begin());
  };
  stream.WriteLong(kVersion);
  stream.WriteLong(static_cast<uint32_t>(controls.size()));
  for (const IControl* control : controls) {
    if (!control->WriteLayout(stream)) return false;
  }
  for (const IControl* control : controls) {
    if (control->GetKind() != CtrlKind::kRadioGroup) continue;
    const auto& group = static_cast<const ICtrlRadioGroup&>(*control);
    if (group.GetButtonCount() == 0) continue;
    stream.WriteValue(indexOf(control));
    stream.WriteValue(static_cast<uint16_t>(group.GetButtonCount()));
    for (int i = 0; i < group.GetButtonCount(); ++i) stream.WriteValue(indexOf(group.GetButton(i)));
  }
  stream.WriteValue(kNone);
  for (const IControl* control : controls) {
    if (control->GetLinks().empty()) continue;
    stream.WriteValue(indexOf(control));
    stream.WriteLong(static_cast<uint32_t>(control->GetLinks().size()));
    for (const IControl::Link& link : control->GetLinks()) {
      stream.WriteValue(static_cast<uint16_t>(link.event));
      stream.WriteValue(static_cast<uint16_t>(link.action));
      stream.WriteValue(indexOf(link.target));
    }
  }
  return stream.WriteValue(kNone);
}

bool ReadCtrlLayout(SDataStream& stream, ICtrlFactory& factory, Controls& controls) {
  uint32_t count = 0;
  bool good = stream.ReadLongAndCompare(kVersion) && stream.ReadValue(&count);
  for (uint32_t i = 0; good && i < count; ++i) {
    uint32_t kind = 0;
    stream.ReadValue(&kind);
    auto control = factory.CreateControl(static_cast<CtrlKind>(kind));
    good = control && control->ReadLayout(stream);
    if (good) controls.push_back(std::move(control));
  }
  if (good) ReadRadioGroups(stream, controls);
  if (good) ReadLinks(stream, controls);
  if (good && !stream.HasError()) return true;
  controls.clear();
  return false;
}

// --- The control manager's part

bool SCtrlManager::WriteLayout(SDataStream& stream) const {
  Controls controls = controls_;
  std::erase(controls, ring_.get());
  return WriteCtrlLayout(stream, controls);
}

bool SCtrlManager::ReadLayout(SDataStream& stream) {
  RemoveAllControls();
  if (!factory_ || !ReadCtrlLayout(stream, *factory_, owned_)) return false;
  for (const auto& control : owned_) {
    AddControl(control.get());
    factory_->AttachControl(control.get(), control->GetKind());
  }
  return true;
}

bool SCtrlManager::CopyFrom(const SCtrlManager& other) {
  if (&other == this) return true;
  if (!factory_) factory_ = other.factory_;
  SStreamSrcMemory memory;
  {
    SDataStream writer(SOpenMode::kWrite, memory);
    if (!other.WriteLayout(writer)) return false;
    writer.Finish(true);
  }
  SDataStream reader(SOpenMode::kRead, memory);
  return ReadLayout(reader);
}
