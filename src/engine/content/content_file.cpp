/*
 * Reads JSON with comments, optional trailing commas and "$each" repetition into a tree of nodes
 * whose texts point into the file's source, or into the tree if they had to be decoded or
 * substituted. ContentFiles loads each file, whose constructor scans just the header; Root and
 * Outline build the tree on first use and keep it. Outline leaves definitions as unparsed source,
 * and ParseSkipped later fills such a node in place. The typed getters check a node's kind on
 * access, and mistakes are thrown as ContentError with file and line.
 */
#include "engine/content/content_file.h"

#include <fmt/format.h>

#include "engine/io/files.h"
#include "engine/text/text.h"

namespace engine {

// --- values -------------------------------------------------------------------------------------

namespace {

// Indexed by the value of ContentKind, so the order here must match that enum.
constexpr std::string_view kKinds[] = {"null",   "true or false", "a number",
                                       "a text", "a list",        "an object"};

// The whole text must be consumed, so Integer rejects 1.5 as well as 1e3, where from_chars stops
// early, and any value out of range. A node with isItem is a text that came from "$item" and may
// still be read as a number.
template <class T>
T ParseNumber(const ContentNode& node, std::string_view wanted) {
  T value{};
  if (node.kind == ContentKind::Number || node.isItem) {
    auto [end, error] =
        std::from_chars(node.text.data(), node.text.data() + node.text.size(), value);
    if (error == std::errc() && end == node.text.data() + node.text.size()) return value;
  }
  node.Fail(fmt::format(
      "must be {}, not {}", wanted,
      node.kind == ContentKind::Number ? node.text : kKinds[static_cast<size_t>(node.kind)]));
}

}  // namespace

bool ContentNode::Bool() const {
  if (kind != ContentKind::Bool)
    Fail(fmt::format("must be true or false, not {}", kKinds[static_cast<size_t>(kind)]));
  return text == "true";
}
double ContentNode::Number() const { return ParseNumber<double>(*this, "a number"); }
int64_t ContentNode::Integer() const { return ParseNumber<int64_t>(*this, "a whole number"); }
std::string_view ContentNode::Text() const {
  if (kind != ContentKind::Text)
    Fail(fmt::format("must be a text, not {}", kKinds[static_cast<size_t>(kind)]));
  return text;
}

// Returns the first match in the order of the file, which matters under "children", where names
// may repeat.
const ContentNode* ContentNode::Find(std::string_view wanted) const {
  for (const ContentNode& member : *this)
    if (member.key == wanted) return &member;
  return nullptr;
}

// Builds the path from the root down, such as a.b[2].c; the root itself has an empty path. A list
// item that is still being parsed isn't linked to its parent yet, so the loop runs through all
// earlier items and still ends at the right index.
std::string ContentNode::Place() const {
  if (!parent) return {};
  std::string place = parent->Place();
  if (parent->IsList()) {
    size_t index = 0;
    for (const ContentNode& each : *parent) {
      if (&each == this) break;
      ++index;
    }
    return place + "[" + std::to_string(index) + "]";
  }
  return place + (place.empty() ? "" : ".") + std::string(key);
}

void ContentNode::Fail(std::string_view message) const {
  std::string place = Place();
  throw ContentError(
      fmt::format("{}:{}: {}{}{}", file->name, line, place, place.empty() ? "" : ": ", message));
}

// --- parser -------------------------------------------------------------------------------------

namespace {

// A set of bytes to search for; faster than find_first_of.
class ByteSet {
 public:
  constexpr explicit ByteSet(std::string_view bytes) {
    for (unsigned char byte : bytes) has_[byte] = true;
  }
  // The parameter is an unsigned char so that bytes from 0x80 up don't become negative indices.
  // Returns `end` if no byte matches.
  const char* FindIn(const char* begin, const char* end) const {
    return std::find_if(begin, end, [this](unsigned char byte) { return has_[byte]; });
  }

 private:
  bool has_[256] = {};
};

}  // namespace

class ContentParser {
 public:
  // Nodes keep views into source_, so the source must neither change nor move while the tree is in
  // use. A leading byte order mark is stepped over.
  ContentParser(const ContentFile& file, ContentFile::Tree& tree)
      : file_(file), tree_(tree), at_(file.source_.data()), end_(at_ + file.source_.size()) {
    if (file.source_.starts_with("\xEF\xBB\xBF")) at_ += 3;
  }

