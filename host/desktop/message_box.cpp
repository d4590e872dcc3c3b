#include "host/desktop/message_box.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdlib>
#include <cstring>
#include <limits>

#include "host/base/clock.h"
#include "host/base/text.h"
#include "host/desktop/font.h"

namespace host {
namespace {

constexpr int32_t kMargin = 18;
constexpr int32_t kButtonWidth = 92;  // at least
constexpr int32_t kButtonHeight = 28;
constexpr int32_t kButtonGap = 10;
constexpr int32_t kWidestText = 400;
constexpr int32_t kSignSize = 34;
constexpr int64_t kForever = std::numeric_limits<int64_t>::max();

// The colours of the program's other dialogs; where the palette lacks them, the nearest ones are
// taken.
constexpr Colour kCaptionColour = 0x902A42;
constexpr Colour kPaper = 0xFFF5F0;
constexpr Colour kInk = 0x1A060A;
constexpr Colour kLight = 0xFFFFFF;
constexpr Colour kFace = 0xE9DEE0;
constexpr Colour kEdge = 0xB29096;
constexpr Colour kChosen = 0xF0DE46;
constexpr Colour kChosenEdge = 0x976D0F;

// What stands beside the text for each kind of question.
struct Sign {
  const char* letter;
  Colour colour;
  Colour ink;
};
constexpr Sign kSigns[] = {
    {"", 0, 0},
    {"!", 0x3A1AD0, kLight},  // stop
    {"i", 0xF0DE46, kInk},    // information
    {"!", 0x40B0F9, kInk},    // warning
    {"?", 0xAE3F58, kLight},  // question
};

struct Button {
  std::string caption;  // its first letter is the key for it
  Answer answer;
};

std::vector<Button> ButtonsOf(const Question& question) {
  static const Button ok{"OK", Answer::kOk};
  static const Button cancel{"Cancel", Answer::kCancel};
  static const Button yes{"Yes", Answer::kYes};
  static const Button no{"No", Answer::kNo};
  static const Button retry{"Retry", Answer::kRetry};
  std::vector<Button> buttons;
  switch (question.buttons) {
    case Question::Buttons::kOk:
      buttons = {ok};
      break;
    case Question::Buttons::kOkCancel:
      buttons = {ok, cancel};
      break;
    case Question::Buttons::kCancelOk:
      buttons = {cancel, ok};
      break;
    case Question::Buttons::kYesNo:
      buttons = {yes, no};
      break;
    case Question::Buttons::kYesNoCancel:
      buttons = {yes, no, cancel};
      break;
    case Question::Buttons::kRetryCancel:
      buttons = {retry, cancel};
      break;
  }
  for (size_t i = 0; i < std::min(buttons.size(), question.captions.size()); ++i) {
    buttons[i].caption = question.captions[i];
  }
  return buttons;
}

// Breaks at CR, LF and CR LF, and between words where a line gets too wide. A word that no line can
// hold, such as the path of a file, is cut.
std::vector<std::string> BreakLines(std::string_view text, const Font& font) {
  std::vector<std::string> lines(1);
  for (size_t i = 0; i < text.size();) {
    if (text[i] == '\r' || text[i] == '\n') {
      i += text.substr(i, 2) == "\r\n" ? 2 : 1;
      lines.emplace_back();
      continue;
    }
    size_t end = std::min(text.find_first_of(" \r\n", i + 1), text.size());
    while (end > i + 1 && font.TextWidth(text.substr(i, end - i)) > kWidestText) --end;
    const std::string_view word = text.substr(i, end - i);  // with the blank before it
    if (!lines.back().empty() && font.TextWidth(lines.back() + std::string(word)) > kWidestText) {
      lines.emplace_back(word.substr(word.front() == ' '));
    } else {
      lines.back() += word;
    }
    i = end;
  }
  return lines;
}

// What the program under the box has to learn when the box is closed.
bool IsForProgram(const Event& event) {
  using enum Event::Kind;
  return event.kind == kSessionEnd || event.kind == kOpen || event.kind == kActivate ||
         event.kind == kDeactivate;
}

class Box {
 public:
  Box(Desktop& desktop, const Question& question)
      : desktop_(desktop),
        question_(question),
        buttons_(ButtonsOf(question)),
        chosen_(std::clamp(question.standardButton, 0, int32_t(buttons_.size()) - 1)),
        font_(Font::Open("Arial", 13, {})),
        titleFont_(Font::Open("Arial", 13, {.bold = true})),
        layer_(desktop.GetScreen(), {}) {
    if (font_) lines_ = BreakLines(question.text, *font_);
    PlaceIt();
    Draw();
    layer_.Show(true);
  }

