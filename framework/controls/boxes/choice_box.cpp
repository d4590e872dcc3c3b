#include "framework/controls/boxes/choice_box.h"

#include <algorithm>

#include "framework/controls/boxes/message_box_screens.h"
#include "framework/controls/on_screen/sob_default_ring.h"
#include "framework/controls/standard/std_controls.h"
#include "framework/platform/application.h"
#include "framework/platform/events/key_codes.h"
#include "framework/platform/windows/busy_pause.h"
#include "host/base/clock.h"
#include "host/desktop/desktop.h"

namespace {

constexpr int32_t kButtonHeight = 34;
constexpr int32_t kButtonGap = 8;
constexpr int32_t kButtonMargins = 40;  // left and right of a text together
constexpr int32_t kLeastWidth = 300;

// Tab belongs to the form that somebody fills in without looking up. Only the arrows walk here.
class SFormQuestionScreen : public OrbMessageBoxScreen {
 public:
  using OrbMessageBoxScreen::OrbMessageBoxScreen;

  int KeyDown(uint8_t code, const KeyEvent& event, char ch) override {
    return code == kKeyTab ? kKeyHandled : OrbMessageBoxScreen::KeyDown(code, event, ch);
  }
};

class SChoiceScreen : public SFormQuestionScreen {
 public:
  using SFormQuestionScreen::SFormQuestionScreen;

  int32_t GetButtonsWidth() const override {
    int32_t widest = kLeastWidth;
    for (const auto& button : GetButtons()) widest = std::max(widest, button->GetWidth());
    return widest;
  }

  int32_t GetButtonsHeight() const override {
    const auto count = static_cast<int32_t>(GetButtons().size());
    return count * (kButtonHeight + kButtonGap) - kButtonGap;
  }

  // The buttons show by themselves which one Return presses.
  std::unique_ptr<ICtrlDefaultRing> CreateDefaultRing() override {
    return std::make_unique<SSobCtrlEmptyDefaultRing>();
  }

 protected:
  std::shared_ptr<SSobCtrlButton> MakeStandardButton(const SString& label) override {
    const auto& make = gMsgBoxStyle.makeButton;
    const std::shared_ptr<SSobStdButton> button = make ? make() : std::make_shared<SSobStdButton>();
    button->Create(label, {}, GetFontId());
    SString shown = button->GetLabel();
    SDrawState state(*GetPort());
    GetPort()->SetFont(GetFontId());
    GetPort()->FitTextWithEllipsis(shown, GetMaxTextWidth() - kButtonMargins, kEllipsisMiddle);
    button->SSobCtrlButton::SetLabel(shown);
    button->SetBounds({0, 0, GetPort()->GetTextWidth(shown) + kButtonMargins, kButtonHeight});
    return button;
  }

  void LayoutButtons(const SRect& area) override {
    int32_t top = area.bottom - GetButtonsHeight();
    for (const auto& button : GetButtons()) {
      button->SetBounds({area.left, top, area.right, top + kButtonHeight});
      top += kButtonHeight + kButtonGap;
    }
  }
};

// An answer counts once there was time to read the question. Whoever clicks on and on where the
// page had a button doesn't even look.
class SReadDialog : public SScreenDialog {
 public:
  // `hasCommands`: keys with Alt may have been meant for the page, too.
  explicit SReadDialog(bool hasCommands) : SScreenDialog("SMSGBOX"), hasCommands_(hasCommands) {}

  void MouseDown(const SPoint& point) override {
    if (HasBeenRead()) SScreenDialog::MouseDown(point);
  }
  void DoubleClick(const SPoint& point) override {
    if (HasBeenRead()) SScreenDialog::DoubleClick(point);
  }
  int KeyDown(uint8_t code, const KeyEvent& event, char ch) override {
    const bool isAnswer = code != kKeyEscape && (hasCommands_ || !(event.modifiers & kModAlt));
    return isAnswer && !HasBeenRead() ? kKeyHandled : SScreenDialog::KeyDown(code, event, ch);
  }

 private:
  static bool HasBeenRead() {
    constexpr int64_t kReading = 800;
    const int64_t seen = host::Place::SeenAt();
    return host::Desktop::Current().RowBegan() >= seen && host::Now() >= seen + kReading;
  }

  const bool hasCommands_;
};

template <class Screen>
uint16_t Show(const SString& question, const SMsgBtnList& answers, bool hasCommands) {
  // Once the program was told to end, nobody is asked any more.
  if (!TheApp()->IsRunning()) return answers.GetCancelValue();
  const SBusyPause pause;
  SReadDialog dialog(hasCommands);
  auto screen = std::make_unique<Screen>(&dialog);
  Screen& box = *screen;
  dialog.SetScreen(std::move(screen));
  dialog.SetDefaultResult(answers.GetCancelValue());
  box.Setup(question, answers, kQuestionIcon, SSoundListObj::GetGlobal());
  return dialog.DoModal();
}

}  // namespace

uint16_t ShowChoiceBox(const SString& question, const SMsgBtnList& answers) {
  return Show<SChoiceScreen>(question, answers, false);
}

uint16_t ShowQuestion(const SString& question, const SMsgBtnList& answers) {
  return Show<OrbMessageBoxScreen>(question, answers, true);
}

uint16_t ShowFormQuestion(const SString& question, const SMsgBtnList& answers) {
  return Show<SFormQuestionScreen>(question, answers, false);
}
