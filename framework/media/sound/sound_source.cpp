#include "framework/media/sound/sound_source.h"

#include <algorithm>
#include <cstring>

#include "framework/foundation/file.h"
#include "framework/media/pools/res_file.h"
#include "framework/media/sound/ima_adpcm.h"
#include "framework/media/sound/sound.h"
#include "framework/media/sound/sound_engine.h"
#include "framework/media/sound/sound_mixing.h"

namespace {

constexpr size_t kKeptBlocks = 3;
constexpr uint32_t kLargestData = 0x08000000;  // so that unpacked sizes fit 32 bits

// Finds the samples in the first bytes of a sound file that is `size` bytes long.
std::optional<SoundFileData> FindSamples(std::span<const uint8_t> start, size_t size) {
  if (CheckSoundFileHeader(start) != SoundFileError::kNone) return std::nullopt;
  auto data = ParseSoundFile(start);
  if (!data || data->offset >= size) return std::nullopt;
  data->size = static_cast<uint32_t>(std::min<size_t>(data->size, size - data->offset));
  return data;
}

class SSoundFileSource final : public SSoundSource {
 public:
  explicit SSoundFileSource(const SString& path) : path_(path) {}

  bool IsSameSound(const SSound& sound) const override {
    return sound.kind() == SSound::kFile && path_ == sound.name();
  }

 protected:
  std::optional<SoundFileData> OpenData() override {
    if (!file_.Open(SOpenMode::kRead, SFileSpec(path_))) return std::nullopt;
    uint8_t start[256];  // all headers have to lie in here
    const int32_t count = file_.Read(sizeof start, start);
    const auto data =
        FindSamples({start, static_cast<size_t>(std::max(count, 0))}, file_.GetSize());
    if (data) dataOffset_ = data->offset;
    return data;
  }
  void CloseData() override { file_.Close(); }
  size_t ReadData(uint32_t offset, uint8_t* to, size_t size) override {
    if (!file_.Seek(SFile::Origin::kStart, static_cast<int32_t>(dataOffset_ + offset))) return 0;
    return std::max(file_.Read(static_cast<int32_t>(size), to), 0);
  }

 private:
  const SString path_;
  SFile file_;
  uint32_t dataOffset_ = 0;
};

class SSoundMemSource : public SSoundSource {
 public:
  using Bytes = std::shared_ptr<const std::vector<uint8_t>>;
  explicit SSoundMemSource(Bytes bytes) : bytes_(std::move(bytes)) {}

  bool IsSameSound(const SSound& sound) const override {
    return sound.kind() == SSound::kMemory && sound.memory() == bytes_;
  }

 protected:
  std::optional<SoundFileData> OpenData() override {
    if (!bytes_) return std::nullopt;
    const auto data = FindSamples(*bytes_, bytes_->size());
    if (data) dataOffset_ = data->offset;
    return data;
  }
  size_t ReadData(uint32_t offset, uint8_t* to, size_t size) override {
    std::memcpy(to, bytes_->data() + dataOffset_ + offset, size);
    return size;
  }

 private:
  const Bytes bytes_;  // the sound may go while it is being played
  uint32_t dataOffset_ = 0;
};

// The data is loaded once and kept: by the time a paused sound goes on, its container may be
// closed.
class SSoundResSource final : public SSoundMemSource {
 public:
  explicit SSoundResSource(const SSound& sound)
      : SSoundMemSource(Load(sound)),
        id_(sound.id()),
        name_(sound.name()),
        resources_(sound.resources()) {}

  bool IsSameSound(const SSound& sound) const override {
    return sound.kind() == SSound::kResource && IsFrom(sound.resources()) &&
           (id_ != 0 ? sound.id() == id_ : name_ == sound.name());
  }
  bool IsFrom(const SXResFile* resources) const override {
    return resources && resources == resources_;
  }

 private:
  static Bytes Load(const SSound& sound) {
    auto bytes = sound.LoadResource();
    return bytes ? std::make_shared<const std::vector<uint8_t>>(std::move(*bytes)) : nullptr;
  }

  const int16_t id_;
  const SString name_;
  const SWeakRef<const SXResFile> resources_;
};

class SSoundObjSource final : public SSoundSource {
 public:
  explicit SSoundObjSource(std::shared_ptr<SSoundObject> object) : object_(std::move(object)) {}

  bool IsSameSound(const SSound& sound) const override {
    return sound.kind() == SSound::kObject && sound.object() == object_;
  }

