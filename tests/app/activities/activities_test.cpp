#include <algorithm>

#include "app/activities/type_sob_rodururu.h"
#include "app/activities/zidoviduzi_dadeva_screen.h"
#include "data/objects/typing_scores.h"
#include "framework/media/sound/sound_interface.h"
#include "framework/platform/drawing/palette.h"
#include "framework/platform/events/key_codes.h"
#include "framework/platform/events/msg.h"
#include "framework/platform/events/msg_queue.h"
#include "tests/app/story/played_program.h"

namespace {

using testing::ElementsAre;
using testing::EndsWith;

struct Activity {
  SActivity number;
  const char* screen;
  const char* box = "";  // before it
};
constexpr Activity kActivities[] = {
    {kZivAdavevi, "ZIVADAVEVI"},
    {kZidoviduziDadeva, "ZIDOVIDUZI"},
    {kRodururu, "RODURURU"},
    {kDareZovez, "DICTWARP", "DWDSDLG"},
    {kRadeduvezOrididu, "DICTWARP", "DSRULES"},
};
const Activity& Find(SActivity number) {
  return *std::ranges::find(kActivities, number, &Activity::number);
}

class ActivitiesTest : public PlayedProgram {
 protected:
  // Logs a student on and does the steps; `results_` then holds what was recorded.
  void Play(std::vector<std::string> script) {
    script.insert(script.begin(), {kToLogin, kLogOnAnn, "wait 200"});
    script.push_back(Do([this] { results_ = GetResults(); }));
    Run(script);
  }

  // Opens an activity as the present page would.
  std::string Open(SActivity number, int mission) {
    const Activity& activity = ::Find(number);
    const std::string go = Do([=, this] {
      activity_ = number;
      App().GetProgress().Set(App().GetProgress().currentMissionNumber, mission);
      App().GetProgress().SetActivityDone(number, mission, false);
      App().SetDictation(number == kRadeduvezOrididu);
      App().GetMainScreen()->GoToScreen(activity.screen);
    });
    const std::string box = std::string("open ") + activity.box + "\npicture box.png\nkey Return\n";
    return go + "wait 700\n" + (*activity.box ? box : "") + "open " + activity.screen +
           (*activity.box ? "" : "\nkey Return") + "\nwait 200\n";  // Return leads nowhere
  }

  // Plays the round to its end. The screen stays, whatever is typed on by accident.
  std::string Finish() {
    return PlayUntil([this] {
             return App().GetProgress().GetActivityDone(activity_, App().GetMission());
           }) +
           "key Return\nkey Space\nwait 50\n" +
           Do([this] { EXPECT_EQ(GetPage(), ::Find(activity_).screen); });
  }

  std::string ExpectHint(const char* words) {
    return Do([=] {
      const auto& page = dynamic_cast<SSobScreen&>(*App().GetMainScreen()->GetScreen());
      std::string texts;
      for (SSob* object : page.GetContainer()->Objects()) {
        if (const auto* text = dynamic_cast<STextSob*>(object)) texts += text->GetText().c_str();
      }
      EXPECT_THAT(texts, testing::HasSubstr(words));
    });
  }

  template <class Option>
  std::string SetOption(SOption<Option> STeacherOptionsDob::*option,
                        std::type_identity_t<Option> value) {
    return Do([=] { App().GetOptions().Set(App().GetOptions().*option, value); });
  }

