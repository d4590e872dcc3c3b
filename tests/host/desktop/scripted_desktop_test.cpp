#include "tests/support/scripted_desktop.h"

#include <gmock/gmock.h>

#include "host/desktop/message_box.h"

namespace host {
namespace {

using testing::ElementsAre;
using Kind = Event::Kind;

// Runs a program's loop until the session ends, and answers the events before that.
std::vector<Event> RunLoop(Desktop& desktop, int64_t timer = 1000) {
  std::vector<Event> events;
  while (true) {
    while (auto event = desktop.NextEvent()) {
      if (event->kind == Kind::kSessionEnd) return events;
      events.push_back(*event);
    }
    desktop.Wait(Now() + timer);
  }
}

TEST(ScriptedDesktop, TypesLikeAPerson) {
  ScriptedDesktop desktop("type a?B\nkey Ctrl+C\nrepeat x 2\nkey Up");
  std::string typed;
  std::vector<std::pair<char, uint16_t>> keys;
  int repeats = 0;
  for (const Event& event : RunLoop(desktop)) {
    repeats += event.repeated;
    if (event.kind == Kind::kKeyDown && event.character) {
      keys.emplace_back(event.character, event.modifiers);
    }
  }
  EXPECT_THAT(keys,
              ElementsAre(std::pair('a', 0), std::pair('?', kWithShift), std::pair('B', kWithShift),
                          std::pair('\3', kWithControl), std::pair('x', 0), std::pair('x', 0)));
  EXPECT_EQ(repeats, 2);
  EXPECT_EQ(desktop.Modifiers(), 0);
}

TEST(ScriptedDesktop, TimeJumpsToTheNextDueMoment) {
  ScriptedDesktop desktop("wait 3600000\nkey Return\npace 200\ntype abc");
  const int64_t start = Now();
  std::vector<int64_t> times;
  while (times.size() < 4) {
    while (auto event = desktop.NextEvent()) {
      if (event->kind == Kind::kKeyDown) times.push_back(Now() - start);
    }
    desktop.Wait(Now() + 100'000);
  }
  EXPECT_NEAR(double(times[0]), 3'600'000, 50);
  EXPECT_EQ(times[3] - times[2], 200);
}

TEST(ScriptedDesktop, WaitsForAPlace) {
  ScriptedDesktop desktop("open MENU\nclick 10 20");
  std::unique_ptr<Place> place;
  const int64_t menuTime = Now() + 5000;
  std::optional<Event> press;
  while (!press) {
    while (auto event = desktop.NextEvent()) {
      if (event->kind == Kind::kButtonDown) press = event;
    }
    if (Now() >= menuTime && !place) place = std::make_unique<Place>("MENU");
    desktop.Wait(std::max(menuTime, Now() + 100));
  }
  EXPECT_GE(Now(), menuTime);
  EXPECT_EQ(press->position, (Point{10, 20}));
}

TEST(ScriptedDesktopDeathTest, TellsWhereItStands) {
  EXPECT_EXIT(
      {
        ScriptedDesktop desktop("open MENU");
        const Place place("LOGIN");
        RunLoop(desktop);
      },
      testing::ExitedWithCode(1), "open MENU.*never came true\nOpen is: LOGIN");
}

// A question comes up right after the first press, and nobody reads it before he rests his hands.
TEST(Desktop, LetsNobodyAnswerWhatHeCannotHaveSeen) {
  const auto press = [](Key key, char character = 0) {
    return Event{.kind = Kind::kKeyDown, .key = key, .character = character};
  };
  const auto click = [](int32_t x) {
    return Event{.kind = Kind::kButtonDown, .position = {x, 200}};
  };
  const Event returnKey = press(kKeyReturn, '\r'), blank = press(kKeySpace, ' ');
  const Event letter = press(kKeyA, 'a');
  const Event shortcut{.kind = Kind::kKeyDown, .key = kKeyZ, .modifiers = kWithAlt};
  const auto close = [](int32_t x) {
    return Event{.kind = Kind::kCloseRequest, .position = {x, 200}};
  };
  struct Press {
    int64_t pause;  // before it
    Event event;
    bool isLeftOver;
  };
  const struct {
    const char* who;
    Event first;
    std::vector<Press> others;
  } cases[] = {
      {"presses twice", returnKey, {{500, returnKey, true}, {700, returnKey, false}}},
      {"hammers", blank, {{500, blank, true}, {500, blank, true}, {700, blank, false}}},
      {"clicks twice, slowly", click(9), {{800, click(5), true}, {900, click(5), false}}},
      {"clicks on and on",
       click(9),
       {{800, click(9), true}, {800, click(9), true}, {800, click(9), false}}},
      {"points at the answer", click(9), {{200, click(60), false}, {200, click(60), false}}},
      {"ends his text", letter, {{500, returnKey, true}, {700, returnKey, false}}},
      {"types on", letter, {{200, letter, true}, {1000, returnKey, true}, {700, returnKey, false}}},
      {"answers by a shortcut", letter, {{200, shortcut, false}}},
      {"closes the window", letter, {{100, close(9), true}, {1600, close(9), false}}},
      {"closes it by two clicks", click(9), {{300, click(9), true}, {10, close(9), true}}},
      {"has read it", returnKey, {{400, press(kKeyTab, '\t'), false}, {50, returnKey, false}}},
  };
  for (const auto& c : cases) {
    ScriptedDesktop desktop;
    EXPECT_FALSE(desktop.IsLeftOver(c.first)) << c.who;
    const Place question("question");
    for (size_t i = 0; i < c.others.size(); ++i) {
      Wait(c.others[i].pause);
      EXPECT_EQ(desktop.IsLeftOver(c.others[i].event), c.others[i].isLeftOver) << c.who << i;
    }
  }
}

TEST(MessageBox, IsAnsweredByKeysClicksAndTheEndOfTheSession) {
  const Question question{"Tapwise", "The data folder can't be reached.\nTry again?",
                          Question::Buttons::kYesNoCancel, Question::Icon::kWarning, 1};
  const std::pair<const char*, Answer> cases[] = {
      {"key Return", Answer::kNo},
      {"key Tab\nkey Space", Answer::kCancel},
      {"key Left\nkey Enter", Answer::kYes},
      {"key Escape", Answer::kCancel},
      {"key n", Answer::kNo},
      {"close", Answer::kCancel},
      {"click 5 5\nkey y", Answer::kYes},
  };
  for (const auto& [script, answer] : cases) {
    ScriptedDesktop desktop(std::string("open message box\n") + script);
    EXPECT_EQ(desktop.Ask(question), answer) << script;
  }

  ScriptedDesktop desktop("answer Yes\nopen message box\npicture message_box.png");
  EXPECT_EQ(desktop.Ask(question), Answer::kYes);
  EXPECT_EQ(desktop.Ask(question), Answer::kCancel);
  EXPECT_EQ(desktop.NextEvent()->kind, Kind::kSessionEnd);  // the program has to hear of it, too
}

}  // namespace
}  // namespace host
