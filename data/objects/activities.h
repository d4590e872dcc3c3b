#pragma once

#include <algorithm>
#include <cstdint>
#include <functional>
#include <initializer_list>
#include <iterator>

// The activities by the numbers under which results and options are stored.
enum SActivity : int16_t {
  kRadeduvezOrididu = 0,  // a dictation
  kZivAdavevi = 1,        // each word lights a star of a figure
  kLesson = 2,
  kMissionCompleted = 3,  // no activity, but a result like theirs
  kJournal = 4,           // the Notebook
  kRodururu = 5,          // facts of a time line, with letters missing
  kDareZovez = 6,         // a text is copied against the clock
  kZidoviduziDadeva = 7,  // each word carries a balloon across the sky
};

constexpr int kMissionCount = 25;  // numbered from 1

// What a mission has beside its lesson. A teacher chooses for each mission which of them are
// required. A new activity is entered here; the tables that lack it then no longer compile.
inline constexpr SActivity kMissionActivities[] = {kJournal,   kRodururu,         kZidoviduziDadeva,
                                                   kDareZovez, kRadeduvezOrididu, kZivAdavevi};

// Whether a table has a row for each of them. `activity` is the member of a row that names it;
// `elsewhere` are those that the page doesn't take from the table.
template <class Table, class Member = std::identity>
constexpr bool HasAllActivities(const Table& table, Member activity = {},
                                std::initializer_list<SActivity> elsewhere = {}) {
  return std::ranges::all_of(kMissionActivities, [&](SActivity wanted) {
    return std::ranges::find(table, wanted, activity) != std::end(table) ||
           std::ranges::find(elsewhere, wanted) != elsewhere.end();
  });
}

// The same for a table that is indexed by SActivity.
template <class Table>
constexpr bool IsFilledForAllActivities(const Table& table) {
  return std::ranges::all_of(kMissionActivities, [&](SActivity wanted) {
    return wanted < std::ssize(table) && static_cast<bool>(table[wanted]);
  });
}
