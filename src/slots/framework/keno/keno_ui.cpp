/*
 * Drives the mark buttons of the control bar, the balls, and the win and multiplier popups of a
 * keno machine. A win popup takes its balls in Initialize, which also resets its flags. ShowBall
 * then starts a routine that plays them one after another and finally raises a flag. Close starts
 * a second routine that waits for that flag, so ShowBall has to run for each showing, even with no
 * balls.
 */
#include "slots/framework/keno/keno_ui.h"

#include "engine/animation/animator.h"
#include "engine/text/format.h"
#include "engine/ui/button.h"
#include "engine/ui/text.h"
#include "slots/framework/machine/slot_machine.h"

namespace slots {

// --- control bar

FIELDS(KenoBottomUI, quickPickButton, eraseButton, OnErase, OnQuickPick)
METHODS(KenoBottomUI, OnQuickPickButtonClick, OnEraseButtonClick)

void KenoBottomUI::UpdateButtons() {
  Base::UpdateButtons();
  const SlotMachineInfo& info = *slotMachine_->Info;
  // Being IDLE is not enough: a free spin, a respin of either kind or an autospin button that is
  // switched on keeps both buttons off.
  bool canMark = !useSpinUiForSlotMachine_ && !autoSpinButton->object->IsActiveSelf() &&
                 slotMachine_->CurrentState == SlotMachineState::IDLE && !info.IsFreespin &&
                 !info.IsLinkRespin && !info.IsRespin;
  quickPickButton->interactable = eraseButton->interactable = canMark;
}

// --- balls

FIELDS(KenoWinPopupBall, numbers, hitBall, freeHitBall, hitBallAnim, freeHitBallAnim)

void KenoWinPopupBall::OnCreated() {
  if (!hitBallAnim) hitBallAnim = hitBall->GetComponent<Animator>();
  if (!freeHitBallAnim) freeHitBallAnim = freeHitBall->GetComponent<Animator>();
  if (isInitialized_) return;  // a ball from an inactive pool is initialised before it is created
  hitBall->SetActive(false);
  freeHitBall->SetActive(false);
}
// With "17" and free true, each text reads 17 and only freeHitBall is on. The flag makes a later
// OnCreated keep that choice instead of hiding both.
void KenoWinPopupBall::Initialize(const std::string& number, bool free) {
  isInitialized_ = true;
  for (const Ref<Text>& text : numbers) text->text = number;
  hitBall->SetActive(!free);
  freeHitBall->SetActive(free);
}

// --- wins

FIELDS(KenoWinPopup::DisplayInfo, objects)
FIELDS(KenoWinPopup::WinDisplayInfo, winType, display)
FIELDS(KenoWinPopup, ballRoot, emptyGraphic, ballShowTime, closeDelayTime, commonHitDisplay,
       commonJackpotDisplay, winDisplayList, minorJackpotSound, majorJackpotSound,
       grandJackpotSound)
METHODS(KenoWinPopup, ShowBall)

void KenoWinPopup::DisplayInfo::SetActive(bool active) const {
  for (const Ref<SceneObject>& each : objects) each->SetActive(active);
}

// A test for JACKPOT_MINOR or above would not do: NONE has the value 18, one more than
// JACKPOT_GRAND, and counts as no jackpot.
bool KenoWinPopup::IsJackpot(WinType type) {
  return type == WinType::JACKPOT_MINOR || type == WinType::JACKPOT_MAJOR ||
         type == WinType::JACKPOT_GRAND;
}

void KenoWinPopup::OnCreated() {
  winSoundOriginBuffer_ = winSoundOrigin;
  Base::OnCreated();
}

void KenoWinPopup::Initialize(int64_t coins, WinType winType,
                              std::vector<Ref<KenoWinPopupBall>> balls, bool vibrate,
                              std::optional<WinSoundInfo> soundInfo) {
  Ref<SoundPlayer> jackpotSound = winType == WinType::JACKPOT_GRAND   ? grandJackpotSound
                                  : winType == WinType::JACKPOT_MAJOR ? majorJackpotSound
                                  : winType == WinType::JACKPOT_MINOR ? minorJackpotSound
                                                                      : Ref<SoundPlayer>();
  // A tier without its own sound falls back to the one from content. So does a common win after a
  // jackpot, which would otherwise keep the jackpot's.
  winSoundOrigin = jackpotSound ? jackpotSound : winSoundOriginBuffer_;
  ballList_ = std::move(balls);
  isEndBallShow_ = onBtnClicked_ = false;
  // An empty handle lets Close start its routine again when the popup is reused.
  close_ = {};
  ballShowTimeRef_ = ballShowTime;
  BigWinPopup::Initialize(coins, true, {}, vibrate, std::move(soundInfo));

  if (emptyGraphic) emptyGraphic->SetEnabled(winType != WinType::JACKPOT_GRAND);
  commonHitDisplay.SetActive(!IsJackpot(winType));
  commonJackpotDisplay.SetActive(IsJackpot(winType));
  // Entries that do not match are switched off, which clears the last win's display. An object
  // listed under two types follows the later entry.
  for (const WinDisplayInfo& info : winDisplayList) info.display.SetActive(info.winType == winType);
}

void KenoWinPopup::ShowBall() { StartRoutine(ShowBalls()); }
Routine KenoWinPopup::ShowBalls() {
  // Goes over a copy, because Initialize may replace the list while the routine waits between
  // balls.
  for (const Ref<KenoWinPopupBall>& ball : std::vector(ballList_)) {
    ball->object->SetParent(ballRoot);
    ball->Play();
    co_await Seconds(ballShowTimeRef_);
  }
  isEndBallShow_ = true;
}

void KenoWinPopup::OnConfirm() {
  onBtnClicked_ = true;
  Base::OnConfirm();
}

void KenoWinPopup::Close() {
  if (!isEndBallShow_) ballShowTimeRef_ = 0;  // the others follow at once
  // While the handle is set, further calls start no second routine.
  if (!close_) close_ = StartRoutine(CloseAfterBalls());
}
Routine KenoWinPopup::CloseAfterBalls() {
  // With no balls left to show this passes at once; the extra delay applies only if the confirm
  // button was used.
  co_await Until([this] { return isEndBallShow_; });
  if (onBtnClicked_) {
    LogDebug("onbtnClicked");
    co_await Seconds(closeDelayTime);
  }
  Base::Close();
}

// --- multipliers

FIELDS(KenoMultiplePopup, multipleText, button, openSound)

void KenoMultiplePopup::Initialize(int64_t multiple) {
  // The popup can be initialised repeatedly; a second handler would confirm twice for one click.
  if (button && !button->onClick.Has(this, &KenoMultiplePopup::OnConfirm))
    button->onClick.Add(this, &KenoMultiplePopup::OnConfirm);
  Play(openSound);
  if (multipleText) multipleText->text = Format("{0}X", multiple);
}

}  // namespace slots
