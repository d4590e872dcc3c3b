#include "framework/platform/windows/window_registry.h"

#include <algorithm>
#include <array>
#include <functional>
#include <vector>

#include "framework/platform/application.h"
#include "framework/platform/events/msg.h"
#include "framework/platform/events/msg_queue.h"
#include "framework/platform/menus/window_list_menu.h"

namespace {

using Windows = std::vector<SWindow*>;

// A window leaves the lists as it is deleted.
struct Registry {
  Windows all;                    // in the order of their construction
  std::array<Windows, 3> groups;  // dialogs, floating windows, documents; front-most first
  SWeakRef<SWindow> key;
  std::vector<SWindowListMenu*> menus;
  SPoint cascade{15, 30};
  bool maximized = false;
};

Registry& TheRegistry() {
  static auto& registry = *new Registry;
  return registry;
}

constexpr int kDialogs = 0;
constexpr int kFloating = 1;
constexpr int kDocuments = 2;

int GroupOf(const SWindow* window) { return kDocuments - static_cast<int>(window->GetKind()); }

// The group that holds an open window; -1 when none does.
int FindGroup(const SWindow* window) {
  const auto& groups = TheRegistry().groups;
  for (int i = kDialogs; i <= kDocuments; ++i) {
    if (std::find(groups[i].begin(), groups[i].end(), window) != groups[i].end()) return i;
  }
  return -1;
}

SWindow* FirstVisible(int group) {
  for (SWindow* window : TheRegistry().groups[group]) {
    if (window->IsVisible()) return window;
  }
  return nullptr;
}

bool IsMain(const SWindow* window) { return window == TheApp(); }

// For walks on which windows may come and go.
std::vector<SWeakRef<SWindow>> GetAllWindows() {
  return {TheRegistry().all.begin(), TheRegistry().all.end()};
}

bool ShouldBeActive(const SWindow& window) {
  if (!TheApp() || !TheApp()->IsAppActive() || !window.IsVisible()) return false;
  if (const SWindow* dialog = FirstVisible(kDialogs)) return &window == dialog;
  return IsMain(&window) || FindGroup(&window) == kFloating || &window == FirstVisible(kDocuments);
}

// The next window that is active without being allowed to, or the other way round. Windows that
// have to give way come first, and the main window is the first to begin and the last to end. Null
// when all know what they are.
SWindow* FindMistakenWindow() {
  const Windows& all = TheRegistry().all;
  for (auto window = all.rbegin(); window != all.rend(); ++window) {
    if ((*window)->IsActive() && !ShouldBeActive(**window)) return *window;
  }
  for (SWindow* window : all) {
    if (!window->IsActive() && ShouldBeActive(*window)) return window;
  }
  return nullptr;
}

void WritePreference(const char* value) {
  if (TheApp()) TheApp()->GetPrefs().SetValue("window", "maximized", value);
}

}  // namespace

void AddToRegistry(SWindow* window) {
  if (window) TheRegistry().all.push_back(window);
}

void RemoveFromRegistry(SWindow* window) { std::erase(TheRegistry().all, window); }

void CloseAllWindows() {
  const auto all = GetAllWindows();
  for (auto window = all.rbegin(); window != all.rend(); ++window) {
    if (*window && !IsMain(*window)) (*window)->Hide(false);
  }
}

void PaintWindows() {
  for (const SWeakRef<SWindow>& window : GetAllWindows()) {
    if (window) window->PaintInvalid();
  }
  if (TheApp()) TheApp()->GetMenuBar()->Paint();
}

void AddToWindowOrder(SWindow* window) {
  Windows& group = TheRegistry().groups[GroupOf(window)];
  group.insert(group.begin(), window);
  NotifyWindowTitle(window);
}

void RemoveFromWindowOrder(SWindow* window) {
  const int group = FindGroup(window);
  if (group >= 0) std::erase(TheRegistry().groups[group], window);
  for (SWindowListMenu* menu : TheRegistry().menus) menu->WindowRemoved(window);
  if (TheRegistry().key == window) SetKeyWindow(GetFrontWindow());
}

void BringToFront(SWindow* window) {
  if (!window || IsMain(window)) return;
  Windows& group = TheRegistry().groups[GroupOf(window)];
  auto place = std::find(group.begin(), group.end(), window);
  if (place == group.end() || place == group.begin()) return;
  std::rotate(group.begin(), place, place + 1);
  if (IsMaximizedMode() && window->GetShowState() != SWindow::kMinimized && window->CanMaximize()) {
    window->Maximize();
  }
  window->Restack();
}

void SendToBack(SWindow* window) {
  Windows& group = TheRegistry().groups[GroupOf(window)];
  auto place = std::find(group.begin(), group.end(), window);
  if (place == group.end()) return;
  std::rotate(place, place + 1, group.end());
  for (auto behind = group.rbegin(); behind != group.rend(); ++behind) (*behind)->Restack();
  UpdateActiveWindows();
}

SWindow* GetFrontWindow() {
  SWindow* dialog = FirstVisible(kDialogs);
  return dialog ? dialog : FirstVisible(kDocuments);
}

