#pragma once
// What the files below the content folder state, and what is made up around it. content/README.md
// has the form of the files and the rules.
#include "engine/asset.h"

namespace engine {

// A mistake in a content file: the text begins with file and line.
class ContentError : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

class Content {
 public:
  static Content& Current() { return RunState<Content>(); }
  Content();
  ~Content();

  // From the built-in resources or a bundle. Names count from the last "/" on. T is SceneObject for
  // an object template, a component class for that component of one, or an asset class. What
  // content states nowhere is made up if a class has its name, whatever the bundle. Made at first
  // use, then shared; none if there is nothing of that name and type.
  template <class T>
  Ref<T> Load(std::string_view path, std::string_view bundle = {});

  // The original of a template, never active: to be cloned.
  Ref<SceneObject> Template(std::string_view path, std::string_view bundle = {});
  Ref<Asset> FindAsset(std::string_view path, const Class& type, std::string_view bundle = {});

 private:
  std::map<std::string, Ref<SceneObject>, std::less<>> templates_;
  std::map<std::string, std::unique_ptr<Asset>, std::less<>> assets_;
};

template <class T>
Ref<T> Content::Load(std::string_view path, std::string_view bundle) {
  if constexpr (std::is_same_v<T, SceneObject>) {
    return Template(path, bundle);
  } else if constexpr (std::derived_from<T, Asset>) {
    return static_cast<T*>(FindAsset(path, T::StaticClass(), bundle).Get());
  } else {
    Ref<SceneObject> found = Template(path, bundle);
    return found ? found->GetComponent<T>() : Ref<T>();
  }
}

}  // namespace engine
