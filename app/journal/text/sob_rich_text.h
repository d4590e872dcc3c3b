#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "app/journal/text/journal_history.h"
#include "app/journal/text/rich_text_layout.h"
#include "framework/controls/on_screen/sob_text_field.h"

// What can be done to a document by menu and button, besides the commands of the Edit menu.
enum JournalCommand : uint16_t {
  kCmdPlainText = 620,
  kCmdBold = 621,
  kCmdItalic = 622,
  kCmdUnderline = 623,
  kCmdSize9 = 630,
  kCmdSize10 = 631,
  kCmdSmallText = 632,
  kCmdMediumText = 633,
  kCmdBigText = 634,
  kCmdSize24 = 635,
  kCmdJustifyLeft = 641,
  kCmdJustifyCenter = 642,
  kCmdJustifyRight = 643,
  kCmdJustifyFull = 644,
  kCmdCheckSpelling = 676,
  kCmdFont1 = 681,
  kCmdFont2 = 682,
  kCmdFont3 = 683,
};

// The text field of the Journal: shows a text with styles as pages of paper, and edits it.
//
// It scrolls by lines of text (see LinkScrollBar). Everything since the document was opened can be
// undone, and done again, step by step. A step is one command, or a word that was typed, so that a
// slip of the finger never costs more. Whatever changes the document also notes that it has to be
// saved.
class SSobCtrlRichText : public SSobTextField<IControl> {
 public:
  static constexpr int32_t kMaxLength = 50000;

  // The part of the screen in which the text shows. A page is as wide, and as high as the paper is
  // between its margins.
  explicit SSobCtrlRichText(const SRect& bounds);

  // --- The document
  const SJournalContent& GetContent() const { return content_; }
  const std::string& GetPlainText() const { return content_.text.GetChars(); }
  const SRichTextLayout& GetLayout() const { return layout_; }

  // Takes another document, which begins as saved and without anything to undo. Its top is shown,
  // and the caret stands at its end.
  virtual void SetContent(SJournalContent content);

  // Whether there is something to save. It stays set until the owner says that it was saved.
  bool IsChanged() const { return changed_; }
  void SetChanged();
  int64_t GetChangedAt() const { return changedAt_; }  // the last time, on the host's clock
  void SetSaved() {
    changed_ = false;
    history_.SetSaved();
  }
  // Whether the text that was opened or saved is still there: see SJournalHistory.
  bool HoldsSaved() { return history_.HoldsSaved(); }

  // Reads or writes the document with the caret and all steps, as the stream does: onto a page that
  // is still white, and stays so when it can't be read.
  bool Serialize(SDataStream& stream);

  // --- The selection; empty, it is the place of the caret. Setting it scrolls it into view.
  STextRange GetSelection() const;
  virtual void SetSelection(int32_t start, int32_t end);
  virtual bool HasSelection() const { return anchor_ != caret_; }
  SRect GetSelectionRect() const;  // on the screen; of what lies in its first line

  // Puts a text in the place of the selection, in the style that the selection began with, and
  // leaves the caret behind it. One step to undo. False, and the student is told, when the document
  // would become too long.
  bool ReplaceSelection(std::string_view chars);

  // --- The look of the selection. At the caret it counts for what is typed there next.
  void ToggleStyle(uint8_t bits);  // of SFontStyle: taken away when all of it has them
  void ChangeLook(const std::function<void(SRichStyle&)>& change);
  void SetJustification(SJustification justification);

  struct Look {
    uint8_t commonBits = 0;                       // that all of it has
    uint8_t anyBits = 0;                          // that some of it has
    int size = 0;                                 // 0: several
    int face = 0;                                 // -1: several
    std::optional<SJustification> justification;  // none: several
  };
  Look GetLook() const;

  // --- Clipboard: as plain text for other programs, and with its styles
  virtual bool CanPaste() const;
  virtual void Copy();
  virtual void Paste();
  virtual void Clear();  // deletes the selection

