#include "framework/controls/boxes/help_dialog.h"

#include <algorithm>

#include "framework/controls/on_screen/sob_default_ring.h"
#include "framework/controls/skinned/dib_buttons.h"
#include "framework/controls/standard/std_controls.h"
#include "framework/controls/texts.h"
#include "framework/media/pools/dat_file_manager.h"
#include "framework/media/pools/media_host.h"
#include "framework/platform/drawing/draw_obj.h"
#include "framework/platform/drawing/plain_look.h"
#include "framework/platform/events/action.h"
#include "framework/platform/events/key_codes.h"
#include "framework/platform/events/key_view.h"
#include "host/base/files.h"

namespace {

constexpr const char* kPoolName = "HELPDLG";
constexpr size_t kMaxPages = 100;
constexpr int32_t kCounterHeight = 18;
constexpr int32_t kScrollBarWidth = 16;
const SSize kSize{437, 422};

SString MakeTopic(int number) {
  return SString().Format("HELP%d", number < 0 || number > 99 ? 0 : number);
}

}  // namespace

// --- The page counter

void SHelpPageSob::SetPage(const SString& text, int index, int lastIndex) {
  BeginChange();
  text_ = text;
  index_ = index;
  lastIndex_ = lastIndex;
  EndChange();
}

void SHelpPageSob::SetPicture(SOrbDib* picture) {
  if (picture) Change(picture_, picture);
}

void SHelpPageSob::Draw(const SRect& area, SScreenPort& port) {
  SDrawState state(port);
  SRect text = bounds_;
  text.bottom -= kCounterHeight;
  if (picture_) {
    picture_->DrawClipped(port, bounds_.GetTopLeft(), area);
    text.top += picture_->GetHeight();
  }
  port.SetFont(kSystemFont);
  port.DrawTextInRect(text_.view(), text, kTextWordBreak);

  SString page, last;
  page.SetLong(index_ + 1);
  last.SetLong(lastIndex_ + 1);
  const SRect counter(bounds_.left, text.bottom, bounds_.right, bounds_.bottom);
  port.DrawTextInRect(SString().FormatArgs(text::kPageOfPages, page, last).view(), counter,
                      kTextSingleLine | kTextCenter | kTextNoClip);
}

// --- The screen

SHelpScreen::SHelpScreen(SScreenContainer* dialog, int number, const char* extension)
    : OrbMessageBoxBaseScreen(dialog), topic_(MakeTopic(number)), extension_(extension) {
  SetSize(kSize);
}

SRect SHelpScreen::GetContentRect() const { return {40, 40, size_.cx - 40, size_.cy - 65}; }

SString SHelpScreen::GetFilePath() const { return MediaPath("DAT", topic_, extension_); }

void SHelpScreen::Started() {
  ground_.SetRect({30, 30, size_.cx - 30, size_.cy - 60});
  ground_.SetColor(plain_look::kPaper);
  ground_.SetContainer(GetContainer());
  if (!LoadExtraPool(kPoolName)) return;
  if (IsPaged()) {
    counter_.SetBounds(GetContentRect());
    counter_.SetContainer(GetContainer());
  }
  CreateContents();
  if (IsPaged() && !LoadPages()) {
    MessageBoxOK(SString().Format(text::kHelpFileNotOpened, GetFilePath()));
    return;
  }
  CreateButtons();
  if (IsPaged()) ShowPage(0);
}

bool SHelpScreen::LoadPages() {
  const std::optional<std::string> file = host::LoadFile(GetFilePath().view());
  if (!file) return false;
  std::string_view rest = *file;
  while (pages_.size() < kMaxPages) {
    const size_t end = rest.find('~');
    pages_.push_back(SString(rest.substr(0, end)));
    if (end == std::string_view::npos) break;
    rest.remove_prefix(end + 1);
  }
  return true;
}

// --- Buttons

