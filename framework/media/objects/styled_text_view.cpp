#include "framework/media/objects/styled_text_view.h"

#include <algorithm>
#include <cstdlib>

#include "framework/foundation/file.h"
#include "framework/media/pools/res_file.h"
#include "framework/platform/application.h"
#include "host/base/text.h"
#include "host/desktop/font.h"

namespace {

constexpr int kPoints[] = {8, 8, 10, 12, 14, 18, 24, 36};  // by size index
constexpr int kLargestSize = 7;
constexpr int32_t kParagraphGap = 12;  // the points of standard text

bool Is(const std::string& text, std::string_view expected) {
  return host::EqualNoCase(text, expected);
}

int32_t ToNumber(const std::string& text) {
  return static_cast<int32_t>(std::clamp(std::strtol(text.c_str(), nullptr, 10), -10000L, 10000L));
}

bool IsHeading(HtmlTag tag) { return tag >= HtmlTag::kH1 && tag <= HtmlTag::kH6; }

// Words with one blank behind each that white space follows.
std::vector<std::string> SplitWords(std::string_view text) {
  constexpr std::string_view kWhiteSpace = " \t\r\n";
  std::vector<std::string> words;
  while (!text.empty()) {
    const size_t end = std::min(text.find_first_of(kWhiteSpace), text.size());
    std::string& word = words.emplace_back(text.substr(0, end));
    if (end < text.size()) word += ' ';
    text.remove_prefix(std::min(text.find_first_not_of(kWhiteSpace, end), text.size()));
  }
  return words;
}

}  // namespace

SStyledTextView::~SStyledTextView() { ForgetLayout(); }

// --- Source ---

void SStyledTextView::SetSourceFile(const SFileSpec& file) {
  if (file == file_) return;
  file_ = file;
  text_.Empty();
  ForgetPage();
}

void SStyledTextView::SetText(const SString& text) {
  if (text == text_) return;
  text_ = text;
  file_.Clear();
  ForgetPage();
}

void SStyledTextView::ForgetPage() {
  page_.reset();
  laidOut_ = false;
  Update(CtrlUpdate::kContent);
}

void SStyledTextView::ParseSource() {
  SFile file;
  if (!text_.IsEmpty() || !file.Open(SOpenMode::kRead, file_)) {
    page_ = ParseHtml(text_.view());
    return;
  }
  std::string page(file.GetSize(), '\0');
  page.resize(std::max(file.Read(static_cast<int32_t>(page.size()), page.data()), 0));
  page_ = ParseHtml(page);
}

// --- Layout ---

void SStyledTextView::ForgetLayout() {
  lines_.clear();
  floats_.clear();
  for (const uint16_t font : fonts_) ReleaseFont(font);
  fonts_.clear();
  line_.reset();
  indent_.reset();
  centered_ = false;
  styles_ = {Style()};
}

void SStyledTextView::Layout(SDrawObj& port) {
  ForgetLayout();
  if (!page_) ParseSource();
  layout_ = bounds_;
  --layout_.right;
  if (crawl_ && startBelow_) layout_.Offset(0, bounds_.GetHeight());
  y_ = layout_.top;

  const auto& nodes = *page_;
  for (size_t i = 0; i < nodes.size(); ++i) {
    const SHTMLNode& node = nodes[i];
    const SHTMLNode* const next = i + 1 < nodes.size() ? &nodes[i + 1] : nullptr;
    const bool beforeText = next && next->kind == SHTMLNode::kText;
    switch (node.kind) {
      case SHTMLNode::kStartTag:
        StartTag(node);
        if (node.tag == HtmlTag::kTitle && beforeText) ++i;  // no part of the page itself
        break;
      case SHTMLNode::kEndTag:
        EndTag(node.tag);
        break;
      case SHTMLNode::kText: {
        std::vector<std::string> words = SplitWords(node.text);
        if (next && next->kind == SHTMLNode::kEntity && !words.empty()) {
          words.back() += next->text;
          ++i;
        }
        AddWords(words, port);
        break;
      }
      case SHTMLNode::kEntity:
        AddWords({node.text}, port);
        break;
      case SHTMLNode::kSpace:
        if (beforeText && line_ && !line_->IsClosed() && !line_->IsEmpty()) AddWords({" "}, port);
        break;
    }
  }
  StoreLine();

  layout_.bottom = layout_.top;
  for (const auto& line : lines_) layout_.bottom = std::max(layout_.bottom, line.GetRect().bottom);
  for (const auto& image : floats_) layout_.bottom = std::max(layout_.bottom, image.rect.bottom);
  laidOut_ = true;
  UpdateScrollBar();
}

