#include "app/reports/graphs/graph_sob.h"

#include "framework/media/screens/screen_port.h"
#include "framework/platform/drawing/palette.h"

void SSobGraph::SetGraphData(SGraphData* data) {
  BeginChange();
  data_ = data;
  if (data) {
    data->Changed();
    bounds_ = data->GetBounds();
  }
  EndChange();
}

void SSobGraph::Draw(const SRect&, SScreenPort& port) {
  if (!data_) return;
  const SDrawState state(port);
  if (!transparent_) port.FillRect(GetBounds(), kWhite);
  data_->GetRenderer().Render(*data_, port, GetBounds());
}
