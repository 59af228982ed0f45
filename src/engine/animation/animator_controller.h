#pragma once
// The graph that an animator runs. Its text has one line for each state, the first of a layer being
// the one to begin with:
//
//   MainInit          | IsRestore -> GameRestore | GoNext -> MainReady
//   MainReady enter IsRestore=0 IsFreeGame=0 | GoNext -> MainStart
//   FreeGameResult    | after 1.0 -> FreeGameEnd
//
// Before the transitions a state may have, in any order:
//   length 1.5, loop, speed 2     its clip, named after it; without: 0.1 s, not looping
//   clip popup_common_in          a clip that several states share
//   enter A=1 B, exit A=0         parameters to set; without a value: a trigger
//   at 0.5 A=1                    the same after that many seconds in the state
// A transition is taken when all conditions before its arrow hold: A (set), !A, A=1, A!=1, A>1,
// A<1, after 0.5 (seconds in the state), end (of the clip). The first match wins.
//
// Other lines:
//   clip popup_common_in 0.4 loop
//   event 0.4 Close "some text" 3     of the clip or state above: calls a method at that time
//   drive Glow/Image.fillAmount 0=0 0.4=1     of the same: a value that follows its time
//   behaviour StateParams when=Exit name=Done     of the state above: a class of its own
//   any | Hit -> Hurt                 transitions from every state of the layer
//   parameters Flash Shake            triggers that code sets and no transition uses
//   layer Effects                     the states that follow are of another layer
//
// Groups are part of a state's name: "Link.Open". Names with spaces stand in quotes. "//" begins a
// comment.
#include <deque>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "engine/animation/animation_clip.h"

namespace engine {

class StateBehaviour;

// A mistake in a controller's text: "line 3: ...".
class AnimatorTextError : public std::runtime_error {
 public:
  AnimatorTextError(int line, const std::string& reason)
      : std::runtime_error("line " + std::to_string(line) + ": " + reason), line(line) {}
  int line;
};

struct AnimatorCondition {
  enum class Test : uint8_t { Set, NotSet, Equal, NotEqual, Greater, Less };
  int parameter = 0;
  Test test = Test::Set;
  double value = 0;
};

struct AnimatorTransition {
  std::vector<AnimatorCondition> conditions;
  double after = 0;
  bool atEnd = false;
  int target = -1;
};

struct AnimatorSetting {
  int parameter = 0;
  bool trigger = false;
  double value = 0;
  double at = 0;
};

struct AnimatorState {
  AnimatorState();
  AnimatorState(AnimatorState&&) noexcept;
  ~AnimatorState();

  std::string path;       // with its layer and groups: "Base Layer.Link.Open"
  size_t groupBegin = 0;  // offset in `path` after the layer's name
  size_t nameBegin = 0;
  Ref<AnimationClip> clip;  // null if the state is not described
  double speed = 1;
  std::vector<AnimatorTransition> transitions;
  std::vector<AnimatorSetting> enter, exit, timed;
  std::vector<std::unique_ptr<StateBehaviour>> behaviours;  // originals: each animator has copies

  std::string_view Name() const { return std::string_view(path).substr(nameBegin); }
  // The name may include the state's groups and layer.
  bool IsName(std::string_view name) const;
  double Length() const { return clip ? clip->length : 0.1; }
  bool Loops() const { return clip && clip->loop; }
};

struct AnimatorLayer {
  std::string name;
  std::deque<AnimatorState> states;
  std::vector<AnimatorTransition> anyState;
};

class AnimatorController : public Asset {
  ASSET(AnimatorController, Asset)
 public:
  AnimatorController();
  ~AnimatorController() override;

  // Fills a new controller. State behaviours are looked up from the namespace `scope`. Throws
  // AnimatorTextError.
  void Read(std::string_view text, std::string_view scope = {});

  std::vector<std::unique_ptr<AnimationClip>> clips;

  const std::deque<AnimatorLayer>& Layers() const { return layers_; }
  Ref<AnimationClip> FindClip(std::string_view name) const;
  bool IsDescribed() const { return described_; }  // false: only a name, with no text
  // Whether the controller's text declares the parameter.
  bool HasParameter(std::string_view name) const;
  std::vector<std::string> ParameterNames() const;

 private:
  friend class Animator;
  friend class AnimatorTextReader;

  // Unknown names are added on first use.
  int Parameter(std::string_view name);
  int FindParameter(std::string_view name) const;  // -1: none
  int State(int layer, std::string_view name);
  static int AddState(AnimatorLayer& layer, std::string_view path);
  int FindState(int layer, std::string_view name) const;
  AnimatorLayer& Layer(int layer);

  std::deque<AnimatorLayer> layers_;  // a deque keeps the states' addresses stable
  std::vector<std::string> parameters_;
  size_t describedParameters_ = 0;
  bool described_ = false;
};

}  // namespace engine
