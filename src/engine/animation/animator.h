#pragma once
#include <memory>
#include <optional>
#include <string_view>
#include <vector>

#include "engine/animation/state_behaviour.h"
#include "engine/core/component.h"

namespace engine {

// Runs the graph of a controller. A state that the controller lacks is made when it is played,
// lasts 0.1 s and ends; parameters keep what they are given. Where content describes the
// controller, an unknown state or trigger is also logged as an error, once.
//
// Each frame, after the routines, every layer advances its time, runs clip events, driven values
// and state behaviours, and takes at most one transition. Parameters set by an enter callback act
// in the next frame. Play makes a state current at once; its callbacks come with the next step. An
// animator restarts when its object is reactivated, unless keepStateOnDisable is set.
class Animator : public Component {
  COMPONENT(Animator, Component)
 public:
  float speed = 1;
  bool unscaledTime = false;
  bool keepStateOnDisable = false;  // states, times and parameters outlast an inactive object

  Ref<AnimatorController> Controller() const { return controller; }
  void SetController(Ref<AnimatorController> wanted);  // restarts, even with the same one
  void Rebind() { SetController(controller); }

  // The state's name may include its groups and layer. Without a time the current state continues;
  // 0 is its start and 1 its end. Layer -1 means the first layer that has the state.
  void Play(std::string_view state, int layer = -1, std::optional<double> normalizedTime = {});
  // Like Play, but the layer counts as in transition for the given duration.
  void CrossFade(std::string_view state, double seconds, int layer = -1,
                 std::optional<double> normalizedTime = {});

  // A trigger stays set until a transition has used it.
  void SetTrigger(std::string_view name);
  void ResetTrigger(std::string_view name);
  void SetBool(std::string_view name, bool value) { SetFloat(name, value); }
  void SetInteger(std::string_view name, int64_t value) {
    SetFloat(name, static_cast<double>(value));
  }
  void SetFloat(std::string_view name, double value);
  bool GetBool(std::string_view name);  // also whether a trigger is set
  int64_t GetInteger(std::string_view name) { return static_cast<int64_t>(GetFloat(name)); }
  double GetFloat(std::string_view name);
  bool HasParameter(std::string_view name) const;  // declared by the controller

  int LayerCount();
  AnimatorStateInfo CurrentState(int layer = 0);
  bool IsInTransition(int layer = 0) const;
  Ref<AnimationClip> CurrentClip(int layer = 0);  // null if the state is not described
  std::vector<Ref<AnimationClip>> Clips() const;  // all clips of the controller

  // Advances the animator manually, even while it is disabled.
  void Update(double seconds);

 protected:
  void OnAnimate() override;
  void OnDisabled() override;
  void OnDestroyed() override;

 private:
  struct BoundProperty {
    const Curve* curve;
    Ref<SceneObject> object;
    int place = -1;  // index of the object's own property, or -1 for a component's
    Ref<Component> component;
    const Method* set = nullptr;
    const Type* type = nullptr;
    uint32_t offset = 0;
  };
  struct Layer {
    int state = 0;
    int told = -1;      // the last state whose entry was reported
    double time = 0;    // in the state
    double begin = 0;   // the time at which the state was started
    double shown = -1;  // events and driven values are applied up to this time
    double fadeEnd = 0;
    int64_t startFrame = -1;
    uint32_t jumps = 0;
    bool bound = false;
    std::vector<BoundProperty> properties;
  };
  struct Parameter {
    double value = 0;
    bool trigger = false;
  };
  struct Behaviour {
    int layer, state;
    std::shared_ptr<StateBehaviour> behaviour;
  };

  AnimatorController& Graph();
  void AddLayers(AnimatorController& graph);
  void Reset();
  void ReportUnknown(std::string_view kind, std::string_view name);
  bool IsOver(uint32_t run);
  const AnimatorState& StateOf(int layer, int state);
  Parameter& ParameterAt(int index);
  AnimatorStateInfo Info(int layer, int state);
  double Now() const;
  Layer& PlayOn(int layer, std::string_view state, std::optional<double> normalizedTime);
  void Jump(int layer, int state, double time);

  void Step(double seconds, bool byFrame);
  void StepLayer(int index, double seconds);
  bool CanRest(int index);
  void Wake();
  bool IsDue(const AnimatorTransition& transition, int index);
  bool Holds(const AnimatorTransition& transition, int index, bool fromAny);
  void Take(int index, const AnimatorTransition& transition);
  void Enter(int index);
  void Tell(int index, int state, bool enter);
  std::vector<std::shared_ptr<StateBehaviour>> BehavioursOf(int layer, int state) const;
  void Apply(const AnimatorSetting& setting);
  void Show(int index);
  void Bind(Layer& layer, const AnimationClip& clip);
  void ShowProperties(int index, const AnimationClip& clip, bool activity);

  Ref<AnimatorController> controller;
  // Most animators idle in a state until a parameter changes. While they do, a frame only adds to
  // their time.
  bool resting_ = false;
  double rested_ = 0;
  std::unique_ptr<AnimatorController> own_;  // used while no controller is set
  Identity graph_;                           // of the running controller
  std::vector<Layer> layers_;
  std::vector<Parameter> parameters_;
  std::vector<Behaviour> behaviours_;
  uint32_t run_ = 0;  // counts restarts, to detect one inside a callback
};

// Waits while the current state's time is not past its end. Ends at once if there is no animator,
// or if it is switched off or inactive.
inline auto WaitForEnd(Ref<Animator> animator, int layer = 0) {
  return While([animator, layer] {
    return animator && animator->IsActive() && animator->CurrentState(layer).normalizedTime <= 1.0;
  });
}

}  // namespace engine
