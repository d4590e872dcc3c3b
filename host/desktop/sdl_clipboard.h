#pragma once

#include "host/desktop/clipboard.h"

namespace host {

// Exchanges text with other programs.
class SdlClipboard : public Clipboard {
 public:
  void Clear() override;
  bool Has(uint32_t format) override;
  std::optional<std::string> Get(uint32_t format) override;
  void Put(uint32_t format, const std::string& bytes) override;

 private:
  void ForgetWhenReplaced();

  std::string ownText_;  // as the system has it from us
};

}  // namespace host
