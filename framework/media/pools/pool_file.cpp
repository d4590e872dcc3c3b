#include "framework/media/pools/pool_file.h"

#include "framework/foundation/data_stream.h"
#include "framework/foundation/file_spec.h"
#include "framework/foundation/stream_src_file.h"
#include "framework/media/pools/dat_file_manager.h"
#include "framework/media/pools/media_host.h"
#include "framework/media/pools/pool_loader.h"
#include "framework/media/texts.h"

namespace {

constexpr int kFileNameLength = 8;

SString ToFileName(SString name) {
  name.MakeUpper();
  return name.Left(kFileNameLength);
}

template <typename T>
T* Find(const SPoolFile::Objects<T>& objects, const char* kind, const SString& name, bool report) {
  const auto found = objects.find(name);
  if (found != objects.end()) return found->second.get();
  if (report) TellUser(SString().Format("GetPoolObject(%s, %s) failed!", kind, name));
  return nullptr;
}

}  // namespace

SPoolFile::SPoolFile(const SString& poolName, const SString& fileName, SDataStream* index)
    : name_(poolName), fileName_(ToFileName(fileName)) {
  if (fileName_.IsEmpty()) return;
  ReadHeader(index);
  for (const auto& file : header_.resources) {
    SDatFileManager::AddResourceFileRef(file.name, file.fast);
  }
}

SPoolFile::~SPoolFile() {
  if (loadCount_ > 0) SDatFileManager::RemoveFromSearch(*this);
  Free(false);
  for (const auto& file : header_.resources) SDatFileManager::ReleaseResourceFileRef(file.name);
}

// A faulty header isn't reported: the pool has what was read before the fault.
void SPoolFile::ReadHeader(SDataStream* index) {
  std::unique_ptr<SDataStream> own;
  if (!index) {
    own = OpenFile();
    index = own.get();
  }
  if (index) ReadPoolHeader(*index, fileName_, header_);
}

std::unique_ptr<SDataStream> SPoolFile::OpenFile() const {
  const SString path = MediaPath("DAT", fileName_, ".DAT");
  const SFileSpec file(path);
  if (!file.Exists() || file.IsFolder()) return nullptr;
  auto stream =
      std::make_unique<SDataStream>(SOpenMode::kRead, std::make_unique<SStreamSrcFile>(file));
  if (!stream->HasError()) return stream;
  AskToContinue(SString().FormatArgs(text::kPoolFileNotOpened, path));
  return nullptr;
}

bool SPoolFile::Load() {
  const bool stayed = !dibs_.empty() || !sounds_.empty() || !animations_.empty();
  if (loadCount_ == 0 && !fileName_.IsEmpty() && !stayed && !LoadObjects()) {
    Free(false);
    return false;
  }
  ++loadCount_;
  SDatFileManager::SearchFirst(name_);
  return true;
}

bool SPoolFile::LoadObjects() {
  for (int i = 0; i < 2; ++i) {
    resources_[i] = SDatFileManager::LoadResourceFile(header_.resources[i].name);
  }
  // A background that stayed has lost the file that it came from.
  if (background_) background_->SetResources(resources_[0]);
  GetBackgroundDib();

  const std::unique_ptr<SDataStream> stream = OpenFile();
  if (!stream) {
    EndProgram(SString().Format("Fatal Error: Failed to open DAT file \"%s.\"", fileName_));
    return false;
  }
  SkipPoolHeader(*stream);
  if (ReadObjects(*stream)) return true;
  EndProgram(SString().Format("Fatal Error: Failed to load file \"%s.\"", fileName_));
  return false;
}

bool SPoolFile::ReadObjects(SDataStream& stream) { return SPoolLoader(*this, stream).Load(); }

void SPoolFile::Unload() {
  if (fileName_.IsEmpty() || loadCount_ == 0 || --loadCount_ > 0) return;
  SDatFileManager::RemoveFromSearch(*this);
  if (header_.level != 3) Free(header_.level == 1 || header_.level == 2);
}

void SPoolFile::Free(bool keepBackground) {
  if (!keepBackground) background_.reset();
  if (background_) background_->SetResources(nullptr);
  animations_.clear();
  dibs_.clear();
  sounds_.clear();
  for (int i = 0; i < 2; ++i) {
    if (resources_[i]) SDatFileManager::UnloadResourceFile(header_.resources[i].name);
    resources_[i] = nullptr;
  }
}

SAnimation* SPoolFile::GetAnimation(const SString& name, bool report) const {
  return Find(animations_, "Animation", name, report);
}

SOrbDib* SPoolFile::GetDib(const SString& name, bool report) const {
  return Find(dibs_, "Dib", name, report);
}

SSound* SPoolFile::GetSound(const SString& name, bool report) const {
  return Find(sounds_, "Sound", name, report);
}

SOrbDib* SPoolFile::GetBackgroundDib() {
  if (!background_ && !header_.backgroundDib.IsEmpty()) {
    background_ = std::make_unique<SOrbDib>(this);
    background_->SetSource(header_.backgroundDib, 0, -1, resources_[0]);
    background_->Load(true);
  }
  return background_.get();
}
