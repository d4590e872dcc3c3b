// What a graph shows.
//
// The renderers ask a data object for everything that they draw: how many series and points there
// are, each value, each text. Whoever has something to show derives from it. The object owns the
// renderer that draws it, which its graph type (graph_type.h) has made.
#pragma once

#include <memory>
#include <type_traits>

#include "app/reports/graphs/render_graph.h"
#include "framework/foundation/data_stream.h"
#include "framework/foundation/file_type.h"
#include "framework/platform/events/msg.h"

class SWindow;

// Where the legend stands around the plot.
enum SLegendPosition : uint8_t {
  kLegendTopLeft,
  kLegendTop,
  kLegendTopRight,
  kLegendRight,
  kLegendBottomRight,
  kLegendBottom,
  kLegendBottomLeft,
  kLegendLeft,
};

// Styles of line graphs: bits of the high half of the style word.
enum SLineStyle : uint16_t {
  kLinePlain = 0x01,      // without markers, and with the two below
  kLineOnlyTexts = 0x10,  // no line either, only the value labels
  kLineSmooth = 0x20,
};

struct SGraphSettings {
  bool showValueLabels = false;  // beside each point
  bool switchB = true;           // this and D are stored, but mean nothing to the renderers
  bool showPointLabels = false;  // in pie and scatter graphs
  bool switchD = false;
  bool showLegend = true;
  bool legendFrame = true;
  uint8_t legendPosition = kLegendTopRight;
  SString title;
  SString categoryAxisTitle;  // of the axis along which the points stand
  SString valueAxisTitle;
  uint16_t styleHigh = 0;
  uint16_t styleLow = 0;

  bool operator==(const SGraphSettings&) const = default;
};

class SGraphData : public SWeakTarget {
 public:
  explicit SGraphData(uint32_t typeCode = FourCode("bar "));
  SGraphData(const SGraphData& other);  // copies leave the owner out
  SGraphData& operator=(const SGraphData& other);
  virtual ~SGraphData();                           // the owner hears of it at once
  bool operator==(const SGraphData& other) const;  // type and settings, not the data

  // --- The data
  virtual int GetSeriesCount() const = 0;
  virtual int GetPointCount() const = 0;
  virtual SString GetSeriesName(int series) const = 0;
  virtual SString GetPointLabel(int point) const = 0;
  virtual double GetValue(int series, int point) const = 0;
  virtual double GetX(int point) const = 0;  // for axes of numbers
  virtual SString GetValueLabel(int series, int point) const = 0;
  virtual void GetRange(double& low, double& high) const = 0;  // of all values

  // --- The looks of the graph
  virtual uint16_t GetTitleFont() const { return kSystemFont; }
  virtual uint16_t GetLegendFont() const { return kSystemFont; }
  virtual uint16_t GetAxisTitleFont() const { return kSystemFont; }
  virtual uint16_t GetAxisLabelFont() const { return kSystemFont; }
  virtual SColor GetSeriesColour(int series) const;
  virtual SString FormatValue(double value, int decimals) const;

  // --- Settings. Each has the graph laid out anew when it changes something.
  const SGraphSettings& GetSettings() const { return settings_; }
  void SetTitle(const SString& text) { Set(settings_.title, text); }
  void SetCategoryAxisTitle(const SString& text) { Set(settings_.categoryAxisTitle, text); }
  void SetValueAxisTitle(const SString& text) { Set(settings_.valueAxisTitle, text); }
  void SetShowValueLabels(bool on) { Set(settings_.showValueLabels, on); }
  void SetSwitchB(bool on) { Set(settings_.switchB, on); }
  void SetShowPointLabels(bool on) { Set(settings_.showPointLabels, on); }
  void SetSwitchD(bool on) { Set(settings_.switchD, on); }
  void SetShowLegend(bool on) { Set(settings_.showLegend, on); }
  void SetLegendFrame(bool on) { Set(settings_.legendFrame, on); }
  void SetLegendPosition(uint8_t position) { Set(settings_.legendPosition, position); }
  void SetStyleLow(uint16_t style) { Set(settings_.styleLow, style); }
  void SetStyleHigh(uint16_t style) { Set(settings_.styleHigh, style); }

  // Where the graph stands in its window or on its screen.
  const SRect& GetBounds() const { return bounds_; }
  void SetBounds(const SRect& bounds) { Set(bounds_, bounds); }

  SRenderGraph& GetRenderer() const { return *renderer_; }
  uint32_t GetTypeCode() const { return renderer_->GetTypeCode(); }
  // Keeps the renderer when it reports that code already.
  void SetGraphType(uint32_t typeCode);
  // To be called when the data have changed.
  void Changed() { renderer_->RequestLayout(); }

  // --- The window that shows the graph, if it wants to hear of changes. It gets `ReceivePtrMsg`
  // with the data object and one of these codes.
  static constexpr uint32_t kGraphChanged = FourCode("CHgh");  // later, once for several changes
  static constexpr uint32_t kGraphGone = FourCode("NOgh");
  void SetOwnerWindow(SWindow* window);
  void NotifyOwner();

  // --- As stored. False when it failed; what was read up to there is kept.
  bool Write(SDataStream& stream) const;
  bool Read(SDataStream& stream);

 private:
  template <class T>
  void Set(T& member, const std::type_identity_t<T>& value) {
    if (member == value) return;
    member = value;
    Changed();
  }

  SGraphSettings settings_;
  SRect bounds_;
  SWeakRef<SWindow> owner_;
  std::unique_ptr<SRenderGraph> renderer_;
};

// Tells a window that a graph has changed. One pending of the same receiver and graph.
class SGraphChangedMsg : public SReceiverMsg<SMsgReceiver> {
 public:
  SGraphChangedMsg(SMsgReceiver* receiver, SGraphData* graph)
      : SReceiverMsg(receiver), graph_(graph) {}
  std::unique_ptr<SMsg> Clone() const override;
  void Dispatch() override;

 private:
  bool IsTwinOf(const SMsg& queued) const override;
  bool RefusesAllTwins() const override { return true; }

  const SWeakRef<SGraphData> graph_;
};
