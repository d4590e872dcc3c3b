// Reads styled text: a small part of HTML, in which help pages and credits are written.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "framework/foundation/color.h"

enum class HtmlTag {
  kB = 1,
  kBody,
  kBr,
  kCenter,
  kEm,
  kFont,
  kH1,
  kH2,
  kH3,
  kH4,
  kH5,
  kH6,
  kHead,
  kHr,
  kHtml,
  kI,
  kImg,
  kMeta,
  kP,
  kStrong,
  kTitle,
  kU,
  kUnknown,
};

// Names are taken in either case.
HtmlTag LookupHtmlTag(std::string_view name);

struct SHTMLAttribute {
  std::string name;  // as written, like the value
  std::string value;
  std::optional<SColor> color;  // of a value in quotes that is one: "#rgb" or "#rrggbb"
};

struct SHTMLNode {
  enum Kind {
    kStartTag,
    kEndTag,
    kText,
    kSpace,   // white space between other nodes
    kEntity,  // blanks at which no line breaks
  };
  Kind kind = kText;
  HtmlTag tag = HtmlTag::kUnknown;
  std::string text;
  std::vector<SHTMLAttribute> attributes;
};

// The nodes of a page in their order. Nothing makes it fail: what it doesn't know stays text or is
// skipped. A page ends early where an element is broken beyond reading, for example at an attribute
// that doesn't begin with a letter ("<BR />").
//
// Only letters of plain ASCII may directly follow a tag: any other byte there ends the page, too.
std::vector<SHTMLNode> ParseHtml(std::string_view page);
