#include <fstream>

#include "data/database/roster_rows.h"
#include "maker/people/option_changes.h"
#include "maker/people/password_store.h"
#include "tests/app/story/played_program.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class TeacherTest : public PlayedProgram {
 protected:
  // Whoever comes first chooses the password.
  static constexpr char kOpenFirst[] =
      "key Ctrl+T\nopen SMSGBOX\ntype apple\nkey Tab\ntype apple\nkey Return\n"
      "open TEACHER_DLG\nwait 200\n";
  static constexpr char kOpen[] =
      "key Ctrl+T\nopen SMSGBOX\ntype apple\nkey Return\nopen TEACHER_DLG\nwait 200\n";
  static constexpr char kRoster[] = "key Alt+C\nwait 200\n";

  // Opens the dialog behind that key.
  static std::string Dialog(const std::string& key, const std::string& steps) {
    return "key " + key + "\nopen SMSGBOX\nwait 200\n" + steps + "open TEACHER_DLG\nwait 200\n";
  }
  static std::string Name(const std::string& first, const std::string& last = "") {
    return "type " + first + (last.empty() ? "" : "\nkey Tab\ntype " + last) +
           "\nkey Return\nwait 700\n";
  }

  static SLoginNameObj FindClass(const std::string& name) {
    SLoginList classes;
    App().GetStore().ReadClassList(&classes);
    for (const SLoginNameObj& login : classes) {
      if (login.GetDisplayName() == name.c_str()) return login;
    }
    ADD_FAILURE() << "no class " << name;
    return {};
  }
  static std::vector<std::string> StudentsOf(const std::string& className) {
    SLoginList students;
    App().GetStore().ReadStudentList(&students, FindClass(className));
    std::vector<std::string> names;
    for (const SLoginNameObj& student : students) names.push_back(student.GetDisplayName().c_str());
    std::ranges::sort(names);
    return names;
  }
  // The number under which the database knows her; 0: it doesn't.
  static uint32_t RowOf(const std::string& className, const char* first, const char* last,
                        bool add = false) {
    RosterRows rows(App().GetDatabase());
    if (!add) return rows.FindStudent({"", className, first, last}).value();
    return rows.FindOrAddStudent(rows.FindOrAddClass(1, className), last, first);
  }
};

// With TEST_PICTURES set this also takes the pictures of what is seen.
TEST_F(TeacherTest, RunsHerClassesByKeyboard) {
  uint32_t ann = 0;
  Run({
      kToLogin,
      kOpenFirst,
      "picture teacher_main.png\n",
      kRoster,
      Dialog("Alt+N", Name("Room 12")),
      Dialog("Alt+A", Name("Ann", "Lee") + Name("Bob", "Ray") + Name("ann", "lee") +  // a message
                          "key Return\nwait 100\n" + Name("Cleo", "Day") +
                          "picture teacher_add.png\nkey Escape\n"),
      Do([&] {
        EXPECT_THAT(StudentsOf("Room 12"), ElementsAre("Ann Lee", "Bob Ray", "Cleo Day"));
        ann = RowOf("Room 12", "Ann", "Lee", true);
      }),

      // The first in the list: another name, and then with the next one another class.
      "type a\nwait 100\n",
      Dialog("F2", "type Anna\nkey Return\n"),
      "hold Alt\nwait 1500\npicture teacher_alt.png\nrelease Alt\nwait 200\nkey Alt\nwait "
      "100\npicture teacher_roster.png\n",
      Do([&] { EXPECT_EQ(RowOf("Room 12", "Anna", "Lee"), ann); }),
      "key Shift+Down\nwait 100\n",
      Dialog("Alt+V", "key Return\npicture teacher_move.png\nkey Down\nkey Return\n"),
      "picture teacher_moved.png\n",
      Do([&] {
        EXPECT_THAT(StudentsOf("Room 12"), ElementsAre("Cleo Day"));
        EXPECT_THAT(StudentsOf("Default"), ElementsAre("Anna Lee", "Bob Ray"));
        EXPECT_EQ(RowOf("Default", "Anna", "Lee"), ann);
      }),

      // The class that has the two.
      "click 100 128\nwait 100\n",
      Dialog("F2", "type Room 13\nkey Return\n"),
      Do([&] { EXPECT_EQ(RowOf("Room 13", "Anna", "Lee"), ann); }),
      "click 330 350\ntype a\nwait 100\n",
      Dialog("Delete", "picture teacher_delete.png\nkey Escape\n"),
      Do([&] { EXPECT_THAT(StudentsOf("Room 13"), ElementsAre("Anna Lee", "Bob Ray")); }),
      Dialog("Delete", "key Alt+Y\n"),
      Do([&] {
        EXPECT_THAT(StudentsOf("Room 13"), ElementsAre("Bob Ray"));
        EXPECT_EQ(RowOf("Room 13", "Anna", "Lee"), 0u);
      }),
      "key Escape\nwait 100\nkey Escape\nopen LOGIN\nwait 200\npicture teacher_login.png\n",
  });
}

