#pragma once

#include <cstdint>
#include <map>
#include <vector>

#include "framework/foundation/rect.h"
#include "framework/foundation/string.h"

class SOrbDib;
class SSound;

// One frame of an animation. Pictures and sounds belong to the media pool; either may be missing.
struct SAnimationFrame {
  SOrbDib* picture = nullptr;
  int duration = 0;  // milliseconds
  int x = 0;         // where the picture lies, seen from the origin of the sprite
  int y = 0;
  int next = -1;  // the frame that follows; -1 is the next one of the table
  SSound* sound = nullptr;
  bool continuousSound = false;  // repeats, and goes on through following frames that have it too
  bool unloadAfter = false;      // the picture's memory is freed when the frame is over
  uint8_t drawLevel = 255;       // 255 plain, 0 invisible, anything between is blended
};

// A table of frames with named sections. It belongs to its media pool; any number of sprites may
// play it at the same time.
class SAnimation {
 public:
  enum LoopMode {
    kHold = 0,        // stays on the last frame and reports the end once
    kLoopNotify = 1,  // starts over and reports every round
    kPlayOnce = 2,    // reports the end and then shows nothing
    kLoop = 3,        // starts over without a word; so does every higher value
  };

  void AddFrame(const SAnimationFrame& frame);
  // Has every picture unloaded after the last frame that shows it. Call it when all frames are in.
  void MarkLastUses();

  int FrameCount() const { return static_cast<int>(frames_.size()); }
  const SAnimationFrame& Frame(int index) const { return frames_[index]; }
  void SetNextFrame(int index, int next);
  uint32_t TotalTime() const { return totalTime_; }

  int GetLoopMode() const { return loopMode_; }
  void SetLoopMode(int mode) { loopMode_ = mode; }

  // A section runs from its begin label up to, not including, its end label. A label may stand
  // behind the last frame.
  void SetBeginLabel(const SString& label, int frame);
  void SetEndLabel(const SString& label, int frame);
  int FindBeginLabel(const SString& label) const;  // -1: there is none
  int FindEndLabel(const SString& label) const;    // the number of frames: there is none
  const std::map<SString, int>& BeginLabels() const { return beginLabels_; }

  // Where the frame's picture lies for a sprite at `origin`; loads the picture for its size. Zeros
  // for a frame that doesn't exist.
  SRect GetFrameRect(int index, const SPoint& origin = {}) const;
  SPoint GetFrameOffset(int index) const;

  // Frees the memory of all pictures. They load again when they are drawn.
  void UnloadFrames();

  // The frame that follows; the number of frames when the table ends there.
  int Successor(int index) const;

 private:
  std::vector<SAnimationFrame> frames_;
  std::map<SString, int> beginLabels_;
  std::map<SString, int> endLabels_;
  uint32_t totalTime_ = 0;
  int loopMode_ = kLoopNotify;
};
