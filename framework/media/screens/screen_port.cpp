#include "framework/media/screens/screen_port.h"

#include <algorithm>

#include "framework/media/pools/dat_file_manager.h"
#include "framework/platform/drawing/palette.h"

namespace {

// Areas whose edges meet count too: one larger copy is cheaper than two.
bool Touches(const SRect& a, const SRect& b) {
  return a.left <= b.right && a.right >= b.left && a.top <= b.bottom && a.bottom >= b.top;
}

}  // namespace

SScreenPort::SScreenPort(const SString& poolName, const SString& pictureName, const SSize* size,
                         bool withBackground, MergeMode mergeMode)
    : mergeMode_(mergeMode) {
  SPoolFile* pool = withBackground ? SDatFileManager::FindPool(poolName) : nullptr;
  if (pool && pictureName.IsEmpty()) {
    background_ = pool->GetBackgroundDib();
  } else if (pool) {
    ownBackground_ = std::make_unique<SOrbDib>(pool);
    ownBackground_->SetSource(pictureName, 0, -1, pool->GetResources(0));
    background_ = ownBackground_.get();
  }
  if (withBackground && !background_) return;

  SSize extent{1, 1};
  if (size) {
    extent = *size;
  } else if (background_) {
    extent = background_->Load(true) ? background_->GetRect().GetSize() : pool->Header().size;
  }
  SetSize(extent.cx, extent.cy);
  DrawBackground(GetRect());
  AddDirtyRect(GetRect());
}

SScreenPort::~SScreenPort() = default;

void SScreenPort::SetMergeMode(uint16_t mode) {
  if (mode <= kMergeAll) mergeMode_ = static_cast<MergeMode>(mode);
}

void SScreenPort::AddDirtyRect(const SRect& area) {
  SRect added = SRect(area).Intersect(GetRect());
  if (added.IsEmpty()) return;
  if (mergeMode_ == kMergeLast) {
    if (!windowDirty_.empty() && Touches(windowDirty_.back(), added)) {
      windowDirty_.back().Union(added);
    } else {
      windowDirty_.push_back(added);
    }
    return;
  }
  // Each rectangle taken in makes the new one larger, so that it may touch others.
  size_t before;
  do {
    before = windowDirty_.size();
    std::erase_if(windowDirty_, [&](const SRect& other) {
      if (!Touches(other, added)) return false;
      added.Union(other);
      return true;
    });
  } while (windowDirty_.size() < before);
  windowDirty_.push_back(added);
}

void SScreenPort::CopyDirtyToWindow(SDrawObj& dest, const SPoint& origin) {
  if (windowDirty_.empty()) return;
  SDrawState state(dest);
  for (const SRect& area : windowDirty_) CopyToWindow(dest, origin, area);
  windowDirty_.clear();
}

void SScreenPort::CopyRectToWindow(SDrawObj& dest, const SPoint& origin, const SRect& area) {
  SDrawState state(dest);
  CopyToWindow(dest, origin, area);
  SubtractRectFromList(windowDirty_, area);
}

void SScreenPort::CopyToWindow(SDrawObj& dest, const SPoint& origin, const SRect& area) {
  CopyTo(dest, origin.x + area.left, origin.y + area.top, area.GetWidth(), area.GetHeight(),
         area.left, area.top);
}

void SScreenPort::DrawBackground(const SRect& area) {
  if (!background_) return;
  const SRect visible = SRect(area).Intersect(GetRect());
  if (visible.IsEmpty()) return;
  SDrawState state(*this);
  // Without any ground, whatever moves would leave a trail.
  if (!background_->Load(true)) return FillRect(visible, kBlack);
  background_->DrawClipped(*this, {0, 0}, visible);
}
