#pragma once
// Values that move in time.
//
//   Tween::AnchoredMoveY(panel, 0, 0.3).SetEase(Ease::OutBack).OnComplete(this, &Shop::Ready);
//   co_await Tween::Fade(group, 0, 0.2);
//   Sequence::Create(this).Append(Tween::Scale(icon, 2, 0.1)).AppendInterval(1).AppendCallback(f);
//
// A tween runs from its creation and is stepped before the routines of each frame, so a routine
// that waits for the tween's duration finds it finished. It reads its start value after its delay,
// and is killed when its target is destroyed.
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/animation/curve.h"
#include "engine/animation/ease.h"
#include "engine/core/scene_object.h"
#include "engine/core/wait.h"

namespace engine {

enum class LoopKind { Restart, Yoyo };
enum class Turn { Shortest, Full };  // Full: through the whole angle, also beyond 360
enum class PathKind { Linear, CatmullRom, Bezier };
ENUM_NAMES(LoopKind, Restart, Yoyo)
ENUM_NAMES(PathKind, Linear, CatmullRom, Bezier)

namespace detail {
struct TweenState;
struct TweenKind;
}  // namespace detail

// A handle: copies refer to the same tween. Calls on a tween that has ended do nothing.
class Tween {
 public:
  Tween() = default;

  // --- placement
  static Tween Move(Ref<SceneObject> target, Vec3 to, double seconds);
  static Tween MoveX(Ref<SceneObject> target, float to, double seconds);
  static Tween MoveY(Ref<SceneObject> target, float to, double seconds);
  static Tween LocalMove(Ref<SceneObject> target, Vec3 to, double seconds);
  static Tween LocalMoveX(Ref<SceneObject> target, float to, double seconds);
  static Tween LocalMoveY(Ref<SceneObject> target, float to, double seconds);
  static Tween AnchoredMove(Ref<SceneObject> target, Vec2 to, double seconds);
  static Tween AnchoredMoveX(Ref<SceneObject> target, float to, double seconds);
  static Tween AnchoredMoveY(Ref<SceneObject> target, float to, double seconds);
  static Tween Size(Ref<SceneObject> target, Vec2 sizeDelta, double seconds);
  static Tween Scale(Ref<SceneObject> target, Vec3 to, double seconds);
  static Tween Scale(Ref<SceneObject> target, float to, double seconds);
  static Tween ScaleX(Ref<SceneObject> target, float to, double seconds);
  static Tween Rotate(Ref<SceneObject> target, Vec3 degrees, double seconds,
                      Turn turn = Turn::Shortest);
  static Tween LocalRotate(Ref<SceneObject> target, Vec3 degrees, double seconds,
                           Turn turn = Turn::Shortest);
  // Moves from the current position through all points at constant speed. A Bezier path uses the
  // inner points as control points.
  static Tween Path(Ref<SceneObject> target, std::vector<Vec3> points, double seconds,
                    PathKind kind = PathKind::CatmullRom);
  static Tween LocalPath(Ref<SceneObject> target, std::vector<Vec3> points, double seconds,
                         PathKind kind = PathKind::CatmullRom);
  // Swings around the place where it is: `vibrato` times a second, each time in a direction that
  // misses the opposite one by up to `randomness` degrees.
  static Tween ShakePosition(Ref<SceneObject> target, double seconds, Vec3 strength,
                             int vibrato = 10, float randomness = 90, bool fadeOut = true);
  static Tween ShakePosition(Ref<SceneObject> target, double seconds, float strength = 1,
                             int vibrato = 10, float randomness = 90, bool fadeOut = true);

  // --- what components show: anything with a `color` or an `alpha`, a `fillAmount`, a Value()
  template <class T>
  static Tween Fade(Ref<T> target, float alpha, double seconds);
  template <class T>
  static Tween Color(Ref<T> target, engine::Color color, double seconds);
  template <class T>
  static Tween Fill(Ref<T> target, float amount, double seconds);
  template <class T>
  static Tween Slide(Ref<T> slider, float value, double seconds);

