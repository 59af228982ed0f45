/*
 * Writes stated content into typed records. Overlay() walks a content node and a type description
 * side by side and stores through untyped pointers, going down into fields, list elements and
 * optionals. Integers pass through ReadNumbers(), where a text may hold several words that refer
 * to the bet, jackpots or kept values of a scope. Fields that a node doesn't mention keep their
 * value, so several nodes can be laid over one record in turn. Mistakes are reported through the
 * node that holds them.
 */
#include "practice/slots/stated_values.h"

#include "engine/text/format.h"
#include "engine/text/json.h"
#include "engine/text/text.h"

namespace client::practice {

namespace {

// Reads the words of one text.
class WordReader {
 public:
  WordReader(const ContentNode& node, const ValueScope& scope) : node_(node), scope_(scope) {}

  // The star repeats and doesn't multiply: "5 3*2" gives 5, 3, 3. It is split off before the sum,
  // so "1+2*3" gives 3, 3, 3. A text of separators alone gives no numbers.
  void AppendTo(Numbers& numbers) const {
    constexpr std::string_view kSeparators = " ,/";
    std::string_view rest = node_.text;
    for (size_t at; (at = rest.find_first_not_of(kSeparators)) != rest.npos;) {
      rest.remove_prefix(at);
      std::string_view word = rest.substr(0, rest.find_first_of(kSeparators));
      rest.remove_prefix(word.size());
      size_t star = word.find('*');
      Numbers values = Sum(word.substr(0, star));
      int times = star == word.npos ? 1 : Parsed<int>(word.substr(star + 1));
      while (times-- > 0) numbers.insert(numbers.end(), values.begin(), values.end());
    }
  }

 private:
  Numbers Sum(std::string_view word) const {
    // Without a plus, a kept list stays a list. With one, everything becomes a single number: if a
    // holds 1 and 2, "$a" gives both and "$a+4" gives 7.
    if (word.find('+') == word.npos) return Term(word);
    int64_t sum = 0;
    for (const std::string& term : text::Split(word, "+"))
      for (int64_t value : Term(term)) sum += value;
    return {sum};
  }

  Numbers Term(std::string_view term) const {
    if (term == ".") return {kAnySymbol};
    if (term.starts_with('#')) return {Mask(term.substr(1))};
    if (term.starts_with('$')) {
      const Numbers* kept = scope_.kept ? scope_.kept(term.substr(1)) : nullptr;
      if (!kept) node_.Fail(Format("{0} is not kept", term));
      return *kept;
    }
    if (term.starts_with("jp")) {
      int grade = Parsed<int>(term.substr(2));
      std::optional<int64_t> value = scope_.jackpot ? scope_.jackpot(grade) : std::nullopt;
      if (!value) node_.Fail(Format("there is no jackpot {0}", grade));
      return {*value};
    }
    // At a bet of 200, "2.5x" is 500; at a line bet of 10, "0.5L" is 5. Halves are rounded away
    // from zero.
    if (!term.ends_with('x') && !term.ends_with('L')) return {Parsed<int64_t>(term)};
    auto unit = static_cast<double>(term.ends_with('x') ? scope_.bet : scope_.lineBet);
    return {std::llround(Parsed<double>(term.substr(0, term.size() - 1)) * unit)};
  }

  int64_t Mask(std::string_view cells) const {
    // "#0.2.5" sets the bits 1, 4 and 32, so the mask is 37. Cell 63 takes the sign bit, which
    // makes the result negative.
    uint64_t mask = 0;
    for (const std::string& word : text::Split(cells, ".")) {
      int cell = Parsed<int>(word);
      if (cell < 0 || cell > 63) node_.Fail("a mask has the cells 0 to 63");
      mask |= uint64_t{1} << cell;
    }
    return static_cast<int64_t>(mask);
  }

  template <class T>
  T Parsed(std::string_view word) const {
    std::optional<T> value = text::Parse<T>(word);
    if (!value) node_.Fail(Format("\"{0}\" is no number", word));
    return *value;
  }

