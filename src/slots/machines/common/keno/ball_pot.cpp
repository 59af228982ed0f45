/*
 * Moves the drawn keno balls from their entry to their resting place and out again. The pot takes
 * a ball from its object pool, files it in the right or left stack, then starts either a
 * frame-by-frame fall or a tweened flight, which runs as a routine on the ball. The two stacks are
 * the shared state: their sizes decide the side and resting height of the next ball, and the
 * release, the lookup by number and the text description read them. Release empties them, provided
 * that both hold a ball.
 */
#include "slots/machines/common/keno/ball_pot.h"

#include "engine/content/word_table.h"
#include "engine/text/text.h"
#include "engine/ui/description.h"
#include "engine/ui/text.h"
#include "slots/machines/common/common.h"

namespace slots {

// --- a ball

FIELDS(KenoBall, ballNumbers, balls, gravity, bodyFreezeTime, bounceTime, hitBounceTime, curveTime,
       bounceEase, hitBounceStartEase, hitBounceEndEase, curve, ballBoundSound)

void KenoBall::SetBallState(State state) {
  // The value of the state is also the index into balls, so the looks must be listed in the order
  // of the enum.
  ballState_ = state;
  ShowOnly(balls, static_cast<int>(state));
}

void KenoBall::SetNumber(const std::string& number) {
  Number = text::Parse<int>(number).value_or(0);
  for (const Ref<Text>& label : ballNumbers) label->text = number;
}

void KenoBall::Drop(float restY) { StartRoutine(FallTo(restY)); }

// A running fall or tween is stopped first, as it would go on writing the position too. A floor of
// minus infinity keeps the loop in FallTo going without the landing sound until the routine is
// stopped.
void KenoBall::SetFallingRigidbodyType() {
  StopAllRoutines();
  Tween::KillOf(object);
  Drop(-INFINITY);
}

Routine KenoBall::FallTo(float restY) {
  Vec3 place = object->LocalPosition();
  for (float speed = 0; place.y > restY;) {
    co_await NextFrame();
    // Speed grows before the move: at gravity 4000 and frames of 0.02 s, the ball moves 1.6 units,
    // then 3.2. The max keeps a long frame from carrying it below its place.
    speed += gravity * Clock::Delta();
    place.y = std::max(place.y - speed * Clock::Delta(), restY);
    object->SetLocalPosition(place);
  }
  Play(ballBoundSound);
}

Routine KenoBall::OnPlayLastBall(Vec2 bounce, Vec2 end, Vec2 mid) {
  SetLast();
  co_await Tween::MoveY(object, bounce.y, bounceTime).SetEase(bounceEase);
  // The number is marked on the board here, at the landing, and not when the ball appears.
  co_await OnLanded(onResultBlock(Number));
  // Read after the bounce, since that moved the ball. From (0, 100) with mid.y 300 and end (200,
  // 50), the points are (0, 300), (200, 300) and (200, 50).
  Vec3 from = object->LocalPosition();
  std::vector<Vec3> wayPoints{
      {from.x, mid.y, from.z}, {end.x, mid.y, from.z}, {end.x, end.y, from.z}};
  co_await TweenExtensions::DOBezierLocalMove(object, wayPoints, curveTime).SetEase(curve);
  OnGoal();
}

Routine KenoBall::BounceOnCell() {
  SetHitLast();
  float y = object->Position().y;
  co_await Tween::MoveY(object, y + 1, hitBounceTime).SetEase(hitBounceStartEase);
  co_await Tween::MoveY(object, y, hitBounceTime).SetEase(hitBounceEndEase);
}

// --- the pot

FIELDS(KenoBallPot, kenoManager, potCollider, ballSize, ballFallingTime, ballFallingWaitTime,
       lastBallDelayTime, pool, movePool, targetPos_Right, targetPos_Left, lastBallTarget_L,
       lastBallTarget_R, midTarget, ballRef, animator)

void KenoBallPot::OnCreated() {
  if (!animator) animator = GetComponent<Animator>();
  ballOP = GameObjectPool<KenoBall>(pool, POOL_COUNT, [this] {
    Ref<KenoBall> ball = Instantiate(ballRef, pool);
    ball->onResultBlock = [board = kenoManager](int number) {
      return board->GetResultBlock(number);
    };
    // Wiring belongs in this factory and not in TakeBall, which runs again whenever a pooled ball
    // is reused and would subscribe twice.
    Connect(*ball);
    return ball;
  });
}

Ref<KenoBall> KenoBallPot::TakeBall(int number, Ref<SceneObject> parent, Stack& stack) {
  Ref<KenoBall> ball = ballOP.Get();
  ball->object->SetParent(parent);
  ball->object->SetLocalScale({1, 1, 0});
  ball->SetNumber(std::to_string(number));
  stack.push_back(ball);
  return ball;
}

void KenoBallPot::ShowBall(int number, bool hit) {
  animator->SetBool(TRIGGER_OPEN, false);
  // A tie goes to the right, so from empty stacks the balls alternate right, left, right.
  bool isLeft = leftBallList.size() < rightBallList.size();
  Stack& stack = isLeft ? leftBallList : rightBallList;
  Ref<SceneObject> entry = isLeft ? targetPos_Left : targetPos_Right;
  Ref<KenoBall> ball = TakeBall(number, entry, stack);
  ball->object->SetLocalPosition({});
  SetBallState(ball, hit);
  // Turns the floor's height into one relative to the entry, the ball's parent. TakeBall has
  // already added the ball to the stack, so with size 30 the first centre rests 15 above the floor
  // and the third 75.
  float bottom = potCollider->object->LocalPosition().y - entry->LocalPosition().y;
  ball->Drop(bottom + ballSize * (static_cast<float>(stack.size()) - 0.5f));
}

Routine KenoBallPot::ShowLastBall(int number, Vec2 start, Vec2 bounce, bool isLeft) {
  Ref<KenoBall> ball = TakeBall(number, movePool, isLeft ? leftBallList : rightBallList);
  ball->object->SetPosition({start.x, start.y, 0});
  Vec2 end = (isLeft ? lastBallTarget_L : lastBallTarget_R)->LocalPosition();
  ball->StartRoutine(ball->OnPlayLastBall(bounce, end, midTarget->LocalPosition()));
  co_await Seconds(lastBallDelayTime);
}

void KenoBallPot::SetFallOutOpen() {
  if (IsFilled()) animator->SetBool(TRIGGER_OPEN, true);
}

Routine KenoBallPot::Release() {
  if (!IsFilled()) co_return;
  potCollider->SetEnabled(false);
  OnReleaseStart();
  // Lets the balls go from the bottom row up, right before left, with a pause after each. Rows
  // from STACK_COUNT on are not visited.
  for (size_t i = 0; i < STACK_COUNT; ++i)
    for (const Stack* stack : {&rightBallList, &leftBallList}) {
      if (i >= stack->size()) continue;
      LetFall((*stack)[i]);
      co_await Seconds(ballFallingTime);
    }
  co_await Seconds(ballFallingWaitTime);
  OnReleaseEnd();
  rightBallList.clear();
  leftBallList.clear();
}

// Needs the stacks of the current draw: once Release has cleared them, the number is not found and
// the answer is false.
bool KenoBallPot::IsLastHitBall(int number) const {
  for (const Stack* stack : {&rightBallList, &leftBallList})
    for (const Ref<KenoBall>& ball : *stack)
      if (ball->Number == number) return ball->BallState() == KenoBall::State::Hit_Last;
  LogInfo(Format("IsLastHitBall() not fount ball = {0}", number));
  return false;
}

void KenoBallPot::Describe(Description& out) {
  constexpr std::string_view kWords[] = {"", "hit", "special", "special hit"};
  out.HideChildren();
  std::string balls;
  for (size_t i = 0; i < STACK_COUNT; ++i)
    for (const Stack* stack : {&rightBallList, &leftBallList})
      if (Ref<KenoBall> ball = i < stack->size() ? (*stack)[i] : nullptr;
          ball && ball->IsActive()) {
        const std::string words = Say(std::string(kWords[static_cast<size_t>(ball->BallState())]));
        balls += Format(words.empty() ? " {0}" : " {0} ({1})", ball->Number, words);
      }
  if (!balls.empty()) out.Line("Balls:" + balls);
}

}  // namespace slots
