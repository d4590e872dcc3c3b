#include "framework/platform/drawing/dib.h"

#include <algorithm>
#include <cstring>
#include <string_view>

#include "framework/foundation/data_stream.h"
#include "framework/foundation/file_spec.h"
#include "framework/media/pools/res_file.h"
#include "framework/platform/clipboard.h"
#include "framework/platform/dialogs/message_box.h"
#include "framework/platform/drawing/draw_obj.h"
#include "framework/platform/drawing/palette.h"
#include "framework/platform/texts.h"

namespace {

constexpr uint32_t kClipboardDib = 0x44696220;  // 'Dib '
constexpr size_t kResourcePrefix = 54;          // bytes before the header of a resource
constexpr int32_t kMaxBlock = (64 << 20) + 2048;

}  // namespace

// --- The source

void SDib::Clear() {
  Unload();
  source_ = kNone;
  transparentIndex_ = -1;
  resFile_ = nullptr;
  resourceId_ = 0;
  name_.Empty();
  sizeKnown_ = false;
  width_ = height_ = 0;
  expandRle_ = true;
}

void SDib::SetResFileBitmap(const SString& name, SXResFile* file) {
  Clear();
  if (name.IsEmpty()) return;
  source_ = kResource;
  name_ = name;
  resFile_ = file;
}

void SDib::SetFileSpec(const SFileSpec& file) {
  Clear();
  if (!file.IsValid()) return;
  source_ = kFile;
  name_ = file.GetPath();
}

void SDib::Create(int32_t width, int32_t height) {
  Clear();
  if (TakeBlock(MakeDib(width, height), 0)) source_ = kOwned;
}

SDib& SDib::Assign(const SDib& other) {
  if (this == &other) return *this;
  Unload();
  source_ = other.source_;
  transparentIndex_ = other.transparentIndex_;
  resFile_ = other.resFile_;
  resourceId_ = other.resourceId_;
  name_ = other.name_;
  sizeKnown_ = other.sizeKnown_;
  width_ = other.width_;
  height_ = other.height_;
  expandRle_ = other.expandRle_;
  packed_ = other.packed_;
  block_ = other.block_;
  headerOffset_ = other.headerOffset_;
  header_ = other.header_;
  return *this;
}

void SDib::DetachFromSource() {
  if (!Load(true)) return Clear();
  resFile_ = nullptr;
  resourceId_ = 0;
  name_.Empty();
  source_ = kOwned;
}

void SDib::SetExpandRle(bool expand) {
  if (expand == expandRle_) return;
  Unload();
  expandRle_ = expand;
}

// --- Pixels

bool SDib::Load(bool) {
  if (IsLoaded()) return true;
  sizeKnown_ = false;
  if (source_ == kResource && resFile_) {
    auto block = resourceId_ ? resFile_->LoadBitmap(resourceId_, expandRle_)
                             : resFile_->LoadNamedBitmap(name_, expandRle_);
    return block && TakeBlock(std::move(*block), kResourcePrefix);
  }
  if (source_ == kFile) {
    auto block = LoadDib(SFileSpec(name_));
    return block && TakeBlock(std::move(*block), 0);
  }
  return false;
}

bool SDib::TakeBlock(SDibBlock block, size_t headerOffset) {
  const auto header = ReadDibHeader(block, headerOffset);
  if (!header) return false;
  block_ = std::move(block);
  headerOffset_ = headerOffset;
  header_ = *header;
  packed_ = header->compression != 0;
  width_ = header->width;
  height_ = header->Rows();
  sizeKnown_ = true;
  return true;
}

void SDib::Unload() {
  block_ = {};
  packed_ = false;
}

int32_t SDib::GetWidth() { return sizeKnown_ || Load(true) ? width_ : 0; }

int32_t SDib::GetHeight() { return sizeKnown_ || Load(true) ? height_ : 0; }

SPixelRows SDib::GetRows() {
  if (!Load(true) || packed_ || header_.bitCount != 8) return {};
  uint8_t* first = block_.data() + headerOffset_ + header_.PixelOffset();
  const ptrdiff_t bytes = header_.RowBytes();
  if (header_.height < 0) return {first, width_, height_, bytes};
  return {first + bytes * (height_ - 1), width_, height_, -bytes};
}

SPackedPicture SDib::GetPacked() const {
  if (!packed_ || header_.bitCount != 8) return {};
  return {std::span(block_).subspan(headerOffset_ + header_.PixelOffset()), width_, height_};
}

// A table of one entry is a placeholder: the pixels are indexes of the application palette.
bool SDib::HasOwnColors() const {
  return header_.bitCount <= 8 && !(header_.colorsUsed == 1 && header_.colorsImportant == 1);
}

std::vector<SColor> SDib::GetColorTable() {
  const auto& standard = AppPalette().GetColors();
  if (!Load(true) || !HasOwnColors()) return {standard.begin(), standard.end()};
  std::vector<SColor> colors;
  const uint8_t* entry = block_.data() + headerOffset_ + header_.size;
  for (uint32_t i = 0; i < header_.ColorCount(); ++i, entry += 4)
    colors.push_back(MakeColor(entry[2], entry[1], entry[0]));
  return colors;
}

// --- Drawing

