#include "framework/media/objects/sob_container.h"

#include <algorithm>

#include "framework/media/screens/screen_container.h"
#include "framework/media/screens/screen_port.h"
#include "framework/media/screens/sob_screen.h"
#include "framework/media/sound/sound.h"
#include "framework/platform/events/key_codes.h"
#include "framework/platform/events/key_view.h"

SSobContainer::SSobContainer(SSobScreen& screen, SScreenPort& port)
    : screen_(screen), port_(port) {}

SSobContainer::~SSobContainer() {
  SetActive(false, true);
  SoundContainerRelease(parkedSound_);
  for (SSob* object : objects_) {
    object->container_ = nullptr;
    object->index_ = -1;
    object->ContainerChanged();
  }
}

// --- Order

bool SSobContainer::Contains(const SSob* object) const {
  return object && object->container_ == this;
}

void SSobContainer::Add(SSob* object) {
  if (object->container_) object->container_->Remove(object);
  const auto above = std::find_if(objects_.rbegin(), objects_.rend(), [&](const SSob* other) {
                       return other->layer_ <= object->layer_;
                     }).base();
  const auto place = objects_.insert(above, object);
  Renumber(place - objects_.begin(), objects_.size());
  object->container_ = this;
  object->ContainerChanged();
  InvalidateRect(object->bounds_);

  if (object->visible_ && (object->flags_ & SSob::kFocusable) && !screen_.GetFocusObject()) {
    screen_.SetFocusObject(object);
  }
  if (auto* button = dynamic_cast<SSobButton*>(object); button && button->ShortcutKey()) {
    SetShortcutKey(button, button->ShortcutKey(), button->ShortcutModifiers());
    if (button->ShortcutKey() == kKeyEnter) {
      SetShortcutKey(button, kKeyReturn, button->ShortcutModifiers());
    }
  }
}

void SSobContainer::Remove(SSob* object) {
  if (!Contains(object)) return;
  const SRect seen = object->bounds_;  // a list that is open closes now, and is smaller then
  screen_.ForgetObject(object);
  object->container_ = nullptr;
  object->ContainerChanged();
  std::erase_if(shortcuts_, [&](const auto& entry) { return entry.second == object; });
  const int index = object->index_;
  objects_.erase(objects_.begin() + index);
  Renumber(index, objects_.size());
  object->index_ = -1;
  InvalidateRect(seen);
}

void SSobContainer::Renumber(size_t from, size_t to) {
  for (size_t i = from; i < to; ++i) objects_[i]->index_ = static_cast<int>(i);
}

// Moves an object to another place in the order; what lies between makes room.
void SSobContainer::Reorder(int from, int to) {
  const auto begin = objects_.begin();
  if (to < from) {
    std::rotate(begin + to, begin + from, begin + from + 1);
  } else {
    std::rotate(begin + from, begin + from + 1, begin + to + 1);
  }
  Renumber(std::min(from, to), std::max(from, to) + 1);
}

void SSobContainer::ChangeLayer(SSob* object, int layer) {
  if (!Contains(object)) return;
  const int from = object->index_;
  const int last = static_cast<int>(objects_.size()) - 1;
  int to = from;
  while (to > 0 && objects_[to - 1]->layer_ > layer) --to;
  if (to == from) {
    while (to < last && objects_[to + 1]->layer_ <= layer) ++to;
  }
  object->layer_ = layer;
  if (to == from) return;
  Reorder(from, to);
  InvalidateRect(object->bounds_);
}

void SSobContainer::PlaceBehind(SSob* object, SSob* reference) {
  if (!Contains(object) || !Contains(reference) || object == reference) return;
  const int from = object->index_;
  const int above = reference->index_;
  if (from == above - 1) return;
  Reorder(from, from < above ? above - 1 : above);
  object->layer_ = reference->layer_;
  object->BeginChange();
  object->EndChange();
}

SSob* SSobContainer::HitTest(const SPoint& point) const {
  for (auto it = objects_.rbegin(); it != objects_.rend(); ++it) {
    if ((*it)->visible_ && (*it)->Contains(point)) return *it;
  }
  return nullptr;
}

// --- What has to be redrawn

// The areas never overlap: text and shades are mixed with what lies under them, and would come out
// too strong where they are drawn twice.
void SSobContainer::AddDirtyRect(const SRect& area) {
  if (area.IsEmpty()) return;
  SubtractRectFromList(dirty_, area);
  dirty_.push_back(area);
}

void SSobContainer::FlushUnlessChanging() {
  if (changeCount_ <= 0) Flush();
}

void SSobContainer::InvalidateRect(const SRect& area) {
  if (area.IsEmpty()) return;
  AddDirtyRect(area);
  FlushUnlessChanging();
}

void SSobContainer::InvalidateMove(const SRect& was, const SRect& now) {
  SRectList areas;
  AppendUnion(areas, was, now);
  if (areas.empty()) return;
  for (const SRect& area : areas) AddDirtyRect(area);
  FlushUnlessChanging();
}