SWindow* GetFrontWindowAny() {
  for (int group : {kDialogs, kFloating, kDocuments}) {
    if (SWindow* window = FirstVisible(group)) return window;
  }
  return nullptr;
}

SWindow* GetFrontDocumentWindow() { return FirstVisible(kDocuments); }
SWindow* GetFrontFloatingWindow() { return FirstVisible(kFloating); }

SWindow* GetVisibleWindowInFront(const SWindow* window) {
  for (int group = GroupOf(window) - 1; group >= kDialogs; --group) {
    const Windows& windows = TheRegistry().groups[group];
    const auto last =
        std::find_if(windows.rbegin(), windows.rend(), std::mem_fn(&SWindow::IsVisible));
    if (last != windows.rend()) return *last;
  }
  return nullptr;
}

SWindow* GetBackWindow() {
  for (int group : {kDocuments, kFloating, kDialogs}) {
    const Windows& windows = TheRegistry().groups[group];
    if (!windows.empty()) return windows.back();
  }
  return nullptr;
}

SWindow* GetNextWindow(const SWindow* window, bool noWrap) {
  int group = FindGroup(window);
  if (group < 0) return nullptr;
  const auto& groups = TheRegistry().groups;
  auto next = std::find(groups[group].begin(), groups[group].end(), window) + 1;
  if (next != groups[group].end()) return *next;
  while (!noWrap && ++group <= kDocuments) {
    if (!groups[group].empty()) return groups[group].front();
  }
  return nullptr;
}

SWindow* GetPrevWindow(const SWindow* window, bool noWrap) {
  int group = FindGroup(window);
  if (group < 0) return nullptr;
  const auto& groups = TheRegistry().groups;
  auto place = std::find(groups[group].begin(), groups[group].end(), window);
  if (place != groups[group].begin()) return *(place - 1);
  while (!noWrap && --group >= kDialogs) {
    if (!groups[group].empty()) return groups[group].back();
  }
  return nullptr;
}

void WindowActivated(SWindow* window) {
  if (window->GetKind() != WindowKind::kFloating) BringToFront(window);
  for (SWindowListMenu* menu : TheRegistry().menus) menu->WindowActivated(window);
  SApplication* app = TheApp();
  if (!app || !app->IsFullScreen() || app->GetMenuMode() != SApplication::kHiddenMenu) return;
  if (app->IsMenuBarHidden()) {
    app->GetMenuBar()->Hide();
  } else {
    app->GetMenuBar()->Show();
  }
}

void WindowDeactivated(SWindow* window) {
  PostMsg(std::make_unique<SAppMsg>(kAppUpdateMenu));
  Windows& documents = TheRegistry().groups[kDocuments];
  auto place = std::find(documents.begin(), documents.end(), window);
  if (window->GetShowState() == SWindow::kMinimized && place != documents.end()) {
    // Minimised documents stand behind all others.
    documents.erase(place);
    auto behind = std::find_if(documents.rbegin(), documents.rend(), [](const SWindow* other) {
      return other->GetShowState() != SWindow::kMinimized;
    });
    documents.insert(behind == documents.rend() ? documents.end() : behind.base(), window);
  }
}

// Looks anew after each step: a window that is told may open a box before it returns.
void UpdateActiveWindows() {
  while (SWindow* window = FindMistakenWindow()) window->Activate(!window->IsActive());
}

SWindow* GetKeyWindow() { return TheRegistry().key; }

void SetKeyWindow(SWindow* window) {
  SWindow* old = GetKeyWindow();
  if (window == old || (window && IsMain(window))) return;
  TheRegistry().key = window;
  if (old) old->SetKeyActive(false);
  if (window) window->SetKeyActive(true);
}

void AddWindowListMenu(SWindowListMenu* menu) {
  RemoveWindowListMenu(menu);
  TheRegistry().menus.push_back(menu);
}

void RemoveWindowListMenu(SWindowListMenu* menu) { std::erase(TheRegistry().menus, menu); }

void NotifyWindowTitle(SWindow* window) {
  if (IsMain(window)) return;
  for (SWindowListMenu* menu : TheRegistry().menus) menu->WindowTitleChanged(window);
}

bool IsWindowListCommand(uint16_t command) {
  return std::ranges::any_of(TheRegistry().menus,
                             [command](auto* menu) { return menu->OwnsCommand(command); });
}

bool DoWindowListCommand(uint16_t command) {
  for (SWindowListMenu* menu : TheRegistry().menus) {
    if (menu->DoCommand(command)) return true;
  }
  return false;
}

void ResetCascade() { TheRegistry().cascade = {15, 30}; }

SPoint NextCascadePoint() {
  SPoint& next = TheRegistry().cascade;
  const SPoint point = next;
  next = {point.x + 20, point.y + 20};
  return point;
}

bool IsMaximizedMode() { return TheRegistry().maximized; }

void SetMaximizedMode() {
  if (!std::exchange(TheRegistry().maximized, true)) WritePreference("1");
}

void ClearMaximizedMode() {
  if (std::exchange(TheRegistry().maximized, false)) WritePreference("0");
}
