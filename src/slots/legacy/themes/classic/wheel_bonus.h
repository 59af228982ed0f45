#pragma once
// The wheel bonus of the classic machines: one spin for each win of the bonus list, then the total.
// Its four components and the wheel's rotator are on one object.
#include "engine/ui/button.h"
#include "slots/legacy/bonus/casino_sender.h"
#include "slots/legacy/bonus/wheel/effects.h"
#include "slots/legacy/bonus/wheel/pieces.h"
#include "slots/legacy/bonus/wheel/progress.h"
#include "slots/legacy/states/restore_base.h"

namespace client::legacy {

// One for each state of the game. Those of the wheel's start and end are ClassicWheelNotices.
struct ClassicBonusNotices {
  static ClassicBonusNotices& Current() { return RunState<ClassicBonusNotices>(); }
  using Awaited = std::vector<RoutineHandle>;  // a listener adds what the game is to wait for

  Event<> OnGameIntroWait, OnGameStart, OnGameCheck, OnGameWait, OnAwardEnd, OnResultEnd, OnGameEnd;
  Event<Awaited*> OnAwardStart, OnResultStart;
  Event<> OnCompleteGameIntro;  // the camera has arrived
};

class ClassicBonusGameCasinoSender : public CasinoSender {
  COMPONENT(ClassicBonusGameCasinoSender, CasinoSender)
};

class ClassicBonusGameRestore : public WheelProgress {
  COMPONENT(ClassicBonusGameRestore, WheelProgress)
 public:
  void SaveData(Ref<SceneObject> sender, float angle, int count, bool isResult, bool isWheelRunning,
                const Grid<int>& displaySymbol = {});
  void LoadData(Bytes bytes) { data = std::move(bytes); }
};

// The camera, lights, music and spin button of the game.
class ClassicBonusGameEventManager : public Component, public WheelLEDListener {
  COMPONENT(ClassicBonusGameEventManager, Component)
 public:
  Ref<WheelPieceLEDSoundManager> ledSoundManager;
  Ref<Button> spinButton;
  Ref<Text> wheelCount;  // of the spins made; may be none
  Ref<Animator> inGameAssets;
  Ref<AudioSource> bonusBGMSource, bonusAwardEffectSource;
  Ref<SceneObject> wheelPinEffect;

  void SetEventInfo(std::shared_ptr<const ClassicBonusGameInfo> game) { info = std::move(game); }

  // --- the camera
  void CameraUp() { SetLook("game_camera", 1); }
  void CameraDown() { SetLook("game_camera", 0); }
  void CameraZoom() { SetLook("game_camera", 2); }
  void OnEndGameCameraIntro() { ClassicBonusNotices::Current().OnCompleteGameIntro.Raise(); }
  Routine OnEndGameCameraOutro();

  // --- the lights
  void OnIdleLED() { SetLook("wheel_led", 0); }
  void OnStartWheelLED() { SetLook("wheel_led", 1); }
  void OnStartWheelLED2() override;
  void OnResultStartLED() { SetLook("wheel_led", 3); }

  // --- sounds
  void SetBonusBGM();
  void PlayBonusBGM() { bonusBGMSource->Play(); }
  void StopBonusBGM() { BonusBGMFadeOut(); }
  void BonusBGMSoundDown() { MoveVolume(0.45f, 0.2f, 1); }
  void BonusBGMSoundUp() { MoveVolume(0.2f, 1, 0.5); }
  void BonusBGMFadeOut() { MoveVolume(1, 0, 3); }
  void PlayOneShotAwardSound();

  // --- the course of the game
  void ShowSpinButton() { SetSpinButton(true); }
  void HideSpinButton() { SetSpinButton(false); }
  void CountDown();
  Routine OnEventAwardStart();
  void OnEventAwardEnd() { zqDebug::Log("OnEventAwardEnd"); }
  Routine OnEventResultStart();
  void OnEventResultEnd() { zqDebug::Log("OnEventResultEnd"); }

 protected:
  void OnCreated() override;
  void OnEnabled() override;

 private:
  void SetLook(std::string_view parameter, int value);
  void SetSpinButton(bool isShown);
  void MoveVolume(float from, float to, double seconds);

  std::shared_ptr<const ClassicBonusGameInfo> info;
};

class ClassicBonusGameController : public Component {
  COMPONENT(ClassicBonusGameController, Component)
 public:
  enum class State {
    GameIntroWait,
    GameStart,
    GameCheck,
    GameWait,
    WheelStart,
    WheelEnd,
    AwardStart,
    AwardEnd,
    ResultStart,
    ResultEnd,
    GameEnd
  };

  Ref<AudioSource> buttonSound;
  State state = State::GameEnd;
  bool isPlaying = false, isRestoreGame = false;

  void StartBonusGame(const SlotBonusGameInfo& start) { RestartBonusGame({{}, start}); }
  void RestartBonusGame(const SlotInfoRestoreDataBonus& saved);
  void OnSpinButton();
  void OnSTOCallback() { OnSpinButton(); }
  void CallbackOnCompleteGameIntro();
  void CallbackEndAction();
  void ResultEnd();  // the result panel has closed
  void CallBackDisplayReelSymbol(const Grid<int>& cells) { displaySymbol = cells; }
  void OnAddScore(std::string_view message, std::string callback, int64_t point, bool animate,
                  Ref<SceneObject> target) const;

 protected:
  void OnCreated() override;
  void OnEnabled() override;

 private:
  Routine Play();
  Routine Spin();
  void Enter(State next, const Event<>& notice);
  Routine EnterAndWait(State next, const Event<ClassicBonusNotices::Awaited*>* notice);
  Routine WaitWhileIn(State current);

  Ref<SceneObject> sender;
  std::shared_ptr<ClassicBonusGameInfo> info;
  Ref<BaseWheelRotator> rotator;
  Ref<ClassicBonusGameEventManager> eventManager;
  Ref<ClassicBonusGameRestore> restore;
  Ref<ClassicBonusGameCasinoSender> casinoSender;
  Grid<int> displaySymbol;
};

// Ticks once for each pin that meets the collider beside it, while the bonus wheel turns.
class WheeelPinPunchSoundManager : public Component, public TriggerEnterHandler {
  COMPONENT(WheeelPinPunchSoundManager, Component)
 public:
  Ref<AudioClip> pinPunchClip;
  bool IsSoundEnable = false;

  void OnSoundStart() { IsSoundEnable = true; }
  void OnSoundEnd() { IsSoundEnable = false; }
  void OnTriggerEnter(Ref<Collider> other) override;

 protected:
  void OnCreated() override;
  void OnEnabled() override;

 private:
  Ref<AudioSource> audioSource;
  std::string currentPinName;
};

}  // namespace client::legacy
