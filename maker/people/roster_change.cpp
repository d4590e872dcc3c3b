#include "maker/people/roster_change.h"

#include <algorithm>

#include "maker/people/people_index.h"
#include "maker/people/records.h"
#include "maker/people/store_names.h"
#include "maker/people/texts.h"
#include "maker/people/twins.h"
#include "maker/people/user_store.h"

namespace {

using Kind = SRosterChange::Kind;

constexpr SString SRosterPlace::*kPlaceParts[] = {&SRosterPlace::teacher, &SRosterPlace::className,
                                                  &SRosterPlace::firstName,
                                                  &SRosterPlace::lastName};

// The folder of the teachers, or of the classes. Asking the store for it might add people.
SFileSpec GetRoot(const SUserStore& store) {
  return SFileSpec(store.GetDataFolder() + store.GetClassesFolderName());
}
SString GetPathInRoot(const SUserStore& store, const char* name) {
  return store.GetDataFolder() + store.GetClassesFolderName() + host::kSeparator + name;
}
// The name of the note that lies there; null when it is certain that there is none.
const char* FindNote(const SUserStore& store) {
  for (const char* const name : {store::kChangeFile, store::kRoomFile}) {
    if (!IsMissing(GetPathInRoot(store, name))) return name;
  }
  return nullptr;
}

SFileSpec ParentOf(SFileSpec folder) {
  folder.SetToParent();
  return folder;
}

// --- The note: a sum of what follows, then kind, level, both places, both folders, the name aside,
// the number of students and their names. Folders are given from the root on, since every computer
// has its own path to that.

uint32_t GetSum(std::string_view bytes) {
  uint32_t sum = 2166136261;
  for (const char c : bytes) sum = (sum ^ static_cast<uint8_t>(c)) * 16777619;
  return sum;
}

std::string Serialize(const SRosterChange& change, const SFileSpec& root) {
  std::string bytes;
  AppendNumber(static_cast<uint32_t>(change.kind), &bytes);
  AppendNumber(static_cast<uint32_t>(change.level), &bytes);
  for (const SRosterPlace* place : {&change.from, &change.to}) {
    for (const auto part : kPlaceParts) AppendText(place->*part, &bytes);
  }
  for (const SFileSpec* folder : {&change.fromFolder, &change.toFolder}) {
    AppendText(folder->GetPath().Mid(root.GetPath().GetLength()), &bytes);
  }
  AppendText(change.aside, &bytes);
  AppendNumber(static_cast<uint32_t>(change.students.size()), &bytes);
  for (const SLoginNameObj& student : change.students) {
    AppendText(student.firstName, &bytes);
    AppendText(student.lastName, &bytes);
  }
  std::string note;
  AppendNumber(GetSum(bytes), &note);
  return note + bytes;
}

// False also for a path that leads out of the root.
bool TakeFolder(RecordReader& reader, const SFileSpec& root, SFileSpec* folder) {
  SString path;
  if (!reader.TakeText(&path) || path.IsEmpty()) return false;
  for (std::string_view rest = path.view(); !rest.empty();) {
    const size_t end = std::min(rest.find(host::kSeparator), rest.size());
    if (!IsPlainName(SString(rest.substr(0, end)))) return false;
    rest.remove_prefix(std::min(end + 1, rest.size()));
  }
  // What was removed by hand meanwhile must not keep the change from being finished.
  const SString whole = root.GetPath() + path;
  return folder->SetPath(whole) ||
         (host::CreateFolders(whole) && host::RemoveFolder(whole) && folder->SetPath(whole));
}

// Whether the place is that of somebody of that level.
bool IsPlaceOf(SRosterLevel level, const SRosterPlace& place) {
  const bool isStudent = !place.firstName.IsEmpty() || !place.lastName.IsEmpty();
  const bool isClass = !isStudent && !place.className.IsEmpty();
  return isStudent == (level == SRosterLevel::kStudent) &&
         isClass == (level == SRosterLevel::kClass);
}

bool TakeStudents(RecordReader& reader, SLoginList* students) {
  uint32_t count;
  if (!reader.TakeNumber(&count)) return false;
  for (; count > 0; --count) {
    SLoginNameObj& student = students->emplace_back();
    if (!reader.TakeName(&student.firstName) || !reader.TakeName(&student.lastName)) return false;
  }
  return true;
}

std::optional<SRosterChange> Parse(std::string_view bytes, const SFileSpec& root) {
  RecordReader reader(bytes);
  uint32_t sum, kind, level;
  if (!reader.TakeNumber(&sum) || sum != GetSum(bytes.substr(sizeof sum)) ||
      !reader.TakeNumber(&kind) || kind > static_cast<uint32_t>(Kind::kComeOrGo) ||
      !reader.TakeNumber(&level) || level > static_cast<uint32_t>(SRosterLevel::kStudent)) {
    return std::nullopt;
  }
  SRosterChange change{};
  change.kind = static_cast<Kind>(kind);
  change.level = static_cast<SRosterLevel>(level);
  for (SRosterPlace* place : {&change.from, &change.to}) {
    for (const auto part : kPlaceParts) {
      if (!reader.TakeName(&(place->*part))) return std::nullopt;
    }
    if (!IsPlaceOf(change.level, *place)) return std::nullopt;
  }
  const bool isWhole =
      TakeFolder(reader, root, &change.fromFolder) && TakeFolder(reader, root, &change.toFolder) &&
      reader.TakeText(&change.aside) && IsPlainName(change.aside) &&
      change.aside.view().starts_with('.') && TakeStudents(reader, &change.students);
  return isWhole ? std::optional(change) : std::nullopt;
}

// The entry of the index for whoever has that place and folder.
SLoginNameObj MakeEntry(SRosterLevel level, const SRosterPlace& place, const SFileSpec& folder) {
  if (level == SRosterLevel::kStudent) return {place.firstName, place.lastName, folder.GetName()};
  return {level == SRosterLevel::kClass ? place.className : place.teacher, "", folder.GetName()};
}

// Whether the file or folder is there, also after a power cut. Nothing when that can't be told.
std::optional<bool> IsThereForGood(const SFileSpec& spec) {
  host::FileInfo info;
  const host::FileError error = host::GetFileInfo(spec.GetPath(), &info);
  if (error != host::FileError::kNone && error != host::FileError::kNotFound) return std::nullopt;
  if (!host::FlushFolder(ParentOf(spec).GetPath())) return std::nullopt;
  return error == host::FileError::kNone;
}

}  // namespace

