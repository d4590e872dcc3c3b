#include <cstring>
#include <functional>
#include <map>
#include <numeric>
#include <random>

#include "tests/engines/tables/table_fixture.h"

namespace tables {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

TEST_F(TableTest, KeepsItsRowsInSeveralOrders) {
  auto table = Make();
  ASSERT_TRUE(table);
  ASSERT_TRUE(Add(*table, 1, 2, "bob"));
  ASSERT_TRUE(Add(*table, 2, 1, "Carl"));
  ASSERT_TRUE(Add(*table, 3, 2, "Ann"));
  ASSERT_TRUE(Add(*table, 4, 1, "ann"));
  EXPECT_THAT(Ids(*table, ""), ElementsAre(1, 2, 3, 4));
  EXPECT_THAT(Ids(*table, "nametag"), ElementsAre(3, 4, 1, 2));  // equal keys in order of the rows
  EXPECT_THAT(Ids(*table, "ClNameTag"), ElementsAre(4, 2, 3, 1));

  // A change moves the row in every tag, whatever is selected.
  table->GoTo(1);
  table->FindField("NAME")->SetText("Aaron");
  ASSERT_TRUE(table->Flush());
  EXPECT_THAT(Ids(*table, "NAMETAG"), ElementsAre(1, 3, 4, 2));

  table.reset();
  table = Open();
  ASSERT_TRUE(table);
  EXPECT_THAT(Ids(*table, "CLNAMETAG"), ElementsAre(4, 2, 1, 3));
}

TEST_F(TableTest, MovesToItsEndsAndNoFurther) {
  auto table = Make();
  EXPECT_TRUE(table->GoToFirst());
  EXPECT_TRUE(table->IsAtEnd());
  for (int id : {1, 2, 3}) ASSERT_TRUE(Add(*table, id, 4 - id, "x"));
  table = nullptr;
  table = Open();
  table->SelectTag(table->FindTag("#CLIDTAG"));
  EXPECT_TRUE(table->Skip(-1));  // before any move
  EXPECT_EQ(Id(*table), 3);
  for (const char* tag : {"", "#CLIDTAG"}) {
    SCOPED_TRACE(tag);
    table->SelectTag(table->FindTag(tag));
    const int first = *tag ? 3 : 1;
    table->GoToFirst();
    EXPECT_EQ(Id(*table), first);
    table->Skip(-1);
    EXPECT_EQ(Id(*table), first);
    table->Skip(2);
    EXPECT_EQ(Id(*table), 4 - first);
    table->Skip(1);
    EXPECT_TRUE(table->IsAtEnd());
    EXPECT_EQ(table->GetPosition(), 4u);
    EXPECT_EQ(table->FindField("NAME")->GetText(), std::string(40, ' '));
    EXPECT_EQ(Id(*table), 0);
    table->Skip(-2);
    EXPECT_EQ(Id(*table), 2);
    table->GoToLast();
    EXPECT_EQ(Id(*table), 4 - first);
  }
  EXPECT_FALSE(table->GoTo(4));
  EXPECT_TRUE(table->IsAtEnd());
}

TEST_F(TableTest, DeletedRowsLeaveTheTagsAndTheWalkGoesOn) {
  auto table = Make();
  for (int id = 1; id <= 6; ++id) ASSERT_TRUE(Add(*table, id, 1, "x"));
  table->SelectTag(table->FindTag("IDTAG"));
  for (table->GoToFirst(); !table->IsAtEnd(); table->Skip(1)) {
    if (Id(*table) % 3 != 0) table->SetDeleted(true);
  }
  EXPECT_THAT(Ids(*table, "IDTAG"), ElementsAre(3, 6));
  EXPECT_THAT(Ids(*table, "#CLIDTAG"), ElementsAre(1, 2, 3, 4, 5, 6));

  ASSERT_TRUE(table->Pack());
  EXPECT_EQ(table->GetRowCount(), 2u);
  EXPECT_THAT(Ids(*table, "#CLIDTAG"), ElementsAre(3, 6));
  ASSERT_TRUE(Add(*table, 7, 1, "x"));
  EXPECT_THAT(Ids(*table, "IDTAG"), ElementsAre(3, 6, 7));
}

TEST_F(TableTest, FindsByKey) {
  auto table = Make();
  for (int id : {10, 20, 30}) ASSERT_TRUE(Add(*table, id, 1, "x"));
  table->SelectTag(table->FindTag("IDTAG"));
  const auto find = [&table](int id) {
    table->StartAppend();
    table->FindField("ID")->SetNumber(id);
    return table->Seek(table->GetKey());
  };
  EXPECT_TRUE(find(20));
  EXPECT_EQ(Id(*table), 20);
  EXPECT_FALSE(find(21));
  EXPECT_EQ(Id(*table), 30);
  EXPECT_FALSE(find(31));
  EXPECT_TRUE(table->IsAtEnd());
  EXPECT_EQ(table->GetRowCount(), 3u);  // the rows that were begun are gone without a trace
}

TEST_F(TableTest, RefusesWhatDoesNotFitAColumn) {
  auto table = Make();
  ASSERT_TRUE(Add(*table, 1, 1, "x"));
  Field& name = *table->FindField("NAME");
  EXPECT_TRUE(name.SetText(std::string(40, 'a')));
  EXPECT_FALSE(name.SetText(std::string(41, 'b')));
  EXPECT_EQ(name.GetText(), std::string(40, 'a'));
  Field& speed = *table->FindField("SPEED");
  EXPECT_TRUE(speed.SetNumber(-12.345));
  EXPECT_EQ(speed.GetText(), "-12.35");
  EXPECT_FALSE(speed.SetNumber(1234));
  EXPECT_EQ(speed.GetNumber(), -12.35);
  table->GoToEnd();
  EXPECT_FALSE(name.SetText("nobody"));
}

TEST_F(TableTest, KeepsMemosByteForByte) {
  auto table = Make();
  std::string bytes(65535, 0);
  for (size_t i = 0; i < bytes.size(); ++i) bytes[i] = static_cast<char>(i * 7);
  ASSERT_TRUE(Add(*table, 1, 1, "a", bytes));
  ASSERT_TRUE(Add(*table, 2, 1, "b"));
  ASSERT_TRUE(Add(*table, 3, 1, "c", "short"));
  table->FindField("NOTES")->ChangeMemo()->append("er");
  const auto notes = [&table](uint32_t row) {
    table->GoTo(row);
    return table->FindField("NOTES")->GetText();
  };
  EXPECT_EQ(notes(1), bytes);
  EXPECT_EQ(notes(2), "");
  EXPECT_EQ(notes(3), "shorter");

  // Packing keeps the memos of the rows that stay, and gives back the room of the others.
  table->GoTo(1);
  table->SetDeleted(true);
  ASSERT_TRUE(table->Pack());
  EXPECT_LT(std::filesystem::file_size(path_ + ".fpt"), 1000u);
  table.reset();
  table = Open();
  EXPECT_EQ(notes(1), "");
  EXPECT_EQ(notes(2), "shorter");

  // A row whose memo is lost doesn't get that of another one.
  ASSERT_TRUE(Add(*table, 4, 1, "d", "lost"));
  ASSERT_TRUE(Add(*table, 5, 1, "e", "kept"));
  table->GoTo(1);
  table->SetDeleted(true);
  table.reset();
  std::string memos = *host::LoadFile(path_ + ".fpt");
  EXPECT_EQ(memos[memos.find("lost") - 5], 0);  // its kind: other programs see no text in it
  memos[memos.find("lost") - 4] = '\x7f';       // its length
  host::SaveFile(path_ + ".fpt", memos);
  table = Open();
  ASSERT_TRUE(table->Pack());
  EXPECT_EQ(notes(1), "shorter");
  EXPECT_EQ(notes(2), "");
  EXPECT_EQ(notes(3), "kept");
}

// The same thousands of random changes to a table and to a plain map: large enough for trees of
// three levels.
TEST_F(TableTest, StaysRightUnderManyChanges) {
  auto table = Make();
  std::mt19937 random(1);
  std::map<int, std::string> names;  // by row
  for (int step = 0; step < 6000; ++step) {
    const std::string name = "child " + std::to_string(random() % 3000) + std::string(20, 'x');
    if (step % 1000 == 999) {  // many at once, some of them for the second time
      std::vector<uint32_t> rows(step / 4);
      std::iota(rows.rbegin(), rows.rend(), step / 4);
      if (step % 2000 == 999) std::ranges::reverse(rows);  // so that they follow one another
      ASSERT_TRUE(table->DeleteRows(rows));
      std::erase_if(names, [&](const auto& own) {
        return std::ranges::find(rows, static_cast<uint32_t>(own.first)) != rows.end();
      });
    }
    if (names.empty() || random() % 3 != 0) {
      ASSERT_TRUE(Add(*table, static_cast<int>(table->GetRowCount()) + 1, 1, name));
      names[Id(*table)] = name;
      continue;
    }
    const int row = std::next(names.begin(), random() % names.size())->first;
    ASSERT_TRUE(table->GoTo(row));
    if (random() % 2) {
      table->SetDeleted(true);
      names.erase(row);
    } else {
      ASSERT_TRUE(table->FindField("NAME")->SetText(name));
      names[row] = name;
    }
  }
  std::vector<std::pair<std::string, int>> sorted;
  for (const auto& [row, name] : names) sorted.emplace_back(name, row);
  std::sort(sorted.begin(), sorted.end());
  std::vector<int> expected;
  for (const auto& [name, row] : sorted) expected.push_back(row);
  EXPECT_EQ(Ids(*table, "NAMETAG"), expected);

  std::vector<int> backwards;
  for (table->GoToLast();; table->Skip(-1)) {
    if (!backwards.empty() && backwards.back() == Id(*table)) break;
    backwards.push_back(Id(*table));
  }
  std::reverse(backwards.begin(), backwards.end());
  EXPECT_EQ(backwards, expected);

  table.reset();
  table = Open();
  EXPECT_EQ(Ids(*table, "NAMETAG"), expected);
  ASSERT_TRUE(table->CreateTags(Tags()));
  EXPECT_EQ(Ids(*table, "NAMETAG"), expected);
}

TEST_F(TableTest, RebuildsTagsThatDoNotFitTheRows) {
  auto table = Make();
  for (int id : {3, 1, 2}) ASSERT_TRUE(Add(*table, id, 1, "x"));
  table.reset();

  // Somebody works without the tags.
  table = Table::Open(path_, Columns(), true);
  ASSERT_TRUE(Add(*table, 0, 1, "y"));
  table.reset();
  EXPECT_THAT(Ids(*Open(), "IDTAG"), ElementsAre(0, 1, 2, 3));

  // The file is damaged in the middle: it is noticed when it is used.
  std::string bytes = *host::LoadFile(path_ + ".cdx");
  const std::string good = bytes;
  for (size_t i = 4096; i < bytes.size(); i += 3) bytes[i] = static_cast<char>(i);
  host::SaveFile(path_ + ".cdx", bytes);
  EXPECT_THAT(Ids(*Open(), "IDTAG"), ElementsAre(0, 1, 2, 3));

  // Not ours at all: the caller has to make a new one.
  host::SaveFile(path_ + ".cdx", "garbage");
  EXPECT_FALSE(Open());
  table = Table::Open(path_, Columns(), true);
  EXPECT_EQ(table->FindTag("IDTAG"), Table::kNoTag);
  ASSERT_TRUE(table->CreateTags(Tags()));
  EXPECT_THAT(Ids(*table, "IDTAG"), ElementsAre(0, 1, 2, 3));
}

// The highest number may be that of a lost row, and must not be given out again.
TEST_F(TableTest, KnowsNoLastRowWhileSomeAreLost) {
  auto table = Make();
  for (int id : {1, 9, 2}) ASSERT_TRUE(Add(*table, id, 1, "x"));
  table.reset();
  std::string rows = *host::LoadFile(path_ + ".dbf"), bytes;
  rows.replace(rows.find("         9"), 10, 10, '\0');
  host::SaveFile(path_ + ".dbf", rows);
  table = Open();
  ASSERT_TRUE(table);
  EXPECT_FALSE(table->ReadLastRow(table->FindTag("IDTAG"), &bytes));
}

// A bad disk changes rows, and the file keeps its time. The tags are built anew when they are used,
// and the search goes on as if nothing had been.
TEST_F(TableTest, TagsThatContradictTheRowsAreBuiltAnew) {
  auto table = Make();
  for (int id = 1; id <= 9; ++id) ASSERT_TRUE(Add(*table, id, 1, "x"));
  table.reset();
  const auto time = std::filesystem::last_write_time(path_ + ".dbf");
  std::string bytes = *host::LoadFile(path_ + ".dbf");
  const size_t head = 32 + 32 * Columns().size() + 1, row = (bytes.size() - head) / 9;
  bytes[head + 1 * row] = '*';
  bytes[head + 3 * row + 9] = '1';   // makes its number 14
  bytes[head + 4 * row + 20] = '2';  // and of its class
  host::SaveFile(path_ + ".dbf", bytes);
  const std::string tags = *host::LoadFile(path_ + ".cdx");
  const auto open = [&] {
    std::filesystem::last_write_time(path_ + ".dbf", time);
    host::SaveFile(path_ + ".cdx", tags);
    return Open();
  };

  EXPECT_THAT(Ids(*open(), "IDTAG"), ElementsAre(1, 3, 5, 6, 7, 8, 9, 14));
  table = open();
  const auto findClass = [&](int id) {
    table->StartAppend();
    table->FindField("CLASSID")->SetNumber(id);
    table->SelectTag(table->FindTag("#CLIDTAG"));
    return table->FindRows(table->GetSelectedTag(), table->GetKey());
  };
  EXPECT_THAT(findClass(1), ElementsAre(1, 2, 3, 4, 6, 7, 8, 9));
  EXPECT_THAT(findClass(2), ElementsAre(5));
  EXPECT_EQ(table->GetReadFailures(), 0u);
}

// Pages that are whole by themselves, but lie in each other's places: they lead in circles, and
// have entries twice or in no order. Somebody may even have made them fit.
TEST_F(TableTest, TagsThatLeadInCirclesEndSomewhere) {
  auto table = Make();
  constexpr int kRows = 900;
  std::vector<int> ids(kRows);
  std::iota(ids.begin(), ids.end(), 1);
  for (int id : ids) ASSERT_TRUE(Add(*table, id, id % 7, "child " + std::to_string(id)));
  table.reset();
  const std::string good = *host::LoadFile(path_ + ".cdx");
  constexpr size_t kPage = 4096;
  const auto seal = [](std::string* bytes, size_t page) {
    uint64_t sum = page / kPage, word;
    for (size_t at = 8; at < kPage; at += 8) {
      std::memcpy(&word, bytes->data() + page + at, 8);
      sum = (sum ^ word) * 0x9E3779B97F4A7C15;
      sum ^= sum >> 32;
    }
    std::memcpy(bytes->data() + page, &sum, 8);
  };
  std::mt19937 random(2);
  const auto anyPage = [&] { return kPage * (1 + random() % (good.size() / kPage - 1)); };
  for (int round = 0; round < 80; ++round) {
    SCOPED_TRACE(round);
    const bool fits = round % 2 != 0;
    std::string bytes = good;
    for (int i = 0; i < 1 + round % 5; ++i) {
      const size_t page = anyPage();
      bytes.replace(page, kPage, good, anyPage(), kPage);
      if (fits) seal(&bytes, page);
    }
    host::SaveFile(path_ + ".cdx", bytes);
    table = Open();
    for (const char* tag : {"IDTAG", "NAMETAG", "#CLIDTAG"}) {
      std::vector<int> found = Ids(*table, tag);
      table->GoToLast();
      for (size_t i = 0; i <= ids.size(); ++i) table->Skip(-1);
      if (!fits) {
        ASSERT_EQ(Id(*table), found[0]);
      }
      std::ranges::sort(found);
      ASSERT_TRUE(fits ? std::ranges::adjacent_find(found) == found.end() : found == ids);
    }
    table.reset();
  }
}

TEST_F(TableTest, TagsWithEntriesOfAnotherLengthAreBuiltAnew) {
  auto table = Make();
  for (int id : {3, 1, 2}) ASSERT_TRUE(Add(*table, id, 1, "x"));
  table.reset();
  for (const size_t width : {1, 7, 4000, 60000}) {
    SCOPED_TRACE(width);
    host::FileInfo info;
    host::GetFileInfo(path_ + ".dbf", &info);
    IndexFile index;
    ASSERT_TRUE(index.Create(path_ + ".cdx", Tags(), host::File::Mode::kWrite));
    for (int tag = 0; tag < index.GetTagCount(); ++tag) index.SetWidth(tag, width);
    ASSERT_TRUE(index.Rebuild([](int, std::string*, bool*) { return true; }));
    ASSERT_TRUE(index.SetTableState({info.modified, info.size}));
    index.Close();
    EXPECT_THAT(Ids(*Open(), "IDTAG"), ElementsAre(1, 2, 3));
  }
}

// What is damaged isn't touched, and what can still be read of it serves a new table.
TEST_F(TableTest, TellsWhatIsLeftOfADamagedTable) {
  std::vector<Column> columns = Columns();
  columns[0].own = Column::Own::kNumber;
  ASSERT_TRUE(Make());
  {
    auto table = Open();
    for (int id = 1; id <= 9; ++id)
      ASSERT_TRUE(Add(*table, id, 1, "x", "notes " + std::to_string(id)));
  }
  const std::string good = *host::LoadFile(path_ + ".dbf");
  const size_t head = 32 + 32 * columns.size() + 1, row = (good.size() - head) / 9;
  const struct {
    const char* what;
    std::function<void()> damage;
    std::vector<int> left;
  } cases[] = {
      {"cut off",
       [&] { std::filesystem::resize_file(path_ + ".dbf", head + 4 * row + 5); },
       {1, 2, 3, 4}},
      {"hollow",
       [&] { std::filesystem::resize_file(path_ + ".dbf", int64_t{15} << 40); },
       {1, 2, 3, 4, 5, 6, 7, 8, 9}},
      {"a block of zeros",
       [&] {
         std::string bytes = good;
         bytes.replace(head + 3 * row + 9, 2 * row, 2 * row, '\0');
         host::SaveFile(path_ + ".dbf", bytes);
       },
       {1, 2, 3, 7, 8, 9}},
      {"two with one number",
       [&] {
         std::string bytes = good;
         bytes[head + 4 * row + 10] = '8';
         host::SaveFile(path_ + ".dbf", bytes);
       },
       {1, 2, 3, 4, 6, 7, 9}},
  };
  for (const auto& [what, damage, left] : cases) {
    SCOPED_TRACE(what);
    host::SaveFile(path_ + ".dbf", good);
    damage();
    const auto size = std::filesystem::file_size(path_ + ".dbf");
    Table::State state;
    EXPECT_FALSE(Table::Open(path_, columns, true, &state));
    EXPECT_EQ(state, Table::State::kDamaged);
    const TableContent content = Table::Rescue(path_, columns).value();
    EXPECT_EQ(std::filesystem::file_size(path_ + ".dbf"), size);

    const std::string other = folder_ + std::string(what, 3);
    ASSERT_TRUE(Table::Create(other, columns, Tags(), content));
    auto table = Table::Open(other, columns, true);
    ASSERT_TRUE(table && table->OpenTags());
    EXPECT_EQ(Ids(*table, "IDTAG"), left);
    table->GoToLast();
    EXPECT_EQ(table->FindField("NOTES")->GetText(), "notes " + std::to_string(left.back()));
  }
  host::File held;
  ASSERT_EQ(held.Open(path_ + ".dbf", host::File::Mode::kWrite), host::FileError::kNone);
  EXPECT_FALSE(Table::Rescue(path_, columns)) << "nobody knows what is left";
}

// They are more than can be collected at once.
TEST_F(TableTest, HasAllRowsOfAHugeSchool) {
  TableContent content{.memos = MemoFile::MakeEmpty(1)};
  const uint32_t memo =
      MemoFile::AppendTo(&content.memos, std::string(MemoFile::kLongestMemo, 'x'));
  std::string row(1 + 10 + 10 + 40 + 8 + 6, ' ');
  row += FormatNumber(memo, 10, 0);
  for (; content.count * MemoFile::kLongestMemo <= host::kLongestContent; ++content.count) {
    content.rows += row;
  }
  ASSERT_TRUE(Table::Create(path_, Columns(), {}, content));
  EXPECT_TRUE(Table::Open(path_, Columns(), true)->HasAllRows());
}

TEST_F(TableTest, IsCreatedOnlyWhereThereIsNone) {
  ASSERT_TRUE(Add(*Make(), 1, 1, "x"));
  EXPECT_FALSE(Table::Create(path_, Columns(), Tags()));
  EXPECT_EQ(Open()->GetRowCount(), 1u);

  path_ = folder_ + "OTHER";
  EXPECT_FALSE(Table::Create(path_, Columns(), {{"BAD", "NOBODY", ""}}));
  EXPECT_FALSE(std::filesystem::exists(path_ + ".dbf"));
  host::SaveFile(path_ + ".cdx", "left behind");
  EXPECT_TRUE(Make());
}

TEST_F(TableTest, TrustsTheLengthOfTheFile) {
  auto table = Make();
  for (int id : {1, 2, 3}) ASSERT_TRUE(Add(*table, id, 1, "x"));
  table.reset();
  const auto edit = [this](auto change) {
    std::string bytes = *host::LoadFile(path_ + ".dbf");
    change(bytes);
    host::SaveFile(path_ + ".dbf", bytes);
  };
  const auto storedCount = [this] { return (*host::LoadFile(path_ + ".dbf"))[4]; };

  edit([](std::string& bytes) { bytes[4] = 1; });
  EXPECT_EQ(Open()->GetRowCount(), 3u);
  EXPECT_EQ(storedCount(), 3);

  // Cut off in the middle of a row, and a row of which only the length reached the disk.
  edit([](std::string& bytes) { bytes.resize(bytes.size() - 20); });
  EXPECT_EQ(Open()->GetRowCount(), 2u);
  edit([](std::string& bytes) { bytes.append(200, 0); });
  EXPECT_EQ(Open()->GetRowCount(), 2u);
  ASSERT_TRUE(Add(*Open(), 4, 1, "x"));
  EXPECT_THAT(Ids(*Open(), ""), ElementsAre(1, 2, 4));
}

// What the head says is known anyway, so no bit of it can cost a row; nor can the mark of a row.
TEST_F(TableTest, NeedsNoHeadToKnowItsRows) {
  auto table = Make();
  for (int id : {1, 2, 3}) ASSERT_TRUE(Add(*table, id, 1, "x", "notes"));
  table.reset();
  const std::string good = *host::LoadFile(path_ + ".dbf");
  const size_t headLength = 32 + 32 * Columns().size() + 1;
  std::vector<size_t> places(headLength);
  std::iota(places.begin(), places.end(), 0);
  const size_t rowLength = (good.size() - headLength) / 3;
  for (size_t row = 0; row < 3; ++row) places.push_back(headLength + row * rowLength);
  std::mt19937 random(1);
  for (const size_t place : places) {
    SCOPED_TRACE(place);
    std::string bytes = good;
    bytes[place] = static_cast<char>(bytes[place] ^ 1 << random() % 8);
    host::SaveFile(path_ + ".dbf", bytes);
    table = Open();
    ASSERT_TRUE(table);
    ASSERT_THAT(Ids(*table, "IDTAG"), ElementsAre(1, 2, 3));
    ASSERT_TRUE(table->GoTo(3));
    ASSERT_EQ(table->FindField("NOTES")->GetText(), "notes");
    table.reset();
    ASSERT_EQ(host::LoadFile(path_ + ".dbf")->size(), good.size());
  }
}

TEST_F(TableTest, LeavesWhatItDoesNotUnderstand) {
  using State = Table::State;
  const auto open = [this] {
    State state;
    EXPECT_FALSE(Table::Open(path_, Columns(), true, &state));
    return state;
  };
  EXPECT_EQ(open(), State::kMissing);
  ASSERT_TRUE(Add(*Make(), 1, 1, "x"));
  const std::string good = *host::LoadFile(path_ + ".dbf");
  std::vector<Column> columns = Columns();
  columns[2].name = "FIRSTNAME";
  ASSERT_TRUE(Table::Create(folder_ + "OTHER", columns, {}));
  const std::string others = *host::LoadFile(folder_ + "OTHER.dbf");
  for (const std::string& bytes :
       {std::string(), good.substr(0, 100), std::string(good.size(), 0), others}) {
    host::SaveFile(path_ + ".dbf", bytes);
    EXPECT_EQ(open(), State::kDamaged);
    EXPECT_EQ(host::LoadFile(path_ + ".dbf"), bytes);
  }
  host::SaveFile(path_ + ".dbf", good);
  host::SaveFile(path_ + ".fpt", "");
  EXPECT_EQ(open(), State::kDamaged);
}

TEST(Column, CountsDays) {
  EXPECT_EQ(ToDay("00010101"), 1);
  EXPECT_EQ(ToDate(ToDay("20240229")), "20240229");
  EXPECT_EQ(ToDay("20240301") - ToDay("20240228"), 2);
  for (const char* none : {"", "20230229", "2001Jan0", "        ", "20011301"}) {
    EXPECT_EQ(ToDay(none), 0) << none;
  }
  EXPECT_EQ(ToDate(0), "        ");
}

}  // namespace
}  // namespace tables
