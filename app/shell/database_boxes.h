#pragma once

#include <cstdint>
#include <memory>

#include "data/database/database_host.h"

class SStatusWindow;

// What the database asks and tells, as boxes of the program. Before the event loop runs they are
// plain ones. Work that keeps the user waiting for more than a second shows how far it is.
class SDatabaseBoxes : public SDatabaseHost {
 public:
  SDatabaseBoxes();
  ~SDatabaseBoxes() override;
  bool Ask(SDatabaseQuestion question, const SString& text) override;
  void Announce(const SString& text) override;
  void BeginBusy() override;
  void EndBusy() override;
  void ShowProgress(const SString& work, size_t done, size_t all) override;
  void RunIdleStep() override;
  void RedrawScreen() override;

 private:
  int busy_ = 0;
  int64_t nextLook_ = 0;  // when somebody who waits wants to see how far it is
  std::unique_ptr<SStatusWindow> status_;
};
