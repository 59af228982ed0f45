/*
 * Runs tweens from a pool of states that Tween and Sequence handles point to. Starting a tween
 * puts a state in running_; Step turns the clock into a position for each one and passes it to
 * Play, which applies the motion or, for a sequence, moves its parts through PlaySequence and
 * Seek. Ending only marks a state and invalidates its handles; the sweep at the end of Step
 * recycles it. Setters look the state up through its identity first, so they do nothing once the
 * tween has ended.
 */
#include "engine/animation/tween.h"

#include "engine/animation/tweens.h"

namespace engine {

namespace {
// Tolerance for the rounding error in sums of frame times.
constexpr double kTweenTolerance = 1e-6;
}  // namespace

// --- the run's tweens ---------------------------------------------------------------------------

Tweens::~Tweens() {
  for (State* state : running_)
    if (state) Release(*state);
}

// Reuses a released state before growing states_. Handles, running_ and sequence parts hold plain
// pointers to states, so a state has to keep its address for as long as the pool exists.
Tweens::State& Tweens::Add() {
  State* state;
  if (free_.empty()) {
    state = &states_.emplace_back();
  } else {
    state = free_.back();
    free_.pop_back();
  }
  state->identity = Identity::Acquire();
  state->begin = Clock::Game();
  running_.push_back(state);
  return *state;
}

// Recycles a state together with the parts of a sequence, which have no entry of their own in
// running_. Destroying and constructing it in place resets all fields to their defaults, so the
// next Add gets nothing from the earlier tween.
void Tweens::Release(State& state) {
  state.identity.Release();
  for (State::Part& part : state.parts)
    if (part.tween) Release(*part.tween);
  if (state.kind) {
    state.kind->destroy(state.motion);
    // Only a motion too big for the inline space was allocated by Start.
    if (state.motion != state.space) ::operator delete(state.motion);
  }
  std::destroy_at(&state);
  std::construct_at(&state);
  free_.push_back(&state);
}

// Hands a tween over to a sequence. Its entry becomes null instead of being erased, because a
// callback may call this while Step walks running_ by index. The identity stays alive, so handles
// to the part still work.
void Tweens::Unlist(State& state) {
  // Search from the back: it is nearly always one of the newest tweens.
  auto at = std::find(running_.rbegin(), running_.rend(), &state);
  if (at != running_.rend()) *at = nullptr;
  gaps_ = true;
  state.nested = true;
}

// Marks the tween as ended without freeing it, since Play, Seek or Visit may still be using the
// state further up the stack. Step releases it in its sweep.
void Tweens::End(State& state) {
  state.identity.Release();
  state.ended = true;
  gaps_ = true;
}

namespace {
void Call(const std::function<void()>& call) {
  if (call) Try("tween", call);
}
}  // namespace

void Tweens::Step() {
  const double now[] = {Clock::Game(), Clock::Real()};
  // The count is taken once, so tweens that callbacks add during this pass wait for the next Step.
  // An index is used because such additions can reallocate running_.
  for (size_t i = 0, count = running_.size(); i < count; ++i) {
    State* state = running_[i];
    if (!state || state->ended) continue;
    if (state->hasTarget && !state->target.Alive()) {
      End(*state);
      continue;
    }
    if (state->paused) continue;
    // The flag picks the clock: false is index 0, game time, and true is index 1, real time. The
    // position is negative while the delay lasts, because SetDelay moves begin into the future.
    double position = now[state->unscaled] - state->begin;
    if (position > -kTweenTolerance) Play(*state, position);
  }
  if (!gaps_) return;
  gaps_ = false;
  // Null entries belong to a sequence now and are only dropped; ended tweens are released as well.
  std::erase_if(running_, [this](State* state) {
    if (state && !state->ended) return false;
    if (state) Release(*state);
    return true;
  });
}

// `position` counts from the end of its delay.
void Tweens::Play(State& state, double position) {
  // The start value is read on the first step after the delay, and only once, so later loops and
  // rewinds reuse it. If that fails, the tween ends without any callback.
  if (!state.started) {
    state.started = true;
    if (state.kind && !Try("tween", [&] { return state.kind->begin(state.motion); }))
      return End(state);
    Call(state.onStart);
    // OnStart may have killed the tween.
    if (state.ended) return;
  }
  // A finished tween is set to the end of its last loop, however far the frame overshot. With two
  // Yoyo loops this gives loop 1 and share 1, which is mirrored to 0, so it ends at its start
  // value.
  bool done = position >= state.Total() - kTweenTolerance;
  int64_t loop = state.loops - 1;
  double share = 1;
  if (!done) {
    // Splits the position into whole loops and the share of the current one. With a duration of 2,
    // position 2.5 gives 1.25: loop 1, share 0.25, played as 0.75 under Yoyo. A zero duration
    // would divide by zero and counts as loop 0.
    double loops = state.duration > 0 ? std::max(position, 0.0) / state.duration : 0;
    loop = static_cast<int64_t>(loops);
    share = loops - static_cast<double>(loop);
  }
  if (!state.kind)
    PlaySequence(state, loop, share);
  else if (!Apply(state, state.loopKind == LoopKind::Yoyo && loop % 2 ? 1 - share : share))
    End(state);
  if (state.ended) return;
  // End the tween before its final callbacks, so that they can't end it a second time.
  if (done && state.nested)
    state.finished = true;
  else if (done)
    End(state);
  Call(state.onUpdate);
  if (done) Call(state.onComplete);
}

// Turns the share of a loop into eased progress, with a curve taking precedence over the ease. A
// false result lets Play end the tween.
bool Tweens::Apply(State& state, double share) {
  auto t = static_cast<float>(share);
  float progress =
      state.hasCurve ? state.curve.Evaluate(t) : Evaluate(state.ease, t, state.overshoot);
  return Try("tween", [&] { return state.kind->apply(state.motion, progress, state.snapping); });
}

// Plays every loop boundary that was crossed, so callbacks near the end of a loop aren't lost in a
// long frame. From loop 0 with a duration of 2, position 5 runs loops 0 and 1 to their ends and
// then seeks to 1 in loop 2.
void Tweens::PlaySequence(State& state, int64_t loop, double share) {
  auto mirrored = [&] { return state.loopKind == LoopKind::Yoyo && state.loop % 2; };
  while (state.loop < loop && !state.ended) {
    Seek(state, mirrored() ? 0 : state.duration);
    ++state.loop;
    // Restart goes back silently. Yoyo needs no rewind, as the next Seek simply runs the parts
    // backwards.
    if (state.loopKind == LoopKind::Restart) Rewind(state);
  }
  if (state.ended) return;
  // By now state.loop has caught up, so this tests the current loop. The ease or curve then bends
  // the time of the whole sequence, on top of the easing of its parts.
  if (mirrored()) share = 1 - share;
  if (state.hasCurve)
    share = state.curve.Evaluate(static_cast<float>(share));
  else if (state.ease != Ease::Unset)
    share = Evaluate(state.ease, static_cast<float>(share), state.overshoot);
  Seek(state, share * state.duration);
}

// Runs the parts between the last position and this one, in order.
void Tweens::Seek(State& sequence, double position) {
  double last = std::exchange(sequence.position, position);
  if (position > last) {
    for (size_t i = 0; i < sequence.parts.size() && !sequence.ended; ++i) {
      State::Part& part = sequence.parts[i];
      // Parts are sorted by time, so no later one can be due.
      if (part.at > position + kTweenTolerance) break;
      if (State* tween = part.tween) {
        // The part's own delay counts inside the sequence, measured from where the part was
        // inserted.
        double at = position - part.at - tween->delay;
        // A finished part is left alone until a backward move clears the flag; otherwise its final
        // callbacks would repeat on every step.
        if (!tween->finished && !tween->ended && at > -kTweenTolerance) Play(*tween, at);
      } else if (part.at > last + kTweenTolerance) {
        Call(part.call);
      }
    }
  } else if (position < last) {
    // Going back, the parts are undone in reverse order. Callbacks fire between the new position,
    // inclusive, and the last one, exclusive: from 2 back to 1, one at 1 runs and one at 2
    // doesn't.
    for (size_t i = sequence.parts.size(); i-- > 0 && !sequence.ended;) {
      State::Part& part = sequence.parts[i];
      if (State* tween = part.tween) {
        if (!tween->started || tween->ended) continue;
        double at = position - part.at - tween->delay;
        // The new position is still behind this part's end, so its end value stays.
        if (at >= tween->Total()) continue;
        tween->finished = false;
        if (at > 0)
          Play(*tween, at);
        else if (tween->kind)
          Apply(*tween, 0);
        else
          Rewind(*tween);
      } else if (part.at >= position && part.at < last - kTweenTolerance) {
        Call(part.call);
      }
    }
  }
}

// Rewinds to the start without callbacks.
void Tweens::Rewind(State& sequence) {
  // The reverse order matters when several parts animate the same value: the earliest one writes
  // its start value last, and that one remains.
  for (size_t i = sequence.parts.size(); i-- > 0;) {
    State* tween = sequence.parts[i].tween;
    if (!tween || !tween->started || tween->ended) continue;
    tween->finished = false;
    if (tween->kind) {
      Apply(*tween, 0);
    } else {
      Rewind(*tween);
      tween->loop = 0;
    }
  }
  // Lies before every part inserted at 0 or later, so a callback at 0 fires again in the next
  // pass.
  sequence.position = -1;
}

void Tweens::Complete(State& state) {
  if (state.finished) return;
  // An endless tween has no end to jump to, so the current loop becomes its last: in loop 2 it
  // gets three loops.
  if (state.loops < 0) state.loops = static_cast<int>(std::max<int64_t>(state.loop, 0)) + 1;
  Play(state, state.Total());
}

// Completing already ends a tween that runs alone. A part of a sequence is merely marked finished
// by Play, so it still has to be ended here. Without `complete`, no callback is called.
void Tweens::Kill(State& state, bool complete) {
  if (complete) Complete(state);
  if (!state.ended) End(state);
}

// Calls `visit` for each live tween, a sequence before its parts, and counts those for which it
// returns true. The parts are visited even if the call has just killed their sequence, so matching
// parts are counted too.
template <class F>
int Tweens::Visit(F&& visit) {
  int count = 0;
  auto each = [&](auto& self, State* state) -> void {
    if (!state || state->ended) return;
    if (visit(*state)) ++count;
    for (size_t i = 0; i < state->parts.size(); ++i) self(self, state->parts[i].tween);
  };
  // Callbacks run by `visit` may add tweens; these lie beyond `end` and aren't visited.
  for (size_t i = 0, end = running_.size(); i < end; ++i) each(each, running_[i]);
  return count;
}

// --- the handle ---------------------------------------------------------------------------------

Tween::Tween(detail::TweenState* state) : state_(state), identity_(state->identity) {}

// Returns with the motion's memory still raw in `place`. The caller must construct the motion
// there before anything else can step or release the tween, because `kind` is already set and
// would run on it.
Tween Tween::Start(Ref<Object> target, double seconds, const detail::TweenKind& kind,
                   void*& place) {
  detail::TweenState& state = Tweens::Current().Add();
  state.kind = &kind;
  state.motion = kind.size <= sizeof(state.space) ? state.space : ::operator new(kind.size);
  state.duration = std::max(seconds, 0.0);
  place = state.motion;
  Tween tween(&state);
  tween.SetTarget(target);
  return tween;
}

bool Tween::IsPlaying() const { return State() && !state_->paused; }
double Tween::Duration() const { return State() ? state_->Total() : 0; }

Tween& Tween::SetDelay(double seconds) {
  if (auto* state = State()) {
    // Only the difference is added, so a second call replaces the delay: 1 and then 3 moves begin
    // by 3 in total.
    state->begin += seconds - state->delay;
    state->delay = seconds;
  }
  return *this;
}
Tween& Tween::SetEase(Ease ease, float overshoot) {
  if (auto* state = State()) {
    state->ease = ease;
    state->overshoot = overshoot;
    state->hasCurve = false;
  }
  return *this;
}
Tween& Tween::SetEase(Curve curve) {
  if (auto* state = State()) {
    state->curve = std::move(curve);
    state->hasCurve = true;
  }
  return *this;
}
Tween& Tween::SetLoops(int count, LoopKind kind) {
  if (auto* state = State()) {
    // Any negative count means endless, and 0 becomes 1.
    state->loops = count < 0 ? -1 : std::max(count, 1);
    state->loopKind = kind;
  }
  return *this;
}
Tween& Tween::SetUnscaled(bool unscaled) {
  if (auto* state = State(); state && state->unscaled != unscaled) {
    // The two clocks have unrelated readings, so begin is converted to keep the elapsed time. With
    // 2 seconds past and the new clock at 100, begin becomes 98.
    double past = state->Now() - state->begin;
    state->unscaled = unscaled;
    state->begin = state->Now() - past;
  }
  return *this;
}
Tween& Tween::SetSnapping(bool snapping) {
  if (auto* state = State()) state->snapping = snapping;
  return *this;
}
Tween& Tween::SetId(std::string_view id) {
  if (auto* state = State()) state->id = id;
  return *this;
}
Tween& Tween::SetTarget(Ref<Object> target) {
  if (auto* state = State()) {
    state->target = target.GetIdentity();
    // Without a target there is nothing to outlive, and Step must not take the missing one for a
    // destroyed one.
    state->hasTarget = state->target != Identity{};
  }
  return *this;
}
Tween& Tween::OnStart(std::function<void()> call) {
  if (auto* state = State()) state->onStart = std::move(call);
  return *this;
}
Tween& Tween::OnUpdate(std::function<void()> call) {
  if (auto* state = State()) state->onUpdate = std::move(call);
  return *this;
}
Tween& Tween::OnComplete(std::function<void()> call) {
  if (auto* state = State()) state->onComplete = std::move(call);
  return *this;
}

void Tween::Pause() {
  if (auto* state = State(); state && !state->paused) {
    state->paused = true;
    state->pausedAt = state->Now();
  }
}
void Tween::Resume() {
  if (auto* state = State(); state && state->paused) {
    state->paused = false;
    // Shifts begin by the length of the pause, so the tween goes on where it stopped: paused at 5
    // and resumed at 8, it begins 3 later.
    state->begin += state->Now() - state->pausedAt;
  }
}
void Tween::Complete() { Kill(true); }
void Tween::Kill(bool complete) {
  if (auto* state = State()) Tweens::Current().Kill(*state, complete);
}

int Tween::KillOf(Ref<Object> target, bool complete) {
  Tweens& tweens = Tweens::Current();
  return tweens.Visit([&](detail::TweenState& state) {
    // The flag keeps a null target from matching tweens that have none.
    bool same = state.hasTarget && state.target == target.GetIdentity();
    if (same) tweens.Kill(state, complete);
    return same;
  });
}
int Tween::KillById(std::string_view id, bool complete) {
  Tweens& tweens = Tweens::Current();
  return tweens.Visit([&](detail::TweenState& state) {
    if (state.id != id) return false;
    tweens.Kill(state, complete);
    return true;
  });
}
int Tween::KillAll(bool complete) {
  Tweens& tweens = Tweens::Current();
  return tweens.Visit([&](detail::TweenState& state) {
    // Parts go with their sequence and don't count.
    if (state.nested) return false;
    tweens.Kill(state, complete);
    return true;
  });
}

// --- sequences ----------------------------------------------------------------------------------

Sequence Sequence::Create(Ref<Object> owner) {
  Sequence sequence{Tween(&Tweens::Current().Add())};
  sequence.SetTarget(owner);
  return sequence;
}

detail::TweenState* Sequence::Building() const {
  detail::TweenState* state = State();
  if (!state || !state->started) return state;
  LogError("nothing is added to a sequence that runs");
  return nullptr;
}

// Takes over a tween that is alive and not yet in a sequence; anything else is ignored, including
// the sequence itself.
Sequence& Sequence::Insert(double at, Tween tween) {
  detail::TweenState *state = Building(), *part = tween.State();
  if (!state || !part || part->nested || part == state) return *this;
  Tweens::Current().Unlist(*part);
  if (part->loops < 0) part->loops = 1;  // it would never let the sequence go on
  // Keeps the parts sorted, which Seek relies on. Parts with the same time stay in the order they
  // were added.
  auto later = std::upper_bound(state->parts.begin(), state->parts.end(), at,
                                [](double time, const auto& p) { return time < p.at; });
  state->parts.insert(later, {at, part, {}});
  state->lastAt = at;
  // At 1, with a delay of 0.5 and a total of 2, the part needs the sequence to last at least 3.5.
  state->duration = std::max(state->duration, at + part->delay + part->Total());
  return *this;
}
Sequence& Sequence::InsertCallback(double at, std::function<void()> call) {
  auto* state = Building();
  if (!state) return *this;
  auto later = std::upper_bound(state->parts.begin(), state->parts.end(), at,
                                [](double time, const auto& p) { return time < p.at; });
  state->parts.insert(later, {at, nullptr, std::move(call)});
  state->lastAt = at;
  state->duration = std::max(state->duration, at);
  return *this;
}
Sequence& Sequence::Append(Tween tween) {
  return State() ? Insert(State()->duration, tween) : *this;
}
Sequence& Sequence::Join(Tween tween) { return State() ? Insert(State()->lastAt, tween) : *this; }
Sequence& Sequence::AppendCallback(std::function<void()> call) {
  return State() ? InsertCallback(State()->duration, std::move(call)) : *this;
}
Sequence& Sequence::AppendInterval(double seconds) {
  if (auto* state = Building()) {
    // A Join after an interval starts together with the interval: from a duration of 2, an
    // interval of 1 leaves Join at 2 and Append at 3.
    state->lastAt = state->duration;
    state->duration += std::max(seconds, 0.0);
  }
  return *this;
}

}  // namespace engine
