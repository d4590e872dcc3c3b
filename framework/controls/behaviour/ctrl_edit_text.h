// An editable text: what its keys and commands mean, and what may be typed.
//
// The look that derives from it keeps the text and the selection, breaks lines and draws. Positions
// count characters from 0; the selection runs from its anchor to the caret.
#pragma once

#include "framework/controls/behaviour/control.h"

class ICtrlEditText : public IControl {
 public:
  enum class EntrySide : int16_t { kRightOfLabel = 0, kLeftOfLabel = 1 };

  // Classes of characters; a filter is made of them.
  enum CharClass : uint16_t {
    kLetters = 0x0001,
    kDigits = 0x0002,
    kPoint = 0x0004,
    kHexDigits = 0x0008,
    kSpace = 0x0010,
    kTab = 0x0020,
    kReturn = 0x0040,  // follows SetSingleLine
    kPunctuation = 0x0080,
    kExtended = 0x0100,  // beyond 7 bits
    kOperators = 0x0200,
  };
  static constexpr uint16_t kAllButTabAndReturn = 0xFF9F;
  static constexpr int kMaxTextLength = 32766;

  CtrlKind GetKind() const override { return CtrlKind::kEditText; }

  // --- Setting up
  void SetEntrySide(EntrySide side);
  void SetEntryWidth(int32_t width);  // 0: what the label leaves
  void SetLabelAlignment(HAlign h, VAlign v);
  void SetAlignment(HAlign h, VAlign v);  // of the text
  void SetCharFilter(uint16_t classes);
  void SetMaxLength(int32_t length);  // cuts the text when it is longer
  void SetSingleLine(bool singleLine);
  // Lets a single line leave Up and Down to others.
  void SetPassVerticalKeys(bool pass) { passVerticalKeys_ = pass; }
  void SetReadOnly(bool readOnly) { readOnly_ = readOnly; }
  void AttachScrollBar(IControl* bar);  // null: none

  EntrySide GetEntrySide() const { return entrySide_; }
  int32_t GetEntryWidth() const { return entryWidth_; }
  HAlign GetLabelAlignH() const { return labelAlignH_; }
  VAlign GetLabelAlignV() const { return labelAlignV_; }
  HAlign GetAlignH() const { return alignH_; }
  VAlign GetAlignV() const { return alignV_; }
  int32_t GetMaxLength() const { return maxLength_; }
  bool IsSingleLine() const { return singleLine_; }
  bool IsReadOnly() const { return readOnly_; }
  IControl* GetScrollBar() const { return scrollBar_; }

  // --- Text from the program; it posts no notification
  SString GetText() const override { return GetTextCopy(); }
  void SetText(const SString& text) override;
  int32_t GetValue() const override;  // the text as a number
  void SetValue(int32_t value) override;
  bool IsCharAllowed(char ch) const;
  void InsertText(const SString& text);  // as pasted
  virtual void SetSelection(int32_t start, int32_t end);
  virtual void SelectAll();

  // --- Supplied by the look
  virtual SString GetSelectedText() const = 0;
  virtual int32_t GetSelectionAnchor() const = 0;
  virtual int32_t GetSelectionCaret() const = 0;
  virtual bool HitsText(const SPoint& point) const = 0;
  virtual void SetTextRaw(const SString& text) = 0;  // no checks, no events
  virtual void ReplaceSelection(const SString& text) = 0;
  virtual void InsertChar(char ch) = 0;  // replaces the selection
  // Deletes the selection, or the character before (-1) or after the caret.
  virtual void DeleteChar(int direction) = 0;
  virtual SString GetTextCopy() const = 0;
  virtual int32_t GetTextLength() const = 0;
  virtual bool HasSelection() const = 0;
  virtual void SetSelectionRange(int32_t anchor, int32_t caret, bool scrollIntoView) = 0;
  virtual void MoveCaretLines(int32_t delta, bool extend) = 0;
  virtual int32_t LineStartOfCaret() const = 0;
  virtual int32_t LineEndOfCaret() const = 0;

  // Whether a typed character may be inserted now; and what is left of a text to insert (false:
  // nothing).
  virtual bool FilterChar(char& ch);
  virtual bool FilterText(SString& text);
  virtual void NotifyTextChanged() { PostNotify(kNotifyTextChanged); }

  // --- As a control
  void SetFocus(bool on, bool byTab) override;
  void Press() override { SetFocus(true, true); }  // the letter of its label leads to it
  bool AcceptsFocus() const override { return true; }
  bool TakesFocusOnClick() const override { return true; }
  void MouseDown(const SPoint& point, bool doubleClick) override;
  void TrackMouse(const SPoint& point) override;
  int HandleKey(uint8_t code, const KeyEvent& event, char ch) override;
  bool HandleKeyRepeat(uint8_t code, const KeyEvent& event, char ch, int count) override;
  bool IsTypedInto() const override { return !readOnly_; }
  bool UpdateMenuItem(uint16_t command, SMenuItem& item) override;
  bool DoCommand(uint16_t command) override;
  bool WriteLayout(SDataStream& stream) const override;
  bool ReadLayout(SDataStream& stream) override;

 protected:
  // After a change: the link events of a text that had that length before.
  void FireTextEvents(int32_t oldLength);

 private:
  bool EditByKey(uint8_t code, const KeyEvent& event, char ch);
  bool TypeChar(const KeyEvent& event, char ch);
  void MoveCaretTo(int32_t position, bool extend);

  HAlign labelAlignH_ = HAlign::kLeft;
  VAlign labelAlignV_ = VAlign::kMiddle;
  EntrySide entrySide_ = EntrySide::kRightOfLabel;
  int32_t entryWidth_ = 0;
  HAlign alignH_ = HAlign::kLeft;
  VAlign alignV_ = VAlign::kTop;
  uint16_t filter_ = kAllButTabAndReturn;
  int32_t maxLength_ = kMaxTextLength;
  bool singleLine_ = true;
  bool passVerticalKeys_ = false;
  bool readOnly_ = false;
  SWeakRef<IControl> scrollBar_;
};
