// The spelling check with the lexicon that the program is delivered with: which words it knows,
// what it suggests to a child, and its two dialogs in the real program.
#include "app/journal/spelling/spell_check_dialog.h"
#include "app/journal/spelling/spell_checker.h"
#include "app/journal/spelling/spelling_walk.h"
#include "app/journal/text/sob_rich_text.h"
#include "framework/controls/standard/std_controls.h"
#include "framework/media/pools/media_host.h"
#include "framework/media/screens/screen_dialog.h"
#include "framework/platform/windows/window_registry.h"
#include "tests/app/story/played_program.h"
#include "tests/support/call_later.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

constexpr char kUserFile[] = "config/tapwise/USER_LEX.tpw";

class SpellingTest : public PlayedProgram {
 protected:
  SpellingTest() {
    SetMediaRoot(folder_ + "res/");
    RegisterFileType(SOrbGameDob::GetFileTypeCode(), "Game|Games|tpw|TPW3|0");
  }
  ~SpellingTest() override { SetMediaRoot({}); }
};

// --- Words

struct Mistake {
  const char* written;
  const char* meant;
};

constexpr Mistake kMistakes[] = {
    // by ear
    {"becuz", "because"},
    {"frend", "friend"},
    {"skool", "school"},
    {"wuz", "was"},
    {"sed", "said"},
    {"nite", "night"},
    {"enuf", "enough"},
    {"fone", "phone"},
    {"nife", "knife"},
    {"elefant", "elephant"},
    {"kwik", "quick"},
    {"stashun", "station"},
    {"speshul", "special"},
    {"dauter", "daughter"},
    {"shud", "should"},
    {"bruther", "brother"},
    {"jiraf", "giraffe"},
    {"sientist", "scientist"},
    {"beutiful", "beautiful"},
    {"peeple", "people"},
    // letters swapped, doubled, left out
    {"teh", "the"},
    {"freind", "friend"},
    {"thier", "their"},
    {"recieve", "receive"},
    {"tommorow", "tomorrow"},
    {"runing", "running"},
    {"litle", "little"},
    {"untill", "until"},
    {"brekfast", "breakfast"},
    {"libary", "library"},
    {"diffrent", "different"},
    {"hav", "have"},
    {"suprise", "surprise"},
    {"happend", "happened"},
    {"wich", "which"},
    {"keybord", "keyboard"},
    // apostrophes, spaces, capitals
    {"dont", "don't"},
    {"im", "I'm"},
    {"alot", "a lot"},
    {"infront", "in front"},
    {"iwas", "I was"},
    {"ithink", "I think"},
    {"iland", "island"},
    {"monday", "Monday"},
    {"i", "I"},
    {"Frend", "Friend"},
    {"FREND", "FRIEND"},
    // what no similarity leads to
    {"goed", "went"},
    {"Teached", "Taught"},
    {"swimed", "swam"},
    {"u", "you"},
};

TEST_F(SpellingTest, KnowsWhatChildrenMean) {
  SSpellChecker checker;
  ASSERT_TRUE(checker.Open());
  for (const auto& [written, meant] : kMistakes) {
    EXPECT_FALSE(checker.CheckWord(written)) << written;
    const auto words = checker.Suggest(written);
    EXPECT_EQ(words.empty() ? "" : words.front(), meant) << written;
    EXPECT_LE(words.size(), 20u);
  }
}

