#pragma once

#include <vector>

#include "data/objects/lesson_dob.h"
#include "framework/media/pools/res_file.h"

// The lines that a mission has to be typed, in three stages, and the way through them.
//
// A line may have a note, such as who said it. In large text the note is a line of its own,
// otherwise it is joined to its line.
class SExerciseContent {
 public:
  static constexpr int kStages = SLessonDob::kWholeLines;

  // A place in the exercises, as a lesson record keeps it.
  struct Position {
    int16_t stage = 1;   // 1 to 3; above: all is typed
    int16_t line = 0;    // -1: before the first one
    bool isMain = true;  // at the line itself, not at its note

    bool operator==(const Position&) const = default;
  };
  static Position GetPosition(const SLessonDob& lesson);
  static void SetPosition(SLessonDob& lesson, const Position& position);

  // False when the mission has no exercises. `spaces`: those between two sentences.
  bool Load(const SXResFile& file, int mission, bool joinNotes, int spaces);
  void SetStage(int stage, const std::vector<SString>& strings, bool joinNotes, int spaces);

  // The text at that place; where there is none (any more), that of the next one. Empty behind the
  // last one, and the position is then that of the report.
  SString GetText(Position& position) const;
  // Leaves the text at that place behind. What comes next is up to `GetText`, so until then the
  // position stays in its stage.
  void MoveOn(Position& position) const;

  // How many texts there are from that place on.
  int CountFrom(Position position) const;

 private:
  struct Line {
    SString text;
    SString note;  // that is typed separately
  };
  const Line* Find(const Position& position) const;

  std::vector<Line> stages_[kStages];
};
