/*
 * Turns a line-based text into a controller's layers, states, clips, parameters and transitions,
 * and finds or makes states and parameters by name. Reading goes line by line: each line is split
 * into tokens, its first word picks a handler, and the handler writes straight into the
 * controller. The reader remembers the current layer, state and clip, so the meaning of a line
 * depends on those above it. Names of target states and clips are looked up after the last line,
 * which lets a line refer to something defined further down. An error throws with its line number
 * and leaves what was read so far in the controller.
 */
#include "engine/animation/animator_controller.h"

#include "engine/animation/state_behaviour.h"
#include "engine/text/json.h"

namespace engine {

FIELDS(AnimatorController)

AnimatorController::AnimatorController() = default;
// Defined here, where StateBehaviour is a complete type, as destroying the behaviours that states
// hold requires it.
AnimatorController::~AnimatorController() = default;
AnimatorState::AnimatorState() = default;
// As this is noexcept, a growing vector of states moves its elements. References to states of a
// layer are therefore stale after another state is added to it.
AnimatorState::AnimatorState(AnimatorState&&) noexcept = default;
AnimatorState::~AnimatorState() = default;

// Accepts three spellings. For the path "Base Layer.Move.Run", groupBegin is 11 and nameBegin is
// 16, so "Run", "Move.Run" and the whole path all match.
bool AnimatorState::IsName(std::string_view name) const {
  std::string_view whole = path;
  return name == whole.substr(nameBegin) || name == whole.substr(groupBegin) || name == whole;
}

// --- names --------------------------------------------------------------------------------------

Ref<AnimationClip> AnimatorController::FindClip(std::string_view wanted) const {
  for (const auto& clip : clips)
    if (clip->name == wanted) return clip.get();
  return {};
}

int AnimatorController::FindParameter(std::string_view wanted) const {
  auto at = std::find(parameters_.begin(), parameters_.end(), wanted);
  return at == parameters_.end() ? -1 : static_cast<int>(at - parameters_.begin());
}
// A new name goes to the end, so indices already stored in conditions and settings stay valid.
int AnimatorController::Parameter(std::string_view wanted) {
  int index = FindParameter(wanted);
  if (index >= 0) return index;
  parameters_.emplace_back(wanted);
  return static_cast<int>(parameters_.size()) - 1;
}
bool AnimatorController::HasParameter(std::string_view wanted) const {
  // A missing name gives -1, which becomes the largest size_t and fails the comparison. Parameters
  // added after the text was read lie past the described count and fail it too.
  return static_cast<size_t>(FindParameter(wanted)) < describedParameters_;
}
std::vector<std::string> AnimatorController::ParameterNames() const {
  return {parameters_.begin(), parameters_.begin() + static_cast<ptrdiff_t>(describedParameters_)};
}

// Makes the layers up to the index: asking an empty controller for layer 2 makes "Base Layer",
// "Layer 1" and "Layer 2". The index must not be negative, and the reference lasts only until
// another layer is added.
AnimatorLayer& AnimatorController::Layer(int layer) {
  while (layers_.size() <= static_cast<size_t>(layer)) {
    std::string made = layers_.empty() ? "Base Layer" : "Layer " + std::to_string(layers_.size());
    layers_.push_back({.name = std::move(made)});
  }
  return layers_[static_cast<size_t>(layer)];
}
// The layer must exist already. If several groups have a state with the same last name, the short
// name finds the one added first.
int AnimatorController::FindState(int layer, std::string_view wanted) const {
  const auto& states = layers_[static_cast<size_t>(layer)].states;
  for (size_t i = 0; i < states.size(); ++i)
    if (states[i].IsName(wanted)) return static_cast<int>(i);
  return -1;
}
// Finds the state or makes it, and the layer as well. In an empty layer the nameless default takes
// index 0, so a first state "Run" gets index 1.
int AnimatorController::State(int layer, std::string_view wanted) {
  AnimatorLayer& in = Layer(layer);
  int index = FindState(layer, wanted);
  if (index >= 0) return index;
  if (in.states.empty()) {  // keep a default state, so that other animators don't start in this one
    AddState(in, "");
    if (wanted.empty()) return 0;
  }
  // AddState puts the layer's name in front again, so "Base Layer.Run" has to be cut to "Run" or
  // the prefix would appear twice.
  if (wanted.starts_with(in.name + ".")) wanted.remove_prefix(in.name.size() + 1);
  return AddState(in, wanted);
}
// Doesn't look for duplicates; callers do that first. The dot after the layer's name guarantees
// that rfind finds one, so a state without a group has equal nameBegin and groupBegin.
int AnimatorController::AddState(AnimatorLayer& layer, std::string_view path) {
  AnimatorState& state = layer.states.emplace_back();
  state.path = layer.name + "." + std::string(path);
  state.groupBegin = layer.name.size() + 1;
  state.nameBegin = state.path.rfind('.') + 1;
  return static_cast<int>(layer.states.size()) - 1;
}

// --- text ---------------------------------------------------------------------------------------

class AnimatorTextReader {
 public:
  AnimatorTextReader(AnimatorController& into, std::string_view scope)
      : into_(into), scope_(scope) {}

