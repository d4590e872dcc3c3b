#pragma once

#include <cstdint>
#include <memory>

#include "framework/foundation/string.h"
#include "framework/media/screens/rect_list.h"
#include "framework/platform/drawing/offscreen_port.h"

class SDib;
class SOrbDib;

// The picture of a whole screen, kept off the window.
//
// Objects are drawn here, back to front, over an optional background picture. What changed is
// remembered and goes to the window in one step, so that nothing flickers and little is copied.
// Coordinates are the screen's: (0, 0) is its top-left corner.
class SScreenPort : public SOffscreenPort {
 public:
  enum MergeMode : uint16_t {
    kMergeLast = 0,  // a changed area grows the one noted last when they touch
    kMergeAll = 1,   // areas that touch become one; for screens with few, large changes
  };

  // `poolName` is a loaded media pool. Its background picture lies under the objects when
  // `withBackground` is set; a `pictureName` (empty: none) puts another picture of that pool there.
  // Without a `size` the port is as large as its background. Without either the port has no pixels,
  // and drawing into it has no effect.
  SScreenPort(const SString& poolName, const SString& pictureName, const SSize* size,
              bool withBackground, MergeMode mergeMode);
  ~SScreenPort() override;

  // Notes an area that the window doesn't show yet.
  void AddDirtyRect(const SRect& area);
  bool HasDirtyRects() const { return !windowDirty_.empty(); }

  // Copies all noted areas, or one area at once, to `dest`, where the port's corner lies at
  // `origin`. What was copied is no longer noted.
  void CopyDirtyToWindow(SDrawObj& dest, const SPoint& origin);
  void CopyRectToWindow(SDrawObj& dest, const SPoint& origin, const SRect& area);

  // Puts the background back, which erases what was drawn there. Without one the port stays as it
  // is and the objects are expected to cover it.
  void DrawBackground(const SRect& area);

  void SetMergeMode(uint16_t mode);  // other values than the two modes change nothing

 private:
  void CopyToWindow(SDrawObj& dest, const SPoint& origin, const SRect& area);

  MergeMode mergeMode_;
  std::unique_ptr<SOrbDib> ownBackground_;
  SOrbDib* background_ = nullptr;
  SRectList windowDirty_;
};
