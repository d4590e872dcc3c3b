#pragma once

#include <vector>

#include "framework/foundation/string.h"
#include "framework/media/pools/pool_file.h"

// All media pools of the program.
//
// Pools are registered by name at start-up. Each screen loads the pool that bears its name and
// unloads it when it goes. Objects are looked up in all loaded pools, the one loaded last first.
class SDatFileManager {
 public:
  // `fileName` is a base name in the folder "DAT"; without one the pool is empty. Several names may
  // share a file. A name that is registered already stays as it is.
  static void RegisterPool(const SString& name, const SString& fileName);
  // Reads the heads of all registered pools at once, which is quicker than one by one when they are
  // first asked for. The first page needn't wait for it.
  static void ReadPoolIndex();
  static void FreeAll();

  static bool IsPoolRegistered(const SString& name);
  static SPoolFile* FindPool(const SString& name);
  static SString GetPoolPath(const SString& name);  // its file's base name, or nothing

  // Works only while the event loop runs, so the first screen is posted and not switched to.
  static bool LoadPoolFile(const SString& name);
  static void UnloadPoolFile(const SString& name);

  // Null when no loaded pool has the object. With `report` the user is asked whether to go on
  // without it; "No" ends the program.
  static SAnimation* GetPoolAnimation(const SString& name, bool report);
  static SOrbDib* GetPoolDib(const SString& name, bool report);
  static SSound* GetPoolSound(const SString& name, bool report);

  static std::vector<SString> ListPoolNames();            // in the order of registration
  static const std::vector<SPoolFile*>& GetSearchList();  // the loaded ones, in search order

  // For the pools: where they stand in the search order. False for a name that is unknown.
  static bool SearchFirst(const SString& name);
  static bool SearchLast(const SString& name);
  static void RemoveFromSearch(const SPoolFile& pool);

  // For the pools: the resource files that they share. A file is open while a loaded pool uses it.
  static void AddResourceFileRef(const SString& name, bool fast);
  static void ReleaseResourceFileRef(const SString& name);
  static SXResFile* LoadResourceFile(const SString& name);  // null, with a message, when it fails
  static void UnloadResourceFile(const SString& name);
  static SXResFile* GetResourceFile(const SString& name);  // null while it isn't open
};
