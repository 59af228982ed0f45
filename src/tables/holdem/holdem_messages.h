#pragma once
// The messages and enumerations that the headers of the Hold'em table name.
#include "app/base/held.h"
#include "protocol/Kavrin/Holdem/TBET_BUTTONTYPE.h"
#include "protocol/Kavrin/Holdem/TEMOJI_TYPE.h"
#include "protocol/Kavrin/Holdem/THOLDEMJOKBO.h"
#include "protocol/Kavrin/Holdem/THOLDEM_ANIEND_STATE.h"
#include "protocol/Kavrin/Holdem/THOLDEM_GAME_STATE.h"
#include "protocol/irux_msg.h"

namespace Kavrin::Holdem {
struct BattingButtonInfoList;
struct CommunityCardsInfo_Ntf;
struct GameInfo;
struct GoldSavingMutipleEvent_Ntf;
struct HandCardsInfo;
struct HandCardsInfo_Ntf;
struct HoldemBettingResult_Ntf;
struct HoldemBettingStart_Ntf;
struct HoldemEmoji_Ntf;
struct HoldemGameResult_Ntf;
struct HoldemGameShowDown_Ntf;
struct HoldemGameStart_Ntf;
struct HoldemGameWait_Ntf;
struct HoldemHandShow_Ntf;
struct HoldemLeaveRoomUser_Ntf;
struct HoldemLeaveRoom_Ans;
struct HoldemMoveRoom_Ans;
struct HoldemPlayerProfileInRoom_Ans;
struct HoldemReEntryInfo;
struct HoldemRoomInfo_Ans;
struct HoldemRoomProfileInRoom_Ans;
struct HoldemStandUp_Ans;
struct HoldemTakeSeatMyInfo_Ntf;
struct HoldemTakeSeatOtherUser_Ntf;
struct HoldemUserBetting_Ans;
struct LeaveReservation_Ntf;
struct PlayerInfo;
struct PotResultChipInfo;
struct ReservationCancle_Ntf;
struct ResultUserChipInfo;
struct RoomOwnerInfo_Ntf;
struct RoomProfile;
}  // namespace Kavrin::Holdem

namespace client {

namespace Holdem = Kavrin::Holdem;
using Holdem::TBET_BUTTONTYPE;
using Holdem::TEMOJI_TYPE;
using Holdem::THOLDEM_ANIEND_STATE;
using Holdem::THOLDEM_GAME_STATE;
using Holdem::THOLDEMJOKBO;

}  // namespace client