  Answer Run() {
    std::vector<Event> others;
    Answer answer = Answer::kNone;
    while (answer == Answer::kNone) {
      while (answer == Answer::kNone) {
        const auto event = desktop_.NextEvent();
        if (!event) break;
        if (IsForProgram(*event)) others.push_back(*event);
        answer = Handle(*event);
      }
      if (answer == Answer::kNone) desktop_.Wait(kForever);
    }
    for (const Event& event : others) desktop_.Post(event);
    return answer;
  }

 private:
  // What closing the box says: Cancel, or the last button, which is then the most harmless one.
  Answer Closed() const {
    const auto cancel = std::ranges::find(buttons_, Answer::kCancel, &Button::answer);
    return cancel == buttons_.end() ? buttons_.back().answer : cancel->answer;
  }

  Answer Handle(const Event& event) {
    if (desktop_.IsLeftOver(event)) return Answer::kNone;
    const int32_t count = static_cast<int32_t>(buttons_.size());
    switch (event.kind) {
      case Event::Kind::kSessionEnd:
      case Event::Kind::kCloseRequest:
        return Closed();
      case Event::Kind::kButtonDown:
        pressed_ = ButtonAt(event.position);
        if (pressed_ >= 0) Choose(pressed_);
        return Answer::kNone;
      case Event::Kind::kButtonUp:
        return pressed_ >= 0 && ButtonAt(event.position) == pressed_ ? buttons_[pressed_].answer
                                                                     : Answer::kNone;
      case Event::Kind::kKeyDown:
        break;
      default:
        return Answer::kNone;
    }
    switch (event.key) {
      case kKeyEscape:
        return Closed();
      case kKeyReturn:
      case kKeyEnter:
      case kKeySpace:
        return event.repeated ? Answer::kNone : buttons_[chosen_].answer;
      case kKeyTab:
      case kKeyRight:
        Choose((chosen_ + 1) % count);
        return Answer::kNone;
      case kKeyLeft:
        Choose((chosen_ + count - 1) % count);
        return Answer::kNone;
      default:
        break;
    }
    for (const Button& button : buttons_) {
      if (event.character != 0 && ToLower(event.character) == ToLower(button.caption[0])) {
        return button.answer;
      }
    }
    return Answer::kNone;
  }

