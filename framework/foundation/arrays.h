// Growable arrays of plain values and of texts.
//
// Growth is part of the contract: a first allocation is exact, later ones add at least a step (an
// eighth of the size, from 4 to 1,024, unless the owner sets his own). Indexes given to operator[]
// are the caller's to keep inside; a wrong index or count given to any other operation makes it do
// nothing.
#pragma once

#include <algorithm>
#include <cstdint>
#include <limits>
#include <memory>
#include <utility>
#include <vector>

#include "framework/foundation/random.h"
#include "framework/foundation/string.h"

template <class T>
class STypedArray {
 public:
  using value_type = T;
  using const_iterator = const T*;

  // Negative, 0 or positive, as the first value sorts before, like or after the second. Sorting and
  // searching also put up with functions that are no strict order.
  using Comparison = int (*)(const T&, const T&);

  STypedArray() = default;
  STypedArray(const STypedArray& other) { Copy(other); }
  STypedArray(STypedArray&& other) noexcept { Swap(other); }
  STypedArray& operator=(STypedArray other) noexcept {
    Swap(other);
    return *this;
  }

  int32_t GetSize() const { return size_; }
  int32_t GetCapacity() const { return capacity_; }
  bool IsEmpty() const { return size_ == 0; }
  T& operator[](int32_t index) { return elements_[index]; }
  const T& operator[](int32_t index) const { return elements_[index]; }
  T* begin() { return elements_.get(); }
  T* end() { return elements_.get() + size_; }
  const T* begin() const { return elements_.get(); }
  const T* end() const { return elements_.get() + size_; }

  // New elements are zero or empty. A growBy of 0 means the automatic step, -1 keeps what was set.
  void SetSize(int32_t size, int32_t growBy = -1);
  void RemoveAll() { SetSize(0); }
  // Gives spare room back.
  void FreeExtra() {
    if (capacity_ != size_) Reallocate(size_);
  }

  void SetAtGrow(int32_t index, const T& value);
  void InsertAt(int32_t index, const T& value, int32_t count = 1);
  void InsertArrayAt(int32_t index, const STypedArray& other);
  void RemoveAt(int32_t index, int32_t count = 1);
  // Adds the other's elements and answers the old size. Values appended to themselves change
  // nothing; an array of texts doubles.
  int32_t Append(const STypedArray& other);
  int32_t Copy(const STypedArray& other);
  int32_t Fill(const T& value);
  void Shuffle();

  void Sort(Comparison compare = DefaultCompare);
  // The index, or -1.
  int32_t Find(const T& value, Comparison compare = DefaultCompare) const;
  // Finds the value in an array that is sorted: the index, or -1.
  int32_t BSearch(const T& value, Comparison compare = DefaultCompare) const;
  // Puts the value before the first one that isn't smaller, and answers where.
  int32_t InsertSorted(const T& value, Comparison compare = DefaultCompare);

  static int DefaultCompare(const T& a, const T& b) { return a < b ? -1 : b < a ? 1 : 0; }

 private:
  void Reallocate(int32_t capacity);
  void Swap(STypedArray& other) noexcept {
    std::swap(elements_, other.elements_);
    std::swap(size_, other.size_);
    std::swap(capacity_, other.capacity_);
    std::swap(growBy_, other.growBy_);
  }

  std::unique_ptr<T[]> elements_;
  int32_t size_ = 0;
  int32_t capacity_ = 0;
  int32_t growBy_ = 0;
};

using SUInt32Array = STypedArray<uint32_t>;
using SShortArray = STypedArray<int16_t>;
using SLongArray = STypedArray<int32_t>;
using SDoubleArray = STypedArray<double>;
using SBoolArray = STypedArray<bool>;
// Doesn't own what it points to. Prefer STypedArray<Thing*>, which knows its type.
using SPtrArray = STypedArray<void*>;

class SStringArray : public STypedArray<SString> {
 public:
  // To be given to the operations that sort and search; they compare exactly without it.
  static int CompareNoCase(const SString& a, const SString& b) { return a.CompareNoCase(b); }
};

// The small arrays inside data objects: at most 32,767 elements, and new ones take a fill value.
// For truth values take uint8_t.
template <class T>
class SArray {
 public:
  static constexpr int kMaxCount = 32767;

  using value_type = T;
  using const_iterator = typename std::vector<T>::const_iterator;

  explicit SArray(T fill = T()) : fill_(std::move(fill)) {}

  int GetCount() const { return static_cast<int>(elements_.size()); }
  int GetCapacity() const { return static_cast<int>(elements_.capacity()); }
  const T& GetFill() const { return fill_; }
  T& operator[](int index) { return elements_[index]; }
  const T& operator[](int index) const { return elements_[index]; }
  auto begin() const { return elements_.begin(); }
  auto end() const { return elements_.end(); }
  // The fill value doesn't count.
  bool operator==(const SArray& other) const { return elements_ == other.elements_; }

  // Exactly so many elements.
  void SetSize(int count);
  // At least so many; the room grows in steps of 10.
  void EnsureSize(int count);
  void SetAtGrow(int index, const T& value);
  void RemoveAll() { elements_ = {}; }

 private:
  std::vector<T> elements_;
  T fill_;
};

