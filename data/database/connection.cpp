#include "data/database/connection.h"

#include <algorithm>
#include <array>

#include "data/database/query.h"
#include "data/database/texts.h"
#include "host/base/clock.h"
#include "host/base/files.h"
#include "host/base/text.h"
#include "maker/people/records.h"

namespace {

template <class Items>
auto FindByName(const Items& items, std::string_view name) -> decltype(items[0].get()) {
  for (const auto& item : items) {
    if (host::EqualNoCase(item->GetName(), name)) return item.get();
  }
  return nullptr;
}

// The width and decimals that a column of that type gets; false when they aren't allowed.
bool CheckWidth(char type, int* width, int* decimals) {
  switch (type) {
    case 'C':
      *decimals = 0;
      return *width >= 1 && *width <= 254;
    case 'N':
    case 'F':
      return *width <= 19 && *decimals >= 0 && *decimals <= std::min(15, *width - 2);
    case 'D':
    case 'L':
    case 'M':
    case 'B':
      *width = type == 'D' ? 8 : type == 'L' ? 1 : 10;
      *decimals = 0;
      return true;
    default:
      return false;
  }
}

}  // namespace

// --- The catalogue

bool STableConnection::SetFolder(const SString& path) {
  if (isOpen_) return false;
  folder_ = host::NativePath(path);
  if (!folder_.empty() && !folder_.ends_with(host::kSeparator)) folder_ += host::kSeparator;
  return true;
}

SCBTableInfo* STableConnection::FindTable(std::string_view name) const {
  return FindByName(tables_, name);
}

SCBRelationInfo* STableConnection::FindRelation(std::string_view name) const {
  return FindByName(relations_, name);
}

bool STableConnection::AddTable(std::string_view name) {
  if (isOpen_ || name.empty() || FindTable(name) || FindRelation(name)) return false;
  tables_.push_back(std::make_unique<SCBTableInfo>(host::ToUpper(name)));
  tables_.back()->progress = [this](uint32_t done, uint32_t all) {
    host_.ShowProgress(text::kSortingRecords, done, all);
  };
  return AddRelation(name, name);
}

bool STableConnection::AddField(std::string_view tableName, std::string_view name, char type,
                                int width, int decimals, tables::Column::Own own) {
  SCBTableInfo* const table = FindTable(tableName);
  if (isOpen_ || name.empty() || !table || table->FindField(name) ||
      !CheckWidth(type, &width, &decimals)) {
    return false;
  }
  table->fields.push_back({host::ToUpper(name), type, width, decimals, own});
  return true;
}

bool STableConnection::AddTag(std::string_view tableName, std::string_view name,
                              std::string_view expression) {
  SCBTableInfo* const table = FindTable(tableName);
  if (isOpen_ || name.empty() || expression.empty() || !table || table->FindTag(name)) return false;
  table->tags.push_back({host::ToUpper(name), host::ToUpper(expression)});
  return true;
}

bool STableConnection::AddRelation(std::string_view name, std::string_view master) {
  SCBTableInfo* const table = FindTable(master);
  if (isOpen_ || name.empty() || !table || FindRelation(name)) return false;
  relations_.push_back(std::make_unique<SCBRelationInfo>(host::ToUpper(name), *table));
  return true;
}

bool STableConnection::AddRelationSlave(std::string_view relationName, std::string_view master,
                                        std::string_view expression, std::string_view slave,
                                        std::string_view tag, bool isScan) {
  SCBRelationInfo* const relation = FindRelation(relationName);
  SCBTableInfo* const masterTable = FindTable(master);
  SCBTableInfo* const slaveTable = FindTable(slave);
  if (isOpen_ || !relation || !masterTable || !slaveTable || (expression.empty() && tag.empty()) ||
      !relation->HasMember(*masterTable) || relation->HasMember(*slaveTable) ||
      (!tag.empty() && !slaveTable->FindTag(tag))) {
    return false;
  }
  relation->AddMember(
      {slaveTable, masterTable, host::ToUpper(expression), host::ToUpper(tag), isScan});
  return true;
}

// --- Opening

bool STableConnection::Open() {
  indexesRebuilt_ = false;
  if (isOpen_) return true;
  isExclusive_ = wantsExclusive_;
  isOpen_ = !tables_.empty() && OpenItems();
  if (!isOpen_) Close();
  return isOpen_;
}

bool STableConnection::OpenItems() {
  for (const auto& table : tables_) {
    if (!table->Open(GetPath(*table), isExclusive_, openAll_)) return false;
    indexesRebuilt_ = indexesRebuilt_ || table->AreTagsNew();
  }
  return !openAll_ || std::all_of(relations_.begin(), relations_.end(),
                                  [](const auto& relation) { return relation->Open(); });
}

void STableConnection::Close() {
  while (!queries_.empty()) queries_.back()->Close();
  for (const auto& relation : relations_) relation->Close();
  for (const auto& table : tables_) table->Close();
  isOpen_ = false;
  openAll_ = true;
}

bool STableConnection::IsInPlace() const {
  const auto isInPlace = [](const auto& table) { return table->GetTable()->IsInPlace(); };
  return isOpen_ && std::ranges::all_of(tables_, isInPlace);
}

