/*
 * Sets the machine up on entry, starts and stops spins, watches the main reels land, and keeps the
 * super bonus and the diamond jackpots in step with the answer and the bet. OnSlotMachineAwake
 * picks the slot type and picks up a mini slot feature that is still running; OnSlotMachineStart
 * then attaches the listeners. StopSpin takes an answer into Info, works out the jackpot amounts
 * and moves to the next state. Much of the rest reads its values from Info's extras, so what it
 * shows depends on the last answer taken.
 */
#include "slots/machines/1051/slot_machine_1051.h"

#include "engine/ui/description.h"
#include "engine/ui/text.h"
#include "slots/framework/reels/effects/reel_effect.h"
#include "slots/framework/reels/strips/reel_strip_feed.h"
#include "slots/machines/1051/diamond_symbol_1051.h"
#include "slots/machines/1051/mini_slot_record_1051.h"
#include "slots/machines/common/common.h"

namespace slots::s1051 {

FIELDS(DiamondSymbol1051, trailVisual)
FIELDS(SlotMachine1051::TopDiamond, count, totalCount, pluralExpression, animator, dim)
FIELDS(SlotMachine1051, miniSlotFeature, reelEffect, backgroundAnimator, reelGroupAnimator,
       uiAnimator, superBonusAnimator, rapidJackpotAnimator, superBonusUnlockEffect,
       freeGameReelBackground, superBonusLockView, superBonusCoinIntro, superBonusGage,
       topDiaJackpotHUD, countValue, countTotalValue, topDiamondList, diamondsTrailTransformList,
       unlockValueList, topDiamondDelay, diamondTrailTermDelay, topDiamondCountDelay,
       miniSlotStartEffectDelay, miniSlotEndEffectDelay, freeSpinEnterDelay,
       freeSpinStartVoiceDelay, freeSpinEndDelay, bgmNormal, bgmFreeGame, bgmMiniSlot, sfxIntro,
       sfxScatterBell, sfxBucksAppear, sfxBucksWin, sfxDiamondAppear, sfxDiamondWin,
       sfxDiamondTrailStart, sfxDiamondTrailEnd, sfxLongSpin, sfxReelStop, sfxRapidJackpotBell,
       sfxMiniSlotJackpotBell, sfxLockSound, sfxUnlockSound, sfxMiniSlotLeverPull,
       sfxSuperBonusCoinIntro, sfxFreeSpinStartVoice, sfxMiniSlotSpinList)
METHODS(SlotMachine1051, OnStateChangeEnableSpinButtonHandler, PlayReelStopSound,
        ChangeTotalBetForUnlock)

constexpr float kLongSpinSoundTail = 0.3f;

// --- life

SlotMachine1051::SlotMachine1051() {
  // The machine's own two states; they are registered under the names by which they are entered.
  AddState(MINISLOT_FEATURE_START_STATE, &SlotMachine1051::MiniSlotFeatureStartState);
  AddState(MINISLOT_FEATURE_END_STATE, &SlotMachine1051::MiniSlotFeatureEndState);
}

void SlotMachine1051::OnSlotMachineAwake() {
  InitDiaJackpotCoins();
  miniSlotFeature->InitializeFields(this);
  // No mini slot between 1 and 5 is named, so there is no feature to pick up. An answer of -1, the
  // last spin, also comes this way.
  if (!IsMiniSlotFeature()) {
    MiniSlotRecord::ClearSpins();  // of a feature that was left between its last spin and its end
    return SetupCurrentSlotType(IsFreespin() ? SlotType::Freespin : SlotType::Normal);
  }
  // OnSlotMachineStart reads this to give the main reels empty strips.
  isMiniSlotStarted = true;
  SetupCurrentSlotType(SlotType::MiniSlot);
  SetupMiniSlotExtraValues();
  miniSlotFeature->InitializeMiniSlotFeature(miniSlotSpinCountList);
  if (const auto* current = CurrentMiniSlot())
    OverrideReelGroup(current->miniSlotObject->GetComponent<ReelGroup>(), false);
}

void SlotMachine1051::OnSlotMachineStart() {
  // The server has sent the mini slots' strips; meanwhile the main reels show their fallback.
  if (isMiniSlotStarted)
    reelGroup->GetComponent<ReelStripFeed>()->Feed(
        std::vector<std::string>(static_cast<size_t>(reelGroup->Column())));
  reelGroup->OnStateStart.Add(this, &SlotMachine1051::OnMainReelStateStart);
  reelGroup->OnStateEnd.Add(this, &SlotMachine1051::OnMainReelStateEnd);
  reelEffect->onReelEffecAppear.Add(this, &SlotMachine1051::OnReelEffectAppear);
  reelEffect->onReelEffecDisappearDetail.Add(this, &SlotMachine1051::OnReelEffectDisappearDetail);
  // A new bet can cross the unlock bet either way. The lock is settled first, then the lights are
  // lit again without the collect animation.
  OnTotalBetChange.Add(this, [this](int64_t) {
    UpdateSuperBonusLockView(false);
    CollectSuperBonus(false);
  });
  OnForceStop.Add(this, [this] { StartRoutine(StopLongSpinSound(kLongSpinSoundTail)); });
  LockBottonUI();
  // Coming back in the middle of free spins; the call does nothing unless they are the super
  // bonus.
  if (Info->FreespinCurrentCount != 0) SetSuperBonusAverageBet();
  UpdateJackpotCoinsWhenBetChanged();
}

// --- spins

void SlotMachine1051::StartSpin() {
  // While isInvalidSpinButton is set, a press starts no spin: it stops reels that are still busy,
  // or else skips the result.
  if (!isInvalidSpinButton)
    Base::StartSpin();
  else if (machineGroup.IsBusy())
    ForceStop();
  else
    SkipResult();
}

void SlotMachine1051::StopSpin(const SpinData& spinData) {
  if (!TakeSpinAnswer(spinData)) return;
  // Leaves isCalcDiaJackpotCoins on, so amounts asked for during the dispatch below include the
  // jackpot just won. Once the flag is off, UpdateJackpotCoin reads the amounts without it.
  CalcDiaJackpotCoins(&Info->SpinResult);
  if (!IsSuperBonus()) DispatchChangeJackpotCoins(Info->GetSuggestJackpotCoins());
  isCalcDiaJackpotCoins = false;
  NextState(SlotMachineState::SPIN_UPDATE);
}

// The win of the spin that has started the mini slots stays in view.
void SlotMachine1051::DispatchTotalWinCoins(int64_t coins, float duration) {
  // Dispatches in later states of the same answer still reach the base.
  if (Info->IsRespinStart && CurrentState == SlotMachineState::SPIN_START) return;
  Base::DispatchTotalWinCoins(coins, duration);
}

// --- slot types and the control bar

void SlotMachine1051::SetupCurrentSlotType(SlotType type) {
  // Setting the same type again must not start its music anew.
  if (type == currentSlotType) return;
  // Going from free spins into the mini slots leaves Freespin in previousSlotType.
  previousSlotType = std::exchange(currentSlotType, type);
  SwitchJukebox(false);
  PlayBGM();
}

void SlotMachine1051::SwitchJukebox(bool isJackpot) {
  // A jackpot takes the features' jukebox even on a plain spin.
  bool isPlain = !isJackpot && currentSlotType == SlotType::Normal;
  winSoundPlayer->SelectJukeBox(isPlain ? INDEX_JUKEBOX_TYPE_A : INDEX_JUKEBOX_TYPE_C);
}

void SlotMachine1051::PlayBGM() {
  switch (currentSlotType) {
    case SlotType::Null: break;
    case SlotType::Normal: Play(bgmNormal); break;
    case SlotType::MiniSlot: Play(bgmMiniSlot); break;
    case SlotType::Freespin: Play(bgmFreeGame); break;
  }
}

// The bar must not give away free spins that wait behind the mini slots.
void SlotMachine1051::LockBottonUI() {
  if (IsFreespin() && IsMiniSlotFeature() && Info->FreespinCurrentCount == 0)
    MachineUI->ignoreReelModeEvent = true;
}
// Unconditional, so it may be called whether or not the bar was locked.
void SlotMachine1051::UnlockBottomUI() { MachineUI->ignoreReelModeEvent = false; }

void SlotMachine1051::OnStateChangeEnableSpinButtonHandler(const std::string&) {
  // The state's name is not looked at; what counts is the answer's -1, which marks the last mini
  // slot spin.
  if (!IsMiniSlotLastSpin()) return;
  MachineUI->enableSkip = false;
  DispatchEnableSpinButton(false);
  MachineUI->UpdateButtons();
}

// --- the main reels land

bool SlotMachine1051::IsChanceHit(int reelIndex, int total, int hitCount) const {
  // Takes every cell still to land as a hit. With 5 reels of 3 rows, 2 bucks after the fourth reel
  // give 2 + 1 * 3 = 5, which can still reach 5; with 1 it is 4 and cannot.
  return total + (Info->ReelColumn - 1 - reelIndex) * Info->ReelRow >= hitCount;
}
bool SlotMachine1051::IsBucksWin() const {
  // True for 3 or 4; from 5 on it is false.
  return bucksSymbolTotalCount >= 3 && bucksSymbolTotalCount < BUCKS_HIT_COUNT;
}

// Looks at the main rows alone. Each test's bool is added as 0 or 1.
static int CountVisible(const BaseReel& reel, bool (*counts)(const Symbol&)) {
  int count = 0;
  for (int row = 0; row < reel.mainSymbolsLength; ++row) count += counts(*reel.GetMainSymbol(row));
  return count;
}
// A diamond is known by the isExtra flag and not by an id, unlike the bucks below.
static bool IsDiamond(const Symbol& symbol) { return symbol.isExtra; }
static bool IsBucks(const Symbol& symbol) {
  return symbol.id == SlotMachine1051::BUCKS_SYMBOL_ID ||
         symbol.id == SlotMachine1051::WILDBUCKS_SYMBOL_ID;
}

void SlotMachine1051::OnMainReelStateStart(int reelIndex, ReelState state, Ref<BaseReel> reel) {
  // The counter above the reel reacts at the bounce, and just when a diamond is in view.
  if (state != ReelState::Bounce || CountVisible(*reel, IsDiamond) == 0) return;
  if (TopDiamond* diamond = GetTopDiamond(reelIndex))
    SetTrigger(diamond->animator, ANIM_TRIGGER_APPEAR);
}

void SlotMachine1051::OnMainReelStateEnd(int reelIndex, ReelState state, Ref<BaseReel> reel) {
  if (state != ReelState::Slowdown) return;
  auto add = [&](int landed, int& total, int hitCount, Ref<SoundPlayer> sound) {
    // Reel 0 starts a new count, so it has to be the first to get here in a spin. The totals stay
    // after the last reel, and IsBucksWin reads one of them.
    total = (reelIndex == 0 ? 0 : total) + landed;
    // Silent when the target is out of reach: on the last reel, 2 diamonds in all give 2 + 0,
    // short of 3.
    if (landed > 0 && IsChanceHit(reelIndex, total, hitCount)) Play(sound);
  };
  add(CountVisible(*reel, IsBucks), bucksSymbolTotalCount, BUCKS_HIT_COUNT, sfxBucksAppear);
  add(CountVisible(*reel, IsDiamond), diamondSymbolTotalCount, DIAMOND_HIT_COUNT, sfxDiamondAppear);
}

void SlotMachine1051::OnReelEffectAppear(int, int reelIndex, Ref<BaseReel>) {
  // The effect can appear on several reels in one spin; a sound that is already running is not
  // started again.
  if (!sfxLongSpin->IsInPlay()) sfxLongSpin->Play();
  ActionLoopMainSymbols([reelIndex](SymbolPosition cell, Symbol& symbol) {
    // Scatters on the reels before the one with the effect change their look;
    // ResetScatterSymbolVisual puts them back to Idle.
    if (cell.reelIndex < reelIndex && symbol.id == SCATTER_SYMBOL_ID)
      symbol.SetVisual(SymbolVisualType::Etc1);
  });
}

void SlotMachine1051::OnReelEffectDisappearDetail(int, int reelIndex, Ref<SceneObject>) {
  if (reelIndex == Info->ReelColumn - 1) StartRoutine(StopLongSpinSound(kLongSpinSoundTail));
}

Routine SlotMachine1051::StopLongSpinSound(float delay) {
  // Both a forced stop and the last reel's effect start this routine, so it may find the sound
  // already stopped.
  if (!sfxLongSpin->IsInPlay()) co_return;
  co_await WaitForSeconds(delay);
  sfxLongSpin->Stop();
}

void SlotMachine1051::PlayReelStopSound() { Play(sfxReelStop); }

// --- looks

void SlotMachine1051::ActionLoopMainSymbols(
    const std::function<void(SymbolPosition, Symbol&)>& action, bool reverse) {
  for (SymbolPosition cell : CellsFromBottom(*reelGroup)) {
    // Reels without symbols are skipped, as there would be nothing to fetch for the cell.
    if (reelGroup->GetReel(cell.reelIndex)->symbols.empty()) continue;
    // Mirrors the row: of 3 rows, 0 becomes 2. The cell is a copy, so the walk itself is not
    // disturbed.
    if (reverse) cell.mainIndex = reelGroup->Row() - 1 - cell.mainIndex;
    action(cell, *SymbolIn(*reelGroup, cell));
  }
}

void SlotMachine1051::ResetScatterSymbolVisual() {
  ActionLoopMainSymbols([](SymbolPosition, Symbol& symbol) {
    if (symbol.id == SCATTER_SYMBOL_ID) symbol.SetVisual(SymbolVisualType::Idle);
  });
}

void SlotMachine1051::AddSubstituteVisualOfMainSymbols(SymbolVisualType target,
                                                       SymbolVisualType shown,
                                                       std::string_view id) {
  // Reaches the symbols that are on the reels now; those that come later get no substitute.
  // Removing it takes the same target and id.
  ActionLoopMainSymbols([&](SymbolPosition, Symbol& symbol) {
    if (symbol.id == id) symbol.AddSubstituteVisual(target, 0, shown, 0);
  });
}
void SlotMachine1051::RemoveSubstituteVisualOfMainSymbols(SymbolVisualType target,
                                                          std::string_view id) {
  ActionLoopMainSymbols([&](SymbolPosition, Symbol& symbol) {
    if (symbol.id == id) symbol.RemoveSubstituteVisual(target, 0);
  });
}

void SlotMachine1051::SetTriggerAnimators(std::string_view trigger,
                                          std::initializer_list<Ref<Animator>> animators) {
  for (const Ref<Animator>& animator : animators) SetTrigger(animator, trigger);
}

// --- the super bonus

int64_t SlotMachine1051::SuperBonusUnlockBet() const {
  // The extra holds a position in the list of bets, not an amount. It is clamped to the list: 12
  // with 10 bets gives the bet at 9, and a missing extra gives the first. There must be at least
  // one bet, or the upper bound would fall below 0.
  return Info->GetTotalBet(static_cast<int>(
      std::clamp<int64_t>(Extra(EXTRA_SUPER_BONUS_UNLOCK), 0, Info->GetTotalBetCount() - 1)));
}

// Must run before lights are lit or hidden, since both work on this cached list.
void SlotMachine1051::SetupSuperBonusGage() { superBonusGageList = ChildrenOf(superBonusGage); }
void SlotMachine1051::ResetSuperBonusGage() { HideAll(superBonusGageList); }

void SlotMachine1051::UpdateSuperBonusLockView(bool isStart) {
  bool isLock = IsSuperBonusLock();
  // The view's own active flag serves as the memory of the last state, so sounds and effect come
  // just with a change.
  if (isLock == superBonusLockView->IsActiveSelf()) return;
  Play(isLock ? sfxLockSound : sfxUnlockSound);
  superBonusLockView->SetActive(isLock);
  // On entry the sound still plays, but the unlock effect is left out.
  if (!isLock && !isStart) SetTrigger(superBonusUnlockEffect, ANIM_TRIGGER_UNLOCK);
}

void SlotMachine1051::CollectSuperBonus(bool isTrigger) {
  // Leaves the lights as they are; ResetSuperBonusGage is what puts them out.
  if (IsSuperBonusLock() || Gage() == 0) return;
  // A gauge of 4 lights the children 0 to 3 and leaves the others untouched.
  superBonusAnimator->SetInteger(ANIM_INTEGER_GAGE, Gage());
  for (int i = 0; const Ref<SceneObject>& light : superBonusGageList)
    if (i++ < Gage()) light->SetActive(true);
  if (isTrigger) superBonusAnimator->SetTrigger(ANIM_TRIGGER_COLLECT);
}

void SlotMachine1051::SetSuperBonusAverageBet() {
  if (!IsSuperBonus()) return;
  // Comes before the dispatches so that they go out with the average bet already set.
  SetAverageBet(AverageBet());
  LogDebug("SuperBonus Average Bet : {0}", AverageBet());
  DispatchChangeTotalBet(GetCurrentTotalBet());
  DispatchChangeJackpotCoins(Info->GetSuggestFinalJackpotCoins());
}

void SlotMachine1051::ResetSuperBonusAverageBet() {
  // Not tied to IsSuperBonus, so the bet is cleared even when the last answer no longer describes
  // a super bonus.
  ClearAverageBet();
  DispatchChangeTotalBet(GetCurrentTotalBet());
  DispatchChangeJackpotCoins(Info->GetSuggestFinalJackpotCoins(), true);
}

void SlotMachine1051::SetupUnlockTextValue() {
  for (int grade = 0; int betIndex : Info->benefitRangeList) {
    // The grade moves on even if this one is skipped for want of a text or a valid bet, so later
    // grades keep their places.
    Ref<Text> text = ItemAt(unlockValueList, grade++);
    if (text && betIndex >= 0 && betIndex < Info->GetTotalBetCount())
      text->text = StringUtils::ToGeneralKMB(Info->GetTotalBet(betIndex));
  }
}

void SlotMachine1051::ChangeTotalBetForUnlock() {
  // The bet may be raised from here just in the idle state, outside auto spin, free spins and
  // respins.
  if (autoSpin || IsFreespin() || Info->IsRespin || Info->IsLinkRespin ||
      CurrentState != SlotMachineState::IDLE)
    return;
  MachineUI->RequestTotalBet(SuperBonusUnlockBet());
}

// --- the diamond jackpots

void SlotMachine1051::InitDiaJackpotCoins() {
  // The display reads its amounts from this machine, so they are filled in straight after.
  topDiaJackpotHUD->jackpotCoinsDelegate = Ref<SlotMachine1051>(this);
  UpdateJackpotCoinsWhenBetChanged();
}

std::vector<int64_t> SlotMachine1051::GetExtraDiaJackpotCoins() const {
  std::vector<int64_t> coins;
  // Stops at the first missing extra. With three valid ones the list has three entries, which is
  // why its users check the size.
  for (int i = 0; i < MINISLOT_COUNT && Info->IsValidExtra(EXTRA_DIA_JACKPOT_COIN_INDEX + i); ++i)
    coins.push_back(Extra(EXTRA_DIA_JACKPOT_COIN_INDEX + i));
  return coins;
}

void SlotMachine1051::CalcDiaJackpotCoins(const SpinResult* spinResult) {
  isCalcDiaJackpotCoins = true;
  // Both lists start equal, and a win changes the first alone. If jackpot 2 paid 500,
  // diaJackpotCoins[2] becomes 500 while diaFinalJackpotCoins[2] keeps the answer's amount.
  diaJackpotCoins = diaFinalJackpotCoins = GetExtraDiaJackpotCoins();
  if (!spinResult || !(IsMiniSlotFeature() || IsMiniSlotLastSpin())) return;
  for (const SpinResult::WinInfo& win : spinResult->AllWins()) {
    if (win.jackpot < 0) continue;
    if (win.jackpot < std::ssize(diaJackpotCoins)) diaJackpotCoins[win.jackpot] = win.winCoins;
    // The first jackpot win ends the search, even if its index lies beyond the list.
    return;
  }
}

// The display asks for every grade of the main jackpots, which may be more than there are diamonds.
void SlotMachine1051::UpdateJackpotCoin(int index) {
  // The index must not be negative, as the cast would turn it into a huge size.
  auto at = static_cast<size_t>(index);
  if (at >= jackpotCoins_.size()) jackpotCoins_.resize(at + 1);
  const std::vector<int64_t>& coins =
      isCalcDiaJackpotCoins ? diaJackpotCoins : diaFinalJackpotCoins;
  // Grades beyond the diamonds keep what they had, which is 0 for places just added.
  if (at < coins.size()) jackpotCoins_[at] = coins[at];
}

void SlotMachine1051::UpdateJackpotCoinsWhenBetChanged() {
  // Without a result both lists are equal, so it makes no difference which one UpdateJackpotCoin
  // reads.
  CalcDiaJackpotCoins(nullptr);
  for (int i = 0; i < std::ssize(diaFinalJackpotCoins); ++i) UpdateJackpotCoin(i);
}

// --- in words

void SlotMachine1051::Describe(Description& out) {
  if (!superBonusLockView->IsActiveSelf())
    out.Line(Format("Super bonus gauge: {0} of {1}",
                    std::ranges::count_if(superBonusGageList,
                                          [](const auto& light) { return light->IsActiveSelf(); }),
                    SUPER_FREESPIN_GAGE));
  for (int number = 0; const TopDiamond& diamond : topDiamondList) {
    // Counted before the focus check, so the numbers stay those of the reels, from 1.
    ++number;
    out.Label(diamond.count, "");
    out.Label(diamond.totalCount, "");
    if (!diamond.isFocus) continue;
    // A visible total means that the counter now counts spins; without it, it still counts
    // diamonds.
    out.Line(diamond.totalCount->object->IsActiveSelf()
                 ? Format("Mini slot {0}: spin {1}", number,
                          diamond.count->text + diamond.totalCount->text)
                 : Format("Diamonds on reel {0}: {1}", number, diamond.count->text));
  }
  out.Label(countValue, Format("Free spin {0} of {1}", countValue->text, countTotalValue->text));
  out.Label(countTotalValue, "");
  for (const Ref<Text>& bet : unlockValueList)
    out.Label(bet, "Jackpots from a bet of " + bet->text);
}

}  // namespace slots::s1051
