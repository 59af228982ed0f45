// Tweens of the position, size, scale and rotation of objects.
#include "engine/animation/tween.h"

namespace engine {

namespace {

// Tweens a whole value. The accessors are template arguments, so the lambdas capture nothing and
// add no state to the motion.
template <auto get, auto set, class V>
Tween Whole(Ref<SceneObject> target, V to, double seconds) {
  return Tween::To(
      target, to, seconds, [](SceneObject& o) { return (o.*get)(); },
      [](SceneObject& o, V value) { (o.*set)(value); });
}
// Tweens one axis. The other axes are read anew at each step and written back as they are, so an x
// tween and a y tween can run on the same object together.
template <auto get, auto set, auto axis>
Tween Coordinate(Ref<SceneObject> target, float to, double seconds) {
  return Tween::To(
      target, to, seconds, [](SceneObject& o) { return (o.*get)().*axis; },
      [](SceneObject& o, float value) {
        auto all = (o.*get)();
        all.*axis = value;
        (o.*set)(all);
      });
}

// Turns by Euler angles, each axis on its own. Like the other motions below, it ignores snapping,
// and it returns false once its target is gone, which ends the tween.
struct Turning {
  Ref<SceneObject> target;
  Vec3 to;
  Turn turn;
  bool world;
  Vec3 from, way;

  bool Begin() {
    if (!target) return false;
    from = world ? target->Angles() : target->LocalAngles();
    way = to - from;
    // Brings each angle into -180 to 180. From 350 to 10 the way is -340, which becomes 20;
    // Turn::Full keeps the -340.
    if (turn == Turn::Shortest)
      for (float* angle : {&way.x, &way.y, &way.z}) *angle = std::remainder(*angle, 360.0f);
    return true;
  }
  bool Apply(float progress, bool) {
    if (!target) return false;
    // The end is set exactly, since from + way may differ from it by full turns: 350 + 20 is 370,
    // not 10. An ease that overshoots passes the end and comes back.
    Vec3 angles = progress == 1 ? to : from + way * progress;
    world ? target->SetAngles(angles) : target->SetLocalAngles(angles);
    return true;
  }
};

// Follows a path. For linear and Catmull-Rom paths, Begin measures the length into `marks`, and
// OnMarks looks positions up by length, which keeps the speed constant. Bezier paths are evaluated
// directly from their points.
struct PathMotion {
  Ref<SceneObject> target;
  std::vector<Vec3> points;  // the first is the start position
  PathKind kind;
  bool world;
  struct Mark {
    float length;  // of the path up to here
    Vec3 point;
  };
  // Sorted by length, starting with 0 at the start position. Stays empty for a Bezier path.
  std::vector<Mark> marks;

  Vec3 Place() const { return world ? target->Position() : target->LocalPosition(); }

