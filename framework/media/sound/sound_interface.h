// The sound engine as the rest of the program sees it.
//
// Several channels play at once, each a queue of sounds and silent pauses. The last channel is
// reserved for the background sound of a screen. Requests are refused and reported as SSound
// describes; only a channel that doesn't exist is refused without a report.
#pragma once

#include <cstdint>
#include <memory>

class SMsgReceiver;
class SSound;
class SSoundManager;
class SXResFile;
struct SSoundSettings;

// --- Engine ---

// Starts the engine unless it runs already. Without a device it doesn't, and sound stays off.
bool SoundStartup(const SSoundSettings* override = nullptr);
void SoundShutdown();

// The program's sound setting. Switching it off ends everything that plays.
void SoundSetOn(bool on);
bool SoundIsOn();  // started and switched on

// The level in percent.
void SoundSetVolume(int percent);
void SoundChangeVolume(int delta);
uint16_t SoundGetVolume();

// Fades everything out within 200 ms, stops it, and restores the level.
void SoundFadeOutAll();

// Listeners hear 'sasc' when sound becomes available or stops being so (parameter 1 or 0), and
// 'sooc' with the program's sound setting after every change of setting or level.
void SoundAddListener(SMsgReceiver* receiver);
void SoundRemoveListener(SMsgReceiver* receiver);
void SoundNotifyAvailability();
void SoundNotifyOnState();
// Between these two, changes are collected and reported once. They may be nested.
void SoundBeginUpdate();
void SoundEndUpdate();

// Long work that keeps the event loop from running calls this now and then; it costs nothing when
// called too often.
void SoundService();
// Starts sounds again that were set aside. Called by whoever reads a screen's time.
bool SoundUpdateClock();
uint32_t SoundGetRingBytes();

// --- Playing ---

bool SoundPlay(SSound& sound, bool loop = false);  // on the first free channel
bool SoundQueueOnChannel(int channel, SSound& sound, bool loop = false);
bool SoundPlayOnChannel(int channel, SSound& sound, bool loop = false);
// Channel -1 means channel 0 to the first of these, and any free channel to the second.
bool SoundPlayExclusiveOnChannel(int channel, SSound& sound, bool loop = false);
bool SoundPlayOnChannelUnlessPlaying(int channel, SSound& sound, bool loop = false);

// Play or queue on any channel, the last one included.
bool SoundQueueOnChannelAny(int channel, SSound& sound, bool loop = false);
bool SoundPlayOnChannelAny(int channel, SSound& sound, bool loop = false);
bool SoundPlayExclusiveAny(int channel, SSound& sound, bool loop = false);
bool SoundPlayUnlessPlayingAny(int channel, SSound& sound, bool loop = false);

bool SoundQueueOnLastChannel(SSound& sound, bool loop = false);
bool SoundPlayOnLastChannel(SSound& sound, bool loop = false);
bool SoundPlayExclusiveOnLastChannel(SSound& sound, bool loop = false);
bool SoundPlayOnLastChannelUnlessPlaying(SSound& sound, bool loop = false);

// False for the last channel, and the sound is then reported as refused.
bool SoundCheckNotLastChannel(int channel, SSound& sound);

// Silence in a channel's queue. Its end is reported with a null pointer. Refused while sound is
// off, and then not reported.
bool SoundQueuePause(int channel, uint32_t milliseconds, bool loop = false,
                     SMsgReceiver* receiver = nullptr, uint32_t parameter = 0);
bool SoundPlayPauseOnChannel(int channel, uint32_t milliseconds, bool loop = false,
                             SMsgReceiver* receiver = nullptr, uint32_t parameter = 0);

// --- Stopping. `notify`: the stopped sounds report their end. ---

bool SoundStopAll();
bool SoundStopAllNotify(bool notify);
bool SoundStopSound(const SSound& sound, bool notify = true);
// Every sound out of this container. Call it before the container closes.
bool SoundStopObject(const SXResFile* resources, bool notify = true);
bool SoundKeepOnly(const SSound& sound, bool notify = true);
bool SoundStopChannel(int channel, bool notify = true);
bool SoundStopSoundOnChannel(int channel, const SSound& sound, bool notify = true);

// --- Pausing ---

bool SoundPauseAll();
bool SoundResumeAll();
bool SoundTogglePauseAll();
bool SoundPauseChannel(int channel);
bool SoundResumeChannel(int channel);
bool SoundTogglePauseChannel(int channel);

// --- Questions. "Playing" means at the head of a queue, "queued" anywhere in it. ---

bool SoundIsSilent();  // nothing is queued anywhere
bool SoundAllPaused();
bool SoundAnyPlaying();
bool SoundIsChannelFree(int channel);
bool SoundIsChannelPaused(int channel);
bool SoundIsChannelPlaying(int channel);
int SoundFindChannelQueuing(const SSound& sound);  // -1: none
int SoundFindChannelPlaying(const SSound& sound);
bool SoundIsQueued(const SSound& sound);
bool SoundIsPlaying(const SSound& sound);
bool SoundIsQueuedOnChannel(int channel, const SSound& sound);
bool SoundIsAtHeadOfChannel(int channel, const SSound& sound);
int SoundLastChannel();

// --- Screen containers set their sounds aside while another one is in front ---

struct SoundManagerDeleter {
  void operator()(SSoundManager* manager) const;
};
// Empty: nothing is set aside. Sounds that are still in a slot when it dies report nothing.
using SoundSlot = std::unique_ptr<SSoundManager, SoundManagerDeleter>;

void SoundContainerSuspend(SoundSlot& slot);
void SoundContainerResume(SoundSlot& slot);  // they go on where they stood
void SoundContainerRelease(SoundSlot& slot);
