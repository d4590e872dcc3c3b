#include "engines/tables/relation.h"

#include "tests/engines/tables/table_fixture.h"

namespace tables {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Classes with their children: 1 has Ann and Bob, 2 has Carl, 3 nobody; Dora's class is gone.
class RelationTest : public TableTest {
 protected:
  void SetUp() override {
    const std::string path = folder_ + "CLASS";
    const std::vector<Column> columns = {{"ID", 'N', 10}, {"NAME", 'C', 10}};
    ASSERT_TRUE(Table::Create(path, columns, {{"IDTAG", "STR(ID,10,0)", ".NOT.DELETED()"}}));
    classes_ = Table::Open(path, columns, true);
    ASSERT_TRUE(classes_->OpenTags());
    for (int id : {1, 2, 3}) {
      classes_->StartAppend();
      classes_->FindField("ID")->SetNumber(id);
      classes_->FindField("NAME")->SetText("class " + std::to_string(id));
      ASSERT_TRUE(classes_->Append());
    }
    children_ = Make();
    Add(*children_, 11, 2, "Carl");
    Add(*children_, 12, 1, "Bob");
    Add(*children_, 13, 9, "Dora");
    Add(*children_, 14, 1, "Ann");
  }
  void TearDown() override {
    classes_.reset();
    children_.reset();
    TableTest::TearDown();
  }

  std::vector<std::string> List(Relation& relation) {
    std::vector<std::string> rows;
    for (relation.GoToFirst(); !relation.IsAtEnd(); relation.Skip(1)) {
      std::string row =
          children_->FindField("NAME")->GetText() + "/" + classes_->FindField("NAME")->GetText();
      row.erase(std::remove(row.begin(), row.end(), ' '), row.end());
      rows.push_back(row);
    }
    return rows;
  }

  std::unique_ptr<Table> classes_, children_;
};

TEST_F(RelationTest, EachRowMeetsItsOwn) {
  Relation relation(*children_);
  const int tag = classes_->FindTag("IDTAG");
  ASSERT_TRUE(relation.Join(*children_, "STR(CLASSID,10,0)", *classes_, tag, false));
  EXPECT_THAT(List(relation), ElementsAre("Carl/class2", "Bob/class1", "Dora/", "Ann/class1"));
  children_->SelectTag(children_->FindTag("NAMETAG"));
  EXPECT_THAT(List(relation), ElementsAre("Ann/class1", "Bob/class1", "Carl/class2", "Dora/"));

  // By a number that a tag knows, by a column of the other table, by both.
  ASSERT_TRUE(relation.SetFilter("CLASSID=1.AND..NOT.DELETED()"));
  EXPECT_THAT(List(relation), ElementsAre("Ann/class1", "Bob/class1"));
  ASSERT_TRUE(relation.SetFilter("CLASS->NAME=\"class 1\" .AND. NAME=\"Bob\""));
  EXPECT_THAT(List(relation), ElementsAre("Bob/class1"));
  ASSERT_TRUE(relation.SetFilter("CLASSID=9 .AND. CLASS->ID=1"));
  EXPECT_THAT(List(relation), IsEmpty());
  EXPECT_FALSE(relation.SetFilter("CLASSID=1 .AND. NOBODY=2"));
  ASSERT_TRUE(relation.SetFilter(""));
  ASSERT_TRUE(relation.SetSort("CLASS->NAME+NAME"));
  EXPECT_THAT(List(relation), ElementsAre("Dora/", "Ann/class1", "Bob/class1", "Carl/class2"));

  relation.GoToLast();
  relation.Skip(-10);
  EXPECT_EQ(Id(*children_), 13);
  relation.Skip(10);
  EXPECT_TRUE(relation.IsAtEnd());
  EXPECT_EQ(Id(*children_), 0);
}

TEST_F(RelationTest, EachRowMeetsAllOfItsOwn) {
  Relation relation(*classes_);
  const int tag = children_->FindTag("#CLIDTAG");
  ASSERT_TRUE(relation.Join(*classes_, "ID", *children_, tag, true));
  EXPECT_THAT(List(relation), ElementsAre("Bob/class1", "Ann/class1", "Carl/class2", "/class3"));
  EXPECT_FALSE(relation.Join(*classes_, "NAME", *children_, tag, true));  // a text for a number
}

}  // namespace
}  // namespace tables
