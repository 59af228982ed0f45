/*
 * Turns object names into words for a player. SplitName cuts a name at its capitals, digits and
 * underscores, the Drop functions take off words that only tell the kind of object, and AsPhrase
 * joins what is left. ControlName prefers a text from the tables, which KnownWords remembers until
 * the language is loaded anew.
 */
#include "terminal/object_names.h"

#include "engine/content/localization.h"
#include "engine/content/word_table.h"
#include "engine/text/text.h"

namespace client {

namespace {

using NameWords = std::vector<std::string>;
using WordList = std::initializer_list<std::string_view>;

bool IsCapital(char c) { return c >= 'A' && c <= 'Z'; }
bool IsSmallLetter(char c) { return c >= 'a' && c <= 'z'; }
bool IsDigit(char c) { return c >= '0' && c <= '9'; }

// "btn_connectWithIPPort(Clone)" is "btn", "connect", "with", "IP", "port"; "Box3" is "box", "3".
NameWords SplitName(std::string_view name) {
  name = name.substr(0, name.find("(Clone)"));
  NameWords words;
  // Counts as a gap, so the first letter always opens a word and words.back() is valid.
  char before = ' ';
  for (size_t i = 0; i < name.size(); before = name[i++]) {
    char c = name[i];
    if (c == '_' || c == ' ') continue;
    bool smallFollows = i + 1 < name.size() && IsSmallLetter(name[i + 1]);
    // The last case splits "IPPort" before its second P, because a small letter follows there.
    if (before == '_' || before == ' ' || (IsDigit(c) && IsSmallLetter(before)) ||
        (IsCapital(c) && (!IsCapital(before) || smallFollows)))
      words.emplace_back();
    words.back() += c;
  }
  for (std::string& word : words)  // abbreviations keep their capitals
    if (word.size() > 1 && IsCapital(word[0]) && !IsCapital(word[1])) word[0] += 'a' - 'A';
  return words;
}

bool IsOneOf(const std::string& word, WordList list) {
  return std::ranges::any_of(
      list, [&](std::string_view each) { return engine::text::EqualsIgnoreCase(word, each); });
}

// Both leave at least one word.
void DropLeading(NameWords& words, WordList list) {
  while (words.size() > 1 && IsOneOf(words.front(), list)) words.erase(words.begin());
}
void DropTrailing(NameWords& words, WordList list) {
  while (words.size() > 1 && IsOneOf(words.back(), list)) words.pop_back();
}

std::string AsPhrase(const NameWords& words) {
  std::string phrase = engine::text::Join(words, " ");
  if (!phrase.empty() && IsSmallLetter(phrase[0])) phrase[0] -= 'a' - 'A';
  return phrase;
}

NameWords WithoutKind(std::string_view name) {
  NameWords words = SplitName(name);
  // Needs a third word, so a plain "OnClick" isn't left empty.
  if (words.size() > 2 && words[0] == "on" && words[1] == "click")
    words.erase(words.begin(), words.begin() + 2);
  DropLeading(words, {"btn", "button", "txt", "text"});
  DropTrailing(words, {"btn", "button", "text", "toggle", "label"});
  if (words.size() > 2 && words.front() == words.back()) words.pop_back();  // "autoBettingAuto"
  return words;
}

// What the texts say, so that reading the screen in every frame doesn't search all their tables.
class KnownWords : public Object {
 public:
  KnownWords() { Localization::Current().OnLocalize.Add(this, &KnownWords::Forget); }

  // An empty result is remembered too. The reference stays valid as other names are added, but
  // only until Forget.
  const std::string& Of(std::string_view name) {
    auto known = byName_.find(name);
    if (known == byName_.end())
      known = byName_.emplace(name, Localization::Current().Translate(name)).first;
    return known->second;
  }

 private:
  void Forget() { byName_.clear(); }

  // std::less<> lets find take a string_view without building a string.
  std::map<std::string, std::string, std::less<>> byName_;
};

}  // namespace

const std::string& GivenWords(std::string_view name) {
  return RunState<KnownWords>().Of(name.substr(0, name.find("(Clone)")));
}

std::string ControlName(std::string_view name) {
  const std::string& given = GivenWords(name);
  return given.empty() || given == "-" ? Say(NameInWords(name)) : given;
}

std::string NameInWords(std::string_view name) { return AsPhrase(WithoutKind(name)); }

std::string AmountInWords(std::string_view name) {
  NameWords words = WithoutKind(name);
  // "totalWinCoinsText" arrives as total, win, coins; "win" stands before the last word, so
  // "coins" goes. In other names the unit stays.
  if (words.size() > 1 && IsOneOf(words[words.size() - 2], {"win", "bet", "jackpot"}))
    DropTrailing(words, {"coin", "coins", "point", "value"});
  return AsPhrase(words);
}

std::string TitleInWords(std::string_view name) {
  // "CommonBigWinPopup(Clone)" is cut to "CommonBigWin". At position 0, as in "PopupShop", the cut
  // would leave nothing, so DropLeading removes that word instead.
  if (size_t kind = name.find("Popup"); kind != name.npos && kind > 0) name = name.substr(0, kind);
  NameWords words = SplitName(name);
  // These say where an object lies or how it is built, not what it shows.
  std::erase(words, "UI");
  DropLeading(words, {"popup", "common", "main", "bottom"});
  // Noted before "root" is dropped, since "game" goes only from the names of scenes.
  bool isScene = !words.empty() && words.back() == "root";
  DropTrailing(words, {"root", "scene", "canvas", "mng", "manager", "view", "side"});
  if (isScene) DropTrailing(words, {"game"});
  if (words.size() > 1 && words.back() == "msg") words.back() = "messages";
  // A name with no more to say than "canvas" is the game's own screen.
  return words == NameWords{"canvas"} ? "Game" : AsPhrase(words);
}

}  // namespace client
