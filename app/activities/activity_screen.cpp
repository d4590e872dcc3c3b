#include "app/activities/activity_screen.h"

#include <algorithm>

#include "app/activities/texts.h"
#include "app/printing/report_print_jobs.h"
#include "app/printing/student_print_jobs.h"
#include "app/shell/texts.h"
#include "app/typing/lesson_content.h"
#include "data/database/texts.h"
#include "framework/controls/boxes/message_boxes.h"
#include "framework/media/pools/media_host.h"

constexpr ActivityScreen::Info ActivityScreen::kInfo[] = {
    {kRadeduvezOrididu, text::kRadeduvezOrididu, kNavRadeduvezOrididu},
    {kZivAdavevi, text::kZivAdavevi, kNavZivAdavevi},
    {kRodururu, text::kRodururu, kNavRodururu},
    {kDareZovez, text::kDareZovez, kNavDareZovez},
    {kZidoviduziDadeva, text::kZidoviduziDadeva, kNavZidoviduziDadeva},
};

ActivityScreen::ActivityScreen(SScreenContainer* host, const SString& name, SActivity activity)
    : STypingScreen(host, name), info_(*std::ranges::find(kInfo, activity, &Info::activity)) {
  static_assert(HasAllActivities(kInfo, &Info::activity, {kJournal}));  // a room of its own
}

void ActivityScreen::Started() {
  STypingScreen::Started();
  SetUpBar();
}

void ActivityScreen::SetUpBar() {
  for (uint16_t id = kNavLesson; id < kNavAll; ++id) {
    if (id != info_.button) SetUpNavButtons(id, kButtonLayer);
  }
  SetUpMissionInfo(kButtonLayer);
}

void ActivityScreen::SetUpHint(const SRect& area, SColor color) {
  hint_.SetupStyled(area, SString(), hintFont_, color, HAlign::kCenter, VAlign::kMiddle);
  hint_.SetLayer(4);
  hint_.SetContainer(GetContainer());
}

void ActivityScreen::ShowHint(STextId textId) {
  const SString text = textId;
  if (text != hint_.GetText()) hint_.SetText(text);
}

void ActivityScreen::ShowResult(const SString& result, const SRect& area, SColor color) {
  result_.SetupStyled(area, result, resultFont_, color, HAlign::kCenter, VAlign::kMiddle);
  result_.SetLayer(4);
  result_.SetContainer(GetContainer());
  ShowHint(App().IsPlayAndPractice() ? text::kFinishedPractice : text::kFinished);
}

void ActivityScreen::ShowScore(int percent, const SRect& area, SColor color) {
  score_.FormatArgs(text::kScoreInPercent, std::to_string(percent));
  ShowResult(score_, area, color);
}

SFileSpec ActivityScreen::GetFile(const char* name) {
  return SFileSpec(MediaPath("DAT", name, ""));
}

void ActivityScreen::AnnounceMissing(const char* file) const {
  AnnounceMissingContent(info_.titleId, GetFile(file));
}

void ActivityScreen::Finish(int score, int accuracy) {
  finished_ = true;
  PlayEffect("RoundEnd");
  if (!App().IsGameBreak()) SetUpNavButtons(info_.button, kButtonLayer);
  const bool stored = RecordResult({.activity = info_.activity,
                                    .mission = App().GetMission(),
                                    .scoreWpm = static_cast<int16_t>(score),
                                    .accuracy = static_cast<int16_t>(accuracy)});
  if (!stored) MessageBoxOKByID(text::kResultNotStored);
}

void ActivityScreen::Print() {
  if (finished_) {
    PrintResult();
  } else {
    MessageBoxOKByID(text::kCannotPrintYet);
  }
}

void ActivityScreen::PrintResult() {
  SPrintActivityScreen(GetPort(), GetPrintTitle(), GetPrintHeading()).Print();
}

SString ActivityScreen::GetPrintTitle() const { return ::GetPrintTitle(info_.titleId); }

SString ActivityScreen::GetPrintHeading() const { return ::GetPrintHeading(info_.titleId, score_); }
