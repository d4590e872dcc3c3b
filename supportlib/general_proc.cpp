#include "supportlib/general_proc.h"

#include <algorithm>
#include <cstddef>
#include <span>

#include "data/objects/game_dob.h"
#include "maker/people/options_files.h"
#include "maker/people/user_files.h"
#include "maker/people/user_store.h"

static_assert(offsetof(GeneralProcParams, dataPath) == 0x08);
static_assert(offsetof(GeneralProcParams, topCount) == 0x10);
static_assert(offsetof(GeneralProcParams, classTotal) == 0x54);
static_assert(offsetof(GeneralProcParams, studentTotal) == 0x98);
static_assert(offsetof(GeneralProcParams, productCodeSize) == 0xF4);

namespace supportlib {
namespace {

constexpr uint16_t kProductVersion = 3;

// The lists that were loaded, and for whom.
struct LoadedLists {
  SLoginList teachers;
  SLoginList classes;
  SLoginList students;
  int16_t teacherNo = 0;
  int32_t classIdx = 0;
};
LoadedLists gLoaded;

const SLoginNameObj* Find(const SLoginList& list, int64_t index) {
  return index >= 0 && index < std::ssize(list) ? &list[index] : nullptr;
}

void Fill(std::span<char> field, int32_t size, const SString& text) {
  const auto room = std::clamp<int32_t>(size, 0, static_cast<int32_t>(field.size()));
  if (room == 0) return;
  const int length = std::min(text.GetLength(), room - 1);
  std::copy_n(text.c_str(), length, field.begin());
  std::fill(field.begin() + length, field.begin() + room, '\0');
}

// One question. Every function answers whether all that the block names is there.
class Inquiry {
 public:
  explicit Inquiry(GeneralProcParams& params)
      : params_(params), store_(SStoreSettings::ForEdition(params.networkData ? 4 : 3)) {
    store_.SetDataFolder(params.dataPath ? params.dataPath : "");
  }

  bool Answer();

 private:
  bool HasTeachers() const { return store_.GetSettings().HasTeachers(); }
  int32_t CountTop() { return static_cast<int32_t>(CountTeacherEntries(store_)); }

  bool ChooseTeacher(const SLoginList& teachers);
  bool ReadTeacher();  // the one that is named, from the folder
  bool ReadClasses(SLoginList* classes);
  bool ReadClass(SLoginNameObj* found);

  bool NameTop(const SLoginList& list);
  bool NameClass(const SLoginList& list);
  bool NameStudent(const SLoginList& list);

  bool CountClasses();
  bool CountStudents();
  bool DescribeStudent();
  void DescribeProgress(const SLoginNameObj& classLogin, const SLoginNameObj& student);

  bool LoadTeachers();
  bool LoadClasses();
  bool LoadStudents();
  bool IsLoadedTeacher() const { return gLoaded.teacherNo == Teacher16(); }
  int16_t Teacher16() const { return static_cast<int16_t>(params_.teacherNo); }

  bool IdentifyProduct();

