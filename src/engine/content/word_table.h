#pragma once
// Words that stand in code and content in English alone, and which a Korean reader sees in Korean.
//
//   out.Label(button, Say("Profile of {0}", nickname));
#include <map>
#include <string>
#include <string_view>

#include "engine/core/asset.h"
#include "engine/text/format.h"

namespace engine {

// The English words are the key to the Korean ones: {"Respins left: {0}": "남은 리스핀: {0}"}.
class WordTable : public Asset {
  ASSET(WordTable, Asset)
 public:
  std::map<std::string, std::string, std::less<>> words;

  // Whether the tables built into the application are asked; at first they aren't.
  static void Use(bool use);
  static bool IsUsed();
};

// The words in the reader's language, or as they are where no table has them. What isn't found is
// looked up with its numbers as places, and then part by part: "Kim: 5억", "folded", "leaving".
std::string Say(std::string words);

// What a player has typed, within words that are looked up: a table may have "Lucky", too.
std::string Typed(std::string words);

template <class... Args>
  requires(sizeof...(Args) > 0)
std::string Say(std::string_view form, const Args&... args) {
  return WordTable::IsUsed() ? Format(Say(std::string(form)), args...) : Format(form, args...);
}

}  // namespace engine
