#pragma once

#include <optional>
#include <utility>

// Deletes an object and makes another one at the very same address, as the allocator of a release
// build likes to do and that of the sanitizers never does.
template <class Object, class... Arguments>
void ReplaceInPlace(std::optional<Object>& object, Arguments&&... arguments) {
  object.reset();
  object.emplace(std::forward<Arguments>(arguments)...);
}
