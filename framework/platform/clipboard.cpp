#include "framework/platform/clipboard.h"

#include "host/desktop/desktop.h"

static_assert(kClipboardText == host::Clipboard::kText);

bool ClearClipboard() {
  host::Desktop::Current().GetClipboard().Clear();
  return true;
}

bool IsClipboardFormatAvailable4(uint32_t format) {
  return host::Desktop::Current().GetClipboard().Has(format);
}

std::optional<std::string> GetClipboardData4(uint32_t format) {
  auto data = host::Desktop::Current().GetClipboard().Get(format);
  if (data && format == kClipboardText) data->resize(std::string_view(data->c_str()).size());
  return data;
}

bool PutClipboardData4(uint32_t format, std::string_view data) {
  if (!data.empty()) host::Desktop::Current().GetClipboard().Put(format, std::string(data));
  return true;
}
