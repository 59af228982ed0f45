/*
 * Leads into a bonus game and out of it again. The start hides the reel strips, saves the step and
 * sends the game object a message with the amounts, the result and the animator that stands in for
 * the character; if nobody takes it, the bonus is ended instead. The stop shows the strips, saves
 * the next step and brings the character back. Newer machines do this directly, while older ones
 * play a cover around it and wait for its animation to call the matching end method.
 */
#include "slots/legacy/components/features/bonus_standard.h"

#include "slots/legacy/components/display/score_result.h"
#include "slots/legacy/components/display/stage.h"
#include "slots/legacy/host/animator_director.h"
#include "slots/legacy/host/in_game_network.h"
#include "slots/legacy/host/restore_record.h"
#include "slots/legacy/hub/hub.h"
#include "slots/legacy/loading/resource_finder.h"
#include "slots/legacy/reels/reel_manager.h"
#include "slots/legacy/states/states.h"
#include "slots/legacy/themes/raruv_irazerev/free_game.h"

namespace client::legacy {

FIELDS(SlotGameControllerBonusCommon, startAutoPlayMessage, slotMachineAnimatorDirector)
METHODS(SlotGameControllerBonusCommon, SendMessageOnGameEnd)
FIELDS(SlotMachineGameControllerBonusStandard)
FIELDS(SlotGameControllerBonusStandard)
METHODS(SlotGameControllerBonusStandard, BonusGameEnterAnimationEnd, BonusGameExitAnimationEnd)

void SlotGameControllerBonusCommon::OnCreated() {
  inGameNetwork = FindInScene<InGameNetwork>();
  characterManager = FindInScene<CharacterManager>();
}

void SlotGameControllerBonusCommon::SaveBonusGame(const Bytes& bonusGameData) {
  // At level None nothing is sent, so the progress of the game is not kept.
  if (RestoreLevel::CurrentLevel() != RestoreLevel::Level::None)
    inGameNetwork->SendRestoreData(SavedStep::kBonusRunning, bonusGameData);
}

void SlotGameControllerBonusCommon::StartAutoPlay() {
  bonusController->bonusGameObject->SendMessage(startAutoPlayMessage, {}, kRequireReceiver);
}

void SlotGameControllerBonusCommon::SendMessageOnGameEnd() {
  // The object may be missing here, since LaunchGame also ends a bonus that has none; a receiver
  // is not required either.
  if (Ref<SceneObject> game = bonusController->bonusGameObject)
    game->SendMessage("SendMessageOnGameEnd");
}

void SlotGameControllerBonusCommon::FindMainReelManager() {
  // Looked up on first use and kept from then on.
  if (!mainReelManager) mainReelManager = &Hub().reelManager->Main();
}

void SlotGameControllerBonusCommon::SwitchStrips(bool isActive, float delay) {
  FindMainReelManager();
  switching_.Stop();  // a short bonus must not be followed by the hiding that its start has ordered
  switching_ = StartRoutine(mainReelManager->ChangeReelStripsActive(isActive, delay));
}

void SlotGameControllerBonusCommon::LaunchGame(std::vector<double> extra) {
  // Saved before the game is looked for, so a bonus whose game is missing passes through this step
  // as well.
  Hub().SaveStep(SavedStep::kBonusRunning);
  Ref<SceneObject> game = bonusController->bonusGameObject;
  if (!game) {
    zqDebug::LogError("BonusGameObject is not exist.");
    StartRoutine(EndMissingGame());
    return;
  }
  zqDebug::Log("Bonus Game Start : " +
               ArrayExtensions::ToString(Hub().Result().BonusGameInfo, ", "));
  zqDebug::Log(Format("money.BetPerLine : {0}", Hub().money->betPerLine));
  // False means that no component took the message. The bonus then ends just as if the object were
  // missing, so that the machine does not wait for a game that never started.
  if (!game->SendMessage(bonusController->startBonusGameMessage, GameInfo(std::move(extra)),
                         kRequireReceiver))
    StartRoutine(EndMissingGame());
}

SlotBonusGameInfo SlotGameControllerBonusCommon::GameInfo(std::vector<double> extra) {
  const SlotGameMoneyBase& money = *Hub().money;
  const SlotInfoGameStart& result = Hub().Result();
  return {Hub().object,     money.PlayPoint,
          money.WinPoint,   money.BetMoney(),
          money.betPerLine, result.BonusGameInfo,
          std::move(extra), StartInteraction(result.BonusGameType())};
}

// The server has paid the bonus anyway: its end answer brings the balance.
Routine SlotGameControllerBonusCommon::EndMissingGame() {
  // Where Hub().machine is set the wait is over at once and the flow is not asked. Otherwise the
  // end is held back until the flow has reached the running bonus, the state that the end belongs
  // to.
  co_await Until(
      [] { return Hub().machine || Hub().stateMachine->IsIn<SlotMachineStateBonusGameRun>(); });
  Hub().OnBonusGameEnd();
}

Ref<Animator> SlotGameControllerBonusCommon::StartInteraction(int bonusType) {
  if (!characterManager || !characterManager->interaction) return {};
  // The child is found by the number as text: type 3 looks for a child named "3".
  Ref<SceneObject> holder = characterManager->interaction->Find(std::to_string(bonusType));
  Ref<Animator> animator =
      holder ? SlotResourceFinder::GetCheckFinderComponent<Animator>(holder) : nullptr;
  // Nothing has been changed up to here, so a type without a child or animator leaves the
  // character in view.
  if (!animator) return {};
  characterManager->HideCharacter();
  characterManager->interactionAnimator = animator;
  holder->SetActive(true);
  return animator;
}

void SlotGameControllerBonusCommon::RestoreCharacter() {
  // The animator stays set after the first interaction; a later call merely sets the same two
  // states again.
  if (!characterManager || !characterManager->interaction || !characterManager->interactionAnimator)
    return;
  characterManager->ShowCharacter();
  characterManager->interactionAnimator->object->SetActive(false);
}

// --- the newer machines

void SlotMachineGameControllerBonusStandard::OnCreated() {
  Base::OnCreated();
  slotMachineScoreResult = FindInScene<SlotMachineScoreResult>();
}

Routine SlotMachineGameControllerBonusStandard::StartBonusGame() {
  Hub().reelEvent->StopEventBonusScatter(Hub().Model());
  // The classic machines keep their strips in view longer. The change runs on its own, so the
  // launch does not wait for it.
  if (!UseFunc(Flag::NO_CHANGEREELSTRIPS)) SwitchStrips(false, UseFunc(Flag::CLASSIC) ? 3 : 1);
  // Ends as soon as the game is launched, not when it is over.
  co_return LaunchGame({});
}

Routine SlotMachineGameControllerBonusStandard::StopBonusGame() {
  // The result panel finishes its request before the game object hears of the end.
  if (slotMachineScoreResult) slotMachineScoreResult->ResultAniamtionEnd();
  SendMessageOnGameEnd();
  if (!UseFunc(Flag::NO_CHANGEREELSTRIPS)) SwitchStrips(true, 0);
  Hub().SaveStep(SavedStep::kBonusOver);
  co_return RestoreCharacter();
}

// --- the older machines

void SlotGameControllerBonusStandard::OnCreated() {
  Base::OnCreated();
  raruvIrazerevFreeGame = FindInScene<RaruvIrazerevFreeGame>();
}

void SlotGameControllerBonusStandard::CoverAnimationActive(bool isActive) {
  if (bonusCoverEvent) bonusCoverEvent->object->SetActive(isActive);
}

bool SlotGameControllerBonusStandard::PlayCover(std::string_view trigger,
                                                std::string_view directorTrigger) {
  // A hiding ordered by the last exit would otherwise switch off this cover, if the next bonus
  // starts within its second.
  hiding_.Stop();
  CoverAnimationActive(true);
  if (bonusCoverEvent)
    bonusCoverEvent->SetTrigger(trigger);
  else if (slotMachineAnimatorDirector)
    slotMachineAnimatorDirector->SlotMachineSetTrigger(directorTrigger);
  // False means that no animation will report its end, so the caller has to call the end method
  // itself.
  return bonusCoverEvent || slotMachineAnimatorDirector;
}

Routine SlotGameControllerBonusStandard::StartBonusGame() {
  // Cleared before the cover is played: without a cover the end method sets its flag right inside
  // the next call, and clearing it later would leave the wait below without an end.
  bonusGameEnterAnimationEnd = bonusGameExitAnimationEnd = false;
  if (!PlayCover("bonusEnter", "cover_bonus_show")) BonusGameEnterAnimationEnd();
  co_await Until([this] { return bonusGameEnterAnimationEnd; });
}

// Called by the cover's animation, or directly where there is none. The real start of the bonus
// lies here, behind the cover, and the flag comes last so that StartBonusGame goes on only after
// the launch.
void SlotGameControllerBonusStandard::BonusGameEnterAnimationEnd() {
  if (raruvIrazerevFreeGame) raruvIrazerevFreeGame->OnHideJackpot();
  Hub().reelEvent->StopEventBonusScatter(Hub().Model());
  SwitchStrips(false, 1);
  std::vector<double> extra;
  // Without the flag the list stays empty, and the game gets no extra values.
  if (UseFunc(Flag::RARUVIRAZEREV_FREE)) extra = Hub().Model().winJackpot;
  for (double value : extra) zqDebug::Log(Format("winJackpotObject value: {0}", value));
  LaunchGame(std::move(extra));
  bonusGameEnterAnimationEnd = true;
}

Routine SlotGameControllerBonusStandard::StopBonusGame() {
  bonusGameExitAnimationEnd = false;
  if (!PlayCover("bonusExit", "cover_bonus_hide")) BonusGameExitAnimationEnd();
  // The strips return and the step is saved while the cover still plays; only the end of the
  // routine waits for it.
  SwitchStrips(true, 0);
  Hub().SaveStep(SavedStep::kBonusOver);
  co_await Until([this] { return bonusGameExitAnimationEnd; });
  // Not waited for, so the bonus is over a second before the cover goes. The handle is kept for
  // PlayCover to stop it.
  hiding_ = StartRoutine(HideCoverActive());
}

void SlotGameControllerBonusStandard::BonusGameExitAnimationEnd() {
  // A bonus inside free games leaves the jackpot hidden, though the entry hides it in either case.
  if (raruvIrazerevFreeGame && !Hub().IsFreeGame) raruvIrazerevFreeGame->OnShowJackpot();
  RestoreCharacter();
  bonusGameExitAnimationEnd = true;
}

Routine SlotGameControllerBonusStandard::HideCoverActive() {
  co_await Seconds(1);
  CoverAnimationActive(false);
}

}  // namespace client::legacy
