// The real program with a course of few and short lines.
#pragma once

#include "data/objects/keyboard_keys.h"
#include "framework/foundation/file_type.h"
#include "framework/media/objects/sob_container.h"
#include "framework/media/objects/text_sob.h"
#include "framework/media/pools/res_file.h"
#include "framework/media/screens/screen_container.h"
#include "framework/media/screens/sob_screen.h"
#include "framework/platform/events/msg.h"
#include "framework/platform/events/msg_queue.h"
#include "framework/platform/windows/window_registry.h"
#include "maker/application/orb_app.h"
#include "tests/app/shell/product_fixture.h"

class LessonTest : public ProductTest {
 protected:
  LessonTest() {
    AddLessonPools();
    AddTexts();
    Check("lesson", [] { GoTo("HOME_REMINDER"); });
    Check("exercises", [] { GoTo("LESSON_EXERCISES"); });
    Check("leave", [] { PostMsg(std::make_unique<SCommandMsg>(kCmdOtherStudent)); });
  }

  static void GoTo(const char* screen) { App().GetMainScreen()->GoToScreen(screen, false); }
  static SLessonDob& Lesson() { return App().GetGame().lessonDob; }

  // The texts on the page or box in front, the lowest first.
  static std::vector<std::string> GetTexts() {
    std::vector<std::string> texts;
    const auto& window = dynamic_cast<SScreenContainer&>(*GetFrontWindow());
    const auto& page = dynamic_cast<SSobScreen&>(*window.GetScreen());
    for (const SSob* object : page.GetContainer()->Objects()) {
      const auto* text = dynamic_cast<const STextSob*>(object);
      if (text) texts.emplace_back(text->GetText().view());
    }
    return texts;
  }

  // Skips the introduction of a screen and types.
  static std::string Type(const std::string& screen, const std::string& text) {
    return "open " + screen + "\nwait 50\nkey Space\ntype " + text + "\n";
  }
  static constexpr char kNextLine[] = "wait 3600\n";  // while the score of the last one shows

 private:
  void AddLessonPools() {
    std::vector<std::string> lesson = {"{FAST,SLOW}_BTN",
                                       "BACKGROUND",
                                       "INTRO_{1,2}",
                                       "LESSON_{TITLE,LABEL}",
                                       "TITLE_DIGIT_{1,2}",
                                       "{WHICH,SHIFT}_KEY_DISPLAY",
                                       "{LEFT,RIGHT}_FLASHING_DOT",
                                       "{TYPING_AREA,PROGRESS_BAR}_BKND"};
    for (int key = 0; key < kNoKey; ++key) {
      lesson.push_back(std::string("{BLANK_KEY,LABEL_FOR_KEY}_") + KeyArtName(key));
    }
    AddPool("LESSON", lesson,
            {"WarmUp", "LearnNewKeys", "Exercises", "PowerBooster5", "GameBreak{2-5}", "HoldIt",
             "ButtonToggle", "Practice{The,Typing}", "Press{Key,ShadedKey}", "Reach",
             "AlwaysComeback", "Find{Left,Right}Shift", "Type{LSh,RSh,F,G,J,X,6}"});
    for (const char* hands : {"HAND0", "HAND1", "HAND2"}) AddPool(hands, {"{LEFT,RIGHT}_HAND"});
    AddPool("HOMEREM", {"BEG_{0,0A,1,2,3,4,5}"}, {"HomePosition", "HomeDir{1,2}"});
    AddPool("FINALCH",
            {"TYPING_AREA_BKND{,2}", "DISABLED_MISSION", "INTRO_{0-4}", "LEAVING_{0-6}",
             "REPORT{,_NO_WPM}"},
            {"FinalChallenge", "Type{F,J,X}"});
  }

  void AddTexts() {
    media_.AddFile("DAT/HELP2.HLP", "Type what you see.<BR>");
    std::string warmup = "[Warmup_Strings]\nshort=fj\n", newKeys = "[LearnNewKeys_Strings]\n";
    for (const char* level : {"Prim", "Int", "Adv"}) {
      warmup += std::string("[StringsForLesson_") + level + "]\n1=short\n5=short\n";
    }
    for (int mission = 1; mission <= 25; ++mission) {
      const char* const keys = mission == 4 ? "=fFGg\n" : mission == 18 ? "=j6j\n" : "=fj\n";
      newKeys += std::to_string(mission) + keys;
    }
    media_.AddFile("DAT/Warmup.ini", warmup);
    media_.AddFile("DAT/LearnNew.ini", newKeys + "[PowerBooster_1]\n1=jj\n2=ff\n");

    constexpr uint32_t kTypes[] = {FourCode("ex01"), FourCode("ex02"), FourCode("ex03")};
    constexpr uint32_t kLevels[] = {FourCode("fc_P"), FourCode("fc_I"), FourCode("fc_A")};
    for (const char* level : {"P", "I", "A"}) {
      AddLines(std::string("LesnEx_") + level + ".bin", kTypes, {{"fj", "jf"}, {"ff"}, {"jj"}});
    }
    AddLines("FinalCh.bin", kLevels, {{"fjf"}, {"fjf"}, {"fjf"}});
  }

  void AddLines(const std::string& name, std::span<const uint32_t> types,
                const std::vector<std::vector<std::string>>& lines) {
    const SFileSpec spec(media_.Path() + "DAT/" + name);
    SXResFile file(spec);
    ASSERT_TRUE(file.Open(SXResFile::kReadWrite, true));
    for (size_t i = 0; i < lines.size(); ++i) {
      SXResFile::Block data;
      for (const std::string& line : lines[i]) {
        data.insert(data.end(), line.begin(), line.end());
        data.push_back(0);
      }
      for (const int16_t mission : {1, 4, 5, 7}) file.AddResource(types[i], {.id = mission}, data);
    }
    ASSERT_TRUE(file.Close());
  }
};
