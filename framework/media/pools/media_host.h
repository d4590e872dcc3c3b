#pragma once

#include "framework/foundation/string.h"

// What media pools need of the program around them. Tools use pools without one: nobody is asked
// anything then.

// The application's folders by key, and their names on disk below a common root.
struct SMediaFolder {
  const char* key;
  const char* name;
};
inline constexpr SMediaFolder kMediaFolders[] = {
    {"DAT", "DAT"}, {"MOV", "MOV"},   {"BMP", "BMP"},   {"XWV", "XWV"},
    {"DLL", "XRS"}, {"FDLL", "FXRS"}, {"FONT", "FONT"},
};

// The path of a file in one of the application's folders: "DAT" for pools, "BMP" for pictures,
// "XWV" for sounds, "DLL" and "FDLL" for resource files.
SString MediaPath(const char* folder, const SString& name, const char* extension);
// The root for a tool.
void SetMediaRoot(const SString& folder);

bool IsProgramRunning();  // its event loop
// Tells the user of a fault in the content, each text once in a run. The box comes with the next
// idle step, since such faults are met in the midst of drawing.
void TellUser(const SString& text);
// "No" ends the program, as a failure.
void AskToContinue(const SString& text);
// Ends it in any case.
void EndProgram(const SString& reason);
