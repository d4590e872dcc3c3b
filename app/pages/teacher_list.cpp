#include "app/pages/teacher_list.h"

#include "framework/media/pools/dat_file_manager.h"
#include "framework/platform/events/key_view.h"
#include "maker/application/box_fields.h"
#include "maker/application/login_name_item.h"
#include "maker/application/orb_app.h"

STeacherList::~STeacherList() {
  list_.AttachScrollBar(kVertical, nullptr);
  list_.SetFocusPicture(nullptr);
}

int STeacherList::List::HandleKey(uint8_t code, const KeyEvent& event, char ch) {
  return SelectFirstByArrow(*this, code) ? kKeyHandled : SSobCtrlList::HandleKey(code, event, ch);
}

void STeacherList::Add(const SLoginNameObj& teacher) {
  list_.AddItem(std::make_unique<ICtrlLoginNameItem>(teacher, teacher.GetDisplayName()));
}

void STeacherList::Create(SSobContainer* container, SMsgReceiver* receiver) {
  const auto show = [container](SSprite& sprite, const char* name, int layer) {
    sprite.ShowFrame(SDatFileManager::GetPoolAnimation(name, true), 0);
    sprite.SetLayer(layer);
    sprite.SetContainer(container);
  };
  show(ground_, "TCHRLIST_BKGND_NETWORK", 1);
  show(highlight_, "TCHRLIST_HIGHLIGHT_NETWORK", 4);
  scrollBar_.SetAnimation(SDatFileManager::GetPoolAnimation("TEACHER_SCROLL", true));
  scrollBar_.SetLayer(4);
  scrollBar_.SetContainer(container);

  SOrbApp& app = SOrbApp::Get();
  list_.SetId(kId);
  list_.SetReceiver(receiver);
  list_.SetSorted(true);
  list_.SetLayer(4);
  list_.SetBoundsAndFont({10, 27, 142, 165}, app.GetInterfaceFont());
  list_.SetFocusPicture(&highlight_);
  list_.AttachScrollBar(kVertical, &scrollBar_);
  list_.SetContainer(container);

  for (const SLoginNameObj& teacher : app.GetLoginLists().teachers) Add(teacher);
  if (const SLoginNameObj* present = app.GetStore().GetCurrentTeacher()) {
    const SString name = present->GetDisplayName();
    if (list_.FindItemText(name) < 0) Add(*present);
    list_.SetText(name);
  }
  list_.TakeFocus();
}

void STeacherList::TakeChosen() {
  const auto* item = static_cast<ICtrlLoginNameItem*>(list_.GetItem(list_.GetValue()));
  SOrbApp::Get().GetStore().SetCurrentTeacher(item ? &item->GetLogin() : nullptr);
}
