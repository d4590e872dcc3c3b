#include "importer/import_engine.h"

#include <algorithm>

#include "app/shell/course.h"
#include "app/shell/status_window.h"
#include "importer/texts.h"
#include "maker/people/options_files.h"

namespace importer {
namespace {

// "Smith, John Paul" and "John Paul Smith" are how people wrote names into one field. Of the latter
// the first word is the first name.
SLoginNameObj SplitName(const SString& name) {
  SLoginNameObj person{name, "", ""};
  const int comma = name.Find(','), blank = name.Find(' ');
  if (comma > 0) {
    person.firstName = name.Mid(comma + 1);
    person.lastName = name.Left(comma);
  } else if (blank >= 0) {
    person.firstName = name.Left(blank);
    person.lastName = name.Mid(blank);
  }
  for (SString* part : {&person.firstName, &person.lastName}) {
    part->Trim();
  }
  if (person.firstName.IsEmpty()) std::swap(person.firstName, person.lastName);  // "Smith,"
  return person;
}

// Percent of the rounds that went well: there were 9 of them, and 18 from mission 10 on.
int16_t GetRoundScore(int16_t failed, int16_t mission) {
  const int rounds = mission < 10 ? 9 : 18;
  return static_cast<int16_t>(std::clamp(rounds - failed, 0, rounds) * 100 / rounds);
}

void SetOptions(const SOldStudentRecord& old, STeacherOptionsDob* options) {
  const auto set = [&](auto& option, auto value) {
    options->Set(option, value);
    options->MarkChanged(option);
  };
  set(options->vocabLevel, old.secondSeries ? 1 : 0);
  if (old.breakInterval != -1) set(options->gamebreakInterval, old.breakInterval);
  if (old.textSize != -1) set(options->textSize, old.textSize);
  if (!old.soundOn) {
    for (auto* sound :
         {&options->keyVoiceOver, &options->instructionalDirections, &options->fatherTimeNarration,
          &options->backgroundMusic, &options->soundEffects, &options->rolloverButtons}) {
      set(*sound, false);
    }
  }
  set(options->allowPowerBooster, old.autoReviewOn);
  set(options->allowAutoGoalAdj, old.autoGoalOn);

  STeacherOptionsGameDob& progress = options->gameOptions;
  const int mission = std::clamp<int>(old.lessonNumber, 1, kMissionCount);
  progress.Set(progress.currentMissionNumber, static_cast<int16_t>(mission));
  progress.MarkChanged(progress.currentMissionNumber);
  if (old.accuracyGoal != -1) progress.SetAccuracyGoal(old.accuracyGoal);
  if (old.wpmGoal != -1) progress.SetSpeedGoal(old.wpmGoal);
}

// A result for each score.
void AddLesson(const SOldLessonEntry& lesson, int16_t mission, SNewcomer* newcomer) {
  const auto record = [&](SActivity activity, int16_t score, int16_t accuracy = -1) {
    newcomer->results.push_back({{activity, mission, score, accuracy}, lesson.date});
    newcomer->options.gameOptions.SetActivityDone(activity, mission, true);
  };

  constexpr int kFirstWithSpeed = 7;
  const int16_t wpm = mission < kFirstWithSpeed ? int16_t{-1} : lesson.wpm;
  if ((lesson.accuracy != -1 || wpm != -1) && !lesson.date.IsEmpty()) {
    record(kLesson, wpm, lesson.accuracy);
  }
  if (lesson.dareZovezAccuracy != -1 || lesson.dareZovezWpm != -1) {
    record(kDareZovez, lesson.dareZovezWpm, lesson.dareZovezAccuracy);
  }
  if (lesson.starsScore != -1) record(kZivAdavevi, lesson.starsScore);
  if (lesson.howManyScore != -1) record(kRodururu, lesson.howManyScore);
  if (lesson.mapScore != -1) record(kRodururu, lesson.mapScore);
  if (lesson.blastOffScore != -1) {
    record(kZidoviduziDadeva, GetRoundScore(lesson.blastOffScore, mission));
  }
  if (lesson.notepadDone) record(kJournal, 1);
  if (IsMissionComplete(newcomer->options, mission)) record(kMissionCompleted, -1);
}

// A class that has lost its name is known by its number.
SString Describe(const SOldListItem& oldClass) {
  return oldClass.name.IsEmpty()
             ? SString().FormatArgs(text::kClassOfNumber, std::to_string(oldClass.number))
             : oldClass.name;
}

SAdmission BringIn(SProgressDatabase& database, const SLoginNameObj& classLogin,
                   const SOldStudentRecord& old) {
  const SLoginNameObj name = SplitName(old.name);
  SNewcomer newcomer{name.firstName, name.lastName, {}, {}};
  // What he brings along comes later than what holds in the class.
  if (!AccessTeacherOptionsFile(database.GetStore(), &classLogin, nullptr, newcomer.options)) {
    return SAdmission::kFailed;
  }
  SetOptions(old, &newcomer.options);
  for (int16_t lesson = 1; lesson <= kOldLessonCount; ++lesson) {
    AddLesson(old.lessons[lesson], lesson, &newcomer);
  }
  return BringStudentIn(database, classLogin, newcomer);
}

}  // namespace

SImportEngine::SImportEngine(SProgressDatabase& database, SOldDataReader& reader)
    : database_(database), store_(database.GetStore()), reader_(reader) {}

uint32_t SImportEngine::CountClasses() {
  if (!store_.GetSettings().HasTeachers()) {
    return static_cast<uint32_t>(reader_.GetClasses(0).size());
  }
  size_t count = 0;
  for (const SOldListItem& teacher : reader_.GetTeachers()) {
    count += reader_.GetClasses(teacher.number).size();
  }
  return static_cast<uint32_t>(count);
}

void SImportEngine::Run(SStatusWindow* status) {
  status_ = status;
  if (!store_.GetSettings().HasTeachers()) return ImportClasses(0, true);
  for (const SOldListItem& old : reader_.GetTeachers()) ImportTeacher(old);
}

bool SImportEngine::Note(SAdmission admission, Count* count) {
  if (admission == SAdmission::kAdded) ++count->added;
  if (admission == SAdmission::kFailed) isStopped_ = true;
  return admission == SAdmission::kAdded || admission == SAdmission::kWasThere;
}

void SImportEngine::ImportTeacher(const SOldListItem& old) {
  ++teachers_.found;
  const int32_t addedBefore = teachers_.added;
  const bool isThere = !isStopped_ && Note(store_.AdmitTeacher(old.name, &teacher_), &teachers_);
  if (isThere) {
    store_.SetCurrentTeacher(&teacher_);
    class_ = {};
    ShowStatus();
  }
  ImportClasses(old.number, isThere);
  if (teachers_.added > addedBefore && !isStopped_) DropDefaultClass(old.number);
}

// A new teacher was given a class, which nobody needs beside his own.
void SImportEngine::DropDefaultClass(int32_t teacher) {
  const SLoginNameObj standard = MakeDefaultClassLogin();
  std::vector<SOldListItem> own = reader_.GetClasses(teacher);
  std::erase_if(own, [](const SOldListItem& old) { return old.name.IsEmpty(); });
  const auto isStandard = [&](const SOldListItem& old) {
    return standard.MatchesName(old.name, "");
  };
  if (!own.empty() && std::ranges::none_of(own, isStandard)) store_.DeleteClass(standard, nullptr);
}

void SImportEngine::ImportClasses(int32_t teacher, bool canEnter) {
  for (const SOldListItem& old : reader_.GetClasses(teacher)) {
    if (status_) status_->SetProgress(classes_.found);
    ++classes_.found;
    if (old.name.IsEmpty()) leftOut_.hadNoUsableName.push_back(Describe(old));
    const bool isThere = canEnter && !isStopped_ && !old.name.IsEmpty() &&
                         Note(store_.AdmitClass(old.name, &class_), &classes_);
    if (isThere) ShowStatus();
    ImportStudents(teacher, old, isThere);
  }
}

void SImportEngine::ImportStudents(int32_t teacher, const SOldListItem& oldClass, bool canEnter) {
  for (const SOldStudentRecord& old : reader_.GetStudents(teacher, oldClass.number)) {
    ++students_.found;
    if (isStopped_) continue;
    const SString name = SplitName(old.name).GetDisplayName();
    if (oldClass.name.IsEmpty()) {
      leftOut_.hadNoUsableName.push_back(name);
      continue;
    }
    SAdmission admission = SAdmission::kNoRoom;
    if (canEnter) {
      ShowStatus(old.name);
      admission = BringIn(database_, class_, old);
      // In a full class the next one would fare no better.
      canEnter = Note(admission, &students_);
    }
    leftOut_.Note(admission, name);
  }
}

void SImportEngine::ShowStatus(const SString& student) {
  if (!status_) return;
  const SString className = class_.GetDisplayName();
  SString text;
  if (!store_.GetSettings().HasTeachers()) {
    text.FormatArgs(student.IsEmpty() ? text::kImportingClass : text::kImportingClassAndStudent,
                    className, student);
  } else {
    const STextId id = className.IsEmpty() ? text::kImportingTeacher
                       : student.IsEmpty() ? text::kImportingTeacherAndClass
                                           : text::kImportingTeacherClassAndStudent;
    text.FormatArgs(id, teacher_.GetDisplayName(), className, student);
  }
  status_->SetMessage(text);
}

}  // namespace importer
