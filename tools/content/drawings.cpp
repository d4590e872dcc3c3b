#include "tools/content/drawings.h"

#include <cstring>
#include <filesystem>

#include "framework/foundation/file_spec.h"
#include "framework/foundation/file_type.h"
#include "framework/platform/drawing/packed_dib.h"
#include "host/base/files.h"
#include "tools/content/builder.h"

namespace {

// Each script draws into a folder of its own, so what it no longer draws is found and dropped.
constexpr char kDrawn[] = "art/";
constexpr char kCursors[] = "resources/_CUR/";

std::vector<std::string> ListFiles(const std::string& folder, std::string_view extension) {
  std::vector<std::string> names;
  for (const host::FolderEntry& entry : host::ListFolder(folder)) {
    if (!entry.info.isFolder && entry.name.ends_with(extension)) names.push_back(entry.name);
  }
  return names;
}

std::string Stem(const std::string& name) { return name.substr(0, name.rfind('.')); }

// The last line of a traceback, which says what happened.
std::string LastLine(const std::string& text) {
  const size_t end = text.find_last_not_of('\n') + 1;
  const size_t start = end ? text.rfind('\n', end - 1) + 1 : 0;
  return text.substr(start, end - start);
}

void RunScript(Builder& builder, const std::string& script, const std::string& modules) {
  const std::string name = "art/pools/" + script;
  const std::string folder = builder.Work(kDrawn + Stem(script) + '/');
  const std::string hash = HashOf(modules + builder.ReadSource(name));
  if (host::LoadFile(folder + "hash") == hash) return;

  host::CreateFolders(folder);
  host::RemoveFile(folder + "hash");
  std::filesystem::remove_all(folder + "DAT");
  const ProgramResult drawing =
      RunProgram({"/usr/bin/python3", "-B", builder.Source(name)}, {"CONTENT_OUT=" + folder});
  if (!drawing.succeeded) return builder.Complain(name, LastLine(drawing.output));
  host::SaveFile(folder + "hash", hash);
}

// A picture as resource files hold it: 54 bytes that nobody reads, a header that says "top row
// first, colours of the application palette", and the rows.
std::vector<uint8_t> ToResource(const SDibBlock& dib) {
  constexpr size_t kPrefix = 54;
  const SDibHeader from = *ReadDibHeader(dib);
  SDibHeader header = from;
  header.height = -from.Rows();
  header.colorsUsed = header.colorsImportant = 1;

  const size_t rowBytes = from.RowBytes();
  std::vector<uint8_t> resource(kPrefix + header.PixelOffset());
  std::memcpy(&resource[kPrefix], &header, sizeof header);
  for (int32_t y = 0; y < from.Rows(); ++y) {
    const int32_t row = from.height < 0 ? y : from.Rows() - 1 - y;
    const uint8_t* const start = &dib[from.PixelOffset() + row * rowBytes];
    resource.insert(resource.end(), start, start + rowBytes);
  }
  return resource;
}

void PackPool(Builder& builder, const std::string& drawn, const std::string& pool) {
  builder.Write("DAT/" + pool + ".DAT",
                host::LoadFile(drawn + "DAT/" + pool + ".DAT").value_or(""));

  const std::string folder = drawn + "pictures/" + pool + '/';
  std::vector<Builder::Resource> pictures;
  for (const std::string& name : ListFiles(folder, ".bmp")) {
    const auto dib = LoadDib(SFileSpec((folder + name).c_str()));
    if (!dib || ReadDibHeader(*dib)->bitCount != 8) {
      builder.Complain(pool, "picture \"" + name + "\" is no bitmap of 256 colours");
      continue;
    }
    pictures.push_back({FourCode("xbmp"), static_cast<int16_t>(pictures.size() + 1), Stem(name),
                        ToResource(*dib)});
  }
  builder.WriteContainer("XRS/" + pool + ".xrs", pictures);
}

}  // namespace

void DrawPictures(Builder& builder) {
  std::string modules;
  for (const std::string& module : ListFiles(builder.Source("art/"), ".py")) {
    modules += builder.ReadSource("art/" + module);
  }
  const auto scripts = ListFiles(builder.Source("art/pools/"), ".py");
  RunParallel(scripts.size(), [&](size_t i) { RunScript(builder, scripts[i], modules); });
}

void PackPools(Builder& builder) {
  for (const std::string& script : ListFiles(builder.Source("art/pools/"), ".py")) {
    const std::string drawn = builder.Work(kDrawn + Stem(script) + '/');
    for (const std::string& file : ListFiles(drawn + "DAT/", ".DAT")) {
      PackPool(builder, drawn, Stem(file));
    }
    for (const std::string& file : ListFiles(drawn + kCursors, "")) {
      builder.Write(kCursors + file, host::LoadFile(drawn + kCursors + file).value_or(""));
    }
  }
}
