// What the user is asked before something is printed.
#pragma once

#include <vector>

#include "framework/platform/printing/printer.h"

// The queues that there are, at least one, and what is chosen.
struct SPrinterChoice {
  std::vector<host::PrintQueue> queues;
  int32_t queue = 0;
  host::Paper paper;  // one of that queue's papers
};

// What can be chosen for it: Letter, A4, and what the queue holds when that is something else.
std::vector<host::Paper> GetPapersOf(const host::PrintQueue& queue);
SString GetPaperName(const host::Paper& paper);

// Asks for printer and paper, for a print or for good. False, and nothing is changed, when the user
// cancels.
bool RunPrintDialog(SPrinterChoice& choice, SPrintRange& range);
bool RunPrintSetupDialog(SPrinterChoice& choice, bool& landscape);
