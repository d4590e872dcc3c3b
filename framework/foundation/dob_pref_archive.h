#pragma once

#include <string>
#include <vector>

#include "framework/foundation/dob.h"
#include "framework/foundation/dob_archive.h"
#include "framework/foundation/pref_file.h"

// Keeps a data object as lines `key=value` of a preference file, so that people can read and edit
// it. Groups make the section's name, lists and the value's own key the name of the key:
//
//   value "Volume" in the groups "Options" and "Sound"     [Options_Sound]  Volume=
//   element 2 of the list "ContentStrings"                 ContentStrings_2=
//   point "Pos"                                            Pos_x=  Pos_y=
//   change stamp of "SoundOn"                              SoundOn_ts_high=  SoundOn_ts_low=
//
// Outside any group the section is "_Default". Numbers are decimal text. Blocks have no text form.
class SDobPrefArchive final : public IDobArchive, public SPrefFile {
 public:
  SDobPrefArchive(SArchiveMode mode, const SFileSpec& spec);

  bool IsLoading() const override { return mode_ == SArchiveMode::kLoad; }
  bool IsStoring() const override { return mode_ == SArchiveMode::kStore; }
  bool IsRemoving() const override { return mode_ == SArchiveMode::kRemove; }
  bool HasError() const override { return error_; }

  bool WriteBytes(const void*, uint16_t) override { return true; }
  bool WriteTag(uint32_t) override { return true; }
  bool ReadBytesAndCompare(const void*, uint16_t) override { return true; }
  bool ReadTagAndCompare(uint32_t) override { return true; }

  // At most 32 groups and 16 lists, names of up to 240 characters; more is an error.
  void BeginGroup(uint16_t index) override;
  void BeginGroup(const char* key) override;
  void EndGroup() override;
  const char* GetGroupName() const override;
  void BeginList(uint16_t index) override;
  void BeginList(const char* key) override;
  void EndList() override;
  const char* GetListPrefix() const override { return keys_.text.c_str(); }

  void Finish() override;

  bool TransferBlock(const char*, std::string&) override { return false; }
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
  // A name that grows and shrinks by whole parts.
  struct Path {
    size_t maxDepth;
    std::string text;
    std::vector<size_t> lengths;  // the text's length below each open part

    bool Push(const char* part);
    bool Pop();
  };

  // Passes one text through; `parse` takes it into the value and answers whether it fits.
  template <typename Format, typename Parse>
  bool TransferText(const char* key, Format format, Parse parse);
  template <typename T>
  bool TransferInteger(const char* key, T& value);

  SArchiveMode mode_;
  bool error_ = false;
  Path groups_{32};
  Path keys_{16};
};

// Saving, loading and merging as with the binary files (dob_file.h), in one section of a preference
// file. Loading takes the keys that are there and answers false when some are missing.
bool SaveDobToPrefFile(SDob& object, const SFileSpec& spec, const char* section);
bool LoadDobFromPrefFile(SDob& object, const SFileSpec& spec, const char* section);
bool SaveDobMergedToPrefFile(SDob& object, const SFileSpec& spec, const char* section);
bool MergeDobFromPrefFile(SDob& object, const SFileSpec& spec, const char* section);

// Removes every key that the object would write. True also when there was none.
bool RemoveDobFromPrefFile(SDob& object, const SFileSpec& spec, const char* section);

// A binary file, or else a preference file.
bool LoadDobFromAnyFile(SDob& object, const SFileSpec& spec, const char* section);
bool MergeDobFromAnyFile(SDob& object, const SFileSpec& spec, const char* section);
