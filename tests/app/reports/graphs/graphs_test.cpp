// Graphs, and the two screens on which students see their results. With TEST_PICTURES set, every
// kind of graph and both screens are saved as pictures.
#include <algorithm>
#include <limits>

#include "app/reports/graphs/axis_scale.h"
#include "app/reports/graphs/graph_sob.h"
#include "app/reports/pages/charts_screen.h"
#include "app/reports/pages/graphs_screen.h"
#include "framework/foundation/dob_file.h"
#include "framework/foundation/stream_src_memory.h"
#include "framework/platform/drawing/palette.h"
#include "framework/platform/events/msg_queue.h"
#include "host/desktop/picture_file.h"
#include "maker/people/options_files.h"
#include "tests/app/printing/printed_pages.h"
#include "tests/app/reports/report_fixture.h"

namespace {

using Series = std::vector<std::vector<double>>;

class TestGraph : public SGraphData {
 public:
  TestGraph(uint32_t type, Series series) : SGraphData(type), series_(std::move(series)) {}

  int GetSeriesCount() const override { return static_cast<int>(series_.size()); }
  int GetPointCount() const override {
    return series_.empty() ? 0 : static_cast<int>(series_[0].size());
  }
  SString GetSeriesName(int series) const override { return kNames[series % 4]; }
  SString GetPointLabel(int point) const override { return "No. " + std::to_string(point + 1); }
  double GetValue(int series, int point) const override { return series_[series][point]; }
  double GetX(int point) const override { return firstX_ + point * 2.5; }
  SString GetValueLabel(int series, int point) const override {
    return FormatValue(GetValue(series, point), 0);
  }
  void GetRange(double& low, double& high) const override {
    low = std::numeric_limits<double>::max();
    high = -low;
    for (const auto& values : series_) {
      for (const double value : values) {
        low = std::min(low, value);
        high = std::max(high, value);
      }
    }
  }
  uint16_t GetTitleFont() const override { return font_; }
  uint16_t GetLegendFont() const override { return font_; }
  uint16_t GetAxisTitleFont() const override { return font_; }
  uint16_t GetAxisLabelFont() const override { return font_; }

  double firstX_ = 1;