  std::vector<std::string> results_;
};

TEST_F(ActivitiesTest, EveryRoundOfEveryMissionEndsAndIsRecorded) {
  std::vector<std::string> script = {
      SetOption(&STeacherOptionsDob::backgroundAnimationOn, false)};  // takes long here
  std::vector<testing::Matcher<std::string>> expected;
  for (int mission = 1; mission <= kMissionCount; ++mission) {
    for (const Activity& activity : kActivities) {
      script.push_back(Open(activity.number, mission) + Finish());
      const std::string round =
          " " + std::to_string(activity.number) + " " + std::to_string(mission) + " ";
      expected.push_back(activity.number == kZivAdavevi ? EndsWith(round + "10 -1 -1 -1")
                                                        : EndsWith(round + "100 -1 -1 -1"));
      if (activity.number == kDareZovez) expected.back() = testing::HasSubstr(round);
    }
  }
  Play(script);
  EXPECT_THAT(results_, testing::ElementsAreArray(expected));
}

TEST_F(ActivitiesTest, ShortcutsWorkAndSlipsBesideTheLettersCostNothing) {
  fidgeting_ = kSlips;
  std::vector<std::string> script;
  for (const Activity& activity : kActivities) {
    script.push_back(Open(activity.number, 12) + "key Alt+M\nopen MAIN\n");
    script.push_back(Open(activity.number, 12) + Finish());
  }
  Play(script);
  EXPECT_THAT(results_, ElementsAre(EndsWith(" 1 12 10 -1 -1 -1"), EndsWith(" 7 12 100 -1 -1 -1"),
                                    EndsWith(" 5 12 100 -1 -1 -1"), EndsWith(" 100 -1 -1"),
                                    EndsWith(" 0 12 100 -1 -1 -1")));
}

TEST_F(ActivitiesTest, WithoutAMistakeTheBalloonNeverFloatsBack) {
  const std::string typeWord = Do([this] { Desktop().Append("type " + GetLine()); });
  const auto getLeft = [] { return PlayedProgram::Find<GlidingSprite>()->GetTopLeft().x; };
  int start = 0;
  Play({Open(kZidoviduziDadeva, 2), Do([&] { start = getLeft(); }), typeWord, "wait 400",
        Do([&] { EXPECT_GT(getLeft(), start); }), "wait 200",
        Do([&] { EXPECT_EQ(getLeft(), start); })});
}

TEST_F(ActivitiesTest, ARoundCountsWithItsLastKey) {
  constexpr int kWords = 9;
  std::vector<std::string> script = {Open(kZidoviduziDadeva, 2)};
  for (int word = 0; word < kWords; ++word) {
    script.push_back("wait 600\n" + Do([this] { Desktop().Append("type " + GetLine()); }));
  }
  script.push_back("key Alt+M\nopen MAIN");
  Play(script);
  EXPECT_THAT(results_, ElementsAre(EndsWith(" 7 2 100 -1 -1 -1")));
}

TEST_F(ActivitiesTest, WithoutCorrectionsTheCaretStaysAtTheEnd) {
  Play({SetOption(&STeacherOptionsDob::allowCorrectionDuringTestWarp, false), Open(kDareZovez, 8),
        "type a\nkey Home\ntype b\nkey PageUp\ntype c\nkey Shift+Home\ntype d\nkey Left\ntype e\n",
        "key Tab\nkey Shift+Tab\ntype f\nkey Backspace\n",
        Do([] { EXPECT_EQ(PlayedProgram::Find<STestTypingEditSob>()->GetText(), "abcdef"); })});
}

// She types the letters that she hears, and once presses Enter too early.
TEST_F(ActivitiesTest, TheFirstDictationsAreTypedAsTheyAreHeard) {
  const auto type = [](std::initializer_list<const char*> lines) {
    std::string steps;
    for (const char* line : lines) steps += std::string("type ") + line + "\nkey Return\n";
    return steps;
  };
  Play({Open(kRadeduvezOrididu, 1), type({"f"}), "picture early_enter.png",
        ExpectHint("not all yet"), type({"jf", "jjf"}), ExpectHint("Listen"),
        type({"ffj\nkey Space", "jfj"}),  // the blank that comes behind a word by habit
        Open(kRadeduvezOrididu, 2), type({"ruf", "ujr", "fru", "jur"})});
  EXPECT_THAT(results_, ElementsAre(EndsWith(" 0 1 100 -1 -1 -1"), EndsWith(" 0 2 100 -1 -1 -1")));
}

// Whatever the teacher chose for mistakes: the word is lost, the others count.
TEST_F(ActivitiesTest, OneSlipOnTheJourneyCostsOneWord) {
  const auto play = [this](int mistakes) {
    return SetOption(&STeacherOptionsDob::leftRightGame, mistakes) + Open(kZidoviduziDadeva, 2) +
           "type 8\n" + Finish();
  };
  Play({play(0), play(1)});
  EXPECT_THAT(results_, ElementsAre(EndsWith(" 7 2 88 -1 -1 -1"), EndsWith(" 7 2 88 -1 -1 -1")));
}

// From the fourth slip in a word on, it no longer begins anew.
TEST_F(ActivitiesTest, TheWindGivesUpOnWhoeverSlipsOften) {
  const auto expectPosition = [this](int position) {
    return "wait 50\n" +
           Do([=] { EXPECT_EQ(PlayedProgram::Find<STypeSob2>()->GetPosition(), position); });
  };
  const std::string typeFirst =
      Do([this] { Desktop().Append(std::string("type ") + GetLine()[0] + "8"); }) + "wait 50\n";
  Play({Open(kZidoviduziDadeva, 2), typeFirst, typeFirst, ExpectHint("blows you back"), typeFirst,
        expectPosition(0), typeFirst, expectPosition(1), ExpectHint("find the right key"),
        Finish()});
  EXPECT_THAT(results_, ElementsAre(EndsWith(" 7 2 88 -1 -1 -1")));
}

TEST_F(ActivitiesTest, TheGameBreakLeadsBackToTheLesson) {
  const std::string begin = Do([] { App().SetGameBreak(true); }) + Open(kZivAdavevi, 2);
  const std::string isOver = Do([] { EXPECT_FALSE(App().IsGameBreak()); });
  Play({begin, "key Alt+M\nopen MAIN\n", isOver, begin, Finish(), ExpectHint("to your lesson"),
        "key f\nwait 1600\npicture break.png\nkey f\nopen LESSON_EXERCISES\n", isOver});
  EXPECT_THAT(results_, ElementsAre(EndsWith(" 1 2 10 -1 -1 -1")));
}

// The clock runs from the first key to the limit; pauses and the time with a box don't count. The
// limit comes within a word of the second line: what it cuts off is no error.
TEST_F(ActivitiesTest, SpeedIsMeasuredOverTheTimeLimit) {
  std::string expected;
  Play({SetOption(&STeacherOptionsDob::allowTimeLimit, true),
        SetOption(&STeacherOptionsDob::timeLimitWarp, 1), Open(kDareZovez, 12), Do([&] {
          const auto& lines = App().GetSession().stringsToType;
          const SString begun = lines[1].Left(lines[1].Find(' ') - 1);
          const int keys = lines[0].GetLength() + begun.GetLength();
          expected = " 6 12 " + std::to_string(ComputeWPM(keys, 60)) + " 100 -1 -1";
          Desktop().Append("type " + std::string(lines[0].view()) + "\nkey Return\ntype " +
                           begun.c_str());
        }),
        "key Alt+U\nwait 100000\nkey Alt+G\n",
        Do([] { PostMsg(std::make_unique<SCommandMsg>(kCmdScreenHelp)); }),
        "open HELPDLG\nwait 100000\nkey Escape\nwait 61000",
        Do([] { EXPECT_EQ(App().GetSession().errors, 0); })});
  EXPECT_THAT(results_, ElementsAre(EndsWith(expected)));
}

// Two letters and a rest: the first line has to be completed, however long that takes.
TEST_F(ActivitiesTest, TheClockLetsEverybodyFinishALine) {
  SString text;
  const auto play = [&](int view) {
    return SetOption(&STeacherOptionsDob::dareZovezView, view) + Open(kDareZovez, 9) + Do([&] {
             text = App().GetSession().stringsToType[0];
             Desktop().Append("type " + std::string(text.Left(2).view()) + "\nwait 61000");
           }) +
           "wait 50\n" + ExpectHint("Finish your first line") + "picture time_is_up.png\n" +
           Do([&] {
             EXPECT_FALSE(App().GetProgress().GetActivityDone(kDareZovez, 9));
             Desktop().Append("type " + std::string(text.view().substr(2, 60)));
           }) +
           "wait 50\n" + ExpectHint("Finished");
  };
  Play({SetOption(&STeacherOptionsDob::allowTimeLimit, true),
        SetOption(&STeacherOptionsDob::timeLimitWarp, 1), play(1), play(2)});
  EXPECT_THAT(results_, testing::Each(testing::ContainsRegex(" 6 9 [0-9] 100 ")));
  EXPECT_EQ(results_.size(), 2u);
}

TEST_F(ActivitiesTest, WhatIsLeftOutOfATextIsAnError) {
  Play({SetOption(&STeacherOptionsDob::dareZovezView, 2), Open(kDareZovez, 8), Do([this] {
          const std::string text(App().GetSession().stringsToType[0].view());
          const size_t begin = text.find(' ', text.size() * 3 / 10);
          const size_t end = text.find(' ', text.size() * 6 / 10);
          Desktop().Append("type " + text.substr(0, begin) + text.substr(end) + "\nkey Return");
        }),
        "wait 200\n", Do([] {
          EXPECT_NEAR(App().GetSession().accuracy, 70, 3);
          EXPECT_GT(App().GetSession().errors, 10);
        })});
}

// As in the lesson, she presses Enter wherever a line ends on the screen, once behind a blank.
TEST_F(ActivitiesTest, EnterWithinAWholeTextSeparatesTwoWords) {
  for (const int spaces : {1, 2}) {
    Play({SetOption(&STeacherOptionsDob::dareZovezView, 2),
          SetOption(&STeacherOptionsDob::spacesAfterPeriod, spaces), Open(kDareZovez, 14),
          Do([=, this] {
            std::string text(App().GetSession().stringsToType[0].view());
            const size_t sentence = text.find(". ") + 1, last = text.rfind(' ');
            Desktop().Append("key Return\ntype " + text.substr(0, sentence) +
                             "\nkey Return\ntype " +
                             text.substr(sentence + spaces, last + 1 - sentence - spaces) +
                             "\nkey Return\ntype " + text.substr(last + 1) + "\nkey Return");
          }),
          "wait 200\n", Do([] {
            EXPECT_EQ(App().GetSession().typedStrings[0], App().GetSession().stringsToType[0]);
            EXPECT_EQ(App().GetSession().accuracy, 100);
          })});
  }
}

// While she types, both the text and what she has typed of it are all to be seen.
TEST_F(ActivitiesTest, EveryWholeTextFitsItsFieldInLargeLetters) {
  std::vector<std::string> script = {SetOption(&STeacherOptionsDob::dareZovezView, 2),
                                     SetOption(&STeacherOptionsDob::textSize, 1)};
  for (const int level : {1, 2}) {
    script.push_back(SetOption(&STeacherOptionsDob::vocabLevel, level));
    for (int mission = 1; mission <= kMissionCount; ++mission) {
      script.push_back(Open(kDareZovez, mission) + Do([=] {
                         const SString& text = App().GetSession().stringsToType[0];
                         auto& typed = *PlayedProgram::Find<STestTypingEditSob>();
                         typed.SetText(text);
                         EXPECT_LE(typed.GetScrollMax(kVertical), 0) << level << text.c_str();
                         const auto& copy = *PlayedProgram::Find<STestCopyEditSob>();
                         EXPECT_LE(copy.GetScrollMax(kVertical), 0) << level << text.c_str();
                       }));
    }
  }
  Play(script);
}

// She has had enough in the middle of a text. Two presses in a row are one, and a test of which
// less than half was typed doesn't end.
TEST_F(ActivitiesTest, WhoeverPressesEnterAgainIsDone) {
  const auto type = [this](int tenths) {
    return Do([=, this] {
      const SString& line = App().GetSession().stringsToType[0];
      Desktop().Append("type " + std::string(line.Left(line.GetLength() * tenths / 10).view()));
    });
  };
  const std::string enter = "key Return\nkey Return\nwait 50\n" + ExpectHint("not all yet");
  const std::string again = "wait 1000\nkey Return\nwait 50\n";
  Play({SetOption(&STeacherOptionsDob::dareZovezView, 2), Open(kDareZovez, 9), type(4), enter,
        again, ExpectHint("not all yet"), Open(kDareZovez, 9), type(6), enter,
        "picture not_all_yet.png\n", again, ExpectHint("Finished"),
        Do([] { EXPECT_NEAR(App().GetSession().accuracy, 60, 3); })});
  Play({SetOption(&STeacherOptionsDob::dareZovezView, 1), Open(kDareZovez, 9), type(6), enter,
        again, ExpectHint("Type the line"),
        Do([] { EXPECT_EQ(App().GetSession().typedStrings.GetCount(), 1); })});
}

// "The 3 bears came home at 8."
TEST_F(ActivitiesTest, ALineMayLackItsLastBlank) {
  Play({SetOption(&STeacherOptionsDob::dareZovezView, 1),
        SetOption(&STeacherOptionsDob::vocabLevel, 0), Open(kDareZovez, 19), Do([this] {
          for (int i = 0; i < 3; ++i) {
            std::string line(App().GetSession().stringsToType[i].view());
            Desktop().Append("type " + line.erase(line.rfind(' '), 1) + "\nkey Return");
          }
        }),
        "wait 50\n", Do([] { EXPECT_EQ(App().GetSession().typedStrings.GetCount(), 3); })});
}

TEST_F(ActivitiesTest, WhatIsTypedOnAfterTheClockIsNoCorrection) {
  const std::string line(60, 'x');
  const auto expectTyped = [this](const std::string& text) {
    return "wait 50\n" + Do([=] { EXPECT_EQ(App().GetSession().typedStrings[0], text.c_str()); });
  };
  Play({SetOption(&STeacherOptionsDob::dareZovezView, 2),
        SetOption(&STeacherOptionsDob::allowTimeLimit, true),
        SetOption(&STeacherOptionsDob::timeLimitWarp, 1), Open(kDareZovez, 9),
        "type " + line + "\nwait 61000\ntype yy\nkey Space\nkey Backspace\nwait 3000\ntype y\n",
        expectTyped(line), "click 300 300\ntype y\n", expectTyped(line + "y")});
}

TEST_F(ActivitiesTest, ErrorsInAWholeTextCanBeCorrectedAfterwards) {
  const auto expectErrors = [this](int remaining) {
    return Do([=] {
      EXPECT_EQ(App().GetSession().errors, 1);
      EXPECT_EQ(App().GetSession().errorsRemaining, remaining);
    });
  };
  const auto typeEnd = [this](const char* wrong) {
    return Do([=, this] {
      const SString& text = App().GetSession().stringsToType[0];
      const int last = text.GetLength() - 1;
      Desktop().Append(*wrong ? "type " + std::string(text.Left(last).view()) + wrong
                              : std::string("type ") + text[last]);
    });
  };
  Play({SetOption(&STeacherOptionsDob::dareZovezView, 2), Open(kDareZovez, 8), typeEnd("x"),
        "key Return\nwait 200\npicture marked.png\n", expectErrors(1), "key Backspace\n",
        typeEnd(""), "wait 200\n", expectErrors(0), Do([] {
          EXPECT_EQ(App().GetSession().typedStrings[0], App().GetSession().stringsToType[0]);
        })});
}

TEST_F(ActivitiesTest, ADictationCanBeReadWhereItCannotBeHeard) {
  const auto expectLine = [this](bool shown) {
    return Do([=] {
      const auto* line = PlayedProgram::Find<STestCopyEditSob>();
      const bool isShown =
          line && line->IsVisible() && line->GetText() == App().GetSession().stringsToType[0];
      EXPECT_EQ(isShown, shown);
    });
  };
  const std::string repeat = "key Alt+R\nwait 100\n";
  Play({Open(kRadeduvezOrididu, 5), expectLine(false), repeat + repeat, expectLine(false), repeat,
        expectLine(true), "picture dictation.png\n", Do([] { SoundSetOn(false); }),
        Open(kRadeduvezOrididu, 5), expectLine(true), Finish()});
  EXPECT_THAT(results_, ElementsAre(EndsWith(" 0 5 100 -1 -1 -1")));
}

TEST_F(ActivitiesTest, OnlyAFinishedActivityIsPrinted) {
  Play({Open(kZidoviduziDadeva, 2),
        "key Alt+P\nwait 700\nopen SMSGBOX\nkey Return\nopen ZIDOVIDUZI\n", Finish(),
        Do([this] { EXPECT_EQ(Desktop().Printed().size(), 0u); }),
        "key Alt+P\nopen Print\nkey Return\nanswer Ok\n",
        Do([this] { EXPECT_EQ(Desktop().Printed().size(), 1u); })});
}

TEST_F(ActivitiesTest, PlayAndPracticeRecordsNothing) {
  Play({Do([] { App().EnterPlayAndPractice(); }), Open(kZidoviduziDadeva, 1), Finish(),
        ExpectHint("What do you want to do next?"),
        Do([] { App().GetProgress().SetActivityDone(kLesson, 1, true); }),
        "key Alt+L\nopen HOME_REMINDER\n"});  // without a question
  EXPECT_THAT(results_, ElementsAre());
}

// A wrong key is answered without sound, too: what belongs there shows on red.
TEST_F(ActivitiesTest, AMissedLetterOfAFactIsMarkedUntilItIsTyped) {
  const auto expectRed = [this](bool isMarked) {
    return Do([=] {
      const auto& page = dynamic_cast<SSobScreen&>(*App().GetMainScreen()->GetScreen());
      const uint8_t red = AppPalette().FindNearestIndex(0x0000FF);
      const SRect line = PlayedProgram::Find<STypeSobRodururu>()->GetBounds();
      int pixels = 0;
      for (int32_t y = line.top; y < line.bottom; ++y) {
        for (int32_t x = line.left; x < line.right; ++x)
          pixels += page.GetPort()->GetPixel(x, y) == red;
      }
      EXPECT_EQ(pixels > 20, isMarked) << pixels;
    });
  };
  const std::string typeRight = Do([this] {
    Desktop().Append(std::string("type ") + PlayedProgram::Find<STypeSobRodururu>()->GetExpected());
  });
  Play({Open(kRodururu, 9), ExpectHint("underlined"), expectRed(false), "type 8\nwait 50\n",
        expectRed(true), typeRight, "wait 50\n", expectRed(false),
        SetOption(&STeacherOptionsDob::currentKeyProvided, false), Open(kRodururu, 9),
        ExpectHint("missing"), "type 8\nwait 50\n", expectRed(true)});
}

TEST_F(ActivitiesTest, GapsAreTheFirstLettersOfWords) {
  Run({Do([] {
    STypeSobRodururu line;
    const auto type = [&](char ch) { return line.KeyDown(kKeyA, {}, ch); };

    line.SetAllowedLetters("ft");
    line.SetText("the *i*fat*i* cat", true, false);
    EXPECT_EQ(line.GetText(), "the fat cat");
    EXPECT_EQ(line.GetStopCount(), 1);

    // The first letter became a capital, which nobody can know.
    line.SetText("the fox", false, false);
    EXPECT_EQ(line.GetText(), "The fox");
    EXPECT_TRUE(line.IsBlank(0) && line.IsBlank(4));
    type('T');
    type(' ');
    type('\b');
    EXPECT_EQ(line.GetErrors(), 0);  // by habit, after a word
    EXPECT_EQ(line.GetExpected(), 'f');
    type('x');
    type('x');
    EXPECT_EQ(line.GetErrors(), 1);
    type('f');
    EXPECT_EQ(line.GetExpected(), 0);
    EXPECT_FALSE(type('f'));

    // Nothing to leave out: all is typed, but not the marks.
    line.SetAllowedLetters("z");
    line.SetText("*u*a b*u*", false, false);
    EXPECT_EQ(line.GetStopCount(), 3);
    EXPECT_FALSE(line.IsBlank(0));

    line.SetText("", false, false);
    EXPECT_EQ(line.GetExpected(), 0);
  })});
}

}  // namespace
