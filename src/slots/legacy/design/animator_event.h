#pragma once

namespace client::legacy {

struct SetAudioInfo {
  RECORD(SetAudioInfo)
  enum class TYPE { BGM, EFFECT };
  std::string key;
  TYPE type = TYPE::EFFECT;
  Ref<AudioSource> target;  // none: the one beside the component
  Ref<AudioClip> clip;
};
ENUM_NAMES(SetAudioInfo::TYPE, BGM, EFFECT)

struct SetLayerInfo {
  RECORD(SetLayerInfo)
  enum class TYPE { LAYER, SORTING_LAYER };
  std::string key;
  TYPE type = TYPE::LAYER;
  Ref<SceneObject> target;
  int layer = 0;  // or the order within the sorting layer
  std::string sortingLayer;
};
ENUM_NAMES(SetLayerInfo::TYPE, LAYER, SORTING_LAYER)

struct SetParamInfo {
  RECORD(SetParamInfo)
  enum class TYPE { BOOL, INT, FLOAT, TRIGGER };
  std::string key;
  TYPE type = TYPE::TRIGGER;
  Ref<Animator> target;
  std::string name;
  bool boolValue = false;
  int intValue = 0;
  float floatValue = 0;
};
ENUM_NAMES(SetParamInfo::TYPE, BOOL, INT, FLOAT, TRIGGER)

struct SendMessageInfo {
  RECORD(SendMessageInfo)
  std::string key;
  Ref<SceneObject> target;
  std::string messageName;
  float messageValue = 0;
};

struct SetTransformInfo {
  RECORD(SetTransformInfo)
  std::string key;
  Ref<SceneObject> source, target;
};

// What the events of a design's clips can do. Each names an entry by its key; an unknown key does
// nothing.
class AnimatorEvent : public Component {
  COMPONENT(AnimatorEvent, Component)
 public:
  std::vector<SetAudioInfo> setAudioList;
  std::vector<SetLayerInfo> setLayerList;
  std::vector<SetParamInfo> setParamList;
  std::vector<SendMessageInfo> sendMessageList;
  std::vector<SetTransformInfo> setTransformList;

  void SetLayer(std::string_view key);
  void SetParam(std::string_view key);
  void PlayAudio(std::string_view key);
  void StopAudio(std::string_view key);
  void SetPosition(std::string_view key);
  void AddPosition(std::string_view key);
  void SendMessageToRoot(std::string_view key);
  void SendMessageToTarget(std::string_view key);
  void PlayVibrate() {}  // clips call it, but these machines do not vibrate

 private:
  SetAudioInfo* FindAudio(std::string_view key);
};

}  // namespace client::legacy
