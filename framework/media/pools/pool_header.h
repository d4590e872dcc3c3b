#pragma once

#include "framework/foundation/rect.h"
#include "framework/foundation/string.h"

class SDataStream;

// The properties of a media pool, which stand as text at the head of its file.
struct SPoolHeader {
  struct ResourceFile {
    SString name;       // without extension; empty for none
    bool fast = false;  // lies in the folder "FDLL" instead of "DLL"
  };

  int level = 0;  // 1, 2: the background picture stays when the pool is unloaded; 3: all of it does
  bool largeOverlapped = false;  // how the screen gathers its changed areas, see SScreenPort
  SSize size;                    // of the pool's screen; 0 x 0 when not given
  SString backgroundDib;
  SString transitionEffectDib;
  SString palette;
  SString dibPrefix;  // stands before the names of pictures that are looked up in the resource file
  ResourceFile resources[2];
  int framesPerSecond = 12;
  bool binary = false;  // how the records after the header are written
};

// Reads from HEADER through ENDHEADER. `fileName` is the pool's own, which is also that of a
// resource file without a name. The first fault ends the reading, and what was read before it
// counts. Answers what the fault was, or nothing.
SString ReadPoolHeader(SDataStream& stream, const SString& fileName, SPoolHeader& header);

// Goes to the first record.
void SkipPoolHeader(SDataStream& stream);
