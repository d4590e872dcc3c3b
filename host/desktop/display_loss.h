// The display may go away in the middle of any call: it does whenever somebody logs out. Its
// libraries can't go on from there (they end the program, crash or wait for ever), and the program
// has yet to save. So the call is left where it stands, and no other is made.
#pragma once

#include <functional>

namespace host {

// Every call of SDL that may reach the display stands inside `calls`. False when the display is
// lost: `calls` did not run then, or not to its end. Nothing is unwound, so it must not hold a
// local that has a destructor.
bool WithDisplay(const std::function<void()>& calls);

bool IsDisplayLost();

// Inside `WithDisplay` this does not return.
void LoseDisplay();

}  // namespace host
