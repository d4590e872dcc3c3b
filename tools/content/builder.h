#pragma once

#include <cstdint>
#include <functional>
#include <mutex>
#include <set>
#include <span>
#include <string>
#include <string_view>
#include <vector>

// What every step of the content build works with: where things lie, and a place for complaints.
//
// A build writes a draft, in which the checks look. The result gets nothing of it before the whole
// draft has passed, so a build that fails leaves the content as it was.
//
// Names of files are relative, with "/" between folders. All operations may be called from several
// threads at once.
class Builder {
 public:
  struct Resource {
    uint32_t type = 0;  // four characters, as of FourCode("xbmp")
    int16_t id = 0;
    std::string name;  // may be empty
    std::vector<uint8_t> data;
  };

  // `sources` is the folder "content" of the checkout. The draft, and what is kept from one build
  // to the next, lie beside `result`, in a folder of the same name with "-work" behind it.
  Builder(const std::string& sources, const std::string& result);
  ~Builder();

  std::string Source(std::string_view name) const { return sources_ + std::string(name); }
  std::string Draft(std::string_view name) const { return draft_ + std::string(name); }
  std::string Result(std::string_view name) const { return result_ + std::string(name); }
  std::string Work(std::string_view name) const { return work_ + std::string(name); }

  // A source that can't be read is a violation, and empty.
  std::string ReadSource(std::string_view name);

  // Writes a file of the draft. Folders are made.
  void Write(std::string_view name, std::string_view content);
  // Writes a container of resources, in the order given.
  void WriteContainer(std::string_view name, std::span<const Resource> resources);

  // A violation fails the build. It is one clear line: where it is (a source file, a pool, a
  // sound), and what is wrong there.
  void Complain(const std::string& where, const std::string& what);
  // Sorted, each once.
  std::vector<std::string> GetComplaints() const {
    return {complaints_.begin(), complaints_.end()};
  }

  // Makes the draft the result, unless there was a violation; after all threads have ended. Files
  // that are the same are not touched, and what only earlier builds wrote is removed. Folders in
  // which nothing was written belong to others. `version` stands for all that went into the draft.
  bool Deliver(const std::string& version);
  // Whether the result is that version, whole.
  bool IsDelivered(const std::string& version) const;

 private:
  bool Claim(std::string_view name);
  void DeliverFile(const std::string& name);
  void RemoveOthers();

  const std::string sources_, result_, work_, draft_;
  std::mutex mutex_;
  std::set<std::string> written_;
  std::set<std::string> complaints_;
};

// Calls `job` with 0 to `count` - 1 on all cores and waits for the end of all.
void RunParallel(size_t count, const std::function<void(size_t)>& job);

// Runs another program with these arguments and waits for it.
struct ProgramResult {
  bool succeeded = false;
  std::string output;  // all that it wrote, errors included
};
ProgramResult RunProgram(const std::vector<std::string>& command,
                         const std::vector<std::string>& environment = {});

// 16 hexadecimal digits that change with the content.
std::string HashOf(std::string_view content);

// The lines of a source table: neither empty ones nor those that begin with '#'.
struct TableRow {
  int line = 0;  // counted from 1
  std::vector<std::string> cells;
};
// Cells are separated by `separator`; blanks around them are dropped.
std::vector<TableRow> ReadTable(std::string_view text, char separator);
