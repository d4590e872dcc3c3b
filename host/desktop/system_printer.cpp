#include "host/desktop/system_printer.h"

#include <langinfo.h>
#include <locale.h>

#include "host/base/files.h"
#include "host/base/folders.h"
#include "host/base/text.h"
#include "host/desktop/print_server.h"

namespace host {
namespace {

// Every country uses either Letter or A4.
Paper GetCountrysPaper() {
  const locale_t place = newlocale(LC_PAPER_MASK, "", nullptr);
  if (!place) return kLetterPaper;
  // The answer is a number of millimetres in place of a text; only its lower half counts.
  const auto height = reinterpret_cast<intptr_t>(nl_langinfo_l(_NL_PAPER_HEIGHT, place)) & 0xFFFF;
  freelocale(place);
  return height == 297 ? kA4Paper : kLetterPaper;
}

}  // namespace

std::vector<PrintQueue> SystemPrinter::FindQueues() {
  const Paper paper = GetCountrysPaper();
  std::vector<PrintQueue> queues = ListPrintQueues(paper);
  if (queues.empty()) queues.push_back({.paper = paper});
  return queues;
}

std::string SystemPrinter::NewFile(const std::string& title, const PrintQueue& queue) {
  std::string name;
  for (const char c : title) {
    const bool plain = static_cast<uint8_t>(c) >= ' ' && c != '/' && c != '\\' && c != ':';
    name += plain ? c : ' ';
  }
  name = ToUtf8(name.substr(0, 60));
  if (name.find_first_not_of(" .") == std::string::npos) name = "Printout";

  // On its way to a queue nobody needs to see it.
  const std::string folder = queue.name.empty() ? DocumentsFolder() : DataFolder();
  for (int number = 1; number < 1000; ++number) {
    const std::string path =
        folder + name + (number > 1 ? " " + std::to_string(number) : "") + ".pdf";
    FileInfo info;
    if (GetFileInfo(path, &info) == FileError::kNotFound) {
      return CreateFile(path) ? path : "";
    }
  }
  return "";
}

Printer::Delivery SystemPrinter::Send(const std::string& path, const std::string& title,
                                      const PrintQueue& queue) {
  if (queue.name.empty()) return {true, path};
  return {SendToPrintQueue(queue, path, title), ""};
}

}  // namespace host
