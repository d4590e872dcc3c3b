#include <gmock/gmock.h>

#include "framework/foundation/data_stream.h"
#include "framework/foundation/stream_src_file.h"
#include "framework/foundation/stream_src_guarded.h"
#include "framework/foundation/stream_src_memory.h"
#include "tests/framework/foundation/scratch_folder.h"

namespace {

using namespace std::string_literals;

class Streams : public ScratchFolder {
 protected:
  // Reads with PeekByte before each GetByte.
  std::string ReadByBytes(SStreamSource& source) {
    std::string bytes;
    for (;;) {
      const uint8_t peeked = source.PeekByte();
      if (source.HasFailed()) return bytes;
      EXPECT_EQ(source.GetByte(), peeked);
      bytes += static_cast<char>(peeked);
    }
  }
};

std::string MakeBytes(size_t count) {
  std::string bytes;
  for (uint32_t i = 0; i < count; ++i) bytes += static_cast<char>(i * 2654435761u >> 24);
  return bytes;
}

std::vector<std::string> ReadLines(SStreamSource& source) {
  std::vector<std::string> lines;
  SDataStream stream(SOpenMode::kRead, source);
  for (SString line; stream.ReadLine(&line, "\r\n", true, true);) lines.push_back(line.c_str());
  return lines;
}

TEST_F(Streams, FilesComeBackByteForByte) {
  for (const size_t size : {0, 1, 4095, 4096, 5000, 65536, 150000}) {
    const std::string bytes = MakeBytes(size);
    const SFileSpec spec = Put("a.bin", std::string(10000, 'x'));  // longer than some
    {
      SStreamSrcFile source(spec);
      EXPECT_TRUE(source.Open(SOpenMode::kWrite));
      size_t done = 0;
      for (; done < size / 3; ++done) source.PutByte(bytes[done]);
      source.Write(bytes.data() + done, static_cast<int32_t>(size / 3));
      done += size / 3;
      const std::string mirrored(bytes.rbegin(), bytes.rend() - done);
      source.Write(mirrored.data(), static_cast<int32_t>(mirrored.size()), true);
      EXPECT_EQ(source.GetPosition(), size);
      EXPECT_TRUE(source.Close());
    }
    EXPECT_TRUE(Get("a.bin") == bytes) << size;

    SStreamSrcFile source(spec);
    EXPECT_TRUE(source.Open(SOpenMode::kRead));
    EXPECT_EQ(source.GetSize(), size);
    EXPECT_TRUE(ReadByBytes(source) == bytes) << size;
  }
}

TEST_F(Streams, SkipGoesExactlyThatFar) {
  const std::string bytes = MakeBytes(200000);
  SStreamSrcFile source(Put("a.bin", bytes));
  source.Open(SOpenMode::kRead);
  int32_t position = 0;
  for (const int32_t step : {10, 65526, 70000, 1, 60000}) {
    EXPECT_TRUE(source.Skip(step));
    position += step;
    EXPECT_EQ(source.GetPosition(), position);
    EXPECT_EQ(source.PeekByte(), static_cast<uint8_t>(bytes[position]));
  }
  char rest[5000];
  EXPECT_FALSE(source.Read(rest, sizeof rest)) << "fewer are left";
  EXPECT_FALSE(source.Skip(0)) << "a failure sticks";
}

TEST_F(Streams, ReadTokens) {
  const std::string text = "a\r\n\r\nb\n\0\nlast"s;
  const std::vector<std::string> lines = {"a", "b", "last"};
  SStreamSrcFile file(Put("a.txt", text));
  SStreamSrcMemory memory(text.data(), static_cast<int32_t>(text.size()));
  EXPECT_EQ(ReadLines(file), lines);
  EXPECT_EQ(ReadLines(memory), lines);
  EXPECT_TRUE(memory.Rewind());
  EXPECT_EQ(memory.GetByte(), 'a');

  SString token;
  memory.Rewind();
  EXPECT_TRUE(memory.ReadString(&token, "\r\n", false, false));
  EXPECT_EQ(memory.GetPosition(), 1);
  EXPECT_TRUE(memory.ReadString(&token, "\r\n", false, true)) << "empty, but nothing failed";
  EXPECT_EQ(token, "");
  EXPECT_EQ(memory.GetPosition(), 2);

  for (const auto& [length, fits] : {std::pair(32766, true), std::pair(32767, false)}) {
    const std::string longText(length, 'x');
    SStreamSrcMemory source(longText.data(), length);
    source.Open(SOpenMode::kRead);
    EXPECT_EQ(source.ReadString(&token, nullptr, true, true), fits) << length;
  }
}

TEST(MemorySource, GrowsOnlyItsOwnBlock) {
  SStreamSrcMemory own;
  EXPECT_TRUE(own.Open(SOpenMode::kWrite));
  const std::string bytes = MakeBytes(1500);
  EXPECT_TRUE(own.Write(bytes.data(), 1500));
  EXPECT_EQ(own.GetSize(), 2048);
  EXPECT_TRUE(own.Close());
  EXPECT_EQ(own.GetSize(), 1500);
  EXPECT_EQ(own.Detach(), bytes);

  char range[8] = {};
  SStreamSrcMemory borrowed(range, sizeof range);
  EXPECT_TRUE(borrowed.Open(SOpenMode::kWrite));
  EXPECT_TRUE(borrowed.Write("12345678", 8));
  EXPECT_FALSE(borrowed.PutByte('9'));
  EXPECT_EQ(std::string(range, 8), "12345678");

  SStreamSrcMemory reader(range, sizeof range);
  char ten[10] = {};
  EXPECT_TRUE(reader.Open(SOpenMode::kRead));
  EXPECT_FALSE(reader.Read(ten, 10));
  EXPECT_EQ(ten[0], 0) << "copies nothing rather than a part";
  EXPECT_FALSE(SStreamSrcMemory().Open(SOpenMode::kRead));
  EXPECT_FALSE(SStreamSrcResource("_PAL", "no such palette").Open(SOpenMode::kRead));
}

TEST(DataStream, FixesTheLayoutOfValues) {
  SStreamSrcMemory memory;
  SDataStream stream(SOpenMode::kWrite, memory);
  stream.WriteLong(0x01020304);
  stream.WriteValue<int16_t>(-2);
  stream.WriteValue(true);
  stream.WriteValue(1.0);
  stream.WriteString("abc");
  stream.WriteString("");
  stream.WriteRect(SRect(1, 2, 3, 4));
  stream.SetByteOrder(SDataStream::ByteOrder::kNative);
  stream.WriteLong(0x01020304);
  stream.Finish(true);
  EXPECT_FALSE(stream.HasError());

  SDataStream reader(SOpenMode::kRead, memory);
  EXPECT_TRUE(reader.ReadLongAndCompare(0x01020304));
  int16_t small = 0;
  bool flag = false;
  double real = 0;
  SString text, empty = "x";
  SRect rect;
  EXPECT_TRUE(reader.ReadValue(&small) && reader.ReadValue(&flag) && reader.ReadValue(&real));
  EXPECT_TRUE(reader.ReadString(&text) && reader.ReadString(&empty));
  reader.ReadRect(&rect);
  EXPECT_EQ(small, -2);
  EXPECT_TRUE(flag);
  EXPECT_EQ(real, 1.0);
  EXPECT_EQ(text, "abc");
  EXPECT_EQ(empty, "");
  EXPECT_EQ(rect, SRect(1, 2, 3, 4));

  EXPECT_EQ(memory.Detach(),
            "\1\2\3\4\xFF\xFE\1\x3F\xF0\0\0\0\0\0\0abc\0\0"
            "\0\0\0\1\0\0\0\2\0\0\0\3\0\0\0\4\4\3\2\1"s);
}

TEST_F(Streams, ErrorsStickAndCopiesAreWhole) {
  SStreamSrcMemory two("ab", 2);
  SDataStream shortStream(SOpenMode::kRead, two);
  EXPECT_FALSE(shortStream.ReadLongAndCompare(0));
  EXPECT_TRUE(shortStream.HasError());
  SDataStream without(SOpenMode::kRead, nullptr);
  uint8_t byte;
  EXPECT_TRUE(without.HasError());
  EXPECT_FALSE(without.ReadValue(&byte));

  const std::string bytes = MakeBytes(100000);
  SDataStream from(SOpenMode::kRead, std::make_unique<SStreamSrcFile>(Put("from", bytes)));
  SDataStream to(SOpenMode::kWrite, std::make_unique<SStreamSrcFile>(Put("to", "")));
  EXPECT_TRUE(to.CopyFromStream(from, 0));
  EXPECT_TRUE(to.CopyFromStream(from, 100000));
  to.Finish();
  EXPECT_TRUE(Get("to") == bytes);
  EXPECT_FALSE(to.CopyFromStream(from, 1)) << "nothing is left";
}

template <class Filter>
class Scrambling : public Streams {};
using Filters =
    testing::Types<SScrambleFilterPlain, SScrambleFilterStopGo, SScrambleFilterFeedback>;
TYPED_TEST_SUITE(Scrambling, Filters);

TYPED_TEST(Scrambling, ComesBackAndRefusesDamage) {
  for (const size_t size : {0, 1, 4, 7, 1000}) {
    const std::string plain = MakeBytes(size);
    std::string bytes = plain;
    TypeParam().Encode(&bytes);
    ASSERT_EQ(bytes.size(), size + 20);
    if (size == 1000) {
      EXPECT_EQ(bytes.find(plain.substr(500, 8)), std::string::npos);
    }

    std::string decoded = bytes;
    EXPECT_TRUE(TypeParam().Decode(&decoded));
    EXPECT_EQ(decoded, plain);

    for (size_t i = 0; i < bytes.size(); i += 3) {
      std::string damaged = bytes;
      damaged[i] ^= 0x10;
      const std::string before = damaged;
      EXPECT_FALSE(TypeParam().Decode(&damaged)) << i;
      EXPECT_EQ(damaged, before);
    }
    std::string cut = bytes.substr(0, 19);
    EXPECT_FALSE(TypeParam().Decode(&cut));
  }
}

TYPED_TEST(Scrambling, FilesAreReadLikePlainOnes) {
  const std::string text = "One line\r\nAnother line";
  const SFileSpec spec = this->Put("a.txt", "");
  {
    SStreamSrcGuarded source(std::make_unique<TypeParam>(), std::make_unique<SStreamSrcFile>(spec));
    EXPECT_TRUE(source.Open(SOpenMode::kWrite));
    EXPECT_TRUE(source.Write(text.data(), static_cast<int32_t>(text.size())));
    EXPECT_TRUE(source.Close());
  }
  const std::string stored = this->Get("a.txt");
  EXPECT_EQ(stored.size(), text.size() + 20);
  EXPECT_EQ(stored.find("line"), std::string::npos);

  std::unique_ptr<SStreamSource> source = OpenFileStream(spec);
  EXPECT_TRUE(source->Open(SOpenMode::kRead));
  EXPECT_EQ(source->GetSize(), text.size());
  EXPECT_EQ(source->GetPosition(), 0);
  char more[100];
  int32_t count = sizeof more;
  EXPECT_EQ(source->GetReadBuffer(&count), nullptr) << "the check word is no data";

  source = OpenFileStream(spec);
  EXPECT_EQ(ReadLines(*source), (std::vector<std::string>{"One line", "Another line"}));

  std::string damaged = stored;
  damaged.back() ^= 1;
  EXPECT_FALSE(OpenFileStream(this->Put("damaged.txt", damaged))->Open(SOpenMode::kRead));
  EXPECT_EQ(ReadLines(*OpenFileStream(this->Put("plain.txt", text))).size(), 2u);
  EXPECT_FALSE(OpenFileStream(this->Spec("missing.txt"))->Open(SOpenMode::kRead));
}

TEST(ScrambleKey, RepeatsShortTextsAndCutsLongOnes) {
  const auto registersOf = [](const char* text) {
    SScrambleFilterPlain filter;
    filter.SetKey(text);
    return std::array{filter.GetRegister(0), filter.GetRegister(1), filter.GetRegister(2)};
  };
  EXPECT_EQ(registersOf("ab"), registersOf("abababababab"));
  EXPECT_EQ(registersOf("abcdefghijklmnopqrst"), registersOf("abcdefghijkl"));
  EXPECT_EQ(registersOf("abcdefghijkl")[0], 0x61626364u);
  EXPECT_EQ(registersOf("a\x80zz")[0], 0xFF807A7Au);
  EXPECT_NE(registersOf(""), registersOf("ab"));
}

}  // namespace
