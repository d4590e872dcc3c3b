#include "maker/application/store_boxes.h"
#include "maker/people/shared_file_lock.h"
#include "tests/maker/application/school_fixture.h"

namespace {

// One computer holds a file that the other one wants.
class LockWaitTest : public School {
 protected:
  LockWaitTest() {
    EXPECT_TRUE(other_.Acquire());
    Check("wait", [this] {
      boxes_.TellWhatWaits();
      CallLater([this] { got_ = own_.Acquire(); });
    });
    Check("release", [this] { other_.Release(); });
  }

  SStoreBoxes boxes_;
  SUserStore shared_{SStoreSettings::ForEdition(1), &boxes_};
  SSharedFileLock other_{shared_, Spec(), "index.orb"};
  SSharedFileLock own_{shared_, Spec(), "index.orb"};
  bool got_ = false;
};

TEST_F(LockWaitTest, TheBoxGoesAsSoonAsTheFileIsFree) {
  Run("open LOGIN\ncheck wait\nopen SMSGBOX\nwait 700\npicture waiting.png\ncheck release\nopen "
      "LOGIN\n");
  EXPECT_TRUE(got_);
}

TEST_F(LockWaitTest, TheUserMayGiveUpOrWaitAgain) {
  // After 20 seconds comes the question; then the box once more.
  Run("open LOGIN\ncheck wait\nopen SMSGBOX\nwait 21000\nkey Return\nwait 2000\nkey Escape\n"
      "wait 700\nkey Return\nopen LOGIN\n");
  EXPECT_FALSE(got_);
}

TEST_F(LockWaitTest, ClosingTheWindowGivesUpWithoutAWord) {
  got_ = true;
  Check("quiet", [this] { EXPECT_FALSE(got_); });
  Run("open LOGIN\ncheck wait\nopen SMSGBOX\nwait 700\nclose\nwait 100\ncheck quiet\nopen LOGIN\n");
}

}  // namespace
