/*
 * Fills a sea with corals and fish that appear level by level, and moves each fish by a random
 * state machine. SetupObjects gives the fish their area and hides the levels; Set then shows all
 * levels up to a given one at once, while Upgrade plays the arrival of a single level. An arriving
 * fish is stopped, tweened to its place and handed to Play, which starts FSM. A state of FSM
 * repeats until a percent draw ends it, and the weights of that state then draw the next.
 */
#include "slots/machines/1013/my_sea_1013.h"

#include "engine/animation/skeleton.h"
#include "engine/ui/description.h"
#include "engine/ui/particle_system.h"
#include "engine/ui/text.h"
#include "slots/machines/common/common.h"

namespace slots::s1013 {

FIELDS(FishAI1013::TransitionWeight, state, weight)
FIELDS(FishAI1013, visual, visualScaleMin, visualScaleMax, skeletonAnimation,
       startTransitionWeightList, waitStateRotationMin, waitStateRotationMax, waitStateTimeMin,
       waitStateTimeMax, waitStateSpeedPerSec, waitStateSwimTime, waitStateTransitionProbability,
       waitStateTransitionWeightList, slowSwimStateAnimScale, slowSwimStateTimeMin,
       slowSwimStateTimeMax, slowSwimStateSpeedMinX, slowSwimStateSpeedMaxX, slowSwimStatePosMinY,
       slowSwimStatePosMaxY, slowSwimStateDirProbability, slowSwimStateTransitionProbability,
       slowSwimStateTransitionWeightList, fastSwimStateAnimScale, fastSwimStateTimeMin,
       fastSwimStateTimeMax, fastSwimStateSpeedMinX, fastSwimStateSpeedMaxX, fastSwimStatePosMinY,
       fastSwimStatePosMaxY, fastSwimStateDirProbability, fastSwimStateTransitionProbability,
       fastSwimStateTransitionWeightList)
FIELDS(MySea1013::LevelInfo, seaName, coral, fish)
FIELDS(MySea1013, seaNameText, upgradeStartDelay, upgradeEndDelay, upgradeSeaNameDuration,
       upgradeCoralInterval, fishAreaMin, fishAreaMax, fishSpawnDistX, fishSpawnRangeY,
       fishSpawnInterval, fishSwimDuration, fishSwimEase, upgradeAnimator, levelInfoList)

namespace {
constexpr float kDegreesPerRadian = 180 / std::numbers::pi_v<float>;
constexpr float kFollowRate = 0.02f;  // by which speed and angle approach their goals in a frame

// A reversed range gives its maximum.
float DrawIn(Vec2 range) { return range.x > range.y ? range.y : RandomFloat(range.x, range.y); }
}  // namespace

// --- a fish

void FishAI1013::OnCreated() {
  float scale = RandomFloat(visualScaleMin, visualScaleMax + 0.1f);
  // Just the visual is scaled, because the x scale of the object itself holds the direction, which
  // Face tweens.
  visual->SetLocalScale({scale, scale, 1});
}

void FishAI1013::OnStarted() { skeletonAnimation->SetAnimation(0, "Swim", true); }

void FishAI1013::Setup(float areaLeft, float areaRight, float areaTop, float areaBottom) {
  areaLeft_ = areaLeft;
  areaRight_ = areaRight;
  areaTop_ = areaTop;
  areaBottom_ = areaBottom;
}

void FishAI1013::Play() {
  // The held handle marks a running fish, so a second Play does not start a second state machine
  // to move the same object.
  if (stateMachine_ || !IsActive()) return;
  Face(RandomInt(0, 2) == 0 ? Direction::LEFT : Direction::Right);
  stateMachine_ = StartRoutine(FSM());
}

void FishAI1013::Face(Direction direction) {
  CurrentDirection = direction;
  // The fish turns by mirroring its x scale. The direction itself changes at once, so movement
  // does not wait for the tween.
  Tween::ScaleX(object, Sign(), 0.1);
}
void FishAI1013::SetDirection(Direction direction) {
  if (direction != CurrentDirection) Face(direction);
}
void FishAI1013::ChangeDirection() {
  Face(CurrentDirection == Direction::Right ? Direction::LEFT : Direction::Right);
}

void FishAI1013::SetAnimationTimeScale(float endValue, float duration, Ease ease) {
  // Starts from the current speed of the animation, so there is no jump. The other overload sets
  // the start itself, for a burst such as 3 down to 1.
  SetAnimationTimeScale(static_cast<float>(skeletonAnimation->timeScale), endValue, duration, ease);
}
void FishAI1013::SetAnimationTimeScale(float startValue, float endValue, float duration,
                                       Ease ease) {
  Tween::Value(skeletonAnimation, startValue, endValue, duration,
               [skeleton = skeletonAnimation](float scale) { skeleton->timeScale = scale; })
      .SetEase(ease);
}

float FishAI1013::GetAngle(Vec2 start, Vec2 end) {
  float angle = std::atan2(end.y - start.y, end.x - start.x) * kDegreesPerRadian;
  // atan2 gives -180 to 180, so straight down comes as -90 and leaves as 270.
  return angle < 0 ? angle + 360 : angle;
}

float FishAI1013::LeanTowards(float angle, Vec2 from, Vec2 to) {
  // A fish that faces left is mirrored, so its straight course of 180 degrees must mean no lean:
  // 170 becomes -10. Facing right, 350 becomes -10 on the next line, which keeps the fish from
  // leaning the long way round.
  float heading = GetAngle(from, to) - (CurrentDirection == Direction::LEFT ? 180.f : 0.f);
  if (heading >= 180) heading -= 360;
  // Each call closes 2% of the gap: from 0 towards 50 the angle goes to 1, then to 1.98.
  angle += (heading - angle) * kFollowRate;
  object->SetLocalAngles({0, 0, angle});
  return angle;
}

auto FishAI1013::GetState(const Weights& transitionWeights) -> State {
  // If nothing is drawn, the last entry of the list decides, and an empty list means waiting.
  if (auto* drawn = DrawByWeight(transitionWeights, &TransitionWeight::weight)) return drawn->state;
  return transitionWeights.empty() ? State::WaitState : transitionWeights.back().state;
}

Routine FishAI1013::FSM() {
  co_await NextFrame();
  // The loop has no end of its own, so the routine must be stopped from outside. A state that is
  // neither waiting nor slow runs as the fast swim.
  for (State state = GetState(startTransitionWeightList);;) {
    if (state == State::WaitState) {
      co_await WaitState();
      state = GetState(waitStateTransitionWeightList);
    } else if (state == State::SlowSwimState) {
      co_await SwimState({slowSwimStateAnimScale,
                          {slowSwimStateTimeMin, slowSwimStateTimeMax},
                          {slowSwimStatePosMinY, slowSwimStatePosMaxY},
                          {slowSwimStateSpeedMinX, slowSwimStateSpeedMaxX},
                          slowSwimStateDirProbability,
                          slowSwimStateTransitionProbability});
      state = GetState(slowSwimStateTransitionWeightList);
    } else {
      co_await SwimState({fastSwimStateAnimScale,
                          {fastSwimStateTimeMin, fastSwimStateTimeMax},
                          {fastSwimStatePosMinY, fastSwimStatePosMaxY},
                          {fastSwimStateSpeedMinX, fastSwimStateSpeedMaxX},
                          fastSwimStateDirProbability,
                          fastSwimStateTransitionProbability});
      state = GetState(fastSwimStateTransitionWeightList);
    }
  }
}

// Drifts backwards, and swims back to its place.
Routine FishAI1013::WaitState() {
  // Each round drifts away from this point and returns to it, so waiting leaves the fish where it
  // was.
  Vec3 start = GetLocalPosition();
  SetAnimationTimeScale(0.3f, 0.3f, Ease::Linear);
  Tween::LocalRotate(object, {}, 0.3).SetEase(Ease::Linear);
  // The next swim gathers speed from rest.
  currentSpeed_ = 0;
  do {
    float angle = DrawIn({waitStateRotationMin, waitStateRotationMax}) / kDegreesPerRadian;
    float time = DrawIn({waitStateTimeMin, waitStateTimeMax});
    // The drift is subtracted, so it goes against the direction of the fish: at angle 0, 2 s at a
    // speed of 0.5 move a fish that faces right by 1 to the left.
    Vec3 drift = Vec3(std::cos(angle), std::sin(angle)) * (time * waitStateSpeedPerSec * Sign());
    Tween::LocalMove(object, start - drift, time).SetEase(Ease::Linear);
    co_await Seconds(time);
    // The animation starts three times as fast and calms down over the same time as the swim back.
    SetAnimationTimeScale(3, 1, waitStateSwimTime, Ease::OutQuint);
    Tween::LocalMove(object, start, waitStateSwimTime).SetEase(Ease::OutQuint);
    co_await Seconds(waitStateSwimTime);
  } while (!DrawPercentBelow(waitStateTransitionProbability));
}

Routine FishAI1013::SwimState(Pace pace) {
  SetAnimationTimeScale(pace.animScale, 0.3f, Ease::Linear);
  do {
    // The draw is 0 to 100, so a probability of 30 turns the fish for 0 to 30, which is 31 of 101
    // values.
    if (RandomInt(0, 101) <= pace.dirProbability) ChangeDirection();
    co_await Swim(pace);
  } while (!DrawPercentBelow(pace.transitionProbability));
}

Routine FishAI1013::Swim(Pace pace) {
  // Drawn once for the whole leg; after this just the sign of stepY changes.
  float duration = DrawIn(pace.time), stepY = DrawIn(pace.posY), speedX = DrawIn(pace.speedX);
  // accY scales the climb of each frame. It grows by 0.1% a frame, so it takes about 690 frames to
  // double and the path steepens slowly.
  float time = 0, accY = 0.01f;
  do {
    Vec3 from = GetLocalPosition();
    // The goal is the distance for one frame, and the speed comes 2% closer to it each time. As
    // currentSpeed_ outlives the leg, the next one starts without a jerk.
    currentSpeed_ += (speedX * Clock::SmoothDelta() - currentSpeed_) * kFollowRate;
    Vec3 to = from + Vec3(currentSpeed_ * Sign(), stepY * accY);
    accY *= 1.001f;
    currentAngle_ = LeanTowards(currentAngle_, Vec2(from), Vec2(to));
    object->SetLocalPosition(to);
    // Just the edge ahead is tested. A fish that is still outside after its turn would otherwise
    // turn again in each frame and never get back.
    if (Sign() > 0 ? to.x > areaRight_ : to.x < areaLeft_) ChangeDirection();
    // The same holds for the height: a fish beyond an edge that already moves back keeps its
    // course.
    if (stepY < 0 ? to.y < areaBottom_ : to.y > areaTop_) stepY = -stepY;
    time += Clock::Delta();
    co_await NextFrame();
  } while (time < duration);
}

// --- the sea

void MySea1013::SetAtiveChildren(Ref<SceneObject> item, bool isOn) {
  // The test of item is part of the condition, so a level without this group is passed over.
  for (size_t i = 0; item && i < item->ChildCount(); ++i) item->Child(i)->SetActive(isOn);
}

void MySea1013::SetupObjects() {
  for (const LevelInfo& level : levelInfoList) {
    if (level.coral) {
      // The group is off while its children are on, so that switching on the group alone shows all
      // of it.
      level.coral->object->SetActive(false);
      SetAtiveChildren(level.coral->object, true);
    }
    if (!level.fish) continue;
    for (Ref<FishAI1013> fish : level.fish->GetComponentsInChildren<FishAI1013>(true))
      fish->Setup(fishAreaMin.x, fishAreaMax.x, fishAreaMax.y, fishAreaMin.y);
    level.fish->SetActive(false);
    SetAtiveChildren(level.fish, true);
  }
}

auto MySea1013::FindLevel(int level) const -> const LevelInfo* {
  // Levels count from 1: level 1 is entry 0, and 0 or a number past the end gives null.
  if (level < 1 || level > std::ssize(levelInfoList)) return nullptr;
  return &levelInfoList[level - 1];
}

void MySea1013::ShowSeaNameText() { seaNameText->object->SetActive(true); }
void MySea1013::HideSeaNameText() { seaNameText->object->SetActive(false); }

void MySea1013::Set(int level) {
  if (const LevelInfo* reached = FindLevel(level))
    seaNameText->text = reached->seaName;
  else
    LogWarning(Format("[MySea1013] no level {0}", level));
  for (int index = 0; const LevelInfo& info : levelInfoList) {
    // Level 2 shows entries 0 and 1 and hides the rest. Level 0 hides all of them, and the name
    // stays as it was.
    bool isShown = index++ < level;
    if (info.coral) info.coral->object->SetActive(isShown);
    if (info.coral && isShown) info.coral->SetTrigger("Idle");
    SetShown(info.fish, isShown);
  }
}

Routine MySea1013::Upgrade(int level) {
  if (!FindLevel(level)) co_return;
  // A copy, because the routine waits several times below and should not hold a pointer into the
  // list meanwhile.
  LevelInfo info = *FindLevel(level);
  upgradeAnimator->SetTrigger("Upgrade");
  // Hidden until the new name is set, so the old one does not stand over the upgraded sea.
  HideSeaNameText();
  co_await Seconds(upgradeStartDelay);
  if (info.coral) {
    info.coral->object->SetActive(true);
    info.coral->SetTrigger("Upgrade");
    // The wait grows with the number of coral pieces: 4 children at an interval of 0.2 take 0.8 s.
    co_await Seconds(upgradeCoralInterval * static_cast<float>(info.coral->object->ChildCount()));
  }
  if (info.fish) co_await LetFishSwimIn(info.fish);
  seaNameText->text = info.seaName;
  ShowSeaNameText();
  co_await Seconds(upgradeSeaNameDuration + upgradeEndDelay);
}

Routine MySea1013::LetFishSwimIn(Ref<SceneObject> group) {
  group->SetActive(true);
  // SetupObjects left the children on, so they are hidden again to come in one by one.
  SetAtiveChildren(group, false);
  for (size_t i = 0; i < group->ChildCount(); ++i) {
    Ref<FishAI1013> fish = group->Child(i)->GetComponent<FishAI1013>();
    fish->object->SetActive(true);
    // A running state machine would move the fish against the tween. It stops before its place is
    // read, which is where the tween will end.
    fish->Stop();
    Vec3 place = fish->GetLocalPosition();
    // Even fish start at the positive side and odd ones at the negative, at a height spread evenly
    // around 0.
    fish->object->SetLocalPosition({i % 2 == 0 ? fishSpawnDistX : -fishSpawnDistX,
                                    RandomFloat(-fishSpawnRangeY / 2, fishSpawnRangeY / 2),
                                    place.z});
    // Not awaited: the next fish follows after fishSpawnInterval, even if this one is still
    // swimming in.
    AppearNewFish(fish, place, fishSwimDuration, fishSwimEase);
    co_await Seconds(fishSpawnInterval);
  }
}

void MySea1013::AppearNewFish(Ref<FishAI1013> fish, Vec3 localPos, float duration, Ease ease) {
  using enum FishAI1013::Direction;
  // The fish faces the way it will swim. With equal x it keeps its direction.
  if (float x = fish->GetLocalPosition().x; localPos.x != x)
    fish->SetDirection(localPos.x < x ? LEFT : Right);
  auto bubbles = fish->object->GetComponentInChildren<ParticleSystem>(true);
  bubbles->object->SetActive(true);
  fish->SetAnimationTimeScale(3, 1, duration, Ease::Linear);
  Tween::LocalMove(fish->object, {localPos.x, localPos.y, 0}, duration)
      .SetEase(ease)
      .OnUpdate([fish, before = Vec2(), angle = 0.f]() mutable {
        // The last position and the angle live in the lambda between updates; the exchange hands
        // over the old position and stores the new one.
        Vec2 now = fish->GetLocalPosition();
        angle = fish->LeanTowards(angle, std::exchange(before, now), now);
      })
      .OnComplete([fish, bubbles] {
        // The fish moves by itself just after the tween has ended, so the two do not both set its
        // position.
        bubbles->Stop();
        fish->Play();
      });
}

void MySea1013::Describe(Description& out) {
  out.Label(seaNameText, Format("{0}, with {1} fish", seaNameText->text,
                                object->GetComponentsInChildren<FishAI1013>().size()));
}

}  // namespace slots::s1013
