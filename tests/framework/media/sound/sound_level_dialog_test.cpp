#include "framework/media/sound/sound_level_dialog.h"

#include "framework/media/sound/sound_interface.h"
#include "framework/platform/events/action.h"
#include "framework/platform/events/msg.h"
#include "framework/platform/events/msg_queue.h"
#include "tests/framework/controls/screen_fixture.h"

namespace {

class SoundLevelDialogTest : public ControlScreenTest {
 protected:
  SoundLevelDialogTest() {
    folder_.AddSound("LEVEL", 2205);
    folder_.AddFile("DAT/SMSGBOX.DAT", "HEADER\nENDHEADER\nSOUND SndLevel LEVEL 1\n");
    SDatFileManager::RegisterPool("SMSGBOX", "smsgbox");
  }

  // The level after the dialog was operated, starting from 50; and what the dialog answered.
  void RunDialog(const std::string& script) {
    struct ShowDialog : SAction {
      explicit ShowDialog(uint16_t* result) : result_(result) {}
      void Perform() override { *result_ = SSoundLevelDialog().DoModal(); }
      std::unique_ptr<SAction> Clone() const override {
        return std::make_unique<ShowDialog>(result_);
      }
      uint16_t* result_;
    };
    Check("level", [this] { levels_.push_back(SoundGetVolume()); });
    Run("open SMSGBOX\nwait 100\n" + script + "open SCREEN\ncheck level\n", [this](SSobContainer&) {
      SoundStartup();
      SoundSetVolume(50);
      PostMsg(std::make_unique<SActionMsg>(std::make_unique<ShowDialog>(&result_)));
    });
    SoundShutdown();
  }

  bool WasHeard() const {
    const auto& bytes = desktop_.Recording();
    return std::any_of(bytes.begin(), bytes.end(), [](std::byte b) { return b != std::byte{0}; });
  }

  std::vector<int> levels_;
  uint16_t result_ = 0;
};

TEST_F(SoundLevelDialogTest, SetsTheLevelByKeysAndPlaysIt) {
  RunDialog("key Right\nkey Right\nwait 700\ncheck level\nkey Return\n");
  EXPECT_EQ(levels_, (std::vector<int>{52, 52}));
  EXPECT_EQ(result_, 1);
  EXPECT_TRUE(WasHeard());
}

TEST_F(SoundLevelDialogTest, BringsTheFormerLevelBack) {
  RunDialog("key Left\ncheck level\nkey Escape\n");
  EXPECT_EQ(levels_, (std::vector<int>{49, 50}));
}

}  // namespace
