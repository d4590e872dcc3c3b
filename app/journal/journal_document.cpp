#include "app/journal/journal_document.h"

#include <string>

#include "framework/foundation/data_stream.h"
#include "framework/foundation/file.h"
#include "framework/foundation/stream_src_memory.h"
#include "framework/platform/drawing/dib.h"
#include "maker/application/orb_app.h"
#include "maker/people/user_files.h"

namespace {

constexpr std::string_view kMagic = "Journal VeRsIoN 1.0";

void WritePicture(SDataStream& stream, const SJournalPicture& picture) {
  const SRect& rect = picture.rect;
  for (int32_t edge : {rect.left, rect.top, rect.right, rect.bottom})
    stream.WriteValue(static_cast<int16_t>(edge));
  stream.WriteValue(picture.scale);
  picture.image->Serialize(stream);
}

bool ReadPicture(SDataStream& stream, SJournalPicture& picture) {
  int16_t edges[4] = {};
  for (int16_t& edge : edges) stream.ReadValue(&edge);
  picture.rect = SRect(edges[0], edges[1], edges[2], edges[3]);
  stream.ReadValue(&picture.scale);
  picture.image = std::make_shared<SDib>();
  picture.image->Serialize(stream);
  return !stream.HasError();
}

bool CanBeShown(const SJournalPicture& picture) {
  return !picture.rect.IsEmpty() && picture.scale > 0 && picture.scale < 100;
}

bool ReadBytes(const SFileSpec& spec, std::string* bytes) {
  SFile file;
  return file.Open(SOpenMode::kRead, spec) && file.ReadAll(bytes);
}

}  // namespace

bool SJournalDocument::Serialize(SDataStream& stream) {
  if (stream.IsReading()) return Read(stream);
  Write(stream);
  return !stream.HasError();
}

void SJournalDocument::Write(SDataStream& stream) const {
  SStreamSrcMemory memory;
  SDataStream text(SOpenMode::kWrite, memory);
  if (!content.text.IsEmpty() && !content.text.Write(text)) stream.SetError();
  text.Finish();
  const std::string bytes = memory.Detach();

  stream.WriteBytes(kMagic.data(), static_cast<int32_t>(kMagic.size()));
  stream.WriteLong(static_cast<uint32_t>(bytes.size()));
  stream.WriteBytes(bytes.data(), static_cast<int32_t>(bytes.size()));
  stream.WriteValue(static_cast<int16_t>(content.pictures.size()));
  for (const SJournalPicture& picture : content.pictures) WritePicture(stream, picture);
}

bool SJournalDocument::Read(SDataStream& stream) {
  uint32_t length = 0;
  if (!stream.ReadBytesAndCompare(kMagic.data(), static_cast<int32_t>(kMagic.size())) ||
      !stream.ReadValue(&length)) {
    return false;
  }
  const SStreamSource& source = stream.GetSource();
  if (length > static_cast<uint32_t>(source.GetSize() - source.GetPosition())) return false;
  std::string bytes(length, '\0');
  if (!stream.ReadBytes(bytes.data(), static_cast<int32_t>(length))) return false;

  SJournalContent read;
  if (length > 0) {
    SStreamSrcMemory memory(std::as_const(bytes).data(), static_cast<int32_t>(length));
    SDataStream text(SOpenMode::kRead, memory);
    if (!read.text.Read(text)) return false;
  }
  int16_t count = 0;
  if (!stream.ReadValue(&count)) return false;
  for (int i = 0; i < count; ++i) {
    SJournalPicture picture;
    if (!ReadPicture(stream, picture)) return false;
    // Far down in a long text the places of pictures don't fit into the file. The text must still
    // be read.
    if (CanBeShown(picture)) read.pictures.push_back(std::move(picture));
  }
  content = std::move(read);
  return true;
}

// Reads the text without any of the numbers that tell where it ends. Pictures, which come behind
// it, are given up.
void SJournalDocument::Rescue(std::string_view bytes) {
  constexpr size_t kMostWrong = 3;
  size_t wrong = bytes.size() < kMagic.size() ? kMagic.size() : 0;
  for (size_t i = 0; i < kMagic.size() && wrong <= kMostWrong; ++i) wrong += bytes[i] != kMagic[i];
  const size_t textStart = kMagic.size() + sizeof(uint32_t);
  if (wrong > kMostWrong || bytes.size() < textStart) return;
  content = {};
  content.text.Rescue(bytes.substr(textStart));
  isDamaged = !content.IsEmpty();
}

bool SJournalDocument::ReadFromFile(const SFileSpec& file) {
  if (ReadBytes(file, &bytes_)) {
    SStreamSrcMemory memory(std::as_const(bytes_).data(), static_cast<int32_t>(bytes_.size()));
    SDataStream stream(SOpenMode::kRead, memory);
    if (Serialize(stream)) return true;
    Rescue(bytes_);
    if (isDamaged) return true;
  }
  ShowFileOperationError(SOrbApp::Get().GetStore(), SFileOperation::kOpen, file.GetPath());
  return false;
}

bool SJournalDocument::WriteToFile(SFileSpec file, bool quiet) {
  SStreamSrcMemory memory;
  SDataStream stream(SOpenMode::kWrite, memory);
  const bool written = Serialize(stream);
  stream.Finish();
  bytes_ = memory.Detach();
  if (written && file.SaveContent(bytes_)) return true;
  if (!quiet)
    ShowFileOperationError(SOrbApp::Get().GetStore(), SFileOperation::kSave, file.GetPath());
  return false;
}

bool SJournalDocument::DiffersFrom(const SFileSpec& file) const {
  std::string bytes;
  return ReadBytes(file, &bytes) && bytes != bytes_;
}
