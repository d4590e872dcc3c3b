// Pointer shapes, as objects that are put on a level of the cursor manager.
#pragma once

#include <memory>

class SString;
namespace host {
struct SmallPicture;
}

class SCursor {
 public:
  SCursor() = default;
  virtual ~SCursor();  // takes it off every level
  SCursor(const SCursor&) = delete;
  SCursor& operator=(const SCursor&) = delete;

  // Makes it the pointer's shape; false when it can't, and another one is chosen.
  virtual bool Apply() = 0;
  // Called when the cursor is no longer the shape that is shown.
  virtual void Deselect() {}

  // Puts it on a level (0 to 3, see cursor_manager.h), or takes it off when it is there.
  void Activate(int level);
  void Deactivate(int level);
};

// The shapes that every desktop has.
class SSystemCursor : public SCursor {
 public:
  enum Shape { kArrow = -1, kIBeam = -2, kWait = -3, kCross = -4, kSizeNS = -5, kSizeWE = -6 };

  explicit SSystemCursor(Shape shape) : shape_(shape) {}
  bool Apply() override;

 private:
  const Shape shape_;
};

extern SSystemCursor gArrowCursor, gIBeamCursor, gWaitCursor, gCrossCursor, gSizeNSCursor,
    gSizeWECursor;

// The pointer over something that can be sized, on level 2: parts 2 and 4 sideways, 3 and 5 up and
// down; any other part takes both shapes off.
void ShowSizingCursor(int part);

// A shape that comes with the program, as a resource of type "_CUR": width, height and the point
// that points (x, y) as 16-bit numbers, then a 32-bit 0xAARRGGBB for each pixel, row by row from
// the top. The program's icon, "PROGRAM", is kept in the same form.
class SResourceCursor : public SCursor {
 public:
  SResourceCursor();
  ~SResourceCursor() override;

  // Loads it, once; later calls keep what is there. False when there is no such resource.
  bool LoadByName(const SString& name);
  const host::SmallPicture* GetPicture() const { return image_.get(); }  // null until then
  void Release();
  bool Apply() override;

 private:
  std::shared_ptr<const host::SmallPicture> image_;
};
