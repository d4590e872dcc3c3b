// A folder with media for tests: pools, pictures of one colour, short sounds.
#pragma once

#include <stdlib.h>

#include <fstream>
#include <string>

#include "framework/foundation/string.h"
#include "host/base/files.h"
#include "tests/framework/media/sound/sound_samples.h"

class MediaFolder {
 public:
  MediaFolder() {
    char path[] = "/tmp/media_XXXXXX";
    path_ = std::string(mkdtemp(path)) + "/";
    for (const char* folder : {"DAT", "BMP", "XWV", "XRS", "FXRS"}) {
      host::CreateFolder(path_ + folder);
    }
  }
  ~MediaFolder() { RemoveFolder(path_); }
  MediaFolder(const MediaFolder&) = delete;
  MediaFolder& operator=(const MediaFolder&) = delete;

  const std::string& Path() const { return path_; }

  void AddFile(const std::string& name, const std::string& content) const {
    host::CreateFolders(path_ + name.substr(0, name.rfind('/')));
    std::ofstream(path_ + name, std::ios::binary) << content;
  }

  // A picture for BMP/. The bottom left pixel has index 0, all others `index`.
  void AddPicture(const std::string& name, int width, int height, uint8_t index) const {
    AddDrawing(name, width, height,
               [=](int x, int y) { return x == 0 && y == height - 1 ? 0 : index; });
  }

  // A picture of the colour indexes that `colorAt` answers; y counts from the top.
  template <class ColorAt>
  void AddDrawing(const std::string& name, int width, int height, ColorAt colorAt) const {
    Bytes file;
    const int rowBytes = (width + 3) / 4 * 4;
    Put(file, "BM");
    PutLow(file, 54 + 1024 + rowBytes * height, 4);
    PutLow(file, 0, 4);
    PutLow(file, 54 + 1024, 4);
    for (uint32_t value : {40, width, height}) PutLow(file, value, 4);
    PutLow(file, 1, 2);
    PutLow(file, 8, 2);
    PutLow(file, 0, 4);
    PutLow(file, rowBytes * height, 4);
    for (uint32_t value : {0, 0, 256, 0}) PutLow(file, value, 4);
    for (int i = 0; i < 256; ++i) PutLow(file, i * 0x010101, 4);
    for (int y = height - 1; y >= 0; --y) {  // the bottom row comes first
      for (int x = 0; x < rowBytes; ++x) file.push_back(x < width ? colorAt(x, y) : 0);
    }
    AddFile("BMP/" + name + ".BMP", std::string(file.begin(), file.end()));
  }

  void AddSound(const std::string& name, int samples) const {
    const Bytes file = MakeWave(Bytes(samples, 140));
    AddFile("XWV/" + name + ".XWV", std::string(file.begin(), file.end()));
  }

 private:
  static void RemoveFolder(const std::string& path) {
    for (const host::FolderEntry& entry : host::ListFolder(path)) {
      entry.info.isFolder ? RemoveFolder(path + entry.name + "/")
                          : void(host::RemoveFile(path + entry.name));
    }
    host::RemoveFolder(path);
  }

  std::string path_;
};
