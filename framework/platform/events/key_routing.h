// Offers keys to the chain of key views of the key window, and remembers which view wants to know
// when a key goes up.
#pragma once

#include "host/desktop/event.h"

struct KeyEvent;

// Shortcuts of the application come first, then the views, then the menu bar.
void HandleKeyDown(const host::Event& event);
void HandleKeyUp(const host::Event& event);

bool DispatchKeyDown(host::Key code, const KeyEvent& event, char ch);
bool DispatchKeyRepeat(host::Key code, const KeyEvent& event, char ch, int count);
// Whether somebody is typing a text. Then no key that he hits by mistake may turn the letters that
// follow into commands.
bool IsTextTyped();
// The view that asked for it gets it, also when another window has the keys by now.
bool DispatchKeyUp(host::Key code);

// Tells the views of keys that were released while a menu had the keyboard; with `all` of the
// others, too, because another program has it now.
void ReleaseUnheldKeys(bool all = false);
