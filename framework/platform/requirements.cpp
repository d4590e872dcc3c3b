#include "framework/platform/requirements.h"

#include "framework/platform/application.h"
#include "framework/platform/dialogs/message_box.h"
#include "framework/platform/texts.h"
#include "host/base/resources.h"
#include "host/desktop/desktop.h"

namespace {

// "a, b, and c"; two are joined by ", and " as well.
SString Join(const std::vector<SString>& texts) {
  SString joined;
  for (size_t i = 0; i < texts.size(); ++i) {
    if (i > 0) joined += i + 1 == texts.size() ? text::kAndLastOne.words : ", ";
    joined += texts[i];
  }
  return joined;
}

SString GetAppName() { return TheApp() ? TheApp()->GetName() : SString(); }

}  // namespace

void SRequirementList::Add(std::unique_ptr<SRequirement> requirement) {
  if (requirement) requirements_.push_back(std::move(requirement));
}

bool SRequirementList::Check() {
  std::vector<SString> required;
  std::vector<SString> recommended;
  for (const auto& requirement : std::exchange(requirements_, {})) {
    if (requirement->IsMet()) continue;
    const bool isRequired = requirement->GetLevel() == SRequirement::Level::kRequired;
    (isRequired ? required : recommended).push_back(requirement->GetRequirementText());
  }
  if (!required.empty()) {
    const SString text = SString().Format(text::kMustHaveToRun, GetAppName(), Join(required));
    ShowMessageBox(text, nullptr, kBoxOk | kBoxInformation);
    return false;
  }
  if (recommended.empty()) return true;
  host::Question question;
  question.title = GetAppName().c_str();
  question.text =
      SString().Format(text::kWouldRunBetterWith, GetAppName(), Join(recommended)).c_str();
  question.buttons = host::Question::Buttons::kCancelOk;
  question.captions = {text::kQuitProgram.words, text::kContinueProgram.words};
  question.standardButton = 1;
  return host::Desktop::Current().Ask(question) == host::Answer::kOk;
}

bool SResolutionRequirement::IsMet() const {
  return host::kScreenWidth >= width_ && host::kScreenHeight >= height_;
}

SString SResolutionRequirement::GetRequirementText() const {
  return SString().Format(text::kMonitor, width_, height_);
}

bool SResourcesRequirement::IsMet() const {
  return host::LoadResource("_PAL", "Default").has_value();
}

SString SResourcesRequirement::GetRequirementText() const { return text::kResourcesFolder; }

bool SSmallFontsRequirement::IsMet() const { return true; }

SString SSmallFontsRequirement::GetRequirementText() const { return text::kSmallFonts; }
