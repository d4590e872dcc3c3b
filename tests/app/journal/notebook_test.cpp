// The Notebook in the whole program: somebody writes, by keys and with the pointer.
#include <filesystem>
#include <fstream>
#include <random>
#include <sstream>

#include "app/journal/journal_document.h"
#include "app/journal/journal_editor.h"
#include "app/journal/journal_screen.h"
#include "framework/platform/clipboard.h"
#include "framework/platform/drawing/dib.h"
#include "framework/platform/events/msg.h"
#include "framework/platform/events/msg_queue.h"
#include "maker/people/user_files.h"
#include "tests/app/shell/product_fixture.h"
#include "tests/support/pdf_pages.h"

namespace {

class NotebookTest : public ProductTest {
 protected:
  NotebookTest() {
    const auto frame = [](int x, int y) {
      return "FRAME DOT " + std::to_string(x) + " " + std::to_string(y) + " 10 - - 0 100\n";
    };
    std::string text = "HEADER\nSIZE 640 442\nENDHEADER\nDIB DOT DOT 0 0\n";
    text += "ANIMATION TEXT_RECT 0\n" + frame(66, 60) + frame(570, 310);
    int x = 20;
    for (const char* name : {"BOLD", "BIG", "CLOSE", "SAVE", "OPEN", "NEW", "PRINT"}) {
      text += std::string("ANIMATION ") + name + "_BUTTON 0\nBEGIN UP\n" + frame(x, 380) +
              "BEGIN DOWN\n" + frame(x, 380);
      x += 30;
    }
    media_.AddFile("DAT/JOURNAL.DAT", text);
    Check("notebook", [] {
      App().GetOptions().Set(App().GetOptions().autoOpenStudFile, true);
      App().GetMainScreen()->GoToScreen("JOURNAL", false);
    });
  }

  static std::string OpenNotebook() {
    return LogOn("Ann", "Lee") + "check notebook\nopen JOURNAL\nwait 200\n";
  }
  // Runs the steps in the Notebook of Ann Lee.
  void Write(const std::string& steps) { Run(OpenNotebook() + steps); }

  // The next time the student is in the list.
  static constexpr char kLogOnAgain[] =
      "open SPLASH\nkey Space\nopen TITLE\nkey Space\nopen LOGIN\nwait 200\nclick 400 75\n"
      "key Return\nopen MAIN\nwait 200\ncheck notebook\n";
  const std::string kAgain = std::string(kLogOnAgain) + "open JOURNAL\nwait 200\n";

  // Runs the script up to its step "check cut", where the power goes off.
  void RunToCut(const std::string& script) {
    namespace fs = std::filesystem;
    const fs::path data = folder_ + "data", cut = folder_ + "cut";
    Check("cut", [=] { fs::copy(data, cut, fs::copy_options::recursive); });
    Run(script);
    fs::remove_all(data);
    fs::rename(cut, data);
  }

  // Reads the question whether to save a page, which takes no hasty answer.
  static constexpr char kAsked[] = "open SMSGBOX\nwait 400\n";

  static SSobCtrlRichText& Editor() { return *Page<SJournalScreen>().GetEditor(); }
  static std::string Text() { return Editor().GetPlainText(); }

  // A step that looks whether the text is that.
  std::string Expect(const std::string& text) {
    const std::string name = "text" + std::to_string(++expected_);
    Check(name, [=] { EXPECT_EQ(Text(), text) << name; });
    return "check " + name + "\n";
  }

  // A step that looks whether the student has these documents, by name, and no others.
  std::string ExpectDocuments(const std::map<std::string, std::string>& wanted) {
    const std::string name = "documents" + std::to_string(++expected_);
    Check(name, [=] {
      const SLoginBlock& login = App().GetLogin();
      const SFileSpec folder =
          App().GetStore().GetUserFolder(&login.classLogin, &login.studentLogin);
      std::map<std::string, std::string> texts;
      for (const SOurFileObj& record : ReadFileRecords(App().GetStore(), folder, "jnl", false)) {
        SFileSpec file = folder;
        file.SetChild(record.fileName);
        SJournalDocument document;
        EXPECT_TRUE(document.ReadFromFile(file));
        texts[record.longName.c_str()] = document.content.text.GetChars();
      }
      EXPECT_EQ(texts, wanted) << name;
    });
    return "check " + name + "\n";
  }

  std::vector<std::string> FindFiles(const std::string& extension) const {
    std::vector<std::string> files;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder_ + "data"))
      if (entry.path().extension() == extension) files.push_back(entry.path());
    return files;
  }
  // A step that looks how many drafts there are.
  std::string ExpectDrafts(size_t wanted) {
    const std::string name = "drafts" + std::to_string(++expected_);
    Check(name, [=, this] { EXPECT_EQ(FindFiles(".draft").size(), wanted) << name; });
    return "check " + name + "\n";
  }

  int expected_ = 0;
};

TEST_F(NotebookTest, KeysEditAsInEveryTextField) {
  Write("type one two three\n" + Expect("one two three") + "key Ctrl+Left\ntype X\n" +
        Expect("one two Xthree") +  // before the last word
        "key Home\nkey Delete\n" + Expect("ne two Xthree") + "key Shift+End\nkey Backspace\n" +
        Expect("") + "type a\nkey Return\ntype b\nkey Return\ntype c\nkey Up\nkey Up\ntype 1\n" +
        Expect("a1\nb\nc") + "key Ctrl+End\ntype 2\nkey Ctrl+Home\ntype 3\n" +
        Expect("3a1\nb\nc2") + "key Shift+Down\nkey Ctrl+X\n" + Expect("3\nc2") +
        "key Ctrl+End\nkey Ctrl+V\n" + Expect("3\nc2a1\nb") + "hold X\nrepeat X 3\nrelease X\n" +
        Expect("3\nc2a1\nbxxxx"));
}

