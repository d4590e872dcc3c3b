// Where the samples of a queued sound come from, delivered in the engine's output format.
#pragma once

#include <cstddef>
#include <cstdint>
#include <deque>
#include <memory>
#include <optional>
#include <vector>

#include "framework/media/sound/sound_file.h"

class SSound;
class SXResFile;

// Samples that somebody else makes while they are played.
class SSoundObject {
 public:
  virtual ~SSoundObject() = default;
  virtual bool Open() = 0;
  virtual void Close() = 0;
  virtual SoundFormat GetFormat() const = 0;
  virtual int32_t GetLength() const = 0;  // in bytes; negative: until Read delivers less
  virtual size_t Read(uint32_t offset, void* to, size_t size) = 0;
};

// One sound that is being played.
//
// The mixer reads the same stretch again whenever another sound starts. So samples are unpacked in
// large blocks, of which the last few are kept: they reach further back than the mixer ever goes.
class SSoundSource {
 public:
  // Null for an empty sound. The source doesn't need the sound afterwards.
  static std::unique_ptr<SSoundSource> Create(const SSound& sound, SoundFormat output);
  virtual ~SSoundSource() = default;

  // A closed source holds no file and no samples, and can be opened again.
  bool Open();
  void Close();

  // Whether there is something to hear at the beginning.
  bool Prime() { return !GetBlock(0).samples.empty(); }

  // In bytes of output; nothing while only the end itself can tell.
  std::optional<uint32_t> GetLength() const;

  // Copies output samples; answers fewer bytes than asked for only at the end, or when the data
  // can't be read.
  size_t Read(uint32_t offset, uint8_t* to, size_t size);

  virtual bool IsSameSound(const SSound& sound) const = 0;
  virtual bool IsFrom(const SXResFile*) const { return false; }

 protected:
  static constexpr uint32_t kUnknownSize = 0xFFFFFFFF;

  // Finds the samples; their size must lie within what is there.
  virtual std::optional<SoundFileData> OpenData() = 0;
  virtual void CloseData() {}
  virtual size_t ReadData(uint32_t offset, uint8_t* to, size_t size) = 0;  // from the first sample

 private:
  struct Block {
    uint32_t index;
    std::vector<uint8_t> samples;
  };
  const Block& GetBlock(uint32_t index);
  std::vector<uint8_t> ReadBlock(uint32_t index);
  uint32_t ToOutputBytes(uint64_t units) const;

  SoundFormat output_ = 0;
  bool open_ = false;
  SoundFileData data_;
  uint32_t unitsPerBlock_ = 1;
  std::deque<Block> blocks_;  // used last at the end
};
