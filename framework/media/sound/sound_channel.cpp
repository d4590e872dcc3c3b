#include "framework/media/sound/sound_channel.h"

#include <algorithm>
#include <limits>

#include "framework/media/sound/sound.h"
#include "framework/media/sound/sound_engine.h"
#include "framework/media/sound/sound_manager.h"
#include "framework/media/sound/sound_mixing.h"
#include "framework/platform/events/msg.h"
#include "framework/platform/events/msg_queue.h"

void SSoundChannel::Notify(const Item& item) {
  if (item.receiver) {
    PostMsg(std::make_unique<SPtrMsg>(item.receiver, item.sound, item.parameter));
  }
}

bool SSoundChannel::Enqueue(const SSound& sound, bool loop) {
  if (SoundGetDeviceVolume() == 0) return false;
  Item item{.source = SSoundSource::Create(sound, format_),
            .loop = loop,
            .receiver = sound.receiver(),
            .sound = const_cast<SSound*>(&sound),
            .parameter = sound.parameter()};
  if (!item.source || !item.source->Open()) return false;
  item.length = item.source->GetLength();
  if (paused_) {
    item.source->Close();
  } else if (items_.empty() && !item.source->Prime()) {
    return false;
  }
  Append(std::move(item));
  return true;
}

bool SSoundChannel::EnqueuePause(uint32_t milliseconds, bool loop, SMsgReceiver* receiver,
                                 uint32_t parameter) {
  Item item{.length = sound::MillisecondsToBytes(milliseconds, format_),
            .loop = loop,
            .receiver = receiver,
            .parameter = parameter};
  if (SoundGetDeviceVolume() == 0) {
    Notify(item);
    return false;
  }
  Append(std::move(item));
  return true;
}

void SSoundChannel::SetLength(Item& item, uint32_t length) {
  item.length = length;
  if (length == 0) item.loop = false;  // it would go round for ever
}

void SSoundChannel::Append(Item item) {
  if (item.length) SetLength(item, *item.length);
  if (items_.empty()) start_ = (paused_ ? pausedAt_ : manager_.Now()) + SoundGetLatency();
  SoundTime start = start_;
  for (const Item& before : items_) {
    if (before.loop && before.length) {  // the new one waits for its removal
      start = std::numeric_limits<SoundTime>::max();
      break;
    }
    if (!before.length) break;
    start += *before.length;
  }
  items_.push_back(std::move(item));
  Invalidate(start);
}

void SSoundChannel::Invalidate(SoundTime start) const {
  if (manager_.IsActive() && !paused_) SoundMarkBuffersFrom(start);
}

void SSoundChannel::Stop(bool notify) {
  RemoveIf([](const Item&) { return true; }, notify);
}

template <typename Condition>
bool SSoundChannel::RemoveIf(Condition condition, bool notify) {
  // Posting a notification calls nobody, so the queue can't change meanwhile.
  const size_t removed = std::erase_if(items_, [&](const Item& item) {
    const bool remove = condition(item);
    if (remove && notify) Notify(item);
    return remove;
  });
  if (removed > 0) Invalidate(start_);
  return removed > 0;
}

bool SSoundChannel::RemoveSound(const SSound& sound, bool notify) {
  return RemoveIf([&](const Item& item) { return item.source && item.source->IsSameSound(sound); },
                  notify);
}

bool SSoundChannel::RemoveFrom(const SXResFile* resources, bool notify) {
  return RemoveIf([&](const Item& item) { return item.source && item.source->IsFrom(resources); },
                  notify);
}

bool SSoundChannel::KeepOnly(const SSound& sound, bool notify) {
  return RemoveIf(
      [&](const Item& item) { return !item.source || !item.source->IsSameSound(sound); }, notify);
}

void SSoundChannel::Pause() {
  if (paused_) return;
  pausedAt_ = manager_.Now();
  RetireItems(pausedAt_);
  Invalidate(pausedAt_);
  CloseSources();
  paused_ = true;
}

void SSoundChannel::Resume() {
  if (!paused_) return;
  paused_ = false;
  start_ += manager_.Now() - pausedAt_;
  ReopenSources();
  Invalidate(start_);
}

bool SSoundChannel::Holds(const SSound& sound) const {
  return std::any_of(items_.begin(), items_.end(), [&](const Item& item) {
    return item.source && item.source->IsSameSound(sound);
  });
}

bool SSoundChannel::IsAtHead(const SSound& sound) const {
  return !items_.empty() && items_.front().source && items_.front().source->IsSameSound(sound);
}

void SSoundChannel::CloseSources() {
  for (Item& item : items_) {
    if (item.source) item.source->Close();
  }
}

bool SSoundChannel::ReopenSources() {
  if (paused_) return true;
  return !RemoveIf([](const Item& item) { return item.source && !item.source->Open(); }, true);
}

void SSoundChannel::RetireItems(SoundTime until) {
  if (paused_) return;
  while (!items_.empty()) {
    const Item& head = items_.front();
    if (!head.length || start_ + *head.length > until) return;
    start_ += *head.length;
    if (head.loop) continue;
    Notify(head);
    items_.pop_front();
  }
}

bool SSoundChannel::Render(SoundTime start, uint32_t size, uint8_t* to) {
  const SoundTime end = start + size;
  if (paused_ || items_.empty() || start_ >= end) return false;
  SoundFillSilence(to, format_, size / sound::BytesPerFrame(format_));
  SoundTime itemStart = start_;
  for (auto item = items_.begin(); item != items_.end() && itemStart < end;) {
    const SoundTime from = std::max(start, itemStart);
    const SoundTime until = item->length ? std::min(end, itemStart + *item->length) : end;
    if (item->source && from < until) {
      const auto offset = static_cast<uint32_t>(from - itemStart);
      const auto count = static_cast<uint32_t>(until - from);
      const size_t got = item->source->Read(offset, to + (from - start), count);
      if (!item->length && got < count) SetLength(*item, static_cast<uint32_t>(offset + got));
    }
    if (!item->length) break;  // it fills the rest
    itemStart += *item->length;
    if (!item->loop) ++item;
  }
  return true;
}
