#pragma once

#include <cstdint>

#include "framework/controls/boxes/msg_btn_list.h"

// Lets choose among names or the like: a message box with big buttons, one below the other, which
// are all as wide as the widest. A text that is too long for one is cut in the middle.
//
// Answers the value of the button that closed the box. Make the harmless one the default button,
// and give it `kMsgCancel`: then Return and Escape mean it. `QuoteLabel` keeps the '&' of a name.
uint16_t ShowChoiceBox(const SString& question, const SMsgBtnList& answers);

// A message box for a question that costs work if it is answered unread: what comes before there
// was time to read it was meant for the page, but for Escape.
uint16_t ShowQuestion(const SString& question, const SMsgBtnList& answers);

// A message box for whoever fills in a form without looking up. As in a choice box, Tab does
// nothing, the arrows walk along the buttons, and neither Return nor a click counts before there
// was time to read.
uint16_t ShowFormQuestion(const SString& question, const SMsgBtnList& answers);
