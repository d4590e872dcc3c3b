// What the user is asked before something is printed. False when he cancels.
#pragma once

class SPrinter;
struct SPrintRange;

// Which pages, and how many copies of them.
bool RunPrintDialog(const SPrinter& printer, SPrintRange& range);

// Upright or across.
bool RunPrintSetupDialog(SPrinter& printer);
