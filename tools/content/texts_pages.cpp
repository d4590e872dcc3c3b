#include "tools/content/texts_pages.h"

#include <algorithm>
#include <sstream>
#include <vector>

#include "framework/media/objects/styled_text_view.h"
#include "framework/platform/drawing/offscreen_port.h"
#include "tools/content/builder.h"

namespace {

const SRect kHelpPage{0, 0, 357, 281};
const SRect kCreditsPage{0, 0, 364, 318};

struct Page {
  const char* source;
  const char* file;
  SRect area = kHelpPage;
};
const Page kPages[] = {
    {"texts/help/login.txt", "DAT/HELP1.HLP"},
    {"texts/help/lesson.txt", "DAT/HELP2.HLP"},
    {"texts/help/notebook.txt", "DAT/HELP3.HLP"},
    {"texts/help/charts.txt", "DAT/HELP4.HLP"},
    {"texts/help/rodururu.txt", "DAT/HELP5.HLP"},
    {"texts/help/zidoviduzi_dadeva.txt", "DAT/HELP6.HLP"},
    {"texts/help/dare_zovez.txt", "DAT/HELP7.HLP"},
    {"texts/help/radeduvez_orididu.txt", "DAT/HELP8.HLP"},
    {"texts/help/ziv_adavevi.txt", "DAT/HELP9.HLP"},
    {"texts/help/play_and_practice.txt", "DAT/HELP10.HLP"},
    {"texts/help/mission_board.txt", "DAT/HELP11.HLP"},
    {"texts/help/graphs.txt", "DAT/HELP12.HLP"},
    {"texts/help/student_data.txt", "DAT/HELP13.HLP"},
    {"texts/help/free_board.txt", "DAT/HELP14.HLP"},
    {"texts/help/game_break.txt", "DAT/HELP15.HLP"},
    {"texts/help/final_challenge.txt", "DAT/HELP16.HLP"},
    {"texts/credits.txt", "DAT/credits.crd", kCreditsPage},
};

std::string ToStyledWords(const std::string& text) {
  std::string styled;
  bool isStrong = false;
  for (const char c : text) {
    if (c == '*') {
      isStrong = !isStrong;
      styled += isStrong ? "<B>" : "</B>";
    } else {
      styled += c == '&' ? "&amp;" : c == '<' ? "&lt;" : std::string(1, c);
    }
  }
  return styled;
}

// Paragraphs, headings and items become styled text in letters that a child reads easily.
std::string ToStyledText(const std::string& text) {
  std::string styled = "<FONT SIZE=\"4\">";
  std::string gap;  // what has to stand before the next paragraph
  bool isOpen = false;
  std::istringstream lines(text);
  for (std::string line; std::getline(lines, line);) {
    if (line.empty()) {
      if (isOpen) gap = "<P>";
      isOpen = false;
    } else if (line.starts_with("= ")) {
      styled += gap + "<H2>" + ToStyledWords(line.substr(2)) + "</H2>";
      gap.clear();
    } else {
      if (isOpen) gap = line.starts_with("- ") ? "<BR>" : " ";
      styled += gap + ToStyledWords(line);
      isOpen = true;
    }
  }
  // A blank by itself between two tags isn't shown, so it goes with the word before it.
  constexpr std::string_view kOutside = "</B> ";
  for (size_t at = 0; (at = styled.find(kOutside, at)) != std::string::npos;) {
    styled.replace(at, kOutside.size(), " </B>");
  }
  return styled + "</FONT>";
}

bool Fits(const std::string& page, const SRect& area) {
  // The program ships this face under a name of its own.
  const std::string text = "<FONT FACE=\"Liberation Sans\">" + page + "</FONT>";
  SStyledTextView view(text.c_str());
  view.SetBounds(area);
  SOffscreenPort port(area.right, area.bottom);
  view.Render(port);
  return view.GetScrollMax(kVertical) == 0;
}

void BuildPage(Builder& builder, const Page& page) {
  const std::string source = builder.ReadSource(page.source);
  if (source.find_first_of("<>\t\r") != std::string::npos ||
      std::any_of(source.begin(), source.end(), [](char c) { return c & 0x80; })) {
    builder.Complain(page.source, "only plain letters can be shown");
  }
  std::string result;
  int number = 0;
  for (size_t begin = 0; begin < source.size();) {
    const size_t end = std::min(source.find("\n~\n", begin), source.size());
    const std::string text = ToStyledText(source.substr(begin, end - begin));
    if (!Fits(text, page.area)) {
      builder.Complain(page.source, "page " + std::to_string(number + 1) + " is too long");
    }
    result += (number++ ? "~" : "") + text;
    begin = end + 3;
  }
  builder.Write(page.file, result);
}

}  // namespace

void BuildPages(Builder& builder) {
  for (const Page& page : kPages) BuildPage(builder, page);
}
