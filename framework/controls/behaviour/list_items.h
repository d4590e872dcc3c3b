// The rows of a list: items that know their text and draw themselves, and the store that keeps them
// in order.
#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "framework/foundation/rect.h"
#include "framework/foundation/string.h"

class ICtrlList;
class SDataStream;
class SDrawObj;
struct KeyEvent;

class ICtrlListItem {
 public:
  virtual ~ICtrlListItem() = default;
  virtual SString GetText() const = 0;  // for sorting, searching and typing ahead

  // Fills a selected row, sets the text colour, draws the content and, with `focusFrame`, a frame.
  virtual void Draw(const SRect& row, SDrawObj& port, bool selected, ICtrlList& list,
                    bool focusFrame);
  virtual void DrawContent(const SRect& /*row*/, SDrawObj&, bool /*selected*/, ICtrlList&,
                           bool /*focusFrame*/) {}

  // Lays the text out: the item joined a list, or the list's font or width changed.
  virtual void Measure(SDrawObj&, int32_t /*width*/, uint16_t /*fontId*/) {}
  virtual int32_t GetHeight(SDrawObj&) const { return 20; }  // for lists whose rows are all as high
  virtual int32_t GetRowHeight() const { return 20; }  // for lists with rows of their own height
  virtual int32_t GetWidth() const { return 0; }       // what the list may have to scroll over
};

// A row that shows its text.
class ICtrlStrListItem : public ICtrlListItem {
 public:
  explicit ICtrlStrListItem(const SString& text) : text_(text) {}
  SString GetText() const override { return text_; }
  void DrawContent(const SRect& row, SDrawObj& port, bool selected, ICtrlList& list,
                   bool focusFrame) override;
  int32_t GetHeight(SDrawObj& port) const override;

 private:
  const SString text_;
};

// What happened to the rows.
struct SListChange {
  enum Kind { kSorted, kInserted, kDeleted, kCleared };
  Kind kind;
  int first = 0;            // inserted or deleted: the rows from here
  int end = 0;              // to before here
  std::vector<int> places;  // sorted: where each row went, by its old index
};

class SCtrlListItemStore {
 public:
  virtual ~SCtrlListItemStore() = default;
  void SetOwner(ICtrlList* owner) { owner_ = owner; }  // hears of every change

  int GetCount() const { return static_cast<int>(items_.size()); }
  int GetLastIndex() const { return GetCount() - 1; }
  ICtrlListItem* GetItem(int index) const;  // null outside
  SString GetItemText(int index) const;     // empty outside
  int FindText(const SString& text) const;  // whatever its case; -1

  // Answers where it is now; -1 for null. In a sorted store a new item comes before its equals.
  int AddItem(std::unique_ptr<ICtrlListItem> item);
  void DeleteItem(int index);
  void DeleteAll();

  void SetSorted(bool on);
  bool IsSorted() const { return sorted_; }
  void Sort();  // when the texts of a sorted store have changed

  bool WriteLayout(SDataStream& stream) const;
  bool ReadLayout(SDataStream& stream);

  // For stores that take part in the list's input: true when they have dealt with it.
  virtual bool HandleClick(const SPoint&, bool /*doubleClick*/, int /*row*/,
                           const SRect& /*rect*/) {
    return false;
  }
  virtual bool HandleKey(uint8_t /*code*/, const KeyEvent&, char, int /*currentRow*/) {
    return false;
  }
  // Whether letters typed in a sorted list lead to where they would stand.
  virtual bool SupportsOrderedSearch() const { return true; }

 private:
  void Tell(const SListChange& change) const;

  ICtrlList* owner_ = nullptr;
  std::vector<std::unique_ptr<ICtrlListItem>> items_;
  bool sorted_ = false;
};
