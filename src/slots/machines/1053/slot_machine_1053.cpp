// Set-up, entering and bets. The states of a spin and of a bingo have files of their own.
#include "slots/machines/1053/slot_machine_1053.h"

#include "slots/framework/foundation/sound/sound_system.h"
#include "slots/framework/reels/strips/reel_strip_feed.h"
#include "slots/machines/1053/base_feature_1053.h"
#include "slots/machines/1053/bingo/bingo_feature_1053.h"
#include "slots/machines/1053/mini_games/mini_game_1053.h"
#include "slots/machines/1053/views/direct_pay_1053.h"
#include "slots/machines/1053/views/popup_manager_1053.h"
#include "slots/machines/1053/views/super_bonus_hud_1053.h"
#include "slots/machines/1053/views/trail_manager_1053.h"

namespace slots::s1053 {

FIELDS(SlotMachine1053, baseFeature, bingoFeature, miniGameFeature, trailManager, popupManager,
       extraManager, directdPayManager, superBonusHUD, basePaylines, miniGamePaylines, bgms, intros,
       sfxBell, sfxScatterTrail, bombTrailDelayTime, bombExtraTrailDelayTime,
       bombExtraTrailAfterDelayTime)
METHODS(SlotMachine1053, ChangeTotalBetForUnlock)

SlotMachine1053::SlotMachine1053() {
  // The states are added in the constructor, so they are known before the machine can change to
  // one of them.
  AddState(STATE_BINGO_START, &SlotMachine1053::BingoStartState);
  AddState(STATE_BINGO, &SlotMachine1053::BingoState);
  AddState(STATE_BINGO_END, &SlotMachine1053::BingoEndState);
  AddState(STATE_MINIGAME_RED_IDLE, &SlotMachine1053::MiniGameRedIdle);
  AddState(STATE_MINIGAME_START, &SlotMachine1053::MiniGameStartState);
  AddState(STATE_MINIGAME_END, &SlotMachine1053::MiniGameEndState);
  AddState(STATE_MINIGAME_HIT, &SlotMachine1053::HitMiniGameState);
}

// --- which game is on

bool SlotMachine1053::IsMegaStep() const {
  return std::ranges::count(MEGA_STEPS, CurrentExtra().superBonusStep) > 0;
}
bool SlotMachine1053::IsSuperStep() const {
  // Step 0 alone is not enough: it counts as a super step only while free spins run or are about
  // to start.
  return CurrentExtra().superBonusStep == 0 && (info1053->IsInFreespins() || Info->IsFreespinStart);
}

FeatureType SlotMachine1053::FreespinType() const {
  // Mega is tested first, so it wins if a step should ever fit both.
  if (IsMegaStep()) return FeatureType::FreeMega;
  return IsSuperStep() ? FeatureType::FreeSuper : FeatureType::Free;
}
FeatureType SlotMachine1053::JudgeFeatureType() const {
  // A mini game takes precedence over free spins, so one that runs during them is judged as a mini
  // game.
  if (info1053->IsMiniGame) return FeatureType::MiniGame;
  return Info->IsFreespin ? FreespinType() : FeatureType::Base;
}

// --- entering

Held<SlotMachineInfo> SlotMachine1053::CreateSlotMachineInfo(int reelColumn, int reelRow,
                                                             SlotOrientationType orientation,
                                                             JackpotWinType winType) {
  // The same object is kept under its own type in info1053 and returned to the base, so both see
  // one state.
  return info1053 = std::make_shared<SlotMachineInfo1053>(reelColumn, reelRow, orientation, winType,
                                                          extraManager);
}

void SlotMachine1053::OnSlotMachineAwake() {
  OnTotalBetChange.Add(this, &SlotMachine1053::OnTotalBetChangeHandler);
  OnReelStripChanged.Add(this, &SlotMachine1053::OnReelStripChangedListener);
  popupManager->Initialize(this);
}

void SlotMachine1053::PostInitialize(const EnterData& enterData) {
  // The pay data has to be in place before the amounts are worked out from the bets; without any
  // from the server an empty set is used.
  directdPayManager->SetDirectPayData(enterData.direct_pays.value_or(DirectPayData()));
  directdPayManager->UpdateDirectPayInfo(Info->CurrentLineBet(), GetCurrentTotalBet());
  FeatureType type = JudgeFeatureType();
  LogDebug("[PostInitialize JudgeFeatureType] " + EnumName(type));
  if (type == FeatureType::MiniGame) {
    isBingo_ = true;
    // The player has come back into a running mini game, so the base feature is not set up on this
    // path.
    StartMiniGame(true);
  } else {
    InitializeBaseFaeture(false);
    directdPayManager->UpdateDirectPay(*reelGroup);
  }
  // Free spins of which none has been played yet start without the symbols of an earlier spin.
  if (Info->IsFreespin && Info->FreespinCurrentCount == 0) info1053->ClearSymsList();
  Base::PostInitialize(enterData);
  // After entering straight into a mini game the base reels have not been set up, so there is
  // nothing to correct on them.
  if (!isBaseInitialize_) return;
  // The reels made their symbols before the strips were moved to the start positions.
  reelGroupHelper->ChangeSymbolsWithCurrentReelStripIndex();
  directdPayManager->SetReelGroupCoinValue(*reelGroup);
}

void SlotMachine1053::InitializeBaseFaeture(bool isDummy) {
  // This flag lets OnTotalBetChangeHandler and PostInitialize touch the coins on the base reels.
  isBaseInitialize_ = true;
  baseFeature->Initialize(this, isDummy);
  baseFeature->SetupWildSticky();
}

void SlotMachine1053::StartMiniGame(bool isEnter) {
  miniGameFeature->object->SetActive(true);
  // The index is cast to the enum without a check, so it must name a game that exists.
  miniGameFeature->Initialize(this, static_cast<MiniGameType>(info1053->MiniGameIndex), isEnter);
}

Routine SlotMachine1053::EnterState() {
  PlayIntroSound();
  superBonusHUD->Setup();
  CheckSuperBonusHUD();
  co_await Base::EnterState();
  if (IsSpecialStep() && info1053->IsInFreespins()) {
    isEnterSuperFree_ = true;
    // Comes before the music and the board, so that the amounts below are already worked out from
    // the average bet.
    SetAverageBetAndLog();
  }
  FeatureType type = JudgeFeatureType();
  PlayBGM(type);

  bingoFeature->ClearBingoBoard();  // announcing the average bet has filled it, and coins add up
  bingoFeature->InitializeBingoBoard(InitializeBingoSymbolType::Normal,
                                     GetCurrentTotalBet() / BASE_PAYLINE_COUNT);
  InspectBoard();
  // Jackpot grades are numbered from 0 in the order of the list.
  for (int grade = 0; int64_t coins : Info->GetSuggestFinalJackpotCoins())
    bingoResult.AddJackpotPayInfo(grade++, coins);
  if (bingoResult.resultType == BingoResult::ResultType::Expect)
    bingoFeature->ExpectCell(bingoResult, true);

  // On a return to a mini game, the base machine and the board are put away first, then the reward
  // is shown and the game opened.
  if (type == FeatureType::MiniGame) {
    baseFeature->UnactiveMachine();
    bingoFeature->UnactiveBingoBoard();
    co_await bingoFeature->BingoRewardStart(bingoResult, true);
    co_await miniGameFeature->OpenMiniGame(true);
    // Follows OpenMiniGame, since the lines need the reel group of the game that is now current.
    SwitchPayline(INDEX_MINIGAME_PAYLINE, miniGameFeature->CurrentMiniGame->GetReelGroup());
  } else {
    baseFeature->SetupReelSetInfo();
    SwitchPayline(INDEX_BASE_PAYLINE, reelGroup);
  }
  if (Info->IsFreespin) {
    SelectWinSounds(*this, INDEX_JUKEBOX_TYPE_C);
    baseFeature->BackGroundFree();
    co_await baseFeature->MergeMachine();
  }
}

// --- bets

void SlotMachine1053::OnTotalBetChangeHandler(int64_t) {
  directdPayManager->UpdateDirectPayInfo(Info->CurrentLineBet(), GetCurrentTotalBet());
  // The flag holds for one change only and is cleared as it is read. Such a change updates the pay
  // amounts but leaves the coins on the reels, the board and the HUD as they are.
  if (std::exchange(noneActDispatchChangeTotalBet_, false)) return;
  if (isBaseInitialize_) directdPayManager->UpdateDirectPay(*reelGroup);
  bingoFeature->ClearBingoBoard();
  // The board is cleared, filled and inspected in this order, so that bingoResult matches the new
  // bet before the expected cells are marked.
  bingoFeature->InitializeBingoBoard(InitializeBingoSymbolType::Normal, -1);
  InspectBoard();
  InspectBingoExpect();
  CheckSuperBonusHUD();
}

std::optional<int64_t> SlotMachine1053::BenefitBet() const {
  // The first entry is an index into the list of bets. A missing, negative or too high one gives
  // no bet: with 10 bets, 9 is the last that counts.
  int index = ItemAt(Info->benefitRangeList, 0, -1);
  if (index < 0 || index >= Info->GetTotalBetCount()) return {};
  return Info->GetTotalBet(index);
}

// Without a benefit bet the comparison is with 0, so any bet that is not negative qualifies.
bool SlotMachine1053::IsBenefit() const { return GetCurrentTotalBet() >= BenefitBet().value_or(0); }

void SlotMachine1053::CheckSuperBonusHUD() {
  std::optional<int64_t> benefitBet = BenefitBet();
  // Without a benefit bet the HUD is neither locked nor unlocked.
  if (!benefitBet) return;
  LogDebug("benefitCoins : {0}", *benefitBet);
  if (IsBenefit())
    StartRoutine(superBonusHUD->Unlock());
  else
    superBonusHUD->Lock();
}

void SlotMachine1053::ChangeTotalBetForUnlock() {
  // The bet may change only while the machine is idle and no automatic spin, free spin, respin or
  // mini game is under way; otherwise the call is ignored.
  if (autoSpin || Info->IsFreespin || info1053->IsInMiniGame() || Info->IsRespin ||
      Info->IsLinkRespin || CurrentState != SlotMachineState::IDLE)
    return;
  if (std::optional<int64_t> bet = BenefitBet()) MachineUI->RequestTotalBet(*bet);
}

void SlotMachine1053::SetAverageBetAndLog() {
  // Extras without an average leave the player's own bet in force.
  if (CurrentExtra().averageBet > 0) SetAverageBet(CurrentExtra().averageBet);
  LogDebug("Super Mega Average Bet : {0}", GetCurrentAverageBet().value_or(0));
  // Listeners are told even if the average was not set, so the displays are refreshed in both
  // cases.
  DispatchChangeTotalBet(GetCurrentTotalBet());
  DispatchChangeJackpotCoins(Info->finalJackpotCoins);
}

// A won jackpot is reset when its cell pays, so the values of an answer are not shown as they come.
void SlotMachine1053::DispatchChangeJackpotCoins(const std::vector<int64_t>&, bool) {
  UpdateJackpotCoins();
}

// The base's form would come back here through DispatchChangeJackpotCoins.
void SlotMachine1053::UpdateJackpotCoins() {
  // With resetJackpotCoins at Idle the values are shown in the idle state, otherwise at the start
  // of a spin. In other states, and during a mini game, the call does nothing.
  std::string_view when = resetJackpotCoins == ResetJackpotCoins::Idle
                              ? SlotMachineState::IDLE
                              : SlotMachineState::SPIN_START;
  if (info1053->IsInMiniGame() || CurrentState != when) return;
  Base::DispatchChangeJackpotCoins(Info->GetSuggestFinalJackpotCoins(),
                                   Info->SpinResult.IsJackpot());
}

// --- the board, reels and lines

void SlotMachine1053::InspectBoard() {
  bingoResult = bingoFeature->Inspect(Info->CurrentLineBet());
}

void SlotMachine1053::InspectBingoExpect() {
  // Only a result of type Expect has cells to mark.
  if (bingoResult.resultType != BingoResult::ResultType::Expect) return;
  bingoFeature->ExpectLine(bingoResult, nullptr);
  bingoFeature->ExpectCell(bingoResult, false);
}

void SlotMachine1053::OverrideReelGroup(Ref<ReelGroup> group, bool show) {
  MainMachine()->SetOverrideReelGroup(group, show);
}

void SlotMachine1053::OnReelStripChangedListener() {
  Ref<ReelGroup> reels = reelGroup;
  if (JudgeFeatureType() == FeatureType::MiniGame && !info1053->IsMiniGameStart) {
    Ref<MiniGame1053> game = miniGameFeature->CurrentMiniGame;
    // While a mini game runs, its reels get the new strips and not the base ones. Before a game
    // has been chosen there is no group, and the change is passed over.
    reels = game ? game->GetReelGroup() : Ref<ReelGroup>();
  }
  if (reels) reels->GetComponent<ReelStripFeed>()->OnReelStripChanged();
}

void SlotMachine1053::SwitchPayline(int index, Ref<ReelGroup> target) {
  // Stores the new index and compares the old one, so a call with the index already in force
  // changes nothing.
  if (std::exchange(paylineIndex_, index) == index) return;
  bool isBase = index == INDEX_BASE_PAYLINE;
  basePaylines->reelGroup = miniGamePaylines->reelGroup = target;
  basePaylines->object->SetActive(isBase);
  miniGamePaylines->object->SetActive(!isBase);
  // Info gets the new size and lines first, because SetupPaylines below is given Info to work
  // from.
  Info->SetReelColumnAndRow(target->Column(), target->Row());
  Info->SwitchPaylines(index);
  MainMachine()->SetupPaylines(*Info);
  // Fetched again after the lines have been set up, as MachineStopRepeatWinningLines clears the
  // lines through this member.
  paylinesHelper = MainMachine()->PaylinesHelper;
  (isBase ? basePaylines : miniGamePaylines)->SetDrawOrder(Paylines::DrawOrder::Position, true);
}

void SlotMachine1053::MachineStopRepeatWinningLines() {
  paylinesHelper->Clear();
  StopRepeatWinningLines(true);
}

void SlotMachine1053::StopRepeatWinningLines(bool resetAllSymbolsVisual) {
  // In free spins the base feature's wilds are set to idle as well, before the base stops the
  // lines.
  if (info1053->IsInFreespins()) baseFeature->BaseWildIdle();
  Base::StopRepeatWinningLines(resetAllSymbolsVisual);
}

bool SlotMachine1053::ValidRepeatWinningLines() {
  if (!Base::ValidRepeatWinningLines()) return false;
  const SpinResult& result = Info->SpinResult;
  // Big wins, jackpots and mini wins repeat their lines whatever the tests below would say.
  if (result.IsBigWin() || result.IsJackpot() || result.IsMiniWin()) return true;
  // For other wins the lines do not repeat in a running mini game, in one of its spins, or when a
  // bingo starts. A mini game that is only about to start does not prevent it.
  return (!info1053->IsMiniGame || info1053->IsMiniGameStart) && !isMiniGameSpin_ &&
         !info1053->IsBingoStart;
}

// --- sound

void SlotMachine1053::PlayBGM(FeatureType type) { Play(ItemAt(bgms, static_cast<int>(type) - 1)); }
void SlotMachine1053::StopBGM() { SoundSystem::Instance().StopBGM(1); }
void SlotMachine1053::PlayIntroSound() { PlayAny(intros); }

}  // namespace slots::s1053
