/*
 * Runs the bonus game as a chain of states, from reading the result through the spins to the
 * result panel. The outcome and the total are known at the start; the spins play them out. Some
 * states start the next one themselves, while others end and wait for a message: DoStop for the
 * reels, and the first level, a restored game and LevelUp for the clip that calls PayTableOn.
 * currentProcessValue selects the spin that Spin() returns, and progress is saved as each spin
 * begins.
 */
#include "slots/legacy/themes/zevad_azuviz/free_game.h"

#include "slots/legacy/bonus/bonus_game.h"
#include "slots/legacy/components/buttons/game_button.h"
#include "slots/legacy/components/buttons/machine_buttons.h"
#include "slots/legacy/components/display/sound_standard.h"
#include "slots/legacy/host/animator_director.h"
#include "slots/legacy/hub/hub.h"
#include "slots/legacy/records/game_info_extend.h"

namespace client::legacy {

// OnAddScoreIsEnd and OnScoreResultIsEnd are also passed as strings further down, so a rename must
// change those too.
FIELDS(ZevadAzuvizGameState)
FIELDS(ZevadAzuvizFreeGameManager)
METHODS(ZevadAzuvizFreeGameManager, StartBonusGame, RestartBonusGame, OnStopReelSpin,
        OnStopReelSpinAll, OnAddScoreIsEnd, OnScoreResultIsEnd, SendMessageOnGameEnd, PayTableOn,
        PayTableOff, LevelAnimationEnd)

void ZevadAzuvizFreeGameManager::ZevadAzuvizFreeGameInit() {
  slotMachineGameButton = FindInScene<SlotMachineGameButton>();
  slotSpinButton = FindInScene<SlotMachineLongPressButton>();
}

Routine ZevadAzuvizFreeGameManager::Do(GameState state) {
  using Self = ZevadAzuvizFreeGameManager;
  // Indexed by the value of GameState, so the order must match the enum: AwardCheck is 5 and finds
  // DoAwardCheck.
  static constexpr std::array kRoutines{
      &Self::DoInit,       &Self::DoRestoreInit, &Self::DoReady,    &Self::DoSpin,  &Self::DoStop,
      &Self::DoAwardCheck, &Self::DoAwardPrize,  &Self::DoAwardEnd, &Self::DoResult};
  return (this->*kRoutines.at(static_cast<size_t>(state)))();
}

// --- the start ----------------------------------------------------------------------------------

void ZevadAzuvizFreeGameManager::ReadGame() {
  // Shared by a new and a restored game. It needs the buttons that ZevadAzuvizFreeGameInit finds,
  // and takes over the spin button until DoResult hands it back.
  const SlotInfoGameStart& result = Hub().Result();
  betMoney = Hub().money->BetMoney();
  totalScore = result.BonusGameScore() * betMoney;
  gameType = result.BonusGameType();
  freeGameInfo = ZevadAzuvizFreeGameInfo::Prepare(
      SlotGameInfoExtend::GetZevadAzuvizBonusSymbolList(result).value(), gameType, betMoney);
  currentProcessValue = currentSpinCount = currentLevel = 0;
  // An unknown game type leaves this list empty, and the pay table is then not filled.
  payTableScores.clear();
  if (gameType >= 0 && gameType < std::ssize(paytables))
    payTableScores = paytables[gameType]->GetComponentsInChildren<CasinoString>(true);
  slotSpinButton->onClick.Clear();
  slotSpinButton->onClick.Add(this, &ZevadAzuvizFreeGameManager::SpinButtonTouch);
}

Routine ZevadAzuvizFreeGameManager::DoInit() {
  ReadGame();
  isResult = false;
  restoreDataB.clear();
  if (freeGameInfo.empty()) {  // a list without spins is only paid
    BonusGame::AddAtOnce(totalScore);
    co_return SetState(GameState::Result);
  }
  // Raises the level from 0 to 1, which the camera in InitDisplays relies on. The game goes on
  // when the clip reports LevelAnimationEnd(1).
  EventAnimationCharacter();
  InitDisplays();
}

void ZevadAzuvizFreeGameManager::CurrentReelInfoReady() {
  ZevadAzuvizReelManager& reels = *zevadAzuvizReelManager;
  reels.reelManager->SetReelStrips(reels.ChangeReelStrips(gameType));
  reels.reelManager->InitReelPosition();
  reels.ReelStripListSetActive(true);
  SetActiveCamera(true);
}

void ZevadAzuvizFreeGameManager::LevelAnimationEnd(int value) {
  isLevel = true;
  // For later levels the flag is enough, as LevelUp is waiting for it.
  if (value != 1) return;
  CurrentReelInfoReady();
  zevadAzuvizReelManager->ReelChange();
  EventAnimationPayTable(true);
}

// --- a spin -------------------------------------------------------------------------------------

Routine ZevadAzuvizFreeGameManager::DoReady() {
  zevadAzuvizReelManager->ReelSelectSymbol(Spin().winInfo);
  // After a level-up the camera is still off, so it moves to its new place unseen.
  InitCamera();
  SetActiveCamera(true);
  co_await NextFrame();
  SetState(GameState::Spin);
}

Routine ZevadAzuvizFreeGameManager::DoSpin() {
  // Saved before the reels turn, so a game that breaks off during this spin plays it again.
  OnSaveBonusGame(currentProcessValue);
  SlotSpinButtonDisable(false);
  zevadAzuvizReelManager->ReelSpinStart();
  ++currentSpinCount;
  SetValueUnderCount();
  co_await NextFrame();
  SetState(GameState::Stop);
}

Routine ZevadAzuvizFreeGameManager::DoStop() {
  // The third reel's extra time must be set before the reels are told to stop.
  if (std::ranges::count(Spin().isROT, true) > 0)
    zevadAzuvizReelManager->reelManager->Reel(2).addStopTime = ROTAddStopTime;
  co_await NextFrame();
  zevadAzuvizReelManager->ReelSpinStop();
}

void ZevadAzuvizFreeGameManager::OnStopReelSpin(int index) {
  slotMachineGameSoundExtensionStandard->PlayReelStopSoundDefault();
  // Now two reels stand, and their matching symbols are shown while the third still turns. A spin
  // that was cut short goes without.
  if (index == 1 && !zevadAzuvizReelManager->reelManager->isBreak) SymbolShowROT(true);
}

void ZevadAzuvizFreeGameManager::OnStopReelSpinAll() {
  if (!Spin().isWin) zevadAzuvizReelManager->SetStop(false);
  SymbolShowROT(false);
  zevadAzuvizReelManager->ReelStripSpeedInit();
  SetState(GameState::AwardCheck);
}

void ZevadAzuvizFreeGameManager::SlotSpinButtonDisable(bool interactable) {
  // The argument is passed straight on: false blocks the button, true frees it.
  slotSpinButton->GetComponent<Selectable>()->interactable = interactable;
}

void ZevadAzuvizFreeGameManager::SpinButtonTouch() {
  if (Ref<AudioSource> sound = slotMachineGameButton->buttonSpinAudio) sound->Play();
  // While the reels are stopping, a press cuts them short, once. Otherwise it finishes the score
  // count, which also ends the wait in DoAwardPrize.
  if (currentState == GameState::Stop) {
    zevadAzuvizReelManager->ReelSpinBreak();
    SlotSpinButtonDisable(false);
  } else {
    Hub().OnAddScoreDone();
    isCounted_ = true;
  }
}

// --- its win ------------------------------------------------------------------------------------

Routine ZevadAzuvizFreeGameManager::DoAwardCheck() {
  co_await NextFrame();
  SetState(Spin().isWin ? GameState::AwardPrize : GameState::AwardEnd);
}

Routine ZevadAzuvizFreeGameManager::DoAwardPrize() {
  // Reset first, as a press of the button in an earlier state may have set it, and both counts
  // below would end at once.
  isCounted_ = false;
  GameBGMMute(true);
  StartRoutine(SetValueUnderScore(Spin().levelIndex, Spin().score));
  director->CharacterSetBool("PaytableEffect", true);
  BonusGame::CountUp(Spin().score, object, "OnAddScoreIsEnd");
  zevadAzuvizReelManager->SetSkip(true);
  SymbolAnimationPlay(true);
  SymbolShowScore(true);
  PaytableEffectShow();
  co_await Until([this] { return isCounted_; });
  director->CharacterSetBool("PaytableEffect", false);
  InitPaytableEffects();
  co_await NextFrame();
  SetState(GameState::AwardEnd);
}

Routine ZevadAzuvizFreeGameManager::DoAwardEnd() {
  // Both calls look at the current spin, so they must come before currentProcessValue moves on.
  SymbolAnimationPlay(false);
  SymbolShowScore(false);
  GameBGMMute(false);
  co_await Seconds(1);
  if (currentProcessValue + 1 == std::ssize(freeGameInfo)) co_return SetState(GameState::Result);
  ++currentProcessValue;
  // levelIndex counts from 0 and currentLevel from 1: at level 2 an index of 1 stays, and an index
  // of 2 goes up.
  if (Spin().levelIndex < currentLevel) co_return SetState(GameState::Ready);
  co_await LevelUp();
}

// The clip that brings the pay table back starts the next spin.
Routine ZevadAzuvizFreeGameManager::LevelUp() {
  SetActiveCamera(false);
  EventAnimationPayTable(false);
  co_await Until([this] { return isPayTableOff; });
  EventAnimationCharacter();
  co_await Until([this] { return isLevel; });
  // By now currentLevel has risen, so the amounts are worked out for the new level.
  EventAnimationPayTable(true);
}

// --- the end ------------------------------------------------------------------------------------

Routine ZevadAzuvizFreeGameManager::DoResult() {
  GameBGMOnOff(false);
  // Set before saving, so that a restore from these bytes goes directly to the result.
  isResult = true;
  OnSaveBonusGame(currentProcessValue);
  BonusGame::ShowResult(totalScore, object, "OnScoreResultIsEnd");
  SetActiveCamera(false);
  EventAnimationPayTable(false);
  slotSpinButton->onClick.Clear();
  slotSpinButton->onClick.Add(&*slotMachineGameButton, &SlotMachineGameButton::SpinButtonTouch);
  // Nothing is awaited here; this line is what makes the function a coroutine.
  co_return;
}

void ZevadAzuvizFreeGameManager::OnScoreResultIsEnd() { director->CharacterOnOff(false); }

void ZevadAzuvizFreeGameManager::SendMessageOnGameEnd() {
  currentLevel = 0;
  zevadAzuvizReelManager->ReelStripListSetActive(false);
  SetActiveCamera(false);
  director->CharacterOnOff(true);
}

// --- saving and restoring -----------------------------------------------------------------------

void ZevadAzuvizFreeGameManager::OnSaveBonusGame(int value) {
  const Bytes restoreData{static_cast<uint8_t>(value), isResult};
  // Bytes equal to the restored ones are not sent again: after a restore at spin 4, saving 4 is
  // skipped and 5 is sent. Spin 0 is sent regardless.
  if (value == 0 || restoreData != restoreDataB) Hub().OnSaveBonusGame(restoreData);
}

void ZevadAzuvizFreeGameManager::RestartBonusGame(const SlotInfoRestoreDataBonus& data) {
  restoreDataB = data.bonusGameData;
  restoreDataB.resize(2);  // there are none before the first spin
  // Brought to 0 or 1, because OnSaveBonusGame compares it with a byte made from a bool.
  restoreDataB[1] = restoreDataB[1] != 0;
  SetState(GameState::RestoreInit);
  Hub().OnShowRestore(false);
}

Routine ZevadAzuvizFreeGameManager::DoRestoreInit() {
  ReadGame();
  // An index outside the list counts as a finished game, and the whole total is paid at once.
  // Spin() is not asked for it.
  const bool isKnownSpin = restoreDataB[0] < freeGameInfo.size();
  isResult = restoreDataB[1] || !isKnownSpin;
  currentProcessValue = currentSpinCount = isKnownSpin ? restoreDataB[0] : 0;
  currentLevel = isKnownSpin ? Spin().levelIndex + 1 : 1;
  director->CharacterSetInteger("RestoreLevel", currentLevel);
  if (isResult) {
    BonusGame::AddAtOnce(totalScore);
    co_return SetState(GameState::Result);
  }
  CurrentReelInfoReady();
  InitDisplays();
  int64_t won = 0;
  // Restored at index 3, the spins 0 to 2 go back into their level totals and are paid together;
  // spin 3 is played again. This must follow InitDisplays, which clears those totals.
  for (const ZevadAzuvizFreeGameInfo& spin : std::span(freeGameInfo).first(currentProcessValue)) {
    CasinoString& text = *underScoreTexts.at(spin.levelIndex);
    text.SetNumValue(text.NumValue() + static_cast<double>(spin.score));
    won += spin.score;
  }
  BonusGame::AddAtOnce(won);
  // EventAnimationCharacter sets this for a new game but is not called here.
  director->CharacterSetInteger("Index", gameType + 1);
  EventAnimationPayTable(true);
}

}  // namespace client::legacy
