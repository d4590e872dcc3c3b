#include "app/journal/journal_document.h"

#include <string>

#include "framework/foundation/data_stream.h"
#include "framework/foundation/stream_src_memory.h"
#include "host/base/files.h"
#include "maker/application/orb_app.h"
#include "maker/people/user_files.h"

namespace {

constexpr std::string_view kMagic = "Journal VeRsIoN 1.0";

}  // namespace

std::string SJournalDocument::ToBytes() {
  const std::string text = WriteToBytes([this](SDataStream& stream) {
    if (!content.text.IsEmpty()) content.text.Write(stream);
  });
  return WriteToBytes([&](SDataStream& stream) {
    stream.WriteBytes(kMagic.data(), static_cast<int32_t>(kMagic.size()));
    stream.WriteLong(static_cast<uint32_t>(text.size()));
    stream.WriteBytes(text.data(), static_cast<int32_t>(text.size()));
    SerializePictures(stream, content.pictures);
  });
}

bool SJournalDocument::FromBytes(std::string_view bytes) {
  if (Read(bytes)) return true;
  Rescue(bytes);
  return isDamaged;
}

bool SJournalDocument::Read(std::string_view bytes) {
  SDataStream stream(SOpenMode::kRead, std::make_unique<SStreamSrcMemory>(bytes));
  uint32_t length = 0;
  if (!stream.ReadBytesAndCompare(kMagic.data(), static_cast<int32_t>(kMagic.size())) ||
      !stream.ReadValue(&length)) {
    return false;
  }
  SJournalContent read;
  const int64_t start = stream.GetSource().GetPosition();
  if (length > 0 && !read.text.Read(stream)) return false;
  if (stream.GetSource().GetPosition() != start + length) return false;
  SerializePictures(stream, read.pictures);
  if (stream.HasError()) return false;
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
  if (FromBytes(host::LoadFile(file.GetPath()).value_or(""))) return true;
  ShowFileOperationError(SOrbApp::Get().GetStore(), SFileOperation::kOpen, file.GetPath());
  return false;
}

bool SJournalDocument::WriteToFile(SFileSpec file) {
  if (file.SaveContent(ToBytes())) return true;
  ShowFileOperationError(SOrbApp::Get().GetStore(), SFileOperation::kSave, file.GetPath());
  return false;
}
