#pragma once
#include "engine/text/datetime.h"

namespace client {

// Holds what a battery test of a scene shows; it does nothing by itself.
class BatteryCheck : public Component {
  COMPONENT(BatteryCheck, Component)
 public:
  Ref<Text> textTarget, batteryTarget;
  int timeCalSeconds = 0;
  DateTime startDate, endDate;
  int counterMinutes = 0;
  bool isTimeEnd = false;
  std::string batteryText;
  int startBettary = 0, currentBettary = 0;
  float currentTemp = 0;
  int currentStatus = 0;
  bool isStartbatteryStart = false;
};

}  // namespace client
