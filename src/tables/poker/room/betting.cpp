// The room's part in dealing and betting.
#include "app/data/game_code.h"
#include "app/data/mediator.h"
#include "app/data/settings_datas.h"
#include "app/hub/context_manager.h"
#include "app/screen.h"
#include "app/sound/snd.h"
#include "protocol/Kavrin/BETBUTTON_INDEX.h"
#include "protocol/Kavrin/BETBUTTON_STATE.h"
#include "protocol/Kavrin/BettingInfo.h"
#include "protocol/Kavrin/BettingTurn.h"
#include "protocol/Kavrin/ButtonInfo.h"
#include "protocol/Kavrin/DistCardUser.h"
#include "protocol/Kavrin/DistCard_Ntf.h"
#include "protocol/Kavrin/StartInfo.h"
#include "protocol/Kavrin/StartUserInfo.h"
#include "protocol/Kavrin/UserBetting_Ntf.h"
#include "protocol/Kavrin/UserBetting_Req.h"
#include "tables/base/loss_limit.h"
#include "tables/base/table_common.h"
#include "tables/poker/cards/card_controller.h"
#include "tables/poker/room/game_controller.h"
#include "tables/poker/room/game_room_info.h"
#include "tables/poker/views/player_info_controller.h"

namespace client {

using enum Kavrin::BETBUTTON_INDEX;
using enum Kavrin::BETBUTTON_STATE;

// --- dealing ------------------------------------------------------------------------------------

void GameRoomInfo::StartGame(int64_t roomNum, const Kavrin::StartInfo& info,
                             bool goldenStageActive) {
  DebugLog::KELog(Format("RoomNum : {0} CardCount : {1}", roomNum, info.card.size()));
  // A start for another room, or one that comes while no table is active, is dropped here before
  // it changes any state.
  if (!Managers::Context().ActiveGameController() || roomNum != RoomNum()) return;
  pGameController->ShowMovingRoomButton(false);
  PlaySound(SND::SND_EFT_GAMESTART);
  gameStartSeatNum = -1;
  // The suggestions of the last hand must not reach this one. Only the Badugi branch below fills
  // the list again, so in the other games it stays empty.
  BD_LastAutoExCardList.clear();
  RoomInfo.ri.formKind = info.formKind;
  RoomInfo.ri.goldenStageActive = goldenStageActive;
  SettingRoomBoss(info.distUser);

  DistCardActionInfo deal{.StartSeatNum = info.distUser};
  if (GameCode() == GAME_CODE_BADUKI) {
    deal.Jokbo = LocalizeWapper::GetKeyString(info.strJokboBD);
    deal.nJokbo = info.jokbo_BD;
    deal.OrderedCardList.assign(info.sortCard.begin(), info.sortCard.end());
    deal.AutoExCardList.assign(info.exclusion.begin(), info.exclusion.end());
    // Kept beyond the deal, because a player who draws nothing gets his suggestions from this list
    // again in BD_ShowChangeCardInfo.
    BD_LastAutoExCardList = deal.AutoExCardList;
    if (MySeatNum == -1) deal.OrderedCardList.clear();  // a watcher has no hand to sort
  }
  DealFirstCards(info, deal);
  TakeAntes(info);
  // The deal must be complete before this, since the rest of the pack is worked out from its
  // entries. With five shown players and four cards apiece there are 20 entries, so 32 cards
  // remain. Seats whose panel is not shown add no entry and take nothing off the pack.
  deal.RemainCard = 52 - static_cast<int>(deal.DistUserList.size());
  pGameController->RunDistCardAction(deal);
  pGameController->RefreshTotalBetInfo();
}

// One card at a time round the table, beginning with the boss.
void GameRoomInfo::DealFirstCards(const Kavrin::StartInfo& info, DistCardActionInfo& deal) {
  const auto& panels = pGameController->PlayerObj;
  const int seats = std::min(RoomInfo.ri.maxUserNum, static_cast<int>(panels.size()));
  // A boss seat outside the table falls back to 0, which keeps the seats worked out below in
  // range. With five seats and boss 3, the order of each round is 3, 4, 0, 1, 2.
  const int boss = info.distUser >= 0 && info.distUser < seats ? info.distUser : 0;
  // The list holds the faces for the player's own seat, and its length gives the number of rounds
  // dealt to the whole table. The first -1 ends the deal early.
  for (int myCard : info.card) {
    if (myCard == -1) break;
    for (int i = 0; i < seats; ++i) {
      Kavrin::DistCardUser entry;
      entry.seatNum = (boss + i) % seats;
      entry.card = entry.seatNum == MySeatNum ? myCard : GameController::BackCardNum;
      entry.joker = -1;
      // Joining the hand is noted for the seat whether or not its panel is shown. Only the entry
      // for the animation depends on the panel.
      UpdatePlayerThisGameJoinInfo(entry.seatNum, true);
      if (entry.seatNum == MySeatNum) MyCardList.push_back(myCard);
      if (IsShown(ItemAt(panels, TransSeatNumber(entry.seatNum))))
        deal.DistUserList.push_back(entry);
    }
  }
}

// Books the ante for the players named in the start. With an ante of 100, money of 5,000 and a
// buy-in of 2,000, a buy-in room passes on 5,000 and 1,900, while another room passes on 4,900 and
// 0. An empty list leaves the pot and the chips as they were.
void GameRoomInfo::TakeAntes(const Kavrin::StartInfo& info) {
  if (info.startUi.empty()) return;
  const int64_t ante = info.seedMoney;
  for (const Kavrin::StartUserInfo& player : info.startUi) {
    Ref<PlayerInfoController> panel = pGameController->GetPlayerInfo(player.seatNum);
    // The loss warning is not worked out here. What the panel shows now is handed back, and
    // ShowUserBetting decides it afresh with the next bet.
    UpdatePlayerInfo(player.seatNum, HasBuyIn() ? player.money : player.money - ante, ante,
                     HasBuyIn() ? player.buyinMoney - ante : 0, true, true,
                     panel && IsShown(panel->LossMoneyLimit));
  }
  // Replaces the pot of the last hand instead of adding to it. Five players with an ante of 100
  // give 500.
  TotalBetMoney = ante * std::ssize(info.startUi);
  pGameController->CreateChips(TotalBetMoney, pGameController->BetChipRect);
}

void GameRoomInfo::DistCard(const Kavrin::DistCard_Ntf& deal) {
  std::string name = LocalizeWapper::GetKeyString(deal.jokbo);
  DebugLog::KELog(Format("ScoreInfo :  / {0} / {1}", deal.nJokbo, name));
  // The next call of StartBettingTurn sees this flag and clears the bet images and amounts of the
  // round before. It is set ahead of the table check, so it holds even when there is no table to
  // draw on.
  NewTurnStart = true;
  SetFreeBetReserveInfo();
  // LastTurnSeatNum has to be forgotten too. Otherwise a player who bet last in the old round
  // would be taken, in the new one, for having just bet, and could not choose ahead.
  CurrentTurnSeatNum = LastTurnSeatNum = -1;
  if (!pGameController) return;
  pGameController->RunDistCardAction({.Round = deal.round,
                                      .ISHidde = deal.isHidden,
                                      .Jokbo = std::move(name),
                                      .nJokbo = deal.nJokbo,
                                      .StartSeatNum = deal.boss,
                                      .RemainCard = deal.remainCard,
                                      .DistUserList = deal.distUserList});
}

// --- turns --------------------------------------------------------------------------------------

namespace {

// A raw code is 0 for closed, 1 for open, 2xx for open as an all-in and 3xx as a maximum bet.
constexpr int kOpen = 1;
// Integer division drops the last two digits, so 250 gives 2 and 310 gives 3. Both 0 and 1 give 0,
// so the result cannot tell a closed button from an open one, and callers must look at the raw
// code for that.
BETBUTTON_STATE StateOf(int rawCode) { return static_cast<BETBUTTON_STATE>(rawCode / 100); }

}  // namespace

// A duel room uses the list with the maximum bet, whatever order was chosen. The result may refer
// to the argument itself, so the argument must outlive it.
const GameRoomInfo::ButtonOrder& GameRoomInfo::BetButtonsOf(const ButtonOrder& chosen) const {
  return IsDuelRoom() ? Managers::Data().Settings().listUsingBetBtnIncludeMax : chosen;
}

void GameRoomInfo::StartBettingTurn(const Kavrin::BettingTurn& turn, const ButtonOrder& order) {
  DebugLog::KELog(Format("TurnInfo.seatNum : {0}", turn.seatNum));
  CurrentTurnSeatNum = turn.seatNum;
  // An offer belongs to one turn. Dropping it here keeps OfferTurnAgain from bringing back buttons
  // after the turn has passed to another seat.
  openOffer_.reset();
  // Reads the flag and clears it in one step, so the table is tidied on the first turn after a
  // deal or a draw and not on the turns that follow.
  if (std::exchange(NewTurnStart, false)) {
    RemoveAllBetImages();
    InitializePlayerBetMoneyInfo();
  }
  if (!pGameController) return;
  PlayRemainTimeAnimation(TransSeatNumber(turn.seatNum));
  if (turn.seatNum == MySeatNum)
    StartMyBettingTurn(turn, BetButtonsOf(order));
  else
    StartOthersBettingTurn(turn, BetButtonsOf(order));
}

// Answers with the bet chosen ahead if it is still open on the same terms, and otherwise shows the
// buttons and starts the delay. The offer is stored first in both cases, so OfferTurnAgain can
// repeat it until the bet is announced.
void GameRoomInfo::StartMyBettingTurn(const Kavrin::BettingTurn& turn, const ButtonOrder& order) {
  openOffer_ = turn.betInfo;
  CloseProfilesOf(turn.pid);
  PlaySound(SND::SND_EFT_TURN);
  if (BetReserve_Code != BETBUTTON_NONE) {
    std::string line = "TurnInfo.BetEnableList : ";
    for (int rawCode : turn.betInfo.bBtn) line += Format("{0}/", rawCode);
    DebugLog::KELog(line);
    // A bet that has become an all-in meanwhile is not what the player agreed to.
    if (ItemAt(turn.betInfo.bBtn, static_cast<int>(BetReserve_Code)) == kOpen)
      return UserBetting(BetReserve_Code, BetReserve_State, BetReserve_RawCode, BetReserve_Money);
  }
  OfferButtons(turn.betInfo, order, false);
  pGameController->CheckUserBettingDelay();
}

void GameRoomInfo::StartOthersBettingTurn(const Kavrin::BettingTurn& turn,
                                          const ButtonOrder& order) {
  // A watcher's seat is -1, and so is LastTurnSeatNum after a deal. Without the first test the two
  // would match, and the watcher would be taken for a player who has just bet.
  if (LastTurnSeatNum != -1 && LastTurnSeatNum == MySeatNum) {
    SetFreeBetReserveInfo();
    return pGameController->CreateAllBetButtonDisable();
  }
  DebugLog::KELog(Format("Not MyTurn Reserve count : {0}", turn.betInfoList.size()));
  auto mine = std::ranges::find(turn.betInfoList, MySeatNum, &Kavrin::ButtonInfo::seatNum);
  // With no entry for this seat there is nothing to choose ahead, so buttons left from an earlier
  // offer are disabled.
  if (mine == turn.betInfoList.end()) return pGameController->CreateAllBetButtonDisable();
  std::string line = Format("Not MyTurn - : {0} == ", MySeatNum);
  for (BETBUTTON_INDEX button : order) line += EnumName(button) + " : BetEnableList[a] / ";
  DebugLog::KELog(line);
  OfferButtons(*mine, order, true);
}

// The order decides the sequence of the buttons, while the code and the amount are looked up by
// the button's own number in the server's lists. A code of 0 still makes a button, but a closed
// one; 1 makes a normal one, and 2xx an open all-in.
void GameRoomInfo::OfferButtons(const Kavrin::ButtonInfo& offer, const ButtonOrder& order,
                                bool toReserve) {
  pGameController->RemoveAllBetButtons();
  for (BETBUTTON_INDEX button : order) {
    const int index = static_cast<int>(button), rawCode = ItemAt(offer.bBtn, index);
    pGameController->CreateBetButton(
        button, rawCode == kOpen ? BETBUTTON_STATE_NORMAL : StateOf(rawCode), rawCode,
        ItemAt(offer.betMoney, index), rawCode > 0, toReserve);
  }
}

void GameRoomInfo::PlayRemainTimeAnimation(int position) const {
  DebugLog::KELog(Format("TR_SeatNum : {0}", position));
  if (!pGameController) return;
  SetShown(ItemAt(pGameController->TurnTimeBar, position), true);
  pGameController->PlayTurnBackground(position, "LB_Bg_MyTrun_On");
}

// Hides the time bar only. The turn background lit by PlayRemainTimeAnimation is left to the
// callers.
void GameRoomInfo::RemoveRemainTimeAnimation(int position) const {
  DebugLog::KELog(Format("TR_SeatNum : {0}", position));
  if (pGameController) SetShown(ItemAt(pGameController->TurnTimeBar, position), false);
}

// --- bets ---------------------------------------------------------------------------------------

void GameRoomInfo::SetFreeBetReserveInfo() {
  // This value alone marks the reservation as empty, for StartMyBettingTurn tests no other field.
  BetReserve_Code = BETBUTTON_NONE;
  BetReserve_State = BETBUTTON_STATE_NORMAL;
  BetReserve_Money = BetReserve_RawCode = 0;
}

void GameRoomInfo::UserBetting(BETBUTTON_INDEX button, BETBUTTON_STATE state, int rawCode,
                               int64_t amount) {
  if (pGameController) {
    pGameController->CreateAllBetButtonDisable();
    // Until the bet is announced, the turn may have come back, and a fold would go out in it.
    pGameController->StopUserBettingDelay();
  }
  // The parameters are copies, so StartMyBettingTurn can pass the reservation's own fields and
  // they may be wiped here before the request is filled.
  SetFreeBetReserveInfo();
  Kavrin::UserBetting_Req request;
  request.roomNum = RoomNum();
  request.betInfo.seatNum = MySeatNum;
  request.betInfo.pid = MyInfo::Instance().PID();
  request.betInfo.btn = static_cast<int>(button);
  request.betInfo.betMoney = amount;
  request.betInfo.money = Mediator::Money();
  // A fold sends its state. The other buttons return the raw code of the offer, so an all-in
  // offered as 2xx goes back as 2xx.
  request.betInfo.buttonType = button == BETBUTTON_DIE ? static_cast<int>(state) : rawCode;
  SendToGame(request);
}

// Rebuilds the player's turn from the stored offer and tells by its result whether there was one
// to rebuild. A bet that was sent but not yet announced leaves the offer in place, so the buttons
// can come back in that time.
bool GameRoomInfo::OfferTurnAgain(const ButtonOrder& order) {
  if (!openOffer_ || !pGameController) return false;
  const int position = TransSeatNumber(MySeatNum);
  RemoveRemainTimeAnimation(position);
  PlayRemainTimeAnimation(position);
  OfferButtons(*openOffer_, BetButtonsOf(order), false);
  pGameController->CheckUserBettingDelay();
  return true;
}

Routine GameRoomInfo::ShowUserBetting(Msg<Kavrin::UserBetting_Ntf> m) {
  // The table is held in a local and tested again after the wait below, because it may be gone by
  // the time the chips have landed.
  const Ref<GameController> table = pGameController;
  if (!table) co_return;
  const Kavrin::BettingInfo& bet = m->bet;
  const int seat = bet.seatNum, position = TransSeatNumber(seat);
  const auto button = static_cast<BETBUTTON_INDEX>(bet.btn);
  const BETBUTTON_STATE state = StateOf(bet.buttonType);

  // RefreshTotalBetInfo is given no amounts, so both totals have to be stored before it is called.
  TotalBetMoney = bet.totBat;
  TotalCallMoney = bet.myCallMoney;
  table->RefreshTotalBetInfo();
  LastTurnSeatNum = seat;
  if (seat == MySeatNum) {
    // The announcement closes the player's turn, not his request. This also covers a bet that did
    // not go out through UserBetting, where the delay would still be running.
    openOffer_.reset();
    table->MyBettingComplete = true;
    table->StopUserBettingDelay();
  }
  RemoveRemainTimeAnimation(position);
  table->RemoveBetState(position);
  table->PlayBetAnimation(seat, button, state);
  table->OtherUserBetAniUpdate(seat);
  PlayBettingSound(button, state, false);

  DebugLog::KELog(Format("ShowUserBetting DailyLoseMoneyLimit = {0}", m->lawLimitWarning));
  DebugLog::KELog(Format("ShowUserBetting playLimitMoney = {0}", m->playLimitMoney));
  UpdatePlayerInfo(seat, bet.money, bet.nowBat, HasBuyIn() ? bet.buyinMoney : 0, true, true,
                   HasReachedLossWarning(m->playLimitMoney, m->lawLimitWarning));
  DebugLog::KELog(Format("BetInfo.buttonType : {0}, BetInfo.btn : {1}", bet.buttonType, bet.btn));
  if (state == BETBUTTON_STATE_ALLIN) table->Show_AllinIcon(position, true);
  if (state == BETBUTTON_STATE_MAX) table->Show_MaxIcon(position, true);
  // This depends on the money left and not on the kind of bet, so the icon can appear beside
  // either of the two above.
  if (bet.money < 1) table->Show_SideBetIcon(position, true);

  // A fold throws no chips, so it ends here without the wait.
  if (button == BETBUTTON_DIE) co_return ShowFold(seat);
  table->ThrowChips(seat, bet.nowBat);
  co_await Seconds(GameController::ChipThrowTime);
  // The total is read after the wait, so the pile already includes a bet announced while these
  // chips were in the air.
  if (table) table->CreateChips(TotalBetMoney, table->BetChipRect);
}

// The player's own cards stay in the hand, hidden, so that he can look at them again.
void GameRoomInfo::ShowFold(int seat) {
  // Used without a test, because ShowUserBetting has tested the table and does not wait before it
  // calls this.
  GameController& table = *pGameController;
  UpdatePlayerThisGameDieInfo(seat, true);
  // The number of cards taken away decides how many covered backs are put in their place, so a
  // folded hand keeps its size.
  const int cards = table.RemoveHandCards(seat, seat == MySeatNum);
  if (cards > 0) table.ChangePlayerHandGridSpace(seat, true);
  for (int i = 0; i < cards; ++i)
    if (auto card = PartOf<CardController>(
            table.CreateCardUserHand(GameController::BackCardNum, seat, i, false)))
      card->SetBlackCover();
  if (seat != MySeatNum) return;
  table.ShowMyFullScore(false);
  table.ShowMovingRoomButton(true);
  // A player who asked to leave during the hand is let go as soon as he has folded.
  if (table.ReserveExitRoom()) Request_ExitRoom();
}

void GameRoomInfo::PlayBettingSound(BETBUTTON_INDEX button, BETBUTTON_STATE state, bool hidden) {
  using enum SND;
  auto say = [&](SND normal, SND inHiddenRound) { PlayVoice(hidden ? inHiddenRound : normal); };
  if (state == BETBUTTON_STATE_ALLIN) return say(SND_V_ALLIN_EN, SND_V_H_ALLIN_EN);
  // The state outranks the button: a half bet that reached the maximum is spoken as the maximum,
  // and an all-in has been dealt with above. Buttons not listed stay silent.
  switch (state == BETBUTTON_STATE_MAX ? BETBUTTON_MAX : button) {
    case BETBUTTON_CHECK: return say(SND_V_CHECK_EN, SND_V_H_CHECK_EN);
    case BETBUTTON_BASIC: return say(SND_V_PING_EN, SND_V_PING_EN);
    case BETBUTTON_HALF: return say(SND_V_HALF_EN, SND_V_H_HALF_EN);
    case BETBUTTON_FULL: return say(SND_V_FULL_EN, SND_V_H_FULL_EN);
    case BETBUTTON_CALL: return say(SND_V_CALL_EN, SND_V_H_CALL_EN);
    case BETBUTTON_DIE: return say(SND_V_DIE_EN, SND_V_H_DIE_EN);
    case BETBUTTON_MAX: return say(SND_V_MAX_EN, SND_V_H_MAX_EN);
    default: return;
  }
}

}  // namespace client
