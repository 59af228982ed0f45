/*
 * Lays out a reel's symbols around its centre and steps or spins it on demand. SpinTo starts the
 * spin, waits, and then stops on a strip index looked up for the wanted id.
 */
#include "slots/machines/common/wheel_symbol_reel.h"

#include "slots/framework/framework.h"
#include "slots/framework/reels/strips/reel_strip_helper.h"

namespace slots {

FIELDS(WheelSymbolReel)

void WheelSymbolReel::SetPosition() {
  // Five symbols of height 100 give valid limits of 250 and -250, and base limits half a symbol
  // further in, at 200 and -200.
  validTopPositionY = symbolSize.y * static_cast<float>(AllSymbolsLength()) / 2;
  validBottomPositionY = -validTopPositionY;
  baseTopPositionY = validTopPositionY - symbolSize.y / 2;
  baseBottomPositionY = -baseTopPositionY;
}

void WheelSymbolReel::OnInitializeSymbolPosition() {
  for (int index = 0; const Ref<Symbol>& symbol : symbols)
    SetSymbolLocalPosition(symbol, GetSymbolLocalPositionY(index++));
}

Routine WheelSymbolReel::KeepStepping(float stepTime, Curve curve) {
  while (stepTime > 0) co_await MoveReel(-symbolSize.y, stepTime, curve);
}

Routine WheelSymbolReel::SpinTo(std::string id, float duration) {
  StartSpin();
  co_await Seconds(duration);
  StopSpin(ReelStripHelper().FindStopIndexOnReelStrip(reelStrip, {id}));
}

}  // namespace slots
