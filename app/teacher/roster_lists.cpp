#include "app/teacher/roster_lists.h"

#include <algorithm>

#include "app/shell/tpw_app.h"
#include "framework/controls/behaviour/ctrl_popup_menu.h"
#include "framework/controls/on_screen/sob_list.h"
#include "framework/media/objects/sob_container.h"
#include "maker/application/login_name_item.h"

SString FormatRosterName(const SLoginNameObj& login) {
  return STPWApp::Get().FormatDisplayName(login);
}

SLoginList ReadRoster(const SLoginNameObj* classLogin) {
  SUserStore& store = STPWApp::Get().GetStore();
  SLoginList names;
  if (classLogin) {
    store.ReadStudentList(&names, *classLogin);
  } else {
    store.ReadClassList(&names);
  }
  std::ranges::stable_sort(names, [](const SLoginNameObj& a, const SLoginNameObj& b) {
    return FormatRosterName(a).CompareNoCase(FormatRosterName(b)) < 0;
  });
  return names;
}

void FillRosterList(SSobCtrlList& list, SLoginList& names, const SLoginNameObj* classLogin) {
  names = ReadRoster(classLogin);
  SSobContainer* container = list.GetContainer();  // draws once, at the end
  if (container) container->BeginChange();
  list.DeleteAllItems();
  for (const SLoginNameObj& name : names) {
    list.AddItem(std::make_unique<ICtrlLoginNameItem>(name, FormatRosterName(name)));
  }
  if (container) container->EndChange();
}

void FillRosterPopup(ICtrlPopupMenu& popup, SLoginList& names, const SLoginNameObj* classLogin,
                     const SString& firstItem) {
  names = ReadRoster(classLogin);
  popup.RemoveAllItems();
  if (!firstItem.IsEmpty()) popup.AddItem(firstItem);
  for (const SLoginNameObj& name : names) popup.AddItem(FormatRosterName(name));
  popup.SetValue(popup.GetItemCount() > 0 ? 0 : -1);
  popup.SetEnabled(popup.GetItemCount() > 0);
}
