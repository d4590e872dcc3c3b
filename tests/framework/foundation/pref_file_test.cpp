#include "framework/foundation/pref_file.h"

#include <gtest/gtest.h>

#include <functional>

#include "framework/foundation/scramble_filter.h"
#include "tests/framework/foundation/scratch_folder.h"

namespace {

class PrefFile : public ScratchFolder {
 protected:
  SString Value(const char* section, const char* key) {
    return SPrefFile(Spec("a.ini")).GetValueOr(section, key, "(none)");
  }
};

TEST_F(PrefFile, FindsValuesAsPeopleWriteThem) {
  Put("a.ini",
      "\r\n  [Sound] loud\n\tVolume=3 \r\n;Volume=4\r\nMode =x\r\nEmpty=\r\nPath=a=b;c\r"
      "[ Paths ]\r\nx=1\r\n[A]\r\nx=first\r\nx=second\r\n[a]\r\nx=3\r\ny=4");
  EXPECT_EQ(Value("sound", "VOLUME"), "3 ");
  EXPECT_EQ(Value("Sound", ";Volume"), "4");
  EXPECT_EQ(Value("Sound", "Mode"), "(none)");
  EXPECT_EQ(Value("Sound", "Empty"), "");
  EXPECT_EQ(Value("Sound", "Path"), "a=b;c");
  EXPECT_EQ(Value("Paths", "x"), "(none)");
  EXPECT_EQ(Value("A", "x"), "first");
  EXPECT_EQ(Value("A", "y"), "(none)") << "only the first of two equal sections counts";
  EXPECT_EQ(Value("", "x"), "(none)");
  EXPECT_EQ(Value("A", nullptr), "(none)");

  SString untouched = "before";
  EXPECT_FALSE(SPrefFile(Spec("missing.ini")).GetValue("A", "x", &untouched));
  EXPECT_EQ(untouched, "before");
  EXPECT_FALSE(std::filesystem::exists(folder_ + "missing.ini"));

  SPrefFile inMemory(std::string("[S]\nk=v"));
  EXPECT_EQ(inMemory.GetValueOr("S", "k", ""), "v");
  EXPECT_FALSE(inMemory.SetValue("S", "k", "w"));
}

TEST_F(PrefFile, ChangesNothingButTheValue) {
  const auto set = [](const char* section, const char* key, const char* value) {
    return [=](SPrefFile& file) { return file.SetValue(section, key, value); };
  };
  const auto removeKey = [](const char* section, const char* key) {
    return [=](SPrefFile& file) { return file.RemoveKey(section, key); };
  };
  const auto removeSection = [](const char* section) {
    return [=](SPrefFile& file) { return file.RemoveSection(section); };
  };
  const struct {
    const char* before;
    std::function<bool(SPrefFile&)> change;
    const char* after;
  } cases[] = {
      {"", set("S", "k", "v"), "[S]\r\nk=v\r\n"},
      {"[S]\r\nk=v", set("T", "k", "w"), "[S]\r\nk=v\r\n[T]\r\nk=w\r\n"},
      {"; caf\xE9", set("S", "k", "v"), "; caf\xE9\r\n[S]\r\nk=v\r\n"},
      {"[S]\r\n", set("S", "k", "v"), "[S]\r\nk=v\r\n"},
      {"[S]\r\na=1\r\n\r\n[T]\r\n", set("S", "b", "v"), "[S]\r\na=1\r\nb=v\r\n\r\n[T]\r\n"},
      {"[S]\na=1\n  [T]\n", set("S", "b", "v"), "[S]\na=1\r\nb=v\n  [T]\n"},
      {"[S]\n[T]\n", set("S", "b", "v"), "[S]\r\nb=v\n[T]\n"},
      {" [s]\n K=abcdef\nx", set("S", "k", "xy"), " [s]\n K=xy\nx\r\n"},
      {"[S]\r\nk=xy\r\n", set("S", "k", "abcdef"), "[S]\r\nk=abcdef\r\n"},
      {"[A]\r\nx=1\r\n[A]\r\nx=2\r\n", set("a", "x", "3"), "[A]\r\nx=3\r\n[A]\r\nx=2\r\n"},
      {"[S]\r\n a=1\r\nb=2\r\n", removeKey("S", "a"), "[S]\r\n b=2\r\n"},
      {"[S]\na=1\n\nb=2", removeKey("S", "A"), "[S]\n\nb=2\r\n"},
      {"[S]\r\na=1\r\nb=2", removeKey("S", "b"), "[S]\r\na=1\r\n"},
      {"x\n [S]\na=[1]\n\t[T]\nb=2", removeSection("s"), "x\n [T]\nb=2\r\n"},
      {"[S]\na=1\n[T]\nb=2", removeSection("T"), "[S]\na=1\n"},
  };
  for (const auto& c : cases) {
    SPrefFile file(Put("a.ini", c.before));
    EXPECT_TRUE(c.change(file)) << c.after;
    EXPECT_EQ(Get("a.ini"), c.after);
  }

  const std::string text = "[S]\na=1";
  SPrefFile file(Put("a.ini", text));
  EXPECT_FALSE(file.RemoveKey("S", "b") || file.RemoveSection("T") || file.SetValue("", "a", "2") ||
               file.SetValue("S", "", "2"));
  EXPECT_TRUE(file.Open(SOpenMode::kRead));
  EXPECT_FALSE(file.Open(SOpenMode::kRead));
  EXPECT_FALSE(file.SetValue("S", "a", "2") || file.RemoveKey("S", "a") || file.RemoveSection("S"));
  file.Close();
  EXPECT_EQ(Get("a.ini"), text);
}

TEST_F(PrefFile, KeepsOthersOutAndTheirWorkIn) {
  SPrefFile first(Spec("a.ini"));
  SPrefFile second(Spec("a.ini"));  // both know the file as missing
  EXPECT_TRUE(first.SetValue("S", "a", "1"));
  EXPECT_TRUE(second.SetValue("S", "b", "2"));
  EXPECT_EQ(Get("a.ini"), "[S]\r\na=1\r\nb=2\r\n");

  EXPECT_TRUE(first.Open(SOpenMode::kWrite));
  EXPECT_FALSE(second.SetValue("S", "c", "3"));
  EXPECT_EQ(second.GetValueOr("S", "a", "(held)"), "(held)");
  first.Close();
  EXPECT_EQ(second.GetValueOr("S", "a", "(held)"), "1");
}

// An empty file would mean something else than none after a power cut.
TEST_F(PrefFile, IsMadeWithItsContent) {
  SPrefFile file(Spec("a.ini"));
  EXPECT_TRUE(file.Open(SOpenMode::kWrite) && file.SetValue("S", "a", "1"));
  EXPECT_FALSE(Spec("a.ini").Exists());
  Put("a.ini", "somebody else's");
  EXPECT_FALSE(file.Close());
  EXPECT_EQ(Get("a.ini"), "somebody else's");
}

TEST_F(PrefFile, ReportsAFailedWrite) {
  // Something that can't be replaced stands where the new content is written first.
  SPrefFile file(Put("a.ini", "[S]\nk=old"));
  std::filesystem::create_directories(folder_ + ".a.ini.new/x");
  EXPECT_FALSE(file.SetValue("S", "k", "new"));
  EXPECT_EQ(Get("a.ini"), "[S]\nk=old");
  std::filesystem::remove(folder_ + "a.ini");
  EXPECT_FALSE(file.SetValue("S", "k", "new"));
  EXPECT_FALSE(Spec("a.ini").Exists());
}

TEST_F(PrefFile, IsReadAndKeptScrambled) {
  const std::string text = "[S]\r\nk=secret\r\n";
  SScrambleFilterPlain plain;
  std::string stored = text;
  plain.Encode(&stored);
  SPrefFile file(Put("a.ini", stored));
  EXPECT_TRUE(file.SetValue("S", "j", "2"));
  stored = Get("a.ini");
  EXPECT_TRUE(SScrambleFilterFeedback().IsScrambled(stored));
  EXPECT_TRUE(SScrambleFilterFeedback().Decode(&stored));
  EXPECT_EQ(stored, text + "j=2\r\n");

  std::string damaged = Get("a.ini");
  damaged[20] ^= 1;
  Put("a.ini", damaged);
  EXPECT_FALSE(file.SetValue("S", "k", "x"));
  EXPECT_EQ(Get("a.ini"), damaged);

  Put("a.ini", text);
  EXPECT_TRUE(file.Open(SOpenMode::kWrite));
  file.SetScrambled(true);
  file.Close();
  EXPECT_EQ(Get("a.ini").size(), text.size() + 20);
  EXPECT_EQ(file.GetValueOr("S", "k", ""), "secret");
}

TEST_F(PrefFile, ChainsPutOverridesInFront) {
  Put("own.ini", "[S]\na=own\nb=own");
  Put("over.ini", "[S]\na=over");
  SPrefFileChain chain;
  chain.SetFileSpec(Spec("own.ini"));
  EXPECT_TRUE(chain.SetValue("S", "c", "own"));
  chain.SetFileSpec(SFileSpec());
  chain.SetFileSpec(Spec("over.ini"));

  EXPECT_EQ(chain.GetValueOr("S", "a", ""), "over");
  EXPECT_EQ(chain.GetValueOr("S", "b", ""), "own");
  EXPECT_TRUE(chain.SetValue("S", "b", "new"));
  EXPECT_EQ(Get("over.ini"), "[S]\na=over\r\nb=new\r\n");
  EXPECT_EQ(Get("own.ini"), "[S]\na=own\nb=own\r\nc=own\r\n");
  EXPECT_FALSE(chain.RemoveKey("S", "c")) << "only the file in front is open for writing";
  EXPECT_TRUE(chain.RemoveKey("S", "b"));

  EXPECT_TRUE(chain.Open(SOpenMode::kRead));
  EXPECT_TRUE(chain.Open(SOpenMode::kRead));
  chain.Close();
  std::filesystem::remove(folder_ + "own.ini");
  EXPECT_FALSE(chain.Open(SOpenMode::kRead));
  SPrefFile over(Spec("over.ini"));
  EXPECT_TRUE(over.Open(SOpenMode::kWrite)) << "a chain that didn't open holds nothing";
}

// Whatever moment the power goes off in, one whole version is there.
TEST_F(PrefFile, SurvivesAKillInMidSave) {
  const std::string filler(200000, 'x');
  const auto version = [&](int i) {
    return "[S]\r\na=" + std::to_string(i) + "\r\nfiller=" + filler + "\r\nz=" + std::to_string(i) +
           "\r\n";
  };
  Put("a.ini", version(0));
  int last = 0;
  for (int round = 0; round < 50; ++round) {
    int next = last;
    ASSERT_TRUE(KillInMidSave(round, [&] {
      SPrefFile file(Spec("a.ini"));
      const SString text = std::to_string(++next);
      return file.Open(SOpenMode::kWrite) && file.SetValue("S", "a", text) &&
             file.SetValue("S", "z", text) && file.Close();
    })) << "the file could not be opened as the last kill left it";

    const int now = std::atoi(Value("S", "a"));
    ASSERT_TRUE(Get("a.ini") == version(now)) << round;
    ASSERT_GT(now, last);
    last = now;
  }
}

}  // namespace
