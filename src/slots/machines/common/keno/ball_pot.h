#pragma once
// The drawn numbers as balls that pile up in two stacks. There is no physics engine: a ball
// accelerates straight down and comes to rest at its place in the stack.
#include "engine/animation/curve.h"
#include "engine/ui/collider.h"
#include "engine/ui/describable.h"
#include "slots/framework/foundation/extensions.h"
#include "slots/framework/foundation/pools.h"
#include "slots/framework/keno/keno_board.h"

namespace slots {

class KenoBall : public Component {
  COMPONENT(KenoBall, Component)
 public:
  enum class State { Normal, Hit_Normal, Last, Hit_Last };

  std::vector<Ref<Text>> ballNumbers;
  std::vector<Ref<SceneObject>> balls;  // the looks, by state
  float gravity = 4000;                 // local units
  float bodyFreezeTime = 0;             // not read: a ball rests as soon as it lands
  float bounceTime = 0, hitBounceTime = 0, curveTime = 0;
  Ease bounceEase = Ease::Linear, hitBounceStartEase = Ease::Linear;
  Ease hitBounceEndEase = Ease::Linear;
  Curve curve = Curve::Linear();
  Ref<SoundPlayer> ballBoundSound;

  int Number = 0;
  std::function<bool(int)> onResultBlock;  // puts the number on the board; true: it is marked

  State BallState() const { return ballState_; }
  void SetBallState(State state);
  void SetNormal() { SetBallState(State::Normal); }
  void SetHitNormal() { SetBallState(State::Hit_Normal); }
  void SetLast() { SetBallState(State::Last); }
  void SetHitLast() { SetBallState(State::Hit_Last); }
  void SetNumber(const std::string& number);

  void Drop(float restY);          // to this local height
  void SetFallingRigidbodyType();  // out of the pot, until it is put away
  // Falls onto its cell at a height in the world, and flies on to a local point.
  Routine OnPlayLastBall(Vec2 bounce, Vec2 end, Vec2 mid);

 protected:
  virtual Routine OnLanded(bool hit) = 0;
  virtual void OnGoal() = 0;
  Routine BounceOnCell();

 private:
  Routine FallTo(float restY);

  State ballState_ = State::Normal;
};

class KenoBallPot : public Component, public Describable {
  COMPONENT(KenoBallPot, Component)
 public:
  using Stack = std::vector<Ref<KenoBall>>;
  static constexpr int POOL_COUNT = 40;
  static constexpr size_t STACK_COUNT = 10;
  static constexpr std::string_view TRIGGER_OPEN = "Open";

  Ref<KenoManager> kenoManager;
  Ref<BoxCollider> potCollider;  // the bottom; off while the balls fall out
  float ballSize = 30;           // by which a stack grows
  float ballFallingTime = 0, ballFallingWaitTime = 0, lastBallDelayTime = 0;
  Ref<SceneObject> pool, movePool;
  Ref<SceneObject> targetPos_Right, targetPos_Left;  // where balls appear
  Ref<SceneObject> lastBallTarget_L, lastBallTarget_R, midTarget;
  Ref<KenoBall> ballRef;
  Ref<Animator> animator;  // none: its own

  GameObjectPool<KenoBall> ballOP;
  Stack rightBallList, leftBallList;

  void ShowBall(int number, bool hit);
  void SetBallState(Ref<KenoBall> ball, bool hit) {
    hit ? ball->SetHitNormal() : ball->SetNormal();
  }
  // Ends after lastBallDelayTime; the ball flies on by itself.
  Routine ShowLastBall(int number, Vec2 start, Vec2 bounce, bool isLeft);
  void SetFallOutOpen();
  Routine Release();
  bool IsLastHitBall(int number) const;
  void Describe(Description& out) override;

 protected:
  void OnCreated() override;
  virtual void Connect(KenoBall& ball) = 0;  // its events, once
  virtual void LetFall(Ref<KenoBall> ball) = 0;
  virtual void OnReleaseStart() {}
  virtual void OnReleaseEnd() {}  // the stacks still list the balls

 private:
  bool IsFilled() const { return !rightBallList.empty() && !leftBallList.empty(); }
  Ref<KenoBall> TakeBall(int number, Ref<SceneObject> parent, Stack& stack);
};

}  // namespace slots