void SStyledTextView::StartTag(const SHTMLNode& tag) {
  switch (tag.tag) {
    case HtmlTag::kB:
    case HtmlTag::kStrong:
      PushStyle().bits |= kBold;
      break;
    case HtmlTag::kEm:
    case HtmlTag::kI:
      PushStyle().bits |= kItalic;
      break;
    case HtmlTag::kU:
      PushStyle().bits |= kUnderline;
      break;
    case HtmlTag::kFont:
      SetFont(tag.attributes);
      break;
    case HtmlTag::kCenter:
      centered_ = true;
      break;
    case HtmlTag::kBr:
      LineBreak();
      break;
    case HtmlTag::kP:
      LineBreak();
      LineBreak();
      break;
    case HtmlTag::kHr:
      AddRule(tag.attributes);
      break;
    case HtmlTag::kImg:
      AddImage(tag.attributes);
      break;
    default:
      if (IsHeading(tag.tag)) {
        Style& style = PushStyle();
        style.bits |= kBold;
        style.size = 6 - (static_cast<int>(tag.tag) - static_cast<int>(HtmlTag::kH1));
      }
  }
}

void SStyledTextView::EndTag(HtmlTag tag) {
  switch (tag) {
    case HtmlTag::kCenter:
      centered_ = false;
      return;
    case HtmlTag::kP:
      LineBreak();
      LineBreak();
      return;
    case HtmlTag::kB:
    case HtmlTag::kEm:
    case HtmlTag::kFont:
    case HtmlTag::kI:
    case HtmlTag::kStrong:
    case HtmlTag::kU:
      break;
    default:
      if (!IsHeading(tag)) return;
      if (line_ && !line_->IsClosed()) {
        LineBreak();
        LineBreak();
      }
  }
  if (styles_.size() > 1) styles_.pop_back();
}

SStyledTextView::Style& SStyledTextView::PushStyle() {
  styles_.push_back(Style(styles_.back()));
  return styles_.back();
}

void SStyledTextView::SetFont(const std::vector<SHTMLAttribute>& attributes) {
  Style& style = PushStyle();
  for (const SHTMLAttribute& attribute : attributes) {
    const std::string& value = attribute.value;
    if (Is(attribute.name, "COLOR")) {
      style.color = attribute.color.value_or(style.color);
    } else if (Is(attribute.name, "SIZE")) {
      const bool relative = value.starts_with('+') || value.starts_with('-');
      style.size = std::clamp((relative ? style.size : 0) + ToNumber(value), 1, kLargestSize);
    } else if (Is(attribute.name, "FACE")) {
      SetFace(style, value);
    }
  }
}

// Takes the first face of a list that the computer has; without any, one that resembles the first.
void SStyledTextView::SetFace(Style& style, const SString& list) {
  const std::vector<std::string> families = host::FontFamilies();
  SString name, first;
  for (int position = 0; list.NextToken(&name, &position, ",");) {
    name.Trim();
    if (first.IsEmpty()) first = name;
    const auto isName = [&name](const std::string& family) { return Is(family, name.view()); };
    if (std::any_of(families.begin(), families.end(), isName)) {
      style.face = name;
      return;
    }
  }
  if (!first.IsEmpty()) style.face = first;
}

void SStyledTextView::AddWords(const std::vector<std::string>& words, SDrawObj& port) {
  const Style& style = styles_.back();
  const uint16_t font =
      AcquireFont(style.face, static_cast<int16_t>(kPoints[style.size]), style.bits);
  fonts_.push_back(font);
  for (const std::string& text : words) {
    SStyledTextWord word{.text = text, .font = font, .color = style.color};
    while (!OpenLine().AddWord(word, port)) {
    }
    if (!indent_) indent_ = text == "- " ? word.width : 0;
  }
}

SStyledTextLine& SStyledTextView::OpenLine() {
  if (!line_ || line_->IsClosed()) NewLine();
  return *line_;
}

