#pragma once

#include <string>

#include "app/shell/box_screen.h"

// What the two dialogs of the spelling check have in common: a field and a list of words. Objects
// are put on the screen, and Tab walks, in the order of the calls.
class SSpellingDialogScreen : public SBoxScreen {
 public:
  explicit SSpellingDialogScreen(SScreenContainer* dialog);

 protected:
  void AddLabel(SSobStdStaticText& label, const SString& text, const SRect& rect);
  void AddField(const SRect& rect, const SString& text);
  void AddList(const SRect& rect, uint16_t id);  // its scroll bar stands behind the rectangle

  void AddWord(const std::string& word);  // to the list

  SBoxEditText field_;
  SBoxList list_;

 private:
  SBoxScrollBar bar_;
};
