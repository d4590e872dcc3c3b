#include "framework/media/sound/sound.h"

#include "framework/foundation/file.h"
#include "framework/foundation/file_type.h"
#include "framework/media/pools/res_file.h"
#include "framework/media/sound/sound_interface.h"
#include "framework/media/sound/sound_source.h"
#include "framework/platform/events/msg.h"
#include "framework/platform/events/msg_queue.h"

namespace {

constexpr size_t kMaxName = 249;
constexpr uint32_t kSoundType = FourCode("xwav");

int ToChannel(uint8_t channel) { return channel == SSound::kAnyChannel ? -1 : channel; }

}  // namespace

SSound::SSound(const char* name, Kind kind, int16_t id, SXResFile* resources, uint8_t channel) {
  Set(name, kind, id, resources, channel);
}

SSound::SSound(std::shared_ptr<SSoundObject> object) { SetObject(std::move(object)); }

void SSound::Set(const char* name, Kind kind, int16_t id, SXResFile* resources, uint8_t channel) {
  Clear();
  channel_ = channel;
  const bool hasName = name && std::strlen(name) <= kMaxName;
  if (!hasName && id == 0) return;
  if (hasName) name_ = name;
  kind_ = kind;
  if (kind == kResource) {
    id_ = id;
    resources_ = resources;
  }
}

void SSound::SetObject(std::shared_ptr<SSoundObject> object) {
  Clear();
  kind_ = kObject;
  object_ = std::move(object);
}

void SSound::SetMemory(std::vector<uint8_t> soundFile) {
  Clear();
  kind_ = kMemory;
  memory_ = std::make_shared<const std::vector<uint8_t>>(std::move(soundFile));
}

void SSound::Clear() {
  kind_ = kNone;
  name_.Empty();
  id_ = 0;
  resources_ = nullptr;
  memory_.reset();
  object_.reset();
  receiver_ = nullptr;
}

void SSound::Reset() {
  Clear();
  channel_ = 0;
}

void SSound::SetNotify(SMsgReceiver* receiver, uint32_t parameter) {
  receiver_ = receiver;
  parameter_ = parameter;
}

bool SSound::LoadIntoMemory() {
  std::vector<uint8_t> bytes;
  if (kind_ == kMemory) return true;
  if (kind_ == kFile) {
    SFile file;
    if (!file.Open(SOpenMode::kRead, SFileSpec(name_))) return false;
    bytes.resize(file.GetSize());
    const auto size = static_cast<int32_t>(bytes.size());
    if (file.Read(size, bytes.data()) != size) return false;
  } else if (auto loaded = LoadResource()) {
    bytes = std::move(*loaded);
  } else {
    return false;
  }
  kind_ = kMemory;
  memory_ = std::make_shared<const std::vector<uint8_t>>(std::move(bytes));
  return true;
}

std::optional<std::vector<uint8_t>> SSound::LoadResource() const {
  if (kind_ != kResource || !resources_) return std::nullopt;
  return id_ != 0 ? resources_->LoadResource(kSoundType, id_)
                  : resources_->LoadNamedResource(kSoundType, name_);
}

void SSound::NotifyEnd() {
  object_.reset();
  if (receiver_) PostMsg(std::make_unique<SPtrMsg>(receiver_, this, parameter_));
}

bool SSound::Play(bool loop) {
  return channel_ == kAnyChannel ? SoundPlay(*this, loop)
                                 : SoundPlayOnChannel(channel_, *this, loop);
}
bool SSound::Queue(bool loop) {
  return channel_ == kAnyChannel ? SoundPlay(*this, loop)
                                 : SoundQueueOnChannel(channel_, *this, loop);
}
bool SSound::PlayAnyChannel(bool loop) { return SoundPlay(*this, loop); }

bool SSound::PlayExclusive(bool loop) {
  return SoundPlayExclusiveOnChannel(ToChannel(channel_), *this, loop);
}
bool SSound::PlayUnlessPlaying(bool loop) {
  return SoundPlayOnChannelUnlessPlaying(ToChannel(channel_), *this, loop);
}
bool SSound::QueueOnLastChannel(bool loop) { return SoundQueueOnLastChannel(*this, loop); }
bool SSound::PlayOnLastChannel(bool loop) { return SoundPlayOnLastChannel(*this, loop); }
bool SSound::PlayExclusiveOnLastChannel(bool loop) {
  return SoundPlayExclusiveOnLastChannel(*this, loop);
}
bool SSound::PlayOnLastChannelUnlessPlaying(bool loop) {
  return SoundPlayOnLastChannelUnlessPlaying(*this, loop);
}

bool SSound::IsPlaying() const { return SoundIsPlaying(*this); }

void SSound::FadeOutIfPlaying() {
  if (IsPlaying()) SoundFadeOutAll();
}
