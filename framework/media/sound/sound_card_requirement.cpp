#include "framework/media/sound/sound_card_requirement.h"

#include "framework/media/sound/sound_interface.h"

bool SSoundCardRequirement::IsMet() const { return SoundStartup(); }

SString SSoundCardRequirement::GetRequirementText() const { return "a sound card"; }
