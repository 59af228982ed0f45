/*
 * Drives one reel's animator, symbol looks and effects. Init saves the slowdown distance and sets
 * the idle state, and SpinStart then adapts distance and light to the kind of spin. The light
 * shows before a stop run as routines that change colours over time and end by playing a reel
 * effect. Their handle is shared, so StopReelEffect can end a waiting show as well as the effect
 * itself. Frame and light changes pass through SetVisual and SetColor, which keep the public
 * Current fields equal to what the animator was given.
 */
#include "slots/machines/1040/vertical_reel_1040.h"

#include "slots/machines/common/common.h"

namespace slots::s1040 {

FIELDS(VerticalReel1040, reelIndex, curveType, reelAnim, shaker, reelEffectPlayer,
       bounceDurationList, bounceFreeDurationList, bounceAnimationCurveList,
       bounceFreeAnimationCurveList)

namespace {

constexpr int kStarSpinEffect = 0, kFreeLoopEffect = 3;

bool IsAnnouncedScatter(const Symbol& symbol) {
  return symbol.isScatter && symbol.GetVisual().visualType == SymbolVisualType::Etc1;
}

}  // namespace

void VerticalReel1040::Init() {
  // SpinStart overwrites slowdownRelativeY, so this must run before the first spin. Run after a
  // free spin has started, it would save 0 as the normal distance.
  originSlowdownRelativeY_ = slowdownRelativeY;
  LudraExtensions::ResetAllTriggers(*reelAnim);
  reelAnim->SetInteger(INTEGER_CURVE, curveType);
  SetVisual(ReelVisual::Idle);
  AnimIdle();
  HighlightMainSymbol(true);
}

void VerticalReel1040::SpinStart(bool isFreeSpin) {
  // With 0 the bounce in OnBounceState covers no distance. A normal spin gets the saved distance
  // back.
  slowdownRelativeY = isFreeSpin ? 0 : originSlowdownRelativeY_;
  SetColor(isFreeSpin ? ReelColor::FreeSpin : ReelColor::Spin);
  if (isFreeSpin) PlayEffect(kFreeLoopEffect);
}

Routine VerticalReel1040::OnBounceState() {
  // The isFree field picks the lists here, and SpinStart does not set it from its argument.
  // Duration and curve are drawn separately, and each falls back to the reel's single default when
  // the draw gives null.
  const float* duration = DrawOne(isFree ? bounceFreeDurationList : bounceDurationList);
  const Curve* curve = DrawOne(isFree ? bounceFreeAnimationCurveList : bounceAnimationCurveList);
  return MoveReel(slowdownRelativeY * static_cast<float>(currentSpinDirection),
                  duration ? *duration : bounceDuration, curve ? *curve : bounceAnimationCurve,
                  swapVisualOnBounce);
}

// --- frame and light

void VerticalReel1040::SetVisual(ReelVisual visual) {
  reelAnim->SetInteger(INTEGER_VISUAL, static_cast<int>(CurrentVisual = visual));
}

void VerticalReel1040::SetColor(ReelColor color) {
  reelAnim->SetInteger(INTEGER_COLOR, static_cast<int>(CurrentColor = color));
}

void VerticalReel1040::AnimHitSymbol() {
  SetVisual(ReelVisual::Hit);
  SetColor(ReelColor::HitSymbol);
}

void VerticalReel1040::ReadyToFreeSpin() {
  SetVisual(ReelVisual::ReadyToFreeSpin);
  SetColor(ReelColor::ReadyToFreeSpin);
}

// --- symbols

// What an anticipation counts keeps its look.
void VerticalReel1040::Highlight(Symbol& symbol) const {
  bool waitsForSevens = waitingScatter && waitingReelEffectPresetIndex == kSevenPreset;
  // While sevens are awaited, a seven already in its Stop look keeps its visual index. In all
  // other cases, even with no anticipation, a scatter in its Etc1 look is kept.
  bool keeps = waitsForSevens
                   ? symbol.isExtra && symbol.GetVisual().visualType == SymbolVisualType::Stop
                   : IsAnnouncedScatter(symbol);
  if (!keeps) symbol.SetVisual(SymbolVisualType::Stop, defaultVisualIndex);
}

void VerticalReel1040::HighlightMainSymbol(bool disableSubSymbol) {
  ForeachMainSymbol();
  if (disableSubSymbol) SetVisualAllSubSymbols(SymbolVisualType::Disable, defaultVisualIndex);
}

void VerticalReel1040::ForeachMainSymbol(const std::function<void(Symbol&)>& action) {
  for (int row = 0; row < mainSymbolsLength; ++row)
    action ? action(*GetMainSymbol(row)) : Highlight(*GetMainSymbol(row));
}

void VerticalReel1040::StopHighlightScatter(bool isFreeSpinStarted) {
  // Once free spins have started, scatters in their Etc1 look keep it. Otherwise each main symbol
  // goes back to Stop.
  ForeachMainSymbol([&](Symbol& symbol) {
    if (!isFreeSpinStarted || !IsAnnouncedScatter(symbol))
      symbol.SetVisual(SymbolVisualType::Stop, defaultVisualIndex);
  });
}

void VerticalReel1040::HitScatterSymbols() {
  DisableSymbolExceptScatter();
  AnimLightOff();
}

// Takes a pointer to a bool member, so one loop serves scatters and sevens. It walks the whole
// symbols list, not just the main rows, and leaves the look of matching symbols untouched.
void VerticalReel1040::DisableSymbolsWithout(bool Symbol::* flag) {
  for (const Ref<Symbol>& symbol : symbols)
    if (!((*symbol).*flag)) symbol->SetVisual(SymbolVisualType::Disable);
}
void VerticalReel1040::DisableSymbolExceptScatter() { DisableSymbolsWithout(&Symbol::isScatter); }
void VerticalReel1040::DisableSymbolExceptSeven() { DisableSymbolsWithout(&Symbol::isExtra); }
void VerticalReel1040::DisableSymbolExceptReelEffectTarget(int presetIndex) {
  // A preset other than kScatterPreset, -1 included, counts as the one for sevens.
  presetIndex == kScatterPreset ? DisableSymbolExceptScatter() : DisableSymbolExceptSeven();
}

// --- the shows before the stop

void VerticalReel1040::PreEffectA(float delay, float colorChangeDuration, int effectType) {
  preEffectCoroutine_ = StartRoutine(CycleColors(delay, colorChangeDuration, effectType));
}

Routine VerticalReel1040::CycleColors(float delay, float hold, int effectType) {
  using enum ReelColor;
  co_await Seconds(delay);
  // The effect starts after the delay and five holds: a delay of 0.5 and a hold of 0.2 make 1.5
  // seconds.
  for (ReelColor color : {Blue, Purple, Red, Orange, Green}) {
    SetColor(color);
    co_await Seconds(hold);
  }
  AnimLightOff();
  PlayEffect(effectType);
}

void VerticalReel1040::PreEffectB(int effectType, float effectStartTime) {
  preEffectCoroutine_ = StartRoutine(LightFromCenter(effectType, effectStartTime));
}

Routine VerticalReel1040::LightFromCenter(int effectType, float effectStartTime) {
  // The time is fixed before the reel's own wait, so reels started together with the same
  // effectStartTime play the effect together, although their lights come on one after another. A
  // start time shorter than the wait makes the effect follow the light at once.
  double effectAt = Clock::Game() + effectStartTime;
  // Reel 2 is the centre and lights at once, reels 1 and 3 after 0.25 seconds, reels 0 and 4 after
  // 0.5.
  if (int distance = std::abs(reelIndex - 2)) co_await Seconds(0.25 * distance);
  SetColor(ReelColor::PreB);
  co_await Until([effectAt] { return Clock::Game() >= effectAt; });
  PlayEffect(effectType);
}

void VerticalReel1040::PreEffectC(int effectType) {
  AnimAccScatter();
  PlayEffect(effectType);
}

void VerticalReel1040::PreEffectE(int effectType, int blinkCount, float interval,
                                  float blinkOnDuration, float accDuration) {
  preEffectCoroutine_ =
      StartRoutine(Blink(effectType, blinkCount, interval, blinkOnDuration, accDuration));
}

Routine VerticalReel1040::Blink(int effectType, int count, float interval, float onDuration,
                                float accDuration) {
  for (int blink = 0; blink < count; ++blink) {
    // Every fourth blink shortens the interval: from 0.2 seconds, blinks 0 to 3 last 0.2, blinks 4
    // to 7 last 0.12 and blinks 8 to 11 last 0.072.
    if (blink > 0 && blink % 4 == 0) interval *= 0.6f;
    // Adding the reel index gives neighbouring reels opposite colours on the same blink.
    SetColor((blink + reelIndex) % 2 == 0 ? ReelColor::BlinkA : ReelColor::BlinkB);
    co_await Seconds(interval);
  }
  // The reels end on the same colour here, whatever their index or the count of blinks.
  SetColor(ReelColor::BlinkA);
  co_await Seconds(onDuration);
  AnimAccScatter();
  co_await Seconds(accDuration);
  PlayEffect(effectType);
}

void VerticalReel1040::FreeGoodSpinReady() { PlayEffect(kFreeLoopEffect); }

void VerticalReel1040::StopReelEffect() {
  // The routine goes first, so that it cannot start the effect again after the player has stopped
  // it. The light keeps its last colour.
  preEffectCoroutine_.Stop();
  reelEffectPlayer->StopReelEffect(reelIndex);
}

// --- the star bonus

void VerticalReel1040::Shake(int) {
  SetVisual(ReelVisual::Shake);
  SetColor(ReelColor::ReadyStar);
  ForeachMainSymbol([](Symbol& symbol) {
    // Etc1 is the look IsAnnouncedScatter tests for, so a later Highlight leaves these scatters
    // alone unless sevens are awaited.
    symbol.SetVisual(symbol.isScatter ? SymbolVisualType::Etc1 : SymbolVisualType::Disable);
  });
  shaker->Shake();
}

void VerticalReel1040::StarEffect(int colorIndex) {
  SetColor(ReelColor::ReadyToStarSpin);
  reelEffectPlayer->PlayStarEffect(reelIndex, colorIndex);
}

void VerticalReel1040::StarBonusSpin(int starIndex) {
  // Relies on the star colours being values 1 to 5 of ReelColor: star 0 gives Red, star 4 Purple.
  SetColor(static_cast<ReelColor>(starIndex + 1));
  // Ends the displacement that Shake may have left before the spin effect plays.
  shaker->ResetPos();
  PlayEffect(kStarSpinEffect);
}

}  // namespace slots::s1040
