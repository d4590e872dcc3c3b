#include "maker/people/password_store.h"

#include <algorithm>
#include <numeric>

#include "framework/foundation/pref_file.h"
#include "host/base/text.h"
#include "maker/people/records.h"
#include "maker/people/store_names.h"
#include "maker/people/texts.h"
#include "maker/people/user_store.h"

namespace {

constexpr char kSection[] = "Strings";
constexpr char kKey[] = "String1";
constexpr char kNoPassword[] = "qvqv";
constexpr char kNoPasswordInCapitals[] = "QVQV";

// The key hides the text, the marker and a sum behind the password show whether it is whole.
constexpr std::string_view kScramblingKey = "TapwiseKeyboard";
constexpr std::string_view kMarker = "tw";

char Sum(std::string_view text) {
  return static_cast<char>(std::accumulate(text.begin(), text.end(), 0));
}

void ApplyKey(std::string* text) {
  for (size_t i = 0; i < text->size(); ++i) (*text)[i] ^= kScramblingKey[i % kScramblingKey.size()];
}

int HexDigit(char c) {
  const size_t digit = std::string_view("0123456789abcdef").find(host::ToLower(c));
  return digit == std::string_view::npos ? 0 : static_cast<int>(digit);
}

// Never takes the place of a password that somebody else has just set.
bool StoreWhereMissing(const SFileSpec& spec, const SString& stored) {
  SPrefFile file(spec);
  SString present;
  return file.Open(SOpenMode::kWrite) &&
         (file.GetValue(kSection, kKey, &present) || file.SetValue(kSection, kKey, stored)) &&
         file.Close();
}

}  // namespace

char ToPasswordCharacter(char c) {
  const auto isPrintable = [](char ch) { return ch >= ' ' && ch <= '~'; };
  if (isPrintable(c)) return c;
  const char plain = host::ToPlain(c);
  return isPrintable(plain) ? plain : '?';
}

SString ScramblePassword(const SString& password) {
  std::string text(password.view());
  text += kMarker;
  text += Sum(text);
  ApplyKey(&text);
  // Each byte carries the one before it.
  for (size_t i = text.size(); i-- > 1;) text[i] = static_cast<char>(text[i] + text[i - 1]);
  SString hex;
  for (char c : text) hex += SString().Format("%02x", static_cast<uint8_t>(c));
  return hex;
}

bool UnscramblePassword(const SString& stored, SString* password) {
  password->Empty();
  std::string text;
  for (int i = 0; i < stored.GetLength(); i += 2) {
    const char second = i + 1 < stored.GetLength() ? stored[i + 1] : '0';
    text += static_cast<char>(16 * HexDigit(stored[i]) + HexDigit(second));
  }
  for (size_t i = 1; i < text.size(); ++i) text[i] = static_cast<char>(text[i] - text[i - 1]);
  ApplyKey(&text);

  const size_t behind = kMarker.size() + 1;
  if (text.size() < behind || text.size() > kMaxPasswordLength + behind) return false;
  const char sum = text.back();
  text.pop_back();
  if (Sum(text) != sum || !text.ends_with(kMarker) ||
      !std::ranges::all_of(text, [](char c) { return c == ToPasswordCharacter(c); })) {
    return false;
  }
  *password = text.substr(0, text.size() - kMarker.size());
  return true;
}

SPasswordStore SPasswordStore::ForTeacher(SUserStore& store) {
  return {store.GetTeachersFolder(), text::kTeacherHeading, store.GetDialogs(), true};
}

SPasswordStore SPasswordStore::ForStudent(SUserStore& store, const SLoginNameObj& classLogin,
                                          const SLoginNameObj& student) {
  return {store.GetUserFolder(&classLogin, &student), student.GetDisplayName(), store.GetDialogs(),
          false};
}

bool SPasswordStore::Create(const SFileSpec& folder) {
  SFileSpec spec = folder;
  if (!spec.SetChild(store::kPasswordFile)) return false;
  return spec.Exists() || StoreWhereMissing(spec, kNoPassword);
}

SFileSpec SPasswordStore::GetFile() const {
  SFileSpec file = folder_;
  if (!file.SetChild(store::kPasswordFile)) file.Clear();
  return file;
}

std::optional<SString> SPasswordStore::ReadStored() const {
  const std::optional<std::string> text = LoadRecords(folder_, store::kPasswordFile);
  if (!text) return std::nullopt;
  return SPrefFile(*text).GetValueOr(kSection, kKey, "");
}

SPasswordState SPasswordStore::GetState() const {
  const std::optional<SString> stored = ReadStored();
  if (!stored && isTeacher_) return SPasswordState::kNoStore;
  // Older versions have stored empty ones, for which nobody can be asked.
  const bool isNotSet = stored ? *stored == kNoPassword || *stored == kNoPasswordInCapitals ||
                                     *stored == ScramblePassword("")
                               : !GetFile().Exists();
  return isNotSet ? SPasswordState::kNotSet : SPasswordState::kSet;
}

bool SPasswordStore::Load(SString* password) const {
  password->Empty();
  const std::optional<SString> stored = ReadStored();
  if (stored && UnscramblePassword(*stored, password)) return true;
  dialogs_.Announce(isTeacher_ ? text::kPasswordNotFound : text::kStudentPasswordNotFound);
  return false;
}

bool SPasswordStore::Save(const SString& password) {
  return password.IsEmpty() ? Clear() : Store(ScramblePassword(password));
}

bool SPasswordStore::Clear() { return Store(kNoPassword); }

bool SPasswordStore::Store(const SString& stored) {
  Unblock(GetFile().GetPath());
  for (int attempt = 0; attempt < 5; ++attempt) {
    SPrefFile file(GetFile());
    if (file.SetValue(kSection, kKey, stored)) return true;
    host::Wait(20);  // somebody may be reading it in this moment
  }
  dialogs_.Announce(text::kPasswordNotSaved);
  return false;
}

SString SPasswordStore::ReadText() const { return ReadStored().value_or(""); }

bool SPasswordStore::CopyText(const SString& stored) {
  return StoreWhereMissing(GetFile(), stored);
}
