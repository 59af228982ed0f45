/*
 * Chooses between the shared fonts for each text and fills the texts of a touchable bonus item. A
 * converter writes the fonts into the state that every CasinoString reads.
 */
#include "slots/legacy/design/casino_string.h"

#include "engine/ui/font.h"
#include "slots/legacy/design/finder_id.h"

namespace client::legacy {

FIELDS(FinderID, id)
FIELDS(CasinoString, valueType)
FIELDS(CasinoStringConverter, textFont, numberFont)
FIELDS(CasinoStringInfo, touchText, centerText)
FIELDS(CasinoStringInfoController)

Ref<Font> CasinoString::SharedFont() const {
  const SharedState& shared = Shared();
  // The number font counts only once a text font is set; until then the result is null for both
  // types.
  return shared.textCasinoFont && valueType == ValueType::Number ? shared.numberCasinoFont
                                                                 : shared.textCasinoFont;
}

void CasinoStringConverter::OnCreated() {
  CasinoString::SharedState& shared = CasinoString::Shared();
  shared.InstallStandard();
  // The conversions are installed before this check, so useFont holds back the fonts alone.
  if (shared.useFont) return;
  if (textFont) shared.textCasinoFont = textFont;
  if (numberFont) shared.numberCasinoFont = numberFont;
}

void CasinoStringInfoController::SetText(std::optional<int> value) {
  std::string text = !value ? "" : *value == 0 ? "Collect" : std::to_string(*value);
  for (Ref<CasinoString> each : {touchText, centerText})
    if (each) each->SetTextValue(text);
}

}  // namespace client::legacy
