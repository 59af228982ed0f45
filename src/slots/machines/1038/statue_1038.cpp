/*
 * Shows the multiplier number of a nudge, and a skeleton statue that stands in for a reel's
 * symbols. Appear stores the multiplier, which then selects the appear, hit and stop animations by
 * name. Visual changes of the delegate symbol drive hit and stop, and StartSync moves the statue
 * along with a target until ResetSpine hides it and clears the multiplier.
 */
#include "slots/machines/1038/statue_1038.h"

#include "engine/animation/skeleton.h"
#include "engine/ui/description.h"
#include "slots/machines/common/common.h"

namespace slots::s1038 {

FIELDS(MultiplierFX1038, animDuration, m2, m3, m4, m5, m10)
FIELDS(StatueOfLiberty1038, availableMultipliers, spine, appearTime, delegateSymbol,
       syncLimitDistance)

bool MultiplierFX1038::ShowOnly(int multiplier) {
  bool isKnown = false;
  // Runs on after a match, since the other numbers must be switched off too. A value of 0 matches
  // none, which hides all five.
  for (auto [value, number] : {std::pair{2, m2}, {3, m3}, {4, m4}, {5, m5}, {10, m10}}) {
    number->object->SetActive(value == multiplier);
    isKnown |= value == multiplier;
  }
  return isKnown;
}

// The callback runs in either case, after animDuration or at once for an unknown number, so a
// caller that waits for it goes on.
void MultiplierFX1038::Play(int multiplier, Vec3 position, std::function<void()> callback) {
  object->SetPosition(position);
  if (ShowOnly(multiplier)) {
    StartRoutine(Finish(std::move(callback)));
    return;
  }
  LogWarning(Format("Invalid multiplier: {0}", multiplier));
  if (callback) callback();
}

Routine MultiplierFX1038::Finish(std::function<void()> callback) {
  co_await Seconds(animDuration);
  if (callback) callback();
}

void StatueOfLiberty1038::OnCreated() {
  // Follow moves the spine away from here, and RunAppear puts it back.
  showPos_ = spine->object->LocalPosition();
  delegateSymbol->onVisualActivationChange.Add(this,
                                               &StatueOfLiberty1038::OnVisualActivationChange);
  ResetSpine();
}

void StatueOfLiberty1038::ResetSpine() {
  // Before the first statue the multiplier may thus stay at -1, which IsActivated treats like 0.
  if (!spine->object->IsActive()) return;
  // Stop following too, or it could later hide the next statue.
  following_.Stop();
  currentMultiplier_ = 0;
  spine->Initialize(false);
  spine->object->SetActive(false);
  spine->ClearTracks();
  spine->SetAnimation(0, ANIMATION_IDLE, false);
}

RoutineHandle StatueOfLiberty1038::Appear(int multiplier, std::function<void()> callback) {
  if (!LudraExtensions::Contains(availableMultipliers, multiplier)) {
    LogWarning(Format("{0} is invalid multiplier.", multiplier));
    return {};
  }
  // Must be set before the routine starts, which builds the animation name from it: 3 plays
  // "appear3".
  currentMultiplier_ = multiplier;
  return StartRoutine(RunAppear(std::move(callback)));
}

Routine StatueOfLiberty1038::RunAppear(std::function<void()> callback) {
  LogInfo("StatueOfLiberty start!");
  spine->object->SetLocalPosition(showPos_);
  spine->object->SetActive(true);
  co_await NextFrame();
  spine->SetAnimation(0, Format("{0}{1}", ANIMATION_APPEAR, currentMultiplier_), false);
  co_await Seconds(appearTime);
  if (callback) callback();
  LogInfo("StatueOfLiberty end!");
}

void StatueOfLiberty1038::OnVisualActivationChange(Ref<Symbol>, SymbolVisualType visualType,
                                                   bool activation) {
  // Everything but the start of a hit stops the animation, also the end of a hit and the start of
  // another visual.
  if (activation && visualType == SymbolVisualType::Hit)
    Hit();
  else
    Stop();
}

void StatueOfLiberty1038::PlayForMultiplier(std::string_view format) {
  // Without a statue the multiplier is 0 or -1 and not in the list, so changes of the delegate
  // symbol play nothing.
  if (LudraExtensions::Contains(availableMultipliers, currentMultiplier_))
    spine->SetAnimation(0, Format(format, currentMultiplier_), false);
}

void StatueOfLiberty1038::StartSync(Ref<SceneObject> target) {
  LogInfo("startSync");
  following_.Stop();
  following_ = StartRoutine(Follow(target));
}

Routine StatueOfLiberty1038::Follow(Ref<SceneObject> target) {
  Stop();
  Vec3 start = spine->object->Position(), targetStart = target->Position();
  // Adds the target's whole way to the start position, so no error builds up over the frames. With
  // a limit of 6 and a target that moves 2 per frame, the statue is drawn at 2, 4 and 6 and hidden
  // one frame later. A target that stays nearer keeps this running until following_ is stopped.
  for (Vec3 way; way.Length() < syncLimitDistance; co_await NextFrame()) {
    way = target->Position() - targetStart;
    spine->object->SetPosition(start + way);
  }
  ResetSpine();
}

void StatueOfLiberty1038::Describe(Description& out) {
  if (IsActivated())
    out.Line(Format("The statue makes the middle reel wild x{0}", currentMultiplier_));
}

}  // namespace slots::s1038
