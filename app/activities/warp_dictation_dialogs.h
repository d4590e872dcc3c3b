// The boxes with which the typing tests begin.
#pragma once

#include "framework/controls/boxes/message_box_screens.h"

// Before Dare Zovez: the goals, and which of two texts is wanted.
class SWarpDictationScreenDlg : public OrbMessageBoxScreen {
 public:
  enum Answer : uint16_t { kFirstText = 10, kSecondText = 11 };  // else he doesn't want to

  explicit SWarpDictationScreenDlg(SScreenContainer* dialog);
};

// Before Radeduvez Orididu: how to take a dictation. It looks at the texts of the present session.
class SDictationRulesDlg : public OrbMessageBoxScreen {
 public:
  explicit SDictationRulesDlg(SScreenContainer* dialog);
};
