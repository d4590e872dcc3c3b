#include "app/product/screen_table.h"
#include "app/shell/tpw_app.h"
#include "host/desktop/desktop.h"

// An argument names a document to open.
int main(int argc, char** argv) {
  const std::unique_ptr<host::Desktop> desktop = host::OpenDesktop();
  if (!desktop) return 1;
  return RunApplication(std::make_unique<STPWApp>(GetScreenTable()), argc > 1 ? argv[1] : "");
}
