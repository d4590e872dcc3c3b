#include "framework/controls/boxes/message_box_screens.h"

#include <algorithm>
#include <utility>

#include "framework/controls/on_screen/text_lines.h"
#include "framework/controls/skinned/dib_buttons.h"
#include "framework/controls/skinned/dib_scroll_bar.h"
#include "framework/controls/standard/std_controls.h"
#include "framework/media/pools/dat_file_manager.h"
#include "framework/platform/drawing/fonts.h"
#include "framework/platform/events/action.h"
#include "framework/platform/events/key_codes.h"
#include "framework/platform/events/key_view.h"

SMsgBoxStyle gMsgBoxStyle;

namespace {

constexpr const char* kPoolName = "SMSGBOX";
constexpr int32_t kWidestText = 480;
constexpr uint16_t kHelpValue = 6;  // the button that F1 presses
const SSize kButtonMargin{24, 4};   // around the label of a standard button

std::shared_ptr<IDrawFrame> MakeFrame() {
  return gMsgBoxStyle.frame ? gMsgBoxStyle.frame : std::make_shared<SDrawFrameBevel>(4, true);
}

// Breaks a text into lines, also within words that are too long for one. Lines for which there is
// no room are left out of the middle: the question usually stands at the end.
SString FitText(SString text, uint16_t fontId, const SSize& room) {
  text.Replace("\r\n", "\n");
  STextLines lines;
  lines.Set(text, {.fontId = fontId, .width = room.cx, .singleLine = false});
  const int32_t most = room.cy / GetFontEntry(fontId)->metrics.height;
  const int32_t tooMany = std::max(lines.Count() - most, 0);
  SString fitted;
  for (int32_t line = 0; line < lines.Count(); ++line) {
    if (tooMany > 0 && line == most / 2) {
      fitted += "...\n";
      line += tooMany;
    } else {
      fitted += SString(lines.TextOf(line)) + "\n";
    }
  }
  return fitted;
}

}  // namespace

// --- The ground

SImageRef MessageBoxBackground() {
  const SPoolFile* pool = SDatFileManager::FindPool(kPoolName);
  SOrbDib* picture = pool ? pool->GetDib("MBTILE", false) : nullptr;
  if (!picture || !picture->Load(false))
    return std::make_shared<SFillImage>(gMsgBoxStyle.fillColor);
  if (gMsgBoxStyle.tileGround) return std::make_shared<SDibImage>(BorrowPicture(picture));
  return std::make_shared<SCenteredDibImage>(BorrowPicture(picture));
}

OrbMessageBoxBaseScreen::OrbMessageBoxBaseScreen(SScreenContainer* dialog)
    : SSobScreen(dialog, kPoolName, nullptr, false),
      ground_(MessageBoxBackground()),
      frame_(MakeFrame(), gMsgBoxStyle.frameState) {
  ground_.SetContainer(GetContainer());
  frame_.SetContainer(GetContainer());
}

void OrbMessageBoxBaseScreen::SetSize(const SSize& size) {
  if (size == size_ || !GetPort()) return;
  size_ = size;
  const SRect all({0, 0}, size);
  ground_.SetBounds(all);
  frame_.SetBounds(all);
  GetPort()->SetSize(size.cx, size.cy);
  GetContainer()->InvalidateAll();
}

SSize OrbMessageBoxBaseScreen::GetFittedSize() const {
  const SSize picture = ground_.GetImageSize();
  const SSize screen = GetHost()->GetWorkArea().GetSize();
  return {std::min(picture.cx, screen.cx), std::min(picture.cy, screen.cy)};
}

bool OrbMessageBoxBaseScreen::IsDragPoint(const SPoint& point) {
  const int32_t width = GetFrameWidth();
  return point.x <= width || point.y <= width || point.x >= size_.cx - width ||
         point.y >= size_.cy - width;
}

// --- The buttons

OrbMessageBoxButtonScreen::Art OrbMessageBoxButtonScreen::FindArt(const SString& label) {
  SString name = label;
  name.RemoveMnemonics();
  name.MakeUpper();
  name.Replace(" ", "_");
  const auto find = [&](const char* suffix) {
    return SDatFileManager::GetPoolAnimation("MB_" + name + suffix, false);
  };
  return {find("_UP"), find("_DN"), find("_FOCUS")};
}

