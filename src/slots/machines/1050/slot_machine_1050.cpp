/*
 * Runs a slot machine with five paylines and a wheel bonus. When a spin stops, its extras give the
 * wheel's stop index and a pay type for each payline, and later states read both. If the wheel is
 * due, the machine goes through the scatter, spin and end states before it rejoins the normal flow
 * at RESULT_END. Camera, scale and light effects accompany these states, while payline events
 * drive the pay notice and the lines' draw order.
 */
#include "slots/machines/1050/slot_machine_1050.h"

#include "engine/content/word_table.h"
#include "engine/ui/camera.h"
#include "engine/ui/image.h"
#include "engine/ui/renderer.h"
#include "engine/ui/text.h"
#include "slots/framework/reels/effects/reel_effect.h"
#include "slots/framework/reels/effects/reel_effect_element.h"
#include "slots/framework/ui/jackpot_hud.h"
#include "slots/machines/1050/wheel_bonus_1050.h"
#include "slots/machines/common/common.h"

namespace slots::s1050 {

FIELDS(WheelJackpotInfo, wheelIndex, value)
FIELDS(CameraMoveInfo, moveY, moveDelay, moveDuration, moveAnimationCurve)
FIELDS(ScaleInfo, scale, delay, duration, animationCurve)
FIELDS(SlotMachine1050, slotCamera, portraitTransform, machineRoot, topVignetting, introLookUp,
       introLookDown, wheelLookUp, wheelLookDown, wheelMoveWithScaleUp, wheelScaleUp,
       wheelScaleDown, reelEffect, reelEffectSymbolLoop, payNotiAnim, machineBgAnim,
       jackpotHudAnimator, reelLightBorderEffect, reelLightEffectList, payNotiText,
       payNotiLineColors, paylineSortingGroup, paylineZposAll, paylineZposEach, paylineOrderAll,
       paylineOrderEach, wheel, wheelJackpotInfos, wheelStartPopupDelay, wheelSpinDelay,
       resultEndDuration, resultHitSymbolDuration, baseBGM, wheelBGM, scatterHitSFX, wildAppearSFX,
       wheelOutroSFX, jackpotUnlockSFX, jackpotLockSFX, jackpotAppearSFX, introSfxList, spinSFXList,
       wheelIntroVoiceSfxList)

constexpr int kPaylines = 5;
constexpr float kVignetteFade = 0.3f;
// Special values for the PayWin animator integer, which otherwise receives a pay type from the
// extras.
constexpr int kNoticeText = -1, kNoticeWheel = -2;
// Indexed by jackpot grade: 0 is grand, 1 mega, 2 major. PlayJackpotHudAnimation lists its names
// in the same order, so change both together.
constexpr std::string_view kJackpotPopups[] = {SlotMachine1050::CUSTOM_POPUP_BONUS_GRAND,
                                               SlotMachine1050::CUSTOM_POPUP_BONUS_MEGA,
                                               SlotMachine1050::CUSTOM_POPUP_BONUS_MAJOR};

SlotMachine1050::SlotMachine1050() {
  AddState(WHEEL_SCATTER_STATE, &SlotMachine1050::WheelScatterState);
  AddState(WHEEL_SPIN_STATE, &SlotMachine1050::WheelSpinState);
  AddState(WHEEL_END_STATE, &SlotMachine1050::WheelEndState);
}

void SlotMachine1050::OnSlotMachineAwake() {
  // Gives each payline an entry before the first spin, so that PayTypeOfLargestWin can index the
  // list at once.
  payTypes.assign(kPaylines, 0);
  // Must be read before Intro fades the vignette to 0, since later camera moves restore this
  // value.
  topVignettingDefaultAlpha_ = topVignetting->color.a;
  paylinesHelper->OnPaylineDrawEvent.Add(this, &SlotMachine1050::OnPaylineDrawEvent);
  paylinesHelper->OnPaylineDrawAllEvent.Add(this, &SlotMachine1050::OnPaylineDrawAllEvent);
  reelGroup->OnStateStart.Add(this, &SlotMachine1050::OnReelStateStartHandler);
  if (auto benefits = object->GetComponentInChildren<BenefitJackpotHUD>(true))
    benefits->onValueChanged.Add(this, &SlotMachine1050::OnBenefitJackpotChanged);
  StopMachineWinAnimation();
}

void SlotMachine1050::SetupPopups() {
  for (std::string_view name : {POPUP_NAME_BIGWIN_PORTRAIT, POPUP_NAME_HUGEWIN_PORTRAIT,
                                POPUP_NAME_MEGAWIN_PORTRAIT, POPUP_NAME_EPICWIN_PORTRAIT})
    PopupSystem::Instance().AddCachedPopup<BigWinPopup>(commonAssets, name);
  CacheOwnPopup<FeaturePopup>(*this, CUSTOM_POPUP_BONUS_START);
  CacheOwnPopup<BonusDPPopup1050>(*this, CUSTOM_POPUP_BONUS_DP);
  for (std::string_view name : kJackpotPopups) CacheOwnPopup<JackpotPopup1050>(*this, name);
}

// --- a spin

void SlotMachine1050::StopSpin(const SpinData& spinData) {
  Base::StopSpin(spinData);
  if (!spinData.extras) Info->ClearExtras();  // they would all be 0, and 0 is a wedge
  ParsingExtras();
  LogInfo(Format("syms:\n{0}", Info->GetPrettySyms(3)));
}

void SlotMachine1050::ParsingExtras() {
  Extras extras = SpinExtras(*Info);
  // Value 0 is the wheel's stop index and values 1 to 5 are the pay types of paylines 0 to 4. A
  // list that is too short is treated as empty, which makes the stop index -1.
  if (extras.Count() < kPaylines) extras = Extras({});
  extraWheelStopIndex = extras.Int(0, -1);
  payTypes = extras.Ints(1, kPaylines);
}

void SlotMachine1050::ForceStop() {
  Base::ForceStop();
  StopSpinSFX();
}

void SlotMachine1050::SkipResult() {
  Base::SkipResult();
  // Tested after the base call, so that a change it makes to skipResult counts.
  if (skipResult) StopSpinSFX();
}

// The three highest are the wheel's, which has its own popups.
bool SlotMachine1050::IsJackpot(const SpinResult& spinResult, int) {
  return std::ranges::any_of(spinResult.AllWins(), [](const auto& win) { return win.jackpot > 2; });
}

std::string SlotMachine1050::GetStateBeforeEnd(const StateBeforeEndFlags& flags) {
  // The wheel takes precedence over whatever the base class would choose; WheelEndState later
  // leads on to RESULT_END.
  return IsWheelStart() ? std::string(WHEEL_SCATTER_STATE) : Base::GetStateBeforeEnd(flags);
}

Routine SlotMachine1050::EnterState() {
  Play(baseBGM);
  wheel->IdleSpin();
  // The base state starts only once the camera has come down again.
  co_await Intro();
  co_await Base::EnterState();
}

Routine SlotMachine1050::Intro() {
  PlayRandomSound(introSfxList);
  // With a duration of 0 the vignette is meant to be gone at once; it returns while the camera
  // moves down.
  co_await MoveCamera(0, 0, introLookUp);
  co_await MoveCamera(topVignettingDefaultAlpha_, kVignetteFade, introLookDown);
}

Routine SlotMachine1050::SpinStartState() {
  // This is a plain function that returns the base routine, so these effects run at the call,
  // before any of the base state. The other states that return a base routine work the same way.
  PlaySpinSFX();
  PlayReelLightBorderEffect("Idle");
  RollingPayNoti();
  StopMachineWinAnimation();
  return Base::SpinStartState();
}

Routine SlotMachine1050::SpinStopState() {
  using Condition = ReelEffectSymbolLoop::LoopStopCondition;
  // Set on every spin because the item keeps its last condition. With a feature win the loop lasts
  // until the reel group is no longer busy, not just until it has stopped spinning.
  reelEffectSymbolLoop->GetItem(0).loopStopCondition = Info->SpinResult.WinCoinsFeature > 0
                                                           ? Condition::ReelGroupNotBusy
                                                           : Condition::ReelGroupNotSpinning;
  return Base::SpinStopState();
}

Routine SlotMachine1050::HitState() {
  PlayMachineWinAnimation();
  for (int reel = 0; reel < std::ssize(reelLightEffectList); ++reel)
    PlayReelLightEffect(reel, "Hit");
  return Base::HitState();
}

Routine SlotMachine1050::HitNormalState() {
  PlayReelLightBorderEffect("Hit");
  return Base::HitNormalState();
}

Routine SlotMachine1050::HitBigwinState() {
  PlayReelLightBorderEffect("HitBig");
  return Base::HitBigwinState();
}

// --- the wheel

const WheelJackpotInfo* SlotMachine1050::GetJackpotInfo(int wedge) const {
  // wheelIndex counts wedges from 0, as WheelSpinState does after its conversion. A null result
  // means a coin wedge. The pointer goes into wheelJackpotInfos, so that list must not change
  // while the wheel state holds it.
  auto found = std::ranges::find(wheelJackpotInfos, wedge, &WheelJackpotInfo::wheelIndex);
  return found == wheelJackpotInfos.end() ? nullptr : &*found;
}

Routine SlotMachine1050::WheelScatterState() {
  Play(scatterHitSFX);
  PlayReelLightBorderEffect("Idle");
  PlayReelLightBorderEffect("AppearScatterMatch");
  SetPayNoti(kNoticeWheel);
  DispatchEnableSpinButton(false);
  // Clear the repeating lines and the win display first, so that the scatter hit is shown on its
  // own.
  StopRepeatWinningLines(true);
  ClearWinDisplay();
  co_await WaitForSeconds(scatterHitDelayTime, true);
  ShowDimPanel();
  HitScatterSymbols();
  // Without a win for feature 1 no line is drawn, but the state still takes its full time.
  if (const SpinResult::WinInfo* win = Info->SpinResult.GetFeatureWinInfo(1))
    machineGroup.ForEachPayline(
        [win](PaylinesHelper& paylines) { paylines.Draw(*win, PaylineIgnoreType::None); });
  co_await WaitForSeconds(scatterHitAnimationTime, true);
  NextState(WHEEL_SPIN_STATE);
}

Routine SlotMachine1050::WheelSpinState() {
  PlayReelLightBorderEffect("WheelBonus");
  co_await OpenBonusStartPopup();
  PlayJackpotHudStartAnimation();
  Play(wheelBGM);
  DispatchTotalWinCoins(0, 0);
  ControlTopAndBottomUI(false, true, false, true, 0);
  // The wheel is made ready before the camera turns to it.
  wheel->Ready();
  co_await MoveCamera(0, kVignetteFade, wheelLookUp);
  co_await Seconds(wheelStartPopupDelay);

  // The stop index counts from 1 and the wheel from 0. With 12 wedges, 1 becomes 0, 13 also
  // becomes 0, and 0 wraps to 11. Adding the count before the last modulo keeps the result from
  // being negative.
  int wedge = (extraWheelStopIndex % WEDGE_MAX_COUNT + WEDGE_MAX_COUNT - 1) % WEDGE_MAX_COUNT;
  int64_t prize = Info->SpinResult.WinCoinsFeature, bet = Info->CurrentLineBet();
  const WheelJackpotInfo* jackpot = GetJackpotInfo(wedge);
  co_await Seconds(wheelSpinDelay);
  // Scaling and camera move are started without waiting, so that they run together. A coin wedge
  // leaves the jackpot display alone.
  co_await wheel->StartSpin(wedge, jackpot != nullptr, [this, jackpot] {
    StartRoutine(PlayScaleAnimation(wheelScaleUp));
    StartRoutine(MoveCamera(0, kVignetteFade, wheelMoveWithScaleUp));
    if (jackpot) PlayJackpotHudAnimation(jackpot->value);
  });
  // Waits for the popup to close, so the wheel stays in view until then. Both kinds show the same
  // feature win; the coin popup also gets the bet and the wedge.
  co_await (jackpot ? OpenBonusJackpotPopup(jackpot->value, prize)
                    : OpenBonusDPPopup(bet, prize, wedge));

  StopJackpotHudAnimation();
  wheel->EndBonus();
  // Runs beside the camera move, and only the camera is awaited: a longer scale animation would go
  // on into the next state.
  StartRoutine(PlayScaleAnimation(wheelScaleDown));
  co_await MoveCamera(topVignettingDefaultAlpha_, kVignetteFade, wheelLookDown);
  // Reverses the earlier call, from which it differs only in the first flag.
  ControlTopAndBottomUI(true, true, false, true, 0);
  NextState(WHEEL_END_STATE);
}

Routine SlotMachine1050::WheelEndState() {
  co_await Seconds(resultEndDuration);
  HitScatterSymbols();
  co_await Seconds(resultHitSymbolDuration);
  // Drop an old skip before the new one is prepared, or it could cut this win short.
  skipResult = false;
  // Not awaited, so it runs alongside the feature win below.
  StartRoutine(ReadyToResultSkip(RESULT_SKIP_DELAY));
  co_await HitFeatureWin(*this);
  co_await NextFrame();
  // Brings music, wheel and notice back to their normal state before the result ends.
  Play(baseBGM);
  wheel->IdleSpin();
  RollingPayNoti();
  NextState(SlotMachineState::RESULT_END);
}

Routine SlotMachine1050::OpenBonusStartPopup() {
  PlayRandomSound(wheelIntroVoiceSfxList);
  // Waits only until the popup begins to close, so that the voice stops and the outro sound plays
  // during the closing.
  co_await OpenOwnPopup<FeaturePopup>(*this, CUSTOM_POPUP_BONUS_START)
      .OnInitialize(&FeaturePopup::Initialize, IsAutoClose(), useVibrate)
      .SetBackgroundAlpha(0)
      .WaitForStartClosing();
  StopRandomSound(wheelIntroVoiceSfxList);
  Play(wheelOutroSFX);
}

Routine SlotMachine1050::OpenBonusDPPopup(int64_t bet, int64_t win, int wedge) {
  return OpenOwnPopup<BonusDPPopup1050>(*this, CUSTOM_POPUP_BONUS_DP)
      .OnInitialize(&BonusDPPopup1050::Open, bet, win, wedge)
      .WaitForClose();
}

Routine SlotMachine1050::OpenBonusJackpotPopup(int grade, int64_t win) {
  // A grade without a popup ends the routine at once, and WheelSpinState goes on as if the popup
  // had been closed.
  if (grade < 0 || grade >= std::ssize(kJackpotPopups)) co_return;
  co_await OpenOwnPopup<JackpotPopup1050>(*this, kJackpotPopups[grade])
      .OnInitialize(&JackpotPopup1050::Open, win)
      .WaitForClose();
}

Routine SlotMachine1050::MoveCamera(float alpha, float alphaDuration, CameraMoveInfo move) {
  // Two live tweens would both pull at the camera, so the older one goes first. The fade is
  // separate and isn't awaited.
  cameraTween_.Kill();
  Tween::Fade(topVignetting, alpha, alphaDuration);
  // Fits the distance to the portrait layout's scale: a moveY of 10 at scale 0.5 moves to 5.
  float y = move.moveY * portraitTransform->LocalScale().y;
  cameraTween_ = Tween::LocalMoveY(slotCamera->object, y, move.moveDuration)
                     .SetDelay(move.moveDelay)
                     .SetEase(move.moveAnimationCurve);
  co_await cameraTween_;
}

Routine SlotMachine1050::PlayScaleAnimation(ScaleInfo scale) {
  // As with the camera, only one scale tween may drive machineRoot at a time.
  scaleTween_.Kill();
  scaleTween_ = Tween::Scale(machineRoot, Vec3{scale.scale, scale.scale, 1}, scale.duration)
                    .SetDelay(scale.delay)
                    .SetEase(scale.animationCurve);
  co_await scaleTween_;
}

// --- the cabinet

void SlotMachine1050::OnReelStateStartHandler(int reelIndex, ReelState state, Ref<BaseReel> reel) {
  // Resets the reel's light for a new spin, which ends the Hit effect that HitState started.
  if (state == ReelState::Idle || state == ReelState::Spin) PlayReelLightEffect(reelIndex, "Idle");
  if (state != ReelState::Bounce) return;
  bool showsJackpot = false;
  for (const Ref<Symbol>& symbol : MainSymbols(*reel)) {
    // The wild sound is requested for each wild on the reel, while jackpot symbols only set a flag
    // and so give one sound a reel.
    if (symbol->id == SYMBOL_ID_WILD) Play(wildAppearSFX);
    showsJackpot |= symbol->id == SYMBOL_ID_JACKPOT;
  }
  // Reel 0 gives no jackpot sound, nor does a reel on which the reel effect already has triggered
  // symbols.
  if (reelIndex != 0 && showsJackpot && reelEffect->GetTriggeredSymbols(reelIndex).empty())
    Play(jackpotAppearSFX);
}

void SlotMachine1050::PlayReelLightEffect(int reelIndex, std::string_view trigger) {
  SetOnlyTrigger(ItemAt(reelLightEffectList, reelIndex), trigger);
}
void SlotMachine1050::PlayReelLightBorderEffect(std::string_view trigger) {
  SetOnlyTrigger(reelLightBorderEffect, trigger);
}
// A bool, not a trigger: it holds from HitState until the next SpinStartState clears it.
void SlotMachine1050::PlayMachineWinAnimation() { machineBgAnim->SetBool("Win", true); }
void SlotMachine1050::StopMachineWinAnimation() { machineBgAnim->SetBool("Win", false); }
void SlotMachine1050::PlayJackpotHudStartAnimation() {
  jackpotHudAnimator->SetTrigger("WheelStart");
}

void SlotMachine1050::PlayJackpotHudAnimation(int grade) {
  // Sets all three flags on each call, so an earlier grade can't stay lit: grade 1 turns Mega on
  // and the others off.
  for (int i = 0; std::string_view name : {"Grand", "Mega", "Major"})
    jackpotHudAnimator->SetBool(name, i++ == grade);
}

void SlotMachine1050::OnBenefitJackpotChanged(int, bool isOn, bool isFirstUpdate) {
  // The first update only reports the starting state, so it makes no sound.
  if (!isFirstUpdate) Play(isOn ? jackpotUnlockSFX : jackpotLockSFX);
}

// --- the pay notice

void SlotMachine1050::SetPayNoti(int value) { payNotiAnim->SetInteger("PayWin", value); }

void SlotMachine1050::OnPaylineDrawEvent(const SpinResult::WinInfo& win) {
  if (IsValidPayNoti()) SetPayNoti(kNoticeText);
  // A line without a colour of its own keeps the one that the text had before.
  if (win.paylineIndex >= 0 && win.paylineIndex < std::ssize(payNotiLineColors))
    payNotiText->color = payNotiLineColors[win.paylineIndex];
  // Paylines count from 0 in the data and from 1 on screen: index 2 reads as PAYLINE 3.
  payNotiText->text =
      Say("PAYLINE {0} PAYS {1}", win.paylineIndex + 1, StringUtils::ToComma(win.winCoins));
  UpdatePaylinesOrder(paylineOrderEach, paylineZposEach);
}

void SlotMachine1050::OnPaylineDrawAllEvent() {
  bool isRepeating = IsRepeatWinningLinesOn();
  // While lines repeat, the notice shows the total as text. Otherwise it plays the animation for
  // the largest win's pay type.
  if (IsValidPayNoti()) SetPayNoti(isRepeating ? kNoticeText : PayTypeOfLargestWin());
  if (isRepeating) {
    // Back to white, because a single line may have left its own colour on the text.
    payNotiText->color = {1, 1, 1, 1};
    payNotiText->text = Say("TOTAL WIN {0}", StringUtils::ToComma(Info->SpinResult.WinCoinsHit));
  }
  UpdatePaylinesOrder(paylineOrderAll, paylineZposAll);
}

int SlotMachine1050::PayTypeOfLargestWin() const {
  int64_t largest = 0;
  int line = -1;
  for (const SpinResult::WinInfo& win : Info->SpinResult.AllWins()) {
    if (win.feature >= 1 || win.winCoins <= largest) continue;
    largest = win.winCoins;
    line = win.paylineIndex;
  }
  // No suitable win, or a line outside the five, gives pay type 0.
  return line >= 0 && line < kPaylines ? payTypes[line] : 0;
}

void SlotMachine1050::UpdatePaylinesOrder(int order, float z) {
  paylineSortingGroup->sortingOrder = order;
  // Only z changes; x and y keep the group's place on the reels.
  Vec3 position = paylineSortingGroup->object->LocalPosition();
  paylineSortingGroup->object->SetLocalPosition({position.x, position.y, z});
}

// --- sounds

void SlotMachine1050::PlaySpinSFX() { PlayInTurn(spinSFXList, currentSpinSfxIndex_); }
void SlotMachine1050::PlayRandomSound(const Sounds& list) { PlayAny(list); }
// Takes the list that was given to PlayRandomSound, as no record is kept here of which sound was
// picked.
void SlotMachine1050::StopRandomSound(const Sounds& list) { StopSounds(list); }

}  // namespace slots::s1050
