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

// What follows the shape of the screen, at the time that content says.
class ResolutionBehaviour : public Component {
  COMPONENT(ResolutionBehaviour, Component)
 public:
  ExecuteType executeType = ExecuteType::Manual;

  virtual void ResetElement() {}
  virtual void UpdateElement(bool force) = 0;  // otherwise only if the screen has changed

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
  struct Condition {
    RECORD(Condition)
    ResolutionType resolution = ResolutionType::UNKNOWN;
    ComparisonType compareType = ComparisonType::Greater;
  };
  struct TransformPreset {
    RECORD(TransformPreset)
    ResolutionTransform::Condition condition;
    Vec3 localPos, localScale{1, 1, 1};
  };

  bool useLocalPos = true, useLocalScale = true;
  Vec3 originalLocalPos, originalLocalScale{1, 1, 1};
  ResolutionType referenceResolution = ResolutionType::UNKNOWN;  // that of the original placement
  bool useInterpolation = false;
  bool destoryWhenEmptyChildren = true;  // takes itself away where there is nothing to place
  std::vector<TransformPreset> presets;

  void UpdateElement(bool force) override;
  void ResetElement() override { UpdateTransform(originalLocalPos, originalLocalScale); }

  // Width to height of the screen, or of the size that it is fixed to.
  static float GetAspect();
  static float GetAspectFrom(ResolutionType resolution);  // 0: unknown
  static bool IsMatchedCondition(float aspect, const Condition& condition);

 protected:
  void OnCreated() override;

 private:
  void AutoScale();
  void Interpolation(float aspect);
  const TransformPreset* FindNearestPreset(bool wider) const;
  void UpdateTransform(Vec3 position, Vec3 scale);

  float currentAspect_ = 0;
};

}  // namespace slots
