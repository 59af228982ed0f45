#pragma once
// Objects that belong to one platform or store: these components show or hide them.

#include "app/device/platform.h"

namespace client {

class PlatformGameobject : public Component {
  COMPONENT(PlatformGameobject, Component)
 public:
  using Objects = std::vector<Ref<SceneObject>>;
  Ref<SceneObject> SingleGoogleObject, SingleGameCenterObject, SingleStandaloneObject;
  Objects GoogleObjects, GameCenterObjects, StandaloneObject;

 protected:
  void OnEnabled() override;  // each time: others may have changed the objects meanwhile
};

// Shows what is for Android and leaves the rest as it is.
class PlatformObjectShow : public Component {
  COMPONENT(PlatformObjectShow, Component)
 public:
  std::vector<Ref<SceneObject>> GoogleObjects, GameCenterObjects, StandaloneObject;

 protected:
  void OnCreated() override;
};

// The others hide the object they are on.
class PlatformObjectDisable : public Component {
  COMPONENT(PlatformObjectDisable, Component)
 public:
  std::vector<PlatformBase::PlatformType> platformList;  // where it is hidden
  static bool IsDisable(PlatformBase::PlatformType type);

 protected:
  void OnStarted() override;
};

class PlatformObjectSetActive : public Component {
  COMPONENT(PlatformObjectSetActive, Component)
 public:
  enum Platform : int { Editor = 1, Google = 2, IOS = 4, Standalone = 8 };
  int platform = 0;  // where it stays: Platform, combined with |

 protected:
  void OnCreated() override;
};

class PlatformUnusedButton : public Component {
  COMPONENT(PlatformUnusedButton, Component)
 public:
  bool android = false, ios = true, standalone = false;  // where it is hidden
  bool global = false;

 protected:
  void OnCreated() override;
};

class PlatformGlobalUnusedButton : public Component {
  COMPONENT(PlatformGlobalUnusedButton, Component)
};

}  // namespace client
