#include "framework/controls/boxes/choice_box.h"

#include <algorithm>

#include "framework/controls/boxes/message_box_screens.h"
#include "framework/controls/on_screen/sob_default_ring.h"
#include "framework/controls/standard/std_controls.h"
#include "framework/platform/events/key_codes.h"
#include "host/base/clock.h"
#include "host/desktop/desktop.h"

namespace {

constexpr int32_t kButtonHeight = 34;
constexpr int32_t kButtonGap = 8;
constexpr int32_t kButtonMargins = 40;  // left and right of a text together
constexpr int32_t kLeastWidth = 300;

class SChoiceScreen : public OrbMessageBoxScreen {
 public:
  using OrbMessageBoxScreen::OrbMessageBoxScreen;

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

// An answer counts once there was time to read the names. Whoever clicks on and on where the page
// had a button doesn't even look.
class SChoiceDialog : public SScreenDialog {
 public:
  using SScreenDialog::SScreenDialog;
  void MouseDown(const SPoint& point) override {
    if (HasBeenRead()) SScreenDialog::MouseDown(point);
  }
  void DoubleClick(const SPoint& point) override {
    if (HasBeenRead()) SScreenDialog::DoubleClick(point);
  }
  int KeyDown(uint8_t code, const KeyEvent& event, char ch) override {
    const bool isAnswer = code != kKeyEscape && !(event.modifiers & kModAlt);
    return isAnswer && !HasBeenRead() ? kKeyHandled : SScreenDialog::KeyDown(code, event, ch);
  }

 private:
  static bool HasBeenRead() {
    constexpr int64_t kReading = 800;
    const int64_t seen = host::Place::SeenAt();
    return host::Desktop::Current().RowBegan() >= seen && host::Now() >= seen + kReading;
  }
};

}  // namespace

uint16_t ShowChoiceBox(const SString& question, const SMsgBtnList& answers) {
  SChoiceDialog dialog("SMSGBOX");
  auto screen = std::make_unique<SChoiceScreen>(&dialog);
  SChoiceScreen& box = *screen;
  dialog.SetScreen(std::move(screen));
  dialog.SetDefaultResult(answers.GetCancelValue());
  box.Setup(question, answers, kQuestionIcon, SSoundListObj::GetGlobal());
  return dialog.DoModal();
}
