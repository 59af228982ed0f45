#pragma once
#include "tables/taisai/taisai_common.h"

namespace client::taisai {

// One column of up to ten equal chips.
struct TaisaiChipResultInfo {
  int64_t ChipUnit = 0;
  int ChipCount = 0;
  bool operator==(const TaisaiChipResultInfo&) const = default;
};

// Counts up what the player has won, in columns of chips, then shows his net result.
class TaisaiChipResult : public Component {
  COMPONENT(TaisaiChipResult, Component)
 public:
  Ref<Animator> AniRoot;  // of the panel with the columns
  Ref<SceneObject> ChipRoot;
  Ref<Text> TxtGetChip;
  Ref<SceneObject> ResultPopup;
  Ref<Text> TxtResultChip;
  std::vector<Ref<SceneObject>> ChipPositionIndex;  // one for each column
  std::vector<Ref<SpriteSetter>> SprSetterArr;      // ten for each column
  std::vector<Ref<SceneObject>> WinTierEffectArr;   // for 3, 5 and 10 times the stake
  std::vector<TaisaiChipResultInfo> ChipResultInfoList;
  int64_t maxChip = 100'000;  // the largest denomination

  void Init();
  Routine CorShowResult(int64_t getChip);  // with the stakes of the winning bets

 private:
  void BuildColumns(int64_t amount);
  void DrawColumns();
  Routine ShowPanel(int64_t getChip, int64_t ratio);
  Routine CountUp(int64_t getChip);
  void HideResult();
};

}  // namespace client::taisai
