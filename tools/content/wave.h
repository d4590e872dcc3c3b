#pragma once

#include <optional>
#include <string>
#include <vector>

// A sound while it is being made: one channel, values from -1 to 1.
using Wave = std::vector<float>;
inline constexpr int kWaveRate = 22050;  // values a second; the only rate that the program plays

inline size_t ToFrames(double seconds) { return static_cast<size_t>(seconds * kWaveRate); }
inline double ToSeconds(size_t frames) { return static_cast<double>(frames) / kWaveRate; }

// Reads a WAVE file of 16 bits, one channel and any rate. Nothing when it is something else.
std::optional<Wave> ReadWaveFile(const std::string& path);

// Brings a sound of any rate to ours.
Wave Resample(const Wave& from, int rate);

// Cuts off silence at both ends, and softens the cuts.
void TrimSilence(Wave& wave);

// The mean level of what is heard, pauses left out; 0 for silence.
double GetLoudness(const Wave& wave);
// Brings a sound to that level, or as near as its peaks allow.
void SetLoudness(Wave& wave, double level);

// The levels of speech and of what may play beside it: 9 dB let every word through.
inline constexpr double kSpeechLoudness = 0.12;
inline constexpr double kBackgroundLoudness = 0.043;

// The bytes of a sound file that the program plays: 4 bits a value, unpacked to 16.
std::string ToSoundFile(const Wave& wave);
