#pragma once

#include "app/shell/texts.h"
#include "maker/application/maker_settings.h"

// The main program and the import utility work on the same data, under the same names.
inline constexpr SMakerSettings::Texts kProductTexts = {
    .gameFileType = text::kGameFileType,
    .sourceId = text::kDataSourceId,
    .sourceType = text::kDataSourceType,
    .sourceDescription = text::kProgramDescription};
