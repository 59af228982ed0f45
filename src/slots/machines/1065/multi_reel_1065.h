#pragma once
// The four reel sets of the free game. Jackpot symbols in the open sets open the others.
#include "slots/framework/reels/reel_group.h"
#include "slots/machines/1065/views_1065.h"
#include "slots/machines/common/common.h"

namespace slots::s1065 {

class SlotMachine1065;

// For the second, third and fourth set, the jackpot symbols that it still needs. They all count
// down together.
using UnlockNeeds = std::vector<int>;

class MultiReelFeatureUI1065 : public Component, public Describable {
  COMPONENT(MultiReelFeatureUI1065, Component)
 public:
  static constexpr std::string_view NORMAL_TRIGGER_NAME = "Normal", FREE_TRIGGER_NAME = "Free",
                                    OPEN_TRIGGER_NAME = "Open", IDLE_TRIGGER_NAME = "Idle",
                                    STEP_INT_NAME = "Step";
  Ref<Animator> ani;
  std::vector<Ref<TextMesh>> unlockNeedNumtext;
  std::vector<Ref<SceneObject>> trailPosList;

  void SetFree(int unlockReelNum, const UnlockNeeds& unlockNeedNum, bool init);
  void SetNormal();
  void MinusNeedNum();
  void UpdateFree(const UnlockNeeds& counts);
  Vec3 GetReelTrailTargetPos(int reelNum) const;  // the counter after so many open sets
  void UnlockReel(int reelNum);
  void Describe(Description& out) override;

 private:
  UnlockNeeds unlockNeedNumList;
  int openSets_ = 1;
};

class MultiReelFeatureItem1065 : public Component, public Describable {
  COMPONENT(MultiReelFeatureItem1065, Component)
 public:
  static constexpr std::array SPIN_ORDERS{0, 1, 2, 3, 4};
  static constexpr std::string_view DEFAULT_STRIP = "2,7,1,5,3,9,6,10,4,8";
  static constexpr std::array NORMAL_SYMBOL_ID_LIST{"1", "2", "3", "4", "5", "6"};
  static constexpr std::string_view WILD_SYMBOL_ID = "11", SCATTER_SYMBOL_ID = "12";
  static constexpr int FREE_SYMBOL_INDEX = 1;
  Ref<MachineItem> machineItem;
  Ref<ReelGroup> reelGroup;
  Ref<ReelStripFeed> feed;

  void Init(Ref<SlotMachine> machine) { slotMachine = machine; }
  void Set(StickyReels stickyReelList) { stickyReelIndex = stickyReelList; }
  void SetReel(std::vector<std::string> symbolList, bool isContinue);
  Routine StartFreeMultiRoutine(bool isContinue);
  bool FeedToReelStrip();  // false: the server has sent no strips
  void ReelStripRandomJump();
  void InitializeReels();
  std::string GetRandomSymbolID() const;
  void SetSymbol();
  void SpinStart();
  void StickyWildReel();
  void StickyWildSymbol(int reelIndex);
  int ItemIndex() const;
  Ref<ReelGroup> GetReelGroup() const { return reelGroup; }
  std::vector<ReelGroup::ReelInfo>& GetReelInfoList() const { return reelGroup->reelInfoList; }
  void Describe(Description& out) override;

 private:
  Ref<SlotMachine> slotMachine;
  std::vector<int> spinOrderList;  // the reels that are not sticky
  std::vector<std::string> setSymbolList;
  StickyReels stickyReelIndex{};
};

class MultiReelFeature1065 : public Component {
  COMPONENT(MultiReelFeature1065, Component)
 public:
  static constexpr std::array SYMBOL_ID_LIST{"1", "2", "3",  "4",  "5",  "6", "7",
                                             "8", "9", "10", "11", "12", "21"};
  static constexpr std::array NORMAL_SYMBOL_ID_LIST{"1", "2", "3", "4", "5",
                                                    "6", "7", "8", "9", "10"};
  static constexpr int MAX_UNLOCK_NUM = 4, MAX_SYMBOL_NUM = 15, MAX_REEL_NUM = 5;
  static constexpr int TRAIL_EFFECT_MAX_NUM = 10;
  Ref<MultiReelFeatureUI1065> multiReelUI;
  std::vector<Ref<MultiReelFeatureItem1065>> multiReelItemList;
  Ref<SceneObject> trailEffectRoot;
  Ref<MovableEffect> trailEffect;
  Ref<MovableEffect> spinTrailEffect;  // carries the spins of an opened set to the control bar
  Ref<SceneObject> longSpinObject;
  Vec3 rootAddValue;
  float jackpotTrailDuration = 0.4f, unlcokReelDuration = 1.5f;
  float longSpinExtraDelay = 0.8f, showLongSpinDelay = 0.2f;
  int longSpinJackpotNum = 4;
  std::vector<Ref<SoundPlayer>> sfxAppearJackpot;
  Ref<SoundPlayer> sfxJackpotTrail, sfxUnlock, sfxLongSpin;

  void Init(Ref<SlotMachine1065> machine);
  void SetFree(int reelNum, const UnlockNeeds& needNumList, bool init);
  // isContinue: the sticky reels turn wild without waiting for the wheel.
  void SetFreeSpinReel(StickyReels stickyList, bool isContinue);
  std::vector<std::string> GetRandomSetSymbolList() const;
  void StickyWildReel();
  void SetWildVisual(SymbolVisualType type);
  void EndFreeSpin() { multiReelUI->SetNormal(); }

  void SpinStart();
  void SpinPreStop(const std::vector<std::vector<int>>& symsList);  // plans the anticipation
  void ForceStop();
  void SpinEndState();
  void OnReelStateStart(int reelIndex, ReelState state, Ref<BaseReel> reel);
  void OnReelStateEnd(int reelIndex, ReelState state, Ref<BaseReel> reel);
  // The next reel that is anticipated, from a column of a set on.
  Ref<BaseReel> GetNextReel(int reelIdx, int columIdx) const;
  Routine ShowReelEffect(Ref<BaseReel> reel);

  Routine ResultStartRoutine();
  Routine UnlockReelRountine();
  int GetNextUnlockNeedNum() const;
  void MinusUnlockNeedNum();

 private:
  ReelGroup& Set(int index) const { return *reelGroupList.at(index); }
  int SetOf(Ref<BaseReel> reel) const;
  // Counts reels through all sets.
  std::optional<int> FirstLongSpinReel(const std::vector<std::vector<int>>& symsList) const;
  void HideLongSpin();

  EffectPool trailEffectPool;
  Ref<SlotMachine1065> slotMachine;
  StickyReels stickyWildList{};
  std::vector<Ref<ReelGroup>> reelGroupList;
  UnlockNeeds unlockNeedNumList;
  int jackpotCount = 0, jackpotSoundIdx = 0;
  int unlockReelNum = 1;  // open sets
  bool isLongSpin = false, isForceStop = false;
  int startLongSpinReelItemIdx = 0;  // a set
};

}  // namespace slots::s1065
