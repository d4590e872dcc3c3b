#include "framework/media/pools/orb_dib.h"

#include "framework/media/pools/media_host.h"
#include "framework/media/pools/pool_file.h"
#include "framework/media/sound/sound_interface.h"
#include "framework/media/texts.h"
#include "host/base/files.h"

void SOrbDib::SetSource(const SString& name, int id, int transparentIndex, SXResFile* resources) {
  Clear();
  source_ = kResource;
  pictureName_ = name;
  resourceId_ = static_cast<int16_t>(id);
  transparentIndex_ = static_cast<int16_t>(transparentIndex);
  SetResources(resources);
}

void SOrbDib::SetResources(SXResFile* resources) {
  resFile_ = resources;
  givenUp_ = false;
}

bool SOrbDib::Load(bool report) {
  if (IsLoaded()) return true;
  if (source_ == kNone || givenUp_) return false;
  SoundService();
  const bool reload = sizeKnown_;
  const bool nameless = !reload && !resourceId_ && pictureName_.IsEmpty();
  if (reload ? SDib::Load(false) : !nameless && LoadFirstTime()) return true;
  if (report || nameless) {
    givenUp_ = true;
    TellUser(DescribeFailure(reload));
  }
  return false;
}

bool SOrbDib::LoadFirstTime() {
  source_ = kResource;
  if (resourceId_) return SDib::Load(false);
  name_ = (pool_ ? pool_->Header().dibPrefix : SString()) + pictureName_;
  return SDib::Load(false) || LoadFromFiles();
}

bool SOrbDib::LoadFromFiles() {
  const SString pool = pool_ ? pool_->GetFileName() : SString();
  const SString folder = pool + host::kSeparator;
  const SString cast = "CAST" + pictureName_;
  const SString candidates[] = {folder + pool + pictureName_, pictureName_, cast, folder + cast,
                                folder + pictureName_};
  source_ = kFile;
  for (const SString& candidate : candidates) {
    if (pool.IsEmpty() && candidate.StartsWith(folder)) continue;
    for (const char* extension : {".BMP", ".RLE"}) {
      name_ = MediaPath("BMP", candidate, extension);
      if (SDib::Load(false)) return true;
    }
  }
  return false;
}

SString SOrbDib::DescribeFailure(bool reload) const {
  SString id;
  id.SetLong(resourceId_);
  if (reload) {
    return resourceId_ ? SString().FormatArgs(text::kPictureNumberNotReloaded, id)
                       : SString().Format(text::kPictureNameNotReloaded, name_);
  }
  if (!resourceId_ && pictureName_.IsEmpty()) return text::kPictureWithoutName;
  const STextId withPool =
      resourceId_ ? text::kPictureNumberNotInPool : text::kPictureNameNotInPool;
  const STextId withoutPool =
      resourceId_ ? text::kPictureNumberWithoutPool : text::kPictureNameWithoutPool;
  return SString().FormatArgs(pool_ ? withPool : withoutPool, resourceId_ ? id : pictureName_,
                              pool_ ? pool_->GetFileName() : SString());
}
