#include <gmock/gmock.h>

#include <fstream>

#include "framework/platform/drawing/offscreen_port.h"
#include "framework/platform/native/native_list.h"
#include "framework/platform/printing/print_job.h"
#include "framework/platform/printing/print_picture_jobs.h"
#include "framework/platform/printing/print_table_job.h"
#include "framework/platform/printing/print_text_job.h"
#include "tests/framework/platform/test_application.h"
#include "tests/support/pdf_pages.h"

namespace {

using testing::ElementsAre;
using testing::HasSubstr;

constexpr host::Paper kLetter{};

TEST(Printer, PageBandsFollowTheLayoutAndThePrintableArea) {
  SPageLayout layout;
  const SPrinter plain(kLetter);
  EXPECT_EQ(plain.GetContentRect(&layout), SRect(72, 72, 540, 720));
  EXPECT_EQ(plain.GetHeaderRect(&layout), SRect(72, 36, 540, 72));
  EXPECT_EQ(plain.GetFooterRect(&layout), SRect(72, 720, 540, 756));
  EXPECT_EQ(plain.GetContentRect(nullptr), SRect(0, 0, 612, 792));

  // What the printer can't reach pushes the bands inwards.
  SPrinter printer({612, 792, {18, 50, 600, 780}});
  layout.leftMargin = 0.2;
  EXPECT_EQ(printer.GetHeaderRect(&layout), SRect(18, 50, 540, 86));
  EXPECT_EQ(printer.GetContentRect(&layout), SRect(18, 86, 540, 720));
  layout.ignorePrintableArea = true;
  EXPECT_EQ(printer.GetContentRect(&layout), SRect(14, 72, 540, 720));

  printer.SetLandscape(true);
  EXPECT_EQ(printer.GetPageRect(), SRect(0, 0, 792, 612));
  EXPECT_EQ(printer.GetUnprintableMargins(), SRect(50, 12, 12, 18));
  printer.SetLandscape(false);
  EXPECT_EQ(printer.GetUnprintableMargins(), SRect(18, 50, 12, 12));
}

TEST(PrintJob, HeaderLinesHoldWhatIsAskedFor) {
  const SDateRec date;
  EXPECT_EQ(ComposeHeaderLine("Report", "", 7, 0, date), "Report  Page 7");
  EXPECT_EQ(ComposeHeaderLine("", "Tapwise", 0, 0, date), "  Tapwise");
  EXPECT_EQ(ComposeHeaderLine("", "", 0, 0, date), "");
}

class PagesJob : public SPrintJob {
 public:
  explicit PagesJob(int pages) : SPrintJob("Pages"), pages_(pages) {}
  bool BeginDocument(SPageLayout&, SPrinterPort&) override { return canBegin; }
  bool HasNextPage(int16_t page, SPageLayout&, SPrinterPort&) override { return page <= pages_; }
  bool PrintPage(int16_t page, SPrinterPort& port) override {
    printed.push_back(page);
    port.DrawTextAt("Hello", 72, 72);
    if (onPage) onPage(port);
    return true;
  }

  bool canBegin = true;
  std::vector<int> printed;
  std::function<void(SPrinterPort&)> onPage;

