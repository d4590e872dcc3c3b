// The computer's print server (CUPS).
//
// Its library is loaded when somebody first prints: with the thirty others that it brings along, it
// would add 7 ms to every start. A server that says nothing for three seconds is given up.
#pragma once

#include <string>
#include <vector>

#include "host/desktop/printer.h"

namespace host {

// The user's usual one comes first. Queues that name no paper get `otherwise`. Empty also when
// there is no library or no server, or when it doesn't answer.
std::vector<PrintQueue> ListPrintQueues(const Paper& otherwise);

// True when the server has taken the PDF file; it isn't needed any more then.
bool SendToPrintQueue(const PrintQueue& queue, const std::string& path, const std::string& title);

}  // namespace host