 protected:
  std::optional<SoundFileData> OpenData() override {
    if (!object_ || !object_->Open()) return std::nullopt;
    SoundFileData data;
    data.format = object_->GetFormat();
    data.unitSize = sound::BytesPerFrame(data.format);
    const int32_t length = object_->GetLength();
    data.size = length < 0 ? kUnknownSize : length;
    return data;
  }
  void CloseData() override { object_->Close(); }
  size_t ReadData(uint32_t offset, uint8_t* to, size_t size) override {
    return std::min(object_->Read(offset, to, size), size);
  }

 private:
  const std::shared_ptr<SSoundObject> object_;
};

}  // namespace

std::unique_ptr<SSoundSource> SSoundSource::Create(const SSound& sound, SoundFormat output) {
  std::unique_ptr<SSoundSource> source;
  switch (sound.kind()) {
    case SSound::kNone:
      return nullptr;
    case SSound::kFile:
      source = std::make_unique<SSoundFileSource>(sound.name());
      break;
    case SSound::kResource:
      source = std::make_unique<SSoundResSource>(sound);
      break;
    case SSound::kMemory:
      source = std::make_unique<SSoundMemSource>(sound.memory());
      break;
    case SSound::kObject:
      source = std::make_unique<SSoundObjSource>(sound.object());
      break;
  }
  source->output_ = output;
  return source;
}

bool SSoundSource::Open() {
  if (open_) return true;
  const auto data = OpenData();
  if (!data || !SoundSelectConverter(output_, data->format)) {
    CloseData();
    return false;
  }
  data_ = *data;
  if (data_.size != kUnknownSize) data_.size = std::min(data_.size, kLargestData);
  // Eight frames are whole frames in every format.
  unitsPerBlock_ = std::max(SoundGetFileBufferSize() / data_.unitSize & ~7u, 8u);
  open_ = true;
  return true;
}

void SSoundSource::Close() {
  if (open_) CloseData();
  open_ = false;
  blocks_.clear();
}

uint32_t SSoundSource::ToOutputBytes(uint64_t units) const {
  const uint64_t bytes = units * data_.unitFrames * sound::BytesPerFrame(data_.format);
  return SoundConvertByteCount(static_cast<uint32_t>(bytes), data_.format, output_);
}

std::optional<uint32_t> SSoundSource::GetLength() const {
  if (data_.size == kUnknownSize) return std::nullopt;
  return ToOutputBytes(data_.size / data_.unitSize);
}

size_t SSoundSource::Read(uint32_t offset, uint8_t* to, size_t size) {
  const uint32_t blockSize = ToOutputBytes(unitsPerBlock_);
  size_t done = 0;
  while (done < size) {
    const size_t position = offset + done;
    const Block& block = GetBlock(static_cast<uint32_t>(position / blockSize));
    const size_t inBlock = position % blockSize;
    if (inBlock >= block.samples.size()) break;
    const size_t count = std::min(size - done, block.samples.size() - inBlock);
    std::memcpy(to + done, &block.samples[inBlock], count);
    done += count;
  }
  return done;
}

const SSoundSource::Block& SSoundSource::GetBlock(uint32_t index) {
  const auto found = std::find_if(blocks_.begin(), blocks_.end(),
                                  [index](const Block& block) { return block.index == index; });
  if (found != blocks_.end()) {
    std::rotate(found, found + 1, blocks_.end());
  } else {
    if (blocks_.size() == kKeptBlocks) blocks_.pop_front();
    blocks_.push_back({index, ReadBlock(index)});
  }
  return blocks_.back();
}

std::vector<uint8_t> SSoundSource::ReadBlock(uint32_t index) {
  const uint64_t offset = uint64_t{index} * unitsPerBlock_ * data_.unitSize;
  if (!open_ || offset >= data_.size) return {};
  std::vector<uint8_t> raw(
      std::min<uint64_t>(unitsPerBlock_ * data_.unitSize, data_.size - offset));
  const size_t units =
      ReadData(static_cast<uint32_t>(offset), raw.data(), raw.size()) / data_.unitSize;
  if (units == 0) return {};

  const void* samples = raw.data();
  std::vector<int16_t> decoded;
  if (data_.encoding != SoundFileData::Encoding::kPcm) {
    const int channels = sound::IsStereo(data_.format) ? 2 : 1;
    decoded.resize(units * data_.unitFrames * channels);
    if (data_.encoding == SoundFileData::Encoding::kImaAiff) {
      DecodeImaPackets(raw.data(), units, channels, decoded.data());
    } else {
      DecodeImaBlocks(raw.data(), units, data_.unitSize, channels, decoded.data());
    }
    samples = decoded.data();
  }
  std::vector<uint8_t> result(ToOutputBytes(units));
  SoundSelectConverter(output_, data_.format)(result.data(), samples,
                                              result.size() / sound::BytesPerFrame(output_));
  return result;
}
