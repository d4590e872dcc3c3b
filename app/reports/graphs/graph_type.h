// The kinds of graphs. Graph data name theirs by its code.
#pragma once

#include <cstdint>
#include <memory>

class SRenderGraph;

struct SGraphType {
  uint32_t code;
  std::unique_ptr<SRenderGraph> (*createRenderer)();
  bool showsPointLabels = false;  // in new graphs
};

// Bars for a code that nobody knows.
const SGraphType& FindGraphType(uint32_t code);
