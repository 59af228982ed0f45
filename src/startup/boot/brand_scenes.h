#pragma once
// The two scenes before the login: the brand, then the grade screen, behind which the application
// gets ready.
#include "app/navigation/scene_root.h"

namespace client {

class BISceneRoot : public SceneRootBase {
  COMPONENT(BISceneRoot, SceneRootBase)
 public:
  float animationLength = 2.5f;  // seconds

  Routine SetUp() override;
  void SetLocalizationLanguage();
  Routine CorGoOnNextScene();

 protected:
  void OnCreated() override;
};

class GradeSceneRoot : public SceneRootBase {
  COMPONENT(GradeSceneRoot, SceneRootBase)
 public:
  Routine SetUp() override;
  Routine PrepareGameAsync();

 private:
  static Routine Prepare();
};

// A small panel with a close button.
class LogPrintUI : public Component {
  COMPONENT(LogPrintUI, Component)
 public:
  Ref<SceneObject> closeButton, showingPanel;
  void OnClickClose();
};

}  // namespace client
