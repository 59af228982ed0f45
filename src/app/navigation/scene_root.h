#pragma once

namespace client {

// What a scene is entered with. The navigator hands it to the scene's root.
struct ISceneParam {
  virtual ~ISceneParam() = default;
};

// Base of every scene's root. It calls Ready once its scene is set up: until then the loading
// screen stays and no messages are dispatched.
class SceneRootBase : public Component {
  COMPONENT(SceneRootBase, Component)
 public:
  std::shared_ptr<ISceneParam> SceneParam;

  // None where the scene was entered with another parameter, or none.
  template <class T>
  std::shared_ptr<T> GetSceneParam() const {
    return std::dynamic_pointer_cast<T>(SceneParam);
  }
  void Ready();

  virtual Routine SetUp();  // begun in the first frame
  virtual void LoadSound() {}
  virtual Routine LoadResources();

 protected:
  void OnCreated() override;  // overrides call it first
  void OnStarted() override;
};

}  // namespace client
