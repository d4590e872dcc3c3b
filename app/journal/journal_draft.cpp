#include "app/journal/journal_draft.h"

#include <optional>
#include <random>

#include "app/journal/text/sob_rich_text.h"
#include "app/journal/texts.h"
#include "framework/controls/boxes/message_boxes.h"
#include "framework/foundation/stream_src_memory.h"
#include "host/base/clock.h"
#include "host/base/drafts.h"
#include "host/base/hash.h"
#include "maker/people/records.h"

namespace {

constexpr int32_t kLookMs = 50;  // between two looks at what has changed

// When the next key is likely to be far: the student thinks, or has just pressed one. After ten
// seconds any moment is good.
bool IsGoodMoment(int64_t sinceKept, int64_t sinceKey) {
  constexpr int64_t kSoonest = 3000, kLate = 9000, kLatest = 10'000 - kLookMs;
  constexpr int64_t kPause = 2000, kJustNow = 2 * kLookMs;
  return (sinceKept >= kSoonest && sinceKey >= kPause) ||
         (sinceKept >= kLate && sinceKey < kJustNow) || sinceKept >= kLatest;
}

}  // namespace

SJournalDraft::SJournalDraft(SSobCtrlRichText& page, SJournalOrigin& origin,
                             const SFileSpec& folder)
    : page_(page), origin_(origin), folder_(folder.GetPath()), path_(MakePath()) {
  if (!folder_.IsEmpty()) StartIdler(this, kLookMs);
}

SString SJournalDraft::MakePath() const {
  return folder_ + SString().Format("%08x", std::random_device()()) + host::kDraftEnding;
}

void SJournalDraft::Idle() {
  const int64_t now = host::Now();
  const int64_t changedAt = page_.GetChangedAt();
  if (failures_ == 0 && changedAt < keptAt_) return void(keptAt_ = now);
  if (!IsGoodMoment(now - keptAt_, now - changedAt)) return;
  keptAt_ = now;
  failures_ = Keep() ? 0 : failures_ + 1;
  // A server is often away for a moment only, and a box takes the keys of whoever types.
  if (failures_ == 2) MessageBoxOKByID(text::kPageNotKept);
}

bool SJournalDraft::Keep() {
  if (folder_.IsEmpty()) return false;
  if (!page_.IsChanged()) return true;
  const std::string bytes = WriteToBytes([this](SDataStream& stream) { Serialize(stream); });
  const uint64_t hash = host::HashBytes(bytes);
  if (hash == kept_) return true;
  if (host::SaveDraft(path_, bytes) != host::FileError::kNone) return false;
  kept_ = hash;
  return true;
}

void SJournalDraft::End() {
  if (!folder_.IsEmpty()) host::RemoveFile(path_);
  kept_ = 0;
}

// The page gets the file only once it has been read: a server may be away for longer than this
// waits, and the next page would write over what is in it.
bool SJournalDraft::Restore() {
  const SString taken = MakePath();
  if (folder_.IsEmpty() || !host::TakeDraft(folder_, taken)) return false;
  std::optional<std::string> bytes = host::LoadDraft(taken);
  // A server may be away for a moment.
  for (int tries = 0; !bytes && tries < 10; ++tries) {
    host::Wait(500);
    bytes = host::LoadDraft(taken);
  }
  if (!bytes) bytes.emplace();
  SDataStream stream(SOpenMode::kRead, std::make_unique<SStreamSrcMemory>(*bytes));
  if (Serialize(stream)) {
    path_ = taken;
    return true;
  }
  MoveDamagedFileAside(taken);
  MessageBoxOKByID(text::kDraftDamaged);
  return false;
}

// Reads or writes, as the stream does. A draft of another version counts as damaged: whoever raises
// the number goes on reading the one before, for a page may wait there.
bool SJournalDraft::Serialize(SDataStream& stream) {
  constexpr uint32_t kVersion = 2;
  uint32_t version = kVersion;
  SJournalOrigin origin = origin_;
  Exchange(stream, version);
  for (SString* text : {&origin.file, &origin.name})
    stream.IsReading() ? stream.ReadString(text) : stream.WriteString(*text);
  Exchange(stream, origin.hash);
  if (stream.HasError() || version != kVersion || !page_.Serialize(stream)) return false;
  origin_ = origin;
  return true;
}
