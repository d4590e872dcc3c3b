#pragma once

#include <cstdint>
#include <map>
#include <memory>

#include "framework/foundation/rect.h"
#include "framework/foundation/string.h"
#include "framework/media/pools/animation.h"
#include "framework/media/pools/orb_dib.h"
#include "framework/media/pools/pool_header.h"
#include "framework/media/sound/sound.h"

class SDataStream;

// A media pool: named pictures, sounds and animations, described by one file in the folder "DAT".
//
// The registered pools belong to `SDatFileManager`, which finds objects in all loaded pools at
// once. A pool made here by hand is on its own: its objects are found through it only.
//
// Everything that the pool hands out belongs to it and is gone when it is unloaded.
class SPoolFile {
 public:
  template <typename T>
  using Objects = std::map<SString, std::unique_ptr<T>>;

  explicit SPoolFile(const SString& fileName) : SPoolFile(fileName, fileName, nullptr) {}
  // Reads the header from `index`, where it stands next, or from the pool's own file when `index`
  // is null. The file name may be empty: a pool without objects.
  SPoolFile(const SString& poolName, const SString& fileName, SDataStream* index);
  virtual ~SPoolFile();
  SPoolFile(const SPoolFile&) = delete;
  SPoolFile& operator=(const SPoolFile&) = delete;

  // Loads are counted: every successful one needs its `Unload`. A file that can't be read is
  // reported to the user and ends the program.
  bool Load();
  void Unload();
  bool IsLoaded() const { return loadCount_ > 0; }

  // Null when the pool has no such object; with `report` the user is told.
  SAnimation* GetAnimation(const SString& name, bool report) const;
  SOrbDib* GetDib(const SString& name, bool report) const;
  SSound* GetSound(const SString& name, bool report) const;
  const Objects<SAnimation>& Animations() const { return animations_; }
  const Objects<SOrbDib>& Dibs() const { return dibs_; }
  const Objects<SSound>& Sounds() const { return sounds_; }

  // Null when the pool names none. It is loaded on the first call.
  SOrbDib* GetBackgroundDib();

  const SString& GetName() const { return name_; }
  // In upper case, 8 characters without an extension.
  const SString& GetFileName() const { return fileName_; }
  const SPoolHeader& Header() const { return header_; }
  SXResFile* GetResources(int index) const { return resources_[index]; }  // 0 or 1; may be null

 protected:
  virtual bool ReadObjects(SDataStream& stream);
  std::unique_ptr<SDataStream> OpenFile() const;

 private:
  friend class SPoolLoader;
  void ReadHeader(SDataStream* index);
  bool LoadObjects();
  void Free(bool keepBackground);

  const SString name_;
  const SString fileName_;
  SPoolHeader header_;
  int loadCount_ = 0;
  std::unique_ptr<SOrbDib> background_;
  Objects<SOrbDib> dibs_;
  Objects<SSound> sounds_;
  Objects<SAnimation> animations_;
  SXResFile* resources_[2] = {};  // open while loaded; owned by SDatFileManager
};
