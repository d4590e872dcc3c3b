#include "tools/content/sheet.h"

#include <algorithm>
#include <vector>

#include "framework/media/pools/media_host.h"
#include "framework/media/pools/pool_file.h"
#include "framework/platform/drawing/fonts.h"
#include "framework/platform/drawing/offscreen_port.h"
#include "framework/platform/drawing/palette.h"
#include "host/base/text.h"
#include "host/desktop/picture_file.h"
#include "tools/content/builder.h"

namespace {

constexpr int32_t kColumns = 8, kWidth = 176, kTextHeight = 32, kGap = 10;
constexpr double kPictureHeight = 122;                  // at most
constexpr SColor kGround = 0x8C6870, kText = 0xFFFFFF;  // a middle tone: parts may be light or dark

struct Cell {
  SString name, label;
  SOrbDib* picture;

  // Large pictures are made smaller.
  SSize GetSize() const {
    const int32_t width = picture ? picture->GetWidth() : 0;
    const int32_t height = picture ? picture->GetHeight() : 0;
    if (width == 0 || height == 0) return {};
    const double scale = std::min({1.0, 1.0 * kWidth / width, kPictureHeight / height});
    return {std::max(1, static_cast<int>(width * scale)),
            std::max(1, static_cast<int>(height * scale))};
  }
};

std::vector<Cell> GetCells(const SPoolFile& pool) {
  std::vector<Cell> cells;
  for (const auto& [name, animation] : pool.Animations()) {
    std::vector<std::pair<int, SString>> labels;
    for (const auto& [label, frame] : animation->BeginLabels()) labels.push_back({frame, label});
    if (labels.empty()) labels.push_back({0, ""});
    std::sort(labels.begin(), labels.end());
    for (const auto& [frame, label] : labels) {
      if (frame < animation->FrameCount()) {
        cells.push_back({name, label, animation->Frame(frame).picture});
      }
    }
  }
  for (const auto& [name, picture] : pool.Dibs()) {
    const bool isNamed = name.GetLength() < 2 || name[0] != 'P' || !host::IsDigit(name[1]);
    if (isNamed) cells.push_back({name, "(picture)", picture.get()});
  }
  return cells;
}

void DrawCell(SOffscreenPort& sheet, const Cell& cell, int32_t x, int32_t y) {
  sheet.SetFont(kSmallSystemFont);
  sheet.SetTextColor(kText);
  int32_t textTop = y;
  for (SString line : {cell.name, cell.label}) {
    sheet.FitTextWithEllipsis(line, kWidth, kEllipsisMiddle);
    sheet.DrawTextAt(line.view(), x, textTop);
    textTop += 15;
  }
  const SSize size = cell.GetSize();
  if (size.cx == 0) return;
  SOffscreenPort picture(cell.picture->GetWidth(), cell.picture->GetHeight());
  picture.BeginState();
  picture.FillRect(picture.GetRect(), kGround);
  picture.DrawDib(*cell.picture, 0, 0, picture.GetRect());
  picture.EndState();
  const SRect to(x, y + kTextHeight, x + size.cx, y + kTextHeight + size.cy);
  picture.StretchTo(sheet, to, picture.GetRect(), true);
}

// The top of each row of cells, and of what comes after the last one.
std::vector<int32_t> LayOutRows(const std::vector<Cell>& cells) {
  std::vector<int32_t> tops = {kGap};
  for (size_t start = 0; start < cells.size(); start += kColumns) {
    int32_t highest = 0;
    for (size_t i = start; i < std::min(start + kColumns, cells.size()); ++i) {
      highest = std::max(highest, cells[i].GetSize().cy);
    }
    tops.push_back(tops.back() + kTextHeight + highest + kGap);
  }
  return tops;
}

bool SaveAsPng(const SOffscreenPort& port, const std::string& path) {
  std::vector<uint32_t> pixels;
  for (int32_t y = 0; y < port.GetHeight(); ++y) {
    const uint8_t* const row = port.GetRows().Row(y);
    for (int32_t x = 0; x < port.GetWidth(); ++x) {
      const SColor color = AppPalette().GetColor(row[x]);
      pixels.push_back(GetRed(color) << 16 | GetGreen(color) << 8 | GetBlue(color));
    }
  }
  return host::SavePicture(path, pixels.data(), port.GetWidth(), port.GetHeight());
}

}  // namespace

bool DrawSheet(Builder& builder, const std::string& name, const std::string& path) {
  SetMediaRoot(builder.Result("").c_str());
  SPoolFile pool(name.c_str());
  if (!pool.Load()) return false;
  const std::vector<Cell> cells = GetCells(pool);
  const std::vector<int32_t> tops = LayOutRows(cells);
  SOffscreenPort sheet(kColumns * (kWidth + kGap) + kGap, tops.back());
  sheet.BeginState();
  sheet.FillRect(sheet.GetRect(), kGround);
  for (size_t i = 0; i < cells.size(); ++i) {
    const auto column = static_cast<int32_t>(i % kColumns);
    DrawCell(sheet, cells[i], kGap + column * (kWidth + kGap), tops[i / kColumns]);
  }
  sheet.EndState();
  return SaveAsPng(sheet, path);
}