// The thumb that looks for Space hits a key beside it, and the eyes are on the hands.
TEST_F(NotebookTest, ASlipTurnsNoLetterIntoACommand) {
  constexpr char kStory[] =
      "Last summer my whole family went to the beach and we saw eleven noisy birds eat fish there "
      "Zoe found a very old bottle under some rocks but nothing was inside it Uncle Joe ran home "
      "to get xylophones quilts chips hot dogs and ice cream After that came rain for days";
  constexpr const char* kSlips[] = {
      "key Alt\n",        "hold Alt\nwait 900\nrelease Alt\n",
      "key F10\n",        "key Shift+F10\n",
      "key Alt+F\n",      "hold Alt\nhold F\nrepeat F 5\nrelease F\nrelease Alt\n",
      "key Alt+Shift+E\n"};
  // What is pressed after the slip, and types that.
  constexpr std::pair<const char*, const char*> kNext[] = {
      {"", ""}, {"key Space\n", " "}, {"key Return\n", "\n"}};
  for (const char* slip : kSlips) {
    std::string script = "key Alt+Shift+N\nwait 100\n";  // in place of the last one
    for (const auto& [key, typed] : kNext) {
      std::istringstream words(kStory);
      std::string text;
      for (std::string word; words >> word;) {
        script += "type " + word + "\n" + slip + key;
        text += word + typed;
      }
      script += Expect(text) + "key Ctrl+A\nkey Delete\n";
    }
    SCOPED_TRACE(slip);
    Write(script);
  }
}

TEST_F(NotebookTest, TheMenusAreWithinReachOfWhoeverTypes) {
  const std::string undo = "key Down\nkey Return\n";
  Check("bold", [] { EXPECT_EQ(Editor().GetLook().commonBits, kBold); });
  Write("type a\nkey Alt+Shift+E\n" + undo + Expect("") +  //
        "type b\nkey F10\nkey Right\n" + undo + Expect("") + "type c\nclick 80 19\nclick 90 50\n" +
        Expect("") +
        // Whoever clicks on a menu means it, also with the letter that he presses then.
        "type d\nkey Ctrl+A\nclick 228 19\ntype b\n" + Expect("d") + "check bold\n" +
        // So does whoever has selected something for a command.
        "key Ctrl+Z\nkey Ctrl+A\nkey Alt+N\ntype b\n" + Expect("d") + "check bold\n" +
        "key Ctrl+Z\nkey Ctrl+A\nkey F10\ntype nb\n" + Expect("d") + "check bold\n");
}

TEST_F(NotebookTest, EachStepCanBeUndoneAndDoneAgain) {
  const auto press = [](const std::string& key, int times) {
    std::string steps;
    while (times-- > 0) steps += "key " + key + "\n";
    return steps;
  };
  const auto undo = [&](int times) { return press("Ctrl+Z", times); };
  Check("bold", [] { EXPECT_EQ(Editor().GetLook().commonBits, kBold); });
  Check("plain", [] { EXPECT_EQ(Editor().GetLook().anyBits, 0); });
  Write("type Hello  old friend\n" + undo(1) + Expect("Hello  old ") + undo(1) + Expect("Hello  ") +
        undo(2) + Expect("") + press("Ctrl+Y", 2) + Expect("Hello  old ") +
        // What was deleted comes back, also when something else was typed there.
        press("Backspace", 4) + "type new man\n" + Expect("Hello  new man") + undo(2) +
        Expect("Hello  old ") +
        // A slip of the finger costs a word, and that isn't lost either.
        "type e\n" + undo(2) + Expect("Hello  new man") + undo(20) + Expect("") + "type x\n" +
        undo(2) + Expect("Hello  old e") + undo(2) + Expect("Hello  new man") +
        // A line break is a step of its own.
        "key Return\ntype next\n" + undo(1) + Expect("Hello  new man\n") + undo(1) +
        Expect("Hello  new man") +
        // Where the caret was moved to, a step of its own begins; there it goes on after undoing.
        "type !\nkey Ctrl+Home\ntype 1\nkey Ctrl+End\n" + undo(1) + "type 2\n" +
        Expect("2Hello  new man!") +
        // What a slip has replaced comes back, and the next key doesn't wipe it out again.
        "key Ctrl+A\ntype fter that\n" + undo(2) + "type 3\n" + Expect("2Hello  new man!3") +
        "key Ctrl+A\nkey Alt+Shift+B\ncheck bold\nkey Ctrl+Z\ncheck plain\ntype 4\n" +
        Expect("2Hello  new man!34"));
}

TEST_F(NotebookTest, ThePointerSelects) {
  Check("scrolled", [] { EXPECT_GT(Editor().GetScrollPos(kVertical), 10); });
  const auto selected = [this](const std::string& wanted) {
    const std::string name = "selected " + wanted;
    Check(name, [=] {
      const STextRange range = Editor().GetSelection();
      EXPECT_EQ(Text().substr(range.start, range.GetLength()), wanted);
    });
    return "check " + name + "\n";
  };
  std::string lines;
  for (int i = 0; i < 40; ++i) lines += "type line\nkey Return\n";
  // The menu bar is 38 pixels high; the first line begins below the 60th row of the page.
  Write("type The quick brown fox\ndoubleclick 110 107\n" + selected("quick") + "click 112 107\n" +
        selected("The quick brown fox") +
        "press 110 107\nmove 160 107\ndrop 160 107\nclick 400 107\nhold Shift\nclick 68 107\n" +
        "release Shift\n" + selected("The quick brown fox") + "key End\nkey Return\n" + lines +
        "key Ctrl+Home\nclick 68 107\npress 68 107\nmove 100 400\nwait 2000\ncheck scrolled\n" +
        "drop 100 400\n");
}

