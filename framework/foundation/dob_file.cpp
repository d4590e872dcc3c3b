#include "framework/foundation/dob_file.h"

#include <memory>
#include <optional>
#include <string>

#include "framework/foundation/data_stream.h"
#include "framework/foundation/dob_binary_archive.h"
#include "framework/foundation/file.h"
#include "framework/foundation/stream_src_memory.h"
#include "host/base/clock.h"

namespace {

constexpr char kTag[] = {'B', 'I', 'N', 1};

std::unique_ptr<SDob> Copy(const SDob& object) {
  std::unique_ptr<SDob> copy = object.Clone();
  copy->CopyFrom(object);
  return copy;
}

std::optional<std::string> ToBytes(SDob& object) {
  SStreamSrcMemory memory;
  SDataStream stream(SOpenMode::kWrite, memory);
  if (!SaveDobToStream(object, stream)) return std::nullopt;
  return memory.Detach();
}

}  // namespace

bool WriteDobWithHeader(SDob& object, IDobArchive& archive) {
  uint32_t version = object.GetVersion();
  if (archive.HasError() || !archive.WriteBytes(kTag, sizeof kTag) ||
      !archive.Transfer(nullptr, version)) {
    return false;
  }
  object.Transfer(archive);
  archive.Finish();
  return !archive.HasError();
}

bool ReadDobWithHeader(SDob& object, IDobArchive& archive) {
  uint32_t version = 0;
  if (archive.HasError() || !archive.ReadBytesAndCompare(kTag, sizeof kTag) ||
      !archive.Transfer(nullptr, version) || version != object.GetVersion()) {
    return false;
  }
  return LoadDobWhole(object, archive);
}

bool LoadDobWhole(SDob& object, IDobArchive& archive) {
  const std::unique_ptr<SDob> before = Copy(object);
  object.Transfer(archive);
  archive.Finish();
  if (archive.HasError()) object.CopyFrom(*before);
  return !archive.HasError();
}

bool SaveDobToStream(SDob& object, SDataStream& stream) {
  SDobBinaryArchive archive(SArchiveMode::kStore, stream);
  return WriteDobWithHeader(object, archive);
}

bool LoadDobFromStream(SDob& object, SDataStream& stream) {
  SDobBinaryArchive archive(SArchiveMode::kLoad, stream);
  return ReadDobWithHeader(object, archive);
}

bool SaveDobToFile(SDob& object, const SFileSpec& spec) {
  SDobBinaryArchive archive(SArchiveMode::kStore, spec);
  return WriteDobWithHeader(object, archive);
}

bool LoadDobFromFile(SDob& object, const SFileSpec& spec) {
  SDobBinaryArchive archive(SArchiveMode::kLoad, spec);
  return ReadDobWithHeader(object, archive);
}

bool LoadDobFromBytes(SDob& object, std::string_view bytes) {
  SDataStream stream(SOpenMode::kRead, std::make_unique<SStreamSrcMemory>(bytes));
  return LoadDobFromStream(object, stream);
}

bool SaveDobMerged(SDob& object, const SFileSpec& spec) {
  // Nobody else may save between our reading and our writing. Who only reads is soon done.
  constexpr int kAttempts = 50, kPause = 20;  // ms
  SFile file;
  host::FileError error = host::FileError::kOther;
  for (int attempt = 1; !file.Open(SOpenMode::kWrite, spec, &error); ++attempt) {
    if (error == host::FileError::kNotFound) return SaveDobToFile(object, spec);
    if (error != host::FileError::kInUse || attempt == kAttempts) return false;
    host::Wait(kPause);
  }
  std::string content;
  if (!file.ReadAll(&content)) return false;

  const std::unique_ptr<SDob> stored = object.Clone();
  const bool isUsable = LoadDobFromBytes(*stored, content);
  if (isUsable) {
    const std::unique_ptr<SDob> mine = Copy(object);
    mine->ClearStamps();  // so that only unsaved changes are newer than what is stored
    stored->Merge(*mine);
  }
  const std::optional<std::string> bytes = ToBytes(isUsable ? *stored : object);
  return bytes && (*bytes == content || file.Replace(*bytes));
}

bool MergeDobFromBytes(SDob& object, std::string_view bytes) {
  const std::unique_ptr<SDob> stored = object.Clone();
  if (!LoadDobFromBytes(*stored, bytes)) return false;
  object.Merge(*stored);
  return true;
}

bool CheckDobFileVersion(SDobFileStatus* status, const SFileSpec& spec, uint32_t expected) {
  SDobBinaryArchive archive(SArchiveMode::kLoad, spec);
  uint32_t version = 0;
  if (archive.HasError()) {
    *status = SDobFileStatus::kNotOpened;
  } else if (!archive.ReadBytesAndCompare(kTag, sizeof kTag)) {
    *status = SDobFileStatus::kForeign;
  } else if (!archive.Transfer(nullptr, version)) {
    *status = SDobFileStatus::kNoVersion;
  } else {
    *status = version < expected   ? SDobFileStatus::kOlder
              : version > expected ? SDobFileStatus::kNewer
                                   : SDobFileStatus::kCurrent;
  }
  return *status == SDobFileStatus::kCurrent;
}
