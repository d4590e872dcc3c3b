#include "host/base/text.h"

#include <gtest/gtest.h>

namespace host {

TEST(Text, ConvertsBetweenBytesAndUtf8) {
  EXPECT_EQ(ToUtf8("M\xFCller \x80 \x93x\x94"), "Müller € “x”");
  EXPECT_EQ(FromUtf8("Müller € “x”"), "M\xFCller \x80 \x93x\x94");
  for (int byte = 0; byte < 256; ++byte) {
    const std::string text(1, static_cast<char>(byte));
    EXPECT_EQ(FromUtf8(ToUtf8(text)), text) << byte;
  }
}

TEST(Text, KeepsWhatItCanOfForeignText) {
  EXPECT_EQ(FromUtf8("Łukasz Dvořák"), "Lukasz Dvor\xE1k");
  EXPECT_EQ(FromUtf8("Ștefan Nguyễn Hương Əli ſ"), "Stefan Nguyen Huong Eli s");
  // Some systems write accents behind their letter.
  EXPECT_EQ(FromUtf8("Jose\u0301 N\u0303 S\u030C x\u0301 \u0301"), "Jos\xE9 \xD1 \x8A x ");
  EXPECT_EQ(FromUtf8("Nguye\u0302\u0303n Lo\u0323\u0302c"), FromUtf8("Nguy\u1EC5n L\u1ED9c"));
  EXPECT_EQ(FromUtf8("\uFB01rst \uFB02ower o\uFB03ce 5\u22123 bye\u2010bye"),
            "first flower office 5-3 bye-bye");
  EXPECT_EQ(FromUtf8("a\u2009b\u2028c\u2029d\u200B\uFEFF O\u02BCBrien"), "a b\nc\nd O'Brien");
  EXPECT_EQ(FromUtf8("a→b"), "a?b");
  EXPECT_EQ(FromUtf8("a→b", 0), "ab");
  EXPECT_EQ(FromUtf8("a\xFF\xE2\x82"), "a??");
}

TEST(Text, FoldsOnlyAToZ) {
  EXPECT_TRUE(EqualNoCase("File.TXT", "fILE.txt"));
  EXPECT_FALSE(EqualNoCase("\xC4", "\xE4"));
  EXPECT_GT(CompareNoCase("a", "_"), 0);
  EXPECT_LT(CompareNoCase("z", "\xE4"), 0);
  EXPECT_LT(CompareNoCase("ab", "ABC"), 0);
}

}  // namespace host
