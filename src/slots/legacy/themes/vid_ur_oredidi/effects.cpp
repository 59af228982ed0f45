#include "slots/legacy/themes/vid_ur_oredidi/effects.h"

namespace client::legacy {

FIELDS(VidUrOredidiElectricEffectLookAt)

void VidUrOredidiElectricEffectLookAt::OnFrame() {
  constexpr float kDegrees = 180 / std::numbers::pi_v<float>;
  if (!target) return;
  const auto [x, y, z] = target->Position() - object->Position();
  object->SetAngles({-std::atan2(y, std::hypot(x, z)) * kDegrees, std::atan2(x, z) * kDegrees, 0});
}

}  // namespace client::legacy
