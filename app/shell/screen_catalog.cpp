#include "app/shell/screen_catalog.h"

#include <algorithm>

#include "framework/media/pools/dat_file_manager.h"
#include "framework/media/screens/screen.h"

void SScreenCatalog::RegisterPools() const {
  for (const Row& row : rows_) SDatFileManager::RegisterPool(row.name, row.pool);
}

std::unique_ptr<SScreen> SScreenCatalog::MakeScreen(SScreenContainer& host,
                                                    const SString& name) const {
  const Row* row = Find(name);
  return row && row->make ? row->make(host, name) : nullptr;
}

SScreenId SScreenCatalog::NameToScreenId(const SString& name) const {
  const Row* row = Find(name);
  return row ? static_cast<SScreenId>(row - rows_.data()) : SScreenId::kNone;
}

SScreenHelp SScreenCatalog::GetHelp(SScreenId id) const {
  return id == SScreenId::kNone ? SScreenHelp() : rows_[static_cast<size_t>(id)].help;
}

const SScreenCatalog::Row* SScreenCatalog::Find(const SString& name) const {
  const auto row = std::ranges::find_if(rows_, [&](const Row& r) { return name == r.name; });
  return row == rows_.end() ? nullptr : &*row;
}
