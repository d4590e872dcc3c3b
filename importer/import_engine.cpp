#include "importer/import_engine.h"

#include <algorithm>

#include "app/shell/course.h"
#include "app/shell/status_window.h"
#include "data/database/result_recorder.h"
#include "data/database/roster_rows.h"

namespace importer {
namespace {

const SLoginNameObj* Find(const SLoginList& list, const SString& first, const SString& last = "") {
  const auto found = std::find_if(list.rbegin(), list.rend(), [&](const SLoginNameObj& login) {
    return login.MatchesName(first, last);
  });
  return found == list.rend() ? nullptr : &*found;
}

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

void SImportEngine::Run(SStatusWindow& status) {
  status_ = &status;
  if (!store_.GetSettings().HasTeachers()) return ImportClasses(0, false);
  RosterRows(database_).SyncTeacherRows();
  for (const SOldListItem& old : reader_.GetTeachers()) ImportTeacher(old);
}

void SImportEngine::ImportTeacher(const SOldListItem& old) {
  ++teachers_.found;
  SLoginList teachers;
  if (!store_.ReadTeacherList(&teachers)) return;
  const SLoginNameObj* there = Find(teachers, old.name);
  if (there) {
    teacher_ = *there;
  } else if (store_.AddTeacher(old.name, &teacher_)) {
    ++teachers_.added;
  } else {
    return;  // what he has belongs to nobody else
  }
  store_.SetCurrentTeacher(&teacher_);
  class_ = {};
  ShowStatus();
  ImportClasses(old.number, !there);
}

void SImportEngine::ImportClasses(int32_t teacher, bool isNewTeacher) {
  const std::vector<SOldListItem> oldClasses = reader_.GetClasses(teacher);
  SLoginList classes;
  if (!store_.ReadClassList(&classes)) return;
  for (const SOldListItem& old : oldClasses) {
    status_->SetProgress(classes_.found++);
    if (const SLoginNameObj* there = Find(classes, old.name)) {
      class_ = *there;
    } else if (store_.AddClass(old.name, &class_)) {
      ++classes_.added;
      classes.push_back(class_);
    } else {
      continue;
    }
    ShowStatus();
    ImportStudents(teacher, old);
  }

  // A new teacher was given a class, which nobody needs beside his own.
  const SLoginNameObj standard = MakeDefaultClassLogin();
  const auto isStandard = [&](const SOldListItem& old) { return old.name == standard.firstName; };
  if (isNewTeacher && !oldClasses.empty() && std::ranges::none_of(oldClasses, isStandard)) {
    const SLoginNameObj* given = Find(classes, standard.firstName);
    if (given) store_.DeleteClass(SLoginNameObj(*given), nullptr);
  }
}

void SImportEngine::ImportStudents(int32_t teacher, const SOldListItem& oldClass) {
  RosterRows rows(database_);
  const uint32_t teacherId = rows.FindOrAddTeacher(rows.GetTeacherName());
  rows.SyncStudentRows(class_, rows.FindOrAddClass(teacherId, class_.GetDisplayName()));

  SLoginList students;
  const bool readable = store_.ReadStudentList(&students, class_);
  for (const SOldStudentRecord& old : reader_.GetStudents(teacher, oldClass.number)) {
    ++students_.found;
    if (readable) ImportStudent(old, &students);
  }
}

void SImportEngine::ImportStudent(const SOldStudentRecord& old, SLoginList* students) {
  SLoginNameObj student = SplitName(old.name);
  if (Find(*students, student.firstName, student.lastName)) return;
  ShowStatus(old.name);
  if (!store_.AddStudent(class_, student.firstName, student.lastName, &student)) return;
  students->push_back(student);
  if (StoreProgress(old, student)) ++students_.added;
}

// The student's options and game, and a result for each score.
bool SImportEngine::StoreProgress(const SOldStudentRecord& old, const SLoginNameObj& student) {
  STeacherOptionsDob options;
  SetOptions(old, &options);
  bool stored = true;
  for (int16_t mission = 1; mission < kMissionCount; ++mission) {
    stored &= ImportLesson(old.lessons[mission], mission, student, &options);
  }

  return stored && SaveProgressOfNewcomer(store_, class_, student, options);
}

bool SImportEngine::ImportLesson(const SOldLessonEntry& lesson, int16_t mission,
                                 const SLoginNameObj& student, STeacherOptionsDob* options) {
  ResultRecorder recorder(database_);
  bool stored = true;
  const auto record = [&](SActivity activity, int16_t score, int16_t accuracy = -1) {
    const SString name = SString::FromTable(database_.GetHost().texts.activityNames[activity]);
    stored &= recorder.RecordImportedResult(
        class_.GetDisplayName(), student, name, lesson.date,
        {.mission = mission, .scoreWpm = score, .accuracy = accuracy});
    options->gameOptions.SetActivityDone(activity, mission, true);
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
  if (IsMissionComplete(*options, mission)) record(kMissionCompleted, -1);
  return stored;
}

void SImportEngine::ShowStatus(const SString& student) {
  const SString className = class_.GetDisplayName();
  SString text;
  if (!store_.GetSettings().HasTeachers()) {
    text.FormatArgs(SString::FromTable(student.IsEmpty() ? 20514 : 20515), className, student);
  } else {
    const int id = className.IsEmpty() ? 20516 : student.IsEmpty() ? 20517 : 20518;
    text.FormatArgs(SString::FromTable(id), teacher_.GetDisplayName(), className, student);
  }
  status_->SetMessage(text);
}

}  // namespace importer
