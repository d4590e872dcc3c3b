#include "framework/platform/printing/print_dialogs.h"

#include <algorithm>
#include <cmath>

#include "framework/controls/behaviour/ctrl_manager.h"
#include "framework/platform/dialogs/form_dialog.h"
#include "framework/platform/dialogs/message_box.h"
#include "framework/platform/native/native_edit_text.h"
#include "framework/platform/native/native_popup_menu.h"
#include "framework/platform/texts.h"
#include "host/base/text.h"

namespace {

constexpr uint16_t kLastPage = 32767;

constexpr int32_t kWidth = 360;

// Printer and paper, in the first two rows. Choosing a printer chooses the paper that it holds.
class SPrinterDialog : public SFormDialog {
 public:
  SPrinterDialog(STextId title, int rows, const SPrinterChoice& choice)
      : SFormDialog(title, {kWidth, GetRow(rows).top + 50}), choice_(choice) {}

  void OnCreated() override {
    SFormDialog::OnCreated();
    if (choice_.queues.front().name.empty()) {
      noQueue_.SetLabel(text::kNoPrinterFound);
      Add(noQueue_, GetRow(0).Inset(0, -6));
    } else {
      for (const host::PrintQueue& queue : choice_.queues) {
        queue_.menu.AddItem(host::FromUtf8(queue.name));
      }
      queue_.menu.SetValue(choice_.queue);
      queue_.menu.SetId(kQueueId);
      queue_.menu.SetReceiver(this);
      AddPopup(queue_, text::kPrinter, 0);
    }
    OfferPapers(choice_.paper);
    AddPopup(paper_, text::kPaper, 1);
  }

  SPrinterChoice GetChoice() const {
    return {choice_.queues, choice_.queue, papers_[paper_.menu.GetValue()]};
  }

 protected:
  // The label is a control of its own, so that the boxes of all rows begin below each other.
  struct Popup {
    SNativeStaticText label;
    SNativePopupMenu menu;
  };
  static constexpr int32_t kFieldLeft = 88;

  static SRect GetRow(int row) { return {14, 14 + 32 * row, kWidth - 14, 38 + 32 * row}; }

  void AddPopup(Popup& popup, STextId label, int row) {
    const SRect place = GetRow(row);
    popup.label.SetLabel(label);
    popup.label.SetAlignment(HAlign::kLeft, VAlign::kMiddle);
    Add(popup.label, {place.left, place.top, kFieldLeft, place.bottom});
    Add(popup.menu, {kFieldLeft, place.top, place.right, place.bottom});
  }

  bool ReceiveCtrlNotify(uint16_t id, uint16_t code) override {
    if (id != kQueueId) return SFormDialog::ReceiveCtrlNotify(id, code);
    if (code == kNotifyValueChanged) {
      choice_.queue = queue_.menu.GetValue();
      OfferPapers(choice_.queues[choice_.queue].paper);
    }
    return true;
  }

 private:
  static constexpr uint16_t kQueueId = 10;

  void OfferPapers(const host::Paper& chosen) {
    papers_ = GetPapersOf(choice_.queues[choice_.queue]);
    paper_.menu.RemoveAllItems();
    for (const host::Paper& paper : papers_) paper_.menu.AddItem(GetPaperName(paper));
    paper_.menu.SetText(GetPaperName(chosen));
  }

  SPrinterChoice choice_;
  std::vector<host::Paper> papers_;
  SNativeStaticText noQueue_;
  Popup queue_, paper_;
};

class SPrintDialog : public SPrinterDialog {
 public:
  SPrintDialog(const SPrinterChoice& choice, const SPrintRange& proposed)
      : SPrinterDialog(text::kPrintDialogTitle, 4, choice), proposed_(proposed) {}

