#pragma once

#include <cstdint>
#include <initializer_list>
#include <random>
#include <string>

#include "framework/foundation/rect.h"

class IControl;

// Somebody who uses the program roughly: he waits for no narrator, hits the wrong key, clicks twice
// and has several inputs arrive at once, and for some stretches his computer is slow. He looks at
// the screen all the same, and in calmer moments does what it asks for; so he gets to most pages,
// though hardly ever to the Final Challenge, a Power Booster or the graphs, which other tests play.
// The same seed gives the same steps.
class Monkey {
 public:
  enum class Role { kChild, kTeacher };
  static constexpr char kPassword[] = "apple";  // which only the teacher knows

  Monkey(Role role, uint32_t seed) : role_(role), random_(seed) {}

  // What he does next, as steps of a script. Both need the program to be running.
  std::string Play();
  std::string TryToLeave();  // as anybody would: closes the window, answers the boxes

  // How many keys, clicks and other inputs he has made.
  int GetInputs() const { return inputs_; }

 private:
  std::string DoWhatIsAsked();
  std::string LogOn();
  std::string Type(const std::string& text);
  std::string Fidget();
  std::string AnyInput();
  std::string Hold();
  std::string UseMenu();
  std::string Drag();

  const IControl* AnyControl();
  std::string AnyPlace();  // mostly on a control
  std::string AnyShortcut();
  std::string AnyKey();

  std::string Input(const std::string& step);
  std::string Pause(int longest) { return "wait " + std::to_string(Below(longest)) + "\n"; }
  int Below(int limit) { return static_cast<int>(random_() % static_cast<uint32_t>(limit)); }
  bool Percent(int chance) { return Below(100) < chance; }
  std::string OneOf(std::initializer_list<const char*> choices) {
    return choices.begin()[Below(static_cast<int>(choices.size()))];
  }

  const Role role_;
  std::mt19937 random_;  // used raw: the distributions differ from library to library
  int wildness_ = 50;    // percent of his moves that nobody asked for
  int inputs_ = 0;
};
