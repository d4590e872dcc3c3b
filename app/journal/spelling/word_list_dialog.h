#pragma once

#include <string_view>

#include "framework/media/screens/screen_dialog.h"

class SSpellChecker;

// Shows the words of the personal dictionary, to add and to remove some.
//
//   SWordListWindow(checker, "Zac").DoModal();
class SWordListWindow : public SScreenDialog {
 public:
  // The word stands ready to be added; it may be empty.
  SWordListWindow(SSpellChecker& checker, std::string_view word);
};