// Decides between pictures and the standard look for the whole row, and with it the look of the
// default ring. True is the standard look.
bool OrbMessageBoxButtonScreen::ChooseLook(const SMsgBtnList& list) {
  ring_ = Ring::kNone;
  bool stdLook = list.HasStdLook();
  for (const SMsgBtn& button : list) {
    if (stdLook) break;
    const Art art = button.control ? Art() : FindArt(button.label);
    if (!button.control && !art.IsComplete()) {
      stdLook = true;
      ring_ = Ring::kStandard;
    } else if (button.isDefault || ring_ == Ring::kNone) {
      // Without a default button the ring is on the first one, which has the focus.
      ring_ = art.focus ? Ring::kInButton : Ring::kPicture;
    }
  }
  if (ring_ == Ring::kNone) ring_ = stdLook ? Ring::kStandard : Ring::kPicture;
  return stdLook;
}

void OrbMessageBoxButtonScreen::CreateButtons(const SMsgBtnList& list) {
  const bool stdLook = ChooseLook(list);
  for (const SMsgBtn& button : list) {
    const bool isDefault = button.isDefault || list.GetCount() == 1;
    if (button.control) {
      AddControl(button.control, button.value, isDefault);
    } else {
      AddButton(button.label, button.value, isDefault, stdLook);
    }
  }
}

void OrbMessageBoxButtonScreen::AddButton(const SString& label, uint16_t value, bool isDefault,
                                          bool stdLook) {
  if (label.IsEmpty()) return;
  std::shared_ptr<SSobCtrlButton> button;
  const Art art = stdLook ? Art() : FindArt(label);
  if (art.IsComplete()) {
    auto drawn = std::make_shared<SSobAnimButton>();
    drawn->SetUpAnimation(art.up);
    drawn->SetDownAnimation(art.down);
    drawn->SetFocusAnimation(art.focus);
    drawn->SetLabel(label);
    drawn->ShortcutFromLabel(false);
    button = drawn;
  } else {
    button = MakeStandardButton(label);
  }
  const auto sound = [](const SString& name) {
    return name.IsEmpty() ? nullptr : SDatFileManager::GetPoolSound(name, false);
  };
  button->SetPressSound(sound(gMsgBoxStyle.buttonDownSound));
  button->SetHiliteSound(sound(gMsgBoxStyle.buttonUpSound));
  AddControl(button, value, isDefault);
}

std::shared_ptr<SSobCtrlButton> OrbMessageBoxButtonScreen::MakeStandardButton(
    const SString& label) {
  SRect text;
  if (GetPort()) {
    SString shown = label;
    shown.RemoveMnemonics();
    SDrawState state(*GetPort());
    GetPort()->DrawTextInRect(shown.view(), text, kTextMeasure | kTextSingleLine);
  }
  const SSize size{text.GetWidth() + kButtonMargin.cx, text.GetHeight() + kButtonMargin.cy};
  auto button = std::make_shared<SSobStdButton>();
  button->Create(label, SRect({0, 0}, size), kSystemFont);
  return button;
}

void OrbMessageBoxButtonScreen::AddControl(std::shared_ptr<SSobCtrlButton> button, uint16_t value,
                                           bool isDefault) {
  if (value != 0) {
    button->SetId(value);
    button->SetAction(std::make_unique<SWindowMsgAction>(GetHost(), value));
  }
  if (value == kMsgCancel) button->SetShortcutKey(kKeyEscape);
  if (value == kHelpValue) button->SetShortcutKey(kKeyF1);
  button->SetVisible(true);
  button->SetContainer(GetContainer());
  if (isDefault) defaultButton_ = button.get();
  buttons_.push_back(std::move(button));
}

SSobCtrlButton* OrbMessageBoxButtonScreen::FindButton(uint16_t id) const {
  for (const auto& button : buttons_) {
    if (button->GetId() == id) return button.get();
  }
  return nullptr;
}

SSobCtrlButton* OrbMessageBoxButtonScreen::FindButtonByLabel(const SString& label) const {
  for (const auto& button : buttons_) {
    if (button->GetLabel().CompareNoCase(label) == 0) return button.get();
  }
  return nullptr;
}

