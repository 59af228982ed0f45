#pragma once
#include "slots/machines/1054/types_1054.h"
#include "slots/machines/common/direct_pay_table.h"

namespace slots::s1054 {

// For layouts. The machine itself takes the amounts from its extras: see CoinManager1054.
class DirectPayManager1054 : public DirectPayTable {
  COMPONENT(DirectPayManager1054, DirectPayTable)
};

// Shows the amount of a coin, or the multiplier of a jackpot symbol.
class DirectPaySymbol1054 : public Component {
  COMPONENT(DirectPaySymbol1054, Component)
 public:
  static constexpr int STICKY_SORTING_ORDER = 40;

  Ref<Symbol> symbol;
  Ref<TextMesh> text;
  int jackpotGrade = -1;
  Ref<SceneObject> multiple;
  std::vector<Ref<SceneObject>> multipleNum;  // by multiplier
  Ref<SortingGroup> sortingGroup;

  bool IsJackpot() const { return jackpotGrade >= 0; }
  void SetDPText(int64_t coins);
  void EnableSortingGroup();
  void MultipleSymbol(int multipleValue, float duration);

 protected:
  void OnCreated() override;
  void OnDisabled() override;

 private:
  void ShowValue(const std::string& value);
};

}  // namespace slots::s1054
