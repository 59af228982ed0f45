/*
 * Does the work of the animator's states, from the opening through a spin to its wins, jackpots,
 * bonus games and free games. An Enter routine acts on the shared Hub() and then fires "GoNext",
 * or another trigger where the graph has to branch. The outcome of a spin travels in
 * Hub().Result(), which the check states read, while IsFreeGame, IsBonusGame and IsJackpotGame
 * hold the current mode. Some states also save a step, from which an interrupted game can be
 * resumed. During a restore, "IsRestore" keeps the spin states from calling the server again.
 */
#include "slots/legacy/states/states.h"

#include "slots/legacy/bonus/warrior/mystery.h"
#include "slots/legacy/components/buttons/button_state.h"
#include "slots/legacy/features/attach_events.h"
#include "slots/legacy/features/multiplier.h"
#include "slots/legacy/features/special_symbols.h"
#include "slots/legacy/features/sticky_wild.h"
#include "slots/legacy/features/unicorn.h"
#include "slots/legacy/hub/hub.h"
#include "slots/legacy/loading/machine_finder.h"
#include "slots/legacy/reels/reel_event_standard.h"
#include "slots/legacy/reels/reel_manager.h"
#include "slots/legacy/themes/classic/rewind.h"
#include "slots/legacy/themes/jackpots/counters.h"
#include "slots/legacy/themes/jackpots/jackpot_game.h"
#include "slots/legacy/themes/vizudur/reels.h"

