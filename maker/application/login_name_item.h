#pragma once

#include "framework/controls/behaviour/list_items.h"
#include "maker/people/login_name.h"

// A class, a student or a teacher as a row of a list. A name that is too long ends in "...".
class ICtrlLoginNameItem : public ICtrlListItem {
 public:
  // `text` is the name in the order that the teacher chose.
  ICtrlLoginNameItem(const SLoginNameObj& login, const SString& text)
      : login_(login), text_(text) {}

  const SLoginNameObj& GetLogin() const { return login_; }

  SString GetText() const override { return text_; }
  void Draw(const SRect& row, SDrawObj& port, bool selected, ICtrlList& list,
            bool focusFrame) override;
  void DrawContent(const SRect& row, SDrawObj& port, bool selected, ICtrlList& list,
                   bool focusFrame) override;
  int32_t GetHeight(SDrawObj& port) const override;

 private:
  const SLoginNameObj login_;
  const SString text_;
};