  void PlaceIt() {
    const int32_t lineHeight = font_ ? font_->Metrics().Height() + 2 : 0;
    int32_t textWidth = 0;
    for (const std::string& line : lines_) {
      textWidth = std::max(textWidth, font_->TextWidth(line));
    }
    textLeft_ = kMargin + (question_.icon == Question::Icon::kNone ? 0 : kSignSize + kMargin);
    titleHeight_ = question_.title.empty() ? 0 : lineHeight + 10;
    const int32_t count = static_cast<int32_t>(buttons_.size());
    int32_t buttonWidth = kButtonWidth;
    for (const Button& button : buttons_) {
      if (font_) buttonWidth = std::max(buttonWidth, font_->TextWidth(button.caption) + kMargin);
    }
    const int32_t buttonsWidth = count * (buttonWidth + kButtonGap) - kButtonGap;
    const int32_t titleWidth = titleFont_ ? titleFont_->TextWidth(question_.title) : 0;
    const int32_t width = std::max({textLeft_ + textWidth, kMargin + buttonsWidth,
                                    kMargin + std::min(titleWidth, kWidestText)}) +
                          kMargin;
    const int32_t textHeight =
        std::max(lineHeight * int32_t(lines_.size()), textLeft_ > kMargin ? kSignSize : 0);
    const int32_t buttonsTop = titleHeight_ + kMargin + textHeight + kMargin;
    const int32_t height = buttonsTop + kButtonHeight + kMargin;
    layer_.Place(Rect{0, 0, width, height}.MovedBy((kScreenWidth - width) / 2,
                                                   (kScreenHeight - height) / 3));
    for (int32_t i = 0; i < count; ++i) {
      places_.push_back(Rect{0, 0, buttonWidth, kButtonHeight}.MovedBy(
          (width - buttonsWidth) / 2 + i * (buttonWidth + kButtonGap), buttonsTop));
    }
  }

  int32_t ButtonAt(Point point) const {
    const Rect& box = layer_.Where();
    for (size_t i = 0; i < places_.size(); ++i) {
      if (places_[i].Contains({point.x - box.left, point.y - box.top})) return int32_t(i);
    }
    return -1;
  }

  void Choose(int32_t button) {
    chosen_ = button;
    Draw();
  }

  uint8_t Nearest(Colour colour) const {
    const Palette& palette = desktop_.GetScreen().GetPalette();
    const auto distance = [&](Colour other) {
      int32_t sum = 0;
      for (int shift = 0; shift < 24; shift += 8) {
        const int32_t d = int32_t(colour >> shift & 0xFF) - int32_t(other >> shift & 0xFF);
        sum += d * d;
      }
      return sum;
    };
    const auto nearest = std::min_element(palette.begin(), palette.end(), [&](Colour a, Colour b) {
      return distance(a) < distance(b);
    });
    return static_cast<uint8_t>(nearest - palette.begin());
  }

  void Fill(const Rect& place, Colour colour) {
    const Rect seen = Intersection(place, layer_.Pixels().Bounds());
    const uint8_t index = Nearest(colour);
    for (int32_t y = seen.top; y < seen.bottom; ++y) {
      std::memset(layer_.Pixels().Row(y) + seen.left, index, size_t(seen.Width()));
    }
  }

  // With round corners, smoothed against the ground.
  void FillRound(const Rect& place, int32_t radius, Colour colour, Colour ground) {
    const Shades shades = ShadesBetween(ground, colour);
    const auto beyond = [&](double at, int32_t from, int32_t to) {
      return std::max({from + radius - at, at - (to - radius), 0.0});
    };
    for (int32_t y = place.top; y < place.bottom; ++y) {
      for (int32_t x = place.left; x < place.right; ++x) {
        const double away = std::hypot(beyond(x + 0.5, place.left, place.right),
                                       beyond(y + 0.5, place.top, place.bottom));
        const double covered = std::clamp(radius + 0.5 - away, 0.0, 1.0);
        if (covered > 0) layer_.Pixels().Row(y)[x] = shades[size_t(covered * 255)];
      }
    }
  }

  // The pixel values from one colour to another, for smoothed edges.
  using Shades = std::array<uint8_t, 256>;
  Shades ShadesBetween(Colour from, Colour to) const {
    Shades shades{};
    for (int32_t i = 0; i < 256; ++i) {
      Colour mixed = 0;
      for (int shift = 0; shift < 24; shift += 8) {
        const int32_t a = int32_t(from >> shift & 0xFF);
        const int32_t b = int32_t(to >> shift & 0xFF);
        mixed |= Colour(a + (b - a) * i / 255) << shift;
      }
      shades[i] = Nearest(mixed);
    }
    return shades;
  }

