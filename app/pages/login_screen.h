#pragma once

#include "app/pages/login_scenery.h"
#include "app/pages/teacher_list.h"
#include "app/pages/texts.h"
#include "app/shell/rollover_button.h"
#include "maker/application/login_screen.h"

// The log-on page in the product's dress: with its scenery, its voices, and the way to Play and
// Practice.
class SLoginScreen : public SOrbLoginScreen {
 public:
  explicit SLoginScreen(SScreenContainer* host);
  ~SLoginScreen() override;

  void Started() override;
  void Opened() override;
  bool ReceiveCtrlNotify(uint16_t id, uint16_t code) override;
  std::unique_ptr<ICtrlDefaultRing> CreateDefaultRing() override;  // none: the art shows the focus

 protected:
  void CreateScreenParts() override;
  void LayoutLists() override;
  STextId GetTypeFirstNameHintId() const override {
    return lastNameField_ ? text::kHintTypeBothNames : text::kHintTypeName;
  }
  STextId GetSelectNameMsgId() const override { return text::kSelectNameFromList; }

 private:
  void CreatePlayAndPracticeButton();
  void TeacherChosen();

  SLoginScenery scenery_;
  SSobRODibButton playAndPractice_;
  std::unique_ptr<STeacherList> teachers_;  // in the editions that have them
};
