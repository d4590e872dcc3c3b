#include "maker/people/short_name.h"

#include <string>

#include "maker/people/people_index.h"

namespace {

constexpr size_t kMaxLength = 8;
constexpr std::string_view kVowels = "aeiou";  // a capital is never left out
constexpr std::string_view kSuffixes = "0123456789abcdefghijklmnopqrstuvwxyz";
constexpr char kNobody[] = "Empty";
constexpr char kNoName[] = "UserFile";

// "Maria Gonzalez" becomes "MrGnzlez": vowels go until it fits, then the end.
std::string Shorten(const SString& text, const char* fallback) {
  std::string name;
  for (char c : text.view()) {
    const bool isLetter = (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z');
    if (isLetter || (c >= '0' && c <= '9')) name += c;
  }
  if (name.empty()) name = fallback;
  while (name.size() > kMaxLength) {
    const size_t at = name.find_first_of(kVowels);
    if (at == name.npos) break;
    name.erase(at, 1);
  }
  return name.substr(0, kMaxLength);
}

// The names to try, one after the other. Other programs of the store look for people under the
// first few hundred, so their order is fixed.
class Candidates {
 public:
  explicit Candidates(const std::string& first) : name_(first), start_(first) {}

  const std::string& Get() const { return name_; }

  // False when all were tried.
  bool Next() {
    if (name_.size() < kMaxLength) {
      name_ += '0';
      start_ = name_;
    } else if (position_ >= 0) {
      name_[position_] = kSuffixes[suffix_];
      if (++suffix_ == kSuffixes.size()) {
        suffix_ = 0;
        --position_;
      }
    } else {
      return NextNumber();
    }
    return true;
  }

 private:
  // Half of the name and a number of four digits: more people than any folder can hold.
  bool NextNumber() {
    name_ = start_;
    uint32_t rest = number_++;
    for (size_t i = kMaxLength; i-- > kMaxLength / 2; rest /= kSuffixes.size()) {
      name_[i] = kSuffixes[rest % kSuffixes.size()];
    }
    return rest == 0;
  }

  std::string name_;
  std::string start_;
  int position_ = kMaxLength - 1;
  size_t suffix_ = 0;
  uint32_t number_ = 0;
};

// The first candidate that is free, or that `isWanted` although it is taken.
template <class IsWanted>
SString Choose(const SFileSpec& folder, const std::string& first, const SString& ending,
               IsWanted isWanted) {
  Candidates candidates(first);
  do {
    const SString path = folder.GetPath() + candidates.Get() + ending;
    host::FileInfo info;
    if (host::GetFileInfo(path, &info) != host::FileError::kNone) return candidates.Get();
    if (isWanted(path)) return SFileSpec(host::FindPath(path)).GetName();
  } while (candidates.Next());
  return {};
}

}  // namespace

SString ShortenName(const SString& first, const SString& last) {
  return Shorten(first + last, kNobody);
}

SString MakeShortFolderName(const SFileSpec& parent, const SString& first, const SString& last,
                            bool* found) {
  *found = false;
  const SLoginNameObj person{first, last, ""};
  return Choose(parent, ShortenName(first, last).c_str(), "", [&](const SString& path) {
    SString storedFirst, storedLast;
    *found = ReadLongNameFile(SFileSpec(path), &storedFirst, &storedLast) &&
             person.MatchesName(storedFirst, storedLast);
    return *found;
  });
}

SString MakeFreeFolderName(const SFileSpec& parent, const SString& first, const SString& last) {
  return Choose(parent, ShortenName(first, last).c_str(), "", [](const SString&) { return false; });
}

SString MakeShortFileName(const SFileSpec& folder, const SString& name, const SString& extension,
                          bool* found) {
  *found = false;
  const SString ending = extension.IsEmpty() ? SString() : '.' + extension;
  return Choose(folder, Shorten(name, kNoName), ending, [&](const SString&) {
    *found = true;
    return false;
  });
}
