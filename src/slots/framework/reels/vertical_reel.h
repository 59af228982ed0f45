#pragma once
#include "slots/framework/reels/base_reel.h"

namespace slots {

// Other values for some spins of a reel.
struct OverrideSpinData {
  RECORD(OverrideSpinData)
  enum class OverrideType { None = 0, Speed = 1, Accel = 2, Curve = 4 };

  OverrideType appliesTo = OverrideType::Speed;
  float spinSpeed = 15;
  float accelerationTime = 0.36f;
  engine::Curve accelerationAnimationCurve = engine::Curve::Linear();

  bool Contains(OverrideType type) const {
    return (static_cast<int>(appliesTo) & static_cast<int>(type)) != 0;
  }
};
ENUM_NAMES(OverrideSpinData::OverrideType, None, Speed, Accel, Curve)
template <>
inline constexpr bool isFlagSet<OverrideSpinData::OverrideType> = true;

// The parts of a reel's motion, in their order.
struct ReelWind {
  float windRelativeY = 0;  // pull against the spin before it begins
  float windDuration = 0;
  Curve windAnimationCurve = Curve::Linear();
  bool operator==(const ReelWind&) const = default;
};
struct ReelSpin {
  float spinSpeed = 15;  // units a second
  bool useAcceleration = true;
  float accelerationTime = 0.36f;
  Curve accelerationAnimationCurve = Curve::Linear();
  bool operator==(const ReelSpin&) const = default;
};
struct ReelSlowdown {
  float slowdownRelativeY = -0.3f;  // it lands that far beyond its place
  float slowdownDuration = 0.5f;
  Curve slowdownAnimationCurve = Curve::Linear();
  SymbolVisualType swapVisualOnSlowdown = SymbolVisualType::Idle;
  bool operator==(const ReelSlowdown&) const = default;
};
struct ReelBounce {
  float bounceDuration = 0.3f;
  Curve bounceAnimationCurve = Curve::Linear();
  SymbolVisualType swapVisualOnBounce = SymbolVisualType::Idle;
  bool operator==(const ReelBounce&) const = default;
};
struct ReelNudge {
  float nudgeInterval = 0.1f;
  bool nudgeMovingAtOnce = false;  // all cells in one step
  float nudgeDuration = 0.3f;
  Curve nudgeCurve = Curve::Linear();
  bool operator==(const ReelNudge&) const = default;
};

// A reel whose symbols slide along its y axis.
class VerticalReel : public BaseReel,
                     public ReelWind,
                     public ReelSpin,
                     public ReelSlowdown,
                     public ReelBounce,
                     public ReelNudge {
  COMPONENT(VerticalReel, BaseReel)
 public:
  bool reverse = false;  // spins upwards

  Vec2 symbolPosOffset;
  int defaultVisualIndex = 0;
  bool reverseOrderZ = false;

  // --- run-time state
  float DeltaSpeed = 0;  // by which the symbols moved last
  float validBottomPositionY = 0, validTopPositionY = 0;
  float baseBottomPositionY = 0, baseTopPositionY = 0;  // centres of the outermost cells
  int currentSpinDirection = -1;                        // 1: upwards
  float swapSymbolIntervalForSpinStop = 0;
  std::optional<OverrideSpinData> overrideSpinData;

  void SetOverrideSpinData(OverrideSpinData data) { overrideSpinData = std::move(data); }
  void ClearOverrideSpinData() { overrideSpinData.reset(); }
  float GetSpinSpeed() const;
  bool GetUseAcceleration() const;
  float GetAccelerationTime() const;
  const Curve& GetSpinAccelerationCurve() const;
  void ForceSpinToIdle();  // stays where it happens to be

  void StartSpin() override;
  Routine MoveReel(float movePos, float duration, Curve curve) override;
  Routine MoveReel(float movePos, float duration, Curve curve, SymbolVisualType swapVisualType);
  void MoveSymbols(float speed, float deltaTime);
  Ref<Symbol> GetFirstSymbol(int direction) const;  // the one that leads a motion
  Ref<Symbol> GetLastSymbol(int direction) const { return GetFirstSymbol(-direction); }
  bool SwapSymbolsInInvalidArea(int direction, SymbolVisualType visualType, int visualIndex);
  void Next() override;
  void Prev() override;
  void Next(SymbolVisualType visualType, int visualIndex);
  void Prev(SymbolVisualType visualType, int visualIndex);
  float GetSymbolLocalPositionY(int index) const override;
  float GetLocalPositionZ(float y) const { return reverseOrderZ ? y * -0.05f : y * 0.05f; }

  // The looks that a spin sets.
  virtual void SetStartSpintSymbolVisual();
  virtual void SetSpinStateStartSymbolVisual();
  virtual void SetSlowDownStateStartSymbolVisual();
  virtual void SetSlowDownStateEndSymbolVisual();
  virtual void SetBounceStateEndSymbolVisual();
  // A symbol's place on the reel, and back from its position.
  virtual void SetSymbolLocalPosition(Ref<Symbol> symbol, float y);
  virtual float CalculatePositionY(Vec3 localPosition) const;
  virtual float CalculateSpinSpeed(int direction, float speed) const;

  void OnSlotMachineStart() override;

 protected:
  Routine OnIdleState() override;
  Routine OnWindState() override;
  Routine OnSpinState() override;
  Routine OnSlowdownState() override;
  Routine OnBounceState() override;
  Routine OnNudgeState() override;
  Routine OnStopState() override;
};

}  // namespace slots
