#pragma once
#include "slots/machines/1053/types_1053.h"

namespace slots::s1053 {

// The 25 reels of the base game, which spin and stop in columns, and the cabinet around them.
class BaseFeature1053 : public Component {
  COMPONENT(BaseFeature1053, Component)
 public:
  static constexpr int BASE_ROW = ROWS, BASE_COL = COLS, DUMMY_REELSTRIP_LENGTH = 10;
  static constexpr std::string_view WILD_SYMBOL_ID = "11";
  static constexpr int WILD_SYMBOL_ORDER = 40, WildReelIndex = 12;

  Ref<ReelGroup> reelGroup;
  Ref<Animator> machineAnimator, bgAnimator;
  Ref<SuperBonusHUD1053> superBonusHUD;
  Ref<ExtraManager1053> extraManager;
  Ref<SoundPlayer> sfxReelStop, sfxBombAppear;
  std::vector<Ref<SoundPlayer>> sfxBaseFreeAppeardScatters;  // for the first, the second ...
  float mergeMachineDuration = 1, toDropMachineDuration = 2;
  float firstStopInterval = 1, eachStopInterval = 0.45f;

  // Dummy strips stand in while the server's are still those of a mini game.
  void Initialize(Ref<SlotMachine1053> machine, bool isDummy);
  void SetupWildSticky();
  void SetupReelSetInfo();
  Ref<ReelGroup> GetReelGroup() const { return reelGroup; }
  Ref<BaseReel> GetReel(int index) const;
  std::map<int, Ref<BaseReel>> GetBombSymbolInfos() const;  // by reel index

  void HitMachine(bool isFreespin);
  Routine MergeMachine();   // into free spins
  Routine ToDropMachine();  // and back
  void ActiveMachine(bool isFreespin);
  void UnactiveMachine();
  void BackGroundNormal() { SetTrigger(bgAnimator, "Normal"); }
  void BackGroundFree() { SetTrigger(bgAnimator, "Free"); }
  void BaseWildIdle();

 protected:
  void OnCreated() override;

 private:
  void SetupDummyReel();
  void OnReelStateStart(int reelIndex, ReelState state, Ref<BaseReel> reel);
  void OnReelStateEnd(int reelIndex, ReelState state, Ref<BaseReel> reel);
  void OnColumnLanded(int column);

  Ref<SlotMachine1053> slotMachine_;
  Ref<BaseWildSymbol1053> baseWildSymbol_;
  int scatterCount_ = 0;  // columns with one, in this spin
};

}  // namespace slots::s1053
