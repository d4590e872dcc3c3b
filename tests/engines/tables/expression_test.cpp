#include "engines/tables/expression.h"

#include <gmock/gmock.h>

namespace tables {
namespace {

// Two tables that both have an ID; one row of each.
const std::vector<Column> kResults = {{"ID", 'N', 4, 0, 1},
                                      {"CLASSID", 'N', 4, 0, 5},
                                      {"DATESTAMP", 'D', 8, 0, 9},
                                      {"SPEED", 'N', 6, 2, 17}};
const std::vector<Column> kStudents = {
    {"ID", 'N', 4, 0, 1}, {"LASTNAME", 'C', 6, 0, 5}, {"PRESENT", 'L', 1, 0, 11}};
const Expression::Source kSources[] = {{"MASTERRS", kResults}, {"STUDENT", kStudents}};
const char* const kRows[] = {"    7  1220010307 -1.50",
                             "*   9L\xe9"
                             "e   T"};

TEST(Expression, GivesTexts) {
  const struct {
    const char* text;
    const char* value;
  } cases[] = {
      {"STR(ID,10,0)", "         7"},
      {"STR(ClassID, 6, 1) + UPPER(LastName)",
       "  12.0L\xe9"
       "E   "},
      {"STR(ID,1,0)+\"x\"", "7x"},
      {"STR(CLASSID,1,0)", "*"},  // doesn't fit
      {"DATESTAMP", "20010307"},
      {"STUDENT->LASTNAME",
       "L\xe9"
       "e   "},
      {"STOD(\"2001\")", "2001    "},
      {"ALLTRIM(\"  a b \")+\"-\"+ALLTRIM(LASTNAME)+\".\"",
       "a b-L\xe9"
       "e."},
  };
  for (const auto& [text, value] : cases) {
    const auto expression = Expression::Parse(text, kSources);
    ASSERT_TRUE(expression) << text;
    EXPECT_EQ(expression->ToText(kRows), value) << text;
  }
}

TEST(Expression, Decides) {
  const struct {
    const char* text;
    bool value;
  } cases[] = {
      {"CLASSID=12.AND.ID=7 .AND. .NOT.DELETED()", true},
      {"CLASSID=12.AND.ID=8", false},
      {"ID=7", true},  // the first table's
      {"STUDENT->ID=9", true},
      {"ID>=8", false},
      {"ID<=7", true},
      {"SPEED=-1.5", true},
      {"LASTNAME=\"L\xe9"
       "e\"",
       true},                     // filled with blanks
      {"LASTNAME=\"L\"", false},  // not "begins with"
      {"LASTNAME=\"\"", false},
      {"\"\"=\"   \"", true},
      {"DATESTAMP>=STOD(\"20010307\") .AND. DATESTAMP<=STOD(\"20010307\")", true},
      {"DATESTAMP<=STOD(\"20010231\")", false},
      {"DATESTAMP<=STOD(\"\")", false},
      {".NOT.(ID=7 .AND. DELETED())", true},
      {"PRESENT", true},
  };
  for (const auto& [text, value] : cases) {
    const auto expression = Expression::Parse(text, kSources);
    ASSERT_TRUE(expression) << text;
    EXPECT_EQ(expression->GetType(), 'L');
    EXPECT_EQ(expression->IsTrue(kRows), value) << text;
  }
}

TEST(Expression, RefusesWhatItDoesNotUnderstand) {
  for (const char* text :
       {"", "NOBODY", "ID=", "ID=\"7\"", "ID+ID", "ID .AND. ID=1", "UPPER(ID)", "STR(LASTNAME,1,0)",
        "STR(ID,-1,0)", "STR(ID)", "\"open", "(ID=1", "ID=1)", "ID=1 garbage", "TEACHER->ID=1",
        ".NOT.ID", "LASTNAME=\"Al \"Ace\"\""}) {
    EXPECT_FALSE(Expression::Parse(text, kSources)) << text;
  }
  std::string deep;
  for (int i = 0; i < 100000; ++i) deep += "UPPER(";
  EXPECT_FALSE(Expression::Parse(deep, kSources));
  EXPECT_FALSE(Expression::Parse(std::string(100000, '('), kSources));
}

TEST(Expression, MakesKeysThatSortLikeTheirValues) {
  const auto expression = Expression::Parse("SPEED", kSources);
  std::string last;
  for (const char* speed : {"-99.00", " -1.50", " -0.50", "  0.00", "  0.25", "  9.00", " 10.00"}) {
    const std::string row = std::string(17, ' ') + speed;
    const char* const rows[] = {row.c_str(), nullptr};
    std::string key;
    expression->AppendKey(rows, &key);
    EXPECT_EQ(static_cast<int>(key.size()), expression->GetKeyWidth());
    EXPECT_LT(last, key) << speed;
    last = key;
  }
}

}  // namespace
}  // namespace tables
