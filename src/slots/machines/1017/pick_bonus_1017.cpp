/*
 * Runs two bonus games whose outcome is fixed before the player touches anything. In the jackpot
 * game, StartPickBonus resets the scene, shows the intro, then waits while SelectPick and
 * ShowPickEffect handle each click; the third pick of a kind leads to EndPickBonus, which releases
 * the wait. In the one-of-three game, Initialize waits in the same way for PickEnd. With the hold
 * type Off, a timer makes the choice when the player doesn't, and a click cancels that timer
 * through the shared handle selfPlay_.
 */
#include "slots/machines/1017/pick_bonus_1017.h"

#include "engine/animation/skeleton.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/description.h"
#include "engine/ui/text.h"
#include "slots/framework/framework.h"

namespace slots::s1017 {

FIELDS(PickObject, prefab)
FIELDS(PickBonus1017, regularBG, finalBG, introStep, pickStep, fadeInTime, fadeOutTime,
       grandMoneyBoxText, megaMoneyBoxText, majorMoneyBoxText, minorMoneyBoxText,
       moneyBoxTextAnimationTime, moneyBoxAnimator, grandPick, megaPick, majorPick, minorPick,
       pickSield, poolRoot, raycastBlockObject, startBtn, pickAnimationTime, gaugeAnimationTime,
       pickFinalDelayTime, openSound, closeSound, pickSound, bgmSound, pickGaugeSound,
       moneyBoxOneStepTrigger, moneyBoxTwoStepTrigger, moneyBoxThreeStepTrigger,
       holdTypeOffWaitingTime)
METHODS(PickBonus1017, OnClickedBtn_Intro)
FIELDS(PickBonusNormal1017, pickButton, pickButtonText, pickTime, endTime, closeSoundDelayTime,
       pickSoundDelayTime, resultText, openSound, closeSound, pickSound, holdTypeOffWaitingTime)
METHODS(PickBonusNormal1017, OnClickedPickBtn, PickEnd)

// --- playing without the player

namespace {
Routine WaitForSelfPlay(float seconds) {
  LogDebug("WaitForHoldTypeOff -- start");
  co_await Seconds(seconds);
  LogDebug("WaitForHoldTypeOff -- end");
}

void CancelSelfPlay(const RoutineHandle& selfPlay) {
  // An empty handle means that no timer is running or that the timer itself is making the pick.
  if (!selfPlay) return;
  LogDebug("WaitForHoldTypeOff -- cancel");
  selfPlay.Stop();
}
}  // namespace

// --- the jackpot game

Ref<SceneObject> PickObject::GetPickObject() {
  Ref<SceneObject> pick = pickList.emplace_back(objectPool.Get());
  pick->GetComponentInChildren<SkeletonGraphic>(true)->color = {};
  return pick;
}

void PickObject::ReturnAll() {
  // The list is emptied before the objects go back, so a second call can't return the same object
  // twice.
  for (Ref<SceneObject> pick : std::exchange(pickList, {})) objectPool.Return(pick);
}

void PickBonus1017::AwakePickBonus() {
  object->SetActive(false);
  for (PickObject* pick : Picks()) pick->CreatePool(poolRoot, MAX_PICK_COUNT);
  FadeViewInitialize();
}

void PickBonus1017::FadeViewInitialize() {
  for (Ref<SceneObject> panel : {introStep, pickStep, regularBG, finalBG}) {
    panel->GetComponent<CanvasGroup>()->alpha = 0;
    // The backgrounds stay active at alpha 0, ready for a fade; the two steps are switched on only
    // when their turn comes.
    panel->SetActive(panel == regularBG || panel == finalBG);
  }
}

void PickBonus1017::Fade(Ref<SceneObject> panel, bool fadeIn) const {
  Tween::Fade(panel->GetComponent<CanvasGroup>(), fadeIn ? 1 : 0,
              fadeIn ? fadeInTime : fadeOutTime);
}

void PickBonus1017::BackgroundFade(bool fadeIn) const {
  Fade(currentStage_ == Stage::Final ? finalBG : regularBG, fadeIn);
}

void PickBonus1017::PickBonusFade(bool fadeIn) const {
  Fade(pickStep, fadeIn);
  for (Ref<SkeletonGraphic> skeleton : pickStep->GetComponentsInChildren<SkeletonGraphic>())
    Tween::Fade(skeleton, fadeIn ? 1 : 0, fadeIn ? fadeInTime : fadeOutTime);
}

// Flag and blocker change together: the blocker catches touches, while onSelect_ also stops picks
// made from code, as self play makes them.
void PickBonus1017::ActiveRaycastBlock(bool active) {
  onSelect_ = !active;
  raycastBlockObject->SetActive(active);
}

Routine PickBonus1017::StartPickBonus(int pickBonusIndex, std::vector<int64_t> gradeCoins,
                                      bool isFinal, HoldType holdType) {
  currentStage_ = isFinal ? Stage::Final : Stage::Regular;
  picks_ = MatchThree(pickBonusIndex);
  // Has to come before IntroStep: it clears isIntroTouch_ and isEnd_, which would otherwise still
  // be set from the last game and let both waits pass at once.
  Initialize();
  co_await IntroStep(holdType);
  co_await Seconds(0.2);
  // gradeCoins must hold at least four values in the order grand, mega, major, minor; with fewer,
  // at() throws.
  for (size_t kind = 0; Ref<Text> text : MoneyBoxTexts())
    SetNumber(text, gradeCoins.at(kind++), {}, moneyBoxTextAnimationTime);
  if (holdType == HoldType::Off && object->IsActive())
    selfPlay_ = StartRoutine(PickWaitForHoldTypeOff());
  co_await Until([this] { return isEnd_; });
}

void PickBonus1017::Initialize() {
  FadeViewInitialize();
  pickButton_ = pickSield->GetComponentsInChildren<Button>(true);
  for (Ref<Button> button : pickButton_) {
    button->interactable = true;
    // Added anew for each game and cleared in EndPickBonus. Without that clearing, a click in the
    // second game would run SelectPick twice.
    button->onClick.Add(this, [this, button] { SelectPick(button); });
    button->object->Child(0)->SetActive(true);
  }
  for (Ref<Animator> moneyBox : moneyBoxAnimator) moneyBox->Rebind();
  isEnd_ = isIntroTouch_ = false;
  ActiveRaycastBlock(false);
  object->SetActive(true);
  Play(openSound);
  for (Ref<Text> text : MoneyBoxTexts()) SetNumber(text, 0);
}

Routine PickBonus1017::IntroStep(HoldType holdType) {
  introStep->SetActive(true);
  Fade(introStep, true);
  BackgroundFade(true);
  co_await Seconds(2 * fadeInTime);
  // A touch during the fade-in already counts, and then no timer is needed.
  if (holdType == HoldType::Off && !isIntroTouch_) selfPlay_ = StartWaitForHoldTypeOff();
  co_await Until([this] { return isIntroTouch_; });
  Fade(introStep, false);
  co_await Seconds(fadeOutTime);
  introStep->SetActive(false);
  pickStep->SetActive(true);
  Play(bgmSound);
  PickBonusFade(true);
}

RoutineHandle PickBonus1017::StartWaitForHoldTypeOff() {
  return After(holdTypeOffWaitingTime, [this] { startBtn->onClick(); });
}

void PickBonus1017::OnClickedBtn_Intro() {
  isIntroTouch_ = true;
  selfPlay_.Stop();
}

Routine PickBonus1017::PickWaitForHoldTypeOff() {
  co_await WaitForSelfPlay(holdTypeOffWaitingTime);
  // Dropped before picking, because SelectPick stops whatever selfPlay_ holds, and that would be
  // this very routine in the middle of its loop.
  selfPlay_ = {};
  for (Ref<Button> button : pickButton_)
    if (button->interactable) SelectPick(button);
}

void PickBonus1017::SelectPick(Ref<Button> button) {
  if (!onSelect_) return;
  CancelSelfPlay(selfPlay_);
  int drawn = RandomInt(0, MatchThree::kGrades);
  LogDebug("random value : {0}, resultValue : {1}", drawn, picks_.Winner());
  // What gets shown is the kind that Pick returns, not the number drawn, as picks_ was set up with
  // the jackpot to be won.
  int kind = picks_.Pick(drawn);
  Picks()[kind]->GetPickObject()->SetParent(button->object);
  Play(pickSound);
  button->object->Child(0)->SetActive(false);
  button->interactable = false;
  StartRoutine(ShowPickEffect(kind));
}

Routine PickBonus1017::ShowPickEffect(int kind) {
  // Read before the waits, since further picks may raise the count meanwhile and each effect must
  // show its own step.
  int count = picks_.Count(kind);
  // The third pick of a kind decides the game, so input is blocked now and not after the
  // animations; otherwise more picks could follow.
  if (count == MAX_PICK_COUNT) ActiveRaycastBlock(true);
  co_await Seconds(pickAnimationTime);
  ShowMoneyBoxAnimator(kind, count);
  Play(pickGaugeSound);
  co_await Seconds(gaugeAnimationTime);
  if (count != MAX_PICK_COUNT) co_return;
  co_await Seconds(pickFinalDelayTime);
  co_await EndPickBonus();
}

void PickBonus1017::ShowMoneyBoxAnimator(int kind, int count) {
  const std::string& step = count == 1   ? moneyBoxOneStepTrigger
                            : count == 2 ? moneyBoxTwoStepTrigger
                                         : moneyBoxThreeStepTrigger;
  moneyBoxAnimator.at(kind)->SetBool(step, true);
}

Routine PickBonus1017::EndPickBonus() {
  PickBonusFade(false);
  BackgroundFade(false);
  Stop(bgmSound);
  Play(closeSound);
  co_await Seconds(fadeOutTime);
  // The picks go back only after the fade, so they don't vanish from a panel still visible.
  for (PickObject* pick : Picks()) pick->ReturnAll();
  for (Ref<Button> button : std::exchange(pickButton_, {})) button->onClick.Clear();
  isEnd_ = true;
  object->SetActive(false);
}

void PickBonus1017::Describe(Description& out) {
  for (int kind = 0; Ref<Text> text : MoneyBoxTexts()) {
    out.Label(text, Format("{0} {1} ({2}/{3})", static_cast<Kind>(kind), text->text,
                           picks_.Count(kind), MAX_PICK_COUNT));
    ++kind;
  }
}

// --- one of three

void PickBonusNormal1017::OnCreated() {
  GetComponent<PopupAutoCloser>()->onTimesUp.Add(this, &PickBonusNormal1017::PickEnd);
}

Routine PickBonusNormal1017::Initialize(std::vector<int64_t> pickCoinOthers, int64_t winCoins,
                                        HoldType holdType) {
  isClicked_ = isEnd_ = false;
  isResultDelay_ = true;
  Play(openSound);
  // A timer left from an earlier round must not choose in this one.
  selfPlay_.Stop();
  coinOthers_ = std::move(pickCoinOthers);
  winCoins_ = winCoins;
  SetNumber(resultText, 0);
  for (Ref<Text> text : pickButtonText) text->text.clear();
  // Off until the result is shown, so the popup can't time out while the player is still choosing.
  GetComponent<PopupAutoCloser>()->SetEnabled(false);
  if (holdType == HoldType::Off) selfPlay_ = StartRoutine(WaitForHoldTypeOff());
  // PickEnd sets this; the endTime that follows leaves room for the closing animation before the
  // caller hides the popup.
  co_await Until([this] { return isEnd_; });
  co_await Seconds(endTime);
}

Routine PickBonusNormal1017::WaitForHoldTypeOff() {
  co_await WaitForSelfPlay(holdTypeOffWaitingTime);
  selfPlay_ = {};
  OnClickedPickBtn(RandomInt(0, static_cast<int>(pickButtonText.size())));
}

void PickBonusNormal1017::OnClickedPickBtn(int index) {
  // The first choice wins: a second click, or self play arriving after a click, returns here.
  if (std::exchange(isClicked_, true)) return;
  CancelSelfPlay(selfPlay_);
  size_t other = 0;
  // The chosen place takes the win and the rest take the other values in order. With a win of 500,
  // others {100, 200} and index 1, the texts show 100, 500 and 200. Two others are needed for
  // three texts, or at() throws.
  for (int i = 0; Ref<Text> text : pickButtonText)
    text->text = StringUtils::ToGeneralKMB(i++ == index ? winCoins_ : coinOthers_.at(other++));
  StartRoutine(PickResult(index));
}

Routine PickBonusNormal1017::PickResult(int index) {
  Ref<Animator> animator = GetComponent<Animator>();
  animator->SetTrigger(NORMAL_TRIGGER_PICK.at(index));
  co_await Seconds(pickSoundDelayTime);
  Play(pickSound);
  co_await Seconds(pickTime);
  SetNumber(resultText, winCoins_, {}, 1);
  animator->SetTrigger(NORMAL_TRIGGER_TRANSITION);
  // The closer may run from here on, but PickEnd takes no effect until isResultDelay_ is cleared
  // below.
  GetComponent<PopupAutoCloser>()->SetEnabled(true);
  co_await Seconds(closeSoundDelayTime);
  Play(closeSound);
  isResultDelay_ = false;
}

void PickBonusNormal1017::PickEnd() {
  if (isResultDelay_) return;
  GetComponent<Animator>()->SetTrigger(NORMAL_TRIGGER_OUT);
  isEnd_ = true;
}

void PickBonusNormal1017::Describe(Description& out) {
  // The shorter list sets the limit, so a button without a text, or the reverse, is left out.
  for (size_t i = 0; i < std::min(pickButton.size(), pickButtonText.size()); ++i) {
    const std::string& coins = pickButtonText[i]->text;
    out.Label(pickButton[i], Format("Chest {0}{1}{2}", i + 1, coins.empty() ? "" : ": ", coins));
  }
}

}  // namespace slots::s1017
