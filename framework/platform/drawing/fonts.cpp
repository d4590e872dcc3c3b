#include "framework/platform/drawing/fonts.h"

#include "framework/platform/drawing/palette.h"
#include "host/desktop/font.h"

namespace {

constexpr uint16_t kFirstId = 2;
constexpr uint16_t kLastId = 32766;
constexpr int kLongestFace = 31;
constexpr const char* kStockFace = "Arial";

std::shared_ptr<const host::Font> OpenFont(const SString& face, int16_t size, uint16_t style) {
  const host::FontStyle hostStyle{(style & kBold) != 0, (style & kItalic) != 0,
                                  (style & kUnderline) != 0};
  return host::Font::Open(face.Left(kLongestFace).c_str(), size, hostStyle);
}

SFontEntry MakeEntry(uint16_t id, const SString& face, int16_t size, uint16_t style) {
  SFontEntry entry{id, face, size, style, OpenFont(face, size, style), {}, 1};
  if (entry.font) {
    const host::FontMetrics& metrics = entry.font->Metrics();
    entry.metrics = {metrics.Height(),
                     metrics.Height() + metrics.leading,
                     metrics.ascent,
                     metrics.descent,
                     metrics.leading,
                     metrics.widest,
                     0};
  }
  return entry;
}

// One of the system's own fonts. Its size is asked for like that of other fonts, but told as the
// height of a cell.
SFontEntry MakeStockEntry(uint16_t id, int16_t size, uint16_t style) {
  SFontEntry entry = MakeEntry(id, kStockFace, size, style);
  if (entry.font) entry.face = entry.font->Family();
  entry.size = static_cast<int16_t>(entry.metrics.height);
  entry.style = 0;
  return entry;
}

struct FontTable {
  FontTable() {
    entries.emplace(kSystemFont, MakeStockEntry(kSystemFont, 14, kBold));
    entries.emplace(kSmallSystemFont, MakeStockEntry(kSmallSystemFont, 13, 0));
  }

  // The id that was given back last comes first, so that ids stay small. 0: none is free.
  uint16_t TakeId() {
    if (nextId <= kLastId) return nextId++;
    for (uint16_t id = kFirstId; id <= kLastId; ++id)
      if (!entries.contains(id)) return id;
    return 0;
  }

  std::map<uint16_t, SFontEntry> entries;
  uint16_t nextId = kFirstId;
};

FontTable& Table() {
  static FontTable table;
  return table;
}

}  // namespace

uint16_t AcquireFont(const SString& face, int16_t size, uint16_t style) {
  if (const SFontEntry* found = FindFontEntry(face, size, style)) {
    ++Table().entries[found->id].refCount;
    return found->id;
  }
  SFontEntry entry = MakeEntry(0, face, size, style);
  if (!entry.font) return kSystemFont;
  entry.id = Table().TakeId();
  if (entry.id) Table().entries.emplace(entry.id, entry);
  return entry.id;
}

void ReleaseFont(uint16_t id) {
  FontTable& table = Table();
  const auto found = table.entries.find(id);
  if (id < kFirstId || found == table.entries.end() || --found->second.refCount > 0) return;
  table.entries.erase(found);
  if (id == table.nextId - 1) --table.nextId;
}

const SFontEntry* GetFontEntry(uint16_t id) {
  const auto& entries = Table().entries;
  const auto found = entries.find(id);
  return found == entries.end() ? nullptr : &found->second;
}

const SFontEntry* FindFontEntry(const SString& face, int16_t size, uint16_t style) {
  for (const auto& [id, entry] : Table().entries)
    if (entry.face == face && entry.size == size && entry.style == style) return &entry;
  return nullptr;
}

int32_t GetTextWidth(uint16_t id, std::string_view text) {
  const SFontEntry* entry = GetFontEntry(id);
  if (!entry) entry = GetFontEntry(kSystemFont);
  return entry->font ? entry->font->TextWidth(text) : 0;
}

void ReleaseDrawingResources() {
  auto& entries = Table().entries;
  entries.erase(entries.lower_bound(kFirstId), entries.end());
  Table().nextId = kFirstId;
  FreeShadeTables();
}

void SFontList::AddEntries(std::span<const SFontRecord> records) {
  for (const SFontRecord& record : records) records_[record.number] = &record;
}

const SString& SFontList::GetFaceName(int16_t number) const {
  static const SString unknown = "Arial";
  const auto found = records_.find(number);
  return found == records_.end() ? unknown : found->second->face;
}

void SFontList::AddFonts() {
  if (added_) return;
  for (const auto& [number, record] : records_)
    if (!record->filePath.IsEmpty()) {
      host::AddFontFile(record->filePath.c_str(), record->face.c_str());
    }
  added_ = true;
}

void SFontList::RemoveFonts() {
  if (!added_) return;
  for (const auto& [number, record] : records_)
    if (!record->filePath.IsEmpty()) host::RemoveFontFile(record->filePath.c_str());
  added_ = false;
}

void SFontList::RemoveAll() {
  RemoveFonts();
  records_.clear();
}
