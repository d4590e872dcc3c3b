// The program's message boxes, as calls. (For the time before the first screen see
// platform/dialogs/message_box.h.)
#pragma once

#include <cstdint>

#include "framework/controls/boxes/msg_btn_list.h"
#include "framework/media/sound/sound_list.h"

// The picture beside the text.
enum MsgIcon : int16_t {
  kNoIcon = 0,
  kInformationIcon = 1,
  kExclamationIcon = 2,
  kQuestionIcon = 3,
  kStopIcon = 4,
  kAlertIcon = 5,
};

// Shows a box and answers the value of the button that closed it. The sounds play when it appears.
uint16_t MessageBoxText(const SString& text, const SMsgBtnList& buttons, int16_t icon = kNoIcon,
                        SSoundListObj& sounds = SSoundListObj::GetGlobal());
uint16_t MessageBoxOK(const SString& text);

// Shows a box with a named text. Without a text no box appears, and the answer is the one of a box
// that was closed.
uint16_t MessageBoxByID(STextId textId, const SMsgBtnList& buttons, int16_t icon = kNoIcon,
                        SSoundListObj& sounds = SSoundListObj::GetGlobal());
uint16_t MessageBoxOKByID(STextId textId);

enum class Announced : uint16_t {
  kShown = 0,
  kPlayed = 1,
  kShownAndPlayed = 2,
  kNothing = 0xFFFF,
};

// Speaks a message when it has sounds that can be heard, else shows it. `forceBox`: does both.
// `stdLook`: with a standard button.
Announced AnnounceMessage(const SString& text, SSoundListObj& sounds = SSoundListObj::GetGlobal(),
                          bool forceBox = false, bool stdLook = false);
Announced AnnounceMessageByID(STextId textId, SSoundListObj& sounds = SSoundListObj::GetGlobal(),
                              bool forceBox = false, bool stdLook = false);
