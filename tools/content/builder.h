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

  // `sources` is the folder "content" of the checkout. What is kept from one build to the next lies
  // beside `output`, in a folder of the same name with "-work" behind it.
  Builder(const std::string& sources, const std::string& output);

  std::string Source(std::string_view name) const { return sources_ + std::string(name); }
  std::string Output(std::string_view name) const { return output_ + std::string(name); }
  std::string Work(std::string_view name) const { return work_ + std::string(name); }

  // A source that can't be read is a violation, and empty.
  std::string ReadSource(std::string_view name);

  // Writes a file of the result; one with the same content is not touched. Folders are made.
  void Write(std::string_view name, std::string_view content);
  // The same for a container of resources, in the order given.
  void WriteContainer(std::string_view name, std::span<const Resource> resources);
  // Removes what earlier builds wrote and this one didn't: its sources are gone. Folders in which
  // nothing was written are left alone.
  void RemoveOthers();

  // A violation fails the build. It is one clear line: where it is (a source file, a pool, a
  // sound), and what is wrong there.
  void Complain(const std::string& where, const std::string& what);
  // Sorted, each once.
  std::vector<std::string> GetComplaints() const {
    return {complaints_.begin(), complaints_.end()};
  }

 private:
  bool Claim(std::string_view name);

  const std::string sources_, output_, work_;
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