 private:
  const int pages_;
};

class PrintJobTest : public ApplicationTest {
 protected:
  // Prints from within the running application, as a menu command does.
  void Print(SPrintJob& job, const std::string& script) {
    app_->onRun = [&] { job.Print(); };
    Play(script);
  }
};

TEST_F(PrintJobTest, PrintsAllPagesUnlessTheUserWantsFewer) {
  PagesJob all(3);
  Print(all, "open Print\npicture print.png\nkey Return\nanswer Ok");
  EXPECT_THAT(all.printed, ElementsAre(1, 2, 3));
  ASSERT_EQ(desktop_.Printed().size(), 1u);
  EXPECT_EQ(CountPdfPages(desktop_.Printed()[0]), 3);
}

TEST_F(PrintJobTest, PrintsARangeAndCopies) {
  PagesJob job(9);
  Print(job,
        "open Print\ntype 2\nkey Tab\ntype 3\nkey Tab\ntype 2\npicture print2.png\nkey "
        "Return\nanswer Ok");
  EXPECT_THAT(job.printed, ElementsAre(2, 3, 2, 3));
}

TEST_F(PrintJobTest, CopiesHaveTwoDigits) {
  PagesJob job(1);
  Print(job, "open Print\nkey Alt+O\ntype 129\nkey Return\nanswer Ok");
  EXPECT_THAT(job.printed, testing::SizeIs(12));
}

TEST_F(PrintJobTest, TheUnderlinedLettersLeadToTheFields) {
  PagesJob job(9);
  Print(job,
        "open Print\nkey Alt+O\ntype 2\nkey Alt+T\ntype 4\nkey Alt+F\ntype 3\nkey Return\n"
        "answer Ok");
  EXPECT_THAT(job.printed, ElementsAre(3, 4, 3, 4));
}

TEST_F(PrintJobTest, CancellingPrintsNothing) {
  PagesJob job(3);
  Print(job, "open Print\nkey Escape");
  EXPECT_TRUE(job.printed.empty());
}

TEST_F(PrintJobTest, CanBeStoppedWhileItPrints) {
  PagesJob job(1000);
  job.onPage = [&](SPrinterPort&) {
    if (job.printed.size() != 2) return;
    for (const auto kind : {host::Event::Kind::kKeyDown, host::Event::Kind::kKeyUp}) {
      desktop_.Post({.kind = kind, .key = host::kKeyEscape});
    }
  };
  Print(job, "open Print\nkey Return");
  EXPECT_THAT(job.printed, ElementsAre(1, 2));
  EXPECT_TRUE(desktop_.Printed().empty());
}

TEST_F(PrintJobTest, RefusesAReversedRange) {
  PagesJob job(9);
  Print(job,
        "open Print\ntype 3\nkey Tab\ntype 2\nkey Return\nanswer Ok\nwait 100\n"
        "open Print\ntype 4\nkey Return\nanswer Ok");
  EXPECT_THAT(job.printed, ElementsAre(3, 4));
}

TEST_F(PrintJobTest, NoSheetIsSentWhenThereIsNothingToPutOnIt) {
  PagesJob unable(3), counted(3);
  unable.canBegin = false;
  SPrintTextJob flowing("One line");
  SOffscreenPort screen(640, 442);
  SPrintScreenJob single(&screen);
  const std::pair<SPrintJob*, std::string> cases[] = {
      {&unable, "1"}, {&counted, "4"}, {&flowing, "2"}, {&single, "2"}};
  std::string script;
  for (const auto& [job, from] : cases) {
    script += "open Print\ntype " + from +
              "\nkey Return\nopen message box\npicture no_page.png\nkey Return\nwait 100\n";
  }
  size_t done = 0;
  app_->onRun = [&] {
    for (; done < std::size(cases); ++done) cases[done].first->Print();
  };
  Play(script);
  EXPECT_EQ(done, std::size(cases));
  EXPECT_THAT(desktop_.Printed(), testing::IsEmpty());
}

TEST_F(PrintJobTest, PrintsWhatAScreenShows) {
  SOffscreenPort screen(640, 442);
  SPrintScreenJob job(&screen, "Mission 3");
  Print(job, "open Print\nkey Return\nanswer Ok");
  ASSERT_EQ(desktop_.Printed().size(), 1u);
  EXPECT_EQ(CountPdfPages(desktop_.Printed()[0]), 1);
}

// --- Texts

// Writes down the lines instead of drawing them.
class Flow : public SFlowString {
 public:
  using SFlowString::SFlowString;
  std::vector<std::string> lines;
  std::vector<int> places;

