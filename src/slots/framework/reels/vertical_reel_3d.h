#pragma once
#include "slots/framework/reels/vertical_reel.h"

namespace slots {

// A reel whose symbols ride on a drum that is seen from the front.
class VerticalReel3D : public VerticalReel {
  COMPONENT(VerticalReel3D, VerticalReel)
 public:
  enum class SortingOrderType { NONE, ASCENDING, DESCENDING };
  static constexpr int DEFAULT_SORTING_ORDER = -10;

  float radius = 5;
  float arcAngle = 90;  // how far around the drum they follow it
  float roationFactor = 1;
  SortingOrderType orderType = SortingOrderType::NONE;

  void SetSymbolLocalPosition(Ref<Symbol> symbol, float distance) override;
  float CalculatePositionY(Vec3 localPosition) const override;
  // Angles around the drum, in degrees; they fall as the reel's coordinate rises.
  float CalculateAngleByPosition(Vec3 position, bool convertAbs = false) const;
  float CalculateAngleByDistance(float distance, bool convertAbs = false) const;
  float CalculateRotation(float z1, float y1, float z2, float y2) const;
  Vec3 CalculatePositionByAngle(float angle) const;
  static float AbsAngle(float angle);  // 360 more until it is not below 0
  static void SetSortingOrder(SortingOrderType orderType, Ref<Symbol> symbol, float y);

  void OnSlotMachineStart() override;

 protected:
  Routine OnIdleState() override;

 private:
  void CalculateCircumferenceQuater();

  float circumferenceQuater_ = 0;  // length of the arc
};
ENUM_NAMES(VerticalReel3D::SortingOrderType, NONE, ASCENDING, DESCENDING)

}  // namespace slots
