#pragma once
#include "engine/animation/curve.h"
#include "slots/machines/1052/feature_kind_1052.h"

namespace slots::s1052 {

// Dims all ordinary symbols at once, as a link game does.
struct DimmedSymbolData1052 {
  RECORD(DimmedSymbolData1052)
  Color onColor;  // of a dimmed symbol
  float onDuration = 0;
  Curve onCurve = Curve::Linear();
  Color offColor;
  float offDuration = 0;
  Curve offCurve = Curve::Linear();
  bool enable = true;  // false: dimmed
  Event<bool> onActive;

  bool Enable() const { return enable; }
  void SetEnable(bool on) {
    enable = on;
    onActive(on);
  }
};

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