  // --- As a control
  CtrlKind GetKind() const override { return static_cast<CtrlKind>(FourCode("rich")); }
  bool AcceptsFocus() const override { return true; }
  bool TakesFocusOnClick() const override { return true; }
  void MouseDown(const SPoint& point, bool doubleClick) override;
  void MouseUp() override;
  void TrackMouse(const SPoint& point) override;
  int HandleKey(uint8_t code, const KeyEvent& event, char ch) override;
  bool HandleKeyRepeat(uint8_t code, const KeyEvent& event, char ch, int count) override;
  bool IsTypedInto() const override { return true; }
  bool UpdateMenuItem(uint16_t command, SMenuItem& item) override;
  bool DoCommand(uint16_t command) override;
  void Update(CtrlUpdate code) override;
  int32_t GetScrollPos(int orientation) const override;
  int32_t GetScrollMax(int orientation) const override;
  int32_t GetScrollPage(int orientation) const override;
  void SetScrollPos(int orientation, int32_t position) override;

  // --- As a screen object
  void Draw(const SRect& area, SScreenPort& port) override;
  void Tick(uint32_t ms) override;

 protected:
  using History = SJournalHistory;

  // Makes the change that follows a step to undo. Before every change.
  void Remember(History::Change change);
  // The pictures are others, or elsewhere.
  void SetPictures(std::vector<SJournalPicture> pictures);

  // Where the first page's top left corner lies on the screen.
  SPoint GetPageOrigin() const;
  SRect GetCaretRect() const;  // on the pages

 private:
  enum class Unit : uint8_t { kCharacter, kWord, kParagraph };  // that the pointer selects

  // Leaves the caret behind what is new.
  void Replace(History::Change change, const STextRange& range, const SRichText& part);
  // In the place of the selection. False, and the student is told by that text, when it would
  // become too much.
  bool Insert(History::Change change, std::string_view chars, STextId fullText);
  bool CheckRoom(int32_t length, STextId fullText) const;
  void SetLines();  // after every change
  void Show(const STextRange& selection);
  STextRange GetEnd() const { return {content_.text.GetLength(), content_.text.GetLength()}; }
  void ShowStep(std::optional<int32_t> caret);
  SRichStyle GetTypingStyle() const;

  bool MoveByKey(uint8_t code, const KeyEvent& event);
  void Type(char ch);
  void DeleteByKey(bool forward);
  int32_t WordBoundary(int32_t from, bool forward) const;

  void Select(int32_t anchor, int32_t caret, bool atLineEnd = false);
  void MoveLines(int32_t delta, bool extend);
  void SelectAt(const SPoint& point, bool extend);
  STextRange GetUnit(int32_t position) const;  // the word or paragraph there
  void ScrollTo(int32_t top, int32_t bottom);
  void UpdateScrollRange();

  void RedrawAll();
  void BlinkIfNeeded();
  void DrawSelection(SScreenPort& port, const SPoint& origin, const SRichTextLayout::Band& band);
  void DrawPageEnds(SScreenPort& port, const SPoint& origin, const SRichTextLayout::Band& band);

  SJournalContent content_;
  SRichTextLayout layout_;
  bool changed_ = false;
  int64_t changedAt_ = 0;

  int32_t anchor_ = 0;
  int32_t caret_ = 0;
  bool caretAtLineEnd_ = false;  // on the border of two lines it shows at the end of the first
  int32_t goalX_ = -1;           // which Up and Down keep to; -1: where the caret is
  std::optional<SRichStyle> typingStyle_;  // chosen at the caret, until it moves

  History history_{content_};
  std::optional<History::Change> run_;  // by keys, which the next key may go on with

  int32_t firstStop_ = 0;  // of the layout, at the top of the view
  int32_t scrollMax_ = 0;

  bool selecting_ = false;        // by the pointer
  Unit unit_ = Unit::kCharacter;  // by one, two or three clicks
  STextRange dragStart_;          // the word or paragraph that was clicked
  SPoint dragPoint_;
  int64_t pressedAt_ = 0;
  int32_t dragMs_ = 0;  // until the next line when the pointer is dragged out of the view
};
