// Dragging something from one control to another, inside the program.
#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "framework/foundation/rect.h"

class IDragSource;
class IDragTarget;

struct SDragRecord {
  enum Flags : uint32_t {
    kHasData = 0x01,  // which fields are given; a drop takes the others from the drag
    kHasData2 = 0x02,
    kHasData3 = 0x04,
    kHasPoint = 0x08,
    kBusyCursor = 0x10,      // while the target handles the drop
    kRightButton = 0x20,     // held: effect 1
    kCtrlOrShift = 0x40,     // held: effect 2
    kCtrlShiftOrAlt = 0x80,  // held: effect 3
  };

  uint32_t flags = 0;
  int effect = 0;  // 0 to 3, worked out by the session
  IDragSource* source = nullptr;
  uint16_t data = 0;  // what is dragged; 0 is nothing
  uintptr_t data2 = 0;
  uintptr_t data3 = 0;
  SPoint point;  // on the screen
};

class IDragSource {
 public:
  virtual ~IDragSource();  // ends its drag
  virtual bool CanStartDrag(const SDragRecord& record) = 0;
  virtual bool CanDrop(IDragTarget* target, const SDragRecord& record) = 0;
  // `target` is null when nothing was dropped.
  virtual void DragEnded(bool dropped, IDragTarget* target, const SDragRecord& record) = 0;
};

class IDragTarget {
 public:
  virtual ~IDragTarget();  // is no longer the target
  virtual void DragEnter(const SDragRecord& record) = 0;
  virtual bool DragOver(const SDragRecord& record) = 0;  // whether it would take the drop
  virtual void DragLeave() = 0;
  virtual bool Drop(const SDragRecord& record) = 0;
};

class IDragTargetFinder {
 public:
  virtual ~IDragTargetFinder() = default;
  virtual IDragTarget* FindTarget(const SDragRecord& record) = 0;  // null: none there
};

class SDragSession {
 public:
  SDragSession();  // finds the controls of the windows

  void AddTargetFinder(std::unique_ptr<IDragTargetFinder> finder);

  // Ends a drag that is under way. False when the source doesn't allow the new one.
  bool StartDrag(SDragRecord& record);
  // The pointer is there now; answers whether a target lies under it.
  bool Track(IDragSource* source, SPoint screenPoint);
  // The button was released. Answers whether the target took the data.
  bool Drop(SDragRecord& record);

  // The modifier keys changed; `ended`: a button was released.
  void ModifiersChanged(bool ended);

  void Forget(const IDragSource* source);
  void Forget(const IDragTarget* target);

 private:
  void EndWithoutDrop();
  void Clear();

  bool active_ = false;
  bool accepts_ = false;
  bool inDrop_ = false;
  IDragTarget* target_ = nullptr;
  SDragRecord record_;
  std::vector<std::unique_ptr<IDragTargetFinder>> finders_;
};

SDragSession& GetDragSession();
