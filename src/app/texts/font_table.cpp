/*
 * Looks fonts up by type and language with linear searches, and types up by font name through a
 * map built on demand.
 */
#include "app/texts/font_table.h"

#include "engine/ui/font.h"

namespace client {

FIELDS(FontTableData::FontDataByLang, language, font)
FIELDS(FontTableData::Data, fontType, fonts)
FIELDS(FontTableData, Datas)

Ref<Font> FontTableData::GetFont(FontType fontType, std::string_view language) const {
  auto row = std::ranges::find(Datas, fontType, &Data::fontType);
  if (row == Datas.end()) return {};
  auto entry = std::ranges::find(row->fonts, language, &FontDataByLang::language);
  return entry == row->fonts.end() ? nullptr : entry->font;
}

FontTableData::FontType FontTableData::GetFontType(std::string_view fontName) {
  if (fontTypesByFont.empty()) {
    // Filled apart and moved in whole, so a failure halfway leaves no partial map behind. A font
    // listed under several types keeps the first, as emplace does not overwrite.
    decltype(fontTypesByFont) types;
    for (const Data& row : Datas)
      for (const FontDataByLang& entry : row.fonts) types.emplace(entry.font->name, row.fontType);
    fontTypesByFont = std::move(types);
  }
  auto found = fontTypesByFont.find(fontName);
  return found == fontTypesByFont.end() ? FontType::None : found->second;
}

}  // namespace client
