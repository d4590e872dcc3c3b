#include "app/journal/journal_editor.h"

#include <algorithm>

#include "app/journal/texts.h"
#include "framework/controls/boxes/message_boxes.h"
#include "framework/platform/clipboard.h"
#include "framework/platform/dialogs/file_dialogs.h"
#include "framework/platform/drawing/dib.h"
#include "framework/platform/events/key_codes.h"
#include "framework/platform/menus/menu.h"
#include "maker/application/orb_app.h"

namespace {

constexpr uint32_t kClipboardPicture = FourCode("Dib ");
constexpr int kMostCameraPictures = 100;
constexpr int32_t kPageMargin = 20;  // beside the widest picture

// Where the camera's pictures of the student lie. A folder that is missing isn't valid.
SFileSpec GetStudentFolder() {
  const SLoginBlock& login = SOrbApp::Get().GetLogin();
  return SOrbApp::Get().GetStore().GetUserFolder(&login.classLogin, &login.studentLogin);
}

SFileSpec GetCameraPicture(int index) {
  SFileSpec file = GetStudentFolder();
  file.SetChild("Camera");
  if (file.IsFolder()) file.SetChild(SString().Format("Camera%d", index));
  return file;
}

// Rectangles that only touch don't.
bool Overlap(const SRect& a, const SRect& b) { return !SRect(a).Intersect(b).IsEmpty(); }

}  // namespace

// --- The selected picture

int SJournalEditor::GetSelectedPicture() const {
  return selected_ < static_cast<int>(GetContent().pictures.size()) ? selected_ : -1;
}

SPictureFrame SJournalEditor::GetFrame() const {
  return drag_ != Drag::kNone ? frame_ : SPictureFrame(GetContent().pictures[selected_].rect);
}

void SJournalEditor::SetSelection(int32_t start, int32_t end) {
  Change(selected_, -1);
  SSobCtrlRichText::SetSelection(start, end);
}

bool SJournalEditor::HasSelection() const {
  return GetSelectedPicture() >= 0 || SSobCtrlRichText::HasSelection();
}

void SJournalEditor::ChangePicture(int index, const SJournalPicture& picture) {
  Remember(History::kPicture);
  std::vector<SJournalPicture> pictures = GetContent().pictures;
  if (picture.image) {
    pictures[index] = picture;
  } else {
    pictures.erase(pictures.begin() + index);
  }
  SetPictures(std::move(pictures));
  Change(selected_, picture.image ? index : -1);
}

void SJournalEditor::MoveSelected(int32_t dx, int32_t dy) {
  SJournalPicture picture = GetContent().pictures[selected_];
  SPictureFrame frame(picture.rect);
  frame.MoveTo({picture.rect.left + dx, picture.rect.top + dy}, GetLayout().GetPageSize().cx);
  picture.rect = frame.GetPicture();
  ChangePicture(selected_, picture);
}

void SJournalEditor::Zoom(float factor) {
  constexpr double kSmallest = 0.01, kLargest = 25;
  SJournalPicture picture = GetContent().pictures[selected_];
  if (factor > 1 ? picture.scale >= kLargest : picture.scale <= kSmallest) return;
  picture.scale *= factor;
  ChangePicture(selected_, picture);
}

// --- New pictures

SRect SJournalEditor::FindFreePlace(SRect rect) const {
  const std::vector<SJournalPicture>& pictures = GetContent().pictures;
  const int32_t step = std::clamp(GetCaretRect().GetHeight(), 1, 10);
  for (;;) {
    if (rect.right > GetLayout().GetPageSize().cx) {
      rect.Offset(1 - rect.left, step);
    } else if (std::ranges::any_of(pictures, [&](const SJournalPicture& other) {
                 return Overlap(rect, other.rect);
               })) {
      rect.Offset(1, 0);
    } else {
      return rect;
    }
  }
}

void SJournalEditor::AddPicture(std::shared_ptr<SDib> image) {
  const int32_t widest = GetLayout().GetPageSize().cx - kPageMargin;
  const SSize size{std::min(image->GetWidth(), widest), image->GetHeight()};
  if (size.cx < 1 || size.cy < 1) return;
  const SRect place = FindFreePlace({GetCaretRect().GetTopLeft(), size});
  Remember(History::kPicture);
  std::vector<SJournalPicture> pictures = GetContent().pictures;
  pictures.push_back({std::move(image), place});
  SetPictures(std::move(pictures));
}

void SJournalEditor::AddCameraPictures() {
  SFileSpec folder = GetStudentFolder();
  if (!folder.IsFolder()) return void(MessageBoxOKByID(text::kNoPictureFolder));
  folder.SetChild("Camera");
  if (!folder.IsFolder()) return void(MessageBoxOKByID(text::kNoPictures));
  for (int i = 0; i < kMostCameraPictures && GetCameraPicture(i).Exists(); ++i) {
    auto image = std::make_shared<SDib>();
    if (image->LoadFile(GetCameraPicture(i), -1)) AddPicture(std::move(image));
  }
}

void SJournalEditor::AddPictureFile() {
  SFileTypeList types;
  types.AddUnique(GetFileType(FourCode("BMP ")));
  SFileSpec file = GetStudentFolder();
  auto image = std::make_shared<SDib>();
  if (AskOpenFile(file, types, nullptr) && image->LoadFile(file, -1)) AddPicture(std::move(image));
}

// --- Pointer

SPoint SJournalEditor::ToPage(const SPoint& point) const {
  const SPoint local = sob_ctrl::ToScreen(*this, point);
  return {local.x - GetPageOrigin().x, local.y - GetPageOrigin().y};
}