void SStyledTextView::NewLine() {
  StoreLine();
  SRect rect(layout_.left + indent_.value_or(0), y_, layout_.right, y_);
  for (const SStyledTextFloat& image : floats_) {
    if (y_ < image.rect.top || y_ >= image.rect.bottom) continue;
    if (image.atRight) {
      rect.right = std::min(rect.right, image.rect.left);
    } else {
      rect.left = std::max(rect.left, image.rect.right);
    }
  }
  line_.emplace(rect, centered_ ? HAlign::kCenter : HAlign::kLeft);
}

void SStyledTextView::StoreLine() {
  if (!line_) return;
  y_ += line_->GetHeight();
  lines_.push_back(std::move(*line_));
  line_.reset();
}

// The first break ends a line, each further one adds a gap.
void SStyledTextView::LineBreak() {
  indent_.reset();
  if (line_ && !line_->IsClosed()) {
    line_->Close();
  } else {
    StoreLine();
    y_ += kParagraphGap;
  }
}

void SStyledTextView::AddRule(const std::vector<SHTMLAttribute>& attributes) {
  SStyledTextRule rule;
  for (const auto& [name, value, color] : attributes) {
    if (Is(name, "NOSHADE")) {
      rule.noShade = true;
    } else if (value.empty()) {
      continue;
    } else if (Is(name, "SIZE")) {
      rule.thickness = std::max(ToNumber(value), 0);
    } else if (Is(name, "WIDTH")) {  // ends in a percent sign
      rule.percent = std::clamp(ToNumber(value.substr(0, value.size() - 1)), 0, 100);
    } else if (Is(name, "ALIGN")) {
      if (Is(value, "LEFT")) rule.align = HAlign::kLeft;
      if (Is(value, "RIGHT")) rule.align = HAlign::kRight;
      if (Is(value, "CENTER")) rule.align = HAlign::kCenter;
    }
  }
  NewLine();
  line_->AddRule(rule);
}

void SStyledTextView::AddImage(const std::vector<SHTMLAttribute>& attributes) {
  SStyledTextImage image{std::make_shared<SDib>(), {}};
  bool isFloat = false, atRight = false;
  for (const auto& [name, value, color] : attributes) {
    if (Is(name, "SRC")) {
      image.picture = LoadPicture(value);
      image.size = image.picture->GetRect().GetSize();
    } else if (Is(name, "WIDTH")) {
      image.size.cx = std::max(ToNumber(value), 0);
    } else if (Is(name, "HEIGHT")) {
      image.size.cy = std::max(ToNumber(value), 0);
    } else if (Is(name, "ALIGN")) {
      atRight = Is(value, "RIGHT");
      isFloat = atRight || Is(value, "LEFT");
    }
  }
  if (isFloat) {
    StoreLine();
    const int32_t left = atRight ? bounds_.right - image.size.cx : bounds_.left;
    const SRect rect({left, y_}, image.size);
    floats_.push_back({std::move(image), rect, atRight});
    return;
  }
  if (!OpenLine().HasRoomFor(image.size.cx) && !line_->IsEmpty()) NewLine();
  line_->AddImage(std::move(image));
}

// "XRS/file/name" is a picture of a resource file of the program; anything else is the path of a
// bitmap, seen from the page's own folder.
std::shared_ptr<SDib> SStyledTextView::LoadPicture(const SString& source) const {
  auto picture = std::make_shared<SDib>();
  std::vector<SString> parts;
  SString part;
  for (int position = 0; source.NextToken(&part, &position, "/\\");) parts.push_back(part);

  if (parts.size() >= 3 && (Is(parts[0].c_str(), "XRS") || Is(parts[0].c_str(), "FXRS"))) {
    const SString* const folder = TheApp() ? TheApp()->GetFolder("EXE") : nullptr;
    if (!folder) return picture;
    SFileSpec spec(*folder);
    SXResFile resources;
    if (spec.SetChild("RES") && spec.SetChild(parts[0]) && spec.SetChild(parts[1]) &&
        resources.Open(SXResFile::kRead, false, &spec)) {
      picture->SetResFileBitmap(parts[2], &resources);
      picture->DetachFromSource();
    }
  } else if (file_.IsValid()) {
    SFileSpec spec = file_;
    spec.SetToParent();
    for (const SString& step : parts) {
      if (step == "..") {
        spec.SetToParent();
      } else {
        spec.SetChild(step);
      }
    }
    picture->SetFileSpec(spec);
  } else {
    picture->SetFileSpec(SFileSpec(source));
  }
  return picture;
}

