#include "engine/content/word_table.h"

#include <fmt/format.h>

#include "engine/content/assets.h"
#include "engine/text/text.h"

namespace engine {

FIELDS(WordTable, words)

namespace {

constexpr std::string_view kTyped = "\x02";  // stands before it until the words are looked up

struct UsedTables {
  std::vector<Ref<WordTable>> tables;

  const std::string* Find(std::string_view words) const {
    for (const Ref<WordTable>& table : tables)
      if (auto found = table->words.find(words); found != table->words.end()) return &found->second;
    return nullptr;
  }

  // With the numbers as places, if the words aren't there as they are.
  std::optional<std::string> Translate(std::string_view words) const {
    if (const std::string* found = Find(words)) return *found;
    // "1,250.5", "01:08", "3억 2,000만 칩", "2M" and "-5", but "2-6" is two numbers.
    static const text::Pattern kNumber(
        R"((?:\B[-+])?(?:\d+(?:[,.:]\d+)*[만억조경] ?)*\d+(?:[,.:]\d+)*(?:[만억조경]|[KMB]\b)?(?: ?칩)?)");
    std::string form;
    std::vector<std::string> numbers;
    size_t end = 0;
    for (const text::Pattern::Match& number : kNumber.FindAll(words)) {
      form.append(words, end, number.position - end).append(fmt::format("{{{}}}", numbers.size()));
      numbers.emplace_back(number.text);
      end = number.position + number.text.size();
    }
    if (numbers.empty()) return std::nullopt;
    const std::string* found = Find(form.append(words, end));
    return found ? std::optional(FormatList(*found, numbers)) : std::nullopt;
  }

  // What isn't found whole is a list, as "Kim: 5억, folded (leaving)", and each part stands for
  // itself. A stop or colon stays with the words before it: "Big:" is a player, "Big" a bet.
  std::string TranslateParts(std::string_view words, size_t step = 0) const {
    if (auto translation = Translate(words)) return *translation;
    constexpr std::string_view kBetween[] = {". ", ", ", " (", ": "};
    while (step < std::size(kBetween) && words.find(kBetween[step]) == words.npos) ++step;
    if (step == std::size(kBetween)) {
      // Without its brackets and marks: "leaving)", "*Grand*".
      const size_t begin = std::min(words.find_first_not_of("(*<>"), words.size());
      const size_t end = std::max(words.find_last_not_of(")*<>") + 1, begin);
      auto inner = Translate(words.substr(begin, end - begin));
      return fmt::format("{}{}{}", words.substr(0, begin),
                         inner ? *inner : words.substr(begin, end - begin), words.substr(end));
    }
    const std::string_view between = kBetween[step];
    std::string all;
    size_t begin = 0;
    for (size_t at; (at = words.find(between, begin)) != words.npos; begin = at + between.size()) {
      const size_t end = between == ". " || between == ": " ? at + 1 : at;
      all += TranslateParts(words.substr(begin, end - begin), step + 1);
      all += words.substr(end, at + between.size() - end);
    }
    return all + TranslateParts(words.substr(begin), step + 1);
  }
};

}  // namespace

void WordTable::Use(bool use) {
  if (use || IsUsed())
    RunState<UsedTables>().tables =
        use ? Resources::LoadAll<WordTable>() : std::vector<Ref<WordTable>>();
}

bool WordTable::IsUsed() {
  auto* used = App::Current().FindState<UsedTables>();
  return used && !used->tables.empty();
}

std::string Say(std::string words) {
  if (!WordTable::IsUsed()) return words;
  return text::Replace(RunState<UsedTables>().TranslateParts(words), kTyped, "");
}

std::string Typed(std::string words) {
  return WordTable::IsUsed() ? std::string(kTyped) + words : words;
}

}  // namespace engine