  // The file owns its tree from the start, because "$each" calls ParseSkipped for the definitions
  // that it copies. After a mistake the file has no tree.
  static void Parse(const ContentFile& file, bool skipsDefinitions) {
    file.tree_ = std::make_unique<ContentFile::Tree>();
    ContentParser parser(file, *file.tree_);
    parser.skipsDefinitions_ = skipsDefinitions;
    try {
      parser.Value(parser.Add(nullptr), 0);
      parser.Skip();
      if (parser.at_ != parser.end_) parser.Fail("nothing more is expected");
    } catch (...) {
      file.ForgetNodes();
      throw;
    }
  }

  // After a mistake the node stays as it was, so that the next look reports it again.
  static void ParseSkipped(ContentNode& node) {
    // The stored text starts at the opening bracket in the source, so parsing resumes there with
    // the node's own line number, which keeps messages correct. The node's address, key, parent
    // and place among its siblings don't change. Nothing below it is skipped again, as
    // skipsDefinitions_ is false in this parser.
    const ContentNode skipped = node;
    ContentParser parser(*node.file, *node.file->tree_);
    parser.at_ = std::exchange(node.text, {}).data();
    parser.line_ = node.line;
    node.isSkipped_ = false;
    try {
      parser.Value(node, 0);
    } catch (...) {
      node = skipped;
      throw;
    }
  }

  // Reads "bundle" and "namespace" from the start of the file. Parse reports a malformed header.
  void ParseHeader(std::string& bundle, std::string& scope) {
    // The first key other than these two ends the scan, so both must stand before all other
    // members: in {"assets": {}, "bundle": "x"} the bundle isn't read.
    if (!Accept('{')) return;
    while (Next("}") == '"') {
      std::string_view key = Text();
      if ((key != "bundle" && key != "namespace") || !Accept(':') || Next("a value") != '"') return;
      (key == "bundle" ? bundle : scope) = Text();
      if (!Accept(',')) return;
    }
  }

 private:
  static constexpr int kMaxDepth = 64;
  static constexpr int64_t kMaxCopies = 10'000;
  static constexpr std::string_view kItem = "$item";

  [[noreturn]] void Fail(std::string_view message) const {
    throw ContentError(fmt::format("{}:{}: {}", file_.name, line_, message));
  }

  // Callers hold the reference while further nodes are added, and nodes point to each other, so
  // the container must never relocate its elements. The same goes for the strings in tree_.texts.
  ContentNode& Add(const ContentNode* parent) {
    ContentNode& node = tree_.nodes.emplace_back();
    node.file = &file_;
    node.parent = parent;
    return node;
  }

  // White space and comments.
  void Skip() {
    for (; at_ != end_; ++at_) {
      if (*at_ == '\n') {
        ++line_;
      } else if (*at_ == '/' && end_ - at_ > 1 && at_[1] == '/') {
        at_ = std::find(at_, end_, '\n');
        if (at_ == end_) return;
        ++line_;
      } else if (*at_ == '/' && end_ - at_ > 1 && at_[1] == '*') {
        size_t close = std::string_view(at_ + 2, end_).find("*/");
        if (close == std::string_view::npos) Fail("this comment has no end");
        line_ += static_cast<uint32_t>(std::count(at_, at_ + close, '\n'));
        at_ += close + 3;
      } else if (*at_ != ' ' && *at_ != '\t' && *at_ != '\r') {
        return;
      }
    }
  }

  // Returns the next significant character without consuming it, and fails at the end of the file.
  // Callers may therefore dereference at_ afterwards.
  char Next(std::string_view wanted) {
    Skip();
    if (at_ == end_) Fail(fmt::format("the file ends where {} is expected", wanted));
    return *at_;
  }

  // Unlike Next, treats the end of the file as a mere mismatch. Consumes the character only if it
  // matches.
  bool Accept(char wanted) {
    Skip();
    if (at_ == end_ || *at_ != wanted) return false;
    ++at_;
    return true;
  }

  // Expects key and parent to be set already, since IsDefinition looks at them. The depth limit
  // bounds the recursion.
  void Value(ContentNode& node, int depth) {
    char c = Next("a value");
    node.line = line_;
    if (depth > kMaxDepth) Fail("lists and objects lie too deep in each other");
    if (c == '{' || c == '[') {
      node.kind = c == '{' ? ContentKind::Object : ContentKind::List;
      if (!skipsDefinitions_ || !IsDefinition(node, depth) || !SkipMembers(node))
        Members(node, c == '{' ? '}' : ']', depth);
    } else if (c == '"') {
      node.kind = ContentKind::Text;
      node.text = Text();
    } else {
      Word(node);
    }
  }

