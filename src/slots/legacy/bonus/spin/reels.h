#pragma once
// The three reels of the spin bonus, each started by its own lever.
#include "engine/animation/ease.h"
#include "slots/legacy/bonus/spin/game_info.h"

namespace client::legacy {

class DragButton;
class SpinBonusGameRotateManager;

// A drum that turns about one axis. Positions are degrees.
class SpinBonusGameRotater : public Component {
  COMPONENT(SpinBonusGameRotater, Component)
 public:
  Ref<SpinBonusGameRotateManager> rotateManager;
  int number = 0;
  std::string rotationDirection = "z";
  bool useReelStartPosition = true;
  float dimensions = 60;  // of a symbol
  // The reel winds back, turns past its stop and settles.
  Ease upEaseType = Ease::Unset, moveEaseType = Ease::Unset, downEaseType = Ease::Unset;
  float upRotation = 0, upTime = 0;
  float stopRotation = 0, stopTime = 0, stopDelay = 0.02f;
  float defaultRotation = 1800;  // the whole turns of a spin

  bool IsRunning = false;
  float moveRotation = 0;  // where the coming spin stops

  virtual Routine StartRotate(float moveTime);
  virtual void SetReelStartPosition(float value);

 protected:
  bool ReportStop();  // false: there is no listener

 private:
  float& AxisOf(Vec3& angles) const;
  Routine Turn(float from, float to, float seconds, Ease ease);
};

// A drum whose picture scrolls. Positions are offsets of its texture, in turns.
class SphereRotater : public SpinBonusGameRotater {
  COMPONENT(SphereRotater, SpinBonusGameRotater)
 public:
  Ref<SceneObject> uvTarget;
  float uvDefaultRotation = 3;  // a start position replaces it with defaultRotation
  float startPosition = 0;

  Routine StartRotate(float moveTime) override;
  void SetReelStartPosition(float value) override;

 private:
  void SetOffset(float offset);
};

// Where each symbol is on a reel.
struct RotationPoints {
  RECORD(RotationPoints)
  float twoSeven = 0, oneSeven = 0, threeBar = 0, twoBar = 0, oneBar = 0, cherry = 0;
};

class SpinBonusGameRotateManager : public Component {
  COMPONENT(SpinBonusGameRotateManager, Component)
 public:
  using Symbols = SpinBonus::Symbols;
  static constexpr float kBetweenSphereSymbols = 0.0833333f;

  std::vector<Ref<SpinBonusGameRotater>> rotater;
  std::vector<Ref<DragButton>> dragButton;  // one without a target sends to this object
  RotationPoints verticalPoint{60, 120, 180, 240, 300, 0};
  RotationPoints spherePoint{0.8333333f, 0.6666666f, 0.5f, 0.3333333f, 0.1666666f, 0};
  std::vector<float> moveTime{3, 3.15f, 3.3f};  // in the order in which the reels are started

  std::array<bool, SpinBonus::kReels> rotateReady{};        // the reel's lever may start it
  int ReelCount = 0, ReelStartCount = 0, ReelEndCount = 0;  // in this spin: pulled, begun, stopped
  Symbols currentSymbols{};                                 // where the coming spin stops
  Symbols symbols{};                                        // what is awarded

  // A lost spin stops on the saved symbols, or on any three that are not all alike.
  void SetRotate(int winSymbolType, std::optional<Symbols> saved = {});
  Symbols GetFailReel();
  float ConvertSymbolToRotation(int value) const;
  void SetAllReelRandomStartPosition(int uiStyle);
  void SetAllReelStartPosition(const Symbols& shown);

  // --- levers
  void SetRotateReady();
  void SetAllTouchButton();
  void SetTouchButton(int index, bool active);
  bool CanStart(int index) const;
  void StartRotater(int index);

  // --- stops
  void OnCompleteCallback(int number, Vec3 rotation);
  void RotateStopCountCheck(int rotateStopCount);
  Routine CheckReelEnd();  // until all have stopped

 protected:
  void OnCreated() override;

 private:
  bool rotaterStopAll = false;
  std::array<int, 12> randomArrayForSymbol{0, 0, 1, 1, 2, 2, 3, 3, 4, 4, 5, 5};
};

}  // namespace client::legacy
