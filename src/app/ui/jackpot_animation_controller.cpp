/*
 * Fills in the texts of a jackpot, then rolls its total up from the lowest digit. PlayAni splits
 * targetValue into digits, using it up, and starts a NumberRooling for each, which all add to
 * nowValue.
 */
#include "app/ui/jackpot_animation_controller.h"

#include "app/texts/format.h"
#include "engine/ui/text.h"

namespace client {

FIELDS(JackpotAnimationController, Text_GetName, Text_GetMoney, Text_TotalMoney)
METHODS(JackpotAnimationController, PlayAni, CloseAnimation)

void JackpotAnimationController::SettingJackpotAnimation(std::string JackpotName, int64_t GetMoney,
                                                         int64_t JackpotMoney, float ShowTime) {
  Text_GetName->text = std::move(JackpotName);
  Text_GetMoney->text = "+" + Utils::Money::GetMoneyMarkString(GetMoney, -1);
  Text_TotalMoney->text.clear();
  targetValue = JackpotMoney;
  StartRoutine(PlayAni(ShowTime));
}

void JackpotAnimationController::CloseAnimation() { object->DestroyNow(); }

Routine JackpotAnimationController::PlayAni(float ShowTime) {
  std::vector<std::pair<int64_t, int64_t>> positions;  // value and weight, the lowest first
  int64_t weight = 1;
  // 1205 gives 5 of weight 1, 0 of 10 and 2 of 100; the 1 left over gets weight 1000 below.
  for (; targetValue > 10; targetValue /= 10, weight *= 10)
    positions.emplace_back(targetValue % 10, weight);
  positions.emplace_back(targetValue, weight);

  co_await Seconds(1);
  for (auto [value, digit] : positions) {
    StartRoutine(NumberRooling(value, digit));
    co_await Seconds(0.1);
  }
  // ShowTime counts from 0.1 seconds after the last digit started.
  Invoke("CloseAnimation", ShowTime);
}

// One full turn for show, then up to the value.
Routine JackpotAnimationController::NumberRooling(int64_t value, int64_t digit) {
  if (value <= 0) co_return;
  for (int step = 1; step <= 10; ++step) {
    Text_TotalMoney->text = Utils::Money::GetCommaNumber(nowValue + step * digit);
    co_await EndOfFrame();
  }
  for (int step = 0; step < value; ++step) {
    // Rolls can overlap. Each adds its own share to the common total, so the last write shows the
    // full sum in whatever order they end.
    Text_TotalMoney->text = Utils::Money::GetCommaNumber(nowValue += digit);
    co_await EndOfFrame();
  }
}

}  // namespace client
