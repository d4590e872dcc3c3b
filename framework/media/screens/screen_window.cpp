#include "framework/media/screens/screen_window.h"

#include <algorithm>

#include "framework/media/sound/sound_interface.h"
#include "framework/platform/application.h"
#include "framework/platform/drawing/draw_obj.h"
#include "framework/platform/drawing/palette.h"
#include "framework/platform/events/msg.h"
#include "framework/platform/events/msg_queue.h"
#include "framework/platform/menus/commands.h"

void SScreenWindow::Open() {
  SScreenContainer::Open(TheApp()->GetName(), kFrameFill, -1, -1, kCentred);
}

bool SScreenWindow::DoCommand(uint16_t command) {
  if (SScreenContainer::DoCommand(command)) return true;
  if (command != kCmdClose) return false;
  PostMsg(std::make_unique<SCommandMsg>(kCmdExit));
  return true;
}

// A screen made before the event loop runs stays, but isn't shown.
bool SScreenWindow::LoadScreen() {
  SoundService();
  StartScreen(CreateScreenByName());
  if (!GetScreen() || !TheApp()->IsRunning()) return false;
  CenterScreen();
  if (!TheApp()->IsFullScreen()) MakeRoom();
  return true;
}

// Lets this window and the main one around it grow until the screen fits.
void SScreenWindow::MakeRoom() {
  const auto larger = [](SSize a, SSize b) {
    return SSize{std::max(a.cx, b.cx), std::max(a.cy, b.cy)};
  };
  const SSize needed = larger(GetClientSize(), screenSize_);
  if (needed == GetClientSize()) return;
  SetClientSize(needed);
  TheApp()->SetClientSize(larger(TheApp()->GetClientSize(), needed));
}

// The left edge lies on a multiple of four pixels.
void SScreenWindow::CenterScreen() {
  if (!GetScreen()) {
    screenSize_ = {};
    screenOrigin_ = {};
    return;
  }
  const SSize client = GetClientSize();
  screenOrigin_ = {std::max((client.cx - screenSize_.cx) / 2 / 4 * 4, 0),
                   std::max((client.cy - screenSize_.cy) / 2, 0)};
  GetScreen()->SetOrigin(screenOrigin_);
}

void SScreenWindow::Resized() {
  CenterScreen();
  DrawAll();
}

void SScreenWindow::Draw(SDrawObj& port, const SRect& rect) {
  const SSize client = GetClientSize();
  const SRect screen(screenOrigin_, screenSize_);
  for (const SRect& margin :
       {SRect(0, 0, screen.left, client.cy), SRect(screen.left, 0, client.cx, screen.top),
        SRect(screen.right, screen.top, client.cx, client.cy),
        SRect(screen.left, screen.bottom, screen.right, client.cy)}) {
    if (!margin.IsEmpty()) port.FillRect(margin, kBlack);
  }
  SScreenContainer::Draw(port, rect);
}
