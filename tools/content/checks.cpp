#include "tools/content/checks.h"

#include <algorithm>
#include <cstdlib>
#include <map>
#include <memory>
#include <optional>
#include <sstream>

#include "framework/media/pools/media_host.h"
#include "framework/media/pools/pool_checker.h"
#include "framework/media/pools/pool_file.h"
#include "framework/media/sound/ima_adpcm.h"
#include "framework/media/sound/sound_file.h"
#include "host/base/files.h"
#include "host/base/text.h"
#include "tools/content/builder.h"
#include "tools/content/name_table.h"
#include "tools/content/voices.h"
#include "tools/content/wave.h"

namespace {

constexpr char kSharedPool[] = "TPWSCRN";  // is searched before the pool of an activity screen
constexpr char kFirst[] = "first", kLast[] = "last", kGone[] = "gone";

// Follows the frames of one animation as the program plays them.
class Labels {
 public:
  explicit Labels(const SAnimation& animation) : animation_(animation) {}

  // What is wrong with a rule such as "FLASH>GLOW="; nothing when it holds.
  std::string Check(std::string rule) const {
    const bool stays = rule.ends_with('=');
    if (stays) rule.pop_back();
    std::istringstream labels(rule);
    std::string from, to;
    std::getline(labels, from, '>');
    if (Find(from) < 0) return "has no label \"" + from + '"';
    while (std::getline(labels, to, '>')) {
      if (Find(to) < 0) return "has no label \"" + to + '"';
      if (!Reaches(from, to)) return "never comes from \"" + from + "\" to \"" + to + '"';
      from = to;
    }
    return stays && !Stays(from) ? "doesn't stay at \"" + from + '"' : "";
  }

 private:
  int Find(const std::string& label) const {
    if (label == kFirst) return 0;
    if (label == kLast || label == kGone) return animation_.FrameCount();
    const int frame = animation_.FindBeginLabel(label.c_str());
    return frame < animation_.FrameCount() ? frame : -1;
  }

  // A label is noticed when another frame goes over to it, not when playing starts there. The end
  // is told once only if the animation doesn't start over.
  bool Reaches(const std::string& from, const std::string& to) const {
    const int mode = animation_.GetLoopMode();
    if (to == kLast && mode != SAnimation::kHold) return false;
    if (to == kGone && mode != SAnimation::kHold && mode != SAnimation::kPlayOnce) return false;
    const int wanted = Find(to);
    int frame = Find(from);
    for (int step = 0; step < animation_.FrameCount() && frame < animation_.FrameCount(); ++step) {
      frame = animation_.Successor(frame);
      if (frame == wanted) return true;
    }
    return false;
  }

  bool Stays(const std::string& label) const {
    const int begin = Find(label), end = animation_.FindEndLabel(label.c_str());
    int frame = begin;
    for (int step = 0; step <= animation_.FrameCount(); ++step) {
      if (frame < begin || frame >= end || frame >= animation_.FrameCount()) return false;
      frame = animation_.Successor(frame);
    }
    return true;
  }

  const SAnimation& animation_;
};

class PoolJudge {
 public:
  explicit PoolJudge(Builder& builder) : builder_(builder) {}

  void Check(const NeededNames& needed) {
    for (const std::string& pool : needed.pools) {
      line_ = needed.line;
      name_ = pool;
      pool_ = GetPool(pool);
      if (pool_) CheckLine(needed);
    }
  }

  // Null when it is missing. Its own faults are told when it is first asked for.
  SPoolFile* GetPool(const std::string& name) {
    if (const auto known = pools_.find(name); known != pools_.end()) return known->second.get();
    auto& pool = pools_[name];
    host::FileInfo info;
    if (host::GetFileInfo(builder_.Draft("DAT/" + name + ".DAT"), &info) !=
        host::FileError::kNone) {
      builder_.Complain(name, "is missing: no drawing script makes this pool");
      return nullptr;
    }
    for (const SString& problem : CheckPool(name.c_str())) {
      builder_.Complain(name, problem.c_str());
    }
    pool = std::make_unique<SPoolFile>(name.c_str());
    pool->Load();
    return pool.get();
  }

 private:
  void Complain(const std::string& what) {
    builder_.Complain(name_, what + " (names.txt, line " + std::to_string(line_) + ')');
  }

  // The object itself, or null after a complaint.
  template <typename T>
  T* Need(T* (SPoolFile::*get)(const SString&, bool) const, const char* kind,
          const std::string& name) {
    T* const object = (pool_->*get)(name.c_str(), false);
    if (!object) {
      Complain(std::string("has no ") + kind + " \"" + name + '"');
    } else if (name_ != kSharedPool && GetPool(kSharedPool) &&
               (GetPool(kSharedPool)->*get)(name.c_str(), false)) {
      Complain(std::string(kind) + " \"" + name + "\" is hidden by the one in " + kSharedPool);
    }
    return object;
  }

