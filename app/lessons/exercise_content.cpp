#include "app/lessons/exercise_content.h"

#include <algorithm>

#include "app/shell/sentence_spaces.h"
#include "app/typing/lesson_content.h"
#include "framework/foundation/file_type.h"

SExerciseContent::Position SExerciseContent::GetPosition(const SLessonDob& lesson) {
  return {lesson.lesnExStage, lesson.currentExString, lesson.mainString};
}

void SExerciseContent::SetPosition(SLessonDob& lesson, const Position& position) {
  lesson.Set(lesson.lesnExStage, position.stage);
  lesson.Set(lesson.currentExString, position.line);
  lesson.Set(lesson.mainString, position.isMain);
}

bool SExerciseContent::Load(const SXResFile& file, int mission, bool joinNotes, int spaces) {
  constexpr uint32_t kTypes[] = {FourCode("ex01"), FourCode("ex02"), FourCode("ex03")};
  for (int stage = 1; stage <= kStages; ++stage) {
    SetStage(stage, LoadTextLines(file, kTypes[stage - 1], mission), joinNotes, spaces);
  }
  return !stages_[kStages - 1].empty();
}

// A string that begins with "^" is the note of the line before.
void SExerciseContent::SetStage(int stage, const std::vector<SString>& strings, bool joinNotes,
                                int spaces) {
  std::vector<Line>& lines = stages_[stage - 1];
  lines.clear();
  for (const SString& string : strings) {
    if (!string.StartsWith("^")) {
      lines.push_back({string, ""});
    } else if (!lines.empty()) {
      lines.back().note = string.Mid(1);
    }
  }
  for (Line& line : lines) {
    if (joinNotes && !line.note.IsEmpty()) {
      line.text += (line.text.EndsWith(" ") ? "" : " ") + line.note;
      line.note.Empty();
    }
    SetSentenceSpaces(line.text, spaces);
    SetSentenceSpaces(line.note, spaces);
  }
  std::erase_if(lines, [](const Line& line) { return line.text.IsEmpty(); });
}

const SExerciseContent::Line* SExerciseContent::Find(const Position& position) const {
  if (position.stage < 1 || position.stage > kStages || position.line < 0) return nullptr;
  const std::vector<Line>& lines = stages_[position.stage - 1];
  return position.line < std::ssize(lines) ? &lines[position.line] : nullptr;
}

SString SExerciseContent::GetText(Position& position) const {
  position.line = std::max<int16_t>(position.line, 0);
  while (!Find(position) && position.stage <= kStages) {
    ++position.stage;
    position.line = 0;
    position.isMain = true;
  }
  const Line* line = Find(position);
  if (!line) return SString();
  position.isMain = position.isMain || line->note.IsEmpty();
  return position.isMain ? line->text : line->note;
}

void SExerciseContent::MoveOn(Position& position) const {
  const Line* line = Find(position);
  const bool noteFollows = line && position.isMain && !line->note.IsEmpty();
  if (!noteFollows) ++position.line;
  position.isMain = !noteFollows;
}

int SExerciseContent::CountFrom(Position position) const {
  int count = 0;
  for (; !GetText(position).IsEmpty(); MoveOn(position)) ++count;
  return count;
}
