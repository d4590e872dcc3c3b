// A class of 25 children who have been at work for some weeks, and their teacher, who looks at what
// they have done.
#pragma once

#include <array>
#include <string>

#include "data/database/result_recorder.h"
#include "framework/platform/windows/window_registry.h"
#include "tests/app/printing/printed_pages.h"
#include "tests/app/story/played_program.h"

class ReportProgram : public PlayedProgram {
 protected:
  static constexpr int kStudents = 25;
  static constexpr char kClassName[] = "Room 12";

  // The nth object of that kind in the dialog or page that is in front; null when there is none.
  template <class Object>
  static Object* FindShown(int nth = 0) {
    const auto* window = dynamic_cast<SScreenContainer*>(GetFrontWindow());
    auto* screen = window ? dynamic_cast<SSobScreen*>(window->GetScreen()) : nullptr;
    if (!screen) return nullptr;
    for (SSob* object : screen->GetContainer()->Objects()) {
      auto* found = dynamic_cast<Object*>(object);
      if (found && nth-- == 0) return found;
    }
    return nullptr;
  }

  // Steps to the teacher's options. The first who comes chooses the password.
  static constexpr char kTeacherOptions[] =
      "key Ctrl+T\nwait 200\ntype apple\nkey Tab\ntype apple\nkey Return\nwait 700\n";

  // A step, for when the program runs: makes the class and all its results. The n-th child (from 0)
  // has completed n % 9 + 1 missions. All results but the last lesson of each child lie in the
  // school year before the tests; that lesson has its errors by key, too.
  std::string FillClass() {
    return Do([] {
      SLoginNameObj classLogin;
      SLoginList classes;
      SUserStore& store = App().GetStore();
      ASSERT_TRUE(store.ReadClassList(&classes));
      ASSERT_TRUE(store.RenameClass(classes[0], nullptr, kClassName));
      ASSERT_TRUE(store.ReadClassList(&classes));
      for (int i = 0; i < kStudents; ++i) {
        SLoginNameObj student;
        ASSERT_TRUE(store.AddStudent(classes[0], kNames[i][0], kNames[i][1], &student));
        FillStudent(classes[0], student, i);
      }
    });
  }

 private:
  static void FillStudent(const SLoginNameObj& classLogin, const SLoginNameObj& student, int i) {
    ResultRecorder recorder(App().GetDatabase());
    const SRosterPlace place = App().GetStore().GetPlace(&classLogin);
    const int missions = i % 9 + 1;
    for (int mission = 1; mission <= missions; ++mission) {
      const auto value = [&](int base, int range) {
        return static_cast<int16_t>(base + (i * 7 + mission * 5) % range);
      };
      const SString date = SString().Format("%d/%d/00", 8 + mission / 3, mission * 3 + i / 5);
      const auto add = [&](SActivity activity, int16_t score, int16_t accuracy = -1) {
        EXPECT_TRUE(recorder.RecordImportedResult(
            place, student, date, {activity, static_cast<int16_t>(mission), score, accuracy}));
      };
      const bool hasSpeed = mission > 6;
      const int16_t speed = value(12, 25), accuracy = value(80, 20);
      // The averages include the tries that failed.
      const auto averageSpeed = static_cast<int16_t>(speed - value(1, 4));
      const auto averageAccuracy = static_cast<int16_t>(accuracy - value(3, 7));
      const SActivityResult lesson{.activity = kLesson,
                                   .mission = static_cast<int16_t>(mission),
                                   .scoreWpm = hasSpeed ? speed : int16_t{-1},
                                   .accuracy = accuracy,
                                   .avgWpm = hasSpeed ? averageSpeed : int16_t{-1},
                                   .avgAcc = averageAccuracy,
                                   .postWpm = hasSpeed ? value(11, 20) : int16_t{-1},
                                   .postAcc = value(75, 25)};
      if (mission == missions) {
        SDErrorDob errors;
        for (int key = 0; key < 10 + mission; ++key) {
          errors.keyTypedTotal[key] = 20 + key;
          errors.keyTypedWrong[key] = (key + i) % 7;
        }
        EXPECT_TRUE(recorder.RecordActivityResult(classLogin, student, lesson, &errors));
      } else {
        EXPECT_TRUE(recorder.RecordImportedResult(place, student, date, lesson));
      }
      add(kZivAdavevi, value(200, 300));
      if (mission % 2 == 0) add(kRodururu, value(60, 41));
      if (mission % 3 == 0) add(kDareZovez, value(9, 24), value(78, 22));
      if (mission % 4 == 0) add(kRadeduvezOrididu, value(65, 35));
      add(kMissionCompleted, -1);
    }
  }

  // The students, with the kinds of names that files and tables may stumble over.
  static constexpr std::array<std::array<const char*, 2>, kStudents> kNames = {{
      {"Amy", "Adams"},      {"Ben", "O'Neil"},       {"Carla", "Smith, Jr."},
      {"Dan", ""},           {"Eva", "Bergstr\xF6m"}, {"Finn", "Carter"},
      {"Grace", "Dole"},     {"Henry", "Evans"},      {"Ida", "Fox"},
      {"Jack", "Green"},     {"Kim", "Hall"},         {"Leo", "Ito"},
      {"Mia", "Jones"},      {"Noah", "King"},        {"Olga", "Lopez"},
      {"Paul", "Mason"},     {"Quinn", "Nolan"},      {"Rosa", "Ortega"},
      {"Sam", "Parker"},     {"Tina", "Quist"},       {"Uma", "Reyes"},
      {"Victor", "Stone"},   {"Wendy", "Taylor"},     {"Maximilian Alexander", "Featherstonehaugh"},
      {"yves", "underwood"},
  }};
};