 private:
  static constexpr const char* kNames[] = {"Amy", "Maximilian Alexander Featherstonehaugh", "Bob",
                                           "Class"};
  const SProductFont font_{13};
  const Series series_;
};

void Save(const SOffscreenPort& port, const std::string& name) {
  const char* folder = std::getenv("TEST_PICTURES");
  if (!folder) return;
  std::vector<uint32_t> pixels;
  for (int y = 0; y < port.GetHeight(); ++y) {
    for (int x = 0; x < port.GetWidth(); ++x) {
      const SColor color = AppPalette().GetColor(port.GetPixel(x, y));
      pixels.push_back(GetRed(color) << 16 | GetGreen(color) << 8 | GetBlue(color));
    }
  }
  host::SavePicture(std::string(folder) + "/" + name, pixels.data(), port.GetWidth(),
                    port.GetHeight());
}

// --- Without the program

TEST(AxisScaleTest, TicksStandAtRoundNumbers) {
  struct {
    double low, high;
    int length, spacing;
    const char* ticks;
  } const cases[] = {
      {0, 100, 400, 32, "0 10 20 30 40 50 60 70 80 90 100"},
      {0, 100, 300, 32, "0 20 40 60 80 100"},
      {0, 47, 300, 32, "0 10 20 30 40 50"},
      {37, 98, 300, 32, "0 20 40 60 80 100"},
      {0, 0.3, 300, 32, "0.0 0.1 0.2 0.3"},
      {0, 1, 400, 32, "0.0 0.1 0.2 0.3 0.4 0.5 0.6 0.7 0.8 0.9 1.0"},
      {-8, 5, 200, 30, "-10 -5 0 5 10"},
      {-30, 0, 200, 30, "-30 -20 -10 0"},
      {0, 25000, 150, 30, "0 10000 20000 30000"},
      {0, 47, 20, 32, "0 50"},
      {0, 0, 150, 30, "0 2 4 6 8 10"},  // nothing to show
      {0, std::numeric_limits<double>::infinity(), 150, 30, "0 2 4 6 8 10"},
  };
  for (const auto& c : cases) {
    const SAxisScale scale = ComputeAxisScale(c.low, c.high, c.length, c.spacing);
    SString ticks;
    for (int i = 0; i <= scale.intervals; ++i) {
      SString tick;
      tick.SetDouble(scale.GetTick(i), scale.decimals);
      ticks += (i ? " " : "") + tick;
    }
    EXPECT_EQ(ticks, c.ticks) << c.low << " to " << c.high << " on " << c.length;
  }
}

TEST(GraphDataTest, SettingsAreStored) {
  TestGraph graph(FourCode("line"), {});
  graph.SetTitle("Lesson WPM");
  graph.SetValueAxisTitle("WPM");
  graph.SetShowLegend(false);
  graph.SetStyleHigh(kLinePlain);
  graph.SetLegendPosition(kLegendLeft);
  graph.SetBounds({-1, 2, 3, 4});

  SStreamSrcMemory memory;
  {
    SDataStream writer(SOpenMode::kWrite, memory);
    ASSERT_TRUE(graph.Write(writer));
  }
  const std::string stored = memory.Detach();
  const auto read = [](SGraphData& into, const std::string& bytes) {
    SStreamSrcMemory source(static_cast<const void*>(bytes.data()),
                            static_cast<int32_t>(bytes.size()));
    SDataStream reader(SOpenMode::kRead, source);
    return into.Read(reader);
  };
  TestGraph loaded(FourCode("pie "), {});
  ASSERT_TRUE(read(loaded, stored));
  EXPECT_TRUE(loaded == graph);
  EXPECT_EQ(loaded.GetBounds(), graph.GetBounds());
  EXPECT_EQ(loaded.GetTypeCode(), FourCode("line"));

  EXPECT_FALSE(read(loaded, stored.substr(0, stored.size() - 3)));
  EXPECT_TRUE(read(loaded, "xxxx" + stored.substr(4)));
  EXPECT_EQ(loaded.GetTypeCode(), FourCode("bar "));  // nobody knows the other one
}

// --- Drawing

class GraphsTest : public ReportProgram {
 protected:
  static void Draw(SGraphData& graph, SOffscreenPort& port) {
    {
      const SDrawState state(port);
      port.FillRect(port.GetRect(), kWhite);
    }
    graph.GetRenderer().Render(graph, port, port.GetRect());
  }

  // Whatever is drawn keeps away from the edge: there it would be cut off.
  static bool IsEdgeFree(const SOffscreenPort& port) {
    const uint8_t ground = port.GetPixel(0, 0);
    for (int i = 0; i < port.GetWidth(); ++i) {
      if (port.GetPixel(i, 2) != ground || port.GetPixel(i, port.GetHeight() - 3) != ground) {
        return false;
      }
    }
    for (int i = 0; i < port.GetHeight(); ++i) {
      if (port.GetPixel(2, i) != ground || port.GetPixel(port.GetWidth() - 3, i) != ground) {
        return false;
      }
    }
    return true;
  }

