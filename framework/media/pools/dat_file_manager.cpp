#include "framework/media/pools/dat_file_manager.h"

#include <algorithm>
#include <map>
#include <memory>

#include "framework/foundation/data_stream.h"
#include "framework/foundation/file_spec.h"
#include "framework/foundation/stream_src_file.h"
#include "framework/media/pools/dat_line.h"
#include "framework/media/pools/media_host.h"
#include "framework/media/pools/res_file.h"
#include "framework/media/sound/sound_interface.h"
#include "framework/media/texts.h"

namespace {

struct RegisteredPool {
  SString name;
  SString fileName;  // upper case; empty for none
  std::unique_ptr<SPoolFile> pool;
};

struct ResourceFile {
  int references = 0;  // pools that name it
  int opens = 0;       // loaded pools that use it
  bool fast = false;
  std::unique_ptr<SXResFile> file;
};

// The pools go first at the end: they take themselves out of the other two.
struct Registry {
  std::map<SString, ResourceFile> resourceFiles;
  std::vector<SPoolFile*> searchList;
  std::vector<RegisteredPool> pools;  // some thirty, in the order of registration
};

Registry& TheRegistry() {
  static Registry registry;
  return registry;
}

std::map<SString, ResourceFile>& ResourceFiles() { return TheRegistry().resourceFiles; }
std::vector<SPoolFile*>& SearchList() { return TheRegistry().searchList; }
std::vector<RegisteredPool>& Pools() { return TheRegistry().pools; }

RegisteredPool* FindRegistered(const SString& name) {
  const auto found = std::find_if(Pools().begin(), Pools().end(),
                                  [&](const RegisteredPool& pool) { return pool.name == name; });
  return found == Pools().end() ? nullptr : &*found;
}

// The first object of that name. On a miss the user decides whether the program goes on.
template <typename Object>
Object* FindObject(Object* (SPoolFile::*get)(const SString&, bool) const, const char* operation,
                   const SString& name, bool report) {
  for (const SPoolFile* pool : SearchList()) {
    if (Object* object = (pool->*get)(name, false)) return object;
  }
  if (report) {
    AskToContinue(SString().Format("SDatFileManager::%s(%s) failed!\rContinue with program?",
                                   operation, name));
  }
  return nullptr;
}

bool MoveInSearchList(const SString& name, bool first) {
  RegisteredPool* registered = FindRegistered(name);
  if (!registered) return false;
  SPoolFile* pool = registered->pool.get();
  if (!pool || !pool->IsLoaded()) return true;
  std::erase(SearchList(), pool);
  SearchList().insert(first ? SearchList().begin() : SearchList().end(), pool);
  return true;
}

// The heads of all pools in one file spare opening each of them.
void ReadIndex() {
  const SFileSpec file(MediaPath("DAT", "sheader", ".dat"));
  if (!file.Exists() || file.IsFolder()) return;
  SDataStream stream(SOpenMode::kRead, std::make_unique<SStreamSrcFile>(file));
  SDatLine line({}, {});
  while (!stream.HasError() && SDatLine::Read(stream, {}, line)) {
    if (!line.Is("DATFILE")) continue;
    SString fileName = line.Text(255);
    fileName.MakeUpper();
    for (RegisteredPool& pool : Pools()) {
      if (pool.pool || pool.fileName.IsEmpty() || pool.fileName != fileName) continue;
      pool.pool = std::make_unique<SPoolFile>(pool.name, pool.fileName, &stream);
      break;
    }
  }
}

}  // namespace

// --- Pools

void SDatFileManager::RegisterPool(const SString& name, const SString& fileName) {
  if (FindRegistered(name)) return;
  SString upper = fileName;
  upper.MakeUpper();
  Pools().push_back({name, upper, nullptr});
}

void SDatFileManager::ReadPoolIndex() {
  ReadIndex();
  for (const RegisteredPool& pool : Pools()) FindPool(pool.name);
}