// After each key only what changed is drawn. It must look as if everything had been.
TEST_F(NotebookTest, NothingOldStaysOnTheScreen) {
  const auto look = [] {
    const SPixelRows rows = Page<SJournalScreen>().GetPort()->GetRows();
    std::string pixels;
    for (int32_t y = 60; y < 310; ++y) pixels.append(rows.Row(y) + 66, rows.Row(y) + 570);
    return pixels;
  };
  int step = 0;
  Check("look", [&] {
    const std::string seen = look();
    Page<SJournalScreen>().GetContainer()->InvalidateAll();
    EXPECT_TRUE(seen == look()) << "step " << step;
    ++step;
  });
  Check("center", [] { Editor().SetJustification(SJustification::kCenter); });
  Check("full", [] { Editor().SetJustification(SJustification::kFull); });
  const char* const kSteps[] = {"type a word and more\n",
                                "type longerwordsthanusual \n",
                                "key Return\n",
                                "key Backspace\n",
                                "key Up\n",
                                "key Up\n",
                                "key Down\n",
                                "key Ctrl+Left\n",
                                "key Shift+Up\n",
                                "key Shift+End\n",
                                "key Alt+6\n",
                                "key Alt+Shift+B\n",
                                "check center\n",
                                "check full\n",
                                "key Delete\n",
                                "key PageUp\n",
                                "key PageDown\n",
                                "key Ctrl+C\n",
                                "key Ctrl+V\n",
                                "key Ctrl+Z\n",
                                "key Home\n",
                                "key Ctrl+End\n",
                                "type x\n",
                                "click 300 200\n",
                                "key Tab\n"};
  std::mt19937 random(3);
  std::string script;
  for (int i = 0; i < 400; ++i)
    script += kSteps[random() % std::size(kSteps)] + std::string("check look\n");
  Write(script);
}

TEST_F(NotebookTest, StylesGoThroughTheClipboardAndTextGoesToOtherPrograms) {
  Check("other", [] {
    EXPECT_EQ(GetClipboardData4(kClipboardText), "ab\r\nc");
    // Another program copies.
    ClearClipboard();
    PutClipboardData4(kClipboardText, "x\r\ny\rz\v\x01!");
  });
  Check("styles", [] {
    const SRichText& text = Editor().GetContent().text;
    EXPECT_EQ(text.GetStyle(4).bits, kBold);
    EXPECT_EQ(text.GetStyle(5).bits, 0);
  });
  Write(
      "key Alt+Shift+B\ntype a\nkey Alt+Shift+B\ntype b\nkey Return\ntype c\n"
      "key Ctrl+A\nkey Ctrl+C\nkey Ctrl+End\nkey Ctrl+V\n" +
      Expect("ab\ncab\nc") + "check styles\ncheck other\nkey Ctrl+V\n" +
      Expect("ab\ncab\ncx\ny\nz\n!"));
}

TEST_F(NotebookTest, AFullDocumentTakesNothingMore) {
  Check("fill", [] {
    Editor().ReplaceSelection(std::string(SSobCtrlRichText::kMaxLength - 1, 'a'));
    Editor().SetSelection(0, 10);
    Editor().Copy();
    Editor().SetSelection(0, 0);
  });
  Check("full", [] { EXPECT_EQ(Text().size(), 50000u); });
  Write(
      "check fill\ntype b\ncheck full\ntype c\nopen SMSGBOX\nkey Return\nopen JOURNAL\n"
      "check full\nkey Ctrl+V\nopen SMSGBOX\nkey Return\nopen JOURNAL\ncheck full\n"
      // What takes a place is welcome.
      "hold Shift\nkey Right\nrelease Shift\ntype c\ncheck full\n");
}

// --- Files

TEST_F(NotebookTest, ADocumentIsSavedAndComesBack) {
  const std::string toBoard = "key Alt+M\n";
  const std::string save = "type Moon\nkey Return\nopen JOURNAL\nwait 100\n";
  Check("saved", [] {
    EXPECT_FALSE(Editor().IsChanged());
    const SLoginBlock& login = App().GetLogin();
    const SFileSpec folder = App().GetStore().GetUserFolder(&login.classLogin, &login.studentLogin);
    EXPECT_TRUE(IsFileLongNameUsed(folder, "Moon", GetFileType(FourCode("JRNL")).GetExtension()));
  });
  Write("type Once upon a time\n" + toBoard + "open SMSGBOX\nkey Escape\nopen JOURNAL\n" +
        Expect("Once upon a time") + "key Alt+S\nopen SMSGBOX\n" + save + "check saved\n" +
        "type !\nkey Alt+S\nwait 100\ncheck saved\n" + toBoard +
        "open MAIN\nwait 200\ncheck notebook\nopen JOURNAL\nwait 200\n" +
        Expect("Once upon a time!") + "check saved\nkey Alt+Shift+N\nwait 100\n" + Expect("") +
        "key Alt+Shift+O\nopen SMSGBOX\nkey Down\nkey Return\nopen JOURNAL\nwait 100\n" +
        Expect("Once upon a time!"));
}

TEST_F(NotebookTest, ADocumentKeepsItsNameWithoutTheList) {
  Check("list", [this] {
    for (const std::string& list : FindFiles(".orb"))
      if (list.ends_with("AnnLee/index.orb")) std::filesystem::remove(list);
  });
  Write(
      "type One\nkey Alt+S\nopen SMSGBOX\ntype My cat and me\nkey Return\nopen JOURNAL\nwait 100\n"
      "check list\ntype , two\nkey Alt+S\nwait 100\n" +
      ExpectDocuments({{"My cat and me", "One, two"}}));
}

