#include "tools/content/texts.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <filesystem>

#include "framework/foundation/file_spec.h"
#include "framework/foundation/file_type.h"
#include "framework/media/pools/res_file.h"
#include "host/base/files.h"
#include "tests/support/test_folder.h"
#include "tools/content/builder.h"
#include "tools/content/voices.h"

namespace {

using testing::Contains;
using testing::HasSubstr;
using testing::IsEmpty;

// Works on a copy of the real texts.
class TextsTest : public testing::Test {
 protected:
  TextsTest() : folder_(MakeTestFolder()) {
    const std::filesystem::path sources = CHECKOUT "/content/texts";
    std::filesystem::create_directories(folder_ + "content");
    std::filesystem::copy(sources, folder_ + "content/texts",
                          std::filesystem::copy_options::recursive);
  }
  ~TextsTest() override { std::filesystem::remove_all(folder_); }

  void Replace(const std::string& file, const std::string& text, const std::string& by) {
    const std::string path = folder_ + "content/texts/" + file;
    std::string content = host::LoadFile(path).value_or("");
    const size_t found = content.find(text);
    ASSERT_NE(found, std::string::npos) << text;
    host::SaveFile(path, content.replace(found, text.size(), by));
  }

  std::vector<std::string> Build() {
    Builder builder(folder_ + "content", folder_ + "result");
    BuildTexts(builder);
    builder.Deliver("1");
    return builder.GetComplaints();
  }

  const std::string folder_;
};

TEST_F(TextsTest, KeepsNotesForLargeLetters) {
  Replace("lessons_intermediate.txt", "Who else would like to row | to the lighthouse",
          "one | two");
  EXPECT_THAT(Build(), IsEmpty());

  SXResFile file(SFileSpec((folder_ + "result/DAT/LesnEx_I.bin").c_str()));
  ASSERT_TRUE(file.Open());
  const auto data = file.LoadResource(FourCode("ex03"), 9);
  ASSERT_TRUE(data);
  const std::string lines(data->begin(), data->end());
  EXPECT_THAT(lines, HasSubstr(std::string("\0one\0^two\0", 10)));
  EXPECT_TRUE(lines.ends_with(std::string("\0*end*\0", 7)));
  EXPECT_THAT(host::LoadFile(folder_ + "result/DAT/Warp.ini").value_or(""),
              HasSubstr("ContentStrings_2=one two\r\n"));
}

TEST_F(TextsTest, FindsWhatAStudentCouldNotType) {
  const struct {
    const char *file, *text, *by, *complaint;
  } faults[] = {
      {"lessons_primary.txt", "Fei fed her deer\n", "Fei fed the hen\n", "doesn't know: tn"},
      {"lessons_primary.txt", "Ruff dug\n", "Huff dug\n", "doesn't know: H"},
      {"lessons_primary.txt", "= 9 copy", "= 9 copies", "nothing is known of a part \"9 copies\""},
      {"lessons_primary.txt", "ss ll ss ll ss ll", "ss lll ss", "three letters l"},
      {"lessons_primary.txt", "dd kk dd kk", "dd kk kd", "something rude: kkk"},
      {"lessons_intermediate.txt", "huh Gruff dug", "duh Gruff dug", "something rude: duh"},
      {"lessons_advanced.txt", "hungry ferret\nThen he edited by", "ferret\nThen he edited in",
       "the new key y comes less than twice"},
      {"lessons_advanced.txt", "A straight road |", "A straight road",
       "too wide in letters of size 22"},
      {"lessons_advanced.txt", "Terms [which nobody reads]:\n", "x\n", "two characters or more"},
      {"drills.txt", "8 | the tiny kitten", "8 | the silly kitten", "doesn't know: sl"},
      {"drills.txt", "16 | hi! |", "16 | whoops! |", "too wide in letters of size 22"},
      {"drills.txt", "6 | feed her red deer\n", "", "mission 6 is missing in the part \"warm-up\""},
      {"drills.txt", "l.lasasl.l", "l.asasl.l", "a reach begins and ends at the home key"},
      {"words.txt", "3 | hug |", "3 |  |", "a text is missing"},
      {"facts.txt", "1969: The first", "1969 The first", "a fact begins with its year"},
      {"dictation.txt", "follow the old dog", "follow the old Dog", "nobody hears capitals"},
      {"places.txt", "Tromso", "Troms\xF8", "only plain letters"},
      {"stars.txt", "= stars\n1 | ", "= stars\n1 | 9", "is no place in the sky"},
      {"stars.txt", "= lines\n1 | ", "= lines\n1 | 9-10 ", "is no line between two stars"},
      {"spelling.txt", "throwed | threw", "throwed | trhew", "no such word: trhew"},
      {"spelling.txt", " ph=f ", " ph:f ", "ph:f is no rule"},
  };
  for (const auto& fault : faults) {
    Replace(fault.file, fault.text, fault.by);
  }
  std::string page;
  for (int i = 0; i < 30; ++i) page += "One more paragraph.\n\n";
  host::SaveFile(folder_ + "content/texts/help/charts.txt", page);

  const std::vector<std::string> complaints = Build();
  for (const auto& fault : faults) {
    EXPECT_THAT(complaints,
                Contains(testing::AllOf(HasSubstr(fault.file), HasSubstr(fault.complaint))));
  }
  EXPECT_THAT(complaints, Contains("texts/help/charts.txt: page 1 is too long"));
}

// A blank by itself between two tags is not.
TEST_F(TextsTest, ShowsEveryBlankOfAHelpPage) {
  host::SaveFile(folder_ + "content/texts/help/charts.txt", "*Who?* *I* am\n*here.*\n*Look!*\n");
  EXPECT_THAT(Build(), IsEmpty());
  EXPECT_THAT(host::LoadFile(folder_ + "result/DAT/HELP4.HLP").value_or(""),
              HasSubstr("<B>Who? </B><B>I </B>am <B>here. </B><B>Look!</B>"));
}

TEST_F(TextsTest, SpeaksEveryDictation) {
  Builder builder(folder_ + "content", folder_ + "result");
  const std::vector<SpokenSound> sounds = ReadDictation(builder);
  ASSERT_EQ(sounds.size(), 100u);
  EXPECT_EQ(sounds[0].file, "DS1_0");
  EXPECT_EQ(sounds[0].words, "F, J, F.");
  EXPECT_EQ(sounds[99].file, "DS25_3");
}

}  // namespace
