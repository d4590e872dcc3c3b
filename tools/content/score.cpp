#include "tools/content/score.h"

#include <cmath>
#include <cstdlib>
#include <map>
#include <optional>
#include <sstream>

#include "framework/media/sound/ima_adpcm.h"
#include "tools/content/builder.h"
#include "tools/content/synth.h"

namespace {

constexpr int kBeatsPerBar = 4;

std::vector<std::string> Split(const std::string& text) {
  std::istringstream stream(text);
  std::vector<std::string> words;
  for (std::string word; stream >> word;) words.push_back(word);
  return words;
}

// "bb4" in Hertz; "a4" is 440.
std::optional<double> ReadPitch(const std::string& name) {
  constexpr std::string_view kLetters = "c d ef g a b";
  const size_t step = name.empty() || name[0] == ' ' ? std::string::npos : kLetters.find(name[0]);
  if (step == std::string::npos || name.size() < 2) return {};
  const int sharp = name[1] == '#' ? 1 : name[1] == 'b' ? -1 : 0;
  const size_t octaveAt = sharp ? 2 : 1;
  if (name.size() != octaveAt + 1 || name[octaveAt] < '0' || name[octaveAt] > '8') return {};
  const int fromA4 = static_cast<int>(step) + sharp - 9 + 12 * (name[octaveAt] - '4');
  return 440 * std::pow(2, fromA4 / 12.0);
}

class Player {
 public:
  Player(Builder& builder, const std::string& source) : builder_(builder), source_(source) {}

  Wave Play() {
    for (const TableRow& row : ReadTable(builder_.ReadSource(source_), '|')) {
      line_ = row.line;
      if (row.cells.size() != 2) {
        Complain("has no \"|\"");
        continue;
      }
      const auto head = Split(row.cells[0]), words = Split(row.cells[1]);
      if (head.size() == 1 && head[0] == "tempo") {
        beat_ = 60 / std::max(std::atof(row.cells[1].c_str()), 20.0);
      } else if (head.size() == 2 && head[0] == "chord") {
        for (const std::string& note : words) chords_[head[1]].push_back(Pitch(note));
      } else if (head.size() == 1 && head[0] == "bars") {
        StartSection(words);
      } else if (head.size() == 3 && FindInstrument(head[1])) {
        const Part part{*FindInstrument(head[1]), std::atof(head[2].c_str())};
        head[0] == "melody" ? PlayMelody(part, words) : PlayFigure(part, words);
      } else {
        Complain("begins with an unknown word");
      }
    }
    StartSection({});
    return Close();
  }

 private:
  struct Part {
    const Instrument& instrument;
    double level;
  };

  void Complain(const std::string& what) {
    builder_.Complain(source_, "line " + std::to_string(line_) + ' ' + what);
  }

  double Pitch(const std::string& note) {
    const auto pitch = ReadPitch(note);
    if (!pitch) Complain("has an unknown note \"" + note + '"');
    return pitch.value_or(440);
  }

  double Length() const { return bars_.size() * kBeatsPerBar * beat_; }

  void StartSection(const std::vector<std::string>& bars) {
    if (melodyEnd_ != 0 && std::abs(melodyEnd_ - Length()) > 0.001) {
      Complain("follows a melody that doesn't fill its bars");
    }
    start_ += Length();
    melodyEnd_ = 0;
    bars_ = bars;
    for (const std::string& bar : bars) {
      if (!chords_.contains(bar)) Complain("names an unknown chord \"" + bar + '"');
    }
  }

  void Add(const Part& part, double start, double length, double pitch) {
    PlayNote(mix_, part.instrument, {start_ + start, length, pitch, part.level});
  }

  // Notes like "c5:1.5"; "-" is a pause, and a length holds until the next one.
  void PlayMelody(const Part& part, const std::vector<std::string>& words) {
    double beats = 1;
    for (const std::string& word : words) {
      const size_t colon = word.find(':');
      if (colon != std::string::npos) beats = std::atof(word.c_str() + colon + 1);
      const std::string note = word.substr(0, colon);
      if (note != "-") Add(part, melodyEnd_, beats * beat_ * 0.95, Pitch(note));
      melodyEnd_ += beats * beat_;
    }
  }

  // Plays one figure in each bar: steps of equal length, each with the numbers of notes of the
  // bar's chord.
  void PlayFigure(const Part& part, const std::vector<std::string>& steps) {
    const double length = kBeatsPerBar * beat_ / steps.size();
    for (size_t bar = 0; bar < bars_.size(); ++bar) {
      const std::vector<double>& chord = chords_[bars_[bar]];
      for (size_t step = 0; step < steps.size(); ++step) {
        for (const char number : steps[step]) {
          const size_t index = number - '1';
          if (index < chord.size()) {
            Add(part, bar * kBeatsPerBar * beat_ + step * length, length, chord[index]);
          }
        }
      }
    }
  }

  // What sounds on after the end belongs to the beginning. The echo needs a round to build up.
  Wave Close() {
    // Whole packets: a filled up one would be heard as a gap.
    const size_t length = ToFrames(start_) / kImaPacketSamples * kImaPacketSamples;
    if (length == 0) return {};
    Wave round(length);
    for (size_t i = 0; i < mix_.size(); ++i) round[i % length] += mix_[i];
    Wave twice = round;
    twice.insert(twice.end(), round.begin(), round.end());
    AddRoom(twice, 0.35);
    return Wave(twice.begin() + length, twice.end());
  }

  Builder& builder_;
  const std::string source_;
  int line_ = 0;
  double beat_ = 0.6;  // seconds
  std::map<std::string, std::vector<double>> chords_;
  std::vector<std::string> bars_;  // of the section
  double start_ = 0;               // of the section, in seconds
  double melodyEnd_ = 0;           // from there
  Wave mix_;
};

}  // namespace

Wave PlayScore(Builder& builder, const std::string& source) {
  return Player(builder, source).Play();
}
