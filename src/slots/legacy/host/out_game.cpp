/*
 * Connects a machine with the scene's root, the lobby and the quest counters. OutGameInterface
 * follows the root's speed and touch events and forwards win flags, money animation and
 * navigation. OutGameQuest adds what a spin's result shows to the counters of the server client.
 */
#include "slots/legacy/host/out_game.h"

#include "app/data/settings_datas.h"
#include "app/hub/data.h"
#include "app/hub/managers.h"
#include "engine/content/audio.h"
#include "slots/host/slot_game_process.h"
#include "slots/legacy/host/base_client.h"
#include "slots/legacy/host/slot_game_scene_hd.h"
#include "slots/legacy/hub/hub.h"
#include "slots/legacy/reels/reel_manager.h"

namespace client::legacy {

FIELDS(OutGameInterface)
METHODS(OutGameInterface, OnStartCoinAnimation, OnEndCoinAnimation, OnEndShare, OnSound, GoToHome,
        GoToShop, GoToHelp)

namespace {
// Dereferences at once, so a scene must exist. ClearDelegate asks Current() first, as it also runs
// while things are being torn down.
SlotGameScene_HD& SceneRoot() { return *SlotGameScene_HD::Current(); }
}  // namespace

void OutGameInterface::OnStarted() {
  InitDelegate();
  // Both targets are looked up before InitSetting, which applies speed and touch state to them at
  // once. The handlers skip one that was not found.
  reelSpeed = FindInScene<ReelSpeed>();
  ignoreRayCast = World::Current().Find("/IgnoreRayCast");
  InitSetting();
}
void OutGameInterface::OnDestroyed() { ClearDelegate(); }

void OutGameInterface::InitDelegate() {
  // Removing first keeps a repeated call from subscribing twice and running each handler twice per
  // event.
  ClearDelegate();
  SceneRoot().onSpeed.Add(this, &OutGameInterface::OnSpeed);
  SceneRoot().onInGameTouchEnable.Add(this, &OutGameInterface::OnInGameTouchEnable);
}
void OutGameInterface::ClearDelegate() {
  if (!SlotGameScene_HD::Current()) return;
  SceneRoot().onSpeed.RemoveAllOf(this);
  SceneRoot().onInGameTouchEnable.RemoveAllOf(this);
}

void OutGameInterface::InitSetting() {
  // Starts at fast without asking the root for its stored speed; a later onSpeed event can change
  // it.
  OnSpeed(SFGAMESPEED::SPEED_FAST);
  OnInGameTouchEnable(SceneRoot().InGameTouchEnable());  // a box may be open already
}

void OutGameInterface::OnSpeed(SFGAMESPEED speed) {
  if (!reelSpeed) return;
  if (speed == SFGAMESPEED::SPEED_SLOW) reelSpeed->OnClickSlowReelSpeed();
  if (speed == SFGAMESPEED::SPEED_NORMAL) reelSpeed->OnClickNormalReelSpeed();
  if (speed == SFGAMESPEED::SPEED_FAST) reelSpeed->OnClickFastReelSpeed();
}
void OutGameInterface::OnInGameTouchEnable(bool enable) {
  if (ignoreRayCast) ignoreRayCast->SetActive(!enable);
}

bool OutGameInterface::WinJackpot() const { return SceneRoot().raiseJackpot; }
void OutGameInterface::SetWinJackpot(bool isWon) { SceneRoot().raiseJackpot = isWon; }
int64_t OutGameInterface::JackpotScore() const { return SceneRoot().nJackpot; }
bool OutGameInterface::WinTournament() const { return SceneRoot().raiseTournament; }
void OutGameInterface::SetWinTournament(bool isWon) { SceneRoot().raiseTournament = isWon; }
int64_t OutGameInterface::TournamentScore() const { return SceneRoot().raiseTournamentWinMoney; }

void OutGameInterface::MainUIActive(bool active) {
  // Ready means more than SetIsPlaying(false): the root then also tells the balance and carries
  // out a reserved leave.
  active ? SceneRoot().OnMachineReady() : SceneRoot().SetIsPlaying(true);
}
void OutGameInterface::OnStartCoinAnimation() { SceneRoot().SetMoneyAnimationPlay(true); }
void OutGameInterface::OnEndCoinAnimation() { SceneRoot().SetMoneyAnimationPlay(false); }
void OutGameInterface::GoToHome() { SlotGameProcess::Instance().Reservation_ExitRoom(); }
void OutGameInterface::GoToHelp() { SlotGameProcess::Instance().OnClick_Help(); }

void OutGameInterface::SetSound(bool on) { AudioListener::Current().volume = on ? 1 : 0; }
bool OutGameInterface::IsSound() {
  const Kavrin::ClientOptionModel& option = Managers::Data().Settings().MyOption;
  // Three options share one switch, and a single one that is on keeps the sound on.
  return option.sound || option.soundEffect || option.voice;
}

// --- quests -------------------------------------------------------------------------------------

QuestData& OutGameQuest::QuestData() const { return baseClient->QuestData; }

void OutGameQuest::RestoreQuests() {
  if (Hub().IsFreeGame && !UseFunc(Flag::VEZIROVOR_FREE))
    baseClient->SendRestoreData(SavedStep::kSpinStarted);
}

// Adds to the counters on each call, so it must run once per result. They go back to zero when
// InGameNetwork::GameEnd has sent its request.
void OutGameQuest::DoQuests() {
  DoQuestWild();
  DoQuestKind();
  DoQuestFreeGame();
  DoQuestBonusGame();
}

void OutGameQuest::DoQuestWild() {
  const int wild = Hub().Model().gameInitInfo->WildSymbol();
  // Counts wilds wherever they stand, on a winning line or not: with wild 9, the reels {9, 1, 9}
  // and {2, 9, 3} add 3.
  for (const std::vector<int>& reel : Hub().Result().DisplaySymbolInfo)
    QuestData().WildCnt() += static_cast<int>(std::ranges::count(reel, wild));
}

void OutGameQuest::DoQuestKind() {
  for (const LineScore& line : Hub().Result().LineScores) {
    // A comparison adds 1 or 0: lines with counts 3, 3 and 5 raise Kind3 by 2 and Kind5 by 1.
    QuestData().Kind3Cnt() += line.count == 3;
    QuestData().Kind4Cnt() += line.count == 4;
    QuestData().Kind5Cnt() += line.count == 5;
  }
}

void OutGameQuest::DoQuestFreeGame() { QuestData().FreeGameCnt() += Hub().Result().IsWinFree(); }
void OutGameQuest::DoQuestBonusGame() { QuestData().BonusGameCnt() += Hub().Result().IsWinBonus(); }

}  // namespace client::legacy