  // The root has depth 0. In {"a": {"b": {}}} the value of b is a definition at depth 2, whereas
  // sections under "assets" have one more level: in {"assets": {"a": {"b": {}}}} it is b at depth
  // 3.
  static bool IsDefinition(const ContentNode& node, int depth) {
    return depth == 2 ? node.parent->key != "assets"
                      : depth == 3 && node.parent->parent->key == "assets";
  }

  // Moves to the end of a list or object and keeps its source in the node. Stays where it is and
  // returns false for an object with "$each", whose copies are needed at once.
  bool SkipMembers(ContentNode& node) {
    // Brackets are counted without matching their types; a mix-up is reported when the node is
    // parsed. The line break and the slash are marks so that Next passes over them through Skip,
    // which counts lines and keeps brackets in comments out of the count. SkipText does the same
    // for brackets in texts.
    static constexpr ByteSet kMarks("{}[]\"/\n");
    const char* begin = at_;
    int depth = 0;
    do {
      at_ = kMarks.FindIn(at_, end_);
      char c = Next("a closing bracket");
      if (c != '"') {
        depth += (c == '{' || c == '[') - (c == '}' || c == ']');
        ++at_;
      } else if (SkipText() == "$each" && depth == 1) {
        // Members starts at the opening bracket, so both the position and the line must go back.
        at_ = begin;
        line_ = node.line;
        return false;
      }
    } while (depth > 0);
    node.text = {begin, at_};
    node.isSkipped_ = true;
    return true;
  }

  void Members(ContentNode& node, char close, int depth) {
    ++at_;
    // `last` is the link to fill next, at first the parent's first_ and then the next_ of the
    // latest member, so appending needs no search and keeps the order of the file.
    const ContentNode** last = &node.first_;
    auto append = [&](ContentNode& member) {
      *last = &member;
      last = &member.next_;
      ++node.count_;
    };
    while (Next(close == '}' ? "}" : "]") != close) {
      ContentNode& member = Add(&node);
      if (close == '}') {
        if (*at_ != '"') Fail("a name in quotes is expected");
        member.line = line_;
        member.key = Text();
        if (Next(":") != ':') Fail("a colon is expected");
        ++at_;
      }
      Value(member, depth + 1);
      // The pattern itself is never linked, only its copies. A skipped member can't have "$each",
      // because SkipMembers refuses such objects. Inner patterns are expanded before outer ones,
      // so "$item" inside an inner pattern takes the inner item.
      if (const ContentNode* each = member.isSkipped_ ? nullptr : member.Find("$each"))
        for (ContentNode* copy : Repeat(member, *each)) append(*copy);
      else
        append(member);
      // A comma directly before the closing bracket is accepted, as the loop condition then ends
      // the list.
      if (Next(close == '}' ? "}" : "]") == ',')
        ++at_;
      else if (*at_ != close)
        Fail(close == '}' ? "a comma or } is expected" : "a comma or ] is expected");
    }
    ++at_;
    // Children may share a name; any other duplicate key is a mistake.
    if (close == '}' && node.key != "children") CheckNames(node);
  }

  // The items of "$each": a count, a range "1..5" or a list.
  static std::vector<std::string> Items(const ContentNode& each) {
    std::vector<std::string> items;
    if (each.IsList()) {
      for (const ContentNode& item : each)
        items.emplace_back(item.kind == ContentKind::Number ? item.text : item.Text());
      return items;
    }
    // A count of 3 gives 0, 1, 2, and "1..5" gives five items with both ends included. Anything
    // else leaves one of these empty and fails below. The difference is taken in 64 bits so that
    // extreme ends can't overflow, and may be 9,999 at most, which is 10,000 copies. A list,
    // handled above, may be empty and then yields no copies.
    std::optional<int> first, last;
    if (each.kind == ContentKind::Number) {
      if (auto count = text::Parse<int>(each.text); count > 0) first = 0, last = *count - 1;
    } else if (size_t dots = each.text.find(".."); dots != each.text.npos) {
      first = text::Parse<int>(each.text.substr(0, dots));
      last = text::Parse<int>(each.text.substr(dots + 2));
    }
    if (!first || !last || *last < *first || int64_t{*last} - *first >= kMaxCopies)
      each.Fail("must be a count, a range such as \"1..5\", or a list");
    for (int64_t i = *first; i <= *last; ++i) items.push_back(std::to_string(i));
    return items;
  }

