/*
 * Declares a font table whose rows each hold a font type and its fonts by language. It is read in
 * both directions: from type and language to a font, and from a font's name back to its type.
 */
#pragma once

#include "app/base/singleton.h"
#include "engine/core/asset.h"

namespace client {

// Which font each language uses for a family and weight.
class FontTableData : public SingletonScriptatbleObject<FontTableData> {
  ASSET(FontTableData, SingletonScriptatbleObject<FontTableData>)
 public:
  enum class FontType : int {
    None,
    FZLanTingHeiGBK_Ra,
    FZLanTingHeiGBK_SB,
    FZLanTingHeiGBK_XB,
    BebasNeue_Regular
  };
  struct FontDataByLang {
    RECORD(FontDataByLang)
    std::string language;  // "English"
    Ref<Font> font;
  };
  struct Data {
    RECORD(Data)
    FontType fontType = FontType::None;
    std::vector<FontDataByLang> fonts;
  };
  std::vector<Data> Datas;

  Ref<Font> GetFont(FontType fontType, std::string_view language = "English") const;
  // Not const, because it fills fontTypesByFont when that is empty.
  FontType GetFontType(std::string_view fontName);

 private:
  // Once filled it is not rebuilt, so later changes to Datas do not reach it.
  std::map<std::string, FontType, std::less<>> fontTypesByFont;
};
ENUM_NAMES(FontTableData::FontType, None, FZLanTingHeiGBK_Ra, FZLanTingHeiGBK_SB,
           FZLanTingHeiGBK_XB, BebasNeue_Regular)

class FontContext : public Singleton<FontContext> {};

}  // namespace client
