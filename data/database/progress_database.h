// The database of results: its life from opening to optimising, and its queries.
//
// It lies in the folder "Database" beside the classes. Whoever works with it calls OpenDatabase
// first, which costs little once it is open. The work itself is done by others on the queries
// below: RosterRows keeps the people, ResultRecorder writes results, ProgressReports reads them.
#pragma once

#include <memory>

#include "data/database/schema.h"
#include "maker/people/user_store.h"

class SProgressDatabase {
 public:
  // Store and host outlive the database, which follows all changes of the store's roster while it
  // lives.
  SProgressDatabase(SUserStore& store, SDatabaseHost& host);
  ~SProgressDatabase();

  SUserStore& GetStore() const { return store_; }
  SDatabaseHost& GetHost() const { return host_; }

  // Makes the database when there is none. A table that is damaged is set aside, and made anew from
  // what can still be read of it. Where students are listed already, the user is told what had to
  // be made: it may have held results. When the database can't be had he is told where and why, and
  // asked to try again; trying again begins with new tags. False when he doesn't want to. A change
  // of the roster that was cut off is finished.
  //
  // When somebody has moved the classes folder, or put a backup in its place, the tables that lie
  // there now are opened: the others aren't those of the people whom the store lists.
  bool OpenDatabase();
  // To be followed by OpenDatabase when the data folder has changed.
  void CloseDatabase() { connection_.Close(); }
  bool IsOpen() const { return connection_.IsOpen(); }
  bool IsInPlace() const { return connection_.IsInPlace(); }
  // What was written survives the program at once; after this call also a power cut.
  bool FlushToDisk() { return connection_.FlushToDisk(); }

  // Asks, and then does all that makes the tables small and fast. Says so when it doesn't work.
  void OptimizeDatabase();

  // Removes the rows that are marked deleted, and builds the tags anew. False when others use the
  // tables.
  bool PackAndReindexDatabase();

  // Opens everything anew. What is to be had alone may be refused: then all is open again as
  // before, and the answer is false. Otherwise the user is asked until it works or the program has
  // to end.
  bool ReopenAllQueries(bool exclusive, bool openAll);

  STPWDBClassQuery& GetClasses() { return classes_; }
  STPWDBStudentQuery& GetStudents() { return students_; }
  STPWDBMasterResQuery& GetResults() { return results_; }
  STPWDBErrorQuery& GetErrors() { return errors_; }
  STPWDBRelationQuery& GetJoinedResults() { return joinedResults_; }
  // Null in the editions without teachers.
  STPWDBTeacherQuery* GetTeachers() { return teachers_.get(); }

  // Marks results as deleted, given by their places in the table, and their errors.
  bool DeleteResults(std::vector<uint32_t> rows);

 private:
  friend class SReadWatch;

  bool IsShared() const { return store_.GetSettings().IsShared(); }
  SFileSpec GetFolder(bool create);
  bool AskToOpenAgain(SDatabaseQuestion question, STextId textId);
  bool ConnectOrAsk();
  void TellWhatIsLost();
  bool ConnectDatabase();
  bool OpenOrMend();
  bool ReopenConnection(bool exclusive, bool openAll);
  bool DeleteIndexFiles();
  template <class Work>
  bool ForEachTable(Work work);
  void WritePackDate(bool create);

  SUserStore& store_;
  SDatabaseHost& host_;
  STPWDBConnection connection_;
  STPWDBClassQuery classes_;
  STPWDBStudentQuery students_;
  STPWDBErrorQuery errors_;
  STPWDBMasterResQuery results_;
  STPWDBRelationQuery joinedResults_;
  std::unique_ptr<STPWDBTeacherQuery> teachers_;
  std::unique_ptr<SRosterEvents> follower_;
  SRosterEvents& formerFollower_;
  bool reconnectNeeded_ = false;  // the last opening had to repair something
  bool wasOpen_ = false;
  std::vector<std::string> made_;  // files of which the user may still have to be told
};

// A query that finds nothing doesn't say why. This tells "not there" from "could not be read", for
// all that is looked up in the open database while it lives.
class SReadWatch {
 public:
  explicit SReadWatch(const SProgressDatabase& database)
      : connection_(database.connection_), failures_(connection_.GetReadFailures()) {}
  bool IsAllRead() const {
    return connection_.IsOpen() && connection_.GetReadFailures() == failures_;
  }

 private:
  const STableConnection& connection_;
  const uint32_t failures_;
};
