#include "framework/foundation/dir_iterator.h"

#include "host/base/text.h"

SDirIterator::SDirIterator(const SFileSpec& folder, int filter, const char* ending)
    : folder_(folder.GetPath()) {
  if (!folder.IsFolder()) return;
  const std::string_view end = ending ? ending : "";
  for (const host::FolderEntry& entry : host::ListFolder(folder_)) {
    const int kind = entry.info.isFolder ? kFolders : kFiles;
    const int visibility = entry.info.isHidden ? kHidden : kVisible;
    const std::string_view name = entry.name;
    if ((filter & kind) && (filter & visibility) && name.size() >= end.size() &&
        host::EqualNoCase(name.substr(name.size() - end.size()), end)) {
      names_.push_back(entry.name);
    }
  }
}

bool SDirIterator::First(SFileSpec* entry) {
  next_ = 0;
  return Next(entry);
}

bool SDirIterator::Next(SFileSpec* entry) {
  if (next_ >= names_.size()) return false;
  entry->SetPath(folder_ + names_[next_++].c_str());
  return true;
}

std::vector<SFileSpec> SDirIterator::ListAll() {
  std::vector<SFileSpec> entries;
  for (SFileSpec entry; Next(&entry);) entries.push_back(entry);
  return entries;
}
