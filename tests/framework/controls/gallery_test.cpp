// Every control in every state, side by side, for a person to judge: TEST_PICTURES=folder saves one
// picture for each look. Each control is alone on the screen, and is brought into its states as a
// user does it.
#include <gmock/gmock.h>
#include <stdlib.h>

#include <vector>

#include "framework/controls/skinned/dib_buttons.h"
#include "framework/controls/skinned/dib_scroll_bar.h"
#include "framework/controls/skinned/dib_toggles.h"
#include "framework/controls/standard/std_controls.h"
#include "framework/controls/standard/std_list.h"
#include "framework/controls/standard/std_popup_menu.h"
#include "framework/controls/standard/std_scroll_bar.h"
#include "framework/controls/standard/std_table.h"
#include "framework/platform/drawing/palette.h"
#include "host/desktop/picture_file.h"
#include "tests/framework/controls/screen_fixture.h"

namespace {

class GalleryTest : public ControlScreenTest {
 protected:
  static constexpr const char* kStates[] = {"rest", "over", "pressed", "focus", "disabled"};
  static constexpr int kNameWidth = 100;
  static constexpr int kCellWidth = 190;
  static constexpr int kHeadHeight = 24;

  // In `changes` stand the states that look different from the control at rest. `parts` are other
  // objects that belong to it, and `focus` is what takes the focus for it.
  struct Exhibit {
    const char* name;
    std::string changes;
    std::vector<SSob*> parts{};
    int height = 0;  // of its row; 0: what the control needs
    IControl* focus = nullptr;
    IControl* control = nullptr;
  };

  template <class Control>
  void Add(Control& control, Exhibit exhibit) {
    exhibit.control = &control;
    exhibit.parts.push_back(&control);
    if (!exhibit.focus) exhibit.focus = &control;
    if (!exhibit.height) exhibit.height = control.GetBounds().bottom + 10;
    exhibits_.push_back(std::move(exhibit));
  }

  void RunGallery(const std::string& fileName, const std::function<void()>& makeExhibits) {
    Check("show", [this] {
      for (SSob* part : Current().parts) part->SetContainer(Screen().GetContainer());
      other_.TakeFocus();
    });
    Check("keep", [this] { KeepState(); });
    Check("focus", [this] { Current().focus->SetFocus(true, true); });
    Check("disable", [this] {
      other_.TakeFocus();
      Current().control->SetEnabled(false);
    });
    Check("hide", [this] {
      for (SSob* part : Current().parts) part->SetContainer(nullptr);
      EXPECT_EQ(changes_, Current().changes) << Current().name;
      top_ += Current().height;
      ++current_;
    });
    Run("", [&](SSobContainer& container) {
      other_.SetBounds({400, 300, 500, 320});
      other_.SetContainer(&container);
      makeExhibits();
      DrawHeads();
      for (const Exhibit& exhibit : exhibits_) {
        const SRect& bounds = exhibit.control->GetBounds();
        const auto at = [&](const char* step) {
          return At(step, (bounds.left + bounds.right) / 2, (bounds.top + bounds.bottom) / 2);
        };
        const std::string keep = "wait 50\ncheck keep\n";
        desktop_.Append("check show\n" + keep + at("move") + keep + at("press") + keep +
                        At("move", 630, 430) + At("drop", 630, 430) + "check focus\n" + keep +
                        "check disable\n" + keep + "check hide\n");
      }
    });
    EXPECT_EQ(current_, exhibits_.size());
    if (const char* folder = getenv("TEST_PICTURES")) Save(std::string(folder) + "/" + fileName);
  }

 private:
  Exhibit& Current() { return exhibits_[current_]; }

  void DrawHeads() {
    int height = kHeadHeight;
    for (const Exhibit& exhibit : exhibits_) height += exhibit.height;
    gallery_.SetSize(kNameWidth + kCellWidth * static_cast<int>(std::size(kStates)), height);
    gallery_.Clear(kGround);
    int x = kNameWidth + 10;
    for (const char* state : kStates) {
      DrawText(state, x, 5);
      x += kCellWidth;
    }
  }

  void DrawText(const char* text, int x, int y) {
    const SDrawState state(gallery_);
    gallery_.SetTextColor(kBlack);
    gallery_.DrawTextAt(text, x, y);
  }

