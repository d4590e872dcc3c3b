// Where a path leads, found once.
//
// In a folder that several accounts share, any of them can put a link in place of a file or folder,
// also between two looks at one path, and so turn what another does there against that one's own
// files. So a path is walked by open folders, and what follows happens in the folder that was
// reached.
//
// A link counts only where nobody else can have put it: in a folder that only this account or the
// administrator may write, and in the program's own. Whose link it is says nothing, for a copy
// belongs to whoever made it. All other links lead nowhere.
//
// The system's calls take an entry as `Folder()` and `Name()`. For one that wasn't reached they all
// fail: with ENOENT when something is missing on the way, else with another error.
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace host {

// An open file or folder of the system; closed at the end.
struct Handle {
  explicit Handle(int opened) : number(opened) {}
  ~Handle();
  Handle(const Handle&) = delete;
  Handle& operator=(const Handle&) = delete;

  const int number;  // negative when it could not be opened
};

class Entry {
 public:
  Entry() = default;
  // The path in any spelling (see files.h). Its last name may be missing, or a link.
  explicit Entry(std::string_view path);

  int Folder() const { return folder_->number; }
  const char* Name() const { return name_.c_str(); }
  // The path as the disk spells it, as far as it exists.
  const std::string& Path() const { return path_; }

  bool Exists() const;
  // What the entry leads to if it is a link, else the entry itself.
  Entry Target() const;

  // The entry of another name, in exactly this spelling, in the same folder.
  Entry Beside(std::string_view name) const;
  // The folder that this entry is, seen from within: what it holds is beside the answer. A link is
  // no folder.
  Entry Inside() const;

  struct Listed {
    std::string name;
    bool isFolder;  // false also where the disk doesn't tell it here
  };
  // What the folder's list says of the entries beside this one, without "." and "..". Nothing when
  // not all can be read.
  std::optional<std::vector<Listed>> ReadList() const;

 private:
  void Walk(std::string way, bool toTarget);
  bool EnterFolder();
  void Close(int reason);
  void FindSpelling();

  std::shared_ptr<const Handle> folder_ = std::make_shared<Handle>(-1);
  std::string name_;
  std::string path_;
};

}  // namespace host
