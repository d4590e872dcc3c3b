// The file that holds all of a table's tags (orders by which its rows are found), each as a B+
// tree.
//
// Recording one result touches eleven tags of a table that may have 100,000 rows, and the program
// may be killed at any moment. So every change goes to the file at once, a page of 4 KB for each
// tag, and opening reads nothing but the first page. That page says how the table looked when the
// index was last closed in good order. If the table looks otherwise, or if nobody came to write
// that down, the index is built anew from the rows: about a third of a second for 100,000.
//
// Whoever may write in the folder can also make up a file that looks right. So a search visits no
// more pages than there are, and what it finds has to come in order; whether an entry tells the
// truth about its row is for the table to check.
//
// An entry is a key followed by the row's number, most significant byte first; all entries of a tag
// have the same length. So entries compare as plain bytes, none occurs twice, and equal keys follow
// one another in the order of the rows. What a key is made of is the table's business.
#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <vector>

#include "host/base/files.h"

namespace tables {

struct TagSpec {
  std::string name;    // up to 10 characters; may begin with '#'
  std::string key;     // an expression
  std::string filter;  // only rows that meet it are in the tag; empty for all
  bool operator==(const TagSpec&) const = default;
};

class IndexFile {
 public:
  // Creates or opens the file, which then stays open. A new index has no entries yet and counts as
  // damaged.
  bool Create(const std::string& path, const std::vector<TagSpec>& tags, host::File::Mode mode);
  bool Open(const std::string& path, host::File::Mode mode);
  void Close() { file_.Close(); }

  int GetTagCount() const { return static_cast<int>(tags_.size()); }
  const TagSpec& GetSpec(int tag) const { return tags_[tag].spec; }
  // Says how long the entries of the tag are, before it is used. An index that was made for others
  // is damaged.
  void SetWidth(int tag, size_t width);

  // What the table looked like when the index was last closed in good order; all 0 while the index
  // is in use and after a crash.
  struct TableState {
    int64_t modified = 0;
    int64_t size = 0;
    uint64_t sum = 0;  // over all rows, for tables that want it
    bool operator==(const TableState&) const = default;
  };
  const TableState& GetTableState() const { return tableState_; }
  // Notes the state of the table, after everything else is on the disk.
  bool SetTableState(const TableState& state);

  // To be called around every use, by whoever holds the lock that processes agree on: takes up what
  // others have changed, and marks the file while this process is changing it. False when the mark
  // can't be written.
  bool Begin(bool change);
  void End(bool change);
  // The file contradicts itself or its table, or somebody was killed while changing it.
  bool IsDamaged() const { return damaged_; }
  void SetDamaged() { damaged_ = true; }
  // Rows could not be read when the index was built last, so it can't show that one isn't there. It
  // counts as damaged for whoever opens it next.
  bool LacksRows() const { return lacksRows_; }

  bool Insert(int tag, std::string_view entry);
  // Removes entries that are given back to back, in any order. Each has to be there.
  bool Remove(int tag, std::string entries);

  // The first entry that isn't less than `from`, and the last one that is less than `before`. Empty
  // when there is none. A shorter text than an entry is less than all entries that begin with it.
  std::string FindNext(int tag, std::string_view from);
  std::string FindPrevious(int tag, std::string_view before);
  // Shows the entries from `from` on, until the visitor answers false.
  using Visitor = std::function<bool(std::string_view entry)>;
  void ForEach(int tag, std::string_view from, const Visitor& visit);

  // Replaces everything. `collect` is called for one tag after the other, and gives its entries
  // back to back, in any order, or says that some are missing; false when it can't.
  using Collect = std::function<bool(int tag, std::string* entries, bool* lacksRows)>;
  bool Rebuild(const Collect& collect);

 private:
  static constexpr size_t kPageSize = 4096;
  static constexpr uint32_t kMostPages = 1 << 20;  // three times what the largest table needs
  using Page = std::array<char, kPageSize>;
  struct Tag {
    TagSpec spec;
    uint32_t root = 0;
    size_t width = 0;
  };
  struct Split {
    uint32_t page = 0;  // the new right half; 0 when nothing was split
    std::string first;
  };
  class Node;

  bool ReadHeader();
  bool WriteHeader();
  bool AdoptHeader(const std::string& bytes);

  // Nothing when the page can't be one of the tree; the index counts as damaged from then on.
  std::optional<Node> Load(uint32_t page, size_t width, int depth);
  bool Store(uint32_t page);
  std::pair<uint32_t, Node> AddPage(size_t width, bool isLeaf);

  bool InsertBelow(uint32_t page, size_t width, std::string_view entry, int depth, Split* split);
  bool ForEachBelow(uint32_t page, size_t width, std::string_view from, int depth,
                    const Visitor& visit);
  bool FindPreviousBelow(uint32_t page, size_t width, std::string_view before, int depth,
                         std::string* found);
  uint32_t BuildTree(size_t width, std::string_view entries, std::string* pages);

  host::File file_;
  bool shared_ = false;
  std::vector<Tag> tags_;
  TableState tableState_;
  uint32_t pageCount_ = 1;
  uint32_t visits_ = 0;    // pages that the present search has seen
  uint32_t changes_ = 0;   // counts up, so that others notice that their pages are out of date
  bool changing_ = false;  // in the file: somebody is in the middle of a change
  bool damaged_ = false;
  bool lacksRows_ = false;  // in the file, too
  std::unordered_map<uint32_t, std::unique_ptr<Page>> pages_;
};

}  // namespace tables
