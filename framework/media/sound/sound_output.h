// The lowest layer of the sound engine: the device, the blocks that are mixed ahead for it, and the
// engine's clock. The program itself uses sound_interface.h.
//
// Some two seconds are mixed ahead, so sound goes on while the program is busy. When something
// changes, the blocks that wait are mixed again where they are; a new sound is therefore heard
// after SoundGetLatency bytes. The device is open only while something is queued.
#pragma once

#include "framework/media/sound/sound_interface.h"
#include "framework/media/sound/sound_manager.h"
#include "framework/media/sound/sound_settings.h"

// False without a device.
bool SoundInitEngine(const SSoundSettings* override);
void SoundShutdownEngine();

// The manager that is heard; null while the engine doesn't run.
SSoundManager* SoundGetManager();

SoundTime SoundGetTime();

// What was mixed from this time on is no longer right.
void SoundMarkBuffersFrom(SoundTime start);
// Brings the output up to date after a change: opens it, closes it, or mixes marked blocks again.
void SoundKick();

// The level in percent; 65535 while the engine doesn't run.
void SoundSetDeviceVolume(int percent);
uint16_t SoundGetDeviceVolume();

// Moving the sounds of a screen container out of the way and back.
void SoundSuspendManager(SoundSlot& slot);
void SoundResumeManager(SoundSlot& slot);
