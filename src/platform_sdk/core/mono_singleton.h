#pragma once
// The platform's components that live for the whole run, each on an object of its own. One that a
// scene holds already is used as it is.

namespace vyrex {

template <class T>
class MonoSingleton : public engine::Component {
 public:
  static T& Instance() {
    engine::Ref<T>& instance = Registered();
    if (!instance) instance = engine::World::Current().FindComponent<T>();
    if (!instance) {
      auto object =
          engine::SceneObject::Create("vyrex.Client." + std::string(T::StaticClass().name));
      object->KeepOnLoad();
      object->template AddComponent<T>();  // registers itself
    }
    return *instance;
  }

 protected:
  void OnCreated() override {
    if (!Registered()) Registered() = static_cast<T*>(this);
  }

 private:
  struct Slot {
    engine::Ref<T> instance;
  };
  static engine::Ref<T>& Registered() { return engine::RunState<Slot>().instance; }
};

}  // namespace vyrex
