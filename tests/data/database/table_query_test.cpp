// The general half of the database: catalogue, row archive, queries and locks, over a small table
// of its own.
#include "data/database/table_query.h"

#include "data/database/relation_query.h"
#include "tests/data/database/database_fixture.h"

namespace {

using testing::ElementsAre;

// Has a column of every type, and knows its values by name.
class Sheet : public SDob {
 public:
  uint32_t id = 0;
  SString name;
  int32_t number = 0;
  double real = 0;
  bool yes = false;
  SString day;
  std::vector<int32_t> packed;

 protected:
  void TransferValues(IDobArchive& archive) override {
    archive.Transfer("ID", id);
    archive.Transfer("Name", name);
    archive.Transfer("Number", number);
    archive.Transfer("Real", real);
    archive.Transfer("Yes", yes);
    archive.Transfer("Day", day);
    archive.BeginGroup("Packed");
    uint16_t count = static_cast<uint16_t>(packed.size());
    archive.Transfer("Count", count);
    packed.resize(count);
    for (int i = 0; i < count; ++i) {
      archive.BeginList(static_cast<uint16_t>(i));
      archive.Transfer(nullptr, packed[i]);
      archive.EndList();
    }
    archive.EndGroup();
  }
};

class TableQueryTest : public DatabaseTest {
 protected:
  static void Declare(STableConnection& connection, const std::string& folder) {
    connection.SetFolder(folder);
    connection.AddTable("Sheet");
    connection.AddField("sheet", "ID", 'N', 10, 0);
    connection.AddField("sheet", "Name", 'C', 12, 0);
    connection.AddField("sheet", "Number", 'N', 6, 0);
    connection.AddField("sheet", "Real", 'N', 8, 2);
    connection.AddField("sheet", "Yes", 'L', 0, 0);
    connection.AddField("sheet", "Day", 'D', 0, 0);
    connection.AddField("sheet", "Packed", 'B', 0, 0);
    connection.AddTag("sheet", "IDTag", "STR(ID,10,0)");
    connection.AddTag("sheet", "NameTag", "UPPER(Name)");
  }
  void SetUp() override {
    Declare(connection_, folder_);
    std::vector<std::string> made;
    ASSERT_TRUE(connection_.ProvideTables(&made));
    connection_.SetExclusive(false);
    ASSERT_TRUE(connection_.Open());
    query_ = Make(connection_);
    ASSERT_TRUE(query_->Open());
    query_->BindDob(&row_);
    query_->SetNewRecordDob(&added_);
    query_->SetExampleDob(&example_);
  }
  static std::unique_ptr<STableQuery> Make(STableConnection& connection) {
    return std::make_unique<STableQuery>(connection,
                                         STableQuery::Setup{"Sheet", "NameTag", "ID", "IDTag"});
  }
  bool Add(const char* name) {
    added_.name = name;
    return query_->Append();
  }
  std::vector<uint32_t> Ids() {
    std::vector<uint32_t> ids;
    for (query_->Top(); !query_->Eof(); query_->Skip(1)) ids.push_back(row_.id);
    return ids;
  }

