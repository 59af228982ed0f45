/*
 * Parses JSON text into Json values, looks up and changes them, writes them back, and moves them
 * into and out of records. Json::Parse runs Boost's parser, whose events JsonBuilder turns into
 * values on a stack; JsonWriter walks the finished tree the other way. Records are handled by
 * their Type tables: Read and WriteValue switch on the kind and come back to themselves for
 * elements and fields. While reading, a chain of FieldPath on the call stack remembers the way, so
 * that a JsonError can name the field at fault.
 */
#include "engine/text/json.h"

#include <unicode/utf8.h>

#include <boost/json/basic_parser_impl.hpp>

#include "engine/text/text.h"

namespace engine {

using boost::json::error_code;
using boost::json::string_view;

Json::Json(const Json&) = default;
Json::Json(Json&&) noexcept = default;
Json& Json::operator=(const Json&) = default;
Json& Json::operator=(Json&&) noexcept = default;
Json::~Json() = default;

// Takes the parser's events. Finished values wait on a stack until their array or object ends.
class JsonBuilder {
 public:
  // The parser demands these limits of its handler. They are left open, because Parse bounds the
  // length and depth and Push the number of values.
  static constexpr size_t max_object_size = SIZE_MAX;
  static constexpr size_t max_array_size = SIZE_MAX;
  static constexpr size_t max_key_size = SIZE_MAX;
  static constexpr size_t max_string_size = SIZE_MAX;

  JsonBuilder() { values_.reserve(64); }

  // To be called once, after a complete document, when its root is the one value left on the
  // stack.
  Json Take() { return std::move(values_.front()); }

  bool on_document_begin(error_code&) { return true; }
  bool on_document_end(error_code&) { return true; }
  bool on_array_begin(error_code&) { return true; }
  bool on_object_begin(error_code&) { return true; }
  // The last count values on the stack are the items: for [1,[2,3]] the stack holds 1, 2, 3, then
  // 1 and [2,3] after the inner end, then a single array.
  bool on_array_end(size_t count, error_code&) {
    auto first = values_.end() - static_cast<ptrdiff_t>(count);
    Json::List items(std::move_iterator(first), std::move_iterator(values_.end()));
    values_.erase(first, values_.end());
    return End(std::move(items));
  }
  bool on_object_end(size_t count, error_code&) {
    Json::Members members(count);
    // Inner objects have already taken their keys and values off, so the top count entries of both
    // stacks belong together in order. Two members of one name both stay.
    size_t value = values_.size() - count, key = keys_.size() - count;
    for (size_t i = 0; i < count; ++i)
      members[i] = {std::move(keys_[key + i]), std::move(values_[value + i])};
    values_.resize(value);
    keys_.resize(key);
    return End(std::move(members));
  }
  bool on_key_part(string_view part, size_t, error_code&) { return Part(part); }
  bool on_key(string_view rest, size_t, error_code&) {
    keys_.push_back(Whole(rest));
    return true;
  }
  bool on_string_part(string_view part, size_t, error_code&) { return Part(part); }
  bool on_string(string_view rest, size_t, error_code&) { return Push(Whole(rest)); }
  bool on_number_part(string_view part, error_code&) { return Part(part); }
  bool on_int64(int64_t number, string_view, error_code&) { return PushNumber(number); }
  bool on_uint64(uint64_t number, string_view, error_code&) { return PushNumber(number); }
  bool on_double(double number, string_view rest, error_code& error) {
    // The library's own value may be off in the last digit.
    std::string text = Whole(rest);
    // For a number out of range from_chars leaves its argument alone, so the library's value is
    // the one tested next.
    std::from_chars(text.data(), text.data() + text.size(), number);
    if (!std::isfinite(number)) error = boost::json::error::exponent_overflow;
    return !error && Push(number);
  }
  bool on_bool(bool value, error_code&) { return Push(value); }
  bool on_null(error_code&) { return Push(nullptr); }
  bool on_comment_part(string_view, error_code&) { return true; }
  bool on_comment(string_view, error_code&) { return true; }

