/*
 * Drives the machine through its states: entry, a spin, its result, free spins and the link
 * feature. Many overrides wrap the base state of the same name and add steps before or after it,
 * choosing their path by the slot type, the reel mode and the last answer in Info. Framed cells
 * spin again between the end of a spin and its result. The link feature starts from the frames and
 * symbols that its scatter state records, so the order of steps there matters. Two flags lead a
 * link feature that waits for the end of the free spins through repeated passes of the result's
 * end.
 */
#include "slots/machines/1054/displays_1054.h"
#include "slots/machines/1054/extra_data_1054.h"
#include "slots/machines/1054/framehold_feature_1054.h"
#include "slots/machines/1054/frames_1054.h"
#include "slots/machines/1054/link_feature_1054.h"
#include "slots/machines/1054/popups_1054.h"
#include "slots/machines/1054/slot_machine_1054.h"
#include "slots/machines/1054/super_bonus_1054.h"
#include "slots/machines/1054/trails_1054.h"
#include "slots/machines/common/common.h"

namespace slots::s1054 {

using S = SlotMachineState;

// --- a spin

Routine SlotMachine1054::EnterState() {
  Play(sfxGameIntro);
  SetupSlotType(JudgeSlotType());
  // A restored link feature takes its frames from the frame info in LinkRespinStart, so the held
  // frames are not shown for it.
  if (currentSlotType != SlotType::Link) {
    frameholdManager->UpdateFrameholdInfo(FrameholdPositionList());
    frameholdManager->UpdateFramehold(UpdateType::Enter);
  }
  superBonusHUD->UpdateScatterGauge(true);
  superBonusHUD->SetupSuperBonus();
  if (currentSlotType == SlotType::Base) {
    UpdateSpinCount(true);
    co_await startToolTip->Open();
  } else if (currentSlotType == SlotType::Link) {
    // Tells LinkRespinStartState that the link is resumed on entry and not won just now.
    // LinkRespinScatterState is skipped on this path, so nothing has been recorded for the link.
    isEnterLink = true;
    NextState(S::LINK_RESPIN_START);
    coinManager->UpdateDPCoins(*baseReelGroup);
  } else if (currentSlotType == SlotType::Free) {
    co_await WaitForSeconds(2);
  } else {
    SetAverageBetLog();
    co_await SuperFreespinEntryEffect(true);
  }
  co_await Base::EnterState();
  // LinkRespinStart asks the feature for its frame info when none is cached, so the results have
  // to be set up before that state runs.
  if (currentSlotType == SlotType::Link) frameholdFeature->SetupFrameholdResult();
}

Routine SlotMachine1054::IdleState() {
  // The third pass of ResultEndState has led here, so the steps of the waiting link are done. If
  // the flag stayed set, the next waiting link would pay at its first pass and skip the end of its
  // free spins.
  if (IsLinkWaiting()) isTodoLink = false;
  co_await Base::IdleState();
}

Routine SlotMachine1054::SpinStartState() {
  ClearFrameholdReel(true, false);
  // A count of ten means that a round of base spins is complete. Its frames are removed and the
  // feature is closed before the next round begins to collect.
  if (currentSlotType == SlotType::Base && BaseSpinCount() == BASE_FRAMEHOLD_FEATURE_SPINCOUNT) {
    frameholdManager->RemoveAllFramehold(false);
    co_await FrameholdFeatureEnd();
  } else if (IsFreeSlotType()) {
    UnactiveFrameholdReelGroup();
  } else if (CurrentReelMode == ReelMode::LinkRespin) {
    linkFeature->LinkSpinStart();
  } else {
    frameholdManager->UpdateFramehold(UpdateType::Base);
  }
  co_await Base::SpinStartState();

  // Only the first game of a super round shows the intro. It holds this state for 7.5 seconds in
  // all, 0.5 before the picture and 7 with it.
  if (currentSlotType != SlotType::Super || Info->FreespinCurrentCount != 1) co_return;
  Play(sfxSuperBonusIntro);
  co_await WaitForSeconds(0.5f);
  superBonusIntro->SetActive(true);
  co_await WaitForSeconds(7);
  superBonusIntro->SetActive(false);
}

// The answer's symbols include the frames' results; the base reels land what is under them.
Routine SlotMachine1054::SpinUpdateState() {
  if (IsFrameholdFeature()) info1054->ExtSetSyms(extraDataManager->GetBaseSymsArr());
  co_await Base::SpinUpdateState();
}

Routine SlotMachine1054::SpinPreStopState() {
  UpdateSpinCount(true);
  // The mystery symbols play before the base state goes on to stop the reels. Link respins have
  // none.
  if (CurrentReelMode != ReelMode::LinkRespin)
    co_await mysteryFeature->Play(extraDataManager->mysteryPositionList, currentSlotType);
  co_await Base::SpinPreStopState();
}

Routine SlotMachine1054::SpinStopState() {
  if (CurrentReelMode == ReelMode::LinkRespin) linkFeature->LinkSpinStop();
  co_await Base::SpinStopState();
  // The list is read after the reels have stopped, so frames won in this spin do not show early.
  // Without a framehold feature the info is still updated, but nothing is drawn here.
  frameholdManager->UpdateFrameholdInfo(FrameholdPositionList());
  if (!IsFrameholdFeature()) co_return;
  bool isSuper = currentSlotType == SlotType::Super;
  // Awaited so that the clovers have finished flying before the frames change.
  if (isSuper) co_await trailManager->PlayGoldCloverTrail();
  frameholdManager->UpdateFramehold(isSuper ? UpdateType::Super : UpdateType::Free);
}

Routine SlotMachine1054::SpinEndState() {
  // The tenth base spin and each free spin come through here. FrameholdFeatureStart checks for
  // itself whether frames really spin.
  if (BaseSpinCount() == BASE_FRAMEHOLD_FEATURE_SPINCOUNT || IsFreeSlotType())
    co_await FrameholdFeatureStart();
  if (CurrentReelMode == ReelMode::LinkRespin) co_await linkFeature->LinkSpinEnd();
  co_await Base::SpinEndState();
}

Routine SlotMachine1054::FrameholdFeatureStart() {
  if (IsFrameholdFeature()) {
    frameholdManager->UpdateFrameholdInfo(FrameholdPositionList());
    frameholdManager->UpdateFramehold(currentSlotType == SlotType::Super ? UpdateType::Super
                                                                         : UpdateType::Base);
    // The frames are drawn first and stay in view for this delay. Then their own reel group is
    // switched on, and the feature is initialized before it starts.
    co_await WaitForSeconds(frameholdFeatureStartDelay);
    ActiveFrameholdReelGroup();
    frameholdFeature->InitializeFeature();
    co_await frameholdFeature->StartFeature();
  }
  // Set also when no frames spin, so the result follows in both cases.
  NextState(S::RESULT_START);
}

Routine SlotMachine1054::FrameholdFeatureEnd() {
  frameholdFeature->EndFeature();
  co_await NextFrame();
}

void SlotMachine1054::ShowFramesAnew(const Cells& cells) {
  // The old frames go first because the new list may belong to another slot type. Base and free
  // spins keep separate lists, and a frame of one must not stay on screen in the other.
  frameholdManager->RemoveAllFramehold(false);
  frameholdManager->UpdateFrameholdInfo(cells);
  frameholdManager->UpdateFramehold(UpdateType::FeatureEnd);
}

// --- its result

Routine SlotMachine1054::ResultStartState() {
  // A finished link skips the base result, since LinkRespinEndState shows and pays the win itself.
  if (CurrentReelMode == ReelMode::LinkRespin &&
      (Info->IsLinkRespinEnd || info1054->IsTodoLinkFreespinEnd)) {
    NextState(S::LINK_RESPIN_END);
    co_return;
  }
  if (IsFrameholdFeature()) {
    frameholdFeature->ResultStart(*reelGroup);
    co_await frameholdFeature->DisappearFrameReelEffect();
    // With no win there are no winning lines to fill the time before the link starts, so a pause
    // takes their place.
    if (Info->SpinResult.WinGrade == WinGrade::None && Info->IsLinkRespinStart)
      co_await WaitForSeconds(noHitLinkStartDelay);
  }
  co_await Base::ResultStartState();
}

Routine SlotMachine1054::HitNormalState() {
  // ResultEndState switches back to type A once the result is over.
  SwitchJukebox(currentSlotType == SlotType::Base ? INDEX_JUKEBOX_TYPE_A : INDEX_JUKEBOX_TYPE_C);
  co_await Base::HitNormalState();
}

Routine SlotMachine1054::HitSymbols(float delayTime) {
  // SuperHit does nothing at a multiplier of 1, and ResultEndState ends the effect.
  if (IsSuperBonus()) superBonusHUD->SuperHit();
  co_await Base::HitSymbols(delayTime);
}

// Unlike in other machines, free spins come before a link feature.
std::string SlotMachine1054::GetStateBeforeEnd() {
  // A waiting link goes straight to RESULT_END, because the passes through ResultEndState choose
  // its next state.
  if (IsLinkWaiting()) return std::string(S::RESULT_END);
  StateBeforeEndFlags flags = GetStateFlags();
  // If one spin wins both free spins and a link, clearing the link flags lets the free spins be
  // picked here. ResultEndState then finds IsLinkRespinStart still set in Info and sends the
  // machine to the link.
  if (flags.isExtraSpin || flags.isFreespinStart || flags.isFreeChoiceStart)
    flags.isLinkRespinStart = flags.isLinkRespinEnd = false;
  return GetStateBeforeEnd(flags);
}

// A link feature that has waited passes here three times: to the end of the free spins, to its own
// start, and then to the pay-out of the free spins.
Routine SlotMachine1054::ResultEndState() {
  superBonusHUD->SuperHitEnd();
  // The reel mode keeps this from looping. On the first pass the mode is not yet LinkRespin, so
  // the link scatter state follows without paying. LinkRespinStart then changes the mode and comes
  // back to RESULT_END, where this test fails and the win is paid.
  if (Info->IsLinkRespinStart && !IsLinkWaiting() && CurrentReelMode != ReelMode::LinkRespin) {
    // Free spins have been announced first. The end of the result behind the link's start pays.
    NextState(S::LINK_RESPIN_SCATTER);
    co_return;
  }
  std::string_view next = S::IDLE;
  if (!IsLinkWaiting() || isTodoLink) {
    // Reached when no link waits, or on the last pass of a waiting link. The earlier passes must
    // not pay, or the total would be earned more than once.
    co_await ExtendEarnCoins();
  } else if (std::exchange(isFreespinEndTrigger, !isFreespinEndTrigger)) {
    // The exchange flips the flag and returns its old value. On the first pass it is false, so it
    // becomes true and FREESPIN_END follows. On the second it is true, so it becomes false and the
    // link begins.
    isTodoLink = true;
    next = S::LINK_RESPIN_SCATTER;
  } else {
    next = S::FREESPIN_END;
  }
  TakeNextReels();
  co_await NextFrame();
  NextState(next);
  SwitchJukebox(INDEX_JUKEBOX_TYPE_A);
}

Routine SlotMachine1054::ExtendEarnCoins() {
  EarnTotalWin();
  co_await WaitForSeconds(GetResultEndDelay());
}

// --- free spins

Routine SlotMachine1054::ScatterState() {
  frameholdFeature->ClearVisualDelegateSymbols();
  ChangeScatterVisual();
  Play(sfxBellScatter);
  co_await Base::ScatterState();
  baseCountHUD->Disappear();
  co_await trailManager->PlayScatterTrail();
}

Routine SlotMachine1054::FreespinStartState() {
  co_await Base::FreespinStartState();
  // An entry count of 6 gives a super game, while 5 gives plain free spins.
  SetupSlotType(IsSuperEntry() ? SlotType::Super : SlotType::Free);
  if (IsSuperEntry()) {
    SetAverageBetLog();
    co_await SuperFreespinEntryEffect(true);
  }
  // The base frames are only taken off the screen. FreespinEndState shows them again from
  // normalFrameHoldPositionList.
  frameholdManager->RemoveAllFramehold(false);
}

// The average bet is not in force yet, so the entry count tells a super game.
Routine SlotMachine1054::OpenFreespinPopup() {
  return IsSuperEntry() ? popupManager->OpenSuperFreespinPopup(0)
                        : popupManager->OpenFreespinPopup(0);
}

Routine SlotMachine1054::SuperFreespinEntryEffect(bool isSkip) {
  // UnlockHeart returns at once if the heart is already open, so this may run on each way into a
  // super game: machine entry, the start of free spins or a resumed link.
  co_await superBonusHUD->UnlockHeart();
  co_await superBonusHUD->SetupSuperGauge(isSkip);
  co_await WaitForSeconds(0.5f);
}

Routine SlotMachine1054::FreespinEndState() {
  co_await Base::FreespinEndState();
  co_await FrameholdFeatureEnd();
  SetupSlotType(SlotType::Base);
  ShowFramesAnew(extraDataManager->normalFrameHoldPositionList);
  // IsSuperBonus depends on the average bet, so the test must come before ClearAverageBet. The bet
  // is sent out after the clearing, so that listeners get the current bet and not the average one.
  // The scatter gauge needs its own reset because updating it never hides pieces.
  if (IsSuperBonus()) {
    superBonusHUD->LockHeart();
    superBonusHUD->ResetScatterGauge();
    ClearAverageBet();
    DispatchChangeTotalBet(GetCurrentTotalBet());
    DispatchChangeJackpotCoins(Info->GetSuggestFinalJackpotCoins(), true);
  }
  UpdateSpinCount(true);
}

Routine SlotMachine1054::OpenResultWinPopup() {
  return popupManager->OpenFreespinResultPopup(Info->TotalWinCoins);
}

// --- the link feature

Routine SlotMachine1054::LinkRespinScatterState() {
  StopRepeatWinningLines(true);
  ClearFrameholdReel(false, false);
  // Taken before the frame reels are converted and before the frames are removed.
  // RecordBaseSymbols, LinkRespinStart and LinkRespinEndState all use this copy later.
  cachedFrameInfo = frameholdFeature->GetFrameInfo();
  ActiveFrameholdReelGroup();
  frameholdFeature->ConversionFrameReel(cachedFrameInfo);
  coinManager->UpdateDPCoins(*frameholdReelGroup);
  co_await WaitForSeconds(linkScatterStartDelay);

  frameholdManager->RemoveAllFramehold(false);
  frameholdFeature->HitDPSymbol();
  RecordBaseSymbols();
  linkCountHUD->InitCount(LinkRespinRemainCount());
  SetupSlotType(SlotType::Link);
  linkFeature->PlayIntro();
  co_await WaitForSeconds(linkScatterEndDelay);
  NextState(S::LINK_RESPIN_START);
}

// Fades the base symbols to their link looks, in which the link reels take them over.
void SlotMachine1054::RecordBaseSymbols() {
  using enum SymbolVisualType;
  // Drops the cells of an earlier link, so that only this one's symbols are handed over.
  symbolInfo.clear();
  for (SymbolPosition cell : CellsFromBottom(*baseReelGroup)) {
    Ref<Symbol> symbol = SymbolIn(*baseReelGroup, cell);
    auto framed = cachedFrameInfo.find(cell);
    // A framed wild covers the symbol on the base reel. Such a cell is recorded with the wild's id
    // and gets the look Etc4, while other cells keep their own id and get Etc3.
    bool isWild = framed != cachedFrameInfo.end() && framed->second == WILD_SYMBOL_ID;
    symbol->SetVisual(isWild ? Etc4 : Etc3);
    symbolInfo[cell] = {isWild ? std::to_string(WILD_SYMBOL_ID) : symbol->id,
                        {Idle, SymbolVisualIndex::Link}};
  }
  // These reach into the visible rows from the buffers.
  for (BaseReel& reel : baseReelGroup->Reels()) {
    // The lower buffer is checked for scatters and long symbols, but above the rows only for
    // scatters. Main symbols count from 0, so with four visible rows index 4 is the first one
    // above them.
    for (int i = 0; i < reel.SubSymbolsHalfLength(); ++i)
      if (Ref<Symbol> below = reel.GetSymbol(i);
          below->id == SCATTER_SYMBOL_ID || below->id == LONG_SYMBOL_ID)
        below->SetVisual(Etc3);
    if (Ref<Symbol> above = reel.GetMainSymbol(reel.mainSymbolsLength);
        above->id == SCATTER_SYMBOL_ID)
      above->SetVisual(Etc3);
  }
}

Routine SlotMachine1054::LinkRespinStartState() {
  // Clears the shown win, so that the link begins from zero.
  DispatchWinCoins(0, 0, WinGrade::None, true);
  LinkRespinStart();
  UnactiveFrameholdReelGroup();
  NextState(S::RESULT_END);
  // The exchange clears the flag, so the extra entry steps run once. A link won in play stops
  // here, as its intro has already been shown.
  if (!std::exchange(isEnterLink, false)) co_return;
  if (IsSuperEntry()) {
    SetAverageBetLog();
    co_await SuperFreespinEntryEffect(true);
  } else {
    co_await WaitForSeconds(1.5f);
  }
  UpdateSpinCount(false);
}

void SlotMachine1054::LinkRespinStart() {
  SetReelMode(ReelMode::LinkRespin);
  DispatchUseSpinUI(true);
  DispatchChangeLinkRespins(Info->LinkRespinCurrentCount, LinkRespinRemainCount());
  Info->UpdateNextReels();
  // Empty when the machine was entered during a link, since LinkRespinScatterState did not run.
  if (cachedFrameInfo.empty()) cachedFrameInfo = frameholdFeature->GetFrameInfo();
  linkFeature->InitializeFeature(cachedFrameInfo, symbolInfo, LinkRespinRemainCount());
}

Routine SlotMachine1054::LinkRespinEndState() {
  if (linkFeature->IsPlayFinalLinkspinBGM) {
    linkFeature->StopFinalLinkSpinBGM();
    PlayBGM(SlotType::Link);
  }
  JackpotPayInfo jackpotPayInfo;
  // Groups the payouts by jackpot grade, and a negative grade means no jackpot. Two wins of grade
  // 1 paying 500 and 700 give the entry 1 with the list 500, 700.
  for (const SpinResult::WinInfo& win : Info->SpinResult.AllWins())
    if (win.jackpot >= 0) jackpotPayInfo[win.jackpot].push_back(win.winCoins);
  co_await linkFeature->LinkResultEffect(extraDataManager->SuperFreespinMultiple, jackpotPayInfo);
  co_await LinkResultPay();
  co_await WaitForSeconds(1);

  // The feature is disposed of only after its coins have been shown and paid.
  linkFeature->DisposeFeature();
  LinkEndEffect();
  DispatchUseSpinUI(false);
  co_await Base::LinkRespinEndState();
  // Without a waiting link nothing would clear this, and a later free game would lose its end.
  isFreespinEndTrigger = Info->IsFreespinEnd && IsLinkWaiting();
  ChangeFrameVisual(cachedFrameInfo);
  co_await WaitForSeconds(linkFeatureAfterDelay);
}

Routine SlotMachine1054::LinkResultPay() {
  int64_t total = Info->TotalWinCoins, win = Info->SpinResult.WinCoinsTotal;
  WinGrade grade = GetWinGrade(win);
  linkFeature->RemoveHitPannel();
  if (IsBigWin(grade)) {
    co_await HitBigwin(grade, win, total, false, false);
    co_await CountWinsToEnd(win, total, winCoinDuration, grade);
  } else {
    // Not awaited, so it runs beside HitNormal and lets the player skip the count.
    StartRoutine(ReadyToResultSkip(RESULT_SKIP_DELAY));
    co_await HitNormal(grade, win, total, false);
  }
}

void SlotMachine1054::LinkEndEffect() {
  bool isInFreeGame = Info->IsFreespin || Info->IsFreespinEnd;  // whose result is still to come
  // Three cases lead back to free spins or a super game: a running free game, its last spin, and a
  // link that waited for their end. Otherwise the machine returns to base, and the frame list
  // below follows the same choice.
  SlotType type = isInFreeGame || IsLinkWaiting() ? SlotType::Free : SlotType::Base;
  if (isInFreeGame && IsSuperBonus()) {
    // Takes the server's gauge, which may have changed during the link.
    superBonusHUD->UpdateSuperGauge(-1, true);
    type = SlotType::Super;
  } else if (isInFreeGame) {
    superBonusHUD->UpdateScatterGauge(true);
  }
  ShowFramesAnew(type == SlotType::Base ? extraDataManager->normalFrameHoldPositionList
                                        : extraDataManager->freespinFrameHoldPositionList);
  SetupSlotType(type);
}

}  // namespace slots::s1054
