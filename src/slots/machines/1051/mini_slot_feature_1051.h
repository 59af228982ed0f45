#pragma once

#include "engine/ui/describable.h"
#include "slots/framework/types.h"

namespace slots::s1051 {

class SlotMachine1051;

// Opens the mini slots that have spins, one after the other. While one is open, the machine spins
// its reels in place of the main ones.
class MiniSlotFeature1051 : public Component, public Describable {
  COMPONENT(MiniSlotFeature1051, Component)
 public:
  struct MiniSlot {
    RECORD(MiniSlot)
    int index = 0;
    int spinCount = 0, totalSpinCount = 0;
    Ref<SceneObject> miniSlotObject;  // with the reel group and its feed; active only while open
    Ref<Animator> miniSlotAnimator, lightAnimator;
    Ref<SceneObject> payTable;  // its children light the rows
    Ref<DimPanel> dimPanel;
  };
  static constexpr int PAYLINE_INDEX = 1;
  static constexpr std::string_view WILD_ID = "0";  // stands for any wild in a line

  std::vector<MiniSlot> miniSlotList;
  float miniSlotStartDelay = 0, miniSlotEndDelay = 0, miniSlotOpenDelay = 0, miniSlotCloseDelay = 0;
  Ref<SoundPlayer> sfxMiniSlotReelStop;
  std::vector<Ref<SoundPlayer>> sfxMiniSlotChangeArr;

  MiniSlot* currentMiniSlot = nullptr;
  int miniSlotCount = 0;  // that have spins

  void InitializeFields(Ref<SlotMachine1051> machine) { slotMachine = machine; }
  void InitializeMiniSlotFeature(const std::vector<int>& spinCounts);
  Routine StartMiniSlot(bool isEntering);
  Routine ChangeMiniSlot();
  Routine EndMiniSlot();
  void DisposeMiniSlotFeature(bool wasEntered);
  int GetCurrentMiniSlotIndex() const { return currentMiniSlot ? currentMiniSlot->index : -1; }

  // --- the looks of the current one
  void SpinEffect() { LightSetTrigger("Spin"); }
  void SpinEndEffect() { LightSetTrigger("Idle"); }
  void HitEffect();
  void HitEndEffect();
  void PayTableHitEffect();
  void PayTableIdleEffect();
  void ShowDimPanel();
  void HideDimPanel();
  void PlayMiniSlotReelStopSound();
  static int GetPaytableIndex(const std::vector<std::string>& line);  // -1: it is in no row

  void Describe(Description& out) override;

 private:
  MiniSlot* GetMiniSlot(int index);
  Routine OpenNextMiniSlot(bool isEntering);
  Routine CloseMiniSlot();
  void InitializeMiniSlot(const MiniSlot& miniSlot);
  void RedrawReels(ReelGroup& reels);
  void ApplyNextReels();
  void LightSetTrigger(std::string_view trigger);
  std::vector<std::string> GetPaylineSymbols() const;
  void RandomPlayMiniSlotChangeSound();

  Ref<SlotMachine1051> slotMachine;
  std::deque<MiniSlot*> miniSlotQueue;
  Ref<SceneObject> cachePayTable;  // the row that is lit
  Ref<ReelGroup> cachReelGroup;    // of the one last opened
};

}  // namespace slots::s1051
