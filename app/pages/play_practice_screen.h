#pragma once

#include "app/pages/login_scenery.h"
#include "app/shell/box_controls.h"
#include "app/shell/tpw_screen.h"

// Where Play and Practice begins: anybody chooses a mission, a level and his goals, and goes to the
// mission board. Whoever comes back to this page goes on in the same mode.
class SPlayPracticeScreen : public STPWScreen {
 public:
  explicit SPlayPracticeScreen(SScreenContainer* host);

  void Started() override;
  void Opened() override;
  bool ReceiveCtrlNotify(uint16_t id, uint16_t code) override;

 private:
  struct Goal {
    SBoxEditText field;
    int32_t lastValue = 0;
  };

  void SetUpButton(SSobRODibButton& button, uint16_t id, const char* art, char key,
                   const char* sound);
  void SetUpGoal(Goal& goal, uint16_t id, const SRect& rect, int32_t value, int32_t maxLength);
  void SetUpList(STPWTOPopup& list, uint16_t id, const SRect& rect);
  void FillMissions(int count);
  void FillLevels(int mission);
  int GetChosenMission() const { return missions_.GetValue() + 1; }
  int GetChosenLevel() const;

  void MissionChosen();
  void LevelChosen();
  void GoalTyped(Goal& goal);
  void Begin();

  SProductFont fieldFont_{28};
  SProductFont listFont_{26};
  SLoginScenery scenery_;
  SSprite ground_;
  SSobRODibButton okButton_, loginButton_;
  Goal accuracy_, speed_;
  STPWTOPopup missions_, levels_;
};
