#include "tests/framework/media/media_folder.h"
#include "tests/maker/application/school_fixture.h"

namespace {

// A log-on page out of pictures: plain rectangles, but with the names of the real art.
class PictureLookTest : public School {
 protected:
  PictureLookTest() {
    Put("config/tapwise/TPW3.ini",
        "[paths]\r\nDAT=" + media_.Path() + "DAT\r\nBMP=" + media_.Path() + "BMP\r\n");
    change_ = [](SMakerSettings& settings) { settings.pictureLook = true; };
    media_.AddPicture("GROUND", 640, 442, 40);
    media_.AddPicture("BUTTON", 60, 24, 120);
    media_.AddPicture("PRESSED", 60, 24, 160);
    media_.AddPicture("BAR", 16, 100, 200);
    for (const char* pool : {"MAIN", "SMSGBOX"}) {
      media_.AddFile("DAT/" + std::string(pool) + ".DAT", "HEADER\nSIZE 640 442\nENDHEADER\n");
    }
  }

  void MakePool(const std::string& ending, const std::string& more) {
    std::string pool = "HEADER\nSIZE 640 442\nENDHEADER\n";
    for (const char* picture : {"GROUND", "BUTTON", "PRESSED", "BAR"}) {
      pool += "DIB " + std::string(picture) + " " + picture + " 0 0\n";
    }
    const auto add = [&](const std::string& name, const char* picture, int x, int y) {
      pool += "ANIMATION " + name + " 0\nFRAME " + picture + " 100 " + std::to_string(x) + " " +
              std::to_string(y) + " - - 0\n";
    };
    add(ending.empty() ? "STANDALONE_BKGND" : "NETWORK_BKGND", "GROUND", 0, 0);
    for (const auto& [button, x] : {std::pair{"DONE_BTN", 500}, {"QUIT_BTN", 20}}) {
      add(button + std::string("_UP") + ending, "BUTTON", x, 400);
      add(button + std::string("_DOWN") + ending, "PRESSED", x, 400);
    }
    add(ending.empty() ? "STUD_SCROLL" : "STUD_NETWORK_SCROLL", "BAR", 600, 100);
    for (const char* name : {"STUDLIST_HIGHLIGHT", "EDIT_HIGHLIGHT", "EDIT_LASTNAME_HIGHLIGHT"}) {
      add(name + ending, "BAR", 0, 0);
    }
    media_.AddFile("DAT/LOGIN.DAT", pool + more);
  }

  MediaFolder media_;
};

TEST_F(PictureLookTest, ShowsTheStudentsAndTheButtonWhereThePictureLies) {
  MakePool("", "");
  AddStudent("Ann", "Lee");
  Run("open LOGIN\nwait 200\nclick 300 150\nwait 50\npicture picture_look.png\nclick 530 450\nopen "
      "MAIN\n");
}

TEST_F(PictureLookTest, HasItsOwnPicturesWhereThereAreClasses) {
  MakePool("_NETWORK",
           "ANIMATION CLASS_SCROLL 0\nFRAME BAR 100 200 100 - - 0\n"
           "ANIMATION CLASSLIST_HIGHLIGHT_NETWORK 0\nFRAME BAR 100 0 0 - - 0\n");
  SLoginNameObj red, student;
  ASSERT_TRUE(store_.AddClass("Red", &red));
  ASSERT_TRUE(store_.AddStudent(red, "Ann", "Lee", &student));
  Run("open LOGIN\nwait 200\nclick 200 169\nwait 50\npicture picture_classes.png\nclick 450 "
      "150\nkey "
      "Alt+D\n"
      "open MAIN\n");
}

}  // namespace