TEST_F(SpellingTest, AcceptsWordsAsTheyStandInATextAndSuggestsNoRudeOnes) {
  SSpellChecker checker;
  ASSERT_TRUE(checker.Open());
  for (const char* word :
       {"school", "School", "SCHOOL", "Monday", "MONDAY", "I",       "a",       "7",
        "3rd",    "USA",    "don't",  "Don't",  "I'LL",   "caf\xE9", "Tapwise", "should've",
        "damn",   "Sam",    "Liam",   "app",    "tech",   "Ngozi",   "Yusuf",   "Jos\xE9"}) {
    EXPECT_TRUE(checker.CheckWord(word)) << word;
  }
  for (const char* word : {"monday", "sChool", "schooll", "\xE9\xE9", "didn", "i'll"}) {
    EXPECT_FALSE(checker.CheckWord(word)) << word;
  }
  ASSERT_TRUE(checker.AddWord("Squaw"));  // as a classmate might
  const Mistake kRude[] = {{"damnn", "damn"},         {"fogot", "fagot"},
                           {"coole", "coolie"},       {"colords", "coloreds"},
                           {"cooleys", "coolies"},    {"skwa", "squaw"},
                           {"Skwa", "Squaw"},         {"hommy", "homo"},
                           {"pekker", "pecker"},      {"redskn", "redskin"},
                           {"redskns", "redskins"},   {"negres", "Negress"},
                           {"mulatoes", "mulattoes"}, {"sisier", "sissier"},
                           {"Ngozy", "Nazi"},         {"teet", "teat"},
                           {"linch", "lynch"},        {"Linch", "Lynch"},
                           {"mongul", "mongol"},      {"sonsofbiches", "sonsofbitches"}};
  for (const auto& [written, rude] : kRude) {
    EXPECT_THAT(checker.Suggest(written), testing::Not(testing::Contains(rude)));
  }
  // Harmless words that begin like a rude one.
  for (const std::string word :
       {"assist", "spices", "title", "cocoa", "hello", "Japan", "squawk", "Mongol", "hoses"}) {
    EXPECT_THAT(checker.Suggest(word + word.back()), testing::Contains(word));
  }
  EXPECT_THAT(checker.Suggest(std::string(200, 'x')), IsEmpty());
}

// --- The personal dictionary

TEST_F(SpellingTest, KeepsTheWordsOfStudents) {
  SUserLexicon lexicon;
  ASSERT_FALSE(lexicon.Open());
  EXPECT_EQ(Get(kUserFile), "#LID \t0\r\n");
  EXPECT_FALSE(lexicon.Add("Zac"));
  EXPECT_FALSE(lexicon.Add("jack-o'-lantern"));
  EXPECT_TRUE(lexicon.Add("Zac"));
  for (const std::string bad : {"", "two words", "tab\tbed", "<<Type New Word Here>>", "--"}) {
    EXPECT_TRUE(lexicon.Add(bad)) << bad;
  }
  EXPECT_TRUE(lexicon.Add(std::string(64, 'z')));

  SUserLexicon again;
  ASSERT_FALSE(again.Open());
  EXPECT_THAT(again.GetWords(), ElementsAre("Zac", "jack-o'-lantern"));
  EXPECT_TRUE(again.Contains("lantern"));
  // What the other one adds meanwhile stays.
  EXPECT_FALSE(lexicon.Add("Mia"));
  EXPECT_FALSE(again.Remove("Zac"));
  EXPECT_THAT(again.GetWords(), ElementsAre("jack-o'-lantern", "Mia"));
}

TEST_F(SpellingTest, PassesOverDamagedLinesAndKeepsThem) {
  const std::string damaged =
      "#LID \t0\r\nZac\ti\r\n\x01\x02 ?\r\n\ti\r\n" + std::string(5000, 'x');
  Put(kUserFile, damaged);
  SUserLexicon lexicon;
  ASSERT_FALSE(lexicon.Open());
  EXPECT_THAT(lexicon.GetWords(), ElementsAre("Zac"));
  EXPECT_FALSE(lexicon.Add("Mia"));
  EXPECT_EQ(Get(kUserFile), damaged + "\r\nMia\ti\r\n");
}

TEST_F(SpellingTest, TellsWhenAWordCannotBeKept) {
  SUserLexicon lexicon;
  ASSERT_FALSE(lexicon.Open());
  std::filesystem::remove(folder_ + kUserFile);
  std::filesystem::create_directory(folder_ + kUserFile);
  EXPECT_TRUE(lexicon.Add("Zac"));
  EXPECT_THAT(lexicon.GetWords(), IsEmpty());
  EXPECT_TRUE(SUserLexicon().Open());
}

// --- In the program

class SpellingDialogTest : public SpellingTest {
 protected:
  // Checks a text, or a part of it, and answers what it has become.
  std::string CheckText(const std::string& text, const std::string& steps, STextRange part = {}) {
    std::string result;
    const std::string start = Do([&] {
      CallLater([&] {
        SSobCtrlRichText editor({66, 60, 570, 310});
        editor.SetContent({SRichText(text)});
        editor.SetSelection(part.start, part.end);
        complete_ = !SSpellCheckWindow(editor).Run();
        selection_ = editor.GetSelection();
        result = editor.GetPlainText();
      });
    });
    Run({kToLogin, kLogOnAnn, "wait 500\n", start, "wait 500\n" + steps, "wait 200\nopen MAIN\n"});
    return result;
  }

