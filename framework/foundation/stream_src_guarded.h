#pragma once

#include <memory>

#include "framework/foundation/scramble_filter.h"
#include "framework/foundation/stream_src_memory.h"

// Reads and writes another source in scrambled form; its user sees neither marker nor check word.
//
// The check word covers everything, so a source is read whole when it is opened, and a damaged one
// doesn't open. What is written goes to the other source in Close.
class SStreamSrcGuarded final : public SStreamSrcMemory {
 public:
  SStreamSrcGuarded(std::unique_ptr<SScrambleFilter> filter, std::unique_ptr<SStreamSource> inner);
  ~SStreamSrcGuarded() override;

  bool Open(SOpenMode mode) override;
  bool Close() override;

 private:
  std::unique_ptr<SScrambleFilter> filter_;
  std::unique_ptr<SStreamSource> inner_;
};

// The right source to read a file, whether it is scrambled or not. Not opened yet.
std::unique_ptr<SStreamSource> OpenFileStream(const SFileSpec& spec);