void SSobContainer::RedrawObject(SSob& object) {
  object.BeginPartRedraw();
  SRect part;
  for (int i = 0; object.GetPartRect(i, part); ++i) AddDirtyRect(part);
  object.EndPartRedraw();
  FlushUnlessChanging();
}

void SSobContainer::InvalidateAll() {
  dirty_.clear();
  AddDirtyRect(port_.GetRect());
  FlushUnlessChanging();
}

void SSobContainer::EndChange() {
  SoundService();
  if (changeCount_ == 0 || --changeCount_ > 0) return;
  Flush();
  SoundService();
}

void SSobContainer::Flush() {
  if (dirty_.empty() || screen_.IsClosing()) return;
  // Objects may change while they are drawn, as a list that measures its rows. What changed is
  // drawn in a second round; if that changes something again, it waits for the next time.
  ++changeCount_;
  for (int round = 0; round < 2 && !dirty_.empty(); ++round) {
    const SRectList areas = std::move(dirty_);
    dirty_.clear();
    for (const SRect& area : areas) {
      port_.AddDirtyRect(area);
      port_.DrawBackground(area);
    }
    for (size_t i = 0; i < objects_.size(); ++i) DrawObject(*objects_[i], areas);
  }
  --changeCount_;

  if (active_) return;
  const SScreenContainer* host = screen_.GetHost();
  if (host && !host->IsSwitching()) screen_.CopyToWindow();
}

void SSobContainer::DrawObject(SSob& object, const SRectList& areas) {
  if (!object.visible_) return;
  for (const SRect& area : areas) {
    if (!Overlaps(area, object.bounds_)) continue;
    SDrawState state(port_);
    port_.ClipTo(SRect(area).Intersect(object.bounds_));
    object.Draw(area, port_);
  }
}

// --- The clock

void SSobContainer::Animate() {
  if (!active_) return;
  // Sounds that were set aside begin again now: the time that they took to do so doesn't count.
  if (SoundUpdateClock()) lastClock_ = clock_.GetElapsed(true);
  const uint32_t now = clock_.GetElapsed(true);
  uint32_t step = now - lastClock_;
  if (step == 0) return;

  BeginChange();
  lastClock_ = now;
  // What a limit cuts off is dropped, so that frames with sounds begin exactly with them.
  ForEachTimed([&](SSob& object) { step = object.LimitTimeStep(step); });
  ForEachTimed([&](SSob& object) { object.Tick(step); });
  EndChange();
}

// Objects may come and go meanwhile.
template <typename Function>
void SSobContainer::ForEachTimed(Function function) {
  for (size_t i = 0; i < objects_.size(); ++i) {
    if (objects_[i]->flags_ & SSob::kTimed) function(*objects_[i]);
  }
}

void SSobContainer::PlaySound(SSound* sound, bool loop) {
  if (!sound) return;
  sound->Play(loop);
  SoundUpdateClock();
  lastClock_ = clock_.GetElapsed(true);
}

void SSobContainer::SetActive(bool active, bool parkSounds) {
  if (active == active_) return;
  active_ = active;
  if (active) {
    if (parkedSound_ && parkSounds) SoundContainerResume(parkedSound_);
    return;
  }
  if (parkedSound_ || screen_.IsClosing()) return;
  if (parkSounds) SoundContainerSuspend(parkedSound_);
  clock_.Pause();
}

// --- Keys

SSob* SSobContainer::NextFocusable(SSob* from, uint16_t flags, bool wrap, bool hidden) const {
  return FindFocusable(from, 1, flags, wrap, hidden);
}

SSob* SSobContainer::PrevFocusable(SSob* from, uint16_t flags, bool wrap, bool hidden) const {
  return FindFocusable(from, -1, flags, wrap, hidden);
}

SSob* SSobContainer::FindFocusable(SSob* from, int step, uint16_t flags, bool wrap,
                                   bool includeHidden) const {
  const int count = static_cast<int>(objects_.size());
  const int before = Contains(from) ? from->index_ : step > 0 ? -1 : count;
  for (int i = 1; i <= count; ++i) {
    int index = before + i * step;
    if (index < 0 || index >= count) {
      if (!wrap) return nullptr;
      index = (index + count) % count;
    }
    SSob* object = objects_[index];
    if (object == from) return nullptr;
    if ((object->flags_ & flags) == flags && (object->visible_ || includeHidden)) return object;
  }
  return nullptr;
}

void SSobContainer::SetShortcutKey(SSobButton* button, uint8_t keyCode, uint16_t modifiers) {
  if (button && keyCode) {
    shortcuts_[keyCode | modifiers] = button;
  } else {
    RemoveShortcutKey(keyCode, modifiers);
  }
}

void SSobContainer::RemoveShortcutKey(uint8_t keyCode, uint16_t modifiers) {
  shortcuts_.erase(keyCode | modifiers);
}

SSobButton* SSobContainer::FindShortcut(uint8_t keyCode, uint16_t modifiers) const {
  const auto found = shortcuts_.find((keyCode | modifiers) & ~kModCapsLock);
  if (found == shortcuts_.end()) return nullptr;
  SSobButton* button = found->second;
  return Contains(button) && button->IsVisible() && button->IsEnabled() ? button : nullptr;
}
