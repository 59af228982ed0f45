/*
 * Takes a free game series from the choice of direction to the end of the pearl bonus.
 * VidUrOredidiFreeGameStart gets the direction from an arrow, the countdown or a saved record and
 * hands it to the extension that fills the request and to the one that drives the spins.
 * VidUrOredidiFreeGameRun prepares its managers anew for each free spin, and
 * VidUrOredidiFreeGameEnd cleans up and waits for the bonus. A restore calls the same Init methods
 * directly, and its two flags tell the extensions what to skip.
 */
#include "slots/legacy/themes/vid_ur_oredidi/free_game.h"

#include "slots/legacy/bonus/hosted/auto_touch.h"
#include "slots/legacy/components/display/stage.h"
#include "slots/legacy/features/cells.h"
#include "slots/legacy/host/in_game_network.h"
#include "slots/legacy/hub/hub.h"
#include "slots/legacy/reels/reel_manager.h"
#include "slots/legacy/themes/design_lookup.h"
#include "slots/legacy/themes/vid_ur_oredidi/effects.h"
#include "slots/legacy/themes/vid_ur_oredidi/pearl_bonus.h"

namespace client::legacy {

FIELDS(VidUrOredidiGameStart)
METHODS(VidUrOredidiGameStart, OnReelMovingDirection)
FIELDS(VidUrOredidiFreeGameStart, vidUrOredidiRestoreInit, vidUrOredidiManager)
METHODS(VidUrOredidiFreeGameStart, OnFreeMovingSelect, OnFreeGameEnd)
FIELDS(VidUrOredidiFreeGameRun, vidUrOredidiManager)
METHODS(VidUrOredidiFreeGameRun, OnReelMovingDirection, OnStopReelSpin, OnStopReelSpinAll,
        OnFreeGameEnd)
FIELDS(VidUrOredidiFreeGameEnd, vidUrOredidiRestoreInit, vidUrOredidiFreeGameRun,
       vidUrOredidiFreeGameStart)
METHODS(VidUrOredidiFreeGameEnd, OnPearlBonusGameEnd)
FIELDS(VidUrOredidiRestoreInit, vidUrOredidiGameStart, vidUrOredidiFreeGameStart,
       vidUrOredidiFreeGameRun, vidUrOredidiFreeGameEnd)

// --- the request

Routine VidUrOredidiGameStart::Enter(Ref<SlotGameStateBase>) {
  Init();
  co_await NextFrame();
}

void VidUrOredidiGameStart::Init() {
  // Set on each entry, so that an ordinary spin after the series goes back to AFTER_SPIN.
  Hub().machine->startLogicTiming =
      Hub().IsFreeGame ? StartLogicTiming::BEFORE_SPIN : StartLogicTiming::AFTER_SPIN;
  if (Hub().IsFreeGame)
    Hub().logic->gameOption.SetOption(
        {SlotGameOption::GOD_FREE_DIR, reelDisrection == ReelDirection::UP});
}

// --- the choice

Routine VidUrOredidiFreeGameStart::Exit(Ref<SlotGameStateBase>) {
  // The step is saved before the player is asked; GameDirection asks again if its record holds no
  // direction yet.
  Hub().SaveStep(SavedStep::kDragonFreeStart);
  co_await Init();
}

Routine VidUrOredidiFreeGameStart::Init() {
  const bool isRestore = vidUrOredidiRestoreInit->isRestore;
  Ref<MultistepStoBehaviour> countdown = GetComponent<MultistepStoBehaviour>();
  if (!countdown) countdown = object->AddComponent<MultistepStoBehaviour>();
  // The upper bound 3 is exclusive: the countdown answers "1" or "2", which OnFreeMovingSelect
  // reads as down and up.
  countdown->SendInterfaceStartMessage("OnFreeMovingSelect", kSavedDown, kSavedUp + 1);
  // Still true from an earlier series, it would make OnFreeMovingSelect ignore the answer and end
  // the wait below at once.
  isMovingSelectEnd = false;
  if (!parentVidUrOredidiFreeGame)
    parentVidUrOredidiFreeGame = SceneObject::Create("VidUrOredidiFreeGameStartView", object);

  for (Ref<VidUrOredidiManager> manager : vidUrOredidiManager) {
    manager->Init(Design::At("FreeGame"), FreeReels().reelStripsList, parentVidUrOredidiFreeGame);
    manager->MoveSelectBtn();
    // The arrows' manager is told by its object's name. MoveSelectBtn has shown the arrows without
    // touch; they take touches once the fade is over.
    if (manager->object->name == "SelectUpAndDown" && !isRestore) {
      co_await FadeIn();
      manager->TouchMoveSelect();
    }
  }
  if (isRestore) {
    // The saved direction takes the same path as a touch, which also stops the countdown started
    // above.
    OnFreeMovingSelect(CheckSaveData(vidUrOredidiRestoreInit->gameData));
  } else {
    co_await Until([this] { return isMovingSelectEnd; });
    ButtonSaveData();
  }
  // Runs once the direction is settled, since GameTimeStep hides the arrows. The bet goes in first
  // because the pay table writes its texts from it in that same step.
  for (Ref<VidUrOredidiManager> manager : vidUrOredidiManager) {
    manager->SetBetMoney(Hub().money->BetMoney(), Hub().money->SelectLine);
    StartRoutine(manager->GameTimeStep());
  }
  if (!isRestore) co_await FadeIn();
  FindInScene<CharacterManager>()->HideCharacter();
}

Routine VidUrOredidiFreeGameStart::FadeIn() {
  return VidUrOredidiFadeEffect::FadeInOut(parentVidUrOredidiFreeGame, true, 1);
}

void VidUrOredidiFreeGameStart::OnFreeMovingSelect(std::string_view value) {
  GetComponent<MultistepStoBehaviour>()->SendInterfaceEndMessage();
  // The first answer wins. An arrow and the countdown can both report, and the later one must not
  // change a direction already handed on.
  if (std::exchange(isMovingSelectEnd, true)) return;
  // All other values, "down" and "1" among them, mean down.
  reelDisrection = value == "up" || value == "2" ? ReelDirection::UP : ReelDirection::DOWN;
  FindInScene<VidUrOredidiGameStart>()->OnReelMovingDirection(reelDisrection);
  FindInScene<VidUrOredidiFreeGameRun>()->OnReelMovingDirection(reelDisrection);
}

void VidUrOredidiFreeGameStart::ButtonSaveData() const {
  if (RestoreLevel::CurrentLevel() == RestoreLevel::Level::None) return;
  // The record is a single byte, 2 for up and 1 for down, which CheckSaveData reads back.
  FindInScene<InGameNetwork>()->SendRestoreData(
      SavedStep::kDragonFreeStart, {reelDisrection == ReelDirection::UP ? kSavedUp : kSavedDown});
}

std::string VidUrOredidiFreeGameStart::CheckSaveData(const Bytes& data) {
  // An empty record counts as down, and the hub's copy is filled to match.
  if (data.empty()) Hub().restoreData.restoreData = {kSavedDown};
  return !data.empty() && data[0] == kSavedUp ? "up" : "down";
}

void VidUrOredidiFreeGameStart::OnFreeGameEnd() {
  for (Ref<VidUrOredidiManager> manager : vidUrOredidiManager) manager->End();
}

// --- the spins

Routine VidUrOredidiFreeGameRun::Enter(Ref<SlotGameStateBase>) {
  if (!Hub().IsFreeGame) co_return;
  // The view exists from the first free spin on, so its presence means that an earlier spin has to
  // be cleared before the next is prepared.
  if (parentVidUrOredidiFreeGame) OnFreeGameEnd();
  co_await Init();
}

Routine VidUrOredidiFreeGameRun::Prepare(bool isRestore) {
  Ref<ReelManager> reels = &FreeReels();
  reels->ResetAnticipation();  // a break that came too late would cancel the delays of this spin
  // OnFreeGameEnd takes this entry out again; without that, each spin would add another and every
  // stop would be reported several times.
  reels->OnSendMessageTargets.push_back(object);
  if (!parentVidUrOredidiFreeGame)
    parentVidUrOredidiFreeGame = SceneObject::Create("VidUrOredidiFreeGameRunView", object);
  // The managers are prepared one after another. Each needs its direction and references before it
  // takes the belts of the result, and a restore event follows its first time step.
  for (Ref<VidUrOredidiManager> manager : vidUrOredidiManager) {
    manager->reelDisrection = reelDisrection;
    manager->Init(Design::At("FreeGame"), reels->reelStripsList, parentVidUrOredidiFreeGame);
    manager->SetStickyBeltInfo(Hub().Result().WinEventInfo);
    manager->SetReelDelaySymbol();
    co_await manager->GameTimeStep();
    if (isRestore) manager->SetRestoreEvent();
  }
  // Set last, so that OnFixedFrame does not update managers that are still being prepared.
  isTransitionStart = true;
  co_await NextFrame();
}

void VidUrOredidiFreeGameRun::OnFixedFrame() {
  if (!isTransitionStart) return;
  for (Ref<VidUrOredidiManager> manager : vidUrOredidiManager) manager->GameUpdate();
}

void VidUrOredidiFreeGameRun::OnStopReelSpin() {
  // Counted before the call, so the managers hear 1 for the first reel that stops.
  // OnStopReelSpinAll sets the count back to 0.
  ++effectLineCount;
  for (Ref<VidUrOredidiManager> manager : vidUrOredidiManager)
    StartRoutine(manager->StopReelLine(effectLineCount));
}

void VidUrOredidiFreeGameRun::OnFreeGameEnd() {
  // Stops the updates before the managers are taken down. The reels then go back to travelling
  // down, whatever was chosen.
  isTransitionStart = false;
  SetMoveSelectReel(FreeReels().reelStripsList, ReelDirection::DOWN);
  for (Ref<VidUrOredidiManager> manager : vidUrOredidiManager) {
    manager->End();
    manager->SetReelResetSymbol();
  }
  std::erase(FreeReels().OnSendMessageTargets, object);
}

void VidUrOredidiFreeGameRun::SetMoveSelectReel(const ReelList& reels, ReelDirection direction) {
  for (const Ref<ReelStripsSprite>& reel : reels) reel->moveDirection = direction;
}

// --- the end

Routine VidUrOredidiFreeGameEnd::Enter(Ref<SlotGameStateBase>) {
  Hub().sound->StopBgm();
  // A restore straight into the bonus has prepared no spins, so there is nothing to end here, just
  // the character to hide.
  if (vidUrOredidiRestoreInit->isGoPearBonusGame) {
    FindInScene<CharacterManager>()->HideCharacter();
  } else {
    vidUrOredidiFreeGameRun->OnFreeGameEnd();
    vidUrOredidiFreeGameStart->OnFreeGameEnd();
  }
  if (auto bonus = FindInScene<VidUrOredidiPearlBonusGameManager>(); bonus && bonus->IsSetUp()) {
    // Cleared before the bonus starts: a bonus with nothing to play may report its end at once,
    // and clearing the flag afterwards would leave the wait below without an end.
    isPearlBonusGameEnd = false;
    StartRoutine(bonus->OnPearlBonusGameStart(Hub()));
    co_await Until([this] { return isPearlBonusGameEnd; });
  } else {  // the design lacks a part of the bonus, which the finder has reported
    VidUrOredidiPearlBonusGameManager::PayRemainder(Hub());
  }
  // Left set, these would make the next series skip the choice or its cleanup.
  vidUrOredidiRestoreInit->isGoPearBonusGame = vidUrOredidiRestoreInit->isRestore = false;
  FindInScene<CharacterManager>()->ShowCharacter();
}

// --- the restore

Routine VidUrOredidiRestoreInit::Init(RestoreDataManager record) {
  // Keeps an extension that is already assigned and searches the children just for those that are
  // not.
  auto fill = [this]<class T>(Ref<T>& extension) {
    if (!extension) extension = object->GetComponentInChildren<T>();
  };
  fill(vidUrOredidiGameStart);
  fill(vidUrOredidiFreeGameStart);
  fill(vidUrOredidiFreeGameRun);
  fill(vidUrOredidiFreeGameEnd);
  // Stored before the dispatch, because the steps below judge by its length and the choice reads
  // its first byte.
  gameData = record.restoreData;
  // A started or stopped spin implies that the direction was chosen, so the player is not asked. A
  // step without a case here restores nothing.
  switch (record.restoreStep) {
    case SavedStep::kSpinStarted: co_await GameRun(); break;
    case SavedStep::kReelsStopped:
    case SavedStep::kFreeWon: co_await GameRunAwardPrize(); break;
    case SavedStep::kDragonFreeStart: co_await GameDirection(); break;
    case SavedStep::kPearlBonus: co_await GamePearlBonus(); break;
    case SavedStep::kFreeResult: co_await GameResult(); break;
  }
}

Routine VidUrOredidiRestoreInit::ResumeSpins(bool hasChosen) {
  isRestore = hasChosen;
  isGoPearBonusGame = false;
  if (!hasChosen) Hub().OnShowRestore(false);  // the loading screen would cover the arrows
  // This order matters: the first Init settles the direction, the second puts it into the request,
  // and RestoreInit gives it to the managers. isRestore has to be set before all three.
  co_await vidUrOredidiFreeGameStart->Init();
  vidUrOredidiGameStart->Init();
  co_await vidUrOredidiFreeGameRun->RestoreInit();
}

Routine VidUrOredidiRestoreInit::GamePearlBonus() {
  // A single byte is just the direction; a longer record also tells how far the bonus had come.
  isRestore = gameData.size() > 1;
  isGoPearBonusGame = true;
  co_await NextFrame();
}

Routine VidUrOredidiRestoreInit::GameResult() {
  Ref<VidUrOredidiReelManager> pearlReels = FindInScene<VidUrOredidiReelManager>();
  co_await pearlReels->ReelManagerActive(true, 1);
  pearlReels->ChangePosition(true);
}

}  // namespace client::legacy
