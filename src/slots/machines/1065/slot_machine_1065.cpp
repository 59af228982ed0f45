/*
 * Drives a slot machine that has a pot bonus of two pick boards and free spins on several reel
 * sets. The states of a spin lean on the base class and add pot trails, teasers and jackpot
 * effects, with the server's numbers read from the extras of the last spin or special answer. A
 * triggered pot leaves the normal flow in GetStateBeforeEnd and passes through a request state and
 * a pick state for each board, until JackpotPickGameState pays and returns to it. exPotStep,
 * isContineJackpotPick and afterEnterFreeSpin carry what must last from one state to another.
 */
#include "slots/machines/1065/slot_machine_1065.h"

#include "engine/text/text.h"
#include "slots/framework/reels/effects/signal_effect.h"
#include "slots/machines/common/common.h"

namespace slots::s1065 {

FIELDS(SlotMachine1065, superPick, jackpotPick, multiReel, pot, freeWheel, normalJackpotHUD,
       freeJackpotHUD, pickGameRoot, normalReel, freeReel, trailEffectRoot, trailEffect,
       beforeBigwinEffect, startSuperPickAniDuration, chanegeJackpotPickAniDuration,
       endSuperPickRoutineDuration, endPickRoutineDuration, endPickAniDuration,
       endSuperPickAniDuration, freeMultiReelSetDuration, hitPotDuration, singleJackpotDelay,
       multiJackpotDelay, firstSetSymbolList, wheelSpinSpeed, misteryJackpotNum,
       misteryBigWinPercent, misteryScatterPercent, misteryJackpotPercent, misteryPotPercent,
       upgradePotPercent, misterySetBgmVolum, bgmBase, bgmPick, bgmFree, sfxScatterHit,
       sfxWildTrailStart, sfxWildTrailEnd, sfxAppearScatter, sfxAppearJackpot, sfxHitPot,
       sfxStartSuperPick, sfxEndSuperPick, sfxBeforeBigWin, sfxMistery, sfxContinueWheel)

SlotMachine1065::SlotMachine1065() {
  // The states come in pairs: the request state holds the machine until the server has answered,
  // and the pick state can then rely on the answer.
  AddState(REQUEST_SUPER_PICK_GAME_STATE, &SlotMachine1065::RequestSuperPickGameState);
  AddState(SUPER_PICK_GAME_STATE, &SlotMachine1065::SuperPickGameState);
  AddState(REQUEST_JACKPOT_PICK_GAME_STATE, &SlotMachine1065::RequestJackpotPickGameState);
  AddState(JACKPOT_PICK_GAME_STATE, &SlotMachine1065::JackpotPickGameState);
}

// --- what the answers say

auto SlotMachine1065::GetSlotMode() const -> SlotMode {
  return SpinExtras(*Info).At(EXTRA_POT_TRIGGER) == POT_TRIGGER_VALUE ? SlotMode::SELECT
                                                                      : SlotMode::NORMAL;
}
int SlotMachine1065::GetPotStep() const { return SpinExtras(*Info).Int(EXTRA_POT_STEP); }
int SlotMachine1065::GetJackPotSymbolNum() const {
  return SpinExtras(*Info).Int(EXTRA_QUICK_HIT_NUM);
}
int SlotMachine1065::GetWildIndex() const { return SpinExtras(*Info).Int(EXTRA_FREE_WILD_INDEX); }
int SlotMachine1065::GetUnlockReelNum() const {
  return SpinExtras(*Info).Int(EXTRA_FREE_UNLOCK_REEL_NUM);
}
UnlockNeeds SlotMachine1065::GetUnlockNeedNumList() const {
  // Both ends are included, hence the + 1: indices 4 to 7, for instance, would be four numbers.
  constexpr int first = EXTRA_FREE_UNLOCK_NEED_NUM_START;
  return SpinExtras(*Info).Ints(first, EXTRA_FREE_UNLOCK_NEED_NUM_END - first + 1);
}

// The getters from here to GetUpgradeJackpotCoinList read the special answer, which RequestPick
// empties, so they are of use only after the new answer has come.
int SlotMachine1065::GetSuperPick() const { return SpecialExtras(*Info).Int(EXTRA_SUPER_PICK); }
int SlotMachine1065::GetJackpotIndex() const {
  return SpecialExtras(*Info).Int(EXTRA_JACKPOT_PICK);
}
int SlotMachine1065::GetDoubleJackpotIndex() const {
  return SpecialExtras(*Info).Int(EXTRA_DOUBLE_JACKPOT_PICK);
}
int64_t SlotMachine1065::GetJackpotWin() const {
  return SpecialExtras(*Info).At(EXTRA_JACKPOT_PAY);
}
int64_t SlotMachine1065::GetJackpotOriPay() const {
  return SpecialExtras(*Info).At(EXTRA_JACKPOT_ORI_PAY);
}
int64_t SlotMachine1065::GetDoubleJackpotPay() const {
  return SpecialExtras(*Info).At(EXTRA_DOUBLE_JACKPOT_PAY);
}
int64_t SlotMachine1065::GetDoubleJackpotOriPay() const {
  return SpecialExtras(*Info).At(EXTRA_DOUBLE_JACKPOT_ORI_PAY);
}
std::vector<int64_t> SlotMachine1065::GetUpgradeJackpotCoinList() const {
  constexpr int first = EXTRA_UPGRADE_JACKPOT_PAY_INDEX_START;
  return SpecialExtras(*Info).Range(first, EXTRA_UPGRADE_JACKPOT_PAY_INDEX_END - first + 1);
}

std::vector<bool> SlotMachine1065::GetJackpotLockList() const {
  std::vector<bool> locks;
  // Walks the ranges backwards to get the highest-first order of the HUD's entries. A jackpot is
  // locked while its range starts above the current bet: with TotalBetIndex 2, the indices 4, 3
  // and 1 give locked, locked, open.
  for (int range = Info->GetBenefitRangeCount() - 1; range >= 0; --range)
    locks.push_back(Info->GetBenefitIndex(range) > Info->TotalBetIndex);
  return locks;
}

StickyReels SlotMachine1065::GetStickyReel(int row) {
  // A negative row becomes a huge size_t and fails the same test as one past the end. Both lead to
  // a warning and an empty result instead of an exception.
  if (auto at = static_cast<size_t>(row); at < STICKY_REEL_INFO_INDEX.size())
    return STICKY_REEL_INFO_INDEX[at];
  LogWarning(Format("[1065] the wheel has no segment {0}", row));
  return {};
}

bool SlotMachine1065::isJackpotPay(const SpinResult::WinInfo& winInfo) {
  return winInfo.jackpot > 0 || (winInfo.jackpot < 0 && winInfo.oriPos == 0);
}
bool SlotMachine1065::IsJackpotPay(const SpinResult& spinResult) {
  return std::ranges::any_of(spinResult.AllWins(), isJackpotPay);
}

// --- entering

void SlotMachine1065::SetupPopups() {
  Base::SetupPopups();
  CacheOwnPopup<JackpotPopup1065>(*this, POPUP_JACKPOT);
  CacheOwnPopup<FreeStartPopup1065>(*this, POPUP_FREE_START);
  CacheOwnPopup<FreeEndPopup1065>(*this, POPUP_FREE_END);
}

void SlotMachine1065::PostInitialize(const EnterData& enterData) {
  multiReel->Init(this);
  // With 10 of 10 spins left the wheel is still to come, with 7 of 10 the reel sets are in play,
  // and with 0 of 0 there is no free game.
  bool awaitsWheel = enterData.free_total > 0 && enterData.free_remained == enterData.free_total;
  bool isUnderWay = enterData.free_total > enterData.free_remained;
  exFreeSpinTotalCount = enterData.free_total;
  PlayMusic(awaitsWheel || isUnderWay);
  if (awaitsWheel) Play(sfxContinueWheel);
  if (isUnderWay) {
    // A game already under way gets its reel sets back here without the wheel. One that still
    // waits for the wheel is left to EnterState.
    SetSpinMachineReepGroup();
    SetUpReelSets(true);
  }
  Base::PostInitialize(enterData);
}

Routine SlotMachine1065::EnterState() {
  reelGroup->OnStateEnd.Add(this, &SlotMachine1065::OnReelStateEnd);
  OnSpecialResponse.Add(this, &SlotMachine1065::OnSpecialPick);
  trailEffectPool = {trailEffect, trailEffectRoot, TRAIL_EFFECT_MAX_NUM};
  if (Info->IsFreespin && Info->FreespinCurrentCount == 0)
    co_await StartFreeWheelRoutine();
  else
    ShowLayout(Info->IsFreespin);
  ShowFirstSymbols();
  SaveSymbols(false);
  pot->SetPot(exPotStep = GetPotStep());

  Extras extras = SpinExtras(*Info);
  // Picks up a bonus that was interrupted. A trigger without a chosen mode starts at the first
  // board, and a mode without a jackpot goes on to the second. Both leave out Base::EnterState,
  // which runs only when no bonus is open.
  if (extras.At(EXTRA_POT_TRIGGER) > 0 && extras.At(EXTRA_SUPER_PICK) == 0) {
    RequestPick(ACT_SUPER_PICK);
    NextState(REQUEST_SUPER_PICK_GAME_STATE);
  } else if (extras.At(EXTRA_SUPER_PICK) > 0 && extras.At(EXTRA_JACKPOT_PICK) == 0) {
    // Tells OpenJackpotBoard to start the music, hide the main UI and hit the pot itself, since
    // SuperPickGameState has not run to do so.
    isContineJackpotPick = true;
    RequestPick(ACT_JACKPOT_PICK);
    NextState(REQUEST_JACKPOT_PICK_GAME_STATE);
  } else {
    co_await Base::EnterState();
  }
}

void SlotMachine1065::ShowFirstSymbols() {
  // The ids run reel by reel, and within a reel from the highest row down to 0. There must be one
  // for every cell, or at() throws.
  std::vector<std::string> ids = text::Split(firstSetSymbolList, SYMBOL_SPLIT_TEXT);
  size_t next = 0;
  for (BaseReel& reel : reelGroup->Reels())
    for (int row = reelGroup->Row() - 1; row >= 0; --row)
      reel.ChangeMainSymbol(row, ids.at(next++));
  NumberJackpotSymbols();
}

void SlotMachine1065::NumberJackpotSymbols() {
  // One count runs on through all the reels, so it has to start from 0 here and not at each reel.
  jackpotCount = 0;
  for (BaseReel& reel : reelGroup->Reels()) JackpotSymbol1065::NumberAll(reel, jackpotCount);
}

// --- the cabinet

void SlotMachine1065::ShowLayout(bool isFree) {
  normalReel->SetActive(!isFree);
  freeReel->SetActive(isFree);
  normalJackpotHUD->SetActive(!isFree);
  freeJackpotHUD->SetActive(isFree);
}

JackpotHUD1065& SlotMachine1065::ShownJackpotHUD() const {
  return IsSpinOfReelSets() ? *freeJackpotHUD : *normalJackpotHUD;
}

void SlotMachine1065::SetSpinMachineReepGroup() {
  // In free spins the normal group sleeps and the others wake; otherwise it is the other way
  // round. Info->IsFreespin must be up to date before this is called.
  machineGroup.ForEachWithIndex(
      [this](MachineItem& item, int index) {
        (index == NORMAL_REEL_GROUP_INDEX) == Info->IsFreespin ? item.Sleep() : item.WakeUp();
      },
      true);
}

void SlotMachine1065::SetMainUI(bool show, bool animation) {
  DispatchGameUiRaycast(show);
  SetActiveUI(show, GameUIType::All, animation);
}

void SlotMachine1065::PlayMusic(bool isFree) {
  Play(isFree ? bgmFree : bgmBase);
  SelectWinSounds(*this, isFree ? FREE_SOUND_INDEX : BASE_SOUND_INDEX);
}

void SlotMachine1065::SetBgmVolume(float value) {
  SoundSystem& sounds = SoundSystem::Instance();
  if (sounds.BgmVolume() > 0) sounds.SetBgmVolume(value);  // the player may have switched it off
}

// --- a spin

Routine SlotMachine1065::SpinStartState() {
  // Both run on from reel to reel within a spin, one numbering the jackpot symbols and the other
  // stepping the rising sound, so they start again here.
  jackpotCount = jackpotSoundIdx = 0;
  if (Info->IsFreespin) multiReel->SpinStart();
  return Base::SpinStartState();
}

bool SlotMachine1065::DrawTeaser() const {
  const SpinResult& result = Info->SpinResult;
  // Each reason draws its own chance until one succeeds, so a spin with several is more likely to
  // tease: two at 50 percent make 75. Jackpot coins are left out of the big win test.
  return (GetSlotMode() == SlotMode::SELECT && DrawPercentAtMost(misteryPotPercent)) ||
         (IsBigWin(result.WinCoinsTotal - result.WinCoinsJackpot) &&
          DrawPercentAtMost(misteryBigWinPercent)) ||
         (Info->IsFreespinStart && DrawPercentAtMost(misteryScatterPercent)) ||
         (GetJackPotSymbolNum() >= misteryJackpotNum && DrawPercentAtMost(misteryJackpotPercent));
}

Routine SlotMachine1065::SpinUpdateState() {
  // Covers the extras up to the last unlock number; the + 1 turns its index into a count.
  SpinExtras(*Info).Require(EXTRA_FREE_UNLOCK_NEED_NUM_END + 1);
  if (DrawTeaser()) {
    SignalEffect->ForcePlayOnce(slots::SignalEffect::SignalPosition::Spin,
                                MISTERY_SIGNAL_EFFECT_INDEX);
    if (IsSpinOfReelSets()) SetBgmVolume(misterySetBgmVolum);
    Play(sfxMistery);
    co_await WaitForSpinSignalEffect();
    SetBgmVolume(1);
  }
  co_await Base::SpinUpdateState();
}

Routine SlotMachine1065::SpinPreStopState() {
  co_await Base::SpinPreStopState();
  if (!IsSpinOfReelSets()) co_return;
  // The sets get their symbols together and in index order, after the base class has done its own
  // preparation.
  std::vector<std::vector<int>> symsList;
  for (int i = 0; i < Info->GetSymsListCount(); ++i) symsList.push_back(Info->GetSymsAt(i));
  multiReel->SpinPreStop(symsList);
}

Routine SlotMachine1065::SpinStopState() {
  co_await Base::SpinStopState();
  if (IsSpinOfReelSets()) multiReel->SpinEndState();
}

void SlotMachine1065::ForceStop() {
  if (IsSpinOfReelSets()) multiReel->ForceStop();
  Base::ForceStop();
}

void SlotMachine1065::OnReelStateEnd(int reelIndex, ReelState state, Ref<BaseReel> reel) {
  if (state != ReelState::Slowdown) return;
  // Starts the count for a new spin, which relies on reel 0 slowing down before the others.
  if (reelIndex == 0) scatterNum = 0;
  // Counts this reel too. A scatter is celebrated only while enough reels remain: if 3 are needed
  // and none has landed, one on the last reel but one sees 2 reels left and stays quiet.
  int reelsLeft = reelGroup->Column() - reelIndex;
  for (int row = reel->mainSymbolsLength - 1; row >= 0; --row) {
    Ref<Symbol> symbol = reel->GetMainSymbol(row);
    if (symbol->isScatter && reelsLeft >= SCATTER_COLLECT_NUM - scatterNum) {
      Play(sfxAppearScatter);
      ++scatterNum;
      symbol->SetVisual(SymbolVisualType::Etc2);
    } else if (symbol->isWild) {
      Play(sfxWildTrailStart);
      // The trail reaches the pot later, so whether this is the last reel is stored in the
      // callback now.
      Fly(trailEffectPool, symbol->object->Position(), pot->GetPotPosition(),
          [this, isOfLastReel = reelsLeft == 1] { OnTrailAtPot(isOfLastReel); });
    }
  }
  if (JackpotSymbol1065::NumberAll(*reel, jackpotCount))
    PlayRising(sfxAppearJackpot, jackpotSoundIdx);
}

// Only a wild of the last reel is sure to show the server's step.
void SlotMachine1065::OnTrailAtPot(bool isOfLastReel) {
  // The trail may arrive after the machine has become inactive.
  if (!IsActive()) return;
  Play(sfxWildTrailEnd);
  // On the last reel a triggered pot is shown full, whatever step the answer gives. An earlier
  // wild may show the server's step ahead of time if the draw allows; exPotStep then equals that
  // step, and later trails only reach SavePot unless the pot is triggered.
  if (isOfLastReel && GetSlotMode() == SlotMode::SELECT)
    pot->UpPot(exPotStep = MAX_POT_STEP);
  else if (exPotStep != GetPotStep() && (isOfLastReel || DrawPercentAtMost(upgradePotPercent)))
    pot->UpPot(exPotStep = GetPotStep());
  else
    pot->SavePot();
}

// --- its wins

Routine SlotMachine1065::ResultStartState() {
  if (IsSpinOfReelSets()) co_await multiReel->ResultStartRoutine();
  if (Info->SpinResult.IsBigWin()) {
    beforeBigwinEffect->SetActive(true);
    Play(sfxBeforeBigWin);
    co_await HitSymbosAllBeforeRepeatWinningLines(Info->SpinResult, hitAnimationTime, 0);
    beforeBigwinEffect->SetActive(false);
  }
  co_await Base::ResultStartState();
}

void SlotMachine1065::HitJackpotSymbols() {
  machineGroup.ForEachGroupHelper([](ReelGroupHelper& reels) { reels.HitJackpotSymbols(); });
}

void SlotMachine1065::LockJackpotSymbol(bool isLock) {
  machineGroup.ForEach([&](MachineItem& item) {
    // On reel sets only the unlocked ones are handled, and at least the first: 2 unlocked means
    // items 0 and 1, and 0 unlocked still means item 0. The return skips this item, not the rest.
    if (IsSpinOfReelSets() && item.index >= std::max(GetUnlockReelNum(), 1)) return;
    for (const Ref<Symbol>& symbol : MainSymbols(*item.reelGroup()))
      if (symbol->isJackpot) isLock ? symbol->LockVisual() : symbol->UnlockVisual();
  });
}

void SlotMachine1065::StopRepeatWinningLines(bool resetAllSymbolsVisual) {
  LockJackpotSymbol(false);  // the routine that has locked them may be cut off
  Base::StopRepeatWinningLines(resetAllSymbolsVisual);
}

Routine SlotMachine1065::WithJackpotSymbolsLit(bool paysJackpot, Routine hit) {
  // The base class's routine is held by value, so it stays alive until it is awaited between the
  // lock and the unlock. A win without a jackpot just waits for it.
  if (paysJackpot) {
    HitJackpotSymbols();
    LockJackpotSymbol(true);
  }
  co_await std::move(hit);
  if (paysJackpot) LockJackpotSymbol(false);
}

Routine SlotMachine1065::HitSymbosAllBeforeRepeatWinningLines(const SpinResult& spinResult,
                                                              float delay, int hitVisualIndex) {
  return WithJackpotSymbolsLit(IsJackpotPay(spinResult), Base::HitSymbosAllBeforeRepeatWinningLines(
                                                             spinResult, delay, hitVisualIndex));
}

Routine SlotMachine1065::HitSymbolInRepeatWinningLinesForSingle(int enabledMachineIndex,
                                                                const SpinResult::WinInfo& winInfo,
                                                                PaylineIgnoreType ignore,
                                                                bool isSkip, float delay,
                                                                int hitVisualIndex) {
  return WithJackpotSymbolsLit(isJackpotPay(winInfo), Base::HitSymbolInRepeatWinningLinesForSingle(
                                                          enabledMachineIndex, winInfo, ignore,
                                                          isSkip, delay, hitVisualIndex));
}

Routine SlotMachine1065::HitSymbolInRepeatWinningLinesForAll(int enabledMachineIndex,
                                                             const SpinResult& spinResult,
                                                             PaylineIgnoreType ignore, float delay,
                                                             int hitVisualIndex) {
  return WithJackpotSymbolsLit(IsJackpotPay(spinResult),
                               Base::HitSymbolInRepeatWinningLinesForAll(
                                   enabledMachineIndex, spinResult, ignore, delay, hitVisualIndex));
}

// On the reels the count of the symbols names the jackpot; a pick board passes it in.
Routine SlotMachine1065::OpenJackpotPopup(int jackpotGrade, int64_t winCoins) {
  bool isOfReels = CurrentState == SlotMachineState::HIT_JACKPOT;
  int jackpot = isOfReels ? GetJackPotSymbolNum() : jackpotGrade;
  if (isOfReels) {
    HitJackpotSymbols();
    ShownJackpotHUD().WinJackpot(jackpot);
  }
  // A win larger than its jackpot part includes line pay, such as 1200 coins against a jackpot of
  // 1000. The pick boards pay jackpots only.
  bool hasLinePay = isOfReels && winCoins != Info->SpinResult.WinCoinsJackpot;
  auto initialize = [=](JackpotPopup1065& popup) {
    popup.Set(winCoins, jackpot);
    popup.SetLinePay(hasLinePay);
  };
  co_await OpenOwnPopup<JackpotPopup1065>(*this, POPUP_JACKPOT)
      .OnInitialize(initialize)
      .WaitForClose();
  // For a pick, ShowPickedJackpot sets the new amounts after this returns.
  if (!isOfReels) co_return;
  for (const Ref<JackpotHUD1065>& hud : {normalJackpotHUD, freeJackpotHUD})
    hud->SetJackpotCoin(jackpot, Info->GetSuggestFinalJackpotCoins());
}

Routine SlotMachine1065::ResultEndState() {
  co_await Base::ResultEndState();
  if (Info->SpinResult.UpdatedCount > 0 && Info->SpinResult.IsJackpot())
    ShownJackpotHUD().SetIdle(GetJackPotSymbolNum());
}

// --- the pot's bonus

std::string SlotMachine1065::GetStateBeforeEnd(const StateBeforeEndFlags& flags) {
  // A triggered pot goes ahead of whatever the base class would choose. If the same spin also
  // starts free spins, that is remembered so that JackpotPickGameState can go on to SCATTER.
  if (GetSlotMode() != SlotMode::SELECT) return Base::GetStateBeforeEnd(flags);
  RequestPick(ACT_SUPER_PICK);
  afterEnterFreeSpin = flags.isFreespinStart;
  return std::string(REQUEST_SUPER_PICK_GAME_STATE);
}

void SlotMachine1065::RequestPick(std::string_view act) {
  Info->Update(SpecialData{});  // or an earlier answer would pass for this one
  DispatchSpecialRequest(std::string(act));
}

void SlotMachine1065::OnSpecialPick(const SpecialData& specialData) {
  StopRepeatWinningLines(true);
  // Stored before the state is checked. An answer that comes while the machine is not yet in the
  // request state moves nothing here, but the request state finds it in Info.
  Info->Update(specialData);
  if (specialData.act == ACT_SUPER_PICK && CurrentState == REQUEST_SUPER_PICK_GAME_STATE)
    NextState(SUPER_PICK_GAME_STATE);
  else if (specialData.act == ACT_JACKPOT_PICK && CurrentState == REQUEST_JACKPOT_PICK_GAME_STATE)
    NextState(JACKPOT_PICK_GAME_STATE);
}

Routine SlotMachine1065::RequestSuperPickGameState() {
  // RequestPick has emptied the special data, so a value below 1 means that no answer has come
  // yet.
  if (GetSuperPick() >= 1)
    NextState(SUPER_PICK_GAME_STATE);
  else
    co_await NextFrame();
}

Routine SlotMachine1065::RequestJackpotPickGameState() {
  if (GetJackpotIndex() >= 1)
    NextState(JACKPOT_PICK_GAME_STATE);
  else
    co_await NextFrame();
}

Routine SlotMachine1065::SuperPickGameState() {
  StopRepeatWinningLines(true);
  pot->HitPot();
  Play(bgmPick);
  Play(sfxHitPot);
  co_await Seconds(hitPotDuration);

  pickGameRoot->SetActive(true);
  SetMainUI(false, true);
  Play(sfxStartSuperPick);
  // Init deals the kinds and makes the board visible, so it precedes the animation. The tiles
  // cannot be clicked during the opening, because PickRoutine turns them on only after the wait.
  superPick->Init(GetSuperPickIndex());
  superPick->StartSuperPickAni();
  superPick->SetJackpot(Info->GetSuggestFinalJackpotCoins(), GetJackpotLockList());
  co_await Seconds(startSuperPickAniDuration);
  co_await superPick->PickRoutine();
  co_await superPick->PreEndPickRountine();
  co_await superPick->EndPickRoutine();
  co_await Seconds(endSuperPickRoutineDuration);
  // This also empties the answer that held the chosen mode, so the answer for the jackpots has to
  // carry the mode again for JackpotPickGameState to read.
  RequestPick(ACT_JACKPOT_PICK);
  NextState(REQUEST_JACKPOT_PICK_GAME_STATE);
}

Routine SlotMachine1065::OpenJackpotBoard(SuperPickMode mode) {
  // Read and cleared in one step, so that the next bonus does not count as resumed.
  bool isResumed = std::exchange(isContineJackpotPick, false);
  pickGameRoot->SetActive(true);
  jackpotPick->Init(mode, GetJackpotIndex(), GetDoubleJackpotIndex());
  jackpotPick->SetJackpot(Info->GetSuggestFinalJackpotCoins(), GetJackpotLockList());
  if (isResumed) {
    Play(bgmPick);
    SetMainUI(false, true);
    pot->HitPot();
    superPick->StartJackpotPickAni();
  } else {
    Play(sfxEndSuperPick);
    superPick->ChangeJackpotPickAni();
  }
  co_await Seconds(endSuperPickAniDuration);
  // Must be handed over before PrePickRoutine, whose upgrade step shows these amounts.
  if (mode == SuperPickMode::UPGRADE_JACKPOT)
    jackpotPick->SetUpgradeJackpot(GetUpgradeJackpotCoinList());
  if (!isResumed) {
    jackpotPick->ChangeJackpotPickAni();
    co_await Seconds(chanegeJackpotPickAniDuration);
  }
  co_await jackpotPick->PrePickRoutine();
}

Routine SlotMachine1065::ShowPickedJackpot(int jackpot, int64_t pay, int64_t valueAfter) {
  // The popup is waited for first, so the amounts on the board and the cabinet change only once it
  // has closed.
  co_await OpenJackpotPopup(jackpot, pay);
  jackpotPick->SetJackpot(jackpot, valueAfter);
  normalJackpotHUD->SetJackpotCoin(jackpot, valueAfter);
  // The idle state shows these again.
  std::vector<int64_t>& shown = Info->finalJackpotCoins;
  // The list has the highest jackpot first, so MAX_JACKPOT is index 0. A number outside the list
  // is passed over.
  int index = MAX_JACKPOT - jackpot;
  if (index >= 0 && index < std::ssize(shown)) shown[index] = valueAfter;
}

Routine SlotMachine1065::JackpotPickGameState() {
  // The extras are asked for up to the last upgraded amount before the board opens, ahead of every
  // read in this state.
  SpecialExtras(*Info).Require(EXTRA_UPGRADE_JACKPOT_PAY_INDEX_END + 1);
  auto mode = static_cast<SuperPickMode>(GetSuperPick());
  co_await OpenJackpotBoard(mode);
  co_await jackpotPick->PickRoutine();
  co_await jackpotPick->PreEndPickRountine();
  co_await jackpotPick->EndPickRoutine();
  co_await Seconds(endPickRoutineDuration);

  int64_t prize = GetJackpotWin();
  SoundSystem::Instance().StopBGM(1);
  co_await Seconds(singleJackpotDelay);
  co_await ShowPickedJackpot(GetJackpotIndex(), GetJackpotWin(), GetJackpotOriPay());
  if (mode == SuperPickMode::DOUBLE_PICK_JACKPOT) {
    // Both pays are added up, for example 500 + 200 = 700, because the sum is shown and credited
    // once at the end.
    prize += GetDoubleJackpotPay();
    co_await Seconds(multiJackpotDelay);
    co_await ShowPickedJackpot(GetDoubleJackpotIndex(), GetDoubleJackpotPay(),
                               GetDoubleJackpotOriPay());
  }
  jackpotPick->EndPickAni();
  co_await Seconds(endPickAniDuration);

  // The bonus has used the pot up, so it starts again from step 0 without waiting for the next
  // spin's answer.
  pot->SetPot(exPotStep = 0);
  SetMainUI(true, true);
  DispatchTotalWinCoins(0, 0);
  jackpotPick->SetPickTextObject();
  jackpotPick->SetActive(false);
  pickGameRoot->SetActive(false);
  // The second figure includes what was won before: a prize of 700 on top of 300 gives 1000. The
  // coins are credited only after this has played.
  co_await HitFeatureWin(*this, prize, prize + Info->TotalWinCoins);
  // When free spins are still to be opened the base music plays whatever Info->IsFreespin says,
  // and OpenFreespinPopup changes it later. This reads afterEnterFreeSpin, so it must stay ahead
  // of the exchange below that clears it.
  PlayMusic(Info->IsFreespin && !afterEnterFreeSpin);
  EarnCoins(prize);
  NextState(std::exchange(afterEnterFreeSpin, false) ? SlotMachineState::SCATTER
                                                     : SlotMachineState::RESULT_END);
}

// --- the free game

Routine SlotMachine1065::ScatterState() {
  if (Info->IsFreespinStart) Play(sfxScatterHit);
  // An extra spin skips the base scatter state and with it whatever that would present.
  if (Info->IsExtraSpin)
    NextState(SlotMachineState::EXTRA_SPIN);
  else
    co_await Base::ScatterState();
}

// The opening of a reel set has shown the spins already.
Routine SlotMachine1065::ExtraspinState() {
  co_await NextFrame();
  NextState(SlotMachineState::RESULT_END);
}

void SlotMachine1065::AddFreeSpinCount() {
  // The raised total is kept in the machine's own field and sent to the UI from there;
  // Info->FreespinTotalCount is not changed here.
  exFreeSpinTotalCount += ADD_FREE_SPIN_NUM;
  DispatchChangeFreespins(Info->FreespinCurrentCount, exFreeSpinTotalCount);
}

Routine SlotMachine1065::FreespinStartState() {
  // Taken from the answer before the wheel and the reel sets start, so that later additions build
  // on the right total.
  exFreeSpinTotalCount = Info->FreespinTotalCount;
  co_await Base::FreespinStartState();
  co_await StartFreeWheelRoutine();
}

Routine SlotMachine1065::OpenFreespinPopup() {
  PlayMusic(true);
  co_await OpenOwnFreeSpinPopup<FreeStartPopup1065>(*this, POPUP_FREE_START,
                                                    Info->FreespinTotalCount)
      .WaitForClose();
  PrepareWheel();
}

void SlotMachine1065::PrepareWheel() {
  // Runs after the popup and again at the start of StartFreeWheelRoutine, which on entry comes
  // without a popup. Setting the wheel therefore has to be repeatable.
  SetMainUI(false, false);
  freeWheel->SetWheel(GetWildIndex(), GetStickyReel(GetWildIndex()), wheelSpinSpeed);
}

void SlotMachine1065::SetUpReelSets(bool isContinue) {
  SetFree();
  // isContinue is true when a running game is entered again and false when the wheel calls this.
  // The sticky reels come from the wheel's segment in both cases.
  multiReel->SetFree(GetUnlockReelNum(), GetUnlockNeedNumList(), !isContinue);
  multiReel->SetFreeSpinReel(GetStickyReel(GetWildIndex()), isContinue);
}

Routine SlotMachine1065::StartFreeWheelRoutine() {
  PrepareWheel();
  // The reel sets are built and the wild reel is made sticky from within the wheel's routine. The
  // main UI and the switch of the reel groups wait until it has finished.
  co_await freeWheel->SetWheelRoutine([this] { SetUpReelSets(false); },
                                      [this] { multiReel->StickyWildReel(); });
  SetMainUI(true, true);
  SetSpinMachineReepGroup();
  co_await Seconds(freeMultiReelSetDuration);
}

Routine SlotMachine1065::OpenResultWinPopup() {
  return OpenOwnPopup<FreeEndPopup1065>(*this, POPUP_FREE_END)
      .OnInitialize(&FreeEndPopup1065::SetTotalWin, Info->TotalWinCoins)
      .WaitForClose();
}

void SlotMachine1065::LoadSymbols() {
  Symbol::RemoveAllSubstituteVisualsAtGlobal();
  Base::LoadSymbols();
}

Routine SlotMachine1065::FreespinEndState() {
  co_await Base::FreespinEndState();
  PlayMusic(false);
  // Follows the base routine because the groups are chosen by Info->IsFreespin. The steps below
  // undo SetUpReelSets, and the numbering comes last so that it counts the symbols of the normal
  // reels.
  SetSpinMachineReepGroup();
  SetNormal();
  ResetSpinReelIndexAll();
  multiReel->EndFreeSpin();
  reelGroupHelper->SetVisualAllSymbols(SymbolVisualType::Idle);
  NumberJackpotSymbols();
}

}  // namespace slots::s1065
