#pragma once

#include "app/shell/product_font.h"
#include "app/teacher/to_controls.h"
#include "framework/media/sob_screen.h"
#include "framework/media/text_sob.h"

namespace importer {

// The one working page of the utility: where the old data lie, and the button that starts.
class SMainScreen : public SSobScreen {
 public:
  explicit SMainScreen(SScreenContainer* host);

  void Started() override;
  bool ReceiveCtrlNotify(uint16_t id, uint16_t code) override;

  // Shows how it went in a box.
  void ImportData();

 private:
  void AddText(STextSob& text, const SRect& rect, const SString& words, uint16_t font);
  void AddButton(STOButton& button, const SRect& rect, int textId, uint16_t id);
  void BrowseForPath();

  SProductFont titleFont_{18};
  SProductFont font_{16};
  STextSob title_;
  STextSob explanation_;
  STextSob prompt_;
  STOGroupBox group_;
  STOEditText path_;
  STOButton browse_;
  STOButton import_;
  STOButton exit_;
};

}  // namespace importer
