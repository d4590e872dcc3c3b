#pragma once

#include "framework/foundation/string.h"
#include "framework/platform/drawing/dib.h"

class SPoolFile;
class SXResFile;

// A picture of a media pool. It loads its pixels when they are first needed and again after they
// were freed: from the pool's resource file by id or by name, or else from a .BMP or .RLE file in
// the picture folder, where several places are looked at in turn.
class SOrbDib : public SDib {
 public:
  // `pool` gives the places to look at; it may be null and must outlive the picture.
  explicit SOrbDib(const SPoolFile* pool = nullptr) : pool_(pool) {}

  // `id` 0 stands for "by name"; `transparentIndex` -1 for an opaque picture.
  void SetSource(const SString& name, int id, int transparentIndex, SXResFile* resources);
  // To be called when the file of resources was opened anew; null while it is closed.
  void SetResources(SXResFile* resources);
  const SString& GetPictureName() const { return pictureName_; }

  // True when there are pixels. With `report` the user is told of a failure; the picture then stays
  // empty until it gets another source or its file is opened anew.
  bool Load(bool report) override;

 private:
  bool LoadFirstTime();
  bool LoadFromFiles();
  SString DescribeFailure(bool reload) const;

  SString pictureName_;
  const SPoolFile* pool_;
  bool givenUp_ = false;
};
