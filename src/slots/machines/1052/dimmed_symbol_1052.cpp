#include "slots/machines/1052/dimmed_symbol_1052.h"

#include "engine/ui/renderer.h"
#include "slots/framework/framework.h"
#include "slots/machines/1052/slot_machine_1052.h"

namespace slots::s1052 {

FIELDS(DimmedSymbolData1052, onColor, onDuration, onCurve, offColor, offDuration, offCurve, enable)
FIELDS(DimmedSymbol1052)
METHODS(DimmedSymbol1052, OnDimd, OffDimd)

namespace {

// The sprite that the symbol shows, with its tweens stopped; none if it has the colour already.
Ref<SpriteRenderer> SpriteToTint(Symbol& symbol, Color color) {
  SymbolVisualElement* element = symbol.GetVisualElement();
  Ref<SpriteRenderer> sprite = element ? element->GetSpriteRenderer() : nullptr;
  if (!sprite || sprite->color == color) return {};
  Tween::KillOf(sprite);
  return sprite;
}

void FadeSymbol(Symbol& symbol, Color color, float duration, const Curve& curve) {
  if (auto sprite = SpriteToTint(symbol, color))
    Tween::Color(sprite, color, duration).SetEase(curve);
}

}  // namespace

DimmedSymbolData1052& DimmedSymbol1052::Data() const { return slotMachine->dimmedSymbolData; }

void DimmedSymbol1052::OnStarted() {
  slotMachine = object->GetComponentInParent<SlotMachine1052>(true);
  if (!slotMachine) return;
  Data().onActive.Add(this, &DimmedSymbol1052::OnActiveDimdImmediatly);
  symbol = GetComponent<Symbol>();
  symbol->onVisualActivationChange.Add(this, &DimmedSymbol1052::KeepDimmed);
  prevSymbolVisualType = symbol->GetVisual().visualType;
  if (!Data().Enable()) OnActiveDimdImmediatly(false);
}

void DimmedSymbol1052::OnEnabled() {
  if (slotMachine) OnActiveDimdImmediatly(Data().Enable());
}

// Each look may have a sprite of its own, which would appear in full colour.
void DimmedSymbol1052::KeepDimmed(Ref<Symbol>, SymbolVisualType, bool) {
  if (!Data().Enable()) OnActiveDimdImmediatly(false);
}

void DimmedSymbol1052::OnActiveDimdImmediatly(bool enable) {
  if (!symbol) return;
  Color color = enable ? Data().offColor : Data().onColor;
  if (Ref<SpriteRenderer> sprite = SpriteToTint(*symbol, color)) sprite->color = color;
}

void DimmedSymbol1052::OnDimd(Ref<Symbol> target) {
  FadeSymbol(*target, Data().onColor, Data().onDuration, Data().onCurve);
}

void DimmedSymbol1052::OffDimd(Ref<Symbol> target) {
  FadeSymbol(*target, Data().offColor, Data().offDuration, Data().offCurve);
}

}  // namespace slots::s1052