void SDatFileManager::FreeAll() {
  SearchList().clear();
  Pools().clear();
}

bool SDatFileManager::IsPoolRegistered(const SString& name) { return FindRegistered(name); }

SPoolFile* SDatFileManager::FindPool(const SString& name) {
  RegisteredPool* found = FindRegistered(name);
  if (!found) return nullptr;
  if (!found->pool)
    found->pool = std::make_unique<SPoolFile>(found->name, found->fileName, nullptr);
  return found->pool.get();
}

SString SDatFileManager::GetPoolPath(const SString& name) {
  const SPoolFile* pool = FindPool(name);
  return pool ? pool->GetFileName() : SString();
}

bool SDatFileManager::LoadPoolFile(const SString& name) {
  SPoolFile* pool = IsProgramRunning() ? FindPool(name) : nullptr;
  return pool && pool->Load();
}

void SDatFileManager::UnloadPoolFile(const SString& name) {
  if (SPoolFile* pool = FindPool(name)) pool->Unload();
}

// --- Objects

SAnimation* SDatFileManager::GetPoolAnimation(const SString& name, bool report) {
  return FindObject(&SPoolFile::GetAnimation, "GetPoolAnimation", name, report);
}

SOrbDib* SDatFileManager::GetPoolDib(const SString& name, bool report) {
  return FindObject(&SPoolFile::GetDib, "GetPoolDib", name, report);
}

SSound* SDatFileManager::GetPoolSound(const SString& name, bool report) {
  return FindObject(&SPoolFile::GetSound, "GetPoolSound", name, report);
}

std::vector<SString> SDatFileManager::ListPoolNames() {
  std::vector<SString> names;
  for (const RegisteredPool& pool : Pools()) names.push_back(pool.name);
  return names;
}

const std::vector<SPoolFile*>& SDatFileManager::GetSearchList() { return SearchList(); }

bool SDatFileManager::SearchFirst(const SString& name) { return MoveInSearchList(name, true); }
bool SDatFileManager::SearchLast(const SString& name) { return MoveInSearchList(name, false); }

void SDatFileManager::RemoveFromSearch(const SPoolFile& pool) { std::erase(SearchList(), &pool); }

// --- Resource files

void SDatFileManager::AddResourceFileRef(const SString& name, bool fast) {
  if (name.IsEmpty()) return;
  ResourceFile& file = ResourceFiles()[name];
  if (file.references++ == 0) file.fast = fast;
}

void SDatFileManager::ReleaseResourceFileRef(const SString& name) {
  const auto found = ResourceFiles().find(name);
  if (found != ResourceFiles().end() && --found->second.references <= 0) {
    ResourceFiles().erase(found);
  }
}

SXResFile* SDatFileManager::LoadResourceFile(const SString& name) {
  if (name.IsEmpty()) return nullptr;
  const auto found = ResourceFiles().find(name);
  if (found != ResourceFiles().end()) {
    ResourceFile& file = found->second;
    if (file.opens == 0) {
      file.file = std::make_unique<SXResFile>(
          SFileSpec(MediaPath(file.fast ? "FDLL" : "DLL", name, ".xrs")));
      if (!file.file->Open()) file.file.reset();
    }
    if (file.file) {
      ++file.opens;
      return file.file.get();
    }
  }
  EndProgram(SString().FormatArgs(text::kContainerNotLoaded, name + ".xrs"));
  return nullptr;
}

void SDatFileManager::UnloadResourceFile(const SString& name) {
  const auto found = ResourceFiles().find(name);
  if (found == ResourceFiles().end() || found->second.opens == 0) return;
  if (--found->second.opens > 0) return;
  SoundStopObject(found->second.file.get());
  found->second.file.reset();
}

SXResFile* SDatFileManager::GetResourceFile(const SString& name) {
  const auto found = ResourceFiles().find(name);
  return found == ResourceFiles().end() ? nullptr : found->second.file.get();
}
