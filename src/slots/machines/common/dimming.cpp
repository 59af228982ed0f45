#include "slots/machines/common/dimming.h"

#include "engine/ui/renderer.h"
#include "slots/framework/framework.h"

namespace slots {

FIELDS(DimmedSymbolData, onColor, onDuration, onCurve, offColor, offDuration, offCurve, enable)
FIELDS(DimmedSymbol)

// The sprite that the symbol shows, with its tweens stopped; none if it has the colour already.
static Ref<SpriteRenderer> SpriteToTint(Symbol& symbol, Color color) {
  SymbolVisualElement* element = symbol.GetVisualElement();
  Ref<SpriteRenderer> sprite = element ? element->GetSpriteRenderer() : nullptr;
  if (!sprite || sprite->color == color) return {};
  Tween::KillOf(sprite);
  return sprite;
}

void DimmedSymbolData::Tint(Symbol& symbol, bool isDimmed) const {
  Color color = isDimmed ? onColor : offColor;
  if (Ref<SpriteRenderer> sprite = SpriteToTint(symbol, color)) sprite->color = color;
}

void DimmedSymbolData::Fade(Symbol& symbol, bool isDimmed) const {
  Color color = isDimmed ? onColor : offColor;
  if (Ref<SpriteRenderer> sprite = SpriteToTint(symbol, color))
    Tween::Color(sprite, color, isDimmed ? onDuration : offDuration)
        .SetEase(isDimmed ? onCurve : offCurve);
}

void DimmedSymbol::Follow(DimmedSymbolData& machineData) {
  data = &machineData;
  symbol = GetComponent<Symbol>();
  data->onActive.Add(this, &DimmedSymbol::OnActiveDimdImmediatly);
  // Each look may have a sprite of its own, which would appear in full colour.
  symbol->onVisualActivationChange.Add(this, [this](Ref<Symbol>, SymbolVisualType, bool isOn) {
    if (isOn && !data->Enable()) OnActiveDimdImmediatly(false);
  });
  if (!data->Enable()) OnActiveDimdImmediatly(false);
}

void DimmedSymbol::OnEnabled() {
  if (data) OnActiveDimdImmediatly(data->Enable());
}

void DimmedSymbol::OnActiveDimdImmediatly(bool enable) {
  if (data) data->Tint(*symbol, !enable);
}

}  // namespace slots
