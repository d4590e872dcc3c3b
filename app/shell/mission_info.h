#pragma once

#include <vector>

#include "app/shell/product_font.h"
#include "app/shell/rollover_button.h"
#include "framework/media/objects/sprites.h"
#include "framework/platform/events/msg_receiver.h"

// The panel while it is seen: its animation, and on it who works on which mission, and an icon for
// everything that the mission asks for.
class SMissionSprite : public SASprite {
 public:
  // Starts the animation, with the state of the mission as it is now. The panel stands fully out in
  // `openFrame`.
  void Start(SAnimation* animation, int openFrame);
  void UpdateIcons();  // something has been done meanwhile
  void Draw(const SRect& area, SScreenPort& port) override;

 private:
  struct Icon {
    int16_t activity;
    SOrbDib* picture;
  };
  void FindIcons();
  bool Shows(int activity) const;
  int32_t GetGapBehind(int activity) const;
  void DrawIcons(SScreenPort& port, int32_t left, int32_t bottom, const SRect& area) const;

  int openFrame_ = 0;
  SProductFont font_{13};
  SString name_;
  SString title_;
  std::vector<Icon> icons_;  // from left to right
};

// The panel that slides out at the press of a button and back at the press of another.
class SSobMissionInfo : public SOrbMsgReceiver, public SMsgReceiver {
 public:
  // Puts the first button on the screen.
  void SetUp(SSobScreen& screen, int layer, bool enabled);

  void SetEnabled(bool on);  // both buttons
  void Focus();              // of the one that is there
  bool HasFocus() const;
  bool Contains(const SPoint& point);  // whether it is over a button
  void UpdateIcons();                  // of the panel, if it is out
  void Close();                        // slides the panel back, if it is out

  bool ReceiveCtrlNotify(uint16_t id, uint16_t code) override;
  bool ReceiveOrbMsg(const void* sender, int32_t code) override;

 private:
  // One for each direction: the button that is pressed, and the animation that follows.
  struct Half {
    SSobRODibButton button;
    SMissionSprite panel;
  };
  enum Direction { kOut = 0, kBack = 1 };

  void Slide(Direction direction);

  Half halves_[2];
  SSobContainer* container_ = nullptr;
  Direction shown_ = kOut;  // whose button is there, or was pressed last
  bool hadFocus_ = false;
};
