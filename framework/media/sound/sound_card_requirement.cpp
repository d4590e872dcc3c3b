#include "framework/media/sound/sound_card_requirement.h"

#include "framework/media/sound/sound_interface.h"
#include "framework/media/texts.h"

bool SSoundCardRequirement::IsMet() const { return SoundStartup(); }

SString SSoundCardRequirement::GetRequirementText() const { return text::kSoundCard; }
