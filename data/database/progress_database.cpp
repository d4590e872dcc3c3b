#include "data/database/progress_database.h"

#include <algorithm>

#include "data/database/open_failure.h"
#include "data/database/roster_follower.h"
#include "data/database/texts.h"
#include "framework/foundation/dir_iterator.h"
#include "framework/foundation/pref_file.h"
#include "host/base/clock.h"

namespace {

bool HasStudents(SUserStore& store) {
  SLoginList classes;
  store.ReadClassList(&classes);
  return std::ranges::any_of(classes, [&](const SLoginNameObj& classLogin) {
    SLoginList students;
    return store.ReadStudentList(&students, classLogin) && !students.empty();
  });
}

}  // namespace

SProgressDatabase::SProgressDatabase(SUserStore& store, SDatabaseHost& host)
    : store_(store),
      host_(host),
      connection_(host),
      classes_(connection_),
      students_(connection_),
      errors_(connection_),
      results_(connection_),
      joinedResults_(connection_),
      follower_(std::make_unique<RosterFollower>(*this)),
      formerFollower_(store.SetEvents(*follower_)) {
  if (store.GetSettings().HasTeachers()) {
    teachers_ = std::make_unique<STPWDBTeacherQuery>(connection_);
  }
}

SProgressDatabase::~SProgressDatabase() { store_.SetEvents(formerFollower_); }

// --- Opening

SFileSpec SProgressDatabase::GetFolder(bool create) {
  SFileSpec folder = store_.GetTeachersFolder();
  if (!folder.IsFolder() || !folder.SetChild("Database")) return {};
  if (create && !folder.CreateFolder()) return {};
  folder.Refresh();
  return folder.IsFolder() ? folder : SFileSpec();
}

bool SProgressDatabase::OpenDatabase() {
  if (IsInPlace()) return true;
  CloseDatabase();
  if (!ConnectOrAsk()) return false;
  wasOpen_ = true;
  TellWhatIsLost();
  // What can't be finished now keeps only those waiting who need it; they try again.
  SRosterTurn::FinishNotedChange(store_);
  return true;
}

bool SProgressDatabase::ConnectOrAsk() {
  const SBusyCursor busy(host_);
  for (;;) {
    // What had to be repaired is opened once more, in the usual way. If that needs repair again, as
    // on a full disk, the database is used as it is.
    if (ConnectDatabase()) {
      if (!reconnectNeeded_) return true;
      CloseDatabase();
      if (ConnectDatabase()) return true;
    }
    const auto question = wasOpen_ ? SDatabaseQuestion::kRetryOpen : SDatabaseQuestion::kRetryStart;
    if (!AskToOpenAgain(question, text::kDatabaseNotOpened)) return false;
    DeleteIndexFiles();
  }
}

bool SProgressDatabase::AskToOpenAgain(SDatabaseQuestion question, STextId textId) {
  SFileSpec folder = GetFolder(false);
  if (!folder.IsFolder()) folder = store_.GetTeachersFolder();
  SString text = textId;
  if (folder.IsFolder()) text += "\n\n" + DescribeOpenFailure(connection_, folder);
  return host_.Ask(question, text);
}

bool SProgressDatabase::ConnectDatabase() {
  const SFileSpec folder = GetFolder(true);
  if (!folder.IsFolder()) return false;
  connection_.SetFolder(folder.GetPath());
  connection_.SetExclusive(!IsShared());
  if (IsShared()) WritePackDate(true);
  return OpenOrMend();
}

bool SProgressDatabase::OpenOrMend() {
  reconnectNeeded_ = false;
  if (connection_.Open()) {
    reconnectNeeded_ = connection_.IndexesRebuilt();
    return true;
  }
  connection_.SetExclusive(true);
  reconnectNeeded_ = connection_.ProvideTables(&made_) && connection_.Open();
  return reconnectNeeded_;
}

void SProgressDatabase::TellWhatIsLost() {
  const std::vector<std::string> made = std::exchange(made_, {});
  if (made.empty() || !HasStudents(store_)) return;
  SString files;
  for (const std::string& name : made) {
    files += (files.IsEmpty() ? "" : ", ") + SString(name);
  }
  store_.GetDialogs().Announce(SString().FormatArgs(text::kTablesDamaged, files));
}

bool SProgressDatabase::ReopenConnection(bool exclusive, bool openAll) {
  constexpr int kAttempts = 10;
  constexpr int64_t kInterval = 100;
  for (int attempt = 0; attempt < kAttempts; ++attempt) {
    connection_.Close();
    connection_.SetExclusive(exclusive);
    connection_.OpenAll(openAll);
    host_.RunIdleStep();
    if (connection_.Open()) return true;
    host::Wait(kInterval);
  }
  return false;
}

