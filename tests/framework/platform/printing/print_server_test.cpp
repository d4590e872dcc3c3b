// From the print dialog to a real print server, which the test starts in a folder of its own.
#include "host/desktop/print_server.h"

#include <gmock/gmock.h>
#include <signal.h>
#include <sys/prctl.h>
#include <sys/socket.h>
#include <sys/un.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <fstream>
#include <thread>

#include "framework/platform/printing/print_text_job.h"
#include "host/base/files.h"
#include "host/desktop/system_printer.h"
#include "tests/framework/platform/test_application.h"

namespace {

using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;

// Two queues, "Hall" with A4 and "Office" with Letter. Both are halted, so that what arrives stays
// in the server's folder.
class PrintServerTest : public ApplicationTest {
 protected:
  PrintServerTest() : root_(folder_ + "/cups") {
    for (const char* name : {"/ppd", "/spool", "/mime"}) {
      std::filesystem::create_directories(root_ + name);
    }
    std::ofstream places(root_ + "/cups-files.conf");
    for (const char* name : {"ServerRoot", "StateDir", "CacheDir", "DataDir"}) {
      places << name << " " << root_ << "\n";
    }
    for (const char* name : {"RequestRoot", "TempDir"})
      places << name << " " << root_ << "/spool\n";
    for (const char* name : {"ErrorLog", "AccessLog", "PageLog", "Printcap"}) {
      places << name << " " << root_ << "/" << name << "\n";
    }
    std::ofstream(root_ + "/cupsd.conf")
        << "Listen " << root_ << "/socket\nBrowsing No\nDirtyCleanInterval 0\n"
        << "<Policy default>\n<Limit All>\nOrder deny,allow\n</Limit>\n</Policy>\n";
    std::ofstream(root_ + "/mime/mime.types") << "application/pdf string(0,%PDF)\n";
    setenv("CUPS_SERVER", (root_ + "/socket").c_str(), 1);
    setenv("PRINTER", "Removed", 1);
    desktop_.SetPrinter(printer_);
  }
  ~PrintServerTest() override {
    if (server_ > 0) {
      kill(server_, SIGKILL);
      waitpid(server_, nullptr, 0);
    }
    unsetenv("CUPS_SERVER");
    unsetenv("PRINTER");
  }

  void StartServer(const std::string& defaultQueue = "") {
    AddQueue("Hall", "A4", "595 842", defaultQueue);
    AddQueue("Office", "Letter", "612 792", defaultQueue);
    std::string program = CHECKOUT "/build/print_server/usr/sbin/cupsd";
    if (!std::filesystem::exists(program)) program = "/usr/sbin/cupsd";
    const std::string settings = root_ + "/cupsd.conf", files = root_ + "/cups-files.conf";
    server_ = fork();
    if (server_ == 0) {
      prctl(PR_SET_PDEATHSIG, SIGKILL);  // a script that fails ends the test on the spot
      execl(program.c_str(), "cupsd", "-f", "-c", settings.c_str(), "-s", files.c_str(), nullptr);
      _exit(1);
    }
    ASSERT_TRUE(WaitUntil([&] { return !FindQueues().empty(); }))
        << program << " doesn't answer: " << host::LoadFile(root_ + "/ErrorLog").value_or("");
  }

  // The names of the queues, without printers that announce themselves in the network of whoever
  // runs this.
  std::vector<std::string> FindQueues() {
    std::vector<std::string> names;
    for (const host::PrintQueue& queue : printer_.FindQueues()) {
      if (queue.name == "Hall" || queue.name == "Office") names.push_back(queue.name);
    }
    return names;
  }

  // What the server has noted of its nth job, the size of the page, and the text on it.
  std::string Describe(int job) {
    const std::string notes = root_ + "/spool/c0000" + std::to_string(job);
    const std::string page = root_ + "/spool/d0000" + std::to_string(job) + "-001";
    EXPECT_TRUE(WaitUntil([&] { return std::filesystem::exists(notes); }));
    const std::string seen = root_ + "/seen";
    const std::string look = "(pdfinfo " + page + " && pdftotext " + page + " -) >" + seen;
    EXPECT_EQ(std::system(look.c_str()), 0);
    return host::LoadFile(notes).value_or("") + host::LoadFile(seen).value_or("");
  }

  const std::string root_;
  host::SystemPrinter printer_;
  pid_t server_ = 0;

