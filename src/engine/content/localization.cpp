/*
 * Reads translation tables into language sources and answers every lookup from the sources held by
 * the run's state. ImportCsv fills a source from separated text; Localization joins the languages
 * of its sources and searches them in order, so their order decides which translation wins. A
 * change of language or wording raises OnLocalize, on which each enabled Localizer translates its
 * term anew and writes the result to its object. Importing a table or adding or removing a source
 * raises nothing, so Localization::Apply has to follow before shown objects take it up.
 */
#include "engine/content/localization.h"

#include <fmt/format.h>

#include "engine/content/word_table.h"
#include "engine/platform/device.h"
#include "engine/text/format.h"
#include "engine/text/text.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"

namespace engine {

FIELDS(Language, name, code)
FIELDS(LanguageSource, languages, terms, assets)
FIELDS(LanguageSourceObject, source)
FIELDS(Localizer, term, onLocalize)

// --- tables -------------------------------------------------------------------------------------

namespace {

// Cells may stand in quotes, and then hold separators, line ends and doubled quotes.
class TableReader {
 public:
  TableReader(std::string_view text, char separator) : text_(text), separator_(separator) {
    // Skips a UTF-8 byte order mark; left in, it would become part of the first cell, which then
    // wouldn't equal "Key".
    if (text_.starts_with("\xEF\xBB\xBF")) at_ = 3;
  }

  // False at the end. Throws std::runtime_error for a quote without its end.
  bool Row(std::vector<std::string>& cells) {
    cells.clear();
    // A line end after the last row leaves nothing to read, so it makes no extra empty row.
    if (at_ >= text_.size()) return false;
    // Counts rows, not lines: a quoted cell may span several lines. The row of languages is 1.
    row_ += 1;
    do cells.push_back(Cell());
    while (Take(separator_));
    // Takes "\r\n", "\r" or "\n" as one line end. An unquoted cell stops only at a separator, a
    // line end or the end of the text, so anything else here stands behind a closing quote.
    if (Take('\r'))
      Take('\n');
    else if (!Take('\n') && at_ < text_.size())
      throw std::runtime_error(fmt::format("row {}: something follows a quoted text", row_));
    return true;
  }

 private:
  bool Take(char c) {
    if (at_ >= text_.size() || text_[at_] != c) return false;
    ++at_;
    return true;
  }
  std::string Cell() {
    if (!Take('"')) {
      // The '\0' ends the set for find_first_of and isn't searched for itself.
      const char ends[] = {separator_, '\r', '\n', '\0'};
      size_t end = std::min(text_.find_first_of(ends, at_), text_.size());
      size_t begin = std::exchange(at_, end);
      return std::string(text_.substr(begin, end - begin));
    }
    std::string cell;
    // Each round copies up to the next quote. If another quote follows directly, the pair stands
    // for one and the cell goes on: "5"" wide" in the table gives 5" wide.
    do {
      size_t end = text_.find('"', at_);
      if (end == text_.npos)
        throw std::runtime_error(fmt::format("row {}: a quote has no end", row_));
      cell.append(text_.substr(at_, end - at_));
      at_ = end + 1;
    } while (Take('"') && (cell += '"', true));
    return cell;
  }

