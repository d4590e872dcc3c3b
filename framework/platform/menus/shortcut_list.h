// Which key runs which command.
#pragma once

#include <cstdint>
#include <map>

class SShortcutList {
 public:
  // `keyWord`: key code and modifier bits; a new command replaces the old one.
  void Insert(uint16_t keyWord, uint16_t command) { commands_[keyWord] = command; }
  void Remove(uint16_t keyWord) { commands_.erase(keyWord); }
  uint16_t Lookup(uint16_t keyWord) const {  // 0 when there is none
    auto found = commands_.find(keyWord);
    return found == commands_.end() ? 0 : found->second;
  }

 private:
  std::map<uint16_t, uint16_t> commands_;
};
