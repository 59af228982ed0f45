#include "slots/framework/ui/layout/resolution_transform.h"

#include <algorithm>

#include "slots/framework/foundation/screen_system.h"

namespace slots {

FIELDS(ResolutionBehaviour, executeType)
METHODS(ResolutionBehaviour, ResetElement, UpdateElement)
FIELDS(ResolutionTransform::Condition, resolution, compareType)
FIELDS(ResolutionTransform::TransformPreset, condition, localPos, localScale)
FIELDS(ResolutionTransform, useLocalPos, originalLocalPos, useLocalScale, originalLocalScale,
       referenceResolution, useInterpolation, destoryWhenEmptyChildren, presets)

namespace {
// To four digits, so that the sizes of one shape are equal.
float CalcAspect(Vec2 size) {
  return size.y == 0 ? 0 : std::nearbyint(size.x / size.y * 10000) / 10000;
}
}  // namespace

float ResolutionTransform::GetAspect() { return CalcAspect(FixedScreenSize::Current().Size()); }

float ResolutionTransform::GetAspectFrom(ResolutionType resolution) {
  switch (resolution) {
    case ResolutionType::L_IPHONE_X: return CalcAspect({2436, 1125});
    case ResolutionType::L_IPHONE: return CalcAspect({1334, 750});
    case ResolutionType::L_16_9: return CalcAspect({16, 9});
    case ResolutionType::L_16_10: return CalcAspect({16, 10});
    case ResolutionType::L_3_2: return CalcAspect({3, 2});
    case ResolutionType::L_4_3: return CalcAspect({4, 3});
    case ResolutionType::P_4_3: return CalcAspect({3, 4});
    case ResolutionType::P_3_2: return CalcAspect({2, 3});
    case ResolutionType::P_16_10: return CalcAspect({10, 16});
    case ResolutionType::P_16_9: return CalcAspect({9, 16});
    case ResolutionType::P_IPHONE: return CalcAspect({750, 1334});
    case ResolutionType::P_IPHONE_X: return CalcAspect({1125, 2436});
    case ResolutionType::UNKNOWN: break;
  }
  return 0;
}

bool ResolutionTransform::IsMatchedCondition(float aspect, const Condition& condition) {
  float wanted = GetAspectFrom(condition.resolution);
  switch (condition.compareType) {
    case ComparisonType::Greater: return aspect > wanted;
    case ComparisonType::Less: return aspect < wanted;
    case ComparisonType::Equal: return aspect == wanted;
    case ComparisonType::GreaterOrEqual: return aspect >= wanted;
    case ComparisonType::LessOrEqual: return aspect <= wanted;
  }
  return false;
}

void ResolutionTransform::OnCreated() {
  if (destoryWhenEmptyChildren && object->ChildCount() == 0) return DestroyNow();
  Base::OnCreated();
}

void ResolutionTransform::UpdateElement(bool force) {
  if (presets.empty()) return AutoScale();
  float aspect = GetAspect();
  if (std::exchange(currentAspect_, aspect) == aspect && !force) return;
  auto preset = std::ranges::find_if(
      presets, [&](const auto& each) { return IsMatchedCondition(aspect, each.condition); });
  if (preset != presets.end())
    UpdateTransform(preset->localPos, preset->localScale);
  else if (useInterpolation)
    Interpolation(aspect);
  else
    ResetElement();
}

void ResolutionTransform::AutoScale() {
  float reference = GetAspectFrom(referenceResolution);
  object->SetLocalScale(originalLocalScale * (reference > 0 ? GetAspect() / reference : 1));
}

void ResolutionTransform::Interpolation(float aspect) {
  float reference = GetAspectFrom(referenceResolution);
  const TransformPreset* preset = FindNearestPreset(aspect > reference);
  if (!preset) return ResetElement();
  float way = GetAspectFrom(preset->condition.resolution) - reference;
  float share = way == 0 ? 0 : Clamp01((aspect - reference) / way);
  UpdateTransform(Lerp(originalLocalPos, preset->localPos, share),
                  Lerp(originalLocalScale, preset->localScale, share));
}

const ResolutionTransform::TransformPreset* ResolutionTransform::FindNearestPreset(
    bool wider) const {
  for (const TransformPreset& preset : presets)
    if (wider ? preset.condition.resolution < referenceResolution
              : preset.condition.resolution > referenceResolution)
      return &preset;
  return nullptr;
}

void ResolutionTransform::UpdateTransform(Vec3 position, Vec3 scale) {
  if (useLocalPos) object->SetLocalPosition(position);
  if (useLocalScale) object->SetLocalScale(scale);
}

}  // namespace slots
