#pragma once
// The messages and enumerations that the headers of the Hold'em table name.
#include "app/base/held.h"
#include "protocol/holdem.h"

namespace client {

namespace Holdem = Kavrin::Holdem;
using Holdem::TBET_BUTTONTYPE;
using Holdem::TEMOJI_TYPE;
using Holdem::THOLDEM_ANIEND_STATE;
using Holdem::THOLDEM_GAME_STATE;
using Holdem::THOLDEMJOKBO;

}  // namespace client
