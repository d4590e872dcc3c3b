#include "host/base/resources.h"
#include "host/desktop/desktop.h"
#include "importer/importer_app.h"

int main(int argc, char** argv) {
  host::UseTexts(host::kImporterTexts);
  const std::unique_ptr<host::Desktop> desktop = host::OpenDesktop();
  if (!desktop) return 1;
  const SString document = argc > 1 ? argv[1] : "";
  if (!StartApplication(std::make_unique<importer::STPWApp>(), document)) return 0;
  TheApp()->Run();
  DestroyApplication();
  return 0;
}
