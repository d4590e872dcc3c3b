#include "engines/tables/index_file.h"

#include <algorithm>
#include <cstring>

namespace tables {
namespace {

// Stands for the layout, and for the way in which all sums are made: host::HashBytes is one.
constexpr std::string_view kMark = "TAG3";
constexpr uint8_t kChanging = 1, kLacksRows = 2;
constexpr int kMaxDepth = 16;  // deeper trees only come from a damaged file
constexpr size_t kMaxPagesInMemory = 1024;

// Every page begins with a sum of its number and what follows, so that no page that is damaged, or
// got into the place of another, can lead to a wrong row.
using SealType = uint64_t;
constexpr size_t kSealSize = sizeof(SealType);
SealType GetSeal(const char* page, size_t size, uint32_t number) {
  SealType sum = number;
  for (size_t at = kSealSize; at < size; at += sizeof(uint64_t)) {
    uint64_t word;
    std::memcpy(&word, page + at, sizeof word);
    sum = (sum ^ word) * 0x9E3779B97F4A7C15;
    sum ^= sum >> 32;
  }
  return sum;
}
bool IsSealed(const char* page, size_t size, uint32_t number) {
  const SealType seal = GetSeal(page, size, number);
  return std::memcmp(page, &seal, sizeof seal) == 0;
}
void SetSeal(char* page, size_t size, uint32_t number) {
  const SealType seal = GetSeal(page, size, number);
  std::memcpy(page, &seal, sizeof seal);
}

template <class Number>
void Append(std::string* bytes, Number number) {
  bytes->append(reinterpret_cast<const char*>(&number), sizeof number);
}
void AppendText(std::string* bytes, const std::string& text) {
  Append(bytes, static_cast<uint8_t>(text.size()));
  *bytes += text;
}

class Reader {
 public:
  explicit Reader(std::string_view bytes) : rest_(bytes) {}
  bool IsGood() const { return good_; }

  template <class Number>
  void Take(Number* number) {
    const std::string_view bytes = TakeBytes(sizeof *number);
    if (good_) std::memcpy(number, bytes.data(), sizeof *number);
  }
  void Take(std::string* text) {
    uint8_t length = 0;
    Take(&length);
    *text = TakeBytes(length);
  }
  std::string_view TakeBytes(size_t count) {
    good_ = good_ && count <= rest_.size();
    if (!good_) return {};
    const std::string_view bytes = rest_.substr(0, count);
    rest_.remove_prefix(count);
    return bytes;
  }

 private:
  std::string_view rest_;
  bool good_ = true;
};

// Sorts entries of `width` bytes. They often share their first bytes, such as blanks in front of a
// number, so the eight behind those decide nearly always, and compare as one number.
void Sort(size_t width, std::string* entries) {
  struct Item {
    uint64_t start;
    const char* entry;
  };
  const size_t count = entries->size() / width;
  size_t shared = width;
  for (size_t i = 1; i < count; ++i) {
    const char* entry = entries->data() + i * width;
    shared = std::mismatch(entry, entry + shared, entries->data()).first - entry;
  }
  std::vector<Item> items;
  items.reserve(count);
  for (size_t i = 0; i < count; ++i) {
    const char* entry = entries->data() + i * width;
    uint64_t start = 0;
    for (size_t at = shared; at < shared + 8; ++at) {
      start = start << 8 | (at < width ? static_cast<uint8_t>(entry[at]) : 0);
    }
    items.push_back({start, entry});
  }
  const auto isLess = [width](const Item& a, const Item& b) {
    return a.start != b.start ? a.start < b.start : std::memcmp(a.entry, b.entry, width) < 0;
  };
  if (std::is_sorted(items.begin(), items.end(), isLess)) return;
  std::sort(items.begin(), items.end(), isLess);
  std::string sorted;
  sorted.reserve(entries->size());
  for (const Item& item : items) sorted.append(item.entry, width);
  *entries = std::move(sorted);
}

}  // namespace

// A page of a tree, seen through its layout: the seal, two bytes that are 1 in leaves, two with the
// number of entries, then the entries back to back. Above the leaves each is followed by the
// number of the page where it and what follows it is found; the very first entry there stands for
// everything that is less than the second.
class IndexFile::Node {
 public:
  static constexpr size_t kHead = kSealSize + 2 * sizeof(uint16_t);

