#include "app/activities/warp_dictation_screen.h"

#include <algorithm>

#include "app/activities/texts.h"
#include "app/activities/warp_dictation_dialogs.h"
#include "app/printing/texts.h"
#include "app/printing/typing_test_job.h"
#include "app/shell/pool_sprites.h"
#include "app/shell/product_look.h"
#include "app/shell/screen_names.h"
#include "data/objects/content_dob.h"
#include "framework/controls/behaviour/ctrl_manager.h"
#include "framework/controls/boxes/message_boxes.h"
#include "framework/foundation/dob_pref_archive.h"
#include "framework/media/pools/dat_file_manager.h"
#include "framework/platform/drawing/fonts.h"
#include "framework/platform/drawing/palette.h"
#include "framework/platform/events/key_codes.h"
#include "framework/platform/events/msg.h"
#include "framework/platform/events/msg_queue.h"

namespace {

enum Message : uint32_t { kAsk = 1000, kTimeIsUp };
enum Control : uint16_t { kField = 2100, kPauseButton, kRepeatButton };

// How much of the text is seen while it is typed: the values of the option for Dare Zovez, and of
// the session's test type.
enum View : int16_t { kBlindLine = 0, kWholeText = 2 };  // else a line, and what is typed of it

constexpr int32_t kWidestWholeText = 2700;  // pixels, as one line: some five lines of the field
constexpr int kTimesUntilShown = 4;         // by the third press of Repeat
constexpr uint32_t kTimeToRead = 1000;      // ms, of a hint

SString LineSound(int mission, int line) { return SString().Format("DS_%d_%d", mission, line); }

int CountWordsOf(const SArray<SString>& lines) {
  int words = 0;
  for (const SString& line : lines) words -= CountWords(0, line);
  return words;
}

}  // namespace

SWarpDictationScreen::SWarpDictationScreen(SScreenContainer* host)
    : ActivityScreen(host, screen::kDictWarp,
                     STPWApp::Get().IsDictation() ? kRadeduvezOrididu : kDareZovez),
      isDictation_(App().IsDictation()),
      session_(App().GetSession()),
      font_(UsesLargeText() ? 22 : 16) {}

bool SWarpDictationScreen::IsWholeText() const { return session_.testType == kWholeText; }

// --- Before the test

void SWarpDictationScreen::Started() {
  if (!GetContainer()) return;
  ActivityScreen::Started();
  if (isDictation_) SetUpSprite(headphones_, "HEADPHONES", 1, GetContainer());
}

// The box needs the event loop, which doesn't run while pages change.
void SWarpDictationScreen::Opened() {
  ActivityScreen::Opened();
  PostMsg(std::make_unique<SCodeMsg>(this, kAsk, 0));
}

void SWarpDictationScreen::SetUpSession() {
  const STeacherOptionsGameDob& progress = App().GetProgress();
  const SLoginBlock& login = App().GetLogin();
  session_.Reset();
  session_.lesson = App().GetMission();
  session_.testType = isDictation_ ? int16_t{kBlindLine} : Options().dareZovezView.value;
  session_.textSize = UsesLargeText();
  session_.vocabLevel = Options().vocabLevel;
  session_.oneSpaceOnly = Options().spacesAfterPeriod == 1;
  session_.accGoal = progress.accuracy;
  session_.wpmGoal = progress.speed;
  session_.className = login.classLogin.GetDisplayName();
  session_.studentName = login.studentLogin.GetDisplayName();
  session_.date = FormatCurrentDate(kLongDate);
  session_.ClearScores();
}

bool SWarpDictationScreen::LoadText(int theme) {
  const char* file = isDictation_ ? "DictStat.ini" : "Warp.ini";
  const SString section = SString().Format("%d_%d_%d", session_.vocabLevel, session_.lesson, theme);
  SContentDob content;
  if (!LoadDobFromPrefFile(content, GetFile(file), section) ||
      content.contentStrings.GetCount() == 0) {
    AnnounceMissing(file);
    return false;
  }
  session_.theme = static_cast<int16_t>(theme);
  leastLength_ = content.contentStrings[0].GetLength();
  SString whole;
  for (const SString& string : content.contentStrings) {
    SString line = string;
    App().ApplySpacesAfterPeriod(line);
    session_.stringsToType.SetAtGrow(session_.stringsToType.GetCount(), line);
    whole += (whole.IsEmpty() ? "" : " ") + string;
  }
  if (IsWholeText()) {
    App().ApplySpacesAfterPeriod(whole);
    session_.stringsToType.SetSize(1);
    session_.stringsToType[0] = whole;
  }
  return true;
}

