/*
 * Names the seat anchors, card spacings and effect scales of a card table in one list for the
 * FIELDS macro.
 */
#include "tables/base/game_position.h"

namespace client {

FIELDS(GamePosition, MoveCard_End_Seat, Winner_XY, Dealer_XY, Player_BetImage_XY, Spacing_Big,
       Spacing_Small, AllinStamp_XY, AllinIcon_XY, MaxICon_XY, SideBetIcon_XY, ThrowChip_XY,
       BetChipRect_XY, WinMoneyPos, WinMeScale, WinEnemyScale, Made_XY, JokerCard_XY,
       JokerCardScale, JokerCard_Base_XY, EffMeScale, EffEnemyScale)

}  // namespace client
