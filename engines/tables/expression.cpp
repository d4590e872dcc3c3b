#include "engines/tables/expression.h"

#include <algorithm>
#include <bit>
#include <cstring>

#include "host/base/text.h"

namespace tables {

// Reads by recursive descent; every method answers the index of the node it made, or -1.
class Expression::Parser {
 public:
  Parser(std::string_view text, std::span<const Source> sources) : text_(text), sources_(sources) {}

  bool Parse(std::vector<Node>* nodes) {
    const int whole = Condition();
    SkipBlanks();
    if (whole < 0 || !text_.empty()) return false;
    *nodes = std::move(nodes_);
    return true;
  }

 private:
  // Deeper nesting is no honest expression, and would only exhaust the stack.
  static constexpr int kMaxDepth = 50;

  int Add(Node node) {
    nodes_.push_back(std::move(node));
    return static_cast<int>(nodes_.size()) - 1;
  }
  char TypeOf(int node) const { return node < 0 ? 0 : nodes_[node].type; }
  int WidthOf(int node) const { return nodes_[node].width; }

  void SkipBlanks() {
    while (!text_.empty() && text_[0] == ' ') text_.remove_prefix(1);
  }
  bool Take(std::string_view word) {
    SkipBlanks();
    if (!host::EqualNoCase(text_.substr(0, word.size()), word)) return false;
    text_.remove_prefix(word.size());
    return true;
  }
  std::string TakeName() {
    SkipBlanks();
    size_t length = 0;
    while (length < text_.size() &&
           (host::IsDigit(text_[length]) || text_[length] == '_' ||
            (host::ToUpper(text_[length]) >= 'A' && host::ToUpper(text_[length]) <= 'Z'))) {
      ++length;
    }
    const std::string name = host::ToUpper(text_.substr(0, length));
    text_.remove_prefix(length);
    return name;
  }

  int Condition() {
    int left = Term();
    while (left >= 0 && Take(".AND.")) {
      const int right = Term();
      if (TypeOf(left) != 'L' || TypeOf(right) != 'L') return -1;
      left = Add({Kind::kAnd, 'L', 1, left, right});
    }
    return left;
  }

  int Term() {
    bool negated = false;
    while (Take(".NOT.")) negated = !negated;
    const int inner = Comparison();
    if (!negated) return inner;
    return TypeOf(inner) == 'L' ? Add({Kind::kNot, 'L', 1, inner}) : -1;
  }

  int Comparison() {
    const int left = Sum();
    if (left < 0) return -1;
    for (const char* name : {"=", ">=", "<="}) {
      if (!Take(name)) continue;
      const int right = Sum();
      if (TypeOf(right) != TypeOf(left) || TypeOf(left) == 'L') return -1;
      Node node{Kind::kCompare, 'L', 1, left, right};
      node.text = name;
      return Add(std::move(node));
    }
    return left;
  }

  int Sum() {
    if (++depth_ > kMaxDepth) return -1;
    int left = Value();
    while (left >= 0 && Take("+")) {
      const int right = Value();
      if (TypeOf(left) != 'C' || TypeOf(right) != 'C') return -1;
      left = Add({Kind::kJoin, 'C', WidthOf(left) + WidthOf(right), left, right});
    }
    --depth_;
    return left;
  }

  int Value() {
    SkipBlanks();
    if (text_.empty()) return -1;
    if (host::IsDigit(text_[0]) || text_[0] == '-') return Number();
    if (text_[0] == '"') return Text();
    if (Take("(")) {
      const int inner = Condition();
      return inner >= 0 && Take(")") ? inner : -1;
    }
    const std::string name = TakeName();
    if (name.empty()) return -1;
    return Take("(") ? Function(name) : ColumnValue(name);
  }

  int Number() {
    size_t length = 1;
    while (length < text_.size() && host::IsDigit(text_[length])) ++length;
    // A point belongs to the number only before a digit: "12.AND." is a number and an operator.
    if (length + 1 < text_.size() && text_[length] == '.' && host::IsDigit(text_[length + 1])) {
      do ++length;
      while (length < text_.size() && host::IsDigit(text_[length]));
    }
    Node node{Kind::kNumber, 'N', static_cast<int>(length)};
    node.number = tables::ToNumber(text_.substr(0, length));
    text_.remove_prefix(length);
    return Add(std::move(node));
  }

