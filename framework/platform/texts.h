// The texts of menus and of the dialogs for files and printing.
#pragma once

#include "framework/foundation/text_id.h"

namespace text {

inline constexpr STextId kWouldRunBetterWith{1001, "%s would run better with %s."};
inline constexpr STextId kMustHaveToRun{1003, "%s must have %s to run properly."};
inline constexpr STextId kResourcesFolder{1004, "its complete folder \"resources\""};
inline constexpr STextId kMonitor{1005, "a monitor with %hd by %hd resolution"};
inline constexpr STextId kSmallFonts{1006, "the small system fonts selected"};
inline constexpr STextId kAndLastOne{1007, ", and "};
inline constexpr STextId kQuitProgram{1008, "Quit Program"};
inline constexpr STextId kContinueProgram{1010, "Continue"};

inline constexpr STextId kAllFiles{4020, "All Files"};
inline constexpr STextId kKnownTypes{4022, "Known Types"};
inline constexpr STextId kUntitledFile{4023, "Untitled"};
inline constexpr STextId kCtrlPrefix{4040, "Ctrl+"};
inline constexpr STextId kAltPrefix{4041, "Alt+"};
inline constexpr STextId kShiftPrefix{4042, "Shift+"};
inline constexpr STextId kMenuExit{4043, "E&xit"};
inline constexpr STextId kMenuEdit{4044, "&Edit"};
inline constexpr STextId kMenuUndo{4045, "&Undo"};
inline constexpr STextId kMenuCut{4046, "Cu&t"};
inline constexpr STextId kMenuCopy{4047, "&Copy"};
inline constexpr STextId kMenuPaste{4048, "&Paste"};
inline constexpr STextId kMenuClear{4049, "Cl&ear"};
inline constexpr STextId kMenuSelectAll{4050, "Select A&ll"};
inline constexpr STextId kMenuHelp{4051, "&Help"};
inline constexpr STextId kMenuAbout{4052, "&About %1..."};
inline constexpr STextId kForeignLayout{
    4053,
    "The keyboard is set to %1, whose letters can't be used here.  Please switch it to English."};

inline constexpr STextId kDialogCancel{4101, "&Cancel"};

inline constexpr STextId kPlainPrinterFont{4201, "Arial"};
inline constexpr STextId kPrintingPage{4202, "Printing Page %1"};
inline constexpr STextId kPrinterNotReady{4210, "Error - failed to initialize printer!"};
inline constexpr STextId kNotPrinted{4211, "The document could not be printed."};
inline constexpr STextId kPrintSavedAsFile{
    4212, "No printer was found, so the document was saved as a file:"};
inline constexpr STextId kPrintDialogTitle{4213, "Print"};
inline constexpr STextId kPrinter{4214, "Printer"};
inline constexpr STextId kNoPrinterFound{
    4215, "No printer was found. The pages will be saved as a PDF file."};
inline constexpr STextId kFromPage{4216, "&From page"};
inline constexpr STextId kToPage{4217, "&To page"};
inline constexpr STextId kCopies{4218, "C&opies"};
inline constexpr STextId kPrintDialogPrint{4219, "&Print"};
inline constexpr STextId kPrintSetupTitle{4220, "Print Set-up"};
inline constexpr STextId kPagesAre{4221, "Pages are"};
inline constexpr STextId kUpright{4222, "upright"};
inline constexpr STextId kAcross{4223, "across"};
inline constexpr STextId kPaper{4224, "Paper"};
inline constexpr STextId kPaperLetter{4225, "Letter"};
inline constexpr STextId kPaperA4{4226, "A4"};
inline constexpr STextId kPaperSize{4227, "%1 x %2 mm"};
inline constexpr STextId kRangeReversed{4228,
                                        "The last page to print can't come before the first."};
inline constexpr STextId kDocumentEndsBefore{
    4229, "Nothing was printed, because the document ends before page %1."};
inline constexpr STextId kOpenDialogTitle{4230, "Open"};
inline constexpr STextId kSaveDialogTitle{4231, "Save As"};
inline constexpr STextId kFolderDialogTitle{4232, "Choose a Folder"};
inline constexpr STextId kFileDialogOpen{4233, "&Open"};
inline constexpr STextId kFileDialogSave{4234, "&Save"};
inline constexpr STextId kShowFileType{4235, "Show"};
inline constexpr STextId kFileName{4236, "&Name"};
inline constexpr STextId kNewFolder{4237, "&New Folder"};
inline constexpr STextId kNewFolderTitle{4238, "Create New Folder"};
inline constexpr STextId kFolderNotCreated{4239, "Folder already exists, or can not be created"};
inline constexpr STextId kAskReplaceFile{4240, "%1 already exists. Replace it?"};
inline constexpr STextId kFolderAbove{4241, "Folder above"};
inline constexpr STextId kNoSlashInFileName{
    4242, "A file name can't contain / or \\.  Please choose the folder in the list."};
inline constexpr STextId kUsbStick{4243, "USB stick: %1"};
inline constexpr STextId kYourDocuments{4244, "Your documents"};
inline constexpr STextId kSelectFolder{4245, "&Select"};

inline constexpr STextId kOnly256Colors{4300,
                                        "Unable to load bitmap (only 256 color bitmaps supported)"};

inline constexpr STextId kBoxOk{16950, "&OK"};

}  // namespace text
