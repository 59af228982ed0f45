#pragma once
// Services of the slot screens. Each is made at its first use and lasts until it is released; the
// next use then makes a new one.
#include "slots/framework/types.h"

namespace slots {

template <class T>
class Singleton {
 public:
  virtual ~Singleton() = default;

  static T& Instance() {
    CreateInstance();
    return *RunState<Slot>().instance;
  }
  static void CreateInstance() {
    if (auto& instance = RunState<Slot>().instance; !instance) instance = std::make_unique<T>();
  }
  // Destroys the instance: references to it must not be used afterwards.
  virtual void Release() { RunState<Slot>().instance.reset(); }

 private:
  struct Slot {
    std::unique_ptr<T> instance;
  };
};

// The object that holds all scene-object singletons. It survives the loading of scenes.
struct SingletonRoot {
  static constexpr std::string_view ROOT_NAME = "SingletonObjects";
  static Ref<SceneObject> CreateRoot();
  static Ref<SceneObject> FindOrCreate();
};

// A service that is a component on a scene object of its own:
//
//   class SoundSystem : public GameObjectSingleton<SoundSystem> {
//     COMPONENT(SoundSystem, Component)
template <class T, class Host = Component>
class GameObjectSingleton : public Host {
 public:
  static bool IsActive() { return static_cast<bool>(RunState<Slot>().instance); }
  // Throws NoneError where there is none and the application is quitting.
  static T& Instance() {
    if (!IsActive() && App::IsRunning()) CreateInstance();
    return *RunState<Slot>().instance;
  }
  static void CreateInstance() {
    if (IsActive()) return;
    Ref<SceneObject> own =
        SceneObject::Create(std::string(T::StaticClass().fullName), SingletonRoot::FindOrCreate());
    Ref<T> instance = own->template AddComponent<T>();
    if (!instance) LogError("Fail to " + std::string(T::StaticClass().name) + " Instance");
    RunState<Slot>().instance = instance;
  }
  virtual void OnCreate() {}  // for derived services to call; CreateInstance doesn't
  virtual void Release() {
    RunState<Slot>().instance = {};
    this->object->Destroy();
  }

 private:
  struct Slot {
    Ref<T> instance;
  };
};

}  // namespace slots
