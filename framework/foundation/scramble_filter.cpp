#include "framework/foundation/scramble_filter.h"

#include <string>

using namespace std::string_view_literals;

namespace {

// Files are only read by programs that use the same words.
struct Register {
  uint32_t start;
  uint32_t feedback;
  uint32_t topBits;  // always equal to the bit that was shifted out last
};
constexpr Register kRegisters[3] = {
    {0x6B8B4567, 0x80200003, 0x80000000},
    {0x327B23C6, 0x0DE4D43D, 0xC0000000},
    {0x643C9869, 0x08D81F86, 0xF0000000},
};

constexpr size_t kKeyLength = 12;
constexpr size_t kCheckLength = 4;

uint32_t ComputeCheckWord(std::string_view bytes) {
  uint32_t word = 0;
  for (size_t i = 0; i < bytes.size(); ++i) {
    word ^= uint32_t{static_cast<uint8_t>(bytes[i])} << (i % 4 * 8);
  }
  return word;
}

std::string CheckWord(std::string_view bytes) {
  const uint32_t word = ComputeCheckWord(bytes);
  std::string stored;
  for (size_t i = 0; i < kCheckLength; ++i) stored += static_cast<char>(word >> (i * 8));
  return stored;
}

}  // namespace

void SScrambleKey::SetKey(const SString& text) {
  for (int i = 0; i < 3; ++i) registers_[i] = kRegisters[i].start;
  if (text.IsEmpty()) return;
  for (size_t i = 0; i < 3; ++i) {
    uint32_t word = 0;
    for (size_t j = 0; j < kKeyLength / 3; ++j) {
      // Signed, so a character above 127 sets all bits to its left.
      const auto c = static_cast<int8_t>(text[(i * 4 + j) % text.GetLength()]);
      word = word << 8 | static_cast<uint32_t>(int32_t{c});
    }
    if (word != 0) registers_[i] = word;
  }
}

uint32_t SScrambleKey::StepRegister(int index) {
  const Register& rules = kRegisters[index];
  uint32_t& word = registers_[index];
  const uint32_t bit = word & 1;
  word >>= 1;
  word = bit ? (word ^ rules.feedback) | rules.topBits : word & ~rules.topBits;
  return bit;
}

uint8_t SScrambleKey::NextKeyByte() {
  uint32_t byte = 0;
  for (int i = 0; i < 8; ++i) byte = byte << 1 | StepRegister(0);
  return static_cast<uint8_t>(byte);
}

bool SScrambleFilter::IsScrambled(std::string_view bytes) const {
  return bytes.starts_with(GetMarker());
}

void SScrambleFilter::Encode(std::string* bytes) {
  EncodeBuffer(bytes->data(), bytes->size());
  bytes->insert(0, GetMarker());
  *bytes += CheckWord(*bytes);
}

bool SScrambleFilter::Decode(std::string* bytes) {
  if (!IsScrambled(*bytes) || bytes->size() < kMarkerLength + kCheckLength) return false;
  const size_t end = bytes->size() - kCheckLength;
  if (CheckWord(std::string_view(*bytes).substr(0, end)) != bytes->substr(end)) return false;
  bytes->resize(end);
  bytes->erase(0, kMarkerLength);
  DecodeBuffer(bytes->data(), bytes->size());
  return true;
}

void SScrambleFilter::EncodeBuffer(char* bytes, size_t count) {
  SetKey({});
  for (size_t i = 0; i < count; ++i) bytes[i] = static_cast<char>(EncodeStep(bytes[i]));
}

void SScrambleFilter::DecodeBuffer(char* bytes, size_t count) {
  SetKey({});
  for (size_t i = 0; i < count; ++i) bytes[i] = static_cast<char>(DecodeStep(bytes[i]));
}

std::string_view SScrambleFilterPlain::GetMarker() const {
  return "\x00\xFF\xB0\x0B\x69\xD4\x57\xAC\xCA\x75\x4D\x96\xB0\x0B\xFF\x00"sv;
}

uint8_t SScrambleFilterPlain::EncodeStep(uint8_t byte) { return byte ^ NextKeyByte(); }

std::string_view SScrambleFilterStopGo::GetMarker() const {
  return "\x00\xFF\xD0\x0D\x9B\xC9\xDB\xE1\x1E\xBD\x9C\xB9\xD0\x0D\xFF\x00"sv;
}

uint8_t SScrambleFilterStopGo::EncodeStep(uint8_t byte) {
  uint32_t bits[] = {registers_[1] & 1, registers_[2] & 1};
  uint32_t key = 0;
  for (int i = 0; i < 8; ++i) {
    const int moved = StepRegister(0) ? 0 : 1;
    bits[moved] = StepRegister(1 + moved);
    key = key << 1 | (bits[0] ^ bits[1]);
  }
  return static_cast<uint8_t>(byte ^ key);
}

std::string_view SScrambleFilterFeedback::GetMarker() const {
  return "\x00\xFF\xC0\x0C\x69\x4D\x57\xAC\xCA\x75\xD4\x96\xC0\x0C\xFF\x00"sv;
}

uint8_t SScrambleFilterFeedback::EncodeStep(uint8_t byte) {
  const uint8_t key = NextKeyByte();
  registers_[0] ^= byte;
  return byte ^ key;
}

uint8_t SScrambleFilterFeedback::DecodeStep(uint8_t byte) {
  const uint8_t plain = byte ^ NextKeyByte();
  registers_[0] ^= plain;
  return plain;
}