bool SWarpDictationScreen::AskStudent() {
  SetUpSession();
  if (isDictation_) {
    return LoadText(0) && SScreenDialog(screen::kDictationRules).DoModal() == kMsgOk;
  }
  const uint16_t answer = SScreenDialog(screen::kDictWarpDlg).DoModal();
  const bool chosen = answer == SWarpDictationScreenDlg::kFirstText ||
                      answer == SWarpDictationScreenDlg::kSecondText;
  return chosen && LoadText(answer - SWarpDictationScreenDlg::kFirstText);
}

// --- Building the test

void SWarpDictationScreen::SetUpTest() {
  GetContainer()->BeginChange();
  SetUpFields();
  SetUpClock();
  if (isDictation_ ? Options().allowPauseDS : Options().allowPauseWarp) {
    SetUpButton(pause_, kPauseButton, text::kPauseButton, 130);
  }
  if (isDictation_ && Options().allowRepeatLine) {
    SetUpButton(repeat_, kRepeatButton, text::kRepeatButton, 240);
  }
  // Beside a whole text there is room only behind the buttons.
  SetUpHint(IsWholeText() ? SRect(240, 352, 620, 400) : SRect(40, 26, 600, 54), kWhite);
  state_ = State::kTyping;
  field_.StartTest();
  ShowLine();
  GetContainer()->EndChange();
}

void SWarpDictationScreen::SetUpFields() {
  const bool whole = IsWholeText();
  // A long text in large letters would have to be scrolled.
  const bool tooLong = whole && GetTextWidth(font_, GetLine().view()) > kWidestWholeText;
  const uint16_t font = tooLong ? smallFont_ : font_;
  copy_.SetSingleLine(!whole);
  copy_.Create("", HAlign::kLeft, whole ? SRect(40, 16, 600, 180) : SRect(40, 60, 600, 92), font);
  copy_.SetLayer(3);
  copy_.SetContainer(GetContainer());

  field_.SetSession(&session_);
  field_.SetSingleLine(!whole);
  field_.SetEditingAllowed(isDictation_ ? Options().allowCorrectionDuringTestDS
                                        : Options().allowCorrectionDuringTestWarp);
  field_.SetUnderline({.offset = session_.textSize == 1 ? -4 : -3});
  field_.Create("", HAlign::kLeft, whole ? SRect(40, 186, 600, 350) : SRect(40, 110, 600, 142),
                font);
  const bool isBlind = !isDictation_ && session_.testType == kBlindLine;
  field_.SetTextColor(isBlind ? kPaperColor : kBlack);
  field_.SetId(kField);
  field_.SetReceiver(this);
  field_.SetLayer(3);
  field_.SetContainer(GetContainer());
}

// With a time limit the clock runs backwards and ends the test.
void SWarpDictationScreen::SetUpClock() {
  const int minutes = !isDictation_ && Options().allowTimeLimit ? Options().timeLimitWarp : 0;
  clock_.SetBounds({40, 362, 110, 390});
  clock_.SetFont(clockFont_);
  clock_.SetColor(kWhite);
  clock_.SetLimit(static_cast<int16_t>(minutes * 60));
  clock_.SetStopsAtLimit(minutes > 0);
  clock_.SetNotify(this, kTimeIsUp);
  clock_.SetLayer(3);
  clock_.SetContainer(GetContainer());
  clock_.Show(!isDictation_ && Options().showTimer);
  const int words = CountWordsOf(session_.stringsToType);
  session_.numWordsGoal = static_cast<int16_t>(std::min(minutes * session_.wpmGoal, words));
}

void SWarpDictationScreen::SetUpButton(KeyCapButton& button, uint16_t id, STextId textId,
                                       int32_t left) {
  button.Create(textId, {left, 362, left + 100, 390}, buttonFont_);
  button.SetId(id);
  button.SetReceiver(this);
  button.SetLayer(3);
  button.SetContainer(GetContainer());
}

// --- Typing

