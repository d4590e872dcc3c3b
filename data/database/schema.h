// The results database: which tables it has, and a query for each.
//
// Teacher, Class and Student repeat the names of the user store, so that results can refer to
// people by number. MasterRs has a row for each result; a lesson's errors by key stand in Error.
// Rows refer to each other by ID.
#pragma once

#include "data/database/relation_query.h"
#include "data/database/table_query.h"
#include "data/objects/database_dobs.h"

class STPWDBConnection : public STableConnection {
 public:
  // Declares the tables and relations.
  explicit STPWDBConnection(SDatabaseHost& host);
};

// A query over one table with its three objects: `row` shows the present row, `example` says what
// to find, and `added` is what Append writes.
template <class Row>
class STPWDBTableQuery : public STableQuery {
 public:
  // `tag` is the order in which the rows come at first. `references` are the columns of other
  // tables that hold IDs of this one: a new row gets none that is still in use there.
  STPWDBTableQuery(STPWDBConnection& connection, const char* table, const char* tag,
                   std::vector<Numbers> references = {})
      : STableQuery(connection, {table, tag, "ID", "IDTAG", std::move(references)}) {
    BindDob(&row);
    SetExampleDob(&example);
    SetNewRecordDob(&added);
  }
  ~STPWDBTableQuery() override { Close(); }

  // Selects the tag and finds the row that has the example's key there.
  bool FindBy(const char* tag) { return SetTag(tag) && FindByExample(); }
  // Calls `use` with each row in the order of their IDs, until it answers false.
  template <class Use>
  bool ForEachRow(Use use) {
    if (!SetTag("IDTAG")) return false;
    for (bool isOnRow = Top(); isOnRow && !Eof(); isOnRow = Skip(1)) {
      if (!use(row)) return false;
    }
    return Eof();
  }
  // Calls `use` for each row that has `id` in the column by which the tag goes.
  template <class Use>
  bool ForEachRowWith(const char* tag, uint32_t Row::*column, uint32_t id, Use use) {
    example.*column = id;
    for (bool isOnRow = FindBy(tag); isOnRow && !Eof() && row.*column == id; isOnRow = Skip(1)) {
      if (!use(row)) return false;
    }
    return true;
  }

  Row row;
  Row example;
  Row added;
};

class STPWDBTeacherQuery : public STPWDBTableQuery<SDBTeacherDob> {
 public:
  explicit STPWDBTeacherQuery(STPWDBConnection& connection)
      : STPWDBTableQuery(
            connection, "Teacher", "NameTag",
            {{"Class", "TeacherID", "TchrIDTag"}, {"MasterRs", "TeacherID", "TchrIDTag"}}) {}
};

class STPWDBClassQuery : public STPWDBTableQuery<SDBClassDob> {
 public:
  explicit STPWDBClassQuery(STPWDBConnection& connection)
      : STPWDBTableQuery(
            connection, "Class", "TchrClTag",
            {{"Student", "ClassID", "ClIDTag"}, {"MasterRs", "ClassID", "ClassIDTag"}}) {}
};

class STPWDBStudentQuery : public STPWDBTableQuery<SDBStudentDob> {
 public:
  explicit STPWDBStudentQuery(STPWDBConnection& connection)
      : STPWDBTableQuery(connection, "Student", "ClStuTag",
                         {{"MasterRs", "StudentID", "StuIDTag"}}) {}
};

class STPWDBMasterResQuery : public STPWDBTableQuery<SDBMasterResDob> {
 public:
  explicit STPWDBMasterResQuery(STPWDBConnection& connection)
      : STPWDBTableQuery(connection, "MasterRs", "StuIDTag") {}
};

class STPWDBErrorQuery : public STPWDBTableQuery<SDBErrorDob> {
 public:
  explicit STPWDBErrorQuery(STPWDBConnection& connection)
      : STPWDBTableQuery(connection, "Error", "IDTag", {{"MasterRs", "ErrorID", "ErrIDTag"}}) {}
};

// Results with their class, student and teacher.
class STPWDBRelationQuery : public STableRelationQuery {
 public:
  explicit STPWDBRelationQuery(STPWDBConnection& connection);
  ~STPWDBRelationQuery() override { Close(); }

  SDBCompositeDob row;
};

// Keeps a query open for the rest of a block, and locked if that is wanted. Leaves one that was
// open before as it was.
class SOpenQuery {
 public:
  enum Access { kRead, kLocked };
  SOpenQuery(IDBQuery& query, Access access);
  ~SOpenQuery();
  SOpenQuery(const SOpenQuery&) = delete;
  SOpenQuery& operator=(const SOpenQuery&) = delete;

  explicit operator bool() const { return isGood_; }

 private:
  IDBQuery& query_;
  bool wasOpen_;
  bool wasLocked_;
  bool isGood_;
};