TEST_F(NotebookTest, AWrongAnswerLosesNothing) {
  Check("log off", [] { PostMsg(std::make_unique<SCommandMsg>(kCmdOtherStudent)); });
  const std::string stay = "open SMSGBOX\nkey Escape\nopen JOURNAL\nwait 100\n";
  Write(
      // What is meant for the page behind the question doesn't answer it.
      "type Dear diary\nkey Alt+M\nwait 300\nkey Alt+N\n" + std::string(kAsked) +
      "key Return\n" +                                    // Yes, save it ...
      "wait 200\nkey Escape\nopen JOURNAL\nwait 200\n" +  // ... but not under a name
      Expect("Dear diary") + "check log off\n" + stay + Expect("Dear diary") + "close\n" + stay +
      Expect("Dear diary") + "key Alt+M\n" + kAsked + "key Alt+N\nopen MAIN\n");
}

TEST_F(NotebookTest, AStoryIsNotReplacedByAnother) {
  Write(
      "type I like my red cat.\nkey Alt+S\nopen SMSGBOX\ntype Cat\nkey Return\nopen JOURNAL\n"
      "wait 100\nkey Ctrl+A\ntype I like my red hat.\nkey Alt+S\nopen SMSGBOX\nkey Return\n"
      "open JOURNAL\nwait 100\nkey Ctrl+A\ntype hello to the wrold\nkey Alt+S\nopen SMSGBOX\nkey "
      "Return\n"
      // A mistake that is put right makes no other one.
      "open JOURNAL\nwait 100\nrepeat Backspace 4\ntype orld\nkey Alt+S\nwait 100\n" +
      ExpectDocuments({{"Cat", "I like my red cat."},
                       {"Cat 2", "I like my red hat."},
                       {"Cat 3", "hello to the world"}}));
}

TEST_F(NotebookTest, WhoHasAllDocumentsThatHeMayHaveIsOfferedTheOldName) {
  Check("one", [] { App().GetOptions().Set(App().GetOptions().maxGameFiles, 1); });
  Write(
      "check one\ntype One\nkey Alt+S\nopen SMSGBOX\ntype Cat\nkey Return\nopen JOURNAL\n"
      "wait 100\nkey Ctrl+A\ntype Two\nkey Alt+S\nopen SMSGBOX\nkey Return\nwait 500\n"
      "key Alt+Y\nopen JOURNAL\nwait 100\n" +
      ExpectDocuments({{"Cat", "Two"}}));
}

TEST_F(NotebookTest, WhatANamesakeWroteStays) {
  const std::string folder = folder_ + "disk/Classes.tpw/Next/Students/AnnLee/";
  std::filesystem::create_directories(folder);
  setenv("TPW_REMOVABLE_DRIVES", (folder_ + "disk").c_str(), 1);
  SJournalDocument document;
  document.content.text = SRichText("Hers");
  ASSERT_TRUE(document.WriteToFile(SFileSpec(SString(folder + "trip.jnl"))));
  const std::optional<std::string> before = host::LoadFile(folder + "trip.jnl");
  Check("disks", [] { App().GetOptions().Set(App().GetOptions().centralFileLocation, false); });
  Write(
      "check disks\nkey Alt+Shift+O\nopen SMSGBOX\nkey Down\nkey Return\nopen JOURNAL\nwait 100\n" +
      Expect("Hers") + "type , mine\nkey Alt+S\nopen SMSGBOX\nkey Return\nopen JOURNAL\n");
  EXPECT_EQ(host::LoadFile(folder + "trip.jnl"), before);
  EXPECT_FALSE(std::filesystem::exists(folder + "mark.orb"));
  unsetenv("TPW_REMOVABLE_DRIVES");
}

TEST_F(NotebookTest, WhatWasWrittenElsewhereMeanwhileStays) {
  Check("elsewhere", [this] {
    SJournalDocument document;
    document.content.text = SRichText("At home");
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder_)) {
      if (entry.path().extension() != ".jnl") continue;
      EXPECT_TRUE(document.WriteToFile(SFileSpec(SString(entry.path().string()))));
    }
  });
  const std::string save = "key Alt+S\nopen SMSGBOX\n", ok = "key Return\nopen JOURNAL\nwait 100\n";
  Write("type One\n" + save + "type Trip\n" + ok + "check elsewhere\ntype , two\n" + save + ok +
        ExpectDocuments({{"Trip", "At home"}, {"Trip 2", "One, two"}}) +
        "check elsewhere\ntype , three\n");  // and the computer goes off
  Run(kAgain + Expect("One, two, three") + save + ok +
      ExpectDocuments({{"Trip", "At home"}, {"Trip 2", "At home"}, {"Trip 3", "One, two, three"}}));
}

TEST_F(NotebookTest, ADiskThatWasPulledOutHasWhatWasSavedOnIt) {
  const std::string disk = folder_ + "disk", pocket = folder_ + "pocket";
  std::filesystem::create_directory(disk);
  setenv("TPW_REMOVABLE_DRIVES", disk.c_str(), 1);
  Check("disks", [] { App().GetOptions().Set(App().GetOptions().centralFileLocation, false); });
  Check("pull", [&] { std::filesystem::rename(disk, pocket); });
  Check("plug", [&] { std::filesystem::rename(pocket, disk); });
  Write(
      "check disks\ntype One\nkey Alt+S\nopen SMSGBOX\ntype One\nkey Return\nopen JOURNAL\n"
      "wait 100\ncheck pull\nkey Alt+M\nopen MAIN\nwait 200\n"  // there is nothing to ask
      "check plug\ncheck notebook\nopen JOURNAL\nwait 200\n" +
      Expect("One") +
      "check pull\ntype !\ncheck plug\nkey Alt+S\nwait 100\nkey Alt+M\nopen MAIN\n");
  unsetenv("TPW_REMOVABLE_DRIVES");
}

