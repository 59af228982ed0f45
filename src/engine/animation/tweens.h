#pragma once
// All tweens of a run.
#include <deque>

#include "engine/animation/tween.h"

namespace engine {

struct detail::TweenState {
  // The fields that every step reads.
  const TweenKind* kind = nullptr;  // null for a sequence
  void* motion = nullptr;
  double begin = 0;  // on its clock, after the delay
  double duration = 0;
  Identity target;
  int loops = 1;
  float overshoot = kOvershoot;
  Ease ease = Ease::Unset;
  LoopKind loopKind = LoopKind::Restart;
  bool hasTarget = false, hasCurve = false, unscaled = false, snapping = false;
  bool started = false, paused = false, nested = false, ended = false;
  bool finished = false;  // inside a sequence: has reached its end in this loop
  alignas(std::max_align_t) std::byte space[96];

  Identity identity;
  double delay = 0, pausedAt = 0;
  std::function<void()> onStart, onUpdate, onComplete;
  Curve curve;
  std::string id;

  // Used by sequences only.
  struct Part {
    double at;
    TweenState* tween;  // null for a callback
    std::function<void()> call;
  };
  std::vector<Part> parts;  // by time
  double lastAt = 0;        // where the part added last begins
  double position = -1;     // in the loop; -1: before its first moment
  int64_t loop = 0;

  double Now() const { return unscaled ? Clock::Real() : Clock::Game(); }
  double Total() const {
    return loops < 0 ? std::numeric_limits<double>::infinity() : duration * loops;
  }
};

class Tweens {
 public:
  static Tweens& Current() { return RunState<Tweens>(); }
  ~Tweens();

  void Step();  // once a frame, called by App
  size_t Count() const { return running_.size(); }

 private:
  friend class Tween;
  friend class Sequence;
  using State = detail::TweenState;

  State& Add();
  void Release(State& state);
  void Unlist(State& state);  // when it joins a sequence
  void End(State& state);
  void Complete(State& state);
  void Kill(State& state, bool complete);

  void Play(State& state, double position);
  bool Apply(State& state, double share);
  void PlaySequence(State& state, int64_t loop, double share);
  void Seek(State& sequence, double position);
  void Rewind(State& sequence);
  template <class F>
  int Visit(F&& visit);

  std::deque<State> states_;
  std::vector<State*> free_;
  std::vector<State*> running_;  // in order of creation; null for a removed tween
  bool gaps_ = false;
};

}  // namespace engine
