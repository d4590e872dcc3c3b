#include "app/activities/zidoviduzi_dadeva_screen.h"

#include "app/activities/texts.h"
#include "app/shell/pool_sprites.h"
#include "app/shell/screen_names.h"
#include "framework/foundation/file_type.h"
#include "framework/foundation/pref_file.h"
#include "framework/platform/drawing/palette.h"

using namespace activity_colors;

namespace {

constexpr int kBackToStart = 0;  // of the option for mistakes

constexpr int32_t kPathStart = 20, kPathLength = 540, kHeight = 130;

}  // namespace

void GlidingSprite::JumpTo(const SPoint& place) {
  goal_ = place;
  MoveTo(place);
}

void GlidingSprite::Tick(uint32_t ms) {
  SASprite::Tick(ms);
  const int32_t step = std::max<int32_t>(static_cast<int32_t>(ms) / 2, 1);
  const int32_t way = goal_.x - GetTopLeft().x;
  if (way != 0) MoveTo({GetTopLeft().x + std::clamp(way, -step, step), goal_.y});
}

SZidoviduziDadevaScreen::SZidoviduziDadevaScreen(SScreenContainer* host)
    : WordRound(host, screen::kZidoviduzi, kZidoviduziDadeva) {}

void SZidoviduziDadevaScreen::Started() {
  if (!GetContainer()) return;
  GetContainer()->BeginChange();
  WordRound::Started();
  SetUpFields();
  SetUpSprite(balloon_, "BALLOON", 2, GetContainer());
  balloon_.JumpTo({kPathStart, kHeight});
  SetUpHint({40, 330, 600, 400}, kBlack);
  SetUpWords("WindTyp.bin", FourCode("wind"), {170, 240, 470, 275}, {170, 280, 470, 315});
  GetContainer()->EndChange();
}

void SZidoviduziDadevaScreen::SetUpFields() {
  for (int i = 0; i < kWords; ++i) {
    fields_[i].SetRect({SPoint{200 + 27 * i, 16}, SSize{24, 16}});
    fields_[i].SetColor(kOpen);
    fields_[i].SetLayer(2);
    fields_[i].SetContainer(GetContainer());
  }
}

// At once: a balloon that floats backwards means a mistake.
void SZidoviduziDadevaScreen::WordBegins() {
  balloon_.JumpTo({kPathStart, kHeight});
  ShowTask();
}

bool SZidoviduziDadevaScreen::MistakesBlowBack() const {
  return Options().leftRightGame == kBackToStart && GetSlips() <= kPatience;
}

void SZidoviduziDadevaScreen::ShowTask() {
  ShowHint(MistakesBlowBack() ? text::kFlyMistakeBlowsBack : text::kFlyMistakeStops);
}

// Only the word begins again, never the whole journey: with nine words hardly anybody would arrive.
void SZidoviduziDadevaScreen::LetterMissed() {
  ShowTask();
  if (!MistakesBlowBack()) return;
  RestartWord();
  balloon_.GlideTo({kPathStart, kHeight});
}

void SZidoviduziDadevaScreen::LetterTyped() {
  balloon_.GlideTo({kPathStart + static_cast<int32_t>(kPathLength * GetProgress()), kHeight});
}

void SZidoviduziDadevaScreen::WordTyped(bool right) {
  if (GetWord() < kWords) fields_[GetWord()].SetColor(right ? kRight : kSlipped);
}

void SZidoviduziDadevaScreen::RoundOver() {
  const int score = 100 * GetRightWords() / GetWordCount();
  GetContainer()->BeginChange();
  HideLine();
  ShowPlace();
  ShowScore(score, {170, 240, 470, 275}, kBlack);
  GetContainer()->EndChange();
  Finish(score);
}

void SZidoviduziDadevaScreen::ShowPlace() {
  SPrefFile places(GetFile("WindCont.ini"));
  places.Open(SOpenMode::kRead);
  const auto text = [&](const char* key) {
    return places.GetValueOr(std::to_string(App().GetMission()).c_str(), key, "");
  };
  SetUpSprite(card_, "CARD", 4, GetContainer());
  place_.SetBlock(0, {text("1"), placeFont_, kSlipped});
  place_.SetBlock(1, {text("2"), factFont_, kWhite});
  place_.SetBlock(2, {text("3"), factFont_, kSlipped});
  place_.SetBounds({156, 70, 484, 205});
  place_.SetLayer(5);
  place_.SetContainer(GetContainer());
}
