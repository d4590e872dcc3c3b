// The channels of the mixer. The pools give each sound one of them (content/names.txt); the theme
// has the last channel to itself.
//
// One voice is heard at a time. A sentence cuts off whoever speaks; names of keys and of buttons
// are left out while a sentence is spoken (`STPWScreen::Say` and `SayKeyName`, `SRolloverButton`).
#pragma once

// Who speaks to the student in sentences.
inline constexpr int kNarrationChannel = 0;
// The name of the key that is due; the right key cuts it off.
inline constexpr int kKeyNameChannel = 1;
// What a page plays beside these: the greeting at log-on, the monitor of the mission board, the
// steps of an activity.
inline constexpr int kPageChannel = 2;
