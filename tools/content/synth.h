#pragma once

#include <span>

#include "tools/content/wave.h"

// One of the pure tones that a note is made of.
struct Partial {
  double ratio;  // of its pitch to that of the note
  double level;
  double fade = 1e9;  // seconds until about a third is left
};

struct Instrument {
  const char* name;
  double attack;      // seconds
  double release;     // seconds after the end of the note until about a third is left
  double fixedPitch;  // in Hertz, for drums; 0 for all others
  std::vector<Partial> partials;
};

// Null for an unknown name.
const Instrument* FindInstrument(std::string_view name);

struct Note {
  double start;   // seconds
  double length;  // seconds
  double pitch;   // Hertz
  double level;
};

// Adds a note to `mix`, which grows as needed.
void PlayNote(Wave& mix, const Instrument& instrument, const Note& note);

// Adds a rush of air whose pitch moves from one frequency to another. It swells up to the middle.
void PlayRush(Wave& mix, double start, double length, double from, double to, double level);

// Adds a hum whose pitch moves along the given points, evenly spaced in time.
void PlayHum(Wave& mix, double start, double length, std::span<const double> pitches, double level);

// Adds the echo of a small hall.
void AddRoom(Wave& wave, double level);