  Node(char* page, size_t width) : page_(page), width_(width) {}
  static Page MakeEmpty(bool isLeaf) {
    Page page{};
    page[kSealSize] = isLeaf;
    return page;
  }

  bool IsLeaf() const { return page_[kSealSize] == 1; }
  size_t CellSize() const { return width_ + (IsLeaf() ? 0 : sizeof(uint32_t)); }
  size_t Capacity() const { return (kPageSize - kHead) / CellSize(); }
  size_t Count() const {
    uint16_t count;
    std::memcpy(&count, page_ + kHead - sizeof count, sizeof count);
    return count;
  }
  std::string_view Entry(size_t i) const { return {Cell(i), width_}; }
  uint32_t Child(size_t i) const {
    uint32_t child;
    std::memcpy(&child, Cell(i) + width_, sizeof child);
    return child;
  }

  // The position of the first entry that isn't less.
  size_t Find(std::string_view entry) const {
    size_t low = 0, high = Count();
    while (low < high) {
      const size_t middle = (low + high) / 2;
      if (Entry(middle) < entry) {
        low = middle + 1;
      } else {
        high = middle;
      }
    }
    return low;
  }
  // The position of the page below in which the entry belongs.
  size_t FindChild(std::string_view entry) const {
    const size_t i = Find(entry);
    return i < Count() && Entry(i) == entry ? i : i > 0 ? i - 1 : 0;
  }

  void InsertAt(size_t i, std::string_view entry, uint32_t child = 0) {
    char* cell = Cell(i);
    std::memmove(cell + CellSize(), cell, (Count() - i) * CellSize());
    std::memcpy(cell, entry.data(), width_);
    if (!IsLeaf()) std::memcpy(cell + width_, &child, sizeof child);
    SetCount(Count() + 1);
  }
  void RemoveAt(size_t i) {
    std::memmove(Cell(i), Cell(i + 1), (Count() - i - 1) * CellSize());
    SetCount(Count() - 1);
  }
  void MoveTail(size_t from, Node* to) {
    const size_t count = Count() - from;
    std::memcpy(to->Cell(0), Cell(from), count * CellSize());
    to->SetCount(count);
    SetCount(from);
  }

 private:
  char* Cell(size_t i) const { return page_ + kHead + i * CellSize(); }
  void SetCount(size_t count) {
    const uint16_t stored = static_cast<uint16_t>(count);
    std::memcpy(page_ + kHead - sizeof stored, &stored, sizeof stored);
  }

