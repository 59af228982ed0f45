#pragma once
// Components that control an object's place among others, and how long it shows.
#include "engine/ui/ui_behaviour.h"

namespace client {

// A place with a name that others follow.
class UITarget : public UIBehaviour {
  COMPONENT(UITarget, UIBehaviour)
 public:
  std::string customName;  // empty: that of its object

  const std::string& Name() const;
  static Ref<UITarget> GetByName(std::string_view name);  // the oldest one of that name

 protected:
  void OnCreated() override;
  void OnDestroyed() override;
};

class UITargetTrack : public UIBehaviour {
  COMPONENT(UITargetTrack, UIBehaviour)
 public:
  Ref<UITarget> target;
  std::string targetName;  // looked up until there is one of that name
  bool isTrackPositon = true;
  bool isTrackRectSize = false;

 protected:
  void OnLateFrame() override;
};

// Moves its object to another place among its siblings, and back.
class UIToggleSiblingIndex : public Component {
  COMPONENT(UIToggleSiblingIndex, Component)
 public:
  int destinationIndex = 0;
  int _originIndex = -1;  // -1: where it is at the beginning

  void Toggle();
  void DebugToggle();
  bool IsToggled() const { return _isToggled; }

 protected:
  void OnCreated() override;

 private:
  void TakeOrigin();
  bool _isToggled = false;
};

// Hides or destroys its object some time after it was shown.
class ActiveInterval : public Component {
  COMPONENT(ActiveInterval, Component)
 public:
  float DurationTime = 2;
  bool IsDestroy = false;

  void Hide();

 protected:
  void OnEnabled() override;
  void OnDisabled() override;
};

}  // namespace client
