#include "framework/controls/boxes/message_boxes.h"
#include "maker/application/password_dialog.h"
#include "maker/application/special_edit_text.h"
#include "tests/maker/application/school_fixture.h"

namespace {

using testing::ElementsAre;

// The dialog stands in the middle, with its corner at (160, 139).
class PasswordTest : public School {
 protected:
  // Opens the teacher's options from the log-on page and works through the steps.
  void RunOptions(const std::string& steps) {
    Run("open LOGIN\nwait 200\nkey Ctrl+T\nopen SMSGBOX\nwait 200\n" + steps);
  }
  SString GetPassword() {
    SString password;
    SPasswordStore::ForTeacher(store_).Load(&password);
    return password;
  }
  static std::string Type(int y, const char* text) {
    return "click 200 " + std::to_string(139 + y) + "\ntype " + text + "\n";
  }
  // A message is confirmed, and the dialog below it stays.
  static inline const std::string kRefused = "wait 700\nkey Return\nwait 200\n";
};

TEST_F(PasswordTest, TheFirstWhoOpensTheOptionsChoosesThePassword) {
  RunOptions(Type(56, "Abc d") + Type(126, "abc d") + "key Alt+O\n" + kRefused +
             Type(126, "x\nkey Home\nkey Shift+End\ntype Abc d") + "key Alt+O\nopen TEACHER_DLG\n");
  EXPECT_EQ(GetPassword(), "Abc d");
}

// What was wrong is typed over.
TEST_F(PasswordTest, ReturnLeadsFromFieldToField) {
  RunOptions("type one\nkey Return\n" + kRefused + "type eno\nkey Return\n" + kRefused +
             "type one\nkey Return\n" + kRefused + "type one\nkey Return\nopen TEACHER_DLG\n");
  EXPECT_EQ(GetPassword(), "one");
}

// Nothing is stored then that anybody could be asked for.
TEST_F(PasswordTest, WhoChoosesNoneIsAskedAgainTheNextTime) {
  RunOptions(
      "key Return\nopen TEACHER_DLG\nwait 700\nkey Escape\nopen LOGIN\nwait 200\n"
      "key Ctrl+T\nopen SMSGBOX\nwait 200\ntype one\nkey Tab\ntype one\nkey Return\n"
      "open TEACHER_DLG\n");
  EXPECT_EQ(GetPassword(), "one");
}

TEST_F(PasswordTest, CapsLockDoesNotCount) {
  RunOptions("key CapsLock\ntype one\nkey Tab\ntype one\nkey Return\nopen TEACHER_DLG\n");
  EXPECT_EQ(GetPassword(), "one");
}

TEST_F(PasswordTest, TheOptionsOpenOnlyWithThePassword) {
  store_.GetTeachersFolder();
  ASSERT_TRUE(SPasswordStore::ForTeacher(store_).Save("right"));
  RunOptions("type wrong\nkey Return\n" + kRefused + "key Escape\nopen LOGIN\n" +
             "key Ctrl+T\nopen SMSGBOX\nwait 200\ntype wrong\nkey Return\n" + kRefused +
             "key Ctrl+Alt+S\nwait 200\nkey Home\nkey Shift+End\ntype right\nkey Return\n" +
             "open TEACHER_DLG\n");
}

TEST_F(PasswordTest, ChangingAsksForTheOldOne) {
  store_.GetTeachersFolder();
  ASSERT_TRUE(SPasswordStore::ForTeacher(store_).Save("old"));
  RunOptions("key Alt+G\nwait 200\n" + Type(56, "odl") + Type(126, "new") + Type(196, "new") +
             "key Alt+O\n" + kRefused + "click 200 195\nkey Home\nkey Shift+End\ntype old\n" +
             "key Alt+O\nwait 200\ntype new\nkey Return\nopen TEACHER_DLG\n");
  EXPECT_EQ(GetPassword(), "new");
}

TEST_F(PasswordTest, AnEmptyNewOneLeavesTheOldOne) {
  store_.GetTeachersFolder();
  ASSERT_TRUE(SPasswordStore::ForTeacher(store_).Save("old"));
  RunOptions("key Alt+G\nwait 200\ntype old\nkey Return\n" + kRefused + "key Return\n" + kRefused +
             "key Escape\nwait 200\ntype old\nkey Return\nopen TEACHER_DLG\n");
  EXPECT_EQ(GetPassword(), "old");
}

TEST_F(PasswordTest, ADamagedPasswordOpensNothing) {
  SFileSpec file = store_.GetTeachersFolder();
  ASSERT_TRUE(file.SetChild("prefs.ini"));
  ASSERT_TRUE(file.SaveContent("[Strings]\r\nString1=0123456789\r\n"));
  RunOptions("type 0123\nkey Return\n" + kRefused + "key Escape\nopen LOGIN\n");
  EXPECT_EQ(GetPassword(), "");
}

TEST_F(PasswordTest, NobodyLoggedOnGetsIntoTheOptions) {
  Run(LogOn("Ann", "Lee") +
      "open MAIN\nkey Ctrl+T\nopen SMSGBOX\nwait 700\nkey Return\nopen MAIN\n");
}

TEST(SpecialEditText, KeepsTheRealTextInStep) {
  SSobSpecialEditText field;
  const auto state = [&] {
    return std::string(field.GetRealText().c_str()) + " " + field.GetText().c_str();
  };
  for (char c : {'a', 'b', 'c', 'd'}) field.InsertChar(c);
  EXPECT_EQ(state(), "abcd ****");
  field.SetSelection(1, 3);
  field.InsertChar('X');
  EXPECT_EQ(state(), "aXd ***");
  field.SetSelection(0, 0);
  field.DeleteChar(-1);
  EXPECT_EQ(state(), "aXd ***");
  field.DeleteChar(1);
  EXPECT_EQ(state(), "Xd **");
  field.SetSelection(2, 2);
  field.DeleteChar(1);
  EXPECT_EQ(state(), "Xd **");
  field.DeleteChar(-1);
  field.InsertText("M\xFCller\x80");
  EXPECT_EQ(state(), "XMuller? ********");
  field.SelectAll();
  EXPECT_EQ(field.GetSelectedText(), "********");
  field.InsertText("12345678901234567890");
  EXPECT_EQ(state(), "1234567890123456 ****************");
}

}  // namespace
