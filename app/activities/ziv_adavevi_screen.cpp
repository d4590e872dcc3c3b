#include "app/activities/ziv_adavevi_screen.h"

#include <algorithm>
#include <sstream>

#include "app/activities/texts.h"
#include "app/shell/pool_sprites.h"
#include "app/shell/screen_names.h"
#include "framework/foundation/file_type.h"
#include "framework/foundation/pref_file.h"
#include "framework/platform/drawing/palette.h"

namespace {

constexpr uint32_t kBreakOver = 1010;     // message
constexpr int32_t kBreakEndDelay = 1500;  // ms: what is typed by habit doesn't lead away at once

constexpr SColor kLineColor = 0xCC5470;

SString GetSection(int mission) { return std::to_string(mission); }

}  // namespace

void GroundSob::Draw(const SRect& area, SScreenPort& port) {
  port.DrawBackground(SRect(bounds_).Intersect(area));
}

void FigureLines::Add(const SPoint& from, const SPoint& to) {
  lines_.emplace_back(from, to);
  Invalidate();
}

void FigureLines::Draw(const SRect&, SScreenPort& port) {
  const SDrawState state(port);
  for (const auto& [from, to] : lines_) port.DrawPath(kLineColor, {from, to});
}

SZivAdaveviScreen::SZivAdaveviScreen(SScreenContainer* host)
    : WordRound(host, screen::kZivAdavevi, kZivAdavevi), isBreak_(App().IsGameBreak()) {}

// --- Building

void SZivAdaveviScreen::Started() {
  if (!GetContainer()) return;
  GetContainer()->BeginChange();
  WordRound::Started();
  if (Options().backgroundAnimationOn) flight_.Start(*GetContainer(), 1, 8);
  bar_.SetArea({0, 412, 640, 442});
  bar_.SetLayer(2);
  bar_.SetContainer(GetContainer());
  SetUpSprite(panels_, "PANELS", 2, GetContainer());
  SetUpStars();

  count_.SetupStyled({424, 20, 616, 46}, "", titleFont_, kBlack, HAlign::kCenter);
  count_.SetLayer(4);
  count_.SetContainer(GetContainer());
  ShowCount();
  SetUpHint({20, 380, 620, 408}, kWhite);
  ShowHint(text::kTypeToLightStar);
  SetUpWords("KeyFig.bin", FourCode("keyf"), {170, 300, 470, 335}, {170, 340, 470, 375});
  breakEnd_.SetContainer(GetContainer());
  GetContainer()->EndChange();
}

void SZivAdaveviScreen::SetUpBar() {
  if (!isBreak_) return WordRound::SetUpBar();
  SetUpNavButtons(kNavLesson, kButtonLayer);
  SetUpNavButtons(kNavMainMenu, kButtonLayer);
}

void SZivAdaveviScreen::SetUpStars() {
  SPrefFile figures(GetFile("KFigures.ini"));
  figures.Open(SOpenMode::kRead);
  for (int i = 0; i < kStars; ++i) {
    SString place =
        figures.GetValueOr(GetSection(App().GetMission()), std::to_string(i).c_str(), "");
    SPoint middle;
    place.SplitAtChar(',').ToLong(&middle.x);
    place.ToLong(&middle.y);
    SetUpSprite(stars_[i], "STAR", 4, GetContainer());
    stars_[i].MoveTo(middle);
  }
  lines_.SetArea({20, 12, 400, 290});
  lines_.SetLayer(3);
  lines_.SetContainer(GetContainer());
  std::istringstream pairs(figures.GetValueOr(GetSection(App().GetMission()), "Lines", "").c_str());
  char dash;
  for (int from, to; pairs >> from >> dash >> to;) {
    if (std::min(from, to) >= 0 && std::max(from, to) < kStars) joinedStars_.emplace_back(from, to);
  }
}

// With the lines to those that are lit already.
void SZivAdaveviScreen::LightStar(int star, bool right) {
  SetUpSprite(stars_[star], right ? "STAR_GOLD" : "STAR_BLUE", 4, GetContainer());
  for (const auto& [from, to] : joinedStars_) {
    if (std::max(from, to) == star) lines_.Add(stars_[from].GetTopLeft(), stars_[to].GetTopLeft());
  }
}

void SZivAdaveviScreen::ShowCount() {
  count_.SetText(SString().FormatArgs(text::kStarCount, std::to_string(GetRightWords()),
                                      std::to_string(kStars)));
}

// --- The round

void SZivAdaveviScreen::WordTyped(bool right) {
  if (GetWord() < kStars) LightStar(GetWord(), right);
  ShowCount();
}

void SZivAdaveviScreen::RoundOver() {
  ShowFigure();
  if (isBreak_) {
    ShowHint(text::kPressKeyToGoBack);
    breakEnd_.Start(kBreakEndDelay, this, kBreakOver);
  }
  Finish(GetRightWords());
}

void SZivAdaveviScreen::ShowFigure() {
  const SString section = GetSection(App().GetMission());
  const SString name = SPrefFile(GetFile("KFigures.ini")).GetValueOr(section, "Name", "");
  const SString story = SPrefFile(GetFile("KFBio.ini")).GetValueOr(section, "Text", "");
  GetContainer()->BeginChange();
  HideLine();
  story_.SetBounds({426, 56, 614, 284});
  story_.SetText("<FONT SIZE=4>" + story + "</FONT>");
  story_.SetLayer(4);
  story_.SetContainer(GetContainer());
  ShowResult(name, {170, 300, 470, 335}, kBlack);
  GetContainer()->EndChange();
}

// --- The game break

bool SZivAdaveviScreen::ReceiveMsg(uint32_t code, uint32_t parameter) {
  if (code != kBreakOver) return WordRound::ReceiveMsg(code, parameter);
  breakIsOver_ = true;
  return true;
}

void SZivAdaveviScreen::WordsMissing() {
  WordRound::WordsMissing();
  if (isBreak_) GoLesson();
}

void SZivAdaveviScreen::GoLesson() {
  if (isBreak_) {
    GoTo(screen::kLessonExercises);
  } else {
    WordRound::GoLesson();
  }
}

// Whichever way the student leaves, the break is over: the next round is a usual one.
void SZivAdaveviScreen::Closing() {
  if (isBreak_) App().SetGameBreak(false);
  WordRound::Closing();
}

void SZivAdaveviScreen::GoOn() {
  if (std::exchange(breakIsOver_, false)) GoLesson();
}
