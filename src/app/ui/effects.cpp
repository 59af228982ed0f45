/*
 * Moves, fades and colours objects, mostly from values taken at start and worked out again at each
 * frame. Shaker, Rotate and ClampAngleRange write the object's transform, and the two touch faders
 * turn a position into the alpha of a renderer's material. UIBlends and KETextComponent are
 * modifiers instead: they are handed a material or a mesh and change what is drawn. UIBlends and
 * UnloadCanvasFont also destroy the asset they hold when they go.
 */
#include "app/ui/effects.h"

#include "engine/animation/tween.h"
#include "engine/ui/font.h"
#include "engine/ui/image.h"
#include "engine/ui/mesh.h"

namespace client {

FIELDS(Shaker, shakePower)
METHODS(Shaker, SetShake)
FIELDS(Rotate)
FIELDS(ClampAngleRange, left, right)
FIELDS(ImageRotation, ImgCircle)
FIELDS(DragTouchFade, target, rendererTarget, maxDown)
FIELDS(HandDragTouchFade, rendererTarget, maxDown)
FIELDS(UIBlends, UpperLayer, LowerLayer, Mode)
FIELDS(KETextComponent, Gradient, topColor, bottomColor, space)
FIELDS(UseSpriteList, _sprites)
FIELDS(UnloadCanvasFont, font)

// --- movement -----------------------------------------------------------------------------------

void Shaker::OnCreated() { originPos = object->LocalPosition(); }

void Shaker::OnFrame() {
  if (shakePower <= 0) return;
  // A power of 2 is used up in 0.4 seconds. The max keeps it from passing below 0, so the next
  // line can test for exactly 0.
  shakePower = std::max(0.f, shakePower - 5 * Clock::Delta());
  if (shakePower == 0) return object->SetLocalPosition(originPos);
  const float angle = RandomFloat(0, 2 * std::numbers::pi_v<float>);
  const float distance = std::sqrt(RandomFloat(0, 1)) * shakePower;  // evenly over the disc
  object->SetLocalPosition({std::cos(angle) * distance, std::sin(angle) * distance, originPos.z});
}

void Rotate::OnStarted() { angle = object->Angles(); }
void Rotate::OnFrame() {
  angle.y += 100 * Clock::Delta();
  object->SetAngles(angle);
}

namespace {

// fmod keeps the sign, so -20 stays -20 and needs the full turn added to become 340.
float Wrap(float degrees) {
  const float rest = std::fmod(degrees, 360.f);
  return rest < 0 ? rest + 360 : rest;
}

// Whether an angle comes before another one on the shorter way round.
bool IsBefore(float angle, float other) {
  // Angles must be within 0 to 360 here. On different halves of the circle, the one nearer to its
  // half's end comes first: 350 and 10 become 170 and 10, so 350 is before 10.
  auto half = [](float degrees) { return degrees > 180 ? degrees - 180 : degrees; };
  const bool apart = (angle > 180) != (other > 180);
  return apart ? half(angle) > half(other) : half(angle) < half(other);
}

float ClampAngle(float angle, float min, float max) {
  angle = Wrap(angle);
  min = Wrap(min);
  max = Wrap(max);
  // With limits 340 and 50, an angle of 330 is not after 340 and becomes 340, 60 is not before 50
  // and becomes 50, and 10 stays.
  if (!IsBefore(min, angle)) angle = min;
  return IsBefore(angle, max) ? angle : max;
}

}  // namespace

void ClampAngleRange::OnStarted() {
  trans = object->Position();
  angleMin = object->Angles().z + left;
  angleMax = object->Angles().z + right;
}
void ClampAngleRange::OnFrame() {
  object->SetPosition(trans);
  object->SetAngles({0, 0, ClampAngle(object->Angles().z, angleMin, angleMax)});
}

void ImageRotation::OnEnabled() {
  if (ImgCircle)
    Tween::Rotate(ImgCircle->object, {0, 0, -3600}, 10, Turn::Full).SetEase(Ease::Linear);
}

// --- fading by place ----------------------------------------------------------------------------

void DragTouchFade::OnFrame() {
  // With maxDown 120, a target at x 30 or -30 gives (120 - 30) / 120 = 0.75.
  const float left = maxDown - std::abs(target->Position().x);
  rendererTarget->GetMaterial()->color = {1, 1, 1, maxDown > 0 ? left / maxDown : 0};
}

void HandDragTouchFade::OnFrame() {
  // At 0 or to the left the last colour stays. A maxDown of 0 gives full alpha at once instead of
  // a division by zero.
  if (const float x = object->Position().x; x > 0)
    rendererTarget->GetMaterial()->color = {1, 1, 1, maxDown > 0 ? x / maxDown : 1};
}

// --- colours ------------------------------------------------------------------------------------

Ref<Material> UIBlends::GetModifiedMaterial(Ref<Material> baseMaterial) {
  if (!IsActive() || !GetComponent<Graphic>()) return baseMaterial;
  // Made from the base material of the first call and then reused, while the mode and both layers
  // are written again at each call.
  if (!_material) {
    _material = baseMaterial ? CopyAsset(baseMaterial) : MakeAsset<Material>();
    _material->shader = Resources::Load<Shader>("Shaders/LayerBlend");
  }
  _material->numbers["number"] = static_cast<float>(Mode);
  _material->textures["_source"] = UpperLayer;
  _material->textures["_destination"] = LowerLayer;
  return _material;
}
void UIBlends::OnDestroyed() { DestroyAsset(_material); }

void KETextComponent::ModifyMesh(Mesh& text) const {
  // minmax needs at least one vertex, so the empty check must come first.
  if (!IsActive() || text.vertices.empty() || !Gradient) return;
  const auto [low, high] = std::ranges::minmax(text.vertices, {}, &Vec3::y);
  const float height = high.y - low.y;
  text.colors.resize(text.vertices.size());
  // In a text from y 10 to 30, a vertex at 15 gets the share 0.25. A text without height takes 1.
  for (size_t i = 0; i < text.vertices.size(); ++i)
    text.colors[i] = detail::BlendColor(bottomColor, topColor,
                                        height > 0 ? (text.vertices[i].y - low.y) / height : 1);
}

// --- assets -------------------------------------------------------------------------------------

Ref<Sprite> UseSpriteList::GetSprite(std::string_view name) const {
  const auto found = std::ranges::find(_sprites, name, [](auto& sprite) { return sprite->name; });
  return found == _sprites.end() ? nullptr : *found;
}

void UnloadCanvasFont::OnDestroyed() { DestroyAsset(font); }

}  // namespace client
