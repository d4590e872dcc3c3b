#include "host/desktop/print_server.h"

#include <cups/cups.h>
#include <dlfcn.h>

#include <algorithm>
#include <cmath>
#include <map>
#include <memory>
#include <optional>
#include <span>

#include "host/base/text.h"

namespace host {
namespace {

constexpr int kPatience = 3000;         // ms
constexpr int kLibrarysOwnWait = 1000;  // ms, at each request, before our limit begins to count
constexpr double kUnitsPerPoint = 2540.0 / 72;  // papers are measured in hundredths of a millimetre

// The functions of the library, by their own names.
struct Library {
  void* const handle = dlopen("libcups.so.2", RTLD_LAZY);
  bool isWhole = handle != nullptr;

  void* Find(const char* name) {
    void* const function = handle ? dlsym(handle, name) : nullptr;
    if (!function) isWhole = false;
    return function;
  }

#define FUNCTION(name) decltype(&::name) name = reinterpret_cast<decltype(&::name)>(Find(#name))
  FUNCTION(cupsAddOption);
  FUNCTION(cupsDoRequest);
  FUNCTION(cupsEncryption);
  FUNCTION(cupsFreeDests);
  FUNCTION(cupsFreeOptions);
  FUNCTION(cupsGetDests2);
  FUNCTION(cupsPrintFile2);
  FUNCTION(cupsServer);
  FUNCTION(cupsSetPasswordCB2);
  FUNCTION(cupsSetServer);
  FUNCTION(httpClose);
  FUNCTION(httpConnect2);
  FUNCTION(httpSetTimeout);
  FUNCTION(ippAddStrings);
  FUNCTION(ippDelete);
  FUNCTION(ippFirstAttribute);
  FUNCTION(ippGetInteger);
  FUNCTION(ippGetName);
  FUNCTION(ippGetString);
  FUNCTION(ippNewRequest);
  FUNCTION(ippNextAttribute);
  FUNCTION(ippPort);
  FUNCTION(pwgMediaForLegacy);
  FUNCTION(pwgMediaForPPD);
  FUNCTION(pwgMediaForPWG);
  FUNCTION(pwgMediaForSize);
#undef FUNCTION
};

const Library& Cups() {
  static const Library library;
  return library;
}

using Connection = std::unique_ptr<http_t, decltype(&httpClose)>;

// Null when there is no server to talk to.
Connection Connect() {
  const Library& cups = Cups();
  if (!cups.isWhole) return {nullptr, nullptr};
  cups.cupsSetServer(nullptr);  // the settings may name another one by now
  // The library would ask at a terminal that nobody looks at, and wait there.
  cups.cupsSetPasswordCB2(
      [](const char*, http_t*, const char*, const char*, void*) -> const char* { return nullptr; },
      nullptr);
  Connection server(cups.httpConnect2(cups.cupsServer(), cups.ippPort(), nullptr, AF_UNSPEC,
                                      cups.cupsEncryption(), /*blocking=*/1, kPatience, nullptr),
                    cups.httpClose);
  if (server) {
    cups.httpSetTimeout(server.get(), (kPatience - kLibrarysOwnWait) / 1000.0, nullptr, nullptr);
  }
  return server;
}

bool Answers(http_t* server) {
  const Library& cups = Cups();
  ipp_t* const answer =
      cups.cupsDoRequest(server, cups.ippNewRequest(IPP_OP_CUPS_GET_DEFAULT), "/");
  const bool hasAnswered = answer != nullptr;
  cups.ippDelete(answer);
  return hasAnswered;
}

// A paper goes by three kinds of names: "iso_a4_210x297mm", "iso-a4", "A4".
std::optional<Paper> FindPaper(const std::string& name) {
  const Library& cups = Cups();
  for (const auto find : {cups.pwgMediaForPWG, cups.pwgMediaForLegacy, cups.pwgMediaForPPD}) {
    if (const pwg_media_t* media = find(name.c_str())) {
      return PaperOfSize(std::lround(media->width / kUnitsPerPoint),
                         std::lround(media->length / kUnitsPerPoint));
    }
  }
  return std::nullopt;
}

std::string NameOf(const Paper& paper) {
  const pwg_media_t* media = Cups().pwgMediaForSize(std::lround(paper.width * kUnitsPerPoint),
                                                    std::lround(paper.height * kUnitsPerPoint));
  return media ? media->pwg : "";
}

// What the library's list of queues leaves out.
struct QueueSetup {
  std::string paperName;
  bool isServersDefault = false;
};

// The setups by the names of their queues; nothing when the server doesn't answer.
std::optional<std::map<std::string, QueueSetup>> AskForSetups(http_t* server) {
  const Library& cups = Cups();
  constexpr const char* kWanted[] = {"printer-name", "printer-type", "media-default"};
  ipp_t* const request = cups.ippNewRequest(IPP_OP_CUPS_GET_PRINTERS);
  cups.ippAddStrings(request, IPP_TAG_OPERATION, IPP_TAG_KEYWORD, "requested-attributes",
                     std::size(kWanted), nullptr, kWanted);
  const std::unique_ptr<ipp_t, decltype(&ippDelete)> answer(
      cups.cupsDoRequest(server, request, "/"), cups.ippDelete);
  if (!answer) return std::nullopt;

  std::map<std::string, QueueSetup> setups;
  ipp_attribute_t* attribute = cups.ippFirstAttribute(answer.get());
  while (attribute) {
    std::string name;
    QueueSetup setup;
    // An attribute without a name parts one queue from the next.
    for (; cups.ippGetName(attribute); attribute = cups.ippNextAttribute(answer.get())) {
      const std::string_view key = cups.ippGetName(attribute);
      const char* const text = cups.ippGetString(attribute, 0, nullptr);
      if (key == "printer-name" && text) name = text;
      if (key == "media-default" && text) setup.paperName = text;
      if (key == "printer-type") {
        setup.isServersDefault = cups.ippGetInteger(attribute, 0) & CUPS_PRINTER_DEFAULT;
      }
    }
    setups[name] = setup;
    attribute = cups.ippNextAttribute(answer.get());
  }
  return setups;
}

// A paper in the user's own settings goes before the server's.
PrintQueue MakeQueue(const cups_dest_t& destination, const Paper& serversPaper) {
  PrintQueue queue{destination.name, serversPaper};
  for (const cups_option_t& option : std::span(destination.options, destination.num_options)) {
    if (EqualNoCase(option.name, "media") || EqualNoCase(option.name, "PageSize")) {
      queue.paper = FindPaper(option.value).value_or(queue.paper);
    } else {
      queue.options[option.name] = option.value;
    }
  }
  return queue;
}

}  // namespace

std::vector<PrintQueue> ListPrintQueues(const Paper& otherwise) {
  const Connection server = Connect();
  if (!server) return {};
  auto setups = AskForSetups(server.get());
  if (!setups) return {};

  // The destinations include the printers that announce themselves in the network.
  cups_dest_t* destinations = nullptr;
  const int count = Cups().cupsGetDests2(server.get(), &destinations);
  const std::span all(destinations, count);
  // The user's own default may name a queue that was removed.
  const bool hasDefault = std::ranges::any_of(all, &cups_dest_t::is_default);
  std::vector<PrintQueue> queues;
  for (const cups_dest_t& destination : all) {
    if (destination.instance) continue;  // the same queue once more, with other settings
    const QueueSetup& setup = (*setups)[destination.name];
    const bool isUsual = hasDefault ? destination.is_default : setup.isServersDefault;
    queues.insert(isUsual ? queues.begin() : queues.end(),
                  MakeQueue(destination, FindPaper(setup.paperName).value_or(otherwise)));
  }
  Cups().cupsFreeDests(count, destinations);
  return queues;
}

bool SendToPrintQueue(const PrintQueue& queue, const std::string& path, const std::string& title) {
  const Connection server = Connect();
  // Left without an answer, the library tries again on a connection of its own, for a minute.
  if (!server || !Answers(server.get())) return false;
  const Library& cups = Cups();
  cups_option_t* options = nullptr;
  int count = cups.cupsAddOption("media", NameOf(queue.paper).c_str(), 0, &options);
  for (const auto& [name, value] : queue.options) {
    count = cups.cupsAddOption(name.c_str(), value.c_str(), count, &options);
  }
  const int job = cups.cupsPrintFile2(server.get(), queue.name.c_str(), path.c_str(),
                                      ToUtf8(title).c_str(), count, options);
  cups.cupsFreeOptions(count, options);
  return job != 0;
}

}  // namespace host
