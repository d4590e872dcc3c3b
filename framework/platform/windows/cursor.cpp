#include "framework/platform/windows/cursor.h"

#include "framework/foundation/data_stream.h"
#include "framework/foundation/stream_src_memory.h"
#include "framework/platform/windows/cursor_manager.h"
#include "host/desktop/desktop.h"

SSystemCursor gArrowCursor(SSystemCursor::kArrow);
SSystemCursor gIBeamCursor(SSystemCursor::kIBeam);
SSystemCursor gWaitCursor(SSystemCursor::kWait);
SSystemCursor gCrossCursor(SSystemCursor::kCross);
SSystemCursor gSizeNSCursor(SSystemCursor::kSizeNS);
SSystemCursor gSizeWECursor(SSystemCursor::kSizeWE);

SCursor::~SCursor() {
  if (SCursorManager* manager = GetCursorManager()) manager->ForgetCursor(this);
}

void SCursor::Activate(int level) {
  if (SCursorManager* manager = GetCursorManager()) manager->SetCursor(this, level);
}

void SCursor::Deactivate(int level) {
  if (SCursorManager* manager = GetCursorManager()) manager->ClearCursor(this, level);
}

bool SSystemCursor::Apply() {
  constexpr host::CursorShape kShapes[] = {
      host::CursorShape::kArrow, host::CursorShape::kTextBeam,   host::CursorShape::kWait,
      host::CursorShape::kCross, host::CursorShape::kSizeUpDown, host::CursorShape::kSizeLeftRight};
  host::Desktop::Current().SetCursor(kShapes[-shape_ - 1]);
  return true;
}

void ShowSizingCursor(int part) {
  constexpr int kLevel = 2;
  if (part == 2 || part == 4) {
    gSizeWECursor.Activate(kLevel);
  } else if (part == 3 || part == 5) {
    gSizeNSCursor.Activate(kLevel);
  } else {
    gSizeWECursor.Deactivate(kLevel);
    gSizeNSCursor.Deactivate(kLevel);
  }
}

SResourceCursor::SResourceCursor() = default;
SResourceCursor::~SResourceCursor() = default;

bool SResourceCursor::LoadByName(const SString& name) {
  constexpr int kLargestSide = 256;
  if (image_) return true;
  SStreamSrcResource resource("_CUR", name);
  SDataStream stream(SOpenMode::kRead, resource);
  auto image = std::make_shared<host::SmallPicture>();
  uint16_t header[4] = {};
  for (uint16_t& value : header) stream.ReadValue(&value);
  if (stream.HasError() || header[0] > kLargestSide || header[1] > kLargestSide) return false;
  image->width = header[0];
  image->height = header[1];
  image->hotSpot = {header[2], header[3]};
  image->pixels.resize(static_cast<size_t>(image->width) * image->height);
  for (uint32_t& pixel : image->pixels) stream.ReadValue(&pixel);
  if (stream.HasError() || image->pixels.empty()) return false;
  image_ = std::move(image);
  return true;
}

bool SResourceCursor::Apply() {
  if (!image_) return false;
  host::Desktop::Current().SetCursor(image_);
  return true;
}

void SResourceCursor::Release() { image_.reset(); }
