/*
 * Helpers that place and find scene objects, turn textures and sprites into each other, and fit
 * canvases to the device. The fit compares the device's width divided by its height with the
 * configured Screen_Rate: a narrower device matches the width, any other the height.
 * Set_BaseCanvas_Option stores that choice in the settings and sets up the whole canvas, while
 * SetCanvasScale works the choice out again and touches the scaler alone.
 */
#include "app/ui/ui_util.h"

#include "app/base/log.h"
#include "app/data/config.h"
#include "app/data/settings_datas.h"
#include "app/device/platform.h"
#include "app/device/publisher.h"
#include "app/hub/data.h"
#include "app/hub/my_info.h"
#include "engine/content/assets.h"
#include "engine/core/screen.h"
#include "engine/ui/canvas.h"

namespace client::Utils::UI {

Ref<SceneObject> SetPrefab(Ref<SceneObject> object, Ref<SceneObject> parent, int siblingIndex,
                           bool isActive) {
  if (!object) {
    DebugLog::KELog("creatPrefab null !!!");
    return {};
  }
  if (parent) object->SetParent(parent);
  // Follows SetParent, because the index counts among the children of the new parent.
  object->SetSiblingIndex(siblingIndex);
  object->SetLocalPosition({});
  // Only ever switches off: an object that is already inactive stays so even with `isActive` true.
  if (!isActive) object->SetActive(false);
  return object;
}

namespace {
// Searches depth first, so a match deep below the first child wins over the second child itself.
// Without `includeInactive`, an inactive object hides everything below it.
Ref<SceneObject> FindBelow(SceneObject& at, std::string_view name, bool includeInactive) {
  if (!at.IsActive() && !includeInactive) return {};
  if (name.empty() || at.name == name) return at;
  for (SceneObject* child : at.Children())
    if (Ref<SceneObject> found = FindBelow(*child, name, includeInactive)) return found;
  return {};
}
}  // namespace

// An empty name matches anything: the object itself when recursive, else its first child.
// `includeInactive` counts only for the recursive search; direct children are found either way.
Ref<SceneObject> FindChild(Ref<SceneObject> object, std::string_view name, bool recursive,
                           bool includeInactive) {
  if (!object) return {};
  if (recursive) return FindBelow(*object, name, includeInactive);
  for (SceneObject* child : object->Children())
    if (name.empty() || child->name == name) return child;
  return {};
}

// For 1920 by 1080 and a safe area of 2200 by 1000, `area` is 2.2 and the result 1.78 / 2.2, about
// 0.81. A safe area of exactly 2 to 1 still gives 1.
float GetScreenRatio(float width, float height) {
  const Rect safe = Screen::Current().SafeArea();
  const float area = safe.width / safe.height;
  return area > 2 ? width / height / area : 1;
}

namespace {

float DeviceRatio() {
  PlatformBase& device = Managers::Publisher().CurrentPlatform();
  return static_cast<float>(device.GetWidth()) / static_cast<float>(device.GetHeight());
}

float MatchFor(Kavrin::SCREEN_FIX_MODE mode) {
  switch (mode) {
    case Kavrin::SCREEN_FIX_MODE::MODE_WIDTH: return 0;
    case Kavrin::SCREEN_FIX_MODE::MODE_HEIGHT: return 1;
    default: return 0.5f;
  }
}

}  // namespace

void Set_BaseCanvas_Option(Ref<Canvas> canvas, bool pixelPerfect) {
  const ConfigDatas& config = Managers::Data().Config();
  SettingsDatas& settings = Managers::Data().Settings();
  // Stored before the canvas is checked, so a call without a canvas still updates the settings.
  // With a Screen_Rate of 1.78, a device of 1.33 gets MODE_WIDTH and one of 2.17 MODE_HEIGHT.
  settings.ScreenFixMode = DeviceRatio() < config.Screen_Rate()
                               ? Kavrin::SCREEN_FIX_MODE::MODE_WIDTH
                               : Kavrin::SCREEN_FIX_MODE::MODE_HEIGHT;
  if (!canvas) return;
  // Without the caller's wish, pixel-perfect drawing needs both a game room and the high render
  // mode.
  canvas->pixelPerfect =
      pixelPerfect || (MyInfo::Instance().IsGameRoom() &&
                       settings.ScreenRenderMode == Kavrin::RENDER_MODE::MODE_HIGH);
  canvas->object->SetPosition({});
  if (auto scaler = canvas->GetComponent<CanvasScaler>()) {
    scaler->uiScaleMode = ScaleMode::ScaleWithScreenSize;
    scaler->referenceResolution = {config.Screen_Width, config.Screen_Height};
    scaler->screenMatchMode = ScreenMatchMode::MatchWidthOrHeight;
    scaler->matchWidthOrHeight = MatchFor(settings.ScreenFixMode);
  }
}

bool SetCanvasScale(Ref<SceneObject> canvas) {
  return canvas && SetCanvasScale(canvas->GetComponent<CanvasScaler>());
}
bool SetCanvasScale(Ref<CanvasScaler> scaler) {
  // Also the answer for an object without a scaler, as the overload above passes on what it finds.
  if (!scaler) return false;
  scaler->matchWidthOrHeight = DeviceRatio() < Managers::Data().Config().Screen_Rate() ? 0 : 1;
  return true;
}

Ref<Sprite> ConverTextureToSprite(Ref<Texture> texture) {
  if (!texture) return {};
  Ref<Sprite> sprite = Sprite::Of(texture);
  sprite->pivot = {};
  return sprite;
}
// A texture gets a new sprite around it, and a sprite comes back as it is. Null or an object of
// another type gives null, because the cast fails.
Ref<Sprite> ConverSprite(Ref<Object> textureOrSprite) {
  if (auto* texture = dynamic_cast<Texture*>(textureOrSprite.Get()))
    return ConverTextureToSprite(texture);
  return dynamic_cast<Sprite*>(textureOrSprite.Get());
}
Ref<Texture> ConverTexture(Ref<Object> textureOrSprite) {
  if (auto* sprite = dynamic_cast<Sprite*>(textureOrSprite.Get())) return sprite->texture;
  return dynamic_cast<Texture*>(textureOrSprite.Get());
}

}  // namespace client::Utils::UI
