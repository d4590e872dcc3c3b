// The sound engine as its own layers see it. The program itself uses sound_interface.h.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

#include "framework/foundation/weak_ref.h"
#include "framework/media/sound/sound_file.h"
#include "framework/media/sound/sound_output.h"
#include "framework/media/sound/sound_settings.h"

class SMsgReceiver;

// Owns all that the engine remembers; the free functions of this folder keep nothing themselves.
// There is one, as there is one device. All but the output outlasts a `Stop`.
class SSoundEngine {
 public:
  static SSoundEngine& Get();

  // What the program wants in place of the defaults; null: nothing. What the preferences say comes
  // before both. They are read anew when the settings are next asked for.
  void SetOverride(const SSoundSettings* override);
  const SSoundSettings& GetSettings();

  bool Start(const SSoundSettings* override);  // false without a device
  void Stop();
  SSoundOutput* GetOutput() { return output_.get(); }  // null while it doesn't run

  // The program's sound setting.
  void SetWanted(bool wanted) { wanted_ = wanted; }
  bool IsOn() const { return output_ && wanted_; }

  // Who hears of changes, and when: see sound_interface.h.
  void AddListener(SMsgReceiver* receiver);
  void RemoveListener(SMsgReceiver* receiver);
  void NotifyAvailability() const;
  void NotifyOnState() const;
  void BeginUpdate();
  void EndUpdate();

  // What was wrong with the sound file that was checked last.
  void SetHeaderError(SoundFileError error) { headerError_ = error; }
  SoundFileError GetHeaderError() const { return headerError_; }

 private:
  SSoundEngine() = default;

  bool IsAvailable() const { return IsOn() && output_->GetVolume() != 0; }
  void TellListeners(uint32_t code, uint32_t parameter) const;

  SSoundSettings override_;
  std::optional<SSoundSettings> settings_;
  std::unique_ptr<SSoundOutput> output_;
  bool wanted_ = true;
  std::vector<SWeakRef<SMsgReceiver>> listeners_;
  int updateDepth_ = 0;
  bool wasAvailable_ = false;  // when the update began
  SoundFileError headerError_ = SoundFileError::kNone;
};

// --- The settings of the engine. All sizes are in bytes.

void SoundSetSettings(const SSoundSettings* override);
void SoundResetSettings();

int SoundGetChannelCount();
uint32_t SoundGetFileBufferSize();
uint32_t SoundGetBufferCount();
uint32_t SoundGetBufferSize();
uint32_t SoundGetLatency();
SoundFormat SoundGetWantedFormat();

// --- The output of the engine, as SSoundOutput describes it. While the engine doesn't run nothing
// happens, the time is 0 and the level 65535.

bool SoundInitEngine(const SSoundSettings* override);
void SoundShutdownEngine();

SoundTime SoundGetTime();
void SoundMarkBuffersFrom(SoundTime start);
void SoundKick();

void SoundSetDeviceVolume(int percent);
uint16_t SoundGetDeviceVolume();

void SoundSuspendManager(SoundSlot& slot);
void SoundResumeManager(SoundSlot& slot);