// On a computer where her disk is new nothing opens by itself: it may be that of another Ann.
TEST_F(NotebookTest, ADocumentOnADiskIsFoundOnAnotherComputer) {
  ASSERT_TRUE(Spec("disk").CreateFolder());
  setenv("TPW_REMOVABLE_DRIVES", (folder_ + "disk").c_str(), 1);
  Check("disks", [] { App().GetOptions().Set(App().GetOptions().centralFileLocation, false); });
  Write(
      "check disks\ntype One\nkey Alt+S\nopen SMSGBOX\ntype Trip\nkey Return\nopen JOURNAL\n"
      "wait 100\nkey Alt+M\nopen MAIN\n");
  for (const char* own : {"data", "config"}) std::filesystem::remove_all(folder_ + own);
  Run(OpenNotebook() + Expect("") + "key Alt+Shift+O\nopen SMSGBOX\nkey Return\nopen JOURNAL\n" +
      "wait 200\n" + Expect("One") + "key Alt+M\nopen MAIN\nwait 200\ncheck notebook\n" +
      "open JOURNAL\nwait 200\n" + Expect("One"));
  unsetenv("TPW_REMOVABLE_DRIVES");
}

TEST_F(NotebookTest, WhatDoesntFitOnADiskIsSavedOnTheComputer) {
  ASSERT_TRUE(Spec("disk").CreateFolder());
  setenv("TPW_REMOVABLE_DRIVES", (folder_ + "disk").c_str(), 1);
  const std::string ann = "/Classes.tpw/Default/Students/AnnLee/";
  const std::string onDisk = folder_ + "disk" + ann + "One.jnl";
  const std::string here = folder_ + "data/tapwise" + ann + "One2.jnl";
  Check("disks", [] { App().GetOptions().Set(App().GetOptions().centralFileLocation, false); });
  host::File file;  // nobody else can write to it while it is open
  std::optional<std::string> before;
  Check("hold", [&] {
    before = host::LoadFile(onDisk);
    EXPECT_EQ(file.Open(onDisk, host::File::Mode::kWrite), host::FileError::kNone);
  });
  Write(
      "check disks\ntype One\nkey Alt+S\nopen SMSGBOX\ntype One\nkey Return\nopen JOURNAL\n"
      "wait 100\ncheck hold\ntype !\nkey Alt+S\nopen SMSGBOX\nkey Return\nwait 200\n"
      "key Return\nopen JOURNAL\nwait 100\nkey Alt+M\nopen MAIN\n");
  file.Close();
  EXPECT_EQ(host::LoadFile(onDisk), before);
  EXPECT_TRUE(before && std::filesystem::file_size(here) == before->size() + 1);
  unsetenv("TPW_REMOVABLE_DRIVES");
}

TEST_F(NotebookTest, OfADamagedFileAllThatCanBeReadIsShown) {
  Check("damage", [this] {
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder_)) {
      if (entry.path().extension() != ".jnl") continue;
      std::filesystem::resize_file(entry.path(), entry.file_size() - 1);
      return;
    }
    ADD_FAILURE() << "there is no document";
  });
  Write(
      "type One\nkey Alt+S\nopen SMSGBOX\ntype First\nkey Return\nopen JOURNAL\nwait 100\n"
      "check damage\nkey Alt+Shift+N\nwait 100\n"
      "key Alt+Shift+O\nopen SMSGBOX\nkey Down\nkey Return\nwait 200\n"
      "open SMSGBOX\nkey Return\nopen JOURNAL\n" +
      Expect("One"));
}

// --- Drafts

TEST_F(NotebookTest, AfterAPowerCutThePageIsAsItWas) {
  RunToCut(OpenNotebook() +
           "type One\nkey Alt+S\nopen SMSGBOX\ntype Story\nkey Return\nopen JOURNAL\nwait 100\n"
           "type , two\nkey Ctrl+A\ntype fter\nwait 10000\ncheck cut\ntype that\n");
  // Going back leads to the story again, and into its document.
  RunToCut(kAgain + Expect("fter") + ExpectDocuments({{"Story", "One"}}) + "key Ctrl+Z\n" +
           Expect("One, two") + "wait 10000\ncheck cut\n");
  RunToCut(kAgain + Expect("One, two") + "key Ctrl+Y\n" + Expect("fter") +
           "key Ctrl+Z\nkey Alt+S\nwait 100\n" + ExpectDocuments({{"Story", "One, two"}}) +
           "check cut\n");
  Run(kAgain + Expect("One, two") + ExpectDrafts(0));
}

TEST_F(NotebookTest, ADraftEndsWithItsPage) {
  const std::string again = "open MAIN\nwait 200\n" + ExpectDrafts(0) +
                            "check notebook\nopen JOURNAL\nwait 200\n" + Expect("");
  const std::string kept = "wait 10000\n" + ExpectDrafts(1);
  Write("type scribble\n" + kept + "key Ctrl+A\nkey Delete\nkey Alt+M\n" + again + "type no\n" +
        kept + "key Alt+M\n" + kAsked + "key Alt+N\n" + again + "type yes\n" + kept +
        "key Alt+S\nopen SMSGBOX\ntype Yes\nkey Return\nopen JOURNAL\n" + "wait 20000\n" +
        ExpectDrafts(0) + ExpectDocuments({{"Yes", "yes"}}));
}

// The computer goes off when he has just wiped out a page by a slip. The last document comes again
// when he has left that page.
TEST_F(NotebookTest, AWhitePageComesBackWithItsSteps) {
  Check("one", [] { App().GetOptions().Set(App().GetOptions().maxGameFiles, 1); });
  Write(
      "type One\nkey Alt+S\nopen SMSGBOX\ntype Story\nkey Return\nopen JOURNAL\nwait 100\n"
      "key Alt+Shift+N\nwait 100\ntype Two\nkey Ctrl+A\nkey Delete\nwait 10000\n" +
      ExpectDrafts(1));
  Run(kAgain + Expect("") + "key Ctrl+Z\n" + Expect("Two") +
      "key Ctrl+Y\ncheck one\nkey Alt+M\nopen MAIN\nwait 200\ncheck notebook\nopen JOURNAL\n"
      "wait 200\n" +
      Expect("One"));
}

