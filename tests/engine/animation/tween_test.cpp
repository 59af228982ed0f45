/*
 * Tests tweens and sequences on a virtual clock. A test makes a tween on one of two objects, hangs
 * Note callbacks on it, and lets Steps advance the time and return what was noted since. Many use
 * linear easing, so that the expected positions can be worked out by hand. The later tests build
 * sequences, and the last one ends and creates tweens from inside their own callbacks.
 */
#include "engine/animation/tween.h"

#include <gtest/gtest.h>

#include "engine/ui/image.h"
#include "engine/ui/slider.h"

namespace engine {
namespace {

class TweenTest : public testing::Test {
 protected:
  App app{{.seed = 1, .virtualTime = true, .quiet = true}};
  Ref<SceneObject> object = SceneObject::Create("A"), other = SceneObject::Create("B");
  std::string steps;
  // Returns a callback that holds its own copy of the text, so the argument may be a temporary.
  auto Note(std::string what) {
    return [this, what] { steps += what + " "; };
  }
  std::string Steps(double seconds) {
    app.Step(seconds);
    return std::exchange(steps, "");
  }
  float X() { return object->LocalPosition().x; }
};

TEST_F(TweenTest, RunsFromWhatItFindsAfterItsDelay) {
  Tween tween = Tween::LocalMoveX(object, 10, 1).SetDelay(0.5).SetEase(Ease::Linear);
  tween.OnStart(Note("start")).OnUpdate(Note("step")).OnComplete(Note("end"));
  // Moved after the tween was made but before its delay is over, so it runs from 6: halfway, at
  // one second, it is at 6 + 4 / 2 = 8.
  object->SetLocalPosition({6, 3});
  EXPECT_EQ(Steps(0.4), "");
  EXPECT_EQ(Steps(0.6), "start step ");
  EXPECT_FLOAT_EQ(X(), 8);
  EXPECT_EQ(object->LocalPosition().y, 3);
  EXPECT_EQ(Steps(0.5), "step end ");
  EXPECT_EQ(X(), 10);
  EXPECT_FALSE(tween.IsActive());
}

Routine WaitAsLong(Ref<SceneObject> object, double seconds, float* seen) {
  // The tween begins before the wait of equal length, so it must have set its last value when the
  // routine goes on.
  Tween::LocalMoveX(object, 1, seconds);
  co_await Seconds(seconds);
  *seen = object->LocalPosition().x;
}
Routine Await(Tween tween, int64_t* frame) {
  co_await tween;
  *frame = Clock::Frame();
}

TEST_F(TweenTest, IsDoneForWhoWaitsAsLong) {
  // Some of these frames divide 0.3 only with rounding, and 0.07 doesn't divide it at all; the
  // tween must not come one frame late in any of them.
  for (double frame : {1 / 60.0, 1 / 30.0, 0.1, 0.07}) {
    object->SetLocalPosition({});
    float seen = 0;
    Forget(WaitAsLong(object, 0.3, &seen));
    while (seen == 0) app.Step(frame);
    EXPECT_EQ(seen, 1) << frame;
  }
  int64_t ended = 0;
  Forget(Await(Tween::LocalMoveX(object, 1, 0.1), &ended));
  app.Step(0.1);
  // Who waits for the tween goes on in the very frame that ends it.
  EXPECT_EQ(ended, Clock::Frame());
}

TEST_F(TweenTest, Loops) {
  Tween::Value(object, 0.0f, 10.0f, 1, [this](float v) { object->SetLocalPosition({v, 0}); })
      .SetEase(Ease::Linear)
      .SetLoops(3, LoopKind::Yoyo)
      .OnComplete(Note("end"));
  // At 0.75 the first pass is at 7.5, at 1.5 the second is halfway back, at 2.25 the third is at
  // 2.5, and at 3 it ends at 10. OnComplete comes once, not after each pass.
  for (float expected : {7.5f, 5.0f, 2.5f, 10.0f}) {
    app.Step(0.75);
    EXPECT_NEAR(X(), expected, 1e-4);
  }
  EXPECT_EQ(steps, "end ");
  Tween::LocalMoveX(object, 20, 1).SetEase(Ease::Linear).SetLoops(-1);
  // A thousand whole passes go by in one step; what counts is the quarter after them, from 10
  // towards 20.
  app.Step(1000.25);
  EXPECT_NEAR(X(), 12.5f, 1e-3);
}

TEST_F(TweenTest, EndsByHandleTargetAndId) {
  auto move = [&](Ref<SceneObject> target) {
    return Tween::LocalMoveX(target, 5, 1).OnComplete(Note(target->name));
  };
  move(object).Kill();
  EXPECT_EQ(Steps(2), "");
  // Complete works at once, without a step, while Kill above neither moves the object nor calls
  // OnComplete.
  move(object).Complete();
  EXPECT_EQ(steps, "A ");
  EXPECT_EQ(X(), 5);
  move(object);
  move(other);
  EXPECT_EQ(Tween::KillOf(object, true), 1);
  // The first A is still the one from Complete, the second comes from KillOf with true, and B
  // ended by itself.
  EXPECT_EQ(Steps(1), "A A B ");
  move(object).SetId("chip");
  move(other).SetId("chip");
  EXPECT_EQ(Tween::KillById("chip"), 2);
  Tween last = move(object);
  last.SetDelay(9);
  other->DestroyNow();
  // The tween of other went with its object, so only the one still waiting for its delay is
  // counted.
  EXPECT_EQ(Tween::KillAll(), 1);
  EXPECT_FALSE(last.IsActive());
  EXPECT_EQ(Steps(9), "");
}

TEST_F(TweenTest, EndsWithItsTargetAlsoWhilePaused) {
  Tween running = Tween::LocalMoveX(object, 5, 1).OnComplete(Note("end"));
  Tween paused = Tween::LocalMoveX(object, 5, 1);
  paused.Pause();
  // The one who is to be told may be gone before the target.
  Tween::LocalMoveX(other, 5, 1).OnComplete(object.Get(), Note("gone"));
  object->DestroyNow();
  EXPECT_EQ(Steps(2), "");
  EXPECT_FALSE(running.IsActive());
  EXPECT_FALSE(paused.IsActive());
  // Losing the owner of a callback costs only the callback; the tween itself runs to its end.
  EXPECT_EQ(other->LocalPosition().x, 5);
}

TEST_F(TweenTest, PausesAndKeepsItsClock) {
  Clock::SetScale(0);
  Tween scaled = Tween::LocalMoveX(object, 5, 1);
  Tween unscaled = Tween::LocalMoveX(other, 5, 1).SetUnscaled().SetEase(Ease::Linear);
  app.Step(0.5);
  EXPECT_FLOAT_EQ(other->LocalPosition().x, 2.5f);
  EXPECT_EQ(X(), 0);
  unscaled.Pause();
  // The three seconds of the pause don't count: the tween goes on from 0.5 and is at 0.75 a
  // quarter second later.
  app.Step(3);
  EXPECT_FLOAT_EQ(other->LocalPosition().x, 2.5f);
  unscaled.Resume();
  app.Step(0.25);
  EXPECT_FLOAT_EQ(other->LocalPosition().x, 3.75f);
  // At scale 0 a tween stands still, but it is still playing.
  EXPECT_TRUE(scaled.IsPlaying());
}

TEST_F(TweenTest, AnErrorEndsOnlyItsTween) {
  Ref<SceneObject> none;
  // Calling through the empty Ref fails inside the setter, which ends this tween and leaves the
  // next one alone.
  Tween failing = Tween::Value(object, 0, 1, 1, [none](int) { none->SetActive(true); });
  Tween::LocalMoveX(object, 5, 1).OnComplete(Note("end"));
  EXPECT_EQ(Steps(1), "end ");
  EXPECT_FALSE(failing.IsActive());
}

TEST_F(TweenTest, WhatComponentsShow) {
  auto image = object->AddComponent<Image>();
  auto slider = other->AddComponent<Slider>();
  image->fillAmount = 0;
  int count = 0;
  Tween::Fade(image, 0, 1).SetEase(Ease::Linear);
  Tween::Fill(image, 1, 1).SetEase(Ease::Linear);
  Tween::Slide(slider, 1, 1).SetEase(Ease::Linear);
  // A tween without a target, found by no KillOf. An int is blended too: 256 * 0.75 = 192.
  Tween::Value({}, 256, 0, 1, [&](int v) { count = v; }).SetEase(Ease::Linear);
  app.Step(0.25);
  EXPECT_FLOAT_EQ(image->color.a, 0.75f);
  EXPECT_FLOAT_EQ(image->fillAmount, 0.25f);
  EXPECT_FLOAT_EQ(slider->Value(), 0.25f);
  EXPECT_EQ(count, 192);
  // Fade and Fill count, while Slide has the slider as its target.
  EXPECT_EQ(Tween::KillOf(image), 2);
  Tween::To(slider, &Slider::maxValue, 3, 1).SetEase(Ease::Linear);
  app.Step(0.5);
  EXPECT_FLOAT_EQ(slider->maxValue, 2);
  // With no duration the color is set in full by the next step.
  Tween::Color(image, {0, 0.5f, 1, 1}, 0);
  app.Step(0.01);
  EXPECT_EQ(image->color, (Color{0, 0.5f, 1, 1}));
}

TEST_F(TweenTest, TurnsTheWayItIsTold) {
  // From 350 to 10 the shortest way leads up through 360, and from 10 to 350 down through 0. Full
  // keeps all ten turns of -3600.
  struct {
    float from, to;
    Turn turn;
    float halfWay;
  } cases[] = {{350, 10, Turn::Shortest, 360},
               {0, -3600, Turn::Full, -1800},
               {10, 350, Turn::Shortest, 0},
               {90, 0, Turn::Shortest, 45}};
  for (const auto& c : cases) {
    object->SetLocalAngles({0, 0, c.from});
    Tween::LocalRotate(object, {0, 0, c.to}, 1, c.turn).SetEase(Ease::Linear);
    app.Step(0.5);
    EXPECT_NEAR(object->LocalAngles().z, c.halfWay, 1e-3) << c.from;
    app.Step(0.5);
    // Ends at the angle as it was given: 350 to 10 arrives at 370 but reads 10.
    EXPECT_EQ(object->LocalAngles().z, c.to);
  }
}

TEST_F(TweenTest, ShakesAroundItsPlace) {
  object->SetLocalPosition({3, 4});
  Tween::ShakePosition(object, 1, {2, 1, 0}, 20);
  float farthest = 0;
  // One frame short of the full second, since the sixtieth must bring the object back to exactly
  // where it was.
  for (int i = 0; i < 59; ++i) {
    app.Step(1 / 60.0);
    Vec3 offset = object->LocalPosition() - Vec3(3, 4);
    farthest = std::max(farthest, std::abs(offset.x));
    EXPECT_LE(std::abs(offset.x), 2);
    EXPECT_LE(std::abs(offset.y), 1);
  }
  EXPECT_GT(farthest, 0.5f);
  app.Step(1 / 60.0);
  EXPECT_EQ(object->LocalPosition(), Vec3(3, 4));
}

TEST_F(TweenTest, FollowsPaths) {
  object->SetLocalPosition({0, 0});
  Tween::LocalPath(object, {{1, 0}, {1, 3}}, 1, PathKind::Linear).SetEase(Ease::Linear);
  app.Step(0.5);
  // The path is 1 + 3 = 4 long, so half of it is the first leg and 1 of the second.
  EXPECT_NEAR(object->LocalPosition().y, 1, 1e-5);  // half the length, not half the points
  app.Step(0.5);
  Tween::Path(object, {{4, 5}, {9, 3}}, 1).SetEase(Ease::Linear);
  float nearest = 9;
  for (int i = 0; i < 100; ++i) {
    app.Step(0.01);
    nearest = std::min(nearest, (object->Position() - Vec3(4, 5)).Length());
  }
  // The curve runs through its middle point and isn't merely drawn towards it.
  EXPECT_LT(nearest, 0.1f);
  EXPECT_EQ(object->Position(), Vec3(9, 3));
  // Begins where it was when it was made.
  Tween::Path(object, {{0, 0}, {1, 1}}, 1, PathKind::Bezier).SetEase(Ease::Linear);
  object->SetPosition({});
  app.Step(0.5);
  // A quadratic curve at one half weighs its points 1, 2, 1. The 9 is where the object stood
  // before SetPosition, unlike a move, which reads its start when it begins.
  EXPECT_FLOAT_EQ(object->Position().x, (9 + 2 * 0 + 1) / 4.0f);
}

TEST_F(TweenTest, SequenceKeepsItsOrder) {
  auto move = [&](float to) {
    return Tween::LocalMoveX(object, to, 1).SetEase(Ease::Linear).OnComplete(Note("x"));
  };
  auto make = [&] {
    // The first move takes 0 to 1 with the joined one beside it, the callback stands at 1, the
    // interval fills 1 to 2, and the second move ends at 3. InsertCallback gives its own time and
    // adds nothing to the length.
    return Sequence::Create(object)
        .Append(move(10))
        .Join(Tween::LocalMoveY(object, 4, 0.5).OnStart(Note("y")))
        .AppendCallback(Note("call"))
        .AppendInterval(1)
        .Append(move(0))
        .InsertCallback(0, Note("first"));
  };
  Sequence sequence = make();
  sequence.OnComplete(Note("end"));
  EXPECT_DOUBLE_EQ(sequence.Duration(), 3);
  EXPECT_EQ(Steps(0.25), "y first ");
  EXPECT_FLOAT_EQ(X(), 2.5f);
  EXPECT_EQ(Steps(1), "x call ");
  EXPECT_EQ(X(), 10);
  EXPECT_EQ(Steps(1), "");
  EXPECT_FLOAT_EQ(X(), 7.5f);
  EXPECT_EQ(Steps(1), "x end ");

  // In one long frame each part runs to its end, in order of their beginnings.
  make();
  EXPECT_EQ(Steps(5), "x y first call x ");
  EXPECT_EQ(X(), 0);

  Sequence loop = make();
  loop.SetLoops(2);
  // Half a second into the second pass the inserted callback comes again, but the OnStart of the
  // joined move doesn't.
  EXPECT_EQ(Steps(3.5), "x y first call x first ");
  EXPECT_FLOAT_EQ(X(), 5);
  // What moves the object stops; the rest of the sequence goes on.
  Tween::KillOf(object.Get());
  // The sequence was created on object, so KillOf ends it together with its moves.
  EXPECT_FALSE(loop.IsActive());
}

TEST_F(TweenTest, SequenceGoesBack) {
  Sequence::Create()
      .Append(Tween::LocalMoveX(object, 10, 1).SetEase(Ease::Linear))
      .AppendCallback(Note("middle"))
      .Append(Tween::LocalMoveX(object, 30, 1).SetEase(Ease::Linear))
      .SetLoops(-1, LoopKind::Yoyo);
  // One pass takes 2 seconds. The steps lead to 1.5, then to 2.5, which is 1.5 on the way back,
  // then to 0.5, and then forward again to 0.5. The callback is called in both directions whenever
  // 1 is crossed.
  EXPECT_EQ(Steps(1.5), "middle ");
  EXPECT_FLOAT_EQ(X(), 20);
  EXPECT_EQ(Steps(1), "");
  EXPECT_FLOAT_EQ(X(), 20);
  EXPECT_EQ(Steps(1), "middle ");
  EXPECT_FLOAT_EQ(X(), 5);
  EXPECT_EQ(Steps(1), "");
  EXPECT_FLOAT_EQ(X(), 5);
  EXPECT_EQ(Tween::KillOf(object), 2);  // its parts are found by their targets
  // The sequence itself has no target and goes on: its callback still comes, but nothing moves x
  // any more.
  EXPECT_EQ(Steps(1), "middle ");
  EXPECT_FLOAT_EQ(X(), 5);
}

TEST_F(TweenTest, MayBeEndedAndStartedInsideItsCalls) {
  Tween tween = Tween::LocalMoveX(object, 5, 1);
  // Kill(true) inside OnUpdate calls OnComplete, which asks for the same again and must not be
  // called twice. The hundred new tweens are made while the running ones are being stepped, and
  // they end with their object before they move it.
  tween.OnUpdate([&] { tween.Kill(true); }).OnComplete([&] {
    steps += "end ";
    tween.Kill(true);
    for (int i = 0; i < 100; ++i) Tween::LocalMoveX(object, 7, 1);
    object->DestroyNow();
  });
  Sequence sequence = Sequence::Create();
  // Both callbacks stand at the same time, yet the second must not follow once the first has
  // killed the sequence.
  sequence.AppendCallback([&] { sequence.Kill(); }).AppendCallback(Note("never"));
  EXPECT_EQ(Steps(0.1), "end ");
  EXPECT_EQ(Steps(5), "");
  EXPECT_EQ(Tween::KillAll(), 0);
}

}  // namespace
}  // namespace engine
