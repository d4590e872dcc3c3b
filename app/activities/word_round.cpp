#include "app/activities/word_round.h"

#include "app/shell/sound_channels.h"
#include "app/typing/lesson_content.h"
#include "framework/media/sound/sound_interface.h"
#include "framework/platform/drawing/palette.h"

namespace {

enum Message : uint32_t { kWrongKey = 1000, kWordDone, kRightKey, kNextWordDue };

constexpr int32_t kWordPause = 500;  // ms

}  // namespace

void WordRound::SetUpWords(const char* file, uint32_t type, const SRect& target,
                           const SRect& typed) {
  file_ = file;
  SXResFile resources(GetFile(file));
  if (resources.Open()) words_ = LoadTextLines(resources, type, App().GetMission());

  line_.SetFont(font_);
  line_.SetLetterSpacing(3);
  line_.SetCaretWidth(2);
  line_.SetCentred(true);
  line_.SetColors(kBlack, kBlack, activity_colors::kUntyped);
  line_.SetShowWrongCharacters(true);
  line_.SetNotify(this, kWrongKey, kWordDone, kRightKey);
  line_.SetLayer(4);
  line_.SetTargetArea(target);
  line_.SetTypedArea(typed);
  pause_.SetContainer(GetContainer());
  if (words_.empty()) return;
  line_.SetContainer(GetContainer());
  ShowWord();
}

void WordRound::Opened() {
  ActivityScreen::Opened();
  if (words_.empty()) WordsMissing();
}

void WordRound::WordsMissing() { AnnounceMissing(file_); }

void WordRound::ShowWord() {
  slips_ = 0;
  RestartWord();
  WordBegins();
}

void WordRound::RestartWord() {
  line_.SetText(words_[word_]);
  line_.SetCaretActive(true);
}

double WordRound::GetProgress() const {
  return static_cast<double>(line_.GetPosition()) / std::max(line_.GetText().GetLength(), 1);
}

void WordRound::Type(uint8_t code, const KeyEvent& event, char ch) {
  // A blank out of habit, after the word before, is no mistake.
  const bool isHabit = ch == ' ' && line_.GetPosition() == 0;
  if (!isHabit) line_.KeyDown(code, event, ch);
}

bool WordRound::ReceiveMsg(uint32_t code, uint32_t parameter) {
  switch (code) {
    case kWrongKey:
      if (parameter != 0) {  // else a key that types nothing
        ++slips_;
        SayKeyName(static_cast<char>(parameter >> 8));
        LetterMissed();
      }
      return true;
    case kRightKey:
      SoundStopChannel(kKeyNameChannel);
      LetterTyped();
      return true;
    case kWordDone:
      SoundStopChannel(kKeyNameChannel);
      PlayStepEffect(slips_ == 0);
      rightWords_ += slips_ == 0;
      LetterTyped();
      WordTyped(slips_ == 0);
      // No pause after the last one: whoever left during it would lose the round.
      if (word_ + 1 < GetWordCount()) {
        pause_.Start(kWordPause, this, kNextWordDue);
      } else {
        RoundOver();
      }
      return true;
    case kNextWordDue:
      ++word_;
      ShowWord();
      return true;
    default:
      return ActivityScreen::ReceiveMsg(code, parameter);
  }
}