void SWarpDictationScreen::ShowLine() {
  timesHeard_ = 0;
  ShowTask();
  copy_.SetText(GetLine());
  ShowCopy(!isDictation_);
  field_.SetText("");
  if (isDictation_) SpeakLine();
  FocusTyping();
}

// Where the line can't be heard, it is shown: nobody is stuck in a room without loudspeakers.
void SWarpDictationScreen::SpeakLine() {
  SSound* speech = SDatFileManager::GetPoolSound(LineSound(session_.lesson, line_), false);
  const bool isHeard = speech && speech->Play();
  if (!isHeard || ++timesHeard_ >= kTimesUntilShown) ShowCopy(true);
}

void SWarpDictationScreen::ShowCopy(bool show) {
  showsCopy_ = show;
  copy_.SetVisible(show && state_ != State::kPaused);
}

void SWarpDictationScreen::ShowTask() {
  hintTime_.Reset();
  ShowHint(isDictation_    ? text::kListenAndType
           : IsWholeText() ? text::kTypeWholeText
                           : text::kTypeTheLine);
}

void SWarpDictationScreen::RunClock(bool on) {
  clock_.SetStopped(!on);
  if (on) {
    typingTime_.Start();
  } else {
    typingTime_.Pause();
  }
}

// The errors of a whole text are corrected after the test, while its field has the focus.
bool SWarpDictationScreen::IsTyping() const {
  return state_ == State::kTyping ||
         (state_ == State::kOver && IsWholeText() && field_.IsFocused());
}

IControl& SWarpDictationScreen::GetTypingControl() {
  return IsTyping() ? field_ : ActivityScreen::GetTypingControl();
}

void SWarpDictationScreen::Type(uint8_t code, const KeyEvent& event, char ch) {
  const bool isTest = state_ == State::kTyping;
  if (code == kKeyReturn || code == kKeyEnter) {
    if (isTest) TakeLine();
  } else {
    if (isTest && static_cast<uint8_t>(ch) >= ' ') {
      RunClock(true);
      ShowTask();
    }
    field_.HandleKey(code, event, ch);
  }
  if (clock_.IsOver()) EndByClock();
}

// Types what belongs between the last word and the next one, unless it is there: behind the end of
// a sentence that may be two blanks.
void SWarpDictationScreen::SeparateWords() {
  const SString typed = field_.GetTypedText();
  if (typed.EndsWith(" ") || field_.GetSelectionCaret() < typed.GetLength()) return;
  SString words = typed.Right(2) + " A";
  App().ApplySpacesAfterPeriod(words);
  for (const char ch : words.view()) {
    if (ch == ' ') field_.HandleKey(kKeySpace, {}, ch);
  }
}

// Whoever has typed less than half has only pressed Enter. Many do so by a slip, or in a whole text
// wherever a line ends on the screen; who presses it again after he has read the hint wants to
// stop. A single line that is nearly as long as it should be has been typed.
void SWarpDictationScreen::TakeLine() {
  SString typed = field_.GetTypedText();
  typed.TrimRight();
  if (typed.IsEmpty()) return;
  const bool isHalf = typed.GetLength() * 2 >= GetLine().GetLength();
  const bool isLine = !IsWholeText() && typed.GetLength() * 10 >= GetLine().GetLength() * 9;
  const bool mayStop =
      isLine || IsTypedToEnd(GetLine(), typed) || hintTime_.GetElapsed() >= kTimeToRead;
  if (!isHalf || !mayStop) {
    if (IsWholeText()) SeparateWords();
    if (isHalf) hintTime_.Start();
    return ShowHint(isHalf ? text::kEnterAgainToFinish : text::kNotAllTypedYet);
  }
  TakeTypedText();
  if (++line_ < session_.stringsToType.GetCount()) {
    ShowLine();
  } else {
    EndTest();
  }
}

void SWarpDictationScreen::TakeTypedText() {
  session_.typedStrings.SetAtGrow(line_, field_.GetTypedText());
}

bool SWarpDictationScreen::ReceiveCtrlNotify(uint16_t id, uint16_t code) {
  if (id == kField && code == kNotifyTextChanged && state_ == State::kOver) {
    TakeTypedText();
    CountErrors();
    return true;
  }
  if (code != kNotifyActivated || (id != kPauseButton && id != kRepeatButton)) {
    return ActivityScreen::ReceiveCtrlNotify(id, code);
  }
  if (id == kPauseButton) {
    Pause(state_ == State::kTyping);
  } else {
    SpeakLine();
    FocusTyping();
  }
  return true;
}

