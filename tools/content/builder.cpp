#include "tools/content/builder.h"

#include <atomic>
#include <cstdio>
#include <filesystem>
#include <thread>

#include "framework/foundation/file_spec.h"
#include "framework/media/pools/res_file.h"
#include "host/base/files.h"
#include "host/base/hash.h"

namespace {

constexpr char kVersionFile[] = ".version";  // in the result

std::string WithSeparator(std::string path) {
  while (path.size() > 1 && path.back() == '/') path.pop_back();
  return std::filesystem::absolute(path).string() + '/';
}

void CreateFolderOf(const std::string& path) {
  host::CreateFolders(path.substr(0, path.rfind('/')));
}

void RemoveAll(const std::string& folder) {
  std::error_code ignored;  // what is left shows when it is written again
  std::filesystem::remove_all(folder, ignored);
}

}  // namespace

Builder::Builder(const std::string& sources, const std::string& result)
    : sources_(WithSeparator(sources)),
      result_(WithSeparator(result)),
      work_(WithSeparator(result_.substr(0, result_.size() - 1) + "-work")),
      draft_(work_ + "draft/") {
  RemoveAll(draft_);  // of a build that was interrupted
  host::CreateFolders(draft_);
}

Builder::~Builder() { RemoveAll(draft_); }

std::string Builder::ReadSource(std::string_view name) {
  auto content = host::LoadFile(Source(name));
  if (!content) Complain(std::string(name), "can't be read");
  return content ? std::move(*content) : std::string();
}

bool Builder::Claim(std::string_view name) {
  const std::lock_guard lock(mutex_);
  return written_.emplace(name).second;
}

void Builder::Write(std::string_view name, std::string_view content) {
  const std::string path = Draft(name);
  if (!Claim(name)) return Complain(std::string(name), "is made twice");
  CreateFolderOf(path);
  if (host::SaveFile(path, content) != host::FileError::kNone) {
    Complain(std::string(name), "can't be written");
  }
}

void Builder::WriteContainer(std::string_view name, std::span<const Resource> resources) {
  const std::string path = Work("container");
  host::RemoveFile(path);
  SXResFile file{SFileSpec(path.c_str())};
  bool written = file.Open(SXResFile::kReadWrite, true);
  file.SetGranule(4);
  for (const Resource& resource : resources) {
    SXResEntry entry;
    entry.id = resource.id;
    entry.name.Assign(resource.name.data(), static_cast<int>(resource.name.size()));
    written = written && file.AddResource(resource.type, entry, resource.data);
  }
  if (!file.Close() || !written) return Complain(std::string(name), "can't be written");
  Write(name, host::LoadFile(path).value_or(""));
  host::RemoveFile(path);
}

bool Builder::Deliver(const std::string& version) {
  if (!complaints_.empty()) return false;
  host::RemoveFile(Result(kVersionFile));  // if this is interrupted, the next build does it again
  for (const std::string& name : written_) DeliverFile(name);
  if (!complaints_.empty()) return false;
  RemoveOthers();
  if (host::SaveFile(Result(kVersionFile), version) != host::FileError::kNone) {
    Complain(kVersionFile, "can't be written");
  }
  return complaints_.empty();
}

bool Builder::IsDelivered(const std::string& version) const {
  return host::LoadFile(Result(kVersionFile)) == version;
}

void Builder::DeliverFile(const std::string& name) {
  if (host::LoadFile(Result(name)) == host::LoadFile(Draft(name))) return;
  CreateFolderOf(Result(name));
  std::error_code error;
  // A program that has the old one open may go on with it.
  std::filesystem::rename(Draft(name), Result(name), error);
  if (error) Complain(name, "can't be written: " + error.message());
}

void Builder::RemoveOthers() {
  namespace fs = std::filesystem;
  std::set<std::string> folders;
  for (const std::string& name : written_) folders.insert(name.substr(0, name.find('/')));
  std::vector<fs::path> others;
  for (const std::string& folder : folders) {
    for (const auto& entry : fs::recursive_directory_iterator(Result(folder))) {
      const std::string name = entry.path().string().substr(result_.size());
      if (!entry.is_directory() && !written_.contains(name)) others.push_back(entry.path());
    }
  }
  for (const fs::path& path : others) fs::remove(path);
}

void Builder::Complain(const std::string& where, const std::string& what) {
  const std::lock_guard lock(mutex_);
  complaints_.insert(where + ": " + what);
}

void RunParallel(size_t count, const std::function<void(size_t)>& job) {
  std::atomic<size_t> next = 0;
  const auto work = [&] {
    for (size_t i = next++; i < count; i = next++) job(i);
  };
  std::vector<std::jthread> workers;
  for (size_t i = 1; i < std::min<size_t>(count, std::thread::hardware_concurrency()); ++i) {
    workers.emplace_back(work);
  }
  work();
}

std::string HashOf(std::string_view content) {
  char digits[17];
  std::snprintf(digits, sizeof digits, "%016llx",
                static_cast<unsigned long long>(host::HashBytes(content)));
  return digits;
}

std::vector<TableRow> ReadTable(std::string_view text, char separator) {
  constexpr std::string_view kBlanks = " \t\r";
  const auto trim = [&](std::string_view cell) {
    const size_t first = cell.find_first_not_of(kBlanks);
    if (first == std::string_view::npos) return std::string();
    return std::string(cell.substr(first, cell.find_last_not_of(kBlanks) + 1 - first));
  };
  std::vector<TableRow> rows;
  int line = 0;
  while (!text.empty()) {
    const size_t end = std::min(text.find('\n'), text.size());
    std::string_view rest = text.substr(0, end);
    text.remove_prefix(std::min(end + 1, text.size()));
    ++line;
    if (trim(rest).empty() || trim(rest)[0] == '#') continue;
    TableRow row{line, {}};
    for (size_t cut = rest.find(separator); cut != rest.npos; cut = rest.find(separator)) {
      row.cells.push_back(trim(rest.substr(0, cut)));
      rest.remove_prefix(cut + 1);
    }
    row.cells.push_back(trim(rest));
    rows.push_back(std::move(row));
  }
  return rows;
}
