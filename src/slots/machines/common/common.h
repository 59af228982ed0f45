#pragma once
// The framework, and the free functions that many machines need.
#include "slots/framework/framework.h"
#include "slots/machines/common/cabinet.h"
#include "slots/machines/common/cells.h"
#include "slots/machines/common/chance.h"
#include "slots/machines/common/extras.h"
#include "slots/machines/common/flight.h"
#include "slots/machines/common/own_popups.h"
#include "slots/machines/common/spin_steps.h"
#include "slots/machines/common/strips.h"
