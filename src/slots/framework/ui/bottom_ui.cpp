/*
 * Runs the machine's control bar: spinning, auto spin, bets, balance, wins and the summary line.
 * Initialize must come first, as it ties the bar to the machine's events. From then on those
 * events drive what is shown, while the player's taps go out through the bar's own events, such as
 * OnSpinStart and OnTotalBetChange. UpdateButtons works out afresh which buttons can be used from
 * the machine's state, its Info and the bar's flags, so a change to one of these has to come
 * before the call.
 */
#include "slots/framework/ui/bottom_ui.h"

#include "engine/animation/animator.h"
#include "engine/animation/tween.h"
#include "engine/content/word_table.h"
#include "engine/text/format.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/description.h"
#include "engine/ui/image.h"
#include "engine/ui/particle_system.h"
#include "engine/ui/text.h"
#include "engine/ui/view_helpers.h"
#include "slots/framework/foundation/extensions.h"
#include "slots/framework/foundation/sound/sound_player.h"
#include "slots/framework/machine/slot_machine.h"
#include "slots/framework/ui/layout/slot_canvas_scaler.h"
#include "slots/framework/ui/set_number.h"

namespace slots {

using S = SlotMachineState;

FIELDS(BottomUI::ButtonSpriteInfo, image, highlighted, pressed, disabled)
FIELDS(BottomUI, root, hidePosY, autoSpinInterval, paytableButton, useKMB, balanceDuration,
       balanceText, spinButton, normalSpinButtonSpriteInfo, featureSpinButtonSpriteInfo, stopButton,
       normalStopButtonSpriteInfo, featureStopButtonSpriteInfo, spinButtonLightAnim,
       spinButtonLightAnimStartDelay, spinButtonLightAnimInterval, autoSpinButton,
       autoSpinCountText, winCoinsRoot, currentWinCoins, totalWinCoins, totalWinImage,
       winCoinEffect, winCoinShowerEffect, winCoinShowerBgEffect, summaryRoot, summaryText,
       summaryAnimator, betRoot, betButtonsRoot, betUpButton, betDownButton, totalBetText,
       totalBetImage, averageBetImage, maxBetButton, betFrespinDisplayType, betNormalWidth,
       betNormalTextWidth, betFeatureWidth, betFeatureTextWidth, betFreeRoot, totalBetFreeText,
       freespinRoot, FreeSpinText, settingRoot, settingBlock, settingAnimator, settingOpenTrigger,
       settingCloseTrigger, settingDisableDuration, settingAutoSpinDelay, coinShowerSFX,
       OnSpinStart, OnAutoSpinValueChange, OnTotalBetChange, OnPaytable, OnMaxbet)
METHODS(BottomUI, OnSpinButtonClick, OnSpinButtonDown, OnSpinButtonUp, OnSpinButtonExit,
        OnAutoSpinButtonClick, OnAutoCountButtonClick, OnBetUpButtonClick, OnBetDownButtonClick,
        OnBetMaxButtonClick, OnPaytableButtonClick, CloseSetting, HideSetting)

namespace {

// Switching the object off first gives a fresh activation even if the effect is still on from an
// earlier win.
void Restart(Ref<SceneObject> effect) {
  effect->SetActive(false);
  effect->SetActive(true);
}

}  // namespace

// --- set-up

void BottomUI::OnCreated() {
  winCoinEffect->SetActive(false);
  coinShowerEffectList_ = winCoinShowerEffect->GetComponentsInChildren<ParticleSystem>(true);
  winCoinShowerEffect->SetActive(false);
  // Show brings the bar back to this place, so it is noted before Hide can move the root.
  defaultRootPos_ = root->LocalPosition();
}

void BottomUI::Initialize(Ref<SlotMachine> slotMachine, bool showFreespinCounting) {
  // A second call is ignored, as it would add every handler twice.
  if (slotMachine_) return;
  slotMachine_ = slotMachine;
  showFreespinCounting_ = showFreespinCounting;
  // Default waits at the head of the queue, so the first animation asked for is played after it.
  summaryAnimQueue_ = {SummaryAnimType::Default};
  SlotMachine& machine = *slotMachine_;
  machine.OnStateChange.Add(this, &BottomUI::OnStateChange);
  machine.OnTotalBetChange.Add(this, &BottomUI::OnMachineTotalBetChange);
  // The value is not needed here: UpdateAverageBet asks the machine's Info.
  machine.OnAverageBetChange.Add(this, [this](std::optional<int64_t>) { UpdateButtons(); });
  machine.OnUseSpinUI.Add(this, &BottomUI::OnUseSpinUI);
  machine.OnMoreCoins.Add(this, &BottomUI::UpdateButtons);
  machine.OnWinCoins.Add(this, &BottomUI::SetCurrentWinCoins);
  machine.OnTotalWinCoins.Add(this, &BottomUI::SetTotalWinCoins);
  machine.OnChangeReelMode.Add(this, &BottomUI::OnChangeReelMode);
  machine.OnChangeFreespins.Add(this, &BottomUI::SetFreeSpins);
  // This flag and the one for a forced stop stay up until the machine is idle again.
  machine.OnEnableSkip.Add(this, [this] {
    enableSkip = true;
    UpdateButtons();
  });
  machine.OnForceStop.Add(this, [this] {
    enableForceStop = true;
    UpdateButtons();
  });
  machine.OnEnableSpinButton.Add(this, &BottomUI::OnEnableSpinButton);
  machine.OnEnableAutoSpinButton.Add(this, &BottomUI::OnEnableAutoSpinButton);
  machine.OnPayCoins.Add(this, [this](int64_t) { SetBalance(slotMachine_->Info->coins); });

  // These are reset before UpdateButtons, which reads the count.
  AutoSpinCount = 0;
  isSettingOpen_ = false;
  settingBlock->SetActive(false);
  settingRoot->SetActive(false);
  UpdateButtons();
  // A duration of 0 sets the number without playing any win effect.
  SetCurrentWinCoins(0, 0, WinGrade::None, true);
  SetTotalBet(machine.GetCurrentTotalBet());
  UpdateSummary();
  StartRoutine(UpdateCoinEffectScale());

  const SlotMachineInfo& info = *machine.Info;
  // A machine that is entered in the middle of such a feature shows what has been won so far;
  // otherwise the total starts at 0.
  bool goesOn = info.IsFreespin ||
                (info.IsRespin &&
                 info.CurrentRespinResultType == SlotMachineInfo::RespinResultType::AllSpins);
  if (info.IsFreespin) SetFreeSpins(info.FreespinCurrentCount, info.FreespinTotalCount);
  SetTotalWinCoins(goesOn ? info.TotalWinCoins : 0, 0);
  OnChangeReelMode(machine.CurrentReelMode);
  if (spinButtonLightAnim) StartRoutine(SweepLight());
}

// Gives the coin effects the scale of the canvas that the bar is on.
Routine BottomUI::UpdateCoinEffectScale() {
  co_await EndOfFrame();
  auto scaler = object->GetComponentInParent<SlotCanvasScaler>();
  if (!scaler) co_return;
  // A canvas scale of 0.01 leaves the effects at 1. Only x and y follow it; the depth scale is
  // kept.
  float scale = scaler->object->LocalScale().x * 100;
  LogDebug("==== UpdateCoinEffectScale : {0}", scale);
  for (const Ref<SceneObject>& effect : {winCoinEffect, winCoinShowerEffect})
    effect->SetLocalScale({scale, scale, effect->LocalScale().z});
}

// --- the machine's events

void BottomUI::OnStateChange(const std::string& state) {
  if (!slotMachine_) return LogError("Please Initialize first.");
  const SlotMachineInfo& info = *slotMachine_->Info;
  if (state == S::IDLE) {
    SetBalance(info.coins);
    // Both are cleared before UpdateButtons at the end reads them.
    enableSkip = enableForceStop = false;
  } else if (state == S::SPIN_START && info.isPaid) {
    // Only paid spins use up the count, so free spins cost nothing. A count of 3 falls to 0 at the
    // start of the third spin, which still runs while auto spin is switched off. A negative count
    // never falls.
    if (AutoSpinCount > 0) --AutoSpinCount;
    if (AutoSpinCount == 0) SetAutoSpin(false);
  }
  UpdateButtons();
}

void BottomUI::OnMachineTotalBetChange(int64_t) {
  // The bet is read back from the machine; the event's argument is not used.
  SetTotalBet(slotMachine_->GetCurrentTotalBet());
  UpdateSummary();
  UpdateButtons();
}

void BottomUI::OnUseSpinUI(bool on) {
  useSpinUiForSlotMachine_ = on;
  const SlotMachineInfo& info = *slotMachine_->Info;
  // When the machine gives the button back during free spins or respins, the feature look has to
  // stay.
  if (on || (!info.IsFreespin && !info.IsRespin)) SwapSprites(on);
  UpdateButtons();
}

void BottomUI::OnChangeReelMode(ReelMode mode) {
  // Holds for the call from Initialize too, so the bar then keeps the look it was laid out with.
  if (ignoreReelModeEvent) return;
  switch (mode) {
    case ReelMode::None: break;
    case ReelMode::Regular:
    case ReelMode::RespinOnRegular: SwapNormalMode(); break;
    case ReelMode::Free:
    case ReelMode::RespinOnFree: SwapFreespinMode(); break;
    case ReelMode::LinkRespin: SwapLinkRespinMode(); break;
  }
}

// --- which buttons can be used

void BottomUI::UpdateButtons() {
  const SlotMachineInfo& info = *slotMachine_->Info;
  const std::string& state = slotMachine_->CurrentState;
  // Everything is locked first and the branches below only open what their case allows. A case
  // that opens nothing therefore leaves the bets and the paytable locked.
  enableSpinButton_ = false;
  SetBetUpButtonInteractable(false);
  SetBetDownButtonInteractable(false);
  maxBetButton->interactable = false;
  SetPaytable(false);

  // The auto spin button gives way once free spins are under way and at their end, but it still
  // stands at their start.
  bool autoSpin = !useSpinUiForSlotMachine_ && IsAutoSpin() && !info.IsFreespinEnd &&
                  (!info.IsFreespin || info.IsFreespinStart);
  autoSpinButton->object->SetActive(autoSpin);
  bool stops = state == S::SPIN_STOP;
  // The first case that fits wins, so the order counts: the machine's own use of the button goes
  // before auto spin, and auto spin before the starts of features.
  if (useSpinUiForSlotMachine_) {
    ShowStop();
  } else if (autoSpin) {
    SetShown(stopButton, false);
    spinButton->object->SetActive(false);
    // A negative count has no end and is shown as a star.
    autoSpinCountText->text = AutoSpinCount < 0 ? "*" : std::to_string(AutoSpinCount);
  } else if ((info.IsFreespinStart || info.IsFreeChoiceStart || info.IsExtraSpin) && !stops) {
    // The button starts the next step of the feature here. enableSpinButton_ stays false, which
    // keeps the light sweep off and changes the hint in Describe.
    ShowSpin(true);
  } else if ((info.IsLinkRespinStart || info.IsExtraLinkRespin) && !stops) {
    // The button is shown but locked at these steps.
    ShowSpin(false);
  } else if ((state == S::IDLE || state == S::ENTER) && !info.IsFreespin && !info.IsLinkRespin &&
             !info.IsRespin) {
    // Set in this case alone: it means that a tap starts an ordinary spin.
    enableSpinButton_ = true;
    ShowSpin(true);
    // In the ENTER state the player can spin already, but bets and the paytable wait for IDLE.
    if (state == S::IDLE) {
      SetBetDownButtonInteractable(!slotMachine_->IsFirstTotalBet());
      SetBetUpButtonInteractable(!slotMachine_->IsLastTotalBet());
      maxBetButton->interactable = !slotMachine_->IsMaxTotalBet();
      SetPaytable(true);
    }
  } else if (state == S::SPIN_START) {
    ShowSpin(false);
  } else if (stops && !enableForceStop) {
    // Offered until the machine reports a forced stop; after that the case below shows a locked
    // spin button.
    ShowStop();
  } else {
    // Outside SPIN_STOP the button works as a skip once the machine has allowed it.
    ShowSpin(!stops && enableSkip);
  }
  // Has to come last, as it locks the bet buttons that the idle case may just have opened.
  UpdateAverageBet();
}

void BottomUI::ShowSpin(bool interactable) {
  SetShown(stopButton, false);
  spinButton->object->SetActive(true);
  spinButton->interactable = interactable;
}

void BottomUI::ShowStop() {
  // A bar without a stop button shows the spin button locked in its place.
  if (!stopButton) return ShowSpin(false);
  stopButton->object->SetActive(true);
  spinButton->object->SetActive(false);
}

// While the machine plays on an average bet, the bet can't be changed.
void BottomUI::UpdateAverageBet() {
  bool average = slotMachine_->Info->HasAverageTotalBet();
  if (average && !averageBetImage) return;
  SetShown(averageBetImage, average);
  SetShown(totalBetText, !average);
  SetShown(totalBetImage, !average);
  if (!average) return;
  SetBetUpButtonInteractable(false);
  SetBetDownButtonInteractable(false);
}

// An external icon in place of the paytable button stays usable in every state.
void BottomUI::SetPaytable(bool on) {
  if (!externalIcon_) paytableButton->interactable = on;
}
void BottomUI::SetBetUpButtonInteractable(bool on) { betUpButton->interactable = on; }
void BottomUI::SetBetDownButtonInteractable(bool on) { betDownButton->interactable = on; }
// Holds only until ShowSpin next sets the flag, for instance from UpdateButtons.
void BottomUI::OnEnableSpinButton(bool on) { spinButton->interactable = on; }
// UpdateButtons shows and hides this button but leaves this flag alone.
void BottomUI::OnEnableAutoSpinButton(bool on) { autoSpinButton->interactable = on; }

bool BottomUI::GetSpinButtonInteractable() const {
  bool spins = spinButton->object->IsActive();
  // With the spin button hidden, a visible stop button counts as usable; with neither visible, as
  // in auto spin, the answer is no.
  return spins ? spinButton->interactable : stopButton && stopButton->object->IsActive();
}
bool BottomUI::GetAutoSpinButtonInteractable() const {
  return autoSpinButton->interactable && autoSpinButton->object->IsActive();
}
bool BottomUI::IsBetUpButtonActivated() const { return betUpButton->object->IsActive(); }
bool BottomUI::IsBetDownButtonActivated() const { return betDownButton->object->IsActive(); }

Vec2 BottomUI::GetBetUpButtonPosition() const { return betUpButton->object->Position(); }
Vec2 BottomUI::GetBetDownButtonPosition() const { return betDownButton->object->Position(); }
Vec2 BottomUI::GetMaxBetButtonPosition() const { return maxBetButton->object->Position(); }
Vec2 BottomUI::GetTotalWinCoinsPosition() const { return totalWinCoins->object->Position(); }
Vec2 BottomUI::GetFreeSpinPosition() const { return FreeSpinText->object->Position(); }

// --- looks for the reels' modes

void BottomUI::SwapNormalMode() {
  ShowBetArea(false);
  ShowBetChoice(true);
  SwapSprites(false);
}
void BottomUI::SwapFreespinMode() {
  // Without the counter the bet area keeps the form it had.
  if (showFreespinCounting_) ShowBetArea(true);
  ShowBetChoice(false);
  SwapSprites(true);
}
void BottomUI::SwapLinkRespinMode() {
  ShowBetArea(false);
  ShowBetChoice(false);
  SwapSprites(true);
}

// The counter of free spins takes some of the bet's room, or the bet goes elsewhere.
void BottomUI::ShowBetArea(bool withFreeSpins) {
  freespinRoot->SetActive(withFreeSpins);
  // With the Object display type the bet moves to betFreeRoot during free spins; otherwise betRoot
  // stays and only gets narrower.
  bool elsewhere = withFreeSpins && betFrespinDisplayType == BetFrespinDisplayType::Object;
  betRoot->SetActive(!elsewhere);
  if (betFrespinDisplayType == BetFrespinDisplayType::Object) betFreeRoot->SetActive(elsewhere);
  // The hidden bet needs no widths; they are set when it comes back.
  if (elsewhere) return;
  LudraExtensions::SetWidth(*betRoot, withFreeSpins ? betFeatureWidth : betNormalWidth);
  LudraExtensions::SetWidth(*totalBetText->object,
                            withFreeSpins ? betFeatureTextWidth : betNormalTextWidth);
}

void BottomUI::ShowBetChoice(bool show) {
  betUpButton->object->SetActive(show);
  betDownButton->object->SetActive(show);
  SetShown(betButtonsRoot, show);
}

void BottomUI::SwapSprites(bool feature) {
  auto swap = [](Ref<Button> button, const ButtonSpriteInfo& look) {
    if (!button) return;
    button->spriteState = {
        .highlighted = look.highlighted, .pressed = look.pressed, .disabled = look.disabled};
    // The highlighted sprite also serves as the button's look at rest.
    if (look.image) look.image->sprite = look.highlighted;
  };
  swap(spinButton, feature ? featureSpinButtonSpriteInfo : normalSpinButtonSpriteInfo);
  swap(stopButton, feature ? featureStopButtonSpriteInfo : normalStopButtonSpriteInfo);
}

void BottomUI::SetupExternalIcon(Ref<SceneObject> icon) {
  // From here on SetPaytable does nothing, as the button it would switch is hidden.
  externalIcon_ = icon;
  Ref<SceneObject> paytable = paytableButton->object;
  paytable->SetActive(false);
  Ref<SceneObject> container = SceneObject::Create("ExternalIconContainer", paytable->Parent());
  // The container takes the button's place among its siblings and its position, so the icon
  // appears where the button was.
  container->SetSiblingIndex(paytable->SiblingIndex());
  container->SetAnchoredPosition(paytable->AnchoredPosition());
  container->AddComponent<CanvasGroup>();
  icon->SetParent(container);
}

void BottomUI::Show(bool animation) {
  // A move still under way from Hide would otherwise go on pulling the root to its own goal.
  Tween::KillOf(root);
  if (animation)
    Tween::LocalMoveY(root, defaultRootPos_.y, 0.5).SetEase(Ease::OutQuint);
  else
    root->SetLocalPosition({defaultRootPos_.x, defaultRootPos_.y, 0});
}

void BottomUI::Hide(bool animation) {
  Tween::KillOf(root);
  Vec3 place = root->LocalPosition();
  if (animation)
    Tween::LocalMoveY(root, hidePosY, 0.5).SetEase(Ease::OutQuint);
  else
    root->SetLocalPosition({place.x, hidePosY, place.z});
  // The auto spin panel must not stay open when its bar has gone.
  CloseSetting();
}

// --- numbers

// With useKMB, numbers of ten digits and more are abbreviated.
void BottomUI::SetNumberOn(Ref<Text> text, int64_t value, float duration, std::string_view prefix) {
  NumberFormat format{.prefix = std::string(prefix)};
  if (useKMB)
    format.kmb = StringUtils::KMBOption{.kiloStartingPoint = 6,
                                        .ignoreDecimalPointUnderKilos = true,
                                        .ignorZeroDecimalPoint = true};
  SetNumber(text, value, format, duration);
}

void BottomUI::SetBalance(int64_t coins) { SetNumberOn(balanceText, coins, balanceDuration); }
void BottomUI::SetTotalBet(int64_t totalBet) {
  SetNumberOn(totalBetText, totalBet, 0);
  SetNumberOn(totalBetFreeText, totalBet, 0);
}
void BottomUI::RequestTotalBet(int64_t totalBet) {
  // A request that comes too soon after the last accepted one is dropped, not put off, and does
  // not prolong the wait.
  if (Clock::Game() - betRequestTime_ < THRESHOLD_REQUEST_TOTALBET) return;
  betRequestTime_ = Clock::Game();
  OnTotalBetChange(totalBet);
}
void BottomUI::SetFreeSpins(int current, int total) {
  FreeSpinText->text = Format("{0}/{1}", current, total);
}
int64_t BottomUI::GetTotalWinCoins() const { return GetNumber(totalWinCoins); }

// Spins whose wins add up: each is shown beside the total.
bool BottomUI::IsInFeature() const {
  const SlotMachineInfo& info = *slotMachine_->Info;
  // The step that starts a feature is left out and the one that ends it is counted, so the win of
  // the last spin is still shown as coins.
  return info.IsFreespinEnd || (info.IsFreespin && !info.IsFreespinStart) ||
         (info.CurrentRespinResultType == SlotMachineInfo::RespinResultType::AllSpins &&
          (info.IsRespinEnd || (info.IsRespin && !info.IsRespinStart)));
}

void BottomUI::SetCurrentWinCoins(int64_t coins, float duration, WinGrade grade, bool coinInit) {
  // A shower from the previous win must not run on into this one.
  StopCoinShower();
  bool asCoins = IsInFeature();
  ShowCurrentWin(asCoins && coins != 0 ? CurrentWinVisualType::Coins : CurrentWinVisualType::Image);
  if (asCoins) {
    // ShowCurrentWin is already fading out the old number, if there was one; writing 0 now would
    // spoil the fade.
    if (coins == 0) return;
    // Puts the number back to 0, so that the new win does not start from the former one.
    if (coinInit) SetNumberOn(currentWinCoins, 0, 0);
    SetNumberOn(currentWinCoins, coins, duration, "+ ");
  }
  if (coins <= 0 || duration <= 0) return;
  // Only these two grades have an effect on the bar; for the others nothing is played here.
  if (grade == WinGrade::Mini)
    PlayCoinShower(duration);
  else if (grade == WinGrade::Normal)
    Restart(winCoinEffect);
}

void BottomUI::ShowCurrentWin(CurrentWinVisualType visual) {
  bool asCoins = visual == CurrentWinVisualType::Coins;
  // Ends an earlier change first. Its OnComplete could otherwise hide a number that has just been
  // shown.
  Tween::KillOf(totalWinImage, true);
  Tween::KillOf(currentWinCoins, true);
  totalWinImage->object->SetActive(!asCoins);
  // Coins appear at once, and without an old number there is nothing to fade.
  if (asCoins || GetNumber(currentWinCoins) == 0) {
    currentWinCoins->SetAlpha(1);
    currentWinCoins->object->SetActive(asCoins);
    return;
  }
  currentWinCoins->SetAlpha(1);
  // The number fades from 0.3 to 0.6 seconds and the image comes in from 0.6 to 0.9, so the two
  // never overlap. The number is set to 0 only at the end, to stay readable on its way out.
  Tween::Fade(currentWinCoins, 0, 0.3).SetEase(Ease::Linear).SetDelay(0.3).OnComplete(this, [this] {
    SetNumber(currentWinCoins, 0, {}, 0);
    currentWinCoins->object->SetActive(false);
  });
  totalWinImage->SetAlpha(0);
  Tween::Fade(totalWinImage, 1, 0.3).SetEase(Ease::Linear).SetDelay(0.6);
}

void BottomUI::SetTotalWinCoins(int64_t coins, float duration) {
  // During free spins the coin area stays on even at 0, so that the summary does not come back
  // between wins.
  bool asCoins = coins != 0 || slotMachine_->Info->IsFreespin;
  ShowTotalWin(asCoins ? TotalWinVisualType::Coins : TotalWinVisualType::Summary);
  if (coins != 0) {
    SetNumberOn(totalWinCoins, coins, duration);
  } else if (asCoins) {
    SetNumber(totalWinCoins, 0, {}, 0);
    // Shows an empty place instead of a 0 until the first win.
    totalWinCoins->text = "";
  }
}

void BottomUI::ShowTotalWin(TotalWinVisualType visual) {
  bool summary = slotMachine_->updateSummary;
  if (summary) Tween::KillOf(summaryRoot, true);
  // As with the current win, a fade from before must not finish after this change.
  Tween::KillOf(winCoinsRoot, true);
  if (visual == TotalWinVisualType::Coins) {
    if (summary) summaryRoot->object->SetActive(false);
    winCoinsRoot->alpha = 1;
    winCoinsRoot->object->SetActive(true);
  } else if (GetNumber(totalWinCoins) == 0) {
    winCoinsRoot->object->SetActive(false);
    summaryRoot->object->SetActive(true);
  } else {
    winCoinsRoot->alpha = 1;
    winCoinsRoot->object->SetActive(true);
    // The same timing as in ShowCurrentWin: the coins are gone at 0.6 seconds, when the summary
    // begins to appear.
    Tween::Fade(winCoinsRoot, 0, 0.3).SetEase(Ease::Linear).SetDelay(0.3).OnComplete(this, [this] {
      SetNumber(totalWinCoins, 0, {}, 0);
      winCoinsRoot->object->SetActive(false);
    });
    if (!summary) return;
    summaryRoot->object->SetActive(true);
    summaryRoot->alpha = 0;
    Tween::Fade(summaryRoot, 1, 0.3).SetEase(Ease::Linear).SetDelay(0.6);
  }
}

void BottomUI::PlayCoinShower(float duration) {
  Restart(winCoinShowerBgEffect);
  for (const Ref<ParticleSystem>& particles : coinShowerEffectList_) {
    Restart(particles->object);
    // Activation may have set the system playing, so it is stopped before its duration is changed.
    particles->Stop();
    // The system's own time runs at simulationSpeed: at speed 2, a shower of 3 seconds needs a
    // duration of 6.
    particles->duration = particles->simulationSpeed * duration;
    particles->stopAction = StopAction::Disable;
    particles->Play();
  }
  // A win sound of the machine's own takes the place of this one.
  if (!slotMachine_->winSoundInfo) Play(coinShowerSFX);
}

void BottomUI::StopCoinShower() {
  if (!winCoinShowerEffect->IsActive()) return;
  winCoinShowerBgEffect->SetActive(false);
  for (const Ref<ParticleSystem>& particles : coinShowerEffectList_) particles->Stop();
  Stop(coinShowerSFX);
}

// --- summary

void BottomUI::UpdateSummary() {
  if (slotMachine_->updateSummary) SetSummary(slotMachine_->summary);
}

void BottomUI::SetSummary(std::string_view text, bool ignoreLetterCase) {
  // The letter case is applied to what Say returns, not to the text passed in.
  LetterCase letters = ignoreLetterCase ? LetterCase::None : slotMachine_->summaryLetterCase;
  const std::string words = Say(std::string(text));
  summaryText->text = letters == LetterCase::Upper   ? text::ToUpper(words)
                      : letters == LetterCase::Lower ? text::ToLower(words)
                                                     : words;
}

void BottomUI::SetSummaryAnimation(SummaryAnimType type) {
  if (!summaryAnimator) return;
  summaryAnimQueue_.push_back(type);
  // One routine works off the whole queue, so a request made while it runs only needs to be added.
  if (!summaryPlayer_) summaryPlayer_ = StartRoutine(PlaySummaryAnimations());
}

Routine BottomUI::PlaySummaryAnimations() {
  // Sends one trigger a frame, in the order of the requests.
  for (; !summaryAnimQueue_.empty(); co_await NextFrame()) {
    summaryAnimator->SetTrigger(EnumName(summaryAnimQueue_.front()));
    summaryAnimQueue_.pop_front();
  }
}

// --- auto spin

void BottomUI::SetAutoSpin(int count, float delay) {
  OnAutoSpinValueChange(IsAutoSpin());  // with the value before this call
  // A positive count is the number of spins, a negative one has no end and 0 switches auto spin
  // off. It is stored before the machine and the buttons are brought up to date from it.
  AutoSpinCount = count;
  slotMachine_->SetAutoSpin(IsAutoSpin());
  UpdateButtons();
  // Switching off must not start a spin.
  if (!IsAutoSpin()) return;
  if (delay <= 0)
    OnSpinStart();
  else
    After(delay, [this] {
      if (IsAutoSpin()) OnSpinStart();  // auto spin may have been stopped meanwhile
    });
}

void BottomUI::OnAutoCountButtonClick(int count) {
  if (!isSettingOpen_ && settingRoot->IsActive()) return;  // a second tap while the panel closes
  CloseSetting();
  SetAutoSpin(count, settingAutoSpinDelay);
}

void BottomUI::OpenSetting() {
  // Tests and sets the flag in one step, so opening an open panel does nothing.
  if (std::exchange(isSettingOpen_, true)) return;
  settingBlock->SetActive(true);
  // A close just before may have left a HideSetting waiting, which would hide the panel that opens
  // now.
  CancelInvoke("HideSetting");
  settingRoot->SetActive(true);
  settingAnimator->SetTrigger(settingOpenTrigger);
}

void BottomUI::CloseSetting() {
  if (!std::exchange(isSettingOpen_, false)) return;
  // The block goes at once, while the panel itself stays active until its closing animation has
  // had time to play.
  settingBlock->SetActive(false);
  CancelInvoke("HideSetting");
  settingAnimator->SetTrigger(settingCloseTrigger);
  // HideSetting is called by its name, so renaming it means changing these strings and METHODS as
  // well.
  Invoke("HideSetting", settingDisableDuration);
}

void BottomUI::HideSetting() { settingRoot->SetActive(false); }

// --- the spin button: a tap spins, holding it opens the choice of auto spins

void BottomUI::OnSpinButtonDown() {
  // A press while the panel is open only closes it. As it isn't noted as a press, letting go does
  // not spin.
  if (isSettingOpen_) return CloseSetting();
  if (!spinButton->object->IsActive() || !spinButton->interactable) return;
  isSpinButtonDown_ = true;
  spinButtonDownTime_ = Clock::Real();
  SetShown(spinButtonLightAnim, false);
}

void BottomUI::OnFrame() {
  // A button that goes away under the finger isn't told of the release.
  isSpinButtonDown_ = isSpinButtonDown_ && spinButton->object->IsActive();
  // Within free spins and respins a long press opens nothing and still counts as a tap on release.
  if (!isSpinButtonDown_ || isSettingOpen_ || slotMachine_->Info->IsFreespin ||
      slotMachine_->Info->IsRespin || Clock::Real() - spinButtonDownTime_ < autoSpinInterval)
    return;
  // The press is used up here, otherwise letting go would start a spin behind the open panel.
  isSpinButtonDown_ = false;
  OpenSetting();
}

void BottomUI::OnSpinButtonUp() {
  // The spin starts on release, and only if the press was neither held until the panel opened nor
  // moved off the button.
  if (std::exchange(isSpinButtonDown_, false)) OnSpinStart();
}
void BottomUI::OnSpinButtonExit() { isSpinButtonDown_ = false; }

Routine BottomUI::SweepLight() {
  co_await Seconds(spinButtonLightAnimStartDelay);
  for (;; co_await Seconds(spinButtonLightAnimInterval)) {
    // A skipped turn still goes through the wait in the loop's head, so the light is tried again
    // after the next interval.
    if (!enableSpinButton_ || isSpinButtonDown_ || !spinButtonLightAnim) continue;
    spinButtonLightAnim->object->SetActive(true);
    spinButtonLightAnim->SetTrigger("start");
  }
}

// --- bets: the new one shows once the machine tells it

void BottomUI::OnBetUpButtonClick() {
  // Only asks for the next bet; OnMachineTotalBetChange shows it when the machine has taken it.
  if (!slotMachine_->IsLastTotalBet()) OnTotalBetChange(slotMachine_->GetNextTotalBet());
}
void BottomUI::OnBetDownButtonClick() {
  if (!slotMachine_->IsFirstTotalBet()) OnTotalBetChange(slotMachine_->GetPrevTotalBet());
}
void BottomUI::OnBetMaxButtonClick() {
  if (!slotMachine_->IsMaxTotalBet()) OnTotalBetChange(slotMachine_->GetMaxTotalBet());
  // Told even when the bet is at its maximum already.
  OnMaxbet();
}

void BottomUI::Describe(Description& out) {
  // Within a round the same button skips a show, or starts the next step of a feature.
  out.Hint(spinButton, enableSpinButton_ ? "hold it for automatic play" : "to go on");
  // Coins are thousandths of a chip.
  constexpr size_t kThousandths = std::string_view(",000").size();
  auto tell = [&](std::string_view name, const Ref<Text>& text) {
    // Cutting off the last four characters turns 1,250,000 coins into 1,250 chips. Abbreviated
    // numbers can't be cut this way, and a text of up to four characters, such as 500 or the blank
    // total, has no whole chips to tell.
    if (!text || useKMB || text->text.size() <= kThousandths) return;
    std::string_view coins = text->text;
    out.Label(text, Format("{0}: {1} ({2} chips)", name, coins,
                           coins.substr(0, coins.size() - kThousandths)));
  };
  tell("Balance", balanceText);
  tell("Total bet", totalBetText);
  tell("Total win", totalWinCoins);
}

}  // namespace slots