  GeneralProcParams& params_;
  SUserStore store_;
};

bool Inquiry::ChooseTeacher(const SLoginList& teachers) {
  if (!HasTeachers()) return true;
  const SLoginNameObj* teacher = Find(teachers, int64_t{params_.teacherNo} - 1);
  if (teacher) store_.SetCurrentTeacher(teacher);
  return teacher;
}

bool Inquiry::ReadTeacher() {
  SLoginList teachers;
  return !HasTeachers() || (store_.ReadTeacherList(&teachers) && ChooseTeacher(teachers));
}

bool Inquiry::ReadClasses(SLoginList* classes) {
  return ReadTeacher() && store_.ReadClassList(classes);
}

bool Inquiry::ReadClass(SLoginNameObj* found) {
  SLoginList classes;
  const SLoginNameObj* named = ReadClasses(&classes) ? Find(classes, params_.classIdx) : nullptr;
  if (named) *found = *named;
  return named;
}

bool Inquiry::NameTop(const SLoginList& list) {
  const SLoginNameObj* top = Find(list, int64_t{params_.topNo} - 1);
  if (top) Fill(params_.topName, params_.topNameSize, top->GetDisplayName());
  return top;
}

bool Inquiry::NameClass(const SLoginList& list) {
  const SLoginNameObj* named = Find(list, int64_t{params_.classNo} - 1);
  if (!named) return false;
  Fill(params_.classTitle, params_.classTitleSize, named->GetDisplayName());
  params_.classIdx = params_.classNo - 1;
  return true;
}

bool Inquiry::NameStudent(const SLoginList& list) {
  const SLoginNameObj* student = Find(list, int64_t{params_.studentNo} - 1);
  if (!student) return false;
  Fill(params_.studentTitle, params_.studentTitleSize, student->GetDisplayName());
  params_.studentIdx = params_.studentNo - 1;
  return true;
}

bool Inquiry::CountClasses() {
  if (!ReadTeacher()) return false;
  params_.classTotal = static_cast<int32_t>(CountLoginEntries(store_, nullptr));
  return params_.classTotal != 0;
}

bool Inquiry::CountStudents() {
  SLoginNameObj classLogin;
  if (!ReadClass(&classLogin)) return false;
  params_.studentTotal = static_cast<int32_t>(CountLoginEntries(store_, &classLogin));
  return true;
}

bool Inquiry::DescribeStudent() {
  SLoginNameObj classLogin;
  SLoginList students;
  if (!ReadClass(&classLogin) || !store_.ReadStudentList(&students, classLogin) ||
      !NameStudent(students)) {
    return false;
  }
  DescribeProgress(classLogin, students[params_.studentIdx]);
  return true;
}

void Inquiry::DescribeProgress(const SLoginNameObj& classLogin, const SLoginNameObj& student) {
  STeacherOptionsDob options;
  AccessTeacherOptionsFile(store_, &classLogin, &student, options);
  const STeacherOptionsGameDob& progress = options.gameOptions;
  int32_t mission = progress.currentMissionNumber;
  params_.previousMission = std::max(mission - 1, 1);
  params_.vocabLevel = options.vocabLevel;

  SGameDob game;
  SFileSpec file = store_.GetUserFolder(&classLogin, &student);
  if (file.SetChild(store_.GetAutoSaveFileName())) game.ReadFromFile(file);
  if (!game.lessonDob.HasTaughtKeysOf(mission) && !progress.GetActivityDone(kLesson, mission)) {
    --mission;
  }
  params_.currentMission = std::max(mission, 1);
}

bool Inquiry::LoadTeachers() {
  gLoaded.teachers.clear();
  if (HasTeachers()) store_.ReadTeacherList(&gLoaded.teachers);
  params_.topCount = static_cast<int32_t>(gLoaded.teachers.size());
  return HasTeachers();
}

bool Inquiry::LoadClasses() {
  gLoaded.classes.clear();
  gLoaded.students.clear();
  if (!ChooseTeacher(gLoaded.teachers)) return false;
  store_.ReadClassList(&gLoaded.classes);
  gLoaded.teacherNo = Teacher16();
  params_.classTotal = static_cast<int32_t>(gLoaded.classes.size());
  return true;
}

bool Inquiry::LoadStudents() {
  gLoaded.students.clear();
  const SLoginNameObj* classLogin = Find(gLoaded.classes, params_.classIdx);
  if (!IsLoadedTeacher() || !classLogin || !ChooseTeacher(gLoaded.teachers)) return false;
  gLoaded.classIdx = params_.classIdx;
  store_.ReadStudentList(&gLoaded.students, *classLogin);
  params_.studentTotal = static_cast<int32_t>(gLoaded.students.size());
  return true;
}

bool Inquiry::IdentifyProduct() {
  Fill(params_.productCode, params_.productCodeSize, HasTeachers() ? "tpw_net" : "tpw");
  params_.version = kProductVersion;
  return true;
}

bool Inquiry::Answer() {
  SLoginList list;
  switch (params_.op) {
    case GP_TOP_COUNT:
      params_.topCount = CountTop();
      return params_.topCount != 0;
    case GP_TOP_NAME:
      return store_.ReadTeacherList(&list) && NameTop(list);
    case GP_COUNT_CLASSES:
      return CountClasses();
    case GP_GET_CLASS_NAME:
      return ReadClasses(&list) && NameClass(list);
    case GP_COUNT_STUDENTS:
      return CountStudents();
    case GP_GET_STUDENT_INFO:
      return DescribeStudent();
    case GP_HAS_DATA:
      return CountTop() != 0;
    case GP_LOAD_TEACHERS:
      return LoadTeachers();
    case GP_LOADED_TEACHER_NAME:
      return NameTop(gLoaded.teachers);
    case GP_LOAD_CLASSES:
      return LoadClasses();
    case GP_LOADED_CLASS_NAME:
      return IsLoadedTeacher() && NameClass(gLoaded.classes);
    case GP_LOAD_STUDENTS:
      return LoadStudents();
    case GP_LOADED_STUDENT_NAME:
      return IsLoadedTeacher() && params_.classIdx == gLoaded.classIdx &&
             NameStudent(gLoaded.students);
    case GP_PRODUCT_ID:
      return IdentifyProduct();
    default:
      return false;
  }
}

}  // namespace
}  // namespace supportlib

extern "C" void GeneralProc(GeneralProcParams* params) {
  SFileSpec::SetLookOnly(true);
  params->result = supportlib::Inquiry(*params).Answer();
}
