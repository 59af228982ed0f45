/*
 * Runs a slot machine whose spins can end in a bonus round. Landing symbols note how far right a
 * bonus has appeared, and GetStateBeforeEnd sends a spin with bonus values to BonusState. That
 * state darkens the reels, opens the safe and collects the sorted bonuses one at a time while the
 * scene zooms and pans, then shows the win and hands over to the base class's next state.
 * SpinStartState resets the furthest reel and the safe for the next spin.
 */
#include "slots/machines/1030/slot_machine_1030.h"

#include "slots/machines/1030/bonus_hud_1030.h"
#include "slots/machines/1030/popups_1030.h"
#include "slots/machines/common/common.h"

namespace slots::s1030 {

FIELDS(FrameInfo, target, isCanvasElement)
FIELDS(SlotMachine1030, bg, freegameInterval, bonusSymbolID, bonusHUD, bonusTransformInterval,
       bonusIntroDelay, bonusHudShowDuration, bonusInterval, bonusStartDelay, bonusEndDelay,
       bonusCoinInterval, bonusCoinDuration, bonusTimes, bonusMoveRate, bonusMoveDuration,
       bonusMoveEase, bonusZoomScale, bonusZoomDuration, bonusZoomEase, bonusBigZoomScale,
       bonusBigZoomDuration, bonusBgScaleRate, bonusBgMoveRate, bonusBgDurationRate,
       bonusShakeDuration, bonusShakeStrength, bonusShakeVibrato, bonusShakeRandomness,
       bonusPopAnimationTime, bonusFrames, bonusEffect, sfxAppearBonusSymbol, sfxChangeBonusSymbols,
       sfxCollectBonus1, sfxCollectBonus2, sfxCollectBonus3, sfxBonusWin)
METHODS(SlotMachine1030, OnSymbolAppeared)

using enum SymbolVisualType;

// The order matters: a value's place here is its hit index, which also picks its entry in
// bonusTimes.
constexpr std::array<int64_t, 6> kBonusValues{10, 20, 50, 100, 200, 500};

SlotMachine1030::SlotMachine1030() { AddState(STATE_BONUS, &SlotMachine1030::BonusState); }

// 100 gives 3; a value that isn't in the table falls back to 0.
int SlotMachine1030::ConvertBonusValueToHitIndex(int64_t value) {
  return std::max(LudraExtensions::IndexOf(kBonusValues, value), 0);
}
// Win variants follow the six hit variants, so 10 gives 6 and 100 gives 9. An unknown value gives
// 0, which is a hit variant.
int SlotMachine1030::ConvertBonusValueToWinIndex(int64_t value) {
  int index = LudraExtensions::IndexOf(kBonusValues, value);
  return index < 0 ? 0 : index + static_cast<int>(kBonusValues.size());
}

// --- popups

void SlotMachine1030::OnSlotMachineAwake() {
  bonusEffect->SetActive(false);
  CacheOwnPopup<BasePopup1030>(*this, POPUP_INTRO);
  CacheOwnPopup<BasePopup1030>(*this, POPUP_BONUS);
  CacheOwnPopup<JackpotPopup1030>(*this, POPUP_JACKPOT);
}

Routine SlotMachine1030::OpenBanner(std::string_view name) {
  return OpenOwnPopup<BasePopup1030>(*this, name)
      .OnInitialize(&BasePopup1030::Open)
      .SetBackgroundAlpha(0)
      .WaitForClose();
}

// --- spins

Routine SlotMachine1030::EnterState() {
  co_await OpenBanner(POPUP_INTRO);
  co_await Base::EnterState();
}

Routine SlotMachine1030::SpinStartState() {
  AllIdle2ToIdle();
  // Must be reset before the reels land, since OnSymbolAppeared only ever raises it.
  targetBonusReelIndex_ = 0;
  bonusHUD->Hide();
  co_await Base::SpinStartState();
}

Routine SlotMachine1030::FreespinEndState() {
  co_await Base::FreespinEndState();
  for (const Ref<Symbol>& symbol : MainSymbols(*reelGroup))
    if (symbol->isScatter) symbol->SetVisual(Hit);
}

std::string SlotMachine1030::GetStateBeforeEnd(const StateBeforeEndFlags& flags) {
  // The second extra is the value of the first pair, so a value of at least 1 there means that
  // there is a bonus to collect.
  return SpinExtras(*Info).At(1) >= 1 ? std::string(STATE_BONUS) : Base::GetStateBeforeEnd(flags);
}

void SlotMachine1030::OnSymbolAppeared(const ReelEffect::TriggeredInfo& triggeredInfo) {
  const ReelEffect::SymbolInfo& symbol = triggeredInfo.symbolInfo;
  if (symbol.id != bonusSymbolID) return IdleToIdle2(symbol.column, symbol.row);
  bonusHUD->HandleAnimation();
  targetBonusReelIndex_ = std::max(targetBonusReelIndex_, symbol.column);
  Play(sfxAppearBonusSymbol);
}

void SlotMachine1030::IdleToIdle2(int column, int row) {
  reelGroup->GetReel(column)->GetMainSymbol(row)->AddSubstituteVisual(Idle, 0, Idle, 1);
}

void SlotMachine1030::AllIdle2ToIdle() {
  for (const Ref<Symbol>& symbol : MainSymbols(*reelGroup))
    if (symbol->isScatter) symbol->RemoveAllSubstituteVisuals();
}

// --- the bonus

auto SlotMachine1030::ReadBonuses() const -> std::vector<Bonus> {
  std::vector<Bonus> bonuses;
  for (auto [cell, value] : SpinExtras(*Info).Groups<2>(0)) {
    // A cell outside the grid is logged and dropped here, before SymbolOf could look it up.
    if (cell < 0 || cell >= reelGroup->Column() * reelGroup->Row()) {
      LogWarning(Format("[SlotMachine1030] no cell {0}", cell));
      continue;
    }
    bonuses.push_back({SlotMachineUtils::ConvertIndexToSymbolPosition(
                           static_cast<int>(cell), reelGroup->Column(), reelGroup->Row()),
                       value});
  }
  // Sorts by size class, then reel from left to right, then the higher mainIndex first. A 50 on
  // reel 3 comes before a 100 on reel 0, but 100 and 500 are both big, so only their positions
  // order them.
  std::ranges::sort(bonuses, {}, [](const Bonus& bonus) {
    return std::tuple(IsBigBonus(bonus.value), bonus.at.reelIndex, -bonus.at.mainIndex);
  });
  return bonuses;
}

Ref<Symbol> SlotMachine1030::SymbolOf(const Bonus& bonus) const {
  return SymbolIn(*reelGroup, bonus.at);
}

Routine SlotMachine1030::BonusState() {
  co_await Seconds(bonusStartDelay);
  StopRepeatWinningLines(true);
  paylinesHelper->Clear();
  bonusEffect->SetActive(true);
  Play(sfxChangeBonusSymbols);

  std::vector<Bonus> bonuses = ReadBonuses();
  for (int column = 0; column < reelGroup->Column(); ++column) {
    // The pigs must come before DarkenReel, which recognises them by their visual and leaves them
    // alone.
    TransformToGoldenPigs(column, bonuses);
    DarkenReel(column);
    co_await Seconds(bonusTransformInterval);
  }
  co_await Seconds(bonusIntroDelay);
  co_await OpenBanner(POPUP_BONUS);
  bonusHUD->Show();
  co_await Seconds(bonusHudShowDuration);

  int64_t total = 0;
  for (const Bonus& bonus : bonuses) {
    // The total already includes this bonus when Collect shows it, so 10, 20 and 100 count up as
    // 10, 30 and 130.
    total += bonus.value;
    co_await Collect(bonus, total);
  }
  ResetFrames();
  co_await Seconds(bonusEndDelay);
  bonusHUD->PopAnimation();
  Play(sfxBonusWin);
  co_await Seconds(bonusPopAnimationTime);
  bonusHUD->PopAnimation();
  for (const Bonus& bonus : bonuses)
    SymbolOf(bonus)->SetVisual(Hit, ConvertBonusValueToWinIndex(bonus.value));

  co_await ShowBonusWin();
  bonusEffect->SetActive(false);
  // The base version is called by name because the override would see the same extras and choose
  // the bonus state again.
  NextState(Base::GetStateBeforeEnd(GetStateFlags()));
}

void SlotMachine1030::TransformToGoldenPigs(int column, const std::vector<Bonus>& bonuses) {
  for (const Bonus& bonus : bonuses) {
    if (bonus.at.reelIndex != column || !IsBigBonus(bonus.value)) continue;
    SymbolOf(bonus)->SetVisual(Etc5);
    SymbolOf(bonus)->SetVisual(Etc4);
  }
}

void SlotMachine1030::DarkenReel(int column) {
  Ref<BaseReel> reel = reelGroup->GetReel(column);
  for (int index = 0; index < reel->AllSymbolsLength(); ++index) {
    Ref<Symbol> symbol = reel->GetSymbol(index);
    SymbolVisualType shown = symbol->GetVisual().visualType;
    // Beyond the furthest landed bonus, even bonus symbols are darkened, as are the symbols
    // outside the main rows and the ones with another id.
    if (column > targetBonusReelIndex_ || reel->IsSubIndex(index) || symbol->id != bonusSymbolID) {
      symbol->SetVisual(Etc2);
    } else if (shown != Etc4 && shown != Etc5) {
      symbol->SetVisual(Etc6);
      symbol->SetVisual(Etc3);
    }
  }
}

// Plays one bonus from focus to count. BonusState awaits it, so the symbols never overlap, though
// the safe may still be counting when the next one starts.
Routine SlotMachine1030::Collect(Bonus bonus, int64_t total) {
  co_await Seconds(bonusInterval);
  bool isBig = IsBigBonus(bonus.value);
  Ref<Symbol> symbol = SymbolOf(bonus);
  ZoomFrames(isBig ? bonusBigZoomScale : bonusZoomScale,
             isBig ? bonusBigZoomDuration : bonusZoomDuration);
  MoveFrames(symbol->object->Position());

  int hitIndex = ConvertBonusValueToHitIndex(bonus.value);
  symbol->SetVisual(Hit, hitIndex);
  symbol->SetValue(std::to_string(bonus.value));
  // Values below 100 play the first sound, 100 and 200 the second, and 500 the third.
  Play(!isBig ? sfxCollectBonus1 : bonus.value < 500 ? sfxCollectBonus2 : sfxCollectBonus3);
  // bonusTimes needs an entry for each hit index, 0 to 5; at() throws if the list is too short.
  co_await Seconds(bonusTimes.at(hitIndex));

  if (isBig)
    RestartShake(reelGroup->object, bonusShakeDuration, bonusShakeStrength, bonusShakeVibrato,
                 bonusShakeRandomness, Ease::Unset);
  // After a big bonus this eases back to the normal zoom; after a small one the target stays the
  // same.
  ZoomFrames(bonusZoomScale, bonusZoomDuration);
  co_await Seconds(bonusCoinInterval);
  bonusHUD->SetCoin(total, bonusCoinDuration);
}

// A jackpot shows its own popup and waits for it to close before the win is counted; other wins go
// straight to HitFeatureWin.
Routine SlotMachine1030::ShowBonusWin() {
  const SpinResult& result = Info->SpinResult;
  if (!result.IsJackpot()) {
    co_await HitFeatureWin(*this);
    co_return;
  }
  int64_t win = result.WinCoinsFeature;
  co_await OpenOwnPopup<JackpotPopup1030>(*this, POPUP_JACKPOT)
      .OnInitialize(&JackpotPopup1030::Open, win)
      .SetBackgroundAlpha(0)
      .WaitForClose();
  co_await HitJackpot(0, win, Info->TotalWinCoins, true, false);
}

// --- the frames

void SlotMachine1030::ZoomFrames(float scale, float duration) {
  for (const FrameInfo& frame : bonusFrames)
    Tween::Scale(frame.target, {scale, scale, 1}, duration).SetEase(bonusZoomEase);
  // Only the part of the scale above 1 is reduced, so the background moves less than the frames:
  // at a rate of 0.1, 1.15 becomes 1.015, and 1 stays 1.
  float bgScale = (scale - 1) * bonusBgScaleRate + 1;
  Tween::Scale(bg, {bgScale, bgScale, 1}, duration * bonusBgDurationRate).SetEase(bonusZoomEase);
}

void SlotMachine1030::MoveFrames(Vec3 focus) {
  // A negative rate shifts the scene against the focus, bringing the symbol towards the middle. At
  // -0.1 a focus of (2, 1) gives (-0.2, -0.1), or (-20, -10) for a canvas element.
  Vec3 offset(focus.x * bonusMoveRate, focus.y * bonusMoveRate, 0);
  for (const FrameInfo& frame : bonusFrames)
    Tween::LocalMove(frame.target, offset * (frame.isCanvasElement ? 100.f : 1.f),
                     bonusMoveDuration)
        .SetEase(bonusMoveEase);
  Tween::LocalMove(bg, offset * bonusBgMoveRate, bonusMoveDuration * bonusBgDurationRate)
      .SetEase(bonusMoveEase);
}

void SlotMachine1030::ResetFrames() {
  // Running tweens are ended first, because a background zoom can outlast a symbol's collection
  // and would compete with the return to rest.
  for (const FrameInfo& frame : bonusFrames) Tween::KillOf(frame.target);
  Tween::KillOf(bg);
  MoveFrames({});
  ZoomFrames(1, bonusZoomDuration);
}

}  // namespace slots::s1030
