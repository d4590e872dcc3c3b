#include "maker/people/twins.h"

#include <algorithm>
#include <set>

#include "maker/people/people_index.h"
#include "maker/people/records.h"
#include "maker/people/store_names.h"
#include "maker/people/user_store.h"

namespace {

// Nothing when the folders can't be looked at. A folder that isn't there has nobody.
std::optional<SLoginList> ReadEverybody(const SString& folder) {
  SIndexObj index;
  const bool isRead = IsMissing(folder) || ReadVerifiedIndex(SFileSpec(folder), &index);
  return isRead ? std::optional(index.names) : std::nullopt;
}

}  // namespace

bool HasTwins(const SLoginList& people) {
  std::set<std::string> keys;
  for (const SLoginNameObj& person : people) keys.insert(person.GetNameKey());
  return keys.size() < people.size();
}

bool STwinParting::PartAll(const SFileSpec& root) {
  const Group teachers{SRosterLevel::kTeacher, {}, root.GetPath()};
  const Group classes{SRosterLevel::kClass,
                      PlaceIn({}, SRosterLevel::kTeacher, MakeDefaultTeacherLogin()),
                      root.GetPath()};
  SIndexObj index;
  return ReadVerifiedIndex(root, &index) &&
         PartWithin(store_.GetSettings().HasTeachers() ? teachers : classes, index.names);
}

// The classes of a teacher, or the students of a class.
STwinParting::Group STwinParting::GetMembers(const Group& group,
                                             const SLoginNameObj& person) const {
  const bool isTeacher = group.level == SRosterLevel::kTeacher;
  const SString name = isTeacher ? store_.GetClassesFolderName() : SString(store::kStudentsFolder);
  return {isTeacher ? SRosterLevel::kClass : SRosterLevel::kStudent,
          PlaceIn(group.place, group.level, person),
          group.folder + person.folderName + host::kSeparator + name + host::kSeparator};
}

// Parts the twins within a group and below it. This is done at every start, so it reads no more
// than the indexes unless it finds twins.
bool STwinParting::PartWithin(const Group& group, SLoginList people) {
  if (HasTwins(people) && !PartList(group, &people)) return false;
  if (group.level == SRosterLevel::kStudent) return true;
  return std::ranges::all_of(people, [&](const SLoginNameObj& person) {
    const Group members = GetMembers(group, person);
    SIndexObj index;
    ReadIndexFile(SFileSpec(members.folder), &index);
    return PartWithin(members, index.names);
  });
}

// `people` gets the list as it is afterwards.
bool STwinParting::PartList(const Group& group, SLoginList* people) {
  SIndexObj index;
  if (!ReadVerifiedIndex(SFileSpec(group.folder), &index)) return false;
  *people = index.names;
  return std::ranges::all_of(RenameDoubles(people), [&](const SLoginNameObj& renamed) {
    const SLoginNameObj& twin = *FindByFolder(index.names, renamed.folderName);
    return Part(group, *FindByName(*people, twin.firstName, twin.lastName), twin, renamed);
  });
}

bool STwinParting::Part(const Group& group, const SLoginNameObj& keeper, const SLoginNameObj& twin,
                        const SLoginNameObj& renamed) {
  // Results that were put aside while nobody of his name was listed are his again.
  const SRosterPlace waiting =
      GetWaitingPlace(group.level, PlaceIn(group.place, group.level, twin));
  if (!TellRenamed(events_, group.level, waiting, PlaceIn(group.place, group.level, renamed)) ||
      (group.level != SRosterLevel::kStudent &&
       !TakeAlong(GetMembers(group, keeper), GetMembers(group, renamed)))) {
    return false;
  }
  const SFileSpec own(group.folder + renamed.folderName);
  return WriteLongNameFile(own, renamed.firstName, renamed.lastName) &&
         AddIndexEntry(SFileSpec(group.folder), renamed) && host::FlushFolder(group.folder);
}

// The results of those in `leaving` still lie at the place of `kept`.
bool STwinParting::TakeAlong(const Group& kept, const Group& leaving) {
  const std::optional<SLoginList> stayers = ReadEverybody(kept.folder);
  const std::optional<SLoginList> leavers = ReadEverybody(leaving.folder);
  if (!stayers || !leavers) return false;
  const bool areClasses = kept.level == SRosterLevel::kClass;
  return std::ranges::all_of(*leavers, [&](const SLoginNameObj& person) {
    if (const SLoginNameObj* namesake = FindByName(*stayers, person.firstName, person.lastName)) {
      return !areClasses || TakeAlong(GetMembers(kept, *namesake), GetMembers(leaving, person));
    }
    const SRosterPlace from = PlaceIn(kept.place, kept.level, person);
    const SRosterPlace to = PlaceIn(leaving.place, leaving.level, person);
    return areClasses ? events_.OnClassMoved(from, to) : events_.OnStudentMoved(from, to);
  });
}