  bool complete_ = false;  // without a dialog
  STextRange selection_;
};

TEST_F(SpellingDialogTest, ATextWithoutMistakesShowsNoDialog) {
  EXPECT_EQ(CheckText("It's a nice day.", ""), "It's a nice day.");
  EXPECT_TRUE(complete_);
}

TEST_F(SpellingDialogTest, ReplacesWithSuggestionsByKeyboardAlone) {
  EXPECT_EQ(CheckText("My frend and his freind. My frend!",
                      "open SPELLCHECK\nwait 200\npicture spell-check.png\nkey Down\n"
                      "picture spell-check-chosen.png\nkey Alt+Shift+R\nwait 50\n"  // both "frend"
                      "key Down\nkey Return\nopen SMSGBOX\nkey Return\n"),
            "My friend and his friend. My friend!");
  EXPECT_FALSE(complete_);
  EXPECT_EQ(selection_, (STextRange{0, 0}));
}

TEST_F(SpellingDialogTest, AMisplacedApostropheIsPutRight) {
  constexpr Mistake kTexts[] = {
      {"did'nt", "didn't"},
      {"dosen't", "doesn't"},
      {"'ca'nt'", "'can't'"},
      {"wo\x92nt", "won't"},
      {"would'ent", "wouldn't"},
      {"have'ent", "haven't"},
      {"dont'", "don't"},
      {"he said 'I dont'", "he said 'I don't'"},
      {"theyr'e", "they're"},
      {"your'e", "you're"},
      {"we'er", "we're"},
      {"hes's", "he's"},
      {"i'ts", "it's"},
      {"my freind's dog", "my friend's dog"},
      {"my freinds' dogs", "my friends' dogs"},
      {"the childrens' books", "the children's books"},
      {"the mens' room", "the men's room"},
      {"Obrien\x92s dog", "O'Brien\x92s dog"},
  };
  std::string written, meant, steps = "open SPELLCHECK\nwait 200\n";
  for (const auto& text : kTexts) {
    written += text.written + std::string(". ");
    meant += text.meant + std::string(". ");
    steps += "key Down\nkey Return\nwait 50\n";
  }
  EXPECT_EQ(CheckText(written, steps + "open SMSGBOX\nkey Return\n"), meant);
  EXPECT_EQ(CheckText("Sam's dogs' toys, 'that's James' ball', o'clock, he\x92ll", ""),
            "Sam's dogs' toys, 'that's James' ball', o'clock, he\x92ll");
  EXPECT_TRUE(complete_);
}

TEST_F(SpellingDialogTest, OpensFromTheNotebook) {
  const std::string open = Do([] { App().GetMainScreen()->GoToScreen("JOURNAL", false); });
  const std::string look = Do([] {
    const auto* editor = Find<SSobCtrlRichText>();
    ASSERT_TRUE(editor);
    EXPECT_EQ(editor->GetPlainText(), "My friend sed hi");
    EXPECT_EQ(editor->GetSelection(), (STextRange{16, 16}));
    EXPECT_TRUE(editor->IsChanged());
  });
  Run({kToLogin, kLogOnAnn, "wait 500\n", open,
       "open JOURNAL\nwait 3000\ntype My frend sed hi\nkey Alt+F7\nopen SPELLCHECK\n"
       "wait 200\npicture notebook-spelling.png\nkey Down\nkey Return\nwait 50\n"
       "picture notebook-spelling-2.png\nkey Alt+D\nopen JOURNAL\nwait 100\n",
       look});
}

