#pragma once
// JSON as a value, and records read from it and written to it by their FIELDS.
//
//   Json answer = Json::Parse(text);                        throws JsonError
//   for (const Json& bet : answer["data"]["bets"]) Add(bet.Int());
//   auto config = ReadRecord<BundleConfig>(text);           throws JsonError
//   std::string body = WriteRecord(request);
#include <concepts>
#include <cstdint>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

#include "engine/core/type.h"

namespace engine {

class JsonError : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

class Json {
 public:
  using Member = std::pair<std::string, Json>;
  using List = std::vector<Json>;
  using Members = std::vector<Member>;  // in the order in which they were written

  Json() = default;  // null
  Json(std::nullptr_t) {}
  template <class T>
    requires std::is_arithmetic_v<T>
  Json(T number) {
    if constexpr (std::is_same_v<T, bool>)
      data_ = number;
    else if constexpr (std::is_floating_point_v<T>)
      data_ = static_cast<double>(number);
    else if constexpr (std::is_unsigned_v<T>)
      SetUnsigned(number);
    else
      data_ = static_cast<int64_t>(number);
  }
  Json(std::string text) : data_(std::move(text)) {}
  Json(std::string_view text) : data_(std::string(text)) {}
  Json(const char* text) : data_(std::string(text)) {}
  static Json Array(List items = {});
  static Json Object() { return Object(Members()); }
  static Json Object(Members members);  // Json::Object({{"id", 5}, {"name", "x"}})

  Json(const Json&);
  Json(Json&&) noexcept;
  Json& operator=(const Json&);
  Json& operator=(Json&&) noexcept;
  ~Json();

  // For outside input: bounded in depth and size, and bytes that are no UTF-8 are refused.
  static Json Parse(std::string_view text);
  static std::optional<Json> TryParse(std::string_view text);

  bool IsNull() const { return data_.index() == 0; }
  bool IsBool() const { return std::holds_alternative<bool>(data_); }
  bool IsNumber() const;
  bool IsWhole() const { return std::holds_alternative<int64_t>(data_); }  // a number for Int
  bool IsText() const { return std::holds_alternative<std::string>(data_); }
  bool IsArray() const { return std::holds_alternative<List>(data_); }
  bool IsObject() const { return std::holds_alternative<Members>(data_); }

  // What is missing reads as null, at any depth.
  const Json& operator[](std::string_view key) const;
  const Json& operator[](const char* key) const { return (*this)[std::string_view(key)]; }
  template <std::integral I>
  const Json& operator[](I index) const {
    return index < 0 ? Null() : Item(static_cast<size_t>(index));
  }
  bool Has(std::string_view key) const { return Find(key) != nullptr; }
  const Json* Find(std::string_view key) const;  // tells a null from a missing member
  const Json& At(std::string_view key) const;    // throws JsonError if it is missing

  // Numbers, texts and flags convert into each other; the fallback stands for null and for what
  // does not convert or fit.
  int64_t Int(int64_t fallback = 0) const;
  double Number(double fallback = 0) const;
  bool Bool(bool fallback = false) const;
  std::string Text(std::string_view fallback = {}) const;  // an array or object: its JSON text

  size_t Size() const;        // of an array or object
  const Json* begin() const;  // the items of an array; nothing for all else
  const Json* end() const;
  const Members& GetMembers() const;  // for (const auto& [key, value] : json.GetMembers())

  // Building. These turn a null into an object or array.
  Json& Set(std::string_view key, Json value);  // replaces a member of that name; returns *this
  Json& Add(Json value);
  void Remove(std::string_view key);

  std::string Write(bool indented = false) const;

  bool operator==(const Json& other) const;

 private:
  friend class JsonBuilder;
  friend class JsonWriter;
  static const Json& Null();
  const Json& Item(size_t index) const;
  void SetUnsigned(uint64_t number);

  // uint64_t holds only what int64_t cannot.
  std::variant<std::monostate, bool, int64_t, uint64_t, double, std::string, List, Members> data_;
};

// --- records. Keys are the exact field names. Missing keys and nulls keep the defaults (a null
// empties an std::optional), unknown keys are skipped, numbers and texts convert into each other, a
// text field takes any value as its JSON text, enumerations go by name or number. What does not
// convert or fit throws JsonError with the path to the value. References to objects are left out.
void ReadValue(const Json& from, const Type& type, void* to);
// For a log, secret fields read "***" and enumerations have their names.
Json WriteValue(const Type& type, const void* from, bool forLog = false);
Json WriteFields(const Class& type, const void* record, bool forLog = false);

template <class T>
T ReadRecord(const std::same_as<Json> auto& from) {
  T record{};
  ReadValue(from, TypeOf<T>(), &record);
  return record;
}
template <class T>
T ReadRecord(std::string_view text) {
  return ReadRecord<T>(Json::Parse(text));
}
template <class T>
Json ToJson(const T& record) {
  return WriteValue(TypeOf<T>(), &record);
}
template <class T>
std::string WriteRecord(const T& record, bool indented = false) {
  return ToJson(record).Write(indented);
}
// For logs.
template <class T>
std::string DumpRecord(const T& record) {
  return WriteValue(TypeOf<T>(), &record, true).Write(true);
}

}  // namespace engine
