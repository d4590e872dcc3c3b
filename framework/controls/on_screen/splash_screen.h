// A screen that needs no code of its own: it shows all animations of its pool at once, and goes on
// when the longest one ends, or earlier when somebody clicks or presses a key.
#pragma once

#include <memory>
#include <vector>

#include "framework/media/objects/rect_sobs.h"
#include "framework/media/objects/sprites.h"
#include "framework/media/screens/sob_screen.h"

class SAction;
class SPoolFile;

class SSplashScreen : public SSobScreen {
 public:
  // What ends it; all are on at first.
  struct Ends {
    bool onAnimation = true;
    bool onMouse = true;
    bool onSpace = true;
    bool onReturn = true;
    bool onAnyKey = true;
  };

  SSplashScreen(SScreenContainer* host, const SString& name);
  ~SSplashScreen() override;

  // Takes the program to the next screen.
  void SetAction(std::unique_ptr<SAction> action);
  void SetEnds(const Ends& ends) { ends_ = ends; }
  void SetOffset(const SPoint& offset) { offset_ = offset; }  // of all animations
  void SetBackground(SColor color);                           // below the animations; none at first
  void SetSound(SSound* sound, bool loop);                    // heard while the screen is active
  void AddObject(std::unique_ptr<SSob> object) { objects_.push_back(std::move(object)); }

  void Started() override;
  bool Activate(bool active) override;
  void MouseDown(const SPoint& point) override;
  int KeyDown(uint8_t code, const KeyEvent& event, char ch) override;
  bool ReceiveOrbMsg(const void* sender, int32_t code) override;

 private:
  void ShowAnimations(const SPoolFile& pool);
  bool Leave();

  std::unique_ptr<SAction> action_;
  std::unique_ptr<SRectSob> background_;
  SWeakRef<SSound> sound_;
  bool loopSound_ = false;
  Ends ends_;
  SPoint offset_;
  std::vector<std::unique_ptr<SSob>> sprites_;
  std::vector<std::unique_ptr<SSob>> objects_;  // the owner's, above them
};
