// How a table comes to be, is opened, checked and packed. Its rows are the business of table.cpp.
#include <algorithm>
#include <cstring>
#include <map>

#include "engines/tables/table.h"
#include "host/base/clock.h"
#include "host/base/hash.h"
#include "host/base/text.h"

namespace tables {
namespace {

// The head of the file is for other programs; we only recognise the table by it. Numbers have the
// lowest byte first. Behind it come the columns, a byte 0x0D, and the rows; behind those a byte
// 0x1A.
struct Head {
  uint8_t version;  // says whether there are memos
  uint8_t year, month, day;
  uint32_t rowCount;
  uint16_t headerLength;
  uint16_t rowLength;
  uint8_t free1[4];
  uint32_t generation;  // ours, in a part that is free for all uses
  uint8_t free2[8];
  uint8_t hasTags;  // in a form that others know: never
  uint8_t characters;
  uint8_t free3[2];
};
static_assert(sizeof(Head) == 32);
constexpr int64_t kCountPosition = offsetof(Head, rowCount);

struct ColumnHead {
  char name[11];
  char type;
  uint8_t free1[4];
  uint8_t width;
  uint8_t decimals;
  uint8_t flags;
  uint8_t free2[13];
};
static_assert(sizeof(ColumnHead) == 32);

constexpr uint8_t kPlain = 0x03;
constexpr uint8_t kWithMemos = 0xF5;
constexpr uint8_t kWesternEurope = 0x03;  // Windows-1252
constexpr uint8_t kBinary = 0x04;         // other programs must not take the bytes for text
constexpr char kEndOfColumns = 0x0D;
constexpr char kEndOfRows = 0x1A;
constexpr uint32_t kFirstGeneration = 1;
constexpr uint32_t kRowsAtOnce = 512;  // are read in one step
constexpr uint32_t kRowsInBlock = 8;   // fewer lie in a block of the disk than in one step

// A server is mostly back within half a minute, and is asked every few seconds.
constexpr int64_t kPatience = 30'000;
constexpr int64_t kNextLook = 3000;

bool HasMemos(const std::vector<Column>& columns) {
  for (const Column& column : columns) {
    if (column.type == 'M') return true;
  }
  return false;
}

template <class Part>
void Append(std::string* bytes, const Part& part) {
  bytes->append(reinterpret_cast<const char*>(&part), sizeof part);
}

std::string MakeHeader(const std::vector<Column>& columns, uint32_t rowCount, uint32_t generation) {
  const host::LocalTime now = host::GetLocalTime();
  Head head{};
  head.version = HasMemos(columns) ? kWithMemos : kPlain;
  head.year = static_cast<uint8_t>(now.year - 1900);
  head.month = static_cast<uint8_t>(now.month);
  head.day = static_cast<uint8_t>(now.day);
  head.rowCount = rowCount;
  head.headerLength = static_cast<uint16_t>((columns.size() + 1) * sizeof(ColumnHead) + 1);
  head.rowLength = 1;
  for (const Column& column : columns) head.rowLength += static_cast<uint16_t>(column.width);
  head.generation = generation;
  head.characters = kWesternEurope;

  std::string bytes;
  Append(&bytes, head);
  for (const Column& column : columns) {
    ColumnHead entry{};
    std::memcpy(entry.name, column.name.data(), column.name.size());
    entry.type = column.type;
    entry.width = static_cast<uint8_t>(column.width);
    entry.decimals = static_cast<uint8_t>(column.decimals);
    entry.flags = column.type == 'M' ? kBinary : 0;
    Append(&bytes, entry);
  }
  return bytes + kEndOfColumns;
}

// Whether a file that begins so has these columns. A few bytes may have been damaged; another table
// differs in more. What other programs may write in their own way doesn't count.
bool IsHeadOf(const std::vector<Column>& columns, const std::string& head) {
  constexpr int kMostDamaged = 4;
  const std::string right = MakeHeader(columns, 0, 0);
  int damaged = head.size() < right.size() ? kMostDamaged + 1 : head.back() != right.back();
  const auto compare = [&](size_t from, size_t to) {
    for (size_t at = from; at < to && at < head.size(); ++at) damaged += head[at] != right[at];
  };
  compare(0, offsetof(Head, year));
  compare(offsetof(Head, headerLength), offsetof(Head, free1));
  for (size_t at = sizeof(Head); at + 1 < right.size(); at += sizeof(ColumnHead)) {
    compare(at, at + offsetof(ColumnHead, free1));
    compare(at + offsetof(ColumnHead, width), at + offsetof(ColumnHead, flags));
  }
  return damaged <= kMostDamaged;
}

// Whether the file, if there is one, can be read to its end. None that is in use is longer.
bool CanRead(const std::string& path) {
  host::FileInfo info;
  const host::FileError error = host::GetFileInfo(path, &info);
  return error == host::FileError::kNotFound ||
         (error == host::FileError::kNone && info.size > host::kLongestContent) ||
         host::LoadFile(path, host::kLongestContent).has_value();
}

bool AreGood(const std::vector<Column>& columns) {
  for (const Column& column : columns) {
    if (column.name.empty() || column.name.size() > 10 || column.width < 1 || column.width > 254) {
      return false;
    }
  }
  return !columns.empty() && columns.size() <= 255;
}

}  // namespace

bool Table::Create(const std::string& path, const std::vector<Column>& columns,
                   const std::vector<TagSpec>& tags, const TableContent& content) {
  host::FileInfo info;
  if (!AreGood(columns) || host::GetFileInfo(path + ".dbf", &info) != host::FileError::kNotFound) {
    return false;
  }
  // The rows' file comes last and whole: as long as it isn't there, there is no table.
  const std::string beside = path + ".new";
  const std::string memos =
      content.memos.empty() ? MemoFile::MakeEmpty(kFirstGeneration) : content.memos;
  const std::string head = MakeHeader(columns, content.count, kFirstGeneration);
  const bool isWritten =
      (!HasMemos(columns) || host::SaveFile(path + ".fpt", memos) == host::FileError::kNone) &&
      host::SaveFile(beside, head + content.rows + kEndOfRows) == host::FileError::kNone;
  if (!isWritten || !host::Move(beside, path + ".dbf")) {
    host::RemoveFile(beside);
    return false;
  }
  if (tags.empty()) return true;
  if (const auto table = Open(path, columns, true); table && table->CreateTags(tags)) return true;
  for (const char* extension : {".cdx", ".fpt", ".dbf"}) host::RemoveFile(path + extension);
  return false;
}

Table::~Table() {
  CloseTags();
  Flush();
  FlushToDisk();
}

std::unique_ptr<Table> Table::Open(const std::string& path, const std::vector<Column>& columns,
                                   bool alone, State* state) {
  std::unique_ptr<Table> table(new Table);
  table->path_ = path;
  table->name_ = host::ToUpper(path.substr(path.find_last_of("/\\") + 1));
  table->alone_ = alone;
  const State found = table->OpenFiles(columns);
  if (state) *state = found;
  if (found != State::kGood) return nullptr;
  table->LoadEnd();
  table->position_ = 0;
  return table;
}

std::optional<TableContent> Table::Rescue(const std::string& path,
                                          const std::vector<Column>& columns) {
  const int64_t start = host::Now();
  for (std::set<uint32_t> missed;; host::Wait(kNextLook)) {
    std::optional<TableContent> content = CollectOnce(path, columns);
    if (!content || content->lost.empty()) return content;
    // What has been read and isn't there won't come back.
    const bool isLastLook =
        host::Now() - start >= kPatience || (CanRead(path + ".dbf") && CanRead(path + ".fpt"));
    if (isLastLook && std::ranges::includes(missed, content->lost)) return content;
    missed.merge(content->lost);
  }
}

std::optional<TableContent> Table::CollectOnce(const std::string& path,
                                               const std::vector<Column>& columns) {
  Table table;
  table.path_ = path;
  table.alone_ = true;
  const State state = table.OpenFiles(columns);
  if (state == State::kMissing || state == State::kUnavailable) return std::nullopt;
  // Of a file that isn't known to be this table nothing can be said: it has lost even its head.
  const int64_t size = table.file_.GetSize();
  if (size < table.headerLength_ || table.ReadHead() != State::kGood) {
    return TableContent{.lost = {0}};
  }
  table.rowCount_ = table.CountRows(size);
  std::set<uint32_t> doubles;
  if (table.FindDoubles(&doubles) == Walk::kFailed) return std::nullopt;
  return table.Collect(kFirstGeneration, doubles);
}

Table::State Table::OpenFiles(const std::vector<Column>& columns) {
  columns_ = columns;
  rowLength_ = 1;  // the mark of deleted rows
  for (Column& column : columns_) {
    column.offset = static_cast<int>(rowLength_);
    rowLength_ += column.width;
  }
  fields_.reserve(columns_.size());
  for (const Column& column : columns_) fields_.emplace_back(*this, column);
  memos_.resize(columns_.size());

  const host::FileError error = file_.Open(path_ + ".dbf", GetMode());
  if (error == host::FileError::kNotFound) return State::kMissing;
  if (error != host::FileError::kNone) return State::kUnavailable;
  State state = ReadHead();
  if (state == State::kGood) state = OpenMemos();
  if (state != State::kGood) return state;
  const auto repair = [&] {
    state = RepairEnd();
    return true;
  };
  return WhileAlone(repair) ? state : State::kUnavailable;
}

Table::State Table::ReadHead() {
  headerLength_ = static_cast<int64_t>((columns_.size() + 1) * sizeof(ColumnHead) + 1);
  std::string head(static_cast<size_t>(headerLength_), 0);
  const int64_t length = file_.ReadAt(0, head.data(), headerLength_);
  // Nothing speaks against a head that can't be read, and the rows behind it show what is lost.
  if (length < std::min(file_.GetSize(), headerLength_)) return State::kGood;
  head.resize(static_cast<size_t>(length));
  if (!IsHeadOf(columns_, head)) return State::kDamaged;
  std::memcpy(&generation_, head.data() + offsetof(Head, generation), sizeof generation_);
  return State::kGood;
}

// Brings the end of the file in order after a program was killed or the power failed. The length of
// the file decides how many rows there are. Nothing changes in a file that has lost more than a
// power cut takes.
Table::State Table::RepairEnd() {
  const int64_t size = file_.GetSize();
  if (size < headerLength_) return State::kDamaged;
  rowCount_ = CountRows(size);
  const int64_t end = GetOffset(rowCount_ + 1);
  uint32_t stored = 0;
  char mark = 0;
  file_.ReadAt(kCountPosition, &stored, sizeof stored);
  file_.ReadAt(end, &mark, sizeof mark);
  // Rows that never reached the disk leave the mark behind those before them.
  const bool isCutOff = stored > rowCount_ + 1 && mark != kEndOfRows;
  const bool isTooLong = size > GetOffset(kMostRows + 1) + 1;
  std::set<uint32_t> doubles;
  if (isCutOff || isTooLong || !HasRowsOfTags() || FindDoubles(&doubles) != Walk::kWhole ||
      !doubles.empty()) {
    return State::kDamaged;
  }
  if (size > end + 1) file_.SetSize(end);
  if (stored != rowCount_) WriteCount(rowCount_);
  return State::kGood;
}

// How many rows a file of that size has, without lost ones at its end.
uint32_t Table::CountRows(int64_t size) const {
  const int64_t room = (size - headerLength_) / rowLength_;
  uint32_t count = static_cast<uint32_t>(std::min<int64_t>(room, kMostRows));
  std::string rows;
  while (count > 0) {
    const uint32_t before = count - std::min(count, kRowsAtOnce);
    rows.resize((count - before) * rowLength_);
    const int64_t length = std::ssize(rows);
    if (file_.ReadAt(GetOffset(before + 1), rows.data(), length) != length) return count;
    for (; count > before; --count) {
      if (!IsLost(std::string_view(rows).substr((count - before - 1) * rowLength_, rowLength_))) {
        return count;
      }
    }
  }
  return count;
}

// Whether the row, or a part of it, never reached the disk or was lost there: it is full of zeros.
// We write none, and a single wrong bit makes no two of them.
bool Table::IsLost(std::string_view row) {
  constexpr std::string_view kZeros("\0\0", 2);
  return row.find(kZeros, 1) != row.npos;
}

// Shows the rows in their order. `lost` gets the places of those that can't be shown.
Table::Walk Table::ForEachRow(const UseRow& use, std::set<uint32_t>* lost) const {
  if (file_.GetSize() < headerLength_) return Walk::kFailed;
  const uint32_t count = GetRowCount();
  Walk walk = Walk::kWhole;
  std::string rows, row;
  for (uint32_t first = 1; first <= count; first += kRowsAtOnce) {
    rows.resize(std::min(kRowsAtOnce, count - first + 1) * rowLength_);
    const int64_t size = static_cast<int64_t>(rows.size());
    const bool isRead = file_.ReadAt(GetOffset(first), rows.data(), size) == size;
    // What lies beside a bad block can still be read.
    for (int64_t at = 0; at < size && !isRead; at += kRowsInBlock * rowLength_) {
      const int64_t length = std::min<int64_t>(kRowsInBlock * rowLength_, size - at);
      if (file_.ReadAt(GetOffset(first) + at, rows.data() + at, length) == length) continue;
      std::fill_n(rows.data() + at, length, '\0');
      // A server that is away may take long to say so, each time.
      if (!file_.IsAt(path_ + ".dbf")) return Walk::kFailed;
    }
    for (size_t at = 0; at < rows.size(); at += rowLength_) {
      const uint32_t place = first + static_cast<uint32_t>(at / rowLength_);
      row.assign(rows, at, rowLength_);
      if (!IsLost(row)) {
        use(place, row);
        continue;
      }
      walk = Walk::kRowsLost;
      if (lost) lost->insert(place);
    }
  }
  return walk;
}

// A large school has more memos than could be collected.
bool Table::HasAllRows() const {
  bool areMemosRead = true;
  std::string memo;
  const auto read = [&](uint32_t, const std::string& row) {
    for (const Column& column : columns_) {
      const bool isNeeded = column.type == 'M' && row[0] != '*';
      areMemosRead = areMemosRead && (!isNeeded || ReadMemo(column, row, &memo));
    }
  };
  return ForEachRow(read) == Walk::kWhole && areMemosRead;
}

// Whether a table to which others refer still has the rows with which its tags were closed. A bad
// disk changes some, but neither time nor size; whatever else changes them does.
bool Table::HasRowsOfTags() {
  IndexFile tags;
  if (!HasOwn() || !tags.Open(path_ + ".cdx", GetMode())) return true;
  const IndexFile::TableState closed = tags.GetTableState();
  const std::optional<IndexFile::TableState> now = GetState();
  return !now || closed.modified != now->modified || closed.size != now->size ||
         closed.sum == now->sum;
}

// The rows that have something in common which each should have for itself.
Table::Walk Table::FindDoubles(std::set<uint32_t>* doubles) const {
  if (!HasOwn()) return Walk::kWhole;
  std::map<std::string, uint32_t> numbers, names;
  const auto compare = [&](std::map<std::string, uint32_t>* others, std::string own, uint32_t row) {
    const auto [other, isNew] = others->emplace(std::move(own), row);
    if (!isNew) doubles->insert({other->second, row});
  };
  return ForEachRow([&](uint32_t place, const std::string& row) {
    if (row[0] == '*') return;
    std::string name;
    for (const Column& column : columns_) {
      const std::string text = row.substr(column.offset, column.width);
      if (column.own == Column::Own::kPartOfName) name += host::ToUpper(text);
      if (column.own != Column::Own::kNumber) continue;
      const double number = ToNumber(text);
      if (number != 0) compare(&numbers, FormatNumber(number, column.width, 0), place);
    }
    if (!name.empty()) compare(&names, std::move(name), place);
  });
}

// The day of the last change goes along, which is what other programs keep there.
bool Table::WriteCount(uint32_t count) {
  const std::string header = MakeHeader({}, count, 0);
  constexpr int64_t kStart = offsetof(Head, year);
  constexpr int64_t kLength = kCountPosition + sizeof count - kStart;
  return file_.WriteAt(kStart, header.data() + kStart, kLength) == kLength;
}

Table::State Table::OpenMemos() {
  if (!HasMemos(columns_)) return State::kGood;
  const host::FileError error = memoFile_.Open(path_ + ".fpt", GetMode());
  if (error == host::FileError::kNotFound) return State::kDamaged;
  if (error != host::FileError::kNone) return State::kUnavailable;
  // Memos that are gone would give their numbers to new ones, which the old rows then showed.
  if (!memoFile_.HasHead()) return State::kDamaged;
  const bool fits = memoFile_.GetGeneration() == generation_;
  return fits || FinishPack() ? State::kGood : State::kUnavailable;
}

// The rows that aren't marked deleted, with their memos, but without some. Nothing when the file is
// away.
std::optional<TableContent> Table::Collect(uint32_t generation,
                                           const std::set<uint32_t>& without) const {
  TableContent content{0, {}, MemoFile::MakeEmpty(generation)};
  constexpr int64_t kMostMemos = host::kLongestContent - int64_t{2} * MemoFile::kLongestMemo;
  const auto add = [&](uint32_t place, const std::string& old) {
    ShowProgress(place, rowCount_);
    if (old[0] == '*' || without.contains(place)) return;
    std::string row = old, memo;
    for (const Column& column : columns_) {
      if (column.type != 'M') continue;
      // Damaged rows may all name one large memo.
      const bool isRead = ReadMemo(column, old, &memo) && std::ssize(content.memos) <= kMostMemos;
      if (!isRead) content.lost.insert(place);
      // The number of a memo that isn't there would mean another one from now on.
      std::string number(column.width, ' ');
      if (isRead && !memo.empty()) {
        number = FormatNumber(MemoFile::AppendTo(&content.memos, memo), column.width, 0);
      }
      row.replace(column.offset, column.width, number);
    }
    content.rows += row;
    ++content.count;
  };
  const bool isThere = ForEachRow(add, &content.lost) != Walk::kFailed;
  return isThere ? std::optional(std::move(content)) : std::nullopt;
}

// Packing changes two files, and the program may be killed between them. The new memos wait in a
// file beside the old ones until the new rows are in place; from then on only they fit, and whoever
// opens the table next puts them there.
bool Table::Pack() {
  if (!alone_ || !Flush()) return false;
  const bool hasMemos = HasMemos(columns_);
  const uint32_t generation =
      1 + (hasMemos ? std::max(generation_, memoFile_.GetGeneration()) : generation_);
  const std::optional<TableContent> content = Collect(generation);
  if (!content || !content->lost.empty()) return false;
  if (content->count == rowCount_) return true;

  if (hasMemos && host::SaveFile(path_ + ".fpn", content->memos) != host::FileError::kNone)
    return false;
  const std::string head = MakeHeader(columns_, content->count, generation);
  if (!file_.Replace(head + content->rows + kEndOfRows)) return false;
  generation_ = generation;
  rowCount_ = content->count;
  LoadEnd();
  return (!hasMemos || FinishPack()) && (!index_ || BuildTags());
}

// True when no memos are left that wait for their turn.
bool Table::FinishPack() {
  const std::string beside = path_ + ".fpn";
  host::FileInfo info;
  if (host::GetFileInfo(beside, &info) == host::FileError::kNotFound) return true;
  const std::optional<std::string> memos = host::LoadFile(beside, host::kLongestContent);
  const bool isHeadRead = generation_ != 0;  // or nobody can tell which memos the rows mean
  if (!alone_ || !memos || !isHeadRead) return false;
  if (MemoFile::GetGeneration(*memos) == generation_ && !memoFile_.Replace(*memos)) return false;
  host::RemoveFile(beside);
  return true;
}

// --- Several processes

bool Table::WaitForLock(int64_t position, bool alone) {
  // Others need a turn for some microseconds, or for a second when they build an index.
  constexpr int kAttempts = 5000;
  for (int attempt = 0; attempt < kAttempts; ++attempt) {
    if (alone_ || file_.LockRange(position, 1, alone)) return true;
    host::Wait(2);
  }
  return false;
}

// Does the work if nobody else has the table open, and keeps newcomers out until it is done. False
// when it fails, or when the door can't be had; true when others are there.
bool Table::WhileAlone(const std::function<bool()>& work) {
  if (!WaitForLock(kDoorLock, true)) return false;
  const bool isAlone = alone_ || file_.LockRange(kPresenceLock, 1, true);
  const bool isDone = !isAlone || work();
  const bool isPresent = alone_ || file_.LockRange(kPresenceLock, 1, false);
  Unlock(kDoorLock, 1);
  return isDone && isPresent;
}

Table::Turn::Turn(Table& table, bool change) : table_(table), change_(change) {
  if (table_.turns_++ > 0) {
    good_ = true;
    return;
  }
  good_ = Take();
  if (good_ && table_.index_ && table_.index_->IsDamaged()) {
    change_ = true;
    table_.Unlock(kTurnLock, 1);
    good_ =
        Take() && (!table_.index_->IsDamaged() || table_.BuildTags()) && table_.index_->Begin(true);
  }
}

bool Table::Turn::Take() {
  return table_.WaitForLock(kTurnLock, change_) &&
         (!table_.index_ || table_.index_->Begin(change_));
}

Table::Turn::~Turn() {
  if (--table_.turns_ > 0) return;
  if (good_ && table_.index_) table_.index_->End(change_);
  table_.Unlock(kTurnLock, 1);
}

// --- The file with the tags

// Nothing when it can't be told.
std::optional<IndexFile::TableState> Table::GetState() const {
  host::FileInfo info;
  if (host::GetFileInfo(path_ + ".dbf", &info) != host::FileError::kNone) return std::nullopt;
  // The tags know nothing of rows that came from behind all locks.
  if (info.size >= GetOffset(GetRowCount() + 2)) return std::nullopt;
  IndexFile::TableState state{info.modified, info.size};
  // A bad disk changes rows and not their time. Where others refer to them, each byte counts.
  const auto add = [&](uint32_t, const std::string& row) {
    state.sum = state.sum * 31 + host::HashBytes(row);
  };
  return !HasOwn() || ForEachRow(add) == Walk::kWhole ? std::optional(state) : std::nullopt;
}

bool Table::OpenTags() {
  CloseTags();
  index_ = std::make_unique<IndexFile>();
  const auto fitToRows = [this] {
    return (!index_->IsDamaged() && index_->GetTableState() == GetState()) || BuildTags();
  };
  const bool isGood =
      index_->Open(path_ + ".cdx", GetMode()) && ParseTags() && WhileAlone(fitToRows);
  if (!isGood) DropTags();
  return isGood;
}

bool Table::CreateTags(const std::vector<TagSpec>& tags) {
  CloseTags();
  // Others would go on with the old file, and nobody would find what the other one adds.
  bool isMade = false;
  WhileAlone([&] {
    index_ = std::make_unique<IndexFile>();
    // A new index counts as damaged, so that the first turn builds it.
    isMade = index_->Create(path_ + ".cdx", tags, GetMode()) && ParseTags() && Turn(*this, true);
    return isMade;
  });
  if (!isMade) DropTags();
  return isMade;
}

bool Table::ParseTags() {
  const Expression::Source source{name_, columns_};
  tags_.clear();
  for (int i = 0; i < index_->GetTagCount(); ++i) {
    const TagSpec& spec = index_->GetSpec(i);
    Tag tag{Expression::Parse(spec.key, {&source, 1}), nullptr};
    if (!tag.key || tag.key->GetKeyWidth() < 1 || tag.key->GetKeyWidth() > kWidestKey) return false;
    if (!spec.filter.empty()) {
      tag.filter = Expression::Parse(spec.filter, {&source, 1});
      if (!tag.filter || tag.filter->GetType() != 'L') return false;
    }
    index_->SetWidth(i, tag.key->GetKeyWidth() + sizeof(uint32_t));
    tags_.push_back(std::move(tag));
  }
  return true;
}

// One tag after the other: reading the rows once for all of them would save no time that can be
// measured, and take 80 MB more for a million rows.
bool Table::BuildTags() {
  return index_->Rebuild([this](int tag, std::string* entries, bool* lacksRows) {
    std::string entry;
    const uint32_t count = GetRowCount();
    const auto add = [&](uint32_t row, const std::string& bytes) {
      ShowProgress(tag * count + row, GetTagCount() * count);
      if (GetEntry(tag, bytes, row, &entry)) *entries += entry;
    };
    const Walk walk = ForEachRow(add);
    *lacksRows = *lacksRows || walk != Walk::kWhole;
    return walk != Walk::kFailed;
  });
}

void Table::CloseTags() {
  if (!index_) return;
  Flush();
  // Who closes last writes down that the tags fit the table. Nothing to say when nothing changed.
  WhileAlone([this] {
    const IndexFile::TableState unknown;
    if (!index_->Begin(false) || index_->GetTableState() != unknown) return true;
    const bool isGood = !index_->IsDamaged() && IsWhole() && FlushToDisk();
    return index_->SetTableState(isGood ? GetState().value_or(unknown) : unknown);
  });
  DropTags();
}

void Table::DropTags() {
  index_.reset();
  tags_.clear();
  selectedTag_ = kNoTag;
}

}  // namespace tables
