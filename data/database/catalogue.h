// What the database consists of: tables with their columns and tags, and relations between them.
//
// Names and expressions are kept in capitals; whoever asks for a name may write it as he likes.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "data/database/row_archive.h"
#include "engines/tables/relation.h"
#include "engines/tables/table.h"

struct SCBFieldInfo {
  std::string name;
  char type;  // C, N, F, D, L, M, or B for a memo that holds the packed values of an object
  int width;
  int decimals;
  tables::Column::Own own = tables::Column::Own::kNothing;
};

struct SCBTagInfo {
  std::string name;  // rows that are marked deleted are in the tag only if this begins with '#'
  std::string expression;
};

class SCBTableInfo : public ITableQuery {
 public:
  explicit SCBTableInfo(std::string name) : name_(std::move(name)) {}

  const std::string& GetName() const { return name_; }
  std::vector<SCBFieldInfo> fields;
  std::vector<SCBTagInfo> tags;
  tables::Table::Progress progress;
  const SCBFieldInfo* FindField(std::string_view name) const;
  const SCBTagInfo* FindTag(std::string_view name) const;

  // The path goes without extension. Creating refuses when the table is there already.
  bool Create(const std::string& path, const tables::TableContent& content = {}) const;
  // Whether the files of the closed table can be used.
  tables::Table::State Check(const std::string& path) const;
  // What a damaged table still holds; nothing when it isn't there to be read.
  std::optional<tables::TableContent> Rescue(const std::string& path) const;
  // Tags that are missing, or that are not those of the catalogue, are built anew. False also when
  // that shows that rows are lost.
  bool Open(const std::string& path, bool alone, bool withTags);
  void Close() { table_.reset(); }
  bool IsOpen() const { return table_ != nullptr; }
  // Whether the last Open had to build the tags.
  bool AreTagsNew() const { return areTagsNew_; }

  // Null while closed.
  tables::Table* GetTable() const { return table_.get(); }
  // Builds the tags anew, also of a table that was opened without them.
  bool Reindex() { return IsOpen() && table_->CreateTags(GetTagSpecs()); }
  // The highest number that a column has, by the tag that goes by it; 0 without any row, nothing
  // when that could not be read. The table stays where it is.
  std::optional<double> FindHighest(std::string_view field, std::string_view tag) const;
  // The order of all moves; an empty name means that in which the rows were appended.
  bool SelectTag(std::string_view name);

  int FieldCount() const override;
  tables::Field* FieldByIndex(int index) const override;
  tables::Field* FieldByName(std::string_view name) const override;
  char FieldType(std::string_view name) const override;

 private:
  std::vector<tables::Column> GetColumns() const;
  std::vector<tables::TagSpec> GetTagSpecs() const;
  bool HasItsTags() const;

  std::string name_;
  std::unique_ptr<tables::Table> table_;
  bool areTagsNew_ = false;
};

// Tables joined to one another. A column is reached as NAME, in the first table that has one, or as
// TABLE->NAME.
class SCBRelationInfo : public ITableQuery {
 public:
  struct Member {
    SCBTableInfo* table;
    SCBTableInfo* master;    // null for the first table
    std::string expression;  // over the master's row; empty for that of the tag
    std::string tag;         // where the rows are found
    bool isScan;             // each row of the master meets many rows, not just the first
  };

  SCBRelationInfo(std::string name, SCBTableInfo& master)
      : name_(std::move(name)), members_{{&master, nullptr, "", "", false}} {}

  const std::string& GetName() const { return name_; }
  SCBTableInfo& GetMaster() const { return *members_[0].table; }
  bool HasMember(const SCBTableInfo& table) const;
  void AddMember(Member member) { members_.push_back(std::move(member)); }

  // Opens the relation, whose tables have to be open.
  bool Open();
  void Close();
  bool IsOpen() const { return relation_ != nullptr; }
  tables::Relation* GetRelation() const { return relation_.get(); }

  // All its tables, or none.
  bool LockTables();
  void UnlockTables();
  // Writes their changed rows.
  bool FlushTables();

  int FieldCount() const override;
  tables::Field* FieldByIndex(int index) const override;
  tables::Field* FieldByName(std::string_view name) const override;
  char FieldType(std::string_view name) const override;

 private:
  // The table of which the name names a column; `column` is the name within it.
  SCBTableInfo* FindTable(std::string_view name, std::string_view* column) const;

  std::string name_;
  std::vector<Member> members_;
  std::unique_ptr<tables::Relation> relation_;
};
