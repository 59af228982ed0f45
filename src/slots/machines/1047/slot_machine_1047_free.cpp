// Free spins, whether scatters or the map have started them, and their sticky wilds.
#include "slots/machines/1047/popups_1047.h"
#include "slots/machines/1047/slot_machine_1047.h"
#include "slots/machines/common/common.h"

namespace slots::s1047 {

// An id outside the three known ones gives None, so "21" becomes Red2 and "7" becomes None.
ScatterType SlotMachine1047::GetScatterType(std::string_view id) {
  if (id == SYMBOL_SCATTER_RED) return ScatterType::Red;
  if (id == SYMBOL_SCATTER_GOLD) return ScatterType::Gold;
  return id == SYMBOL_SCATTER_RED2 ? ScatterType::Red2 : ScatterType::None;
}

// --- states

Routine SlotMachine1047::ScatterState() {
  StopRepeatWinningLines(true);
  ClearWinDisplay();
  co_await WaitForSeconds(scatterHitDelayTime, true);
  ShowDimPanel();
  // A scatter under a sticky wild is covered by it, so the wild itself turns into a scatter of the
  // same kind. SymbolIn without its last argument gives the reel's symbol, StickyWildIn the wild
  // on top.
  for (SymbolPosition cell : hitStickyWildPosList) {
    Ref<Symbol> scatter = SymbolIn(*reelGroup, cell);
    scatter->UnlockVisual();
    scatter->SetVisual(SymbolVisualType::Etc2);
    StickyWildIn(cell)->WildToScatter(GetScatterType(scatter->id));
  }
  // One wait covers all of them, since they change at the same time, and it is skipped if no wild
  // is involved. The hits come after it, together with those of the plain scatters.
  if (!hitStickyWildPosList.empty()) co_await Seconds(wildToScatterDuration);
  for (SymbolPosition cell : hitStickyWildPosList) StickyWildIn(cell)->Hit();
  for (SymbolPosition cell : hitScatterPosList) {
    Ref<Symbol> scatter = SymbolIn(*reelGroup, cell);
    scatter->UnlockVisual();
    scatter->SetVisual(SymbolVisualType::Hit);
  }
  Play(sfxScatter);
  co_await WaitForSeconds(scatterHitAnimationTime, true);
  NextState(GetStateAfterScatter());
}

Routine SlotMachine1047::FreespinStartState() {
  co_await Base::FreespinStartState();
  // Takes back the hit visual from ScatterState before the look of free spins sets in.
  for (const Ref<Symbol>& symbol : MainSymbols(*reelGroup))
    if (symbol->isScatter) symbol->SetVisual(SymbolVisualType::Idle);
  // FreespinIn stops the music, so the free-spin track has to be started after it.
  FreespinIn(false);
  PlayFreeBGM(freeStartTransitionDuration - 1.5f);
  co_await Seconds(freeStartTransitionDuration);
  // With no delay the wilds arrive together under a single sound, and the routine then waits for
  // the change from scatter to wild.
  co_await AddStickyWilds(true, 0);
}

Routine SlotMachine1047::ExtraspinState() {
  co_await Base::ExtraspinState();
  // Cells that already hold a sticky wild are passed over, so only newly listed ones gain a wild;
  // wilds that ScatterState turned into scatters change back.
  co_await AddStickyWilds(true, 0);
}

Routine SlotMachine1047::FreespinEndState() {
  co_await Base::FreespinEndState();
  // FreespinOut asks progress which transition and sound to use, so it runs before the branches
  // below alter progress.
  FreespinOut();
  // Does not wait for the wilds, which leave in a routine of their own. By default that takes 4.5
  // seconds, longer than the 2.5 or 0.5 waited below, so it can still be running while the ending
  // goes on.
  RemoveAllStickyWilds();
  // The test compares the step with the last one, so the step may go to 0 only inside the branch.
  // Zeroed earlier, it would fail the test and the finished map would not be reset.
  if (IsEpickBonusEnd()) {
    progress.currentStepOrder = 0;
    uiGauge->SetGauge(1);
    co_await Seconds(potFreeEndTransitionDuration);
    co_await PlayTotalFreespinBigWin();
    co_await Seconds(epickResetDelay);
    // Restarts the gauge and clears the average bet through its callback, which is why the other
    // map branch makes those calls and this one does not.
    co_await ResetBonusMap();
    progress.AverageBet = 0;
  } else if (IsMegaBonusEnd()) {
    RestartGauge();
    uiMap->SetStepOrder(progress.currentStepOrder);
    co_await Seconds(potFreeEndTransitionDuration);
    co_await PlayTotalFreespinBigWin();
    ClearAverageBet();
    progress.AverageBet = 0;
  } else {
    co_await Seconds(freeEndTransitionDuration);
    co_await PlayTotalFreespinBigWin();
  }
  // All three endings meet here, because FreespinOut has stopped the music for each of them.
  PlayBaseBGM();
}

void SlotMachine1047::BeforeOpeningResult() {
  Base::BeforeOpeningResult();
  ClearWinDisplay();
}

Routine SlotMachine1047::PlayTotalFreespinBigWin() {
  if (showTotalFreeSpinBigwin) co_return;  // the base state has shown it
  wasTotalFreespinBinwin_ = true;
  co_await TotalFreespinBigWin();
}

// --- the look of free spins

void SlotMachine1047::FreespinIn(bool immediately) {
  SetTransitions(true, immediately);
  uiGauge->Hide(immediately);
  freeSipnUI->object->SetActive(true);
  freeSipnUI->SetBool(ANIM_IMMEDIATELY, immediately);
  // This registration is global, not one per wild: it holds until FreespinOut removes it with the
  // same id, visual and index.
  Symbol::AddSubstituteVisualAtGlobal(SYMBOL_WILD_STICKY, SymbolVisualType::Idle, 0,
                                      SymbolVisualType::Idle, 1);
  SelectWinSounds(*this, kFreeJukebox);
  // The immediate entry sets only the look; it plays no entry sound and leaves the music as it is.
  if (immediately) return;
  StopBGM();
  Play(progress.IsPotFreespin() ? sfxMapTransitinoIn : sfxFreeTransitinoIn);
}

void SlotMachine1047::FreespinOut() {
  SetTransitions(false, false);
  uiGauge->Show();
  freeSipnUI->SetTrigger(ANIM_CLOSE);
  Symbol::RemoveSubstituteVisualAtGlobal(SYMBOL_WILD_STICKY, SymbolVisualType::Idle, 0);
  SelectWinSounds(*this, kBaseJukebox);
  StopBGM();
  Play(progress.IsPotFreespin() ? sfxMapTransitinoOut : sfxFreeTransitinoOut);
}

void SlotMachine1047::SetTransitions(bool isFree, bool immediately) const {
  for (const Ref<Animator>& animator : freeTransitionAnims) {
    animator->SetBool(ANIM_FREE, isFree);
    // These two parameters are optional, so they are looked up first. The free flag above is set
    // without a check and has to exist on each animator in the list.
    if (animator->HasParameter(ANIM_BONUS)) animator->SetBool(ANIM_BONUS, progress.IsPotFreespin());
    if (animator->HasParameter(ANIM_IMMEDIATELY)) animator->SetBool(ANIM_IMMEDIATELY, immediately);
  }
}

// --- sticky wilds

Ref<StickyWild1047> SlotMachine1047::StickyWildIn(SymbolPosition cell) const {
  // The last argument asks for the sticky symbol rather than the reel's own. The result is used at
  // once, so the cell must already hold a sticky wild.
  return SymbolIn(*reelGroup, cell, true)->GetComponent<StickyWild1047>();
}

bool SlotMachine1047::AddStickyWild(int reelIndex, int row, bool fromScatter) {
  Ref<BaseReel> reel = reelGroup->GetReel(reelIndex);
  // Makes the call repeatable: a cell is covered at most once, and false tells AddStickyWilds to
  // skip the sound and the pause.
  if (reel->IsStickyMainSymbol(row)) return false;
  // Straight from the pool, because it goes back there after the reel has let go of it.
  Vec3 place = reel->GetMainSymbolWoldPosition(row);
  auto wild = reel->AddStickyMainSymbol(row, symbolPool->Get(SYMBOL_WILD_STICKY), place.x, place.y)
                  ->GetComponent<StickyWild1047>();
  reel->ChangeMainSymbol(row, SYMBOL_NULL);
  // The middle argument gives each cell its own number, rising by reel and falling by row. With 3
  // rows, reel 0 gets 4, 3, 2 and reel 1 gets 7, 6, 5, so the reels do not overlap.
  wild->StickyToReel(stickyWildContainer, reelIndex * reelGroup->Row() - row + 4, fromScatter);
  stickyWildList.push_back(wild);
  return true;
}

Routine SlotMachine1047::AddStickyWilds(bool fromScatter, float delay) {
  // A copy, because the routine can pause inside the loop, and a change to the list in progress
  // meanwhile could break the iteration.
  const std::vector<SymbolPosition> cells = progress.stickyWildPosList;
  bool hasPlaced = false;
  float waited = 0;
  for (SymbolPosition cell : cells) {
    if (!AddStickyWild(cell.reelIndex, cell.mainIndex, fromScatter)) continue;
    hasPlaced = true;
    if (delay <= 0) continue;
    Play(sfxStickyWildEach);
    // No pause follows the last cell. Three new cells at 0.5 seconds give two pauses, so waited
    // ends at 1.
    if (cell == cells.back()) break;
    co_await Seconds(delay);
    waited += delay;
  }
  if (!cells.empty() && delay <= 0) Play(sfxStickyWildAtOnce);
  for (SymbolPosition cell : hitStickyWildPosList) {
    SymbolIn(*reelGroup, cell)->SetVisual(SymbolVisualType::Etc2, 1);
    StickyWildIn(cell)->ScatterToWild();
  }
  // If nothing was placed and nothing turns back, there is no wait. The calls with fromScatter
  // pass no delay, so for them waited is 0 and the wait is 2 seconds by default.
  if (hasPlaced || !hitStickyWildPosList.empty())
    co_await Seconds(fromScatter ? scatterToWildDuration + waited
                                 : stickyWildImmediatelyAppearDUration);
}

void SlotMachine1047::LoopAllStickyWilds() const {
  for (const Ref<StickyWild1047>& wild : stickyWildList) wild->LoopIdle();
}

void SlotMachine1047::RemoveAllStickyWilds() {
  for (BaseReel& reel : reelGroup->Reels()) reel.RemoveAllStickySymbols(false);
  // The exchange empties the member at once, so wilds of a later round do not mix with those still
  // on their way out.
  if (!stickyWildList.empty()) StartRoutine(DismissStickyWilds(std::exchange(stickyWildList, {})));
}

Routine SlotMachine1047::DismissStickyWilds(std::vector<Ref<StickyWild1047>> wilds) {
  co_await Seconds(removeStickyWildDelay);
  for (const Ref<StickyWild1047>& wild : wilds) wild->UnSticky();
  co_await Seconds(unStickyDuration);
  // Last of all, since the pool could otherwise hand out a wild that is still being released.
  for (const Ref<StickyWild1047>& wild : wilds) symbolPool->Return(wild->symbol);
}

// --- popups

Routine SlotMachine1047::OpenFreespinPopup(std::string, int freeSpinCount) {
  // The name passed in is ignored in favour of this machine's popup. Waiting only for the start of
  // closing lets the transition begin while the popup is still leaving; the two popups below are
  // waited for until they have closed.
  return OpenOwnPopup<FeaturePopup1047>(*this, CUSTOM_POPUP_FREESPIN)
      .OnInitialize(&FeaturePopup1047::StartFreeSpin, freeSpinCount, muteBgmWhenFreeSpinPopupOpens,
                    IsAutoClose())
      .SetBackgroundAlpha(0)
      .WaitForStartClosing();
}

Routine SlotMachine1047::OpenExtraSpinPopup(std::string) {
  return OpenOwnPopup<FeaturePopup1047>(*this, CUSTOM_POPUP_EXTRA)
      .OnInitialize(&FeaturePopup1047::ExtraSpin, Info->ExtraSpinCount, muteBgmWhenExtraPopupOpens)
      .WaitForClose();
}

Routine SlotMachine1047::OpenResultWinPopup(std::string) {
  // The captures take the win, the share action and the spin count when the popup is requested, so
  // the popup does not read Info later.
  auto initialize = [coins = Info->TotalWinCoins, autoClose = IsAutoClose(),
                     share = GetShareAction(),
                     spins = Info->FreespinTotalCount](ResultWinPopup1047& popup) {
    popup.Initialize(coins, autoClose, share);
    popup.SetFreeSpinTotal(spins);
  };
  return OpenOwnPopup<ResultWinPopup1047>(*this, CUSTOM_POPUP_FREESPIN_RESULT)
      .OnInitialize(initialize)
      .SetBackgroundAlpha(0)
      .WaitForClose();
}

}  // namespace slots::s1047
