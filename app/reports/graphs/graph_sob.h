#pragma once

#include "app/reports/graphs/graph_data.h"
#include "framework/media/objects/sob.h"

// A graph on a screen.
class SSobGraph : public SSob {
 public:
  // Null: none. The object takes its place; the data stay with the caller.
  void SetGraphData(SGraphData* data);
  const SGraphData* GetGraphData() const { return data_; }
  // Whether the graph lies on whatever is below it, or on white.
  void SetTransparent(bool on) { Change(transparent_, on); }

  void Draw(const SRect& area, SScreenPort& port) override;

 private:
  SGraphData* data_ = nullptr;
  bool transparent_ = false;
};
