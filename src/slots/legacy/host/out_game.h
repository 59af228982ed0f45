#pragma once
// What a machine reaches outside of itself.
#include "app/base/singleton.h"

namespace client {
enum class SFGAMESPEED;
}

namespace client::legacy {

class BaseClient;
class ReelSpeed;
struct QuestData;

// The machine's window on the scene's root and the lobby.
class OutGameInterface : public MonoSingleton<OutGameInterface> {
  COMPONENT(OutGameInterface, MonoSingleton<OutGameInterface>)
 public:
  bool showShare = false;  // the player is being asked to share a win

  // --- wins that the lobby announces
  bool WinJackpot() const;
  void SetWinJackpot(bool isWon);
  int64_t JackpotScore() const;
  bool WinTournament() const;
  void SetWinTournament(bool isWon);
  int64_t TournamentScore() const;

  void MainUIActive(bool active);  // false while a game is playing
  void OnOutGameTouchEnable(bool) {}
  static void SetSound(bool on);
  void OnSound(bool on) { SetSound(on); }
  static bool IsSound();
  static bool IsGuestLogin() { return false; }
  void OnEndShare() { showShare = false; }
  void OnStartCoinAnimation();
  void OnEndCoinAnimation();
  void GoToHome();
  void GoToShop() {}
  void GoToHelp();

  void InitDelegate();
  void ClearDelegate();
  void InitSetting();
  void OnSpeed(SFGAMESPEED speed);
  void OnInGameTouchEnable(bool enable);

 protected:
  void OnStarted() override;
  void OnDestroyed() override;

 private:
  Ref<ReelSpeed> reelSpeed;
  Ref<SceneObject> ignoreRayCast;  // covers the machine while it takes no touches
};

// Counts the quest events of the current spin into the counters of a server client.
class OutGameQuest {
 public:
  explicit OutGameQuest(Ref<BaseClient> client) : baseClient(client) {}

  legacy::QuestData& QuestData() const;
  void RestoreQuests();
  void DoQuests();
  void DoQuestWild();
  void DoQuestKind();
  void DoQuestFreeGame();
  void DoQuestBonusGame();
  void CheckQuest() {}

 private:
  Ref<BaseClient> baseClient;
};

}  // namespace client::legacy
