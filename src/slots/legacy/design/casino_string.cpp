#include "slots/legacy/design/casino_string.h"

#include "engine/ui/font.h"
#include "engine/ui/text.h"
#include "slots/legacy/design/finder_id.h"
#include "zqlibs/text/ludra_text.h"

namespace client::legacy {

FIELDS(FinderID, id)
FIELDS(CasinoString, valueType, type, numValue, textValue, optionNumSymbolCount,
       optionConvertWhenStart)
FIELDS(CasinoStringConverter, textFont, numberFont)
FIELDS(CanvasTextUpdater)
FIELDS(CasinoStringInfo, touchText, centerText)
FIELDS(CasinoStringInfoController)

// Not only at the start: a text on an inactive object is written before it has started.
void CasinoString::FindTargets() {
  if (!canvasTextTarget) canvasTextTarget = GetComponent<engine::Text>();
  if (!zqTextTarget) zqTextTarget = GetComponent<zqLudraText>();
}

void CasinoString::OnStarted() {
  FindTargets();
  if (optionConvertWhenStart) {
    if (type == TextType::Normal || type == TextType::Text_MultiLang)
      SetTextValue(textValue);
    else if (type == TextType::Num_Symbol)
      SetNumValue(numValue);
    else
      zqDebug::LogWarning("Normal type can not be converted.");
  }
  if (const SharedState& shared = Shared(); shared.textCasinoFont)
    SetFontType(valueType == ValueType::Number ? shared.numberCasinoFont : shared.textCasinoFont);
  if (canvasTextTarget) canvasTextTarget->object->AddComponent<CanvasTextUpdater>();
}

std::string CasinoString::Text() const {
  return canvasTextTarget ? canvasTextTarget->text : zqTextTarget ? zqTextTarget->Text() : "";
}

void CasinoString::SetText(std::string text) {
  FindTargets();
  if (canvasTextTarget)
    canvasTextTarget->text = std::move(text);
  else if (zqTextTarget)
    zqTextTarget->SetText(std::move(text));
  else
    zqDebug::LogError("text component is not exist.");
}

void CasinoString::SetTextValue(std::string text) {
  textValue = std::move(text);
  SetText(type == TextType::Text_MultiLang ? Shared().Translated(textValue) : textValue);
}

void CasinoString::SetNumValue(double value) {
  numValue = value;
  if (type > TextType::Num_Country) return SetText(ToText(value));
  SetText(type == TextType::Num_Country ? Shared().AsCurrency(value)
                                        : Shared().Shortened(value, optionNumSymbolCount));
}

void CasinoString::SetInitValue(bool clear) {
  if (!clear) return;
  numValue = 0;
  textValue.clear();
  SetText({});
}

void CasinoString::SetFontType(Ref<Font> font) {
  FindTargets();
  if (canvasTextTarget)
    canvasTextTarget->font = font;
  else if (zqTextTarget)
    zqTextTarget->SetFontType(font);
  else
    zqDebug::LogError("text component is not exist.");
}

void CasinoStringConverter::OnCreated() {
  CasinoString::SharedState& shared = CasinoString::Shared();
  shared.InstallStandard();
  if (shared.useFont) return;
  if (textFont) shared.textCasinoFont = textFont;
  if (numberFont) shared.numberCasinoFont = numberFont;
}

void CanvasTextUpdater::OnCreated() {
  if (!target) target = GetComponent<Text>();
  if (!target) zqDebug::LogError("can't find Canvas Text component.");
}

void CanvasTextUpdater::OnEnabled() {
  watchedFont_ = target ? target->font : nullptr;
  if (watchedFont_) watchedFont_->onTextureRebuilt.Add(this, &CanvasTextUpdater::RefreshFont);
  RefreshFont();
}

void CanvasTextUpdater::OnDisabled() {
  if (watchedFont_) watchedFont_->onTextureRebuilt.RemoveAllOf(this);
}

void CanvasTextUpdater::RefreshFont() {
  if (target && target->font) target->font->RequestCharacters(target->text, target->fontSize);
}

void CanvasTextUpdater::RefreshAll() {
  for (Ref<CanvasTextUpdater> each : World::Current().FindComponents<CanvasTextUpdater>())
    if (each->IsActive()) each->RefreshFont();
}

void CasinoStringInfoController::SetText(std::optional<int> value) {
  std::string text = !value ? "" : *value == 0 ? "Collect" : std::to_string(*value);
  for (Ref<CasinoString> each : {touchText, centerText})
    if (each) each->SetTextValue(text);
}

}  // namespace client::legacy
