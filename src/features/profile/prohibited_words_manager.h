#pragma once

namespace client {

// Words that can be found in a text in a time that does not depend on their number.
class WordSet {
 public:
  void Add(std::string_view word);  // an empty one is left out
  bool IsFoundIn(std::u16string_view text) const;
  // Overwrites every occurrence; overlapping ones count too.
  std::u16string Mask(std::u16string_view text, char16_t mark) const;

 private:
  size_t LongestAtStart(std::u16string_view text) const;  // 0: none

  struct Hash : std::hash<std::u16string_view> {
    using is_transparent = void;
  };
  std::unordered_set<std::u16string, Hash, std::equal_to<>> words_;
  size_t longest_ = 0;
};

// Keeps forbidden words out of nicknames and messages.
class ProhibitedWordsManager : public Component {
  COMPONENT(ProhibitedWordsManager, Component)
 public:
  Routine LoadAsync();  // the lists that are built in
  // The nickname list as comma-separated rows below a header, and the chat list, a word a line.
  void LoadData(std::string_view _strData, std::string_view _strData2);
  void LoadData2();  // adds the chat list that comes with the bundles
  bool IsLoaded() const { return _bIsLoaded; }

  // Whether a nickname is prohibited.
  bool CheckProhibitedWords(std::string_view words, bool _bAllowUnicode) const;
  // A message in lower case, with listed words and runs of four digits masked.
  std::string ReplaceProhibitedWords2(std::string_view words, char16_t _replaceStr) const;
  static std::string ReplaceChar(const std::vector<std::string>& filterList, std::string_view word,
                                 char16_t repChar);

 private:
  WordSet data, dataMessage, dataMessage2;
  std::set<std::string, std::less<>> numbers_;  // these prohibit only the nickname that equals them
  bool _bIsLoaded = false;
};

}  // namespace client
