#pragma once

#include <string>
#include <vector>

class Builder;

// One line of content/names.txt, which explains the form: something that the program looks up in
// some media pools. The sets are expanded.
struct NeededNames {
  int line = 0;
  std::vector<std::string> pools;  // base names of their files
  std::string kind;  // the first word: "pool", "picture", "sound", "frames", "animation"
  std::vector<std::string> first;  // what the second word stands for
  std::vector<std::string> rest;   // what all others stand for
};

std::vector<NeededNames> ReadNameTable(Builder& builder);
inline constexpr char kNameTable[] = "names.txt";
