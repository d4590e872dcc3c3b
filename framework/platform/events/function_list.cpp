#include "framework/platform/events/function_list.h"

#include <algorithm>

int SFunctionList::Add(Function function) {
  auto found = std::find(functions_.begin(), functions_.end(), function);
  if (allowDuplicates_ || found == functions_.end()) {
    functions_.push_back(function);
    return static_cast<int>(functions_.size()) - 1;
  }
  return static_cast<int>(found - functions_.begin());
}

void SFunctionList::Remove(Function function) {
  auto found = std::find(functions_.begin(), functions_.end(), function);
  if (found != functions_.end()) functions_.erase(found);
}

void SFunctionList::CallAll() {
  const auto functions = functions_;
  for (Function function : functions) function();
}

SFunctionList& ReleaseFunctions() {
  static auto& functions = *new SFunctionList;
  return functions;
}
