#pragma once

#include <memory>
#include <optional>

#include "app/shell/product_look.h"
#include "data/database/progress_database.h"
#include "maker/application/orb_app.h"

namespace importer {

// The import utility: one page, the students' data, and the database of results.
class STPWApp : public SOrbApp {
 public:
  STPWApp();
  ~STPWApp() override;
  static STPWApp& Get();

  SProgressDatabase& GetDatabase() { return *database_; }

  SProgramTexts GetProgramTexts() const override;
  void InitSettings() override;
  void BuildMenuBar() override;
  bool InitFolders() override;
  std::span<const SFontRecord> GetFontRecords() override;
  void RegisterScreens() override;
  bool Init() override;
  void OnRun() override;
  std::unique_ptr<SScreen> CreateScreen(SScreenContainer& host, const SString& name) override;
  SString GetFirstScreenName() override { return "MAIN"; }
  SString GetLoginScreenName() override { return "MAIN"; }
  SString GetGameScreenName() override { return "MAIN"; }
  void ShowAbout() override;
  bool ConfirmQuit() override;
  bool DoCommand(uint16_t command) override;

 protected:
  void ReleaseAll() override;

 private:
  void FollowMainProgram();

  std::unique_ptr<SDatabaseHost> databaseBoxes_;
  std::unique_ptr<SProgressDatabase> database_;
  std::optional<SProductLook> look_;
};

}  // namespace importer
