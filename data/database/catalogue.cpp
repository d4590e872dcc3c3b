#include "data/database/catalogue.h"

#include <algorithm>

#include "host/base/text.h"

namespace {

template <class Item>
const Item* FindByName(const std::vector<Item>& items, std::string_view name) {
  for (const Item& item : items) {
    if (host::EqualNoCase(item.name, name)) return &item;
  }
  return nullptr;
}

}  // namespace

const SCBFieldInfo* SCBTableInfo::FindField(std::string_view name) const {
  return FindByName(fields, name);
}

const SCBTagInfo* SCBTableInfo::FindTag(std::string_view name) const {
  return FindByName(tags, name);
}

std::vector<tables::TagSpec> SCBTableInfo::GetTagSpecs() const {
  std::vector<tables::TagSpec> specs;
  for (const SCBTagInfo& tag : tags) {
    specs.push_back({tag.name, tag.expression, tag.name[0] == '#' ? "" : ".NOT.DELETED()"});
  }
  return specs;
}

bool SCBTableInfo::HasItsTags() const {
  const std::vector<tables::TagSpec> specs = GetTagSpecs();
  if (table_->GetTagCount() != static_cast<int>(specs.size())) return false;
  for (size_t i = 0; i < specs.size(); ++i) {
    if (table_->GetTagSpec(static_cast<int>(i)) != specs[i]) return false;
  }
  return true;
}

std::vector<tables::Column> SCBTableInfo::GetColumns() const {
  std::vector<tables::Column> columns;
  for (const SCBFieldInfo& field : fields) {
    columns.push_back({field.name, field.type == 'B' ? 'M' : field.type, field.width,
                       field.decimals, 0, field.own});
  }
  return columns;
}

bool SCBTableInfo::Create(const std::string& path, const tables::TableContent& content) const {
  return tables::Table::Create(path, GetColumns(), GetTagSpecs(), content);
}

std::optional<tables::TableContent> SCBTableInfo::Rescue(const std::string& path) const {
  return tables::Table::Rescue(path, GetColumns());
}

tables::Table::State SCBTableInfo::Check(const std::string& path) const {
  tables::Table::State state;
  const auto table = tables::Table::Open(path, GetColumns(), true, &state);
  return table && !table->HasAllRows() ? tables::Table::State::kDamaged : state;
}

bool SCBTableInfo::Open(const std::string& path, bool alone, bool withTags) {
  areTagsNew_ = false;
  table_ = tables::Table::Open(path, GetColumns(), alone);
  if (table_) table_->SetProgress(progress);
  if (table_ && withTags) {
    areTagsNew_ = !(table_->OpenTags() && HasItsTags());
    const bool hasTags = !areTagsNew_ || table_->CreateTags(GetTagSpecs());
    if (!hasTags || !table_->IsInPlace()) Close();
  }
  return IsOpen();
}

std::optional<double> SCBTableInfo::FindHighest(std::string_view field,
                                                std::string_view tag) const {
  const int order = IsOpen() ? table_->FindTag(tag) : tables::Table::kNoTag;
  std::string bytes;
  if (order == tables::Table::kNoTag || !table_->ReadLastRow(order, &bytes)) return std::nullopt;
  if (bytes.empty()) return 0;
  const tables::Column& column = table_->FindField(field)->GetColumn();
  return tables::ToNumber(std::string_view(bytes).substr(column.offset, column.width));
}

bool SCBTableInfo::SelectTag(std::string_view name) {
  if (!IsOpen()) return false;
  const int tag = table_->FindTag(name);
  if (tag == tables::Table::kNoTag && !name.empty()) return false;
  table_->SelectTag(tag);
  return true;
}

int SCBTableInfo::FieldCount() const {
  return IsOpen() ? static_cast<int>(table_->GetColumns().size()) : 0;
}

tables::Field* SCBTableInfo::FieldByIndex(int index) const {
  return IsOpen() ? table_->GetField(index) : nullptr;
}

tables::Field* SCBTableInfo::FieldByName(std::string_view name) const {
  return IsOpen() ? table_->FindField(name) : nullptr;
}

char SCBTableInfo::FieldType(std::string_view name) const {
  const SCBFieldInfo* const field = FindField(name);
  return field ? field->type : 0;
}

bool SCBRelationInfo::HasMember(const SCBTableInfo& table) const {
  return std::any_of(members_.begin(), members_.end(),
                     [&table](const Member& member) { return member.table == &table; });
}

bool SCBRelationInfo::Open() {
  if (!GetMaster().IsOpen()) return false;
  relation_ = std::make_unique<tables::Relation>(*GetMaster().GetTable());
  for (const Member& member : members_) {
    if (!member.master) continue;
    tables::Table* const table = member.table->GetTable();
    if (!table || !relation_->Join(*member.master->GetTable(), member.expression, *table,
                                   table->FindTag(member.tag), member.isScan)) {
      Close();
      return false;
    }
  }
  return true;
}

void SCBRelationInfo::Close() { relation_.reset(); }

bool SCBRelationInfo::LockTables() {
  for (size_t i = 0; i < members_.size(); ++i) {
    if (members_[i].table->GetTable()->LockAll()) continue;
    while (i-- > 0) members_[i].table->GetTable()->UnlockAll();
    return false;
  }
  return true;
}

void SCBRelationInfo::UnlockTables() {
  for (const Member& member : members_) member.table->GetTable()->UnlockAll();
}

bool SCBRelationInfo::FlushTables() {
  bool areWritten = true;
  for (const Member& member : members_) {
    areWritten = member.table->GetTable()->Flush() && areWritten;
  }
  return areWritten;
}

int SCBRelationInfo::FieldCount() const {
  int count = 0;
  for (const Member& member : members_) count += IsOpen() ? member.table->FieldCount() : 0;
  return count;
}

tables::Field* SCBRelationInfo::FieldByIndex(int index) const {
  for (const Member& member : members_) {
    const int count = IsOpen() ? member.table->FieldCount() : 0;
    if (index < count) return member.table->FieldByIndex(index);
    index -= count;
  }
  return nullptr;
}

SCBTableInfo* SCBRelationInfo::FindTable(std::string_view name, std::string_view* column) const {
  const size_t arrow = name.find("->");
  const bool isQualified = arrow != std::string_view::npos;
  *column = isQualified ? name.substr(arrow + 2) : name;
  for (const Member& member : members_) {
    const bool isMeant = isQualified
                             ? host::EqualNoCase(member.table->GetName(), name.substr(0, arrow))
                             : member.table->FindField(name) != nullptr;
    if (isMeant) return member.table;
  }
  return nullptr;
}

tables::Field* SCBRelationInfo::FieldByName(std::string_view name) const {
  std::string_view column;
  const SCBTableInfo* const table = IsOpen() ? FindTable(name, &column) : nullptr;
  return table ? table->FieldByName(column) : nullptr;
}

char SCBRelationInfo::FieldType(std::string_view name) const {
  std::string_view column;
  const SCBTableInfo* const table = FindTable(name, &column);
  return table ? table->FieldType(column) : 0;
}
