#pragma once

#include <map>
#include <string>
#include <vector>

#include "tools/content/builder.h"

// A source file of texts: parts that begin with a heading "= name", and the lines below them.
//
// A line is divided by "|" into cells; blanks around a cell don't count. Lines that begin with '#'
// are comments. What stands before the first heading is the part "".
class TextSource {
 public:
  // `file` is relative to the source folder.
  TextSource(Builder& builder, const std::string& file);

  // Complains about parts that nobody has asked for: their headings are misspelled.
  ~TextSource();
  TextSource(const TextSource&) = delete;
  TextSource& operator=(const TextSource&) = delete;

  // The rows of the part below that heading. Fewer than `least` are a violation.
  const std::vector<TableRow>& GetPart(const std::string& heading, size_t least);

  // The rows of a part that has one for each mission from `first` on: the mission's number, and
  // `cells` further cells. Rows that are missing are empty, and a violation.
  std::vector<TableRow> GetMissions(const std::string& heading, int first, size_t cells);

  // Line 0 is that of a missing row, which is a violation already.
  void Complain(int line, const std::string& what);

 private:
  struct Part {
    int line = 0;
    std::vector<TableRow> rows;
    bool isUsed = false;
  };

  Builder& builder_;
  const std::string file_;
  std::map<std::string, Part> parts_;
};

std::vector<std::string> SplitWords(const std::string& text);  // at its blanks

// The text of a preference file, which the program reads.
class IniText {
 public:
  void AddSection(const std::string& name) { text_ += "[" + name + "]\r\n"; }
  void Add(const std::string& key, const std::string& value) {
    text_ += key + "=" + value + "\r\n";
  }
  void Add(size_t key, const std::string& value) { Add(std::to_string(key), value); }
  // A section with the texts of one test.
  void AddTest(const std::string& name, const std::vector<std::string>& lines);
  const std::string& Get() const { return text_; }

 private:
  std::string text_;
};

// A resource of lines, as the program's text containers hold them.
Builder::Resource MakeLines(uint32_t type, int id, const std::vector<std::string>& lines);
