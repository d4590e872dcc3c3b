#include "framework/media/pools/media_host.h"

#include <set>
#include <string>

#include "framework/platform/application.h"
#include "framework/platform/dialogs/message_box.h"
#include "framework/platform/events/action.h"
#include "framework/platform/events/msg.h"
#include "framework/platform/events/msg_queue.h"
#include "host/base/files.h"

namespace {

SString gMediaRoot;
std::set<std::string> gToldTexts;

void ForgetToldTexts() { gToldTexts.clear(); }

class STellAction : public SAction {
 public:
  explicit STellAction(const SString& text) : text_(text) {}
  void Perform() override { ShowMessageBox(text_, nullptr, kBoxOk | kBoxInformation); }
  std::unique_ptr<SAction> Clone() const override { return std::make_unique<STellAction>(text_); }

 private:
  const SString text_;
};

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
  if (!IsProgramRunning() || !gToldTexts.insert(text.c_str()).second) return;
  AddExitProc(ForgetToldTexts);
  PostMsg(std::make_unique<SActionMsg>(std::make_unique<STellAction>(text)));
}

void AskToContinue(const SString& text) {
  if (!IsProgramRunning()) return;
  const uint16_t flags = kBoxYesNo | kBoxDefaultNo | kBoxStop;
  if (ShowMessageBox(text, nullptr, flags) == BoxAnswer::kNo) TheApp()->StopAsFailed();
}

void EndProgram(const SString& reason) {
  if (!IsProgramRunning()) return;
  ShowMessageBox(reason, nullptr, kBoxOk | kBoxStop);
  TheApp()->StopAsFailed();
}
