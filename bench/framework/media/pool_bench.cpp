#include <benchmark/benchmark.h>

#include <string>

#include "framework/media/pools/media_host.h"
#include "framework/media/pools/pool_file.h"
#include "host/base/files.h"
#include "host/base/folders.h"

namespace {

// A text pool of about 1,000 records: 50 pictures, 50 sounds, 50 animations with 17 frames each.
std::string MakePool() {
  std::string text = "HEADER\r\nSIZE 640 442\r\nENDHEADER\r\n";
  for (int i = 0; i < 50; ++i) {
    const std::string n = std::to_string(i);
    text += "DIB PICTURE_" + n + " PIC" + n + " 0 0\r\nSOUND SOUND_" + n + " SND" + n + " R 1\r\n";
  }
  for (int i = 0; i < 50; ++i) {
    text += "ANIMATION MOVE_" + std::to_string(i) + " 3\r\nBEGIN START\r\n";
    for (int frame = 0; frame < 17; ++frame) {
      text += "FRAME PICTURE_" + std::to_string((i + frame) % 50) + " 83 10 -20 - - 0\r\n";
    }
  }
  return text;
}

void LoadPoolOf1000Records(benchmark::State& state) {
  const std::string root = host::TempFolder() + "pool_bench/";
  host::CreateFolders(root + "DAT");
  host::SaveFile(root + "DAT/BENCH.DAT", MakePool());
  SetMediaRoot(root);
  SPoolFile pool("BENCH");
  for (auto _ : state) {
    if (!pool.Load()) state.SkipWithError("not loaded");
    pool.Unload();
  }
  host::RemoveFile(root + "DAT/BENCH.DAT");
  host::RemoveFolder(root + "DAT");
  host::RemoveFolder(root);
}
BENCHMARK(LoadPoolOf1000Records)->Unit(benchmark::kMicrosecond);

}  // namespace
