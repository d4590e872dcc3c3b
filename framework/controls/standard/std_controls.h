// The standard look: controls drawn with lines, shades and text, for dialogs and the teacher's
// panels.
//
// `Create` gives a new control all that it needs at once. A label's '&' becomes the shortcut with
// Alt.
#pragma once

#include "framework/controls/behaviour/ctrl_default_ring.h"
#include "framework/controls/behaviour/ctrl_group.h"
#include "framework/controls/behaviour/ctrl_simple.h"
#include "framework/controls/behaviour/ctrl_static_text.h"
#include "framework/controls/on_screen/sob_buttons.h"
#include "framework/controls/on_screen/sob_edit_text.h"
#include "framework/foundation/color.h"

// The colour of static texts; black until the program sets another.
extern SColor gCtrlTextColor;

// A control in a font of its choice. The font stays with whoever acquired it.
template <class Base>
class SSobStdCtrl : public Base {
 public:
  void SetFontId(uint16_t fontId) {
    fontId_ = fontId;
    this->Invalidate();
  }
  uint16_t GetFontId() const { return fontId_; }

 private:
  uint16_t fontId_ = 0;
};

class SSobStdStaticText : public SSobStdCtrl<SSobCtrl<ICtrlStaticText>> {
 public:
  void Create(const SString& label, const SRect& rect, uint16_t fontId, HAlign alignH,
              VAlign alignV);
  void Draw(const SRect& area, SScreenPort& port) override;

 protected:
  virtual SColor GetTextColor() const { return gCtrlTextColor; }
};

// A frame with a caption in its upper edge. Its value says whether it is thick.
class SSobStdGroupBox : public SSobStdCtrl<SSobCtrl<ICtrlGroupBox>> {
 public:
  void Create(const SString& label, HAlign captionAlignment, const SRect& rect, uint16_t fontId);
  void SetCaption(const SString& label, HAlign captionAlignment);
  int32_t GetValue() const override { return thick_; }
  void SetValue(int32_t value) override;
  void Draw(const SRect& area, SScreenPort& port) override;

 protected:
  virtual SColor GetTextColor() const { return 0; }

 private:
  SRect DrawCaption(SScreenPort& port);

  bool thick_ = false;
};

class SSobStdDivider : public SSobCtrl<ICtrlDivider> {
 public:
  void Draw(const SRect& area, SScreenPort& port) override;
};

class SSobStdButton : public SSobStdCtrl<SSobCtrlButton> {
 public:
  void Create(const SString& label, const SRect& rect, uint16_t fontId);
  void SetLabel(const SString& label) override;
  void Update(CtrlUpdate code) override;
  void Draw(const SRect& area, SScreenPort& port) override;

 protected:
  virtual SColor GetTextColor() const;
};

// White, with a sunken frame.
class SSobStdEditText : public SSobCtrlEditText {
 protected:
  void DrawFrame(SRect& rect, SScreenPort* port) const override;
  void DrawBackground(const SRect& rect, SScreenPort& port) const override;
};

// A toggle: a mark of 13 x 13 pixels and its label to the right.
template <class Base>
class SSobStdToggle : public SSobStdCtrl<Base> {
 public:
  void Create(const SString& label, const SRect& rect, bool on, uint16_t fontId);
  void SetLabel(const SString& label) override;
  void Draw(const SRect& area, SScreenPort& port) override;
  void Update(CtrlUpdate code) override;

 protected:
  virtual void DrawMark(SScreenPort& port, const SRect& box, SColor mark, SColor face) = 0;
  virtual bool ShowsFocus() const = 0;

  virtual SColor GetTextColor() const { return 0; }
  virtual void DrawDisabledText(SScreenPort& port, const SRect& rect);
  // Around the label, when the toggle has the focus.
  virtual void DrawFocusRect(SScreenPort& port, const SRect& rect) { port.DrawFocusFrame(rect); }
};

class SSobStdCheckBox : public SSobStdToggle<SSobCtrlCheckBox> {
 protected:
  void DrawMark(SScreenPort& port, const SRect& box, SColor mark, SColor face) override;
  bool ShowsFocus() const override { return IsFocused(); }
};

class SSobStdRadioBtn : public SSobStdToggle<SSobCtrlRadioBtn> {
 protected:
  void DrawMark(SScreenPort& port, const SRect& box, SColor mark, SColor face) override;
  bool ShowsFocus() const override;
};
