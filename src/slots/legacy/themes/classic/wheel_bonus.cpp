/*
 * Runs a wheel game as one long routine, Play(), which spins until no spins are left and then
 * reports the total. Each step sets state and raises a notice; the event manager answers the
 * notices with camera, lights and music, and the pin component ticks while the wheel turns. Play()
 * halts by watching state, which the intro, the spin button and the rotator's end move on through
 * callbacks. The controller and the event manager share one info object, so a count lowered by
 * Spin() is seen by both.
 */
#include "slots/legacy/themes/classic/wheel_bonus.h"

#include "engine/animation/animator.h"
#include "slots/legacy/bonus/wheel/rotator.h"
#include "slots/legacy/themes/classic/wiring.h"

namespace client::legacy {

FIELDS(ClassicBonusGameCasinoSender)
FIELDS(ClassicBonusGameRestore)
FIELDS(ClassicBonusGameEventManager, ledSoundManager, spinButton, wheelCount, inGameAssets,
       bonusBGMSource, bonusAwardEffectSource, wheelPinEffect)
METHODS(ClassicBonusGameEventManager, OnEndGameCameraIntro, OnEndGameCameraOutro, CameraZoom,
        OnEventResultEnd, PlayOneShotAwardSound)
FIELDS(ClassicBonusGameController, buttonSound)
METHODS(ClassicBonusGameController, StartBonusGame, RestartBonusGame, OnSpinButton, OnSTOCallback,
        ResultEnd, CallBackDisplayReelSymbol)
FIELDS(WheeelPinPunchSoundManager, pinPunchClip)

void ClassicBonusGameRestore::SaveData(Ref<SceneObject> sender, float angle, int count,
                                       bool isResult, bool isWheelRunning,
                                       const Grid<int>& displaySymbol) {
  // Write() fills data first; the cells are then joined to it for the message. Saves made without
  // cells pass an empty grid.
  Write(angle, count, isResult, isWheelRunning);
  sender->SendMessage("OnSaveBonusGame", Classic::WithCells(data, displaySymbol));
}

// --- the game -----------------------------------------------------------------------------------

void ClassicBonusGameController::OnCreated() {
  rotator = GetComponent<BaseWheelRotator>();
  eventManager = GetComponent<ClassicBonusGameEventManager>();
  restore = GetComponent<ClassicBonusGameRestore>();
  casinoSender = GetComponent<ClassicBonusGameCasinoSender>();
}

void ClassicBonusGameController::OnEnabled() {
  // Both subscriptions end when the component is disabled. Without them Play() would stay in the
  // intro or in the spin for good, since these callbacks are what change the state it waits on.
  rotator->EndAction.AddUntilDisabled(this, &ClassicBonusGameController::CallbackEndAction);
  ClassicBonusNotices::Current().OnCompleteGameIntro.AddUntilDisabled(
      this, &ClassicBonusGameController::CallbackOnCompleteGameIntro);
}

void ClassicBonusGameController::RestartBonusGame(const SlotInfoRestoreDataBonus& saved) {
  if (std::exchange(isPlaying, true)) return zqDebug::LogError("BonusGame is already running.");
  sender = saved.slotBonusGameInfo.sender;
  info = std::make_shared<ClassicBonusGameInfo>(saved.slotBonusGameInfo,
                                                object->GetComponentInChildren<WheelInfo>(true));
  eventManager->SetEventInfo(info);
  eventManager->SetBonusBGM();
  // True for any saved bytes, even when Fits() rejects them below. Such a game starts with all its
  // spins but still sends OnShowRestore.
  isRestoreGame = !saved.bonusGameData.empty();
  restore->LoadData(saved.bonusGameData);
  // Nothing is paid before the end, so a game with damaged progress can begin again.
  if (restore->Fits(info->absWheelCount)) {
    info->wheelCount = restore->GetCount();
    rotator->SetWheelRotation(restore->GetRotation());
  }
  casinoSender->OnSTOChangeCallback(object, "OnSTOCallback");
  StartRoutine(Play());
}

void ClassicBonusGameController::Enter(State next, const Event<>& notice) {
  // Set before the notice, so a listener that answers at once finds the new state. An intro that
  // completes inside its own notice moves state on, and the wait that follows ends directly.
  state = next;
  notice.Raise();
}

Routine ClassicBonusGameController::EnterAndWait(
    State next, const Event<ClassicBonusNotices::Awaited*>* notice) {
  state = next;
  ClassicBonusNotices::Awaited awaited;
  // Listeners start their routines during this call and add the handles, so the routines overlap
  // and the wait lasts as long as the slowest. With no listeners the game goes straight on. The
  // list lives in this routine, so its address must not be kept.
  notice->Raise(&awaited);
  for (RoutineHandle& routine : awaited) co_await routine;
}

Routine ClassicBonusGameController::WaitWhileIn(State current) {
  // Ends on any change of state, whatever the new one is; the caller then enters the state it
  // wants itself.
  co_await While([&] { return state == current; });
}

Routine ClassicBonusGameController::Play() {
  const ClassicBonusNotices& notices = ClassicBonusNotices::Current();
  Enter(State::GameIntroWait, notices.OnGameIntroWait);
  co_await WaitWhileIn(State::GameIntroWait);
  Enter(State::GameStart, notices.OnGameStart);
  if (isRestoreGame) sender->SendMessage("OnShowRestore", false);

  for (;;) {
    Enter(State::GameCheck, notices.OnGameCheck);
    // Tested before the first spin too: a game restored with no spins left goes straight to its
    // result.
    if (info->wheelCount < 1) break;
    Enter(State::GameWait, notices.OnGameWait);
    casinoSender->OnSTOEventStart();
    // OnSpinButton() ends this wait by setting WheelStart, which Spin() enters again to raise the
    // notice.
    co_await WaitWhileIn(State::GameWait);
    co_await Spin();
    eventManager->OnResultStartLED();
    co_await EnterAndWait(State::AwardStart, &notices.OnAwardStart);
    Enter(State::AwardEnd, notices.OnAwardEnd);
  }

  // Waits for the listeners' routines, so the result panel is not asked for before they are done.
  co_await EnterAndWait(State::ResultStart, &notices.OnResultStart);
  if (RestoreLevel::CurrentLevel() == RestoreLevel::Level::Max)
    restore->SaveData(sender, rotator->WheelRotation(), info->wheelCount, true, false);
  OnAddScore("OnAddScore", "", info->totalPoint, false, {});
  // Names ResultEnd() on this object as the callback. Play() ends here, and isPlaying stays true
  // until that call.
  OnAddScore("OnScoreResult", "ResultEnd", info->totalPoint, false, object);
}

Routine ClassicBonusGameController::Spin() {
  const RestoreLevel::Level level = RestoreLevel::CurrentLevel();
  const bool savesAll = level == RestoreLevel::Level::Max;
  Enter(State::WheelStart, ClassicWheelNotices::Current().OnWheelStart);
  // Read while wheelCount still includes this spin; at() throws if the list has no such win.
  const int64_t point = info->points.at(info->GetCount());
  rotator->StartRotate(point);
  const int left = --info->wheelCount;
  if (level != RestoreLevel::Level::None) {
    // At the highest level the save is marked as running, and Play() stores the result later. At
    // the levels between, the save of the last spin is itself marked as the result. The angle is
    // where the wheel will stop, and the count already leaves this spin out: with three spins, the
    // first save holds 2.
    Classic::AskForCells(displaySymbol);
    restore->SaveData(sender, rotator->EndPoint, left, !savesAll && left == 0, savesAll,
                      displaySymbol);
  }
  co_await WaitWhileIn(State::WheelStart);
  Enter(State::WheelEnd, ClassicWheelNotices::Current().OnWheelEnd);
  // A negative point at the highest level is saved again once the wheel stands, now with its real
  // angle and no longer marked as running.
  if (savesAll && point < 0)
    restore->SaveData(sender, rotator->WheelRotation(), left, false, false);
}

void ClassicBonusGameController::CallbackOnCompleteGameIntro() {
  // A late or repeated notice must not pull a later state back to GameStart.
  if (state == State::GameIntroWait) state = State::GameStart;
}

void ClassicBonusGameController::OnSpinButton() {
  // Button and OnSTOCallback() share this path; the first one leaves GameWait, so one wait gives
  // one spin.
  if (state != State::GameWait) return;
  if (buttonSound) buttonSound->Play();
  casinoSender->OnSTOEventEnd();
  state = State::WheelStart;
}

void ClassicBonusGameController::CallbackEndAction() {
  if (state == State::WheelStart) state = State::WheelEnd;
}

void ClassicBonusGameController::ResultEnd() {
  Enter(State::ResultEnd, ClassicBonusNotices::Current().OnResultEnd);
  Enter(State::GameEnd, ClassicBonusNotices::Current().OnGameEnd);
  // Cleared before the message, so that its receiver can start another game; RestartBonusGame()
  // refuses while this is set.
  isPlaying = false;
  sender->SendMessage("OnBonusGameEnd");
}

void ClassicBonusGameController::OnAddScore(std::string_view message, std::string callback,
                                            int64_t point, bool animate,
                                            Ref<SceneObject> target) const {
  sender->SendMessage(message, ValueList{target, std::move(callback), point, animate});
}

// --- its presentation ---------------------------------------------------------------------------

void ClassicBonusGameEventManager::OnCreated() {
  if (!ledSoundManager) zqDebug::LogError("WheelPieceLEDSoundManager is null.");
  wheelPinEffect->SetActive(false);
  HideSpinButton();
}

void ClassicBonusGameEventManager::OnEnabled() {
  using Awaited = ClassicBonusNotices::Awaited;
  // The two notices that carry a list take the handle of a started routine, which holds the game
  // until it ends. The others are answered on the spot.
  ClassicBonusNotices& game = ClassicBonusNotices::Current();
  game.OnGameIntroWait.AddUntilDisabled(this, [this] {
    CameraUp();
    PlayBonusBGM();
  });
  game.OnGameWait.AddUntilDisabled(this, [this] { ShowSpinButton(); });
  ClassicWheelNotices::Current().OnWheelStart.AddUntilDisabled(this, [this] {
    HideSpinButton();
    OnStartWheelLED();
    CountDown();
  });
  game.OnAwardStart.AddUntilDisabled(
      this, [this](Awaited* awaited) { awaited->push_back(StartRoutine(OnEventAwardStart())); });
  game.OnAwardEnd.AddUntilDisabled(this, [this] { OnEventAwardEnd(); });
  game.OnResultStart.AddUntilDisabled(
      this, [this](Awaited* awaited) { awaited->push_back(StartRoutine(OnEventResultStart())); });
  game.OnResultEnd.AddUntilDisabled(this, [this] {
    StopBonusBGM();
    CameraDown();
    OnIdleLED();
  });
}

void ClassicBonusGameEventManager::SetLook(std::string_view parameter, int value) {
  inGameAssets->SetInteger(parameter, value);
}

void ClassicBonusGameEventManager::SetSpinButton(bool isShown) {
  spinButton->interactable = isShown;
  // The animator is optional; without one the button still changes whether it can be pressed.
  if (Ref<Animator> look = spinButton->GetComponent<Animator>())
    look->SetTrigger(isShown ? "Normal" : "Disabled");
}

void ClassicBonusGameEventManager::CountDown() {
  // The text field is optional, and info is null until SetEventInfo() has been called.
  if (wheelCount && info) wheelCount->text = std::to_string(info->GetCount());
}

void ClassicBonusGameEventManager::OnStartWheelLED2() {
  SetLook("wheel_led", 2);
  BonusBGMSoundDown();
}

Routine ClassicBonusGameEventManager::OnEventAwardStart() {
  PlayOneShotAwardSound();
  ledSoundManager->SetWheelPieceLED();
  wheelPinEffect->SetActive(true);
  wheelPinEffect->SetLocalAngles({0, ledRotate, 0});
  // The music rises again only after the award has played out.
  co_await ledSoundManager->PlayOneShotAward();
  BonusBGMSoundUp();
  zqDebug::Log("OnEventAwardStart");
}

Routine ClassicBonusGameEventManager::OnEventResultStart() {
  wheelPinEffect->SetActive(false);
  // co_return makes this a routine although it waits for nothing; the listener needs a handle to
  // add.
  co_return zqDebug::Log("OnEventResultStart");
}

Routine ClassicBonusGameEventManager::OnEndGameCameraOutro() {
  co_await Seconds(1);
  bonusBGMSource->Stop();
}

void ClassicBonusGameEventManager::SetBonusBGM() {
  // A fade left from the last game would go on changing the volume set below.
  Tween::KillOf(bonusBGMSource);
  for (auto [source, volume] : {std::pair(bonusBGMSource, 0.45f), {bonusAwardEffectSource, 1.f}}) {
    source->playOnAwake = false;
    source->loop = true;
    source->volume = volume;
  }
}

void ClassicBonusGameEventManager::MoveVolume(float from, float to, double seconds) {
  Tween::KillOf(bonusBGMSource);
  // Each move starts from the given volume, whatever the current one is. The old tween is stopped
  // first, or two would write the same volume.
  bonusBGMSource->volume = from;
  Tween::To(bonusBGMSource, &AudioSource::volume, to, seconds).SetEase(Ease::Linear);
}

void ClassicBonusGameEventManager::PlayOneShotAwardSound() {
  bonusAwardEffectSource->PlayOneShot(bonusAwardEffectSource->clip);
}

// --- the pin ------------------------------------------------------------------------------------

void WheeelPinPunchSoundManager::OnCreated() {
  audioSource = object->AddComponent<AudioSource>();
  audioSource->clip = pinPunchClip;
}

void WheeelPinPunchSoundManager::OnEnabled() {
  ClassicWheelNotices& wheel = ClassicWheelNotices::Current();
  wheel.OnWheelStart.AddUntilDisabled(this, &WheeelPinPunchSoundManager::OnSoundStart);
  wheel.OnWheelEnd.AddUntilDisabled(this, &WheeelPinPunchSoundManager::OnSoundEnd);
}

void WheeelPinPunchSoundManager::OnTriggerEnter(Ref<Collider> other) {
  // exchange() stores the new name and returns the last, so touching pins a, a, b ticks twice.
  // Neighbouring pins therefore need different names. While the sound is off the name is not
  // updated, so it carries over to the next spin.
  if (IsSoundEnable && std::exchange(currentPinName, other->object->name) != other->object->name)
    audioSource->PlayOneShot(pinPunchClip);
}

}  // namespace client::legacy
