// Where an open window stands on the screen: a layer for its client area and, when it has a frame,
// one below that.
#pragma once

#include <memory>

#include "framework/foundation/rect.h"
#include "framework/foundation/string.h"
#include "framework/platform/windows/window.h"
#include "framework/platform/windows/window_port.h"
#include "host/desktop/screen.h"

class SWindowSurface {
 public:
  // What lies under a point of the screen.
  enum class Part { kOutside, kClient, kFrame, kCaption, kCloseBox, kSizeCorner };

  // All places are on the screen. It is hidden at first, and above the others.
  SWindowSurface(FrameStyle frameStyle, const SRect& client);

  // How far the frame reaches beyond the client area; left and top are negative.
  static SRect GetInsets(FrameStyle frameStyle);

  host::Layer& GetLayer() { return client_; }
  SRect GetClient() const;
  SRect GetFrame() const;
  void Place(const SRect& client);

  void Show(bool shown, bool withFrame = false);
  bool IsShown() const { return client_.IsShown(); }
  void Raise();
  void PutBelow(SWindowSurface& other);

  void DrawFrame(const SString& title, bool active);
  Part PartAt(const SPoint& point) const;

 private:
  SRect GetCloseBox() const;  // on the screen; empty without one

  const FrameStyle frameStyle_;
  std::unique_ptr<host::Layer> frame_;
  SWindowPort framePort_;
  host::Layer client_;
};