// --- Drawing and scrolling ---

void SStyledTextView::Render(SDrawObj& port) {
  const SDrawState state(port);
  if (!laidOut_) Layout(port);
  port.PushClip();
  port.ClipTo(bounds_, true);
  const auto isVisible = [this](const SRect& rect) {
    return rect.bottom >= bounds_.top && rect.top < bounds_.bottom;
  };
  for (const SStyledTextLine& line : lines_) {
    if (isVisible(line.GetRect())) line.Draw(port, bounds_);
  }
  for (const SStyledTextFloat& image : floats_) {
    if (isVisible(image.rect)) image.Draw(port, bounds_);
  }
  port.PopClip();
}

void SStyledTextView::MovePage(int32_t dx, int32_t dy) {
  layout_.Offset(dx, dy);
  for (SStyledTextLine& line : lines_) line.Offset(dx, dy);
  for (SStyledTextFloat& image : floats_) image.rect.Offset(dx, dy);
}

void SStyledTextView::MoveTo(const SPoint& topLeft) {
  const int32_t dx = topLeft.x - bounds_.left, dy = topLeft.y - bounds_.top;
  bounds_.Offset(dx, dy);
  MovePage(dx, dy);
}

void SStyledTextView::ScrollBy(int32_t dy) {
  MovePage(0, -dy);
  if (crawl_ && layout_.bottom < bounds_.top) finished_ = true;
}

void SStyledTextView::SetScrollMode(bool crawl, bool startBelow) {
  crawl_ = crawl;
  startBelow_ = startBelow;
  laidOut_ = false;
}

void SStyledTextView::ResetScroll() {
  MovePage(0, (startBelow_ ? bounds_.bottom : bounds_.top) - layout_.top);
  finished_ = false;
}

void SStyledTextView::SetBounds(const SRect& rect) {
  laidOut_ = false;
  IControl::SetBounds(rect);
}

void SStyledTextView::UpdateScrollBar() {
  const int32_t hidden = layout_.GetHeight() - bounds_.GetHeight();
  const bool scrolls = !crawl_ && hidden > 0;
  scrollMax_ = scrolls ? hidden / kScrollStep + 1 : 0;
  scrollPage_ = scrolls ? bounds_.GetHeight() / kScrollStep - 1 : 0;
  if (!scrollBar_) return;
  scrollBar_->SetEnabled(scrolls);
  if (!scrolls) return;
  scrollBar_->SetScrollRange(kVertical, 0, scrollMax_);
  scrollBar_->SetScrollPage(kVertical, scrollPage_);
}

void SStyledTextView::SetScrollBar(IControl* scrollBar) {
  if (scrollBar_) {
    RemoveLinksTo(scrollBar_);
    scrollBar_->RemoveLinksTo(this);
  }
  scrollBar_ = scrollBar;
  if (!scrollBar) return;
  AddLink(LinkEvent::kScrollRangeV, scrollBar, LinkAction::kCopyScrollRangeV);
  AddLink(LinkEvent::kScrollPosV, scrollBar, LinkAction::kCopyScrollPosV);
  AddLink(LinkEvent::kScrollPageV, scrollBar, LinkAction::kCopyScrollPageV);
  AddLink(LinkEvent::kEnabled, scrollBar, LinkAction::kEnable);
  AddLink(LinkEvent::kDisabled, scrollBar, LinkAction::kDisable);
  scrollBar->AddLink(LinkEvent::kValueChanged, this, LinkAction::kCopyScrollPosV);
  scrollBar->AddLink(LinkEvent::kMouseDown, this, LinkAction::kFocus);

  constexpr int32_t kRangeUntilLayout = 10;
  scrollBar->SetScrollRange(kVertical, GetScrollMin(kVertical), kRangeUntilLayout);
  scrollBar->SetScrollPos(kVertical, GetScrollPos(kVertical));
  scrollBar->SetScrollPage(kVertical, GetScrollPage(kVertical));
  scrollBar->SetEnabled(IsEnabled() && !crawl_);
}
