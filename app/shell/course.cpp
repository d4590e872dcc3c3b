#include "app/shell/course.h"

#include <algorithm>

#include "data/objects/activities.h"
#include "data/objects/game_dob.h"
#include "framework/foundation/dob_file.h"
#include "maker/people/options_files.h"

bool IsMissionComplete(const STeacherOptionsDob& options, int mission) {
  const auto isDone = [&](int activity) {
    return options.gameOptions.GetActivityDone(activity, mission);
  };
  constexpr int kBesideLesson[] = {kJournal,   kRodururu,         kZidoviduziDadeva,
                                   kDareZovez, kRadeduvezOrididu, kZivAdavevi};
  return isDone(kLesson) && std::ranges::all_of(kBesideLesson, [&](int activity) {
           return isDone(activity) ||
                  options.GetMissionActivity(activity, mission) != kActivityRequired;
         });
}

bool SaveProgressOfNewcomer(SUserStore& store, const SLoginNameObj& classLogin,
                            const SLoginNameObj& student, STeacherOptionsDob& options) {
  SGameDob game;
  game.firstName = student.firstName;
  game.lastName = student.lastName;
  game.gameOptions.CopyFrom(options.gameOptions);
  SFileSpec file = store.GetUserFolder(&classLogin, &student);
  return file.SetChild(store.GetAutoSaveFileName()) && game.WriteToFile(file) &&
         SaveDobMerged(options, GetOptionsFilePath(store, &classLogin, &student));
}
