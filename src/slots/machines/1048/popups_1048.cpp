/*
 * Shows the wins and the start of the machine's special games. Opening a jackpot popup stores the
 * amount and callbacks and sets the text to 0; events of its animation then start the counting.
 * The button and the timer may both ask a popup to close, and a flag or gate lets one request
 * through. The link popups that go through PopupSystem share one way of leaving, while the link
 * game's jackpot switches off its own object.
 */
#include "slots/machines/1048/popups_1048.h"

#include "engine/ui/button.h"
#include "engine/ui/text.h"
#include "slots/machines/1048/bubbles_1048.h"
#include "slots/machines/common/common.h"

namespace slots::s1048 {

// How the popups around the link game leave.
static Routine PlayLinkPopupOut(Ref<PopupBehaviour> popup, Ref<Animator> anim, float closeTime) {
  // Closing waits for closeTime so that the leaving animation can be seen. The refs are taken by
  // value, since the routine runs on after its caller has returned.
  anim->SetTrigger("close");
  co_await Seconds(closeTime);
  PopupSystem::Instance().Close(popup);
}

FIELDS(JackpotPopup1048, jackpotGrade, jackpotCoin, button, shareButton, autoCloseDuration,
       includeLineBet, quickHitPaySound, magicHitPaySound, closeTime)
METHODS(JackpotPopup1048, OnIdle, SetCoinCounting, OnDispatchWinCoin)
FIELDS(LinkStartPopup1048, button, anim, closeTime, openTime)
FIELDS(LinkResultWinPopup1048)
FIELDS(QuickHitLinkPopup1048, jackpotGrade, multiplier, autoCloseDuration, multiAutoCloseDuration,
       jackpotCoin, anim, closeTime, multiplier2x, multiplier3x, winCoinDuration,
       winCoinMultiDuration, jackpotSound, jackpotMultiSound, multiTagSound)
METHODS(QuickHitLinkPopup1048, SetCoinCounting, SetCoinMultiCounting, PlaySoundMultiTag, Close)
FIELDS(PickHitPopup1048, jackpotGrade, closeTime, winCoinDuration, button, shareButton,
       autoCloseDuration, jackpotCoin)
METHODS(PickHitPopup1048, SetIdle, SetCoinCounting, OnTranstion, OnDispatchWinCoins)

// --- the base game

void JackpotPopup1048::OnCreated() {
  HideAll(jackpotGrade);
  SetShown(includeLineBet, false);
  button->onClick.Add(this, &JackpotPopup1048::Close);
  shareButton->onClick.Add(this, &JackpotPopup1048::Share);
}

void JackpotPopup1048::Open(int grade, bool includeLine, int64_t coin, bool isAutoClose,
                            float winCoinDuration, std::function<void()> onShare,
                            WinCoinAction onWinCoin) {
  isClosed_ = isIdle_ = false;
  winCoin_ = coin;
  winCoinDuration_ = winCoinDuration;
  onWinCoin_ = std::move(onWinCoin);
  onShare_ = std::move(onShare);
  // Grades count from 1, so grade 1 looks at entry 0. A grade without an object there is counted
  // up in silence.
  paySound_ = ItemAt(jackpotGrade, grade - 1) ? quickHitPaySound : Ref<SoundPlayer>();

  SetNumber(jackpotCoin, 0, {}, 0);
  SetShown(includeLineBet, includeLine);
  ShowOnly(jackpotGrade, grade - 1);
  shareButton->object->SetActive(onShare_ != nullptr);
  // The timer asks once, and Close ignores it before OnIdle. autoCloseDuration therefore has to
  // outlast the intro.
  if (isAutoClose) After(autoCloseDuration, [this] { Close(); });
}

void JackpotPopup1048::SetCoinCounting() {
  if (onWinCoin_) {
    Play(paySound_);
    // The callback gets the total, not an increment. A win of 5000 is reported here with its
    // duration and true, and again by OnDispatchWinCoin with 0 and false.
    onWinCoin_(winCoin_, winCoinDuration_, true);
  }
  SetNumber(jackpotCoin, winCoin_, {}, winCoinDuration_);
}

void JackpotPopup1048::OnDispatchWinCoin() {
  if (onWinCoin_) {
    Stop(paySound_);
    onWinCoin_(winCoin_, 0, false);
  }
  SetNumber(jackpotCoin, winCoin_, {}, 0);
}

void JackpotPopup1048::Close() {
  // isIdle_ is tested first, so a click that comes too early doesn't use up the one close.
  if (isIdle_ && !std::exchange(isClosed_, true)) StartRoutine(CloseLater());
}

Routine JackpotPopup1048::CloseLater() {
  // Settles the amount at once, so a count cut short still shows the full win while the popup
  // leaves.
  OnDispatchWinCoin();
  co_await Seconds(closeTime);
  Base::Close();
}

void JackpotPopup1048::Share() {
  if (!isClosed_ && onShare_) onShare_();
}

// --- the link game

void LinkStartPopup1048::OnCreated() {
  closeDelegate = [this] { StartRoutine(PlayLinkPopupOut(this, anim, closeTime)); };
  anim->ResetTrigger("close");
  button->onClick.Add(this, &LinkStartPopup1048::Close);
}

void LinkStartPopup1048::Initialize(bool enableAutoClose, bool useVibrate) {
  gate_.Open(*this, openTime);
  Base::Initialize(enableAutoClose, useVibrate);
}

void LinkStartPopup1048::Close() {
  // A request that the gate refuses is dropped, not kept for later.
  if (gate_.TryClose()) Base::Close();
}

Routine LinkResultWinPopup1048::PlayOut() { return PlayLinkPopupOut(this, anim, closeTime); }

void QuickHitLinkPopup1048::OnCreated() {
  AllJackpotGradeOff();
  HideTags();
}

void QuickHitLinkPopup1048::AllJackpotGradeOff() { HideAll(jackpotGrade); }

void QuickHitLinkPopup1048::HideTags() {
  multiplier2x->SetActive(false);
  multiplier3x->SetActive(false);
}

void QuickHitLinkPopup1048::Open(int jackpotIndex, int multiCount, int64_t coins,
                                 WinSoundAction onWinSound) {
  onWinSound_ = std::move(onWinSound);
  SetNumber(jackpotCoin, 0, {}, 0);
  // A negative index leaves the amount at 0 and starts no sound and no closing timer.
  if (jackpotIndex < 0) return;
  ShowOnly(jackpotGrade, jackpotIndex);
  isClosed_ = false;
  // With 3000 coins and a multiplier of 3, winCoin_ is 1000 and winCoinMulti_ is 3000. A count of
  // 0 would divide by zero, so it gives 0.
  winCoin_ = multiCount == 0 ? 0 : coins / multiCount;
  winCoinMulti_ = coins;
  mul_ = multiCount >= 2;
  Play(mul_ ? jackpotMultiSound : jackpotSound);
  if (mul_) {
    multiplier->object->SetActive(true);
    multiplier2x->SetActive(multiCount == 2);
    multiplier3x->SetActive(multiCount == 3);
  }
  After(mul_ ? multiAutoCloseDuration : autoCloseDuration, [this] { Close(); });
}

// The sound is that of the single win, also while the multiplied one is counted.
void QuickHitLinkPopup1048::CountTo(int64_t coins) {
  float duration = mul_ ? winCoinMultiDuration : winCoinDuration;
  if (onWinSound_) onWinSound_(winCoin_, duration);
  SetNumber(jackpotCoin, coins, {}, duration);
}

void QuickHitLinkPopup1048::SetCoinMultiCounting() {
  // With a multiplier of 1 both amounts are equal, and the second count is left out.
  if (winCoin_ != winCoinMulti_) CountTo(winCoinMulti_);
}

void QuickHitLinkPopup1048::PlaySoundMultiTag() {
  if (mul_) Play(multiTagSound);
}

void QuickHitLinkPopup1048::Close() {
  if (!std::exchange(isClosed_, true)) StartRoutine(CloseLater());
}

Routine QuickHitLinkPopup1048::CloseLater() {
  anim->SetTrigger(TRIGGER_CLOSE);
  multiplier->SetTrigger(TRIGGER_CLOSE);
  co_await Seconds(closeTime);
  // The tags stay in view until the animation is over. They must go before the next win, because
  // Open doesn't touch them when there is no multiplier.
  HideTags();
  object->SetActive(false);
}

// --- the pick game

void PickHitPopup1048::OnCreated() {
  closeDelegate = [this] { StartRoutine(OnClosed()); };
  button->onClick.Add(this, &PickHitPopup1048::Close);
  shareButton->onClick.Add(this, &PickHitPopup1048::Share);
}

void PickHitPopup1048::Open(int grade, int64_t coins, bool enableAutoClose,
                            std::function<void()> onTransition, std::function<void()> onShare,
                            WinCoinAction onWinCoin) {
  isClosed_ = isPlayedIntro_ = false;
  winCoin_ = coins;
  onTransition_ = std::move(onTransition);
  onShare_ = std::move(onShare);
  onWinCoin_ = std::move(onWinCoin);

  SetNumber(jackpotCoin, 0, {}, 0);
  SetJackpotGrade(grade);
  shareButton->object->SetActive(onShare_ != nullptr);
  if (enableAutoClose) After(autoCloseDuration, [this] { Close(); });
}

// JACKPOT_NUM_9 shows entry 0, and the value one below it shows entry 1.
void PickHitPopup1048::SetJackpotGrade(int grade) { ShowOnly(jackpotGrade, JACKPOT_NUM_9 - grade); }

void PickHitPopup1048::SetCoinCounting() {
  if (onWinCoin_) onWinCoin_(winCoin_, winCoinDuration, true);
  SetNumber(jackpotCoin, winCoin_, {}, winCoinDuration);
}

Routine PickHitPopup1048::Transition() {
  // The animation may ask for the transition early, so it is held back until SetIdle has been
  // called.
  co_await Until([this] { return isPlayedIntro_; });
  if (onTransition_) onTransition_();
}

void PickHitPopup1048::Close() {
  if (!isPlayedIntro_ || std::exchange(isClosed_, true)) return;
  // Starts the transition here too, in case the player closes before the animation asks for it.
  OnTranstion();
  Base::Close();
}

Routine PickHitPopup1048::OnClosed() {
  SetNumber(jackpotCoin, winCoin_, {}, 0);
  // closeTime is waited twice, first to leave the settled amount on view and then for the closing
  // animation. A value of 0.5 takes one second in all.
  co_await Seconds(closeTime);
  GetComponent<Animator>()->SetTrigger(CLOSE_TRIGGER);
  co_await Seconds(closeTime);
  PopupSystem::Instance().Close(this);
}

void PickHitPopup1048::Share() {
  if (!isClosed_ && onShare_) onShare_();
}

}  // namespace slots::s1048
