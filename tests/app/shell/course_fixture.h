// A student on his way through the course, without the typing.
#pragma once

#include "framework/controls/behaviour/control.h"
#include "tests/app/shell/product_fixture.h"

class CourseFixture : public ProductTest {
 protected:
  static IControl& Control(uint16_t id) { return *App().GetMainScreen()->GetControl(id); }

  static void CompleteMission() {
    for (int activity : {kRadeduvezOrididu, kZivAdavevi, kLesson, kJournal, kRodururu, kDareZovez,
                         kZidoviduziDadeva}) {
      App().GetProgress().SetActivityDone(activity, App().GetMission(), true);
    }
  }
  static void ShowBoardAgain() { App().GetMainScreen()->GoToScreen("MAIN"); }

  // The activities of all results, in the order in which they were recorded.
  static std::vector<int> GetResults() {
    std::vector<int> activities;
    STPWDBMasterResQuery& query = App().GetDatabase().GetResults();
    const SOpenQuery open(query, SOpenQuery::kRead);
    for (query.Top(); open && !query.Eof(); query.Skip(1)) activities.push_back(query.row.actId);
    return activities;
  }
};
