#include "app/typing/lesson_content.h"

#include "app/shell/tpw_app.h"
#include "app/typing/texts.h"
#include "framework/controls/boxes/message_boxes.h"
#include "framework/media/pools/media_host.h"

SFileSpec GetContentFile(STextId nameId) { return SFileSpec(MediaPath("DAT", nameId, "")); }

const char* GetContentLevelName() {
  constexpr const char* kLevels[] = {"Prim", "Int", "Adv"};
  const int level = STPWApp::Get().GetOptions().vocabLevel;
  return kLevels[level == 0 || level == 1 ? level : 2];
}

std::vector<SString> LoadTextLines(const SXResFile& file, uint32_t type, int id) {
  std::vector<SString> lines;
  const auto data = file.LoadResource(type, static_cast<int16_t>(id));
  if (!data) return lines;
  std::string_view rest(reinterpret_cast<const char*>(data->data()), data->size());
  while (!rest.empty()) {
    const size_t length = std::min(rest.find('\0'), rest.size());
    const SString line = rest.substr(0, length);
    if (line.CompareNoCase("*end*") == 0) break;
    if (!line.IsEmpty()) lines.push_back(line);
    rest.remove_prefix(std::min(length + 1, rest.size()));
  }
  return lines;
}

void AnnounceMissingContent(STextId activityNameId, const SFileSpec& file) {
  SString text;
  text.FormatArgs(text::kMissingContent, activityNameId,
                  std::to_string(STPWApp::Get().GetMission()), file.GetPath());
  AnnounceMessage(text);
}
