#pragma once
#include "engine/animation/curve.h"
#include "slots/framework/types.h"

namespace slots {

// A machine's switch that dims all its ordinary symbols at once, as a link game does.
struct DimmedSymbolData {
  RECORD(DimmedSymbolData)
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
  // Colour the sprite that the symbol shows: at once, or over the duration.
  void Tint(Symbol& symbol, bool isDimmed) const;
  void Fade(Symbol& symbol, bool isDimmed) const;
};

// Keeps the symbol on its object dimmed while the machine's switch says so.
class DimmedSymbol : public Component {
  COMPONENT(DimmedSymbol, Component)
 public:
  void OnActiveDimdImmediatly(bool enable);

 protected:
  void Follow(DimmedSymbolData& machineData);  // once, when it starts
  void OnEnabled() override;

  DimmedSymbolData* data = nullptr;  // a field of the machine, which outlives its symbols
  Ref<Symbol> symbol;
};

}  // namespace slots
