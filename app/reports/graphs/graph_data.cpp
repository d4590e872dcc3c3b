#include "app/reports/graphs/graph_data.h"

#include <iterator>

#include "app/reports/graphs/graph_type.h"
#include "framework/platform/events/msg_queue.h"
#include "framework/platform/windows/window.h"

// --- Life

SGraphData::SGraphData(uint32_t typeCode) {
  const SGraphType& type = FindGraphType(typeCode);
  renderer_ = type.createRenderer();
  settings_.showPointLabels = type.showsPointLabels;
}

SGraphData::SGraphData(const SGraphData& other)
    : SWeakTarget(other),
      settings_(other.settings_),
      bounds_(other.bounds_),
      renderer_(FindGraphType(other.GetTypeCode()).createRenderer()) {}

SGraphData& SGraphData::operator=(const SGraphData& other) {
  settings_ = other.settings_;
  bounds_ = other.bounds_;
  SetGraphType(other.GetTypeCode());
  Changed();
  return *this;
}

SGraphData::~SGraphData() {
  if (!owner_) return;
  owner_->InvalidateRect(bounds_);
  owner_->ReceivePtrMsg(this, kGraphGone);
}

bool SGraphData::operator==(const SGraphData& other) const {
  return GetTypeCode() == other.GetTypeCode() && settings_ == other.settings_;
}

void SGraphData::SetGraphType(uint32_t typeCode) {
  if (typeCode != GetTypeCode()) renderer_ = FindGraphType(typeCode).createRenderer();
}

// --- Looks

SColor SGraphData::GetSeriesColour(int series) const {
  constexpr SColor kColors[] = {0xFF0000, 0x00FF00, 0x0000FF, 0x00FFFF, 0xFF00FF, 0xFFFF00,
                                0x800000, 0x008000, 0x000080, 0x008080, 0x800080, 0x808000,
                                0xFF8000, 0x80FF00, 0x8000FF, 0x80FFFF, 0xFF80FF, 0xFFFF80,
                                0xFF0080, 0x00FF80, 0x0080FF, 0xFF8080, 0x80FF80, 0x8080FF};
  const bool isListed = series >= 0 && series < static_cast<int>(std::size(kColors));
  return isListed ? kColors[series] : 0x808080;
}

SString SGraphData::FormatValue(double value, int decimals) const {
  SString text;
  text.SetDouble(value, decimals > 0 ? decimals : -1);
  return text;
}

// --- As stored

bool SGraphData::Write(SDataStream& stream) const {
  stream.WriteLong(GetTypeCode());
  stream.WriteLong(static_cast<uint32_t>(settings_.styleHigh) << 16 | settings_.styleLow);
  stream.WriteRect(bounds_);
  for (const SString* text :
       {&settings_.title, &settings_.categoryAxisTitle, &settings_.valueAxisTitle}) {
    stream.WriteString(*text);
  }
  for (const bool on : {settings_.showValueLabels, settings_.switchB, settings_.showPointLabels,
                        settings_.switchD, settings_.showLegend, settings_.legendFrame}) {
    stream.WriteValue(on);
  }
  stream.WriteValue(settings_.legendPosition);
  return !stream.HasError();
}

bool SGraphData::Read(SDataStream& stream) {
  uint32_t typeCode = GetTypeCode(), style = 0;
  stream.ReadValue(&typeCode);
  stream.ReadValue(&style);
  settings_.styleHigh = static_cast<uint16_t>(style >> 16);
  settings_.styleLow = static_cast<uint16_t>(style);
  stream.ReadRect(&bounds_);
  for (SString* text :
       {&settings_.title, &settings_.categoryAxisTitle, &settings_.valueAxisTitle}) {
    stream.ReadString(text);
  }
  for (bool* on : {&settings_.showValueLabels, &settings_.switchB, &settings_.showPointLabels,
                   &settings_.switchD, &settings_.showLegend, &settings_.legendFrame}) {
    stream.ReadValue(on);
  }
  stream.ReadValue(&settings_.legendPosition);
  SetGraphType(typeCode);
  Changed();
  return !stream.HasError();
}

// --- The owner

void SGraphData::SetOwnerWindow(SWindow* window) { owner_ = window; }

void SGraphData::NotifyOwner() {
  if (owner_) PostMsg(std::make_unique<SGraphChangedMsg>(owner_, this));
}

std::unique_ptr<SMsg> SGraphChangedMsg::Clone() const {
  return std::make_unique<SGraphChangedMsg>(receiver_, graph_);
}

void SGraphChangedMsg::Dispatch() {
  if (receiver_) receiver_->ReceivePtrMsg(graph_, SGraphData::kGraphChanged);
}

bool SGraphChangedMsg::IsTwinOf(const SMsg& queued) const {
  const auto& other = static_cast<const SGraphChangedMsg&>(queued);
  return other.receiver_ == receiver_ && other.graph_ == graph_;
}
