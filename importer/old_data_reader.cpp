#include "importer/old_data_reader.h"

#include <algorithm>

namespace importer {
namespace {

constexpr char kTeacherList[] = "tpwteach.ini";
constexpr char kClassList[] = "tapwbase.ini";
constexpr int kMaxNameLength = 49;  // of teachers and classes

int32_t ReadNumber(SPrefFile& file, const char* section, const char* key, int32_t otherwise) {
  SString text;
  int32_t number = 0;
  return file.GetValue(section, key, &text) && !text.IsEmpty() && text.ToLong(&number) ? number
                                                                                       : otherwise;
}

void ReadShort(SPrefFile& file, const char* section, const char* key, int16_t* value) {
  const int32_t number = ReadNumber(file, section, key, *value);
  if (number >= INT16_MIN && number <= INT16_MAX) *value = static_cast<int16_t>(number);
}

void ReadSwitch(SPrefFile& file, const char* section, const char* key, bool* value) {
  int16_t number = *value;
  ReadShort(file, section, key, &number);
  *value = number != 0;
}

SString ReadName(SPrefFile& file, const char* section, const char* key) {
  SString name = file.GetValueOr(section, key, "");
  name.Trim();
  return name;
}

// How many items a list claims to have. No school has more than this, whatever the file says.
int32_t ReadCount(SPrefFile& file, const char* section, const char* key) {
  constexpr int32_t kMost = 10'000;
  return std::min(ReadNumber(file, section, key, 0), kMost);
}

SString Numbered(const char* word, int32_t number) {
  return SString().Format("%s%d", word, number);
}

// The numbers that a list names, the last one first.
std::vector<int32_t> ReadNumbers(SPrefFile& list, const char* section, const char* countKey,
                                 const char* key) {
  std::vector<int32_t> numbers;
  for (int32_t i = ReadCount(list, section, countKey); i >= 1; --i) {
    const int32_t number = ReadNumber(list, section, Numbered(key, i), 0);
    if (number != 0) numbers.push_back(number);
  }
  return numbers;
}

void ReadLesson(SPrefFile& file, const char* section, int number, SOldLessonEntry* lesson) {
  constexpr std::pair<const char*, int16_t SOldLessonEntry::*> kScores[] = {
      {"Accuracy", &SOldLessonEntry::accuracy},
      {"WPM", &SOldLessonEntry::wpm},
      {"WarpAcc", &SOldLessonEntry::dareZovezAccuracy},
      {"WarpWPM", &SOldLessonEntry::dareZovezWpm},
      {"StarsScore", &SOldLessonEntry::starsScore},
      {"HowManyScore", &SOldLessonEntry::howManyScore},
      {"MapScore", &SOldLessonEntry::mapScore},
      {"BlastOffScore", &SOldLessonEntry::blastOffScore},
  };
  lesson->date = file.GetValueOr(section, Numbered("Date", number), "");
  for (const auto& [key, member] : kScores) {
    ReadShort(file, section, Numbered(key, number), &(lesson->*member));
  }
  lesson->notepadDone = ReadNumber(file, section, Numbered("Notepad", number), 0) == 1;
}

}  // namespace

void SOldDataReader::SetBasePath(const SString& folder) {
  basePath_ = folder;
  if (!folder.EndsWith("/") && !folder.EndsWith("\\")) basePath_ += '/';
  file_.reset();
}

bool SOldDataReader::HasData() const {
  return SFileSpec(basePath_ + (network_ ? kTeacherList : "ini/tapwbase.ini")).Exists();
}

SString SOldDataReader::GetFolder(int32_t teacher) const {
  if (!network_) return basePath_ + "ini/";
  return teacher > 0 ? basePath_ + Numbered("tpw", teacher) + "/" : basePath_;
}

SString SOldDataReader::GetFile(int32_t teacher, int32_t number) const {
  return GetFolder(teacher) + Numbered("tapw", number) + ".ini";
}

SPrefFile& SOldDataReader::Open(const SString& path) {
  const SFileSpec spec(path);
  if (!file_ || !(file_->GetFileSpec() == spec)) {
    file_ = std::make_unique<SPrefFile>(spec);
    file_->Open(SOpenMode::kRead);
  }
  return *file_;
}

std::vector<SOldListItem> SOldDataReader::GetTeachers() {
  std::vector<SOldListItem> teachers;
  if (!network_) return teachers;
  SPrefFile& list = Open(basePath_ + kTeacherList);
  for (int32_t i = ReadCount(list, "Teachers", "NumTeachers"); i >= 1; --i) {
    const SString name = ReadName(list, "Teachers", Numbered("", i)).Left(kMaxNameLength);
    if (!name.IsEmpty()) teachers.push_back({i, name});
  }
  return teachers;
}

std::vector<SOldListItem> SOldDataReader::GetClasses(int32_t teacher) {
  std::vector<SOldListItem> classes;
  SPrefFile& list = Open(GetFolder(teacher) + kClassList);
  for (const int32_t number : ReadNumbers(list, "Classes", "NumClasses", "Class")) {
    classes.push_back({number, ""});
  }
  for (SOldListItem& item : classes) {
    SPrefFile& file = Open(GetFile(teacher, item.number));
    item.name = ReadName(file, Numbered("", item.number), "Name").Left(kMaxNameLength);
  }
  std::erase_if(classes, [&](const SOldListItem& item) {
    return item.name.IsEmpty() && Open(GetFile(teacher, item.number)).IsOpen() &&
           GetStudents(teacher, item.number).empty();
  });
  return classes;
}

std::vector<SOldStudentRecord> SOldDataReader::GetStudents(int32_t teacher, int32_t classNumber) {
  const SString classFile = GetFile(teacher, classNumber);
  std::vector<SOldStudentRecord> students;
  for (const int32_t number :
       ReadNumbers(Open(classFile), Numbered("", classNumber), "NumStudents", "Student")) {
    SOldStudentRecord student =
        ReadStudent(Open(network_ ? GetFile(teacher, number) : classFile), number);
    if (!student.name.IsEmpty()) students.push_back(std::move(student));
  }
  return students;
}

SOldStudentRecord SOldDataReader::ReadStudent(SPrefFile& file, int32_t number) {
  constexpr int kFirstSeries = 21, kAllDone = 23;
  const SString section = Numbered("", number);
  SOldStudentRecord student;
  student.name = ReadName(file, section, "Name");
  ReadShort(file, section, "LessonNum", &student.lessonNumber);
  student.secondSeries = student.lessonNumber > kFirstSeries;
  if (student.secondSeries) student.lessonNumber -= kFirstSeries;
  if (ReadNumber(file, section, "LessonsDone", 0) != 0) student.lessonNumber = kAllDone;

  ReadShort(file, section, "AccuracyGoal", &student.accuracyGoal);
  ReadShort(file, section, "WPMGoal", &student.wpmGoal);
  ReadShort(file, section, "Break", &student.breakInterval);
  ReadShort(file, section, "TextSize", &student.textSize);
  ReadSwitch(file, section, "SoundOn", &student.soundOn);
  ReadSwitch(file, section, "AutoReviewOn", &student.autoReviewOn);
  ReadSwitch(file, section, "AutoGoalOn", &student.autoGoalOn);
  for (size_t i = 1; i < student.lessons.size(); ++i) {
    ReadLesson(file, section, static_cast<int>(i), &student.lessons[i]);
  }
  return student;
}

SString FindOldDataPath(bool network) {
  const std::vector<const char*> kSettings =
      network ? std::vector{"tapwn32.ini", "tapwn16.ini"}
              : std::vector{"tapw32.ini", "tapw16.ini", "tapw31.ini", "tapw.ini"};
  for (const char* name : kSettings) {
    SFileSpec file;
    file.SetSpecialFolder(SFileSpec::kSettingsFolder);
    if (!file.SetChild(name) || !file.Exists()) continue;
    const SString path = SPrefFile(file).GetValueOr("PATHS", "DataFiles", "");
    if (!path.IsEmpty() && SFileSpec(path).Exists()) return path;
  }
  return {};
}

}  // namespace importer
