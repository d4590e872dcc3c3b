#pragma once

#include "app/activities/activity_screen.h"
#include "app/activities/type_sob_rodururu.h"
#include "app/typing/timer_sobs.h"
#include "framework/controls/on_screen/sob_list.h"

// Rodururu: ten things that really happened, with letters missing. Each one that is complete joins
// the list below. The score is the share of letters that were found at the first try.
class SRoduRuruScreen : public ActivityScreen {
 public:
  explicit SRoduRuruScreen(SScreenContainer* host);

  void Started() override;
  void Opened() override;
  bool ReceiveMsg(uint32_t code, uint32_t parameter) override;

 protected:
  void Type(uint8_t code, const KeyEvent& event, char ch) override;
  void PrintResult() override;  // the list

 private:
  static constexpr int kFacts = 10;

  void LoadFacts(const SString& letters);
  void SetUpLine(const SString& letters);
  void TakeFact();
  void NextFact();

  SProductFont font_;
  SProductFont italicFont_;
  SProductFont listFont_{13};
  STypeSobRodururu line_;
  SSobCtrlList list_;  // lies on the paper of the background
  STimerSob2 pause_;   // behind each fact
  std::vector<SString> facts_;
  int fact_ = 0;
  int gaps_ = 0;    // typed so far
  int errors_ = 0;  // of them
};
