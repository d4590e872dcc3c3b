#include "framework/foundation/string.h"

#include <gtest/gtest.h>

namespace {

template <class Edit>
SString After(const char* text, Edit edit) {
  SString s(text);
  edit(s);
  return s;
}

TEST(SString, DropsWhatIsTooLong) {
  const SString a('a', 20000), b('b', 20000);
  const SString joined = a + b;
  EXPECT_EQ(joined.GetLength(), 32766);
  EXPECT_EQ(joined.Find('b'), 20000);
  SString s = a;
  EXPECT_EQ(s.Replace("a", "aa"), 20000);
  EXPECT_EQ(s.GetLength(), 32766);
  s.Insert(5, "xyz");
  EXPECT_EQ(s.GetLength(), 32766);
  EXPECT_EQ(s.Mid(4, 5), "axyza");
  s.Prepend('p', 40000);
  EXPECT_EQ(s.GetLength(), 32766);
  s.Enclose('(', ')');
  EXPECT_EQ(s.GetLength(), 32766);
}

TEST(SString, TakesParts) {
  const SString hello = "hello";
  EXPECT_EQ(hello.Mid(2, 10), "llo");
  EXPECT_EQ(hello.Mid(-2, 2), "he");
  EXPECT_EQ(hello.Mid(7, 1), "");
  EXPECT_EQ(hello.Left(-3), "");
  EXPECT_EQ(hello.Right(2), "lo");
  EXPECT_EQ(hello.Right(9), "hello");
  EXPECT_EQ(hello.SpanIncluding("eh"), "he");
  EXPECT_EQ(hello.SpanExcluding("lx"), "he");
  EXPECT_EQ(SString("notes.old.txt").GetExtension(), ".txt");
  EXPECT_EQ(SString("readme").GetExtension(), "");
}

TEST(SString, Searches) {
  const SString s = "Banana";
  EXPECT_EQ(s.Find("an"), 1);
  EXPECT_EQ(s.Find("AN", false), 1);
  EXPECT_EQ(s.Find("AN"), -1);
  EXPECT_EQ(s.Find(""), 0);
  EXPECT_EQ(s.Find("", false), 0);
  EXPECT_EQ(s.Find("Bananas"), -1);
  EXPECT_EQ(s.ReverseFind("AN", false), 3);
  EXPECT_EQ(s.ReverseFind("Bananas"), -1);
  EXPECT_EQ(s.ReverseFind('a'), 5);
  EXPECT_EQ(s.FindOneOf("xn"), 2);
  EXPECT_TRUE(s.StartsWith("BAN", false) && !s.StartsWith("BAN") && !s.StartsWith("Bananas"));
  EXPECT_TRUE(s.EndsWith("ana") && s.EndsWith("ANA", false) && !s.EndsWith("xBanana"));
  EXPECT_GT(SString("a").CompareNoCase("_"), 0);
  EXPECT_LT(SString("a"), SString("\xE4"));
}

TEST(SString, TellsRanges) {
  const SString low = "B", high = "Mc";
  EXPECT_FALSE(SString("Abel").IsInRange(low, high, true));
  EXPECT_TRUE(SString("McAdam").IsInRange(low, high, true));
  EXPECT_FALSE(SString("McAdam").IsInRange(low, high, false));
  EXPECT_TRUE(SString("mcadam").IsInRangeNoCase(low, high, true));
  EXPECT_TRUE(SString("zoe").IsInRangeNoCase(low, "Z", true));
  EXPECT_TRUE(SString("Zoe").IsInRange(low, "", true));
}

TEST(SString, Edits) {
  EXPECT_EQ(After("hello", [](SString& s) { s.Delete(1, 100); }), "h");
  EXPECT_EQ(After("hello", [](SString& s) { s.Delete(5, 1); }), "hello");
  EXPECT_EQ(After("hello", [](SString& s) { s.Insert(5, '!'); }), "hello!");
  EXPECT_EQ(After("hello", [](SString& s) { s.Insert(6, '!'); }), "hello");
  EXPECT_EQ(After("hello", [](SString& s) { s.FillRange(3, 'x', 2); }), "helxx");
  EXPECT_EQ(After("hello", [](SString& s) { s.FillRange(3, 'x', 3); }), "hello");
  EXPECT_EQ(After("hello", [](SString& s) { s.ReplaceRange(1, 3, "ipp"); }), "hippo");
  EXPECT_EQ(After(" \t a b\r\n", [](SString& s) { s.Trim(); }), "a b");
  EXPECT_EQ(After("notes.old.txt", [](SString& s) { s.RemoveExtension(); }), "notes.old");
  EXPECT_EQ(After("/a/b", [](SString& s) { s.CutAfterLastSeparator(); }), "/a/");
  EXPECT_EQ(After("m\xFCller", [](SString& s) { s.MakeUpper(); }), "M\xFCLLER");

  SString s = "aaaa";
  EXPECT_EQ(s.Replace("aa", "b"), 2);
  EXPECT_EQ(s, "bb");
  s = "aaa";
  EXPECT_EQ(s.Replace("aa", "b"), 1);
  EXPECT_EQ(s, "ba");
  EXPECT_EQ(s.Replace("", "x"), 0);

  s = "a,b,c";
  EXPECT_EQ(s.SplitAtChar(','), "a");
  EXPECT_EQ(s, "b,c");
  EXPECT_EQ(s.SplitAtChar(';'), "b,c");
  EXPECT_EQ(s, "");

  char* const buffer = s.GetBuffer(10);
  std::strcpy(buffer, "abc");
  s.ReleaseBuffer();
  EXPECT_EQ(s.GetLength(), 3);
}

TEST(SString, KnowsMnemonics) {
  int position = -1;
  EXPECT_EQ(SString("E&xit").GetMnemonic(&position), 'x');
  EXPECT_EQ(position, 2);
  EXPECT_EQ(SString("A & B&").GetMnemonic(), 0);
  EXPECT_EQ(SString("R&&B &Co").GetMnemonic(), 'C');
  const char* const cases[][2] = {
      {"&File", "File"}, {"A && B", "A & B"}, {"Save &&As", "Save &As"}, {"A & B&", "A & B&"}};
  for (const auto& [with, without] : cases) {
    EXPECT_EQ(After(with, [](SString& s) { s.RemoveMnemonics(); }), without);
  }
}

TEST(SString, FormatsValuesByTheirRealTypes) {
  SString s;
  EXPECT_EQ(s.Format("%s has %ld of %hd, %02d%%", SString("Ann"), 3, int16_t{-7}, 5),
            "Ann has 3 of -7, 05%");
  EXPECT_EQ(s.Format("%.2f|%5s|%-3d|%X|%c", 2.5, "ab", 1, -1, 'x'),
            " 2.50|   ab|1  |FFFFFFFF|x" + 1);
  // A text that doesn't fit its values does no harm.
  EXPECT_EQ(s.Format("%s %d %s %n", 5, "text"), "5 text %s %n");
  EXPECT_EQ(s.Format("%s", SString('x', 600)).GetLength(), 511);
  EXPECT_EQ(s.Format(STextId(1, "Unable to add the class %s."), "4b"),
            "Unable to add the class 4b.");
  EXPECT_EQ(s.Format(STextId(), "x"), "");
}

TEST(SString, FillsPlaceholders) {
  SString s;
  EXPECT_EQ(s.FormatArgs("%1+%1 of %2", "x"), "x+x of %2");
  EXPECT_EQ(s.FormatArgs("%1 of %2 (%1)", "%2", "b"), "b of b (b)");
  EXPECT_TRUE(s.LoadString({1, "%1 %2"}));
  EXPECT_FALSE(s.LoadString({}));
  EXPECT_EQ(s, "%1 %2");
}

TEST(SString, WritesNumbers) {
  const auto real = [](double value, int decimals) {
    return After("", [=](SString& s) { s.SetDouble(value, decimals); });
  };
  EXPECT_EQ(real(3.14159, 2), "3.14");
  EXPECT_EQ(real(1.0, 7), "1");
  EXPECT_EQ(real(1e300, 6).GetLength(), 308);
  EXPECT_EQ(After("", [](SString& s) { s.SetLong(INT32_MIN); }), "-2147483648");
  EXPECT_EQ(After("", [](SString& s) { s.SetULong(UINT32_MAX); }), "4294967295");
}

TEST(SString, ReadsNumbers) {
  const struct {
    const char* text;
    int32_t value;
    bool good;
  } numbers[] = {{"-42", -42, true},
                 {"+7", 7, true},
                 {"+", 0, false},
                 {"", 0, false},
                 {"4a2", 42, false},
                 {"--1", -1, false},
                 {" 1", 1, false},
                 {"4294967297", 1, false},
                 {"2147483647", INT32_MAX, true},
                 {"-2147483648", INT32_MIN, true},
                 {"2147483648", INT32_MIN, false}};
  for (const auto& number : numbers) {
    int32_t value = 99;
    EXPECT_EQ(SString(number.text).ToLong(&value), number.good) << number.text;
    EXPECT_EQ(value, number.value) << number.text;
  }
  uint32_t size;
  EXPECT_FALSE(SString("-5").ToULong(&size));
  EXPECT_EQ(size, 5u);
  EXPECT_TRUE(SString("4294967295").ToULong(&size));
  EXPECT_FALSE(SString("4294967296").ToULong(&size));
  double real;
  EXPECT_TRUE(SString("2.5").ToDouble(&real));
  EXPECT_FALSE(SString("2.5 ").ToDouble(&real) || SString("").ToDouble(&real));

  EXPECT_TRUE(SString("0x1f").HexToNumber(&size));
  EXPECT_EQ(size, 31u);
  EXPECT_FALSE(SString("0x").HexToNumber(&size) || SString("12G").HexToNumber(&size));
  uint16_t word;
  EXPECT_FALSE(SString("10000").HexToNumber(&word));
  int16_t small;
  EXPECT_TRUE(SString("FFFFFFFF").HexToNumber(&small));
  EXPECT_EQ(small, -1);
  EXPECT_FALSE(SString("8000").HexToNumber(&small));
}

TEST(SString, SplitsIntoTokensAndFields) {
  const SString words = "  alpha  beta\r\n";
  SString token;
  int position = 0;
  EXPECT_TRUE(words.NextToken(&token, &position));
  EXPECT_EQ(token, "alpha");
  EXPECT_TRUE(words.NextToken(&token, &position));
  EXPECT_EQ(token, "beta");
  EXPECT_FALSE(words.NextToken(&token, &position));
  EXPECT_EQ(position, 13);
  EXPECT_EQ(token, "");

  const SString fields = "a,,b";
  position = 0;
  EXPECT_TRUE(fields.NextField(&token, &position, ","));
  EXPECT_EQ(token, "a");
  EXPECT_EQ(position++, 1);
  EXPECT_TRUE(fields.NextField(&token, &position, ","));
  EXPECT_EQ(token, "");
  EXPECT_EQ(position, 2);
}

}  // namespace
