#include "host/desktop/desktop.h"
#include "importer/importer_app.h"

int main(int argc, char** argv) {
  const std::unique_ptr<host::Desktop> desktop = host::OpenDesktop();
  if (!desktop) return 1;
  return RunApplication(std::make_unique<importer::STPWApp>(), argc > 1 ? argv[1] : "");
}