  void Read(std::string_view text) {
    while (!text.empty()) {
      size_t end = std::min(text.find('\n'), text.size());
      ++line_;
      Split(text.substr(0, end));
      if (!tokens_.empty()) ReadLine();
      // Skips the line break as well, but the last line may lack one, and remove_prefix must not
      // go past the end.
      text.remove_prefix(std::min(end + 1, text.size()));
    }
    for (const Target& target : targets_) {
      // Fail reports line_, so it is set back to the line of the transition; the same is done for
      // clips below.
      line_ = target.line;
      int state = into_.FindState(target.layer, target.name);
      if (state < 0) Fail("there is no state " + target.name);
      AnimatorLayer& layer = into_.Layer(target.layer);
      auto& transitions = target.state < 0
                              ? layer.anyState
                              : layer.states[static_cast<size_t>(target.state)].transitions;
      // Transitions are remembered by index because their vectors may have grown, and moved, since
      // the line was read.
      transitions[target.transition].target = state;
    }
    for (const Use& use : uses_) {
      line_ = use.line;
      AnimatorState& state = into_.Layer(use.layer).states[static_cast<size_t>(use.state)];
      // A clip that the state's options or later lines have already assigned is kept. Otherwise
      // the state's own name serves as the clip's name, and only a clip that was named explicitly
      // has to exist.
      if (!state.clip) state.clip = into_.FindClip(use.clip.empty() ? state.Name() : use.clip);
      if (!state.clip && !use.clip.empty()) Fail("there is no clip " + use.clip);
    }
    // Gives a layer without states its nameless default, so that index 0 is valid in it.
    for (size_t i = 0; i < into_.layers_.size(); ++i)
      if (into_.layers_[i].states.empty()) into_.State(static_cast<int>(i), "");
    into_.described_ = true;
    // Taken after all lines, so parameters first mentioned in a condition or setting count as
    // described, not just those of a "parameters" line.
    into_.describedParameters_ = into_.parameters_.size();
  }

 private:
  struct Token {
    std::string text;
    bool quoted = false;
    // A quoted token never equals a keyword or sign. A state called layer can thus be defined by
    // writing its name in quotes.
    bool operator==(std::string_view word) const { return !quoted && text == word; }
  };
  struct Target {  // of a transition; resolved last, as the state may be defined later
    int line, layer, state;
    size_t transition;
    std::string name;
  };
  struct Use {  // of a clip; also resolved last
    int line, layer, state;
    std::string clip;
  };

  [[noreturn]] void Fail(const std::string& reason) const {
    throw AnimatorTextError(line_, reason);
  }

  // Fills tokens_ afresh and puts at_ back to the first. A carriage return counts as space, so
  // both kinds of line ends work.
  void Split(std::string_view line) {
    tokens_.clear();
    at_ = 0;
    for (size_t i = 0; i < line.size();) {
      if (std::strchr(" \t\r", line[i])) {
        ++i;
      } else if (line.substr(i).starts_with("//")) {
        // A comment starts only where a token could; a double slash inside a word belongs to the
        // word.
        break;
      } else if (line[i] == '|') {
        tokens_.push_back({"|"});
        ++i;
      } else if (line[i] == '"') {
        size_t end = line.find('"', i + 1);
        if (end == line.npos) Fail("a quote is not closed");
        tokens_.push_back({std::string(line.substr(i + 1, end - i - 1)), true});
        i = end + 1;
      } else {
        // A bar or quote ends a word without a space, but an arrow doesn't: "a->b" is one word. A
        // field like text="two words" becomes the word text= and a quoted token, which
        // ReadBehaviour joins again.
        size_t end = std::min(line.find_first_of(" \t\r|\"", i), line.size());
        tokens_.push_back({std::string(line.substr(i, end - i))});
        i = end;
      }
    }
  }

