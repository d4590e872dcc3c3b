#include "framework/media/pools/res_file.h"

#include <algorithm>
#include <cstring>
#include <string>

#include "framework/foundation/data_stream.h"
#include "framework/foundation/file.h"
#include "framework/foundation/file_spec.h"
#include "framework/foundation/file_type.h"
#include "framework/foundation/maps.h"
#include "framework/foundation/stream_src_memory.h"
#include "host/base/resources.h"

// The file: a header of 1024 bytes, the data of the resources, and the map up to the end.
//
//   header: magic, version (2 bytes), offset of the map (4), 1024 (4), zeros
//   map:    magic, number of types (2), then for each type
//             code (4), next free id (2), number of resources (2), then for each resource
//               id (2), length of the name (1), name, unpacked size, stored size, offset (4 each)
//
// All numbers have their highest byte first.
namespace {

constexpr uint8_t kMagic[8] = {'O', 'r', 'b', 0xFE, 0xED, 'R', 'e', 's'};
constexpr uint16_t kVersion = 0x0100;
constexpr uint32_t kHeaderSize = 1024;
constexpr uint32_t kPictureType = FourCode("xbmp");
constexpr uint32_t kNoType = FourCode("????");
constexpr int16_t kFirstId = 256;
constexpr int kMaxName = 255;

struct Type {
  Type() = default;

  SMap<int16_t, SXResEntry> byId;
  SMap<SString, int16_t> names;
  int16_t nextId = kFirstId;
  std::vector<const SXResEntry*> order;  // for the enumeration; empty until that begins

  void Put(const SXResEntry& entry) {
    if (byId.Contains(entry.id)) names.RemoveKey(byId[entry.id].name);
    byId[entry.id] = entry;
    if (!entry.name.IsEmpty()) names[entry.name] = entry.id;
    order.clear();
  }
};

void PutLong(std::vector<uint8_t>& bytes, size_t at, uint32_t value) {
  for (int i = 0; i < 4; ++i) bytes[at + i] = static_cast<uint8_t>(value >> 8 * i);
}

// A packed picture is a bitmap whose pixels are run-length coded, to be read from their end:
//
//   c v     v, c times            0 0  end of a row
//   0 n ..  n pixels as they are  0 1  end of the picture
//
// where the first byte of a pair has the higher address. Rows are filled up with zeros to a
// multiple of four bytes.
std::optional<SXResFile::Block> UnpackPicture(const SXResFile::Block& packed, uint32_t size) {
  constexpr size_t kWidth = 58, kCompression = 70, kImageSize = 74, kPixels = 98;
  if (packed.size() < kPixels || size < packed.size()) return std::nullopt;
  SXResFile::Block picture(size);
  std::copy_n(packed.begin(), kPixels, picture.begin());
  PutLong(picture, kCompression, 0);
  PutLong(picture, kImageSize, size - kPixels);

  const size_t padding = (4 - packed[kWidth] % 4) % 4;
  size_t read = packed.size();  // both stand behind the next byte
  size_t write = size - std::min<size_t>(padding, size - kPixels);
  while (read >= 2) {
    const uint8_t count = packed[read - 1], value = packed[read - 2];
    read -= 2;
    if (count == 0 && value == 1) return picture;
    const size_t length = count != 0 ? count : value != 0 ? value : padding;
    if (write < kPixels + length) return std::nullopt;
    write -= length;
    if (count != 0) {
      std::fill_n(picture.begin() + write, length, value);
    } else if (value != 0) {
      if (read < length) return std::nullopt;
      read -= length;
      std::copy_n(packed.begin() + read, length, picture.begin() + write);
    }
  }
  return std::nullopt;
}

}  // namespace

struct SXResFile::Contents {
  SFileSpec spec;
  uint16_t programResource = 0;
  std::optional<std::string> program;  // the bytes of an open program resource
  SFile file;
  Mode mode = kRead;
  bool open = false;
  bool changed = false;
  uint32_t dataEnd = kHeaderSize;  // where the next resource goes, or else the map
  uint32_t granule = kHeaderSize;
  SMap<uint32_t, Type> types;

  Type* Find(uint32_t type) { return types.Contains(type) ? &types[type] : nullptr; }

  uint32_t GetSize() const {
    return program ? static_cast<uint32_t>(program->size()) : file.GetSize();
  }

  std::optional<Block> Read(uint32_t offset, uint32_t size) {
    if (uint64_t{offset} + size > GetSize()) return std::nullopt;
    Block block(size);
    if (program) {
      std::memcpy(block.data(), program->data() + offset, size);
    } else if (!file.Seek(SFile::Origin::kStart, static_cast<int32_t>(offset)) ||
               file.Read(static_cast<int32_t>(size), block.data()) != static_cast<int32_t>(size)) {
      return std::nullopt;
    }
    return block;
  }

