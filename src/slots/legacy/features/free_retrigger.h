#pragma once

namespace client::legacy {

class CasinoString;

// Shows what scatters have won on a newer machine: free games, or more of them.
class SlotMachineFreeRetrigger : public Component {
  COMPONENT(SlotMachineFreeRetrigger, Component)
 public:
  Ref<CasinoString> freeCountText, freeScoreText;
  float ScatterDelay = 0;  // the time that the count of free games takes to rise

  void Init(int64_t scatterScore, int winCount, int totalCount);
  Routine ShowScatterMainResult();
  Routine ShowScatterFreeResult();
  void SetInfo();
  void ShowRetrigger();
  void HideRetrigger();

 private:
  int64_t winFreeScatterScore = 0;
  int winFreeCount = 0, totalFreeCount = 0;
};

}  // namespace client::legacy
