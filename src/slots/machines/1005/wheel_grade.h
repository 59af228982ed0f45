/*
 * Wheel grades that count from 0, with None at -1 below Bronze.
 */
#pragma once
#include "slots/framework/types.h"

namespace slots::s1005 {

enum class WheelGrade { None = -1, Bronze, Silver, Gold };
ENUM_NAMES(WheelGrade, None, Bronze, Silver, Gold)

}  // namespace slots::s1005
