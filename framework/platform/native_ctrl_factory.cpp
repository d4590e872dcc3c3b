#include "framework/platform/native_ctrl_factory.h"

#include "framework/controls/ctrl_toggle.h"
#include "framework/platform/native_controls.h"
#include "framework/platform/native_edit_text.h"
#include "framework/platform/native_list.h"
#include "framework/platform/native_popup_menu.h"

namespace {

template <class Control>
std::unique_ptr<IControl> Make() {
  return std::make_unique<Control>();
}

struct Entry {
  CtrlKind kind;
  std::unique_ptr<IControl> (*make)();
};

constexpr Entry kEntries[] = {
    {CtrlKind::kButton, Make<SNativeButton>},
    {CtrlKind::kDivider, Make<SNativeDivider>},
    {CtrlKind::kEditText, Make<SNativeEditText>},
    {CtrlKind::kList, Make<SNativeList>},
    {CtrlKind::kPanel, Make<SNativePanel>},
    {CtrlKind::kPopupMenu, Make<SNativePopupMenu>},
    {CtrlKind::kRadioGroup, Make<ICtrlRadioGroup>},
    {CtrlKind::kDefaultRing, Make<SNativeDefaultRing>},
    {CtrlKind::kScrollBar, Make<SNativeScrollBar>},
    {CtrlKind::kStaticText, Make<SNativeStaticText>},
    {CtrlKind::kTable, Make<STableCtrlNative>},
};

}  // namespace

// Lists are made as well, but not announced: layouts leave them to the looks of screens.
bool SNativeCtrlFactory::IsKnownKind(CtrlKind kind) const {
  for (const Entry& entry : kEntries) {
    if (entry.kind == kind) return kind != CtrlKind::kList;
  }
  return false;
}

std::unique_ptr<IControl> SNativeCtrlFactory::CreateControl(CtrlKind kind) {
  for (const Entry& entry : kEntries) {
    if (entry.kind == kind) return entry.make();
  }
  return nullptr;
}
