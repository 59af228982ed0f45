/*
 * Runs the bonus game from the server's list to the closing message for its sender.
 * RestartBonusGame reads the list into BigWheelInfo and starts GameStart, or GameRestart when
 * there is saved progress. Unless that progress leads elsewhere, the game reaches GameCheck, which
 * sets the wheel for the next spin and waits for a press. WheelStart then turns the wheel, and the
 * outcome goes to the award, the jackpot wheel or the result. The outcomes are in the list before
 * a wheel turns, so a spin only reveals them. The state decides what a press or a late callback
 * may still do.
 */
#include "slots/legacy/themes/vud_evori/game.h"

#include "engine/ui/input.h"
#include "slots/legacy/bonus/bonus_game.h"
#include "slots/legacy/components/buttons/button_base.h"
#include "slots/legacy/components/buttons/button_state.h"
#include "slots/legacy/components/display/stage.h"

namespace client::legacy {

// The listed methods are reached by name from messages and callbacks, such as AwardEnd and
// GameEnd, so a rename must also change the strings.
FIELDS(BigWheelRestore)
FIELDS(BigWheelCasinoSender)
FIELDS(BigWheelController, bigWheel, jackpotWheel, pin, jackpotPin)
METHODS(BigWheelController, StartBonusGame, RestartBonusGame, OnClickSpin, OnSTOCallback, AwardEnd,
        GameEnd, SendMessageOnGameEnd)
FIELDS(TestBigWheelBonusGame, target, bonusInfo, betPoint)
METHODS(TestBigWheelBonusGame, OnAddScore, OnAddScoreDone, OnScoreResult, OnBonusGameAddScore,
        OnStopScoring, OnBonusGameEnd)
FIELDS(TestPinColliderEnter)

namespace {
using Music = BigWheelSoundManager::State;
using SaveLevel = RestoreLevel::Level;
}  // namespace

// --- the server's data --------------------------------------------------------------------------

const BigWheelGrade* BigWheelGrade::Of(int64_t value) {
  // The order follows the server's numbering: -2 reads index 1, Tera. A further grade would go at
  // the end, and SetExtra would then have to keep a longer list.
  static constexpr BigWheelGrade kGrades[] = {
      {"Peta", "peta", &BigWheelSoundManager::audioClipPetaJackpot},
      {"Tera", "tera", &BigWheelSoundManager::audioClipTeraJackpot},
      {"Giga", "giga", &BigWheelSoundManager::audioClipGigaJackpot},
      {"Mega", "mega", &BigWheelSoundManager::audioClipMegaJackpot}};
  // The range is tested before the index is formed, so 0 or an amount gives null and not a read
  // outside the table.
  return value < 0 && value >= -std::ssize(kGrades) ? &kGrades[-value - 1] : nullptr;
}

// The list counts in total bets, and the total and the spins become amounts here; wheelPoint is
// scaled later, by SetText. With 2 per line and 50 lines totalBet is 100, and a first entry of 7
// makes totalPoint 700.
BigWheelInfo::BigWheelInfo(const SlotBonusGameInfo& start, int lines)
    : type(BonusGame::Type(start)), totalBet(int64_t{start.betPerLine} * lines) {
  constexpr size_t kFirstSector = 4, kSectors = 15;
  auto entry = [&](size_t index) { return BonusGame::Entry(start, index); };
  const int64_t length = std::ssize(start.scoreList), layout = entry(2);
  totalPoint = totalBet * entry(0);
  // The last entry tells how the game ends: below 0 it is the jackpot's grade, and it is kept
  // unscaled.
  lastValue = start.scoreList.empty() ? 0 : start.scoreList.back();
  for (size_t sector = 0; sector < kSectors; ++sector)
    wheelPoint.push_back(entry(kFirstSector + sector));

  // Layout 0 has one more entry between the sectors and the spins, so its spins start at index 20,
  // not 19. A list of 23 entries with layout 0 and 16 in entry 3 has 23 - 4 - 16 = 3 spins, at 20
  // to 22. A negative layout has none, and the clamp keeps the size between 0 and the list's
  // length.
  const int64_t spins = layout < 0 ? 0 : length - (layout == 0 ? 4 : 3) - entry(3);
  count = absCount = static_cast<int>(std::clamp<int64_t>(spins, 0, length));
  point.resize(count);
  // Only amounts are scaled. The first entry below 1 ends the spins and stays as it is, so that a
  // grade can still be told from 0; the places after it keep the 0 from the resize.
  for (size_t index = kFirstSector + kSectors + (layout == 0); int64_t& spin : point) {
    spin = entry(index++);
    if (spin < 1) break;
    spin *= totalBet;
  }
  SetExtra(start.extra);
}

// Grades 1 to 4 index the list directly, so it has at least five entries, with 0 for those that
// did not come. Index 0 belongs to no grade.
void BigWheelInfo::SetExtra(std::vector<double> values) {
  if (values.empty()) zqDebug::Log("VudEvori BonusGame extra value is null");
  jackpot = std::move(values);
  jackpot.resize(std::max<size_t>(jackpot.size(), 5));
}

// Takes the spins still to come off the total. The last one is left out because it holds 0 or a
// grade, not an amount. With spins of 20, 30, 50 and 0 and a total of 100, two spins left give 100
// - 50 = 50.
int64_t BigWheelInfo::GetWinTotalPoint() const {
  int64_t won = totalPoint;
  for (int spin = absCount - count; spin < absCount - 1; ++spin) won -= point[spin];
  return won;
}

void BigWheelRestore::SaveData(Ref<SceneObject> sender, float angle, int count, bool isResult,
                               bool isWheelRunning) {
  Write(angle, count, isResult, isWheelRunning);
  sender->SendMessage("OnSaveBonusGame", data);
}

// The bytes are kept even when the check fails, so IsRestoreDataSuccess must be looked at before
// the values are used.
void BigWheelRestore::LoadData(Bytes bytes) {
  data = std::move(bytes);
  CheckRestoreData();
}

bool BigWheelRestore::CheckRestoreData() {
  // The size comes first, since the flags are read by index. A wheel cannot be running once the
  // result is due, so at most one flag is 1.
  IsRestoreDataSuccess = data.size() == kSize && data[kResult] + data[kRunning] <= 1;
  if (data.size() != kSize)
    zqDebug::LogError(Format("bytes.Length : {0}", data.size()));
  else if (!IsRestoreDataSuccess)
    zqDebug::LogError(Format("bytes[5] : {0} bytes[6] : {1}", +data[kResult], +data[kRunning]));
  return IsRestoreDataSuccess;
}

// --- the machine --------------------------------------------------------------------------------

void BigWheelCasinoSender::SpinButton(bool isEnabled) {
  if (auto buttons = FindInScene<SlotGameButtonState>())
    isEnabled ? buttons->OnEnableSpinForce() : buttons->OnDisableSpin();
}

void BigWheelCasinoSender::SetSpinButtonTarget() {
  // Presses now reach OnClickSpin on this object. LoadSpinButtonTarget has to follow at the end,
  // or the button would stay with this game.
  if (auto buttons = FindInScene<SlotGameButtonState>())
    spinButton_.Take(buttons->buttonSpin, object, "OnClickSpin");
}

void BigWheelCasinoSender::LoadSpinButtonTarget() { spinButton_.GiveBack(); }

void BigWheelCasinoSender::SlotEventAnimation(bool isAward) {
  if (auto animations = FindInScene<legacy::SlotEventAnimation>()) animations->OnEventBool(isAward);
}

void BigWheelCasinoSender::OnLEDEffect(std::string_view message) {
  if (auto effects = FindInScene<EffectController>()) effects->object->SendMessage(message);
}

// --- beginning ----------------------------------------------------------------------------------

void BigWheelController::OnCreated() {
  // Looked up once and then used without a test, so all six must be on the object by now.
  eventManager = GetComponent<BigWheelObjectEventManager>();
  soundManager = GetComponent<BigWheelSoundManager>();
  textUI = GetComponent<BigWheelTextUI>();
  restore = GetComponent<BigWheelRestore>();
  casinoSender = GetComponent<BigWheelCasinoSender>();
  gameValue = GetComponent<BigWheelValue>();
}

void BigWheelController::RestartBonusGame(const SlotInfoRestoreDataBonus& saved) {
  // GameEnd clears the flag; until then a second start is refused and leaves the running game as
  // it is.
  if (std::exchange(isPlaying, true)) return zqDebug::LogError("BonusGame is already running.");
  info = BigWheelInfo(saved.slotBonusGameInfo, gameValue->defaultBerPerLine);
  // This puts the unscaled sector values back on the wheel, so it must come before SetUpScreen,
  // where SetText multiplies them by the bet.
  SetRotatingPoint();
  isResult = isJackpotGame = isWheelRunning = false;
  infoSender = saved.slotBonusGameInfo.sender;
  casinoSender->OnSTOChangeCallback(object, "OnSTOCallback");
  // StartBonusGame comes through here with no progress, so empty data means a new game. The sender
  // must be set by now, since both routines send messages to it.
  StartRoutine(saved.bonusGameData.empty() ? GameStart() : GameRestart(saved.bonusGameData));
}

void BigWheelController::SetRotatingPoint() {
  bigWheel->wheelBonusPoint = info.wheelPoint;
  bigWheel->InitWheelRotationPoint();
  bigWheel->SetWheelRotationPoint();
  jackpotWheel->InitWheelRotationPoint();
  jackpotWheel->SetJackpotWheelRotationPoint();
}

void BigWheelController::SetUpScreen() {
  // Init hides the switch, so showing it has to come after.
  eventManager->Init();
  textUI->SetText(info.totalBet);
  casinoSender->SetSpinButtonTarget();
  casinoSender->OnSpinText(false);
  eventManager->SetActiveSwitch(true);
}

void BigWheelController::UseBigWheel() {
  eventManager->UseBonusBigWheel();
  // The pin's lights run as a routine of their own, and the game does not wait for them.
  StartRoutine(pin->StartPinLEDPingPong());
}

void BigWheelController::UseJackpotWheel() {
  eventManager->UseBonusJackpotWheel();
  StartRoutine(jackpotPin->StartPinLEDPingPong());
}

Routine BigWheelController::GameStart() {
  state = State::GameStart;
  SetUpScreen();
  UseBigWheel();
  soundManager->BonusGameBGM(Music::PLAY);
  co_await eventManager->FadeAll(false, 1, 0);
  infoSender->SendMessage("OnShowRestore", false);
  GameCheck();
}

Routine BigWheelController::GameRestart(Bytes progress) {
  state = State::GameRestart;
  restore->LoadData(std::move(progress));
  const bool isSound = restore->IsRestoreDataSuccess && restore->Fits(info.absCount);
  if (!isSound) zqDebug::LogError("RestoreData failed.");
  // Without sound progress, all spins count as made.
  info.count = isSound ? restore->GetCount() : 0;
  // Progress that is not sound leads straight to the result, which still shows the whole total.
  isResult = !isSound || restore->GetIsResult();
  // With all spins made and a grade at the end the jackpot wheel is due, so the progress needs no
  // flag for it. This must be settled before ActiveWheel is used below.
  isJackpotGame = info.count == 0 && info.lastValue < 0;
  isWheelRunning = isSound && restore->GetIsWheelRunning() && (info.count > 0 || isJackpotGame);
  if (isSound) ActiveWheel().SetWheelRotationZ(restore->GetRotationPoint());
  // Shows what the spins made so far have won, without animation and with no callback.
  OnAddScore("OnAddScore", "", info.GetWinTotalPoint(), false, {});
  SetUpScreen();
  co_await BringIn();

  infoSender->SendMessage("OnShowRestore", false);
  if (isResult) co_return co_await (isJackpotGame ? JackpotResultStart() : ResultStart());
  // A spin that was cut short is set up again and runs without a press.
  if (!isWheelRunning) co_return GameCheck();
  WheelRotationSetting();
  co_await WheelStart();
}

// The wheel of a restored game.
Routine BigWheelController::BringIn() {
  if (!isJackpotGame) {
    UseBigWheel();
    co_await eventManager->FadeAll(false, 1, 0);
    co_return soundManager->BonusGameBGM(Music::PLAY);
  }
  // Nothing has faded in yet, so the parts can be switched before the enter animation.
  // JackpotEvent, with the big wheel in view, switches them after it.
  UseJackpotWheel();
  eventManager->SetResultJeckpotText(info.jackpot);
  co_await eventManager->JackpotEnterAnimation();
  co_await eventManager->FadeAll(false, 1, 0);
  co_await Seconds(5);
  soundManager->JackpotBGM(Music::PLAY);
}

// --- a spin -------------------------------------------------------------------------------------

void BigWheelController::SetMusicVolume(float volume) {
  soundManager->BonusGameBGMVolume(volume);
  soundManager->JackpotBGMVolume(volume);
}

// Each call names its level, so one game writes one kind of progress: at Max before and after a
// spin and at the result, at Min once as each spin begins.
void BigWheelController::Save(SaveLevel level, float angle) {
  if (RestoreLevel::CurrentLevel() == level)
    restore->SaveData(infoSender, angle, info.count, isResult, isWheelRunning);
}

// The next spin is at absCount - count: with 5 spins and 3 left it is point[2]. WheelStart then
// lowers count to 2, and LastSpin reads 5 - 2 - 1 = 2, the same entry.
void BigWheelController::WheelRotationSetting() {
  if (isJackpotGame)
    jackpotWheel->SetBigWheel(info.lastValue, true);
  else
    bigWheel->SetBigWheel(info.point.at(info.absCount - info.count), false);
}

void BigWheelController::GameCheck() {
  state = State::GameCheck;
  SetMusicVolume(0.5f);
  // The jackpot spin is not part of count, so isJackpotGame keeps the game going when count is 0.
  if (info.count < 1 && !isJackpotGame) return void(StartRoutine(ResultStart()));
  zqDebug::Log(Format("VudEvori Count is {0}", info.count));
  WheelRotationSetting();
  // Set before the controls are switched on, since OnClickSpin starts a spin only in this state.
  state = State::GameWait;
  casinoSender->SpinButton(true);
  eventManager->SetDragButton(true);
  casinoSender->OnSTOEventStart();
}

// The button, OnSTOCallback and the jackpot's count-up all come here, and the state decides what
// the call means. In states not named here it does nothing.
void BigWheelController::OnClickSpin() {
  if (state == State::JackpotResultStart) {
    StartRoutine(JackpotResultEnd());
  } else if (state == State::AwardStart) {
    AwardEnd();
  } else if (state == State::GameWait) {
    casinoSender->OnSTOEventEnd();
    StartRoutine(WheelStart());
  }
}

Routine BigWheelController::WheelStart() {
  state = State::WheelStart;
  const Ref<BigWheelRotateManager> wheel = ActiveWheel();
  // At Max the wheel is saved as running and with the old count, so a restored game makes this
  // same spin again.
  isWheelRunning = true;
  Save(SaveLevel::Max, wheel->WheelRotationZ());
  info.count = std::max(info.count - 1, 0);
  isWheelRunning = false;
  // The jackpot spin does not lower count, so at Min this flag is what marks it as made. The angle
  // saved next adds CompletedRotationPoint, because Min has no save after the turn.
  isResult = isJackpotGame && RestoreLevel::CurrentLevel() == SaveLevel::Min;
  Save(SaveLevel::Min, wheel->CompletedRotationPoint + wheel->WheelRotationZ());
  soundManager->WheelRun(Music::PLAY);
  // The music is silent during the turn, and GameCheck brings it back to 0.5.
  SetMusicVolume(0);
  casinoSender->SpinButton(false);
  eventManager->SetDragButton(false);
  casinoSender->OnGameMessage({});
  co_await wheel->StartBigWheel();

  state = State::WheelEnd;
  // When the last spin lands on the jackpot, a restored game finds count 0 and a grade and turns
  // the jackpot wheel, so the angle saved is that wheel's.
  const bool isJackpot = isJackpotGame || LastSpin() < 0;
  Save(SaveLevel::Max, (isJackpot ? jackpotWheel : bigWheel)->WheelRotationZ());
  soundManager->WheelRun(Music::STOP);
  state = State::WheelEndCheck;
  co_await (isJackpotGame ? JackpotResultStart() : isJackpot ? JackpotEvent() : AwardStart());
}

Routine BigWheelController::AwardStart() {
  state = State::AwardStart;
  // The value is 0 when the wheel stops on the end. Nothing is shown as won, but the same message
  // still asks for AwardEnd, and GameCheck then goes to the result.
  const int64_t value = LastSpin();
  if (value > 0) {
    eventManager->ShowAwardTextAnimation(value);
    casinoSender->OnGameScoreMessage(value);
    casinoSender->SlotEventAnimation(true);
  } else {
    casinoSender->OnGameMessage({});
  }
  soundManager->PlayOneShot(value > 0 ? soundManager->audioClipAward
                                      : soundManager->audioClipCollect);
  OnAddScore("OnAddScore", "AwardEnd", value, true, object);
  co_await Seconds(0.2);
  // AwardEnd may have come during the wait, and the button then belongs to a later state.
  if (value > 0 && state == State::AwardStart) casinoSender->SpinButton(true);
}

void BigWheelController::AwardEnd() {
  // After a press the count-up still calls back, and has switched the control off.
  if (state == State::GameWait) casinoSender->SpinButton(true);
  // Both a press and the count-up can end the award. The first does, and a call that finds a later
  // state stops here.
  if (state != State::AwardStart) return;
  state = State::AwardEnd;
  infoSender->SendMessage("OnAddScoreDone", object);
  casinoSender->SlotEventAnimation(false);
  eventManager->HideAwardTextAnimation();
  GameCheck();
}

// --- the jackpot --------------------------------------------------------------------------------

Routine BigWheelController::JackpotEvent() {
  state = State::JackpotEvent;
  // Without this GameCheck would find no spins left and go to the result.
  isJackpotGame = true;
  soundManager->BonusGameBGM(Music::STOP);
  soundManager->PlayOneShot(soundManager->audioClipJackpotIntro);
  eventManager->SetResultJeckpotText(info.jackpot);
  co_await eventManager->JackpotEnterAnimation();
  UseJackpotWheel();
  co_await Seconds(6);
  soundManager->JackpotBGM(Music::PLAY);
  GameCheck();
}

Routine BigWheelController::JackpotResultStart() {
  state = State::JackpotResultStart;
  isResult = true;
  Save(SaveLevel::Max, jackpotWheel->WheelRotationZ());
  const BigWheelGrade* grade = BigWheelGrade::Of(info.lastValue);
  // A grade of -2 reads jackpot[2]. With no valid grade the list is not read and the amount is 0.
  const int64_t amount = grade ? static_cast<int64_t>(info.jackpot[-info.lastValue]) : 0;
  eventManager->SetJackpotResultScore(info.totalPoint, amount);
  casinoSender->SpinButton(false);
  eventManager->SetDragButton(false);
  soundManager->JackpotBGM(Music::STOP);
  if (grade) {
    eventManager->JackpotCoverAnimation(grade->coverTrigger);
    soundManager->PlayOneShot((*soundManager).*grade->clip);
  }
  casinoSender->OnLEDEffect("Result");
  co_await Seconds(2);
  // The count-up calls back OnClickSpin, so its end does the same as a press and leads to
  // JackpotResultEnd.
  OnAddScore("OnAddScore", "OnClickSpin", amount, true, object);
  if (state == State::JackpotResultStart) casinoSender->SpinButton(true);
}

Routine BigWheelController::JackpotResultEnd() {
  // Leaving JackpotResultStart at once keeps a press and the callback from both ending the result.
  state = State::JackpotResultEnd;
  casinoSender->SpinButton(false);
  co_await Seconds(0.2);
  infoSender->SendMessage("OnAddScoreDone", object);
  co_await Seconds(0.2);
  eventManager->JackpotWaitAnimation();
  OnAddScore("OnScoreResult", "GameEnd", 0, false, 1, object);
}

// --- the end ------------------------------------------------------------------------------------

void BigWheelController::OnAddScore(std::string_view message, std::string callback, int64_t point,
                                    bool animate, Ref<SceneObject> target) const {
  infoSender->SendMessage(message, ValueList{target, std::move(callback), point, animate});
}

void BigWheelController::OnAddScore(std::string_view message, std::string callback, int64_t point,
                                    bool animate, int jackpotType, Ref<SceneObject> target) const {
  // For -2 the triggers are isJackpotTera and isJackpotTeraEnd. Without a grade the plain result
  // goes out, with totalPoint in place of the point passed in.
  const BigWheelGrade* grade = BigWheelGrade::Of(info.lastValue);
  if (!grade) return OnAddScore(message, std::move(callback), info.totalPoint, animate, target);
  const std::string trigger = Format("isJackpot{0}", grade->name);
  infoSender->SendMessage(message, ValueList{jackpotType, target, std::move(callback), point,
                                             animate, trigger, trigger + "End"});
}

Routine BigWheelController::ResultStart() {
  state = State::ResultStart;
  // Saved as a result, so that a restored game comes straight back to this step.
  isResult = true;
  Save(SaveLevel::Max, bigWheel->WheelRotationZ());
  eventManager->SetDragButton(false);
  soundManager->BonusGameBGM(Music::STOP);
  co_await Seconds(1);
  OnAddScore("OnScoreResult", "GameEnd", info.totalPoint, false, object);
}

void BigWheelController::GameEnd() {
  state = State::GameEnd;
  // Cleared before the message, so that the sender can start another game while it handles it.
  isPlaying = false;
  infoSender->SendMessage("OnBonusGameEnd");
}

Routine BigWheelController::SendMessageOnGameEnd() {
  eventManager->JackpotExitAnimation();
  eventManager->JackpotResultAnimation();
  soundManager->BonusGameBGM(Music::STOP);
  soundManager->JackpotBGM(Music::STOP);
  // At once: the machine may be ready before the fade is over.
  casinoSender->LoadSpinButtonTarget();
  // At rate 2 the fade takes about half a second, which fits into the wait below.
  StartRoutine(eventManager->FadeAll(true, 2, 0));
  co_await Seconds(1);
  // Another game may have begun during the wait, and the switch and the drag button are then its
  // own.
  if (isPlaying) co_return;
  casinoSender->OnSpinText(true);
  eventManager->SetActiveSwitch(false);
  eventManager->SetDragButton(true);
}

// --- for developers -----------------------------------------------------------------------------

void TestBigWheelBonusGame::OnFrame() {
  // The start info carries this component's object, and the methods of this class bear the names
  // of the messages that the controller sends.
  const Input& input = Input::Current();
  if (input.WentDown(Key('0')) || input.WentDown(Key('1')))
    target->SendMessage("StartBonusGame", SlotBonusGameInfo(object, 0, 0, 0, betPoint, bonusInfo));
  if (input.WentDown(Key('2'))) target->SendMessage("OnClickSpin");
}

void TestBigWheelBonusGame::OnBonusGameEnd() {
  zqDebug::Log("OnBonusGameEnd");
  target->SendMessage("SendMessageOnGameEnd");
}

}  // namespace client::legacy
