#include "slots/framework/foundation/extensions.h"

#include "engine/animation/animator.h"
#include "engine/animation/animator_controller.h"
#include "engine/text/format.h"

namespace slots {

FIELDS(RangeValue, min, max)

void LudraExtensions::SetTriggerDistinct(Animator& animator, std::string_view name) {
  if (!animator.CurrentState().IsName(name)) animator.SetTrigger(name);
}

void LudraExtensions::ResetAllTriggers(Animator& animator) {
  if (!animator.Controller()) return;
  for (const std::string& name : animator.Controller()->ParameterNames())
    animator.ResetTrigger(name);
}

namespace {
std::string InColons(int64_t seconds) {
  return Format("{0:00}:{1:00}:{2:00}", seconds / 3600, seconds / 60 % 60, seconds % 60);
}
}  // namespace

std::string LudraExtensions::ToHMS(int64_t seconds) {
  if (seconds >= 3600)
    return Format("{0}h {1}m {2}s", seconds / 3600, seconds / 60 % 60, seconds % 60);
  if (seconds >= 60) return Format("{0}m {1}s", seconds / 60, seconds % 60);
  return seconds > 0 ? Format("{0}s", seconds) : "";
}

std::string LudraExtensions::ToSummeryDHM(int64_t seconds, int unitCount) {
  std::string text;
  for (auto [value, unit] : {std::pair(seconds / 86400, "d"), std::pair(seconds / 3600 % 24, "h"),
                             std::pair(seconds / 60 % 60, "m")}) {
    if (value <= 0 || unitCount-- <= 0) continue;
    if (!text.empty()) text += ' ';
    text += std::to_string(value) + unit;
  }
  return text;
}

std::string LudraExtensions::ToNDaysLeft(int64_t seconds) {
  seconds = std::max<int64_t>(seconds, 0);
  return seconds >= 86400 ? Format("{0}DAYS LEFT", seconds / 86400) : InColons(seconds);
}

std::string LudraExtensions::ToSummaryDHMS(int64_t seconds, std::string_view endMessage) {
  if (seconds >= 2 * 86400) return ToSummeryDHM(seconds, 2);
  if (seconds > 0 || endMessage.empty()) return InColons(std::max<int64_t>(seconds, 0));
  return std::string(endMessage);
}

std::string LudraExtensions::ToBoosterRewardHM(int minute) {
  return minute >= 120 ? Format("{0}h", minute / 60) : Format("{0}min", minute);
}

}  // namespace slots
