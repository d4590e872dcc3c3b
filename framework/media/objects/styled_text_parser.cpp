#include "framework/media/objects/styled_text_parser.h"

#include <algorithm>
#include <cstdint>

#include "host/base/text.h"

namespace {

constexpr std::string_view kWhiteSpace = " \t\r\n";
constexpr std::string_view kLineBreaks = "\r\n";

bool IsOneOf(char c, std::string_view set) { return c != 0 && set.find(c) != set.npos; }
bool IsLetter(char c) { return (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z'); }

std::optional<SColor> ParseColor(std::string_view text) {
  if (text.size() != 4 && text.size() != 7) return std::nullopt;
  const size_t digits = text.size() / 3;  // of each part
  int parts[3];
  for (size_t i = 0; i < 3; ++i) {
    parts[i] = 0;
    for (const char c : text.substr(1 + i * digits, digits)) {
      const char lower = static_cast<char>(c | 0x20);
      const int digit = c >= '0' && c <= '9'           ? c - '0'
                        : lower >= 'a' && lower <= 'f' ? lower - 'a' + 10
                                                       : -1;
      if (digit < 0) return std::nullopt;
      parts[i] = parts[i] * 16 + digit;
    }
    if (digits == 1) parts[i] *= 17;
  }
  return MakeColor(parts[0], parts[1], parts[2]);
}

class Parser {
 public:
  explicit Parser(std::string_view page) : page_(page.substr(0, page.find('\0'))) {}

  std::vector<SHTMLNode> Parse() {
    while (ParseNode()) {
    }
    return std::move(nodes_);
  }

 private:
  // 0 at the end.
  char Peek() const { return position_ < page_.size() ? page_[position_] : '\0'; }
  bool Take(char c) {
    if (Peek() != c || c == 0) return false;
    ++position_;
    return true;
  }
  // Answers whether there was any.
  bool Skip(std::string_view set) {
    const size_t before = position_;
    while (IsOneOf(Peek(), set)) ++position_;
    return position_ > before;
  }
  std::string_view ReadUntil(std::string_view delimiters) {
    const size_t start = position_;
    position_ = std::min(page_.find_first_of(delimiters, start), page_.size());
    return page_.substr(start, position_ - start);
  }
  void SkipThrough(char c) {
    ReadUntil({&c, 1});
    Take(c);
  }
  void Add(SHTMLNode::Kind kind, std::string text) {
    nodes_.push_back({.kind = kind, .text = std::move(text)});
  }

  // Each answers false where the page ends.
  bool ParseNode();
  bool ParseTag();
  bool ParseStartTag();
  bool ParseAttribute(SHTMLAttribute& attribute);
  bool ParseText();

  void ParseEntity();

  const std::string_view page_;
  size_t position_ = 0;
  std::vector<SHTMLNode> nodes_;
};

bool Parser::ParseNode() {
  const char next = Peek();
  if (next == 0 || static_cast<uint8_t>(next) >= 0x80) return false;
  if (Take('<')) return ParseTag();
  if (Take('&')) {
    ParseEntity();
    return true;
  }
  if (!IsOneOf(next, kWhiteSpace)) return ParseText();
  ++position_;
  // A line break alone is only there to keep the lines of the page short.
  if (Skip(kWhiteSpace) || !IsOneOf(next, kLineBreaks)) Add(SHTMLNode::kSpace, " ");
  return true;
}

bool Parser::ParseTag() {
  if (IsLetter(Peek())) return ParseStartTag();
  if (Take('!') || Take('?')) {
    SkipThrough('>');
    return true;
  }
  if (!Take('/')) return ParseText();
  if (IsLetter(Peek()) || Peek() == '>') {
    std::string_view name = ReadUntil(">");
    name = name.substr(0, name.find_last_not_of(kWhiteSpace) + 1);
    nodes_.push_back({.kind = SHTMLNode::kEndTag, .tag = LookupHtmlTag(name)});
  }
  SkipThrough('>');
  return true;
}

bool Parser::ParseStartTag() {
  const HtmlTag tag = LookupHtmlTag(ReadUntil(" >"));
  nodes_.push_back({.kind = SHTMLNode::kStartTag, .tag = tag});
  while (!Take('>')) {
    SHTMLAttribute attribute;
    if (!ParseAttribute(attribute)) return false;
    nodes_.back().attributes.push_back(std::move(attribute));
    Skip(kWhiteSpace);
    if (Peek() == '<') {  // cut off by the next tag, so it ends here
      nodes_.push_back({.kind = SHTMLNode::kEndTag, .tag = tag});
      return true;
    }
  }
  return true;
}

bool Parser::ParseAttribute(SHTMLAttribute& attribute) {
  Skip(kWhiteSpace);
  if (!IsLetter(Peek())) return false;
  attribute.name = ReadUntil("\b\t\n\r \"=>");
  if (!Take('=')) return true;
  Skip(kWhiteSpace);
  const char quote = Peek();
  if (quote == '"' || quote == '\'') {
    ++position_;
    attribute.value = ReadUntil({&quote, 1});
    Skip({&quote, 1});
    if (attribute.value.starts_with('#')) attribute.color = ParseColor(attribute.value);
  } else if (quote != '&') {
    attribute.value = ReadUntil("\b\t\n\r >");
  }
  return true;
}

bool Parser::ParseText() {
  std::string text;
  do {
    text += ReadUntil("\n\r&<");
    // Two breaks make a gap between paragraphs; CR and LF count as two.
    for (int i = 0; i < 2 && IsOneOf(Peek(), kLineBreaks); ++i) {
      const bool isCr = Peek() == '\r';
      ++position_;
      text += '\n';
      if (i == 1 && isCr) Take('\n');
    }
  } while (Peek() != 0 && Peek() != '&' && Peek() != '<');
  Add(SHTMLNode::kText, std::move(text));
  return true;
}

void Parser::ParseEntity() {
  std::string text;
  bool isBlank = false;
  for (bool more = true; more;) {
    more = false;
    const std::string_view name = ReadUntil("\n\r&<; ");
    if (host::EqualNoCase(name, "LT") || host::EqualNoCase(name, "AMP")) {
      text += host::EqualNoCase(name, "LT") ? '<' : '&';
      Take(';');
    } else if (host::EqualNoCase(name, "NBSP")) {
      text += ' ';
      isBlank = true;
      more = Take(';') && Take('&');  // blanks in a row, and what follows them, are one node
    } else {
      text.append("&").append(name);
    }
  }
  Add(isBlank ? SHTMLNode::kEntity : SHTMLNode::kText, std::move(text));
}

}  // namespace

HtmlTag LookupHtmlTag(std::string_view name) {
  static constexpr std::string_view kNames[] = {
      "B",  "BODY", "BR", "CENTER", "EM", "FONT", "H1",   "H2", "H3",     "H4",    "H5",
      "H6", "HEAD", "HR", "HTML",   "I",  "IMG",  "META", "P",  "STRONG", "TITLE", "U"};
  const auto found = std::find_if(std::begin(kNames), std::end(kNames),
                                  [name](auto known) { return host::EqualNoCase(known, name); });
  return static_cast<HtmlTag>(found - std::begin(kNames) + 1);
}

std::vector<SHTMLNode> ParseHtml(std::string_view page) { return Parser(page).Parse(); }
