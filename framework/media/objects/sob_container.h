#pragma once

#include <cstdint>
#include <map>
#include <vector>

#include "framework/foundation/date_time.h"
#include "framework/media/objects/sob.h"
#include "framework/media/screens/rect_list.h"
#include "framework/media/sound/sound_interface.h"

// All objects of one screen, from back to front.
//
// It gathers the areas that changed, redraws them into the screen's port, and drives every timed
// object by one clock. Changes within a bracket cost one redraw at its end. While the container is
// active the screen copies the port to the window once in every idle step; otherwise each redraw
// reaches the window at once.
//
// It owns none of its objects.
class SSobContainer {
 public:
  SSobContainer(SSobScreen& screen, SScreenPort& port);
  ~SSobContainer();
  SSobContainer(const SSobContainer&) = delete;
  SSobContainer& operator=(const SSobContainer&) = delete;

  SSobScreen& GetScreen() const { return screen_; }
  SScreenPort& GetPort() const { return port_; }

  void Add(SSob* object);
  void Remove(SSob* object);
  bool Contains(const SSob* object) const;
  const std::vector<SSob*>& Objects() const { return objects_; }

  void ChangeLayer(SSob* object, int layer);
  // Puts the object directly below `reference`, into its layer.
  void PlaceBehind(SSob* object, SSob* reference);

  // The top-most visible object at a point, or null.
  SSob* HitTest(const SPoint& point) const;

  void BeginChange() { ++changeCount_; }
  void EndChange();

  void InvalidateRect(const SRect& area);
  void InvalidateMove(const SRect& was, const SRect& now);
  void RedrawObject(SSob& object);  // only the parts that it names
  void InvalidateAll();
  // Redraws what is due. Nothing is drawn while the screen is closing.
  void Flush();

  // One step of the clock.
  void Animate();

  void PlaySound(SSound* sound, bool loop);

  // An inactive container stands still. With `parkSounds` its sounds are set aside meanwhile and go
  // on where they stopped.
  void SetActive(bool active, bool parkSounds);
  bool IsActive() const { return active_; }

  // The next object upwards (downwards) that has all of `flags`, or null. With `wrap` the search
  // goes on at the other end.
  SSob* NextFocusable(SSob* from, uint16_t flags, bool wrap, bool includeHidden) const;
  SSob* PrevFocusable(SSob* from, uint16_t flags, bool wrap, bool includeHidden) const;

  void SetShortcutKey(SSobButton* button, uint8_t keyCode, uint16_t modifiers);
  void RemoveShortcutKey(uint8_t keyCode, uint16_t modifiers);
  // The visible and enabled button that has this shortcut, or null. Caps Lock makes no difference.
  SSobButton* FindShortcut(uint8_t keyCode, uint16_t modifiers) const;

 private:
  void Renumber(size_t from, size_t to);
  void Reorder(int from, int to);
  void AddDirtyRect(const SRect& area);
  void FlushUnlessChanging();
  void DrawObject(SSob& object, const SRectList& areas);
  template <typename Function>
  void ForEachTimed(Function function);
  SSob* FindFocusable(SSob* from, int step, uint16_t flags, bool wrap, bool includeHidden) const;

  SSobScreen& screen_;
  SScreenPort& port_;
  std::vector<SSob*> objects_;
  std::map<uint16_t, SSobButton*> shortcuts_;
  SRectList dirty_;
  SStopwatch clock_;
  SoundSlot parkedSound_;
  uint32_t lastClock_ = 0;
  int changeCount_ = 0;
  bool active_ = false;
};
