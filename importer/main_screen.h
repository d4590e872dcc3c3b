#pragma once

#include "app/shell/box_controls.h"
#include "app/shell/product_font.h"
#include "framework/media/objects/text_sob.h"
#include "framework/media/screens/sob_screen.h"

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
  SString GetPath();
  void BrowseForPath();

  // The folder that was found or chosen. The field can't show every letter that a path may have.
  SString offered_;
  SProductFont titleFont_{18};
  SProductFont font_{16};
  STextSob title_;
  STextSob explanation_;
  STextSob prompt_;
  STOGroupBox group_;
  SBoxEditText path_;
  SBoxButton browse_;
  SBoxButton import_;
  SBoxButton exit_;
};

}  // namespace importer
