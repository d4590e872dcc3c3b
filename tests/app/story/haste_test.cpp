// A child who is quicker than the computer: two inputs arrive before the program has seen to the
// first one.
#include "app/journal/journal_screen.h"
#include "tests/app/story/played_program.h"

namespace {

class HasteTest : public PlayedProgram {
 protected:
  std::string ExpectPage(const char* page) {
    return "wait 1000\n" + Do([page] { EXPECT_EQ(GetPage(), page); });
  }

  static constexpr char kToNotebook[] = "wait 700\nkey Alt+N\nopen JOURNAL\nwait 3000\n";
  static constexpr char kPractise[] =
      "key Alt+L\nopen PLAYPRACTICE\nwait 200\nkey Alt+D\nopen MAIN\n";
};

TEST_F(HasteTest, ThePageStaysUnderTheBoxAboutCapsLock) {
  Run({kToLogin, kPractise, "wait 700\nkey Alt+Shift+E\nopen DWDSDLG\nwait 100\n",
       "key CapsLock\nkey Escape\n", ExpectPage("DICTWARP"), "key CapsLock\nopen MAIN\n"});
}

// Print and Main Menu, in both orders.
TEST_F(HasteTest, TheNotebookStaysUnderItsPreview) {
  for (const char* keys : {"key Alt+P\nand key Alt+M\n", "key Alt+M\nand key Alt+P\n"}) {
    Run({kToLogin, kPractise, kToNotebook, keys, "open SMSGBOX\n", ExpectPage("JOURNAL"),
         "key Escape\nopen MAIN\n"});
  }
}

TEST_F(HasteTest, KeysCountWhileTheNotebookOpens) {
  const auto editor = [] {
    return dynamic_cast<SJournalScreen&>(*App().GetMainScreen()->GetScreen()).GetEditor();
  };
  const std::string opening =
      "wait 700\nkey Alt+N\nopen JOURNAL\n" + Do([=] { EXPECT_EQ(editor(), nullptr); });
  Run({kToLogin, kPractise, opening, "type Dear diary\nwait 3000\n",
       Do([=] { EXPECT_EQ(editor()->GetPlainText(), "Dear diary"); }),
       "key Alt+M\nopen SMSGBOX\nwait 400\nkey Alt+Y\nopen MAIN\n", opening, "key Alt+M\n",
       ExpectPage("MAIN")});
}

TEST_F(HasteTest, NobodyIsLoggedOnAndPractisesAtOnce) {
  const auto expectStudent = [this](bool student) {
    return Do([student] {
      EXPECT_EQ(App().HasStudentName(), student);
      EXPECT_EQ(App().IsPlayAndPractice(), !student);
    });
  };
  constexpr char kName[] = "type Ann\nkey Tab\ntype Lee\n";
  Run({kToLogin, kName, "key Alt+L\nand key Return\n", ExpectPage("PLAYPRACTICE"),
       expectStudent(false)});
  Run({kToLogin, kName, "key Return\nand key Alt+L\n", host::kYesIfNew, ExpectPage("MAIN"),
       expectStudent(true)});
}

}  // namespace
