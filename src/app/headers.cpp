// Headers whose source files are being written: each takes its line away from here.
#include "features/security/popup_loss_limit_alarm.h"
#include "features/security/popup_over_money.h"
#include "features/shop/popup_shop.h"
#include "lobby/level_commands.h"
#include "lobby/lobby_helper.h"
#include "lobby/popup_not_enough_chip.h"