 private:
  template <class T>
  bool End(T&& content) {
    Json made;
    made.data_ = std::move(content);
    return Push(std::move(made));
  }
  bool Part(string_view part) {
    partial_.append(part.data(), part.size());
    return true;
  }
  std::string Whole(string_view rest) {
    if (partial_.empty()) return {rest.data(), rest.size()};
    partial_.append(rest.data(), rest.size());
    return std::exchange(partial_, {});
  }
  template <class T>
  bool PushNumber(T number) {
    // The digits may have come in pieces through on_number_part; left here they would lead the
    // next key or string.
    partial_.clear();
    return Push(number);
  }
  template <class T>
  bool Push(T&& value) {
    // A value of two characters takes 40 bytes here, and hundreds as a record.
    constexpr size_t kMaxValues = 100'000;
    // Counts the values of the whole document, containers too, and never goes down: [1,2] makes
    // three. The exception passes through the parser to the caller of Parse.
    if (++count_ > kMaxValues) throw JsonError("the text has too many values");
    values_.emplace_back(std::forward<T>(value));
    return true;
  }

  size_t count_ = 0;
  std::vector<Json> values_;
  std::vector<std::string> keys_;
  std::string partial_;  // of a text that comes in pieces
};

namespace {

constexpr size_t kMaxDepth = 100, kMaxSize = 16 << 20;

}  // namespace

Json Json::Parse(std::string_view text) {
  if (text.starts_with("\xEF\xBB\xBF")) text.remove_prefix(3);  // a byte order mark
  if (text.size() > kMaxSize) throw JsonError("the text is too long");
  boost::json::parse_options options;
  options.max_depth = kMaxDepth;
  boost::json::basic_parser<JsonBuilder> parser(options);
  error_code error;
  // false says that no more text follows, so an unfinished document is an error at once. The
  // parser stops behind the first document, and text left over is reported as extra.
  size_t read = parser.write_some(false, text.data(), text.size(), error);
  if (!error && read < text.size()) error = boost::json::error::extra_data;
  if (error) {
    auto line = 1 + std::ranges::count(text.substr(0, read), '\n');
    throw JsonError("line " + std::to_string(line) + ": " + error.message());
  }
  return parser.handler().Take();
}

std::optional<Json> Json::TryParse(std::string_view text) {
  try {
    return Parse(text);
  } catch (const JsonError&) {
    return std::nullopt;
  }
}

Json Json::Array(List items) {
  Json made;
  made.data_ = std::move(items);
  return made;
}

Json Json::Object(Members members) {
  Json made;
  made.data_ = std::move(members);
  return made;
}

// A uint64_t is stored only above INT64_MAX, so a 5 set here equals a signed 5; operator== would
// tell the two types apart.
void Json::SetUnsigned(uint64_t number) {
  if (number > INT64_MAX)
    data_ = number;
  else
    data_ = static_cast<int64_t>(number);
}

bool Json::IsNumber() const {
  return IsWhole() || std::holds_alternative<double>(data_) ||
         std::holds_alternative<uint64_t>(data_);
}

// One shared value for what is missing, so that lookups can be chained: value["a"]["b"] is null if
// there is no "a".
const Json& Json::Null() {
  static const Json null;
  return null;
}

const Json* Json::Find(std::string_view key) const {
  // From the end: of two members of one name the last counts.
  if (auto* members = std::get_if<Members>(&data_))
    for (auto member = members->rbegin(); member != members->rend(); ++member)
      if (member->first == key) return &member->second;
  return nullptr;
}

const Json& Json::operator[](std::string_view key) const {
  const Json* found = Find(key);
  return found ? *found : Null();
}

// A member that is there but null is returned; a missing one, or a value that is no object,
// throws.
const Json& Json::At(std::string_view key) const {
  const Json* found = Find(key);
  if (!found) throw JsonError("no \"" + std::string(key) + "\"");
  return *found;
}

const Json& Json::Item(size_t index) const {
  auto* items = std::get_if<List>(&data_);
  return items && index < items->size() ? (*items)[index] : Null();
}

size_t Json::Size() const {
  if (auto* items = std::get_if<List>(&data_)) return items->size();
  return GetMembers().size();
}

// Together with end this covers arrays only; for other values both are null and a loop runs zero
// times.
const Json* Json::begin() const {
  auto* items = std::get_if<List>(&data_);
  return items ? items->data() : nullptr;
}
const Json* Json::end() const {
  auto* items = std::get_if<List>(&data_);
  return items ? items->data() + items->size() : nullptr;
}

const Json::Members& Json::GetMembers() const {
  static const Members none;
  auto* members = std::get_if<Members>(&data_);
  return members ? *members : none;
}

int64_t Json::Int(int64_t fallback) const {
  if (auto* number = std::get_if<int64_t>(&data_)) return *number;
  if (auto* flag = std::get_if<bool>(&data_)) return *flag;
  // Text is tried as a whole number first, since a double holds every integer exactly only up to
  // 2^53.
  if (auto* text = std::get_if<std::string>(&data_))
    if (auto number = text::Parse<int64_t>(*text)) return *number;
  // Fractions are cut off, 2.9 to 2. NAN marks what does not convert and fails the comparison, as
  // do numbers from 2^63 on, so the cast stays in range.
  double number = Number(NAN);
  return std::abs(number) < 0x1p63 ? static_cast<int64_t>(number) : fallback;
}

double Json::Number(double fallback) const {
  if (auto* number = std::get_if<double>(&data_)) return *number;
  if (auto* number = std::get_if<int64_t>(&data_)) return static_cast<double>(*number);
  if (auto* number = std::get_if<uint64_t>(&data_)) return static_cast<double>(*number);
  if (auto* flag = std::get_if<bool>(&data_)) return *flag;
  if (auto* text = std::get_if<std::string>(&data_))
    return text::Parse<double>(*text).value_or(fallback);
  return fallback;
}

bool Json::Bool(bool fallback) const {
  if (auto* flag = std::get_if<bool>(&data_)) return *flag;
  if (auto* text = std::get_if<std::string>(&data_))
    return text::Parse<bool>(*text).value_or(fallback);
  return IsNumber() ? Number() != 0 : fallback;
}

// Text comes back without quotes, other values as JSON.
std::string Json::Text(std::string_view fallback) const {
  if (auto* text = std::get_if<std::string>(&data_)) return *text;
  return IsNull() ? std::string(fallback) : Write();
}

Json& Json::Set(std::string_view key, Json value) {
  if (IsNull()) data_.emplace<Members>();
  auto* members = std::get_if<Members>(&data_);
  if (!members) throw JsonError("only an object has members");
  // Replaces the member that Find returns, the last of its name. The const_cast is allowed because
  // Set itself is not const.
  if (const Json* found = Find(key))
    const_cast<Json&>(*found) = std::move(value);
  else
    members->push_back({std::string(key), std::move(value)});
  return *this;
}

Json& Json::Add(Json value) {
  if (IsNull()) data_.emplace<List>();
  auto* items = std::get_if<List>(&data_);
  if (!items) throw JsonError("only an array has items");
  items->push_back(std::move(value));
  return *this;
}

// Takes out all members of that name; if one were left, Find would return it.
void Json::Remove(std::string_view key) {
  if (auto* members = std::get_if<Members>(&data_))
    std::erase_if(*members, [&](const Member& member) { return member.first == key; });
}

// The stored type counts, so 1 and 1.0 differ, and so does the order of members: {"a":1,"b":2} is
// not equal to {"b":2,"a":1}.
bool Json::operator==(const Json& other) const { return data_ == other.data_; }

class JsonWriter {
 public:
  JsonWriter(std::string& out, bool indented) : out_(out), indented_(indented) {}