TEST_F(SpellingDialogTest, ShowsTheWholeWordAndLeavesItInSight) {
  const std::string open = Do([] { App().GetMainScreen()->GoToScreen("JOURNAL", false); });
  std::vector<std::string> captions;
  const std::string look = Do([&] {
    auto& box = dynamic_cast<SScreenDialog&>(*GetFrontWindow());
    SRect word = Find<SSobCtrlRichText>()->GetSelectionRect();
    word.Offset(App().GetMainScreen()->GetScreenOrigin().x,
                App().GetMainScreen()->GetScreenOrigin().y);
    App().GetMainScreen()->ClientToScreen(word);
    EXPECT_FALSE(word.IsEmpty());
    EXPECT_TRUE(word.Intersect(box.GetFrameRect()).IsEmpty());
    for (SSob* object : dynamic_cast<SSobScreen&>(*box.GetScreen()).GetContainer()->Objects()) {
      const auto* label = dynamic_cast<const SSobStdStaticText*>(object);
      if (label && label->GetLabel()[0] == '"') captions.push_back(label->GetLabel().c_str());
    }
  });
  Run({kToLogin, kLogOnAnn, "wait 500\n", open,
       "open JOURNAL\nwait 3000\ntype We saw hipopotamuses at the zoo with Sam and his frend\n"
       "key Alt+F7\nopen SPELLCHECK\nwait 200\npicture spelling-left.png\n",
       look, "key Alt+S\nwait 200\npicture spelling-right.png\n", look,
       "key Alt+D\nopen JOURNAL\n"});
  EXPECT_THAT(captions, ElementsAre("\"hipopota...\" is not in the dictionary.",
                                    "\"frend\" is not in the dictionary."));
}

TEST_F(SpellingDialogTest, ChecksOnlyWhatIsSelected) {
  // "sed" and "teh" are selected; the typed word is longer, and the selection grows with it.
  EXPECT_EQ(CheckText("Thay sed teh wurd.",
                      "open SPELLCHECK\nkey Tab\nkey Tab\nhold Alt\nwait 1500\n"
                      "picture spell-check-keys.png\nrelease Alt\nclick 340 168\ntype shouted\n"
                      "key Alt+R\nwait 50\nkey Alt+S\nopen SMSGBOX\nkey Return\n",
                      {5, 12}),
            "Thay shouted teh wurd.");
  EXPECT_EQ(selection_, (STextRange{5, 16}));
}

TEST_F(SpellingDialogTest, LearnsWordsAndSkipsThem) {
  EXPECT_EQ(CheckText("Zorbina met Quxley and Quxley. Vlimb! Zorbina",
                      "open SPELLCHECK\nkey Alt+Y\nwait 50\nkey Alt+Shift+S\nwait 50\n"
                      "key Alt+W\nopen WORDLIST\nwait 200\npicture word-list.png\nkey Return\n"
                      "wait 50\npicture word-list-added.png\nkey Alt+D\n"  // that was all
                      "open SMSGBOX\nkey Return\n"),
            "Zorbina met Quxley and Quxley. Vlimb! Zorbina");
  EXPECT_EQ(Get(kUserFile), "#LID \t0\r\nZorbina\ti\r\nVlimb\ti\r\n");
}

TEST_F(SpellingDialogTest, TheWordListRemovesWhatIsSelected) {
  Put(kUserFile, "#LID \t0\r\nZac\r\nmia\r\nBo\r\n");
  CheckText("Wrongg",
            "open SPELLCHECK\nkey Alt+W\nopen WORDLIST\nkey Alt+R\n"  // nothing is selected yet
            "key Tab\nkey Tab\nkey Down\nkey Down\npicture word-list-selected.png\nkey Alt+R\n"
            "wait 50\npicture word-list-removed.png\nkey Alt+D\nopen SPELLCHECK\nkey Escape\n");
  EXPECT_EQ(Get(kUserFile), "#LID \t0\r\nZac\r\nBo\r\n");
}

TEST_F(SpellingDialogTest, TellsWhenThereIsNoLexicon) {
  std::filesystem::remove(folder_ + "res");
  std::filesystem::create_directory(folder_ + "res");
  const std::filesystem::path content = CHECKOUT "/build/content";
  for (const auto& entry : std::filesystem::directory_iterator(content)) {
    if (entry.path().filename() != "DAT") {
      std::filesystem::create_directory_symlink(
          entry.path(), folder_ + "res/" + entry.path().filename().string());
    }
  }
  std::filesystem::copy(content / "DAT", folder_ + "res/DAT");
  std::filesystem::remove(folder_ + "res/DAT/SSCEAM2.CLX");
  CheckText(
      "Wrongg",
      "open SMSGBOX\npicture no-lexicon.png\nkey Return\nwait 200\nopen SMSGBOX\nkey Return\n");
  EXPECT_FALSE(complete_);
}

}  // namespace