  // Copies the control as it looks now.
  void KeepState() {
    if (state_ == 0) {
      changes_.clear();
      DrawText(Current().name, 5, top_ + 10);
    }
    const int left = kNameWidth + kCellWidth * state_;
    Screen().GetPort()->CopyTo(gallery_, left, top_, kCellWidth, Current().height, 0, 0);
    if (Differs(left)) changes_ += (changes_.empty() ? "" : " ") + std::string(kStates[state_]);
    state_ = (state_ + 1) % static_cast<int>(std::size(kStates));
  }

  bool Differs(int left) const {
    for (int y = top_; y < top_ + exhibits_[current_].height; ++y) {
      for (int x = 0; x < kCellWidth; ++x) {
        if (gallery_.GetPixel(left + x, y) != gallery_.GetPixel(kNameWidth + x, y)) return true;
      }
    }
    return false;
  }

  void Save(const std::string& path) const {
    std::vector<uint32_t> pixels;
    for (int y = 0; y < gallery_.GetHeight(); ++y) {
      for (int x = 0; x < gallery_.GetWidth(); ++x) {
        const SColor color = AppPalette().GetColor(gallery_.GetPixel(x, y));
        pixels.push_back(GetRed(color) << 16 | GetGreen(color) << 8 | GetBlue(color));
      }
    }
    EXPECT_TRUE(host::SavePicture(path, pixels.data(), gallery_.GetWidth(), gallery_.GetHeight()));
  }

  std::vector<Exhibit> exhibits_;
  SOffscreenPort gallery_;
  SSobStdEditText other_;  // has the focus while the exhibit hasn't
  size_t current_ = 0;
  int state_ = 0;
  int top_ = kHeadHeight;
  std::string changes_;
};

TEST_F(GalleryTest, StandardLook) {
  const uint16_t font = AcquireFont("Arial", 13, 0);
  SSobStdStaticText text;
  SSobStdGroupBox box, thickBox;
  SSobStdDivider divider;
  SSobStdButton button, defaultButton;
  SSobStdDefaultRing ring;
  SSobStdCheckBox checks[3];
  SSobStdRadioBtn radios[2];
  ICtrlRadioGroup group;
  SSobStdEditText field, lines;
  SSobStdList list;
  SSobStdCheckList checkList;
  SSobStdPopupMenu popup;
  SSobStdScrollBar bars[2];
  SSobStdTable table;

  RunGallery("controls.png", [&] {
    text.Create("A static &text that is too long for one line", {10, 10, 180, 42}, font,
                HAlign::kLeft, VAlign::kTop);
    Add(text, {"Text", "disabled"});
    box.Create("&Group", HAlign::kLeft, {10, 10, 180, 50}, font);
    Add(box, {"Group box", ""});
    thickBox.Create("Thick", HAlign::kCenter, {10, 10, 180, 50}, font);
    thickBox.SetValue(1);
    Add(thickBox, {"Thick box", ""});
    divider.SetBounds({10, 10, 180, 12});
    Add(divider, {"Divider", ""});

    button.Create("&Yes", {10, 10, 90, 34}, font);
    Add(button, {"Button", "pressed focus disabled"});
    defaultButton.Create("OK", {10, 10, 90, 34}, font);
    ring.SetButton(&defaultButton);
    Add(defaultButton, {"Default", "pressed focus disabled", {&ring}});
    const char* const states[] = {"&Off", "O&n", "&Mixed"};
    for (int i = 0; i < 3; ++i) {
      checks[i].Create(states[i], {10, 10, 100, 30}, i == 1, font);
      if (i == 2) checks[i].SetState(ICtrlToggle::kMixed);
      Add(checks[i], {"Check box", "pressed focus disabled"});
    }
    TheApp()->GetMainScreen()->AddControl(&group, true);
    for (int i = 0; i < 2; ++i) {
      radios[i].Create(states[i], {10, 10, 100, 30}, false, font);
      group.AddButton(&radios[i]);
    }
    group.SelectButton(&radios[1]);
    Add(radios[0], {"Radio button", "pressed disabled"});
    Add(radios[1], {"Radio button", "pressed focus disabled", {}, 0, &group});

    field.SetLabel("&Name:");
    field.SetLabelFont(font);
    field.SetAlignment(HAlign::kLeft, VAlign::kMiddle);
    field.Create("Ann Lee", HAlign::kLeft, {10, 10, 180, 34}, font);
    Add(field, {"Edit text", "pressed focus disabled"});
    lines.SetSingleLine(false);
    lines.Create("Several lines of text, which break at blanks.\rA paragraph.", HAlign::kLeft,
                 {10, 10, 180, 80}, font);
    Add(lines, {"Lines", "pressed focus disabled"});

    list.SetBoundsAndFont({10, 10, 160, 70}, font);
    checkList.SetBoundsAndFont({10, 10, 160, 70}, font);
    for (const char* row : {"Ann", "Bob", "Cem", "Dan", "Eve"}) {
      list.AddItem(std::make_unique<ICtrlStrListItem>(row));
      checkList.AddItem(std::make_unique<ICtrlStrListItem>(row));
    }
    Add(list, {"List", "pressed focus disabled"});
    Add(checkList, {"Check list", "pressed focus disabled"});

    popup.Create("Class:", {10, 10, 180, 34}, font);
    for (const char* item : {"First item", "A second item that is much too long", "-", "Third"}) {
      popup.AddItem(item);
    }
    Add(popup, {"Popup", "pressed focus disabled", {}, 100});
    bars[0].SetBounds({10, 10, 26, 100});
    bars[1].SetBounds({10, 10, 160, 26});
    for (SSobStdScrollBar& bar : bars) {
      bar.SetValues(0, 10, 3, 5);
      Add(bar, {"Scroll bar", "pressed disabled"});
    }

    table.SetBounds({10, 10, 180, 80});
    table.SetSize(4, 4);
    table.SetHeaderRowShown(true);
    table.SetHeaderColumnShown(true);
    table.SetDefaultRowHeight(17);
    table.SetDefaultColumnWidth(42);
    table.SetHeaderFont(font);
    table.SetCellFont(font);
    for (int row = 0; row < 4; ++row) {
      for (int column = 0; column < 4; ++column) {
        auto item = std::make_unique<ICtrlTableStringItem>();
        item->SetString(SString(static_cast<char>('A' + column), 1) + SString('0' + row, 1));
        table.SetCellItem({column, row}, std::move(item));
      }
    }
    Add(table, {"Table", "pressed focus"});
  });
  ReleaseFont(font);
}

// --- The look made of pictures, with small pictures of its own

class SkinGalleryTest : public GalleryTest {
 protected:
  enum Colors : uint8_t {
    kDark = 248,
    kFace = 7,
    kLight = 255,
    kMark = 249,
    kBlue = 252,
    kNone = 0  // transparent
  };