 protected:
  void DrawLine(SDrawObj&, std::string_view line, int, int32_t, int32_t x, int32_t) override {
    lines.emplace_back(line);
    places.push_back(x);
  }
};

TEST(FlowString, BreaksAtWordsAndLineEnds) {
  host::ScriptedDesktop desktop;
  SOffscreenPort port(400, 400);
  const SDrawState state(port);
  const int32_t lineHeight = port.GetCurrentFontMetrics().lineHeight;
  const int32_t word = port.GetTextWidth("hello");
  const SRect twoWords(10, 0, 10 + 2 * word + port.GetTextWidth(" ") + 1, 10 * lineHeight);
  const SRect oneWord(10, 0, 10 + word + 1, 10 * lineHeight);

  Flow flow("hello hello hello\r\n\rhello");
  SRect rest;
  EXPECT_FALSE(flow.DrawNext(twoWords, HAlign::kLeft, port, &rest));
  EXPECT_THAT(flow.lines, ElementsAre("hello hello ", "hello", "", "hello"));
  EXPECT_EQ(rest.top, 4 * lineHeight);

  // A line has to be narrower than its place, and a word that is too long is cut.
  Flow cut("hellohello");
  cut.DrawNext(oneWord, HAlign::kRight, port);
  EXPECT_THAT(cut.lines, ElementsAre("hello", "hello"));
  EXPECT_EQ(cut.places[0], oneWord.right - word - 1);

  // Half the room: the rest waits for the next rectangle.
  Flow pages("a\rb\rc\rd");
  const SRect low(0, 0, 100, 2 * lineHeight);
  EXPECT_TRUE(pages.DrawNext(low, HAlign::kLeft, port));
  EXPECT_THAT(pages.lines, ElementsAre("a", "b"));
  // No room at all doesn't make an endless loop.
  EXPECT_TRUE(pages.DrawNext({0, 0, 0, 100}, HAlign::kLeft, port));
  EXPECT_FALSE(pages.DrawNext(low, HAlign::kLeft, port));
  EXPECT_EQ(pages.lines.size(), 4u);
}

TEST_F(PrintJobTest, ATextFlowsOverItsPages) {
  std::string text;
  for (int i = 0; i < 120; ++i) text += "Line\r";
  SPrintTextJob job(text);
  Print(job, "open Print\ntype 2\nkey Return\nanswer Ok");
  // 648 points hold 46 lines or so: three pages, of which the first isn't wanted.
  ASSERT_EQ(desktop_.Printed().size(), 1u);
  EXPECT_EQ(CountPdfPages(desktop_.Printed()[0]), 2);
}

// --- Tables

class TableJobTest : public PrintJobTest {
 protected:
  void Fill(int rows, int columns, int32_t height, int32_t width) {
    table_.SetSize(rows, columns);
    table_.SetDefaultRowHeight(height);
    table_.SetDefaultColumnWidth(width);
    for (int row = 0; row < rows; ++row) {
      for (int column = 0; column < columns; ++column) {
        auto item = std::make_unique<ICtrlTableStringItem>();
        item->SetString(SString().Format("%d/%d", row, column));
        table_.SetCellItem({column, row}, std::move(item));
      }
    }
  }

  STableCtrlNative table_;
};

TEST_F(TableJobTest, PagesRunDownTheRowsAndThenAcross) {
  // 468 x 648 points: behind the headers there is room for 31 rows of 20 and 3 columns of 100.
  Fill(50, 6, 20, 100);
  table_.SetHeaderRowShown(true);
  table_.SetHeaderColumnShown(true);
  SPrintTableJob job(&table_);
  ASSERT_TRUE(job.Paginate());
  EXPECT_THAT(job.GetPageStarts(), ElementsAre(STableCell{1, 1}, STableCell{1, 32},
                                               STableCell{4, 1}, STableCell{4, 32}));
  Print(job, "open Print\nkey Return\nanswer Ok");
  ASSERT_EQ(desktop_.Printed().size(), 1u);
  EXPECT_EQ(CountPdfPages(desktop_.Printed()[0]), 4);
  if (const char* folder = std::getenv("TEST_PICTURES")) {
    std::filesystem::copy(desktop_.Printed()[0], std::string(folder) + "/table.pdf",
                          std::filesystem::copy_options::overwrite_existing);
  }
}

TEST_F(TableJobTest, OddTablesStillGetTheirPages) {
  Fill(3, 2, 700, 100);  // rows taller than the page
  EXPECT_TRUE(SPrintTableJob(&table_).Paginate());
  SPrintTableJob tall(&table_);
  tall.Paginate();
  EXPECT_EQ(tall.GetPageStarts().size(), 3u);

  STableRange none;
  none.firstColumn = 0;
  none.lastColumn = 1;
  none.firstRow = 2;
  none.lastRow = 1;
  Fill(3, 2, 20, 100);
  table_.SetHeaderRowShown(true);
  SPrintTableJob empty(&table_, &none);
  Print(empty, "open Print\nkey Return\nanswer Ok");
  EXPECT_EQ(empty.GetPageStarts().size(), 1u);
  EXPECT_EQ(desktop_.Printed().size(), 1u);

  table_.SetDefaultRowHeight(700);  // not even the header fits
  EXPECT_FALSE(SPrintTableJob(&table_).Paginate());
}

}  // namespace
