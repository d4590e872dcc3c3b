#include "host/base/resources.h"
#include "host/desktop/desktop.h"
#include "importer/importer_app.h"

int main(int argc, char** argv) {
  host::UseTexts(host::kImporterTexts);
  const std::unique_ptr<host::Desktop> desktop = host::OpenDesktop();
  if (!desktop) return 1;
  return RunApplication(std::make_unique<importer::STPWApp>(), argc > 1 ? argv[1] : "");
}
