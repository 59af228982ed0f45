#pragma once
#include "slots/machines/1053/types_1053.h"

namespace slots::s1053 {

// These two only mark the templates of effects.
class ExpectEffect1053 : public Component {
  COMPONENT(ExpectEffect1053, Component)
};
class HitEffect1053 : public Component {
  COMPONENT(HitEffect1053, Component)
};

enum class BingoEffectType { Vertical, Horizontal, DownDiagonal, UpDiagonal };

// Glows over lines and cells that lack one mark, and flashes over complete lines.
class BingoEffectManager1053 : public Component, public ISlotMachineListener {
  COMPONENT(BingoEffectManager1053, Component)
 public:
  using Pool = GameObjectPool<ExpectEffect1053>;
  static constexpr int LINE_MAX_COUNT = 5, DIAGONAL_MAX_COUNT = 1;

  Ref<ExpectEffect1053> bingoExpectEffect, reelExpectEffect, machineHitEffect;
  Ref<ExpectEffect1053> verticalExpectEffect, horizontalExpectEffect;
  Ref<ExpectEffect1053> downDiagonalExpectEffect, upDiagonalExpectEffect;
  Ref<ExpectEffect1053> verticalHitEffect, horizontalHitEffect;
  Ref<ExpectEffect1053> downDiagonalHitEffect, upDiagonalHitEffect;
  float lineExpectDuration = 1.5f, lineHitDuration = 0, machineHitDuration = 2;
  float cellExpectDuration = 1;  // before the cells glow

  static BingoEffectType JudgeBingoEffectType(int lineIndex);
  Pool& GetLineExpectPool(BingoEffectType type);
  Pool& GetLineHitPool(BingoEffectType type);

  // Each begins an effect that goes on by itself.
  void ExpectLine(int lineIndex, Vec3 position);
  void HitLine(int lineIndex, Vec3 position);
  void HitMachine(Vec3 position);
  void ExpectCell(std::vector<Ref<Cell1053>> cells, bool isEnter);
  void ClearCellExpect();  // also those that are still to appear

  void OnSlotMachineExit() override;

 protected:
  void OnCreated() override;

 private:
  struct ExpectedCell {
    Ref<Cell1053> cell;
    Ref<ExpectEffect1053> overCell, overReel;
  };

  Pool MakePool(Ref<ExpectEffect1053> original, int size);
  Routine ShowFor(Pool* pool, Vec3 position, float seconds);
  Routine ShowCellExpect(std::vector<Ref<Cell1053>> cells, bool isEnter);

  Pool cellExpectPool_, reelExpectPool_, machineHitPool_;
  std::array<Pool, 4> lineExpectPoolArr_, lineHitPoolArr_;  // by BingoEffectType
  std::vector<ExpectedCell> expectCellList_;
  std::vector<RoutineHandle> pendingCellExpects_;
};

}  // namespace slots::s1053
