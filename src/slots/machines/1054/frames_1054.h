#pragma once
#include "engine/ui/describable.h"
#include "slots/framework/foundation/pools.h"
#include "slots/machines/1054/types_1054.h"

namespace slots::s1054 {

enum class AddType { Enter, Normal, Gold, Mystery, MysteryGold };
ENUM_NAMES(AddType, Enter, Normal, Gold, Mystery, MysteryGold)
enum class UpdateType { Enter, Base, Free, Super, FeatureEnd };

// The frame on a held cell. Its "Close" animation ends with ReturnPool.
class Framehold1054 : public Component {
  COMPONENT(Framehold1054, Component)
 public:
  static constexpr std::array<std::string_view, 5> AddEffectHashArr{"Enter", "Normal", "Gold",
                                                                    "Mystery", "MysteryGold"};
  Ref<Animator> animator;
  Ref<SlotMachine1054> slotMachine;
  Ref<FrameholdManager1054> pool;  // its owner
  int reelIndex = -1, mainIndex = -1;

  void SetupPosition(int reel, int row);
  void SetupFramehold(int reel, int row) { SetupPosition(reel, row); }
  void UnsetPosition() { reelIndex = mainIndex = -1; }
  void UnsetFramehold() { UnsetPosition(); }
  void AddEffect(AddType type);
  void RemoveEffect();
  void ReturnPool();
  // On the same cell.
  bool Equals(const Framehold1054& other) const {
    return this == &other ||
           (reelIndex >= 0 && reelIndex == other.reelIndex && mainIndex == other.mainIndex);
  }
};

// Shows frames on the cells that its callers name. Cells are first marked, and get their frames
// with the next UpdateFramehold.
class FrameholdManager1054 : public Component, public ISlotMachineListener, public Describable {
  COMPONENT(FrameholdManager1054, Component)
 public:
  static constexpr int POOL_INIT_SIZE = 40;
  static constexpr std::string_view SYMBOL_GOLD_CLOVER = GOLD_CLOVER_SYMBOL_ID;

  Ref<SceneObject> pool;
  Ref<Framehold1054> reference;
  Ref<ReelGroup> baseReelGroup;
  Ref<SoundPlayer> sfxAddFramehold;
  GameObjectPool<Framehold1054> frameholdObjectPool;

  // An unknown cell becomes new; a known one is no longer new.
  void UpdateFrameholdInfo(const Cells& cells);
  void UpdateFrameholdInfo(SymbolPosition cell);
  void UpdateFramehold(UpdateType type);
  AddType JudgeFrameAddType(UpdateType type, SymbolPosition cell) const;
  void AddFramehold(SymbolPosition cell, AddType addType);
  void RemoveAllFramehold(bool isEffect);
  const std::vector<Ref<Framehold1054>>& GetFramaeholdList() const { return frameholdList; }
  void ClearFrameholdList() { frameholdList.clear(); }
  void ClearFrameholdInfo() { frameholdInfo.clear(); }

  void OnSlotMachineAwake() override;
  void OnSlotMachineExit() override { frameholdObjectPool.Release(); }
  void Describe(Description& out) override;

 private:
  std::vector<Ref<Framehold1054>> frameholdList;
  CellMap<bool> frameholdInfo;  // true: new
};

}  // namespace slots::s1054