// ---------------------------------------------------------------------------------------------

template <class T>
void SArray<T>::SetSize(int count) {
  count = std::clamp(count, 0, kMaxCount);
  elements_.reserve(count);
  elements_.resize(count, fill_);
}

template <class T>
void SArray<T>::EnsureSize(int count) {
  if (count <= GetCount() || count > kMaxCount) return;
  elements_.reserve((count + 9) / 10 * 10);
  elements_.resize(count, fill_);
}

template <class T>
void SArray<T>::SetAtGrow(int index, const T& value) {
  if (index < 0 || index >= kMaxCount) return;
  EnsureSize(index + 1);
  elements_[index] = value;
}

template <class T>
void STypedArray<T>::Reallocate(int32_t capacity) {
  std::unique_ptr<T[]> elements;
  if (capacity > 0) {
    elements = std::make_unique<T[]>(capacity);
    std::move(begin(), begin() + std::min(size_, capacity), elements.get());
  }
  elements_ = std::move(elements);
  capacity_ = capacity;
}

template <class T>
void STypedArray<T>::SetSize(int32_t size, int32_t growBy) {
  if (size < 0) return;
  if (growBy != -1) growBy_ = growBy;
  if (size == 0) {
    size_ = 0;
    Reallocate(0);
    return;
  }
  if (size > capacity_) {
    const int32_t step = growBy_ != 0 ? growBy_ : std::clamp(size_ / 8, 4, 1024);
    const int64_t stepped = int64_t{capacity_} + step;
    const bool inSteps = capacity_ > 0 && size - capacity_ < step;
    Reallocate(inSteps ? static_cast<int32_t>(
                             std::min<int64_t>(stepped, std::numeric_limits<int32_t>::max()))
                       : size);
  } else if (size > size_) {
    std::fill(begin() + size_, begin() + size, T());
  }
  size_ = size;
}

template <class T>
void STypedArray<T>::SetAtGrow(int32_t index, const T& value) {
  if (index < 0) return;
  const T kept = value;  // it may lie in this array
  if (index >= size_) SetSize(index + 1);
  elements_[index] = kept;
}

template <class T>
void STypedArray<T>::InsertAt(int32_t index, const T& value, int32_t count) {
  if (index < 0 || count <= 0) return;
  const T kept = value;
  const int32_t oldSize = size_;
  SetSize(std::max(index, oldSize) + count);
  if (index < oldSize) std::move_backward(begin() + index, begin() + oldSize, end());
  std::fill_n(begin() + index, count, kept);
}

template <class T>
void STypedArray<T>::InsertArrayAt(int32_t index, const STypedArray& other) {
  if (index < 0 || other.IsEmpty()) return;
  const STypedArray kept = other;
  InsertAt(index, T(), kept.size_);
  std::copy(kept.begin(), kept.end(), begin() + index);
}

template <class T>
void STypedArray<T>::RemoveAt(int32_t index, int32_t count) {
  if (index < 0 || count < 0 || index > size_ || count > size_ - index) return;
  std::move(begin() + index + count, end(), begin() + index);
  size_ -= count;
}

template <class T>
int32_t STypedArray<T>::Append(const STypedArray& other) {
  const int32_t oldSize = size_;
  if (this == &other && !std::is_same_v<T, SString>) return oldSize;
  const int32_t added = other.size_;
  if (added == 0) return oldSize;
  SetSize(oldSize + added);
  std::copy(other.begin(), other.begin() + added, begin() + oldSize);
  return oldSize;
}

template <class T>
int32_t STypedArray<T>::Copy(const STypedArray& other) {
  if (this != &other) {
    SetSize(other.size_);
    std::copy(other.begin(), other.end(), begin());
  }
  return size_;
}

template <class T>
int32_t STypedArray<T>::Fill(const T& value) {
  const T kept = value;
  std::fill(begin(), end(), kept);
  return size_;
}

template <class T>
void STypedArray<T>::Shuffle() {
  for (int32_t i = 1; i < size_; ++i) std::swap(elements_[i], elements_[RandomInRange(0, i)]);
}

template <class T>
void STypedArray<T>::Sort(Comparison compare) {
  std::stable_sort(begin(), end(), [compare](const T& a, const T& b) { return compare(a, b) < 0; });
}

template <class T>
int32_t STypedArray<T>::Find(const T& value, Comparison compare) const {
  for (int32_t i = 0; i < size_; ++i) {
    if (compare(value, elements_[i]) == 0) return i;
  }
  return -1;
}

template <class T>
int32_t STypedArray<T>::BSearch(const T& value, Comparison compare) const {
  int32_t low = 0;
  int32_t high = size_;
  while (low < high) {
    const int32_t middle = low + (high - low) / 2;
    const int order = compare(value, elements_[middle]);
    if (order == 0) return middle;
    if (order < 0) {
      high = middle;
    } else {
      low = middle + 1;
    }
  }
  return -1;
}

template <class T>
int32_t STypedArray<T>::InsertSorted(const T& value, Comparison compare) {
  int32_t index = 0;
  while (index < size_ && compare(value, elements_[index]) > 0) ++index;
  InsertAt(index, value);
  return index;
}