SRosterPlace PlaceIn(SRosterPlace list, SRosterLevel level, const SLoginNameObj& person) {
  if (level == SRosterLevel::kTeacher) list.teacher = person.GetDisplayName();
  if (level == SRosterLevel::kClass) list.className = person.GetDisplayName();
  if (level == SRosterLevel::kStudent) {
    list.firstName = person.firstName;
    list.lastName = person.lastName;
  }
  return list;
}

SRosterPlace GetWaitingPlace(SRosterLevel level, SRosterPlace place) {
  constexpr char kMark[] = "\x01";  // no name that is read or typed can have it
  SString& name = level == SRosterLevel::kTeacher ? place.teacher
                  : level == SRosterLevel::kClass ? place.className
                                                  : place.firstName;
  name = kMark + name;
  return place;
}

bool TellRenamed(SRosterEvents& events, SRosterLevel level, const SRosterPlace& old,
                 const SRosterPlace& renamed) {
  if (level == SRosterLevel::kTeacher) return events.OnTeacherRenamed(old, renamed);
  if (level == SRosterLevel::kClass) return events.OnClassRenamed(old, renamed);
  return events.OnStudentRenamed(old, renamed);
}

SString SRosterChange::GetAsidePath(const SFileSpec& folder) const {
  return ParentOf(folder).GetPath() + aside;
}

// What could not be deleted once may still lie there.
void SRosterChange::ChooseAside() {
  aside = "." + toFolder.GetName();
  while (SFileSpec(GetAsidePath(fromFolder)).Exists() ||
         SFileSpec(GetAsidePath(toFolder)).Exists()) {
    aside += '_';
  }
}

// --- The turn

SRosterTurn::SRosterTurn(SUserStore& store, bool askRetry)
    : store_(store), outermost_(store.turn_ ? *store.turn_ : *this), lock_(store) {
  if (&outermost_ == this) {
    store_.turn_ = this;
    lock_.SetTarget(GetRoot(store_), store::kChangeFile);
    lock_.SetListTexts(SSharedFileLock::List::kClasses, true);
    isSettled_ = lock_.Acquire(askRetry) && FinishNote();
  }
  // What is told to the listener meanwhile must not begin a change.
  const bool isMine = std::exchange(outermost_.isSettled_, false);
  outermost_.isSettled_ = isMine && PartTwins();
}

