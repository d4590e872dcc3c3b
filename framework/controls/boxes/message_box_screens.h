// The screens of message boxes, in three layers: a framed ground, a row of buttons on it, and text
// with an icon above them. Dialogs of the program derive from the layer that they need.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

#include "framework/controls/boxes/message_boxes.h"
#include "framework/controls/on_screen/sob_buttons.h"
#include "framework/controls/standard/draw_frame.h"
#include "framework/media/objects/image_sob.h"
#include "framework/media/objects/sprites.h"
#include "framework/media/objects/text_sob.h"
#include "framework/media/screens/screen_dialog.h"
#include "framework/media/screens/sob_screen.h"

class SSobStdButton;

// How all boxes look. The program sets it before the first one.
struct SMsgBoxStyle {
  enum Align { kLeft = 0, kRight = 1, kCenter = 2, kSpread = 3 };

  SString fontFace = "Arial";
  int16_t fontSize = 14;
  uint16_t fontStyle = 0;
  SColor textColor = 0x000000;
  STextSob::Effect textEffect = STextSob::kShadowDownRight;
  int16_t effectOffset = 1;
  SColor effectColor = 0x808080;

  SColor fillColor = 0xFFFFFF;        // of the ground, when the pool has no picture for it
  bool tileGround = true;             // else that picture stands once, in the middle
  std::shared_ptr<IDrawFrame> frame;  // none: a bevel of 4 pixels
  int frameState = IDrawFrame::kNormal;

  Align buttonAlign = kRight;
  // Names of sounds in the pools; empty for silence.
  SString buttonDownSound = "BTNDN";
  SString buttonUpSound = "BTNUP";

  // Makes the buttons of a choice box, for which no pool has pictures. None: standard ones.
  std::function<std::shared_ptr<SSobStdButton>()> makeButton;
};
extern SMsgBoxStyle gMsgBoxStyle;

// What lies under a box: the picture of the pool "SMSGBOX", which must stay loaded, or a colour.
SImageRef MessageBoxBackground();

// The ground. It can be dragged by its frame.
class OrbMessageBoxBaseScreen : public SSobScreen {
 public:
  explicit OrbMessageBoxBaseScreen(SScreenContainer* dialog);

  void SetSize(const SSize& size);
  // The size of the ground's picture, or the largest that a screen can have.
  SSize GetFittedSize() const;
  int32_t GetFrameWidth() const { return frame_.GetFrameWidth(); }

  bool IsDragPoint(const SPoint& point) override;

 protected:
  static constexpr int32_t kSpacing = 12;

  void RemoveFrame() { frame_.SetFrame(nullptr); }

 private:
  SImageSob ground_;
  SFrameSob frame_;
};

// The buttons. Each closes the dialog with its value.
class OrbMessageBoxButtonScreen : public OrbMessageBoxBaseScreen {
 public:
  using OrbMessageBoxBaseScreen::OrbMessageBoxBaseScreen;

  // Buttons are drawn from pictures when the pools have them for all, else in the standard look.
  void CreateButtons(const SMsgBtnList& list);
  void AddButton(const SString& label, uint16_t value, bool isDefault, bool stdLook);
  void AddControl(std::shared_ptr<SSobCtrlButton> button, uint16_t value, bool isDefault);

  // Puts the buttons below what the derived screen has placed in the rectangle, and gives the
  // screen its size.
  void LayoutContents(const SRect& contents);

  SSobCtrlButton* FindButton(uint16_t id) const;
  SSobCtrlButton* FindButtonByLabel(const SString& label) const;
  // Of all buttons together.
  virtual int32_t GetButtonsWidth() const;
  virtual int32_t GetButtonsHeight() const;
  int32_t GetMaxTextWidth() const;  // between the margins

  bool Activate(bool active) override;
  std::unique_ptr<ICtrlDefaultRing> CreateDefaultRing() override;

 protected:
  using Buttons = std::vector<std::shared_ptr<SSobCtrlButton>>;
  const Buttons& GetButtons() const { return buttons_; }
  virtual std::shared_ptr<SSobCtrlButton> MakeStandardButton(const SString& label);
  virtual void LayoutButtons(const SRect& area);  // along its lower edge

 private:
  enum class Ring { kNone, kStandard, kPicture, kInButton };
  struct Art {
    SAnimation* up = nullptr;
    SAnimation* down = nullptr;
    SAnimation* focus = nullptr;
    bool IsComplete() const { return up && down; }
  };
  static Art FindArt(const SString& label);
  bool ChooseLook(const SMsgBtnList& list);

  Buttons buttons_;
  SSobCtrlButton* defaultButton_ = nullptr;
  Ring ring_ = Ring::kNone;
  bool wasActive_ = false;
};

// A whole message box.
class OrbMessageBoxScreen : public OrbMessageBoxButtonScreen {
 public:
  explicit OrbMessageBoxScreen(SScreenContainer* dialog);
  ~OrbMessageBoxScreen() override;

  // The sounds must outlive the screen.
  void Setup(const SString& text, const SMsgBtnList& buttons, int16_t icon, SSoundListObj& sounds);

  void Opened() override;
  int KeyDown(uint8_t code, const KeyEvent& event, char ch) override;
  bool KeyRepeat(uint8_t code, const KeyEvent& event, char ch, int count) override;

 protected:
  uint16_t GetFontId() const { return fontId_; }

 private:
  SSize MeasureText(const SString& text, int32_t width) const;
  SString GetShownText(const SString& text, int32_t width) const;

  STextSob text_;
  SSprite icon_;
  uint16_t fontId_;
  SSoundListObj* sounds_ = nullptr;
};

// The dialog around them.
class SMsgBoxDialog : public SScreenDialog {
 public:
  SMsgBoxDialog();  // with an OrbMessageBoxScreen
  explicit SMsgBoxDialog(std::unique_ptr<SScreen> screen);

  // For the first form.
  void Setup(const SString& text, const SMsgBtnList& buttons, int16_t icon,
             SSoundListObj& sounds = SSoundListObj::GetGlobal());

 private:
  OrbMessageBoxScreen* messageBox_ = nullptr;
};
