#include "app/printing/student_print_jobs.h"

#include <algorithm>

#include "app/printing/report_print_jobs.h"
#include "app/printing/texts.h"
#include "app/shell/texts.h"
#include "data/database/texts.h"
#include "framework/foundation/date_time.h"
#include "framework/media/pools/dat_file_manager.h"
#include "framework/platform/drawing/palette.h"

namespace {

void SetUpStudentPage(SPageLayout& layout, const SString& heading) {
  layout.leftMargin = layout.rightMargin = 0.5;
  layout.topMargin = 1.5;
  layout.bottomMargin = 1.2;
  layout.header = {.text = heading, .alignment = HAlign::kCenter};
  layout.footer = {.text = FormatCurrentDate(kLongDate) + "\n" + SString(text::kCopyright) + "\n" +
                           SString(text::kMaker),
                   .alignment = HAlign::kCenter};
}

// A picture that fills the page, with places in it that are written on. They are given for a
// picture of that width, however fine it is.
class Form {
 public:
  Form(SDib& picture, int32_t width, const SRect& page, SPrinterPort& port, SColor textColor)
      : port_(port), place_(picture.GetRect()) {
    ScaleRectToFit(&place_, page, HAlign::kCenter, VAlign::kTop);
    scale_ = static_cast<double>(place_.GetWidth()) / width;
    port.StretchDib(picture, place_, picture.GetRect());
    port.SetTextColor(textColor);
  }

  // What would be too long for its field is written smaller.
  void Write(const SString& text, const SRect& field) {
    const auto x = [&](int32_t pixel) {
      return place_.left + static_cast<int32_t>(pixel * scale_);
    };
    const auto y = [&](int32_t pixel) { return place_.top + static_cast<int32_t>(pixel * scale_); };
    const SRect place(x(field.left), y(field.top), x(field.right), y(field.bottom));
    constexpr int16_t kLargest = 18, kSmallest = 8;
    for (int16_t size = kLargest; size >= kSmallest; --size) {
      const SProductFont font(size);
      port_.SetFont(font);
      if (size > kSmallest && port_.GetTextWidth(text.view()) > place.GetWidth()) continue;
      port_.DrawTextInRect(text.view(), place, kTextSingleLine | kTextVCenter);
      return;
    }
  }

 private:
  SPrinterPort& port_;
  SRect place_;
  double scale_ = 1;
};

}  // namespace

// --- The certificate

SPrintFinalCertificate::SPrintFinalCertificate(std::vector<SString> names)
    : SPrintJob(GetPrintTitle(text::kFinalCertificate)),
      names_(std::move(names)),
      pool_("CERTIF") {}

bool SPrintFinalCertificate::Prepare(SPageLayout& layout) {
  SetUpStudentPage(layout, text::kProgramName);
  return !names_.empty();
}

bool SPrintFinalCertificate::HasNextPage(int16_t page, SPageLayout&, SPrinterPort&) {
  return page <= std::ssize(names_);
}

bool SPrintFinalCertificate::PrintPage(int16_t page, SPrinterPort& port) {
  if (!pool_.Load()) return false;
  SOrbDib* picture = pool_.GetDib("FNLCRT", true);
  const bool hasPicture = picture && picture->Load(true);
  if (hasPicture) {
    constexpr SColor kYellow = 0x00FFFF;
    Form(*picture, 690, GetPageRect(), port, kYellow).Write(names_[page - 1], {108, 23, 670, 51});
  }
  pool_.Unload();
  return hasPicture;
}

// --- The Final Challenge

SPrintFinalChallenge::SPrintFinalChallenge(const SChallengeResult& result)
    : SPrintJob(GetPrintTitle(text::kFinalChallenge)), result_(result) {}

bool SPrintFinalChallenge::Prepare(SPageLayout& layout) {
  SetUpStudentPage(layout, SString(text::kProgramName) + "\n" + SString(text::kLesson));
  return true;
}

bool SPrintFinalChallenge::PrintPage(int16_t, SPrinterPort& port) {
  const bool hasSpeed = result_.mission >= 7;
  SOrbDib* picture = SDatFileManager::GetPoolDib(hasSpeed ? "203" : "202", true);
  if (!picture || !picture->Load(true)) return false;

  const auto number = [](int16_t value) { return SString(std::to_string(value)); };
  struct Field {
    SString text;
    int32_t left, top, bottom;
  };
  std::vector<Field> fields = {
      {result_.studentName, 112, 18, 46},
      {number(result_.mission), 142, 62, 86},
      {number(result_.lessonAccuracy) + "%", 146, 160, 184},
      {number(result_.accuracy) + "%", 150, 443, 467},
  };
  if (hasSpeed) {
    fields.push_back({number(result_.lessonSpeed), 107, 195, 219});
    fields.push_back({number(result_.speed), 108, 477, 501});
  }
  constexpr int32_t kTextTop = 278, kTextHeight = 120;
  const auto lineCount = static_cast<int32_t>(result_.lines.size());
  const int32_t lineHeight = kTextHeight / std::max(lineCount, 4);
  int32_t top = kTextTop;
  for (const SString& line : result_.lines) {
    fields.push_back({line, 42, top, top + lineHeight - 2});
    top += lineHeight;
  }

  constexpr int32_t kRight = 481;
  constexpr SColor kPurple = 0x9E4880;
  Form form(*picture, 500, GetPageRect(), port, kPurple);
  for (const Field& field : fields) {
    form.Write(field.text, {field.left, field.top, kRight, field.bottom});
  }
  return true;
}

// --- Activities

bool SPrintActivityScreen::Prepare(SPageLayout& layout) {
  if (!SPrintScreenJob::Prepare(layout)) return false;
  SetUpStudentPage(layout, heading_);
  return true;
}

SPrintRodururuScreen::SPrintRodururuScreen(const std::vector<SString>& facts, const SString& title,
                                           const SString& heading)
    : heading_(heading) {
  title_ = title;
  SString text;
  for (const SString& fact : facts) text += fact + "\n\n";
  SetText(text);
}

bool SPrintRodururuScreen::Prepare(SPageLayout& layout) {
  SetUpStudentPage(layout, heading_);
  return true;
}

bool SPrintRodururuScreen::PrintPage(int16_t page, SPrinterPort& port) {
  port.SetFont(font_);
  return SPrintTextJob::PrintPage(page, port);
}
