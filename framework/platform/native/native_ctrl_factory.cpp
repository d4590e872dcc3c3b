#include "framework/platform/native/native_ctrl_factory.h"

#include "framework/controls/behaviour/ctrl_toggle.h"
#include "framework/platform/native/native_controls.h"
#include "framework/platform/native/native_edit_text.h"
#include "framework/platform/native/native_list.h"
#include "framework/platform/native/native_popup_menu.h"

namespace {

constexpr SCtrlMaker kMakers[] = {
    {CtrlKind::kButton, MakeCtrl<SNativeButton>},
    {CtrlKind::kDivider, MakeCtrl<SNativeDivider>},
    {CtrlKind::kEditText, MakeCtrl<SNativeEditText>},
    {CtrlKind::kList, MakeCtrl<SNativeList>},
    {CtrlKind::kPanel, MakeCtrl<SNativePanel>},
    {CtrlKind::kPopupMenu, MakeCtrl<SNativePopupMenu>},
    {CtrlKind::kRadioGroup, MakeCtrl<ICtrlRadioGroup>},
    {CtrlKind::kDefaultRing, MakeCtrl<SNativeDefaultRing>},
    {CtrlKind::kScrollBar, MakeCtrl<SNativeScrollBar>},
    {CtrlKind::kStaticText, MakeCtrl<SNativeStaticText>},
    {CtrlKind::kTable, MakeCtrl<STableCtrlNative>},
};

}  // namespace

// Lists are made as well, but not announced: layouts leave them to the looks of screens.
bool SNativeCtrlFactory::IsKnownKind(CtrlKind kind) const {
  return kind != CtrlKind::kList && FindCtrlMaker(kMakers, kind);
}

std::unique_ptr<IControl> SNativeCtrlFactory::CreateControl(CtrlKind kind) {
  const SCtrlMaker* maker = FindCtrlMaker(kMakers, kind);
  return maker ? maker->make() : nullptr;
}
