#include "framework/controls/std_ctrl_factory.h"

#include "framework/controls/sob_default_ring.h"
#include "framework/controls/std_controls.h"
#include "framework/controls/std_popup_menu.h"
#include "framework/controls/std_scroll_bar.h"
#include "framework/media/screen_container.h"

namespace {

template <class Control>
std::unique_ptr<IControl> Make() {
  return std::make_unique<Control>();
}

struct Entry {
  CtrlKind kind;
  std::unique_ptr<IControl> (*make)();
};
constexpr Entry kControls[] = {
    {CtrlKind::kButton, Make<SSobStdButton>},
    {CtrlKind::kCheckBox, Make<SSobStdCheckBox>},
    {CtrlKind::kDivider, Make<SSobStdDivider>},
    {CtrlKind::kEditText, Make<SSobStdEditText>},
    {CtrlKind::kGroupBox, Make<SSobStdGroupBox>},
    {CtrlKind::kPopupMenu, Make<SSobStdPopupMenu>},
    {CtrlKind::kRadioButton, Make<SSobStdRadioBtn>},
    {CtrlKind::kRadioGroup, Make<ICtrlRadioGroup>},
    {CtrlKind::kDefaultRing, Make<SSobStdDefaultRing>},
    {CtrlKind::kScrollBar, Make<SSobStdScrollBar>},
    {CtrlKind::kStaticText, Make<SSobStdStaticText>},
};

const Entry* Find(CtrlKind kind) {
  for (const Entry& entry : kControls) {
    if (entry.kind == kind) return &entry;
  }
  return nullptr;
}

}  // namespace

bool SSobStdCtrlFactory::IsKnownKind(CtrlKind kind) const { return Find(kind) != nullptr; }

std::unique_ptr<IControl> SSobStdCtrlFactory::CreateControl(CtrlKind kind) {
  const Entry* entry = Find(kind);
  return entry ? entry->make() : nullptr;
}

void SSobStdCtrlFactory::AttachControl(IControl* control, CtrlKind) {
  if (auto* object = dynamic_cast<SSob*>(control)) object->SetContainer(container_);
}

void SSobStdCtrlFactory::DetachControl(IControl* control, CtrlKind kind) {
  if (kind != CtrlKind::kDefaultRing) return;
  if (auto* object = dynamic_cast<SSob*>(control)) object->SetContainer(nullptr);
}

std::unique_ptr<IControl> SSobScreenCtrlFactory::CreateControl(CtrlKind kind) {
  if (kind == CtrlKind::kDefaultRing) return window_.CreateDefaultRing();
  return SSobStdCtrlFactory::CreateControl(kind);
}
