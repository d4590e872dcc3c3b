#pragma once

#include <cstdint>
#include <string>

#include "framework/foundation/date_time.h"
#include "framework/foundation/rect.h"
#include "framework/foundation/string.h"

enum class SArchiveMode : uint32_t { kLoad = 0, kStore = 1, kRemove = 2 };

// What a data object passes its values through. The object names each value in a fixed order, each
// under a key, and needn't know in which direction they go: the archive reads the value, fills it,
// or removes its key from the store.
//
// Groups hold the values of an object inside the object; lists hold the elements of a list, or the
// parts of one value. Every transfer answers whether it worked; after a failure HasError stays
// true. A null key names a value that has no name of its own, such as a list element.
class IDobArchive {
 public:
  virtual ~IDobArchive() = default;

  virtual bool IsLoading() const = 0;
  virtual bool IsStoring() const = 0;
  virtual bool IsRemoving() const = 0;
  virtual bool HasError() const = 0;

  // What a file begins with. Archives without a header answer true.
  virtual bool WriteBytes(const void* bytes, uint16_t count) = 0;
  virtual bool WriteTag(uint32_t tag) = 0;
  virtual bool ReadBytesAndCompare(const void* expected, uint16_t count) = 0;
  virtual bool ReadTagAndCompare(uint32_t expected) = 0;

  virtual void BeginGroup(uint16_t index) = 0;
  virtual void BeginGroup(const char* key) = 0;
  virtual void EndGroup() = 0;
  virtual const char* GetGroupName() const = 0;  // null when the archive keeps no names

  virtual void BeginList(uint16_t index) = 0;
  virtual void BeginList(const char* key) = 0;
  virtual void EndList() = 0;
  virtual const char* GetListPrefix() const = 0;  // null when the archive keeps no names

  // To be called once behind the transfer, by whoever made the archive: brings the values to their
  // place. HasError then tells whether they got there.
  virtual void Finish() = 0;

  virtual bool TransferBlock(const char* key, std::string& block) = 0;
  virtual bool TransferDateTime(const char* key, SDateTime& value) = 0;
  virtual bool Transfer(const char* key, SRect& value) = 0;
  virtual bool Transfer(const char* key, SSize& value) = 0;
  virtual bool Transfer(const char* key, SPoint& value) = 0;
  virtual bool Transfer(const char* key, SString& value) = 0;
  virtual bool Transfer(const char* key, double& value) = 0;
  virtual bool Transfer(const char* key, uint32_t& value) = 0;
  virtual bool Transfer(const char* key, int32_t& value) = 0;
  virtual bool Transfer(const char* key, uint16_t& value) = 0;
  virtual bool Transfer(const char* key, int16_t& value) = 0;
  virtual bool Transfer(const char* key, uint8_t& value) = 0;
  virtual bool Transfer(const char* key, char& value) = 0;
  virtual bool Transfer(const char* key, bool& value) = 0;

  // The change stamp of the value with that key.
  virtual bool TransferStamp(const char* key, SDateTime& stamp) = 0;
};
