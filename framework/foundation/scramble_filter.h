#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "framework/foundation/string.h"

// The scrambled form keeps texts on disk from being read by a casual glance. It protects nothing:
// no password depends on it.
//
//   16 bytes      marker that names the variant
//   n bytes       the data, each XORed with a byte of the keystream
//   4 bytes       check word: XOR of everything before it in 32-bit words, low byte first

// The three shift registers that make the keystream.
class SScrambleKey {
 public:
  SScrambleKey() { SetKey(SString()); }
  virtual ~SScrambleKey() = default;

  // Starts the registers from the first 12 characters of the text (a shorter one is repeated), or
  // from the program's own words when it is empty.
  void SetKey(const SString& text);

  uint32_t GetRegister(int index) const { return registers_[index]; }

 protected:
  // Shifts a register by one bit and answers the bit that fell out.
  uint32_t StepRegister(int index);
  // Eight bits of the first register.
  uint8_t NextKeyByte();

  uint32_t registers_[3];
};

class SScrambleFilter : public SScrambleKey {
 public:
  static constexpr size_t kMarkerLength = 16;

  bool IsScrambled(std::string_view bytes) const;

  // Turn plain bytes into the scrambled form and back. Decode answers false, and leaves the bytes
  // alone, when they are too short, carry another marker or are damaged.
  void Encode(std::string* bytes);
  bool Decode(std::string* bytes);

  // The keystream alone, without marker and check word.
  void EncodeBuffer(char* bytes, size_t count);
  void DecodeBuffer(char* bytes, size_t count);

 protected:
  virtual std::string_view GetMarker() const = 0;

  // Transforms the next byte. Where nothing is fed back both directions are the same.
  virtual uint8_t EncodeStep(uint8_t byte) = 0;
  virtual uint8_t DecodeStep(uint8_t byte) { return EncodeStep(byte); }
};

// One register.
class SScrambleFilterPlain final : public SScrambleFilter {
 protected:
  std::string_view GetMarker() const override;
  uint8_t EncodeStep(uint8_t byte) override;
};

// Three registers: the first decides which of the other two moves on.
class SScrambleFilterStopGo final : public SScrambleFilter {
 protected:
  std::string_view GetMarker() const override;
  uint8_t EncodeStep(uint8_t byte) override;
};

// One register into which every plain byte is fed back.
class SScrambleFilterFeedback final : public SScrambleFilter {
 protected:
  std::string_view GetMarker() const override;
  uint8_t EncodeStep(uint8_t byte) override;
  uint8_t DecodeStep(uint8_t byte) override;
};
