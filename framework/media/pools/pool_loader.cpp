#include "framework/media/pools/pool_loader.h"

#include "framework/foundation/file_spec.h"
#include "framework/media/pools/media_host.h"
#include "framework/media/sound/sound_interface.h"
#include "framework/media/texts.h"
#include "host/base/files.h"

namespace {

constexpr int kRecordsAtOnce = 40;
constexpr size_t kMaxPending = 31;

template <typename T>
T* Find(const SPoolFile::Objects<T>& objects, const SString& name) {
  const auto found = objects.find(name);
  return found == objects.end() ? nullptr : found->second.get();
}

// The pool's own sub-folder comes first.
SString FindSoundFile(const SString& poolFile, const SString& name) {
  const SString own = MediaPath("XWV", poolFile + host::kSeparator + name, ".XWV");
  return SFileSpec(own).Exists() ? own : MediaPath("XWV", name, ".XWV");
}

}  // namespace

SPoolLoader::SPoolLoader(SPoolFile& pool, SDataStream& stream)
    : SDatParser(stream, pool.GetFileName(), pool.Header().framesPerSecond, pool.Header().binary),
      pool_(pool) {}

bool SPoolLoader::Load() {
  // Sound goes on while a large pool loads.
  for (int count = 0; ReadRecord(); ++count) {
    if (count % kRecordsAtOnce == 0) SoundService();
  }
  if (!GetError().IsEmpty()) return false;
  for (SOrbDib* picture : preload_) {
    SoundService();
    picture->Load(false);
  }
  return true;
}

void SPoolLoader::Report(const SString& problem) { TellUser(problem); }

void SPoolLoader::Dib(const SDatDib& record) {
  auto& picture = pool_.dibs_[record.name];
  if (picture) return;  // the first definition wins
  SString source = record.source;
  const int id = TakeResourceId(source);
  picture = std::make_unique<SOrbDib>(&pool_);
  picture->SetSource(source, id, record.transparentIndex,
                     pool_.GetResources(record.resourceFile == 2 ? 1 : 0));
  if (record.preload) preload_.push_back(picture.get());
}

void SPoolLoader::Sound(const SDatSound& record) {
  SString source = record.source;
  const int16_t id = static_cast<int16_t>(TakeResourceId(source));
  const uint8_t channel = static_cast<uint8_t>(record.channel);  // -1 becomes "any"
  auto& sound = pool_.sounds_[record.name];
  if (record.isResource) {
    sound = std::make_unique<SSound>(id ? nullptr : source.c_str(), SSound::kResource, id,
                                     pool_.GetResources(0), channel);
  } else {
    sound = std::make_unique<SSound>(FindSoundFile(pool_.GetFileName(), source), SSound::kFile, 0,
                                     nullptr, channel);
  }
}

void SPoolLoader::Animation(const SDatAnimation& record) {
  animation_ = std::make_unique<SAnimation>();
  animation_->SetLoopMode(record.loopMode);
  animationName_ = record.name;
  markLastUses_ = record.markLastUses;
}

void SPoolLoader::BeginLabel(const SString& label, int frame) {
  animation_->SetBeginLabel(label, frame < 0 ? animation_->FrameCount() : frame);
}

void SPoolLoader::EndLabel(const SString& label, int frame) {
  animation_->SetEndLabel(label, frame < 0 ? animation_->FrameCount() : frame);
}

void SPoolLoader::Frame(const SDatFrame& record) {
  SAnimationFrame frame;
  frame.picture = Find(pool_.dibs_, record.picture);
  frame.duration = record.duration;
  frame.x = record.x;
  frame.y = record.y;
  frame.next = record.nextLabel.IsEmpty() ? record.next : FindNextFrame(record.nextLabel);
  frame.sound = Find(pool_.sounds_, record.sound);
  frame.continuousSound = record.continuousSound;
  frame.unloadAfter = record.unloadAfter;
  frame.drawLevel = record.drawLevel;
  animation_->AddFrame(frame);
}

int SPoolLoader::FindNextFrame(const SString& label) {
  const int frame = animation_->FindBeginLabel(label);
  if (frame >= 0 || label == "-") return frame;
  if (pending_.size() < kMaxPending) {
    pending_.push_back({label, animation_->FrameCount()});
  } else {
    Report(SString().FormatArgs(text::kTooManyForwardReferences, animationName_));
  }
  return -1;
}

void SPoolLoader::EndAnimation() {
  if (markLastUses_) animation_->MarkLastUses();
  for (const ForwardReference& reference : pending_) {
    const int frame = animation_->FindBeginLabel(reference.label);
    if (frame >= 0) {
      animation_->SetNextFrame(reference.frame, frame);
    } else {
      Report(SString().FormatArgs(text::kInvalidReference, reference.label, animationName_));
    }
  }
  pending_.clear();
  pool_.animations_[animationName_] = std::move(animation_);
}
