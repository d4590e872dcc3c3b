// The list in which the maker's programs tell each other where their students' data lie. It is
// shared by all of them, so entries of others are never touched.
#pragma once

#include <optional>

#include "framework/foundation/file_spec.h"

struct SDataSource {
  SString id;  // the program and its edition
  SString type;
  SString path;
  SString description;
};

// Adds the source, or brings path and description of the one with this id and type up to date.
// False when the list can't be written.
bool RegisterDataSource(const SDataSource& source);
SDataSource ReadDataSource(int index);
// Where the data of the program with that id were, if that is known, when its preference file is
// missing or empty: a bad disk may have lost it. Otherwise nothing, for then that file decides.
std::optional<SString> FindForgottenFolder(const SFileSpec& preferences, const SString& id);
// Whether one of the programs has had its data in that folder when it last started.
bool IsDataSource(const SString& path);
