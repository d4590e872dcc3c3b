#pragma once

#include "framework/controls/behaviour/list_items.h"
#include "maker/people/login_name.h"

// A class, a student or a teacher as a row of a list.
class ICtrlLoginNameItem : public ICtrlStrListItem {
 public:
  // `text` is the name in the order that the teacher chose.
  ICtrlLoginNameItem(const SLoginNameObj& login, const SString& text)
      : ICtrlStrListItem(text), login_(login) {}

  const SLoginNameObj& GetLogin() const { return login_; }

  void Draw(const SRect& row, SDrawObj& port, bool selected, ICtrlList& list,
            bool focusFrame) override;
  void DrawContent(const SRect& row, SDrawObj& port, bool selected, ICtrlList& list,
                   bool focusFrame) override;
  int32_t GetHeight(SDrawObj& port) const override;

 private:
  const SLoginNameObj login_;
};
