// The connection to a database: a folder of tables, opened and closed together.
//
// First the catalogue is declared, while the connection is closed; then Open and Close alternate.
// Queries (table_query.h, relation_query.h) work on an open connection, and closing it closes them.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "data/database/catalogue.h"
#include "data/database/database_host.h"

class IDBQuery;

class STableConnection {
 public:
  // The host outlives the connection.
  explicit STableConnection(SDatabaseHost& host) : host_(host) {}
  ~STableConnection() { Close(); }
  STableConnection(const STableConnection&) = delete;
  STableConnection& operator=(const STableConnection&) = delete;

  SDatabaseHost& GetHost() const { return host_; }

  // --- The catalogue. Each declaration answers false and changes nothing while the connection is
  // open, when the name is taken, and when it refers to something that was not declared before.
  bool SetFolder(const SString& path);
  const std::string& GetFolder() const { return folder_; }

  // Every table is also a relation of its own name.
  bool AddTable(std::string_view name);
  // Width and decimals matter to the types C (up to 254), N and F (up to 19, with up to 15 decimals
  // and room for a digit and the point); the others have theirs.
  bool AddField(std::string_view table, std::string_view name, char type, int width, int decimals,
                tables::Column::Own own = tables::Column::Own::kNothing);
  bool AddTag(std::string_view table, std::string_view name, std::string_view expression);
  bool AddRelation(std::string_view name, std::string_view master);
  // Every row of `master`, a table of the relation, meets the row of `slave` that has the same key
  // in the tag. One of tag and expression may be empty.
  bool AddRelationSlave(std::string_view relation, std::string_view master,
                        std::string_view expression, std::string_view slave, std::string_view tag,
                        bool isScan);

  SCBTableInfo* FindTable(std::string_view name) const;
  SCBRelationInfo* FindRelation(std::string_view name) const;
  const std::vector<std::unique_ptr<SCBTableInfo>>& GetTables() const { return tables_; }

  // --- Opening
  // Whether the tables are opened for this process alone; holds from the next Open on.
  void SetExclusive(bool exclusive) { wantsExclusive_ = exclusive; }
  // Off: the next Open opens the tables without their tags, and no relations, for packing and
  // rebuilding. On again after every Close.
  void OpenAll(bool openAll) { openAll_ = openAll; }

  // All or nothing.
  bool Open();
  // Writes what is still to be written, and releases all locks.
  void Close();
  // Waits until all that was written to the tables would survive a power cut.
  bool FlushToDisk();
  bool IsOpen() const { return isOpen_; }
  // Whether the tables are open, and are still those that lie in the folder.
  bool IsInPlace() const;
  bool IsExclusive() const { return isOpen_ && isExclusive_; }
  bool HasTags() const { return isOpen_ && openAll_; }
  // Whether the last Open had to build the tags of a table anew.
  bool IndexesRebuilt() const { return indexesRebuilt_; }

  // How often the open tables could not be read.
  uint32_t GetReadFailures() const;

  // --- Files; only while closed.

  // Makes the tables that are missing. Those that are damaged are set aside first, and the new ones
  // begin with what could still be read. `made` gets the names of the new files. False when a table
  // can't be had, or made, at this time. Whoever does this holds a file of that name in the folder,
  // and others wait for him for ten seconds.
  static constexpr char kTurnFile[] = "repair.lok";
  bool ProvideTables(std::vector<std::string>* made);

  // --- Locks. Each attempt tries once; between attempts the program goes on.

  // Ten attempts, a second apart, then the question whether to go on, then twenty, and so on. False
  // when the user gives up.
  bool LockTimed(const std::function<bool()>& attempt, bool showBusy = false);
  // Asks after every attempt.
  bool LockUntimed(const std::function<bool()>& attempt);

  // Queries report themselves, to be closed with the connection.
  void OnQueryOpened(IDBQuery& query) { queries_.push_back(&query); }
  void OnQueryClosed(IDBQuery& query) { std::erase(queries_, &query); }

 private:
  std::string GetPath(const SCBTableInfo& table) const { return folder_ + table.GetName(); }
  bool SetAside(const SCBTableInfo& table) const;
  bool Mend(const SCBTableInfo& table, tables::Table::State state,
            std::vector<std::string>* made) const;
  bool OpenItems();
  bool TryFor(int attempts, const std::function<bool()>& attempt);
  bool AskRetry();

  SDatabaseHost& host_;
  std::string folder_;  // ends in a separator
  std::vector<std::unique_ptr<SCBTableInfo>> tables_;
  std::vector<std::unique_ptr<SCBRelationInfo>> relations_;
  std::vector<IDBQuery*> queries_;

  bool wantsExclusive_ = true;
  bool openAll_ = true;
  bool isOpen_ = false;
  bool isExclusive_ = false;
  bool indexesRebuilt_ = false;
};
