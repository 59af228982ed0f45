/*
 * Drives the jackpot display, the bottom panel of the link game and the info popup, zooms the
 * scene in and out, and turns animation events into callbacks. SlotUI1039 remembers the count and
 * the result it last showed, so that later calls can add to them. The zoom methods kill running
 * tweens before they start their own. LinkTransitionListener1039 waits for one flag after another
 * and calls back in between, which ties the switch of boards to the animation.
 */
#include "slots/machines/1039/slot_ui_1039.h"

#include "engine/ui/button.h"
#include "engine/ui/event_system.h"
#include "engine/ui/input.h"
#include "engine/ui/particle_system.h"
#include "engine/ui/text.h"
#include "slots/machines/common/common.h"

namespace slots::s1039 {

FIELDS(SlotUI1039, animJackpot, infoButton, infoPopup, infoAutoCloseDurtion, closeDuration,
       animBottom, bottomCountText, bottomResultText, ptcBottomHit, ptcAddCount, spin, spins,
       jackpotHUD)
FIELDS(ZoomInOut1039::ZoomTarget, target, isCanvas, moveScale, zoomScale)
FIELDS(ZoomInOut1039, useZoom, zoomTargets, moveRateX, moveRateY, moveDuration, moveEase, zoomScale,
       zoomDuration, zoomEase, zoomOutDuration1, zoomOutEase1, zoomOutDuration2, zoomOutEase2,
       emphasisScale, emphasisDuration1, emphasisEase1, emphasisDuration2, emphasisEase2,
       linkZoomDelay, linkZoomScale, linkZoomDuration, linkZoomEase, linkZoomOutDuration,
       linkZoomOutEase, isZoomIn)
FIELDS(LinkTransitionListener1039)
METHODS(LinkTransitionListener1039, Transition, ShowBottomPanel, End)

// --- panels

void SlotUI1039::OnCreated() {
  LudraExtensions::ResetAllTriggers(*animBottom);
  ShowLinkPanel(false);
  infoButton->onClick.Add(this, &SlotUI1039::OnInfoClick);
}

void SlotUI1039::ShowLinkPanel(bool on) {
  animJackpot->SetBool("titleonly", on);
  StopJackpotAnimation();
  animBottom->object->SetActive(on);
}

void SlotUI1039::AnimateJackpots(int longSpinGrade, int hitGrade) {
  animJackpot->SetInteger("longspin", longSpinGrade);
  animJackpot->SetInteger("hit", hitGrade);
}

void SlotUI1039::SetLinkCount(int count, bool useAnim) {
  linkCount = count;
  bottomCountText->text = std::to_string(count);
  if (useAnim) animBottom->SetTrigger("addcount");
  // Counts of 0 and 1 show the first label, 2 and more the second, so exactly one of them is
  // visible.
  SetShown(spin, count < 2);
  SetShown(spins, count > 1);
}

void SlotUI1039::AddRemainCount() {
  if (ptcAddCount) ptcAddCount->Play();
  SetLinkCount(linkCount + 1, true);
}

void SlotUI1039::SetResult(int64_t coin, float duration) {
  // Zero is shown as an empty text, so it gets no counting time that could write digits after the
  // text is cleared.
  SetNumber(bottomResultText, coin, {}, coin == 0 ? 0 : duration);
  if (coin == 0) bottomResultText->text.clear();
  resultValue = coin;
}

void SlotUI1039::ReadyToResult() {
  animBottom->SetTrigger("result");
  SetResult(0, 0);
}

void SlotUI1039::AddResult(int64_t coin, float duration) {
  animBottom->SetTrigger("hit");
  if (ptcBottomHit) ptcBottomHit->Play();
  // resultValue holds the final amount even while the text is still counting up, so quick
  // additions lose nothing: 300 added during the count to 500 leads to 800.
  SetResult(resultValue + coin, duration);
}

void SlotUI1039::HideResultPanel() { animBottom->SetTrigger("hide"); }

void SlotUI1039::OpenInfo() {
  isPopupOpen = true;
  // An earlier ShowInfo may still be waiting out its closing time and would then hide the popup
  // that is just being opened.
  showInfo_.Stop();
  infoCloseTime = Clock::Game() + infoAutoCloseDurtion;
  showInfo_ = StartRoutine(ShowInfo());
}

void SlotUI1039::CloseInfo() {
  // Closing only moves the deadline to now; the loop in ShowInfo notices it and does the actual
  // work.
  if (isPopupOpen) infoCloseTime = Clock::Game();
}

// The button closes the panel by its click; closing on its touch would make the click reopen it.
bool SlotUI1039::IsTouchedBesideInfoButton() const {
  return !Input::Current().Touches().empty() && Pointer::Current().Selected() != infoButton->object;
}

Routine SlotUI1039::ShowInfo() {
  infoPopup->object->SetActive(true);
  infoPopup->SetBool("Open", true);
  for (; Clock::Game() <= infoCloseTime; co_await NextFrame())
    if (IsTouchedBesideInfoButton()) CloseInfo();
  // From here on CloseInfo has no effect, while the object stays active until the closing
  // animation has had its time.
  isPopupOpen = false;
  infoPopup->SetBool("Open", false);
  co_await Seconds(closeDuration);
  infoPopup->object->SetActive(false);
}

// --- the zoom

void ZoomInOut1039::Kill() {
  for (const ZoomTarget& each : zoomTargets) Tween::KillOf(each.target);
}

// The offset is a target measured from the local origin, not a step from the current place, so an
// empty offset brings everything home. An offset of 1 with a moveScale of 0.5 gives 50 units on a
// canvas and 0.5 elsewhere.
void ZoomInOut1039::Move(Vec2 offset, float duration, Ease ease) {
  for (const ZoomTarget& each : zoomTargets) {
    float scale = each.moveScale * (each.isCanvas ? 100.f : 1.f);
    Tween::LocalMove(each.target, {offset.x * scale, offset.y * scale, 0}, duration).SetEase(ease);
  }
}

void ZoomInOut1039::Zoom(float scale, float duration, Ease ease, float delay) {
  for (const ZoomTarget& each : zoomTargets) {
    // Only the part beyond 1 is weighted: a scale of 1.2 with a zoomScale of 0.5 gives 1.1. A
    // scale of 1 gives 1 for every target, so Zoom(1) undoes any zoom.
    float own = (scale - 1) * each.zoomScale + 1;
    Tween::Scale(each.target, Vec3{own, own, 1}, duration).SetEase(ease).SetDelay(delay);
  }
}

void ZoomInOut1039::ZoomIn(Vec3 position, float timeScale) {
  if (!useZoom) return;
  // ZoomOut acts only if this was set, so with useZoom off it does nothing either.
  isZoomIn = true;
  Kill();
  Move(GetMovePos(position), moveDuration * timeScale, moveEase);
  Zoom(zoomScale, zoomDuration * timeScale, zoomEase);
}

void ZoomInOut1039::ZoomOut(bool success) {
  // Clearing the flag here makes a repeated call harmless to a zoom started by other methods.
  if (!std::exchange(isZoomIn, false)) return;
  float duration = success ? zoomOutDuration1 : zoomOutDuration2;
  Ease ease = success ? zoomOutEase1 : zoomOutEase2;
  Kill();
  Move({}, duration, ease);
  Zoom(1, duration, ease);
}

// Does not touch isZoomIn, so ZoomOut will not undo this zoom; LinkResultZoomOut does.
void ZoomInOut1039::LinkResultZoomIn() {
  Kill();
  Zoom(linkZoomScale, linkZoomDuration, linkZoomEase, linkZoomDelay);
}

void ZoomInOut1039::LinkResultZoomOut() {
  Kill();
  Zoom(1, linkZoomOutDuration, linkZoomOutEase);
}

Routine ZoomInOut1039::Pulse() {
  Kill();
  Zoom(emphasisScale, emphasisDuration1, emphasisEase1);
  // The way back starts only when the first tween has had its full time.
  co_await Seconds(emphasisDuration1);
  Zoom(1, emphasisDuration2, emphasisEase2);
}

// --- the transition

Routine LinkTransitionListener1039::ListenInEvent(std::function<void()> onTransition,
                                                  std::function<void()> onBottomPanel) {
  // Flags left from the last transition would let the waits below pass at once. The flags stay set
  // once raised, so an event that comes early is still seen when its turn comes.
  ResetFlag();
  co_await Until([this] { return callTransition; });
  onTransition();
  co_await Until([this] { return callShowBottomPanel; });
  onBottomPanel();
  co_await Until([this] { return callEnd; });
}

Routine LinkTransitionListener1039::ListenOutEvent(std::function<void()> onTransition) {
  ResetFlag();
  co_await Until([this] { return callTransition; });
  onTransition();
  co_await Until([this] { return callEnd; });
}

}  // namespace slots::s1039