void SWarpDictationScreen::Pause(bool on) {
  state_ = on ? State::kPaused : State::kTyping;
  const bool hasBegun = typingTime_.GetElapsed() > 0;
  RunClock(!on && hasBegun);
  GetContainer()->BeginChange();
  pause_.SetShortcutKey(0);  // the label brings its own
  pause_.SetLabel(on ? text::kGoOnButton : text::kPauseButton);
  ShowCopy(showsCopy_);
  field_.SetEnabled(!on);
  repeat_.SetEnabled(!on);
  GetContainer()->EndChange();
  GetHost()->GetCtrlManager().SetFocusTo(on ? &pause_ : &GetTypingControl(), false);
}

void SWarpDictationScreen::HoldTime(bool on) {
  ActivityScreen::HoldTime(on);
  clock_.SetStopped(!typingTime_.IsRunning());
}

bool SWarpDictationScreen::ReceiveMsg(uint32_t code, uint32_t parameter) {
  switch (code) {
    case kAsk:
      if (AskStudent()) {
        SetUpTest();
      } else {
        GoMainMenu();
      }
      return true;
    case kTimeIsUp:
      EndByClock();
      return true;
    default:
      return ActivityScreen::ReceiveMsg(code, parameter);
  }
}

// --- The end

// Two letters say nothing about anybody. So whoever is slow, or has only waited, completes a line.
void SWarpDictationScreen::EndByClock() {
  if (state_ != State::kTyping) return;
  if (line_ == 0 && field_.GetTypedText().GetLength() < leastLength_) {
    return ShowHint(text::kTimeIsUpFinishLine);
  }
  TakeTypedText();
  session_.endedByClock = true;
  // He may type on without looking up. Only a click into the text leads to its errors.
  GetHost()->GetCtrlManager().SetFocusTo(&ActivityScreen::GetTypingControl(), false);
  EndTest();
}

void SWarpDictationScreen::EndTest() {
  RunClock(false);
  state_ = State::kOver;
  const uint32_t seconds = (typingTime_.GetElapsed() + 500) / 1000;
  session_.timeToTakeInSec = static_cast<int16_t>(std::clamp<uint32_t>(seconds, 1, INT16_MAX));
  session_.numberOfWordsTyped = static_cast<int16_t>(CountWordsOf(session_.typedStrings));

  GetContainer()->BeginChange();
  field_.MarkErrors(!IsWholeText(), 0);
  line_ = 0;
  CountErrors();
  session_.errors = session_.errorsRemaining;
  ShowScores();
  GetContainer()->EndChange();
  if (isDictation_) {
    Finish(session_.accuracy);
  } else {
    Finish(session_.wpm, session_.accuracy);
  }
}

void SWarpDictationScreen::CountErrors() {
  int errors = 0;
  for (const SErrorObject& error : CompareForPrint(session_)) errors += error.GetCount();
  session_.errorsRemaining = static_cast<int16_t>(errors);
}

// The whole text stays, with its errors marked, and can be corrected.
void SWarpDictationScreen::ShowScores() {
  SString text = SString(text::kAccuracyLabel) + SString().Format(" %d%%", session_.accuracy);
  if (!isDictation_) {
    text += "    " + SString(text::kSpeedLabel) + SString().Format(" %d", session_.wpm);
  }
  const bool whole = IsWholeText();
  copy_.SetVisible(whole);
  field_.SetVisible(whole);
  FocusTyping();
  pause_.SetContainer(nullptr);
  repeat_.SetContainer(nullptr);
  if (whole) SetUpHint({130, 384, 600, 408}, kWhite);
  ShowResult(text, whole ? SRect(130, 354, 600, 384) : SRect(40, 60, 600, 142), kWhite);
}

void SWarpDictationScreen::PrintResult() {
  const auto kind =
      isDictation_ ? SPrintTest::Kind::kRadeduvezOrididu : SPrintTest::Kind::kDareZovez;
  SPrintTest(session_, kind, !App().IsPlayAndPractice()).Print();
}
