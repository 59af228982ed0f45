// Headers whose source files are being written. Goes away with the last of them.
#include "slots/framework/framework.h"
#include "slots/framework/machine/paylines.h"
#include "slots/framework/machine/wheel.h"
#include "slots/framework/machine/win_sound_player.h"
#include "slots/framework/types.h"
