/*
 * Turns the screen's aspect into a known shape and places an object to suit it. The static
 * functions of ResolutionBehaviour lead from a size to a rounded aspect, and from there to a
 * ResolutionType or a matched condition. ResolutionTransform::UpdateElement builds on them: the
 * first matching preset wins, else a blend towards another preset, else the original placement. A
 * fixed size, kept in the run's state, stands in for the real screen in all of this and shows with
 * the next update.
 */
#include "slots/framework/ui/layout/resolution_transform.h"

#include "engine/core/screen.h"

namespace slots {

FIELDS(ResolutionBehaviour, executeType)
METHODS(ResolutionBehaviour, ResetElement, UpdateElement)
FIELDS(ResolutionBehaviour::Condition, resolution, compareType)
FIELDS(ResolutionTransform::TransformPreset, condition, localPos, localScale)
FIELDS(ResolutionTransform, useLocalPos, originalLocalPos, useLocalScale, originalLocalScale,
       referenceResolution, useInterpolation, destoryWhenEmptyChildren, presets)

namespace {

struct FixedScreenSize {
  Vec2 size;
};

template <class T>
bool Compares(T value, ComparisonType comparison, T other) {
  switch (comparison) {
    case ComparisonType::Greater: return value > other;
    case ComparisonType::Less: return value < other;
    case ComparisonType::Equal: return value == other;
    case ComparisonType::GreaterOrEqual: return value >= other;
    case ComparisonType::LessOrEqual: return value <= other;
  }
  return false;
}

}  // namespace

Vec2 ResolutionBehaviour::CurrentScreenSize() {
  return IsValidFixedScreenSize() ? RunState<FixedScreenSize>().size : Screen::Current().Size();
}
void ResolutionBehaviour::SetFixedScreenSize(float width, float height) {
  RunState<FixedScreenSize>().size = {width, height};
}
bool ResolutionBehaviour::IsValidFixedScreenSize() {
  return RunState<FixedScreenSize>().size != Vec2{};
}

float ResolutionBehaviour::CalcAspect(float width, float height) {
  // 1920x1080 and 1280x720 both give 1.7778, so ComparisonType::Equal works on these floats. A
  // height of 0 gives 0 and no division.
  return height == 0 ? 0 : std::nearbyint(width / height * 10000) / 10000;
}
float ResolutionBehaviour::GetAspect() {
  Vec2 size = CurrentScreenSize();
  return CalcAspect(size.x, size.y);
}

float ResolutionBehaviour::GetAspectFrom(ResolutionType resolution) {
  switch (resolution) {
    case ResolutionType::L_IPHONE_X: return CalcAspect(2436, 1125);
    case ResolutionType::L_IPHONE: return CalcAspect(1334, 750);
    case ResolutionType::L_16_9: return CalcAspect(16, 9);
    case ResolutionType::L_16_10: return CalcAspect(16, 10);
    case ResolutionType::L_3_2: return CalcAspect(3, 2);
    case ResolutionType::L_4_3: return CalcAspect(4, 3);
    case ResolutionType::P_4_3: return CalcAspect(3, 4);
    case ResolutionType::P_3_2: return CalcAspect(2, 3);
    case ResolutionType::P_16_10: return CalcAspect(10, 16);
    case ResolutionType::P_16_9: return CalcAspect(9, 16);
    case ResolutionType::P_IPHONE: return CalcAspect(750, 1334);
    case ResolutionType::P_IPHONE_X: return CalcAspect(1125, 2436);
    // Its aspect of 0 lies below that of a real screen, so a condition left at its defaults,
    // Greater than UNKNOWN, matches any screen that has a size.
    case ResolutionType::UNKNOWN: break;
  }
  return 0;
}

bool ResolutionBehaviour::IsMatchedCondition(float aspect, const Condition& condition) {
  return Compares(aspect, condition.compareType, GetAspectFrom(condition.resolution));
}
bool ResolutionBehaviour::IsMatchedCondition(ResolutionType current, const Condition& condition) {
  // Hence the swapped operands: on a screen of L_16_9 (102), the condition Greater than L_4_3
  // (105) tests 105 > 102 and holds.
  return Compares(condition.resolution, condition.compareType, current);  // wider types are lower
}

ResolutionType ResolutionBehaviour::GetResolutionType() {
  Vec2 size = CurrentScreenSize();
  return GetResolutionType(size.x, size.y);
}
ResolutionType ResolutionBehaviour::GetResolutionType(float width, float height) {
  // An empty size must stop here, since its aspect of 0 would pass for a very tall portrait
  // screen.
  if (width <= 0 || height <= 0) return ResolutionType::UNKNOWN;
  return GetResolutionTypeFromRatio(CalcAspect(width, height));
}
ResolutionType ResolutionBehaviour::GetResolutionTypeFromRatio(float aspect) {
  return aspect >= 1 ? GetLandscapeResolutionType(aspect) : GetPortraitResolutionType(aspect);
}
ResolutionType ResolutionBehaviour::GetLandscapeResolutionType(float aspect) {
  using enum ResolutionType;
  // The order from wide to narrow matters, as the first shape not wider than the screen is taken:
  // 2.0 is below 2.1653 but above 1.7787, which gives L_IPHONE.
  for (ResolutionType type : {L_IPHONE_X, L_IPHONE, L_16_9, L_16_10, L_3_2})
    if (aspect >= GetAspectFrom(type)) return type;
  return L_4_3;
}
ResolutionType ResolutionBehaviour::GetPortraitResolutionType(float aspect) {
  using enum ResolutionType;
  for (ResolutionType type : {P_IPHONE_X, P_IPHONE, P_16_9, P_16_10, P_3_2})
    if (aspect <= GetAspectFrom(type)) return type;
  return P_4_3;
}

// --- placement by presets

void ResolutionTransform::OnCreated() {
  // Leaves before the base can run an update for WhenCreated on a component that is going away.
  if (destoryWhenEmptyChildren && object->ChildCount() == 0) return DestroyNow();
  Base::OnCreated();
}

void ResolutionTransform::UpdateElement(bool force) {
  if (presets.empty()) return AutoScale();
  float aspect = GetAspect();
  // The exchange stands first so that the aspect is noted even with `force`. currentAspect_ starts
  // at 0, so the first update on a screen with a size goes through.
  if (std::exchange(currentAspect_, aspect) == aspect && !force) return;
  currentResolution = GetResolutionType();
  if (const TransformPreset* preset = FindPreset())
    UpdateTransform(*preset);
  else if (useInterpolation)
    Interpolation();
  else
    ResetElement();
}

void ResolutionTransform::ResetElement() {
  object->SetLocalScale(originalLocalScale);
  object->SetLocalPosition(originalLocalPos);
}

void ResolutionTransform::AutoScale() {
  float reference = GetAspectFrom(referenceResolution);
  // With L_16_9 as the reference, a 4:3 screen gives 1.3333 / 1.7778, about 0.75 of the original
  // scale. An unknown reference has the aspect 0 and leaves the scale as it was.
  object->SetLocalScale(originalLocalScale * (reference > 0 ? GetAspect() / reference : 1));
}

void ResolutionTransform::Interpolation() {
  float aspect = GetAspect(), reference = GetAspectFrom(referenceResolution);
  const TransformPreset* preset = FindNearestPreset(aspect > reference ? -1 : 1);
  if (!preset) return ResetElement();
  float way = GetAspectFrom(preset->condition.resolution) - reference;
  // Towards a narrower preset both differences are negative and the share stays positive: from
  // L_16_9 to L_4_3, a 3:2 screen gives (1.5 - 1.7778) / (1.3333 - 1.7778), about 0.62. Beyond the
  // preset the share is held at 1.
  float share = way == 0 ? 0 : Clamp01((aspect - reference) / way);
  UpdateTransform({.localPos = Lerp(originalLocalPos, preset->localPos, share),
                   .localScale = Lerp(originalLocalScale, preset->localScale, share)});
}

auto ResolutionTransform::FindPreset() const -> const TransformPreset* {
  for (const TransformPreset& preset : presets)
    if (IsMatchedCondition(GetAspect(), preset.condition)) return &preset;
  return nullptr;
}

auto ResolutionTransform::FindNearestPreset(int aspectDirection) const -> const TransformPreset* {
  // The order of the list decides, not the distance, so presets closer to the reference must be
  // listed before those further away.
  for (const TransformPreset& preset : presets)
    if (aspectDirection < 0 ? preset.condition.resolution < referenceResolution
                            : preset.condition.resolution > referenceResolution)
      return &preset;
  return nullptr;
}

void ResolutionTransform::UpdateTransform(const TransformPreset& preset) {
  if (useLocalPos) object->SetLocalPosition(preset.localPos);
  if (useLocalScale) object->SetLocalScale(preset.localScale);
}

}  // namespace slots
