#pragma once

#include "framework/controls/skinned/dib_poly_button.h"

// The product's buttons. They answer the pointer with pictures and sounds, but never while somebody
// speaks on the channel of the narration or on that of the key names.
//
// The sound for the pointer is the button's track sound.
template <class Button>
class SRolloverButton : public Button {
 protected:
  void PlayStateSound(SSound& sound) override;
};

using SSobRODibButton = SRolloverButton<SSobDibButton>;          // a picture for each state
using SSobRODibPolyButton = SRolloverButton<SSobDibPolyButton>;  // the same, with an outline
using SSobROAnimButton = SRolloverButton<SSobAnimButton>;        // an animation for each state
