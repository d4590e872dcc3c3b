// Hashed maps.
//
// The order of iteration is part of the contract: by bucket, and in a bucket the newest entry
// first. A map never changes its number of buckets by itself, so whoever expects many entries sets
// it before adding them:
//
//   SMapStringToPtr names(true);
//   names.InitHashTable(SuggestHashTableSize(500));
//   for (const auto& entry : names) Use(entry.key, entry.value);
#pragma once

#include <cstdint>
#include <type_traits>
#include <utility>
#include <vector>

#include "framework/foundation/string.h"

// 33 times the hash so far plus each character, which counts as signed.
uint32_t HashString(const char* text, bool ignoreCase);
uint32_t SuggestHashTableSize(int32_t expectedCount);

template <class K, class V>
class SMap {
 public:
  struct Entry {
    const K key;
    V value{};
    uint32_t bucket;
    Entry* next;  // in the same bucket
  };

  // Only maps with texts as keys can ignore case.
  explicit SMap(bool ignoreCase = false) : ignoreCase_(ignoreCase) {}
  SMap(const SMap& other);
  SMap& operator=(const SMap& other);
  ~SMap() { RemoveAll(); }

  int32_t GetCount() const { return count_; }
  bool IsEmpty() const { return count_ == 0; }

  // For an empty map.
  void InitHashTable(uint32_t bucketCount) {
    if (count_ == 0 && bucketCount > 0) bucketCount_ = bucketCount;
  }

  bool Lookup(const K& key, V* value) const;
  bool Contains(const K& key) const { return Find(key) != nullptr; }
  // The key as it is stored, which may differ in case from the one asked for.
  bool LookupKey(const K& key, K* storedKey) const;
  // Adds the key with a value of zero when it is missing. The reference stays good until the entry
  // is removed.
  V& operator[](const K& key);
  void Merge(const SMap& other);
  bool RemoveKey(const K& key);
  void RemoveAll();

  class Iterator {
   public:
    Iterator(const SMap* map, Entry* entry) : map_(map), entry_(entry) {}
    Entry& operator*() const { return *entry_; }
    Iterator& operator++() {
      entry_ = map_->Next(entry_);
      return *this;
    }
    bool operator!=(const Iterator& other) const { return entry_ != other.entry_; }

   private:
    const SMap* map_;
    Entry* entry_;
  };
  Iterator begin() const { return {this, FirstFrom(0)}; }
  Iterator end() const { return {this, nullptr}; }

 private:
  uint32_t GetBucket(const K& key) const;
  bool IsSame(const K& a, const K& b) const;
  Entry* Find(const K& key) const;
  Entry* FirstFrom(uint32_t bucket) const;
  Entry* Next(const Entry* entry) const {
    return entry->next ? entry->next : FirstFrom(entry->bucket + 1);
  }

  std::vector<Entry*> buckets_;  // empty while the map is
  uint32_t bucketCount_ = 17;
  int32_t count_ = 0;
  bool ignoreCase_;
};

using SMapUInt32ToPtr = SMap<uint32_t, void*>;
using SMapShortToPtr = SMap<int16_t, void*>;
using SMapPtrToShort = SMap<void*, int16_t>;
using SMapLongToShort = SMap<int32_t, int16_t>;
using SMapLongToLong = SMap<int32_t, int32_t>;
using SMapStringToPtr = SMap<SString, void*>;
using SMapStringToShort = SMap<SString, int16_t>;
using SMapStringToLong = SMap<SString, int32_t>;
using SMapStringToString = SMap<SString, SString>;

// ---------------------------------------------------------------------------------------------

template <class K, class V>
SMap<K, V>::SMap(const SMap& other)
    : bucketCount_(other.bucketCount_), ignoreCase_(other.ignoreCase_) {
  Merge(other);
}

template <class K, class V>
SMap<K, V>& SMap<K, V>::operator=(const SMap& other) {
  if (this != &other) {
    RemoveAll();
    bucketCount_ = other.bucketCount_;
    Merge(other);
  }
  return *this;
}

template <class K, class V>
uint32_t SMap<K, V>::GetBucket(const K& key) const {
  if constexpr (std::is_same_v<K, SString>) {
    return HashString(key, ignoreCase_) % bucketCount_;
  } else if constexpr (std::is_pointer_v<K>) {
    return static_cast<uint32_t>(reinterpret_cast<uintptr_t>(key) >> 4) % bucketCount_;
  } else {
    return (static_cast<uint32_t>(key) >> 4) % bucketCount_;
  }
}

template <class K, class V>
bool SMap<K, V>::IsSame(const K& a, const K& b) const {
  if constexpr (std::is_same_v<K, SString>) {
    return ignoreCase_ ? a.CompareNoCase(b) == 0 : a == b;
  } else {
    return a == b;
  }
}

template <class K, class V>
typename SMap<K, V>::Entry* SMap<K, V>::Find(const K& key) const {
  Entry* entry = buckets_.empty() ? nullptr : buckets_[GetBucket(key)];
  while (entry && !IsSame(entry->key, key)) entry = entry->next;
  return entry;
}

template <class K, class V>
typename SMap<K, V>::Entry* SMap<K, V>::FirstFrom(uint32_t bucket) const {
  while (bucket < buckets_.size() && !buckets_[bucket]) ++bucket;
  return bucket < buckets_.size() ? buckets_[bucket] : nullptr;
}

template <class K, class V>
bool SMap<K, V>::Lookup(const K& key, V* value) const {
  const Entry* const entry = Find(key);
  if (entry) *value = entry->value;
  return entry != nullptr;
}

template <class K, class V>
bool SMap<K, V>::LookupKey(const K& key, K* storedKey) const {
  const Entry* const entry = Find(key);
  if (entry) *storedKey = entry->key;
  return entry != nullptr;
}

template <class K, class V>
V& SMap<K, V>::operator[](const K& key) {
  if (Entry* const found = Find(key)) return found->value;
  if (buckets_.empty()) buckets_.resize(bucketCount_);
  const uint32_t bucket = GetBucket(key);
  Entry* const entry = new Entry{key, V{}, bucket, buckets_[bucket]};
  buckets_[bucket] = entry;
  ++count_;
  return entry->value;
}

template <class K, class V>
void SMap<K, V>::Merge(const SMap& other) {
  for (const Entry& entry : other) (*this)[entry.key] = entry.value;
}

template <class K, class V>
bool SMap<K, V>::RemoveKey(const K& key) {
  Entry* const entry = Find(key);
  if (!entry) return false;
  Entry** link = &buckets_[entry->bucket];
  while (*link != entry) link = &(*link)->next;
  *link = entry->next;
  delete entry;
  if (--count_ == 0) buckets_ = {};
  return true;
}

template <class K, class V>
void SMap<K, V>::RemoveAll() {
  for (Entry* entry : buckets_) {
    while (entry) delete std::exchange(entry, entry->next);
  }
  buckets_ = {};
  count_ = 0;
}
