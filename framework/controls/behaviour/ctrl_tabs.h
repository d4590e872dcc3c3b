// Tabs, each with a page: one control, shown while its tab is chosen.
#pragma once

#include <vector>

#include "framework/controls/behaviour/ctrl_group.h"

class ICtrlTabs;

// May refuse what the user chooses.
class ITabsValidator {
 public:
  virtual ~ITabsValidator() = default;
  virtual bool CanChoose(ICtrlTabs& tabs, int32_t index) = 0;
};

class ICtrlTabs : public ICtrlGroup {
 public:
  CtrlKind GetKind() const override { return CtrlKind::kTabs; }

  // The first tab is chosen at once. The page may be null; it stays with its maker.
  virtual void AddTab(const SString& label, IControl* page);
  virtual void RemoveTab(int32_t index);
  virtual void RemoveAllTabs();
  int32_t GetTabCount() const { return static_cast<int32_t>(tabs_.size()); }
  SString GetTabLabel(int32_t index) const;  // empty, and null, outside the range
  IControl* GetTabPage(int32_t index) const;

  void SetValidator(ITabsValidator* validator) { validator_ = validator; }
  void ChooseTab(int32_t index);  // by the user

  int32_t GetValue() const override { return selection_; }
  int32_t GetMaxValue() const override { return GetTabCount() - 1; }
  void SetValue(int32_t index) override;
  SString GetText() const override { return GetTabLabel(selection_); }
  void SetText(const SString& label) override;
  void Update(CtrlUpdate code) override;
  bool WriteLayout(SDataStream& stream) const override;
  bool ReadLayout(SDataStream& stream) override;

 private:
  struct Tab {
    SString label;
    IControl* page;
  };
  void AttachPage(bool attach);

  std::vector<Tab> tabs_;
  int32_t selection_ = -1;
  ITabsValidator* validator_ = nullptr;
};
