#pragma once
// The framework, and the free functions that many machines need.
#include "slots/framework/framework.h"
#include "slots/machines/common/chance.h"
#include "slots/machines/common/extras.h"
#include "slots/machines/common/flight.h"
#include "slots/machines/common/link_board.h"
#include "slots/machines/common/own_popups.h"
#include "slots/machines/common/payout.h"