  // Takes any container of bytes.
  template <typename Bytes>
  bool Write(uint32_t offset, const Bytes& bytes) {
    const auto size = static_cast<int32_t>(bytes.size());
    return file.Seek(SFile::Origin::kStart, static_cast<int32_t>(offset)) &&
           file.Write(size, bytes.data()) == size;
  }

  bool OpenFile(bool create);
  bool ReadHeaderAndMap();
  bool ReadType(SDataStream& stream);
  bool WriteMapAndHeader();
};

bool SXResFile::Contents::OpenFile(bool create) {
  if (!spec.IsValid()) {
    if (programResource == 0 || mode != kRead) return false;
    program = host::LoadResource("XRes", std::to_string(programResource));
    return program.has_value();
  }
  spec.Refresh();
  if (!spec.Exists() && (!create || !spec.Create(GetFileType(FourCode("XXRS"))))) return false;
  return file.Open(mode == kRead ? SOpenMode::kRead : SOpenMode::kWrite, spec);
}

bool SXResFile::Contents::ReadHeaderAndMap() {
  dataEnd = kHeaderSize;
  if (!program && GetSize() == 0) {
    changed = mode == kReadWrite;
    return true;
  }
  const auto header = Read(0, kHeaderSize);
  if (!header) return false;
  SStreamSrcMemory headerBytes(header->data(), kHeaderSize);
  SDataStream headerStream(SOpenMode::kRead, headerBytes);
  uint16_t version = 0;
  if (!headerStream.ReadBytesAndCompare(kMagic, sizeof kMagic) ||
      !headerStream.ReadValue(&version) || version != kVersion ||
      !headerStream.ReadValue(&dataEnd) || dataEnd > GetSize()) {
    return false;
  }

  const auto map = Read(dataEnd, GetSize() - dataEnd);
  if (!map) return false;
  SStreamSrcMemory mapBytes(map->data(), static_cast<int32_t>(map->size()));
  SDataStream stream(SOpenMode::kRead, mapBytes);
  uint16_t typeCount = 0;
  if (!stream.ReadBytesAndCompare(kMagic, sizeof kMagic) || !stream.ReadValue(&typeCount)) {
    return false;
  }
  for (int i = 0; i < typeCount; ++i) {
    if (!ReadType(stream)) return false;
  }
  return true;
}

bool SXResFile::Contents::ReadType(SDataStream& stream) {
  uint32_t code = 0;
  int16_t nextId = 0, count = 0;
  if (!stream.ReadValue(&code) || !stream.ReadValue(&nextId) || !stream.ReadValue(&count) ||
      count < 0) {
    return false;
  }
  Type& type = types[code];
  type.nextId = nextId;
  type.byId.InitHashTable(SuggestHashTableSize(count));
  type.names.InitHashTable(SuggestHashTableSize(count));
  for (int i = 0; i < count; ++i) {
    SXResEntry entry;
    uint8_t nameLength = 0;
    char name[kMaxName];
    if (!stream.ReadValue(&entry.id) || !stream.ReadValue(&nameLength) ||
        (nameLength > 0 && !stream.ReadBytes(name, nameLength)) ||
        !stream.ReadValue(&entry.unpackedSize) || !stream.ReadValue(&entry.storedSize) ||
        !stream.ReadValue(&entry.offset)) {
      return false;
    }
    entry.name.Assign(name, nameLength);
    type.Put(entry);
  }
  return true;
}

bool SXResFile::Contents::WriteMapAndHeader() {
  SStreamSrcMemory mapBytes;
  SDataStream map(SOpenMode::kWrite, mapBytes);
  map.WriteBytes(kMagic, sizeof kMagic);
  map.WriteValue(static_cast<uint16_t>(types.GetCount()));
  for (const auto& type : types) {
    map.WriteValue(type.key);
    map.WriteValue(type.value.nextId);
    map.WriteValue(static_cast<int16_t>(type.value.byId.GetCount()));
    for (const auto& [id, entry, bucket, next] : type.value.byId) {
      const int nameLength = std::min(entry.name.GetLength(), kMaxName);
      map.WriteValue(id);
      map.WriteValue(static_cast<uint8_t>(nameLength));
      map.WriteBytes(entry.name.c_str(), nameLength);
      map.WriteValue(entry.unpackedSize);
      map.WriteValue(entry.storedSize);
      map.WriteValue(entry.offset);
    }
  }
  map.Finish();

  SStreamSrcMemory headerBytes;
  SDataStream header(SOpenMode::kWrite, headerBytes);
  header.WriteBytes(kMagic, sizeof kMagic);
  header.WriteValue(kVersion);
  header.WriteValue(dataEnd);
  header.WriteValue(kHeaderSize);
  header.Finish();
  auto headerBlock = headerBytes.Detach();
  headerBlock.resize(kHeaderSize);

  return !map.HasError() && Write(dataEnd, mapBytes.Detach()) && file.SetEndOfFile() &&
         Write(0, headerBlock);
}