  const ContentNode& node_;
  const ValueScope& scope_;
};

void SetLeaf(const ContentNode& stated, const Json& value, const Type& type, void* to) {
  try {
    ReadValue(value, type, to);
  } catch (const JsonError& error) {
    // Turns the reader's error into one of the node, so the message leads to the place in the
    // content.
    stated.Fail(error.what());
  }
}

void SetNumber(const ContentNode& stated, const Type& type, void* to, const ValueScope& scope) {
  Numbers numbers = ReadNumbers(stated, scope);
  // A text may yield none or several numbers, such as "3*2", and a single field can't hold those.
  if (numbers.size() != 1) stated.Fail("must be one number");
  SetLeaf(stated, numbers[0], type, to);
}

void SetFields(const ContentNode& stated, const Class& record, void* to, const ValueScope& scope,
               std::span<const std::string_view> otherKeys) {
  if (!stated.IsObject()) stated.Fail("must be an object");
  for (const ContentNode& member : stated) {
    // Skipped before the lookup, so such a key is passed over even if the record has a field of
    // that name. Nested records get no such list, and there an unknown key fails.
    if (std::ranges::count(otherKeys, member.key) > 0) continue;
    const Field* field = record.FindField(member.key);
    if (!field) member.Fail(Format("{0} has no such field", record.name));
    Overlay(member, *field->type, static_cast<char*>(to) + field->offset, scope, {});
  }
}

void SetList(const ContentNode& stated, const Type& type, void* list, const ValueScope& scope) {
  // Emptied first, so a stated list replaces the old one and its elements don't mix with earlier
  // values.
  type.resize(list, 0);
  if (type.element->kind == Kind::Int) {
    Numbers numbers = ReadNumbers(stated, scope);
    type.resize(list, numbers.size());
    for (size_t i = 0; i < numbers.size(); ++i)
      SetLeaf(stated, numbers[i], *type.element, type.at(list, i));
    return;
  }
  if (!stated.IsList()) stated.Fail("must be a list");
  type.resize(list, stated.Count());
  size_t index = 0;
  for (const ContentNode& item : stated)
    Overlay(item, *type.element, type.at(list, index++), scope, {});
}

}  // namespace

Numbers ReadNumbers(const ContentNode& stated, const ValueScope& scope) {
  Numbers numbers;
  if (stated.IsList()) {
    // Nested lists are flattened: "1 2", 3 and a list with 4 become 1, 2, 3, 4.
    for (const ContentNode& item : stated)
      std::ranges::copy(ReadNumbers(item, scope), std::back_inserter(numbers));
  } else if (stated.IsText()) {
    WordReader(stated, scope).AppendTo(numbers);
  } else {
    numbers.push_back(stated.Integer());
  }
  return numbers;
}

std::vector<int> ReadInts(const ContentNode& stated) {
  std::vector<int> ints;
  // The scope is empty, so words for jackpots or kept values fail here.
  Overlay(&stated, ints, {});
  return ints;
}

void Overlay(const ContentNode& stated, const Type& type, void* to, const ValueScope& scope,
             std::span<const std::string_view> otherKeys) {
  switch (type.kind) {
    case Kind::Bool: return SetLeaf(stated, stated.Bool(), type, to);
    case Kind::String: return SetLeaf(stated, stated.Text(), type, to);
    case Kind::Int: return SetNumber(stated, type, to, scope);
    case Kind::List: return SetList(stated, type, to, scope);
    case Kind::Record: return SetFields(stated, type.record(), to, scope, otherKeys);
    case Kind::Optional:
      // A stated null empties the optional, which is how a later layer can take back what an
      // earlier one set.
      type.resize(to, stated.IsNull() ? 0 : 1);
      if (!stated.IsNull()) Overlay(stated, *type.element, type.at(to, 0), scope, {});
      return;
    default: stated.Fail("can't be stated");
  }
}

const ContentNode& Required(const ContentNode& object, std::string_view key) {
  const ContentNode* found = object.Find(key);
  if (!found) object.Fail("needs " + std::string(key));
  return *found;
}

void CheckKeys(const ContentNode& object, std::initializer_list<std::string_view> keys) {
  if (!object.IsObject()) object.Fail("must be an object");
  for (const ContentNode& member : object)
    if (std::ranges::count(keys, member.key) == 0)
      member.Fail("is none of " + text::Join({keys.begin(), keys.end()}, ", "));
}

}  // namespace client::practice
