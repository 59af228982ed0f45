#pragma once
// Services of the slot screens. Plain ones are made at their first use and last for the run; those
// on a scene object last until they are released, and the next use makes a new one.
#include "engine/core/world.h"
#include "slots/framework/types.h"

namespace slots {

template <class T>
class Singleton {
 public:
  static T& Instance() { return RunState<T>(); }
};

// class SoundSystem : public GameObjectSingleton<SoundSystem> { COMPONENT(SoundSystem, Component)
// };
template <class T>
class GameObjectSingleton : public Component {
 public:
  static bool IsActive() { return static_cast<bool>(RunState<Slot>().instance); }
  static T& Instance() {
    Ref<T>& instance = RunState<Slot>().instance;
    if (!instance) {
      if (!App::IsRunning()) engine::detail::ThrowNone(TypeName<T>());
      instance = SceneObject::Create(std::string(T::StaticClass().fullName), Holder())
                     ->template AddComponent<T>();
    }
    return *instance;
  }
  virtual void Release() {
    RunState<Slot>().instance = {};
    object->Destroy();
  }

 private:
  struct Slot {
    Ref<T> instance;
  };
  static Ref<SceneObject> Holder();
};

namespace detail {
Ref<SceneObject> SingletonHolder();  // "SingletonObjects": survives the loading of scenes
}
template <class T>
Ref<SceneObject> GameObjectSingleton<T>::Holder() {
  return detail::SingletonHolder();
}

}  // namespace slots
