#include "data/database/query.h"

bool IDBQuery::FieldName(int index, SString* name) const {
  const tables::Field* const field = GetFields().FieldByIndex(index);
  if (field) *name = field->GetColumn().name;
  return field != nullptr;
}

bool IDBQuery::WriteBack() {
  return !bound_ || !bound_->IsDirty() || !CanWrite() || WriteObject(*bound_);
}

bool IDBQuery::Read() { return !bound_ || LoadFromRow(*bound_, GetFields()); }

bool IDBQuery::BindDob(SDob* object) {
  if (!IsOpen()) {
    bound_ = object;
    return true;
  }
  if (!WriteBack()) return false;
  bound_ = object;
  return Read();
}