TEST_F(NotebookTest, WhatHeHasNoRoomToSaveWaitsInTheNotebook) {
  Check("one", [] { App().GetOptions().Set(App().GetOptions().maxGameFiles, 1); });
  Write(
      "check one\ntype One\nkey Alt+S\nopen SMSGBOX\ntype One\nkey Return\nopen JOURNAL\n"
      "wait 100\nkey Alt+Shift+N\nwait 100\ntype Two\nkey Alt+M\nopen MAIN\nwait 200\n"
      "check notebook\nopen JOURNAL\nwait 200\n" +
      Expect("Two") + ExpectDocuments({{"One", "One"}}));
}

// The power can go off when the document is there, but the draft isn't gone yet.
TEST_F(NotebookTest, APageThatWasJustSavedIsSaved) {
  std::string draft, bytes;
  Check("draft", [&] {
    draft = FindFiles(".draft").at(0);
    bytes = host::LoadFile(draft).value_or("");
  });
  Check("put back", [&] {
    EXPECT_EQ(host::SaveFile(draft, bytes), host::FileError::kNone);
    const SFileSpec folder(SString(draft.substr(0, draft.rfind('/') + 1)));
    EXPECT_TRUE(RenameFileLongName(App().GetStore(), folder, "Story", "Trip", "jnl", true));
  });
  Check("saved", [] { EXPECT_FALSE(Editor().IsChanged()); });
  Write(
      "type One\nkey Alt+S\nopen SMSGBOX\ntype Story\nkey Return\nopen JOURNAL\nwait 100\n"
      "type , two\nwait 10000\ncheck draft\nkey Alt+S\nwait 100\ncheck put back\n");
  Run(kAgain + Expect("One, two") + "check saved\ntype , three\nkey Alt+S\nwait 100\n" +
      ExpectDocuments({{"Trip", "One, two, three"}}) + ExpectDrafts(0));
}

TEST_F(NotebookTest, APageThatStaysAfterAllIsKept) {
  Write("type One\nwait 10000\nkey Alt+Shift+O\n" + std::string(kAsked) +
        "key Alt+N\nwait 200\nkey Escape\nopen JOURNAL\n" + ExpectDrafts(1));
  Run(kAgain + Expect("One"));
}

// He agrees that the page may go, stays after all, and wants to save it while the server is away.
// The program can't go on without its data, and ends.
TEST_F(NotebookTest, AnAnswerCountsForOneWayOutOnly) {
  const std::string data = folder_ + "data/tapwise";
  Check("away", [&] { std::filesystem::rename(data, data + "-"); });
  Check("back", [&] {
    std::filesystem::remove_all(data);
    std::filesystem::rename(data + "-", data);
  });
  const std::string stay = "open SMSGBOX\nkey Escape\nopen JOURNAL\nwait 100\n";
  const std::string end =
      "check away\nkey Alt+S\n" + std::string(kAsked) + "check back\nkey Tab\nkey Return\n";
  Write("close\n" + stay + "type One\nwait 10000\n" + end);
  Run(kAgain + Expect("One") + "close\n" + kAsked + "key Alt+N\nwait 400\n" + stay + end);
  Run(kAgain + Expect("One"));
}

TEST_F(NotebookTest, ADamagedDraftIsSetAside) {
  Write("type One\nkey Alt+S\nopen SMSGBOX\ntype Story\nkey Return\nopen JOURNAL\ntype , two\n");
  ASSERT_EQ(FindFiles(".draft").size(), 1u);
  std::filesystem::resize_file(FindFiles(".draft")[0], 100);
  Run(kLogOnAgain + std::string("open SMSGBOX\nkey Return\nopen JOURNAL\nwait 200\n") +
      Expect("One") + ExpectDrafts(0));
  EXPECT_EQ(FindFiles(".damaged").size(), 1u);
}

// What happens to a server while the program waits for it.
struct Server : host::Clock {
  int64_t Now() override { return clock.Now(); }
  int64_t UnixTime() override { return clock.UnixTime(); }
  void Wait(int64_t milliseconds) override {
    clock.Wait(milliseconds);
    change();
  }
  host::Clock& clock = host::TheClock();
  std::function<void()> change;
};

// The draft can't be read until somebody has waited for it.
TEST_F(NotebookTest, ADraftIsWaitedFor) {
  Write("type One\nwait 10000\n");
  const std::string bytes = host::LoadFile(FindFiles(".draft").at(0)).value_or("");
  std::optional<Server> server;
  Check("notebook", [&] {
    ASSERT_EQ(host::SaveFile(FindFiles(".draft").at(0), ""), host::FileError::kNone);
    server.emplace().change = [&] { host::SaveFile(FindFiles(".draft").at(0), bytes); };
    host::SetClock(&*server);
    App().GetMainScreen()->GoToScreen("JOURNAL", false);
  });
  Check("back", [&] { host::SetClock(&server->clock); });
  Run(kAgain + "check back\n" + Expect("One"));
}

