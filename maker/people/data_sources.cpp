#include "maker/people/data_sources.h"

#include "framework/foundation/pref_file.h"

namespace {

constexpr char kSources[] = "Sources";
constexpr char kNumber[] = "Number";
constexpr char kId[] = "ID";
constexpr char kType[] = "Type";
constexpr char kPath[] = "Path";
constexpr char kDescription[] = "Description";
constexpr int kMaxSources = 32767;

SFileSpec GetListFile() {
  SFileSpec file;
  file.SetSpecialFolder(SFileSpec::kSettingsFolder);
  file.SetChild("OrbData.ini");
  return file;
}

// Each source has a section named by its number.
SString SectionOf(int index) { return SString().Format("%d", index); }

int CountSources(SPrefFile& file) {
  int32_t count;
  if (file.GetValueOr(kSources, kNumber, "").ToLong(&count) && count >= 0 && count <= kMaxSources) {
    return count;
  }
  // Without a usable number the sections themselves tell.
  SString id;
  for (count = 0; count < kMaxSources && file.GetValue(SectionOf(count), kId, &id);) ++count;
  return count;
}

}  // namespace

bool RegisterDataSource(const SDataSource& source) {
  SFileSpec spec = GetListFile();
  if (!spec.IsValid() || spec.IsReadOnly()) return false;
  SPrefFile file(spec);
  if (!file.Open(SOpenMode::kWrite)) return false;

  const int count = CountSources(file);
  int index = 0;
  while (index < count && (file.GetValueOr(SectionOf(index), kId, "") != source.id ||
                           file.GetValueOr(SectionOf(index), kType, "") != source.type)) {
    ++index;
  }
  const SString section = SectionOf(index);
  if (index == count) {
    file.SetValue(kSources, kNumber, SectionOf(count + 1));
    file.SetValue(section, kId, source.id);
  }
  file.SetValue(section, kPath, source.path);
  file.SetValue(section, kDescription, source.description);
  if (index == count) file.SetValue(section, kType, source.type);
  return file.Close();
}

bool IsDataSource(const SString& path) {
  SPrefFile file(GetListFile());
  if (!file.Open(SOpenMode::kRead)) return false;
  for (int index = CountSources(file); index-- > 0;) {
    if (file.GetValueOr(SectionOf(index), kPath, "").CompareNoCase(path) == 0) return true;
  }
  return false;
}

std::optional<SString> FindForgottenFolder(const SFileSpec& preferences, const SString& id) {
  host::FileInfo info;
  const host::FileError error = host::GetFileInfo(preferences.GetPath(), &info);
  if (error == host::FileError::kOther || info.size > 0) return std::nullopt;
  SPrefFile file(GetListFile());
  file.Open(SOpenMode::kRead);
  for (int index = CountSources(file); index-- > 0;) {
    const SString section = SectionOf(index);
    if (file.GetValueOr(section, kId, "") == id) return file.GetValueOr(section, kPath, "");
  }
  return SString();
}

SDataSource ReadDataSource(int index) {
  SPrefFile file(GetListFile());
  file.Open(SOpenMode::kRead);
  const SString section = SectionOf(index);
  return {file.GetValueOr(section, kId, ""), file.GetValueOr(section, kType, ""),
          file.GetValueOr(section, kPath, ""), file.GetValueOr(section, kDescription, "")};
}
