#pragma once
// The bonus of Zevad Azuviz: a series of spins on three reels. The character's animator shows the
// levels and the pay table, and its clips move the game on. The flow leaves the game when the
// result panel has closed.
//
// Its progress bytes: the spin that runs, and 1 once the result is reached.
#include "engine/content/audio.h"
#include "engine/ui/camera.h"
#include "slots/legacy/design/casino_string.h"
#include "slots/legacy/states/restore_base.h"
#include "slots/legacy/themes/zevad_azuviz/reels.h"
#include "slots/legacy/themes/zevad_azuviz/spins.h"

namespace client::legacy {

class SlotMachineAnimatorDirector;
class SlotMachineGameButton;
class SlotMachineGameSoundExtensionStandard;
class SlotMachineLongPressButton;

// Each state is a routine. One that still runs is not stopped by the next.
class ZevadAzuvizGameState : public Component {
  COMPONENT(ZevadAzuvizGameState, Component)
 public:
  enum class GameState {
    Init,
    RestoreInit,
    Ready,
    Spin,
    Stop,
    AwardCheck,
    AwardPrize,
    AwardEnd,
    Result
  };

  GameState currentState = GameState::Init;

  void SetState(GameState state) { StartRoutine(Do(currentState = state)); }

 protected:
  virtual Routine Do(GameState state) = 0;
};

class ZevadAzuvizFreeGameManager : public ZevadAzuvizGameState, public Describable {
  COMPONENT(ZevadAzuvizFreeGameManager, ZevadAzuvizGameState)
 public:
  // --- bound by the finder
  Ref<SlotMachineAnimatorDirector> director;
  Ref<ZevadAzuvizReelManager> zevadAzuvizReelManager;
  Ref<SlotMachineGameSoundExtensionStandard> slotMachineGameSoundExtensionStandard;
  Ref<Camera> zevadAzuvizCamera;
  std::vector<Ref<SceneObject>> paytables;         // by game type
  Grid<int> payTableMultiple;                      // what their texts say in the design
  std::vector<Ref<SceneObject>> paytableEffects;   // by row
  std::vector<Ref<CasinoString>> underScoreTexts;  // by level
  std::vector<Ref<CasinoString>> underCountTexts;
  std::vector<Vec3> freeCameraViewport;  // by level: x is its lower edge, y its height
  Ref<AudioSource> bgm;
  float ROTAddStopTime = 2;

  void ZevadAzuvizFreeGameInit();

  // --- messages of the machine
  void StartBonusGame() { SetState(GameState::Init); }
  void RestartBonusGame(const SlotInfoRestoreDataBonus& data);
  void OnStopReelSpin(int index);
  void OnStopReelSpinAll();
  void OnAddScoreIsEnd() { isCounted_ = true; }
  void OnScoreResultIsEnd();
  void SendMessageOnGameEnd();
  void SpinButtonTouch();
  // --- of the character's clips
  void PayTableOn() { SetState(GameState::Ready); }
  void PayTableOff() { isPayTableOff = true; }
  void LevelAnimationEnd(int value);  // 1: the first level

  // On screens taller than 9:16 the levels move closer together.
  static Rect ViewportOf(std::span<const Vec3> levels, int levelIndex, Vec2 screen);
  void Describe(Description& out) override;

 protected:
  Routine Do(GameState state) override;

 private:
  Routine DoInit();
  Routine DoRestoreInit();
  Routine DoReady();
  Routine DoSpin();
  Routine DoStop();
  Routine DoAwardCheck();
  Routine DoAwardPrize();
  Routine DoAwardEnd();
  Routine DoResult();
  Routine LevelUp();
  void ReadGame();
  void CurrentReelInfoReady();
  void OnSaveBonusGame(int value);
  void SlotSpinButtonDisable(bool interactable);
  const ZevadAzuvizFreeGameInfo& Spin() const { return freeGameInfo.at(currentProcessValue); }

  // --- displays
  void InitDisplays();
  void InitCamera();
  void SetActiveCamera(bool value) { zevadAzuvizCamera->object->SetActive(value); }
  void SetValueUnderCount();
  Routine SetValueUnderScore(int index, int64_t score);
  void InputPayTableValue();
  void EventAnimationPayTable(bool value);
  void EventAnimationCharacter();
  void EventAnimationEffect(bool value);
  void EventAnimationROT(bool active) { EventAnimationEffect(active); }
  void InitPaytableEffects();
  void PaytableEffectShow();
  SymbolSprite& SymbolAt(int reel, int row) const;
  void SymbolAnimationPlay(bool play);
  void SymbolShowScore(bool isActive);
  void SymbolShowROT(bool play);
  void GameBGMOnOff(bool value);
  void GameBGMMute(bool value) { bgm->mute = value; }
  static Routine AudioSourceFadeInOut(Ref<AudioSource> target, bool on, float fadeTime);

  Ref<SlotMachineLongPressButton> slotSpinButton;
  Ref<SlotMachineGameButton> slotMachineGameButton;
  std::vector<ZevadAzuvizFreeGameInfo> freeGameInfo;
  std::vector<Ref<CasinoString>> payTableScores;
  int gameType = 0;
  int64_t betMoney = 0, totalScore = 0;
  int currentProcessValue = 0;  // the spin
  int currentSpinCount = 0;     // spins begun
  int currentLevel = 0;         // from 1; 0 between games
  bool isCounted_ = true;
  bool isLevel = false;  // the level's animation has ended
  bool isPayTableOff = false;
  bool isResult = false;
  Bytes restoreDataB;  // what it was restored from
  RoutineHandle fading_;
};

}  // namespace client::legacy
