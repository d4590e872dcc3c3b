#pragma once

#include <memory>
#include <vector>

#include "app/shell/box_controls.h"
#include "app/teacher/generic_to_panel.h"

// A panel that is a column of buttons, which mostly lead to other panels. Return presses the bright
// one, which the arrow keys move.
class SJustButtonsTOPanel : public SGenericTOPanel {
 public:
  using SGenericTOPanel::SGenericTOPanel;

  // In the constructor, from the top. `HandleCommand` gets the id.
  void AddButton(const SString& title, uint16_t id);
  // Adds a button that opens the panel by itself.
  void AddPanelButton(const SString& title, int panelId);

  void Layout() override;  // all equally wide, in the middle
  void Show() override;
  bool HandleKey(uint8_t code) override;
  bool ReceiveCtrlNotify(uint16_t id, uint16_t code) override;

 private:
  static constexpr uint16_t kPanelButton = 50000;
  struct Row {
    std::unique_ptr<SBoxButton> button;
    int panelId;  // -1: none
  };

  std::vector<Row> rows_;
  int current_ = 0;  // what Return presses: at first the button that was pressed last
};
