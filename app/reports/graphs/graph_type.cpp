#include "app/reports/graphs/graph_type.h"

#include <algorithm>
#include <iterator>

#include "app/reports/graphs/render_bar_graph.h"
#include "app/reports/graphs/render_line_graph.h"
#include "app/reports/graphs/render_pie_graph.h"
#include "app/reports/graphs/render_scatter_graph.h"
#include "framework/foundation/file_type.h"

namespace {

template <class Renderer>
std::unique_ptr<SRenderGraph> Make() {
  return std::make_unique<Renderer>();
}

// The last two leave out missions without a result.
constexpr SGraphType kTypes[] = {
    {FourCode("bar "), Make<SRenderBarGraph>},  {FourCode("pie "), Make<SRenderPieGraph>},
    {FourCode("line"), Make<SRenderLineGraph>}, {FourCode("scat"), Make<SRenderScatterGraph>, true},
    {FourCode("lina"), Make<SRenderLineAlt>},   {FourCode("bara"), Make<SRenderBarAlt>},
};

}  // namespace

const SGraphType& FindGraphType(uint32_t code) {
  const SGraphType* type = std::ranges::find(kTypes, code, &SGraphType::code);
  return type == std::end(kTypes) ? kTypes[0] : *type;
}
