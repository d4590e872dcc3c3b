#include "tools/content/texts_source.h"

#include <iterator>
#include <sstream>

#include "data/objects/activities.h"
#include "tools/content/texts_rules.h"

TextSource::TextSource(Builder& builder, const std::string& file) : builder_(builder), file_(file) {
  Part* part = &parts_[""];
  for (TableRow& row : ReadTable(builder.ReadSource(file), '|')) {
    if (!row.cells[0].starts_with("= ")) {
      part->rows.push_back(std::move(row));
      continue;
    }
    const std::string name = row.cells[0].substr(2);
    if (parts_.contains(name)) Complain(row.line, "there is a second part \"" + name + "\"");
    part = &parts_[name];
    part->line = row.line;
  }
}

TextSource::~TextSource() {
  for (const auto& [name, part] : parts_) {
    if (part.isUsed) continue;
    if (part.line) Complain(part.line, "nothing is known of a part \"" + name + "\"");
    if (name.empty() && !part.rows.empty()) {
      Complain(part.rows[0].line, "this stands before the first part");
    }
  }
}

const std::vector<TableRow>& TextSource::GetPart(const std::string& heading, size_t least) {
  Part& part = parts_[heading];
  part.isUsed = true;
  if (part.rows.size() < least) {
    builder_.Complain(file_, "the part \"" + heading + "\" needs " + std::to_string(least) +
                                 " lines and has " + std::to_string(part.rows.size()));
  }
  return part.rows;
}

std::vector<TableRow> TextSource::GetMissions(const std::string& heading, int first, size_t cells) {
  std::vector<TableRow> missions(kMissionCount - first + 1);
  for (const TableRow& row : GetPart(heading, 0)) {
    const int mission = std::atoi(row.cells[0].c_str());
    if (mission < first || mission > kMissionCount || row.cells.size() != cells + 1) {
      Complain(row.line, "this should be the number of a mission and " + std::to_string(cells) +
                             " texts, with \"|\" between them");
    } else if (missions[mission - first].line) {
      Complain(row.line, "the mission is there twice");
    } else {
      missions[mission - first] = {row.line, {row.cells.begin() + 1, row.cells.end()}};
    }
  }
  for (size_t i = 0; i < missions.size(); ++i) {
    missions[i].cells.resize(cells);
    if (missions[i].line) continue;
    builder_.Complain(file_, "mission " + std::to_string(first + i) + " is missing" +
                                 (heading.empty() ? "" : " in the part \"" + heading + "\""));
  }
  return missions;
}

void TextSource::Complain(int line, const std::string& what) {
  if (line) builder_.Complain(file_ + " line " + std::to_string(line), what);
}

std::vector<std::string> SplitWords(const std::string& text) {
  std::istringstream stream(text);
  return {std::istream_iterator<std::string>(stream), {}};
}

void IniText::AddTest(const std::string& name, const std::vector<std::string>& lines) {
  AddSection(name);
  Add("ContentStrings_Count", std::to_string(lines.size()));
  for (size_t i = 0; i < lines.size(); ++i) Add("ContentStrings_" + std::to_string(i), lines[i]);
}

Builder::Resource MakeLines(uint32_t type, int id, const std::vector<std::string>& lines) {
  Builder::Resource resource{type, static_cast<int16_t>(id), "", {}};
  const auto add = [&](const std::string& line) {
    resource.data.insert(resource.data.end(), line.c_str(), line.c_str() + line.size() + 1);
  };
  for (const std::string& line : lines) add(line);
  add("*end*");
  return resource;
}
