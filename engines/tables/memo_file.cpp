#include "engines/tables/memo_file.h"

#include <algorithm>
#include <array>

namespace tables {
namespace {

// The head of the file: the number of the first free block, the size of a block at 6, and in a part
// that is free for all uses, at 8, our generation. The head of a memo: its kind and its length.
// Other programs take the kind 1 for text, which they convert, and 0 for plain bytes; we read both
// alike. Numbers have the highest byte first.
constexpr int64_t kHead = 512;
constexpr int64_t kGenerationPosition = 8;
constexpr int64_t kMemoHead = 8;
constexpr int64_t kBlockSize = 64;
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

std::string MakeBlocks(std::string_view memo) {
  std::string blocks = ToBytes(kBinaryKind) + ToBytes(static_cast<uint32_t>(memo.size()));
  blocks += memo;
  blocks.resize((blocks.size() + kBlockSize - 1) / kBlockSize * kBlockSize);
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
  *content += MakeBlocks(memo);
  content->replace(0, 4, ToBytes(static_cast<uint32_t>(content->size() / kBlockSize)));
  return number;
}

bool MemoFile::HasHead() const {
  char head[kHead];
  return file_.ReadAt(0, head, kHead) == kHead;
}

uint32_t MemoFile::GetGeneration(std::string_view content) {
  return content.size() < kHead ? 0 : ToNumber(content.data() + kGenerationPosition);
}

uint32_t MemoFile::GetGeneration() const {
  std::string head(kHead, 0);
  file_.ReadAt(0, head.data(), kHead);
  return GetGeneration(head);
}

bool MemoFile::Read(uint32_t number, std::string* memo) const {
  memo->clear();
  char head[kMemoHead];
  const int64_t start = number * kBlockSize, size = file_.GetSize();
  if (size < kHead) return false;
  if (start < kHead || start + kMemoHead > size) return true;
  if (file_.ReadAt(start, head, kMemoHead) != kMemoHead) return false;
  const int64_t length = ToNumber(head + 4);
  if (length > std::min(int64_t{kLongestMemo}, size - start - kMemoHead)) return true;
  memo->resize(static_cast<size_t>(length));
  if (file_.ReadAt(start + kMemoHead, memo->data(), length) == length) return true;
  memo->clear();
  return false;
}

uint32_t MemoFile::Append(std::string_view memo) {
  // Others may have written a wrong first free block. The file's length can't be wrong, but it may
  // be that it can't be told.
  const int64_t end = file_.GetSize();
  if (memo.size() > kLongestMemo || end < kHead) return 0;
  const int64_t number = (end + kBlockSize - 1) / kBlockSize;
  const std::string blocks = MakeBlocks(memo);
  const int64_t size = static_cast<int64_t>(blocks.size());
  const int64_t next = number + size / kBlockSize;
  if (next > UINT32_MAX || file_.WriteAt(number * kBlockSize, blocks.data(), size) != size ||
      file_.WriteAt(0, ToBytes(static_cast<uint32_t>(next)).data(), 4) != 4) {
    return 0;
  }
  return static_cast<uint32_t>(number);
}

}  // namespace tables