// An impatient teacher clicks on Delete Students while the children are still being moved, and then
// closes the window. Later she clicks twice on the button that deletes a class.
TEST_F(TeacherTest, OnlyClicksAfterLongWorkCount) {
  static constexpr size_t kChildren = 20;
  Run({
      kToLogin, Do([] {
        SUserStore& store = App().GetStore();
        store.AddClass("Room 12");
        for (size_t i = 0; i < kChildren; ++i) {
          store.AddStudent(FindClass("Room 12"), "Kid" + std::to_string(i), "Lee");
        }
      }),
      kOpenFirst, kRoster,
      "click 100 148\nclick 330 128\nkey End\nhold Shift\nclick 330 408\nrelease Shift\nwait 100\n",
      Dialog("Alt+V",
             "key Down\nslow 200\nkey Return\nopen Tapwise 3 60000\n"
             "picture teacher_work.png\nclick 531 219\nkey Delete\nclose\n"),
      "slow 0\nwait 1000\nopen TEACHER_DLG 0\n",
      Do([] { EXPECT_EQ(StudentsOf("Default").size(), kChildren); }),
      "click 124 406\nopen SMSGBOX\nslow 1000\nkey Alt+Y\nwait 300\nclick 124 406\n"
      "slow 0\nwait 1000\nopen TEACHER_DLG 0\n",
      Do([] {
        SLoginList classes;
        ASSERT_TRUE(App().GetStore().ReadClassList(&classes));
        EXPECT_THAT(classes, testing::SizeIs(1));
      }),
      "click 620 19\nopen LOGIN\n",  // by the close button
  });
}

// With all who are in it, and with their results; whoever has the same name elsewhere stays.
TEST_F(TeacherTest, DeletesAClass) {
  uint32_t other = 0;
  std::string folder;
  Run({
      kToLogin,
      Do([&] {
        SUserStore& store = App().GetStore();
        for (const char* room : {"Room 12", "Room 13"}) {
          store.AddClass(room);
          store.AddStudent(FindClass(room), "Ann", "Lee");
        }
        const SLoginNameObj room = FindClass("Room 12");
        folder = store.GetUserFolder(&room, nullptr).GetPath().c_str();
        RowOf("Room 12", "Ann", "Lee", true);
        other = RowOf("Room 13", "Ann", "Lee", true);
      }),
      kOpenFirst,
      kRoster,
      "type room 12\nwait 1000\n",
      Dialog("Delete", "picture teacher_delete_class.png\nkey Return\n"),  // no
      Do([&] { EXPECT_TRUE(std::filesystem::exists(folder)); }),
      Dialog("Delete", "key Alt+Y\n"),
      Do([&] {
        EXPECT_FALSE(std::filesystem::exists(folder));
        EXPECT_EQ(RowOf("Room 12", "Ann", "Lee"), 0u);
        EXPECT_EQ(RowOf("Room 13", "Ann", "Lee"), other);
        EXPECT_THAT(StudentsOf("Room 13"), ElementsAre("Ann Lee"));
      }),
  });
}

// Who presses Done instead of Add, or closes the window, is asked whether the last name counts.
TEST_F(TeacherTest, LosesNoTypedName) {
  Run({
      kToLogin,
      kOpenFirst,
      kRoster,
      Dialog("Alt+A", Name("Ann", "Lee") + "type Bob\nkey Escape\nwait 700\n" +
                          "picture teacher_add_last.png\nkey Return\nwait 200\n"),
      Do([] { EXPECT_THAT(StudentsOf("Default"), ElementsAre("Ann Lee", "Bob")); }),
      Dialog("Alt+A", "type Cleo\nkey Escape\nwait 200\nkey Escape\nwait 200\n"),
      Do([] { EXPECT_THAT(StudentsOf("Default"), ElementsAre("Ann Lee", "Bob")); }),
      Dialog("Alt+A", "type Dan\nclose\nwait 700\nkey Return\nwait 200\n"),
      Do([] { EXPECT_THAT(StudentsOf("Default"), ElementsAre("Ann Lee", "Bob", "Dan")); }),
  });
}

