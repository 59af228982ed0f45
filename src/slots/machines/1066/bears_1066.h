#pragma once
#include "engine/ui/describable.h"
#include "slots/framework/foundation/string_utils.h"
#include "slots/machines/1066/pots_1066.h"

namespace slots::s1066 {

// Crowns the bear in the middle for the respins, and takes the crown back.
class BearRespin1066 : public Component {
  COMPONENT(BearRespin1066, Component)
 public:
  static constexpr std::string_view BEAR_SYMBOL_ID = "11", KING_BEAR_SYMBOL_ID = "12";
  static constexpr int KING_SYMBOL_REEL_INDEX = 4, MAIN_SYMBOL_INDEX = 0;

  float stickyKingBearDelay = 0, returnNormalBearDelay = 0;

  void Init(Ref<SlotMachine> machine);
  Routine StickyKingBear();
  Routine ReturnNormalBear();

 private:
  Routine TurnInto(std::string_view id, SymbolVisualType look, float delay);
  Ref<ReelGroup> reelGroup_;
};

// A bear with the beads that it carries to the pots, and with what it pays in the hit zone.
class BearSymbol1066 : public Component, public Describable {
  COMPONENT(BearSymbol1066, Component)
 public:
  static constexpr std::string_view COLOR_INT_NAME = "Color", TRAIL_TRIGGER_NAME = "Trail";
  static constexpr std::string_view SET_TRIGGER_NAME = "Set";
  static constexpr std::string_view BEAD_BONE1_NAME = "bead_0", BEAD_BONE2_NAME = "bead_1";
  static constexpr std::string_view BEAD_BONE3_NAME = "bead_2";
  // By the set of its pots, from 1 on. Purple beads are drawn pink.
  static constexpr std::string_view OVERRAY_SKIN_NAME[] = {
      "Bead_Pink",      "Bead_Green",      "Bead_Green_Pink",     "Bead_Blue",
      "Bead_Blue_Pink", "Bead_Blue_Green", "Bead_Blue_Green_Pink"};
  static constexpr KMBOption kmbOption{
      .minLength = 2, .ignoreDecimalPointUnderKilos = true, .ignorZeroDecimalPoint = true};

  Ref<Symbol> symbol;
  Ref<SkeletonAnimation> spine;  // its bones are children of their names
  Ref<Animator> overlayAni;
  Ref<TextMesh> dpText, bigDpText;

  int trailNum = 0;  // beads that its skin does not show yet

  void SetOverlay(int value);
  void HideOverlay();
  void SetTrail(int value) { trailNum = value; }
  Routine SetSkin(std::string name);
  void SetDirectPay(int64_t dp, bool isBig);
  Vec3 GetTrailStartPos(int bone) const;
  void Describe(Description& out) override;

 protected:
  void OnCreated() override;
  void OnDisabled() override;

 private:
  void OnVisualChange(Ref<Symbol> symbol, SymbolVisualType visualType, bool active);

  PotType beads_ = NONE;  // that it has landed with
};

}  // namespace slots::s1066