void SHelpScreen::CreateButtons() {
  for (Button id : {kPrevious, kDone, kNext}) {
    if (id != kDone && !IsPaged()) continue;
    std::unique_ptr<SSobCtrlButton> button = MakeButton(id);
    button->SetId(id);
    if (id == kDone) {
      button->SetAction(std::make_unique<SWindowMsgAction>(GetHost(), 1));
      button->SetShortcutKey(kModAlt | (kKeyA + 'N' - 'A'));
    } else {
      button->SetReceiver(this);
      button->SetShortcutKey(id == kNext ? kKeyRight : kKeyLeft);
    }
    button->SetContainer(GetContainer());
    buttons_[id] = std::move(button);
  }
  buttons_[kDone]->MakeDefault();
}

std::unique_ptr<SSobCtrlButton> SHelpScreen::MakeButton(Button id) {
  if (gHelpSkinnedButtons) {
    constexpr const char* kArt[] = {"BTN_NEXT", "BTN_PREV", "BTN_DONE"};
    auto button = std::make_unique<SSobDibButton>();
    button->SetAnimation(SDatFileManager::GetPoolAnimation(kArt[id], true));
    return button;
  }
  // All as large as the one with the longest label, from the right: Done, Next, Previous.
  constexpr STextId kTexts[] = {text::kNextPage, text::kPreviousPage, text::kHelpDone};
  constexpr int kPlaces[] = {1, 2, 0};
  SRect rect;
  SString longest = text::kPreviousPage;
  longest.RemoveMnemonics();
  SDrawState state(*GetPort());
  GetPort()->DrawTextInRect(longest.view(), rect, kTextMeasure | kTextSingleLine);
  const SSize size{rect.GetWidth() + 24, rect.GetHeight() + 8};
  const SPoint corner{size_.cx - (size.cx + 20) * (kPlaces[id] + 1), size_.cy - 15 - size.cy};
  auto button = std::make_unique<SSobStdButton>();
  button->Create(kTexts[id], SRect(corner, size), kSystemFont);
  return button;
}

std::unique_ptr<ICtrlDefaultRing> SHelpScreen::CreateDefaultRing() {
  return std::make_unique<SSobCtrlEmptyDefaultRing>();
}

bool SHelpScreen::ReceiveCtrlNotify(uint16_t id, uint16_t code) {
  if (code != kNotifyActivated || id > kDone) return false;
  if (id == kNext) NextPage();
  if (id == kPrevious) PrevPage();
  if (id == kDone) GetHost()->EndModal(0);
  return true;
}

// --- Pages

void SHelpScreen::NextPage() {
  if (page_ < GetLastPage()) ShowPage(page_ + 1);
}

void SHelpScreen::PrevPage() {
  if (page_ > 0) ShowPage(page_ - 1);
}

void SHelpScreen::ShowPage(int index) {
  page_ = index;
  buttons_[kNext]->SetEnabled(index < GetLastPage());
  buttons_[kPrevious]->SetEnabled(index > 0);
  ShowText(pages_[index], index);
  buttons_[kDone]->MakeDefault();
}

void SHelpHTMLDlgScreen::CreateContents() {
  SRect rect = GetContentRect();
  rect.bottom -= kCounterHeight;
  if (scrolling_) {
    scrollBar_.SetBounds({rect.right - kScrollBarWidth, rect.top, rect.right, rect.bottom});
    scrollBar_.SetContainer(GetContainer());
    rect.right -= kScrollBarWidth;
    text_.SetScrollBar(&scrollBar_);
    text_.SetSourceFile(SFileSpec(GetFilePath()));
  }
  text_.SetBounds(rect);
  text_.SetActive(false, true);
  text_.SetContainer(GetContainer());
}

void SHelpHTMLDlgScreen::ShowText(const SString& text, int page) {
  text_.SetText(text);
  text_.Invalidate();
  counter_.SetPage(SString(), page, GetLastPage());
}

void SHelpDlgScreen::ShowText(const SString& text, int page) {
  const SString picture = SString().Format("%s_%d", GetTopic(), page + 1);
  counter_.SetPicture(SDatFileManager::GetPoolDib(picture, false));
  counter_.SetPage(text, page, GetLastPage());
}
