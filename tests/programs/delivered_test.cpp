// What is delivered, as whoever looks after the computers has it: installed, and as processes.
#include <dlfcn.h>
#include <gmock/gmock.h>

#include "supportlib/general_proc.h"
#include "tests/support/real_desktop.h"

namespace {

using testing::HasSubstr;

class Delivered : public RealDesktop {
 protected:
  bool Exists(const std::string& name) const { return std::filesystem::exists(folder_ + name); }
};

TEST_F(Delivered, OldDataAreImportedAndOtherProgramsReadThem) {
  // Everything is in that component. Without its name the list of installed files is written over
  // that of a real installation, which belongs to root.
  Process install({"env", "DESTDIR=" + folder_ + "stage", CMAKE, "--install", BUILD_FOLDER,
                   "--prefix", "/opt/school", "--component", "Unspecified"},
                  folder_ + "installed");
  ASSERT_EQ(install.Wait(), 0) << Get("installed");
  const std::string entry = Get("stage/opt/school/share/applications/tapwise.desktop");
  EXPECT_THAT(entry, HasSubstr("Exec=\"/opt/school/lib/tapwise/tpw3\"\n"));
  EXPECT_THAT(entry, HasSubstr("Icon=/opt/school/lib/tapwise/resources/_CUR/PROGRAM.svg\n"));
  EXPECT_TRUE(Exists("stage/opt/school/lib/tapwise/resources/_CUR/PROGRAM.svg"));
  const std::string bin = folder_ + "stage/opt/school/bin/";
  const std::string data = "XDG_DATA_HOME/tapwise/";

  Put("Données/ini/tapwbase.ini", "[Classes]\nNumClasses=1\nClass1=1\n");
  Put("Données/ini/tapw1.ini",
      "[1]\nName=Owls\nNumStudents=1\nStudent1=11\n[11]\nName=Lee, Ann\nLessonNum=25\n");
  {
    // The old settings name a folder beside the right one; the rest is typed, on a French keyboard.
    std::filesystem::create_directory(folder_ + "Donn");
    Put("XDG_CONFIG_HOME/tapwise/tapw32.ini", "[PATHS]\nDataFiles=" + folder_ + "Donn\n");
    Press("shift");  // the display takes the layout of whichever keyboard was used last
    ASSERT_EQ(Process({"setxkbmap", "fr"}).Wait(), 0);
    Process importer({bin + "tapwise-import"});
    ASSERT_TRUE(Eventually([&] { return importer.HasOpen("IMPORT.xrs"); }));
    for (const char* key : {"End", "eacute", "e", "s", "alt+i"}) Press(key);
    ASSERT_TRUE(Eventually([&] { return Exists(data + "Classes.tpw/Owls/Students/AnnLee"); }));
    importer.Send(SIGTERM);
    EXPECT_EQ(importer.Wait(), 0);
  }
  Put(data + "Classes.tpw/TPW_DLL.dll", "put there by another account");
  {
    Process program({bin + "tapwise"});
    ASSERT_TRUE(PressUntil("space", [&] { return program.HasOpen("LOGIN.xrs"); }));
  }

  void* library = dlopen((folder_ + data + "Classes.tpw/TPW_DLL.dll").c_str(), RTLD_NOW);
  ASSERT_TRUE(library) << dlerror();
  auto* ask = reinterpret_cast<decltype(GeneralProc)*>(dlsym(library, "GeneralProc"));
  ASSERT_TRUE(ask);
  const std::string path = folder_ + data;
  GeneralProcParams params{.op = GP_GET_CLASS_NAME,
                           .dataPath = path.c_str(),
                           .classNo = 2,
                           .classTitleSize = 52,
                           .studentNo = 1,
                           .studentTitleSize = 52};
  ask(&params);
  EXPECT_STREQ(params.classTitle, "Owls");
  params.op = GP_GET_STUDENT_INFO;
  ask(&params);
  EXPECT_EQ(params.result, 1);
  EXPECT_THAT(params.studentTitle, HasSubstr("Ann"));
  EXPECT_EQ(params.vocabLevel, 1);
}

TEST_F(Delivered, TheLauncherStartsTheSetUpOfItsDisc) {
  std::filesystem::copy_file(BUILD_FOLDER "/programs/cdstart", folder_ + "cdstart");
  EXPECT_EQ(Process({folder_ + "cdstart"}, folder_ + "errors").Wait(), 1);
  EXPECT_EQ(Get("errors"), "setup.exe in sfiles could not be started.\n");

  Put("sfiles/setup.exe", "#!/bin/sh\necho here > started\n");
  std::filesystem::permissions(folder_ + "sfiles/setup.exe", std::filesystem::perms::owner_all);
  EXPECT_EQ(Process({folder_ + "cdstart"}).Wait(), 0);
  EXPECT_TRUE(Eventually([this] { return Get("sfiles/started") == "here\n"; }));
}

}  // namespace
