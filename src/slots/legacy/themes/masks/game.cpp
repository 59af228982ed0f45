/*
 * Plays a bonus of several mask spins and then a second game, which may turn a wheel for the rest
 * of the win. The amounts come with the start data, so the spins only reveal them: SpinButtonTouch
 * shows one win, AddScore calls FirstAddScoreCallback, and after the last spin the same button is
 * pointed at SecondGameButton. remainderScore holds what has not been paid yet. A small record is
 * saved at each stage, and Restore rebuilds the game from it.
 */
#include "slots/legacy/themes/masks/game.h"

#include "slots/legacy/bonus/hosted/effects.h"

namespace client::legacy {

FIELDS(MatchingMaskMessageSender, spinButton, winScore, convertWinScore, winBox, winBoxSprites,
       panelSecond, bigPanelSecond, panelEffect, currentTouchCount, spinShuffleCount, waitingTime,
       wheel)
METHODS(MatchingMaskMessageSender, BonusGameRestoreDataSave, StartBonusGame, SpinButtonTouch,
        SecondGameButton, OnSTOCallbackFirst, OnSTOCallbackSecond, FirstAddScoreCallback,
        OnWheelEndEvent, WheelAddScoreEnd)

namespace {

using MaskGame = MatchingMaskMessageSender;

constexpr size_t kWheelEntry = 2, kFirstSpinEntry = 3;
// The record is one byte for the spins begun, then one for each mask digit, then the stage.
// IsRecordSound and Restore rely on this layout.
constexpr size_t kSpinsByte = 0, kFirstMaskByte = 1, kStageByte = 4, kRecordSize = 5;

}  // namespace

void MaskGame::OnCreated() {
  manager = GetComponent<MatchingMaskManager>();
  manager->sender = this;
  winBoxSprite = winBox->Find("BoxSprite")->GetComponent<SpriteRenderer>();
  bigPanelPosition_ = bigPanelSecond->object->LocalPosition();
  bigPanelScale_ = bigPanelSecond->object->LocalScale();
}

Routine MaskGame::StartBonusGame(SlotBonusGameInfo start) {
  info = std::move(start);
  manager->ArraySetting();
  manager->SlotInfoSend();
  isSecond = Entry(kWheelEntry) > 1;
  totalScore = remainderScore = Amount(0);
  spinCount = 0;
  ShowSpinsLeft(kSpins);
  winScore->SetText("0");
  winScore->object->SetActive(false);
  wheelController = wheel->GetComponent<MultiStepWheelController>();
  spinButton->sendMessageName = "SpinButtonTouch";
  OnSTOChangeCallback("OnSTOCallbackFirst");
  if (IsRestoring()) {
    co_await Restore();
    EndRestoring();
  } else {
    restoreData.assign(kRecordSize, 0);
  }
  // With its spins used up, a restored game has already been sent on by Restore, so no further
  // spin is offered.
  if (spinCount >= kSpins) co_return;
  co_await Seconds(2);
  if (IsWaiting()) OnSTOEventStart();
}

int64_t MaskGame::WinOf(int spin) const { return Amount(kFirstSpinEntry + spin); }

void MaskGame::CloseButton() {
  OnSTOEventEnd();
  spinButton->SetDISABLED(true);
  manager->SpinButtonEffectOff();
  winBox->SetActive(false);
  winScore->object->SetActive(false);
}

void MaskGame::ShowWinBox() {
  manager->ScoreBoxSetting(manager->currentMaskCode);
  winBox->SetActive(true);
}

// --- a spin

Routine MaskGame::SpinButtonTouch() {
  if (!IsWaiting() || spinCount >= kSpins) co_return;
  CloseButton();
  manager->mainAudioSource->PlayOneShot(manager->buttonClick);
  ShowSpinsLeft(kSpins - spinCount - 1);
  manager->currentMaskCode = manager->FindMaskIndex(Entry(kFirstSpinEntry + spinCount));
  // Saved before the masks move, and already counting this spin. If the game breaks off during the
  // animation, Restore pays the spin instead of offering it again.
  restoreData[kSpinsByte] = static_cast<uint8_t>(spinCount + 1);
  for (size_t at = kFirstMaskByte; char digit : manager->currentMaskCode)
    restoreData[at++] = static_cast<uint8_t>(digit - '0');
  SaveProgress(restoreData);

  co_await manager->MaskShuffle(spinShuffleCount);
  co_await manager->MaskAnimation();
  co_await Seconds(waitingTime);
  manager->coinAudioSource->Stop();
  const int64_t win = WinOf(spinCount++);
  if (win > 0) {
    convertWinScore->SetNumValue(static_cast<double>(win));
    winScore->object->SetActive(true);
    ShowWinBox();
    manager->mainAudioSource->volume = 0;
  }
  // From a total of 1000, wins of 100 and 200 leave 700 for the wheel.
  remainderScore -= win;
  AddScore(win, "FirstAddScoreCallback");
}

Routine MaskGame::FirstAddScoreCallback(int64_t) {
  winScore->object->SetActive(false);
  manager->mainAudioSource->volume = 1;
  if (spinCount >= kSpins) {
    // The button gets its new message in here, so this must come before it is enabled again;
    // otherwise a press would go to SpinButtonTouch, which refuses it.
    co_await OfferSecondGame();
    co_await Seconds(1);
  }
  spinButton->SetDISABLED(false);
  manager->SpinButtonEffectOn(kBlinkTime);
  OnSTOEventStart();
}

// --- the second game

Routine MaskGame::OfferSecondGame() {
  constexpr Vec3 kPanelScale{0.425f, 0.454f, 1};
  spinButton->sendMessageName = "SecondGameButton";
  OnSTOChangeCallback("OnSTOCallbackSecond");
  const Ref<SceneObject> big = bigPanelSecond->object, panel = panelSecond->object;
  big->SetLocalPosition(bigPanelPosition_);
  big->SetLocalScale(bigPanelScale_);
  StartRoutine(FadeBigPanel());
  // The panel closes in on its target by steps and counts as arrived once it is less than one unit
  // away.
  for (; (big->Position() - panel->Position()).Length() >= 1; co_await NextFrame()) {
    big->SetPosition(BonusEffects::Approach(big->Position(), panel->Position(), 2));
    big->SetLocalScale(BonusEffects::Approach(big->LocalScale(), kPanelScale, 2));
  }
}

Routine MaskGame::FadeBigPanel() {
  BonusEffects::FadeSetting(*bigPanelSecond->object, true);
  bigPanelSecond->object->SetActive(true);
  co_await Seconds(0.5);
  co_await BonusEffects::FadeInOut(bigPanelSecond->object, false, manager->fadeInOutTime);
  panelEffect->object->SetActive(true);
  panelEffect->GetComponent<AudioSource>()->PlayOneShot(manager->secondAppearanceSound);
}

void MaskGame::SaveStage(Stage stage) {
  restoreData[kStageByte] = stage;
  SaveProgress(restoreData);
}

Routine MaskGame::SecondGameButton() {
  if (!IsWaiting()) co_return;
  CloseButton();
  // From here on a restore goes to the second game and no longer offers the button.
  SaveStage(kSecondStarted);
  panelEffect->object->SetActive(false);
  manager->mainAudioSource->PlayOneShot(manager->buttonClick);
  co_await manager->SecondGame();
  co_await Seconds(1);
  manager->mainAudioSource->Stop();
  // Without a wheel the result follows directly; with one, the wheel's steps come back through
  // OnWheelEndEvent, which pays the remainder.
  isSecond ? wheelController->OnWheelStart(Entry(kWheelEntry)) : manager->Result();
}

void MaskGame::OnWheelEndEvent(WHEELSTEP step) {
  if (step == WHEELSTEP::WHEEL_ROTATE) SaveStage(kWheelStarted);
  if (step == WHEELSTEP::WHEEL_END) AddScore(remainderScore, "WheelAddScoreEnd");
}

// --- an interrupted game

void MaskGame::BonusGameRestoreDataSave(const SlotInfoRestoreDataBonus& data) {
  restoreData = data.bonusGameData;
}

// The size is tested first because the reads below depend on it. A stage past spinning needs all
// spins used, while a spinning record may also have them all: the second game was then not yet
// begun.
bool MaskGame::IsRecordSound() const {
  if (restoreData.size() != kRecordSize) return false;
  const int spins = restoreData[kSpinsByte], stage = restoreData[kStageByte];
  const ByteSpan masks = ByteSpan(restoreData).subspan(kFirstMaskByte, manager->kRollers);
  return std::ranges::max(masks) <= manager->kSecondMask && stage <= kWheelStarted &&
         (stage == kSpinning ? spins <= kSpins : spins == kSpins);
}

Routine MaskGame::Restore() {
  if (!IsRecordSound()) {
    CloseButton();
    // Nothing has been taken off remainderScore yet, so an unusable record pays the whole win.
    AddScoreAtOnce(remainderScore);
    co_return manager->Result();
  }
  spinCount = restoreData[kSpinsByte];
  ShowSpinsLeft(kSpins - spinCount);
  manager->currentMaskCode.clear();
  for (int i = 0; i < manager->kRollers; ++i)
    manager->currentMaskCode += std::to_string(restoreData[kFirstMaskByte + i]);
  co_await manager->MatchingMask(manager->currentMaskCode, false);
  // With no spin made, the index would be -1 and WinOf would read the wheel's entry.
  if (spinCount > 0 && WinOf(spinCount - 1) != 0) ShowWinBox();
  // Wins of 100 and 200 out of 1000 bring the remainder to 700, and the next line credits the 300
  // already won.
  for (int spin = 0; spin < spinCount; ++spin) remainderScore -= WinOf(spin);
  AddScoreAtOnce(totalScore - remainderScore);
  OnEnableSpin();

  if (const auto stage = static_cast<Stage>(restoreData[kStageByte]); stage != kSpinning) {
    co_await RestoreSecondGame(stage);
  } else if (spinCount == kSpins) {
    StartRoutine(OfferSecondGame());
    // StartBonusGame returns early once the spins are used up, so the wait for the button has to
    // begin here.
    OnSTOEventStart();
  }
}

Routine MaskGame::RestoreSecondGame(Stage stage) {
  manager->mainAudioSource->Stop();
  CloseButton();
  if (stage == kWheelStarted) {
    if (isSecond) co_await wheelController->Replay(Entry(kWheelEntry));
    AddScoreAtOnce(remainderScore);
    OnEnableSpin();
    co_return manager->Result();
  }
  // The wheel had not started turning, so the masks are set to the second game's outcome and the
  // wheel runs from its beginning, saving and paying through OnWheelEndEvent as in an unbroken
  // game.
  co_await manager->MatchingMask(isSecond ? "444" : "000", false);
  if (!isSecond) co_return manager->Result();
  co_await NextFrame();
  wheelController->OnWheelStart(Entry(kWheelEntry));
}

}  // namespace client::legacy