int32_t OrbMessageBoxButtonScreen::GetButtonsWidth() const {
  if (buttons_.empty()) return 0;
  int32_t width = static_cast<int32_t>(buttons_.size() - 1) * kSpacing;
  for (const auto& button : buttons_) width += button->GetWidth();
  return width;
}

int32_t OrbMessageBoxButtonScreen::GetButtonsHeight() const {
  int32_t height = 0;
  for (const auto& button : buttons_) height = std::max(height, button->GetBounds().GetHeight());
  return height;
}

int32_t OrbMessageBoxButtonScreen::GetMaxTextWidth() const {
  return std::min(GetFittedSize().cx, kWidestText) - 2 * (GetFrameWidth() + kSpacing);
}

void OrbMessageBoxButtonScreen::LayoutContents(const SRect& contents) {
  SRect area = contents;
  area.bottom += GetButtonsHeight() + kSpacing;
  LayoutButtons(area);
  const int32_t margins = 2 * (GetFrameWidth() + kSpacing);
  SetSize({area.GetWidth() + margins, area.GetHeight() + margins});
}

// One row along the lower edge. Each button stands in the middle of a cell as wide as its widest
// picture.
void OrbMessageBoxButtonScreen::LayoutButtons(const SRect& area) {
  const int32_t count = static_cast<int32_t>(buttons_.size());
  if (count == 0) return;
  const int32_t height = GetButtonsHeight();
  const int32_t rowWidth = GetButtonsWidth();
  const int32_t free = area.GetWidth() - rowWidth;
  int32_t spacing = kSpacing;
  int32_t x = area.left;
  switch (gMsgBoxStyle.buttonAlign) {
    case SMsgBoxStyle::kLeft:
      break;
    case SMsgBoxStyle::kRight:
      x += free;
      break;
    case SMsgBoxStyle::kSpread:
      if (count > 1) {
        spacing += free / (count - 1);
        break;
      }
      [[fallthrough]];
    case SMsgBoxStyle::kCenter:
      x += free / 2;
      break;
  }
  for (const auto& button : buttons_) {
    const SSize size = button->GetBounds().GetSize();
    button->MoveTo(
        {x + (button->GetWidth() - size.cx) / 2, area.bottom - height + (height - size.cy) / 2});
    x += button->GetWidth() + spacing;
  }
}

bool OrbMessageBoxButtonScreen::Activate(bool active) {
  if (active && !std::exchange(wasActive_, true) && defaultButton_) defaultButton_->MakeDefault();
  return OrbMessageBoxBaseScreen::Activate(active);
}

std::unique_ptr<ICtrlDefaultRing> OrbMessageBoxButtonScreen::CreateDefaultRing() {
  switch (ring_) {
    case Ring::kStandard:
      return std::make_unique<SSobCtrlDefaultRing>(std::make_shared<SDrawFrameButtonOutline>(true));
    case Ring::kPicture:
      if (SAnimation* picture = SDatFileManager::GetPoolAnimation("MB_DEFAULTRING", false)) {
        auto ring = std::make_unique<SSobDibDefaultRing>();
        ring->SetAnimation(picture);
        return ring;
      }
      return std::make_unique<SSobCtrlDefaultRing>(std::make_shared<SDrawFrameBevel>(2, true));
    case Ring::kInButton:
      return std::make_unique<SSobCtrlEmptyDefaultRing>();
    case Ring::kNone:
      break;
  }
  return nullptr;
}

// --- Text and icon

OrbMessageBoxScreen::OrbMessageBoxScreen(SScreenContainer* dialog)
    : OrbMessageBoxButtonScreen(dialog),
      fontId_(AcquireFont(gMsgBoxStyle.fontFace, gMsgBoxStyle.fontSize, gMsgBoxStyle.fontStyle)) {}

OrbMessageBoxScreen::~OrbMessageBoxScreen() {
  text_.SetContainer(nullptr);
  ReleaseFont(fontId_);
}