  // Returns one copy of `pattern`, or of its "$value", per item.
  std::vector<ContentNode*> Repeat(const ContentNode& pattern, const ContentNode& each) {
    // With "$value" the copies can be something other than objects: {"$each": 2, "$value":
    // "$item"} in a list becomes the texts "0" and "1".
    const ContentNode* value = pattern.Find("$value");
    if (value && pattern.Count() != 2) value->Fail("allows no other member than $each");
    std::vector<ContentNode*> copies;
    for (const std::string& item : Items(each)) {
      ContentNode& copy = Copy(value ? *value : pattern, pattern.parent, item);
      // The copy must take the pattern's key, because a copy of "$value" would otherwise keep that
      // name.
      copy.key = Substitute(pattern.key, item);
      copy.copyIndex = static_cast<uint32_t>(copies.size());
      copies.push_back(&copy);
    }
    return copies;
  }

  ContentNode& Copy(const ContentNode& from, const ContentNode* parent, std::string_view item) {
    // A skipped definition has no members yet, only its source as text, so it must be parsed
    // before it can be copied.
    from.Parsed();
    ContentNode& copy = Add(parent);
    copy.kind = from.kind;
    copy.line = from.line;
    copy.copyIndex = from.copyIndex;
    // Holds only if the whole text is "$item". With item 3, "$item" can be read as the number 3,
    // but "row $item" becomes the plain text "row 3". The flag is carried over when an outer
    // "$each" copies the node again.
    copy.isItem = from.isItem || from.text == kItem;
    copy.key = Substitute(from.key, item);
    copy.text = Substitute(from.text, item);
    const ContentNode** last = &copy.first_;
    for (const ContentNode& member : from) {
      if (member.key == "$each") continue;
      ContentNode& memberCopy = Copy(member, &copy, item);
      *last = &memberCopy;
      last = &memberCopy.next_;
      ++copy.count_;
    }
    return copy;
  }

  std::string_view Substitute(std::string_view pattern, std::string_view item) {
    size_t at = pattern.find(kItem);
    if (at == pattern.npos) return pattern;
    std::string& made = tree_.texts.emplace_back(pattern);
    // The search goes on behind the inserted item, so an item that itself contains "$item" can't
    // cause an endless loop. With item 12, "a$item-$item" becomes "a12-12".
    for (; at != made.npos; at = made.find(kItem, at + item.size()))
      made.replace(at, kItem.size(), item);
    return made;
  }

  // Runs after "$each" is expanded, so a repeated member whose key lacks "$item" fails here once
  // it has two copies. Up to 16 members are compared directly, which spares the set; either way
  // the later of the two is reported.
  static void CheckNames(const ContentNode& object) {
    if (object.Count() < 2) return;
    std::unordered_set<std::string_view> names;
    bool few = object.Count() <= 16;
    for (const ContentNode& member : object) {
      const ContentNode* first = few ? object.Find(member.key) : nullptr;
      if (few ? first != &member : !names.insert(member.key).second) member.Fail("is stated twice");
    }
  }

  void Word(ContentNode& node) {
    const char* begin = at_;
    while (at_ != end_ && (std::isalnum(static_cast<unsigned char>(*at_)) || *at_ == '-' ||
                           *at_ == '+' || *at_ == '.' || *at_ == '_'))
      ++at_;
    // The text of a number is kept as written and converted on access, so large integers aren't
    // rounded through a double. The conversion below only checks it; it rejects a leading plus,
    // which is collected for exponents such as 1e+5.
    node.text = {begin, at_};
    if (node.text == "true" || node.text == "false") {
      node.kind = ContentKind::Bool;
    } else if (node.text == "null") {
      node.kind = ContentKind::Null;
    } else {
      node.kind = ContentKind::Number;
      double value;
      auto [end, error] = std::from_chars(begin, at_, value);
      if (begin == at_) Fail(fmt::format("a value is expected, not {}", *at_));
      if (error != std::errc() || end != at_)
        Fail(fmt::format("{} is no value: texts stand in quotes", node.text));
    }
  }

  // A string without escapes stays in the source; any other is decoded into a copy.
  std::string_view Text() {
    // Expects at_ on the opening quote and leaves it behind the closing one. For "a\tb" the plain
    // part is a, Escape adds the tab, and the next round adds b and stops at the quote.
    std::string_view plain = UpToQuoteOrEscape(at_ + 1);
    if (*at_++ == '"') return plain;
    std::string& decoded = tree_.texts.emplace_back(plain);
    do {
      Escape(decoded);
      decoded += UpToQuoteOrEscape(at_);
    } while (*at_++ != '"');
    return decoded;
  }

