#pragma once
// Placing objects, and fitting a scene's canvas to the device.

#include "app/hub/context_manager.h"
#include "app/hub/managers.h"
#include "app/navigation/scene_root.h"

namespace client::Utils::UI {

// Puts the object under the parent, at its origin, and returns it.
Ref<SceneObject> SetPrefab(Ref<SceneObject> object, Ref<SceneObject> parent, int siblingIndex = 0,
                           bool isActive = true);

// The first of that component, on an object of that name if one is given. Recursive: in the whole
// hierarchy, the object itself first; else among its children.
template <class T>
Ref<T> FindChild(Ref<SceneObject> object, std::string_view name = {}, bool recursive = false,
                 bool includeInactive = false) {
  if (!object) return {};
  if (recursive) {
    for (const Ref<T>& found : object->GetComponentsInChildren<T>(includeInactive))
      if (name.empty() || found->object->name == name) return found;
    return {};
  }
  for (SceneObject* child : object->Children())
    if (name.empty() || child->name == name)
      if (Ref<T> found = child->GetComponent<T>()) return found;
  return {};
}
Ref<SceneObject> FindChild(Ref<SceneObject> object, std::string_view name, bool recursive = false,
                           bool includeInactive = false);

// On the object of the current scene's root.
template <class T>
Ref<T> GetSceneRootComponent() {
  Ref<SceneRootBase> root = Managers::Context().SceneRoot;
  return root ? root->object->GetComponent<T>() : Ref<T>();
}

// What is left of a width on screens more than twice as wide as high; 1 on all others.
float GetScreenRatio(float width, float height);
// Decides whether the screen's width or its height counts, for the canvas and for the options.
void Set_BaseCanvas_Option(Ref<Canvas> canvas, bool pixelPerfect = false);
bool SetCanvasScale(Ref<SceneObject> canvas);
bool SetCanvasScale(Ref<CanvasScaler> scaler);

Ref<Sprite> ConverTextureToSprite(Ref<Texture> texture);
Ref<Sprite> ConverSprite(Ref<Object> textureOrSprite);
Ref<Texture> ConverTexture(Ref<Object> textureOrSprite);

}  // namespace client::Utils::UI
