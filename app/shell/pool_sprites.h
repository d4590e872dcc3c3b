// What screens do again and again with the animations of their pools.
#pragma once

#include "framework/media/objects/sprites.h"

// Gives the sprite an animation of the loaded pools, and puts it on the screen if there is a
// container. The user is told when it is missing.
void SetUpSprite(SASprite& sprite, const SString& animation, int layer,
                 SSobContainer* container = nullptr);

// Whether the animation has such a section and the sprite is within it.
bool IsInSection(SASprite& sprite, const SString& section);
