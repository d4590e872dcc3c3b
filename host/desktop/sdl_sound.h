#pragma once

#include <SDL.h>

#include <future>

#include "host/desktop/sound_device.h"

namespace host {

// The loudspeaker. It stays open for a while when nothing plays, so that the next sound starts at
// once, and is given back when that lasts: an open device costs processor time.
//
// When the sound server goes away, what is queued goes on unheard at its own pace, so that nobody
// waits for its end in vain; it is heard again as soon as the server is back. The same holds while
// a server hangs.
class SdlSound : public SoundDevice {
 public:
  ~SdlSound() override;
  bool IsThere() const override;

  // To be called now and then.
  void Tend(int64_t now);

 protected:
  bool Start(int32_t rate, int32_t bits) override;
  void Stop() override;

 private:
  static void Fill(void* device, Uint8* to, int size);
  bool Take();
  bool Reconnect(int64_t now);
  void PlayUnheard(int64_t now);
  void GiveBack();
  bool IsGivingBack() const;

  SDL_AudioDeviceID device_ = 0;
  std::future<void> givenBack_;  // waits for the server
  int32_t openRate_ = 0;
  int32_t openBits_ = 0;
  int64_t idleSince_ = 0;
  int64_t unheardUntil_ = 0;
  int64_t nextReconnect_ = 0;
};

}  // namespace host