bool SDib::FindVisible(const SPoint& origin, const SRect& clip, SPoint* at, SRect* part) {
  if (!Load(true)) return false;
  *part = SRect(origin, SSize{width_, height_}).Intersect(clip);
  if (part->IsEmpty()) return false;
  *at = part->GetTopLeft();
  part->Offset(-origin.x, -origin.y);
  return true;
}

bool SDib::DrawClipped(SDrawObj& surface, const SPoint& origin, const SRect& clip) {
  SPoint at;
  SRect part;
  if (!FindVisible(origin, clip, &at, &part)) return false;
  surface.DrawDib(*this, at.x, at.y, part);
  return true;
}

bool SDib::DrawBlended(SDrawObj& surface, const SPoint& origin, const SRect& clip, uint8_t level) {
  SPoint at;
  SRect part;
  if (!FindVisible(origin, clip, &at, &part) || packed_) return false;
  surface.DrawDibBlended(*this, at.x, at.y, part, level);
  return true;
}

bool SDib::IsOpaqueAt(const SPoint& origin, const SPoint& point) {
  const SPixelRows rows = GetRows();
  const int32_t x = point.x - origin.x, y = point.y - origin.y;
  if (!rows || x < 0 || y < 0 || x >= rows.width || y >= rows.height) return false;
  return rows.Row(y)[x] != transparentIndex_;
}

// --- Ways in and out

bool SDib::TakeForeign(SDibBlock block, int transparentIndex) {
  SDib taken;
  if (!taken.TakeBlock(std::move(block), 0)) return false;
  if (taken.header_.bitCount != 8 || taken.packed_) {
    ShowMessageBox(SString(text::kOnly256Colors), nullptr, kBoxInformation);
    return false;
  }
  taken.source_ = kOwned;
  taken.transparentIndex_ = static_cast<int16_t>(transparentIndex);

  const std::vector<SColor> colors = taken.GetColorTable();
  const SPalette& palette = AppPalette();
  if (!std::equal(colors.begin(), colors.end(), palette.GetColors().begin(),
                  palette.GetColors().begin() + colors.size())) {
    uint8_t map[256] = {};
    for (size_t i = 0; i < colors.size(); ++i) map[i] = palette.GetIndex(colors[i]);
    if (transparentIndex >= 0)
      map[transparentIndex & 0xFF] = static_cast<uint8_t>(transparentIndex);
    SDib mapped;
    mapped.Create(taken.width_, taken.height_);
    const SPixelRows from = taken.GetRows(), to = mapped.GetRows();
    for (int32_t y = 0; y < from.height; ++y)
      for (int32_t x = 0; x < from.width; ++x) to.Row(y)[x] = map[from.Row(y)[x]];
    mapped.transparentIndex_ = taken.transparentIndex_;
    taken = mapped;
  }
  Assign(taken);
  return true;
}

bool SDib::LoadFile(const SFileSpec& file, int transparentIndex) {
  auto block = LoadDib(file);
  return block && TakeForeign(std::move(*block), transparentIndex);
}

bool SDib::CopyToClipboard() {
  if (!IsLoaded()) return false;
  const auto bytes = std::span(block_).subspan(headerOffset_);
  return PutClipboardData4(kClipboardDib,
                           {reinterpret_cast<const char*>(bytes.data()), bytes.size()});
}

bool SDib::PasteFromClipboard(int transparentIndex) {
  const auto data = GetClipboardData4(kClipboardDib);
  return data && TakeForeign(SDibBlock(data->begin(), data->end()), transparentIndex);
}

void SDib::Serialize(SDataStream& stream) {
  if (!stream.IsReading()) {
    if (!IsLoaded() || !GetRows()) {
      stream.WriteLong(0);
      return;
    }
    FlipToTopDown();
    MapSystemColors();
    const auto bytes = std::span(block_).subspan(headerOffset_);
    stream.WriteLong(static_cast<uint32_t>(bytes.size()));
    stream.WriteValue(transparentIndex_);
    stream.WriteValue(int16_t{0});
    stream.WriteBytes(bytes.data(), static_cast<int32_t>(bytes.size()));
    return;
  }

  Unload();
  int32_t size = 0;
  if (!stream.ReadValue(&size) || size == 0) return;
  int16_t reserved;
  stream.ReadValue(&transparentIndex_);
  stream.ReadValue(&reserved);
  if (size < 0 || size > kMaxBlock) return stream.SetError();
  SDibBlock block(size);
  if (!stream.ReadBytes(block.data(), size)) return;
  if (!TakeBlock(std::move(block), 0) || !GetRows()) {
    Unload();
    return stream.SetError();
  }
  source_ = kOwned;
  FlipToTopDown();
}

void SDib::FlipToTopDown() {
  if (header_.height < 0) return;
  const SPixelRows rows = GetRows();
  for (int32_t y = 0; y < height_ / 2; ++y)
    std::swap_ranges(rows.Row(y), rows.Row(y) + header_.RowBytes(), rows.Row(height_ - 1 - y));
  header_.height = -header_.height;
  std::memcpy(block_.data() + headerOffset_, &header_, sizeof header_);
}

void SDib::MapSystemColors() {
  const SPixelRows rows = GetRows();
  const uint8_t* map = GetOwnColorTable();
  for (int32_t y = 0; y < rows.height; ++y)
    for (uint8_t* pixel = rows.Row(y); pixel < rows.Row(y) + rows.width; ++pixel)
      *pixel = map[*pixel];
}