  void Write(Point start, std::string_view text, const Font& font, Colour ground, Colour ink) {
    const Shades shades = ShadesBetween(ground, ink);
    Surface& pixels = layer_.Pixels();
    for (const char c : text) {
      const Glyph& glyph = font.GlyphOf(c);
      for (int32_t y = 0; y < glyph.height; ++y) {
        for (int32_t x = 0; x < glyph.width; ++x) {
          const uint8_t covered = glyph.coverage[size_t(y) * glyph.width + x];
          const Point at{start.x + glyph.left + x, start.y + font.Metrics().ascent - glyph.top + y};
          if (covered && pixels.Bounds().Contains(at)) pixels.Row(at.y)[at.x] = shades[covered];
        }
      }
      start.x += glyph.advance;
    }
  }

  void WriteInMiddle(const Rect& place, std::string_view text, const Font& font, Colour ground,
                     Colour ink) {
    Write({place.left + (place.Width() - font.TextWidth(text)) / 2,
           place.top + (place.Height() - font.Metrics().Height()) / 2},
          text, font, ground, ink);
  }

  void Draw() {
    const Rect all = layer_.Pixels().Bounds();
    Fill(all, kCaptionColour);
    Fill({1, std::max(titleHeight_, 1), all.right - 1, all.bottom - 1}, kPaper);
    if (font_ && titleFont_) DrawTexts();
    layer_.Changed(all);
  }

  void DrawTexts() {
    if (titleHeight_ > 0) {
      Write({kMargin, (titleHeight_ - titleFont_->Metrics().Height()) / 2}, question_.title,
            *titleFont_, kCaptionColour, kLight);
    }
    int32_t y = titleHeight_ + kMargin;
    if (textLeft_ > kMargin) DrawSign({kMargin, y});
    // Few lines stand beside the middle of the sign.
    const int32_t lineHeight = font_->Metrics().Height() + 2;
    if (textLeft_ > kMargin) y += std::max(0, kSignSize - lineHeight * int32_t(lines_.size())) / 2;
    for (const std::string& line : lines_) {
      Write({textLeft_, y}, line, *font_, kPaper, kInk);
      y += lineHeight;
    }
    for (size_t i = 0; i < buttons_.size(); ++i) DrawButton(i);
  }

  void DrawButton(size_t index) {
    constexpr int32_t kRadius = 4;
    const bool chosen = int32_t(index) == chosen_;
    const Rect& place = places_[index];
    const Colour edge = chosen ? kChosenEdge : kEdge;
    const Colour face = chosen ? kChosen : kFace;
    const Rect top{place.left + 1, place.top + 1, place.right - 1, place.bottom - 3};
    FillRound(place, kRadius, edge, kPaper);
    FillRound(top, kRadius - 1, face, edge);
    WriteInMiddle(top, buttons_[index].caption, *font_, face, kInk);
  }

  void DrawSign(Point corner) {
    const auto font = Font::Open("Arial", kSignSize - 10, {.bold = true});
    const Sign& sign = kSigns[static_cast<size_t>(question_.icon)];
    const Rect place = Rect{0, 0, kSignSize, kSignSize}.MovedBy(corner.x, corner.y);
    FillRound(place, kSignSize / 2, sign.colour, kPaper);
    WriteInMiddle(place, sign.letter, *font, sign.colour, sign.ink);
  }

  Desktop& desktop_;
  const Question& question_;
  std::vector<Button> buttons_;
  int32_t chosen_;
  int32_t pressed_ = -1;
  std::shared_ptr<Font> font_;
  std::shared_ptr<Font> titleFont_;
  std::vector<std::string> lines_;
  std::vector<Rect> places_;
  int32_t textLeft_ = 0;
  int32_t titleHeight_ = 0;
  Layer layer_;
};

}  // namespace

Answer RunMessageBox(Desktop& desktop, const Question& question) {
  const Place place("message box");
  return Box(desktop, question).Run();
}

}  // namespace host