  // Returns the string as it is written, without decoding its escapes.
  std::string_view SkipText() {
    const char* begin = at_ + 1;
    // The character after a backslash is stepped over unseen, so an escaped quote doesn't end the
    // text; an escaped line break still counts as a line.
    for (UpToQuoteOrEscape(begin); *at_++ != '"'; UpToQuoteOrEscape(at_))
      if (at_ != end_) line_ += *at_++ == '\n';
    return {begin, at_ - 1};
  }

  // Stops on a quote or a backslash and otherwise fails, so callers can read *at_ unchecked. A
  // bare line break is a mistake, which reports a forgotten quote on its own line.
  std::string_view UpToQuoteOrEscape(const char* begin) {
    static constexpr ByteSet kStops("\"\\\n");
    at_ = kStops.FindIn(begin, end_);
    if (at_ == end_ || *at_ == '\n') Fail("this text has no closing quote");
    return {begin, at_};
  }

  void Escape(std::string& to) {
    if (at_ == end_) Fail("this text has no closing quote");
    char c = *at_++;
    // The two strings correspond position by position, so an escape must be added to both.
    constexpr std::string_view from = "\"\\/bfnrt", made = "\"\\/\b\f\n\r\t";
    if (size_t known = from.find(c); known != from.npos)
      to += made[known];
    else if (c == 'u')
      Unicode(to);
    else if (c == '\n')  // the text goes on in the next line
      ++line_;
    else
      Fail(fmt::format("there is no escape \\{}", c));
  }

  uint32_t Hex() {
    uint32_t code = 0;
    if (end_ - at_ < 4) Fail("\\u needs four hexadecimal digits");
    // Comparing the end catches input such as 12G4, where from_chars succeeds after two digits.
    auto [end, error] = std::from_chars(at_, at_ + 4, code, 16);
    if (error != std::errc() || end != at_ + 4) Fail("\\u needs four hexadecimal digits");
    at_ += 4;
    return code;
  }

  void Unicode(std::string& to) {
    uint32_t code = Hex();
    if (code >= 0xD800 && code < 0xE000) {
      bool pair = code < 0xDC00 && end_ - at_ >= 6 && at_[0] == '\\' && at_[1] == 'u';
      if (pair) at_ += 2;
      uint32_t low = pair ? Hex() : 0;
      if (low < 0xDC00 || low >= 0xE000) Fail("half a surrogate pair");
      code = 0x10000 + ((code - 0xD800) << 10) + (low - 0xDC00);
    }
    text::Append(to, code);
  }

  const ContentFile& file_;
  ContentFile::Tree& tree_;
  const char* at_;
  const char* end_;
  uint32_t line_ = 1;
  bool skipsDefinitions_ = false;
};

ContentFiles::ContentFiles(const std::string& folder) {
  namespace fs = std::filesystem;
  if (!fs::is_directory(folder))
    throw ContentError(fmt::format("there is no content folder {}", folder));
  std::vector<std::string> paths;
  for (const auto& entry : fs::recursive_directory_iterator(folder))
    if (entry.path().extension() == ".jsonc") paths.push_back(entry.path().string());
  // The order of directory iteration is unspecified; sorting makes the order of the files
  // repeatable.
  std::ranges::sort(paths);
  for (std::string& path : paths) {
    std::optional<std::string> text = files::Read(path);
    if (!text) throw ContentError(fmt::format("{} can't be read", path));
    files.emplace_back(std::move(path), std::move(*text));
  }
}

ContentFile::ContentFile(std::string name, std::string source)
    : name(std::move(name)), source_(std::move(source)) {
  // The header is copied into strings of the file, so this tree can go at once; tree_ stays empty
  // until Root or Outline is called.
  Tree scratch;
  ContentParser(*this, scratch).ParseHeader(bundle, scope);
}

// Returns whatever tree exists, so after a successful Outline it may contain skipped nodes. The
// root is the first node because Parse adds it before all others.
const ContentNode& ContentFile::Root() const {
  if (!tree_) ContentParser::Parse(*this, false);
  return tree_->nodes.front();
}

const ContentNode& ContentFile::Outline() const {
  try {
    // If this fails, tree_ is empty again, and the call of Root below parses the file in full and
    // throws the exact error.
    if (!tree_) ContentParser::Parse(*this, true);
  } catch (const ContentError&) {
    // Skipping notices a missing bracket or quote too late: Root says where the mistake is.
  }
  return Root();
}

// Filling the node in place, despite const, keeps pointers to it valid.
void ContentNode::ParseSkipped() const {
  ContentParser::ParseSkipped(const_cast<ContentNode&>(*this));
}

}  // namespace engine
