#pragma once
#include "app/base/held.h"
#include "slots/legacy/records/game_init.h"
#include "slots/legacy/records/game_start.h"

namespace client::legacy {

// What the server has said last.
class SlotGameModel : public Component {
  COMPONENT(SlotGameModel, Component)
 public:
  Held<SlotInfoGameInit> gameInitInfo;
  Held<SlotInfoGameStart> gameStartInfo;
  std::vector<double> winJackpot;

  void SetGameInitInfo(Held<SlotInfoGameInit> info) { gameInitInfo = std::move(info); }
  void SetGameStartInfo(Held<SlotInfoGameStart> info) { gameStartInfo = std::move(info); }
  bool IsFreeSymbol(int symbolIndex) const { return gameInitInfo->IsFreeSymbol(symbolIndex); }
  bool IsBonusSymbol(int symbolIndex) const { return gameInitInfo->IsBonusSymbol(symbolIndex); }
  // With copies of the records, on a new object below this one, which the caller destroys.
  Ref<SlotGameModel> Clone() const;
};

// The amount of the grade that a jackpot list names in its first entry. 0, with an error line,
// where it has no such grade.
int64_t WonJackpotAmount(const std::vector<double>& jackpot, int64_t betMoney);

}  // namespace client::legacy
