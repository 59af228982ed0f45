/*
 * Turns a Json object into BSON bytes and back. Writing recurses between WriteDocument and
 * WriteElement, which append to one string; reading recurses between Document and Element, with a
 * new Reader for each nested document. All reading goes through Take, which checks the count
 * against the bytes left and throws JsonError if they run short. Binary data, ids and dates have
 * no Json type of their own and are read as text.
 */
#include "engine/text/bson.h"

#include "engine/io/crypto.h"
#include "engine/text/datetime.h"

namespace engine {

// Numbers are copied as they lie in memory, and BSON is little-endian, so another byte order would
// reverse them.
static_assert(std::endian::native == std::endian::little);

namespace {

enum : char {
  kDouble = 1,
  kText = 2,
  kObject = 3,
  kArray = 4,
  kBinary = 5,
  kId = 7,
  kBool = 8,
  kDate = 9,
  kNull = 10,
  kInt32 = 16,
  kInt64 = 18
};

template <class T>
void Append(std::string& out, T number) {
  out.append(reinterpret_cast<const char*>(&number), sizeof number);
}

void WriteElement(std::string& out, std::string_view key, const Json& value);

void WriteDocument(std::string& out, const Json& value) {
  size_t begin = out.size();
  // Holds the place of the size, known only at the end. The size counts itself and the closing
  // zero, so an empty object is 5 bytes.
  Append(out, int32_t{0});
  for (const auto& [key, member] : value.GetMembers()) WriteElement(out, key, member);
  // An array is a document whose keys are its indexes: "0", "1" and so on.
  for (size_t i = 0; value.IsArray() && i < value.Size(); ++i)
    WriteElement(out, std::to_string(i), value[i]);
  out += '\0';
  auto size = static_cast<int32_t>(out.size() - begin);
  // begin is an offset, not a pointer, because the string may have moved as it grew.
  std::memcpy(out.data() + begin, &size, sizeof size);
}

void WriteElement(std::string& out, std::string_view key, const Json& value) {
  auto begin = [&](char type) { out.append(1, type).append(key).append(1, '\0'); };
  // A zero byte ends the key in the output, so one inside it would make the rest of the key read
  // as the value.
  if (key.find('\0') != key.npos) throw JsonError("a key with a zero character");
  if (value.IsNull()) {
    begin(kNull);
  } else if (value.IsBool()) {
    begin(kBool);
    out += value.Bool() ? '\1' : '\0';
  } else if (value.IsText()) {
    begin(kText);
    std::string text = value.Text();
    // The length counts the closing zero: "ab" is stored with 3.
    Append(out, static_cast<int32_t>(text.size() + 1));
    out.append(text).append(1, '\0');
  } else if (value.IsObject() || value.IsArray()) {
    begin(value.IsObject() ? kObject : kArray);
    WriteDocument(out, value);
  } else if (!value.IsWhole()) {
    begin(kDouble);
    Append(out, value.Number());
  } else if (std::in_range<int32_t>(value.Int())) {
    // A whole number takes the narrowest form that holds it: 5 goes out as 32 bits, 3000000000 as
    // 64.
    begin(kInt32);
    Append(out, static_cast<int32_t>(value.Int()));
  } else {
    begin(kInt64);
    Append(out, value.Int());
  }
}

class Reader {
 public:
  explicit Reader(std::string_view bytes) : rest_(bytes) {}

  Json Document(bool isArray, int depth) {
    // Bounds the recursion, so that deeply nested input ends in an error before it uses up the
    // stack. The outermost document has depth 0.
    if (depth > 100) throw JsonError("too deep");
    auto size = Number<int32_t>();
    // Four bytes of size and the closing zero are the least there can be. This also stops a
    // negative size before the cast to size_t.
    if (size < 5) throw JsonError("a document of impossible size");
    // Moves this reader past the whole nested document and confines the inner one to those bytes,
    // so a wrong length inside cannot reach the elements that follow.
    Reader inner(Take(static_cast<size_t>(size) - sizeof size));
    Json made = isArray ? Json::Array() : Json::Object();
    Json::Members members;
    while (char type = inner.Number<char>()) {
      std::string_view key = inner.ToZero();
      Json value = inner.Element(type, depth);
      // An array's keys are read but not used; the order of the elements decides.
      if (isArray)
        made.Add(std::move(value));
      else
        members.emplace_back(key, std::move(value));
    }
    return isArray ? std::move(made) : Json::Object(std::move(members));
  }

 private:
  Json Element(char type, int depth) {
    switch (type) {
      case kDouble: return Number<double>();
      case kText: {
        std::string_view text = Take(Length());
        if (!text.ends_with('\0')) throw JsonError("a text without its end");
        return text.substr(0, text.size() - 1);
      }
      case kObject:
      case kArray: return Document(type == kArray, depth + 1);
      case kBinary: {
        // The length comes before the subtype byte and does not count it, so the three reads must
        // stay in this order.
        size_t length = Length();
        Take(1);  // the binary subtype
        return crypto::Base64(Take(length));
      }
      case kId: return crypto::Hex(Take(12));
      case kBool: return Number<char>() != 0;
      case kDate:
        // The stored number is milliseconds since 1970: 1500 becomes "1970-01-01T00:00:01.500Z".
        return DateTime::FromUnixSeconds(static_cast<double>(Number<int64_t>()) / 1000)
            .ToText("yyyy-MM-ddTHH:mm:ss.fffZ", InvariantCulture());
      case kNull: return {};
      case kInt32: return Number<int32_t>();
      case kInt64: return Number<int64_t>();
    }
    throw JsonError("a value of unknown type " + std::to_string(type));
  }

  std::string_view Take(size_t count) {
    if (count > rest_.size()) throw JsonError("the data end too early");
    std::string_view taken = rest_.substr(0, count);
    rest_.remove_prefix(count);
    return taken;
  }
  size_t Length() {
    auto length = Number<int32_t>();
    if (length < 0) throw JsonError("a negative length");
    return static_cast<size_t>(length);
  }
  template <class T>
  T Number() {
    T number;
    std::memcpy(&number, Take(sizeof number).data(), sizeof number);
    return number;
  }
  std::string_view ToZero() {
    // Without a zero byte this takes all that is left, and the next Take then throws.
    std::string_view text = Take(std::min(rest_.find('\0'), rest_.size()));
    Take(1);
    return text;
  }

  std::string_view rest_;
};

}  // namespace

std::string WriteBson(const Json& object) {
  if (!object.IsObject()) throw JsonError("only an object has a binary form");
  std::string out;
  WriteDocument(out, object);
  return out;
}

Json ReadBson(std::string_view bytes) { return Reader(bytes).Document(false, 0); }

}  // namespace engine
