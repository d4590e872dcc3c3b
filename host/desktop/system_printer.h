#pragma once

#include "host/desktop/printer.h"

namespace host {

// The print queues of the computer. Where there are none, a document becomes a PDF file in the
// user's folder for documents.
class SystemPrinter : public Printer {
 public:
  std::vector<PrintQueue> FindQueues() override;

 protected:
  std::string NewFile(const std::string& title, const PrintQueue& queue) override;
  Delivery Send(const std::string& path, const std::string& title,
                const PrintQueue& queue) override;
};

}  // namespace host