SRosterTurn::~SRosterTurn() {
  if (&outermost_ == this) store_.turn_ = nullptr;
}

SRosterTurn::operator bool() const { return outermost_.isSettled_; }

bool SRosterTurn::FinishNotedChange(SUserStore& store) {
  if (!FindNote(store) && store.areTwinsParted_) return true;
  {
    const SRosterTurn turn(store);
    if (turn) return true;
    const char* const note = turn.isNoteDamaged_ ? FindNote(store) : nullptr;
    if (!note || !MoveDamagedFileAside(GetPathInRoot(store, note))) return false;
  }
  store.GetDialogs().Announce(text::kChangeNoteDamaged);
  return static_cast<bool>(SRosterTurn(store));
}

bool SRosterTurn::IsChangeLost(const SUserStore& store) {
  return !IsMissing(GetPathInRoot(store, store::kChangeFile) + store::kDamagedSuffix);
}

// Who has made room waits until the place is free again, or until he is listed under another name.
// Only after a lost change it may be the newcomer's own that is there, and stays.
bool SRosterTurn::MakeRoom(SRosterLevel level, const SRosterPlace& place) {
  return IsChangeLost(store_) ||
         TellRenamed(*store_.events_, level, place, GetWaitingPlace(level, place));
}

bool SRosterTurn::TellDeleted(const SRosterChange& change) {
  SRosterEvents& events = *store_.events_;
  if (change.level == SRosterLevel::kTeacher) return events.OnTeacherDeleted(change.to);
  if (change.level == SRosterLevel::kStudent) return events.OnStudentDeleted(change.to);
  return events.OnClassDeleted(change.to, change.students);
}

bool SRosterTurn::Follow(const SRosterChange& change, const SRosterPlace& from,
                         const SRosterPlace& to) {
  SRosterEvents& events = *store_.events_;
  if (change.kind != Kind::kMove) return TellRenamed(events, change.level, from, to);
  return change.level == SRosterLevel::kClass ? events.OnClassMoved(from, to)
                                              : events.OnStudentMoved(from, to);
}

bool SRosterTurn::RenameNote(const char* from, const char* to) {
  return host::Move(GetPathInRoot(store_, from), GetPathInRoot(store_, to)) &&
         host::FlushFolder(GetRoot(store_).GetPath());
}

// The listener goes first where his step can be taken back: when he fails, nothing has happened.
bool SRosterTurn::Carry(const SRosterChange& change, const std::function<bool()>& commit) {
  const SFileSpec root = GetRoot(store_);
  if (!*this || !SaveRecords(root, store::kRoomFile, Serialize(change, root))) return false;
  const bool hasRoom = !change.isNewcomer ||
                       (host::FlushFolder(root.GetPath()) && MakeRoom(change.level, change.to));
  const bool hasHappened =
      hasRoom && RenameNote(store::kRoomFile, store::kChangeFile) &&
      (change.kind == Kind::kComeOrGo || Follow(change, change.from, change.to)) && commit();
  outermost_.isSettled_ = Finish(change);
  return hasHappened;
}

// --- Finishing. Every step may have been made before.

bool SRosterTurn::PartTwins() {
  if (store_.areTwinsParted_ || SFileSpec::IsLookOnly()) return true;
  store_.areTwinsParted_ = STwinParting(store_, *store_.events_).PartAll(GetRoot(store_));
  return store_.areTwinsParted_;
}

bool SRosterTurn::FinishNote() {
  const char* const note = FindNote(store_);
  if (!note) return true;
  if (SFileSpec::IsLookOnly()) return false;
  const SFileSpec root = GetRoot(store_);
  const std::optional<std::string> bytes = LoadRecords(root, note);
  const std::optional<SRosterChange> change = bytes ? Parse(*bytes, root) : std::nullopt;
  isNoteDamaged_ = !change && (bytes || IsBlocked(GetPathInRoot(store_, note)));
  return change && Finish(*change);
}