// The server goes away when the draft was just found, for longer than anybody waits.
TEST_F(NotebookTest, ADraftThatCannotBeReadTodayIsThereTomorrow) {
  Write("type One\nwait 10000\n");
  const std::string draft = FindFiles(".draft").at(0), folder = draft.substr(0, draft.rfind('/'));
  const std::string bytes = host::LoadFile(draft).value_or("");
  std::optional<Server> server;
  Check("notebook", [&] {
    ASSERT_EQ(host::SaveFile(draft, ""), host::FileError::kNone);
    server.emplace().change = [&] {
      if (!std::filesystem::exists(folder)) return;
      host::SaveFile(FindFiles(".draft").at(0), bytes);
      std::filesystem::rename(folder, folder + "-");
    };
    host::SetClock(&*server);
    App().GetMainScreen()->GoToScreen("JOURNAL", false);
  });
  Check("back", [&] {
    host::SetClock(&server->clock);
    std::filesystem::rename(folder + "-", folder);
  });
  Check("tomorrow", [] { App().GetMainScreen()->GoToScreen("JOURNAL", false); });
  Run(kLogOnAgain + std::string("open SMSGBOX\ncheck back\nkey Return\nopen JOURNAL\nwait 200\n") +
      Expect("") + "key Alt+M\nopen MAIN\nwait 200\ncheck tomorrow\nopen JOURNAL\nwait 200\n" +
      Expect("One"));
}

TEST_F(NotebookTest, TwoComputersKeepTwoPages) {
  Check("other", [this] {
    const std::string draft = FindFiles(".draft").at(0);
    std::filesystem::rename(draft, draft.substr(0, draft.rfind('/')) + "/other.draft");
  });
  Write("type One\nwait 10000\ncheck other\ntype , two\nwait 10000\n" + ExpectDrafts(2));
  Run(kAgain + Expect("One, two") + "key Alt+M\n" + kAsked + "key Alt+N\nopen MAIN\nwait 200\n" +
      "check notebook\nopen JOURNAL\nwait 200\n" + Expect("One"));
}

TEST_F(NotebookTest, WhoeverWritesIsToldOnceThatHisPageCannotBeKept) {
  std::string folder;
  Check("away", [&] {
    const SLoginBlock& login = App().GetLogin();
    folder = App().GetStore().GetUserFolder(&login.classLogin, &login.studentLogin).GetPath();
    folder.pop_back();
    std::filesystem::rename(folder, folder + "-");
  });
  Check("back", [&] { std::filesystem::rename(folder + "-", folder); });
  // A server that is away for a moment disturbs nobody.
  Write("check away\ntype One\nwait 4000\ncheck back\ntype , two\nwait 10000\n" +
        Expect("One, two") + ExpectDrafts(1) +
        "check away\ntype !\nopen SMSGBOX\nkey Return\nopen JOURNAL\ntype !\nwait 30000\n" +
        Expect("One, two!!") + "check back\nwait 10000\n" + ExpectDrafts(1));
}

TEST_F(NotebookTest, APageFindsTheDiskOfItsDocumentAgain) {
  const std::string disk = folder_ + "disk", pocket = folder_ + "pocket";
  std::filesystem::create_directory(disk);
  setenv("TPW_REMOVABLE_DRIVES", disk.c_str(), 1);
  Check("disks", [] { App().GetOptions().Set(App().GetOptions().centralFileLocation, false); });
  Write(
      "check disks\ntype One\nkey Alt+S\nopen SMSGBOX\ntype One\nkey Return\nopen JOURNAL\n"
      "wait 100\ntype , two\n");
  std::filesystem::rename(disk, pocket);
  Check("plug", [&] { std::filesystem::rename(pocket, disk); });
  Run(kAgain + Expect("One, two") + "check plug\nkey Alt+S\nwait 100\n" + ExpectDrafts(0));
  const auto file = host::LoadFile(disk + "/Classes.tpw/Default/Students/AnnLee/One.jnl");
  EXPECT_NE(file.value_or("").find("One, two"), std::string::npos);
  unsetenv("TPW_REMOVABLE_DRIVES");
}

TEST_F(NotebookTest, InPlayAndPracticeAPageIsNotThrownAwayWithoutAQuestion) {
  Check("play", [] { App().EnterPlayAndPractice(); });
  Check("leave", [] { PostMsg(std::make_unique<SCommandMsg>(kCmdOtherStudent)); });
  const std::string stay = std::string(kAsked) + "key Return\nopen JOURNAL\n";
  Run("open SPLASH\nkey Space\nopen TITLE\nkey Space\nopen LOGIN\nwait 200\ncheck play\n"
      "check notebook\nopen JOURNAL\nwait 200\ntype A story\nkey Alt+Shift+N\n" +
      stay + Expect("A story") + "key Alt+M\n" + stay + "check leave\n" + stay +
      "key Alt+Shift+N\n" + kAsked + "key Alt+Y\nopen JOURNAL\nwait 100\n" + Expect(""));
}

TEST_F(NotebookTest, PrintsOnePageOrAll) {
  Check("long", [] { Editor().ReplaceSelection(std::string(100, '\n')); });
  const auto printed = [this](const std::string& wanted) {
    Check("printed " + wanted, [=] {
      const auto& desktop = dynamic_cast<host::ScriptedDesktop&>(host::Desktop::Current());
      EXPECT_EQ(std::to_string(CountPdfPages(desktop.Printed().back())), wanted);
    });
    return "check printed " + wanted + "\n";
  };
  // Then the print dialog, and the way back.
  const std::string print = "key Alt+P\nwait 700\nkey Return\nwait 700\nkey Return\nopen JOURNAL\n";
  Write(
      "type Beginning\ncheck long\ntype End\n"
      "key Alt+P\nopen SMSGBOX\nwait 100\nkey PageDown\nkey Alt+P\nwait 700\n"
      "type 2\nkey Return\nwait 700\nkey Return\nopen JOURNAL\n" +  // as the page is numbered
      printed("1") +
      "key Alt+P\nopen SMSGBOX\nwait 100\nkey Alt+A\n" + print + printed("3"));
}