  bool More() const { return at_ < tokens_.size(); }
  // Moves on only if the word matches, so callers can try one keyword after another.
  bool Take(std::string_view word) {
    if (!More() || !(tokens_[at_] == word)) return false;
    ++at_;
    return true;
  }
  std::string Next(std::string_view what) {
    // An unquoted bar or arrow can't serve as a name, so a forgotten word is reported here instead
    // of swallowing the sign.
    if (!More() || tokens_[at_] == "|" || tokens_[at_] == "->")
      Fail("here " + std::string(what) + " is missing");
    return tokens_[at_++].text;
  }
  double ToNumber(std::string_view text) const {
    double value = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    // The whole text must be a number, so "1.5s" fails. The last test rejects infinity and NaN,
    // which from_chars accepts.
    if (error != std::errc() || end != text.data() + text.size() || !std::isfinite(value))
      Fail("\"" + std::string(text) + "\" is no number");
    return value;
  }
  double Number(std::string_view what) { return ToNumber(Next(what)); }
  double Seconds() {
    double seconds = Number("a time");
    if (seconds < 0) Fail("a time can't be negative");
    return seconds;
  }
  void End() const {
    if (More()) Fail("\"" + tokens_[at_].text + "\" is not understood here");
  }

  void ReadLine() {
    if (Take("layer")) {
      std::string name = Next("the layer's name");
      // Holds only if the current layer exists and is empty. Before the first "layer" line there
      // is usually no layer, so that line names layer 0; states that come earlier go to "Base
      // Layer".
      if (into_.layers_.size() == static_cast<size_t>(layer_) + 1 &&
          into_.layers_.back().states.empty())
        Fail("the layer before this one has no state");
      into_.layers_.push_back({.name = std::move(name)});
      layer_ = static_cast<int>(into_.layers_.size()) - 1;
      // Without this and the next line, an event or behaviour at the top of the new layer would go
      // to the previous layer's state or clip.
      state_ = -1;
      clip_ = {};
      End();
    } else if (Take("parameters")) {
      while (More()) into_.Parameter(Next("a parameter"));
    } else if (Take("clip")) {
      std::string name = Next("the clip's name");
      if (into_.FindClip(name)) Fail("there is a clip " + name + " already");
      clip_ = AddClip(std::move(name), Seconds());
      // Marks the length as stated, so Reach refuses later events and keys beyond it instead of
      // extending the clip.
      measured_.push_back(clip_);
      clip_->loop = Take("loop");
      End();
    } else if (Take("event")) {
      ReadEvent();
    } else if (Take("drive")) {
      ReadProperty();
    } else if (Take("behaviour")) {
      ReadBehaviour();
    } else if (Take("any")) {
      into_.Layer(layer_);
      ReadTransitions(-1);
    } else {
      ReadState();
    }
  }

  Ref<AnimationClip> AddClip(std::string name, double length) {
    // Each clip is allocated on its own, so its address survives growth of the list; states and
    // measured_ rely on that.
    into_.clips.push_back(std::make_unique<AnimationClip>());
    AnimationClip& clip = *into_.clips.back();
    clip.name = std::move(name);
    clip.length = length;
    return clip;
  }

  // The clip of the preceding line. A state gets its own clip once anything is stated about it.
  AnimationClip& Clip() {
    if (clip_) return *clip_;
    if (state_ < 0) Fail("this needs a clip or a state above it");
    AnimatorState& state = State();
    if (!state.clip) {
      std::string_view name = ownClip_.empty() ? state.Name() : ownClip_;
      // May find a clip defined earlier, which other states can share; what is stated below this
      // state then changes it for them too.
      state.clip = into_.FindClip(name);
      // The 0.1 s are only a start: an event at 0.5 makes Reach raise the length to 0.5.
      if (!state.clip) state.clip = AddClip(std::string(name), 0.1);
    }
    return *state.clip;
  }
  AnimatorState& State() { return into_.Layer(layer_).states[static_cast<size_t>(state_)]; }

  // A clip without a stated length lasts until its last event or key.
  void Reach(AnimationClip& clip, double time) const {
    // A key's time is a float: 0.1 becomes about 0.1000000015, which without the tolerance would
    // lie past a stated length of 0.1.
    if (time <= clip.length + 1e-6) return;  // keys are less exact
    if (std::find(measured_.begin(), measured_.end(), &clip) != measured_.end())
      Fail("the clip has ended by then");
    clip.length = time;
  }

