#include "app/teacher/selection_options.h"

#include <algorithm>
#include <functional>

#include "maker/people/option_changes.h"
#include "maker/people/options_files.h"

namespace {

// One options file: a student's, without a student that of the class, without a class the one for
// everybody.
struct Level {
  const SLoginNameObj* classLogin = nullptr;
  const SLoginNameObj* student = nullptr;
};
using Visit = std::function<void(const Level&)>;

// Goes through the files of a selection, each under its locks. False when it had to stop.
class Walk {
 public:
  Walk(SUserStore& store, const STOSelection& selection)
      : store_(store), selection_(selection), locks_(store) {}

  // The files to which the selection is saved.
  bool OverChosen(const Visit& visit) {
    // Where there are no classes, nobody reads the file of the only one.
    const bool isAll = !store_.GetSettings().HasClasses() && !selection_.IsStudents();
    if (isAll || selection_.IsEverybody()) return Enter({}, visit);
    return std::ranges::all_of(selection_.classes, [&](const SLoginNameObj& classLogin) {
      return selection_.IsStudents() ? EnterEach(classLogin, selection_.students, visit)
                                     : Enter({&classLogin}, visit);
    });
  }

  // Visits the files that were chosen, and those of all who are chosen by their class or with
  // everybody.
  bool OverAll(const Visit& visit) {
    if (!OverChosen(visit)) return false;
    if (selection_.IsStudents()) return true;
    SLoginList classes = selection_.classes;
    if (selection_.IsEverybody() && !store_.ReadClassList(&classes)) return false;
    return std::ranges::all_of(classes, [&](const SLoginNameObj& classLogin) {
      if (selection_.IsEverybody() && !Enter({&classLogin}, visit)) return false;
      SLoginList students;
      return store_.ReadStudentList(&students, classLogin) &&
             EnterEach(classLogin, students, visit);
    });
  }

 private:
  bool Enter(const Level& level, const Visit& visit) {
    if (!locks_.Acquire(level.classLogin, level.student)) return false;
    visit(level);
    return true;
  }
  bool EnterEach(const SLoginNameObj& classLogin, const SLoginList& students, const Visit& visit) {
    return std::ranges::all_of(students, [&](const SLoginNameObj& student) {
      return Enter({&classLogin, &student}, visit);
    });
  }

  SUserStore& store_;
  const STOSelection& selection_;
  SOptionsLocks locks_;
};

// Reads what holds for one level after the other. What a user who gave up on a file gets is what the
// other files say; see options_files.h.
class OptionsInForce {
 public:
  explicit OptionsInForce(SUserStore& store) : store_(store) {}

  STeacherOptionsDob Read(const Level& level) {
    STeacherOptionsDob options;
    if (!level.student) {
      AccessTeacherOptionsFile(store_, level.classLogin, nullptr, options);
      return options;
    }
    if (classFolder_ != level.classLogin->folderName) {
      students_.emplace(store_, *level.classLogin);
      classFolder_ = level.classLogin->folderName;
    }
    students_->Read(*level.student, &options);
    return options;
  }

 private:
  SUserStore& store_;
  SString classFolder_;
  std::optional<SStudentOptionsReader> students_;  // of that class
};

}  // namespace

bool LoadSelectionOptions(SUserStore& store, const STOSelection& selection,
                          STeacherOptionsDob& options) {
  bool isFirst = true;
  OptionsInForce inForce(store);
  const auto add = [&](const Level& level) {
    const STeacherOptionsDob theirs = inForce.Read(level);
    if (std::exchange(isFirst, false)) {
      options.CopyFrom(theirs);
    } else {
      options.MarkDifferences(theirs);
    }
  };
  const bool isRead = Walk(store, selection).OverAll(add);
  options.SetDirty(false);
  return isRead;
}

std::optional<SMissionMoves> CountMoved(SUserStore& store, const STOSelection& selection,
                                        const STeacherOptionsDob& options) {
  SMissionMoves moves;
  OptionsInForce inForce(store);
  const auto count = [&](const Level& level) {
    if (!level.student) return;
    const SMissionMove move = FindMissionMove(inForce.Read(level), options);
    if (move.IsBack()) moves.back.Add(*level.student, move.to);
    if (move.IsAhead()) moves.ahead.Add(*level.student, move.to);
  };
  const bool mayMove =  // spares reading every student's file
      options.gameOptions.currentMissionNumber.changed || options.vocabLevel.changed;
  if (mayMove && !Walk(store, selection).OverAll(count)) return std::nullopt;
  return moves;
}

bool SaveSelectionOptions(SUserStore& store, const STOSelection& selection,
                          const STeacherOptionsDob& options) {
  bool isStored = true;
  STeacherOptionsDob changes;
  changes.CopyFrom(options);
  SDateTime latest;
  OptionsInForce read(store);
  const auto prepare = [&](const Level& level) {
    const STeacherOptionsDob inForce = read.Read(level);
    changes.Merge(inForce);  // they have to come later than what each of them has
    latest = std::max(latest, inForce.GetChangeStamp());
    const SMissionMove move = FindMissionMove(inForce, options);
    if (!level.student || !move.IsBack()) return;
    isStored &= ForgetProgressFrom(store, *level.classLogin, *level.student, move.to);
  };
  const auto save = [&](const Level& level) {
    isStored &= SaveOptionChanges(store, level.classLogin, level.student, changes);
  };
  Walk walk(store, selection);
  if (!walk.OverAll(prepare)) return false;
  // Nothing comes after the last stamp, which only a damaged file holds: there they all get their
  // own copy of the changes.
  return (latest == SDateTime::Max ? walk.OverAll(save) : walk.OverChosen(save)) && isStored;
}
