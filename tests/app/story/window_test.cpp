// The real program as a user has it: in a window on a display, with a keyboard.
#include <gmock/gmock.h>
#include <sys/socket.h>
#include <sys/un.h>

#include <set>

#include "data/objects/activities.h"
#include "framework/foundation/dob_file.h"
#include "host/base/folders.h"
#include "maker/people/options_files.h"
#include "maker/people/user_store.h"
#include "tests/support/real_desktop.h"

namespace {

using namespace std::chrono_literals;

class WindowTest : public RealDesktop {
 protected:
  static constexpr char kAnn[] = "XDG_DATA_HOME/tapwise/Classes.tpw/Default/Students/AnnLee/";

  // Presses the key until the program has come to the page with that pool.
  static bool PressUntilOn(const std::string& pool, const std::string& key,
                           const Process& program) {
    return PressUntil(key, [&] { return program.HasOpen(pool + ".xrs"); });
  }

  // A page that is still opening takes no keys, so this tries until the line can be copied.
  bool TypeLine(const std::string& text) {
    return Eventually([&] {
      Press("End");
      Press("shift+Home");
      for (const char c : text) Press({c});
      Press("shift+Home");
      Press("ctrl+c");
      return PasteElsewhere() == text;
    });
  }

  bool LogOnAnn(const Process& program) {
    if (!PressUntilOn("LOGIN", "space", program) || !TypeLine("Ann")) return false;
    for (const char* key : {"Tab", "L", "e", "e"}) Press(key);
    Press("Return");
    return PressUntilOn("MAIN", "alt+n", program);  // she is new
  }