  int Text() {
    const size_t end = text_.find('"', 1);
    if (end == std::string_view::npos) return -1;
    Node node{Kind::kText, 'C', static_cast<int>(end) - 1};
    node.text = text_.substr(1, end - 1);
    text_.remove_prefix(end + 1);
    return Add(std::move(node));
  }

  // A whole number that says how something is written.
  bool TakeCount(int highest, int* count) {
    if (!Take(",")) return false;
    SkipBlanks();
    if (text_.empty() || !host::IsDigit(text_[0])) return false;
    const double number = nodes_[Number()].number;
    nodes_.pop_back();
    *count = static_cast<int>(number < highest ? number : highest);
    return true;
  }

  int Function(const std::string& name) {
    if (name == "DELETED") return Take(")") ? Add({Kind::kDeleted, 'L', 1}) : -1;
    const int argument = Sum();
    if (name == "UPPER" && TypeOf(argument) == 'C' && Take(")")) {
      return Add({Kind::kUpper, 'C', WidthOf(argument), argument});
    }
    if (name == "ALLTRIM" && TypeOf(argument) == 'C' && Take(")")) {
      return Add({Kind::kTrim, 'C', WidthOf(argument), argument});
    }
    if (name == "STOD" && TypeOf(argument) == 'C' && Take(")")) {
      return Add({Kind::kDate, 'D', 8, argument});
    }
    Node node{Kind::kStr, 'C', 10, argument};
    if (name == "STR" && TypeOf(argument) == 'N' && TakeCount(40, &node.width) &&
        TakeCount(15, &node.decimals) && Take(")")) {
      return Add(std::move(node));
    }
    return -1;
  }

  int ColumnValue(std::string name) {
    std::string table;
    if (Take("->")) {
      table = std::move(name);
      name = TakeName();
    }
    for (size_t source = 0; source < sources_.size(); ++source) {
      if (!table.empty() && !host::EqualNoCase(sources_[source].name, table)) continue;
      for (const Column& column : sources_[source].columns) {
        if (!host::EqualNoCase(column.name, name)) continue;
        if (column.type == 'M') return -1;
        Node node{Kind::kColumn, column.type == 'F' ? 'N' : column.type, column.width};
        node.source = static_cast<int>(source);
        node.column = &column;
        return Add(std::move(node));
      }
    }
    return -1;
  }