void SJournalEditor::MouseDown(const SPoint& point, bool doubleClick) {
  const SPoint place = ToPage(point);
  const std::vector<SJournalPicture>& pictures = GetContent().pictures;
  const auto hit = std::ranges::find_if(
      pictures, [&](const SJournalPicture& picture) { return picture.rect.Contains(place); });
  if (hit != pictures.end()) {
    const int32_t caret = GetSelection().end;
    if (SSobCtrlRichText::HasSelection()) SSobCtrlRichText::SetSelection(caret, caret);
    Change(selected_, static_cast<int>(hit - pictures.begin()));
    frame_ = SPictureFrame(hit->rect);
    drag_ = Drag::kMove;
    grabOffset_ = {place.x - hit->rect.left, place.y - hit->rect.top};
    return SSobCtrl::MouseDown(point, doubleClick);
  }
  handle_ = GetSelectedPicture() < 0 ? SPictureFrame::kNoHandle : GetFrame().HandleAt(place);
  if (handle_ != SPictureFrame::kNoHandle) {
    frame_ = GetFrame();
    const SPoint corner = frame_.GetHandle(handle_).GetTopLeft();
    drag_ = Drag::kSize;
    grabOffset_ = {place.x - corner.x, place.y - corner.y};
    return SSobCtrl::MouseDown(point, doubleClick);
  }
  Change(selected_, -1);
  SSobCtrlRichText::MouseDown(point, doubleClick);
}

void SJournalEditor::TrackMouse(const SPoint& point) {
  if (drag_ == Drag::kNone) return SSobCtrlRichText::TrackMouse(point);
  SSobCtrl::TrackMouse(point);
  const SPoint place = ToPage(point);
  const SPoint corner{place.x - grabOffset_.x, place.y - grabOffset_.y};
  const int32_t width = GetLayout().GetPageSize().cx;
  BeginChange();
  if (drag_ == Drag::kMove) {
    frame_.MoveTo(corner, width);
  } else if (frame_.Resize(handle_, corner)) {
    frame_.LimitTo(width);
  }
  EndChange();
}

void SJournalEditor::MouseUp() {
  const bool dragged = std::exchange(drag_, Drag::kNone) != Drag::kNone;
  SSobCtrlRichText::MouseUp();
  if (!dragged || GetSelectedPicture() < 0) return;
  SJournalPicture picture = GetContent().pictures[selected_];
  if (picture.rect == frame_.GetPicture()) return;
  picture.rect = frame_.GetPicture();
  ChangePicture(selected_, picture);
}

// --- Keys, clipboard and commands

int SJournalEditor::HandleKey(uint8_t code, const KeyEvent& event, char ch) {
  if (GetSelectedPicture() >= 0 && !(event.modifiers & (kModCtrl | kModAlt))) {
    switch (code) {
      case kKeyBackspace:
      case kKeyDelete:
        Clear();
        return kKeyHandled;
      case kKeyUp:
        MoveSelected(0, -1);
        return kKeyHandled;
      case kKeyDown:
        MoveSelected(0, 1);
        return kKeyHandled;
      case kKeyLeft:
        MoveSelected(-1, 0);
        return kKeyHandled;
      case kKeyRight:
        MoveSelected(1, 0);
        return kKeyHandled;
      default:
        break;
    }
  }
  return SSobCtrlRichText::HandleKey(code, event, ch);
}

void SJournalEditor::Clear() {
  if (GetSelectedPicture() < 0) return SSobCtrlRichText::Clear();
  ChangePicture(selected_, {});
}

void SJournalEditor::Copy() {
  if (GetSelectedPicture() < 0) return SSobCtrlRichText::Copy();
  ClearClipboard();
  GetContent().pictures[selected_].image->CopyToClipboard();
}

bool SJournalEditor::CanPaste() const {
  return GetSelectedPicture() < 0 &&
         (IsClipboardFormatAvailable4(kClipboardPicture) || SSobCtrlRichText::CanPaste());
}

void SJournalEditor::Paste() {
  if (!IsClipboardFormatAvailable4(kClipboardPicture)) return SSobCtrlRichText::Paste();
  auto image = std::make_shared<SDib>();
  if (!image->PasteFromClipboard(-1)) return;
  if (GetSelectedPicture() < 0) return AddPicture(std::move(image));
  SJournalPicture picture = GetContent().pictures[selected_];
  picture.image = std::move(image);
  ChangePicture(selected_, picture);
}

bool SJournalEditor::UpdateMenuItem(uint16_t command, SMenuItem& item) {
  switch (command) {
    case kCmdAddPicture:
      item.SetEnabled(true);
      return true;
    case kCmdCameraPictures:
      item.SetEnabled(GetCameraPicture(0).Exists());
      return true;
    case kCmdZoomIn:
    case kCmdZoomOut:
      item.SetEnabled(GetSelectedPicture() >= 0);
      return true;
    default:
      return SSobCtrlRichText::UpdateMenuItem(command, item);
  }
}

bool SJournalEditor::DoCommand(uint16_t command) {
  switch (command) {
    case kCmdAddPicture:
      AddPictureFile();
      return true;
    case kCmdCameraPictures:
      AddCameraPictures();
      return true;
    case kCmdZoomIn:
    case kCmdZoomOut:
      if (GetSelectedPicture() >= 0) Zoom(command == kCmdZoomIn ? 1.1F : 0.9F);
      return true;
    default:
      return SSobCtrlRichText::DoCommand(command);
  }
}

void SJournalEditor::Draw(const SRect& area, SScreenPort& port) {
  SSobCtrlRichText::Draw(area, port);
  if (GetSelectedPicture() < 0) return;
  SDrawState state(port);
  port.PushClip();
  port.ClipTo(SRect(GetBounds()).Intersect(area), true);
  GetFrame().Draw(port, GetPageOrigin(), drag_ != Drag::kNone);
  port.PopClip();
}
