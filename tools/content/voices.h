#pragma once

#include <string>
#include <vector>

class Builder;

struct SpokenSound {
  std::string speaker;
  std::string file;   // in the folder XWV, without extension
  std::string words;  // see content/sounds/voices.txt
};

// All that is said: the table, and the lines of the dictation.
std::vector<SpokenSound> ReadVoices(Builder& builder);

// Speaks one and writes its sound file. May be called from several threads at once.
void Speak(Builder& builder, const SpokenSound& sound);
