// What a product chooses of all that the maker's programs can do. It fills this in as the first
// step of its start (`SOrbApp::InitSettings`).
#pragma once

#include <cstdint>

#include "framework/foundation/rect.h"
#include "maker/people/user_store.h"

struct SMakerSettings {
  // What the product calls its game files, and its data towards the maker's other programs.
  struct Texts {
    STextId gameFileType;  // as SFileType takes it
    STextId sourceId;
    STextId sourceType;
    STextId sourceDescription;
  };
  Texts texts;

  SStoreSettings store;  // the edition, and how many people there may be

  SSize contentSize{640, 442};  // of a page
  bool screenFade = false;      // pages change through black
  bool soundCardRequired = false;
  bool gameFiles = true;         // students have games that are stored
  bool sharedGameFiles = false;  // they can open games that are meant for everybody
  bool journalFiles = false;
  bool journalPictures = false;  // documents can hold pictures
  bool teacherPassword = true;   // asked for before the teacher's options open
  bool dataSources = true;       // the maker's other programs are told where the data lie

  // Items of the menus. What the teacher forbids is missing in any case.
  bool menuNew = true;
  bool menuOpen = true;
  bool menuDeleteRename = true;
  bool menuSave = true;
  bool menuSaveAs = true;
  bool menuPageSetup = true;
  bool menuPrint = true;
  bool menuOtherStudent = true;  // "Let someone else have a turn"
  enum class Place { kNowhere, kOptionsMenu, kFileMenu } menuSoundLevel = Place::kOptionsMenu;
  bool menuChangeLevel = true;
  bool menuTopTen = true;  // needs the lists, too:
  bool topScoreLists = false;

  // Which options for accessibility the teacher is offered.
  bool accessibilityOptions = true;
  bool shortcutOption = true;

  // The log-on page. A class width of -1 is that of the first names.
  bool pictureLook = false;  // drawn from the pool "LOGIN"; else with plain controls
  int firstNameWidth = 170;
  int lastNameWidth = 170;
  int classNameWidth = -1;
  bool studentPasswords = false;
  bool openingHint = true;  // it speaks when the page is seen for the first time
};
