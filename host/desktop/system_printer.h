#pragma once

#include "host/desktop/printer.h"

namespace host {

// The print queues of the computer, reached by the commands `lpstat` and `lp`. Where there are
// none, a document becomes a PDF file in the user's folder for documents.
class SystemPrinter : public Printer {
 public:
  std::string QueueName() override;
  Paper GetPaper() override;

 protected:
  std::string NewFile(const std::string& title) override;
  Delivery Send(const std::string& path, const std::string& title) override;
};

}  // namespace host