  struct Look {
    bool sunken = false;
    uint8_t face = kFace;
    uint8_t outline = kDark;
    uint8_t mark = kNone;  // a square in the middle
  };

  // A bevelled plate, for the frame of that label.
  void AddPlate(const std::string& label, const SRect& rect, const Look& look) {
    const int width = rect.GetWidth(), height = rect.GetHeight();
    const std::string name = "D" + std::to_string(++pictures_);
    folder_.AddDrawing(name, width, height, [&](int x, int y) -> uint8_t {
      const int right = width - 1 - x, bottom = height - 1 - y;
      const int edge = std::min({x, y, right, bottom});
      if (std::min(x, right) + std::min(y, bottom) == 0) return kNone;
      if (edge == 0) return look.outline;
      if (edge == 1) return (std::min(x, y) == 1) == look.sunken ? kDark : kLight;
      const bool inMark = std::abs(2 * x - width + 1) < 7 && std::abs(2 * y - height + 1) < 7;
      return inMark && look.mark != kNone ? look.mark : look.face;
    });
    dibs_ += "DIB " + name + " " + name + " 0 0\n";
    frames_ += "BEGIN " + label + "\nFRAME " + name + " 100 " + std::to_string(rect.left) + " " +
               std::to_string(rect.top) + " - - 0\n";
  }
  void EndAnimation(const std::string& name) {
    animations_ += "ANIMATION " + name + " 0\n" + std::exchange(frames_, "");
  }
  void AddPictures() { AddPool(dibs_ + animations_); }

  static SAnimation* Animation(const char* name) {
    return SDatFileManager::GetPoolAnimation(name, false);
  }

