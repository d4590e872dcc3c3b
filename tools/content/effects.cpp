#include "tools/content/effects.h"

#include "tools/content/synth.h"

// Everything that rings belongs to the theme's scale, so that effects and music go together.
namespace {

constexpr double kC5 = 523.25, kD5 = 587.33, kF5 = 698.46, kG5 = 783.99, kA5 = 880, kC6 = 1046.5;

void Play(Wave& mix, const char* instrument, double start, double pitch, double level = 1,
          double length = 0.1) {
  PlayNote(mix, *FindInstrument(instrument), {start, length, pitch, level});
}

// A key that goes down.
void ButtonDown(Wave& mix) {
  Play(mix, "click", 0, 0, 0.6, 0.03);
  Play(mix, "wood", 0.002, 260, 1, 0.04);
}

// A switch that goes over.
void ButtonToggle(Wave& mix) {
  Play(mix, "wood", 0, 420, 1, 0.04);
  Play(mix, "wood", 0.065, 630, 0.8, 0.05);
}

void PanelSlides(Wave& mix) { PlayRush(mix, 0, 0.3, 500, 1700, 1); }

void PanelSlidesLong(Wave& mix) {
  PlayRush(mix, 0, 0.5, 400, 1700, 1);
  Play(mix, "pluck", 0.42, kC6, 0.2);
}

// The hand of the clock moves to the next word.
void ClockTicks(Wave& mix) {
  Play(mix, "wood", 0, 820, 1, 0.05);
  Play(mix, "wood", 0.16, 610, 0.8, 0.05);
}

// All nine words are typed: the clock is wound up and rings.
void ClockIsWound(Wave& mix) {
  double at = 0;
  for (int tooth = 0; tooth < 11; ++tooth) {
    Play(mix, "wood", at, 480 + 45 * tooth, 0.6, 0.04);
    at += 0.075 - 0.004 * tooth;
  }
  for (const double pitch : {kF5, kA5, kC6, 2 * kF5}) {
    at += 0.11;
    Play(mix, "bell", at, pitch, 0.4, 0.6);
  }
  AddRoom(mix, 0.3);
}

// In the activities: a word or line without a mistake, one with, and the end.
void StepDone(Wave& mix) {
  Play(mix, "pluck", 0, kC6, 0.5, 0.1);
  Play(mix, "pluck", 0.08, 2 * kF5, 0.5, 0.3);
}

void StepSlipped(Wave& mix) { Play(mix, "pluck", 0, kF5, 0.6, 0.2); }

void RoundOver(Wave& mix) {
  double at = 0;
  for (const double pitch : {kC5, kF5, kA5, kC6, kA5, 2 * kF5}) {
    Play(mix, "bell", at, pitch, 0.4, 0.5);
    at += pitch == kC6 ? 0.2 : 0.1;
  }
  AddRoom(mix, 0.3);
}

// The monitor on the mission board lights up.
void MonitorOn(Wave& mix) {
  const double rising[] = {180, 350, 700};
  PlayHum(mix, 0, 0.5, rising, 0.2);
  Play(mix, "bell", 0.3, kC5, 0.35, 0.5);
  Play(mix, "bell", 0.42, kG5, 0.3, 0.6);
  AddRoom(mix, 0.4);
}

void BlinkingLights(Wave& mix) {
  double at = 0;
  for (const double pitch : {kC6, kG5, kA5, kD5, kF5, kA5, kC6}) {
    Play(mix, "pluck", at, pitch, 0.5);
    at += pitch == kD5 ? 0.3 : 0.15;
  }
  AddRoom(mix, 0.4);
}

// Gears turn a little further.
void Machinery(Wave& mix) {
  for (int tooth = 0; tooth < 10; ++tooth) {
    Play(mix, "wood", 0.13 * tooth, tooth % 2 ? 290 : 370, 0.7, 0.05);
  }
  const double turning[] = {70, 92, 92, 70};
  PlayHum(mix, 0, 1.4, turning, 0.12);
  Play(mix, "thump", 1.32, 0, 0.6);
}

// The car hovers past.
void CarPasses(Wave& mix) {
  const double passing[] = {98, 124, 131, 110, 82};
  PlayHum(mix, 0, 2.4, passing, 0.4);
  PlayRush(mix, 0.3, 1.9, 900, 380, 0.5);
}

// For the dialog in which the loudness is chosen.
void Sample(Wave& mix) {
  double at = 0;
  for (const double pitch : {kF5, kA5, kC6}) {
    at += 0.14;
    Play(mix, "bell", at, pitch, 0.5, 0.5);
  }
  AddRoom(mix, 0.3);
}

constexpr Effect kEffects[] = {
    {"BTNDOWN", 0.10, ButtonDown},
    {"BUTTONTOGGLE", 0.10, ButtonToggle},
    {"MISSIONS", 0.06, PanelSlides},
    {"MISSIONL", 0.06, PanelSlidesLong},
    {"CLOCKTCK", 0.08, ClockTicks},
    {"CLOCKWND", 0.10, ClockIsWound},
    {"STEPDONE", 0.07, StepDone},
    {"STEPSLIP", 0.06, StepSlipped},
    {"ROUNDEND", 0.10, RoundOver},
    {"TV_MONITOR", kBackgroundLoudness, MonitorOn},
    {"BLINKING_LIGHTS", kBackgroundLoudness, BlinkingLights},
    {"MECHANICAL_SOUND", kBackgroundLoudness, Machinery},
    {"CAR_MOVEMENT", kBackgroundLoudness, CarPasses},
    {"SNDLEVEL", 0.12, Sample},
};

}  // namespace

std::span<const Effect> GetEffects() { return kEffects; }
