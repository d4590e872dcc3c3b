// The channels of the mixer. The pools give each sound one of them (content/names.txt); the theme
// has the last channel to itself.
#pragma once

// Who speaks to the student once he is logged on. Buttons keep quiet meanwhile.
inline constexpr int kNarrationChannel = 0;
// The name of the key that is due; the right key cuts it off. Buttons keep quiet here, too.
inline constexpr int kKeyNameChannel = 1;
// What a page plays beside these, and buttons don't wait for: the greeting at the log-on, the
// monitor of the mission board, the steps of an activity.
inline constexpr int kPageChannel = 2;