  STableConnection connection_{host_};
  Sheet row_, added_, example_;
  std::unique_ptr<STableQuery> query_;
};

TEST_F(TableQueryTest, KeepsAnObjectOfAllTypes) {
  added_.name = "Zo\xeb";
  added_.number = -77;
  added_.real = 12.345;
  added_.yes = true;
  added_.day = "20010307";
  added_.packed = {1, -2, 300000};
  ASSERT_TRUE(query_->Append());
  row_ = Sheet();
  ASSERT_TRUE(query_->Top());
  EXPECT_EQ(row_.id, 1u);
  EXPECT_STREQ(row_.name, "Zo\xeb         ");
  EXPECT_EQ(row_.number, -77);
  EXPECT_EQ(row_.real, 12.35);
  EXPECT_TRUE(row_.yes);
  EXPECT_STREQ(row_.day, "20010307");
  EXPECT_EQ(row_.packed, added_.packed);

  // What a column can't take is left out, and what is packed later and shorter is read as such.
  added_.name = "longer than the column";
  added_.number = 1234567;
  added_.packed = {5};
  ASSERT_TRUE(query_->Append());
  EXPECT_STREQ(row_.name, SString(' ', 12));
  EXPECT_EQ(row_.number, 0);
  EXPECT_THAT(row_.packed, ElementsAre(5));
}

TEST_F(TableQueryTest, MovesWritesAndFinds) {
  for (const char* name : {"carl", "Ann", "Bob"}) ASSERT_TRUE(Add(name));
  EXPECT_THAT(Ids(), ElementsAre(2, 3, 1));
  EXPECT_FALSE(query_->Skip(1));
  ASSERT_TRUE(query_->Top());
  EXPECT_FALSE(query_->Skip(-1));
  EXPECT_EQ(row_.id, 2u);

  // A changed object is written before the move.
  row_.name = "Zack";
  row_.SetDirty(true);
  ASSERT_TRUE(query_->Top());
  EXPECT_THAT(Ids(), ElementsAre(3, 1, 2));

  example_.name = "BOB";
  EXPECT_TRUE(query_->FindByExample());
  EXPECT_EQ(row_.id, 3u);
  example_.name = "Bo";
  EXPECT_FALSE(query_->FindByExample());
  EXPECT_EQ(row_.id, 3u);  // the next one
  EXPECT_EQ(query_->RecordCount(), 3);

  // The numbers of deleted rows at the end are given out again.
  query_->SetTag("IDTag");
  query_->Bottom();
  EXPECT_TRUE(query_->SetDeleted(true));
  EXPECT_TRUE(query_->SetDeleted(true));
  ASSERT_TRUE(Add("Dora"));
  EXPECT_THAT(Ids(), ElementsAre(1, 2, 3));
  EXPECT_EQ(query_->RecordCount(), 4);
}

// Somebody else holds a lock for a while: the program tries once a second, and asks after ten
// times.
TEST_F(TableQueryTest, WaitsForLocksOfOthers) {
  ASSERT_TRUE(Add("Ann"));
  STableConnection others(host_);
  Declare(others, folder_);
  others.SetExclusive(false);
  ASSERT_TRUE(others.Open());
  const auto holder = Make(others);
  ASSERT_TRUE(holder->Open());
  query_->UnlockRecord();  // the row that was appended
  ASSERT_TRUE(holder->LockAll());

  const int64_t start = host::Now();
  host_.onIdle = [&] {
    if (host::Now() - start > 3500) holder->Unlock();
  };
  EXPECT_TRUE(query_->LockRecord());
  EXPECT_EQ(host::Now() - start, 4000);
  EXPECT_TRUE(host_.questions.empty());
  query_->UnlockRecord();

  host_.onIdle = nullptr;
  ASSERT_TRUE(holder->LockAll());
  host_.answers = {true, false};
  const int64_t secondStart = host::Now();
  EXPECT_FALSE(Add("Bob"));
  EXPECT_EQ(host::Now() - secondStart, 30000);  // ten attempts and twenty
  EXPECT_EQ(host_.questions.size(), 2u);
  EXPECT_EQ(host_.busy, 0);
  EXPECT_EQ(query_->RecordCount(), 1);

  // A change that can't be written stays, and the query with it.
  query_->Top();
  row_.name = "Anna";
  row_.SetDirty(true);
  EXPECT_FALSE(query_->Bottom());
  EXPECT_TRUE(row_.IsDirty());
  holder->Unlock();
  EXPECT_TRUE(query_->Top());
  EXPECT_STREQ(row_.name, "Anna        ");
}

// Every table is a relation of one.
TEST_F(TableQueryTest, RelationsAreWrittenOnlyWhileTheyAreLocked) {
  for (const char* name : {"carl", "Ann", "Bob"}) ASSERT_TRUE(Add(name));
  query_->Close();
  STableRelationQuery relation(connection_, "Sheet");
  relation.BindDob(&row_);
  relation.SetTag("NameTag");
  ASSERT_TRUE(relation.SetQuery("ID>=2"));
  ASSERT_TRUE(relation.Open());
  EXPECT_EQ(row_.id, 2u);
  EXPECT_FALSE(relation.SetQuery("NOBODY=1"));
  EXPECT_TRUE(relation.Skip(1));
  EXPECT_EQ(row_.id, 3u);
  EXPECT_TRUE(relation.Skip(1));
  EXPECT_TRUE(relation.Eof());
  EXPECT_FALSE(relation.Skip(1));

  ASSERT_TRUE(relation.Top());
  row_.name = "Zack";
  row_.SetDirty(true);
  EXPECT_FALSE(relation.LockRecord());
  EXPECT_FALSE(relation.Bottom());
  EXPECT_TRUE(row_.IsDirty());

  // It asks after each attempt.
  STableConnection others(host_);
  Declare(others, folder_);
  others.SetExclusive(false);
  ASSERT_TRUE(others.Open());
  const auto holder = Make(others);
  ASSERT_TRUE(holder->Open() && holder->LockAll());
  host_.answers = {true, false};
  EXPECT_FALSE(relation.LockAll());
  EXPECT_EQ(host_.questions.size(), 2u);
  holder->Unlock();
  ASSERT_TRUE(relation.LockAll());
  EXPECT_TRUE(relation.LockRecord());
  ASSERT_TRUE(relation.Top());
  EXPECT_EQ(row_.id, 3u);
  ASSERT_TRUE(relation.Bottom());
  EXPECT_STREQ(row_.name, "Zack        ");
  ASSERT_TRUE(relation.SetQuery("ID=9"));
  EXPECT_TRUE(relation.Eof());
}

TEST_F(TableQueryTest, ClosesWithItsConnection) {
  ASSERT_TRUE(Add("Ann"));
  row_.name = "Anna";
  row_.SetDirty(true);
  connection_.Close();
  EXPECT_FALSE(query_->IsOpen());
  EXPECT_FALSE(query_->Top());
  EXPECT_FALSE(Add("Bob"));
  ASSERT_TRUE(connection_.Open());
  ASSERT_TRUE(query_->Open());
  EXPECT_TRUE(query_->Top());
  EXPECT_STREQ(row_.name, "Anna        ");
}

TEST_F(TableQueryTest, CatalogueRefusesWhatDoesNotFit) {
  EXPECT_FALSE(connection_.AddTable("Late"));
  STableConnection connection(host_);
  EXPECT_FALSE(connection.Open());
  EXPECT_TRUE(connection.AddTable("Class"));
  EXPECT_FALSE(connection.AddTable("CLASS"));
  EXPECT_FALSE(connection.AddRelation("class", "Class"));  // every table is one
  const struct {
    char type;
    int width, decimals;
    bool isGood;
  } cases[] = {{'N', 10, 8, true},  {'N', 10, 9, false},  {'N', 1, 0, false}, {'N', 20, 0, false},
               {'C', 254, 0, true}, {'C', 255, 0, false}, {'D', 99, 0, true}, {'X', 5, 0, false}};
  for (const auto& [type, width, decimals, isGood] : cases) {
    const std::string name = std::string(1, type) + std::to_string(width + decimals);
    EXPECT_EQ(connection.AddField("class", name, type, width, decimals), isGood) << name;
    EXPECT_FALSE(connection.AddField("Class", name, 'X', width, decimals));
  }
  EXPECT_EQ(connection.FindTable("class")->FindField("D99")->width, 8);
  EXPECT_FALSE(connection.AddField("Nowhere", "ID", 'N', 10, 0));
  EXPECT_FALSE(connection.AddTag("Nowhere", "Tag", "ID"));
  EXPECT_FALSE(connection.AddRelationSlave("Class", "Class", "ID", "Class", "", false));
}

TEST_F(TableQueryTest, NothingThatHasRowsIsEverCreatedAnew) {
  ASSERT_TRUE(Add("Ann"));
  connection_.Close();
  std::vector<std::string> made;
  EXPECT_TRUE(connection_.ProvideTables(&made));
  EXPECT_THAT(made, testing::IsEmpty());
  const std::optional<std::string> rows = host::LoadFile(folder_ + "SHEET.dbf");
  std::filesystem::remove(folder_ + "SHEET.fpt");
  EXPECT_FALSE(connection_.Open());
  EXPECT_TRUE(connection_.ProvideTables(&made));
  EXPECT_THAT(made, ElementsAre("SHEET.dbf"));
  EXPECT_EQ(host::LoadFile(folder_ + "SHEET.dbf.damaged"), rows);
  EXPECT_TRUE(connection_.Open());
}

}  // namespace
