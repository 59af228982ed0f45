/*
 * Walks a record through its field table, by offset and type, without knowing its class.
 * FillRandomly puts values into the fields, and SlowEncoder turns the same fields into bytes,
 * calling itself for nested records and elements. Tests compare those bytes with what the messages
 * write themselves, so the encoder must stay independent of their Save.
 */
#pragma once
// Any record by its field table: filled with random values, and encoded in a second, slow way.

namespace client {

// Declared ahead because the two overloads call each other for nested records.
inline void FillRandomly(const engine::Class& fields, void* record, std::mt19937_64& random);

inline void FillRandomly(const engine::Type& type, void* at, std::mt19937_64& random) {
  switch (type.kind) {
    case engine::Kind::Bool: *static_cast<bool*>(at) = random() & 1; break;
    case engine::Kind::Int:
    case engine::Kind::Enum: {
      uint64_t bits = random();
      // Copies as many of the eight random bytes as the field has. An enum may thus get a value
      // that has no name.
      std::memcpy(at, &bits, type.size);
      break;
    }
    case engine::Kind::Float:
      // Multiples of 1/8 from 0 to 124.875 are exact in both sizes, and are never NaN.
      if (type.size == 4)
        *static_cast<float*>(at) = static_cast<float>(random() % 1000) / 8;
      else
        *static_cast<double*>(at) = static_cast<double>(random() % 1000) / 8;
      break;
    case engine::Kind::String: {
      // The pieces are valid UTF-8 of one to four bytes a character, so that byte counts differ
      // from character counts. Up to three are joined, and none leaves the text empty.
      static const char* const pieces[] = {"a",  "21", "é",
                                           "한", "🂡",  "longer than the small buffer"};
      auto& text = *static_cast<std::string*>(at);
      text.clear();
      for (uint64_t n = random() % 4; n > 0; --n) text += pieces[random() % std::size(pieces)];
      break;
    }
    case engine::Kind::Record: FillRandomly(type.record(), at, random); break;
    // Sets a length of 0 to 2 and then fills the elements like those of an array, whose length is
    // fixed.
    case engine::Kind::List: type.resize(at, random() % 3); [[fallthrough]];
    case engine::Kind::Array:
      for (size_t i = 0; i < type.count(at); ++i)
        FillRandomly(*type.element, type.at(at, i), random);
      break;
    default: FAIL() << "no message has such a field";
  }
}

inline void FillRandomly(const engine::Class& fields, void* record, std::mt19937_64& random) {
  for (const engine::Field& field : fields.fields)
    FillRandomly(*field.type, static_cast<char*>(record) + field.offset, random);
}

class SlowEncoder {
 public:
  explicit SlowEncoder(bool bigEndian) : bigEndian_(bigEndian) {}

  void Record(const engine::Class& fields, const void* record) {
    for (const engine::Field& field : fields.fields)
      Value(*field.type, static_cast<const char*>(record) + field.offset);
    // The zero byte that closes a record, nested ones included.
    bytes.push_back(0);
  }

  void Value(const engine::Type& type, const void* at) {
    if (type.kind == engine::Kind::String) {
      auto& text = *static_cast<const std::string*>(at);
      Count(text.size());
      bytes.insert(bytes.end(), text.begin(), text.end());
    } else if (type.kind == engine::Kind::Record) {
      Record(type.record(), at);
    } else if (type.element) {
      // Only a list writes its count; the length of an array is known from its type.
      if (type.kind == engine::Kind::List) Count(type.count(at));
      for (size_t i = 0; i < type.count(at); ++i)
        Value(*type.element, type.at(const_cast<void*>(at), i));
    } else {
      Number(at, type.size);
    }
  }

  std::vector<uint8_t> bytes;

 private:
  void Number(const void* at, size_t size) {
    auto* from = static_cast<const uint8_t*>(at);
    size_t start = bytes.size();
    bytes.insert(bytes.end(), from, from + size);
    // Turns round only the number just added. Its bytes come straight from memory, so this relies
    // on a little-endian machine.
    if (bigEndian_) std::reverse(bytes.begin() + static_cast<ptrdiff_t>(start), bytes.end());
  }
  void Count(size_t count) {
    auto number = static_cast<int32_t>(count);
    Number(&number, 4);
  }
  bool bigEndian_;
};

}  // namespace client