  // --- anything else
  // Calls set(value) on every step. Killed with its owner; with a null owner it runs to its end.
  template <class V, class F>
  static Tween Value(Ref<Object> owner, V from, std::type_identity_t<V> to, double seconds, F set);
  // A field: To(camera, &Camera::orthographicSize, 3, 0.5).
  template <class T, class C, class V>
  static Tween To(Ref<T> target, V C::* field, std::type_identity_t<V> to, double seconds);
  // From get(target) to a value, by set(target, value).
  template <class T, class V, class Get, class Set>
  static Tween To(Ref<T> target, V to, double seconds, Get get, Set set);

  // --- how it runs
  Tween& SetDelay(double seconds);
  Tween& SetEase(Ease ease, float overshoot = kOvershoot);
  Tween& SetEase(Curve curve);  // progress over its time, from 0 to 1
  Tween& SetLoops(int count, LoopKind kind = LoopKind::Restart);  // -1: for ever
  Tween& SetUnscaled(bool unscaled = true);                       // by real time
  Tween& SetSnapping(bool snapping = true);                       // whole numbers only
  Tween& SetId(std::string_view id);
  Tween& SetTarget(Ref<Object> target);  // for look-ups; the tween is killed with it

  // OnStart is called once after the delay, OnUpdate on every step, and OnComplete at the end
  // unless the tween is killed. A callback with an owner is dropped when the owner is destroyed.
  Tween& OnStart(std::function<void()> call);
  Tween& OnUpdate(std::function<void()> call);
  Tween& OnComplete(std::function<void()> call);
  template <class T, class F>
  Tween& OnComplete(T* owner, F call);

  // --- control
  bool IsActive() const { return identity_.Alive(); }  // not ended: running, waiting or paused
  bool IsPlaying() const;                              // active and not paused
  double Duration() const;                             // of all loops, without the delay
  void Pause();
  void Resume();
  void Complete();  // jumps to its end
  void Kill(bool complete = false);

  // These act on all tweens with the given target or id, and return how many there were.
  static int KillOf(Ref<Object> target, bool complete = false);
  static int KillById(std::string_view id, bool complete = false);
  static int KillAll(bool complete = false);

  // Waits for its end, however it ends.
  auto operator co_await() const {
    return Until([tween = *this] { return !tween.IsActive(); });
  }

  bool operator==(const Tween&) const = default;

 protected:
  friend class Tweens;
  friend class Sequence;
  explicit Tween(detail::TweenState* state);
  static Tween Start(Ref<Object> target, double seconds, const detail::TweenKind& kind,
                     void*& place);
  template <class M>
  static Tween Start(Ref<Object> target, double seconds, M motion);
  detail::TweenState* State() const { return IsActive() ? state_ : nullptr; }

  detail::TweenState* state_ = nullptr;
  Identity identity_;
};

// Tweens, pauses and callbacks on one timeline. A tween added to a sequence no longer runs alone.
class Sequence : public Tween {
 public:
  Sequence() = default;
  static Sequence Create(Ref<Object> owner = {});  // ends with its owner

  Sequence& Append(Tween tween);  // at the current end
  Sequence& Join(Tween tween);    // together with the one added last
  Sequence& Insert(double at, Tween tween);
  Sequence& AppendInterval(double seconds);
  Sequence& AppendCallback(std::function<void()> call);
  Sequence& InsertCallback(double at, std::function<void()> call);

