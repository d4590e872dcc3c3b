#include "app/journal/spelling/spelling_dialog_screen.h"

namespace {

constexpr SSize kSize{315, 345};
constexpr int32_t kLongestText = 50;

// A row that leaves the list's edge free.
class SWordItem : public ICtrlStrListItem {
 public:
  using ICtrlStrListItem::ICtrlStrListItem;
  void Draw(const SRect& row, SDrawObj& port, bool selected, ICtrlList& list,
            bool focusFrame) override {
    ICtrlStrListItem::Draw(SRect(row).Inset(5, 0), port, selected, list, focusFrame);
  }
};

}  // namespace

SSpellingDialogScreen::SSpellingDialogScreen(SScreenContainer* dialog)
    : SBoxScreen(dialog, kSize) {}

void SSpellingDialogScreen::AddLabel(SSobStdStaticText& label, const SString& text,
                                     const SRect& rect) {
  label.Create(text, rect, font_, HAlign::kLeft, VAlign::kMiddle);
  label.SetContainer(GetContainer());
}

void SSpellingDialogScreen::AddField(const SRect& rect, const SString& text) {
  field_.Create(text, HAlign::kLeft, rect, font_);
  field_.SetAlignment(HAlign::kLeft, VAlign::kMiddle);
  field_.SetMaxLength(kLongestText);
  field_.SetContainer(GetContainer());
}

void SSpellingDialogScreen::AddList(const SRect& rect, uint16_t id) {
  list_.SetBoundsAndFont(rect, font_);
  list_.SetId(id);
  JoinScrollBar(list_, bar_);
  list_.SetContainer(GetContainer());
  bar_.SetContainer(GetContainer());
}

void SSpellingDialogScreen::AddWord(const std::string& word) {
  list_.AddItem(std::make_unique<SWordItem>(word));
}
