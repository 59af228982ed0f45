#pragma once
#include "engine/animation/curve.h"
#include "slots/framework/types.h"

namespace slots::s1074 {

class SlotMachine1074;

// Shows the picture of one multiplier.
class MultiplyView1074 : public Component {
  COMPONENT(MultiplyView1074, Component)
 public:
  struct Info {
    RECORD(Info)
    int multiply = 0;
    Ref<SceneObject> target;
  };
  std::vector<Info> InfoList;
  int currentMultiply = -1;

  void Set(int multiply);
};

// The badge that a symbol wears while it is hit.
class MultiplySymbol1074 : public Component {
  COMPONENT(MultiplySymbol1074, Component)
 public:
  Ref<MultiplyView1074> multiplyView;

  void ShowMultiplyView();
  void HideMultiplyView();

 protected:
  void OnCreated() override;

 private:
  void OnVisualActivationChange(Ref<Symbol> symbol, SymbolVisualType visualType, bool active);
  Ref<SlotMachine1074> slotMachine_;
};

// Carries the multiplier from its bottle to a win, and stays there.
class BottleTrailEffect1074 : public Component {
  COMPONENT(BottleTrailEffect1074, Component)
 public:
  Ref<MultiplyView1074> multiplyView;
  float bottleTrailTime = 0.8f;
  Curve bottleTrailAnimCurve = Curve::Linear();
  float bottleTrailAfterDelay = 0.3f;

  Routine Play(int multiply, Vec2 startPos, Vec2 endPos);
  void Stop() { object->SetActive(false); }
};

struct BottleInfo {
  RECORD(BottleInfo)
  int multiply = 0;
  Ref<SceneObject> target;  // where the trail starts
  Ref<Animator> anim;
};

// The row of bottles. They crack one by one, until the one with the server's multiplier is left.
class MultipleFeature1074 : public Component {
  COMPONENT(MultipleFeature1074, Component)
 public:
  static constexpr std::string_view BOTTLE_ANIM_TRIGGER_CRACK = "Crack";
  static constexpr std::string_view BOTTLE_ANIM_TRIGGER_SELECT = "Select";
  static constexpr std::string_view BOTTLE_ANIM_TRIGGER_SELECT_X1 = "SelectX1";

  std::vector<BottleInfo> bottleInfos;
  std::vector<float> bottleOpenDelayList;  // before each step
  float selectBottomDelayOnSkip = 1;
  Ref<SoundPlayer> bottleSFX;

  bool IsPlay = false, skip = false;

  void Reset();
  Routine Play(int targetMultiply);
  const BottleInfo* GetBottleInfoWithMultiply(int multiply) const;  // logs an error if none has it
  Routine WaitForSeconds(float seconds);                            // ends early on a skip

 private:
  std::vector<BottleInfo> OpeningOrder(const BottleInfo& chosen) const;
};

}  // namespace slots::s1074
