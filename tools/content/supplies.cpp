#include "tools/content/supplies.h"

#include <sstream>

#include "framework/foundation/data_stream.h"
#include "framework/foundation/stream_src_memory.h"
#include "framework/platform/drawing/palette.h"
#include "host/base/files.h"
#include "tools/content/builder.h"

void BuildPalette(Builder& builder) {
  constexpr char kColors[] = "art/palette.py";
  const std::string list = builder.Work("palette.txt");
  const ProgramResult result = RunProgram(
      {"/usr/bin/python3", "-B", "-c", "import sys, palette; palette.write_txt(sys.argv[1])", list},
      {"PYTHONPATH=" + builder.Source("art")});
  if (!result.succeeded) return builder.Complain(kColors, result.output);

  std::istringstream lines(host::LoadFile(list).value_or(""));
  std::vector<SColor> colors;
  for (int index, red, green, blue; lines >> index >> red >> green >> blue;) {
    colors.push_back(MakeColor(red, green, blue));
  }
  if (colors.size() != SPalette::kLastOwn - SPalette::kFirstOwn + 1) {
    return builder.Complain(kColors, "has another number of colours than the program");
  }

  // From here on the builder itself sees the program's colours.
  static SPalette palette;
  palette.SetOwnColors(colors);
  SetAppPalette(&palette);
  SStreamSrcMemory bytes;
  SDataStream stream(SOpenMode::kWrite, bytes);
  palette.Write(stream);
  stream.Finish();
  builder.Write("resources/_PAL/Default", bytes.Detach());
}

void CopyFonts(Builder& builder) {
  constexpr char kFolder[] = "/usr/share/fonts/truetype/liberation/";
  constexpr const char* kFonts[][2] = {{"LiberationSans-Regular.ttf", "FONT/arialorb.ttf"},
                                       {"LiberationSans-Bold.ttf", "FONT/arialbor.ttf"}};
  for (const auto& [from, to] : kFonts) {
    const auto font = host::LoadFile(std::string(kFolder) + from);
    if (!font) builder.Complain(from, "is missing: the package fonts-liberation has it");
    builder.Write(to, font.value_or(""));
  }
}
