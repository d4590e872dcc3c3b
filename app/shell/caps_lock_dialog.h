#pragma once

// A box that stays as long as Caps Lock is on: whoever types doesn't see why everything is wrong.
bool IsCapsLockOn();
void RunCapsLockDialog();
