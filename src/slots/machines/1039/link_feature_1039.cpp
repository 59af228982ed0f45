/*
 * Runs the link game across its boards, from set-up through each respin to the collection at the
 * end. Init comes first, then LinkRespinStart, which fills activatedLinkItems; the later steps
 * walk that list. When the reels have stopped, SpinEndState asks the boards what has landed and
 * awaits one step after another, so that no two kinds of feature overlap. The boards keep those
 * findings until their next SpinStart. Steps that can run on several boards together go through
 * RunOnBoards, which tracks them in featureYieldsList.
 */
#include "slots/machines/1039/link_feature_1039.h"

#include "slots/machines/1039/slot_machine_1039.h"
#include "slots/machines/common/common.h"

namespace slots::s1039 {
namespace {

// The substitution is global and not tied to a board, so it stays in force until LinkRespinEnd
// removes it.
void UseSecondIdleLook(std::string_view symbolID) {
  Symbol::AddSubstituteVisualAtGlobal(symbolID, Look::Idle, 0, Look::Idle, 1);
}

}  // namespace

FIELDS(LinkFeature1039, linkSubstitutableIds, singleLink, multiLinks, slotMachine,
       readyToFristSpinDuration, fullPumpkinPopupDuration, fullPumpkinSymbolDuration,
       addLinkHitDuration, addLinkCountInterval, addLinkCountAfterDelay, sumReady, sumInterval,
       sumEndDelay, sumAtOnce, unlockSymbolHitDuration, unlockSymbolDelay, unlockMachineDuration,
       unlockMoveDuration, unlockMoveDelay, unlockMoveCurve, multiplierSymbolHitDuration,
       multipliedSymbolApplyDuration, multipliedSymbolFailDuration,
       multipliedSymbolApplyEndDuration, multiplierAtOnce, resultReadyDuration,
       resultCollectReadyDuration, resultJackpotDelay, resultCollectIntervalNormal,
       resultCollectIntervalBonanaza, resultAddDuration, resultCollectEndDelay, slotUI,
       spinWinStopDelay, spinLoseStopDelay, sfxFullPumpkin, sfxAppearLink, sfxAppearJackpotLink,
       sfxAppearSpecial, sfxAppearFull, sfxAppearUnlock, sfxTrailPlus, sfxTrailPlusEnd,
       sfxMultiplier, sfxMultiplied, sfxSumReady, sfxSum, sfxSumReceives, sfxUnock,
       sfxReadyToCollectA, sfxReadyToCollectB, sfxReadyToCollectC, sfxCollect, sfxCollectBlue,
       sfxJackpot, sfxJackpotUILight, sfxJackpotPopup, sfxReelStop, sfxLinkCount)
FIELDS(LinkFeatureDebug1039, linkFeature, sumToggle, mulToggle)

// --- start and end

void LinkFeature1039::Init() {
  // All boards are prepared here, the single one and the small ones, since the kind of game is
  // known only in LinkRespinStart.
  singleLink->Init(this, slotMachine, slotUI);
  for (const Ref<Board>& board : multiLinks) board->Init(this, slotMachine, slotUI);
}

void LinkFeature1039::LinkRespinStart(const std::optional<std::vector<std::string>>& startSymbolIDs,
                                      bool isBonanaza, int unlockedCount) {
  SpinCount = 0;
  RemainCount = slotMachine->Info->LinkRespinRemainCount;
  // This is a copy of the references, in unlocking order for a Bonanza. Coroutines below iterate
  // over it across frames, so it must not be assigned again while one of them runs.
  activatedLinkItems = isBonanaza ? multiLinks : std::vector{singleLink};
  for (int position = 0; const Ref<Board>& board : activatedLinkItems) {
    board->IsBonanaza = isBonanaza;
    // With an unlockedCount of 2, positions 0 and 1 stay open and positions 2 and 3 are locked.
    // Nothing is opened here: a board comes out of its last game with IsLocked already false.
    if (position++ >= unlockedCount) board->Lock();
  }
  for (const std::string& id : linkSubstitutableIds) UseSecondIdleLook(id);
  // When no board is left to open, DetectUnlockSymbol ignores keys, so they get the plain idle
  // look from the start. Otherwise UnlockOtherMachines does this once the last board is open.
  if (unlockedCount == SlotMachine1039::kBonanzaBoards)
    UseSecondIdleLook(SlotMachine1039::SYMBOL_UNLOCK);
  // Must follow the locking, because a board picks the container of its sticky symbols by
  // IsLocked.
  for (const Ref<Board>& board : activatedLinkItems) board->LinkRespinStart(startSymbolIDs);
}

void LinkFeature1039::OpenBottomPanel() {
  slotUI->LinkRespinStart();
  slotUI->SetLinkCount(slotMachine->Info->LinkRespinRemainCount, false);
}

Routine LinkFeature1039::ReadyToFirstSpin() {
  // The boards fill their lists of stuck cells only two frames after LinkRespinStart; asked
  // sooner, this check would miss a board that starts full.
  if (CheckHasFullPumpkin()) co_await ApplyFullPumpkin();
  co_await Seconds(readyToFristSpinDuration);
}

bool LinkFeature1039::CacheLinkJackpotCoins() {
  bool isRaised = false;
  // The |= has no short circuit, so every board updates the cache. With || the boards after the
  // first raise would be skipped.
  for (const Ref<Board>& board : activatedLinkItems) isRaised |= board->CacheLinkJackpotCoins();
  return isRaised;
}

Routine LinkFeature1039::LinkResultState() {
  slotUI->ReadyToResult();
  Play(sfxReadyToCollectA);
  Play(sfxReadyToCollectB);
  Play(sfxReadyToCollectC);
  co_await Seconds(resultReadyDuration);
  slotMachine->LightOnMachine();
  // Locked boards are included, as they too must release the blank converters on their reels. Only
  // the collection below leaves them out.
  for (const Ref<Board>& board : activatedLinkItems) board->ReadyToResut();
  co_await Seconds(resultCollectReadyDuration);
  for (Ref<Board> board : activatedLinkItems)
    if (!board->IsLocked)
      co_await board->LinkResult(resultJackpotDelay, resultCollectIntervalNormal,
                                 resultCollectIntervalBonanaza, resultAddDuration);
  co_await Seconds(resultCollectEndDelay);
}

void LinkFeature1039::LinkRespinEnd() {
  slotUI->LinkRespinEnd();
  for (const Ref<Board>& board : activatedLinkItems) board->LinkRespinEnd();
  slotMachine->ResetSpinReelIndexAll();
  // Undoes the idle looks of this game without having to know which ids were given one.
  Symbol::RemoveAllSubstituteVisualsAtGlobal();
}

// --- the boards

bool LinkFeature1039::AnyBoard(BoardTest test) const {
  // With no active boards the answer is false.
  return std::ranges::any_of(activatedLinkItems,
                             [test](const Ref<Board>& board) { return ((*board).*test)(); });
}

Ref<LinkFeatureItem1039> LinkFeature1039::GetNextLockedLinkItem() const {
  // The first locked board in list order is the next to open. An empty reference means that none
  // is left, which HasNextLockedLinkItem turns into false.
  for (const Ref<Board>& board : activatedLinkItems)
    if (board->IsLocked) return board;
  return {};
}

bool LinkFeature1039::IsAllFeatureComplete() const {
  // True for an empty list, so RunOnBoards passes its final wait when it has played the boards in
  // turn.
  return std::ranges::none_of(featureYieldsList, &RoutineHandle::IsRunning);
}

// Plays one step on each board that needs it, either all started together or each awaited before
// the next. The step is taken by value on purpose: ApplyFullPumpkin returns this routine without
// awaiting it, and its lambda has to live on in the coroutine's frame.
Routine LinkFeature1039::RunOnBoards(BoardTest needsStep, bool atOnce,
                                     std::function<Routine(Board&)> step) {
  for (Ref<Board> board : activatedLinkItems) {
    // Tested when the loop gets here, so in turn-by-turn play a board is asked after the earlier
    // ones have finished.
    if (!((*board).*needsStep)()) continue;
    if (atOnce)
      featureYieldsList.push_back(board->StartRoutine(step(*board)));
    else
      co_await step(*board);
  }
  co_await Until([this] { return IsAllFeatureComplete(); });
  // Two runs must not overlap, since this would drop the handles of the other one. SpinEndState
  // keeps to that by awaiting each step.
  featureYieldsList.clear();
}

// --- a respin

void LinkFeature1039::OnReelStripChangedListener() {
  for (const Ref<Board>& board : activatedLinkItems) board->FeedToReelStrip();
}

// The boards pass their cell and index, but one sound serves them all.
void LinkFeature1039::PlayReelStopSound(int, int) { Play(sfxReelStop); }

Routine LinkFeature1039::SpinStartState() {
  // Lowered before the boards start, because they read it in SpinStart to decide on the long spin.
  // Lowered afterwards, it would be one too high for them.
  --RemainCount;
  ++SpinCount;
  Play(sfxLinkCount);
  slotUI->SpinStart();
  LogDebug("spinStart remain: {0} spin: {1} ui: {2}", RemainCount, SpinCount,
           slotUI->GetLinkCount());
  for (const Ref<Board>& board : activatedLinkItems) board->SpinStart();
  co_return;
}

Routine LinkFeature1039::SpinPreStopState() {
  for (const Ref<Board>& board : activatedLinkItems) board->SpinPreStop();
  co_return;
}

Routine LinkFeature1039::SpinEndState() {
  for (const Ref<Board>& board : activatedLinkItems) board->SpinEnd();
  // All questions are put before the first step, since the answers also set the pause. Locked
  // boards are asked too, so addsSpins can be true although AddRemainCount then finds nothing to
  // add.
  bool unlocks = CheckUnlockSymbolStopped(), addsSpins = CheckMoreSymbolStopped();
  bool sums = CheckSumSymbolStopped(), multiplies = CheckMultiplierSymbolStopped();
  bool isFull = CheckHasFullPumpkin();
  bool hasFeature = unlocks || addsSpins || sums || multiplies || isFull;
  co_await Seconds(hasFeature ? spinWinStopDelay : spinLoseStopDelay);
  // Opening boards comes first: AddRemainCount skips locked boards, so a board opened by this
  // respin still has its extra spins counted.
  if (unlocks) co_await UnlockOtherMachines();
  if (addsSpins) co_await AddRemainCount();
  if (sums) co_await AddDirectPayToSumSymbols();
  if (multiplies) co_await MultiplyLinkPays();
  if (isFull) co_await ApplyFullPumpkin();
}

// A board that is opened here uses its own keys in turn.
Routine LinkFeature1039::UnlockOtherMachines() {
  for (Ref<Board> board : activatedLinkItems) {
    if (board->IsLocked) continue;
    // Each key opens one board, and the search for a locked one is repeated per key. With two keys
    // and one locked board, the second key is left unused.
    for (int key = 0; key < board->UnlockSymbolCount() && HasNextLockedLinkItem(); ++key)
      co_await UnlockBoard(board->HitUnlockSymbol(key), GetNextLockedLinkItem());
  }
  if (!HasNextLockedLinkItem()) UseSecondIdleLook(SlotMachine1039::SYMBOL_UNLOCK);
}

// The effect and the board's opening run on their own, so this routine keeps pace by waiting out
// their durations. With the default values a key takes 2 + 2 + 2 = 6 seconds.
Routine LinkFeature1039::UnlockBoard(Ref<Symbol> key, Ref<Board> locked) {
  Play(sfxUnock);
  co_await Seconds(unlockSymbolHitDuration);
  slotMachine->effectPlayer->Unlock(key->object->Position(), locked->UnlockDestinationPos(),
                                    unlockMoveDuration, unlockMoveDelay, unlockMoveCurve);
  co_await Seconds(unlockMoveDuration + unlockMoveDelay);
  locked->Unlock(unlockSymbolDelay, unlockMachineDuration);
  co_await Seconds(unlockMachineDuration);
}

// Gathers the count of the open boards while their symbols fly, and raises RemainCount once, after
// the last arrival. With 2 symbols on one board and 1 on another, a RemainCount of 0 becomes 3.
Routine LinkFeature1039::AddRemainCount() {
  int added = 0;
  for (Ref<Board> board : activatedLinkItems) {
    if (board->IsLocked) continue;
    added += board->GetMoreSymbolCount();
    co_await board->AddRemainCount(addLinkHitDuration, addLinkCountInterval);
  }
  co_await Until([this] { return slotMachine->effectPlayer->IsRemainCountCompleted(); });
  RemainCount += added;
  LogDebug("AddRemainCount Done. remain: {0} spin: {1} ui: {2}", RemainCount, SpinCount,
           slotUI->GetLinkCount());
  // Nothing is added when only locked boards had such symbols; the extra pause is then left out.
  if (added > 0) co_await Seconds(addLinkCountAfterDelay);
}

Routine LinkFeature1039::AddDirectPayToSumSymbols() {
  co_await RunOnBoards(&Board::SumSymbolStopped, sumAtOnce, [this](Board& board) {
    return board.AddDirectPayToSumSymbols(sumReady, sumInterval);
  });
  co_await Seconds(sumEndDelay);
}

Routine LinkFeature1039::MultiplyLinkPays() {
  co_await RunOnBoards(&Board::MultiplierSymbolStopped, multiplierAtOnce, [this](Board& board) {
    return board.MultiplyLinkPays(multiplierSymbolHitDuration, multipliedSymbolApplyDuration,
                                  multipliedSymbolFailDuration);
  });
  co_await Seconds(multipliedSymbolApplyEndDuration);
}

// Always runs on all full boards together. IsFullPumpkin turns false once a board is marked, so a
// board that was handled earlier is not picked again.
Routine LinkFeature1039::ApplyFullPumpkin() {
  return RunOnBoards(&Board::IsFullPumpkin, true, [this](Board& board) {
    return board.ApplyFullPumpkin(fullPumpkinPopupDuration, fullPumpkinSymbolDuration);
  });
}

// --- the debug panel

void LinkFeatureDebug1039::OnStarted() {
  // The toggles take the current values before the listeners are attached, so this first setting
  // cannot come back through them as a change.
  sumToggle->SetIsOn(linkFeature->sumAtOnce);
  mulToggle->SetIsOn(linkFeature->multiplierAtOnce);
  sumToggle->onValueChanged.Add(this, [this](bool on) {
    linkFeature->sumAtOnce = on;
    LogInfo(Format("SumAtOnce: {0}", on));
  });
  mulToggle->onValueChanged.Add(this, [this](bool on) {
    linkFeature->multiplierAtOnce = on;
    LogInfo(Format("multiplierAtOnce: {0}", on));
  });
}

}  // namespace slots::s1039
