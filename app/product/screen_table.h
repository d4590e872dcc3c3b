// All screens of the program: their names, pools and classes, in one table (screen_table.cpp).
//
// A new screen gets its number in SScreenId and its line there: include its header and write
// `Make<SMyScreen>`. (A table, because the linker would drop a screen that only registers itself.)
#pragma once

#include "app/shell/screen_catalog.h"

// What STPWApp is made with.
SScreenCatalog GetScreenTable();
