// Mouse, clipboard and sound of the real desktop, against the programs that they meet there.
#include <gmock/gmock.h>

#include "host/base/clock.h"
#include "host/desktop/desktop.h"
#include "tests/support/real_desktop.h"

// Functions of the display's library, whose header would give common words another meaning.
extern "C" void* XOpenDisplay(const char* name);
extern "C" int XCloseDisplay(void* display);
extern "C" int XkbLatchModifiers(void* display, unsigned device, unsigned which, unsigned on);

extern "C" const char* __lsan_default_suppressions() { return RealDesktop::kForeignLeaks; }

namespace host {
namespace {

class RealDevices : public RealDesktop {
 protected:
  void SetUp() override {
    ASSERT_NO_FATAL_FAILURE(RealDesktop::SetUp());
    desktop_ = OpenDesktop();
    ASSERT_TRUE(desktop_ && desktop_->OpenWindow("Test"));
  }

  void Pass() {
    while (desktop_->NextEvent()) continue;
    desktop_->Wait(Now() + 10);
  }

  bool RunUntil(const std::function<bool()>& done) {
    return Eventually([&] {
      Pass();
      return done();
    });
  }

  // Its loudspeaker is a pipe.
  std::unique_ptr<Process> StartSoundServer() {
    std::filesystem::remove(folder_ + "speaker");
    std::vector<std::string> command = {"pulseaudio"};
    if (const std::string unpacked = CHECKOUT "/build/sound_server/";
        std::filesystem::exists(unpacked)) {
      const std::string libraries = unpacked + "libraries";
      command = {"env", "LD_LIBRARY_PATH=" + libraries, unpacked + "usr/bin/pulseaudio", "-p",
                 libraries};
    }
    command.insert(
        command.end(),
        {"-n", "--exit-idle-time=-1", "--use-pid-file=no", "-L", "module-native-protocol-unix",
         "-L", "module-pipe-sink use_system_clock_for_timing=yes file=" + folder_ + "speaker"});
    auto server = std::make_unique<Process>(command, folder_ + "server");
    EXPECT_TRUE(RunUntil([this] { return std::filesystem::exists(folder_ + "speaker"); }))
        << Get("server");
    return server;
  }

  bool IsHeard() {
    const int speaker = open((folder_ + "speaker").c_str(), O_RDONLY | O_NONBLOCK | O_CLOEXEC);
    const bool heard = RunUntil([&] {
      std::string samples(65536, 0);
      return read(speaker, samples.data(), samples.size()) > 0 &&
             samples.find_first_not_of('\0') != std::string::npos;
    });
    close(speaker);
    return heard;
  }

  std::unique_ptr<Desktop> desktop_;
};

// Quick clicks on neighbouring check boxes are clicks on both.
TEST_F(RealDevices, ADoubleClickHasBothHalvesInOnePlace) {
  Pass();
  Process clicks({"xdotool", "mousemove", "100", "100", "click", "1", "mousemove", "100", "120",
                  "click", "1", "mousemove", "104", "117", "click", "1", "click", "1"});
  std::vector<int> presses;
  EXPECT_TRUE(Eventually([&] {
    while (const auto event = desktop_->NextEvent()) {
      if (event->kind == Event::Kind::kButtonDown) presses.push_back(event->clicks);
    }
    desktop_->Wait(Now() + 10);
    return presses.size() == 4;
  }));
  EXPECT_THAT(presses, testing::ElementsAre(1, 1, 2, 2));
}

// Sticky Keys: the modifier was let go before the key is pressed, and holds for that one alone.
TEST_F(RealDevices, AStickyModifierBelongsToTheNextKey) {
  Pass();
  constexpr unsigned kCoreKeyboard = 0x100, kControl = 4;
  void* const display = XOpenDisplay(nullptr);
  ASSERT_TRUE(display);
  XkbLatchModifiers(display, kCoreKeyboard, kControl, kControl);
  XCloseDisplay(display);
  Process keys({"xdotool", "key", "t", "key", "t"});
  std::vector<int> modifiers;
  EXPECT_TRUE(Eventually([&] {
    while (const auto event = desktop_->NextEvent()) {
      if (event->kind == Event::Kind::kKeyDown) modifiers.push_back(event->modifiers);
    }
    desktop_->Wait(Now() + 10);
    return modifiers.size() == 2;
  }));
  EXPECT_THAT(modifiers, testing::ElementsAre(kWithControl, 0));
}

TEST_F(RealDevices, TheClipboardExchangesTextWithOtherPrograms) {
  constexpr uint32_t kOwnFormat = 7;
  Clipboard& clipboard = desktop_->GetClipboard();
  const auto copy = [&] {
    clipboard.Clear();
    clipboard.Put(Clipboard::kText, "Zo\xEB\r\nM\xFCller");
    clipboard.Put(kOwnFormat, "in bold");
    Pass();
  };
  copy();
  EXPECT_EQ(PasteElsewhere([this] { Pass(); }), "Zoë\nMüller");
  EXPECT_EQ(clipboard.Get(kOwnFormat), "in bold");

  const auto text = CopyElsewhere("Ștefan\nNguyễn é\u00A0\uFB01t\u00AD →");
  EXPECT_TRUE(RunUntil([&] { return !clipboard.Has(kOwnFormat); }));
  EXPECT_EQ(clipboard.Get(Clipboard::kText), "Stefan\r\nNguyen \xE9 fit ?");

  copy();
  EXPECT_TRUE(RunUntil([&] { return text->HasEnded(); }));
  const auto picture = CopyElsewhere("\x89PNG", "image/png");
  EXPECT_TRUE(RunUntil([&] { return !clipboard.Has(Clipboard::kText); }));
  EXPECT_FALSE(clipboard.Has(kOwnFormat));
}

TEST_F(RealDevices, SoundComesBackWithItsServer) {
  setenv("SDL_AUDIODRIVER", "pulseaudio", 1);
  auto server = StartSoundServer();
  SoundDevice& sound = desktop_->Sound();
  const std::vector<std::byte> tenthOfASecond(4410, std::byte{0x20});
  const auto play = [&] {
    for (int i = 0; i < 2000; ++i) sound.Queue(tenthOfASecond.data(), tenthOfASecond.size());
  };
  ASSERT_TRUE(sound.Open(22050, 16));
  play();
  EXPECT_TRUE(IsHeard());

  // In the middle of a sound. Who waits for its end meanwhile doesn't wait in vain.
  server.reset();
  const int64_t played = sound.BlocksPlayed();
  EXPECT_TRUE(RunUntil([&] { return sound.BlocksPlayed() > played + 3; }));
  server = StartSoundServer();
  EXPECT_TRUE(IsHeard());

  // Between two sounds.
  sound.Close();
  server.reset();
  server = StartSoundServer();
  EXPECT_TRUE(RunUntil([&] { return sound.Open(22050, 16); }));
  play();
  EXPECT_TRUE(IsHeard());
  sound.Close();
  desktop_.reset();
}

}  // namespace
}  // namespace host
