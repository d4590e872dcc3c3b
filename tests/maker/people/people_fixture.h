#pragma once

#include <sys/wait.h>
#include <unistd.h>

#include <functional>
#include <vector>

#include "maker/people/people_index.h"
#include "maker/people/user_store.h"
#include "tests/framework/foundation/scratch_folder.h"

// Answers every question with `answer` and keeps the texts.
struct RecordingDialogs : SStoreDialogs {
  void Announce(const SString& text) override { texts.push_back(text); }
  bool Ask(SStoreQuestion, const SString& text) override {
    texts.push_back(text);
    return answer;
  }
  std::vector<SString> texts;
  bool answer = false;
};

// A store in a new, empty data folder.
class People : public ScratchFolder {
 protected:
  People() { store_.SetDataFolder(folder_); }

  SLoginNameObj AddStudent(const char* first, const char* last = "") {
    SLoginNameObj student;
    EXPECT_TRUE(store_.AddStudent(class_, first, last, &student));
    return student;
  }
  SLoginList ReadStudents(const SLoginNameObj& classLogin = MakeDefaultClassLogin()) {
    SLoginList list;
    EXPECT_TRUE(store_.ReadStudentList(&list, classLogin));
    return list;
  }
  // As "Ann Lee>AnnLee", in the order of the list.
  static std::vector<std::string> Describe(const SLoginList& list) {
    std::vector<std::string> lines;
    for (const auto& person : list) {
      lines.push_back(std::string(person.GetDisplayName()) + ">" + person.folderName.c_str());
    }
    return lines;
  }

  RecordingDialogs dialogs_;
  SUserStore store_{{}, &dialogs_};
  const SLoginNameObj class_ = MakeDefaultClassLogin();
};
