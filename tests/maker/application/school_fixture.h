#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <functional>
#include <map>
#include <memory>
#include <string>

#include "framework/foundation/dob_file.h"
#include "framework/platform/events/msg.h"
#include "framework/platform/events/msg_queue.h"
#include "maker/people/options_files.h"
#include "tests/framework/foundation/scratch_folder.h"
#include "tests/maker/application/school_app.h"
#include "tests/support/call_later.h"
#include "tests/support/scripted_desktop.h"

// Runs that program on a scripted desktop, in a folder of its own for each test.
class School : public ScratchFolder {
 protected:
  School() {
    SchoolApp::UseFolder(folder_);
    store_.SetDataFolder(host::DataFolder());
    Check("leave", [] { PostMsg(std::make_unique<SCommandMsg>(kCmdOtherStudent)); });
  }

  // Runs the program to the end of the script. Each `check` in it calls the function of that name.
  void Run(const std::string& script) {
    host::ScriptedDesktop desktop(script);
    for (const auto& [name, function] : checks_) desktop.OnCheck(name, function);
    ASSERT_TRUE(StartApplication(std::make_unique<SchoolApp>(change_), ""));
    TheApp()->Run();
    DestroyApplication();
    EXPECT_TRUE(desktop.IsDone());
  }
  void Check(const std::string& name, std::function<void()> function) {
    checks_[name] = std::move(function);
  }

  // Steps in which a child types its name on the log-on page, over whatever stands there.
  static std::string LogOn(const std::string& first, const std::string& last) {
    const std::string select = "key Home\nkey Shift+End\ntype ";
    return "open LOGIN\nwait 200\nclick 250 378\n" + select + first + "\nclick 250 421\n" + select +
           last + "\nkey Alt+C\n" + host::kYesIfNew;
  }
  // A student's turn: he logs on, does some work, and makes room for the next one.
  static std::string Turn(const std::string& first, const std::string& last) {
    return LogOn(first, last) + "open MAIN\ncheck work\ncheck leave\n";
  }

  static SOrbApp& App() { return SOrbApp::Get(); }

  // A file of a student, seen from outside.
  SFileSpec StudentFile(const SLoginNameObj& student, const char* name) {
    SFileSpec file = store_.GetUserFolder(&class_, &student);
    file.SetChild(name);
    return file;
  }
  // Changes the options that hold for everybody, or for one student.
  void ChangeOptions(const std::function<void(STeacherOptionsDob&)>& change,
                     const SLoginNameObj* student = nullptr) {
    const SLoginNameObj* classLogin = student ? &class_ : nullptr;
    STeacherOptionsDob options;
    ASSERT_TRUE(AccessTeacherOptionsFile(store_, classLogin, student, options));
    change(options);
    ASSERT_TRUE(SaveDobMerged(options, GetOptionsFilePath(store_, classLogin, student)));
  }
  SLoginNameObj AddStudent(const char* first, const char* last) {
    SLoginNameObj student;
    EXPECT_TRUE(store_.AddStudent(class_, first, last, &student));
    return student;
  }

  std::function<void(SMakerSettings&)> change_;
  std::map<std::string, std::function<void()>> checks_;
  SUserStore store_;
  const SLoginNameObj class_ = MakeDefaultClassLogin();
};