  void ReadEvent() {
    AnimationEvent event;
    event.time = Seconds();
    event.functionName = Next("the method's name");
    while (More()) {
      const Token& token = tokens_[at_++];
      double number;
      const char* end = token.text.data() + token.text.size();
      auto read = std::from_chars(token.text.data(), end, number);
      // A number in quotes counts as text. Number and text may come in either order.
      if (!token.quoted && read.ec == std::errc() && read.ptr == end) {
        event.floatParameter = number;
        // Clamped because casting a double outside the range of int is undefined: 3e9 gives
        // 2147483647 here, while floatParameter keeps 3e9.
        event.intParameter = static_cast<int>(std::clamp(number, -2147483648.0, 2147483647.0));
      } else if (event.stringParameter.empty()) {
        event.stringParameter = token.text;
      } else {
        Fail("an event has at most a text and a number");
      }
    }
    AnimationClip& clip = Clip();
    Reach(clip, event.time);
    clip.AddEvent(std::move(event));
  }

  void ReadProperty() {
    AnimatedProperty property;
    property.name = Next("the property's name");
    // Splits at the last slash: "Body/Arm/angle" gives the path "Body/Arm" and the name "angle".
    // The path must be copied before the name is cut.
    if (size_t slash = property.name.rfind('/'); slash != property.name.npos) {
      property.path = property.name.substr(0, slash);
      property.name.erase(0, slash + 1);
    }
    while (More()) {
      std::string key = Next("a key");
      size_t equals = key.find('=');
      if (equals == key.npos) Fail("\"" + key + "\" is no key: time=value");
      property.curve.Add({static_cast<float>(ToNumber(std::string_view(key).substr(0, equals))),
                          static_cast<float>(ToNumber(std::string_view(key).substr(equals + 1)))});
    }
    auto& keys = property.curve.keys;
    if (keys.empty()) Fail("a property needs keys: time=value");
    for (size_t i = 0; i + 1 < keys.size(); ++i)
      if (keys[i + 1].time > keys[i].time)
        keys[i].outTangent = keys[i + 1].inTangent =
            (keys[i + 1].value - keys[i].value) / (keys[i + 1].time - keys[i].time);
    AnimationClip& clip = Clip();
    Reach(clip, keys.back().time);
    clip.properties.push_back(std::move(property));
  }

  void ReadBehaviour() {
    if (state_ < 0) Fail("a behaviour needs a state above it");
    std::string name = Next("the class");
    const Class* type = Class::Find(name, scope_);
    // The static_cast below relies on the check for the base class, and create may be null for a
    // class that can't be made.
    if (!type || !type->create || !type->Is(StateBehaviour::StaticClass()))
      Fail("there is no state behaviour " + name);
    // Owned from the start, so an error in one of the fields also frees the object.
    std::unique_ptr<StateBehaviour> made(static_cast<StateBehaviour*>(type->create()));
    while (More()) {
      std::string text = Next("a field");
      size_t equals = std::min(text.find('='), text.size() - 1);
      std::string field = text.substr(0, equals), value = text.substr(equals + 1);
      // Picks up a quoted value, which Split has made a token of its own.
      if (value.empty() && More() && tokens_[at_].quoted) value = tokens_[at_++].text;
      const Field* found = type->FindField(field);
      if (!found) Fail(name + " has no field " + field);
      SetField(*found->type, reinterpret_cast<char*>(made.get()) + found->offset, value);
    }
    State().behaviours.push_back(std::move(made));
  }

  void SetField(const Type& type, void* at, const std::string& text) const {
    try {
      // Strings and enums take the text as it is, without JSON quotes; other types are parsed, so
      // 3 or true must be valid JSON.
      bool plain = type.kind == Kind::String || type.kind == Kind::Enum;
      ReadValue(plain ? Json(text) : Json::Parse(text), type, at);
    } catch (const std::exception& error) {
      // Turns any error of parsing or conversion into one that carries the line number.
      Fail(error.what());
    }
  }

  void ReadState() {
    std::string name = Next("the state's name");
    AnimatorLayer& layer = into_.Layer(layer_);
    for (const AnimatorState& state : layer.states)
      if (state.path.compare(state.groupBegin, std::string::npos, name) == 0)
        Fail("there is a state " + name + " already");
    // A state of another group may have the same last name.
    state_ = into_.AddState(layer, name);
    // Following events and driven values now belong to this state's clip, no longer to that of an
    // earlier "clip" line.
    clip_ = {};
    ownClip_.clear();
    while (More() && !(tokens_[at_] == "|")) ReadOption();
    // Recorded after the options, since one of them may set ownClip_.
    uses_.push_back({line_, layer_, state_, ownClip_});
    ReadTransitions(state_);
  }

