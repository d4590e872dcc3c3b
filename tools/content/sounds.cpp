#include "tools/content/sounds.h"

#include <functional>

#include "tools/content/builder.h"
#include "tools/content/effects.h"
#include "tools/content/score.h"
#include "tools/content/voices.h"

namespace {

struct Music {
  const char* file;
  const char* source;
};
constexpr Music kMusic[] = {
    {"TPWTHEME", "sounds/theme.txt"},
    {"FP_AMB", "sounds/finale.txt"},
};

void Save(Builder& builder, const std::string& file, Wave wave, double loudness) {
  SetLoudness(wave, loudness);
  builder.Write("XWV/" + file + ".XWV", ToSoundFile(wave));
}

}  // namespace

void BuildSounds(Builder& builder) {
  std::vector<std::function<void()>> jobs;
  for (const Music& music : kMusic) {  // they take longest
    jobs.push_back([&builder, &music] {
      Save(builder, music.file, PlayScore(builder, music.source), kBackgroundLoudness);
    });
  }
  for (const Effect& effect : GetEffects()) {
    jobs.push_back([&builder, &effect] {
      Wave wave;
      effect.play(wave);
      TrimSilence(wave);
      Save(builder, effect.file, std::move(wave), effect.loudness);
    });
  }
  const std::vector<SpokenSound> voices = ReadVoices(builder);
  for (const SpokenSound& sound : voices) {
    jobs.push_back([&builder, &sound] { Speak(builder, sound); });
  }
  RunParallel(jobs.size(), [&](size_t i) { jobs[i](); });
}
