#include "framework/controls/on_screen/sob_ctrl.h"

#include "framework/controls/behaviour/ctrl_manager.h"
#include "framework/media/screens/screen_container.h"
#include "framework/media/screens/sob_screen.h"
#include "framework/platform/application.h"

namespace sob_ctrl {

void FollowContainer(IControl& control, SSob& object) {
  const SSobScreen* screen = object.GetScreen();
  if (screen && screen->GetHost()) {
    screen->GetHost()->GetCtrlManager().AddControlTo(&control, control.GetParent());
  } else if (!screen && control.GetWindow()) {
    control.GetWindow()->RemoveControl(&control);
  }
}

SRect MovedTo(const SRect& rect, const SPoint& topLeft) { return SRect(topLeft, rect.GetSize()); }

SPoint ToScreen(const SSob& object, const SPoint& point) {
  const SSobScreen* screen = object.GetScreen();
  const SPoint origin = screen ? screen->GetOrigin() : SPoint();
  return {point.x - origin.x, point.y - origin.y};
}

void ShowButtonCursor(const IControl& control) {
  if (TheApp()) TheApp()->ShowButtonCursor(control.IsPressed() || control.IsPointerInside());
}

}  // namespace sob_ctrl
