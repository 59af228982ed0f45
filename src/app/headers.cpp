// Headers whose source files are being written: each takes its line away from here.
#include "features/security/popup_loss_limit_alarm.h"
#include "features/security/popup_over_money.h"
#include "features/shop/popup_shop.h"
#include "lobby/create_room_exception_handler.h"
#include "lobby/lobby_helper.h"
#include "lobby/lobby_tasks.h"
#include "lobby/popup_not_enough_chip.h"
#include "startup/zone_data.h"
