#include "tools/content/voices.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdlib>
#include <mutex>
#include <numbers>
#include <optional>
#include <sstream>

#include "host/base/files.h"
#include "tools/content/builder.h"
#include "tools/content/texts.h"
#include "tools/content/wave.h"

namespace {

constexpr char kTable[] = "sounds/voices.txt";

struct Speaker {
  const char* name;
  const char* voice;
  const char* pace;      // how long everything takes; 1 is an adult's pace
  const char* liveness;  // how far the pitch moves, in Hertz; not every voice can change it
  double brightness;     // lifts what makes consonants clear
};
// The speakers. Of the synthesizer's voices rms is understood best by far, so it says all that a
// child has to act on.
constexpr Speaker kSpeakers[] = {
    {"guide", "rms", "1.06", "20", 0.3},
    {"teacher", "rms", "1.1", "20", 0.3},
};

const Speaker* FindSpeaker(const std::string& name) {
  const auto found = std::find_if(std::begin(kSpeakers), std::end(kSpeakers),
                                  [&](const Speaker& speaker) { return speaker.name == name; });
  return found == std::end(kSpeakers) ? nullptr : found;
}

struct Speech {
  Wave wave;
  std::vector<double> soundEnds;  // in seconds, of each sound of the language; pauses left out
};

// The synthesizer lists the sounds that it makes as "hh:0.606 ae:0.791", with pauses as "pau".
std::vector<double> ReadSoundEnds(const std::string& list) {
  std::vector<double> ends;
  std::istringstream words(list);
  for (std::string word; words >> word;) {
    const size_t colon = word.find(':');
    if (colon != std::string::npos && !word.starts_with("pau:")) {
      ends.push_back(std::atof(word.c_str() + colon + 1));
    }
  }
  return ends;
}

// What was spoken once is kept in the work folder, under its words.
std::optional<Speech> Synthesize(Builder& builder, const Speaker& speaker,
                                 const std::string& words) {
  std::vector<std::string> command = {"flite",
                                      "-voice",
                                      speaker.voice,
                                      "--setf",
                                      std::string("duration_stretch=") + speaker.pace,
                                      "--setf",
                                      std::string("int_f0_target_stddev=") + speaker.liveness,
                                      "-psdur",
                                      "-t",
                                      words};
  std::string all;
  for (const std::string& word : command) all += word + '\n';
  const std::string path = builder.Work("speech/" + HashOf(all));
  host::CreateFolders(builder.Work("speech"));
  // Several sounds may be cut from one sentence: nobody must read it while another one writes it.
  static std::array<std::mutex, 64> locks;
  const std::lock_guard lock(locks[std::hash<std::string>()(path) % locks.size()]);
  auto list = host::LoadFile(path + ".txt");
  if (!list) {
    command.insert(command.end(), {"-o", path + ".wav"});
    const ProgramResult result = RunProgram(command);
    if (!result.succeeded) {
      builder.Complain("flite", result.output);
      return {};
    }
    list = result.output;
    host::SaveFile(path + ".txt", *list);
  }
  auto wave = ReadWaveFile(path + ".wav");
  if (!wave) return {};
  return Speech{std::move(*wave), ReadSoundEnds(*list)};
}

size_t CountSounds(Builder& builder, const Speaker& speaker, const std::string& words) {
  if (words.find_first_not_of(' ') == std::string::npos) return 0;
  const auto speech = Synthesize(builder, speaker, words);
  return speech ? speech->soundEnds.size() : 0;
}

// The whole text, or what stands between its brackets.
std::optional<Wave> SpeakPart(Builder& builder, const Speaker& speaker, const std::string& words) {
  const size_t open = words.find('['), close = words.find(']');
  if (open == std::string::npos || close == std::string::npos) {
    auto speech = Synthesize(builder, speaker, words);
    return speech ? std::optional(std::move(speech->wave)) : std::nullopt;
  }
  const std::string before = words.substr(0, open), part = words.substr(open + 1, close - open - 1);
  const auto speech = Synthesize(builder, speaker, before + part + words.substr(close + 1));
  const size_t first = CountSounds(builder, speaker, before);
  const size_t last = first + CountSounds(builder, speaker, part);
  if (!speech || last == first || last > speech->soundEnds.size()) return {};

  const size_t start = first ? ToFrames(speech->soundEnds[first - 1]) : 0;
  const size_t end = last == speech->soundEnds.size() ? speech->wave.size()
                                                      : ToFrames(speech->soundEnds[last - 1]);
  return Wave(speech->wave.begin() + start, speech->wave.begin() + end);
}

void Brighten(Wave& wave, double amount) {
  constexpr double kFrom = 2000;  // Hertz
  const double follow = 1 - std::exp(-2 * std::numbers::pi * kFrom / kWaveRate);
  double low = 0;
  for (float& value : wave) {
    low += follow * (value - low);
    value += static_cast<float>(amount * (value - low));
  }
}

}  // namespace

std::vector<SpokenSound> ReadVoices(Builder& builder) {
  std::vector<SpokenSound> sounds = ReadDictation(builder);
  for (const auto& [line, cells] : ReadTable(builder.ReadSource(kTable), '|')) {
    if (cells.size() != 3 || !FindSpeaker(cells[0])) {
      builder.Complain(kTable,
                       "line " + std::to_string(line) + " is no \"speaker | file | words\"");
    } else if (!cells[1].ends_with('*')) {
      sounds.push_back({cells[0], cells[1], cells[2]});
    } else {
      std::istringstream words(cells[2]);
      const std::string stem = cells[1].substr(0, cells[1].size() - 1);
      for (std::string word; words >> word;) sounds.push_back({cells[0], stem + word, word});
    }
  }
  return sounds;
}

void Speak(Builder& builder, const SpokenSound& sound) {
  const Speaker* const speaker = FindSpeaker(sound.speaker);
  auto wave = SpeakPart(builder, *speaker, sound.words);
  if (!wave) {
    return builder.Complain(sound.file, "\"" + sound.words + "\" can't be spoken");
  }
  Brighten(*wave, speaker->brightness);
  TrimSilence(*wave);
  SetLoudness(*wave, kSpeechLoudness);
  builder.Write("XWV/" + sound.file + ".XWV", ToSoundFile(*wave));
}
