#pragma once

#include <memory>

#include "app/journal/picture_frame.h"
#include "app/journal/text/sob_rich_text.h"

// Commands for pictures.
enum JournalPictureCommand : uint16_t {
  kCmdAddPicture = 671,
  kCmdCameraPictures = 673,
  kCmdZoomIn = 674,
  kCmdZoomOut = 675,
};

// The Journal's text field for a product that allows pictures (`journalPictures`). This one
// doesn't: its children write in a plain SSobCtrlRichText.
//
// Pictures come from the student's camera folder, from a file or from the clipboard, and the text
// flows around them. One of them can be selected, and then be moved, sized, copied and deleted.
class SJournalEditor : public SSobCtrlRichText {
 public:
  using SSobCtrlRichText::SSobCtrlRichText;

  // Puts a picture where the caret is, or into the next free place.
  void AddPicture(std::shared_ptr<SDib> image);

  void SetSelection(int32_t start, int32_t end) override;
  bool HasSelection() const override;
  bool CanPaste() const override;
  void Copy() override;
  void Paste() override;
  void Clear() override;

  void MouseDown(const SPoint& point, bool doubleClick) override;
  void TrackMouse(const SPoint& point) override;
  void MouseUp() override;
  int HandleKey(uint8_t code, const KeyEvent& event, char ch) override;
  bool UpdateMenuItem(uint16_t command, SMenuItem& item) override;
  bool DoCommand(uint16_t command) override;
  void Draw(const SRect& area, SScreenPort& port) override;

 private:
  enum class Drag { kNone, kMove, kSize };

  int GetSelectedPicture() const;  // -1: none
  SPictureFrame GetFrame() const;  // of the selected picture
  // Replaces a picture, or takes it out when the new one has no image.
  void ChangePicture(int index, const SJournalPicture& picture);
  void MoveSelected(int32_t dx, int32_t dy);
  void Zoom(float factor);
  SRect FindFreePlace(SRect rect) const;
  void AddCameraPictures();
  void AddPictureFile();
  SPoint ToPage(const SPoint& point) const;

  int selected_ = -1;
  SPictureFrame frame_;  // of the selected picture, while it is dragged
  Drag drag_ = Drag::kNone;
  int handle_ = 0;
  SPoint grabOffset_;  // of the pointer, within what it drags
};
