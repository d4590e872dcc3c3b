#include "app/reports/pages/student_graph_data.h"

#include <algorithm>

#include "app/reports/report_columns.h"
#include "app/shell/tpw_app.h"

// The blank keeps a label that runs upwards away from the axis.
SString SStudentGraphData::GetPointLabel(int point) const {
  return GetMissionLabel(point + 1) + ' ';
}

double SStudentGraphData::GetValue(int, int point) const {
  const SArray<int16_t>& values = STPWApp::Get().GetGame().studGraphData;
  return point < values.GetCount() ? values[point] : -1;
}

void SStudentGraphData::GetRange(double& low, double& high) const {
  low = high = 0;
  if (percentScale_) {
    high = 100;
    return;
  }
  for (int point = 0; point < GetPointCount(); ++point) high = std::max(high, GetValue(0, point));
}
