#include "data/database/schema.h"

#include "maker/people/login_name.h"

namespace {

using Own = tables::Column::Own;

struct Field {
  const char* table;
  const char* name;
  char type;
  int width;
  Own own = Own::kNothing;
};
constexpr Field kFields[] = {
    {"Teacher", "ID", 'N', 10, Own::kNumber},
    {"Teacher", "Name", 'C', kNameWidth, Own::kPartOfName},

    {"Class", "ID", 'N', 10, Own::kNumber},
    {"Class", "TeacherID", 'N', 10, Own::kPartOfName},
    {"Class", "Name", 'C', kNameWidth, Own::kPartOfName},

    {"Student", "ID", 'N', 10, Own::kNumber},
    {"Student", "ClassID", 'N', 10, Own::kPartOfName},
    {"Student", "LastName", 'C', kNameWidth, Own::kPartOfName},
    {"Student", "FirstName", 'C', kNameWidth, Own::kPartOfName},

    {"MasterRs", "ID", 'N', 10},
    {"MasterRs", "TeacherID", 'N', 10},
    {"MasterRs", "ClassID", 'N', 10},
    {"MasterRs", "StudentID", 'N', 10},
    {"MasterRs", "MissionNo", 'N', 2},
    {"MasterRs", "DateStamp", 'D', 0},
    {"MasterRs", "ActID", 'N', 2},
    {"MasterRs", "ScoreWPM", 'N', 10},
    {"MasterRs", "Accuracy", 'N', 10},
    {"MasterRs", "AvgWPM", 'N', 10},
    {"MasterRs", "AvgAcc", 'N', 10},
    {"MasterRs", "PostWPM", 'N', 10},
    {"MasterRs", "PostAcc", 'N', 10},
    {"MasterRs", "ErrorID", 'N', 10},

    {"Error", "ID", 'N', 10},
    {"Error", "ErrorDob", 'B', 0},
};

struct Tag {
  const char* table;
  const char* name;
  const char* key;
};
// By a PersonTag, names are the same exactly when they are for the store of people.
constexpr Tag kTags[] = {
    {"Teacher", "#IDTag", "ID"},
    {"Teacher", "IDTag", "STR(ID,10,0)"},
    {"Teacher", "NameTag", "UPPER(Name)"},
    {"Teacher", "PersonTag", "UPPER(ALLTRIM(Name))"},

    {"Class", "#IDTag", "ID"},
    {"Class", "IDTag", "STR(ID,10,0)"},
    {"Class", "TchrClTag", "STR(TeacherID, 10, 0) + UPPER(Name)"},
    {"Class", "NameTag", "UPPER(Name)"},
    {"Class", "TchrIDTag", "STR(TeacherID, 10, 0)"},
    {"Class", "PersonTag", "STR(TeacherID,10,0)+UPPER(ALLTRIM(Name))"},

    {"Student", "#IDTag", "ID"},
    {"Student", "IDTag", "STR(ID,10,0)"},
    {"Student", "ClStuTag", "STR(ClassID,10,0)+UPPER(LastName)+UPPER(FirstName)"},
    {"Student", "ClIDTag", "STR(ClassID,10,0)"},
    {"Student", "PersonTag", "STR(ClassID,10,0)+UPPER(ALLTRIM(FirstName)+\" \"+ALLTRIM(LastName))"},

    {"MasterRs", "IDTag", "ID"},
    {"MasterRs", "#ClIDTag", "ClassID"},
    {"MasterRs", "#TcIDTag", "TeacherID"},
    {"MasterRs", "#StuIDTag", "StudentID"},
    {"MasterRs", "TchrIDTag", "STR(TeacherID,10,0)"},
    {"MasterRs", "ClassIDTag", "STR(ClassID,10,0)"},
    {"MasterRs", "StuIDTag", "STR(StudentID,10,0)"},
    {"MasterRs", "ErrIDTag", "STR(ErrorID,10,0)"},
    {"MasterRs", "StuMsIDTag", "STR(StudentID,10,0)+STR(MissionNo,2,0)"},
    {"MasterRs", "StuMsAcTag", "STR(StudentID,10,0)+STR(MissionNo,2,0)+STR(ActID,2,0)"},

    {"Error", "IDTag", "STR(ID,10,0)"},
};

struct Slave {
  const char* relation;
  const char* master;
  const char* key;
  const char* slave;
  const char* tag;
  bool isScan;
};
constexpr Slave kSlaves[] = {
    {"MasterRel", "MasterRs", "STR(ClassID,10,0)", "Class", "IDTag", false},
    {"MasterRel", "MasterRs", "STR(StudentID,10,0)", "Student", "IDTag", false},
    {"MasterRel", "MasterRs", "STR(TeacherID,10,0)", "Teacher", "IDTag", false},
    {"TchClRel", "Teacher", "STR(ID,10,0)", "Class", "TchrIDTag", true},
    {"ClStuRel", "Class", "STR(ID,10,0)", "Student", "ClIDTag", true},
};

}  // namespace

STPWDBConnection::STPWDBConnection(SDatabaseHost& host) : STableConnection(host) {
  for (const Field& field : kFields) {
    if (!FindTable(field.table)) AddTable(field.table);
    AddField(field.table, field.name, field.type, field.width, 0, field.own);
  }
  for (const Tag& tag : kTags) AddTag(tag.table, tag.name, tag.key);
  for (const Slave& slave : kSlaves) {
    if (!FindRelation(slave.relation)) AddRelation(slave.relation, slave.master);
    AddRelationSlave(slave.relation, slave.master, slave.key, slave.slave, slave.tag, slave.isScan);
  }
}

STPWDBRelationQuery::STPWDBRelationQuery(STPWDBConnection& connection)
    : STableRelationQuery(connection, "MasterRel") {
  SetTag("StuIDTag");
  BindDob(&row);
}

SOpenQuery::SOpenQuery(IDBQuery& query, Access access)
    : query_(query), wasOpen_(query.IsOpen()), wasLocked_(query.IsLocked()), isGood_(query.Open()) {
  isGood_ = isGood_ && (access == kRead || query.LockAll());
}

SOpenQuery::~SOpenQuery() {
  if (!wasLocked_) query_.Unlock();
  if (!wasOpen_) query_.Close();
}
