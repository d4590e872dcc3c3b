#pragma once

#include "app/pages/lesson_button.h"
#include "app/shell/tpw_screen.h"
#include "app/typing/timer_sobs.h"
#include "framework/controls/on_screen/boxed_text_sob.h"
#include "framework/media/objects/rect_sobs.h"

// The mission board, from which a student goes to everything and to which he comes back. It shows
// the mission with its to-do list, and leads to the next mission when all of it is done.
class SMainScreen : public STPWScreen {
 public:
  explicit SMainScreen(SScreenContainer* host);

  void Started() override;
  void Opened() override;
  bool ReceiveCtrlNotify(uint16_t id, uint16_t code) override;
  bool ReceiveOrbMsg(const void* sender, int32_t code) override;
  bool ReceiveMsg(uint32_t code, uint32_t parameter) override;
  void OutlineHover(const SPoint& point, bool inside) override;
  bool OutlinePressHook(const SPoint& point, bool& wantRelease) override;

 private:
  // The animations of the scene, from the start and from the end of the course.
  enum Movie {
    kLights,
    kDriver,
    kGuide,
    kCollapseLeft,
    kCollapseRight,
    kCollapseLines,
    kPayoffMask,
    kPayoffLines,
    kPayoffGuide,
    kPayoffMouth,
    kPayoffInfoLeft,
    kPayoffInfoRight,
    kMovieCount,
  };
  enum Text { kName, kNumber, kKeysLabel, kKeys, kTextCount };
  static constexpr int kToDoLines = 7;

  void ChooseHands();
  void Play(Movie movie, int layer);
  void Remove(Movie movie) { movies_[movie].SetContainer(nullptr); }
  void ShowPicture(SSprite& sprite, const char* name, int frame, int layer);
  void ShowText(Text text, const SString& value, SColor color);
  void SetUpButton(SSobROAnimButton& button, uint16_t id, const char* art, uint16_t key,
                   const char* sound);
  void SetUpActivityButtons();
  void CreateButtons();
  void ShowToDoList();
  void BuildScene();
  void ShowFinalPayoff();

  void GoToNextMission();
  void PlayAmbientSound();
  void NarrateIfSilent(std::initializer_list<const char*> sounds) const;
  void SayWelcome() const;
  bool NeedsReminder() const;
  bool IsLessonDone() const;
  bool CameFrom(const char* screen) const;

  SProductFont nameFont_{20};
  SProductFont headerFont_{15};
  SRectSob backdrop_;
  SSprite frame_;
  SSprite info_;  // what the guide's movie covers, or the sign of Play and Practice
  SASprite movies_[kMovieCount];
  SSprite toDo_[kToDoLines];
  SBoxedTextSob texts_[kTextCount];
  SMSSobAnimButton lessonButton_;
  SSobROAnimButton nextButton_, loginButton_, certificateButton_;
  STimerSob2 idleTimer_, ambientTimer_;
  bool finalPayoff_ = false;
};
