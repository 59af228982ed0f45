#pragma once
// A second piggy machine. It plays as machine 1043, but for what these classes override.
#include "slots/machines/1043/link_feature_1043.h"
#include "slots/machines/1043/slot_machine_1043.h"
#include "slots/machines/1043/slot_ui_1043.h"

namespace slots::s1069 {

using s1043::PiggySymbolInfo;

// Looks for stacks on all five reels, and asks more of them before it gives a good signal.
class SlotMachine1069 : public s1043::SlotMachine1043 {
  COMPONENT(SlotMachine1069, s1043::SlotMachine1043)
 public:
  Ref<SoundPlayer> sfxScatterHit;  // after the spin that starts the link game

  void CheckSuperStackChance(const std::vector<int>& syms) override;
  bool HasGoodSignal() override;
  bool IsCollectBigwin() override;
  bool HasAppearingAnimation() override { return autoSpin && Base::HasAppearingAnimation(); }

 protected:
  bool IsPromisingStack() const override;
  void OnReelsSettled() override;
};

class LinkFeature1069 : public s1043::LinkFeature1043 {
  COMPONENT(LinkFeature1069, s1043::LinkFeature1043)
 public:
  void OnSlotMachineAwake() override { CreatePools(); }

 protected:
  void OnEnabled() override { ListenToReels(); }
};

// Wilds lie as deep as any other symbol.
class PiggyLinkReel1069 : public VerticalReel {
  COMPONENT(PiggyLinkReel1069, VerticalReel)
};

// The names under which this machine's content uses the shared components.
class SlotUI1069 : public s1043::SlotUI1043 {
  COMPONENT(SlotUI1069, s1043::SlotUI1043)
};
class PiggySymbol1069 : public s1043::PiggySymbol1043 {
  COMPONENT(PiggySymbol1069, s1043::PiggySymbol1043)
};
class WildSymbol1069 : public s1043::WildSymbol1043 {
  COMPONENT(WildSymbol1069, s1043::WildSymbol1043)
};
class PlayFramePiggy1069 : public s1043::PlayFramePiggy1043 {
  COMPONENT(PlayFramePiggy1069, s1043::PlayFramePiggy1043)
};
class GoodSignal1069 : public s1043::GoodSignal1043 {
  COMPONENT(GoodSignal1069, s1043::GoodSignal1043)
};
class LinkEffect1069 : public s1043::LinkEffect1043 {
  COMPONENT(LinkEffect1069, s1043::LinkEffect1043)
};
class LinkTransition1069 : public s1043::LinkTransition1043 {
  COMPONENT(LinkTransition1069, s1043::LinkTransition1043)
};

}  // namespace slots::s1069
