// The few option values that the framework follows. Higher floors set them whenever the teacher's
// options are loaded or changed.
#pragma once

// Buttons, toggles, popup menus and scroll bars take the keyboard focus too.
inline bool gTabBetweenAll = true;

// Labels show their underlined letters, and shortcut hints appear while Alt is held.
inline bool gShowKeyboardShortcuts = true;

// Screen changes fade through black.
inline bool gScreenFade = false;

// The teacher's choice of sounds. Only the value 2 lets the sounds of the screens play.
inline int gSoundMode = 0;
