#pragma once

namespace client {

// Announces a jackpot at a card table: its name, the amount won, and a total that rolls up digit by
// digit. Destroys its object when it has been shown.
class JackpotAnimationController : public Component {
  COMPONENT(JackpotAnimationController, Component)
 public:
  Ref<Text> Text_GetName, Text_GetMoney, Text_TotalMoney;

  void SettingJackpotAnimation(std::string JackpotName, int64_t GetMoney, int64_t JackpotMoney,
                               float ShowTime);
  void CloseAnimation();

 private:
  Routine PlayAni(float ShowTime);
  Routine NumberRooling(int64_t value, int64_t digit);

  int64_t targetValue = 0;  // still to be split into digits
  int64_t nowValue = 0;     // the total so far
};

}  // namespace client
