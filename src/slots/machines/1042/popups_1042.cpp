/*
 * Runs the popups for jackpots, for the start and end of the link game and for the free spin
 * result. Each takes its callbacks or amounts when it opens, and animation events then decide when
 * coins count, music plays or closing becomes possible. The link popups set a closeDelegate that
 * waits for closeTime before the PopupSystem closes them.
 */
#include "slots/machines/1042/popups_1042.h"

#include "engine/ui/button.h"
#include "engine/ui/text.h"
#include "slots/machines/common/common.h"

namespace slots::s1042 {

FIELDS(JackpotPopup1042, jackpotGrade, particles, animator, jackpotCoin, button, shareButton,
       lineBetText, autoCloseDuration, fontSizeRegular, fontSizeLarge, LargeTextValue, buttonSound)
METHODS(JackpotPopup1042, StartWinCoin, OnAppearBttuon)
FIELDS(IntroGatedPopup, button, closeTime)
FIELDS(LinkStartPopup1042)
METHODS(LinkStartPopup1042, SetIdle, SetLinkInit)
FIELDS(LinkSuperStartPopup1042)
METHODS(LinkSuperStartPopup1042, SetLinkInit)
FIELDS(LinkEndPopup1042, closeTime)
METHODS(LinkEndPopup1042, PlayBGM)
FIELDS(FreespinResultPopup1042, coinCountTime)

// --- jackpots

void JackpotPopup1042::OnCreated() {
  Base::OnCreated();
  // No grade has the index -1, so none is shown until Open picks one.
  ShowGrade(-1);
  button->onClick.Add(this, &JackpotPopup1042::Close);
  shareButton->onClick.Add(this, &JackpotPopup1042::Share);
  shareButton->object->SetActive(false);
}

void JackpotPopup1042::ShowGrade(int grade) {
  ShowOnly(jackpotGrade, grade);
  ShowOnly(particles, grade);
}

void JackpotPopup1042::Open(int grade, int64_t coin, bool isAutoClose, float winCoinDuration,
                            bool isIncludeLineBet, std::function<void()> onShare,
                            std::function<void(int64_t)> onWinCoin) {
  SetNumber(jackpotCoin, 0, {}, 0);
  // Resets what an earlier opening has left, so the button has to appear again before the popup
  // can close.
  isButtonAppear_ = isClosed_ = false;
  coinValue_ = coin;
  winCoinDuration_ = winCoinDuration;
  onShare_ = std::move(onShare);
  onWinCoin_ = std::move(onWinCoin);
  shareButton->object->SetActive(onShare_ != nullptr);
  SetShown(lineBetText, isIncludeLineBet);
  ShowGrade(grade);
  // The timer goes through the same check as a click, so autoCloseDuration has to be longer than
  // the time until the button appears.
  if (isAutoClose) After(autoCloseDuration, [this] { Close(); });
}

void JackpotPopup1042::StartWinCoin() {
  if (onWinCoin_) onWinCoin_(coinValue_);
  SetNumber(jackpotCoin, coinValue_, {}, winCoinDuration_);
  // The font follows the final amount from the start, so it doesn't change while the coins count
  // up.
  jackpotCoin->fontSize = coinValue_ < LargeTextValue ? fontSizeRegular : fontSizeLarge;
}

void JackpotPopup1042::Share() {
  Play(buttonSound);
  if (!isClosed_ && onShare_) onShare_();
}

void JackpotPopup1042::Close() {
  Play(buttonSound);
  // A click that comes too early, or a second one, is heard but has no effect.
  if (isClosed_ || !isButtonAppear_) return;
  // A duration of 0 ends a running count at once, so the popup closes with the full amount on
  // show.
  SetNumber(jackpotCoin, coinValue_, {}, 0);
  isClosed_ = true;
  Base::Close();
}

// --- the start of the link game

void IntroGatedPopup::OnCreated() {
  Base::OnCreated();
  button->onClick.Add(this, &IntroGatedPopup::Close);
  closeDelegate = [this] { StartRoutine(PlayOut()); };
}

void IntroGatedPopup::Begin(std::vector<Action> onClose, std::string_view closeTrigger,
                            bool enableAutoClose, bool useVibrate) {
  // Callbacks and flags are set before the base starts, so whatever it triggers finds the state of
  // this opening.
  onClose_ = std::move(onClose);
  closeTrigger_ = closeTrigger;
  isClosed_ = isPlayedIntro = false;
  FeaturePopup::Initialize(enableAutoClose, useVibrate);
}

void IntroGatedPopup::Close() {
  // The exchange runs only once the intro has played, so an early click doesn't mark the popup as
  // closed. After that, only the first call gets through and the actions run once.
  if (!isPlayedIntro || std::exchange(isClosed_, true)) return;
  for (const Action& action : onClose_)
    if (action) action();
  Base::Close();
}

Routine IntroGatedPopup::PlayOut() {
  GetComponent<Animator>()->SetTrigger(closeTrigger_);
  // closeTime has to cover the closing animation, or the popup would vanish in the middle of it.
  co_await Seconds(closeTime);
  PopupSystem::Instance().Close(this);
}

// --- results

void LinkEndPopup1042::OnCreated() {
  Base::OnCreated();
  closeDelegate = [this] { StartRoutine(PlayOut()); };
}

void LinkEndPopup1042::Initialize(std::function<void()> onPlayBGM, bool enableAutoClose,
                                  bool useVibrate) {
  // Only stored here; the music waits for the animation event that calls PlayBGM.
  onPlayBGM_ = std::move(onPlayBGM);
  FeaturePopup::Initialize(enableAutoClose, useVibrate);
}

void LinkEndPopup1042::PlayBGM() {
  if (onPlayBGM_) onPlayBGM_();
}

Routine LinkEndPopup1042::PlayOut() {
  co_await Seconds(closeTime);
  PopupSystem::Instance().Close(this);
}

void FreespinResultPopup1042::Initialize(int64_t wonCoins, bool enableAutoClose,
                                         std::function<void()> shareAction) {
  Base::Initialize(wonCoins, enableAutoClose, std::move(shareAction));
  // Counting starts after the base has been given the amount.
  Counting(coinCountTime);
}

}  // namespace slots::s1042
