#include "framework/media/media_host.h"

#include "framework/platform/application.h"
#include "framework/platform/message_box.h"
#include "host/base/files.h"

namespace {

SString gMediaRoot;

SString FindFolder(const char* key) {
  const SString* path = TheApp() ? TheApp()->GetFolder(key) : nullptr;
  if (path) return *path;
  for (const SMediaFolder& folder : kMediaFolders) {
    if (SString(key) == folder.key) return gMediaRoot + folder.name + host::kSeparator;
  }
  return gMediaRoot;
}

}  // namespace

SString MediaPath(const char* folder, const SString& name, const char* extension) {
  return FindFolder(folder) + name + extension;
}

void SetMediaRoot(const SString& folder) { gMediaRoot = folder; }

bool IsProgramRunning() { return TheApp() && TheApp()->IsRunning(); }

void TellUser(const SString& text) {
  if (IsProgramRunning()) ShowMessageBox(text, nullptr, kBoxOk | kBoxInformation);
}

void AskToContinue(const SString& text) {
  if (!IsProgramRunning()) return;
  const uint16_t flags = kBoxYesNo | kBoxDefaultNo | kBoxStop;
  if (ShowMessageBox(text, nullptr, flags) == BoxAnswer::kNo) TheApp()->Stop();
}

void EndProgram(const SString& reason) {
  if (!IsProgramRunning()) return;
  ShowMessageBox(reason, nullptr, kBoxOk | kBoxStop);
  TheApp()->Stop();
}