  // All that there is, in each mission.
  static void FillCourse() {
    const SLoginBlock& login = App().GetLogin();
    ResultRecorder recorder(App().GetDatabase());
    for (int16_t mission = 1; mission <= 25; ++mission) {
      const auto add = [&](SActivity activity, int score, int accuracy) {
        EXPECT_TRUE(recorder.RecordActivityResult(login.classLogin, login.studentLogin,
                                                  {.activity = activity,
                                                   .mission = mission,
                                                   .scoreWpm = static_cast<int16_t>(score),
                                                   .accuracy = static_cast<int16_t>(accuracy)},
                                                  nullptr));
      };
      add(kLesson, 10 + mission, 100 - mission);
      add(kZivAdavevi, 1000 * mission, -1);
      add(kZidoviduziDadeva, 100, -1);
      add(kRodururu, 100, -1);
      add(kDareZovez, 30 + mission, 100);
      add(kRadeduvezOrididu, 100, -1);
      add(kJournal, 1, -1);
      add(kMissionCompleted, -1, -1);
    }
  }
};

TEST_F(GraphsTest, EveryKindIsDrawnWithinItsRoom) {
  using Change = void (*)(TestGraph&);
  const Change plain = [](TestGraph&) {};
  const Change labels = [](TestGraph& graph) { graph.SetShowValueLabels(true); };
  const std::vector<double> week = {12, 30, 25, 47, 8, 19, 33}, other = {5, 20, 44, 12, 28, 31, 9};
  std::vector<double> hundred(100);
  for (int i = 0; i < 100; ++i) hundred[i] = i * i / 100.0 - 20;
  const struct {
    const char* name;
    uint32_t type;
    Series series;
    Change change;
  } graphs[] = {
      {"bar", FourCode("bar "), {week, other, week, other}, plain},
      {"bar_negative", FourCode("bar "), {{5, -3, -8, 2}}, labels},
      {"bar_hundred", FourCode("bar "), {hundred}, plain},
      {"bar_too_many", FourCode("bar "), Series(30, hundred), plain},
      {"bar_no_value", FourCode("bar "), {}, plain},
      {"bar_large", FourCode("bar "), {{30000, 12000}}, plain},
      {"line",
       FourCode("line"),
       {week, other, {1, 2, 3, 4, 5, 6, 7}},
       [](TestGraph& graph) {
         graph.SetShowValueLabels(true);
         graph.SetLegendPosition(kLegendBottom);
       }},
      {"line_smooth",
       FourCode("line"),
       {week},
       [](TestGraph& graph) {
         graph.SetStyleHigh(kLinePlain | kLineSmooth);
         graph.SetLegendPosition(kLegendLeft);
       }},
      {"line_hundred", FourCode("line"), {hundred}, plain},
      {"line_one_zero", FourCode("line"), {{0}}, plain},
      {"line_small", FourCode("line"), {{0.03, 0.012}}, plain},
      {"scatter", FourCode("scat"), {week}, labels},
      {"scatter_negative",
       FourCode("scat"),
       {week, other},
       [](TestGraph& graph) { graph.firstX_ = -6; }},
      {"pie", FourCode("pie "), {{3}, {7}, {4.5}, {1}}, labels},
      {"pie_three",
       FourCode("pie "),
       {{3, 7, 4}, {1, 1, 1}, {0, 0, 2}},
       [](TestGraph& graph) { graph.SetShowPointLabels(true); }},
      {"pie_zero", FourCode("pie "), {{0}, {0}}, plain},
  };
  Run({kToLogin, Do([&] {
         for (const auto& entry : graphs) {
           TestGraph graph(entry.type, entry.series);
           graph.SetTitle("A Title\nand another line");
           graph.SetCategoryAxisTitle("Missions");
           graph.SetValueAxisTitle("Accuracy (%)");
           entry.change(graph);
           SOffscreenPort port(560, 300);
           Draw(graph, port);
           EXPECT_TRUE(IsEdgeFree(port)) << entry.name;
           Save(port, std::string("graph_") + entry.name + ".png");
           SOffscreenPort tiny(25, 25);
           Draw(graph, tiny);  // there is no room for anything
         }
       })});
}

TEST_F(GraphsTest, MissingResultsStayOut) {
  // How many bars or markers there are: places with a good deal of the series' colour.
  const auto count = [](const SOffscreenPort& port, SColor colour) {
    SOffscreenPort sample(1, 1);
    {
      const SDrawState state(sample);
      sample.FillRect(sample.GetRect(), colour);
    }
    int places = 0;
    bool isInside = false;
    for (int x = 0; x < port.GetWidth(); ++x) {
      int pixels = 0;
      for (int y = 0; y < port.GetHeight(); ++y) {
        pixels += port.GetPixel(x, y) == sample.GetPixel(0, 0);
      }
      if (pixels > 3 && !isInside) ++places;
      isInside = pixels > 3;
    }
    return places;
  };
  Run({kToLogin, Do([&] {
         SArray<int16_t>& values = App().GetGame().studGraphData;
         values = SArray<int16_t>(-1);
         values.SetSize(5);
         values[0] = 40;
         values[2] = 45;
         values[3] = 60;
         SStudentGraphData graph;
         graph.SetShowLegend(false);
         graph.SetMissionCount(5);
         graph.SetPercentScale(true);
         for (const uint32_t type : {FourCode("bara"), FourCode("lina")}) {
           graph.SetGraphType(type);
           SOffscreenPort port(540, 300);
           Draw(graph, port);
           EXPECT_EQ(count(port, graph.GetSeriesColour(0)), 3);
           Save(port, type == FourCode("bara") ? "graph_gaps_bar.png" : "graph_gaps_line.png");
         }
       })});
}

TEST_F(GraphsTest, OwnersHearOfChangesOnceAndOfTheEndAtOnce) {
  struct Owner : SWindow {
    bool ReceivePtrMsg(void*, uint32_t code) override {
      codes.push_back(code);
      return true;
    }
    std::vector<uint32_t> codes;
  };
  Run({kToLogin, Do([] {
         Owner owner;
         owner.SetActive(true);
         {
           TestGraph graph(FourCode("line"), {});
           graph.SetOwnerWindow(&owner);
           graph.NotifyOwner();
           graph.NotifyOwner();
           FlushMsgQueue();
           EXPECT_THAT(owner.codes, testing::ElementsAre(SGraphData::kGraphChanged));
         }
         EXPECT_THAT(owner.codes,
                     testing::ElementsAre(SGraphData::kGraphChanged, SGraphData::kGraphGone));
       })});
}

// --- The screens

TEST_F(GraphsTest, StudentsSeeTheirCourse) {
  const auto go = [this](const char* page) {
    return Do([page] { App().GetMainScreen()->GoToScreen(page); }) + "wait 700\nopen " + page +
           "\nwait 700\n";
  };
  const auto isFirstRow = [this](const char* text) {
    return Do([text] {
      const auto* chart = Find<ChartList>();
      ASSERT_TRUE(chart);
      EXPECT_EQ(chart->GetItemText(chart->GetTopRow()), text);
    });
  };
  const auto isGraph = [this](const char* title, uint32_t type, int16_t first, int16_t last) {
    return Do([=] {
      const SGraphData& graph = *Find<SSobGraph>()->GetGraphData();
      EXPECT_EQ(graph.GetSettings().title, title);
      EXPECT_EQ(graph.GetTypeCode(), type);
      const SArray<int16_t>& values = App().GetGame().studGraphData;
      ASSERT_EQ(values.GetCount(), 25);
      EXPECT_EQ(values[0], first);
      EXPECT_EQ(values[24], last);
    });
  };
  const auto getPicture = [] {
    const auto& page = dynamic_cast<SSobScreen&>(*App().GetMainScreen()->GetScreen());
    const SRect graph = Find<SSobGraph>()->GetBounds();
    std::vector<int> pixels;
    for (int32_t y = graph.top; y < graph.bottom; ++y) {
      for (int32_t x = graph.left; x < graph.right; ++x) {
        pixels.push_back(page.GetPort()->GetPixel(x, y));
      }
    }
    return pixels;
  };
  std::vector<int> beforePrinting;
  constexpr char kPrint[] = "key Alt+P\nopen Print\nkey Return\nanswer Ok\nwait 500\n";
  Run({kToLogin, Do([this] { Desktop().SetPaper(host::kA4Paper); }),  // the narrower sheet
       FillClass(), go("LOGIN"),
       "key Down\nkey Down\nkey Tab\ntype Max\nkey Tab\ntype Ray\nkey Return\n", host::kYesIfNew,
       "open MAIN\n", Do(FillCourse), go("CHARTS"), "picture charts.png\n",
       LookAtHints("charts_hints.png", 3), isFirstRow("1: FJ"),
       "key PageDown\nkey Down\nwait 100\n", isFirstRow("11: C'"), "key End\nwait 100\n",
       isFirstRow("16: \"\"-"),
       // The upper arrow, and a place beside the slanted track.
       "click 612 163\nwait 700\n", isFirstRow("15: !?,;"), "click 570 240\nwait 700\n",
       isFirstRow("15: !?,;"), kPrint, "key Alt+G\nopen GRAPHS\nwait 700\n",
       LookAtHints("graphs_hints.png", 3),
       isGraph("Lesson Accuracy Graph\nAccuracy Goal: 80%", FourCode("bar "), 99, 75),
       "picture graphs.png\npress 200 90\nwait 100\nmove 200 104\ndrop 200 104\nwait 200\n",
       isGraph("Lesson WPM Graph\nWPM Goal: 10 wpm", FourCode("bar "), 11, 35),
       "press 540 90\nwait 100\nmove 540 104\ndrop 540 104\nwait 200\npicture graphs_line.png\n",
       isGraph("Lesson WPM Graph\nWPM Goal: 10 wpm", FourCode("line"), 11, 35),
       // Something may have the page drawn anew while it is being printed.
       Do([&] { beforePrinting = getPicture(); }), "key Alt+P\nopen Print\n",
       Do([] { Find<SSobGraph>()->Invalidate(); }), "key Return\nanswer Ok\nwait 500\n",
       Do([&] { EXPECT_TRUE(getPicture() == beforePrinting) << "the paper's title stays"; }),
       Do([] { EXPECT_THAT(CountPages(), testing::ElementsAre(1, 1)); }),
       "key Alt+M\nopen MAIN\n"});
}

TEST_F(GraphsTest, TeachersSeeTheSelectedStudent) {
  const auto setGoal = [] {
    SUserStore& store = App().GetStore();
    SLoginList classes, students;
    ASSERT_TRUE(store.ReadClassList(&classes) && store.ReadStudentList(&students, classes[0]));
    const SLoginNameObj& finn =
        *std::ranges::find(students, SString("Finn"), &SLoginNameObj::firstName);
    STeacherOptionsDob options;
    ASSERT_TRUE(AccessTeacherOptionsFile(store, &classes[0], &finn, options));
    options.gameOptions.SetAccuracyGoal(93);
    options.Set(options.vocabLevel, 0);
    ASSERT_TRUE(SaveDobMerged(options, GetOptionsFilePath(store, &classes[0], &finn)));
  };
  Run({kToLogin, FillClass(), Do(setGoal), kTeacherOptions,
       "key Alt+P\nwait 700\nkey Alt+U\nwait 500\nkey Shift+Tab\nrepeat Down 6\n"
       "wait 700\nkey Alt+G\nopen GRAPHS\nwait 700\npicture graphs_teacher.png\n",
       Do([] {
         ASSERT_TRUE(FindShown<SSobGraph>());
         const SGraphData& graph = *FindShown<SSobGraph>()->GetGraphData();
         EXPECT_EQ(graph.GetSettings().title,
                   "Lesson Accuracy Graph - Finn Carter\nAccuracy Goal: 93%");
         EXPECT_EQ(graph.GetPointCount(), 21);
         EXPECT_EQ(graph.GetValue(0, 3), 95);
         EXPECT_EQ(graph.GetValue(0, 6), -1);
       }),
       LookAtHints("graphs_teacher_hints.png", 2), "key Return\nwait 700\n",
       Do([] { EXPECT_FALSE(FindShown<SSobGraph>()); })});
}

}  // namespace
