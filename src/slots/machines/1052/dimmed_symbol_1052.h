#pragma once
#include "slots/machines/1052/feature_kind_1052.h"
#include "slots/machines/common/dimming.h"

namespace slots::s1052 {

using DimmedSymbolData1052 = DimmedSymbolData;

// Tints the sprite of the symbol on its object as the machine's DimmedSymbolData1052 says.
class DimmedSymbol1052 : public Component {
  COMPONENT(DimmedSymbol1052, Component)
 public:
  SymbolVisualType prevSymbolVisualType = SymbolVisualType::Idle;  // when it started

  void OnActiveDimdImmediatly(bool enable);
  void OnDimd(Ref<Symbol> target);
  void OffDimd(Ref<Symbol> target);

 protected:
  void OnStarted() override;
  void OnEnabled() override;

 private:
  DimmedSymbolData1052& Data() const;
  void KeepDimmed(Ref<Symbol> changed, SymbolVisualType visual, bool activation);

  Ref<SlotMachine1052> slotMachine;
  Ref<Symbol> symbol;
};

}  // namespace slots::s1052
