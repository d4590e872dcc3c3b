#pragma once

#include "framework/platform/drawing/host_geometry.h"
#include "framework/platform/drawing/offscreen_port.h"
#include "host/desktop/screen.h"

// What a window draws on: its layer of the screen. What was drawn is on the display after the next
// event pass. Without a layer (the window isn't open) drawing has no effect.
class SWindowPort : public SOffscreenPort {
 public:
  void SetLayer(host::Layer* layer) {
    layer_ = layer;
    SetSurface(layer ? &layer->Pixels() : nullptr);
  }

 protected:
  void PixelsChanged(const SRect& part) override {
    if (layer_) layer_->Changed(ToHost(part));
  }

 private:
  host::Layer* layer_ = nullptr;
};
