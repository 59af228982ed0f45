/*
 * Keeps a coin's display in step with its symbol. Changes of the symbol's value arrive by event
 * and go to SetValue, which hides everything and then shows either one badge or the text. Changes
 * of the symbol's visual arrive by a second event and move the coin between its two drawing
 * orders. OnCreated has to run first, since it chooses the text and finds the symbol that the rest
 * relies on.
 */
#include "slots/framework/reels/symbols/coin_visual.h"

#include "engine/ui/text_mesh.h"
#include "engine/ui/view_helpers.h"
#include "slots/framework/reels/symbols/symbol.h"

namespace slots {

FIELDS(CoinVisual::MultipleCoinText, items)
FIELDS(CoinVisual, resetValueOnDisable, grand, mega, major, minor, mini, coinTextType, coinText,
       multipleCoinText, sortingGroup, idleOrder, hitOrder)

void CoinVisual::OnCreated() {
  if (coinTextType == CoinTextType::Single)
    coinTextList_ = {coinText};
  else
    coinTextList_ = multipleCoinText.items;
  // Comes before SetValue, which writes to the chosen text.
  ChangeCoinText(0);
  Symbol = GetComponent<slots::Symbol>();
  Symbol->onExtraValueChange.Add(this, &CoinVisual::OnExtraValueChangeHandler);
  Symbol->onVisualActivationChange.Add(this, &CoinVisual::OnVisualActivationChangeHandler);
  // Catches up with a value that the symbol got before the handler was added.
  SetValue(Symbol->Value());
}

void CoinVisual::OnDisabled() {
  // Drops a value that was set on the coin directly and goes back to the symbol's own.
  if (resetValueOnDisable && Symbol) SetValue(Symbol->Value());
}

// --- the value

void CoinVisual::ChangeCoinText(int index) {
  // An index outside the list hides all the texts and leaves coinText pointing to the former one.
  for (size_t i = 0; i < coinTextList_.size(); ++i) {
    bool isChosen = static_cast<int>(i) == index;
    if (isChosen) coinText = coinTextList_[i];
    SetShown(coinTextList_[i], isChosen);
  }
}

void CoinVisual::HideAll() {
  for (Ref<SceneObject> badge : {grand, mega, major, minor, mini}) SetShown(badge, false);
  SetShown(coinText, false);
}

void CoinVisual::SetValue(const std::string& shown) {
  HideAll();
  value = shown;
  if (value.empty()) return;
  if (value == VALUE_GRAND) return ShowGrand();
  if (value == VALUE_MEGA) return ShowMega();
  if (value == VALUE_MAJOR) return ShowMajor();
  if (value == VALUE_MINOR) return ShowMinor();
  if (value == VALUE_MINI) return ShowMini();
  // Whatever is not exactly one of the five names is shown as it stands.
  ShowDP(value);
}

void CoinVisual::ShowGrand() { SetShown(grand, true); }
void CoinVisual::ShowMega() { SetShown(mega, true); }
void CoinVisual::ShowMajor() { SetShown(major, true); }
void CoinVisual::ShowMinor() { SetShown(minor, true); }
void CoinVisual::ShowMini() { SetShown(mini, true); }
void CoinVisual::ShowDP(const std::string& text) {
  if (!coinText) return;
  SetShown(coinText, true);
  coinText->text = text;
}

void CoinVisual::ChangeVisualColor(Color color) {
  // Goes by the symbol's value, not by the one shown here. The matching badge needs a
  // SpriteRenderer, and without a match coinText must be set.
  const std::string& current = Symbol->Value();
  for (const auto& [name, badge] :
       {std::pair(VALUE_GRAND, grand), std::pair(VALUE_MEGA, mega), std::pair(VALUE_MAJOR, major),
        std::pair(VALUE_MINOR, minor), std::pair(VALUE_MINI, mini)})
    if (current == name) {
      badge->GetComponent<SpriteRenderer>()->color = color;
      return;
    }
  coinText->color = color;
}

// --- the drawing order

void CoinVisual::SetOrder(int order) {
  if (sortingGroup) sortingGroup->sortingOrder = order;
}

void CoinVisual::OnVisualActivationChangeHandler(Ref<slots::Symbol>, SymbolVisualType visualType,
                                                 bool activation) {
  // On a change the symbol first reports the groups it switches off, then the one it shows, so the
  // last call decides: leaving Idle for Hit sets idleOrder, then hitOrder.
  bool isRaised =
      activation && (visualType == SymbolVisualType::Appear ||
                     visualType == SymbolVisualType::Hit || visualType == SymbolVisualType::Etc1);
  SetOrder(isRaised ? hitOrder : idleOrder);
}

}  // namespace slots
