#pragma once

#include <memory>
#include <string>
#include <vector>

#include "framework/foundation/file.h"
#include "framework/foundation/string.h"

// A preference file: lines `key=value` below headers `[SECTION]`.
//
// People edit these files by hand, so a change touches the value it is about and keeps every other
// byte, and the last line gets its end, so that more can be appended. Section and key names match
// without regard to case; the first of several equal ones counts. A value is everything behind the
// `=`, blanks included. There are no comments, but a line that is no key is simply never found.
//
// Opening reads the file whole; closing a changed one replaces it in one step, so that a crash
// leaves the old or the new version. All operations on values may also be called on a closed file:
// each then opens it for itself, and a change is on disk when the call answers true.
class SPrefFile {
 public:
  SPrefFile() = default;
  explicit SPrefFile(const SFileSpec& spec) : spec_(spec) {}
  // Reads a text that is in memory. It is open at once, unless it is scrambled and damaged.
  explicit SPrefFile(std::string text) { open_ = Load(std::move(text)); }
  virtual ~SPrefFile();
  SPrefFile(const SPrefFile&) = delete;
  SPrefFile& operator=(const SPrefFile&) = delete;

  // Has no effect while the file is open.
  virtual void SetFileSpec(const SFileSpec& spec);
  const SFileSpec& GetFileSpec() const { return spec_; }

  // With kWrite nobody else can open the file until it is closed. One that is missing is made when
  // it is closed, for an empty one would mean something else after a power cut. False when the file
  // is open already.
  virtual bool Open(SOpenMode mode);

  // Writes back what was changed. False when that failed, or when somebody else has made the file
  // that was missing; what is on disk then stays as it is.
  virtual bool Close();
  bool IsOpen() const { return open_; }

  // Leaves `value` alone when there is no such key.
  virtual bool GetValue(const char* section, const char* key, SString* value);
  SString GetValueOr(const char* section, const char* key, const char* fallback);

  // Section and key are made where they are missing.
  virtual bool SetValue(const char* section, const char* key, const SString& value);

  // True when there was one to remove.
  virtual bool RemoveSection(const char* section);
  virtual bool RemoveKey(const char* section, const char* key);

  // Whether the file is scrambled on disk; to be set while it is open for writing.
  void SetScrambled(bool scrambled);
  bool IsScrambled() const { return scrambled_; }

 private:
  struct Section {
    size_t header = std::string::npos;  // its "["
    size_t body = std::string::npos;    // the first line below
    bool isNew = false;
  };

  bool Load(std::string text);
  bool CanChange() const { return open_ && mode_ == SOpenMode::kWrite; }

  Section FindSection(std::string_view name);
  Section AddSection(std::string_view name);
  size_t FindNextHeader(size_t line) const;
  // The position of the key, or npos.
  size_t FindKey(size_t line, std::string_view key) const;
  // Makes the key and answers where its value begins.
  size_t AddKey(const Section& section, std::string_view key);
  // Puts a text in place of so many characters.
  void Change(size_t position, size_t length, std::string_view text);

  SFileSpec spec_;
  SFile file_;
  std::string text_;
  // The section that was asked for last. Long files are read section by section, and to search each
  // value from the start would take minutes.
  std::string lastName_;
  Section lastSection_;
  SOpenMode mode_ = SOpenMode::kRead;
  bool open_ = false;
  bool modified_ = false;
  bool scrambled_ = false;
};

// Preference files that are searched one after the other, so that one can override another.
//
// The first spec names the chain's own file; every further one is put in front of all others. New
// values go into the file in front, which is the only one open for writing.
class SPrefFileChain : public SPrefFile {
 public:
  using SPrefFile::SPrefFile;
  ~SPrefFileChain() override;

  void SetFileSpec(const SFileSpec& spec) override;

  // An open chain answers true.
  bool Open(SOpenMode mode) override;
  bool Close() override;

  bool GetValue(const char* section, const char* key, SString* value) override;
  bool SetValue(const char* section, const char* key, const SString& value) override;
  // Removes a section or key from the first file that has it.
  bool RemoveSection(const char* section) override;
  bool RemoveKey(const char* section, const char* key) override;

 private:
  std::vector<std::unique_ptr<SPrefFile>> overrides_;  // the one in front comes first
};
