#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <random>

#include "framework/foundation/data_stream.h"
#include "framework/foundation/file_spec.h"
#include "framework/foundation/file_type.h"
#include "framework/foundation/stream_src_memory.h"
#include "framework/media/pools/dat_file_manager.h"
#include "framework/media/pools/dat_parser.h"
#include "framework/media/pools/media_host.h"
#include "framework/media/pools/pool_checker.h"
#include "framework/media/pools/pool_file.h"
#include "framework/media/pools/res_file.h"
#include "tests/framework/media/media_folder.h"

namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

class PoolTest : public testing::Test {
 protected:
  PoolTest() { SetMediaRoot(folder_.Path()); }
  ~PoolTest() override { SetMediaRoot({}); }

  MediaFolder folder_;
};

// --- Headers

struct HeaderResult {
  SPoolHeader header;
  SString error;
};

HeaderResult ReadHeader(const std::string& text) {
  SStreamSrcMemory source(text.data(), static_cast<int32_t>(text.size()));
  SDataStream stream(SOpenMode::kRead, source);
  HeaderResult result;
  result.error = ReadPoolHeader(stream, "POOL", result.header);
  return result;
}

TEST(PoolHeader, ReadsEveryProperty) {
  const auto [header, error] = ReadHeader(
      "; a comment\r\n  header\r\nSIZE 640 442 ; as large as that\r\nLEVEL\t3\r\n"
      "BACKGROUNDDIB BACK\r\nPALETTE Night\r\nRESOURCEDLL\r\nRESOURCEDLL2 Longer_name fastest\r\n"
      "REPAINTMETHOD LARGEOVERLAPPED\r\nDIBPREFIX p_\r\nDIBCOUNT 7\r\nFRAMES_PER_SECOND 15\r\n"
      "BINARY 3\r\nENDHEADER\r\nDIB is not looked at\r\n");
  EXPECT_EQ(error, "");
  EXPECT_EQ(header.size, (SSize{640, 442}));
  EXPECT_EQ(header.level, 3);
  EXPECT_EQ(header.backgroundDib, "BACK");
  EXPECT_EQ(header.palette, "Night");
  EXPECT_EQ(header.resources[0].name, "POOL");
  EXPECT_FALSE(header.resources[0].fast);
  EXPECT_EQ(header.resources[1].name, "Longer_n");
  EXPECT_TRUE(header.resources[1].fast);
  EXPECT_TRUE(header.largeOverlapped);
  EXPECT_EQ(header.dibPrefix, "p_");
  EXPECT_EQ(header.framesPerSecond, 15);
  EXPECT_TRUE(header.binary);
}

TEST(PoolHeader, StopsAtTheFirstFault) {
  const struct {
    const char* line;
    const char* error;
  } cases[] = {
      {"SIZE 641 10",
       "Error: [POOL] \"SIZE\" parameter \"641\" out of range (0 through 640):\r"
       "       \"SIZE 641 10\""},
      {"SIZE 10", "Error: [POOL] \"SIZE\" missing parameter(s):\r       \"SIZE 10\""},
      {"LEVEL 2x", "Error: [POOL] \"LEVEL\" invalid parameter \"2x\":\r       \"LEVEL 2x\""},
      {"LEVEL 2 3", "Error: [POOL] Garbage appears after valid \"LEVEL\":\r       \"LEVEL 2 3\""},
      {"RESOURCEDLL a slow", "Error: [POOL] \"RESOURCEDLL\" invalid parameter \"slow\""},
      {"BINARY 2", "Error: [POOL] Binary Dat file is the wrong version!"},
      {"DIB a b -1 0",
       "Error: [POOL] unknown or illegal token \"DIB\" in HEADER.\r"
       "       Did you forget the ENDHEADER keyword?"},
  };
  for (const auto& c : cases) {
    const auto [header, error] = ReadHeader(std::string("HEADER\nDIBPREFIX before\n") + c.line +
                                            "\nPALETTE after\nENDHEADER\n");
    EXPECT_EQ(error, c.error);
    EXPECT_EQ(header.dibPrefix, "before");
    EXPECT_EQ(header.palette, "");
  }
  EXPECT_THAT(ReadHeader("DIB a b\nHEADER\n").error.view(), HasSubstr("HEADER must come first."));
}

// --- Records

constexpr const char* kHeader = "HEADER\r\nSIZE 100 50\r\nENDHEADER\r\n";

