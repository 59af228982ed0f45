#pragma once
#include "slots/framework/foundation/display/spine_player.h"
#include "slots/framework/foundation/pools.h"
#include "slots/framework/machine/slot_machine.h"

namespace slots::s1009 {

class DolphinJumpSettings;

// Dolphins jump from cell to cell and off the right edge; each cell that they leave turns wild. In
// free spins they stay on the grid until they jump.
class SlotMachine1009 : public SlotMachine {
  COMPONENT(SlotMachine1009, SlotMachine)
 public:
  struct JumpAnimation {
    int Count = 0;  // reels covered
    float Duration = 0;
  };
  using Path = std::vector<SymbolPosition>;

  static constexpr float HIT_DURATION = 2;
  static constexpr std::string_view SYMBOL_ID_WILD = "10", SYMBOL_ID_DOLPHIN = "11";
  static constexpr std::array<JumpAnimation, 5> jumpAnimations{
      {{1, 0.867f}, {2, 1.167f}, {3, 1.333f}, {4, 1.5f}, {5, 1.667f}}};

  Ref<SceneObject> dolphinRef, splashRef;
  Ref<SoundPlayer> dolphinSound, splashSound;
  Ref<SymbolPool> symbolPool;
  Ref<DolphinJumpSettings> dolphinJumpSettings;

  // A target that is not to the right gets the shortest jump.
  static JumpAnimation ReadJumpAnimation(int fromReel, int toReel);
  void RemoveWildStops(Path& path) const;  // but for its start
  Routine MoveDolphin(Path path);
  void ClearPool();

  Routine IdleState() override;
  Routine SpinStartState() override;
  Routine SpinUpdateState() override;
  Routine SpinEndState() override;
  Routine FreespinEndState() override;
  void StopSpin(const SpinData& spinData) override;

 protected:
  void OnStarted() override;

 private:
  GameObjectPool<SpineObject> MakePool(std::string name, Ref<SceneObject> original);
  Path CellsOf(int64_t mask) const;
  void AddStickyDolphins();
  void WriteDolphinPos(const std::vector<int>& syms);
  std::vector<Path> HitDolphins();
  Routine Jump(Vec2 from, Vec2 to, JumpAnimation jump);
  Routine HitWild(SymbolPosition cell, JumpAnimation jump);

  GameObjectPool<SpineObject> dolphinPool_, splashPool_;
  std::vector<Ref<SpineObject>> activeDolphins_, activeSplashes_;
  Ref<ReelEffect> reelEffect_;
  int64_t stickyPosBefore_ = 0;  // the mask of sticky dolphins that was applied last
  int64_t dolphinPos_ = 0;       // the mask of the last answer's dolphins
};

}  // namespace slots::s1009
