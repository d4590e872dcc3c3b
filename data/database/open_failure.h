#pragma once

#include "data/database/connection.h"
#include "framework/foundation/file_spec.h"

// For whoever has to put it right: the folder in which the database could not be opened and, as far
// as its files show it, the reason. `folder` is that of the tables; where it could not be made, the
// one that should hold it.
SString DescribeOpenFailure(const STableConnection& connection, const SFileSpec& folder);
