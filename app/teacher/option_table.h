// Every option that the program goes by, and its place on the panels of the teacher's dialog, in
// one table (option_table.cpp). A new option gets its line there, and needs no other code.
#pragma once

#include <vector>

#include "data/objects/teacher_options_dob.h"

// `options.*first.*second`, and so on.
template <auto... members>
auto& FollowMembers(auto& options) {
  return (options.*....*members);
}

// An option as the panels see it: a number, whatever it is inside. Switches are 0 and 1.
struct SOptionAccess {
  int (*get)(const STeacherOptionsDob& options) = nullptr;
  bool (*differs)(const STeacherOptionsDob& options) = nullptr;
  void (*set)(STeacherOptionsDob& options, int value) = nullptr;  // as SChangeableDob::Set
};

// The option that these members lead to: `kOption<&Dob::gameOptions, &Progress::speed>`.
template <auto... members>
inline constexpr SOptionAccess kOption = {
    [](const STeacherOptionsDob& options) {
      return static_cast<int>(FollowMembers<members...>(options).value);
    },
    [](const STeacherOptionsDob& options) { return FollowMembers<members...>(options).differs; },
    [](STeacherOptionsDob& options, int value) {
      auto& option = FollowMembers<members...>(options);
      options.Set(option, static_cast<decltype(option.value)>(value));
    },
};

struct SOptionLine {
  enum Kind {
    kSwitch,   // on: the option has `value`; off: 0, or 1 where `value` is 0
    kChoice,   // one of several lines of the same option: it has `value`
    kNumber,   // from `value` to `highest`
    kMission,  // one of the missions
    kNote,     // only a text
  };
  Kind kind;
  STextId text;
  SOptionAccess option = {};
  int value = 1;
  int highest = 0;
  // Whether the line is indented: it only has a meaning while the line above is on.
  bool isSub = false;
};

struct SOptionGroup {
  enum Column { kLeft, kRight, kBoth };
  Column column;
  STextId caption;
  std::vector<SOptionLine> lines;
};

struct SOptionPage {
  int panelId;
  STextId title;
  // What happens before anybody is logged on can't be different for classes and students.
  bool isForEverybody;
  std::vector<SOptionGroup> groups;
};

const SOptionPage& GetOptionPage(int panelId);
