#include "app/journal/print_preview.h"

#include <algorithm>

#include "app/journal/journal_print_job.h"
#include "app/journal/text/journal_pages.h"
#include "app/journal/texts.h"
#include "app/shell/box_screen.h"
#include "framework/controls/behaviour/ctrl_manager.h"
#include "framework/media/objects/rect_sobs.h"
#include "framework/platform/drawing/palette.h"
#include "framework/platform/events/action.h"
#include "framework/platform/events/key_codes.h"
#include "framework/platform/events/msg.h"
#include "framework/platform/menus/commands.h"
#include "maker/application/orb_app.h"

namespace {

// One page in small, with its header and footer. It is drawn in full size first, so that its lines
// break where they will on paper.
class SPageSob : public SSob {
 public:
  SPageSob(const SJournalPages& pages, const SString& title) : pages_(pages), title_(title) {}

  void Place(const SRect& bounds) {
    bounds_ = bounds;
    Render();
  }
  void SetPage(int page) {
    page_ = page;
    BeginChange();
    Render();
    EndChange();
  }

  void Draw(const SRect& area, SScreenPort& port) override {
    SDrawState state(port);
    port.PushClip();
    port.ClipTo(SRect(bounds_).Intersect(area), true);
    small_.CopyTo(port, bounds_.left, bounds_.top, small_.GetWidth(), small_.GetHeight(), 0, 0);
    port.PopClip();
  }

 private:
  static constexpr int32_t kBand = 24;  // above and below the text, in full size

  void Render() {
    const SSize& size = pages_.GetSize();
    const SRect page(0, kBand, size.cx, kBand + size.cy);
    const SRect sheet(0, 0, size.cx, page.bottom + kBand);
    SOffscreenPort full(sheet.right, sheet.bottom);
    {
      SDrawState state(full);
      full.FillRect(sheet, kWhite);
      pages_.Draw(full, page_, page);
      full.SetFont(font_);
      SDateRec today;
      today.SetToNow();
      const SString footer = today.Format(kLongDate) + SString().Format(text::kPreviewPage, page_);
      constexpr uint16_t kFormat = kTextCenter | kTextSingleLine;
      full.DrawTextInRect(title_, {0, 0, sheet.right, kBand}, kFormat);
      full.DrawTextInRect(footer, {0, page.bottom, sheet.right, sheet.bottom},
                          kFormat | kTextBottom);
    }
    const int32_t height = bounds_.GetWidth() * sheet.bottom / sheet.right;
    small_.SetSize(bounds_.GetWidth(), height);
    full.StretchTo(small_, small_.GetRect(), sheet, true);
  }

  const SJournalPages& pages_;
  const SString title_;
  int page_ = 1;
  SProductFont font_{14, 0};
  SOffscreenPort small_;
};

class SPrintPreviewScreen : public SBoxScreen {
 public:
  SPrintPreviewScreen(SScreenContainer* dialog, const SJournalContent& content, const SSize& page,
                      const SString& title);

  void Opened() override { print_.MakeDefault(); }
  bool ReceiveCtrlNotify(uint16_t id, uint16_t code) override;
  bool CanDoCommand(uint16_t, SMenuItem&) override { return false; }
  bool DoCommand(uint16_t command) override { return command == kCmdPrint; }

 private:
  enum Id : uint16_t { kPageUp = 2, kPageDown = 3, kPrint = 10, kCancel = 11 };
  enum Choice { kThisPage = 0, kAllPages = 1 };

  void AddChoice(SBoxRadioBtn& button, STextId textId, const SRect& rect, uint16_t key);
  void TurnTo(int page);
  void Print();

  const SString title_;
  SJournalPages pages_;
  int page_ = 1;

  SRectSob frame_;
  SRectSob paper_;
  SPageSob picture_;
  SBoxRadioBtn thisPage_;
  SBoxRadioBtn allPages_;
  ICtrlRadioGroup choice_;
  SBoxButton print_;
  SBoxButton cancel_;
  SBoxButton pageUp_;
  SBoxButton pageDown_;
};

SPrintPreviewScreen::SPrintPreviewScreen(SScreenContainer* dialog, const SJournalContent& content,
                                         const SSize& page, const SString& title)
    : SBoxScreen(dialog, {380, 331}),
      title_(title),
      pages_(content, page),
      picture_(pages_, title) {
  frame_.SetRect({19, 19, 221, 279});
  frame_.SetColor(0x323232);
  frame_.SetContainer(GetContainer());
  paper_.SetRect({20, 20, 220, 278});
  paper_.SetColor(kWhite);
  paper_.SetContainer(GetContainer());
  picture_.Place({38, 29, 202, 269});
  picture_.SetContainer(GetContainer());

  AddChoice(thisPage_, text::kPrintThisPage, {236, 100, 368, 126},
            kModAlt | kModShift | CharToKeyCode('t'));
  AddChoice(allPages_, text::kPrintAllPages, {236, 133, 368, 159}, kModAlt | CharToKeyCode('a'));
  dialog->GetCtrlManager().AddControl(&choice_);
  choice_.SetValue(kThisPage);
  AddButton(print_, kPrint, text::kPreviewPrint, {260, 285, 360, 311},
            kModAlt | CharToKeyCode('p'));
  AddButton(cancel_, kCancel, text::kPreviewCancel, {260, 252, 360, 278}, kKeyEscape);
  AddButton(pageUp_, kPageUp, text::kPageUp, {20, 285, 116, 311}, kKeyPageUp);
  AddButton(pageDown_, kPageDown, text::kPageDown, {124, 285, 220, 311}, kKeyPageDown);
  TurnTo(1);
}

void SPrintPreviewScreen::AddChoice(SBoxRadioBtn& button, STextId textId, const SRect& rect,
                                    uint16_t key) {
  button.Create(textId, rect, false, font_);
  button.SetShortcutKey(key);
  button.SetContainer(GetContainer());
  choice_.AddButton(&button);
}

void SPrintPreviewScreen::TurnTo(int page) {
  page_ = std::clamp(page, 1, pages_.GetCount());
  picture_.SetPage(page_);
  pageUp_.SetEnabled(page_ > 1);
  pageDown_.SetEnabled(page_ < pages_.GetCount());
}

bool SPrintPreviewScreen::ReceiveCtrlNotify(uint16_t id, uint16_t code) {
  if (code != kNotifyActivated) return false;
  switch (id) {
    case kPageUp:
      TurnTo(page_ - 1);
      return true;
    case kPageDown:
      TurnTo(page_ + 1);
      return true;
    case kPrint:
      Print();
      [[fallthrough]];
    case kCancel:
      GetHost()->EndModal(0);
      return true;
    default:
      return false;
  }
}

void SPrintPreviewScreen::Print() {
  const bool all = choice_.GetValue() == kAllPages;
  SJournalPrintJob(pages_, title_, all ? SJournalPrintJob::kAllPages : page_).Print();
}

}  // namespace

SPrintPreviewDialog::SPrintPreviewDialog(const SJournalContent& content, const SSize& page,
                                         const SString& title) {
  ShowTitle(text::kPrintPreview);
  SetScreen(std::make_unique<SPrintPreviewScreen>(this, content, page, title));
}
