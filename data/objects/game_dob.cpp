#include "data/objects/game_dob.h"

#include "data/objects/record_fields.h"
#include "framework/foundation/dob_binary_archive.h"
#include "framework/foundation/dob_file.h"

static auto FieldsOf(const SOrbGameDob*) {
  using Dob = SOrbGameDob;
  return std::tuple{
      SField(nullptr, &Dob::file),
      SField("FirstName", &Dob::firstName),
      SField("LastName", &Dob::lastName),
      SField("LongFileName", &Dob::longFileName),
      SField("PublicFile", &Dob::publicFile, false),
      SField("GameOptions", &Dob::gameOptions),
  };
}
template class SRecord<SOrbGameDob>;

static auto FieldsOf(const SGameDob*) {
  using Dob = SGameDob;
  return std::tuple{
      SField("ErrorDob", &Dob::errorDob),
      SField("StudGraphData", &Dob::studGraphData, SRepeated{kMissionCount, -1}),
      SField("LessonDob", &Dob::lessonDob),
      SField("HandSkinTone", &Dob::handSkinTone, -1),
      SField("DisplayFinalPayoff", &Dob::displayFinalPayoff, true),
  };
}
template class SRecord<SGameDob, SOrbGameDob>;

namespace {

SGameFileState ReadHead(SDobBinaryArchive& archive) {
  if (archive.HasError()) return SGameFileState::kNotOpened;
  const bool isGame = archive.ReadTagAndCompare(SOrbGameDob::GetFileTypeCode()) &&
                      archive.ReadTagAndCompare(kDataVersion);
  return isGame ? SGameFileState::kGood : SGameFileState::kForeign;
}

}  // namespace

SString SOrbGameDob::GetOwnerName() const {
  if (firstName.IsEmpty() || lastName.IsEmpty()) return firstName + lastName;
  return firstName + " " + lastName;
}

SGameFileState SOrbGameDob::CheckGameFile(const SFileSpec& spec) {
  SDobBinaryArchive archive(SArchiveMode::kLoad, spec);
  return ReadHead(archive);
}

SGameFileState SOrbGameDob::ReadFromFile(const SFileSpec& spec) {
  SDobBinaryArchive archive(SArchiveMode::kLoad, spec);
  const SGameFileState state = ReadHead(archive);
  if (state != SGameFileState::kGood) return state;
  return LoadDobWhole(*this, archive) ? SGameFileState::kGood : SGameFileState::kDamaged;
}

bool SOrbGameDob::WriteToFile(const SFileSpec& spec) {
  SDobBinaryArchive archive(SArchiveMode::kStore, spec);
  archive.WriteTag(GetFileTypeCode());
  archive.WriteTag(kDataVersion);
  Transfer(archive);
  archive.Finish();
  return !archive.HasError();
}

void SGameDob::ResetLessonProgress(int16_t currentMission) {
  errorDob.Reset();
  lessonDob.ResetForCurrentMission(currentMission);
}

bool SGameDob::IsSharedGameFile(const SFileSpec& spec) {
  SGameDob game;
  return game.ReadFromFile(spec) == SGameFileState::kGood && game.publicFile;
}
