/*
 * Declares the symbol component that fades symbols out and in through shared dimming data and
 * keeps the visual type its own symbol started with.
 */
#pragma once
#include "slots/machines/1052/feature_kind_1052.h"
#include "slots/machines/common/dimming.h"

namespace slots::s1052 {

using DimmedSymbolData1052 = DimmedSymbolData;

class DimmedSymbol1052 : public DimmedSymbol {
  COMPONENT(DimmedSymbol1052, DimmedSymbol)
 public:
  SymbolVisualType prevSymbolVisualType = SymbolVisualType::Idle;  // when it started

  void OnDimd(Ref<Symbol> target);
  void OffDimd(Ref<Symbol> target);

 protected:
  void OnStarted() override;
};

}  // namespace slots::s1052
