/*
 * Registers the battery display's fields by name, leaving out its two dates.
 */
#include "app/diagnostics/battery_check.h"

#include "engine/ui/text.h"

namespace client {

FIELDS(BatteryCheck, textTarget, batteryTarget, timeCalSeconds, counterMinutes, isTimeEnd,
       batteryText, startBettary, currentBettary, currentTemp, currentStatus, isStartbatteryStart)

}  // namespace client
