// A data folder for one test, with a class of children, and a program that answers questions as
// told.
#pragma once

#include <gmock/gmock.h>

#include <deque>
#include <filesystem>
#include <string>
#include <vector>

#include "data/database/progress_reports.h"
#include "data/database/result_recorder.h"
#include "data/database/roster_rows.h"
#include "host/base/clock.h"
#include "tests/support/test_folder.h"

class TestDatabaseHost : public SDatabaseHost {
 public:
  // Without an answer that was prepared, it is No.
  bool Ask(SDatabaseQuestion question, const SString& text) override {
    questions.push_back(question);
    lastQuestion = text.view();
    if (onQuestion) onQuestion();
    if (answers.empty()) return false;
    const bool answer = answers.front();
    answers.pop_front();
    return answer;
  }
  void Announce(const SString& text) override { announced.push_back(std::string(text.view())); }
  void BeginBusy() override { ++busy; }
  void EndBusy() override { --busy; }
  void RunIdleStep() override {
    if (onIdle) onIdle();
  }

  std::deque<bool> answers;
  std::vector<SDatabaseQuestion> questions;
  std::string lastQuestion;
  std::vector<std::string> announced;
  std::function<void()> onQuestion, onIdle;
  int busy = 0;
};

class DatabaseTest : public testing::Test {
 protected:
  explicit DatabaseTest(int edition = 3) : store_(SStoreSettings::ForEdition(edition)) {
    store_.SetDataFolder(folder_);
    host::SetClock(&clock_);
  }
  ~DatabaseTest() override {
    host::SetClock(nullptr);
    std::filesystem::remove_all(folder_);
  }

  // People, made in the user store when they are new.
  SLoginNameObj Class(const char* name) {
    SLoginNameObj login;
    EXPECT_TRUE(store_.AddClass(name, &login));
    return login;
  }
  SLoginNameObj Student(const SLoginNameObj& classLogin, const char* first, const char* last) {
    SLoginNameObj login;
    EXPECT_TRUE(store_.AddStudent(classLogin, first, last, &login));
    return login;
  }

  bool Record(const SLoginNameObj& classLogin, const SLoginNameObj& student, SActivity activity,
              int mission, int score, int accuracy = -1) {
    SActivityResult result;
    result.activity = activity;
    result.mission = static_cast<int16_t>(mission);
    result.scoreWpm = static_cast<int16_t>(score);
    result.accuracy = static_cast<int16_t>(accuracy);
    const SDErrorDob errors;
    return recorder_.RecordActivityResult(classLogin, student, result,
                                          activity == kLesson ? &errors : nullptr);
  }

  // Rows that aren't marked deleted.
  int Count(STableQuery& query) {
    EXPECT_TRUE(database_.OpenDatabase());
    const SOpenQuery open(query, SOpenQuery::kRead);
    int count = 0;
    query.SetTag("IDTAG");
    for (query.Top(); !query.Eof(); query.Skip(1)) ++count;
    return count;
  }

  std::string DatabaseFile(const char* name) const {
    return folder_ + "Classes.tpw/Database/" + name;
  }

  host::TestClock clock_;
  const std::string folder_ = MakeTestFolder();
  TestDatabaseHost host_;
  SUserStore store_;
  SProgressDatabase database_{store_, host_};
  RosterRows roster_{database_};
  ResultRecorder recorder_{database_};
  ProgressReports reports_{database_, SFileSpec()};
};
