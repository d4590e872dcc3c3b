// The tables as another program sees them: Debian's python3-dbf.
#include <stdio.h>

#include "tests/engines/tables/table_fixture.h"

namespace tables {
namespace {

using testing::ElementsAre;

class FormatTest : public TableTest {
 protected:
  // Runs a script in which `table` is the open table; answers what it prints.
  std::string Run(const std::string& script) {
    host::SaveFile(folder_ + "script.py",
                   "import dbf, sys\n"
                   "table = dbf.Table(sys.argv[1], dbf_type='fp')\n"
                   "table.open(dbf.READ_WRITE)\n" +
                       script + "\ntable.close()\n");
    const std::string command = "/usr/bin/python3 " + folder_ + "script.py " + path_ + ".dbf 2>&1";
    FILE* const pipe = popen(command.c_str(), "r");
    std::string output;
    char buffer[4096];
    while (const size_t count = fread(buffer, 1, sizeof buffer, pipe)) {
      output.append(buffer, count);
    }
    EXPECT_EQ(pclose(pipe), 0) << output;
    return output;
  }
};

TEST_F(FormatTest, OthersReadWhatWeWrite) {
  auto table = Make();
  ASSERT_TRUE(Add(*table, 1, 12, "Zo\xeb", std::string("\0\x81\xff", 3)));
  table->FindField("BORN")->SetText("20010307");
  table->FindField("SPEED")->SetNumber(12.5);
  ASSERT_TRUE(Add(*table, 2, 12, "gone"));
  table->SetDeleted(true);
  ASSERT_TRUE(Add(*table, 3, 12, "Ann"));
  table.reset();
  EXPECT_EQ(
      Run("print(table.codepage.name, len(table))\n"
          "for r in table:\n"
          "  print(dbf.is_deleted(r), r.id, r.classid, ascii(r.name.strip()), r.born, r.speed,"
          " bytes(r.notes or b'').hex())"),
      "cp1252 3\n"
      "False 1 12 'Zo\\xeb' 2001-03-07 12.5 0081ff\n"
      "True 2 12 'gone' None None \n"
      "False 3 12 'Ann' None None \n");
}

TEST_F(FormatTest, WeReadWhatOthersWrite) {
  auto table = Make();
  ASSERT_TRUE(Add(*table, 1, 12, "Bob"));
  ASSERT_TRUE(Add(*table, 2, 12, "Carl"));
  table.reset();
  Run("table.append({'id': 3, 'classid': 12, 'name': 'Ann', 'notes': b'by others'})\n"
      "dbf.write(table[0], name='Dora')");
  table = Open();
  ASSERT_TRUE(table);
  EXPECT_THAT(Ids(*table, "NAMETAG"), ElementsAre(3, 2, 1));
  table->GoTo(3);
  EXPECT_EQ(table->FindField("NOTES")->GetText(), "by others");
  ASSERT_TRUE(Add(*table, 4, 12, "Eve", "ours"));
  table->GoTo(3);
  EXPECT_EQ(table->FindField("NOTES")->GetText(), "by others");
}

}  // namespace
}  // namespace tables
