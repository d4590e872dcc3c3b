// A folder for one test, and a small table of children to put into it.
#pragma once

#include <gmock/gmock.h>

#include <filesystem>
#include <memory>
#include <string>
#include <vector>

#include "engines/tables/table.h"
#include "tests/support/test_folder.h"

namespace tables {

class TableTest : public testing::Test {
 protected:
  void TearDown() override { std::filesystem::remove_all(folder_); }

  static std::vector<Column> Columns() {
    return {{"ID", 'N', 10},  {"CLASSID", 'N', 10}, {"NAME", 'C', 40},
            {"BORN", 'D', 8}, {"SPEED", 'N', 6, 2}, {"NOTES", 'M', 10}};
  }
  static std::vector<TagSpec> Tags() {
    return {{"#CLIDTAG", "CLASSID", ""},
            {"IDTAG", "STR(ID,10,0)", ".NOT.DELETED()"},
            {"NAMETAG", "UPPER(NAME)", ".NOT.DELETED()"},
            {"CLNAMETAG", "STR(CLASSID,10,0)+UPPER(NAME)", ".NOT.DELETED()"}};
  }

  std::unique_ptr<Table> Open(bool alone = true) {
    std::unique_ptr<Table> table = Table::Open(path_, Columns(), alone);
    if (table && !table->OpenTags()) return nullptr;
    return table;
  }
  std::unique_ptr<Table> Make(bool alone = true) {
    return Table::Create(path_, Columns(), Tags()) ? Open(alone) : nullptr;
  }

  static bool Add(Table& table, int id, int classId, const std::string& name,
                  const std::string& notes = "") {
    return table.StartAppend() && table.FindField("ID")->SetNumber(id) &&
           table.FindField("CLASSID")->SetNumber(classId) &&
           table.FindField("NAME")->SetText(name) && table.FindField("NOTES")->SetText(notes) &&
           table.Append();
  }
  static int Id(Table& table) { return static_cast<int>(table.FindField("ID")->GetNumber()); }

  // The IDs in the order of the tag.
  static std::vector<int> Ids(Table& table, const char* tag) {
    std::vector<int> ids;
    table.SelectTag(table.FindTag(tag));
    for (table.GoToFirst(); !table.IsAtEnd(); table.Skip(1)) ids.push_back(Id(table));
    return ids;
  }

  const std::string folder_ = MakeTestFolder();
  std::string path_ = folder_ + "CHILD";
};

}  // namespace tables
