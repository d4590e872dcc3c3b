#pragma once

#include "framework/platform/requirements.h"

// Met when the sound engine can be started, which it then is.
class SSoundCardRequirement : public SRequirement {
 public:
  using SRequirement::SRequirement;
  bool IsMet() const override;
  SString GetRequirementText() const override;
};