namespace client::legacy {

FIELDS(SlotMachineStateInitDone)
FIELDS(SlotMachineStateMainInit)
FIELDS(SlotMachineStateGameRestore)
FIELDS(SlotMachineStateMainReady)
FIELDS(SlotMachineStateMainStart)
FIELDS(SlotMachineStateGameStart)
FIELDS(SlotMachineStateGameLogicReq)
FIELDS(SlotMachineStateGameRun)
FIELDS(SlotMachineStateGameLogicDone)
FIELDS(SlotMachineStateGameBreak)
FIELDS(SlotMachineStateGameStop)
FIELDS(SlotMachineStateMysteryEvent, warriorMysteryMain, minorBonusGameController)
FIELDS(SlotMachineStateMainEvent, slotMachineStateMonsterMainEvent,
       slotMachineStateDizoZizorerMainEvent)
FIELDS(SlotMachineStateRemoveEvent)
FIELDS(SlotMachineStateGameEnd)
FIELDS(SlotMachineStateMainEnd)
FIELDS(SlotMachineStateAwardCheck)
FIELDS(SlotMachineStateAwardPrize, isShowAllLineEvent)
FIELDS(SlotMachineStateAwardDone)
FIELDS(SlotMachineStateJackpotCheck)
FIELDS(SlotMachineStateJackpotAward)
FIELDS(SlotMachineStateJackpotAwardDone)
FIELDS(SlotMachineStateJackpotGameStart)
FIELDS(SlotMachineStateJackpotGameRun)
FIELDS(SlotMachineStateJackpotGameEnd)
FIELDS(SlotMachineStateBonusGameCheck)
FIELDS(SlotMachineStateBonusAward)
FIELDS(SlotMachineStateBonusGameStart)
FIELDS(SlotMachineStateBonusGameRun)
FIELDS(SlotMachineStateBonusGameEnd)
FIELDS(SlotMachineStateFreeGameCheck)
FIELDS(SlotMachineStateFreeAward)
FIELDS(SlotMachineStateFreeGameStart)
FIELDS(SlotMachineStateFreeGameResult)
FIELDS(SlotMachineStateFreeGameEnd)

namespace {

// Takes the way of the trigger, or else the usual one.
void Branch(StateMachine& machine, bool condition, std::string_view trigger) {
  machine.animator->SetTrigger(condition ? trigger : "GoNext");
}

}  // namespace

// --- opening ------------------------------------------------------------------------------------

Routine SlotMachineStateInitDone::Enter(Ref<StateMachine> machine) {
  FindInScene<SlotMachineFinder>()->RefreshVerisonText();
  // No trigger is fired here; the graph gets only the number, and leaving this state is not up to
  // this routine.
  machine->animator->SetInteger("RestoreStep", Hub().restoreData.restoreStep);
  co_return;
}

Routine SlotMachineStateMainInit::Enter(Ref<StateMachine> machine) {
  // A restore needs both a restore level and a saved main game. "IsRestore" then takes the place
  // of "GoNext", and it is read again in GameLogicReq and GameLogicDone.
  if (RestoreLevel::CurrentLevel() != RestoreLevel::Level::None && Hub().restoreData.mainGameData) {
    Hub().logic->SetRestore(true);
    machine->animator->SetBool("IsRestore", true);
  } else {
    machine->GoNext();
  }
  co_return;
}

// --- a spin -------------------------------------------------------------------------------------

Routine SlotMachineStateMainReady::Enter(Ref<StateMachine>) {
  Hub().button->UpdateAutoSpin();
  co_return;
}

Routine SlotMachineStateMainStart::Enter(Ref<StateMachine> machine) {
  if (Hub().TakeBet()) co_return machine->GoNext();
  machine->animator->SetTrigger("NotEnough");
}

Routine SlotMachineStateGameStart::Enter(Ref<StateMachine> machine) {
  co_await Hub().BeginSpin();
  machine->GoNext();
}

Routine SlotMachineStateGameLogicReq::Enter(Ref<StateMachine> machine) {
  // A restored game already has its result; asking the server here would start a new game in its
  // place.
  if (!machine->animator->GetBool("IsRestore")) {
    Hub().logic->GameStart();
    co_await Hub().logic->WaitGameStartComplete();
  }
  machine->GoNext();
}

Routine SlotMachineStateGameRun::Enter(Ref<StateMachine> machine) {
  Hub().reelManager->SpinReel();
  Hub().option.StartSpinTime = Clock::Game();
  // Fired at once: the reels keep turning while GameLogicDone gives them their symbols and
  // GameBreak stops them.
  machine->GoNext();
  co_return;
}

Routine SlotMachineStateGameLogicDone::Enter(Ref<StateMachine> machine) {
  // A lost main game has nothing left to award, so it is ended while the reels still turn. Wins,
  // free games and restored games skip this call.
  if (!machine->animator->GetBool("IsRestore") && !Hub().Result().IsAnyWin() && !Hub().IsFreeGame)
    co_await Hub().EndGameAtServer();
  co_await Hub().ShowResult();
  machine->GoNext();
}

Routine SlotMachineStateGameBreak::Enter(Ref<StateMachine>) {
  // Looked up on the first entry and then kept. RewindController may be absent, and it is not
  // searched for again once buttonState is found.
  if (!buttonState) {
    buttonState = FindInScene<SlotMachineGameButtonState>();
    RewindController = FindInScene<ClassicRewindController>();
  }
  const ReelManager& reels = Hub().reelManager->Current();
  // A lambda rather than a stored value, so that the wait below notices when auto spin is switched
  // on or a rewind begins in the meantime.
  auto stopsByItself = [&] {
    return Hub().button->IsAutoSpin() || (RewindController && RewindController->IsRewind);
  };
  co_await Until([&] { return stopsByItself() || reels.IsRunAll(); });
  // Asked again after the wait, since the wait can end for either reason. The stop button is
  // offered only in a spin by hand, and only once all reels run.
  if (!stopsByItself()) {
    buttonState->SetStop(true);
    buttonState->OnSpinButtonEnable(true);
    co_await NextFrame();
  }
  Hub().reelManager->StopReel();
}

Routine SlotMachineStateGameStop::Enter(Ref<StateMachine> machine) {
  // A lost game may have been ended already in GameLogicDone; then there is nothing to resume and
  // no step is saved.
  if (!Hub().logic->IsGameEndComplete) Hub().SaveStep(SavedStep::kReelsStopped);
  machine->GoNext();
  co_return;
}

// Enter uses these features without a check, so the scene needs a SlotMachineReelEventStandard
// when this component is created.
void SlotMachineStateMysteryEvent::OnCreated() {
  slotMachineReelEventStandard = FindInScene<SlotMachineReelEventStandard>();
}

// Runs the features one after another, each awaited, so their effects on the cells do not overlap.
// The minor bonus game goes first and has no IsShowEvent test. Each other feature is asked only
// when its turn comes, so its answer can depend on what the earlier ones did; a feature that the
// machine lacks is skipped.
Routine SlotMachineStateMysteryEvent::Enter(Ref<StateMachine> machine) {
  zqDebug::Log("SlotMachineStateMysteryEvent");
  const SlotMachineReelEventStandard& features = *slotMachineReelEventStandard;
  auto isDue = [](const auto& event) { return event && event->IsShowEvent(); };
  if (minorBonusGameController) co_await minorBonusGameController->StartMinorBonusGame();
  if (isDue(features.slotMachineStickyWildEvent))
    co_await features.slotMachineStickyWildEvent->ShowStickyEvent();
  if (isDue(features.slotMachineAttachSymbolEvent))
    co_await features.slotMachineAttachSymbolEvent->OnShowAttachSymbolEvent();
  if (isDue(features.slotMachinePharaohSymbolEvent))
    co_await features.slotMachinePharaohSymbolEvent->ShowMysteryEvent();
  if (isDue(features.slotMachineUnicornSymbolEvent))
    co_await features.slotMachineUnicornSymbolEvent->ShowSymbolEvent();
  if (isDue(features.slotMachineBlockWildEvent))
    co_await features.slotMachineBlockWildEvent->OnShowBlockWildEvent();
  if (isDue(features.slotMachineMultiplierEvent))
    co_await features.slotMachineMultiplierEvent->OnShowMultiplierEvent();
  machine->GoNext();
}

Routine SlotMachineStateMainEvent::Enter(Ref<StateMachine> machine) {
  // VIZURIVOZERU_MAIN goes first: if it is set but its component is absent, nothing runs, even
  // when the other flag is set too.
  if (UseFunc(Flag::VIZURIVOZERU_MAIN)) {
    if (slotMachineStateMonsterMainEvent) co_await slotMachineStateMonsterMainEvent->StartRun();
  } else if (UseFunc(Flag::ZODUDADUZIZA_MAIN) && slotMachineStateDizoZizorerMainEvent) {
    co_await slotMachineStateDizoZizorerMainEvent->StartRun();
  }
  machine->GoNext();
}

// Chooses the component by the same rule as Enter, so a change to one has to be made in the other.
// It moves no state on.
void SlotMachineStateMainEvent::RestoreMain() {
  if (UseFunc(Flag::VIZURIVOZERU_MAIN)) {
    if (slotMachineStateMonsterMainEvent) slotMachineStateMonsterMainEvent->RestoreMain();
  } else if (UseFunc(Flag::ZODUDADUZIZA_MAIN) && slotMachineStateDizoZizorerMainEvent) {
    slotMachineStateDizoZizorerMainEvent->RestoreMain();
  }
}

Routine SlotMachineStateRemoveEvent::Enter(Ref<StateMachine> machine) {
  // Outside free games the state passes straight through. Within them the multiplier is hidden
  // before the sticky wilds, and each is awaited.
  if (Hub().IsFreeGame) {
    Ref<SlotMachineReelEventStandard> features = FindInScene<SlotMachineReelEventStandard>();
    if (features->slotMachineMultiplierEvent)
      co_await features->slotMachineMultiplierEvent->OnHideMultiplier();
    if (features->slotMachineStickyWildEvent)
      co_await features->slotMachineStickyWildEvent->HideStickyEvent();
  }
  machine->GoNext();
}

Routine SlotMachineStateGameEnd::Enter(Ref<StateMachine> machine) {
  const SlotGameControllerOption& pace = Hub().option;
  // Only the line score counts, so a spin that wins no lines gets the pause for no score. Free
  // games are tested first, so their pauses apply even while auto spin is on.
  const bool scored = Hub().Result().TotalLineScore > 0;
  if (Hub().IsFreeGame)
    co_await Seconds(scored ? pace.freeGameSpinDelayforScore : pace.freeGameSpinDelayforNoScore);
  else if (Hub().button->IsAutoSpin())
    co_await Seconds(scored ? pace.mainGameSpinDelayForAutoSpinScore
                            : pace.mainGameSpinDelayForAutoSpinNoScore);
  else
    co_await Seconds(scored ? pace.mainGameSpinDelayforScore : pace.mainGameSpinDelayforNoScore);
  machine->GoNext();
}

Routine SlotMachineStateMainEnd::Enter(Ref<StateMachine> machine) {
  co_await Hub().EndRound();
  machine->GoNext();
}

// --- wins ---------------------------------------------------------------------------------------

Routine SlotMachineStateAwardCheck::Enter(Ref<StateMachine> machine) {
  // Awaited on a lost spin too, as the branch is taken only afterwards.
  co_await Hub().ReportAward();
  Branch(*machine, !Hub().Result().IsAnyWin(), "IsNoWin");
}

// Virtual, so that a subclass can present another amount. Enter presents nothing below 1 and moves
// straight on.
int64_t SlotMachineStateAwardPrize::SetAwardPrize() { return Hub().Result().TotalAwardScore(); }

Routine SlotMachineStateAwardPrize::Enter(Ref<StateMachine> machine) {
  if (const int64_t prize = SetAwardPrize(); prize >= 1)
    co_await Hub().PresentAward(prize, isShowAllLineEvent);
  machine->GoNext();
}

Routine SlotMachineStateAwardDone::Enter(Ref<StateMachine> machine) {
  // A count of 0 alone is not enough, since a main game can have it too. In free games, a count of
  // 3 fires "GoNext" and 0 fires "IsEndFree", after the running events are stopped.
  const bool wasLastFreeGame = Hub().IsFreeGame && Hub().Result().TotalFreeCount == 0;
  if (wasLastFreeGame) Hub().StopEventAll();
  Branch(*machine, wasLastFreeGame, "IsEndFree");
  co_return;
}

// --- jackpots -----------------------------------------------------------------------------------

Routine SlotMachineStateJackpotCheck::Enter(Ref<StateMachine> machine) {
  const bool isWon = Hub().Result().IsWinJackpot();
  // The intro is shown to its end before the trigger is fired; without a jackpot there is no wait.
  if (isWon) co_await Hub().interfaceManager->OnAwardJackpotIntro();
  Branch(*machine, isWon, "IsWinJackpot");
}

Routine SlotMachineStateJackpotAward::Enter(Ref<StateMachine> machine) {
  co_await Hub().interfaceManager->OnAwardJackpotPrize(Hub().Model().winJackpot);
  machine->GoNext();
}

Routine SlotMachineStateJackpotAwardDone::Enter(Ref<StateMachine> machine) {
  Hub().interfaceManager->OnStopJackpotPrize();
  machine->GoNext();
  co_return;
}

Routine SlotMachineStateJackpotGameStart::Enter(Ref<StateMachine> machine) {
  // Set before OnGameStart, so the manager already finds the machine in jackpot mode;
  // JackpotGameEnd likewise clears it before OnGameEnd.
  Hub().IsJackpotGame = true;
  Hub().HideReserveSpin();
  slotMachineJackpotGameManager->OnGameStart();
  machine->GoNext();
  co_return;
}

Routine SlotMachineStateJackpotGameEnd::Enter(Ref<StateMachine> machine) {
  Hub().IsJackpotGame = false;
  slotMachineJackpotGameManager->OnGameEnd();
  machine->GoNext();
  co_return;
}

// --- bonus games --------------------------------------------------------------------------------

Routine SlotMachineStateBonusGameCheck::Enter(Ref<StateMachine> machine) {
  Branch(*machine, Hub().Result().IsWinBonus(), "IsWinBonus");
  co_return;
}

Routine SlotMachineStateBonusAward::Enter(Ref<StateMachine> machine) {
  // Saved before anything is shown, so a break from here on resumes at the bonus and not at the
  // stopped reels.
  Hub().SaveStep(SavedStep::kBonusWon);
  if (!UseFunc(Flag::NO_BONUSBGM)) Hub().sound->audioBgmSource->volume = 0;
  Hub().IsBonusGame = true;
  Hub().HideReserveSpin();
  Hub().interfaceManager->OnStartBonusGame();
  machine->GoNext();
  co_return;
}

Routine SlotMachineStateBonusGameStart::Enter(Ref<StateMachine> machine) {
  co_await Hub().bonusGameController->StartBonusGame();
  machine->GoNext();
}

// Without a bonus game, nothing would report the end of this state.
Routine SlotMachineStateBonusGameRun::Enter(Ref<StateMachine> machine) {
  if (!Hub().bonusGameController->bonusGameObject) machine->GoNext();
  co_return;
}

Routine SlotMachineStateBonusGameEnd::Enter(Ref<StateMachine> machine) {
  // Cleared before the wait, so the hub is already out of bonus mode while StopBonusGame runs.
  Hub().IsBonusGame = false;
  Hub().interfaceManager->OnStopBonusGame();
  co_await Hub().bonusGameController->StopBonusGame();
  machine->GoNext();
}

// --- free games ---------------------------------------------------------------------------------

Routine SlotMachineStateFreeGameCheck::Enter(Ref<StateMachine> machine) {
  Branch(*machine, Hub().Result().IsWinFree(), "IsWinFree");
  co_return;
}

Routine SlotMachineStateFreeAward::Enter(Ref<StateMachine> machine) {
  // Saved before the award is shown, and also under PHARAOH_FREE, where AwardFreeGames is skipped.
  Hub().SaveStep(SavedStep::kFreeWon);
  if (!UseFunc(Flag::PHARAOH_FREE)) co_await Hub().AwardFreeGames();
  // The music is silenced only when the main game wins the free games; if they are won during free
  // games, it plays on.
  if (!Hub().IsFreeGame) Hub().sound->audioBgmSource->volume = 0;
  machine->GoNext();
}

Routine SlotMachineStateFreeGameStart::Enter(Ref<StateMachine> machine) {
  co_await Hub().StartFreeGames();
  machine->GoNext();
}

Routine SlotMachineStateFreeGameResult::Enter(Ref<StateMachine>) {
  return Hub().freeGameController->StopFreeGame();
}

Routine SlotMachineStateFreeGameEnd::Enter(Ref<StateMachine> machine) {
  SlotGameController& hub = Hub();
  hub.IsFreeGame = false;
  hub.freeGameController->UseMainStrips();
  hub.interfaceManager->OnStopFreeGame();
  // Puts the winning main spin back as the current result and empties the saved one, so a later
  // entry cannot bring an old spin back. If nothing was saved, the current result stays.
  if (hub.SavedGameStartInfo) hub.Model().gameStartInfo = std::exchange(hub.SavedGameStartInfo, {});
  machine->GoNext();
  co_return;
}

}  // namespace client::legacy
