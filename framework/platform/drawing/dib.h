#pragma once

#include <cstddef>
#include <cstdint>
#include <span>
#include <vector>

#include "framework/foundation/color.h"
#include "framework/foundation/rect.h"
#include "framework/foundation/string.h"
#include "framework/platform/drawing/blit.h"
#include "framework/platform/drawing/packed_dib.h"
#include "framework/platform/drawing/pixel_rows.h"

class SDataStream;
class SDrawObj;
class SFileSpec;
class SXResFile;

// A picture of 8-bit indexes into the application palette, and where it comes from.
//
// Pixels are loaded when they are first needed, and may be unloaded at any time: a picture with a
// source loads itself again. One index may stand for "transparent".
class SDib {
 public:
  enum Source { kNone = 0, kResource = 1, kFile = 2, kOwned = 3 };  // owned: the only copy

  SDib() = default;
  SDib(const SDib& other) { Assign(other); }
  SDib& operator=(const SDib& other) { return Assign(other); }
  virtual ~SDib() = default;

  // --- The source. Each of these forgets the former one with its pixels.
  void Clear();
  void SetResFileBitmap(const SString& name, SXResFile* file);  // the file must outlive the picture
  void SetFileSpec(const SFileSpec& file);
  // An empty picture of the given size, all pixels 0.
  void Create(int32_t width, int32_t height);
  SDib& Assign(const SDib& other);
  // Loads the pixels now and keeps them for good; without any the picture is cleared.
  void DetachFromSource();
  // Packed pictures of resource files are expanded on loading unless this is off; then they can be
  // drawn, but not blended or asked for pixels.
  void SetExpandRle(bool expand);

  // --- Pixels.
  // True when there are pixels afterwards. `report` lets a subclass tell the user what failed.
  virtual bool Load(bool report);
  void Unload();  // keeps source and size
  bool IsLoaded() const { return !block_.empty(); }
  bool IsPacked() const { return packed_; }

  // 0 when the picture can't be loaded.
  int32_t GetWidth();
  int32_t GetHeight();
  SRect GetRect() { return {0, 0, GetWidth(), GetHeight()}; }

  // The pixels from the top down, loaded when necessary. None when that fails, when they are
  // packed, or when they have other than 8 bits.
  SPixelRows GetRows();
  // For the drawing of packed pictures (blit.h); empty otherwise.
  SPackedPicture GetPacked() const;

  // The picture's own colours; the application palette's when it has none.
  std::vector<SColor> GetColorTable();

  int GetTransparentIndex() const { return transparentIndex_; }  // -1: none
  void SetTransparentIndex(int index) { transparentIndex_ = static_cast<int16_t>(index); }

  // --- Drawing, with the picture's top left corner at `origin`, as far as `clip` shows it. False
  // when nothing of it is to be seen.
  bool DrawClipped(SDrawObj& surface, const SPoint& origin, const SRect& clip);
  bool DrawBlended(SDrawObj& surface, const SPoint& origin, const SRect& clip, uint8_t level);

  // Whether the point falls on a pixel of the picture that isn't transparent.
  bool IsOpaqueAt(const SPoint& origin, const SPoint& point);

  // --- Ways in and out. Only pictures of 256 colours are taken in; others are refused with a
  // message, and the picture stays as it was. Foreign colours become the nearest of the application
  // palette.
  bool LoadFile(const SFileSpec& file, int transparentIndex);
  bool CopyToClipboard();
  bool PasteFromClipboard(int transparentIndex);

  // Writes or reads size, transparent index and the whole block, top row first. A damaged block
  // leaves the picture without pixels.
  virtual void Serialize(SDataStream& stream);

  // Moves pixels off the fixed colours (0 to 9, 246 to 255), whose place in the palette isn't ours.
  void MapSystemColors();

 protected:
  Source source_ = kNone;
  int16_t transparentIndex_ = -1;
  SXResFile* resFile_ = nullptr;
  int16_t resourceId_ = 0;  // 0: `name_` finds the resource
  SString name_;            // of the resource, or the file's path
  bool sizeKnown_ = false;  // the last load from this source worked

 private:
  bool TakeBlock(SDibBlock block, size_t headerOffset);
  bool TakeForeign(SDibBlock block, int transparentIndex);
  bool FindVisible(const SPoint& origin, const SRect& clip, SPoint* at, SRect* part);
  bool HasOwnColors() const;
  void FlipToTopDown();

  SDibBlock block_;          // empty while unloaded
  size_t headerOffset_ = 0;  // resource files put something before the header
  SDibHeader header_;
  int32_t width_ = 0;
  int32_t height_ = 0;
  bool expandRle_ = true;
  bool packed_ = false;
};
