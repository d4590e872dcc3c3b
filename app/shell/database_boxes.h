#pragma once

#include "data/database/database_host.h"

// What the database asks and tells, as boxes of the program. Before the event loop runs they are
// plain ones.
class SDatabaseBoxes : public SDatabaseHost {
 public:
  using SDatabaseHost::SDatabaseHost;
  bool Ask(SDatabaseQuestion question, const SString& text) override;
  void Announce(const SString& text) override;
  void BeginBusy() override;
  void EndBusy() override;
  void RunIdleStep() override;
  void RedrawScreen() override;
};
