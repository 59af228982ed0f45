#pragma once
// The names that the headers of the Blackjack table use without needing their definitions.
#include "protocol/irux_msg.h"

namespace Kavrin {
struct BanishFromRoom_Ans;
struct CasinoServerNotice_Ntf;
struct ChangeSeatStatus_Ans;
struct ChangeSeatStatus_Ntf;
struct GoldSavingBank_Ntf;
struct GoldSavingUserData;
struct OverMoney_InGame_Ntf;
struct ReservationCancle_Ans;
namespace Lobby {
struct Maintenance_Ntf;
struct MoneyInsurance_Ntf;
struct Restriction_Status_Ntf;
}  // namespace Lobby
namespace BlackJack {
struct BetChipConfig;
struct BlackJackCardDeal_Ntf;
struct BlackJackCardInfo;
struct BlackJackCardList;
struct BlackJackChipBettingEnd_Ntf;
struct BlackJackChipBettingResult_Ntf;
struct BlackJackChipBettingStart_Ntf;
struct BlackJackDealerTurn_Ntf;
struct BlackJackEmoji_Ans;
struct BlackJackEmoji_Ntf;
struct BlackJackGameClean_Ntf;
struct BlackJackGameResult_Ntf;
struct BlackJackGameStart_Ntf;
struct BlackJackLeaveRoom_Ans;
struct BlackJackMakeRoom_Ans;
struct BlackJackMoveRoom_Ans;
struct BlackJackProfileInRoom_Ans;
struct BlackJackQuickStart_Ans;
struct BlackJackReEntryInfo;
struct BlackJackStandUp_Ans;
struct BlackJackStandUp_Ntf;
struct BlackJackTakeSeatMulti_Ans;
struct BlackJackTakeSeatMulti_Ntf;
struct BlackJackTakeSeat_Ans;
struct BlackJackTakeSeat_Ntf;
struct BlackJackUserChipBetting_Ans;
struct BlackJackUserTurnResult_Ntf;
struct BlackJackUserTurn_Ans;
struct BlackJackUserTurn_Ntf;
struct ChannelConfig;
struct DealerCardFake_Ntf;
struct EvenMoneyDecide_Ans;
struct EvenMoneyResult_Ntf;
struct EvenMoney_Ntf;
struct GameResultMainBet;
struct GameResultSideBet;
struct GameResultUserInfo;
struct InsuranceDecideResult_Ntf;
struct InsuranceDecide_Ans;
struct Insurance_Ntf;
struct NonAction_Ntf;
struct RoomOwnerInfo_Ntf;
struct TurnButtonInfo;
struct TurnButtonInfoList;
enum class EBlackJack21Plus3Jokbo : int32_t;
enum class TBLACKJACKT_ANIEND_STATE : int32_t;
enum class TCHIP_BET_BUTTONTYPE : int32_t;
enum class TURNBET_BUTTONTYPE : int32_t;
}  // namespace BlackJack
}  // namespace Kavrin

namespace client {

namespace bj = Kavrin::BlackJack;

class BlackjackCard;
class BlackjackCardDeck;
class BlackjackDealer;
class BlackjackGameSceneRoot;
class BlackjackPlayer;
class BljCoinPot;
class ObjectPool;
class ProcScript;
class SpriteSetter;

}  // namespace client
