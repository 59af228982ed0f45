/*
 * Runs the busy indicator and two small scene helpers. A showing activates the canvas, notes its
 * start time, sets the blocker's opacity and schedules the spinner. It ends by an explicit call, a
 * timed call, the ready command of the next scene or the time limit checked in each frame, and
 * these all end in HideLoading. The start time also identifies the showing to BusyScope.
 */
#include "app/popups/loading.h"

#include "app/base/command.h"
#include "app/base/log.h"
#include "app/hub/managers.h"
#include "engine/animation/tween.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"

namespace client {

// --- the busy indicator -------------------------------------------------------------------------

FIELDS(Loading, Canvas, ImgCircle, ImgBlocker, TxtRemainTime, Alpha, RotationTime, fLimitTime)
METHODS(Loading, HideLoading, RunLoadingCircle)

void Loading::OnCreated() {
  Base::OnCreated();
  Canvas->object->SetActive(false);
}
void Loading::OnEnabled() {
  Base::OnEnabled();
  Managers::Command().AddCommandListener(this, &Loading::OnSceneReady);
}
void Loading::OnDisabled() {
  if (Managers::IsCreate()) Managers::Command().RemoveCommandListener(this, &Loading::OnSceneReady);
  Base::OnDisabled();
}

void Loading::ShowLoading(bool bShow, bool bShowBlocker, bool isShowRemainTime,
                          bool bShowIndicator) {
  // A second request to show keeps the first one's blocker, spinner and start time.
  if (bShow == isShow_) return;
  if (!bShow) {
    HideLoading();
    return;
  }
  TxtRemainTime->object->SetActive(isShowRemainTime);
  Begin();
  LoadingStep(bShowBlocker, bShowIndicator);
}

void Loading::ShowLoading(float alpha, bool isShowIndicator) {
  if (isShow_) return;
  TxtRemainTime->object->SetActive(false);
  // The value is kept, so later showings with a dim blocker use it too.
  Alpha = alpha;
  Begin();
  LoadingStepWithBlocker(alpha, isShowIndicator);
}

void Loading::ShowTimeLoading(float fTime, bool bShowBlocker, bool bShowIndicator) {
  // Unlike ShowLoading this also restarts a showing in progress, with a new start time and time
  // limit.
  Begin();
  LoadingStep(bShowBlocker, bShowIndicator);
  // A timer from an earlier call would otherwise hide this showing too soon.
  CancelInvoke("HideLoading");
  Invoke("HideLoading", fTime);
}

void Loading::Begin() {
  Canvas->object->SetActive(true);
  isShow_ = true;
  // Scopes of an earlier showing no longer count towards this one.
  scopes = 0;
  SetCheckTime(true);
}

void Loading::HideLoading() {
  CancelInvoke("HideLoading");  // of this showing, not of the next one
  Canvas->object->SetActive(false);
  isShow_ = false;
  SetCheckTime(false);
  // Also cancels a spinner still waiting out its delay, which would otherwise start after the
  // hiding.
  SetShowIndicator(false);
}

void Loading::LoadingStep(bool bShowBlocker, bool bShowIndicator) {
  LoadingStepWithBlocker(bShowBlocker ? Alpha : 0, bShowIndicator);
}
void Loading::LoadingStepWithBlocker(float alpha, bool isShowIndicator) {
  ImgBlocker->SetAlpha(alpha);
  SetShowIndicator(isShowIndicator);
}

// The spinner appears only after a delay, so that short waits don't flash it.
void Loading::SetShowIndicator(bool isShow) {
  // Clears the pending start and the running turn first, so that repeated calls do not pile up
  // spinners.
  CancelInvoke("RunLoadingCircle");
  Tween::KillOf(ImgCircle->object);
  if (isShow)
    InvokeRepeating("RunLoadingCircle", 1.5, RotationTime);
  else
    ImgCircle->object->SetActive(false);
}

void Loading::RunLoadingCircle() {
  ImgCircle->object->SetActive(true);
  ImgCircle->object->SetLocalAngles({});
  // 3600 degrees are ten turns, so with a RotationTime of 10 the spinner makes one turn a second.
  // The repeating call starts the next run after the same interval.
  Tween::LocalRotate(ImgCircle->object, {0, 0, -3600}, RotationTime, Turn::Full)
      .SetEase(Ease::Linear);
}

void Loading::SetRemainTimeText(std::string text) { TxtRemainTime->text = std::move(text); }

void Loading::SetCheckTime(bool show) { fCheckTimeBegin = show ? Clock::Game() : 0; }
double Loading::GetTimePassed() const { return Clock::Game() - fCheckTimeBegin; }

void Loading::OnFrame() {
  // With a limit of 30, a showing begun at 100 is hidden in the first frame later than 130.
  if (!isShow_ || fCheckTimeBegin <= 0 || GetTimePassed() <= fLimitTime) return;
  ShowLoading(false);
  DebugLog::KELog("Loading Time over");
}

void Loading::OnSceneReady(const SceneRootReadyCommnad&) { ShowLoading(false); }

// --- on scene objects ---------------------------------------------------------------------------

FIELDS(LoadSceneNotify, notifySceneName, notifyMessageName, notifyGameObject)
FIELDS(LoadingBarSprite, loadingBarSize)

void LoadSceneNotify::OnStarted() {
  if (!object->GetScene() || object->GetScene()->name != notifySceneName) return;
  if (Ref<SceneObject> target = World::Current().Find(notifyGameObject))
    target->SendMessage(notifyMessageName);
  else
    LogError("can not find target gameobject for notify.");
}

void LoadingBarSprite::SetPercentage(float fraction) {
  Vec3 scale = object->LocalScale();
  // The fraction is not clamped: with a size of 30, 0.5 gives a scale of 15.
  scale.x = loadingBarSize * fraction;
  object->SetLocalScale(scale);
}

}  // namespace client
