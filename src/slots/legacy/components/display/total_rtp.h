#pragma once
#include "app/base/singleton.h"
#include "engine/ui/text.h"

namespace client::legacy {

// For developers: how much of the bets has come back as wins.
class TotalRTP : public MonoSingleton<TotalRTP> {
  COMPONENT(TotalRTP, MonoSingleton<TotalRTP>)
 public:
  Ref<Text> spinCount, betScore, totalScore, totalRTP;

  void OnResetRTP();
  void OnAddSpinCount();
  void OnBetScore();
  void OnTotalScore(int64_t score);
  void OnTotalRTP();

 private:
  int64_t spins_ = 0, bets_ = 0, wins_ = 0;
};

}  // namespace client::legacy
