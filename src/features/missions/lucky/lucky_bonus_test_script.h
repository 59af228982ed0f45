#pragma once

namespace client {

class LuckyBonusGameMultiple;

// A developer's panel that feeds sample data into the lucky bonus popup and its games.
class LuckyBonusTestScript : public Component {
  COMPONENT(LuckyBonusTestScript, Component)
 public:
  Ref<LuckyBonusGameMultiple> _multiple;
  int64_t teatValue = 100000;  // the day's bets

  Routine OnClickBox();
  Routine OnClickDice();
  Routine OnClickPangPang();
  void OnClickEmptyGauge();
  void OnClickFillGauge();
  Routine OnClickPopup();

 protected:
  void OnStarted() override;

 private:
  Routine OpenPopupWithTestBets(bool isShown);
};

}  // namespace client