// She sets one, looks it up, and takes it away, so that the student chooses a new one.
TEST_F(TeacherTest, HelpsWithForgottenPasswords) {
  const auto getPassword = [](SString* password) {
    SUserStore& store = App().GetStore();
    const SLoginNameObj classLogin = MakeDefaultClassLogin();
    SLoginList students;
    store.ReadStudentList(&students, classLogin);
    SPasswordStore passwords = SPasswordStore::ForStudent(store, classLogin, students[0]);
    if (passwords.GetState() == SPasswordState::kSet) passwords.Load(password);
    return passwords.GetState();
  };
  SString password;
  Run({
      kToLogin,
      kOpenFirst,
      kRoster,
      Dialog("Alt+A", Name("Ann", "Lee") + "key Escape\n"),
      Dialog("Alt+S", "picture teacher_no_password.png\nkey Return\n"),
      Dialog("Alt+G", "type cat\nkey Tab\ntype cat\nkey Return\n"),
      Do([&] {
        EXPECT_EQ(getPassword(&password), SPasswordState::kSet);
        EXPECT_EQ(password, "cat");
      }),
      Dialog("Alt+S", "picture teacher_show_password.png\nkey Return\n"),
      Dialog("Alt+L", "key Alt+Y\n"),
      Do([&] { EXPECT_EQ(getPassword(&password), SPasswordState::kNotSet); }),
  });
}

TEST_F(TeacherTest, CleansUpJournalsAndNothingElse) {
  const auto folder = [] {
    const SLoginNameObj classLogin = MakeDefaultClassLogin();
    SLoginList students;
    App().GetStore().ReadStudentList(&students, classLogin);
    return std::filesystem::path(
        App().GetStore().GetUserFolder(&classLogin, &students[0]).GetPath().c_str());
  };
  Run({
      kToLogin,
      kOpenFirst,
      kRoster,
      Dialog("Alt+A", Name("Ann", "Lee") + "key Escape\n"),
      Do([&] {
        for (const char* name : {"a.jnl", "b.JNL", "1.draft", "autogame.tpw"})
          std::ofstream(folder() / name);
      }),
      Dialog("Alt+C", "key Return\n"),  // no
      Do([&] { EXPECT_TRUE(std::filesystem::exists(folder() / "a.jnl")); }),
      Dialog("Alt+C", "key Alt+Y\n"),
      Do([&] {
        EXPECT_FALSE(std::filesystem::exists(folder() / "a.jnl"));
        EXPECT_FALSE(std::filesystem::exists(folder() / "b.JNL"));
        EXPECT_FALSE(std::filesystem::exists(folder() / "1.draft"));
        EXPECT_TRUE(std::filesystem::exists(folder() / "autogame.tpw"));
      }),
  });
}

// The names sort as they are shown, and letters find them.
TEST_F(TeacherTest, FindsHerWayInALargeSchool) {
  Run({
      kToLogin,
      Do([] {
        SUserStore& store = App().GetStore();
        for (int i = 1; i <= 20; ++i) store.AddClass("Room " + std::to_string(100 + i));
        const SLoginNameObj room = FindClass("Room 107");
        for (int i = 0; i < 30; ++i) {
          const char letter = static_cast<char>('A' + i * 7 % 26);
          store.AddStudent(room, letter + std::string("nnabella ") + std::to_string(i),
                           "Featherstonehaugh");
        }
      }),
      kOpenFirst,
      kRoster,
      "type room 107\nwait 1000\npicture teacher_school.png\n",
      "click 330 160\nkey Ctrl+A\nwait 100\n",
      Dialog("Alt+V", "type Room 120\nwait 1000\npicture teacher_school_move.png\nkey Return\n"),
      Do([] {
        EXPECT_THAT(StudentsOf("Room 107"), IsEmpty());
        EXPECT_EQ(StudentsOf("Room 120").size(), 30u);
      }),
  });
}