 private:
  void AddQueue(const std::string& name, const std::string& paper, const std::string& size,
                const std::string& defaultQueue) {
    const std::string tag = name == defaultQueue ? "DefaultPrinter" : "Printer";
    std::ofstream(root_ + "/printers.conf", std::ios::app)
        << "<" << tag << " " << name << ">\nDeviceURI file:///dev/null\nState Stopped\n"
        << "Accepting Yes\n</" << tag << ">\n";
    std::ofstream(root_ + "/ppd/" + name + ".ppd")
        << "*PPD-Adobe: \"4.3\"\n*cupsFilter: \"application/pdf 0 -\"\n"
        << "*OpenUI *PageSize: PickOne\n*DefaultPageSize: " << paper << "\n*PageSize " << paper
        << ": \"\"\n*CloseUI: *PageSize\n*PaperDimension " << paper << ": \"" << size << "\"\n"
        << "*ImageableArea " << paper << ": \"0 0 " << size << "\"\n";
  }

  static bool WaitUntil(const std::function<bool()>& condition) {
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(30);
    while (!condition()) {
      if (std::chrono::steady_clock::now() > end) return false;
      std::this_thread::sleep_for(std::chrono::milliseconds(20));
    }
    return true;
  }
};

TEST_F(PrintServerTest, ThePageArrivesAtTheChosenQueueOnItsPaper) {
  ASSERT_NO_FATAL_FAILURE(StartServer("Hall"));
  app_->GetPrefs().SetValue("PRINT", "PRINTER", "Removed");
  app_->onRun = [] {
    for (int i = 0; i < 4; ++i) {
      SPrinter printer;  // as after a new start
      struct Job : SPrintJob {
        using SPrintJob::SPrintJob;
        bool PrintPage(int16_t, SPrinterPort& port) override {
          port.DrawTextAt("Zo\xEB types well", 72, 72);
          return true;
        }
      };
      Job("Report", nullptr, &printer).Print();
    }
  };
  const std::string open = "open Print\n", print = "key Alt+P\nwait 100\n";
  const std::string next = "key Down\nkey Down\nkey Return\nwait 100\n";
  const std::string office = "key Shift+Tab\nkey Shift+Tab\n" + next + "picture printers.png\n";
  Play(open + print + open + office + print + open + "key Shift+Tab\n" + next + print + open +
       print);

  const auto onA4 = AllOf(HasSubstr("iso_a4"), HasSubstr("595 x 842"));
  const auto onLetter = AllOf(HasSubstr("na_letter"), HasSubstr("612 x 792"));
  EXPECT_THAT(Describe(1), AllOf(HasSubstr("/Hall"), onA4, HasSubstr("Zoë types well")));
  EXPECT_THAT(Describe(2), AllOf(HasSubstr("/Office"), onLetter));
  EXPECT_THAT(Describe(3), AllOf(HasSubstr("/Office"), onA4));
  EXPECT_THAT(Describe(4), AllOf(HasSubstr("/Office"), onA4));
}

TEST_F(PrintServerTest, WithoutAnAnswerTheDocumentBecomesAFile) {
  ASSERT_NO_FATAL_FAILURE(StartServer("Office"));
  EXPECT_THAT(FindQueues(), ElementsAre("Office", "Hall"));
  kill(server_, SIGSTOP);

  const std::string documents = folder_ + "/Données";
  std::filesystem::create_directory(documents);
  std::ofstream(folder_ + "/config/user-dirs.dirs")
      << "XDG_DOCUMENTS_DIR=\"" << documents << "\"\n";
  app_->GetPrefs().SetValue("PRINT", "PRINTER", "Hall");
  app_->onRun = [] { SPrintTextJob("Hello").Print(); };
  Play(
      "open Print\npicture no_printer.png\nkey Return\nopen message box\npicture saved.png\nkey "
      "Return");
  EXPECT_TRUE(std::filesystem::exists(documents + "/Printout.pdf"));
  EXPECT_EQ(app_->GetPrefs().GetValueOr("PRINT", "PRINTER", ""), "Hall");
}

// On a connection that the library opens by itself it would wait for a minute.
TEST_F(PrintServerTest, AServerThatFallsSilentBehindTheDialogIsCalledOnlyOnce) {
  const int silent = socket(AF_UNIX, SOCK_STREAM | SOCK_NONBLOCK, 0);
  sockaddr_un address{.sun_family = AF_UNIX};
  (root_ + "/socket").copy(address.sun_path, sizeof address.sun_path - 1);
  ASSERT_EQ(bind(silent, reinterpret_cast<sockaddr*>(&address), sizeof address), 0);
  ASSERT_EQ(listen(silent, 10), 0);
  std::ofstream(root_ + "/page.pdf") << "%PDF";

  EXPECT_FALSE(host::SendToPrintQueue({"Hall", host::kA4Paper}, root_ + "/page.pdf", "Report"));
  int calls = 0;
  while (close(accept(silent, nullptr, nullptr)) == 0) ++calls;
  EXPECT_EQ(calls, 1);
  close(silent);
}

}  // namespace
