/*
 * Matches texts against word lists held in hash sets, to refuse nicknames and mask messages.
 * WordSet finds the longest listed word at a position by looking up ever shorter prefixes, and
 * both searching and masking rest on that. LoadData replaces the built-in lists and LoadData2 adds
 * to a separate one; until they have run, their words are simply not found. Matching works on
 * UTF-16 units, so its lengths and positions count units, not bytes.
 */
#include "features/profile/prohibited_words_manager.h"

#include "app/assets/resources.h"
#include "app/screen.h"

namespace client {

FIELDS(ProhibitedWordsManager)

void WordSet::Add(std::string_view word) {
  if (word.empty()) return;
  // The insertion yields the stored word whether it is new or a duplicate, so the maximum is right
  // in both cases.
  longest_ = std::max(longest_, words_.insert(text::ToUnits(word)).first->size());
}

size_t WordSet::LongestAtStart(std::u16string_view text) const {
  // No listed word is longer than longest_, which bounds the lookups: with a longest word of 5
  // units and 3 units of text left, lengths 3, 2 and 1 are tried. Going downwards makes the first
  // hit the longest.
  size_t length = std::min(longest_, text.size());
  while (length > 0 && !words_.contains(text.substr(0, length))) --length;
  return length;
}

bool WordSet::IsFoundIn(std::u16string_view text) const {
  for (; !text.empty(); text.remove_prefix(1))
    if (LongestAtStart(text) > 0) return true;
  return false;
}

std::u16string WordSet::Mask(std::u16string_view text, char16_t mark) const {
  std::u16string masked(text);
  // Looks in the original text while writing to the copy, so a word already masked can still start
  // or complete another: with "abc" and "cd" listed, all of "abcd" is masked.
  for (size_t at = 0; at < text.size(); ++at)
    std::fill_n(&masked[at], LongestAtStart(text.substr(at)), mark);
  return masked;
}

namespace {

bool IsAsciiDigit(char16_t c) { return c >= '0' && c <= '9'; }

bool IsNicknameCharacter(char16_t c) {
  return IsAsciiDigit(c) || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') ||
         (c >= u'가' && c <= u'힣');
}

// Groups of four digits, counted from the end of each run.
std::u16string MaskDigitRuns(std::u16string units) {
  int run = 0;
  // From the end, "12345" becomes "1****", and eight digits are masked whole as two groups. Three
  // digits stay as they are.
  for (size_t at = units.size(); at-- > 0;) {
    run = IsAsciiDigit(units[at]) ? run + 1 : 0;
    if (run < 4) continue;
    std::fill_n(&units[at], 4, u'*');
    run = 0;
  }
  return units;
}

// A comma separates cells where an even number of quotes follows it.
std::vector<std::string> SplitCells(std::string_view line) {
  std::vector<std::string> cells(1);
  // Holds the number of quotes to the right of the current character. In a,"b,c",d the first comma
  // has two ahead and separates, the second has one and stays in its cell. The quotes themselves
  // are kept, and LoadData trims them.
  auto quotesAhead = std::ranges::count(line, '"');
  for (char c : line) {
    quotesAhead -= c == '"';
    if (c == ',' && quotesAhead % 2 == 0)
      cells.emplace_back();
    else
      cells.back() += c;
  }
  return cells;
}

Task<std::string> LoadWordList(std::string name) {
  auto asset = co_await Managers::Resource().GetAssetFromResourcesAsync<TextAsset>(name);
  co_return asset ? asset->text : std::string();
}

}  // namespace

Routine ProhibitedWordsManager::LoadAsync() {
  std::string nicknames = co_await LoadWordList("ProhibitedWords");
  std::string messages = co_await LoadWordList("ProhibitedWordsForMessage");
  co_await EndOfFrame();
  LoadData(nicknames, messages);
  co_await EndOfFrame();
}

void ProhibitedWordsManager::LoadData(std::string_view _strData, std::string_view _strData2) {
  // Set before the input is looked at, so an empty list counts as loaded too.
  _bIsLoaded = true;
  if (_strData.empty()) return;
  // dataMessage2 is left alone, so words added by LoadData2 survive a later LoadData.
  data = dataMessage = {};
  numbers_.clear();
  std::vector<std::string> lines = text::SplitLines(_strData);
  if (lines.size() < 2) return;

  std::vector<std::string> columns = SplitCells(lines[0]);
  for (const std::string& line : std::span(lines).subspan(1)) {
    std::vector<std::string> cells = SplitCells(line);
    if (cells[0].empty()) continue;
    std::map<std::string_view, std::string> row;  // of two columns with one name, the later counts
    // Cells beyond the header's columns are ignored. The keys of the row are views into columns,
    // which outlives it.
    for (size_t i = 0; i < std::min(columns.size(), cells.size()); ++i)
      if (std::string word = text::Replace(text::Trim(cells[i], "\""), "\\", ""); !word.empty())
        row[columns[i]] = std::move(word);
    for (const auto& [column, word] : row) {
      // A listed "18" refuses the nickname "18" but not "a18", whereas other words are refused
      // wherever they occur in a name.
      if (std::ranges::all_of(word, IsAsciiDigit))
        numbers_.insert(word);
      else
        data.Add(word);
    }
  }
  for (const std::string& word : text::SplitLines(_strData2)) dataMessage.Add(word);
}

void ProhibitedWordsManager::LoadData2() {
  auto asset = Managers::AssetBundle().GetAssetFromBundle<TextAsset>("zuzadudorur/localdata",
                                                                     "ProhibitedWordsForMessage+");
  if (!asset) return DebugLog::KELog("LoadData2 Error Name = ProhibitedWordsForMessage");
  for (const std::string& word : text::SplitLines(asset->text)) dataMessage2.Add(word);
}

bool ProhibitedWordsManager::CheckProhibitedWords(std::string_view words,
                                                  bool _bAllowUnicode) const {
  std::u16string units = text::ToUnits(words);
  if (!_bAllowUnicode && !std::ranges::all_of(units, IsNicknameCharacter)) return true;
  // Masking changes the text exactly when it has four digits in a row, so "a1234" is refused here
  // and "a123" goes on to the lists.
  return MaskDigitRuns(units) != units || numbers_.contains(words) || data.IsFoundIn(units);
}

std::string ProhibitedWordsManager::ReplaceProhibitedWords2(std::string_view words,
                                                            char16_t _replaceStr) const {
  if (words.empty()) return {};
  // Done before the blanks are taken out, so "12 34" is not a run of four. These digits become
  // asterisks whatever _replaceStr is.
  std::u16string message = MaskDigitRuns(text::ToUnits(words));
  // Words are looked for in small letters and without the blanks, which would otherwise hide them.
  const std::u16string lower = text::ToUnits(text::ToLower(text::FromUnits(message)));
  std::u16string joined;
  std::vector<std::string> blanks;
  // Reads lower at the positions of message, which relies on lowering to keep the number of units.
  for (size_t at = 0; at < message.size(); ++at) {
    if (message[at] == ' ')
      blanks.push_back(std::to_string(at));
    else
      joined += lower[at];
  }
  DebugLog::KELog("blankPos : " + text::Join(blanks, ","));
  const std::u16string masked =
      dataMessage2.Mask(dataMessage.Mask(joined, _replaceStr), _replaceStr);
  size_t at = 0;
  // Carries the marks back past the blanks, with at advancing on the other units only. With "bad"
  // listed and the mark #, "b Ad" becomes "# ##". Units that were not masked keep their original
  // letter case.
  for (char16_t& unit : message) {
    if (unit == ' ') continue;
    if (masked[at] != joined[at]) unit = _replaceStr;
    ++at;
  }
  return text::FromUnits(message);
}

std::string ProhibitedWordsManager::ReplaceChar(const std::vector<std::string>& filterList,
                                                std::string_view word, char16_t repChar) {
  // The set is built anew for each call, and entries match exactly as written, including letter
  // case and blanks.
  WordSet filter;
  for (const std::string& entry : filterList) filter.Add(entry);
  return text::FromUnits(filter.Mask(text::ToUnits(word), repChar));
}

}  // namespace client
