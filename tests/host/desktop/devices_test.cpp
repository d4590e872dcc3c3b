#include <gmock/gmock.h>

#include <fstream>

#include "host/desktop/font.h"
#include "host/desktop/instance.h"
#include "host/desktop/keys.h"
#include "tests/support/scripted_desktop.h"

namespace host {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

std::string ReadFile(const std::string& path) {
  std::ifstream file(path, std::ios::binary);
  return {std::istreambuf_iterator<char>(file), {}};
}

TEST(SoundDevice, ReadsABlockWhenItIsPlayed) {
  ScriptedDesktop desktop;
  SoundDevice& sound = desktop.Sound();
  ASSERT_TRUE(sound.Open(1000, 8));  // a sample a millisecond
  std::vector<std::byte> first(100, std::byte{200});
  std::vector<std::byte> second(50, std::byte{200});
  sound.Queue(first.data(), first.size());
  sound.Queue(second.data(), second.size());
  Wait(40);
  std::fill(first.begin(), first.end(), std::byte{10});
  Wait(59);
  EXPECT_EQ(sound.BlocksPlayed(), 0);
  EXPECT_EQ(sound.TimeToNextEnd(), 1);
  Wait(1);
  EXPECT_EQ(sound.BlocksPlayed(), 1);
  sound.SetVolume(32768);
  Wait(100);
  EXPECT_EQ(sound.BlocksPlayed(), 2);
  EXPECT_EQ(sound.BytesPlayed(), 150);

  const auto& heard = desktop.Recording();
  ASSERT_EQ(heard.size(), 200u);
  EXPECT_EQ(heard[39], std::byte{200});
  EXPECT_EQ(heard[40], std::byte{10});
  EXPECT_EQ(heard[100], std::byte{128 + 36});  // half as loud
  EXPECT_EQ(heard[150], std::byte{128});       // silence
}

TEST(SoundDevice, PausesAndForgetsAtItsEnd) {
  ScriptedDesktop desktop;
  SoundDevice& sound = desktop.Sound();
  sound.Open(1000, 16);
  const std::vector<std::byte> block(200);
  sound.Pause();
  sound.Queue(block.data(), block.size());
  Wait(500);
  EXPECT_EQ(sound.BytesPlayed(), 0);
  EXPECT_EQ(sound.TimeToNextEnd(), -1);
  sound.Resume();
  Wait(50);
  EXPECT_EQ(sound.BytesPlayed(), 100);
  sound.Close();
  sound.Open(1000, 16);
  Wait(500);
  EXPECT_EQ(sound.BytesPlayed(), 0);
}

TEST(Font, AdvancesAddUpAndAccentsHaveGlyphs) {
  const auto font = Font::Open("Arial", 14, {});
  ASSERT_TRUE(font);
  EXPECT_EQ(font->TextWidth("Ann"), font->GlyphOf('A').advance + 2 * font->GlyphOf('n').advance);
  EXPECT_GT(font->GlyphOf('\xC4').height, font->GlyphOf('A').height);  // A with dots
  EXPECT_GE(font->Metrics().Height(), 14);
  EXPECT_EQ(font->GlyphOf('g').coverage.size(),
            size_t(font->GlyphOf('g').width) * font->GlyphOf('g').height);
  EXPECT_TRUE(Font::Open("No such face", 14, {}));

  // On paper nothing is rounded but the sum.
  const auto paper = Font::Open("Arial", 10, {}, Font::Use::kPaper);
  EXPECT_EQ(paper->TextWidth(std::string(100, 'i')), 223);  // 455 of 2048 units each
}

TEST(Printer, DrawsADocumentOrTakesItBack) {
  ScriptedDesktop desktop;
  Printer& printer = desktop.GetPrinter();
  const PrintQueue queue = printer.FindQueues().front();
  auto printout = printer.Start("Report", queue, queue.paper);
  ASSERT_TRUE(printout);
  const auto font = Font::Open("Arial", 12, {.bold = true}, Font::Use::kPaper);
  Surface picture(10, 10);
  EXPECT_TRUE(printout->StartPage());
  EXPECT_FALSE(printout->StartPage());
  printout->Text({72, 72}, "Ann Lee \xC4", *font, 0);
  // A face without letters that lean gets them, and they are still text.
  const std::string file = "/usr/share/fonts/truetype/liberation/LiberationSans-Regular.ttf";
  ASSERT_TRUE(AddFontFile(file, "Upright"));
  const auto leaning = Font::Open("Upright", 12, {.italic = true}, Font::Use::kPaper);
  printout->Text({72, 72}, "Ann", *leaning, 0);
  printout->Rectangle({72, 100, 200, 150}, 10, 10, {.filled = true, .fill = 0xFF});
  printout->Arc({72, 200, 172, 300}, 0, 90, true, {});
  printout->Picture(picture, desktop.GetScreen().GetPalette(), {0, 0, 10, 10}, {0, 0, 100, 100}, -1,
                    false);
  EXPECT_TRUE(printout->EndPage());
  EXPECT_FALSE(printout->EndPage());
  EXPECT_TRUE(printer.Deliver(std::move(printout), queue).delivered);
  ASSERT_EQ(desktop.Printed().size(), 1u);
  const std::string pdf = ReadFile(desktop.Printed()[0]);
  EXPECT_THAT(pdf, testing::StartsWith("%PDF"));
  EXPECT_THAT(pdf, HasSubstr("LiberationSans-Bold"));
  EXPECT_THAT(pdf, testing::Not(HasSubstr("CairoFont")));
  EXPECT_TRUE(RemoveFontFile(file));

  auto second = printer.Start("Nothing", queue, queue.paper);
  const std::string path = second->Path();
  second->StartPage();
  printer.Cancel(std::move(second));
  EXPECT_EQ(ReadFile(path), "");
  EXPECT_FALSE(printer.Deliver(printer.Start("No pages", queue, queue.paper), queue).delivered);
  EXPECT_EQ(desktop.Printed().size(), 1u);
}

TEST(Instance, PassesItsCommandLineToTheFirst) {
  const std::string name = "test" + std::to_string(getpid());
  Instance first;
  ASSERT_TRUE(first.Claim(name, "ignored"));
  EXPECT_EQ(first.NextCommandLine(), std::nullopt);
  for (const std::string& text : {std::string("\"/home/ann/my game.tpw\""), std::string()}) {
    Instance second;
    EXPECT_FALSE(second.Claim(name, text));
    EXPECT_EQ(first.NextCommandLine(), text);
  }
  Instance tooLong;
  EXPECT_FALSE(tooLong.Claim(name, std::string(100'000, 'x')));
  EXPECT_EQ(first.NextCommandLine(), "");
  EXPECT_EQ(first.NextCommandLine(), std::nullopt);
}

TEST(Keys, CharactersLeadToKeys) {
  EXPECT_EQ(KeyOfCharacter('Q'), CountedKey(kKeyA, 16));
  EXPECT_EQ(KeyOfCharacter('\xE9'), CountedKey(kKeyA, 4));  // e with an accent
  EXPECT_EQ(KeyOfCharacter(';'), kKeySemicolon);
  EXPECT_EQ(KeyOfCharacter('!'), kKeyNone);
  EXPECT_EQ(ControlCharacterOf(CountedKey(kKeyA, 2), kWithControl), 3);
  EXPECT_EQ(ControlCharacterOf(kKeyReturn, 0), 13);
  EXPECT_EQ(ControlCharacterOf(kKeyReturn, kWithAlt), 0);
}

}  // namespace
}  // namespace host