  void OnCreated() override {
    SPrinterDialog::OnCreated();
    const int32_t last = proposed_.lastPage <= kLastPage ? proposed_.lastPage : 0;
    AddNumber(first_, text::kFromPage, 2, {GetRow(0).left, kFieldLeft}, proposed_.firstPage);
    AddNumber(last_, text::kToPage, 2, {160, 216}, last);
    AddNumber(copies_, text::kCopies, 3, {GetRow(0).left, kFieldLeft}, proposed_.copies);
    copies_.SetMaxLength(2);  // enough for a class, and no child prints thousands
    AddButtons(text::kPrintDialogPrint);
    first_.SetFocus(true, true);
  }

  // An empty or senseless field means the usual: all pages, one copy.
  SPrintRange GetRange() const {
    const auto number = [](const SNativeEditText& field, uint16_t otherwise) {
      const int32_t value = field.GetValue();
      return value >= 1 && value <= kLastPage ? static_cast<uint16_t>(value) : otherwise;
    };
    return {number(first_, 1), number(last_, kLastPage), number(copies_, 1)};
  }

 protected:
  bool CanAccept() override {
    const SPrintRange range = GetRange();
    if (range.firstPage <= range.lastPage) return true;
    ShowMessageBox(SString(text::kRangeReversed), nullptr, kBoxOk | kBoxExclamation);
    last_.SetFocus(true, true);
    return false;
  }

 private:
  struct Lefts {
    int32_t label, entry;
  };
  void AddNumber(SNativeEditText& field, STextId label, int row, const Lefts& lefts,
                 int32_t value) {
    constexpr int32_t kEntryWidth = 52;
    field.SetLabel(label);
    field.SetEntryWidth(kEntryWidth);
    field.SetAlignment(HAlign::kLeft, VAlign::kMiddle);
    field.SetCharFilter(ICtrlEditText::kDigits);
    field.SetMaxLength(4);
    if (value > 0) field.SetValue(value);
    Add(field, {lefts.label, GetRow(row).top, lefts.entry + kEntryWidth, GetRow(row).bottom});
  }

  const SPrintRange proposed_;
  SNativeEditText first_, last_, copies_;
};

class SPrintSetupDialog : public SPrinterDialog {
 public:
  SPrintSetupDialog(const SPrinterChoice& choice, bool landscape)
      : SPrinterDialog(text::kPrintSetupTitle, 3, choice), landscape_(landscape) {}

  void OnCreated() override {
    SPrinterDialog::OnCreated();
    orientation_.menu.AddItem(text::kUpright);
    orientation_.menu.AddItem(text::kAcross);
    orientation_.menu.SetValue(landscape_);
    AddPopup(orientation_, text::kPagesAre, 2);
    AddButtons(SString());
  }
  bool IsLandscape() const { return orientation_.menu.GetValue() == 1; }

 private:
  const bool landscape_;
  Popup orientation_;
};

}  // namespace

std::vector<host::Paper> GetPapersOf(const host::PrintQueue& queue) {
  std::vector<host::Paper> papers = {host::kLetterPaper, host::kA4Paper};
  if (std::ranges::find(papers, queue.paper) == papers.end()) papers.push_back(queue.paper);
  return papers;
}

SString GetPaperName(const host::Paper& paper) {
  if (paper == host::kLetterPaper) return text::kPaperLetter;
  if (paper == host::kA4Paper) return text::kPaperA4;
  const auto millimetres = [](int32_t points) {
    return std::to_string(std::lround(points * 25.4 / 72));
  };
  return SString().FormatArgs(text::kPaperSize, millimetres(paper.width),
                              millimetres(paper.height));
}

bool RunPrintDialog(SPrinterChoice& choice, SPrintRange& range) {
  SPrintDialog dialog(choice, range);
  if (dialog.DoModal() != SFormDialog::kAccepted) return false;
  choice = dialog.GetChoice();
  range = dialog.GetRange();
  return true;
}

bool RunPrintSetupDialog(SPrinterChoice& choice, bool& landscape) {
  SPrintSetupDialog dialog(choice, landscape);
  if (dialog.DoModal() != SFormDialog::kAccepted) return false;
  choice = dialog.GetChoice();
  landscape = dialog.IsLandscape();
  return true;
}
