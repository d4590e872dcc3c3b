// One playable sound: what to play, on which channel, and whom to tell when it has ended.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

#include "framework/foundation/string.h"
#include "framework/foundation/weak_ref.h"

class SMsgReceiver;
class SSoundObject;
class SXResFile;

// Every request to play or queue a sound on an existing channel ends in exactly one notification:
// when the sound has been heard, when it is stopped, or at once when it is refused (sound switched
// off, level 0, no device, a damaged file). So an owner may always wait for the end.
//
// The notification is an SPtrMsg with the sound (null when that is gone by then) and the
// parameter. It is posted, never delivered from inside a call, so its receiver may start the next
// sound right away. Both the sound and its receiver may go while it is being played.
//
// Two sounds that name the same file, resource or data count as the same sound.
class SSound : public SWeakTarget {
 public:
  enum Kind : uint32_t { kNone, kFile, kResource, kMemory, kObject };
  static constexpr uint8_t kAnyChannel = 255;  // the first channel that is free

  SSound() = default;
  // `name` is the path of a file, or the name of an 'xwav' resource in `resources`; a resource may
  // instead be given by its id (not 0). Names of 250 characters and more leave the sound empty.
  SSound(const char* name, Kind kind, int16_t id, SXResFile* resources, uint8_t channel);
  explicit SSound(std::shared_ptr<SSoundObject> object);
  SSound(const SSound&) = delete;
  SSound& operator=(const SSound&) = delete;

  // Each of these first clears the sound, its receiver included.
  void Set(const char* name, Kind kind, int16_t id, SXResFile* resources, uint8_t channel);
  void SetObject(std::shared_ptr<SSoundObject> object);
  void SetMemory(std::vector<uint8_t> soundFile);

  void Clear();  // leaves the channel as it is
  void Reset();  // Clear, and channel 0

  void SetNotify(SMsgReceiver* receiver, uint32_t parameter);
  void SetChannel(uint8_t channel) { channel_ = channel; }

  // Reads the file or resource into memory, so that playing no longer touches the disk. On failure
  // the sound stays what it was.
  bool LoadIntoMemory();

  // Starting. All answer whether the sound was accepted. The last channel belongs to the
  // background sound of a screen: only the operations that name it reach it.
  bool Play(bool loop = false);               // replaces what its channel was playing
  bool Queue(bool loop = false);              // after what its channel is playing
  bool PlayAnyChannel(bool loop = false);     // on a free channel, whatever its own one is
  bool PlayExclusive(bool loop = false);      // stops everything else; goes on if it was playing
  bool PlayUnlessPlaying(bool loop = false);  // does nothing, successfully, while it plays
  bool QueueOnLastChannel(bool loop = false);
  bool PlayOnLastChannel(bool loop = false);
  bool PlayExclusiveOnLastChannel(bool loop = false);
  bool PlayOnLastChannelUnlessPlaying(bool loop = false);

  bool IsPlaying() const;
  void FadeOutIfPlaying();  // fades out everything, if this sound is being heard

  // The sound file out of its container; nothing when it isn't there.
  std::optional<std::vector<uint8_t>> LoadResource() const;

  // Reports the end of a sound that never began.
  void NotifyEnd();

  Kind kind() const { return kind_; }
  const SString& name() const { return name_; }
  int16_t id() const { return id_; }
  SXResFile* resources() const { return resources_; }
  const std::shared_ptr<const std::vector<uint8_t>>& memory() const { return memory_; }
  const std::shared_ptr<SSoundObject>& object() const { return object_; }
  SMsgReceiver* receiver() const { return receiver_; }
  uint32_t parameter() const { return parameter_; }
  uint8_t channel() const { return channel_; }

 private:
  Kind kind_ = kNone;
  SString name_;
  int16_t id_ = 0;  // 0: by name
  SWeakRef<SXResFile> resources_;
  std::shared_ptr<const std::vector<uint8_t>> memory_;  // shared with whoever is playing it
  std::shared_ptr<SSoundObject> object_;
  SWeakRef<SMsgReceiver> receiver_;
  uint32_t parameter_ = 0;
  uint8_t channel_ = 0;
};
