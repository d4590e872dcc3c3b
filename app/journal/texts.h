// The texts of the Notebook.
#pragma once

#include "framework/foundation/text_id.h"

namespace text {

inline constexpr STextId kPrintThisPage{3202, "Print This Page"};
inline constexpr STextId kPrintAllPages{3204, "Print All Pages"};
inline constexpr STextId kPreviewPrint{3205, "Print"};
inline constexpr STextId kPreviewCancel{3206, "Cancel"};
inline constexpr STextId kPageDown{3207, "Page Down"};
inline constexpr STextId kPageUp{3208, "Page Up"};
inline constexpr STextId kPersonalDictionary{3220, "Personal Dictionary"};
inline constexpr STextId kAddToDictionary{3221, "Add to dictionary"};
inline constexpr STextId kRemoveWord{3222, "Remove"};
inline constexpr STextId kSpellingDone{3223, "Done"};
inline constexpr STextId kNewWord{3224, "New Word:"};
inline constexpr STextId kUserWords{3225, "User Words:"};
inline constexpr STextId kTypeNewWordHere{3226, "<<Type New Word Here>>"};

inline constexpr STextId kUntitledDocument{3400, "Untitled"};
inline constexpr STextId kRedoChange{3411, "&Redo "};
inline constexpr STextId kUndoChange{3412, "&Undo "};
inline constexpr STextId kPreviewPage{3416, " - Page %d"};
inline constexpr STextId kDocumentFull{3417, "Your document has reached the maximum size."};
inline constexpr STextId kTooFullToPaste{
    3418, "Cannot paste because your document has reached the maximum size."};
// Indexed by SRichStyle::Face.
inline constexpr STextId kFaceNames[] = {
    {3424, "Arial for Orbwell"},
    {3425, "Courier New"},
    {3426, "Times New Roman"},
};
inline constexpr STextId kSpellChecker{3450, "Spell Checker"};
inline constexpr STextId kSpellCheckComplete{3451, "The spell check is complete."};
inline constexpr STextId kNotInDictionary{3461, " is not in the dictionary."};
inline constexpr STextId kSpellCheckerCannotStart{3464, "Spell Checker Initialization Error"};

inline constexpr STextId kNoPictureFolder{3530, "Error in the directory structure."};
inline constexpr STextId kNoPictures{3531, "No pictures exist at this time."};

inline constexpr STextId kAskSaveDocument{21107, "Do you want to save your Notebook document?"};

// Indexed by SJournalHistory::Change.
inline constexpr STextId kChangeNames[] = {
    {21601, "Typing"},        {21602, "Delete"}, {21603, "Paste"},
    {21604, "Format Change"}, {21605, "Insert"}, {21606, "Picture Change"},
};
inline constexpr STextId kMenuNotebook{21607, "&Notebook"};
inline constexpr STextId kMenuPlain{21608, "&Plain"};
inline constexpr STextId kMenuBold{21609, "&Bold"};
inline constexpr STextId kMenuItalic{21610, "&Italic"};
inline constexpr STextId kMenuUnderline{21611, "&Underline"};
inline constexpr STextId kMenuBigText{21612, "&Big Text"};
inline constexpr STextId kMenuMediumText{21613, "&Medium Text"};
inline constexpr STextId kMenuSmallText{21614, "&Small Text"};
inline constexpr STextId kMenuFont1{21615, "Font &1"};
inline constexpr STextId kMenuFont2{21616, "Font &2"};
inline constexpr STextId kMenuFont3{21617, "Font &3"};
inline constexpr STextId kMenuJustifyLeft{21618, "&Left Justify"};
inline constexpr STextId kMenuJustifyCenter{21619, "&Center Justify"};
inline constexpr STextId kMenuJustifyRight{21620, "&Right Justify"};
inline constexpr STextId kMenuExtras{21621, "E&xtras"};
inline constexpr STextId kMenuSpellChecker{21622, "&Spell Checker..."};
inline constexpr STextId kMenuCameraPicture{21623, "Load Camera Picture"};
inline constexpr STextId kMenuZoomIn{21624, "Zoom In"};
inline constexpr STextId kMenuZoomOut{21625, "Zoom Out"};
inline constexpr STextId kMenuOpenJournal{21626, "&Open Journal File..."};
inline constexpr STextId kMenuCloseJournal{21627, "&Close Journal"};
inline constexpr STextId kMenuNewJournal{21628, "&New Journal"};
inline constexpr STextId kPrintPreview{21629, "Print Preview"};
inline constexpr STextId kAskLosePage{
    21630, "Your page cannot be saved in Play and Practice.\n\nDo you want to throw it away?"};
inline constexpr STextId kDocumentDamaged{
    21631, "This document was damaged. Here is all that could be read. Please look it over."};
inline constexpr STextId kDraftDamaged{
    21632, "The page that you wrote on last cannot be read any more. Please tell your teacher."};
inline constexpr STextId kPageNotKept{
    21633, "Your page cannot be kept safe right now. Please save it, or tell your teacher."};

inline constexpr STextId kLexiconNotFound{21701, "File not found."};
inline constexpr STextId kLexiconNotOpened{21702, "File could not be opened."};
inline constexpr STextId kLexiconDamaged{21703, "Error in the Lexicon format."};
inline constexpr STextId kLexiconNotWritten{21704, "File Write error."};
inline constexpr STextId kBadWord{21705, "Word is too long or has bad characters."};
inline constexpr STextId kWordAlreadyThere{21706, "This word is already in the dictionary."};
inline constexpr STextId kLexiconNotRead{21707, "File Read error."};
inline constexpr STextId kSkip{21710, "Skip"};
inline constexpr STextId kSkipAll{21711, "Skip all"};
inline constexpr STextId kReplace{21712, "Replace"};
inline constexpr STextId kReplaceAll{21713, "Replace all"};
inline constexpr STextId kViewDictionary{21714, "View dictionary..."};
inline constexpr STextId kSuggestions{21715, "Suggestions:"};
inline constexpr STextId kReplaceWith{21716, "Replace with:"};

}  // namespace text
