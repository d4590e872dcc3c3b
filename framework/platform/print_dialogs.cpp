#include "framework/platform/print_dialogs.h"

#include <algorithm>

#include "framework/controls/ctrl_manager.h"
#include "framework/platform/form_dialog.h"
#include "framework/platform/native_edit_text.h"
#include "framework/platform/native_popup_menu.h"
#include "framework/platform/printer.h"
#include "host/desktop/desktop.h"

namespace {

constexpr uint16_t kLastPage = 32767;

enum Text {
  kTitle = 4213,
  kQueue = 4214,
  kNoQueue = 4215,
  kFirstPage = 4216,
  kLastPageLabel = 4217,
  kCopies = 4218,
  kPrint = 4219,
  kSetupTitle = 4220,
  kOrientation = 4221,
  kUpright = 4222,
  kAcross = 4223,
};

class SPrintDialog : public SFormDialog {
 public:
  SPrintDialog() : SFormDialog(SString::FromTable(kTitle), {332, 172}) {}

  void OnCreated() override {
    SFormDialog::OnCreated();
    const std::string queue = host::Desktop::Current().GetPrinter().QueueName();
    queue_.SetLabel(queue.empty()
                        ? SString::FromTable(kNoQueue)
                        : SString().FormatArgs(SString::FromTable(kQueue), queue.c_str()));
    Add(queue_, {14, 14, 318, 48});
    AddNumber(first_, kFirstPage, {14, 56, 154, 80}, 1);
    AddNumber(last_, kLastPageLabel, {178, 56, 318, 80}, 0);
    AddNumber(copies_, kCopies, {14, 88, 154, 112}, 1);
    AddButtons(SString::FromTable(kPrint));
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

 private:
  void AddNumber(SNativeEditText& field, int label, const SRect& place, int32_t value) {
    field.SetLabel(SString::FromTable(label));
    field.SetEntryWidth(52);
    field.SetAlignment(0, 2);
    field.SetCharFilter(ICtrlEditText::kDigits);
    field.SetMaxLength(5);
    field.ShortcutFromLabel(false);
    if (value > 0) field.SetValue(value);
    Add(field, place);
  }

  SNativeStaticText queue_;
  SNativeEditText first_, last_, copies_;
};

class SPrintSetupDialog : public SFormDialog {
 public:
  explicit SPrintSetupDialog(bool landscape)
      : SFormDialog(SString::FromTable(kSetupTitle), {280, 96}), landscape_(landscape) {}

  void OnCreated() override {
    SFormDialog::OnCreated();
    orientation_.SetLabel(SString::FromTable(kOrientation));
    orientation_.AddItem(SString::FromTable(kUpright));
    orientation_.AddItem(SString::FromTable(kAcross));
    orientation_.SetValue(landscape_);
    Add(orientation_, {14, 14, 266, 38});
    AddButtons(SString());
  }
  bool IsLandscape() const { return orientation_.GetValue() == 1; }

 private:
  const bool landscape_;
  SNativePopupMenu orientation_;
};

}  // namespace

bool RunPrintDialog(const SPrinter&, SPrintRange& range) {
  SPrintDialog dialog;
  if (dialog.DoModal() != SFormDialog::kAccepted) return false;
  range = dialog.GetRange();
  return true;
}

bool RunPrintSetupDialog(SPrinter& printer) {
  SPrintSetupDialog dialog(printer.IsLandscape());
  if (dialog.DoModal() != SFormDialog::kAccepted) return false;
  printer.SetLandscape(dialog.IsLandscape());
  return true;
}
