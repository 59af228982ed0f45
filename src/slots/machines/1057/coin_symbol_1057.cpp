/*
 * Switches the visuals of a coin through the link steps, tints its value while it is collected,
 * and lets it follow another object. A tint writes through the reference that LockOut picks, so
 * the reference is set before the tween starts and dropped only after the colour is reset. The
 * value text arrives as amount and total bets in one string and is split here, and the bolt is
 * stretched between two points.
 */
#include "slots/machines/1057/coin_symbol_1057.h"

#include "engine/text/text.h"
#include "engine/ui/text_mesh.h"
#include "slots/framework/reels/symbols/symbol.h"
#include "slots/machines/1057/coin_manager_1057.h"

namespace slots::s1057 {

using Visual = SymbolVisualType;

FIELDS(CoinSymbol1057, symbol, major, minor, mini, dpTextLow, dpTextHigh, collectValueColor,
       collectDuration, collectEase, collectEndColor, collectEndDuration, collectEndEase)
METHODS(CoinSymbol1057, Appear)
FIELDS(CoinVisual1057, coinTextHigh)
FIELDS(ThunderEffect1057, thunder, size, targetflareEffect)

// --- looks

void CoinSymbol1057::Appear() {
  symbol->SetVisual(Visual::Etc1, CoinManager1057::IsJackpotValue(symbol->Value()) ? 1 : 0);
}

void CoinSymbol1057::LockIn() {
  symbol->SetVisual(Visual::Etc2, 0);
  symbol->SetVisual(Visual::Etc2, 2);
}

void CoinSymbol1057::JackpotResult() {
  symbol->SetVisual(Visual::Etc4, 1);
  symbol->SetVisual(Visual::Etc2, 2);
}

// Picks what turns colour by the kind: a negative one tints the amount text on show, and 1 to 3
// tint major, minor or mini. Kind 2, for example, reads index 1, the minor sprite. With another
// kind nothing is tinted.
void CoinSymbol1057::LockOut(int jackpotKind) {
  symbol->SetVisual(Visual::Etc2, 3);
  if (jackpotKind < 0) {
    collectedText_ = dpTextLow->object->IsActiveSelf() ? dpTextLow : dpTextHigh;
    dpColorTween_ = Tint(&CoinSymbol1057::SetDPColor);
  } else if (jackpotKind >= 1 && jackpotKind <= 3) {
    collectedRenderer_ = std::array{major, minor, mini}[jackpotKind - 1];
    jpColorTween_ = Tint(&CoinSymbol1057::SetJPColor);
  }
}

void CoinSymbol1057::HitAfterLink() {
  symbol->SetVisual(Visual::Etc4, 0);
  symbol->SetVisual(Visual::Idle, 1);
  ResetDPColor();
  ResetJPColor();
}

// --- tints

Tween CoinSymbol1057::Tint(void (CoinSymbol1057::*set)(Color)) {
  auto apply = std::bind_front(set, this);
  apply(Color());
  return Sequence::Create(this)
      .Append(Tween::Value(this, Color(), collectValueColor, collectDuration, apply)
                  .SetEase(collectEase))
      .Append(Tween::Value(this, collectValueColor, collectEndColor, collectEndDuration, apply)
                  .SetEase(collectEndEase));
}

void CoinSymbol1057::SetDPColor(Color color) {
  if (collectedText_) collectedText_->color = color;
}
void CoinSymbol1057::SetJPColor(Color color) {
  if (collectedRenderer_) collectedRenderer_->color = color;
}

// The tween is killed first, or its next step would write over the reset colour. The reference is
// cleared last because SetDPColor still needs it.
void CoinSymbol1057::ResetDPColor() {
  dpColorTween_.Kill();
  SetDPColor({});
  collectedText_ = {};
}
void CoinSymbol1057::ResetJPColor() {
  jpColorTween_.Kill();
  SetJPColor({});
  collectedRenderer_ = {};
}

// A coin disabled in the middle of a tint would otherwise keep that colour when it is shown again.
void CoinSymbol1057::OnDisabled() {
  ResetDPColor();
  ResetJPColor();
}

// --- bouncing with the reel below

void CoinSymbol1057::SyncYpos(Ref<SceneObject> target) {
  StopSyncYpos();
  symbol->object->SetPosition(target->Position());
  sync_ = StartRoutine(Follow(target));
}

// Adds the target's movement since the last frame instead of copying its position. If its local y
// goes from 10 to 7, the coin drops by 3. The loop ends once the target is gone.
Routine CoinSymbol1057::Follow(Ref<SceneObject> target) {
  for (Vec3 last = target->LocalPosition(); target; co_await NextFrame()) {
    Vec3 now = target->LocalPosition();
    symbol->object->SetPosition(symbol->object->Position() + now - std::exchange(last, now));
  }
}

// --- the value

void CoinVisual1057::HideAll() {
  Base::HideAll();
  SetShown(coinTextHigh, false);
}

// "1.5K_3" gives 3 bets and writes "1.5K" on coinText, while "1.5K_4" goes to coinTextHigh.
// Without a separator the bets count as 0 and the whole string is shown.
void CoinVisual1057::ShowDP(const std::string& value) {
  constexpr int kHighBets = 4;
  size_t split = value.find(SPLIT);
  int bets = split == value.npos ? 0 : text::Parse<int>(value.substr(split + 1)).value_or(0);
  Ref<TextMesh> shown = bets < kHighBets ? coinText : coinTextHigh;
  shown->text = value.substr(0, split);
  shown->object->SetActive(true);
}

// --- the bolt

void ThunderEffect1057::Play(Vec3 start, Vec3 end) {
  targetflareEffect->SetPosition(end);
  // The unscaled length becomes a world length here: size 3 at a scale of 0.5 makes 1.5.
  StretchBolt(*thunder, end - start, size * object->LossyScale().x);
}

}  // namespace slots::s1057
