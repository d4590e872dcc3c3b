// Turns what happened on the desktop into calls of windows and of the application.
#pragma once

#include <cstdint>

class SWindow;
namespace host {
struct Event;
}

void FrameworkWindowProc(const host::Event& event);

// Makes the window under the pointer look at it anew, as if it had moved.
void RefreshMouse();

// Ends a press that is under way, without effect: of whatever window, or of that one.
void CancelPress();
void CancelPressOf(const SWindow* window);

// The modifier bits as they are now (key_view.h).
uint16_t GetModifiers();
