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
  Walk(SUserStore& store, const STOSelection& selection, const SShowStudent& show)
      : store_(store), selection_(selection), show_(show), locks_(store) {}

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
    for (size_t i = 0; i < classes.size(); ++i) {
      if (selection_.IsEverybody() && !Enter({&classes[i]}, visit)) return false;
      SLoginList students;
      if (!store_.ReadStudentList(&students, classes[i]) ||
          !EnterEach(classes[i], students, visit, i, classes.size())) {
        return false;
      }
    }
    return true;
  }

 private:
  bool Enter(const Level& level, const Visit& visit) {
    if (!locks_.Acquire(level.classLogin, level.student)) return false;
    visit(level);
    return true;
  }
  // Each of the classes takes an equal part of what is shown.
  bool EnterEach(const SLoginNameObj& classLogin, const SLoginList& students, const Visit& visit,
                 size_t classesDone = 0, size_t classCount = 1) {
    for (size_t i = 0; i < students.size(); ++i) {
      if (show_) {
        show_(students[i], classesDone * students.size() + i, classCount * students.size());
      }
      if (!Enter({&classLogin, &students[i]}, visit)) return false;
    }
    return true;
  }

  SUserStore& store_;
  const STOSelection& selection_;
  const SShowStudent& show_;
  SOptionsLocks locks_;
};

}  // namespace

bool LoadSelectionOptions(SUserStore& store, const STOSelection& selection,
                          STeacherOptionsDob& options, const SShowStudent& show) {
  bool isFirst = true;
  SOptionsReader reader(store);
  const auto add = [&](const Level& level) {
    STeacherOptionsDob theirs;
    reader.Read(level.classLogin, level.student, &theirs);
    if (std::exchange(isFirst, false)) {
      options.CopyFrom(theirs);
    } else {
      options.MarkDifferences(theirs);
    }
  };
  const bool isRead = Walk(store, selection, show).OverAll(add);
  options.SetDirty(false);
  return isRead;
}

std::optional<SMissionMoves> CountMoved(SUserStore& store, const STOSelection& selection,
                                        const STeacherOptionsDob& options,
                                        const SShowStudent& show) {
  SMissionMoves moves;
  SOptionsReader reader(store);
  const auto count = [&](const Level& level) {
    if (!level.student) return;
    STeacherOptionsDob inForce;
    reader.Read(level.classLogin, level.student, &inForce);
    const SMissionMove move = FindMissionMove(inForce, options);
    if (move.IsBack()) moves.back.Add(*level.student, move.to);
    if (move.IsAhead()) moves.ahead.Add(*level.student, move.to);
  };
  const bool mayMove =  // spares reading every student's file
      options.gameOptions.currentMissionNumber.changed || options.vocabLevel.changed;
  if (mayMove && !Walk(store, selection, show).OverAll(count)) return std::nullopt;
  return moves;
}

bool SaveSelectionOptions(SUserStore& store, const STOSelection& selection,
                          const STeacherOptionsDob& options, const SShowStudent& show) {
  bool isStored = true;
  STeacherOptionsDob changes;
  changes.CopyFrom(options);
  SDateTime latest;
  SOptionsReader reader(store);
  const auto prepare = [&](const Level& level) {
    STeacherOptionsDob inForce;
    reader.Read(level.classLogin, level.student, &inForce);
    changes.Merge(inForce);  // they have to come later than what each of them has
    latest = std::max(latest, inForce.GetChangeStamp());
    const SMissionMove move = FindMissionMove(inForce, options);
    if (!level.student || !move.IsBack()) return;
    isStored &= ForgetProgressFrom(store, *level.classLogin, *level.student, move.to);
  };
  const auto save = [&](const Level& level) {
    isStored &= SaveOptionChanges(store, level.classLogin, level.student, changes);
  };
  Walk walk(store, selection, show);
  if (!walk.OverAll(prepare)) return false;
  // Nothing comes after the last stamp, which only a damaged file holds: there they all get their
  // own copy of the changes.
  return (latest == SDateTime::Max ? walk.OverAll(save) : walk.OverChosen(save)) && isStored;
}
