#include "slots/framework/foundation/extensions.h"

#include "engine/animation/animator.h"
#include "engine/animation/animator_controller.h"
#include "engine/animation/tween.h"
#include "engine/content/assets.h"
#include "engine/platform/device.h"
#include "engine/text/format.h"
#include "engine/ui/camera.h"
#include "engine/ui/image.h"
#include "engine/ui/layers.h"

namespace slots {

FIELDS(RangeValue, min, max)

// --- conversions

Float2 LudraExtensions::ToFloat2(std::span<const float> v) {
  return v.size() < 2 ? Float2{} : Float2{v[0], v[1]};
}
Float3 LudraExtensions::ToFloat3(std::span<const float> v) {
  return v.size() < 3 ? Float3{} : Float3{v[0], v[1], v[2]};
}
Float5 LudraExtensions::ToFloat5(std::span<const float> v) {
  return v.size() < 5 ? Float5{} : Float5{v[0], v[1], v[2], v[3], v[4]};
}
Float6 LudraExtensions::ToFloat6(std::span<const float> v) {
  return v.size() < 6 ? Float6{} : Float6{v[0], v[1], v[2], v[3], v[4], v[5]};
}
Vec2 LudraExtensions::ToVector2(std::span<const float> v) {
  return v.size() < 2 ? Vec2{} : Vec2{v[0], v[1]};
}

namespace {
float InRadians(float degrees) { return degrees * std::numbers::pi_v<float> / 180; }
}  // namespace

Vec3 LudraExtensions::ToHorizontalVector(float degrees) {
  return {std::cos(InRadians(degrees)), 0, std::sin(InRadians(degrees))};
}

// --- scene objects and cameras

void LudraExtensions::ToLayer(SceneObject& object, int layer) {
  object.layer = layer;
  for (SceneObject* child : object.Children()) ToLayer(*child, layer);
}
void LudraExtensions::ToLayer(SceneObject& object, std::string_view layerName) {
  ToLayer(object, Layers::Number(layerName));
}

bool LudraExtensions::StartsWith(std::string_view finding, const std::vector<std::string>& values) {
  return std::ranges::any_of(values, [&](const auto& each) { return finding.starts_with(each); });
}
Ref<SceneObject> LudraExtensions::FindInParent(Ref<SceneObject> target,
                                               const std::vector<std::string>& startNames) {
  while (target && !StartsWith(target->name, startNames)) target = target->Parent();
  return target;
}

void LudraExtensions::CopyToClipboard(std::string text) {
  Device::Current().clipboard = std::move(text);
}

Vec2 LudraExtensions::ClippingSizeOfOrthographic(Ref<Camera> camera, Vec2 defaultSize) {
  return camera ? Vec2{camera->Aspect(), 1} * (2 * camera->orthographicSize) : defaultSize;
}
Vec2 LudraExtensions::ClippingSizeOfPerspective(Ref<Camera> camera, float distance,
                                                Vec2 defaultSize) {
  if (!camera) return defaultSize;
  return Vec2{camera->Aspect(), 1} * (2 * std::tan(InRadians(camera->fieldOfView / 2)) * distance);
}

// --- animators

void LudraExtensions::SetTriggerDistinct(Animator& animator, std::string_view name) {
  if (!IsStateName(animator, name)) animator.SetTrigger(name);
}
bool LudraExtensions::IsStateName(Animator& animator, std::string_view name) {
  return animator.CurrentState().IsName(name);
}
bool LudraExtensions::HasParameter(const Animator& animator, std::string_view paramName) {
  return !paramName.empty() && animator.HasParameter(paramName);
}

void LudraExtensions::ResetAllTriggers(Animator& animator) {
  if (!animator.Controller()) return;
  for (const std::string& name : animator.Controller()->ParameterNames())
    animator.ResetTrigger(name);
}

// --- rectangles and images

void LudraExtensions::FullArea(SceneObject& rect) {
  rect.SetPivot({0.5f, 0.5f});
  rect.SetAnchors({0, 0}, {1, 1});
  rect.SetOffsets({}, {});
}

Rect LudraExtensions::GetWorldRect(const SceneObject& rect) {
  Vec3 corner = rect.WorldCorners()[0];
  Vec2 size = rect.Size() * Vec2(rect.LossyScale());
  return {corner.x, corner.y, size.x, size.y};
}

void LudraExtensions::SetPicture(Image& image, Ref<Sprite> sprite) {
  image.color = {1, 1, 1, 0};
  image.sprite = sprite;
  if (!sprite) return;
  Tween::Fade(Ref<Image>(image), 1, 0.3);
  ScaleToFit(image, *sprite);
}

void LudraExtensions::ScaleToFit(Image& image, const Sprite& sprite) {
  auto [shorter, longer] = std::minmax(sprite.rect.width, sprite.rect.height);
  float scale = shorter > 0 ? longer / shorter : 1;
  image.preserveAspect = true;
  image.object->SetLocalScale({scale, scale, 1});
}
void LudraExtensions::ScaleToFit(Image& image, float targetSize) {
  if (!image.sprite) return;
  float longer = std::max(image.sprite->rect.width, image.sprite->rect.height);
  float scale = longer > 0 ? targetSize / longer : 1;
  image.SetNativeSize();
  image.preserveAspect = true;
  image.object->SetLocalScale({scale, scale, 1});
}

// --- gradients

namespace {
bool IsSameColor(Color a, Color b) {
  auto square = [](float value) { return value * value; };
  return square(a.r - b.r) + square(a.g - b.g) + square(a.b - b.b) + square(a.a - b.a) < 1e-10f;
}
}  // namespace

bool LudraExtensions::Compare(const Gradient& gradient, const Gradient& otherGradient) {
  auto isSameKey = [](const Gradient::ColorKey& a, const Gradient::ColorKey& b) {
    return a.time == b.time && IsSameColor(a.color, b.color);
  };
  return gradient.alphaKeys == otherGradient.alphaKeys &&
         std::ranges::equal(gradient.colorKeys, otherGradient.colorKeys, isSameKey);
}

bool LudraExtensions::QuickCompare(const Gradient& gradient, const Gradient& otherGradient,
                                   int testInterval) {
  for (int i = 0; i < testInterval; ++i) {
    float time = static_cast<float>(i) / static_cast<float>(std::max(testInterval - 1, 1));
    if (!IsSameColor(gradient.Evaluate(time), otherGradient.Evaluate(time))) return false;
  }
  return true;
}

// --- remaining times

namespace {
std::string InColons(int64_t seconds) {
  return Format("{0:00}:{1:00}:{2:00}", seconds / 3600, seconds / 60 % 60, seconds % 60);
}
}  // namespace

std::string LudraExtensions::ToHMS(int64_t seconds) {
  if (seconds >= 3600)
    return Format("{0}h {1}m {2}s", seconds / 3600, seconds / 60 % 60, seconds % 60);
  if (seconds >= 60) return Format("{0}m {1}s", seconds / 60, seconds % 60);
  return seconds > 0 ? Format("{0}s", seconds) : "";
}

std::string LudraExtensions::ToSummeryDHM(int64_t seconds, int unitCount) {
  std::string text;
  for (auto [value, unit] : {std::pair(seconds / 86400, "d"), std::pair(seconds / 3600 % 24, "h"),
                             std::pair(seconds / 60 % 60, "m")}) {
    if (value <= 0 || unitCount-- <= 0) continue;
    if (!text.empty()) text += ' ';
    text += std::to_string(value) + unit;
  }
  return text;
}

std::string LudraExtensions::ToNDaysLeft(int64_t seconds) {
  seconds = std::max<int64_t>(seconds, 0);
  return seconds >= 86400 ? Format("{0}DAYS LEFT", seconds / 86400) : InColons(seconds);
}

std::string LudraExtensions::ToSummaryDHMS(int64_t seconds, std::string_view endMessage) {
  if (seconds >= 2 * 86400) return ToSummeryDHM(seconds, 2);
  if (seconds > 0 || endMessage.empty()) return InColons(std::max<int64_t>(seconds, 0));
  return std::string(endMessage);
}

std::string LudraExtensions::ToBoosterRewardHM(int minute) {
  return minute >= 120 ? Format("{0}h", minute / 60) : Format("{0}min", minute);
}

}  // namespace slots