  void Write(const Json& value) {
    std::visit([this](const auto& data) { Write(data); }, value.data_);
  }

 private:
  void Write(std::monostate) { out_ += "null"; }
  void Write(bool flag) { out_ += flag ? "true" : "false"; }
  template <std::integral T>
  void Write(T number) {
    char buffer[24];
    out_ += std::string_view(buffer, std::to_chars(buffer, std::end(buffer), number).ptr);
  }
  void Write(double number) {
    if (!std::isfinite(number)) return Write(std::monostate());
    char buffer[32];
    char* end = std::to_chars(buffer, std::end(buffer), number).ptr;
    out_.append(buffer, end);
    // 3.0 comes out as "3" and gets the ending; 1e+20 contains other characters and is left alone.
    if (std::all_of(buffer, end, [](char c) { return c == '-' || (c >= '0' && c <= '9'); }))
      out_ += ".0";  // so that it is read as a real number again
  }
  void Write(const std::string& text) {
    static constexpr std::string_view kEscaped = "\"\\\b\f\n\r\t", kBy = "\"\\bfnrt";
    out_ += '"';
    // Start of the run not yet copied. Ordinary characters only extend the run; one that needs
    // replacing first flushes it and then starts a new run behind itself.
    size_t written = 0;
    for (size_t i = 0; i < text.size();) {
      size_t begin = i;
      UChar32 c;
      U8_NEXT(text.data(), i, text.size(), c);
      if (c >= 0x20 && c != '"' && c != '\\') [[likely]]
        continue;
      out_.append(text, written, begin - written);
      written = i;
      if (c < 0)
        out_ += "\uFFFD";  // no UTF-8: as it stands it would make the whole text unreadable
      else if (size_t at = kEscaped.find(text[begin]); at != kEscaped.npos)
        (out_ += '\\') += kBy[at];
      else
        (out_ += c < 0x10 ? "\\u000" : "\\u001") += "0123456789abcdef"[c & 15];
    }
    out_.append(text, written).append(1, '"');
  }
  void Write(const Json::List& items) {
    Each('[', ']', items, [this](const Json& item) { Write(item); });
  }
  void Write(const Json::Members& members) {
    Each('{', '}', members, [this](const Json::Member& member) {
      Write(member.first);
      out_ += indented_ ? ": " : ":";
      Write(member.second);
    });
  }
  template <class Items, class F>
  void Each(char open, char close, const Items& items, F&& write) {
    out_ += open;
    depth_ += 2;
    for (const auto& item : items) {
      if (&item != items.data()) out_ += ',';
      NewLine();
      write(item);
    }
    depth_ -= 2;
    if (!items.empty()) NewLine();
    out_ += close;
  }
  void NewLine() {
    if (indented_) out_.append(1, '\n').append(depth_, ' ');
  }

