// What the computer must have, checked once at the start.
#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "framework/foundation/string.h"

class SRequirement {
 public:
  enum class Level { kRecommended = 1, kRequired = 2 };

  explicit SRequirement(Level level) : level_(level) {}
  virtual ~SRequirement() = default;

  virtual bool IsMet() const = 0;
  virtual SString GetRequirementText() const = 0;  // such as "a sound card"
  Level GetLevel() const { return level_; }

 private:
  const Level level_;
};

class SRequirementList {
 public:
  void Add(std::unique_ptr<SRequirement> requirement);

  // Tells the user what is missing and empties the list. False when the program should end: a
  // required thing is missing, or the user chose to leave.
  bool Check();

 private:
  std::vector<std::unique_ptr<SRequirement>> requirements_;
};

class SResolutionRequirement : public SRequirement {
 public:
  SResolutionRequirement(int16_t width, int16_t height, Level level)
      : SRequirement(level), width_(width), height_(height) {}
  bool IsMet() const override;
  SString GetRequirementText() const override;

 private:
  const int16_t width_, height_;
};

// The program's own colours and pointers lie beside it.
class SResourcesRequirement : public SRequirement {
 public:
  using SRequirement::SRequirement;
  bool IsMet() const override;
  SString GetRequirementText() const override;
};

// Captions and menus leave enough height for the program's pages.
class SSmallFontsRequirement : public SRequirement {
 public:
  using SRequirement::SRequirement;
  bool IsMet() const override;
  SString GetRequirementText() const override;
};