TEST_F(PoolTest, BuildsObjectsFromText) {
  folder_.AddPicture("TEST/TESTRED", 12, 8, 40);
  folder_.AddSound("beep", 100);
  folder_.AddFile("DAT/TEST.DAT", std::string(kHeader) +
                                      "DIB RED_THING RED 0 1\r\n"
                                      "DIB RED_THING OTHER -1 0 ; the first one counts\r\n"
                                      "SOUND Beep BEEP file -1\r\n"
                                      "ANIMATION Blink 3\r\n"
                                      "FRAME RED_THING 100 5 -6 - - 0\r\n"
                                      "BEGIN MIDDLE\r\n"
                                      "FRAME nothing -3 0 0 LAST Beep 1 50\r\n"
                                      "END MIDDLE\r\n"
                                      "BEGIN LAST\r\n"
                                      "FRAME RED_THING 70 0 0 MIDDLE - 0\r\n");
  SPoolFile pool("test");
  EXPECT_EQ(pool.Header().size, (SSize{100, 50}));
  ASSERT_TRUE(pool.Load());

  SOrbDib* red = pool.GetDib("RED_THING", false);
  ASSERT_TRUE(red);
  EXPECT_TRUE(red->IsLoaded()) << "it was to be loaded at once";
  EXPECT_EQ(red->GetRect(), SRect(0, 0, 12, 8));
  EXPECT_TRUE(red->IsOpaqueAt({10, 10}, {11, 10}));
  EXPECT_FALSE(red->IsOpaqueAt({10, 10}, {10, 17})) << "the corner is transparent";
  EXPECT_EQ(pool.GetSound("Beep", false)->channel(), SSound::kAnyChannel);
  EXPECT_EQ(pool.GetSound("BEEP", false), nullptr);

  const SAnimation* blink = pool.GetAnimation("Blink", false);
  ASSERT_TRUE(blink);
  ASSERT_EQ(blink->FrameCount(), 3);
  EXPECT_EQ(blink->GetLoopMode(), SAnimation::kLoop);
  EXPECT_EQ(blink->FindBeginLabel("MIDDLE"), 1);
  EXPECT_EQ(blink->FindEndLabel("MIDDLE"), 2);
  EXPECT_EQ(blink->FindEndLabel("LAST"), 3);
  EXPECT_EQ(blink->GetFrameRect(0, {100, 100}), SRect(105, 94, 117, 102));
  EXPECT_EQ(blink->Frame(1).picture, nullptr);
  EXPECT_EQ(blink->Frame(1).duration, 249) << "three frames, twelve a second";
  EXPECT_EQ(blink->Frame(1).next, 2) << "a label further down";
  EXPECT_TRUE(blink->Frame(1).continuousSound);
  EXPECT_EQ(blink->Frame(1).drawLevel, 127);
  EXPECT_EQ(blink->Frame(2).next, 1);
  EXPECT_EQ(blink->Frame(2).drawLevel, 255);

  pool.Unload();
  EXPECT_EQ(pool.GetAnimation("Blink", false), nullptr);
}

std::string BinaryPool() {
  Bytes body;
  const auto text = [&](const char* value) { Put(body, std::string(value) + '\0'); };
  const auto frame = [&](const char* picture, int duration, int next) {
    Put(body, "F");
    text(picture);
    PutHigh(body, duration, 4);
    PutHigh(body, 1, 2);
    PutHigh(body, 2, 2);
    PutHigh(body, next, 2);
    text("");
    PutHigh(body, 0x0001, 2);  // no continuous sound; unload the picture afterwards
  };
  Put(body, "D");
  text("RED");
  text("(300)");
  PutHigh(body, 0xFFFF, 2);
  PutHigh(body, 0x0002, 2);
  Put(body, "S");
  text("HELLO");
  text("(7)");
  Put(body, "R");
  PutHigh(body, 2, 1);
  Put(body, "A");
  text("MOVE");
  PutHigh(body, 0x000A, 2);
  PutHigh(body, 2, 2);
  Put(body, "B");
  PutHigh(body, 1, 2);
  text("START");
  PutHigh(body, 1, 2);
  frame("RED", 80, 0xFFFF);
  PutHigh(body, 60, 2);  // its draw level
  frame("RED", 90, 40);
  return "HEADER\r\nBINARY 3\r\nENDHEADER\r\n" + std::string(body.begin(), body.end());
}

TEST_F(PoolTest, BuildsObjectsFromBinary) {
  folder_.AddFile("DAT/BIN.DAT", BinaryPool());
  SPoolFile pool("BIN");
  ASSERT_TRUE(pool.Load());
  EXPECT_EQ(pool.GetSound("HELLO", false)->id(), 7);
  EXPECT_EQ(pool.GetSound("HELLO", false)->kind(), SSound::kResource);
  const SAnimation* move = pool.GetAnimation("MOVE", false);
  ASSERT_TRUE(move);
  ASSERT_EQ(move->FrameCount(), 2);
  EXPECT_EQ(move->GetLoopMode(), SAnimation::kPlayOnce);
  EXPECT_EQ(move->FindBeginLabel("START"), 1);
  EXPECT_EQ(move->Frame(0).drawLevel, 60);
  EXPECT_TRUE(move->Frame(0).unloadAfter);
  EXPECT_EQ(move->Frame(1).drawLevel, 255);
  EXPECT_EQ(move->Successor(1), 2) << "a link behind the table is its end";
}

