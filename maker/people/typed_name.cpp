#include "maker/people/typed_name.h"

#include <algorithm>
#include <limits>
#include <sstream>
#include <string>

namespace {

constexpr size_t kMostStudents = 4;

// How far somebody is from what was typed: the slips, and these.
constexpr int kListedWithLess = 10, kOnlyLastName = 20, kElsewhere = 100;
constexpr int kNobody = std::numeric_limits<int>::max();

// What counts of a name when it is typed.
struct Letters {
  explicit Letters(const SLoginNameObj& person) {
    for (const char c : person.GetTypedKey()) {
      if (c == ' ' && firstName == 0) firstName = all.size();
      if (c != ' ' && c != '.') all += c;
    }
    if (firstName == 0) firstName = all.size();
  }

  std::string all;
  size_t firstName = 0;  // how many letters its first word has
};

// A short name with a slip in it is another name.
int GetSlipsAllowed(size_t letters) {
  if (letters < 4) return 0;
  return letters < 8 ? 1 : letters < 16 ? 2 : 3;
}

// How far a name is from what was typed: the letters that were added, left out, taken for another
// or exchanged with the next one. What follows the first name may be missing; when it does in the
// list, anybody else is closer.
int GetDistance(const Letters& typed, const Letters& name) {
  const std::string &a = typed.all, &b = name.all;
  // Between the first i letters of the one and the first j of the other.
  std::vector<std::vector<int>> slips(a.size() + 1, std::vector<int>(b.size() + 1));
  int least = kNobody;
  for (size_t i = 0; i <= a.size(); ++i) {
    for (size_t j = 0; j <= b.size(); ++j) {
      int& here = slips[i][j];
      here = static_cast<int>(std::max(i, j));
      if (i > 0 && j > 0) {
        here = std::min({slips[i - 1][j] + 1, slips[i][j - 1] + 1,
                         slips[i - 1][j - 1] + (a[i - 1] != b[j - 1])});
      }
      if (i > 1 && j > 1 && a[i - 1] == b[j - 2] && a[i - 2] == b[j - 1]) {
        here = std::min(here, slips[i - 2][j - 2] + 1);
      }
      if (here > GetSlipsAllowed(std::max(i, j))) continue;
      if (i == a.size() && j >= name.firstName) least = std::min(least, here);
      if (j == b.size() && i >= typed.firstName) least = std::min(least, here + kListedWithLess);
    }
  }
  return least;
}

// Registers have whole names, and children type what they are called: "ben ott" is Benjamin Ott.
bool HasTypedLastName(const SString& typed, const SLoginNameObj& student) {
  std::istringstream words(MakeTypedKey(typed));
  const std::string name = " " + MakeTypedKey(student.lastName) + " ";
  for (std::string word; words >> word;)
    if (word.size() > 1 && name.find(" " + word + " ") != name.npos) return true;
  return false;
}

}  // namespace

STypedName FindByTypedName(const SString& typed, const std::vector<SClassList>& classes,
                           const SLoginNameObj* ownClass) {
  const Letters letters({typed, "", ""});
  std::vector<SListedStudent> namesakes, close, elsewhere;
  int least = kNobody - 1;
  for (const auto& [classLogin, students] : classes) {
    const bool isOwn = !ownClass || classLogin.IsSameAs(*ownClass);
    for (const SLoginNameObj& student : students) {
      const SListedStudent listed{classLogin, student};
      const Letters name(student);
      const bool isSame = name.all == letters.all;
      if (isSame) (isOwn ? namesakes : elsewhere).push_back(listed);
      // Whoever has only a first name would take similar ones of other classes for his own.
      if (!isOwn && (isSame || letters.firstName == letters.all.size())) continue;
      int distance = GetDistance(letters, name);
      if (isOwn && distance == kNobody && HasTypedLastName(typed, student))
        distance = kOnlyLastName;
      if (!isOwn && distance != kNobody) distance += kElsewhere;
      if (distance < least) close.clear();
      if (distance <= least) close.push_back(listed);
      least = std::min(least, distance);
    }
  }
  if (namesakes.size() == 1) {
    const Letters name(namesakes.front().student);
    const bool hasLastName = name.firstName < name.all.size();
    if (hasLastName || (ownClass && close.size() == 1)) return {true, namesakes};
  }
  if (close.size() + elsewhere.size() > kMostStudents) (least == 0 ? elsewhere : close).clear();
  close.insert(close.end(), elsewhere.begin(), elsewhere.end());
  // Whoever isn't among those of his name would take another for himself.
  if (close.size() > kMostStudents) close.clear();
  return {false, close};
}
