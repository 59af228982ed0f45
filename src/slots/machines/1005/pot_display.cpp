/*
 * Draws the two displays around the pot: a carousel of three grade badges, and the numbers of the
 * pot in two layouts that replace each other. The carousel only stores a target grade when asked,
 * and a routine that runs while it is enabled turns the badges towards it. The layouts are
 * exchanged by a single fading routine, while the texts of both are kept up to date whichever is
 * on show.
 */
#include "slots/machines/1005/pot_display.h"

#include "engine/ui/canvas.h"
#include "engine/ui/description.h"
#include "engine/ui/renderer.h"
#include "engine/ui/text.h"
#include "slots/machines/common/common.h"

namespace slots::s1005 {

// --- the carousel

FIELDS(WheelView1005, duration, animationCurve, disableColor, centerPos, rightPos, leftPos, bronze,
       silver, gold)

void WheelView1005::OnCreated() {
  gradeInfoList_ = {
      {{WheelGrade::Bronze, bronze}, {WheelGrade::Silver, silver}, {WheelGrade::Gold, gold}}};
  Arrange(false);
}

// Requests are not queued. A later one overwrites both the target and the manner of showing it,
// and None is ignored.
void WheelView1005::SetTarget(WheelGrade wheelGrade, bool immediately) {
  if (wheelGrade == WheelGrade::None) return;
  targetGrade_ = wheelGrade;  // also the current one: that ends a turn which is under way
  showImmediately_ = immediately;
}

// Compares the target with the front badge again after each step, so a target that changes on the
// way redirects the turn at the next step.
Routine WheelView1005::View() {
  auto& list = gradeInfoList_;
  for (;;) {
    co_await Until(
        [this] { return targetGrade_ != WheelGrade::None && targetGrade_ != GetCurrentGrade(); });
    if (showImmediately_) {
      std::ranges::rotate(list, std::ranges::find(list, targetGrade_, &GradeInfo::wheelGrade));
      Arrange(false);
      co_await NextFrame();
    } else {
      // The list turns one place at a time, forwards for a higher grade and backwards for a lower
      // one. From bronze to gold, [B, S, G] becomes [S, G, B] and then [G, B, S]: two steps, 1
      // second at the default duration.
      std::ranges::rotate(list,
                          GetCurrentGrade() < targetGrade_ ? list.begin() + 1 : list.end() - 1);
      Arrange(true);
      // As long as the moves last, so the next step starts from badges that have arrived.
      co_await Seconds(duration);
    }
  }
}

void WheelView1005::Arrange(bool animated) {
  const Ref<SceneObject> places[] = {centerPos, rightPos, leftPos};
  for (size_t i = 0; i < gradeInfoList_.size(); ++i) {
    Ref<SpriteRenderer> badge = gradeInfoList_[i].sprite;
    badge->color = i == 0 ? Color() : disableColor;
    if (animated)
      Tween::Move(badge->object, places[i]->Position(), duration).SetEase(animationCurve);
    else
      badge->object->SetPosition(places[i]->Position());
  }
}

void WheelView1005::Describe(Description& out) {
  out.Line(Format("Wheel grade: {0}", GetCurrentGrade()));
}

// --- the pot

FIELDS(GameHud1005, duration, slotMachine, normal, feature, normalSevenPotText,
       normalUpgradePotText, featureSevenPotText, normalSevenPotPos, featureSevenPotPos,
       normalUpgradeRoot, normalUpgradeMaxRoot)

void GameHud1005::OnStarted() {
  LogDebug("[GameHUD] Start");
  Show(normal, feature, 0);
}

void GameHud1005::Show(Ref<CanvasGroup> show, Ref<CanvasGroup> hide, float time) {
  // Ends a change that is still under way, which could otherwise go on to hide the layout that is
  // now wanted.
  StopAllRoutines();
  StartRoutine(ChangeCanvasGroups(show, hide, time));
}

Routine GameHud1005::ChangeCanvasGroups(Ref<CanvasGroup> show, Ref<CanvasGroup> hide, float time) {
  LogDebug("[GameHUD] ChanageCanvasGroups : " + show->object->name);
  Tween::KillOf(show);
  Tween::KillOf(hide);
  // The fades run one after the other, so a change takes twice the time given, 0.6 seconds by
  // default. With time 0 both are skipped and the plain assignments do the work.
  if (time > 0) co_await Tween::Fade(hide, 0, time);
  hide->alpha = 0;
  hide->object->SetActive(false);
  show->object->SetActive(true);
  if (time > 0) co_await Tween::Fade(show, 1, time);
  show->alpha = 1;
}

Vec2 GameHud1005::GetSevenPotPos() const {
  // While the normal layout is still fading out it counts as active, so its position is given
  // until the layouts are exchanged.
  return (normal->object->IsActive() ? normalSevenPotPos : featureSevenPotPos)->Position();
}

void GameHud1005::SetSevenPotText(int64_t points, float animationTime) {
  SetText(normalSevenPotText, points, animationTime);
  SetText(featureSevenPotText, points, animationTime);
}

void GameHud1005::SetUpgradePotText(int64_t points, float animationTime) {
  SetText(normalUpgradePotText, points, animationTime);
  normalUpgradeMaxRoot->SetActive(points < 0);
  normalUpgradeRoot->SetActive(points >= 0);
}

// Where the stakes are so high that the jackpot has more digits than fit, all is in thousands.
void GameHud1005::SetText(Ref<Text> text, int64_t value, float animationTime) const {
  constexpr int kMostDigits = 11;
  // The jackpot of grade 0 sets the format for all these numbers, even small ones, so that they
  // stay comparable. 99,999,999,999 has 11 digits and is written out; 100,000,000,000 has 12 and
  // switches to thousands. Without jackpots the value is 0 and the numbers are written out.
  int64_t jackpot = slotMachine->GetJackpotCoinsCount() > 0 ? slotMachine->GetJackpotCoins(0) : 0;
  bool inThousands = jackpot > 0 && MathUtils::DigitCount(jackpot) > kMostDigits;
  NumberFormat format{.kmb = KMBOption{.forceKMBUnitIndex = inThousands ? 0 : -1}};
  // A text that is not active takes its value at once, as nobody would see it count.
  SetNumber(text, value, format, text->object->IsActive() ? animationTime : 0);
}

}  // namespace slots::s1005