// A class takes three students, and nobody can be moved beside somebody of the same name.
TEST_F(TeacherTest, MovesNobodyWhereHeCannotBe) {
  class SmallSchool : public STPWApp {
   public:
    SmallSchool() : STPWApp(GetScreenTable()) {}
    void InitSettings() override {
      STPWApp::InitSettings();
      settings_.store.maxStudents = 3;
    }
  };
  makeApp_ = [] { return std::make_unique<SmallSchool>(); };
  const std::string selectAll = "click 100 128\nwait 100\nclick 330 300\nkey Ctrl+A\nwait 100\n";
  const std::string toRoom = "key Down\nkey Return\nopen SMSGBOX\nwait 200\n";
  Run({
      kToLogin,
      Do([] {
        SUserStore& store = App().GetStore();
        store.AddClass("Room 12");
        for (const char* name : {"Ann", "Bob"}) store.AddStudent(FindClass("Default"), name, "");
        for (const char* name : {"Bob", "Cleo"}) store.AddStudent(FindClass("Room 12"), name, "");
      }),
      kOpenFirst,
      kRoster,
      selectAll,
      Dialog("Alt+V", toRoom + "picture teacher_full.png\nkey Return\n"),
      Do([] { EXPECT_THAT(StudentsOf("Default"), ElementsAre("Ann", "Bob")); }),
      "type b\nwait 1000\n",
      Dialog("Alt+V", toRoom + "picture teacher_not_moved.png\nkey Return\n"),
      Dialog("Alt+V", toRoom + "key Return\n"),  // he is still the one who is selected
      "type a\nwait 100\n",
      Dialog("Alt+V", "key Down\nkey Return\n"),
      Do([] {
        EXPECT_THAT(StudentsOf("Default"), ElementsAre("Bob"));
        EXPECT_THAT(StudentsOf("Room 12"), ElementsAre("Ann", "Bob", "Cleo"));
      }),
  });
}

TEST_F(TeacherTest, IsAskedBeforeAnotherClassSendsSomebodyBack) {
  Run({
      kToLogin,
      Do([] {
        SUserStore& store = App().GetStore();
        store.AddClass("Primary");
        SLoginNameObj primary = FindClass("Primary"), other = FindClass("Default"), ann;
        store.AddStudent(other, "Ann", "", &ann);
        STeacherOptionsDob options;
        options.Set(options.vocabLevel, 0);
        ASSERT_TRUE(SaveOptionChanges(store, &primary, nullptr, options));
        options.Reset();
        options.gameOptions.Set(options.gameOptions.currentMissionNumber, 24);
        ASSERT_TRUE(SaveOptionChanges(store, &other, &ann, options));
      }),
      kOpenFirst,
      kRoster,
      "click 100 128\nwait 100\nclick 330 128\nwait 100\n",
      Dialog("Alt+V",
             "key Down\nkey Return\nopen SMSGBOX\nwait 200\npicture teacher_send_back.png\n"
             "key Return\n"),
      Do([] { EXPECT_THAT(StudentsOf("Default"), ElementsAre("Ann")); }),
      Dialog("Alt+V", "key Down\nkey Return\nopen SMSGBOX\nwait 200\nkey Alt+Y\n"),
      Do([] { EXPECT_THAT(StudentsOf("Primary"), ElementsAre("Ann")); }),
  });
}

// On a slow computer two inputs arrive in one pass. The second has changed the selection before the
// first is carried out.
TEST_F(TeacherTest, CommandsDoNotOvertakeTheSelection) {
  using Kind = host::Event::Kind;
  const auto press = [this](host::Key key) {
    Desktop().Post({.kind = Kind::kKeyDown, .key = key});
    Desktop().Post({.kind = Kind::kKeyUp, .key = key});
  };
  const auto click = [this](host::Point point) {
    for (const Kind kind : {Kind::kPointerMove, Kind::kButtonDown, Kind::kButtonUp}) {
      Desktop().Post({.kind = kind, .position = point});
    }
  };
  const std::string noBox = "wait 600\nopen TEACHER_DLG 100\n";
  Run({
      kToLogin,
      Do([] {
        SUserStore& store = App().GetStore();
        store.AddClass("Room 12");
        store.AddStudent(FindClass("Default"), "Ann", "");
      }),
      kOpenFirst,
      kRoster,
      "click 330 128\nwait 600\n",  // Ann
      Do([&] {
        click({530, 190});  // Move to Class
        click({100, 148});  // the other class
      }),
      noBox,
      "click 100 148\nwait 600\n",
      Do([&] {
        press(host::kKeyDelete);
        press(host::kKeyUp);
      }),
      noBox,
      Do([] { EXPECT_THAT(StudentsOf("Default"), ElementsAre("Ann")); }),

      // Nobody is chosen any more when the button is heard.
      "key Escape\nwait 200\nkey Alt+O\nwait 200\n",
      Do([&] {
        click({50, 148});   // All classes
        click({530, 152});  // Goals
      }),
      "wait 600\npicture teacher_nobody.png\n",
  });
}