bool SProgressDatabase::ReopenAllQueries(bool exclusive, bool openAll) {
  if (exclusive) {
    if (ReopenConnection(true, openAll)) return true;
    ReopenAllQueries(false, true);
    return false;
  }
  while (!ReopenConnection(false, openAll)) {
    if (!AskToOpenAgain(SDatabaseQuestion::kRetryReopen, text::kDatabaseNotReopened)) return false;
  }
  return true;
}

// In steps, so that others don't wait long, and a program that is killed leaves few results without
// their errors.
bool SProgressDatabase::DeleteResults(std::vector<uint32_t> rows) {
  constexpr size_t kStep = 10000;
  const SReadWatch watch(*this);
  const SOpenQuery openResults(results_, SOpenQuery::kLocked);
  const SOpenQuery openErrors(errors_, SOpenQuery::kLocked);
  if (!openResults || !openErrors) return false;
  std::ranges::sort(rows);  // neighbours lie together in most tags
  for (size_t done = 0; done < rows.size(); done += kStep) {
    host_.ShowProgress(text::kDeletingRecords, done, rows.size());
    const auto first = rows.begin() + static_cast<ptrdiff_t>(done);
    const std::vector<uint32_t> some(first, first + std::min<ptrdiff_t>(kStep, rows.end() - first));
    std::vector<uint32_t> errors;
    for (const uint32_t row : some) {
      const double id = results_.ReadNumber(row, "ErrorID");
      if (id != 0) std::ranges::copy(errors_.FindRows("IDTag", id), std::back_inserter(errors));
    }
    std::ranges::sort(errors);
    if (!watch.IsAllRead() || !errors_.DeleteRows(errors) || !results_.DeleteRows(some)) {
      return false;
    }
  }
  return true;
}

// --- Optimising

void SProgressDatabase::OptimizeDatabase() {
  SString question = text::kAskOptimize;
  if (IsShared()) question = SString(text::kLeaveOtherCopies) + question;
  if (!host_.Ask(SDatabaseQuestion::kOptimize, question)) return;

  const SBusyCursor busy(host_);
  CloseDatabase();
  const bool isWhole = DeleteIndexFiles() && connection_.ProvideTables(&made_);
  const bool isDone = isWhole && PackAndReindexDatabase();
  if (!isDone) {
    ConnectDatabase();
    host_.Announce(SString(text::kNotOptimized) + SString(text::kLeaveOtherCopies) +
                   GetStore().GetAdvice());
  }
  TellWhatIsLost();
}

// False at the first file that can't be deleted, or that others are using.
bool SProgressDatabase::DeleteIndexFiles() {
  SDirIterator files(GetFolder(false), SDirIterator::kFiles | SDirIterator::kVisible, ".cdx");
  for (SFileSpec file; files.Next(&file);) {
    const bool isFree =
        host::File().Open(file.GetPath(), host::File::Mode::kWrite) == host::FileError::kNone;
    if (!isFree || !file.Delete()) return false;
  }
  return true;
}

template <class Work>
bool SProgressDatabase::ForEachTable(Work work) {
  bool isDone = true;
  for (STableQuery* query :
       {static_cast<STableQuery*>(teachers_.get()), static_cast<STableQuery*>(&classes_),
        static_cast<STableQuery*>(&students_), static_cast<STableQuery*>(&errors_),
        static_cast<STableQuery*>(&results_)}) {
    if (!query) continue;
    const SOpenQuery open(*query, SOpenQuery::kRead);
    isDone = open && work(*query) && isDone;
  }
  return isDone;
}

bool SProgressDatabase::PackAndReindexDatabase() {
  if (!ReopenAllQueries(true, false)) return false;
  const bool isPacked = ForEachTable([](STableQuery& query) { return query.Pack(); });
  if (!ForEachTable([](STableQuery& query) { return query.Reindex(); })) {
    host_.Announce(text::kNotReindexed);
  }
  ReopenAllQueries(!IsShared(), true);
  if (IsShared()) WritePackDate(false);
  return isPacked;
}

// The network editions note when the tables were packed last.
void SProgressDatabase::WritePackDate(bool create) {
  SFileSpec file = GetFolder(false);
  if (!file.IsFolder() || !file.SetChild("db.ini") || file.Exists() == create) return;
  SString now;
  now.SetULong(SDateTime::Now().GetValue());
  SPrefFile(file).SetValue("GENERAL", "PackDate", now);
}