bool SRosterTurn::Finish(const SRosterChange& change) {
  const std::optional<bool> hasBegun =
      IsThereForGood(SFileSpec(GetPathInRoot(store_, store::kChangeFile)));
  if (!hasBegun) return false;
  if (*hasBegun) {
    const bool isInLine = change.kind == Kind::kRename ? FinishRename(change)
                          : change.kind == Kind::kMove ? FinishMove(change)
                                                       : FinishComeOrGo(change);
    if (!isInLine || !RenameNote(store::kChangeFile, store::kRoomFile)) return false;
  }
  return GiveBack(change.level, change.from, change.fromFolder) &&
         GiveBack(change.level, change.to, change.toFolder) && GiveBackStudents(change) &&
         host::RemoveFile(GetPathInRoot(store_, store::kRoomFile));
}

// Unless he who was changed has the place, what had to make room for him returns.
bool SRosterTurn::GiveBack(SRosterLevel level, const SRosterPlace& place, const SFileSpec& folder) {
  SIndexObj index;
  if (!IsMissing(folder.GetPath()) && !ReadVerifiedIndex(ParentOf(folder), &index)) return false;
  const SLoginNameObj name = MakeEntry(level, place, folder);
  const SLoginNameObj* own = FindByFolder(index.names, name.folderName);
  return (own && own->MatchesName(name.firstName, name.lastName)) ||
         TellRenamed(*store_.events_, level, GetWaitingPlace(level, place), place);
}

bool SRosterTurn::GiveBackStudents(const SRosterChange& change) {
  return !IsMissing(change.toFolder.GetPath()) ||
         std::ranges::all_of(change.students, [&](const SLoginNameObj& student) {
           const SRosterPlace place = PlaceIn(change.to, SRosterLevel::kStudent, student);
           const SRosterPlace waiting = GetWaitingPlace(SRosterLevel::kStudent, place);
           return store_.events_->OnStudentRenamed(waiting, place);
         });
}

bool SRosterTurn::FinishRename(const SRosterChange& change) {
  const SFileSpec& own = change.toFolder;
  if (IsMissing(own.GetPath())) return Follow(change, change.to, change.from);
  const SLoginNameObj old = MakeEntry(change.level, change.from, own);
  const SLoginNameObj renamed = MakeEntry(change.level, change.to, own);
  bool hasHappened = false;
  const bool isKnown = EditIndexFile(ParentOf(own), [&](SIndexObj& index) {
    const SLoginNameObj* entry = FindByFolder(index.names, own.GetName());
    hasHappened =
        entry && entry->firstName == renamed.firstName && entry->lastName == renamed.lastName;
    if (!entry) index.names.push_back(old);  // the index was damaged meanwhile
    return !entry;
  });
  if (!isKnown || !host::FlushFolder(ParentOf(own).GetPath())) return false;

  const SLoginNameObj& name = hasHappened ? renamed : old;
  SString first, last;
  const bool hasName =
      ReadLongNameFile(own, &first, &last) && first == name.firstName && last == name.lastName;
  return (hasHappened ? Follow(change, change.from, change.to)
                      : Follow(change, change.to, change.from)) &&
         (hasName || WriteLongNameFile(own, name.firstName, name.lastName));
}

// Between file systems the folder is put aside, and copied from there.
bool SRosterTurn::FinishMove(const SRosterChange& change) {
  const std::optional<bool> hasHappened = IsThereForGood(change.toFolder);
  if (!hasHappened) return false;
  const SFileSpec source = ParentOf(change.fromFolder);
  const SString original = change.GetAsidePath(change.fromFolder);
  if (*hasHappened) {
    SFileSpec(original).Delete(true);
    return host::FlushFolder(source.GetPath()) && Follow(change, change.from, change.to) &&
           AddIndexEntry(ParentOf(change.toFolder),
                         MakeEntry(change.level, change.to, change.toFolder)) &&
           RemoveIndexEntry(source, change.fromFolder.GetName());
  }
  SFileSpec(change.GetAsidePath(change.toFolder)).Delete(true);
  return (IsMissing(original) || host::Move(original, change.fromFolder.GetPath())) &&
         host::FlushFolder(source.GetPath()) && Follow(change, change.to, change.from);
}

bool SRosterTurn::FinishComeOrGo(const SRosterChange& change) {
  const SFileSpec& own = change.toFolder;
  const std::optional<bool> isThere = IsThereForGood(own);
  if (!isThere) return false;
  SFileSpec(change.GetAsidePath(own)).Delete(true);  // first: it makes room on a full disk
  if (*isThere) return AddIndexEntry(ParentOf(own), MakeEntry(change.level, change.to, own));
  return RemoveIndexEntry(ParentOf(own), own.GetName()) && TellDeleted(change);
}