// An 8-bit picture as resource files hold it: a prefix, the header, one colour, the top row first.
SXResFile::Block MakeResourcePicture(int width, int height, uint8_t index) {
  Bytes bytes(54);
  for (int value : {40, width, -height}) PutLow(bytes, value, 4);
  PutLow(bytes, 1, 2);
  PutLow(bytes, 8, 2);
  for (int value : {0, 0, 0, 0, 1, 1}) PutLow(bytes, value, 4);
  PutLow(bytes, 0, 4);
  bytes.resize(bytes.size() + (width + 3) / 4 * 4 * height, index);
  return bytes;
}

TEST_F(PoolTest, LoadsFromResourceFiles) {
  constexpr uint32_t kPicture = FourCode("xbmp");
  SXResFile file(SFileSpec((folder_.Path() + "XRS/ART.xrs").c_str()));
  ASSERT_TRUE(file.Open(SXResFile::kReadWrite, true));
  file.AddResource(kPicture, {.name = "my_RED", .id = 300}, MakeResourcePicture(6, 5, 44));
  file.AddResource(kPicture, {.name = "BACK", .id = 301}, MakeResourcePicture(9, 8, 45));
  ASSERT_TRUE(file.Close());
  for (const char* name : {"ONE", "TWO"}) {
    folder_.AddFile(
        std::string("DAT/") + name + ".DAT",
        "HEADER\nRESOURCEDLL ART\nDIBPREFIX my_\nBACKGROUNDDIB RED\nLEVEL 1\nENDHEADER\n"
        "DIB byName RED -1 0\nDIB byId (301) -1 0\nDIB missing (7) -1 0\n");
  }
  SPoolFile one("ONE");
  SPoolFile two("TWO");
  ASSERT_TRUE(one.Load());
  ASSERT_TRUE(two.Load());
  EXPECT_EQ(one.GetDib("byName", false)->GetRect(), SRect(0, 0, 6, 5));
  EXPECT_EQ(one.GetDib("byId", false)->GetRect(), SRect(0, 0, 9, 8));
  EXPECT_FALSE(one.GetDib("missing", false)->Load(false));
  one.Unload();
  EXPECT_TRUE(two.GetDib("byId", false)->Load(false)) << "the file stays open for the other pool";
  two.Unload();

  // The background stayed; its pixels come from the file that is open now.
  ASSERT_TRUE(one.Load());
  SOrbDib* background = one.GetBackgroundDib();
  background->Unload();
  EXPECT_TRUE(background->Load(false));
}

TEST_F(PoolTest, TakesHeadersFromTheIndex) {
  folder_.AddFile("DAT/SHARED.DAT", "HEADER\nSIZE 2 2\nENDHEADER\n");
  folder_.AddFile("DAT/SHEADER.DAT",
                  "anything\nDATFILE shared\nHEADER\nSIZE 1 1\nENDHEADER\nDATFILE other\nHEADER\n");
  SDatFileManager::RegisterPool("one", "shared");
  SDatFileManager::RegisterPool("two", "shared");
  SDatFileManager::RegisterPool("empty", "");
  SDatFileManager::ReadPoolIndex();
  EXPECT_EQ(SDatFileManager::FindPool("one")->Header().size, (SSize{1, 1}));
  EXPECT_EQ(SDatFileManager::FindPool("two")->Header().size, (SSize{2, 2})) << "from its own file";
  EXPECT_EQ(SDatFileManager::GetPoolPath("two"), "SHARED");
  EXPECT_TRUE(SDatFileManager::FindPool("empty")->Load());
  EXPECT_FALSE(SDatFileManager::LoadPoolFile("one")) << "no program runs";
  SDatFileManager::FreeAll();
}

