// Containers of typed, numbered and optionally named binary resources ("xrs" files): sounds
// ('xwav'), pictures ('xbmp') and the content of single screens, each under a type of its own.
#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

#include "framework/foundation/string.h"
#include "framework/foundation/weak_ref.h"

class SFileSpec;

// What the map of a container says about one resource.
struct SXResEntry {
  SString name;               // may be empty; 255 characters are kept in the file
  int16_t id = 0;             // unique within its type
  uint32_t unpackedSize = 0;  // 0: the data is stored plain. Only pictures are ever packed
  uint32_t storedSize = 0;    // bytes of data in the file
  uint32_t offset = 0;        // where they begin
};

// One container. The map stays in memory, data is read on demand.
//
// A type is a four-character code with its first letter in the highest byte ('xwav'). Until Open
// succeeded every query answers "not there": null, 0, '????' or 256.
class SXResFile : public SWeakTarget {
 public:
  using Block = std::vector<uint8_t>;
  enum Mode { kRead = 0, kReadWrite = 1 };

  SXResFile();
  explicit SXResFile(const SFileSpec& file);
  // A container that is part of the program itself. It can only be read.
  explicit SXResFile(uint16_t programResource);
  ~SXResFile();  // closes; call Close to learn whether everything was written
  SXResFile(const SXResFile&) = delete;
  SXResFile& operator=(const SXResFile&) = delete;

  // Closes what is open, then opens `file` or, without one, what the constructor was given. With
  // `create` a missing file is made. Fails, without a message, on anything that is no sound
  // container.
  bool Open(Mode mode = kRead, bool create = false, const SFileSpec* file = nullptr);
  bool IsOpen() const;
  // Writes the map when resources were added. False when something could not be written.
  bool Close();

  // Null when there is no such resource. The entry lives until it is replaced or the file closes.
  const SXResEntry* FindResource(uint32_t type, int16_t id) const;
  const SXResEntry* FindNamedResource(uint32_t type, const char* name) const;

  // The stored bytes; nothing when the resource is missing or its data is not wholly in the file.
  std::optional<Block> LoadResource(uint32_t type, int16_t id) const;
  std::optional<Block> LoadNamedResource(uint32_t type, const char* name) const;

  // An 'xbmp' picture, unpacked if asked for and if it is packed.
  std::optional<Block> LoadBitmap(int16_t id, bool unpack) const;
  std::optional<Block> LoadNamedBitmap(const char* name, bool unpack) const;

  // Enumeration. Indexes begin at 1; the order is that of the framework's maps, not of the file.
  int16_t CountTypes() const;
  uint32_t GetIndType(int16_t index) const;
  int16_t CountResources(uint32_t type) const;
  const SXResEntry* GetIndResource(uint32_t type, int16_t index) const;

  // An id that no resource of the type uses. Each call answers another one.
  int16_t UniqueID(uint32_t type);

  // Appends a resource to a file that is open for writing; one of the same type and id is replaced.
  // Name, id and unpacked size come from `entry`, the rest follows from the data. Until Close
  // the file has no map, so nobody else can read it.
  bool AddResource(uint32_t type, const SXResEntry& entry, const Block& data);

  // Every added resource takes a whole number of granules in the file (1024 bytes unless set).
  void SetGranule(uint32_t bytes);

 private:
  std::optional<Block> LoadEntry(const SXResEntry* entry) const;
  std::optional<Block> LoadPicture(const SXResEntry* entry, bool unpack) const;

  struct Contents;
  std::unique_ptr<Contents> contents_;
};