SSize OrbMessageBoxScreen::MeasureText(const SString& text, int32_t width) const {
  if (!GetPort()) return {width, 0};
  SDrawState state(*GetPort());
  GetPort()->SetFont(fontId_);
  SRect rect(0, 0, width, 0);
  GetPort()->DrawTextInRect(text.view(), rect, kTextMeasure | kTextWordBreak);
  return rect.GetSize();
}

// Whatever the text holds, the buttons stay on the screen.
SString OrbMessageBoxScreen::GetShownText(const SString& text, int32_t width) const {
  const int32_t around = 2 * GetFrameWidth() + 5 * kSpacing + GetButtonsHeight();
  const SSize room{width, GetHost()->GetWorkArea().GetHeight() - around};
  const SSize size = MeasureText(text, width);
  return size.cx > room.cx || size.cy > room.cy ? FitText(text, fontId_, room) : text;
}

void OrbMessageBoxScreen::Setup(const SString& text, const SMsgBtnList& buttons, int16_t icon,
                                SSoundListObj& sounds) {
  constexpr const char* kIcons[] = {"MBII", "MBIE", "MBIQ", "MBIS", "MBIA"};
  const SMsgBoxStyle& style = gMsgBoxStyle;
  const int32_t margin = GetFrameWidth() + kSpacing;
  const int32_t effect = style.textEffect == STextSob::kNoEffect ? 0 : style.effectOffset + 1;
  int32_t left = margin;
  int32_t width = GetMaxTextWidth() - effect;

  SOrbDib* picture = icon >= kInformationIcon && icon <= kAlertIcon
                         ? SDatFileManager::GetPoolDib(kIcons[icon - 1], false)
                         : nullptr;
  SSize iconSize;
  if (picture) {
    icon_.SetDib(picture);
    icon_.MoveTo({margin, margin});
    icon_.SetContainer(GetContainer());
    iconSize = icon_.GetBounds().GetSize();
    left += iconSize.cx + kSpacing;
    width -= iconSize.cx + kSpacing;
  }
  CreateButtons(buttons);

  const SString shown = GetShownText(text, width);
  SRect rect({left, margin}, MeasureText(shown, width));
  rect.right += effect;
  rect.bottom += effect;
  rect.right += std::max(GetButtonsWidth() - (iconSize.cx + rect.GetWidth()), 0);
  // A text stands further above the buttons than an icon.
  rect.bottom = iconSize.cy > rect.GetHeight() ? rect.top + iconSize.cy : rect.bottom + kSpacing;

  text_.SetupStyled(rect, shown, fontId_, style.textColor);
  text_.SetEffect(style.textEffect, style.effectOffset, style.effectColor);
  text_.SetContainer(GetContainer());
  LayoutContents({margin, rect.top, rect.right, rect.bottom});
  sounds_ = &sounds;
}

void OrbMessageBoxScreen::Opened() {
  if (sounds_) sounds_->Play();
}

// The arrows walk along the buttons as Tab does.
int OrbMessageBoxScreen::KeyDown(uint8_t code, const KeyEvent& event, char ch) {
  const bool isBack = code == kKeyLeft || code == kKeyUp;
  if (!isBack && code != kKeyRight && code != kKeyDown) {
    return OrbMessageBoxButtonScreen::KeyDown(code, event, ch);
  }
  return GetHost()->KeyDown(kKeyTab, {isBack ? kModShift : uint16_t{0}}, '\t');
}

bool OrbMessageBoxScreen::KeyRepeat(uint8_t code, const KeyEvent& event, char ch, int count) {
  return code == kKeyTab || OrbMessageBoxButtonScreen::KeyRepeat(code, event, ch, count);
}

// --- The dialog

SMsgBoxDialog::SMsgBoxDialog() : SScreenDialog(kPoolName) {
  auto screen = std::make_unique<OrbMessageBoxScreen>(this);
  messageBox_ = screen.get();
  SetScreen(std::move(screen));
}

SMsgBoxDialog::SMsgBoxDialog(std::unique_ptr<SScreen> screen) : SScreenDialog(kPoolName) {
  SetScreen(std::move(screen));
}

void SMsgBoxDialog::Setup(const SString& text, const SMsgBtnList& buttons, int16_t icon,
                          SSoundListObj& sounds) {
  if (messageBox_) messageBox_->Setup(text, buttons, icon, sounds);
}
