/*
 * Keeps the drawing order, value and tint of the piggies in step with the Symbol beside them, and
 * does the same for the order of the wilds' backgrounds. Order changes come from the symbol's
 * visual activation event, which both components subscribe to when created. Value, fade and speed
 * are set by calls from outside. Disabling a piggy clears its animation tracks, value and tint, so
 * the next use does not begin with leftovers.
 */
#include "slots/machines/1043/symbols_1043.h"

#include "engine/animation/skeleton.h"
#include "engine/ui/particle_system.h"
#include "engine/ui/text_mesh.h"
#include "slots/framework/reels/symbols/symbol.h"

namespace slots::s1043 {

FIELDS(PiggySymbolInfo, id, dp, jackpotGrade)
FIELDS(PiggySymbol1043, symbol, skeletonAnimation, bg, sortingGroup, idleOrder, hitOrder,
       bgIdleOrder, bgHitOrder, dpText, jackpotReadyPtc, jackpotPtc, longSpinAnim, appearAnim,
       appearToLongAbleTime, appearSkipableTime, collectEndSpineColor, collectEndValueColor,
       collectOutDuration, collectOutEase)
FIELDS(WildSymbol1043, symbol, bgIdleOrder, bgHitOrder, bg)
FIELDS(PiggyLinkReel1043)

namespace {

constexpr Color kUntinted{1, 1, 1, 1};

bool IsRestingLook(SymbolVisualType type) {
  return type == SymbolVisualType::Idle || type == SymbolVisualType::Disable;
}

}  // namespace

// --- piggies

Ref<PiggySymbol1043> PiggyOf(Symbol& symbol) { return symbol.GetComponent<PiggySymbol1043>(); }

void SetLookAndLoop(Symbol& piggy, SymbolVisualInfo look, int loopIndex) {
  piggy.SetVisual(look.visualType, look.index);
  piggy.SetVisual(SymbolVisualType::Etc2, loopIndex);
}

void PiggySymbol1043::OnCreated() {
  symbol->onVisualActivationChange.Add(this, &PiggySymbol1043::OnVisualActivationChange);
}

void PiggySymbol1043::OnDisabled() {
  if (skeletonAnimation) skeletonAnimation->ClearTracks();
  ClearValue();
  ResetAllColor();
}

void PiggySymbol1043::OnVisualActivationChange(Ref<Symbol>, SymbolVisualType type, bool isOn) {
  // Switching a look off changes no order; the look that is switched on decides it.
  if (!isOn) return;
  SetSortingGroupOrder(IsRestingLook(type) ? idleOrder : hitOrder);
  SetBgOrder(IsRestingLook(type) ? bgIdleOrder : bgHitOrder);
}

void PiggySymbol1043::SetSortingGroupOrder(int order) {
  if (sortingGroup) sortingGroup->sortingOrder = order;
}
void PiggySymbol1043::SetBgOrder(int order) {
  if (bg) bg->sortingOrder = order;
}

// False when nothing plays or another animation does, so only a running appear animation can hold
// a piggy back.
bool PiggySymbol1043::IsInAppearBefore(float seconds) const {
  Ref<TrackEntry> entry = skeletonAnimation->Current(0);
  return entry && entry->animation == appearAnim && entry->trackTime < seconds;
}

bool PiggySymbol1043::CanLongSpin() const {
  Ref<TrackEntry> entry = skeletonAnimation->Current(0);
  return entry && entry->animation != longSpinAnim && !IsInAppearBefore(appearToLongAbleTime);
}

void PiggySymbol1043::ClearValue() {
  // Dropping the jackpot object makes SetValueColor tint the text again.
  selectedJackpotObectk = {};
  if (symbol) symbol->SetValue({});
  if (!dpText) return;
  dpText->text.clear();
  dpText->object->SetActive(false);
}

void PiggySymbol1043::SetDP(int64_t value) {
  ClearValue();
  // Zero is not stored, so the text below shows what ClearValue left in the symbol.
  if (value != 0) symbol->SetValue(std::to_string(value));  // the reels tell it in words
  if (!dpText) return;
  dpText->object->SetActive(true);
  dpText->text = symbol->Value();
}

void PiggySymbol1043::SetValueColor(Color color) {
  if (selectedJackpotObectk)
    selectedJackpotObectk->color = color;
  else if (dpText)
    dpText->color = color;
}

// Each fade kills its predecessor and starts untinted, so a repeated call does not leave two
// tweens writing one color. What the value fade tints, jackpot object or text, is chosen anew at
// each step.
void PiggySymbol1043::ColorFadeOut(float delay) {
  auto fade = [&](Tween& tween, Color end, auto show) {
    tween.Kill();
    tween = Tween::Value(this, kUntinted, end, collectOutDuration, show);
    tween.SetEase(collectOutEase).SetDelay(delay);
  };
  fade(spineFade_, collectEndSpineColor, [this](Color color) { skeletonAnimation->color = color; });
  fade(valueFade_, collectEndValueColor, [this](Color color) { SetValueColor(color); });
}

void PiggySymbol1043::ResetAllColor() {
  // The fades have to stop before the colors are reset, or their next step would tint them again.
  spineFade_.Kill();
  valueFade_.Kill();
  if (dpText) dpText->color = kUntinted;
  if (skeletonAnimation) skeletonAnimation->color = kUntinted;
}

void PiggySymbol1043::PlayJackpotReady() {
  if (jackpotReadyPtc) jackpotReadyPtc->Play();
}
void PiggySymbol1043::PlayJackpot() {
  if (jackpotPtc) jackpotPtc->Play();
}
void PiggySymbol1043::SpeedUp(float speed) { skeletonAnimation->timeScale = speed; }

// --- wilds

void WildSymbol1043::OnCreated() {
  symbol->onVisualActivationChange.Add(this, [this](Ref<Symbol>, SymbolVisualType type, bool isOn) {
    if (isOn) SetBgOrder(IsRestingLook(type) ? bgIdleOrder : bgHitOrder);
  });
}

void WildSymbol1043::SetBgOrder(int order) { bg->sortingOrder = order; }

void PiggyLinkReel1043::SetSymbolLocalPosition(Ref<Symbol> symbol, float y) {
  // Depth follows y without the offset: at y = 2 a normal symbol lies at 0.1 and a wild at -0.1.
  symbol->object->SetLocalPosition(
      {symbolPosOffset.x, symbolPosOffset.y + y, GetLocalPositionZ(y, symbol->isWild)});
}

}  // namespace slots::s1043
