#include "framework/foundation/stream_src_guarded.h"

#include <string>
#include <utility>

#include "framework/foundation/stream_src_file.h"

SStreamSrcGuarded::SStreamSrcGuarded(std::unique_ptr<SScrambleFilter> filter,
                                     std::unique_ptr<SStreamSource> inner)
    : filter_(std::move(filter)), inner_(std::move(inner)) {}

SStreamSrcGuarded::~SStreamSrcGuarded() {
  if (mode_ == SOpenMode::kWrite) Close();
}

bool SStreamSrcGuarded::Open(SOpenMode mode) {
  if (open_) return SStreamSrcMemory::Open(mode);
  bool usable = inner_->Open(mode);
  if (usable && mode == SOpenMode::kRead) {
    std::string bytes(inner_->GetSize(), '\0');
    usable =
        inner_->Read(bytes.data(), static_cast<int32_t>(bytes.size())) && filter_->Decode(&bytes);
    SetBlock(std::move(bytes));
  }
  SStreamSrcMemory::Open(mode);
  if (!usable) failed_ = true;
  return !failed_;
}

bool SStreamSrcGuarded::Close() {
  if (!SStreamSrcMemory::Close()) return false;
  Rewind();
  int32_t size = GetSize();
  const uint8_t* const written = GetReadBuffer(&size);
  std::string bytes(written, written + size);
  filter_->Encode(&bytes);
  if (!inner_->Write(bytes.data(), static_cast<int32_t>(bytes.size())) || !inner_->Close()) {
    failed_ = true;
  }
  return !failed_;
}

std::unique_ptr<SStreamSource> OpenFileStream(const SFileSpec& spec) {
  std::unique_ptr<SScrambleFilter> filters[] = {std::make_unique<SScrambleFilterFeedback>(),
                                                std::make_unique<SScrambleFilterPlain>(),
                                                std::make_unique<SScrambleFilterStopGo>()};
  auto file = std::make_unique<SStreamSrcFile>(spec);
  char start[SScrambleFilter::kMarkerLength];
  SFile probe;
  probe.Open(SOpenMode::kRead, spec);
  const int32_t count = probe.Read(sizeof start, start);
  for (std::unique_ptr<SScrambleFilter>& filter : filters) {
    if (filter->IsScrambled({start, static_cast<size_t>(count)})) {
      return std::make_unique<SStreamSrcGuarded>(std::move(filter), std::move(file));
    }
  }
  return file;
}
