#include "engines/tables/memo_file.h"

#include <array>

namespace tables {
namespace {

// The head of the file: the number of the first free block, the size of a block at 6, and in a part
// that is free for all uses, at 8, our generation. The head of a memo: its kind and its length.
// Other programs take the kind 1 for text, which they convert, and 0 for plain bytes; we read both
// alike. Numbers have the highest byte first.
constexpr int64_t kHead = 512;
constexpr int64_t kMemoHead = 8;
constexpr uint16_t kBlockSize = 64;
constexpr uint32_t kBinaryKind = 0;

uint32_t ToNumber(const char* bytes) {
  uint32_t number = 0;
  for (int i = 0; i < 4; ++i) number = number << 8 | static_cast<uint8_t>(bytes[i]);
  return number;
}
std::string ToBytes(uint32_t number) {
  std::string bytes;
  for (int shift = 24; shift >= 0; shift -= 8) bytes += static_cast<char>(number >> shift);
  return bytes;
}

std::string MakeBlocks(std::string_view memo, int64_t blockSize) {
  std::string blocks = ToBytes(kBinaryKind) + ToBytes(static_cast<uint32_t>(memo.size()));
  blocks += memo;
  blocks.resize((blocks.size() + blockSize - 1) / blockSize * blockSize);
  return blocks;
}

}  // namespace

std::string MemoFile::MakeEmpty(uint32_t generation) {
  std::string content = ToBytes(kHead / kBlockSize) + ToBytes(kBlockSize) + ToBytes(generation);
  content.resize(kHead);
  return content;
}

uint32_t MemoFile::AppendTo(std::string* content, std::string_view memo) {
  const uint32_t number = static_cast<uint32_t>(content->size() / kBlockSize);
  *content += MakeBlocks(memo, kBlockSize);
  content->replace(0, 4, ToBytes(static_cast<uint32_t>(content->size() / kBlockSize)));
  return number;
}

bool MemoFile::Open(const std::string& path, host::File::Mode mode) {
  char head[8];
  if (file_.Open(path, mode) != host::FileError::kNone ||
      file_.ReadAt(0, head, sizeof head) != sizeof head) {
    return false;
  }
  blockSize_ = ToNumber(head + 4) & 0xFFFF;
  return blockSize_ > 0;
}

uint32_t MemoFile::GetGeneration() const {
  char bytes[4] = {};
  file_.ReadAt(8, bytes, sizeof bytes);
  return ToNumber(bytes);
}

bool MemoFile::Read(uint32_t number, std::string* memo) const {
  char head[kMemoHead];
  const int64_t start = number * blockSize_;
  if (start < kHead || file_.ReadAt(start, head, kMemoHead) != kMemoHead) return false;
  const int64_t length = ToNumber(head + 4);
  if (length > file_.GetSize() - start - kMemoHead) return false;
  memo->resize(static_cast<size_t>(length));
  if (file_.ReadAt(start + kMemoHead, memo->data(), length) == length) return true;
  memo->clear();
  return false;
}

uint32_t MemoFile::Append(std::string_view memo) {
  // Others may have written a wrong first free block; the file's length can't be wrong.
  const int64_t number = (std::max(file_.GetSize(), kHead) + blockSize_ - 1) / blockSize_;
  const std::string blocks = MakeBlocks(memo, blockSize_);
  const int64_t size = static_cast<int64_t>(blocks.size());
  const int64_t next = number + size / blockSize_;
  if (next > UINT32_MAX || file_.WriteAt(number * blockSize_, blocks.data(), size) != size ||
      file_.WriteAt(0, ToBytes(static_cast<uint32_t>(next)).data(), 4) != 4) {
    return 0;
  }
  return static_cast<uint32_t>(number);
}

}  // namespace tables
