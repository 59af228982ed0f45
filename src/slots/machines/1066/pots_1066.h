#pragma once
#include "slots/framework/types.h"

namespace slots::s1066 {

// A set of the three pots.
enum PotType {
  NONE = 0,
  PURPLE_POT = 1,
  GREEN_POT = 2,
  PURPLE_GREEN_POT = 3,
  BLUE_POT = 4,
  BLUE_PURPLE_POT = 5,
  BLUE_GREEN_POT = 6,
  PURPLE_GREEN_BLUE_POT = 7,
};
inline constexpr PotType kColours[] = {PURPLE_POT, GREEN_POT, BLUE_POT};

// Lists the words of the set's pots; `words` has one for each colour.
std::string PotsInWords(PotType type, const std::array<std::string_view, 3>& words);

class Pot1066 : public Component {
  COMPONENT(Pot1066, Component)
 public:
  static constexpr std::string_view UP_TRIGGER_NAME = "Up", STEP_INT_NAME = "Step";
  static constexpr std::string_view HIT_TRIGGER_NAME = "Hit", WAIT_HIT_TRIGGER_NAME = "WaitHit";
  static constexpr std::string_view SAVE_TRIGGER_NAME = "Save";

  Ref<Animator> ani;
  Ref<SceneObject> trailPos;  // where beads arrive

  void SetStep(int step);
  void Up();
  void Save();
  void Hit();
  void ReserveHit();
  Vec3 GetTrailPos() const { return trailPos->Position(); }
};

// Does the same to each pot of a set.
class PotControl1066 : public Component {
  COMPONENT(PotControl1066, Component)
 public:
  Ref<Pot1066> purplePot, greenPot, bluePot;

  std::vector<Ref<Pot1066>> GetPot(PotType type) const;
  void SetStep(PotType type, int step);
  void Up(PotType type) { ForEach(type, &Pot1066::Up); }
  void Save(PotType type) { ForEach(type, &Pot1066::Save); }
  void Hit(PotType type) { ForEach(type, &Pot1066::Hit); }
  void ReserveHit(PotType type) { ForEach(type, &Pot1066::ReserveHit); }
  Vec3 GetTrailEndPos(PotType type) const;  // of the first

 private:
  void ForEach(PotType type, void (Pot1066::*action)());
};

// Marks the reel of a feature.
class ReelFrame1066 : public Component {
  COMPONENT(ReelFrame1066, Component)
 public:
  static constexpr std::string_view STICKY_TRIGGER_NAME = "Open_Sticky";
  static constexpr std::string_view HIT_ZONE_TRIGGER_NAME = "Open_HitZone";
  static constexpr std::string_view CLOSE_TRIGGER_NAME = "Close";

  Ref<Animator> frameAni;

  void SetSticky();
  void SetHitZone();
  void SetNormal();
};

// What one pot adds to the free spins. Each step takes a frame unless the feature has more to do.
class PotFeature1066 : public Component {
  COMPONENT(PotFeature1066, Component)
 public:
  static constexpr int MAIN_SYMBOL_INDEX = 0;

  Ref<SlotMachine> machine;

  void Init(Ref<SlotMachine> owner) { machine = owner; }
  virtual Routine StartFeatrue() { co_await NextFrame(); }
  virtual Routine EndFeatrue() { co_await NextFrame(); }
  virtual Routine StartSpinState() { co_await NextFrame(); }
  virtual Routine SpinEndState() { co_await NextFrame(); }
  virtual Routine ResultEndState() { co_await NextFrame(); }
};

// Green: the server deals more bears.
class MoreBearRespin1066 : public PotFeature1066 {
  COMPONENT(MoreBearRespin1066, PotFeature1066)
};

// Purple: a bear on the marked reel pays coins.
class HitZone1066 : public PotFeature1066 {
  COMPONENT(HitZone1066, PotFeature1066)
 public:
  std::vector<Ref<ReelFrame1066>> reelFrame;
  float makeHitZoneDelay = 0, resetHitZoneDelay = 0;
  int hitZonePos = -1;

  Routine MakeHitZone(int pos);  // the reel plus one
  Routine EndFeatrue() override;
};

// Blue: one reel holds a bear.
class StickyBear1066 : public PotFeature1066 {
  COMPONENT(StickyBear1066, PotFeature1066)
 public:
  static constexpr std::string_view BEAR_SYMBOL_ID = "11", STICKY_BEAR_SYMBOL_ID = "13";

  std::vector<Ref<ReelFrame1066>> reelFrame;
  float makeStickyBearDelay = 0, resetStickyBearDelay = 0;
  int stickyBearPos = -1;

  Routine MakeStickyBear(int pos);  // the reel plus one
  Routine EndFeatrue() override;
};

}  // namespace slots::s1066
