#pragma once

namespace client::zq {

// The one component of its class in the loaded scenes. None while no scene has one: it is never
// made on demand.
template <class T>
class SceneSingleton : public Component {
 public:
  static Ref<T> Instance() {
    Ref<T>& instance = RunState<Slot>().instance;
    if (!instance) instance = World::Current().FindComponent<T>();
    return instance;
  }
  static void Terminate() {
    if (Ref<T> instance = RunState<Slot>().instance) instance->object->DestroyNow();
  }

 protected:
  // For classes where the end of any of them is the end of the one in use.
  static void EndTogether() {
    if (!App::IsRunning()) return;
    if (Ref<T> instance = std::exchange(RunState<Slot>().instance, {})) instance->object->Destroy();
  }

 private:
  struct Slot {
    Ref<T> instance;
  };
};

// One that has to be there.
template <class T>
class zqMonoSingleton : public SceneSingleton<T> {
 public:
  static T& Instance() {
    if (Ref<T> instance = SceneSingleton<T>::Instance()) return *instance;
    throw std::runtime_error("Cannot find Singleton Object(" + std::string(TypeName<T>()) + ")");
  }

 protected:
  void OnDestroyed() override { SceneSingleton<T>::EndTogether(); }
};

}  // namespace client::zq