 private:
  explicit Sequence(Tween tween) : Tween(tween) {}
  detail::TweenState* Building() const;  // null once the sequence runs
};

// ------------------------------------------------------------------------------------------------

namespace detail {

// Applies a tween's progress to its target. Small motions are stored inline in the tween.
struct TweenKind {
  size_t size;
  bool (*begin)(void* motion);  // reads the start value; false if the target is gone
  bool (*apply)(void* motion, float progress, bool snapping);
  void (*destroy)(void* motion);
};

template <class M>
inline constexpr TweenKind tweenKind{sizeof(M),
                                     [](void* motion) { return static_cast<M*>(motion)->Begin(); },
                                     [](void* motion, float progress, bool snapping) {
                                       return static_cast<M*>(motion)->Apply(progress, snapping);
                                     },
                                     [](void* motion) { static_cast<M*>(motion)->~M(); }};

inline engine::Color BlendColor(engine::Color a, engine::Color b, float t) {
  return {Lerp(a.r, b.r, t), Lerp(a.g, b.g, t), Lerp(a.b, b.b, t), Lerp(a.a, b.a, t)};
}

template <class V>
V Blend(const V& from, const V& to, float progress, bool snapping) {
  if constexpr (std::is_integral_v<V>) {
    return from + static_cast<V>(std::llround(static_cast<double>(to - from) * progress));
  } else if constexpr (std::is_floating_point_v<V>) {
    V value = from + (to - from) * progress;
    return snapping ? std::round(value) : value;
  } else if constexpr (std::is_same_v<V, engine::Color>) {
    return BlendColor(from, to, progress);
  } else {
    V value = Lerp(from, to, progress);
    if (snapping) {
      value.x = std::round(value.x);
      value.y = std::round(value.y);
      if constexpr (requires { value.z; }) value.z = std::round(value.z);
    }
    return value;
  }
}

template <class T, class V, class Get, class Set>
struct PropertyMotion {
  Ref<T> target;
  V from, to;
  [[no_unique_address]] Get get;
  [[no_unique_address]] Set set;

  bool Begin() {
    T* at = target.Get();
    if (at) from = get(*at);
    return at;
  }
  bool Apply(float progress, bool snapping) {
    T* at = target.Get();
    if (at) set(*at, Blend(from, to, progress, snapping));
    return at;
  }
};

template <class V, class F>
struct ValueMotion {
  V from, to;
  F set;
  bool Begin() { return true; }
  bool Apply(float progress, bool snapping) {
    set(Blend(from, to, progress, snapping));
    return true;
  }
};

}  // namespace detail

template <class M>
Tween Tween::Start(Ref<Object> target, double seconds, M motion) {
  void* place;
  Tween tween = Start(target, seconds, detail::tweenKind<M>, place);
  new (place) M(std::move(motion));
  return tween;
}

template <class T, class F>
Tween& Tween::OnComplete(T* owner, F call) {
  return OnComplete([owner = Ref<T>(owner), call]() mutable {
    if (!owner) return;
    if constexpr (std::is_invocable_v<F&>)
      call();
    else if constexpr (std::is_void_v<std::invoke_result_t<F&, T*>>)
      std::invoke(call, owner.Get());
    else
      Forget(std::invoke(call, owner.Get()));  // a routine
  });
}

template <class T, class V, class Get, class Set>
Tween Tween::To(Ref<T> target, V to, double seconds, Get get, Set set) {
  return Start(target, seconds,
               detail::PropertyMotion<T, V, Get, Set>{target, V(to), to, get, set});
}

template <class V, class F>
Tween Tween::Value(Ref<Object> owner, V from, std::type_identity_t<V> to, double seconds, F set) {
  return Start(owner, seconds, detail::ValueMotion<V, F>{from, to, std::move(set)});
}

template <class T, class C, class V>
Tween Tween::To(Ref<T> target, V C::* field, std::type_identity_t<V> to, double seconds) {
  return To(
      target, to, seconds, [field](T& t) { return t.*field; },
      [field](T& t, V value) { t.*field = value; });
}

template <class T>
Tween Tween::Fade(Ref<T> target, float alpha, double seconds) {
  if constexpr (requires { &T::alpha; })
    return To(target, &T::alpha, alpha, seconds);
  else
    return To(
        target, alpha, seconds, [](T& t) { return t.color.a; },
        [](T& t, float value) { t.color.a = value; });
}
template <class T>
Tween Tween::Color(Ref<T> target, engine::Color color, double seconds) {
  return To(target, &T::color, color, seconds);
}
template <class T>
Tween Tween::Fill(Ref<T> target, float amount, double seconds) {
  return To(target, &T::fillAmount, amount, seconds);
}
template <class T>
Tween Tween::Slide(Ref<T> slider, float value, double seconds) {
  return To(
      slider, value, seconds, [](T& t) { return t.Value(); }, [](T& t, float v) { t.SetValue(v); });
}

}  // namespace engine
