/*
 * Carries the free games from the switch of reels to the total at the end. The newer class
 * switches strips straight from FreeGameEnter, while the older one plays a cover and waits for
 * flags that its animation callbacks set. On the way out the shared FreeGameExit saves the result,
 * may run a multiplier game and then asks the hub for the result panel, whose closing comes back
 * through ShowResultCallback. In the older class that callback starts the exit cover, and the end
 * of the cover saves the last step.
 */
#include "slots/legacy/components/features/free_standard.h"

#include "slots/legacy/components/display/score_result.h"
#include "slots/legacy/host/animator_director.h"
#include "slots/legacy/host/in_game_network.h"
#include "slots/legacy/host/messages.h"
#include "slots/legacy/host/restore_record.h"
#include "slots/legacy/hub/hub.h"
#include "slots/legacy/records/game_info_extend.h"
#include "slots/legacy/reels/reel_event_standard.h"
#include "slots/legacy/themes/raruv_irazerev/free_game.h"
#include "slots/legacy/themes/vid_ur_oredidi/pearl_bonus.h"

namespace client::legacy {

FIELDS(SlotGameControllerFreeCommon, slotGameReelEventStandard, bonusStandard, introCoverBlind,
       outtroCoverBlind)
METHODS(SlotGameControllerFreeCommon, UseFreeStrips, UseMainStrips, ShowResultCallback)
FIELDS(SlotMachineGameControllerFreeStandard)
FIELDS(SlotGameControllerFreeStandard, pearlBonusGameManager, controllerMessage)
METHODS(SlotGameControllerFreeStandard, FreeGameEnterAnimationEnd, FreeGameExitAnimationEnd)

namespace {

// By value: a listener may take itself off the list.
void TellBlinds(std::vector<Ref<SceneObject>> blinds, std::string_view message) {
  // Empty entries in the list are skipped.
  for (Ref<SceneObject> blind : blinds)
    if (blind) blind->SendMessage(message);
}

}  // namespace

void SlotGameControllerFreeCommon::OnCreated() {
  if (!inGameNetwork) inGameNetwork = FindInScene<InGameNetwork>();
}

Routine SlotGameControllerFreeCommon::UseFreeStrips() {
  // The scatter event is stopped first and gets half a second before the free reels replace the
  // main ones. The blinds hear of it last, when the new reels are in place.
  slotGameReelEventStandard->StopEventFreeScatterMain();
  co_await Seconds(0.5);
  freeController->UseFreeReel();
  TellBlinds(introCoverBlind, "FreeStartBlind");
}

void SlotGameControllerFreeCommon::UseMainStrips() {
  freeController->UseMainReel();
  slotGameReelEventStandard->UseMainStrips();
  TellBlinds(outtroCoverBlind, "FreeEndBlind");
}

// Only what is shown: the flow stores the new count afterwards.
Routine SlotGameControllerFreeCommon::UpdateScatterEvent(float delayTime, int, int totalFreeCount,
                                                         bool isMain) {
  const int from = freeController->FreeGameCount;
  // The count glides only upwards and only during free games; otherwise the new total is shown at
  // once. From 5 to 8 over 2 seconds, the display reads 6 after 1 second, since 6.5 is cut to a
  // whole number.
  if (totalFreeCount > from && !isMain) {
    freeController->IsPlayingScatterEvent = true;
    for (float time = 0; time < delayTime;) {
      time += Clock::Delta();
      float shown = Lerp(static_cast<float>(from), static_cast<float>(totalFreeCount),
                         Clamp01(time / delayTime));
      Hub().interfaceManager->OnUpdateFreeGameCount(static_cast<int>(shown));
      co_await NextFrame();
    }
    freeController->IsPlayingScatterEvent = false;
  }
  // Sets the exact total, also when delayTime is 0 and the loop has not run.
  Hub().interfaceManager->OnUpdateFreeGameCount(totalFreeCount);
}

void SlotGameControllerFreeCommon::SaveFreeGame(const Bytes& freeGameData) {
  if (RestoreLevel::CurrentLevel() != RestoreLevel::Level::None)
    inGameNetwork->SendRestoreData(SavedStep::kFreeResult, freeGameData);
}

Routine SlotGameControllerFreeCommon::FreeGameExit() {
  const RestoreDataManager saved = Hub().restoreData;
  // A game restored at this very step has its data stored already, so it is not sent again.
  if (saved.restoreStep != SavedStep::kFreeResult) SaveFreeGame(saved.restoreData);
  // With data, a restored game is past the player's pick already.
  if (saved.restoreData.empty()) co_await StartFreeResultBonusGame();
  ShowResult();
}

Routine SlotGameControllerFreeCommon::StartFreeResultBonusGame() {
  if (!UseFunc(Flag::VOZIVAZIZERAREV_FREE)) co_return;
  std::vector<int> scores = SlotGameInfoExtend::GetFreeResultMultiplierList(Hub().Result());
  if (scores.empty()) co_return;
  // The first entry is not a multiplier. With an amount of 500 and multipliers 2 and 3 the newer
  // class sends 500, 2, 3, the older one 0, 2, 3.
  scores.insert(scores.begin(), FirstFreeResultScore());

  // The game reads its amount where others read the balance.
  SlotBonusGameInfo info(Hub().object, Hub().Result().AddFreeResultScore, 0, 0, 0,
                         std::move(scores));
  // Cleared before the message goes out, so that a game which ends at once is not missed. If
  // SendMessage returns false there is no wait.
  FreeResultBonusCallBack = false;
  if (bonusStandard->bonusController->bonusGameObject->SendMessage("StartFreeResultBonusGame", info,
                                                                   kRequireReceiver))
    co_await Until([this] { return FreeResultBonusCallBack; });
}

void SlotGameControllerFreeCommon::ShowResult() {
  using Panel = SlotScoreResultCommon;
  const int64_t total = freeController->FreeGameTotalScore,
                added = Hub().Result().AddFreeResultScore;
  // The places in this list are those of PARAMTYPE, so the branches below overwrite by index and
  // append further values only at the end.
  ValueList request{Panel::TYPE::NORMAL, object, "ShowResultCallback", total, true};
  zqDebug::Log(Format("FreeGameTotalScore::{0}", total));
  if (UseFunc(Flag::VOZIVAZIZERAREV_FREE)) {
    request[Panel::PARAMTYPE::SCORE] = total + added;
  } else if (UseFunc(Flag::VEZIROVOR_FREE)) {
    // With a total of 1000 and 200 added, the panel gets 1200 as the score, then "200" and "1000"
    // as texts. Only this branch also passes the added amount to money.
    request[Panel::PARAMTYPE::TYPE] = Panel::TYPE::VEZIROVOR;
    request[Panel::PARAMTYPE::SCORE] = total + added;
    request.emplace_back(std::to_string(added));
    request.emplace_back(std::to_string(total));
    Hub().money->AddScore(added, false);
  }
  Hub().OnScoreResult(request);
}

void SlotMachineGameControllerFreeStandard::ShowResultCallback() {
  Hub().SaveStep(SavedStep::kFreeResultShown);
}
int SlotMachineGameControllerFreeStandard::FirstFreeResultScore() const {
  return static_cast<int>(Hub().Result().AddFreeResultScore);
}

// --- the older machines

void SlotGameControllerFreeStandard::OnCreated() {
  Base::OnCreated();
  if (!raruvIrazerevFreeGame) raruvIrazerevFreeGame = FindInScene<RaruvIrazerevFreeGame>();
}

void SlotGameControllerFreeStandard::CaverAnimationActive(bool isActive) {
  // Without a cover the GUI animator is left as it is too.
  if (!freeCoverEvent) return;
  freeCoverEvent->object->SetActive(isActive);
  if (freeGUIEvent) freeGUIEvent->object->SetActive(isActive);
}

void SlotGameControllerFreeStandard::PlayCover(std::string_view trigger,
                                               std::string_view directorTrigger) {
  // A hide still pending from the last exit would switch the new cover off in the middle of its
  // animation.
  hiding_.Stop();
  CaverAnimationActive(true);
  // The machine's own cover goes before the director, which is asked only when there is none.
  if (freeCoverEvent)
    freeCoverEvent->SetTrigger(trigger);
  else if (Ref<SlotMachineAnimatorDirector> director = Hub().slotMachineAnimatorDirector)
    director->SlotMachineSetTrigger(directorTrigger);
  if (freeGUIEvent) freeGUIEvent->SetTrigger(trigger);
}

Routine SlotGameControllerFreeStandard::FreeGameEnter() {
  // The flag still holds the end of the last entry, so it is reset before the cover starts.
  freeGameEnterAnimationEnd = false;
  PlayCover("freeEnter", "cover_free_show");
  co_await Until([this] { return freeGameEnterAnimationEnd; });
}

void SlotGameControllerFreeStandard::FreeGameEnterAnimationEnd() {
  if (raruvIrazerevFreeGame) raruvIrazerevFreeGame->OnHideJackpot();
  freeGameEnterAnimationEnd = true;
}

Routine SlotGameControllerFreeStandard::FreeGameExit() {
  // Reset before the base routine, because showing the result there leads to the callback that
  // starts the exit cover.
  freeGameExitAnimationEnd = false;
  co_await Base::FreeGameExit();
  co_await Until([this] { return freeGameExitAnimationEnd; });
  // Runs on its own, so the flow goes on without waiting for the extra second.
  hiding_ = StartRoutine(HideCoverActive());
}

void SlotGameControllerFreeStandard::ShowResultCallback() {
  PlayCover("freeExit", "cover_free_hide");
}

void SlotGameControllerFreeStandard::FreeGameExitAnimationEnd() {
  if (raruvIrazerevFreeGame) raruvIrazerevFreeGame->OnShowJackpot();
  if (pearlBonusGameManager) pearlBonusGameManager->OnHidePaytable();
  // The step is saved before the flag lets FreeGameExit finish, so whatever follows the exit finds
  // it recorded.
  Hub().SaveStep(SavedStep::kFreeResultShown);
  freeGameExitAnimationEnd = true;
}

Routine SlotGameControllerFreeStandard::HideCoverActive() {
  co_await Seconds(1);
  CaverAnimationActive(false);
}

}  // namespace client::legacy
