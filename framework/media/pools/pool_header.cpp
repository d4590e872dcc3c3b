#include "framework/media/pools/pool_header.h"

#include "framework/media/pools/dat_line.h"

namespace {

constexpr int kBinaryVersion = 3;

void ReadResourceFile(SDatLine& line, const SString& fileName, SPoolHeader::ResourceFile& file) {
  const SString name = line.OptionalText(8);
  file.name = name.IsEmpty() ? fileName : name;
  file.fast = line.OptionalWord("fast", 4);
}

// False for a keyword that doesn't belong into a header.
bool ReadProperty(SDatLine& line, const SString& fileName, SPoolHeader& header) {
  SPoolHeader read = header;
  if (line.Is("BACKGROUNDDIB")) {
    read.backgroundDib = line.Text(20);
  } else if (line.Is("TRANSITIONEFFECTDIB")) {
    read.transitionEffectDib = line.Text(20);
  } else if (line.Is("LEVEL")) {
    read.level = line.Number(0, 4);
  } else if (line.Is("PALETTE")) {
    read.palette = line.Text(20);
  } else if (line.Is("SIZE")) {
    read.size.cx = line.Number(0, 640);
    read.size.cy = line.Number(0, 480);
  } else if (line.Is("RESOURCEDLL")) {
    ReadResourceFile(line, fileName, read.resources[0]);
  } else if (line.Is("RESOURCEDLL2")) {
    ReadResourceFile(line, fileName, read.resources[1]);
  } else if (line.Is("REPAINTMETHOD")) {
    read.largeOverlapped = line.OptionalWord("LARGEOVERLAPPED", 20);
  } else if (line.Is("BINARY")) {
    read.binary = line.Number(0, 32767) == kBinaryVersion;
    if (!read.binary) {
      line.Fail(SString().Format("Error: [%s] Binary Dat file is the wrong version!", fileName));
    }
  } else if (line.Is("DIBPREFIX")) {
    read.dibPrefix = line.Text(32);
  } else if (line.Is("FRAMES_PER_SECOND")) {
    read.framesPerSecond = line.Number(1, 200);
  } else if (line.Is("DIBCOUNT") || line.Is("SOUNDCOUNT") || line.Is("ANIMATIONCOUNT")) {
    line.Number(0, 32767);  // the pool grows as it needs
  } else {
    return false;
  }
  if (line.GetError().IsEmpty()) header = read;
  line.Finish();
  return true;
}

}  // namespace

SString ReadPoolHeader(SDataStream& stream, const SString& fileName, SPoolHeader& header) {
  bool open = false;
  SDatLine line({}, fileName);
  while (SDatLine::Read(stream, fileName, line)) {
    const bool atEnd = line.Is("ENDHEADER");
    if (line.Is("HEADER")) {
      open = true;
      line.Finish();
    } else if (atEnd) {
      line.Finish();
    } else if (!ReadProperty(line, fileName, header)) {
      line.Fail(
          SString().Format(open ? "Error: [%s] unknown or illegal token \"%s\" in HEADER.\r"
                                  "       Did you forget the ENDHEADER keyword?"
                                : "Error: [%s] unknown or illegal token \"%s\" before HEADER.\r"
                                  "       HEADER must come first.",
                           fileName, line.GetKeyword()));
    }
    if (atEnd || !line.GetError().IsEmpty()) return line.GetError();
  }
  return {};
}

void SkipPoolHeader(SDataStream& stream) {
  SDatLine line({}, {});
  while (SDatLine::Read(stream, {}, line) && !line.Is("ENDHEADER")) {
  }
}