// In some sizes dots are wider on paper than on the screen.
TEST_F(NotebookTest, ARowOfDotsStaysWithinTheMargins) {
  constexpr double kPaperWidth = 612, kMargin = 54;
  Check("dots", [] {
    for (const auto face : {SRichStyle::kArial, SRichStyle::kCourier, SRichStyle::kTimes}) {
      for (const uint8_t size : {12, 14, 18}) {
        Editor().ChangeLook([=](SRichStyle& style) { style = {.face = face, .size = size}; });
        Editor().ReplaceSelection(std::string(200, '.') + "\n");
      }
    }
  });
  Check("printed", [&] {
    const auto& desktop = dynamic_cast<host::ScriptedDesktop&>(host::Desktop::Current());
    const std::string page = folder_ + "page.html";
    const std::string read = "pdftotext -bbox " + desktop.Printed().back() + " " + page;
    ASSERT_EQ(std::system(read.c_str()), 0);
    std::ifstream file(page);
    double right = 0;
    for (std::string word; std::getline(file, word);) {
      const size_t at = word.find("xMax=\"");
      if (at != word.npos) right = std::max(right, std::atof(word.c_str() + at + 6));
    }
    EXPECT_GT(right, kPaperWidth - 2 * kMargin);
    EXPECT_LT(right, kPaperWidth - kMargin + 10);
  });
  Write(
      "check dots\nkey Alt+P\nopen SMSGBOX\nwait 100\nkey Alt+P\nwait 700\nkey Return\nwait 700\n"
      "key Return\nopen JOURNAL\ncheck printed\n");
}

// --- Pictures, which this product doesn't offer

class NotebookWithPictures : public NotebookTest {
  class Product : public STPWApp {
   public:
    Product() : STPWApp(GetScreenTable()) {}
    void InitSettings() override {
      STPWApp::InitSettings();
      settings_.journalPictures = true;
    }
  };
  std::unique_ptr<STPWApp> MakeApp() override { return std::make_unique<Product>(); }
};

TEST_F(NotebookWithPictures, PicturesStandInTheText) {
  for (const char* name : {"Camera0", "Camera1", "Camera3"}) media_.AddPicture(name, 60, 50, 90);
  Check("camera", [this] {
    const SLoginBlock& login = App().GetLogin();
    SFileSpec folder = App().GetStore().GetUserFolder(&login.classLogin, &login.studentLogin);
    folder.SetChild("Camera");
    ASSERT_TRUE(folder.CreateFolder());
    for (const char* name : {"Camera0", "Camera1", "Camera3"})
      std::filesystem::copy_file(media_.Path() + "BMP/" + name + ".BMP",
                                 std::string(folder.GetPath()) + name);
    Editor().DoCommand(kCmdCameraPictures);
  });
  const auto places = [this](const std::vector<SRect>& wanted) {
    const std::string name = "places" + std::to_string(++expected_);
    Check(name, [=] {
      std::vector<SRect> places;
      for (const SJournalPicture& picture : Editor().GetContent().pictures)
        places.push_back(picture.rect);
      EXPECT_EQ(places, wanted) << name;
    });
    return "check " + name + "\n";
  };
  // The page begins at 66, 60, below a menu bar of 38 rows. The caret then stands behind the first
  // picture.
  const SRect first(0, 0, 60, 50), second(65, 0, 125, 50);
  Write("check camera\n" + places({first, second}) + "type words\n" +
        // Moved by the pointer and by a key, then sized by its lower right corner.
        "press 80 110\nmove 180 210\ndrop 180 210\nkey Right\n" +
        places({{101, 100, 161, 150}, second}) + "press 230 251\nmove 250 261\ndrop 250 261\n" +
        places({{101, 100, 181, 160}, second}) + "key Delete\n" + places({second}) +
        "key Ctrl+Z\n" + places({{101, 100, 181, 160}, second}) + Expect("words") +
        "key Alt+S\nopen SMSGBOX\ntype Album\nkey Return\nopen JOURNAL\nwait 100\nkey Alt+M\n"
        "open MAIN\nwait 200\ncheck notebook\nopen JOURNAL\nwait 200\n" +
        places({{101, 100, 181, 160}, second}) + Expect("words"));
}

TEST(PictureFrame, StaysLargeEnoughToBeSeen) {
  SPictureFrame frame({100, 100, 200, 200});
  EXPECT_EQ(frame.GetHandle(0), SRect(91, 91, 100, 100));
  EXPECT_EQ(frame.GetHandle(2), SRect(200, 200, 209, 209));
  EXPECT_EQ(frame.HandleAt({150, 150}), SPictureFrame::kNoHandle);
  EXPECT_FALSE(frame.Resize(2, {130, 300}));
  EXPECT_EQ(frame.GetPicture(), SRect(100, 100, 200, 200));
  EXPECT_TRUE(frame.Resize(2, {131, 300}));
  EXPECT_EQ(frame.GetPicture(), SRect(100, 100, 131, 300));
}

TEST(JournalDocument, IsStoredAsOtherComputersReadIt) {
  SJournalDocument document;
  EXPECT_EQ(document.ToBytes(), "Journal VeRsIoN 1.0" + std::string(6, '\0'));
  document.content.pictures = {{std::make_shared<SDib>(), {1, 2, 300, 400}}};
  EXPECT_EQ(document.ToBytes().substr(23),
            std::string("\0\1\0\1\0\2\1\x2C\1\x90\x3F\xF0\0\0\0\0\0\0\0\0\0\0", 22));
}

TEST(JournalDocument, APictureWithoutAPlaceDoesNotCostTheText) {
  SJournalDocument document;
  document.content = {SRichText("words"), {{std::make_shared<SDib>(), {0, 32750, 40, 32800}}}};
  SJournalDocument read;
  EXPECT_TRUE(read.FromBytes(document.ToBytes()));
  EXPECT_FALSE(read.isDamaged);
  EXPECT_EQ(read.content.text.GetChars(), "words");
  EXPECT_TRUE(read.content.pictures.empty());
}

}  // namespace