  std::string_view text_;
  char separator_;
  size_t at_ = 0;
  int row_ = 0;
};

// "English [en]", or the name alone.
Language ReadLanguage(std::string_view heading) {
  size_t open = heading.find('[');
  // Without a bracket, open is npos and open + 1 wraps to 0, which keeps substr in range; the code
  // is then left empty below. "English [en]" gives "English" and "en".
  std::string_view code = heading.substr(std::min(open + 1, heading.size()));
  return {std::string(text::Trim(heading.substr(0, open))),
          open == heading.npos ? "" : std::string(text::Trim(code.substr(0, code.find(']'))))};
}

// The pointer leads into the vector and holds only until that changes.
const Language* Find(const std::vector<Language>& in, std::string_view name) {
  auto found = std::ranges::find(in, name, &Language::name);
  return found == in.end() ? nullptr : &*found;
}

}  // namespace

// The whole table is read into a map of its own before the source is touched, so an error in a
// late row leaves the old texts in place.
std::string LanguageSource::ImportCsv(std::string_view table, Update update, char separator) try {
  TableReader reader(table, separator);
  std::vector<std::string> cells;
  if (!reader.Row(cells) || !text::EqualsIgnoreCase(cells[0], "Key")) return "no row of languages";
  std::vector<Language> columns;  // without a name: no language
  for (const std::string& heading : cells) {
    // The first column is the key. "Key,Type,English [en]" gives two nameless columns, which are
    // passed over below, and then English.
    bool other = columns.empty() || heading == "Type" || heading == "Desc";
    columns.push_back(other ? Language() : ReadLanguage(heading));
  }

  ByText<ByText<std::string>> read;
  while (reader.Row(cells)) {
    if (cells[0].empty()) continue;
    // A key that occurs twice shares one entry: later texts replace earlier ones, and empty cells
    // leave them.
    ByText<std::string>& translations = read[cells[0]];
    // Rows may be shorter or longer than the first one; missing cells count as empty and surplus
    // ones are ignored.
    for (size_t i = 1; i < std::min(cells.size(), columns.size()); ++i)
      if (!columns[i].name.empty() && !cells[i].empty())
        translations[columns[i].name] = std::move(cells[i]);
  }

  if (update == Update::Replace) {
    terms.clear();
    languages.clear();
  }
  // A language already known by name keeps its old code.
  for (Language& column : columns)
    if (!column.name.empty() && !Find(languages, column.name))
      languages.push_back(std::move(column));
  for (auto& [key, translations] : read)
    for (auto& [language, text] : translations) terms[key][language] = std::move(text);
  return {};
} catch (const std::runtime_error& error) {
  return error.what();
}

// --- the language -------------------------------------------------------------------------------

Localization::Localization() : sources_(Resources::LoadAll<LanguageSource>()) {
  const Device& device = Device::Current();
  std::vector<Language> languages = Languages();
  // Tries the exact variant first, such as "zh-TW", then "zh" alone, and at last the first
  // language of the sources.
  if (!SetLanguage(device.language + "-" + device.country) && !SetLanguage(device.language) &&
      !languages.empty())
    language_ = languages.front();
}

std::string Localization::CultureName() const {
  const std::string& code = wording_.name.empty() ? language_.code : wording_.code;
  const Culture* culture = Culture::Find(code);
  return culture ? std::string(culture->name) : code;
}

void Localization::ShowWordingOf(std::string_view code) {
  // An unknown or empty code leaves the name empty, and Translate then goes by the chosen
  // language, which isn't touched here.
  wording_ = {FindLanguage(code), std::string(code)};
  WordTable::Use(code == "ko");
  Apply();
}

bool Localization::SetLanguage(std::string_view nameOrCode) {
  for (const Language& language : Languages()) {
    if (language.name != nameOrCode && language.code != nameOrCode) continue;
    // Choosing the present language again succeeds without raising OnLocalize.
    if (language.name != language_.name) {
      language_ = language;
      Apply();
    }
    return true;
  }
  return false;
}

std::vector<Language> Localization::Languages() const {
  std::vector<Language> all;
  // Languages are the same if their names are; the code comes from the first source that has the
  // name.
  for (const Ref<LanguageSource>& source : sources_)
    if (source)
      for (const Language& language : source->languages)
        if (!Find(all, language.name)) all.push_back(language);
  return all;
}

std::string Localization::FindLanguage(std::string_view code) const {
  // Languages whose heading had no brackets have an empty code, and an empty request must not
  // match them.
  if (!code.empty())
    for (const Language& language : Languages())
      if (language.code == code) return language.name;
  return {};
}

// --- translations -------------------------------------------------------------------------------

std::string Localization::Translate(std::string_view key) const {
  std::string text = wording_.name.empty() ? "" : Translate(key, wording_.name);
  // A text missing in the wording falls back to the chosen language.
  return text.empty() ? Translate(key, LanguageName()) : text;
}

std::string Localization::Translate(std::string_view key, std::string_view language) const {
  for (const Ref<LanguageSource>& source : sources_) {
    if (!source) continue;
    auto term = source->terms.find(key);
    if (term == source->terms.end()) continue;
    auto text = term->second.find(language);
    // An empty text doesn't count, so a later source can still supply it.
    if (text != term->second.end() && !text->second.empty()) return text->second;
  }
  return {};
}

Ref<Asset> Localization::FindAsset(std::string_view name, const Class& type) const {
  // A key without translation arrives here as an empty name. The class is checked as well, since
  // the template casts the result to it.
  if (!name.empty())
    for (const Ref<LanguageSource>& source : sources_)
      if (source)
        for (const Ref<Asset>& asset : source->assets)
          if (asset && asset->name == name && asset->GetClass().Is(type)) return asset;
  return {};
}

std::string Localization::AppName() const {
  std::string name = Translate("APP_NAME");
  return name.empty() ? Device::Current().productName : name;
}

// --- sources ------------------------------------------------------------------------------------

Ref<LanguageSource> Localization::FindSource(std::string_view name) const {
  for (const Ref<LanguageSource>& source : sources_)
    if (source && source->name == name) return source;
  return {};
}
void Localization::AddSource(Ref<LanguageSource> source) {
  // Keeps each source in the list once. Adding one again moves it to the end, behind the others in
  // every search.
  RemoveSource(source);
  sources_.push_back(source);
}
void Localization::RemoveSource(Ref<LanguageSource> source) { std::erase(sources_, source); }

void LanguageSourceObject::OnCreated() {
  if (source) Localization::Current().AddSource(source);
}
void LanguageSourceObject::OnDestroyed() {
  // Looks up the state by pointer, so nothing happens if the run has none. It removes what the
  // field holds now, so the field must not change after OnCreated.
  if (Localization* all = App::Current().FindState<Localization>()) all->RemoveSource(source);
}

// --- on objects ---------------------------------------------------------------------------------

void Localizer::Apply() {
  translation = Localization::Current().Translate(term);
  onLocalize.Raise();
  Show();
}
void Localizer::ShowTerm() {
  translation = term;
  Show();
}

void Localizer::Show() {
  // Without a translation the object keeps what it shows. For an image the translation is the name
  // of a sprite, and an unknown name also leaves the old one.
  if (translation.empty()) return;
  if (Ref<Text> text = object->GetComponent<Text>()) text->text = translation;
  if (Ref<Image> image = object->GetComponent<Image>())
    if (auto sprite = Localization::Current().FindAsset<Sprite>(translation))
      image->sprite = sprite;
}

std::string Localizer::ShownText() const {
  Ref<Text> text = object->GetComponent<Text>();
  return text ? text->text : std::string();
}

void Localizer::OnEnabled() {
  Localization::Current().OnLocalize.Add(this, &Localizer::Apply);
  // Changes of language pass a disabled object by, so it catches up here.
  Apply();
}
void Localizer::OnDisabled() { Localization::Current().OnLocalize.Remove(this, &Localizer::Apply); }

}  // namespace engine