 private:
  int pictures_ = 0;
  std::string dibs_, frames_, animations_;
};

TEST_F(SkinGalleryTest, PictureLook) {
  const SRect plate(0, 0, 80, 24), knob(0, 0, 16, 16);
  AddPlate("UP", plate, {});
  AddPlate("DOWN", plate, {.sunken = true});
  AddPlate("DISABLED", plate, {.outline = kFace});
  AddPlate("CURSOROVER", plate, {.face = kLight});
  AddPlate("FOCUS", plate, {.outline = kBlue});
  AddPlate("FOCUS_DOWN", plate, {.sunken = true, .outline = kBlue});
  EndAnimation("button");
  AddPlate("UP", plate, {});
  AddPlate("DOWN", plate, {.sunken = true});
  EndAnimation("plain");
  AddPlate("UP", {-2, -2, 82, 26}, {.outline = kBlue});
  EndAnimation("ring");
  AddPlate("UP", knob, {});
  AddPlate("DOWN", knob, {.mark = kMark});
  AddPlate("DISABLED", knob, {.outline = kFace});
  AddPlate("FOCUS_ON", knob, {.outline = kBlue, .mark = kMark});
  AddPlate("CLICK_DOWN", knob, {.sunken = true});
  AddPlate("INDETERMINATE", knob, {.mark = kDark});
  AddPlate("UP_DISABLED", knob, {.outline = kFace});
  AddPlate("DOWN_DISABLED", knob, {.outline = kFace, .mark = kDark});
  AddPlate("INDETERMINATE_DISABLED", knob, {.outline = kFace, .mark = kLight});
  EndAnimation("toggle");
  AddPlate("BACKGROUND", {0, 0, 16, 90}, {.sunken = true});
  for (const auto& [label, top] : {std::pair("UPBTN_", 0), std::pair("DNBTN_", 74)}) {
    const SRect arrow(0, top, 16, top + 16);
    AddPlate(std::string(label) + "UP", arrow, {.mark = kMark});
    AddPlate(std::string(label) + "DN", arrow, {.sunken = true, .mark = kMark});
    AddPlate(std::string(label) + "DIS", arrow, {.mark = kDark});
  }
  for (const bool down : {false, true}) {
    AddPlate(down ? "THUMB_DN" : "THUMB_UP", {0, 16, 16, 32}, {.sunken = down});
    AddPlate("LOWEST", {0, 58, 16, 74}, {});
  }
  EndAnimation("scroll");
  AddPlate("ONE", plate, {.mark = kBlue});
  EndAnimation("up");
  AddPlate("ONE", plate, {.sunken = true, .mark = kBlue});
  EndAnimation("down");
  AddPictures();

  SSobDibButton button, plainButton;
  SSobAnimButton animButton;
  SSobDibRadioBtn radios[2];
  ICtrlRadioGroup group;
  SSobDibCheckBox checks[3];
  SSobDibScrollBar bar;
  SSobDibDefaultRing ring;
  RunGallery("controls_skinned.png", [&] {
    button.SetAnimation(Animation("button"));
    button.MoveTo({10, 10});
    Add(button, {"Button", "over pressed focus disabled"});
    plainButton.SetAnimation(Animation("plain"));
    plainButton.MoveTo({10, 10});
    ring.SetAnimation(Animation("ring"));
    ring.SetButton(&plainButton);
    Add(plainButton, {"Up and down", "pressed focus", {&ring}});
    animButton.SetUpAnimation(Animation("up"));
    animButton.SetDownAnimation(Animation("down"));
    animButton.MoveTo({10, 10});
    Add(animButton, {"Animated", "pressed focus"});

    TheApp()->GetMainScreen()->AddControl(&group, true);
    for (SSobDibRadioBtn& radio : radios) {
      radio.SetAnimation(Animation("toggle"));
      radio.MoveTo({10, 10});
      group.AddButton(&radio);
    }
    group.SelectButton(&radios[1]);
    Add(radios[0], {"Radio button", "pressed disabled"});
    Add(radios[1], {"Radio button", "pressed focus disabled", {}, 0, &group});
    for (int i = 0; i < 3; ++i) {
      checks[i].SetAnimation(Animation("toggle"));
      checks[i].MoveTo({10, 10});
      checks[i].SetState(i - 1);
      Add(checks[i], {"Check box", "pressed focus disabled"});
    }
    bar.SetAnimation(Animation("scroll"));
    bar.MoveTo({10, 10});
    bar.SetValues(0, 10, 3, 5);
    Add(bar, {"Scroll bar", "pressed disabled"});
  });
}

}  // namespace