  char* page_;
  size_t width_;
};

bool IndexFile::Create(const std::string& path, const std::vector<TagSpec>& tags,
                       host::File::Mode mode) {
  if (!host::CreateFile(path) || file_.Open(path, mode) != host::FileError::kNone) return false;
  shared_ = mode == host::File::Mode::kTogether;
  tags_.clear();
  for (const TagSpec& spec : tags) tags_.push_back({spec});
  changing_ = damaged_ = true;
  return WriteHeader();
}

bool IndexFile::Open(const std::string& path, host::File::Mode mode) {
  shared_ = mode == host::File::Mode::kTogether;
  if (file_.Open(path, mode) != host::FileError::kNone || !ReadHeader()) return false;
  damaged_ = std::exchange(lacksRows_, false) || damaged_;
  return true;
}

bool IndexFile::ReadHeader() {
  std::string bytes(kPageSize, 0);
  bytes.resize(static_cast<size_t>(file_.ReadAt(0, bytes.data(), kPageSize)));
  return AdoptHeader(bytes);
}

bool IndexFile::AdoptHeader(const std::string& bytes) {
  if (bytes.size() < kPageSize || !IsSealed(bytes.data(), kPageSize, 0)) return false;
  Reader reader(std::string_view(bytes).substr(kSealSize));
  if (reader.TakeBytes(kMark.size()) != kMark) return false;
  uint32_t changes = 0;
  uint8_t marks = 0, tagCount = 0;
  reader.Take(&pageCount_);
  reader.Take(&changes);
  reader.Take(&marks);
  reader.Take(&tableState_.modified);
  reader.Take(&tableState_.size);
  reader.Take(&tableState_.sum);
  reader.Take(&tagCount);
  std::vector<Tag> tags(tagCount);
  for (Tag& tag : tags) {
    uint16_t width = 0;
    reader.Take(&tag.root);
    reader.Take(&width);
    reader.Take(&tag.spec.name);
    reader.Take(&tag.spec.key);
    reader.Take(&tag.spec.filter);
    tag.width = width;
  }
  // Once the file is open, its tags can't become others.
  const bool areOurs = tags_.empty() || std::equal(tags.begin(), tags.end(), tags_.begin(),
                                                   tags_.end(), [](const Tag& a, const Tag& b) {
                                                     return a.spec == b.spec && a.width == b.width;
                                                   });
  if (!reader.IsGood() || !areOurs || pageCount_ > kMostPages) return false;
  if (changes != changes_) {
    pages_.clear();
    damaged_ = false;
  }
  changes_ = changes;
  changing_ = (marks & kChanging) != 0;
  lacksRows_ = (marks & kLacksRows) != 0;
  damaged_ = damaged_ || changing_;
  tags_ = std::move(tags);
  return true;
}

bool IndexFile::WriteHeader() {
  std::string bytes(kSealSize, 0);
  bytes += kMark;
  Append(&bytes, pageCount_);
  Append(&bytes, changes_);
  Append(&bytes, static_cast<uint8_t>((changing_ ? kChanging : 0) | (lacksRows_ ? kLacksRows : 0)));
  Append(&bytes, tableState_.modified);
  Append(&bytes, tableState_.size);
  Append(&bytes, tableState_.sum);
  Append(&bytes, static_cast<uint8_t>(tags_.size()));
  for (const Tag& tag : tags_) {
    Append(&bytes, tag.root);
    Append(&bytes, static_cast<uint16_t>(tag.width));
    for (const std::string* text : {&tag.spec.name, &tag.spec.key, &tag.spec.filter}) {
      if (text->size() > 255) return false;
      AppendText(&bytes, *text);
    }
  }
  if (bytes.size() > kPageSize) return false;
  bytes.resize(kPageSize);
  SetSeal(bytes.data(), kPageSize, 0);
  return file_.WriteAt(0, bytes.data(), kPageSize) == static_cast<int64_t>(kPageSize);
}

void IndexFile::SetWidth(int tag, size_t width) {
  if (std::exchange(tags_[tag].width, width) != width) damaged_ = true;
}

bool IndexFile::SetTableState(const TableState& state) {
  tableState_ = state;
  return file_.Flush() && WriteHeader();
}

bool IndexFile::Begin(bool change) {
  if (shared_ && !ReadHeader()) damaged_ = true;
  if (pages_.size() > kMaxPagesInMemory) pages_.clear();
  if (!change) return true;
  changing_ = shared_;
  const bool isFirst = tableState_ != TableState();
  if (!isFirst && !shared_) return true;
  // From the first change on the file isn't in good order any more, even if the power fails.
  tableState_ = {};
  return WriteHeader() && (!isFirst || file_.Flush());
}

void IndexFile::End(bool change) {
  if (!change || !shared_) return;
  // After a failure the mark stays, which tells the others to build the index anew.
  ++changes_;
  changing_ = damaged_;
  if (!WriteHeader()) damaged_ = true;
}

std::optional<IndexFile::Node> IndexFile::Load(uint32_t page, size_t width, int depth) {
  if (depth == 0) visits_ = 0;
  damaged_ =
      damaged_ || page == 0 || page >= pageCount_ || depth > kMaxDepth || ++visits_ > pageCount_;
  if (damaged_) return std::nullopt;
  std::unique_ptr<Page>& slot = pages_[page];
  if (!slot) {
    slot = std::make_unique<Page>();
    const int64_t read = file_.ReadAt(int64_t{page} * kPageSize, slot->data(), kPageSize);
    damaged_ = read != static_cast<int64_t>(kPageSize) || !IsSealed(slot->data(), kPageSize, page);
  }
  const Node node(slot->data(), width);
  damaged_ = damaged_ || node.Count() > node.Capacity() || (!node.IsLeaf() && node.Count() == 0);
  return damaged_ ? std::nullopt : std::optional(node);
}

bool IndexFile::Store(uint32_t page) {
  char* const bytes = pages_[page]->data();
  SetSeal(bytes, kPageSize, page);
  const int64_t written = file_.WriteAt(int64_t{page} * kPageSize, bytes, kPageSize);
  if (written != static_cast<int64_t>(kPageSize)) damaged_ = true;
  return !damaged_;
}

std::pair<uint32_t, IndexFile::Node> IndexFile::AddPage(size_t width, bool isLeaf) {
  std::unique_ptr<Page>& page = pages_[pageCount_];
  page = std::make_unique<Page>(Node::MakeEmpty(isLeaf));
  return {pageCount_++, Node(page->data(), width)};
}

bool IndexFile::Insert(int tag, std::string_view entry) {
  Tag& tree = tags_[tag];
  Split split;
  if (entry.size() != tree.width) damaged_ = true;
  if (damaged_ || !InsertBelow(tree.root, tree.width, entry, 0, &split)) return false;
  if (split.page == 0) return true;
  auto [root, node] = AddPage(tree.width, false);
  node.InsertAt(0, std::string(tree.width, 0), tree.root);
  node.InsertAt(1, split.first, split.page);
  tree.root = root;
  return Store(root);
}

bool IndexFile::InsertBelow(uint32_t page, size_t width, std::string_view entry, int depth,
                            Split* split) {
  std::optional<Node> node = Load(page, width, depth);
  if (!node) return false;
  size_t position = node->Find(entry);
  uint32_t child = 0;
  std::string first(entry);
  if (!node->IsLeaf()) {
    position = node->FindChild(entry);
    Split below;
    if (!InsertBelow(node->Child(position), width, entry, depth + 1, &below)) return false;
    if (below.page == 0) return true;
    ++position;
    child = below.page;
    first = below.first;
  } else if (position < node->Count() && node->Entry(position) == entry) {
    return true;
  }
  if (node->Count() < node->Capacity()) {
    node->InsertAt(position, first, child);
    return Store(page);
  }
  // The upper half of a full page moves to a new one. Where entries only ever come in at the end,
  // as with numbers that count up, the full page stays full and the new one begins with this entry.
  auto [added, right] = AddPage(width, node->IsLeaf());
  node->MoveTail(position == node->Count() ? position : node->Count() / 2, &right);
  if (position < node->Count()) {
    node->InsertAt(position, first, child);
  } else {
    right.InsertAt(position - node->Count(), first, child);
  }
  *split = {added, std::string(right.Entry(0))};
  return Store(added) && Store(page);
}

// Pages that become empty stay in the tree until the next rebuild; searches step over them.
bool IndexFile::Remove(int tag, std::string entries) {
  const size_t width = tags_[tag].width;
  Sort(width, &entries);
  for (std::string_view rest = entries; !rest.empty();) {
    uint32_t page = tags_[tag].root;
    std::optional<Node> node = Load(page, width, 0);
    for (int depth = 1; node && !node->IsLeaf(); ++depth) {
      page = node->Child(node->FindChild(rest.substr(0, width)));
      node = Load(page, width, depth);
    }
    if (!node) return false;
    // Those that follow are often in the same page, which is written once for all of them.
    const size_t before = rest.size();
    for (; !rest.empty(); rest.remove_prefix(width)) {
      const std::string_view entry = rest.substr(0, width);
      const size_t position = node->Find(entry);
      if (position == node->Count() || node->Entry(position) != entry) break;
      node->RemoveAt(position);
    }
    damaged_ = rest.size() == before;
    if (damaged_ || !Store(page)) return false;
  }
  return true;
}

void IndexFile::ForEach(int tag, std::string_view from, const Visitor& visit) {
  std::string_view least = from;
  const auto visitInOrder = [&](std::string_view entry) {
    if (entry < least) damaged_ = true;
    least = entry;
    return !damaged_ && visit(entry);
  };
  ForEachBelow(tags_[tag].root, tags_[tag].width, from, 0, visitInOrder);
}

bool IndexFile::ForEachBelow(uint32_t page, size_t width, std::string_view from, int depth,
                             const Visitor& visit) {
  const std::optional<Node> node = Load(page, width, depth);
  if (!node) return false;
  if (node->IsLeaf()) {
    for (size_t i = node->Find(from); i < node->Count(); ++i) {
      if (!visit(node->Entry(i))) return false;
    }
    return true;
  }
  for (size_t i = node->FindChild(from); i < node->Count(); ++i) {
    if (!ForEachBelow(node->Child(i), width, from, depth + 1, visit)) return false;
  }
  return true;
}

std::string IndexFile::FindNext(int tag, std::string_view from) {
  std::string found;
  ForEach(tag, from, [&found](std::string_view entry) {
    found = entry;
    return false;
  });
  return found;
}

std::string IndexFile::FindPrevious(int tag, std::string_view before) {
  std::string found;
  FindPreviousBelow(tags_[tag].root, tags_[tag].width, before, 0, &found);
  if (!found.empty() && found >= before) damaged_ = true;
  return found;
}

bool IndexFile::FindPreviousBelow(uint32_t page, size_t width, std::string_view before, int depth,
                                  std::string* found) {
  const std::optional<Node> node = Load(page, width, depth);
  if (!node) return false;
  if (node->IsLeaf()) {
    const size_t position = node->Find(before);
    if (position == 0) return false;
    *found = node->Entry(position - 1);
    return true;
  }
  for (size_t i = node->FindChild(before) + 1; i-- > 0 && !damaged_;) {
    if (FindPreviousBelow(node->Child(i), width, before, depth + 1, found)) return true;
  }
  return false;
}

bool IndexFile::Rebuild(const Collect& collect) {
  pages_.clear();
  pageCount_ = 1;
  tableState_ = {};
  changing_ = damaged_ = true;  // until all of it is written
  lacksRows_ = false;
  if (!WriteHeader()) return false;
  for (int tag = 0; tag < GetTagCount(); ++tag) {
    const int64_t start = int64_t{pageCount_} * kPageSize;
    std::string entries, pages;
    if (!collect(tag, &entries, &lacksRows_)) return false;
    Sort(tags_[tag].width, &entries);
    tags_[tag].root = BuildTree(tags_[tag].width, entries, &pages);
    const int64_t size = static_cast<int64_t>(pages.size());
    if (file_.WriteAt(start, pages.data(), size) != size) return false;
  }
  if (!file_.SetSize(int64_t{pageCount_} * kPageSize)) return false;
  ++changes_;
  changing_ = false;
  damaged_ = !WriteHeader();
  return !damaged_;
}

// Fills the pages of one level after the other, from the leaves up, and answers the root. Some room
// is left in each, so that the next rows don't divide them all.
uint32_t IndexFile::BuildTree(size_t width, std::string_view entries, std::string* pages) {
  struct Cell {
    std::string_view entry;
    uint32_t page;
  };
  std::vector<Cell> cells;
  for (size_t at = 0; at < entries.size(); at += width) {
    cells.push_back({entries.substr(at, width), 0});
  }
  for (bool isLeaf = true;; isLeaf = false) {
    std::vector<Cell> above;
    size_t next = 0;
    do {
      Page page = Node::MakeEmpty(isLeaf);
      Node node(page.data(), width);
      const size_t filling = node.Capacity() - node.Capacity() / 8;
      above.push_back({next < cells.size() ? cells[next].entry : std::string_view(), pageCount_++});
      for (; next < cells.size() && node.Count() < filling; ++next) {
        node.InsertAt(node.Count(), cells[next].entry, cells[next].page);
      }
      SetSeal(page.data(), kPageSize, above.back().page);
      pages->append(page.data(), kPageSize);
    } while (next < cells.size());
    if (above.size() == 1) return above[0].page;
    cells = std::move(above);
  }
}

}  // namespace tables