  bool Begin() {
    if (!target) return false;
    if (kind == PathKind::Bezier) return true;  // begins where it was when it was made
    points[0] = Place();
    // A straight section needs only its end point, while a curved one is approximated by ten
    // chords.
    int steps = kind == PathKind::Linear ? 1 : 10;
    marks = {{0, points[0]}};
    for (size_t i = 0; i + 1 < points.size(); ++i)
      for (int step = 1; step <= steps; ++step) {
        Vec3 point = Between(i, static_cast<float>(step) / static_cast<float>(steps));
        marks.push_back({marks.back().length + (point - marks.back().point).Length(), point});
      }
    return true;
  }
  // Gives the point at t, from 0 to 1, between points i and i + 1. The Catmull-Rom curve passes
  // through both and takes its direction from their neighbours. At either end of the path the
  // missing neighbour is made by mirroring: before b lies 2b - c.
  Vec3 Between(size_t i, float t) const {
    Vec3 b = points[i], c = points[i + 1];
    if (kind == PathKind::Linear) return Lerp(b, c, t);
    Vec3 a = i > 0 ? points[i - 1] : b + b - c;
    Vec3 d = i + 2 < points.size() ? points[i + 2] : c + c - b;
    float t2 = t * t, t3 = t2 * t;
    return (b * 2 + (c - a) * t + (a * 2 - b * 5 + c * 4 - d) * t2 + (b * 3 - a - c * 3 + d) * t3) *
           0.5f;
  }
  bool Apply(float progress, bool) {
    if (!target) return false;
    Vec3 place = kind == PathKind::Bezier ? OnBezier(progress) : OnMarks(progress);
    world ? target->SetPosition(place) : target->SetLocalPosition(place);
    return true;
  }
  // De Casteljau's method: neighbouring points are blended until one is left. On one axis, 0, 10,
  // 0 at 0.5 becomes 5, 5 and then 5. It works on a copy, as the points are needed again at the
  // next step. Overshoot is clamped to the ends.
  Vec3 OnBezier(float progress) const {
    std::vector<Vec3> left = points;
    for (size_t count = left.size(); count > 1; --count)
      for (size_t i = 0; i + 1 < count; ++i)
        left[i] = Lerp(left[i], left[i + 1], Clamp01(progress));
    return left[0];
  }
  Vec3 OnMarks(float progress) const {
    // With marks at 0, 5 and 11, progress 0.5 is length 5.5, about 0.08 of the way from the second
    // mark to the third.
    float length = progress * marks.back().length;
    // Finds the first mark strictly beyond the length, so the two lengths below differ and the
    // division is sound even when points repeat. Progress outside 0 to 1 stays at the path's ends.
    auto after = std::upper_bound(marks.begin(), marks.end(), length,
                                  [](float l, const Mark& mark) { return l < mark.length; });
    if (after == marks.begin()) return marks.front().point;
    if (after == marks.end()) return marks.back().point;
    const Mark &a = after[-1], &b = *after;
    return Lerp(a.point, b.point, (length - a.length) / (b.length - a.length));
  }
};

// Splits its time into equal swings, each going in a straight line from one random offset to the
// next around `origin`. Offsets are drawn only when a swing is reached, so `swing`, `angle`,
// `from` and `to` carry over between steps.
struct Shake {
  Ref<SceneObject> target;
  Vec3 strength;
  float randomness;
  bool fadeOut;
  int swings;
  int swing = 0;  // index of the current swing between two offsets
  float angle = 0;
  Vec3 origin, from, to;

