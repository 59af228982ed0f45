#pragma once
#include "slots/legacy/design/finder_id.h"

namespace client::legacy {

class ReelManager;
class SlotGameBottomUICanvasButtons;

// Binds the design of a newer machine to the components of its scene, by the FinderID tags of the
// design's objects. Afterwards other code can look these objects up here.
class SlotMachineFinder : public Component {
  COMPONENT(SlotMachineFinder, Component)
 public:
  using OBJECT_ID = FinderID::OBJECT_ID;

  int version = 9;  // of the designs that it understands
  Ref<Text> versionText;
  Ref<ReelManager> mainReelManager, freeReelManager;

  bool FinderInit();          // false: the design lacks what it can't do without
  void RefreshVerisonText();  // adds the version of the server's data

  Ref<SceneObject> FindTarget(OBJECT_ID id) const;  // the first one
  // These log an id that no object has.
  template <class T>
  Ref<T> FindTarget(OBJECT_ID id) const {
    Ref<SceneObject> target = FindOrLog(id);
    return target ? target->GetComponent<T>() : nullptr;
  }
  template <class T>
  std::vector<Ref<T>> FindTargets(OBJECT_ID id) const {  // also below it
    Ref<SceneObject> target = FindOrLog(id);
    return target ? target->GetComponentsInChildren<T>() : std::vector<Ref<T>>();
  }
  // The scene's one; added to the object where there is none yet.
  Ref<SlotGameBottomUICanvasButtons> GetSlotGameBottomUICanvasButtons(SceneObject& holder);

 private:
  class Binder;
  Ref<SceneObject> FindOrLog(OBJECT_ID id) const;
  void Rot_SetType();

  std::vector<Ref<FinderID>> designObjects;  // by id
  Ref<SceneObject> displayHelpVersion;
};

}  // namespace client::legacy
