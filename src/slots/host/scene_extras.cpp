/*
 * Gives slot scenes four independent components: a switch that makes the right machine host, a
 * curtain that fades around scene loads, a selector that runs along a column, and a popup for
 * wins. The curtain and the selector work as routines that wait for frames and keep their state in
 * members between them. The popup is reached through a static call that looks it up by object
 * name. It holds the caller's callback from Show until OnButtonOk hands over the result.
 */
#include "slots/host/scene_extras.h"

#include "engine/animation/animator.h"
#include "engine/content/content.h"
#include "engine/core/scenes.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "slots/host/slot_game_process.h"

namespace client {

FIELDS(SlotHostSwitch, numbered, older)
FIELDS(BlindFade, fade, hidePosition, revealPosition, fadeDuration, autoFade, skipFade)
FIELDS(MovementEvent)
FIELDS(CanvasMessageBox, buttonText, animatorParameter, animatorTarget, messageBoxTarget,
       bgJackpotImageTarget, bgTournarmentImageTarget, popupMessageTarget, buttonTextTarget,
       okButtonTarget)
METHODS(CanvasMessageBox, OnButtonOk)

void SlotHostSwitch::OnCreated() {
  // The choice is made once, at creation, so SlotGameProcess must already know which machine is
  // loaded.
  bool isOlder = SlotGameProcess::Instance().IsHD();
  Instantiate(Content::Current().Template(isOlder ? older : numbered), object);
}

// --- the curtain --------------------------------------------------------------------------------

void BlindFade::OnCreated() {
  // A scene may bring its own copy of the curtain. A copy that is not the registered instance
  // destroys itself, so two curtains never stay side by side.
  if (&Instance() == this)
    object->KeepOnLoad();
  else
    object->Destroy();
}
void BlindFade::OnStarted() {
  if (!fade) return;
  fadeTransform = fade->object->Parent();
  fadeTransform->SetActive(true);
  Scenes::Current().OnLoaded.Add(this, [this](const std::string&, bool onTop) {
    // A scene loaded on top of another leaves the curtain as it is.
    if (onTop) return;
    // skipFade wins over autoFade. With neither set, the curtain stays closed until someone calls
    // Fade.
    if (skipFade)
      Fade(false, 0);
    else if (autoFade)
      Fade(false, fadeDuration);
  });
}

void BlindFade::Fade(bool makeBlack, float duration) {
  // A request during a fade is dropped, not queued, so two routines never write the same alpha.
  if (!fadingRoutine) fadingRoutine = StartRoutine(RunFade(makeBlack, duration));
}
Routine BlindFade::RunFade(bool makeBlack, float duration) {
  // The curtain is shown and hidden by moving the image's parent, so it has to be in place before
  // the alpha changes.
  fadeTransform->SetLocalPosition(revealPosition);
  // A duration of 0 skips the loop, and with it the division. With a duration of 1 and frames of
  // 0.25 seconds, progress takes the values 0, 0.25, 0.5 and 0.75.
  if (duration > 0)
    for (float progress = 0; progress < 1; progress += Clock::Delta() / duration) {
      fade->color.a = makeBlack ? progress : 1 - progress;
      co_await NextFrame();
    }
  // The loop ends without drawing progress 1, so the exact final alpha is set here.
  fade->color.a = makeBlack ? 1 : 0;
  if (!makeBlack) fadeTransform->SetLocalPosition(hidePosition);
}

// --- the selector -------------------------------------------------------------------------------

void MovementEvent::OnStarted() { StartRoutine(Run()); }

Routine MovementEvent::Run() {
  StartSetting(Direction::TOP_AND_BOTTOM, 3, 2);
  auto between = [](float low, float high) {
    return std::uniform_real_distribution(low, high)(App::Current().Random());
  };
  co_await Movement(between(2.5f, 4), 0);
  co_await Movement(between(2, 3.2f), 0.1f);
  // The second movement can stop anywhere, so single steps follow at the last, slowest interval
  // until the selector stands on WinIndex. At least one step is made. Starting on position 2 of 0
  // to 2, it takes four: 1, 0, 1, 2.
  do {
    co_await Seconds(RepeatTime);
    ChangePosition();
  } while (CurrentIndex != WinIndex);
}

// A column needs at least two positions: the first step goes to index 1, and at() throws beyond
// the list.
void MovementEvent::StartSetting(Direction direction, int lineCount, int winIndex) {
  spinPositions.clear();
  for (int i = 0; i < lineCount; ++i) spinPositions.push_back({0, static_cast<float>(i), 0});
  LineCount = lineCount;
  WinIndex = winIndex;
  CurrentIndex = 0;
  DirectionMove = direction;
  MoveState = direction == Direction::TOP_AND_BOTTOM ? Move::BOTTOM : Move::RIGHT;
  object->SetLocalPosition(spinPositions.at(0));
}

// Steps for endTime seconds, each pause longer than the last by increaseTime. With 0.1, the steps
// fall due at about 0.1, 0.2, 0.4, 0.7 and 1.1 seconds.
Routine MovementEvent::Movement(float endTime, float increaseTime) {
  RepeatTime = 0.1f;
  float next = 0.1f;
  for (float time = 0; time < endTime; co_await NextFrame()) {
    time += Clock::Delta();
    // At most one step is made per frame. Because `next` grows by the interval and not from the
    // current time, a long frame is caught up in the following ones.
    if (time <= next) continue;
    next += RepeatTime;
    RepeatTime += increaseTime;
    ChangePosition();
  }
  // Only the closing loop in Run uses this longer pause, since another Movement starts again from
  // 0.1.
  RepeatTime += 0.3f;
}

void MovementEvent::ChangePosition() {
  CurrentIndex += MoveState == Move::LEFT || MoveState == Move::TOP ? -1 : 1;
  if (DirectionMove == Direction::TOP_AND_BOTTOM) {
    object->SetLocalPosition(spinPositions.at(CurrentIndex));
    // Turning right after the step keeps the next index inside the list: 0, 1, 2, 1, 0.
    ChangeMoveType(Move::BOTTOM, Move::TOP);
  } else {
    ChangeMoveType(Move::RIGHT, Move::LEFT);
  }
}
void MovementEvent::ChangeMoveType(Move first, Move last) {
  if (CurrentIndex == 0)
    MoveState = first;
  else if (CurrentIndex == LineCount - 1)
    MoveState = last;
}

// --- the message box ----------------------------------------------------------------------------

void CanvasMessageBox::OnCreated() { messageBoxTarget->SetActive(false); }

Ref<CanvasMessageBox> CanvasMessageBox::ShowJackpot(std::string_view, std::string_view message,
                                                    JackpotType type, Callback callback) {
  // Without the object or its component, the result is null and the callback is dropped without
  // being called.
  Ref<SceneObject> found = World::Current().Find("JackpotPopup");
  auto box = found ? found->GetComponent<CanvasMessageBox>() : nullptr;
  if (box) box->Show(message, type, std::move(callback));
  return box;
}
void CanvasMessageBox::Show(std::string_view message, JackpotType type, Callback callback) {
  messageBoxTarget->SetActive(true);
  popupMessageTarget->text = message;
  buttonTextTarget->text = buttonText;
  bgJackpotImageTarget->SetActive(type == JackpotType::Jackpot);
  bgTournarmentImageTarget->SetActive(type != JackpotType::Jackpot);
  // A second Show replaces the callback of the first, which is then never told a result.
  callback_ = std::move(callback);
  if (animatorTarget) animatorTarget->SetInteger(animatorParameter, static_cast<int>(type));
}
void CanvasMessageBox::OnButtonOk() {
  if (animatorTarget) animatorTarget->SetInteger(animatorParameter, 0);
  bgJackpotImageTarget->SetActive(false);
  bgTournarmentImageTarget->SetActive(false);
  // The callback may be empty, and calling an empty std::function throws.
  if (callback_) callback_(Result::OK);
  messageBoxTarget->SetActive(false);
}

}  // namespace client
