// A student finishes all that a mission has, and takes it home on paper.
#include "app/printing/typing_test_job.h"
#include "data/objects/session_dob.h"
#include "tests/app/printing/printed_pages.h"
#include "tests/app/story/played_program.h"
#include "tests/support/call_later.h"

namespace {

using testing::ElementsAre;

class StudentPrintsTest : public PlayedProgram {
 protected:
  static constexpr int16_t kMission = 8;
  static constexpr char kPrint[] = "open Print\nkey Return\nanswer Ok\nwait 100\n";

  // Plays on until that is done; its screen stays.
  std::string Finish(SActivity activity) {
    return PlayUntil([=, this] {
      if (const std::string line = GetLine(); !line.empty()) lastLine_ = line;
      return App().GetProgress().GetActivityDone(activity, kMission);
    });
  }

  std::string lastLine_;  // that was to be typed
};

TEST_F(StudentPrintsTest, EachActivityIsAPage) {
  constexpr SActivity kAll[] = {kZivAdavevi, kZidoviduziDadeva, kRodururu, kDareZovez,
                                kRadeduvezOrididu};
  std::vector<std::string> script = {
      kToLogin, kLogOnAnn, Do([&] {
        App().GetProgress().Set(App().GetProgress().currentMissionNumber, kMission);
        for (const SActivity activity : kAll) {
          App().GetOptions().SetMissionActivity(activity, kMission, kActivityRequired);
        }
      }),
      Finish(kLesson), "wait 1000\nkey Alt+P\n", kPrint,
      // The Final Challenge of this mission has five lines, as many as there are.
      Do([&] { EXPECT_THAT(ReadPdfText(Desktop().Printed()[0]), testing::HasSubstr(lastLine_)); })};
  for (const SActivity activity : kAll) {
    // From here on mistakes are allowed.
    if (activity == kDareZovez) script.push_back(Do([this] { weakness_ = 'e'; }));
    script.insert(script.end(), {Finish(activity), "wait 1000\nkey Alt+P\n", kPrint});
  }
  script.push_back(Do([] { EXPECT_THAT(CountPages(), ElementsAre(1, 1, 1, 1, 1, 1)); }));
  Run(script);
}

TEST_F(StudentPrintsTest, TheBoardPrintsTheCertificate) {
  Run({kToLogin, kLogOnAnn, Do([] {
         App().GetOptions().Set(App().GetOptions().vocabLevel, 2);
         App().GetProgress().Set(App().GetProgress().currentMissionNumber, kMissionCount);
         for (int activity = 0; activity <= kZidoviduziDadeva; ++activity) {
           App().GetProgress().SetActivityDone(activity, kMissionCount, true);
         }
         App().GetMainScreen()->GoToScreen("MAIN");
       }),
       "wait 1000\npicture board.png\nkey Alt+M\n", kPrint,
       Do([] { EXPECT_THAT(CountPages(), ElementsAre(1)); })});
}

TEST_F(StudentPrintsTest, ALongTestTakesSeveralPages) {
  SSessionDob session;
  for (int i = 0; i < 100; ++i) {
    session.stringsToType.SetAtGrow(i, "the quick brown fox");
    session.typedStrings.SetAtGrow(i, i % 2 == 0 ? "the quikc brown fox" : "the brown fox");
  }
  const std::string start = Do(
      [&] { CallLater([&] { SPrintTest(session, SPrintTest::Kind::kDareZovez, true).Print(); }); });
  Run({kToLogin, start, kPrint, start,
       "open Print\ntype 2\nkey Tab\ntype 3\nkey Return\nanswer Ok\n",
       Do([] { EXPECT_THAT(CountPages(), ElementsAre(5, 2)); })});
}

}  // namespace
