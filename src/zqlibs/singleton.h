#pragma once

namespace client::zq {

// A component of which the loaded scenes are expected to have one. It is never made on demand.
template <class T>
class zqMonoSingleton : public Component {
 public:
  static T& Instance() {
    Ref<T>& instance = RunState<Slot>().instance;
    if (!instance) instance = World::Current().FindComponent<T>();
    if (!instance)
      throw std::runtime_error("Cannot find Singleton Object(" + std::string(TypeName<T>()) + ")");
    return *instance;
  }

 protected:
  // The end of any of them is the end of the one in use.
  void OnDestroyed() override {
    if (!App::IsRunning()) return;
    if (Ref<T> instance = std::exchange(RunState<Slot>().instance, {})) instance->object->Destroy();
  }

 private:
  struct Slot {
    Ref<T> instance;
  };
};

}  // namespace client::zq
