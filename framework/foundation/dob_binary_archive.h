#pragma once

#include <memory>

#include "framework/foundation/data_stream.h"
#include "framework/foundation/dob_archive.h"

// Keeps a data object as a plain sequence of values: no keys, no names, no lengths except where a
// value needs one. So the layout is the order in which the object names its values.
//
// A file that is stored changes only in Finish, and in one step: before that, and when anything
// failed, it stays as it was. A missing one is made.
class SDobBinaryArchive final : public IDobArchive {
 public:
  SDobBinaryArchive(SArchiveMode mode, const SFileSpec& spec);
  SDobBinaryArchive(SArchiveMode mode, SDataStream& stream);

  bool IsLoading() const override { return mode_ != SArchiveMode::kStore; }
  bool IsStoring() const override { return mode_ == SArchiveMode::kStore; }
  bool IsRemoving() const override { return false; }
  bool HasError() const override { return stream_->HasError(); }

  bool WriteBytes(const void* bytes, uint16_t count) override;
  bool WriteTag(uint32_t tag) override;
  bool ReadBytesAndCompare(const void* expected, uint16_t count) override;
  bool ReadTagAndCompare(uint32_t expected) override;

  void BeginGroup(uint16_t) override {}
  void BeginGroup(const char*) override {}
  void EndGroup() override {}
  const char* GetGroupName() const override { return nullptr; }
  void BeginList(uint16_t) override {}
  void BeginList(const char*) override {}
  void EndList() override {}
  const char* GetListPrefix() const override { return nullptr; }

  void Finish() override;

  bool TransferBlock(const char* key, std::string& block) override;
  bool TransferDateTime(const char* key, SDateTime& value) override;
  bool Transfer(const char* key, SRect& value) override;
  bool Transfer(const char* key, SSize& value) override;
  bool Transfer(const char* key, SPoint& value) override;
  bool Transfer(const char* key, SString& value) override;
  bool Transfer(const char* key, double& value) override;
  bool Transfer(const char* key, uint32_t& value) override;
  bool Transfer(const char* key, int32_t& value) override;
  bool Transfer(const char* key, uint16_t& value) override;
  bool Transfer(const char* key, int16_t& value) override;
  bool Transfer(const char* key, uint8_t& value) override;
  bool Transfer(const char* key, char& value) override;
  bool Transfer(const char* key, bool& value) override;
  bool TransferStamp(const char* key, SDateTime& stamp) override;

 private:
  template <typename T>
  bool TransferNumber(T& value);

  SArchiveMode mode_;
  SFileSpec target_;  // where Finish puts what was stored in memory
  std::unique_ptr<SDataStream> owned_;
  SDataStream* stream_;
};
