#pragma once

#include <SDL.h>

#include "host/desktop/sound_device.h"

namespace host {

// The loudspeaker. It stays open for a while when nothing plays, so that the next sound starts at
// once, and is given back when that lasts: an open device costs processor time.
class SdlSound : public SoundDevice {
 public:
  ~SdlSound() override;
  bool IsThere() const override;

  // To be called now and then.
  void RestWhenIdle(int64_t now);

 protected:
  bool Start(int32_t rate, int32_t bits) override;
  void Stop() override;

 private:
  static void Fill(void* device, Uint8* to, int size);
  void GiveBack();

  SDL_AudioDeviceID device_ = 0;
  int32_t openRate_ = 0;
  int32_t openBits_ = 0;
  int64_t idleSince_ = -1;  // -1 while it plays
};

}  // namespace host
