#pragma once

#include <cstdint>

#include "framework/foundation/rect.h"

class SDrawObj;

// The frame around a selected picture, with eight handles to size it by. Handles 0 to 3 stand at
// the corners, from the top left one clockwise, and 4 to 7 at the top, right, bottom and left edge.
class SPictureFrame {
 public:
  static constexpr int kHandles = 8;
  static constexpr int kNoHandle = -1;
  static constexpr int32_t kHandleSize = 9;
  static constexpr int32_t kLeastSize = 30;  // a picture stays larger

  explicit SPictureFrame(const SRect& picture = {}) : picture_(picture) {}

  const SRect& GetPicture() const { return picture_; }
  SRect GetOutline() const { return SRect(picture_).Inset(-kMargin, -kMargin); }
  SRect GetHandle(int handle) const;
  int HandleAt(const SPoint& point) const;

  // Has the handle follow a point: where its top left corner goes. False, and nothing changes, when
  // the picture would become too small.
  bool Resize(int handle, const SPoint& corner);
  // Moves the picture there, but not out of the width, nor above the first page.
  void MoveTo(const SPoint& corner, int32_t width);
  void LimitTo(int32_t width);

  // `tracking`: while it is moved or sized.
  void Draw(SDrawObj& port, const SPoint& origin, bool tracking) const;

 private:
  static constexpr int32_t kMargin = (kHandleSize + 1) / 2;

  SRect picture_;
};
