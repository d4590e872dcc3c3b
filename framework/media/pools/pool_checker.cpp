#include "framework/media/pools/pool_checker.h"

#include <algorithm>

#include "framework/foundation/data_stream.h"
#include "framework/media/pools/pool_loader.h"
#include "framework/media/sound/sound_file.h"

namespace {

class Checker : public SPoolLoader {
 public:
  Checker(SPoolFile& pool, SDataStream& stream, std::vector<SString>& problems)
      : SPoolLoader(pool, stream), problems_(problems) {}

 protected:
  void Dib(const SDatDib& record) override {
    if (pool_.GetDib(record.name, false)) Tell("Picture \"%s\" is defined twice.", record.name);
    SPoolLoader::Dib(record);
  }

  void Sound(const SDatSound& record) override {
    if (pool_.GetSound(record.name, false)) Tell("Sound \"%s\" is defined twice.", record.name);
    SPoolLoader::Sound(record);
  }

  void Animation(const SDatAnimation& record) override {
    if (pool_.GetAnimation(record.name, false)) {
      Tell("Animation \"%s\" is defined twice.", record.name);
    }
    SPoolLoader::Animation(record);
  }

  void Frame(const SDatFrame& record) override {
    const int frame = animation_->FrameCount();
    if (!IsNone(record.picture) && !pool_.GetDib(record.picture, false)) {
      Tell("Animation \"%s\", frame %d: no picture \"%s\".", animationName_, frame, record.picture);
    }
    if (!IsNone(record.sound) && !pool_.GetSound(record.sound, false)) {
      Tell("Animation \"%s\", frame %d: no sound \"%s\".", animationName_, frame, record.sound);
    }
    SPoolLoader::Frame(record);
  }

  void BeginLabel(const SString& label, int frame) override {
    if (animation_->FindBeginLabel(label) >= 0) {
      Tell("Animation \"%s\": label \"%s\" begins twice.", animationName_, label);
    }
    SPoolLoader::BeginLabel(label, frame);
  }

  void EndLabel(const SString& label, int frame) override {
    if (animation_->FindBeginLabel(label) < 0) {
      Tell("Animation \"%s\": label \"%s\" ends without a beginning.", animationName_, label);
    }
    SPoolLoader::EndLabel(label, frame);
  }

  void EndAnimation() override {
    const int count = animation_->FrameCount();
    if (count == 0) Tell("Animation \"%s\" has no frames.", animationName_);
    for (const auto& [label, frame] : animation_->BeginLabels()) {
      if (frame >= count) {
        Tell("Animation \"%s\": no frame follows label \"%s\".", animationName_, label);
      }
    }
    SPoolLoader::EndAnimation();
  }

  void Report(const SString& problem) override { problems_.push_back(problem); }

 private:
  static bool IsNone(const SString& name) { return name.IsEmpty() || name == "-"; }

  template <typename... Values>
  void Tell(const char* format, const Values&... values) {
    problems_.push_back(SString().Format(format, values...));
  }

  std::vector<SString>& problems_;
};

class CheckedPool : public SPoolFile {
 public:
  explicit CheckedPool(const SString& fileName) : SPoolFile(fileName) {}

  std::vector<SString> Check() {
    const std::unique_ptr<SDataStream> stream = OpenFile();
    if (!stream) return {SString().Format("There is no pool file \"%s\".", GetFileName())};
    SPoolHeader header;
    Add(ReadPoolHeader(*stream, GetFileName(), header));
    Load();
    if (!header.backgroundDib.IsEmpty() && !GetBackgroundDib()->Load(false)) {
      Add(SString().Format("The background \"%s\" can't be loaded.", header.backgroundDib));
    }
    for (const auto& [name, picture] : Dibs()) {
      if (!picture->Load(false)) Add(SString().Format("Picture \"%s\" can't be loaded.", name));
      picture->Unload();
    }
    for (const auto& [name, sound] : Sounds()) {
      if (!CanBePlayed(*sound)) Add(SString().Format("Sound \"%s\" can't be played.", name));
    }
    return std::move(problems_);
  }

 protected:
  bool ReadObjects(SDataStream& stream) override {
    Checker checker(*this, stream, problems_);
    if (checker.Load()) return true;
    Add(checker.GetError());
    return true;  // what was read is checked all the same
  }

 private:
  static bool CanBePlayed(SSound& sound) {
    return sound.LoadIntoMemory() && CheckSoundFileHeader(*sound.memory()) == SoundFileError::kNone;
  }

  // The program's texts break lines.
  void Add(SString problem) {
    problem.Replace("\r", "");
    if (!problem.IsEmpty()) problems_.push_back(problem);
  }

  std::vector<SString> problems_;
};

}  // namespace

std::vector<SString> CheckPool(const SString& fileName) { return CheckedPool(fileName).Check(); }