TEST_F(TeacherTest, LooksAtALongNameWithoutCuttingIt) {
  static constexpr char kLong[] = "Afternoon class of Mrs. Featherstonehaugh";
  Run({
      kToLogin,
      Do([] { App().GetStore().AddClass(kLong); }),
      kOpenFirst,
      kRoster,
      "click 100 128\nwait 100\n",
      Dialog("F2", "key Return\n"),
      Do([] { FindClass(kLong); }),
  });
}

TEST_F(TeacherTest, IsToldWhenAChangeCannotBeSaved) {
  Run({
      kToLogin,
      kOpenFirst,
      kRoster,
      Do([] {
        const SString classes = App().GetStore().GetClassesFolder().GetPath();
        std::filesystem::create_directory((classes + ".room.orb.new").c_str());  // in the way
      }),
      Dialog("Alt+R", Name("Room 12") + "picture teacher_not_renamed.png\nkey Return\n"
                                        "wait 200\nopen SMSGBOX 100\nkey Escape\n"),
      Do([] { EXPECT_THAT(StudentsOf("Default"), IsEmpty()); }),
  });
}

// Her password goes along into a folder that has none, and one with another password stays closed
// without it.
TEST_F(TeacherTest, GoesOnWithAnotherDataFolder) {
  for (const char* name : {"new", "old", "open"}) std::filesystem::create_directory(folder_ + name);
  const auto isIn = [&](const std::string& name) {
    return App().GetStore().GetDataFolder() == folder_ + name + "/";
  };
  // From the program's own folder, and then from one beside the wanted one.
  const std::string up = "doubleclick 200 117\nwait 200\n";
  const auto choose = [&](const std::string& name) {
    return "key Alt+H\nwait 200\n" + up + "type " + name + "\nkey Alt+S\nwait 700\n";
  };
  Run({
      kToLogin,
      Do([&] {
        SUserStore other;
        other.SetDataFolder(folder_ + "old");
        ASSERT_TRUE(other.AddClass("Room 1"));
        ASSERT_TRUE(SPasswordStore::ForTeacher(other).Save("pear"));
        other.SetDataFolder(folder_ + "open");
        ASSERT_TRUE(other.AddClass("Room 2"));
      }),
      kOpenFirst,
      "key Alt+D\nwait 200\npicture teacher_data_folder.png\n",
      "key Alt+H\nwait 200\n" + up + up + "type open\nkey Alt+S\nwait 700\n",
      Do([&] {
        EXPECT_TRUE(isIn("open"));
        SString password;
        EXPECT_TRUE(SPasswordStore::ForTeacher(App().GetStore()).Load(&password));
        EXPECT_EQ(password, "apple");
      }),
      choose("new"),
      Do([&] { EXPECT_TRUE(isIn("new")); }),
  });
  Run({
      kToLogin,
      Do([&] { EXPECT_TRUE(isIn("new")); }),
      kOpen,
      "key Alt+D\nwait 200\n",
      choose("old") + "picture teacher_other_password.png\nkey Escape\nwait 200\n",
      Do([&] { EXPECT_TRUE(isIn("new")); }),
      choose("old") + "type pear\nkey Return\nwait 200\n",
      Do([&] {
        EXPECT_TRUE(isIn("old"));
        EXPECT_THAT(StudentsOf("Room 1"), IsEmpty());
      }),
      "key Alt+H\nwait 200\ntype Classes.tpw\nkey Alt+S\nwait 700\n",
      Do([&] { EXPECT_TRUE(isIn("old")); }),
      "key Escape\nwait 200\nkey Escape\nopen LOGIN\nwait 200\npicture teacher_new_login.png\n",
  });
  // The way back, which no dialog shows.
  const std::string atHome = Do([&] { EXPECT_TRUE(isIn("data/tapwise")); });
  Run({kToLogin, "key Ctrl+T\nwait 200\ntype pear\nkey Return\nwait 700\n",
       "key Alt+D\nwait 200\npicture teacher_elsewhere.png\n",
       "key Alt+S\nwait 700\ntype apple\nkey Return\nwait 700\n", atHome});
  Run({kToLogin, atHome});
}

}  // namespace