bool STableConnection::FlushToDisk() {
  return isOpen_ && std::ranges::all_of(tables_, [](const auto& table) {
           return table->GetTable()->FlushToDisk();
         });
}

uint32_t STableConnection::GetReadFailures() const {
  uint32_t count = 0;
  for (const auto& table : tables_) {
    if (table->IsOpen()) count += table->GetTable()->GetReadFailures();
  }
  return count;
}

// --- Files

bool STableConnection::SetAside(const SCBTableInfo& table) const {
  const std::string path = GetPath(table);
  return std::ranges::all_of(std::array{".dbf", ".fpt"}, [&](const char* extension) {
    const host::FileError error = host::File().Open(path + extension, host::File::Mode::kWrite);
    return error == host::FileError::kNotFound ||
           (error == host::FileError::kNone && MoveDamagedFileAside(path + extension));
  });
}

// The new table is whole before the old one goes: the disk may be full, or the computer be switched
// off at any moment. If that was between the two, this goes on with it.
bool STableConnection::Mend(const SCBTableInfo& table, tables::Table::State state,
                            std::vector<std::string>* made) const {
  using State = tables::Table::State;
  constexpr const char* kExtensions[] = {".fpt", ".cdx", ".dbf"};
  const std::string path = GetPath(table), draft = path + "_new";
  const auto isThere = [](const std::string& file) {
    host::FileInfo info;
    return host::GetFileInfo(file, &info) == host::FileError::kNone && info.isFile;
  };
  const auto removeDraft = [&] {
    for (const char* extension : kExtensions) host::RemoveFile(draft + extension);
  };
  // Its rows' file is made last.
  if (state != State::kMissing || !isThere(draft + ".dbf")) {
    removeDraft();
    const auto content = state == State::kMissing ? tables::TableContent() : table.Rescue(path);
    if (!content || !table.Create(draft, *content)) return false;
    const State now = table.Check(path);
    if (now != state) removeDraft();
    if (now == State::kGood) return true;  // the server was away for a moment
    if (now != state || !SetAside(table)) return false;
  }
  const bool isMade = std::ranges::all_of(kExtensions, [&](const char* extension) {
    if (!isThere(draft + extension)) return true;
    host::RemoveFile(path + extension);
    return host::Move(draft + extension, path + extension);
  });
  if (isMade) made->push_back(table.GetName() + ".dbf");
  return isMade;
}

bool STableConnection::ProvideTables(std::vector<std::string>* made) {
  using State = tables::Table::State;
  if (isOpen_) return false;
  // Two that do this at once would take each other's new tables for what an earlier one has left.
  constexpr int kAttempts = 10;
  const std::string turnFile = folder_ + kTurnFile;
  host::File turn;
  host::CreateFile(turnFile);
  const auto take = [&] {
    return turn.Open(turnFile, host::File::Mode::kWrite) != host::FileError::kInUse;
  };
  if (!TryFor(kAttempts, take)) return false;
  for (const auto& table : tables_) {
    // Whoever may write in the folder can put anything in place of a file.
    for (const char* extension : {".dbf", ".fpt", ".cdx"}) {
      const std::string path = GetPath(*table) + extension;
      host::FileInfo info;
      const bool isThere = host::GetFileInfo(path, &info) == host::FileError::kNone;
      if (isThere && !info.isFile && !MoveDamagedFileAside(path)) return false;
    }
    const State state = table->Check(GetPath(*table));
    if (state == State::kUnavailable) return false;
    if (state != State::kGood && !Mend(*table, state, made)) return false;
  }
  return true;
}

// --- Locks

bool STableConnection::TryFor(int attempts, const std::function<bool()>& attempt) {
  constexpr int64_t kInterval = 1000;
  constexpr int64_t kIdleInterval = 10;
  host_.RunIdleStep();
  for (int i = 0; i < attempts; ++i) {
    if (attempt()) return true;
    for (const int64_t start = host::Now(); host::Now() - start < kInterval;) {
      host::Wait(kIdleInterval);
      host_.RunIdleStep();
    }
  }
  return false;
}

bool STableConnection::AskRetry() {
  if (!host_.Ask(SDatabaseQuestion::kRetryLock, text::kDatabaseLocked)) return false;
  host_.RedrawScreen();
  return true;
}

bool STableConnection::LockTimed(const std::function<bool()>& attempt, bool showBusy) {
  constexpr int kFirstSeries = 10;
  constexpr int kLaterSeries = 20;
  for (int attempts = kFirstSeries; isOpen_; attempts = kLaterSeries) {
    if (showBusy) host_.BeginBusy();
    const bool isLocked = TryFor(attempts, attempt);
    if (showBusy) host_.EndBusy();
    if (isLocked) return true;
    if (!AskRetry()) return false;
  }
  return false;
}

bool STableConnection::LockUntimed(const std::function<bool()>& attempt) {
  while (isOpen_) {
    host_.RunIdleStep();
    if (attempt()) return true;
    if (!AskRetry()) return false;
  }
  return false;
}
