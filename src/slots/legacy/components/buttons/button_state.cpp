/*
 * Switches the spin, bet and auto-spin controls on and off as the game moves from state to state.
 * The common class keeps the animator looks, the count-up and the five-of-a-kind wait, while each
 * generation supplies EnableSpin, IsReady and AutoStopObject and maps its own states to handlers.
 * Repeated reports of the same state are dropped, with begin and end remembered apart. In a manual
 * round the controls open at ready and lock at start, and the spin control may come back during
 * the award to skip the count-up.
 */
#include "slots/legacy/components/buttons/button_state.h"

#include "slots/legacy/components/buttons/bottom_bar.h"
#include "slots/legacy/components/buttons/button_base.h"
#include "slots/legacy/components/buttons/button_lists.h"
#include "slots/legacy/components/buttons/game_button.h"
#include "slots/legacy/components/buttons/machine_buttons.h"
#include "slots/legacy/components/features/five_of_kinds.h"
#include "slots/legacy/host/out_game.h"
#include "slots/legacy/hub/hub.h"
#include "slots/legacy/states/states.h"

namespace client::legacy {

FIELDS(SlotGameButtonStateCommon, spinActiveLimit, parameterNameStop, parameterNameSkip,
       parameterNameAuto, parameterNameHoldForAuto)
METHODS(SlotGameButtonStateCommon, OnEnableSpin, OnDisableSpin)
FIELDS(SlotMachineGameButtonState, parameterNameNormal, parameterNameDisable)
METHODS(SlotMachineGameButtonState, OnStateBegin, OnStateEnd)
FIELDS(SlotGameButtonState, gameController, slotGameButton)
METHODS(SlotGameButtonState, OnEnableSpinForce)

namespace {

using CommonButtons = SlotGameButtonStateCommon;
using NewerButtons = SlotMachineGameButtonState;
using OlderButtons = SlotGameButtonState;

void ShowLobbyInterface(bool show) { OutGameInterface::Instance().MainUIActive(show); }

}  // namespace

void CommonButtons::OnCreated() { slotGameFiveOfKinds = FindInScene<SlotGameFiveOfKinds>(); }

bool CommonButtons::IsAutoSpin() { return Hub().button->IsAutoSpin(); }
bool CommonButtons::IsLastAutoSpin() { return Hub().button->AutoSpinCount == 1; }
bool CommonButtons::IsFreeGame() { return Hub().IsFreeGame; }
bool CommonButtons::IsBonusGame() { return Hub().IsBonusGame; }
bool CommonButtons::BeFreeGame() { return Hub().Result().IsWinFree(); }
bool CommonButtons::BeBonusGame() { return Hub().Result().IsWinBonus(); }

void CommonButtons::SetLook(std::string_view parameter, bool value) {
  if (buttonSpinAnimator) buttonSpinAnimator->SetBool(parameter, value);
}

// The skip look is also taken off once auto spin is over; nothing else would remove it.
void CommonButtons::SetSkip(bool skip) {
  SetStop(false);
  SetLook(parameterNameAuto, IsAutoSpin());
  // Taking the look off is unconditional, but putting it on needs auto spin or a bonus game.
  // SetSkip(true) in a manual spin therefore only clears the stop and auto looks.
  if (!skip || IsAutoSpin() || IsBonusGame()) SetLook(parameterNameSkip, skip);
}

void CommonButtons::EnableBar(bool enable) {
  if (slotGameBottomUICanvasButtons) slotGameBottomUICanvasButtons->EnableAll(enable);
}

void CommonButtons::OnHelpButton(bool on) {
  if (IsReady()) EnableBar(on);
}

// It also comes back once auto spin is over, which the back key can end during a count-up.
void CommonButtons::AutoSpinButtonInOuttro(bool intro) {
  if ((intro || IsAutoSpin()) && !IsFreeGame() && !IsBonusGame()) MoveAutoStop(intro);
}

void CommonButtons::MoveAutoStop(bool intro) {
  constexpr float kBelowScreen = 500;
  // Both places are worked out from buttonAutoSpinPos and not from where the control is now, so
  // repeated calls do not add up: out is 500 below it, in is exactly on it.
  if (Ref<SceneObject> control = AutoStopObject())
    control->SetLocalPosition(buttonAutoSpinPos - Vec3(0, intro ? 0 : kBelowScreen));
}

bool CommonButtons::StartsReservedSpin() {
  // The looks and the stop control are put right even when a reserved spin follows. A result of
  // true means that the next spin has been started, so the caller must leave out the rest of its
  // ready handling, which would open the controls again.
  SetSkip(false);
  AutoSpinButtonInOuttro(true);
  if (!Hub().reserveSpin) return false;
  Hub().SlotGameStart();
  return true;
}

Routine CommonButtons::OnEnableSpinScore() {
  while (Hub().money->IsPlayingShowScore) {
    // Enabled anew in each frame, so a disable from elsewhere lasts at most until the next frame
    // while the score is still counting. If nothing is counting, the loop is passed over and the
    // control is just disabled.
    EnableSpin(true);
    co_await NextFrame();
  }
  EnableSpin(false);
}

Routine CommonButtons::OnAwardFiveOfKinds() {
  if (!slotGameFiveOfKinds || !slotGameFiveOfKinds->IsFiveOfKinds) co_return;
  // The control stays off through both waits, first for the five-of-a-kind display and then for
  // the share view. The callers decide about skipping only after that.
  EnableSpin(false);
  co_await While([this] { return slotGameFiveOfKinds->IsFiveOfKinds; });
  co_await While([] { return OutGameInterface::Instance().showShare; });
}

bool CommonButtons::HasNothingToSkip() {
  const SlotInfoGameStart& result = Hub().Result();
  // The order of the cases matters. A bonus, won or running, always gives true. Within free games,
  // a line score of 0 gives true, and a score of 50 gives false unless more free games were won.
  // In the main game, a win of free games is judged by its scatter score alone, before jackpot,
  // tournament and event are looked at.
  if (BeBonusGame() || IsBonusGame()) return true;
  if (IsFreeGame()) return BeFreeGame() || result.TotalLineScore <= 0;
  if (BeFreeGame()) return result.FreeScatterScore() == 0;
  const OutGameInterface& lobby = OutGameInterface::Instance();
  return lobby.WinJackpot() || lobby.WinTournament() || result.IsAnyGameOnlyEvent();
}

// --- the newer machines

void NewerButtons::OnCreated() {
  Base::OnCreated();
  slotMachineGameButton = FindInScene<SlotMachineGameButton>();
}

bool NewerButtons::IsReady() const {
  // Before the first state is reported, currentState is null and the flow counts as not ready.
  return currentState && currentState->GetClass().Is(SlotMachineStateMainReady::StaticClass());
}
Ref<SceneObject> NewerButtons::AutoStopObject() const {
  return buttonAutoSpinStop ? buttonAutoSpinStop->object : nullptr;
}

void NewerButtons::OnSpinButtonEnable(bool active) {
  if (!buttonSpin) return;
  buttonSpin->interactable = active;
  if (!buttonSpinAnimator) return;
  // A trigger stays set until a transition uses it. Without this reset, an opposite one still
  // waiting from an earlier call could fire later and leave the look at odds with interactable.
  buttonSpinAnimator->ResetTrigger(active ? parameterNameDisable : parameterNameNormal);
  buttonSpinAnimator->SetTrigger(active ? parameterNameNormal : parameterNameDisable);
}

void NewerButtons::Lock() {
  OnSpinButtonEnable(false);
  EnableBar(false);
}

void NewerButtons::OfferSkip() {
  // The bar stays locked while the spin control is on, so the player can skip but not change the
  // bet or other settings there.
  EnableBar(false);
  OnSpinButtonEnable(true);
}

void NewerButtons::OnStateBegin(Ref<StateMachine> machine) {
  currentState = machine->currentState;
  // The exchange stores the new state and compares the old one in one step. OnStateEnd has its own
  // memory, so the end of a state is not mistaken for a repeat of its beginning.
  if (std::exchange(currentStatePrev, currentState) == currentState) return;
  const StateMachine& flow = *machine;
  if (flow.IsIn<SlotMachineStateMainInit>()) {
    OnMainInit();
  } else if (flow.IsIn<SlotMachineStateMainReady>()) {
    OnMainReady();
  } else if (flow.IsIn<SlotMachineStateMainStart>()) {
    OnMainStart();
  } else if (flow.IsIn<SlotMachineStateGameRun>()) {
    Lock();
  } else if (flow.IsIn<SlotMachineStateBonusGameStart>() ||
             flow.IsIn<SlotMachineStateFreeGameStart>() ||
             flow.IsIn<SlotMachineStateJackpotGameStart>()) {
    OnFeatureStart();
  } else if (flow.IsIn<SlotMachineStateFreeAward>()) {
    if (!UseFunc(Flag::PHARAOH_FREE) && Hub().Result().FreeScatterScore() >= 1) OfferSkip();
  } else if (flow.IsIn<SlotMachineStateJackpotAward>()) {
    if (Hub().Result().IsWinJackpot()) OfferSkip();
  } else if (flow.IsIn<SlotMachineStateJackpotAwardDone>()) {
    // With a spin in reserve, the control is left as it is.
    if (!Hub().reserveSpin && Hub().Result().IsAnyWin()) OnDisableSpin();
  } else if (flow.IsIn<SlotMachineStateAwardPrize>()) {
    // Runs as a routine because it waits over several frames, which this call cannot do.
    StartRoutine(OnAwardPrize());
  } else if (flow.IsIn<SlotMachineStateAwardDone>()) {
    if (BeFreeGame()) OnDisableSpin();
  }
}

void NewerButtons::OnStateEnd(Ref<StateMachine> machine) {
  currentState = machine->currentState;
  if (std::exchange(currentStateNext, currentState) == currentState) return;
  if (machine->IsIn<SlotMachineStateBonusGameEnd>()) {
    OnFeatureEnd();
  } else if (machine->IsIn<SlotMachineStateFreeGameEnd>() ||
             machine->IsIn<SlotMachineStateJackpotGameEnd>()) {
    OnDisableSpin();
    OnFeatureEnd();
  }
}

void NewerButtons::OnMainInit() {
  Lock();
  slotMachineGameButton->SetTextLine();
  slotMachineButtonBet->SetBetMoney();
  if (buttonAutoSpin) buttonAutoSpin->QuitAutoSpinSetActive(false);
}

// Comes before the state spends the next auto spin: a count of 1 is the last spin.
void NewerButtons::OnMainReady() {
  if (StartsReservedSpin()) return;
  OnSpinButtonEnable(true);
  // During auto spin the bar stays locked between spins and only the spin control is enabled.
  if (!IsAutoSpin()) {
    EnableBar(true);
    SetHoldForAuto(true);
  }
  // With a count of 5 the stop control stays for the coming spins. With 1 it leaves now, since no
  // spin after the coming one is left to stop.
  if (buttonAutoSpin && (!IsAutoSpin() || IsLastAutoSpin())) {
    buttonAutoSpin->ButtonOuttro();
    buttonAutoSpin->OnEndAutoSpinClassic();
  }
  ShowLobbyInterface(true);
}

void NewerButtons::OnMainStart() {
  if (!IsAutoSpin())
    SetLook(parameterNameAuto, false);
  else if (buttonAutoSpin)
    buttonAutoSpin->UpdateAutoSpinCount();
  SetHoldForAuto(false);
  Lock();
  if (buttonAutoSpin) buttonAutoSpin->ListOuttro();
  HideBetEffect();
  slotMachineButtonBet->BetListOff();
  ShowLobbyInterface(false);
}

void NewerButtons::OnFeatureStart() {
  Lock();
  // Outside auto spin the stop control is not shown, so there is nothing to move out. Restoring a
  // free or bonus game also comes through here.
  if (buttonAutoSpin && IsAutoSpin()) buttonAutoSpin->ButtonOuttro();
}

void NewerButtons::OnFeatureEnd() {
  if (buttonAutoSpin) buttonAutoSpin->ButtonIntro();
}

Routine NewerButtons::OnAwardPrize() {
  co_await OnAwardFiveOfKinds();
  // With the default limit of 10, a score of 10 offers the skip and 9 does not. The lower bound of
  // 1 keeps a result without a win from offering it even if the limit is set to 0.
  if (Hub().Result().TotalLineScore >= std::max(spinActiveLimit, 1)) OfferSkip();
}

void NewerButtons::EndReelEventAll() {
  SetStop(false);
  if (HasNothingToSkip()) OnDisableSpin();
}

Routine NewerButtons::HideSkipButton() {
  AutoSpinButtonInOuttro(true);
  co_await NextFrame();
  SetSkip(false);
  // The flow may have reached ready during the frame waited above; disabling the control then
  // would undo what OnMainReady has just enabled.
  if (!IsReady()) OnDisableSpin();
}

void NewerButtons::HideBetEffect() { slotMachineButtonBet->HideBetEffect(); }

// --- the older machines

Ref<SceneObject> OlderButtons::AutoStopObject() const {
  return buttonAutoSpin ? buttonAutoSpin->object : nullptr;
}

void OlderButtons::OnDisabledButtonSpin(bool disabled) {
  if (buttonSpin) buttonSpin->SetDISABLED(disabled);
}

void OlderButtons::OnDisabledButtonBet(bool disabled) {
  if (buttonBet) buttonBet->SetDISABLED(disabled);
}

void OlderButtons::OnDisabledButtonExit(bool disabled) {
  if (buttonExit) buttonExit->SetDISABLED(disabled);
}

bool OlderButtons::SpinIsAvailable() const {
  return buttonSpin && buttonSpin->state != ButtonBase::BUTTON_STATE::DISABLE;
}

bool OlderButtons::IsReturnButtonSpin() {
  const SlotInfoGameStart& result = Hub().Result();
  if (!IsFreeGame() || result.WinEventInfo.empty()) return false;
  const std::vector<int64_t>& event = result.WinEventInfo[0];
  // The size is checked before the fields are read. For example, {2, 500} with a TotalScore of 500
  // gives true, while the same event with a TotalScore of 700 gives false.
  return event.size() >= 2 && event[0] == 2 && event[1] == result.TotalScore;
}

void OlderButtons::EnableAll(bool enable) {
  OnDisabledButtonSpin(!enable);
  OnDisabledButtonBet(!enable);
  OnDisabledButtonExit(!enable);
  EnableBar(enable);
}

void OlderButtons::LockBet() {
  OnDisabledButtonBet(true);
  EnableBar(false);
  if (buttonBetListBox) buttonBetListBox->CloseListBox();
}

void OlderButtons::CloseBetLists() {
  if (buttonBetListBox) buttonBetListBox->CloseListBox();
  if (buttonBetList) buttonBetList->CloseListBox();
}

void OlderButtons::SetState(SlotGameState state, bool start) {
  // Stored even for a repeated report, because IsReady reads it; only the handlers are held back
  // by the check below.
  currentState = state;
  if (std::exchange(start ? currentStatePrev : currentStateNext, state) == state) return;
  start ? OnRunStart(state) : OnRunEnd(state);
}

void OlderButtons::OnRunStart(SlotGameState state) {
  switch (state) {
    using enum SlotGameState;
    case Init: return EnableAll(false);
    case MainInit: return OnMainInit();
    case MainReady: return OnMainReady();
    case MainStart: return OnMainStart();
    case GameRun: EnableAll(false); return ShowLobbyInterface(false);
    case AwardPrize: StartRoutine(OnAwardPrize()); return;
    case AwardDone:
      if (BeFreeGame()) OnDisableSpin();
      return;
    case BonusStart:
    case FreeStart: return OnFeatureStart();
    case FreeAward:
      if (Hub().Result().FreeScatterScore() < 1) return;
      // Enabled directly and not through the count-up routine, so the control stays on until
      // something disables it.
      OnEnableSpinForce();
      return LockBet();
    default: return;
  }
}

void OlderButtons::OnRunEnd(SlotGameState state) {
  if (state == SlotGameState::FreeEnd) {
    OnDisableSpin();
    OnDisabledButtonBet(true);
    ShowLobbyInterface(false);
  }
  if (state == SlotGameState::FreeEnd || state == SlotGameState::BonusEnd)
    buttonAutoSpin->ButtonIntro();
}

// The lists count as open until they are set up, so that happens once.
void OlderButtons::OnMainInit() {
  slotGameButton->SetTextLine();
  if (buttonBetListBox) {
    // InitListBox and the bets are for the first pass only. A later one, such as OnRestoreMainInit
    // after the normal start, finds the list closed and leaves the bet alone.
    if (buttonBetListBox->IsActive) {
      buttonBetListBox->InitListBox();
      buttonBetListBox->SetBetMoney(Hub().money);
    }
    buttonBetListBox->CloseListBox();
  } else if (buttonBetList) {
    // Needs no check here, as InitListBox itself returns when the list is closed.
    buttonBetList->InitListBox(Hub());
  }
}

void OlderButtons::OnRestoreMainInit() { OnMainInit(); }

void OlderButtons::OnMainReady() {
  if (StartsReservedSpin()) return;
  if (!IsAutoSpin()) {
    EnableAll(true);
    SetHoldForAuto(true);
  }
  // A count of 1 means that the coming spin is the last, so the stop control leaves before it.
  if (!IsAutoSpin() || IsLastAutoSpin()) buttonAutoSpin->ButtonOuttro();
  ShowLobbyInterface(true);
}

void OlderButtons::OnMainStart() {
  if (IsAutoSpin())
    buttonAutoSpin->UpdateAutoSpinCount();
  else
    SetLook(parameterNameAuto, false);
  SetHoldForAuto(false);
  EnableAll(false);
  buttonAutoSpin->ListOuttro();
  CloseBetLists();
  HideBetEffect();
  ShowLobbyInterface(false);
}

void OlderButtons::OnFeatureStart() {
  // Locks the controls itself, because a restored free or bonus game enters here without passing
  // through OnMainStart.
  OnDisableSpin();
  LockBet();
  if (IsAutoSpin()) buttonAutoSpin->ButtonOuttro();
  ShowLobbyInterface(false);
}

Routine OlderButtons::OnAwardPrize() {
  co_await OnAwardFiveOfKinds();
  // The limit works as on the newer machines but is held against TotalAwardScore.
  // IsReturnButtonSpin can still refuse the skip during free games.
  if (Hub().Result().TotalAwardScore() < std::max(spinActiveLimit, 1) || IsReturnButtonSpin())
    co_return;
  EnableBar(false);
  OnEnableSpinForce();
}

void OlderButtons::EndReelEventAll() {
  // Unlike on the newer machines, the stop look stays when there is something to skip.
  if (!HasNothingToSkip()) return;
  SetStop(false);
  OnDisableSpin();
}

Routine OlderButtons::HideSkipButton() {
  OnDisableSpin();
  AutoSpinButtonInOuttro(true);
  // The skip look goes one frame after the control was disabled and the stop control moved.
  co_await NextFrame();
  SetSkip(false);
}

void OlderButtons::HideBetEffect() {
  if (buttonBetListBox) buttonBetListBox->HideBetEffect();
  if (buttonBetList) buttonBetList->HideBetEffect();
}

}  // namespace client::legacy
