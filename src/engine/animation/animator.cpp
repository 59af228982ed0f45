/*
 * Runs the states of a controller graph, layer by layer: a step advances the state's time, fires
 * the clip events and timed settings it has passed, drives the clip's properties, and then takes
 * at most one transition per layer. Graph() starts afresh when the controller has changed, wakes a
 * resting animator and adds missing layers. Callbacks may restart the animator or jump to another
 * state, so the code compares run_ and a layer's jumps before it goes on. When no layer has work
 * left, the animator rests and OnAnimate just adds up the time.
 */
#include "engine/animation/animator.h"

#include <fmt/format.h>

namespace engine {

FIELDS(Animator, controller, speed, unscaledTime, keepStateOnDisable)
FIELDS(StateBehaviour)

namespace {
// Tolerance for the rounding error in sums of frame times.
constexpr double kTolerance = 1e-6;

// Each property has a block of three numbers, one per axis, starting at 1, so (place - kPosition)
// % 3 is the axis: localAngles.z is 7 + 2 = 9, and (9 - 1) % 3 = 2. SetPlace compares against the
// block starts, so their order matters.
enum Place {
  kActive,
  kPosition,
  kAnchored = kPosition + 3,
  kAngles = kAnchored + 3,
  kScale = kAngles + 3
};

// The index of a scene object's property by its name, or -1.
int FindPlace(std::string_view name) {
  if (name == "active") return kActive;
  if (name.size() < 3 || name[name.size() - 2] != '.') return -1;
  int axis = name.back() - 'x';
  if (axis < 0 || axis > 2) return -1;
  name.remove_suffix(2);
  if (name == "localPosition") return kPosition + axis;
  if (name == "anchoredPosition" && axis < 2) return kAnchored + axis;
  if (name == "localAngles") return kAngles + axis;
  if (name == "localScale") return kScale + axis;
  return -1;
}

void SetPlace(SceneObject& object, int place, float value) {
  if (place == kActive) return object.SetActive(value != 0);
  constexpr float Vec3::* axes[] = {&Vec3::x, &Vec3::y, &Vec3::z};
  auto axis = axes[(place - kPosition) % 3];
  auto set = [&](Vec3 all) {
    all.*axis = value;
    return all;
  };
  if (place < kAnchored)
    object.SetLocalPosition(set(object.LocalPosition()));
  else if (place < kAngles)
    object.SetAnchoredPosition(set(object.AnchoredPosition()));
  else if (place < kScale)
    object.SetLocalAngles(set(object.LocalAngles()));
  else
    object.SetLocalScale(set(object.LocalScale()));
}

void SetNumber(const Type& type, void* at, double value) {
  if (type.kind == Kind::Float) {
    if (type.size == sizeof(float))
      *static_cast<float*>(at) = static_cast<float>(value);
    else
      *static_cast<double*>(at) = value;
  } else if (type.kind == Kind::Bool) {
    *static_cast<bool*>(at) = value != 0;
  } else {
    StoreInteger(type, at, static_cast<int64_t>(value));
  }
}

}  // namespace

// --- the graph ----------------------------------------------------------------------------------

AnimatorController& Animator::Graph() {
  if (!controller && !own_) own_ = std::make_unique<AnimatorController>();
  AnimatorController& graph = controller ? *controller : *own_;
  // The controller may change without a call of SetController, so a new graph is noticed here, and
  // the layers and parameters of the old one are dropped.
  if (graph_ != graph.GetIdentity()) {
    Reset();
    graph_ = graph.GetIdentity();
  }
  if (resting_) Wake();
  // Layers may be added while it runs, because animators share the graph.
  if (layers_.empty() || layers_.size() < graph.Layers().size()) AddLayers(graph);
  return graph;
}

void Animator::AddLayers(AnimatorController& graph) {
  if (graph.Layers().empty()) graph.State(0, "");
  for (size_t i = layers_.size(); i < graph.Layers().size(); ++i) {
    layers_.emplace_back();
    const auto& states = graph.Layers()[i].states;
    for (size_t s = 0; s < states.size(); ++s)
      for (const auto& original : states[s].behaviours) {
        // The graph may be shared, so each animator runs its own copies of the behaviours, made by
        // type and filled field by field.
        const Class& type = original->GetClass();
        std::shared_ptr<StateBehaviour> made(static_cast<StateBehaviour*>(type.create()));
        CopyFields(type, FieldMemory(*original), FieldMemory(*made));
        behaviours_.push_back({static_cast<int>(i), static_cast<int>(s), std::move(made)});
      }
  }
}

void Animator::Reset() {
  // Tells the steps in progress that their layers are gone; IsOver compares this number with the
  // one they began with.
  ++run_;
  resting_ = false;
  rested_ = 0;
  layers_.clear();
  parameters_.clear();
  behaviours_.clear();
}

// Whether a callback has restarted the animator or removed its controller since `run` began.
bool Animator::IsOver(uint32_t run) {
  // A dead controller is turned into a restart, so that callers have a single test. If run_ has
  // already moved on, the new run must not be reset.
  if (run == run_ && !graph_.Alive()) Reset();
  return run != run_;
}

void Animator::SetController(Ref<AnimatorController> wanted) {
  controller = wanted;
  Reset();
}

void Animator::OnDisabled() {
  // Disabling just the component keeps the state as long as the object is active.
  if (!object->IsActive() && !keepStateOnDisable) Reset();
}
void Animator::OnDestroyed() { Reset(); }

const AnimatorState& Animator::StateOf(int index, int state) {
  return Graph().Layers()[static_cast<size_t>(index)].states[static_cast<size_t>(state)];
}

// --- parameters ---------------------------------------------------------------------------------

Animator::Parameter& Animator::ParameterAt(int index) {
  auto at = static_cast<size_t>(index);
  if (at >= parameters_.size()) parameters_.resize(at + 1);
  return parameters_[at];
}
void Animator::ReportUnknown(std::string_view kind, std::string_view name) {
  if (Graph().IsDescribed())
    LogError(fmt::format("{}: the controller {} has no {} {}", object->Path(), Graph().name, kind,
                         name));
}
void Animator::SetTrigger(std::string_view name) {
  if (Graph().FindParameter(name) < 0) ReportUnknown("trigger", name);
  ParameterAt(Graph().Parameter(name)).trigger = true;
}
void Animator::ResetTrigger(std::string_view name) {
  // Unlike the setters, which call Parameter() and need an index for any name, resetting and
  // reading use FindParameter() and treat an unknown name as unset.
  int index = Graph().FindParameter(name);
  if (index >= 0) ParameterAt(index).trigger = false;
}
void Animator::SetFloat(std::string_view name, double value) {
  ParameterAt(Graph().Parameter(name)).value = value;
}
double Animator::GetFloat(std::string_view name) {
  int index = Graph().FindParameter(name);
  return index < 0 ? 0 : ParameterAt(index).value;
}
bool Animator::GetBool(std::string_view name) {
  int index = Graph().FindParameter(name);
  return index >= 0 && (ParameterAt(index).trigger || ParameterAt(index).value != 0);
}
bool Animator::HasParameter(std::string_view name) const {
  return controller && controller->HasParameter(name);
}

// --- states -------------------------------------------------------------------------------------

void Animator::Play(std::string_view name, int layer, std::optional<double> normalizedTime) {
  PlayOn(layer, name, normalizedTime);
}
void Animator::CrossFade(std::string_view name, double seconds, int layer,
                         std::optional<double> normalizedTime) {
  PlayOn(layer, name, normalizedTime).fadeEnd = Now() + seconds;
}

Animator::Layer& Animator::PlayOn(int index, std::string_view name,
                                  std::optional<double> normalizedTime) {
  AnimatorController& graph = Graph();
  int state = -1;
  // A negative index means the first layer that has the state, or layer 0 if none has it.
  for (size_t i = 0; i < graph.Layers().size() && index < 0; ++i)
    if ((state = graph.FindState(static_cast<int>(i), name)) >= 0) index = static_cast<int>(i);
  index = std::max(index, 0);
  if (state < 0 && static_cast<size_t>(index) < graph.Layers().size())
    state = graph.FindState(index, name);
  if (state < 0) {
    ReportUnknown("state", name);
    state = graph.State(index, name);
  }
  Graph();  // it may be the first state of its layer
  Layer& layer = layers_[static_cast<size_t>(index)];
  // Playing the current state again leaves it undisturbed unless a time is given. Normalized 0.5
  // in a state of 2 seconds starts at 1.
  if (normalizedTime || layer.state != state)
    Jump(index, state, normalizedTime.value_or(0) * StateOf(index, state).Length());
  return layer;
}

// Only moves the layer; StepLayer later finds that `told` differs from `state` and tells the exit
// and the entry. A jump within a state already entered tells nothing.
void Animator::Jump(int index, int state, double time) {
  Layer& layer = layers_[static_cast<size_t>(index)];
  layer.state = state;
  layer.time = time;
  // Just before the start, so that an event at exactly the start time still fires.
  layer.shown = time - kTolerance;
  layer.begin = time;
  layer.startFrame = Clock::Frame();
  layer.bound = false;
  ++layer.jumps;
}

double Animator::Now() const { return unscaledTime ? Clock::Real() : Clock::Game(); }

int Animator::LayerCount() { return static_cast<int>(Graph().Layers().size()); }

AnimatorStateInfo Animator::Info(int index, int state) {
  AnimatorController& graph = Graph();
  const AnimatorState& of = StateOf(index, state);
  double length = of.Length(), time = layers_[static_cast<size_t>(index)].time;
  // The reported length allows for the state's speed: 2 seconds at speed 2 give 1. The normalized
  // time isn't wrapped, so 3 seconds of 2 give 1.5, and a state without length counts as finished
  // from the start, with 1 + time.
  return {.controller = graph,
          .state = &of,
          .layer = index,
          .length = of.speed > 0 ? length / of.speed : length,
          .normalizedTime = length > 0 ? time / length : 1 + time,
          .loop = of.Loops()};
}
AnimatorStateInfo Animator::CurrentState(int index) {
  Graph();
  if (static_cast<size_t>(index) >= layers_.size()) return {.normalizedTime = 1};
  return Info(index, layers_[static_cast<size_t>(index)].state);
}
bool Animator::IsInTransition(int index) const {
  return static_cast<size_t>(index) < layers_.size() &&
         Now() < layers_[static_cast<size_t>(index)].fadeEnd;
}
Ref<AnimationClip> Animator::CurrentClip(int index) {
  AnimatorStateInfo info = CurrentState(index);
  return info.state ? info.state->clip : nullptr;
}
std::vector<Ref<AnimationClip>> Animator::Clips() const {
  std::vector<Ref<AnimationClip>> all;
  if (controller)
    for (const auto& clip : controller->clips) all.push_back(clip.get());
  return all;
}

// --- its time -----------------------------------------------------------------------------------

void Animator::OnAnimate() {
  double seconds = unscaledTime ? Clock::RealDelta() : Clock::Delta();
  // The state's own speed is left out of rested_, because it may differ between layers; Wake()
  // multiplies by it.
  if (resting_)
    rested_ += seconds * speed;
  else
    Step(seconds, true);
}
void Animator::Update(double seconds) { Step(seconds, false); }

void Animator::Step(double seconds, bool byFrame) {
  Graph();
  const uint32_t run = run_;
  for (size_t i = 0; !IsOver(run) && i < layers_.size(); ++i) {
    // A state that started in this frame has no elapsed time yet.
    bool isNew = byFrame && layers_[i].startFrame == Clock::Frame();
    StepLayer(static_cast<int>(i), isNew ? 0 : seconds);
  }
  if (IsOver(run)) return;
  for (size_t i = 0; i < layers_.size(); ++i)
    if (!CanRest(static_cast<int>(i))) return;
  resting_ = true;
}

// A layer may rest when passing time can change nothing: its entry has been told, no timed
// setting, behaviour, driven property or clip event is left, and no transition has its conditions
// met. One that is met but not yet due keeps the animator awake, since time alone will make it
// due. Parameters can't change unnoticed, because their setters call Graph(), which wakes it.
bool Animator::CanRest(int index) {
  const Layer& layer = layers_[static_cast<size_t>(index)];
  if (layer.told != layer.state || layer.startFrame == Clock::Frame()) return false;
  const AnimatorState& state = StateOf(index, layer.state);
  if (!state.timed.empty() || !state.behaviours.empty()) return false;
  if (const AnimationClip* clip = state.clip.Get()) {
    bool hasEnded = !clip->loop && layer.time > clip->length;
    if (!clip->properties.empty() || !(hasEnded || clip->Events().empty())) return false;
  }
  for (const AnimatorTransition& transition : Graph().Layers()[static_cast<size_t>(index)].anyState)
    if (Holds(transition, index, true)) return false;
  for (const AnimatorTransition& transition : state.transitions)
    if (Holds(transition, index, false)) return false;
  return true;
}

void Animator::Wake() {
  // Cleared first, because StateOf() calls Graph(), which would call Wake() again.
  resting_ = false;
  const double seconds = std::exchange(rested_, 0);
  for (size_t i = 0; i < layers_.size(); ++i) {
    Layer& layer = layers_[i];
    layer.time += seconds * StateOf(static_cast<int>(i), layer.state).speed;
    // Marks the rested time as shown, so that the next step doesn't search it for events.
    layer.shown = layer.time + kTolerance;
  }
}

// Any callback may restart the animator or jump to another state, which ends this step.
void Animator::StepLayer(int index, double seconds) {
  const uint32_t run = run_;
  // Fetched anew on each use, because a callback may add layers and so move them.
  auto layer = [&]() -> Layer& { return layers_[static_cast<size_t>(index)]; };
  // `told` is the state whose entry was last told, or -1. It is set to -1 before the exit is told,
  // so that a step made from inside that callback doesn't tell it again.
  bool entered = layer().told != layer().state;
  if (entered) {
    if (int left = std::exchange(layer().told, -1); left >= 0) Tell(index, left, false);
    if (IsOver(run)) return;
    Enter(index);
    if (IsOver(run)) return;
  }
  const uint32_t jumps = layer().jumps;
  auto over = [&] { return IsOver(run) || jumps != layer().jumps; };
  if (layer().told != layer().state) return;

  const AnimatorState& state = StateOf(index, layer().state);
  layer().time += seconds * speed * state.speed;
  Show(index);
  // The step that enters a state shows it but neither updates it nor lets it leave.
  if (over() || entered) return;
  for (const auto& behaviour : BehavioursOf(index, layer().state)) {
    behaviour->OnStateUpdate(*this, Info(index, layer().state), index);
    if (over()) return;
  }
  // Transitions from any state go before the state's own, and the first that is met and due wins.
  const auto& any = Graph().Layers()[static_cast<size_t>(index)].anyState;
  for (const AnimatorTransition& transition : any)
    if (Holds(transition, index, true) && IsDue(transition, index)) return Take(index, transition);
  for (const AnimatorTransition& transition : state.transitions)
    if (Holds(transition, index, false) && IsDue(transition, index)) return Take(index, transition);
}

bool Animator::IsDue(const AnimatorTransition& transition, int index) {
  const Layer& layer = layers_[static_cast<size_t>(index)];
  // `after` is compared with the layer's time in seconds, and 0 sets no limit. The time of a loop
  // isn't wrapped, so atEnd stays fulfilled after the first pass.
  if (transition.after > 0 && layer.time < transition.after - kTolerance) return false;
  return !transition.atEnd || layer.time >= StateOf(index, layer.state).Length() - kTolerance;
}

// Whether the parameters allow the transition.
bool Animator::Holds(const AnimatorTransition& transition, int index, bool fromAny) {
  const Layer& layer = layers_[static_cast<size_t>(index)];
  using Test = AnimatorCondition::Test;
  bool triggered = false;
  for (const AnimatorCondition& condition : transition.conditions) {
    const Parameter& parameter = ParameterAt(condition.parameter);
    bool set = parameter.trigger || parameter.value != 0;
    bool holds = condition.test == Test::Set        ? set
                 : condition.test == Test::NotSet   ? !set
                 : condition.test == Test::Equal    ? parameter.value == condition.value
                 : condition.test == Test::NotEqual ? parameter.value != condition.value
                 : condition.test == Test::Greater  ? parameter.value > condition.value
                                                    : parameter.value < condition.value;
    if (!holds) return false;
    triggered |= parameter.trigger;
  }
  // An any-state transition re-enters the current state only on a trigger; otherwise it would loop.
  return !fromAny || triggered || transition.target != layer.state;
}

void Animator::Take(int index, const AnimatorTransition& transition) {
  // Triggers are used up before the callbacks run, so one that a callback sets again survives.
  for (const AnimatorCondition& condition : transition.conditions)
    ParameterAt(condition.parameter).trigger = false;
  const uint32_t run = run_, jumps = layers_[static_cast<size_t>(index)].jumps;
  layers_[static_cast<size_t>(index)].told = -1;
  Tell(index, layers_[static_cast<size_t>(index)].state, false);
  // A jump made by an exit callback wins over the transition's target.
  if (IsOver(run) || jumps != layers_[static_cast<size_t>(index)].jumps) return;
  Jump(index, transition.target, 0);
  Enter(index);
  if (!IsOver(run)) Show(index);
}

void Animator::Enter(int index) {
  Layer& layer = layers_[static_cast<size_t>(index)];
  // Set before the callbacks: if one of them jumps away, the next step still tells this state's
  // exit.
  layer.told = layer.state;
  for (const AnimatorSetting& setting : StateOf(index, layer.state).enter) Apply(setting);
  Tell(index, layer.state, true);
}

// Returns owning copies, so a restart inside a callback can't destroy the behaviour being called.
std::vector<std::shared_ptr<StateBehaviour>> Animator::BehavioursOf(int index, int state) const {
  std::vector<std::shared_ptr<StateBehaviour>> all;
  for (const Behaviour& each : behaviours_)
    if (each.layer == index && each.state == state) all.push_back(each.behaviour);
  return all;
}

// The order is the state's behaviours, the callback found on the object or above it, then the
// message to the object. Exit settings come after them all, while Enter() applies the enter
// settings beforehand.
void Animator::Tell(int index, int state, bool enter) {
  const AnimatorStateInfo info = Info(index, state);
  const uint32_t run = run_;
  for (const auto& behaviour : BehavioursOf(index, state)) {
    Try("animator", [&] {
      enter ? behaviour->OnStateEnter(*this, info, index)
            : behaviour->OnStateExit(*this, info, index);
    });
  }
  if (IsDestroyed()) return;
  if (auto callback = object->GetComponentInParent<IStateMachineCallback>(true))
    Try("animator", [&] { enter ? callback->OnStateEnter(info) : callback->OnStateExit(info); });
  if (IsDestroyed()) return;
  object->SendMessage(enter ? "OnStateEnter" : "OnStateExit", info);
  // info.state points into the graph, so the exit settings are read only once IsOver has found the
  // run still going.
  if (enter || IsOver(run)) return;
  for (const AnimatorSetting& setting : info.state->exit) Apply(setting);
}

void Animator::Apply(const AnimatorSetting& setting) {
  Parameter& parameter = ParameterAt(setting.parameter);
  if (setting.trigger)
    parameter.trigger = true;
  else
    parameter.value = setting.value;
}

// Applies clip events and driven values up to the state's current time.
void Animator::Show(int index) {
  auto layer = [&]() -> Layer& { return layers_[static_cast<size_t>(index)]; };
  const AnimatorState& state = StateOf(index, layer().state);
  // The span excludes `from` and includes `until`, so adjoining steps don't fire an event twice.
  // The tolerance lets frame times that add up to 0.9999999 reach an event at 1.
  const double from = layer().shown, until = layer().time + kTolerance;
  // Moved on before anything fires, so that a step made by a callback doesn't fire the same events
  // again.
  layer().shown = until;
  for (const AnimatorSetting& setting : state.timed)
    if (setting.at > from && setting.at <= until) Apply(setting);
  const Ref<AnimationClip> clip = state.clip;
  if (!clip) return;

  const uint32_t run = run_, jumps = layer().jumps;
  auto over = [&] { return IsOver(run) || jumps != layer().jumps; };
  if (!clip->properties.empty()) ShowProperties(index, *clip, false);
  if (over()) return;
  // An event at the very end of a pass belongs to that pass, not to the next one.
  const double length = clip->length;
  const bool loops = clip->loop && length > 0;
  auto passAt = [&](double time) { return loops ? std::floor(time / length) : 0.0; };
  // Without `begin`, a loop started at 0 would have `shown` at -0.000001 and start in pass -1,
  // whose end event falls at time 0 and would fire. With length 1, going from 0.9 to 1.1 covers
  // passes 0 and 1: an event at 1 fires in pass 0, and one at 0.05 fires in pass 1, at 1.05.
  double pass = std::max(passAt(from), passAt(layer().begin + kTolerance));
  for (double last = passAt(until); pass <= last; ++pass)
    for (size_t i = 0; clip && i < clip->Events().size(); ++i) {
      double time = pass * length + clip->Events()[i].time;
      if (time <= from || time > until) continue;
      // A copy, because the callback may add events to the clip and move this one.
      const AnimationEvent event = clip->Events()[i];
      object->SendMessage(event.functionName, event.Argument(), true);
      if (over()) return;
    }
  // Driven values come last, because a clip may hide its own object.
  if (clip && !clip->properties.empty()) ShowProperties(index, *clip, true);
}

// --- driven values ------------------------------------------------------------------------------

namespace {

// Finds a numeric field of a component, or of a record inside it: "color.a".
const Type* FindNumber(const Class* type, std::string_view path, uint32_t& offset) {
  size_t dot = path.find('.');
  const Field* field = type->FindField(path.substr(0, dot));
  if (!field) return nullptr;
  // Offsets add up along the path: for "color.a", that of `color` in the component plus that of
  // `a` in the record.
  offset += field->offset;
  if (dot != path.npos)
    return field->type->kind == Kind::Record
               ? FindNumber(&field->type->record(), path.substr(dot + 1), offset)
               : nullptr;
  Kind kind = field->type->kind;
  return kind == Kind::Float || kind == Kind::Int || kind == Kind::Bool || kind == Kind::Enum
             ? field->type
             : nullptr;
}

bool HasName(const Class* type, std::string_view name) {
  while (type && type->name != name) type = type->base;
  return type;
}

}  // namespace

void Animator::Bind(Layer& layer, const AnimationClip& clip) {
  // Set even if some properties aren't found, so the warnings come once for each jump and not on
  // every frame.
  layer.bound = true;
  layer.properties.clear();
  for (const AnimatedProperty& property : clip.properties) {
    BoundProperty bound{.curve = &property.curve, .place = FindPlace(property.name)};
    bound.object = property.path.empty() ? object : object->Find(property.path);
    size_t dot = std::min(property.name.find('.'), property.name.size() - 1);
    std::string className = property.name.substr(0, dot), field = property.name.substr(dot + 1);
    if (bound.object && bound.place < 0)
      for (const Ref<Component>& component : bound.object->Components())
        if (HasName(&component->GetClass(), className)) {
          bound.component = component;
          bound.type = FindNumber(&component->GetClass(), field, bound.offset);
          // Prefer a setter, which may do more than store the value.
          field[0] = static_cast<char>(std::toupper(static_cast<unsigned char>(field[0])));
          // For "fillAmount" this is SetFillAmount. A path such as "color.a" gives "SetColor.a",
          // which can't be a method's name, so the field is written directly.
          const Method* set = component->GetClass().FindMethod("Set" + field);
          if (set && set->call) bound.set = set;
          break;
        }
    if (bound.object && (bound.place >= 0 || bound.type || bound.set))
      layer.properties.push_back(bound);
    else
      LogWarning(object->Path() + " has no " + property.path + "/" + property.name + " to animate");
  }
}

// Show() calls this twice: first for everything but "active", then, after the events, for "active"
// alone.
void Animator::ShowProperties(int index, const AnimationClip& clip, bool activity) {
  auto layer = [&]() -> Layer& { return layers_[static_cast<size_t>(index)]; };
  if (!layer().bound) Bind(layer(), clip);
  double time = layer().time;
  if (clip.loop && clip.length > 0) time -= std::floor(time / clip.length) * clip.length;
  const auto at = static_cast<float>(time);
  const uint32_t run = run_, jumps = layer().jumps;
  for (size_t i = 0; i < layer().properties.size(); ++i) {
    const BoundProperty& bound = layer().properties[i];
    if (!bound.object || (bound.place == kActive) != activity) continue;
    if (bound.place >= 0) {
      SetPlace(*bound.object, bound.place,
               activity ? bound.curve->Hold(at) : bound.curve->Evaluate(at));
    } else if (bound.component) {
      Component& component = *bound.component;
      // Bools, integers and enums step from key to key; a setter without a numeric field of that
      // name gets the interpolated value.
      bool steps = bound.type && bound.type->kind != Kind::Float;
      float value = steps ? bound.curve->Hold(at) : bound.curve->Evaluate(at);
      if (bound.set)
        bound.set->call(component, value);
      else
        SetNumber(*bound.type, FieldMemory(component) + bound.offset, value);
    }
    // Setting a value may run code that jumps or restarts, which leaves this list stale.
    if (IsOver(run) || jumps != layer().jumps) return;
  }
}

}  // namespace engine
