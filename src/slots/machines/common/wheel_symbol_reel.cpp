#include "slots/machines/common/wheel_symbol_reel.h"

#include "slots/framework/framework.h"

namespace slots {

FIELDS(WheelSymbolReel)

void WheelSymbolReel::SetPosition() {
  validTopPositionY = symbolSize.y * static_cast<float>(AllSymbolsLength()) / 2;
  validBottomPositionY = -validTopPositionY;
  baseTopPositionY = validTopPositionY - symbolSize.y / 2;
  baseBottomPositionY = -baseTopPositionY;
}

void WheelSymbolReel::OnInitializeSymbolPosition() {
  for (int index = 0; const Ref<Symbol>& symbol : symbols)
    SetSymbolLocalPosition(symbol, GetSymbolLocalPositionY(index++));
}

}  // namespace slots
