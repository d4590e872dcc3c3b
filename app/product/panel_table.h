// All panels of the teacher's dialog, in one table (panel_table.cpp).
//
// A further panel gets its number in TOPanelId and its line there.
#pragma once

#include <memory>

class SGenericTOPanel;
class SOrbTeacherOptionDlgScreen;

// The panel of the teacher options with that TOPanelId; null when there is none.
std::unique_ptr<SGenericTOPanel> MakeTOPanel(int id, SOrbTeacherOptionDlgScreen& dialog);
