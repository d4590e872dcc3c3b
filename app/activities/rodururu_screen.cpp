#include "app/activities/rodururu_screen.h"

#include <algorithm>

#include "app/activities/texts.h"
#include "app/printing/student_print_jobs.h"
#include "app/shell/screen_names.h"
#include "app/shell/sound_channels.h"
#include "app/typing/lesson_content.h"
#include "data/objects/keyboard_keys.h"
#include "framework/foundation/file_type.h"
#include "framework/foundation/random.h"
#include "framework/media/sound/sound_interface.h"
#include "framework/platform/drawing/palette.h"

namespace {

enum Message : uint32_t { kWrongKey = 1000, kFactDone, kRightKey, kNextFactDue };

constexpr char kFile[] = "TIME.bin";
constexpr int32_t kFactPause = 700;  // ms

const SRect kSentence(36, 16, 454, 130);

// The letters that have been taught.
SString GetLettersUpTo(int mission) {
  SString letters;
  for (char letter = 'a'; letter <= 'z'; ++letter) {
    if (LessonOfKey(letter) <= mission) letters += letter;
  }
  return letters;
}

// A fact without a word that begins with one of the letters would have to be typed whole, with keys
// that the student doesn't know yet.
bool HasGap(const SString& fact, const SString& letters) {
  for (int i = 1; i < fact.GetLength(); ++i) {
    if (fact[i - 1] == ' ' && letters.Find(fact[i]) >= 0) return true;
  }
  return false;
}

}  // namespace

SRoduRuruScreen::SRoduRuruScreen(SScreenContainer* host)
    : ActivityScreen(host, screen::kRodururu, kRodururu),
      font_(UsesLargeText() ? 22 : 16),
      italicFont_(UsesLargeText() ? 22 : 16, kBold | kItalic) {}

// --- Building

void SRoduRuruScreen::Started() {
  if (!GetContainer()) return;
  GetContainer()->BeginChange();
  ActivityScreen::Started();
  SetUpHint({30, 368, 610, 404}, kWhite);
  ShowHint(Options().currentKeyProvided ? text::kTypeUnderlinedLetters : text::kTypeMissingLetters);
  list_.SetAcceptsFocus(false);
  list_.SetSelectable(false);
  list_.SetSorted(true);  // by their years
  list_.SetBoundsAndFont({62, 154, 602, 358}, listFont_);
  list_.SetFixedRowHeight(20);
  list_.SetLayer(3);
  list_.SetContainer(GetContainer());
  pause_.SetContainer(GetContainer());

  const SString letters = GetLettersUpTo(App().GetMission());
  LoadFacts(letters);
  SetUpLine(letters);
  GetContainer()->EndChange();
}

void SRoduRuruScreen::LoadFacts(const SString& letters) {
  SXResFile file(GetFile(kFile));
  if (file.Open()) facts_ = LoadTextLines(file, FourCode("time"), 1);
  std::erase_if(facts_, [&](const SString& fact) { return !HasGap(fact, letters); });
  for (int i = static_cast<int>(facts_.size()) - 1; i > 0; --i) {
    std::swap(facts_[i], facts_[RandomInRange(0, i)]);
  }
  if (facts_.size() > kFacts) facts_.resize(kFacts);
}

void SRoduRuruScreen::SetUpLine(const SString& letters) {
  line_.SetFont(font_);
  line_.SetItalicFont(italicFont_);
  line_.SetArea(kSentence);
  line_.SetColors(kBlack, activity_colors::kUntyped, activity_colors::kNow);
  line_.SetNotify(this, kWrongKey, kFactDone, kRightKey);
  line_.SetAllowedLetters(letters);
  line_.SetLayer(3);
  if (facts_.empty()) return;
  line_.SetText(facts_[0], false, false);
  line_.SetContainer(GetContainer());
}

void SRoduRuruScreen::Opened() {
  ActivityScreen::Opened();
  if (facts_.empty()) AnnounceMissing(kFile);
}

// --- Playing

void SRoduRuruScreen::Type(uint8_t code, const KeyEvent& event, char ch) {
  line_.KeyDown(code, event, ch);
}

bool SRoduRuruScreen::ReceiveMsg(uint32_t code, uint32_t parameter) {
  switch (code) {
    case kWrongKey:
      SayKeyName(static_cast<char>(parameter >> 8));
      return true;
    case kRightKey:
      SoundStopChannel(kKeyNameChannel);
      return true;
    case kFactDone:
      SoundStopChannel(kKeyNameChannel);
      TakeFact();
      return true;
    case kNextFactDue:
      NextFact();
      return true;
    default:
      return ActivityScreen::ReceiveMsg(code, parameter);
  }
}

void SRoduRuruScreen::TakeFact() {
  gaps_ += line_.GetStopCount();
  errors_ += line_.GetErrors();
  PlayStepEffect(line_.GetErrors() == 0);
  list_.AddItem(std::make_unique<ICtrlStrListItem>(line_.GetText()));
  // No pause after the last one: whoever left during it would lose the round.
  if (fact_ + 1 == static_cast<int>(facts_.size())) return NextFact();
  pause_.Start(kFactPause, this, kNextFactDue);
}

void SRoduRuruScreen::NextFact() {
  if (++fact_ < static_cast<int>(facts_.size())) {
    line_.SetText(facts_[fact_], false, false);
    line_.SetCaretActive(true);
    return;
  }
  const int score = 100 * (gaps_ - errors_) / gaps_;
  line_.SetContainer(nullptr);
  ShowScore(score, kSentence, kBlack);
  Finish(score);
}

void SRoduRuruScreen::PrintResult() {
  std::vector<SString> facts;
  for (int row = 0; row < list_.GetItemCount(); ++row) facts.push_back(list_.GetItemText(row));
  SPrintRodururuScreen(facts, GetPrintTitle(), GetPrintHeading()).Print();
}