  std::string_view text_;
  std::span<const Source> sources_;
  std::vector<Node> nodes_;
  int depth_ = 0;
};

std::unique_ptr<Expression> Expression::Parse(std::string_view text,
                                              std::span<const Source> sources) {
  auto expression = std::make_unique<Expression>();
  if (!Parser(text, sources).Parse(&expression->nodes_)) return nullptr;
  return expression;
}

bool Expression::IsTrue(const Node& node, Rows rows) const {
  switch (node.kind) {
    case Kind::kDeleted:
      return rows[0][0] == '*';
    case Kind::kNot:
      return !IsTrue(nodes_[node.left], rows);
    case Kind::kAnd:
      return IsTrue(nodes_[node.left], rows) && IsTrue(nodes_[node.right], rows);
    case Kind::kCompare:
      return Compare(node, rows);
    default: {
      const char value = node.type == 'L' ? rows[node.source][node.column->offset] : ' ';
      return value == 'T' || value == 't' || value == 'Y' || value == 'y';
    }
  }
}

bool Expression::Compare(const Node& node, Rows rows) const {
  const Node& left = nodes_[node.left];
  const Node& right = nodes_[node.right];
  int order = 0;
  if (left.type == 'N') {
    const double a = ToNumber(left, rows), b = ToNumber(right, rows);
    order = (a > b) - (a < b);
  } else {
    std::string a, b;
    AppendText(left, rows, &a);
    AppendText(right, rows, &b);
    const size_t length = std::max(a.size(), b.size());
    a.resize(length, ' ');
    b.resize(length, ' ');
    order = a.compare(b);
  }
  return order == 0 || (node.text == ">=" && order > 0) || (node.text == "<=" && order < 0);
}

double Expression::ToNumber(const Node& node, Rows rows) const {
  if (node.kind == Kind::kNumber) return node.number;
  if (node.kind != Kind::kColumn) return 0;
  return tables::ToNumber(
      {rows[node.source] + node.column->offset, static_cast<size_t>(node.column->width)});
}

void Expression::AppendText(const Node& node, Rows rows, std::string* text) const {
  const size_t start = text->size();
  switch (node.kind) {
    case Kind::kText:
      *text += node.text;
      break;
    case Kind::kStr: {
      const std::string number =
          FormatNumber(ToNumber(nodes_[node.left], rows), node.width, node.decimals);
      *text += number.empty() ? std::string(node.width, '*') : number;
      break;
    }
    case Kind::kUpper:
      AppendText(nodes_[node.left], rows, text);
      for (size_t i = start; i < text->size(); ++i) (*text)[i] = host::ToUpper((*text)[i]);
      break;
    case Kind::kTrim: {
      AppendText(nodes_[node.left], rows, text);
      const auto first = std::find_if_not(text->begin() + start, text->end(), host::IsSpace);
      text->erase(text->begin() + start, first);
      while (text->size() > start && host::IsSpace(text->back())) text->pop_back();
      break;
    }
    case Kind::kDate:
      AppendText(nodes_[node.left], rows, text);
      text->resize(start + 8, ' ');
      break;
    case Kind::kJoin:
      AppendText(nodes_[node.left], rows, text);
      AppendText(nodes_[node.right], rows, text);
      break;
    case Kind::kColumn:
      text->append(rows[node.source] + node.column->offset, node.column->width);
      break;
    default:
      *text += FormatNumber(ToNumber(node, rows), node.width, 0);
  }
}

std::string Expression::ToText(Rows rows) const {
  std::string text;
  AppendText(nodes_.back(), rows, &text);
  return text;
}

int Expression::GetKeyWidth() const { return GetType() == 'N' ? 8 : nodes_.back().width; }

void Expression::AppendKey(Rows rows, std::string* key) const {
  if (GetType() == 'L') {
    *key += IsTrue(rows) ? 'T' : 'F';
    return;
  }
  if (GetType() != 'N') {
    const size_t end = key->size() + GetKeyWidth();
    AppendText(nodes_.back(), rows, key);
    key->resize(end, ' ');
    return;
  }
  // Doubles sort as integers once the sign bit is turned over, and of negative ones every bit.
  uint64_t bits = std::bit_cast<uint64_t>(ToNumber(rows) + 0.0);
  bits = bits >> 63 ? ~bits : bits | uint64_t{1} << 63;
  for (int shift = 56; shift >= 0; shift -= 8) *key += static_cast<char>(bits >> shift);
}

bool Expression::Uses(int source) const {
  return std::any_of(nodes_.begin(), nodes_.end(), [source](const Node& node) {
    return (node.kind == Kind::kColumn || node.kind == Kind::kDeleted) && node.source == source;
  });
}

bool Expression::UsesFrom(int source) const {
  return std::any_of(nodes_.begin(), nodes_.end(), [source](const Node& node) {
    return node.kind == Kind::kColumn && node.source >= source;
  });
}

void Expression::AddPrescribed(const Node& node, std::vector<Prescribed>* found) const {
  if (node.kind == Kind::kAnd) {
    AddPrescribed(nodes_[node.left], found);
    AddPrescribed(nodes_[node.right], found);
  } else if (node.kind == Kind::kCompare && node.text == "=") {
    const Node& column = nodes_[node.left];
    const Node& number = nodes_[node.right];
    if (column.kind == Kind::kColumn && column.source == 0 && number.kind == Kind::kNumber) {
      found->push_back({column.column, number.number});
    }
  }
}

std::vector<Expression::Prescribed> Expression::GetPrescribed() const {
  std::vector<Prescribed> found;
  AddPrescribed(nodes_.back(), &found);
  return found;
}

const Column* Expression::GetOnlyColumn() const {
  const Column* only = nullptr;
  for (const Node& node : nodes_) {
    if (node.kind == Kind::kDeleted) return nullptr;
    if (node.kind != Kind::kColumn) continue;
    if (node.source != 0 || (only && only != node.column)) return nullptr;
    only = node.column;
  }
  return only;
}

}  // namespace tables