SXResFile::SXResFile() : contents_(std::make_unique<Contents>()) {}

SXResFile::SXResFile(const SFileSpec& file) : SXResFile() { contents_->spec = file; }

SXResFile::SXResFile(uint16_t programResource) : SXResFile() {
  contents_->programResource = programResource;
}

SXResFile::~SXResFile() { Close(); }

bool SXResFile::Open(Mode mode, bool create, const SFileSpec* file) {
  Close();
  if (file) contents_->spec = *file;
  contents_->mode = mode;
  contents_->open = contents_->OpenFile(create) && contents_->ReadHeaderAndMap();
  if (!contents_->open) Close();
  return contents_->open;
}

bool SXResFile::IsOpen() const { return contents_->open; }

bool SXResFile::Close() {
  Contents& contents = *contents_;
  const bool wasOpen = contents.open;
  const bool written = !wasOpen || !contents.changed || contents.WriteMapAndHeader();
  const bool closed = !contents.file.IsOpen() || contents.file.Close();
  contents.types.RemoveAll();
  contents.program.reset();
  contents.open = contents.changed = false;
  return wasOpen && written && closed;
}

const SXResEntry* SXResFile::FindResource(uint32_t type, int16_t id) const {
  Type* const found = contents_->Find(type);
  return found && found->byId.Contains(id) ? &found->byId[id] : nullptr;
}

const SXResEntry* SXResFile::FindNamedResource(uint32_t type, const char* name) const {
  Type* const found = contents_->Find(type);
  int16_t id = 0;
  return found && found->names.Lookup(name, &id) ? &found->byId[id] : nullptr;
}

std::optional<SXResFile::Block> SXResFile::LoadEntry(const SXResEntry* entry) const {
  return entry ? contents_->Read(entry->offset, entry->storedSize) : std::nullopt;
}

std::optional<SXResFile::Block> SXResFile::LoadResource(uint32_t type, int16_t id) const {
  return LoadEntry(FindResource(type, id));
}

std::optional<SXResFile::Block> SXResFile::LoadNamedResource(uint32_t type,
                                                             const char* name) const {
  return LoadEntry(FindNamedResource(type, name));
}

std::optional<SXResFile::Block> SXResFile::LoadPicture(const SXResEntry* entry, bool unpack) const {
  auto block = LoadEntry(entry);
  if (!block || !unpack || entry->unpackedSize == 0) return block;
  return UnpackPicture(*block, entry->unpackedSize);
}

std::optional<SXResFile::Block> SXResFile::LoadBitmap(int16_t id, bool unpack) const {
  return LoadPicture(FindResource(kPictureType, id), unpack);
}

std::optional<SXResFile::Block> SXResFile::LoadNamedBitmap(const char* name, bool unpack) const {
  return LoadPicture(FindNamedResource(kPictureType, name), unpack);
}

int16_t SXResFile::CountTypes() const { return static_cast<int16_t>(contents_->types.GetCount()); }

uint32_t SXResFile::GetIndType(int16_t index) const {
  for (const auto& type : contents_->types) {
    if (--index == 0) return type.key;
  }
  return kNoType;
}

int16_t SXResFile::CountResources(uint32_t type) const {
  const Type* const found = contents_->Find(type);
  return found ? static_cast<int16_t>(found->byId.GetCount()) : int16_t{0};
}

const SXResEntry* SXResFile::GetIndResource(uint32_t type, int16_t index) const {
  Type* const found = contents_->Find(type);
  if (!found || index < 1 || index > found->byId.GetCount()) return nullptr;
  if (found->order.empty()) {
    for (const auto& entry : found->byId) found->order.push_back(&entry.value);
  }
  return found->order[index - 1];
}

int16_t SXResFile::UniqueID(uint32_t type) {
  Type* const found = contents_->Find(type);
  if (!found) return kFirstId;
  while (found->byId.Contains(found->nextId)) ++found->nextId;
  return found->nextId++;
}

bool SXResFile::AddResource(uint32_t type, const SXResEntry& entry, const Block& data) {
  Contents& contents = *contents_;
  if (!contents.open || contents.mode != kReadWrite || !contents.Write(contents.dataEnd, data)) {
    return false;
  }
  SXResEntry added = entry;
  added.storedSize = static_cast<uint32_t>(data.size());
  added.offset = contents.dataEnd;
  const bool isNewType = !contents.Find(type);
  contents.types[type].Put(added);
  if (isNewType && added.id == kFirstId) ++contents.types[type].nextId;
  contents.dataEnd += (added.storedSize / contents.granule + 1) * contents.granule;
  contents.changed = true;
  return true;
}

void SXResFile::SetGranule(uint32_t bytes) { contents_->granule = std::max(bytes, 2u); }