TEST_F(PoolTest, RefusesDamagedPools) {
  const struct {
    const char* name;
    std::string content;
  } cases[] = {
      {"GARBAGE", std::string(kHeader) + "ANIMATION a 3\r\nNONSENSE\r\n"},
      {"OUTSIDE", std::string(kHeader) + "BEGIN label\r\n"},
      {"LEVEL3", "HEADER\r\nLEVEL 3\r\nENDHEADER\r\nDIB a b -1 0\r\nDIB a\r\n"},
      {"CUT", BinaryPool().substr(0, BinaryPool().size() - 7)},
      {"TAG", BinaryPool() + "x"},
  };
  for (const auto& c : cases) {
    folder_.AddFile(std::string("DAT/") + c.name + ".DAT", c.content);
    SPoolFile pool(c.name);
    EXPECT_FALSE(pool.Load()) << c.name;
    EXPECT_FALSE(pool.Load()) << c.name << ": a second try must not find leftovers";
    EXPECT_THAT(pool.Dibs(), IsEmpty());
  }
  EXPECT_FALSE(SPoolFile("MISSING").Load());
}

// Whatever stands in a file, reading it ends and touches nothing outside.
TEST_F(PoolTest, SurvivesAnyContent) {
  std::mt19937 random(7);
  const std::string text =
      std::string(kHeader) +
      "DIB a b -1 0\nSOUND s s R\nANIMATION x 9\nBEGIN l\nFRAME a 10 0 0 l s 1\n"
      "FRAME a -2 0 0 later s 1 9\nEND l\n";
  for (int round = 0; round < 200; ++round) {
    std::string content = round % 2 ? BinaryPool() : text;
    for (int i = 0; i < 3; ++i) content[random() % content.size()] = static_cast<char>(random());
    folder_.AddFile("DAT/FUZZ.DAT", content.substr(0, content.size() - random() % 20));
    SPoolFile pool("FUZZ");
    pool.Load();
    for (const auto& [name, animation] : pool.Animations()) animation->GetFrameRect(0);
  }
}

TEST_F(PoolTest, KeepsTheBackgroundOfItsLevel) {
  folder_.AddPicture("BACK", 20, 10, 99);
  for (int level = 0; level <= 3; ++level) {
    folder_.AddFile("DAT/LEVELS.DAT", "HEADER\nBACKGROUNDDIB BACK\nLEVEL " + std::to_string(level) +
                                          "\nENDHEADER\nDIB a BACK -1 0\n");
    SPoolFile pool("LEVELS");
    ASSERT_TRUE(pool.Load());
    SOrbDib* background = pool.GetBackgroundDib();
    ASSERT_TRUE(background && background->IsLoaded());
    ASSERT_TRUE(pool.Load());
    pool.Unload();
    EXPECT_TRUE(pool.GetDib("a", false)) << "it was loaded twice";
    pool.Unload();
    EXPECT_EQ(pool.GetDib("a", false) != nullptr, level == 3);
    ASSERT_TRUE(pool.Load());
    EXPECT_TRUE(pool.GetBackgroundDib()->IsLoaded());
    if (level > 0) {
      EXPECT_EQ(pool.GetBackgroundDib(), background);
    }
  }
}

// --- The checker

TEST_F(PoolTest, ChecksWhatTheProgramPassesOver) {
  folder_.AddPicture("GOOD", 4, 4, 9);
  folder_.AddSound("GOOD", 10);
  folder_.AddFile("XWV/BAD.XWV", "no sound at all");
  folder_.AddFile("DAT/FINE.DAT", std::string(kHeader) +
                                      "DIB pic GOOD -1 0\nSOUND snd GOOD f 0\nANIMATION anim 0\n"
                                      "FRAME pic 10 0 0 - snd 0\nFRAME - 10 0 0 - - 0\n");
  EXPECT_THAT(CheckPool("FINE"), IsEmpty());

  folder_.AddFile("DAT/FAULTY.DAT",
                  "HEADER\nBACKGROUNDDIB GONE\nENDHEADER\n"
                  "DIB pic GOOD -1 0\nDIB pic GOOD -1 0\nDIB lost LOST -1 0\n"
                  "SOUND snd BAD f 0\n"
                  "ANIMATION anim 0\nFRAME pix 10 0 0 NOWHERE sound 0\nEND a\nBEGIN b\n"
                  "ANIMATION empty 0\n");
  EXPECT_THAT(
      CheckPool("FAULTY"),
      ElementsAre("Picture \"pic\" is defined twice.",
                  "Animation \"anim\", frame 0: no picture \"pix\".",
                  "Animation \"anim\", frame 0: no sound \"sound\".",
                  "Animation \"anim\": label \"a\" ends without a beginning.",
                  "Animation \"anim\": no frame follows label \"b\".",
                  "Invalid reference 'NOWHERE' in animation 'anim'.",
                  "Animation \"empty\" has no frames.", "The background \"GONE\" can't be loaded.",
                  "Picture \"lost\" can't be loaded.", "Sound \"snd\" can't be played."));
  EXPECT_THAT(CheckPool("NONE"), ElementsAre("There is no pool file \"NONE\"."));
}

}  // namespace