  void CheckLine(const NeededNames& needed) {
    const std::string& first = needed.first[0];
    const int number = std::atoi(first.c_str());
    if (needed.kind == "animation") {
      for (const std::string& name : needed.first) CheckAnimation(name, needed.rest);
    } else if (needed.kind == "pool") {
      if (!needed.rest.empty() && !pool_->GetBackgroundDib()) Complain("has no background");
    } else if (needed.kind == "picture") {
      const int height = std::atoi(first.c_str() + first.find('x') + 1);
      for (const std::string& name : needed.rest) CheckPicture(name, number, height);
    } else if (needed.kind == "sound") {
      for (const std::string& name : needed.rest) CheckSound(name, number);
    } else if (needed.kind == "frames") {
      for (const std::string& name : needed.rest) CheckCount(name, number);
    } else {
      Complain("unknown word \"" + needed.kind + '"');
    }
  }

  void CheckPicture(const std::string& name, int width, int height) {
    SOrbDib* const picture = Need(&SPoolFile::GetDib, "picture", name);
    if (picture && (picture->GetWidth() > width || picture->GetHeight() > height)) {
      Complain("picture \"" + name + "\" is too large");
    }
  }

  void CheckSound(const std::string& name, int channel) {
    const SSound* const sound = Need(&SPoolFile::GetSound, "sound", name);
    if (sound && sound->channel() != static_cast<uint8_t>(channel)) {
      Complain("sound \"" + name + "\" has another channel than " + std::to_string(channel));
    }
  }

  void CheckCount(const std::string& name, int count) {
    const SAnimation* const animation = Need(&SPoolFile::GetAnimation, "animation", name);
    if (animation && animation->FrameCount() < count) {
      Complain("animation \"" + name + "\" has fewer than " + std::to_string(count) + " frames");
    }
  }

  // "*" is the one with the most frames.
  SAnimation* FindLongest() const {
    SAnimation* longest = nullptr;
    for (const auto& [name, animation] : pool_->Animations()) {
      if (!longest || animation->FrameCount() > longest->FrameCount()) longest = animation.get();
    }
    return longest;
  }

  void CheckAnimation(const std::string& name, const std::vector<std::string>& rules) {
    const SAnimation* const animation =
        name == "*" ? FindLongest() : Need(&SPoolFile::GetAnimation, "animation", name);
    if (!animation) return;
    for (const std::string& rule : rules) {
      const std::string problem = Labels(*animation).Check(rule);
      if (!problem.empty()) Complain("animation \"" + name + "\" " + problem);
    }
  }

  Builder& builder_;
  std::map<std::string, std::unique_ptr<SPoolFile>> pools_;
  int line_ = 0;
  std::string name_;
  SPoolFile* pool_ = nullptr;
};

// What is heard when the program plays the file; nothing when it wouldn't play it.
std::optional<Wave> ReadSoundFile(const std::string& path) {
  const std::string file = host::LoadFile(path).value_or("");
  const std::span bytes(reinterpret_cast<const uint8_t*>(file.data()), file.size());
  const auto data = ParseSoundFile(bytes);
  if (CheckSoundFileHeader(bytes) != SoundFileError::kNone || !data ||
      data->encoding != SoundFileData::Encoding::kImaAiff ||
      data->offset + data->size > bytes.size()) {
    return {};
  }
  const size_t packets = data->size / data->unitSize;
  std::vector<int16_t> samples(packets * data->unitFrames);
  DecodeImaPackets(&bytes[data->offset], packets, 1, samples.data());
  Wave wave;
  for (const int16_t sample : samples) wave.push_back(sample / 32768.0f);
  return wave;
}

size_t CountLetters(const SpokenSound& sound) {
  const size_t open = sound.words.find('['), close = sound.words.find(']');
  const std::string part =
      open == std::string::npos ? sound.words : sound.words.substr(open, close - open);
  return std::count_if(part.begin(), part.end(), [](char c) { return !host::IsSpace(c); });
}

}  // namespace

void CheckPools(Builder& builder) {
  SetMediaRoot(builder.Draft("").c_str());
  PoolJudge judge(builder);
  for (const NeededNames& needed : ReadNameTable(builder)) judge.Check(needed);
  for (const host::FolderEntry& file : host::ListFolder(builder.Draft("DAT"))) {
    if (file.name.ends_with(".DAT")) judge.GetPool(file.name.substr(0, file.name.size() - 4));
  }
}

void CheckSounds(Builder& builder) {
  constexpr double kSoftest = 0.02, kSecondsPerLetter = 0.04;
  std::map<std::string, size_t> letters;
  for (const SpokenSound& sound : ReadVoices(builder))
    letters[sound.file + ".XWV"] = CountLetters(sound);

  const auto files = host::ListFolder(builder.Draft("XWV"));
  RunParallel(files.size(), [&](size_t i) {
    const std::string& name = files[i].name;
    const auto wave = ReadSoundFile(builder.Draft("XWV/" + name));
    const auto spoken = letters.find(name);
    if (!wave) {
      builder.Complain(name, "can't be played");
    } else if (GetLoudness(*wave) < kSoftest) {
      builder.Complain(name, "can't be heard");
    } else if (spoken != letters.end() &&
               ToSeconds(wave->size()) < kSecondsPerLetter * spoken->second) {
      builder.Complain(name, "is too short for its words");
    }
  });
}
