// Functions to be called together, in the order in which they were added.
#pragma once

#include <vector>

class SFunctionList {
 public:
  using Function = void (*)();

  explicit SFunctionList(bool allowDuplicates = false) : allowDuplicates_(allowDuplicates) {}

  // Answers its place; that of the first entry when it is there already.
  int Add(Function function);
  void Remove(Function function);  // the first entry
  // A function may remove itself while it is called.
  void CallAll();

 private:
  const bool allowDuplicates_;
  std::vector<Function> functions_;
};

// The functions that release program-wide tables as the application ends.
SFunctionList& ReleaseFunctions();
