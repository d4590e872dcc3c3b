#pragma once

#include "host/desktop/desktop.h"

namespace host {

// Draws the question in a layer above all others and takes keys and clicks until it is answered.
// What happens to the program meanwhile (the end of the session, another start) is left waiting for
// its own event loop.
Answer RunMessageBox(Desktop& desktop, const Question& question);

}  // namespace host