  // An empty window has one colour.
  bool ShowsAPicture() const {
    const std::string screen = Get("Xvfb_screen0");
    std::set<std::string> colours;
    for (size_t row = 100; row < 400; row += 10) {
      colours.insert(screen.substr(screen.size() - (row * 640 + 320) * 4, 3));
    }
    return colours.size() > 4;
  }
};

TEST_F(WindowTest, AStudentLogsOnByKeyboard) {
  Process program({PROGRAM});
  ASSERT_TRUE(LogOnAnn(program));
  std::this_thread::sleep_for(1s);
  Press("alt+shift+F4");
  std::this_thread::sleep_for(1s);
  Press("Return");  // yes, leave
  EXPECT_EQ(program.Wait(), 0);
  EXPECT_TRUE(std::filesystem::exists(folder_ + kAnn + "autogame.tpw"));
}

// Whether the desktop asks the program to end before it goes.
class LoggingOutTest : public WindowTest, public testing::WithParamInterface<bool> {
 protected:
  // The Notebook opens after the first lesson.
  LoggingOutTest() {
    SUserStore store(SStoreSettings::ForEdition(3));
    store.SetDataFolder(host::DataFolder().c_str());
    STeacherOptionsDob options;
    EXPECT_TRUE(AccessTeacherOptionsFile(store, nullptr, nullptr, options));
    options.gameOptions.SetActivityDone(kLesson, 1, true);
    EXPECT_TRUE(SaveDobMerged(options, GetOptionsFilePath(store, nullptr, nullptr)));
  }
};

TEST_P(LoggingOutTest, KeepsThePageOfTheNotebookAndEnds) {
  Process manager({"openbox", "--startup", "touch " + folder_ + "managed"}, folder_ + "manager");
  ASSERT_TRUE(Eventually([this] { return std::filesystem::exists(folder_ + "managed"); }));
  Process program({PROGRAM});
  ASSERT_TRUE(LogOnAnn(program));
  ASSERT_TRUE(PressUntilOn("JOURNAL", "alt+n", program));
  ASSERT_TRUE(TypeLine("Diary"));

  // The display stands still for a moment, so that it goes in the middle of a call.
  display_->Send(SIGSTOP);
  if (GetParam()) program.Send(SIGTERM);
  std::this_thread::sleep_for(700ms);
  display_->Send(SIGTERM);
  display_->Send(SIGCONT);
  EXPECT_EQ(program.Wait(), 0);

  std::string drafts;
  for (const auto& entry : std::filesystem::directory_iterator(folder_ + kAnn)) {
    if (entry.path().extension() == ".draft") drafts += Get(kAnn / entry.path().filename());
  }
  EXPECT_THAT(drafts, testing::HasSubstr("Diary"));
}

INSTANTIATE_TEST_SUITE_P(WithAndWithoutNotice, LoggingOutTest, testing::Bool());

// As when the network goes first. Nobody is left to say whether it is to be tried again.
TEST_F(WindowTest, EndsWithTheSessionAlsoWhenTheDataAreOutOfReach) {
  Process program({PROGRAM}, folder_ + "errors");
  ASSERT_TRUE(LogOnAnn(program));
  std::filesystem::rename(folder_ + "XDG_DATA_HOME/tapwise", folder_ + "away");
  program.Send(SIGTERM);
  ASSERT_EQ(program.Wait(), 0);
  EXPECT_THAT(Get("errors"), testing::HasSubstr("The classes and students are missing"));
}

TEST_F(WindowTest, IsSeenWhileTheSoundServerHangs) {
  sockaddr_un address{.sun_family = AF_UNIX, .sun_path = {}};
  const std::string path = folder_ + "sound";
  ASSERT_LT(path.size(), sizeof address.sun_path);
  path.copy(address.sun_path, path.size());
  const int server = socket(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC | SOCK_NONBLOCK, 0);
  ASSERT_EQ(bind(server, reinterpret_cast<sockaddr*>(&address), sizeof address), 0);
  ASSERT_EQ(listen(server, 1), 0);
  setenv("PULSE_SERVER", ("unix:" + path).c_str(), 1);
  setenv("SDL_AUDIODRIVER", "pulseaudio", 1);

  const std::string empty = Get("Xvfb_screen0");
  Process program({PROGRAM});
  int client = -1;
  ASSERT_TRUE(Eventually([&] { return (client = accept(server, nullptr, nullptr)) >= 0; }));
  EXPECT_TRUE(Eventually([&] { return Get("Xvfb_screen0") != empty; }));
  std::string asked(65536, 0);
  while (recv(client, asked.data(), asked.size(), MSG_DONTWAIT) > 0) continue;
  EXPECT_EQ(errno, EAGAIN) << "it has given up before";
  close(client);
  close(server);
}

TEST_F(WindowTest, IsSeenOnWaylandOrSaysWhyNot) {
  Process compositor({"weston", "--backend=x11-backend.so", "--use-pixman", "--width=640",
                      "--height=480", "--shell=kiosk-shell.so", "--socket=wayland", "--no-config"},
                     folder_ + "compositor");
  ASSERT_TRUE(Eventually([this] {
    return std::filesystem::exists(folder_ + "XDG_RUNTIME_DIR/wayland");
  })) << Get("compositor");
  unsetenv("DISPLAY");
  setenv("WAYLAND_DISPLAY", "wayland", 1);
  setenv("LSAN_OPTIONS", "detect_leaks=0", 1);  // graphics drivers keep much

  // Without a graphics driver, and without the program that would show the message in a box.
  Process blind({"env", "SDL_VIDEO_EGL_DRIVER=none", "SDL_VIDEO_GL_DRIVER=none", "PATH=", PROGRAM},
                folder_ + "errors");
  EXPECT_EQ(blind.Wait(), 1);
  EXPECT_THAT(Get("errors"), testing::HasSubstr("can't draw on this desktop"));

  ASSERT_FALSE(ShowsAPicture());
  Process program({PROGRAM});
  EXPECT_TRUE(Eventually([this] { return ShowsAPicture(); }));
  compositor.Send(SIGTERM);
  EXPECT_EQ(program.Wait(), 0);
}

}  // namespace
