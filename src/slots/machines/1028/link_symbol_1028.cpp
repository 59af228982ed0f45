/*
 * Gives link symbols their looks and amounts. LinkSymbol1028 turns the steps of the feature into
 * visuals of its Symbol, and Receive also sets the symbol's value. CoinVisual1028 listens to that
 * symbol, so a new value reaches the text by itself, and a raised visual lifts its sorting order.
 */
#include "slots/machines/1028/link_symbol_1028.h"

#include "engine/text/text.h"
#include "engine/ui/particle_system.h"
#include "engine/ui/text_mesh.h"
#include "slots/machines/common/common.h"

namespace slots::s1028 {

using Visual = SymbolVisualType;

FIELDS(CoinVisual1028, coinText1, coinText2, sortingGroup, idleOrder, hitOrder)
FIELDS(LinkSymbol1028, onTextColor, offTextColor, coinVisual, symbol, fontTransform, appearPtc,
       absorbPtc, fontColorDisableDelay, coinVisualStartScale, coinVisualScale,
       coinVisualScaleDuration, coinVisualScaleEase, coinVisualScaleDurationBack,
       coinVisualScaleEaseBack)

// --- the amount

Ref<SlotMachine>& CoinVisual1028::slotMachine() {
  struct Running {
    Ref<SlotMachine> machine;
  };
  return RunState<Running>().machine;
}

void CoinVisual1028::OnCreated() {
  Ref<Symbol> symbol = GetComponent<Symbol>();
  symbol->onExtraValueChange.Add(this, &CoinVisual1028::Show);
  symbol->onVisualActivationChange.Add(this, &CoinVisual1028::onVisualActivationChangeHandler);
  // The listener hears later changes alone, so a value the symbol already has is shown here.
  Show(symbol->Value());
}

void CoinVisual1028::Show(const std::string& value) {
  HideAll();
  // A value that doesn't parse as a whole number leaves both texts hidden.
  std::optional<int64_t> coins = text::Parse<int64_t>(value);
  if (!coins) return;
  // With a total bet of 200 the limit is 2000: 1999 goes to coinText1, 2000 to coinText2.
  currentText_ = *coins < 10 * slotMachine()->GetCurrentTotalBet() ? coinText1 : coinText2;
  currentText_->object->SetActive(true);
  currentText_->text = StringUtils::ToGeneralKMB(*coins);
}

void CoinVisual1028::HideAll() {
  coinText1->object->SetActive(false);
  coinText2->object->SetActive(false);
}

void CoinVisual1028::onVisualActivationChangeHandler(Ref<Symbol>, Visual type, bool active) {
  bool isRaised = type == Visual::Hit || type == Visual::Appear || type == Visual::Etc1;
  // When a raised visual ends, or another kind starts, the order falls back to idleOrder.
  SetOrder(active && isRaised ? hitOrder : idleOrder);
}

void CoinVisual1028::SetOrder(int order) { sortingGroup->sortingOrder = order; }

void CoinVisual1028::ChangeVisualColor(Color color) {
  // There is no current text until a first amount has been shown.
  if (currentText_) currentText_->color = color;
}

// --- the symbol

void LinkSymbol1028::Appear() {
  symbol->SetVisual(Visual::Etc1);
  if (appearPtc) appearPtc->Play();
}
void LinkSymbol1028::Loop() { symbol->SetVisual(Visual::Etc7); }
void LinkSymbol1028::Give() { symbol->SetVisual(Visual::Etc2); }

void LinkSymbol1028::Receive(std::string_view value) {
  symbol->SetValue(value);
  symbol->SetVisual(Visual::Etc4);
  if (absorbPtc) absorbPtc->Play();
  // Flights can arrive faster than the bounce ends: by the defaults it takes 0.3 + 0.2 seconds,
  // while red coins start 0.3 apart. The old tween is stopped so that two don't fight over the
  // scale, which jumps to 0.7, grows to 1.3 and settles at 1.
  Tween::KillOf(fontTransform);
  fontTransform->SetLocalScale(Vec3(1, 1, 1) * coinVisualStartScale);
  Sequence::Create(fontTransform)
      .Append(Tween::Scale(fontTransform, coinVisualScale, coinVisualScaleDuration)
                  .SetEase(coinVisualScaleEase))
      .Append(Tween::Scale(fontTransform, 1.f, coinVisualScaleDurationBack)
                  .SetEase(coinVisualScaleEaseBack));
}

Routine LinkSymbol1028::TurnOff() {
  symbol->SetVisual(Visual::Etc5);
  co_await Seconds(fontColorDisableDelay);
  coinVisual->ChangeVisualColor(offTextColor);
}

void LinkSymbol1028::TurnOn() {
  symbol->SetVisual(Visual::Hit);
  coinVisual->ChangeVisualColor(onTextColor);
}

void LinkSymbol1028::OnDisabled() {
  // A symbol disabled in mid-bounce would otherwise come back with its amount at the wrong size.
  if (fontTransform) fontTransform->SetLocalScale({1, 1, 1});
}

}  // namespace slots::s1028
