#pragma once
#include "slots/framework/types.h"

namespace slots {

// Known shapes of screens; the wider ones have the lower numbers.
enum class ResolutionType {
  UNKNOWN = 0,
  L_IPHONE_X = 100,
  L_IPHONE,
  L_16_9,
  L_16_10,
  L_3_2,
  L_4_3,
  P_4_3 = 200,
  P_3_2,
  P_16_10,
  P_16_9,
  P_IPHONE,
  P_IPHONE_X
};
ENUM_NAMES(ResolutionType, UNKNOWN, L_IPHONE_X, L_IPHONE, L_16_9, L_16_10, L_3_2, L_4_3, P_4_3,
           P_3_2, P_16_10, P_16_9, P_IPHONE, P_IPHONE_X)
enum class ComparisonType { Greater, Less, Equal, GreaterOrEqual, LessOrEqual };
ENUM_NAMES(ComparisonType, Greater, Less, Equal, GreaterOrEqual, LessOrEqual)
enum class ExecuteType { Manual = 0, WhenCreated = 1, WhenStarted = 2, EveryFrame = 10 };
ENUM_NAMES(ExecuteType, Manual, WhenCreated, WhenStarted, EveryFrame)

// Base of the components that adapt to the screen's aspect, at the time that `executeType` names.
class ResolutionBehaviour : public Component {
  COMPONENT(ResolutionBehaviour, Component)
 public:
  struct Condition {
    RECORD(Condition)
    ResolutionType resolution = ResolutionType::UNKNOWN;
    ComparisonType compareType = ComparisonType::Greater;
  };

  ExecuteType executeType = ExecuteType::Manual;

  virtual void ResetElement() {}
  virtual void UpdateElement(bool force) = 0;  // without `force`, only if the screen has changed

  // The screen size that layouts are computed for: the real one, unless it is fixed.
  static Vec2 CurrentScreenSize();
  static void SetFixedScreenSize(float width, float height);
  static void ClearFixedScreenSize() { SetFixedScreenSize(0, 0); }
  static bool IsValidFixedScreenSize();

  // Width to height, rounded to four decimals so that sizes of one shape compare equal.
  static float CalcAspect(float width, float height);
  static float GetAspect();                               // of CurrentScreenSize
  static float GetAspectFrom(ResolutionType resolution);  // 0 for an unknown one
  static bool IsMatchedCondition(float aspect, const Condition& condition);
  static bool IsMatchedCondition(ResolutionType current, const Condition& condition);

  static ResolutionType GetResolutionType();  // of CurrentScreenSize
  static ResolutionType GetResolutionType(float width, float height);
  static ResolutionType GetResolutionTypeFromRatio(float aspect);
  static ResolutionType GetLandscapeResolutionType(float aspect);
  static ResolutionType GetPortraitResolutionType(float aspect);

 protected:
  void OnCreated() override { UpdateAt(ExecuteType::WhenCreated); }
  void OnStarted() override { UpdateAt(ExecuteType::WhenStarted); }
  void OnFrame() override { UpdateAt(ExecuteType::EveryFrame); }

 private:
  void UpdateAt(ExecuteType time) {
    if (executeType == time) UpdateElement(false);
  }
};

// Places and scales its object by the shape of the screen: as the first preset that fits says, else
// on the way to the nearest one, or as it was. Without presets it grows with the width.
class ResolutionTransform : public ResolutionBehaviour {
  COMPONENT(ResolutionTransform, ResolutionBehaviour)
 public:
  struct TransformPreset {
    RECORD(TransformPreset)
    ResolutionBehaviour::Condition condition;
    Vec3 localPos, localScale{1, 1, 1};
  };

  bool useLocalPos = true, useLocalScale = true;
  Vec3 originalLocalPos, originalLocalScale{1, 1, 1};
  ResolutionType referenceResolution = ResolutionType::UNKNOWN;  // that of the original placement
  bool useInterpolation = false;
  bool destoryWhenEmptyChildren = true;  // removes itself from an object without children
  std::vector<TransformPreset> presets;
  ResolutionType currentResolution = ResolutionType::UNKNOWN;  // at the last update

  void UpdateElement(bool force) override;
  void ResetElement() override;
  void AutoScale();
  void Interpolation();
  void UpdateTransform(const TransformPreset& preset);
  const TransformPreset* FindPreset() const;  // the first that the screen meets, or none
  // The first that is wider (-1) or narrower (+1) than the reference, or none.
  const TransformPreset* FindNearestPreset(int aspectDirection) const;

 protected:
  void OnCreated() override;

 private:
  float currentAspect_ = 0;
};

}  // namespace slots
