/*
 * Bends the vertical reel around a drum. The base class keeps working with distances along a
 * straight line; SetSymbolLocalPosition wraps such a distance onto the arc, and CalculatePositionY
 * unwraps it. Both depend on radius and on the arc length that is computed before the base class
 * places symbols.
 */
#include "slots/framework/reels/vertical_reel_3d.h"

#include "slots/framework/reels/symbols/symbol.h"

namespace slots {

FIELDS(VerticalReel3D, radius, arcAngle, roationFactor, orderType)

namespace {
constexpr float kRadian = std::numbers::pi_v<float> / 180;
float Degrees(float y, float x) { return std::atan2(y, x) / kRadian; }
}  // namespace

void VerticalReel3D::CalculateCircumferenceQuater() {
  // Length of the arc from the front to one end: about 7.85 for a radius of 5 and 90 degrees.
  circumferenceQuater_ = arcAngle * kRadian * radius;
}
void VerticalReel3D::OnSlotMachineStart() {
  CalculateCircumferenceQuater();
  Base::OnSlotMachineStart();
}
Routine VerticalReel3D::OnIdleState() {
  // Has to precede the base call, which places symbols by this length; a radius or angle changed
  // between spins takes effect here.
  CalculateCircumferenceQuater();
  return Base::OnIdleState();
}

// Around the drum, and from the end of the arc on straight back.
void VerticalReel3D::SetSymbolLocalPosition(Ref<Symbol> symbol, float distance) {
  float onArc = std::clamp(distance, -circumferenceQuater_, circumferenceQuater_);
  Vec3 position = CalculatePositionByAngle(CalculateAngleByDistance(onArc));
  float tilt = distance < 0 ? -90 : 90;
  if (distance == onArc) tilt = CalculateRotation(position.z, position.y, radius, 0);
  // What exceeds the arc goes into depth. With radius 5 and 90 degrees, a distance of 9 gives y 5
  // and z 6.15, which CalculatePositionY turns back into 9.
  position.z += std::abs(distance - onArc);
  symbol->object->SetLocalPosition(position);
  symbol->object->SetAngles({tilt, 0, 0});
  SetSortingOrder(orderType, symbol, position.y);
}

float VerticalReel3D::CalculatePositionY(Vec3 localPosition) const {
  // The exact front would otherwise come out as an angle of 360 and so as a full turn away.
  if (localPosition == Vec3()) return 0;
  float behind = localPosition.z - radius;
  if (behind > 0)
    return localPosition.y < 0 ? -behind - circumferenceQuater_ : behind + circumferenceQuater_;
  float angle = CalculateAngleByPosition(localPosition, true);
  // Above the front the angle counts down from 360: at radius 5, 330 degrees means 30 upwards, a
  // distance of about 2.62.
  return radius * kRadian * (localPosition.y > 0 ? 360 - angle : -angle);
}

float VerticalReel3D::CalculateAngleByPosition(Vec3 position, bool convertAbs) const {
  float angle = Degrees(position.y, position.z - radius) + 180;
  return convertAbs ? AbsAngle(angle) : angle;
}
float VerticalReel3D::CalculateAngleByDistance(float distance, bool convertAbs) const {
  float angle = -distance / (radius * kRadian);
  return convertAbs ? AbsAngle(angle) : angle;
}
float VerticalReel3D::CalculateRotation(float z1, float y1, float z2, float y2) const {
  // 0 at the front; with a factor of 1 the tilt equals the angle travelled, so 30 degrees up gives
  // 30.
  return roationFactor * (Degrees(z2 - z1, y2 - y1) - 90);
}
Vec3 VerticalReel3D::CalculatePositionByAngle(float angle) const {
  // The half turn puts angle 0 at the front, where z is 0; z grows to the radius at a quarter
  // turn.
  float turned = (angle + 180) * kRadian;
  return {0, radius * std::sin(turned), radius * std::cos(turned) + radius};
}
float VerticalReel3D::AbsAngle(float angle) {
  while (angle < 0) angle += 360;
  return angle;
}

void VerticalReel3D::SetSortingOrder(SortingOrderType orderType, Ref<Symbol> symbol, float y) {
  if (orderType == SortingOrderType::NONE) return;
  int nearest = static_cast<int>(std::nearbyint(y));
  // Descending puts lower symbols in front, the other order higher ones. Heights that round to the
  // same whole number share an order.
  int order = orderType == SortingOrderType::DESCENDING ? DEFAULT_SORTING_ORDER - nearest
                                                        : nearest + 2 * DEFAULT_SORTING_ORDER;
  for (SymbolVisualGroup& group : symbol->visualGroups)
    for (SymbolVisualElement& element : group.elements) {
      // Written to the elements of all looks, so that it also holds for one shown later.
      element.changeSortingOrder = true;
      element.sortingOrder = order;
    }
}

}  // namespace slots
