#pragma once
// One instance per run, made at its first use.

#include "app/base/log.h"
#include "engine/content/assets.h"

namespace client {

// A component that outlives scenes: class MyInfo : public MonoSingleton<MyInfo>. One that a loaded
// scene holds already is used as it is and ends with its scene; the next use then makes a new one.
template <class T>
class MonoSingleton : public Component {
 public:
  static T& Instance();
  static bool IsCreate() { return static_cast<bool>(Registered()); }
  static void Terminate() {
    if (Ref<T> instance = Registered()) instance->object->DestroyNow();
  }

 protected:
  // Only for an instance that was made here, not for one found in a scene.
  virtual void OnCreateInstance() {}

 private:
  struct Slot {
    Ref<T> instance;
  };
  static Ref<T>& Registered() { return RunState<Slot>().instance; }
};

// A plain object, made at its first use from any thread: class GlobalLog : public
// Singleton<GlobalLog>.
template <class T>
class Singleton {
 public:
  static T& Instance() { return RunState<T>(); }
};

// A component that registers itself when it is created; the first one counts.
template <class T>
class SingletonForGameObject : public Component {
 public:
  static Ref<T> Instance() { return RunState<Slot>().instance; }

 protected:
  virtual void Init() {}
  virtual void Term() {}
  void OnCreated() override {
    if (Instance()) return;
    RunState<Slot>().instance = static_cast<T*>(this);
    Init();
    object->KeepOnLoad();
    App::Current().OnQuit.Add(this, [this] { Term(); });
  }

 private:
  struct Slot {
    Ref<T> instance;
  };
};

// A data asset of which the built-in resources hold one. Instance throws if they hold none, and
// takes the first if they hold several.
template <class T>
class SingletonScriptatbleObject : public Asset {
 public:
  static T& Instance() {
    Ref<T>& instance = RunState<Slot>().instance;
    if (instance) return *instance;
    std::vector<Ref<T>> all = Resources::LoadAll<T>();
    if (all.size() > 1)
      DebugLog::KELog("Multiple instance of the singleton scriptableobject font in the resource.");
    // LoadAll finds only what content states; a generated asset is named after its class.
    instance = all.empty() ? Resources::Load<T>(T::StaticClass().name) : all.front();
    if (!instance)
      throw std::runtime_error(
          "Cound not find any singleton scriptable object instance in the resource.");
    return *instance;
  }

 private:
  struct Slot {
    Ref<T> instance;
  };
};

// ------------------------------------------------------------------------------------------------

template <class T>
T& MonoSingleton<T>::Instance() {
  Ref<T>& instance = Registered();
  if (instance) [[likely]]
    return *instance;
  // During shutdown, destruction callbacks must not make a singleton again.
  if (!App::IsRunning()) engine::detail::ThrowNone(TypeName<T>());
  instance = World::Current().FindComponent<T>();
  if (!instance) {
    Ref<SceneObject> object =
        SceneObject::Create("(singleton) " + std::string(T::StaticClass().name));
    object->KeepOnLoad();
    Ref<T> made = object->AddComponent<T>();
    Registered() = made;
    static_cast<MonoSingleton&>(*made).OnCreateInstance();
    return *made;
  }
  return *instance;
}

}  // namespace client
