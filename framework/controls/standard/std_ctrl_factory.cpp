#include "framework/controls/standard/std_ctrl_factory.h"

#include "framework/controls/on_screen/sob_default_ring.h"
#include "framework/controls/standard/std_controls.h"
#include "framework/controls/standard/std_popup_menu.h"
#include "framework/controls/standard/std_scroll_bar.h"
#include "framework/media/screens/screen_container.h"

namespace {

constexpr SCtrlMaker kMakers[] = {
    {CtrlKind::kButton, MakeCtrl<SSobStdButton>},
    {CtrlKind::kCheckBox, MakeCtrl<SSobStdCheckBox>},
    {CtrlKind::kDivider, MakeCtrl<SSobStdDivider>},
    {CtrlKind::kEditText, MakeCtrl<SSobStdEditText>},
    {CtrlKind::kGroupBox, MakeCtrl<SSobStdGroupBox>},
    {CtrlKind::kPopupMenu, MakeCtrl<SSobStdPopupMenu>},
    {CtrlKind::kRadioButton, MakeCtrl<SSobStdRadioBtn>},
    {CtrlKind::kRadioGroup, MakeCtrl<ICtrlRadioGroup>},
    {CtrlKind::kDefaultRing, MakeCtrl<SSobStdDefaultRing>},
    {CtrlKind::kScrollBar, MakeCtrl<SSobStdScrollBar>},
    {CtrlKind::kStaticText, MakeCtrl<SSobStdStaticText>},
};

}  // namespace

bool SSobStdCtrlFactory::IsKnownKind(CtrlKind kind) const {
  return FindCtrlMaker(kMakers, kind) != nullptr;
}

std::unique_ptr<IControl> SSobStdCtrlFactory::CreateControl(CtrlKind kind) {
  const SCtrlMaker* maker = FindCtrlMaker(kMakers, kind);
  return maker ? maker->make() : nullptr;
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
