#pragma once

#include "app/typing/error_marks.h"
#include "framework/controls/standard/std_controls.h"

class SSessionDob;

// A field that looks like the paper of the program's art.
class SPaperEditSob : public SSobCtrlEditText {
 public:
  SPaperEditSob() { SetAlignment(HAlign::kLeft, VAlign::kMiddle); }

 protected:
  void DrawFrame(SRect& rect, SScreenPort* port) const override;
};

// The text that is to be copied in a typing test.
class STestCopyEditSob : public SPaperEditSob {
 public:
  STestCopyEditSob() { SetReadOnly(true); }
};

// The field in which a student types a test, and in which he then sees his errors.
//
//   field.SetSession(&session);       // with the texts to type
//   field.StartTest();
//   ... he types; for tests of several lines the owner keeps session.typedStrings ...
//   field.MarkErrors(false, line);    // scores the session, once, and shows the errors
//
// A field of one line is compared with one line of the session, a field of several lines with its
// first text. Nothing can be pasted, and there is no Select All: after Tab, or Ctrl+A for Shift+A,
// the next letter would wipe the text out.
class STestTypingEditSob : public SPaperEditSob {
 public:
  void SetSession(SSessionDob* session) { session_ = session; }
  void SetUnderline(const SErrorLine& underline) { underline_ = underline; }
  // Whether he may go back and correct during the test; at first he may.
  void SetEditingAllowed(bool allowed) { editingAllowed_ = allowed; }
  // Whether he may correct marked errors. They are marked anew after each change.
  void SetLiveMarking(bool on) { liveMarking_ = on; }

  void StartTest();
  // Compares the present text with that line and marks its errors. With `perLine` all lines of the
  // session are compared, and only scored.
  void MarkErrors(bool perLine, int lineIndex);
  // Ends the test without a score.
  void EndTest();
  void ClearErrors();

  bool IsTestRunning() const { return testRunning_; }
  const SErrorList& GetErrors() const { return errors_; }
  SString GetTypedText() const;  // without the marks for left-out text

  // --- As an edit text
  int HandleKey(uint8_t code, const KeyEvent& event, char ch) override;
  bool HandleKeyRepeat(uint8_t code, const KeyEvent& event, char ch, int count) override;
  void MouseDown(const SPoint& point, bool doubleClick) override;
  void SelectAll() override {}
  void DeleteChar(int direction) override;
  void NotifyTextChanged() override;
  bool UpdateMenuItem(uint16_t command, SMenuItem& item) override;
  bool DoCommand(uint16_t command) override;

 protected:
  void DrawLine(int32_t line, const SPoint& place, bool active, SScreenPort& port) override;

 private:
  bool IsCorrecting() const { return liveMarking_ && errorsMarked_; }
  bool IsCaretFixed() const { return !editingAllowed_ && testRunning_; }
  void SetMarkedText();
  void Score(int length, int missed, int wrongLength);

  SSessionDob* session_ = nullptr;
  SErrorList errors_;
  std::vector<bool> wrong_;  // for each character
  SErrorLine underline_;
  bool errorsMarked_ = false;
  bool liveMarking_ = true;
  bool testRunning_ = true;
  bool editingAllowed_ = true;
};