  void ReadOption() {
    if (Take("length")) {
      Clip().length = Seconds();
      measured_.push_back(Clip());
    } else if (Take("loop")) {
      Clip().loop = true;
    } else if (Take("clip")) {
      // "length" and "loop" fetch or make the clip at once, under the name known by then. So "Run
      // clip Jog loop" works, and "Run loop clip Jog" fails.
      if (State().clip) Fail("the clip's name comes before what is said of it");
      ownClip_ = Next("the clip's name");
    } else if (Take("speed")) {
      State().speed = Number("the speed");
    } else if (Take("enter")) {
      ReadSettings(State().enter, 0);
    } else if (Take("exit")) {
      ReadSettings(State().exit, 0);
    } else if (Take("at")) {
      double at = Seconds();
      ReadSettings(State().timed, at);
    } else {
      // Always throws, as the caller has checked that a token is left.
      End();
    }
  }

  // Ends a list of settings at the next option. A trigger named speed must be quoted there, while
  // speed=2 is a different word and needs no quotes. A token must be left when this is called.
  bool AtWord() const {
    for (std::string_view word : {"|", "length", "loop", "clip", "speed", "enter", "exit", "at"})
      if (tokens_[at_] == word) return true;
    return false;
  }
  void ReadSettings(std::vector<AnimatorSetting>& settings, double at) {
    if (!More() || AtWord()) Fail("a parameter is missing");
    while (More() && !AtWord()) {
      std::string text = Next("a parameter");
      size_t equals = text.find('=');
      // Without an equals sign the setting is a trigger: "enter Jump Speed=2" sets off Jump and
      // gives Speed the value 2.
      AnimatorSetting setting{.trigger = equals == text.npos, .at = at};
      if (!setting.trigger) setting.value = ToNumber(std::string_view(text).substr(equals + 1));
      setting.parameter = into_.Parameter(text.substr(0, equals));
      settings.push_back(setting);
    }
  }

  // Reads groups such as "| Speed>0.1 -> Run | end -> Idle", each a bar, conditions, an arrow and
  // a target. State -1 stands for the layer's anyState list.
  void ReadTransitions(int state) {
    while (More()) {
      if (!Take("|")) End();
      AnimatorTransition transition;
      while (!Take("->")) {
        if (!More()) Fail("a transition needs an arrow and a state");
        if (Take("after"))
          transition.after = Seconds();
        else if (Take("end"))
          transition.atEnd = true;
        else
          transition.conditions.push_back(ReadCondition(Next("a condition")));
      }
      AnimatorLayer& layer = into_.Layer(layer_);
      auto& transitions =
          state < 0 ? layer.anyState : layer.states[static_cast<size_t>(state)].transitions;
      // The size before the push below is the index of the new transition, so these two lines must
      // keep their order.
      targets_.push_back({line_, layer_, state, transitions.size(), Next("the next state")});
      transitions.push_back(std::move(transition));
    }
  }

  AnimatorCondition ReadCondition(std::string_view text) {
    using Test = AnimatorCondition::Test;
    AnimatorCondition condition;
    // The search starts at the second character, so the leading mark of "!Grounded" isn't taken
    // for a comparison.
    size_t sign = text.find_first_of("!=<>", 1);
    if (text[0] == '!') {
      condition.test = Test::NotSet;
      text.remove_prefix(1);
    } else if (sign != text.npos) {
      std::string_view value = text.substr(sign + 1);
      condition.test = text[sign] == '='   ? Test::Equal
                       : text[sign] == '<' ? Test::Less
                       : text[sign] == '>' ? Test::Greater
                                           : Test::NotEqual;
      // For "Mode!=2" the sign is the exclamation mark and the value starts as "=2", so the equals
      // sign is dropped. Other signs have one character: "<=" and "==" fail as no number.
      if (text[sign] == '!') value.remove_prefix(value.starts_with('='));
      condition.value = ToNumber(value);
      text = text.substr(0, sign);
    }
    // Reached with nothing left when the condition was a lone exclamation mark.
    if (text.empty()) Fail("a parameter is missing");
    condition.parameter = into_.Parameter(text);
    return condition;
  }

  AnimatorController& into_;
  std::string_view scope_;
  std::vector<Token> tokens_;
  size_t at_ = 0;
  int line_ = 0, layer_ = 0, state_ = -1;
  Ref<AnimationClip> clip_;  // of the last line, if that was a clip's
  // Clips whose length was stated, by a "clip" line or a "length" option.
  std::vector<Ref<AnimationClip>> measured_;
  std::string ownClip_;  // what the last state calls its clip
  std::vector<Target> targets_;
  std::vector<Use> uses_;
};

// Each call starts with a fresh reader at layer 0, but adds to what the controller already holds.
// The scope is handed to the lookup of behaviour classes.
void AnimatorController::Read(std::string_view text, std::string_view scope) {
  AnimatorTextReader(*this, scope).Read(text);
}

}  // namespace engine