  std::string& out_;
  const bool indented_;
  size_t depth_ = 0;
};

std::string Json::Write(bool indented) const {
  std::string out;
  JsonWriter(out, indented).Write(*this);
  return out;
}

// --- records

namespace {

// The path to a value, for error messages.
struct FieldPath {
  // Null only at the root. Each link lives in the caller's argument until the nested Read returns,
  // and the text is put together only for an error.
  const FieldPath* outer = nullptr;
  std::string_view key{};
  size_t index = 0;

  std::string Text() const {
    if (!outer) return {};
    std::string path = outer->Text();
    // An index is told by the null data pointer of its key, not by an empty key, since a member
    // may be named "". The links join to a path such as items[2].name.
    if (key.data() == nullptr) return path + "[" + std::to_string(index) + "]";
    return path + (path.empty() ? "" : ".") + std::string(key);
  }
};

// Gives messages such as: items[2].count: "abc" is not a whole number.
[[noreturn]] void Refuse(const Json& from, std::string_view wanted, const FieldPath& place) {
  // Errors are logged, and a long text may be a secret.
  std::string where = place.Text(), value = from.IsArray()    ? "an array"
                                            : from.IsObject() ? "an object"
                                                              : from.Write();
  if (value.size() > 24) value = "a long text";
  if (!where.empty()) where += ": ";
  throw JsonError(where.append(value).append(" is not ").append(wanted));
}
void Expect(bool met, const Json& from, std::string_view wanted, const FieldPath& place) {
  if (!met) [[unlikely]]
    Refuse(from, wanted, place);
}

// The first line takes whole numbers in range; the rest converts real numbers, flags and texts or
// refuses them.
void ReadInteger(const Json& from, const Type& type, void* to, const FieldPath& place) {
  if (from.IsWhole() && Fits(type, from.Int())) return StoreInteger(type, to, from.Int());
  double real = from.Number(NAN);
  // NaN, which stands for a value that does not convert, is unequal to itself and so is refused
  // here too.
  Expect(real == std::trunc(real), from,
         type.kind == Kind::Enum ? "a name or number" : "a whole number", place);
  bool fits;
  // Such a number exceeds int64_t, and as a double it may have lost its last digits, so it is read
  // from its text: 18446744073709551615 would otherwise round to 2^64.
  if (real >= 0x1p63 && !type.isSigned && type.size == sizeof(uint64_t)) {
    auto large = text::Parse<uint64_t>(from.Text());
    fits = large.has_value();
    *static_cast<uint64_t*>(to) = large.value_or(0);
  } else {
    int64_t value = from.Int();  // a value that does not convert returns the fallback
    // Only a value that converts gives the same result for two different fallbacks.
    fits = value == from.Int(1) && Fits(type, value);
    StoreInteger(type, to, value);
  }
  Expect(fits, from, "a number that fits", place);
}

void ReadEnum(const Json& from, const Type& type, void* to, const FieldPath& place) {
  // A text that is no name goes on to ReadInteger, so "3" can still be read as a number.
  if (from.IsText())
    if (auto value = FindEnumValue(type.names, from.Text())) {
      StoreInteger(type, to, *value);
      return;
    }
  ReadInteger(from, type, to, place);
}

void ReadBool(const Json& from, void* to, const FieldPath& place) {
  bool value = from.Bool();
  Expect(value == from.Bool(true), from, "true or false", place);
  *static_cast<bool*>(to) = value;
}

void ReadFloat(const Json& from, const Type& type, void* to, const FieldPath& place) {
  double value = from.Number(NAN);
  Expect(!std::isnan(value), from, "a number", place);
  // 1e39 is a number, but becomes infinite as a float and is refused.
  if (type.size == sizeof(float))
    Expect(std::isfinite(*static_cast<float*>(to) = static_cast<float>(value)), from,
           "a number that fits", place);
  else
    *static_cast<double*>(to) = value;
}

void Read(const Json& from, const Type& type, void* to, const FieldPath& place);

void ReadFields(const Json& from, const Class& record, void* to, const FieldPath& place) {
  Expect(from.IsObject(), from, "an object", place);
  // Keys without a field are ignored, and fields without a key keep their value.
  for (const auto& [key, value] : from.GetMembers())
    if (const Field* field = record.FindField(key))
      Read(value, *field->type, static_cast<char*>(to) + field->offset, {&place, key});
}

void ReadMap(const Json& from, const Type& type, void* to, const FieldPath& place) {
  Expect(from.IsObject(), from, "an object", place);
  for (const auto& [key, value] : from.GetMembers())
    Read(value, *type.element, type.insert(to, key), {&place, key});
}

void ReadItems(const Json& from, const Type& type, void* to, const FieldPath& place) {
  const bool isList = type.kind == Kind::List;
  Expect(from.IsArray(), from, "an array", place);
  // A short text can ask for many large records, so a list is bounded by the memory of its items:
  // at 1024 bytes each, 16384 of them. An array may get fewer items than it has places, and the
  // rest stay unchanged.
  Expect(isList ? from.Size() * type.element->size <= kMaxSize : from.Size() <= type.count(to),
         from, "short enough", place);
  // Starts from nothing, so that fields missing in the JSON do not show the values of old items.
  if (isList) type.resize(to, 0);
  for (size_t i = 0; i < from.Size(); ++i) {
    // Grow item by item, so that a bad item stops the allocation.
    if (isList) type.resize(to, i + 1);
    // The address is asked for after each resize, which may have moved the items.
    Read(from[i], *type.element, type.at(to, i), {.outer = &place, .index = i});
  }
}

void Read(const Json& from, const Type& type, void* to, const FieldPath& place) {
  // Null leaves the target as it is, except that an optional is emptied.
  if (from.IsNull()) {
    if (type.kind == Kind::Optional) type.resize(to, 0);
    return;
  }
  switch (type.kind) {
    case Kind::Bool: return ReadBool(from, to, place);
    case Kind::Int: return ReadInteger(from, type, to, place);
    case Kind::Enum: return ReadEnum(from, type, to, place);
    case Kind::Float: return ReadFloat(from, type, to, place);
    case Kind::String: *static_cast<std::string*>(to) = from.Text(); return;
    case Kind::Record: return ReadFields(from, type.record(), to, place);
    case Kind::Map: return ReadMap(from, type, to, place);
    case Kind::List:
    case Kind::Array: return ReadItems(from, type, to, place);
    case Kind::Optional:
      type.resize(to, 1);
      return Read(from, *type.element, type.at(to, 0), place);
    case Kind::Ref:
    case Kind::Event: return;
  }
}

int64_t LoadInteger(const Type& type, const void* from) {
  // Widens by size and sign: the byte 0xFF is -1 if signed and 255 if not.
  switch (type.size) {
    case 1:
      return type.isSigned ? *static_cast<const int8_t*>(from) : *static_cast<const uint8_t*>(from);
    case 2:
      return type.isSigned ? *static_cast<const int16_t*>(from)
                           : *static_cast<const uint16_t*>(from);
    case 4:
      // Without int64_t the two branches would meet in uint32_t, and -1 would become 4294967295.
      return type.isSigned ? *static_cast<const int32_t*>(from)
                           : int64_t{*static_cast<const uint32_t*>(from)};
    default: return *static_cast<const int64_t*>(from);
  }
}

Json WriteInteger(const Type& type, const void* from) {
  // Kept unsigned, as LoadInteger would turn values from 2^63 on negative.
  if (!type.isSigned && type.size == 8) return *static_cast<const uint64_t*>(from);
  return LoadInteger(type, from);
}

// Only a log gets the name, and only if the value has one; otherwise the number is written, which
// ReadEnum accepts as well.
Json WriteEnum(const Type& type, const void* from, bool forLog) {
  int64_t value = LoadInteger(type, from);
  std::string_view name = forLog ? FindEnumName(type.names, value) : std::string_view();
  return name.empty() ? Json(value) : Json(name);
}

Json WriteFloat(const Type& type, const void* from) {
  if (type.size != sizeof(float)) return *static_cast<const double*>(from);
  // By its shortest text, so that 0.1f is written 0.1.
  char buffer[32];
  // Widening the float directly would write 0.10000000149011612.
  char* end = std::to_chars(buffer, std::end(buffer), *static_cast<const float*>(from)).ptr;
  double value = 0;
  std::from_chars(buffer, end, value);
  return value;
}

Json WriteMap(const Type& type, void* from, bool forLog) {
  Json::Members members;
  for (size_t i = 0; i < type.count(from); ++i)
    members.emplace_back(type.key(from, i), WriteValue(*type.element, type.at(from, i), forLog));
  return Json::Object(std::move(members));
}

Json WriteItems(const Type& type, void* from, bool forLog) {
  size_t count = type.count(from);
  Json::List items;
  items.reserve(count);
  for (size_t i = 0; i < count; ++i)
    items.push_back(WriteValue(*type.element, type.at(from, i), forLog));
  return Json::Array(std::move(items));
}

}  // namespace

// On a JsonError the fields read before the bad one keep their new values, so a caller that needs
// all or nothing must read into a copy.
void ReadValue(const Json& from, const Type& type, void* to) { Read(from, type, to, {}); }

Json WriteFields(const Class& type, const void* record, bool forLog) {
  Json::Members members;
  members.reserve(type.fields.size());
  type.EachField([&](const Field& field) {
    if (field.type->kind == Kind::Ref || field.type->kind == Kind::Event) return;
    const void* from = static_cast<const char*>(record) + field.offset;
    // The flag is passed down, so secret fields of nested records are masked in a log as well;
    // without it they are written in full.
    members.emplace_back(
        field.name, forLog && field.secret ? Json("***") : WriteValue(*field.type, from, forLog));
  });
  return Json::Object(std::move(members));
}

Json WriteValue(const Type& type, const void* from, bool forLog) {
  void* data = const_cast<void*>(from);  // the tables' access serves reading and writing
  switch (type.kind) {
    case Kind::Bool: return *static_cast<const bool*>(from);
    case Kind::Int: return WriteInteger(type, from);
    case Kind::Enum: return WriteEnum(type, from, forLog);
    case Kind::Float: return WriteFloat(type, from);
    case Kind::String: return *static_cast<const std::string*>(from);
    case Kind::Record: return WriteFields(type.record(), from, forLog);
    case Kind::Map: return WriteMap(type, data, forLog);
    case Kind::List:
    case Kind::Array: return WriteItems(type, data, forLog);
    case Kind::Optional:
      // An empty optional becomes null, and Read turns null into an empty one again.
      return type.count(from) ? WriteValue(*type.element, type.at(data, 0), forLog) : Json();
    case Kind::Ref:
    case Kind::Event: break;
  }
  return {};
}

}  // namespace engine