  void Reset() {
    swing = 0;
    angle = RandomFloat(0, 360);
    from = {};
    to = Offset();
  }
  // Draws the offset where the current swing ends. The last swing ends at zero, which brings the
  // object back to its origin.
  Vec3 Offset() {
    if (swing + 1 >= swings) return {};
    // Half a turn, give or take the randomness, leads roughly to the opposite side.
    angle += 180 + RandomFloat(-randomness, randomness);
    // Fades by swing: with 10 swings, swing 5 has half the strength.
    float size = fadeOut ? 1 - static_cast<float>(swing) / static_cast<float>(swings) : 1;
    float radians = angle * std::numbers::pi_v<float> / 180;
    return strength * Vec3(std::cos(radians), std::sin(radians), RandomFloat(-1, 1)) * size;
  }
  bool Begin() {
    if (!target) return false;
    origin = target->LocalPosition();
    Reset();
    return true;
  }
  bool Apply(float progress, bool) {
    if (!target) return false;
    // With 10 swings, progress 0.25 gives 2.5: halfway through swing 2. At progress 1 the index is
    // held at 9, so the blend reaches the end of the last swing.
    float at = Clamp01(progress) * static_cast<float>(swings);
    int wanted = std::min(static_cast<int>(at), swings - 1);
    // Progress went back, as in a new loop or a rewind. Earlier offsets aren't kept, so the shake
    // starts over with new ones.
    if (wanted < swing) Reset();
    // A long frame may skip swings. Going through each one keeps the fading and the alternating
    // direction intact.
    while (swing < wanted) {
      ++swing;
      from = std::exchange(to, {});
      to = Offset();
    }
    target->SetLocalPosition(origin + Lerp(from, to, at - static_cast<float>(swing)));
    return true;
  }
};

}  // namespace

using O = SceneObject;

Tween Tween::Move(Ref<O> target, Vec3 to, double seconds) {
  return Whole<&O::Position, &O::SetPosition>(target, to, seconds);
}
Tween Tween::MoveX(Ref<O> target, float to, double seconds) {
  return Coordinate<&O::Position, &O::SetPosition, &Vec3::x>(target, to, seconds);
}
Tween Tween::MoveY(Ref<O> target, float to, double seconds) {
  return Coordinate<&O::Position, &O::SetPosition, &Vec3::y>(target, to, seconds);
}
Tween Tween::LocalMove(Ref<O> target, Vec3 to, double seconds) {
  return Whole<&O::LocalPosition, &O::SetLocalPosition>(target, to, seconds);
}
Tween Tween::LocalMoveX(Ref<O> target, float to, double seconds) {
  return Coordinate<&O::LocalPosition, &O::SetLocalPosition, &Vec3::x>(target, to, seconds);
}
Tween Tween::LocalMoveY(Ref<O> target, float to, double seconds) {
  return Coordinate<&O::LocalPosition, &O::SetLocalPosition, &Vec3::y>(target, to, seconds);
}
Tween Tween::AnchoredMove(Ref<O> target, Vec2 to, double seconds) {
  return Whole<&O::AnchoredPosition, &O::SetAnchoredPosition>(target, to, seconds);
}
Tween Tween::AnchoredMoveX(Ref<O> target, float to, double seconds) {
  return Coordinate<&O::AnchoredPosition, &O::SetAnchoredPosition, &Vec2::x>(target, to, seconds);
}
Tween Tween::AnchoredMoveY(Ref<O> target, float to, double seconds) {
  return Coordinate<&O::AnchoredPosition, &O::SetAnchoredPosition, &Vec2::y>(target, to, seconds);
}
Tween Tween::Size(Ref<O> target, Vec2 sizeDelta, double seconds) {
  return Whole<&O::SizeDelta, &O::SetSizeDelta>(target, sizeDelta, seconds);
}
Tween Tween::Scale(Ref<O> target, Vec3 to, double seconds) {
  return Whole<&O::LocalScale, &O::SetLocalScale>(target, to, seconds);
}
Tween Tween::Scale(Ref<O> target, float to, double seconds) {
  return Scale(target, Vec3(to, to, to), seconds);
}
Tween Tween::ScaleX(Ref<O> target, float to, double seconds) {
  return Coordinate<&O::LocalScale, &O::SetLocalScale, &Vec3::x>(target, to, seconds);
}
// Angles have their own motion because a plain blend from 350 to 10 would turn the long way round.
Tween Tween::Rotate(Ref<O> target, Vec3 degrees, double seconds, Turn turn) {
  return Start(target, seconds, Turning{target, degrees, turn, true});
}
Tween Tween::LocalRotate(Ref<O> target, Vec3 degrees, double seconds, Turn turn) {
  return Start(target, seconds, Turning{target, degrees, turn, false});
}
Tween Tween::Path(Ref<O> target, std::vector<Vec3> points, double seconds, PathKind kind) {
  // Begin replaces this first point with the position after the delay, except for a Bezier path,
  // which keeps it.
  points.insert(points.begin(), target->Position());
  return Start(target, seconds, PathMotion{target, std::move(points), kind, true});
}
Tween Tween::LocalPath(Ref<O> target, std::vector<Vec3> points, double seconds, PathKind kind) {
  points.insert(points.begin(), target->LocalPosition());
  return Start(target, seconds, PathMotion{target, std::move(points), kind, false});
}
Tween Tween::ShakePosition(Ref<O> target, double seconds, Vec3 strength, int vibrato,
                           float randomness, bool fadeOut) {
  // At 10 a second, half a second gives 5 swings. A single swing would go from zero to zero and
  // show nothing, hence at least 2. Limiting the seconds keeps an extremely long duration from
  // overflowing the int at ordinary rates.
  int swings = std::max(2, static_cast<int>(vibrato * std::min(seconds, 1e6)));
  return Start(target, seconds, Shake{target, strength, randomness, fadeOut, swings});
}
Tween Tween::ShakePosition(Ref<O> target, double seconds, float strength, int vibrato,
                           float randomness, bool fadeOut) {
  return ShakePosition(target, seconds, Vec3(strength, strength, strength), vibrato, randomness,
                       fadeOut);
}

}  // namespace engine
