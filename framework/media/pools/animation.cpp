#include "framework/media/pools/animation.h"

#include <algorithm>
#include <set>

#include "framework/media/pools/orb_dib.h"

void SAnimation::AddFrame(const SAnimationFrame& frame) {
  frames_.push_back(frame);
  totalTime_ += frame.duration;
}

void SAnimation::MarkLastUses() {
  std::set<SOrbDib*> seen;
  for (auto frame = frames_.rbegin(); frame != frames_.rend(); ++frame) {
    if (frame->picture && seen.insert(frame->picture).second) frame->unloadAfter = true;
  }
}

void SAnimation::SetNextFrame(int index, int next) {
  if (index >= 0 && index < FrameCount()) frames_[index].next = next;
}

int SAnimation::Successor(int index) const {
  const int next = frames_[index].next;
  return next < 0 ? index + 1 : std::min(next, FrameCount());
}

void SAnimation::SetBeginLabel(const SString& label, int frame) { beginLabels_[label] = frame; }
void SAnimation::SetEndLabel(const SString& label, int frame) { endLabels_[label] = frame; }

int SAnimation::FindBeginLabel(const SString& label) const {
  const auto found = beginLabels_.find(label);
  return found == beginLabels_.end() ? -1 : found->second;
}

int SAnimation::FindEndLabel(const SString& label) const {
  const auto found = endLabels_.find(label);
  return found == endLabels_.end() ? FrameCount() : found->second;
}

SRect SAnimation::GetFrameRect(int index, const SPoint& origin) const {
  if (index < 0 || index >= FrameCount()) return {};
  const SAnimationFrame& frame = frames_[index];
  const SSize size = frame.picture ? frame.picture->GetRect().GetSize() : SSize();
  return {{origin.x + frame.x, origin.y + frame.y}, size};
}

SPoint SAnimation::GetFrameOffset(int index) const {
  if (index < 0 || index >= FrameCount()) return {};
  return {frames_[index].x, frames_[index].y};
}

void SAnimation::UnloadFrames() {
  for (const SAnimationFrame& frame : frames_) {
    if (frame.picture) frame.picture->Unload();
  }
}
