/*
 * Lays out the Hold'em table, restores a hand that is already running, and carries betting turns
 * from the server's notice to the own buttons. Init builds PlayerList around the own seat and must
 * come before SetRoomEnterInfo, whose look-ups walk that list. A notice enters through
 * OnBettingStartArrived; on the own turn it opens the turn, then either sends the reserved action
 * or starts the player's timer. The buttons close the turn with TakeOwnTurn, and ReopenOwnTurn
 * restores it from the kept notice. An entry in mid-hand builds such a notice itself and takes the
 * same path.
 */
#include "tables/holdem/table/holdem_game_manager.h"

#include "app/navigation/scene_navigator.h"
#include "app/screen.h"
#include "app/ui/object_pool.h"
#include "lobby/bars/level_commands.h"
#include "protocol/Kavrin/ChannelConfigInfo.h"
#include "tables/base/seat_effects.h"
#include "tables/base/table_messages.h"
#include "tables/holdem/holdem_common.h"
#include "tables/holdem/seats/holdem_hands.h"
#include "tables/holdem/seats/holdem_other_player.h"
#include "tables/holdem/table/holdem_bet_buttons.h"
#include "tables/holdem/table/holdem_pot_manager.h"
#include "tables/holdem/table/holdem_table_views.h"

namespace client {

using namespace holdem;

FIELDS(HoldemGameManager, MyPlayer, JackPot, AniWaitingGame, BetBtnMng, PotMng, BigBlind,
       SmallBlind, DealerIcon, ShowdownFx, AniShowdownShake, ChipPool, TotalChipPot,
       CardFlopStartPosition, FoldCardTrans, PlayerWinFxRoot, ShowMyCardRoot, ComCardStartRoot,
       ComCardEndRoot, ComCardArr, WinJokboFxArr, Player5ModeTransArr, Player9ModeTransArr,
       Player5ChipPositionArr, Player9ChipPositionArr, Player5BlindIconPositionArr,
       Player9BlindIconPositionArr, Player5DealerIconPositionArr, Player9DealerIconPositionArr,
       FamilyRoomBG, Coin5PlayerBG, Coin9PlayerBG, Chip5PlayerBG, Chip9PlayerBG, VSChipBG, VSCoinBG,
       _fxLevelUpTemplate)
METHODS(HoldemGameManager, RiverOpenSound)

namespace {

int SeatCount() { return HasFiveSeats() ? 5 : 9; }

int64_t SmallBlindOfRoom() {
  const Kavrin::ChannelConfigInfo* channel = Channel();
  return channel ? channel->config.smallBlind : 1;
}

// The pointer leads into the message's own list, so it is valid only as long as that message. Null
// means that the list has no entry of this type, which is not the same as an entry with bUse 0.
const Holdem::BattingButtonInfo* EntryOf(const Holdem::HoldemBettingStart_Ntf& m,
                                         TBET_BUTTONTYPE type) {
  const auto& entries = m.buttonList.lists;
  auto found = std::ranges::find(entries, type, &Holdem::BattingButtonInfo::buttonType);
  return found == entries.end() ? nullptr : &*found;
}

}  // namespace

void HoldemGameManager::OnEnabled() {
  TableMessages on(this);
  on(&ThisClass::OnBettingStartArrived);
  Managers::Command().AddCommandListenerUntilDisabled(this, &ThisClass::OnLevelUpCommand);
}

// --- laying the table out -----------------------------------------------------------------------

void HoldemGameManager::Init() {
  // Gives 3 of 5 and 5 of 9. It comes before CreateSeats, which compares each place with the own
  // UISeatNum.
  MyPlayer->InitSetting((SeatCount() + 1) / 2);
  HideAll(MyPlayer, ShowdownFx, DealerIcon);
  BetBtnMng->Init();
  BigBlind->SetIcon(true);
  SmallBlind->SetIcon(false);
  PotMng->Clear();
  JackPot->RefreshJackPot(0);
  for (const Ref<HoldemCommunityCard>& card : ComCardArr) card->InitCardBack();
  ClearCard();
  GetMinChipUnit();
  CreateSeats();
  SetSeatNum();
  ShowPlaying(AniWaitingGame, "HD_Waiting");
  SetBG();
  ShowJackpotIfOffered();
}

// Appends in screen order without emptying the list, so a second call would double the seats. A
// seat that can't be instantiated is left out, so an index in PlayerList doesn't tell the
// UISeatNum.
void HoldemGameManager::CreateSeats() {
  for (int uiSeat = 1; uiSeat <= SeatCount(); ++uiSeat)
    if (uiSeat == MyPlayer->UISeatNum)
      PlayerList.push_back(MyPlayer);
    else
      CreateOtherSeat(uiSeat);
}

void HoldemGameManager::CreateOtherSeat(int uiSeatNum) {
  auto seat = Managers::AssetBundle().InstantiateFromBundle<HoldemOtherPlayer>(
      "HD_Other_Player", AtSeat(Player5ModeTransArr, Player9ModeTransArr, uiSeatNum));
  if (!seat) return;
  PlaceUnder(*seat->object, nullptr);
  seat->InitSetting(uiSeatNum);
  HideAll(seat);
  PlayerList.push_back(seat);
}

void HoldemGameManager::SetSeatNum() {
  const std::vector<Holdem::PlayerInfo>& players = TableRoot().Data.HDPlayerInfoList;
  std::string ownId = MyInfo::Instance().PID();
  auto own = std::ranges::find_if(
      players, [&](const auto& info) { return info.seatNum >= 0 && info.playerId == ownId; });
  // The watcher's extra seat is added before the loop below, which gives it a server seat too.
  // PlayerList then holds two seats with the same UISeatNum; FreeSeatOf passes over MyPlayer and
  // so finds the extra one.
  if (own != players.end())
    MyPlayer->SetPlayer(*own);
  else  // a watcher sees the player of seat 0 in the own place
    CreateOtherSeat(MyPlayer->UISeatNum);

  for (const Ref<HoldemPlayer>& seat : PlayerList) {
    if (seat->IsMine()) continue;
    int offset = seat->UISeatNum - MyPlayer->UISeatNum;
    // SeatCount is added so that a negative offset still gives a valid seat. With nine seats, the
    // own one 5 on screen and 0 on the server, screen seat 1 has offset -4 and gets (0 - 4 + 9) %
    // 9 = 5; screen seat 8 gets (0 + 3 + 9) % 9 = 3.
    seat->ServerSeatNum = (MyPlayer->ServerSeatNum + offset + SeatCount()) % SeatCount();
    KELog(Format("{0}>> set seatnum uiSeatNum={1}  serverseatNum={2}", MyPlayer->UISeatNum,
                 seat->UISeatNum, seat->ServerSeatNum));
  }
  for (const Holdem::PlayerInfo& info : players)
    if (Ref<HoldemPlayer> seat = FreeSeatOf(info); seat && info.playerId != ownId)
      seat->SetPlayer(info);
}

void HoldemGameManager::SetBG() {
  // Hiding them all first leaves at most one on show. The room types are tested before the
  // currency, so a one-against-one or friends' room keeps its own background whatever it plays
  // for; a room that fits no case shows none.
  HideAll(FamilyRoomBG, Coin5PlayerBG, Coin9PlayerBG, Chip5PlayerBG, Chip9PlayerBG, VSChipBG,
          VSCoinBG);
  bool hasNine = TableRoot().Data.HoldemSelectMaxUser == 9;
  if (Room().roomType == GAMEROOM_TYPE_1VS1)
    SetShown(VSCoinBG, true);
  else if (Room().roomType == GAMEROOM_TYPE_GOLD_FRIEND)
    SetShown(VSChipBG, true);
  else if (PlaysForGold())
    SetShown(hasNine ? Chip9PlayerBG : Chip5PlayerBG, true);
  else if (Room().moneyType == static_cast<int>(Kavrin::MONEYTYPE::MONEYTYPE_MONEY))
    SetShown(hasNine ? Coin9PlayerBG : Coin5PlayerBG, true);
}

void HoldemGameManager::ShowJackpotIfOffered() {
  int64_t blind = SmallBlindOfRoom();
  // Both ends belong to the range, and the limits for nine seats are a fifth of those for five: a
  // small blind of 100,000 is in range at nine seats but not at five.
  bool isInRange = HasFiveSeats() ? blind >= 250'000 && blind <= 1'000'000'000'000
                                  : blind >= 50'000 && blind <= 200'000'000'000;
  SetShown(JackPot, Room().roomType == GAMEROOM_TYPE_COMMON && isInRange);
}

// --- entering in the middle of a hand -----------------------------------------------------------

void HoldemGameManager::SetRoomEnterInfo() {
  Holdem::GameInfo& game = TableRoot().Data.HDGameInfo;
  // A copy, so that the tests further down still see the state at entry after CurGameState has
  // been set back to WAIT.
  THOLDEM_GAME_STATE state = TableRoot().CurGameState;
  if (IsWithin(state, THOLDEM_GAME_STATE_START, THOLDEM_GAME_STATE_RIVER_BET_WAIT)) {
    ShowDealer(game.dealer.playerId);
    RestoreBlind(*SmallBlind, game.smallBlindInfo.playerId);
    RestoreBlind(*BigBlind, game.bigBlindInfo.playerId);
  }
  if (IsWithin(state, THOLDEM_GAME_STATE_PREFLOP, THOLDEM_GAME_STATE_RIVER_BET_WAIT)) {
    // A street has three game states (deal, bet, wait) and two animation states (deal, bet).
    auto [street, phase] = std::div(static_cast<int>(state) - 2, 3);
    // Bet and wait share one animation state. A state of 5 gives street 1, phase 0 and 3 + 2 + 0 =
    // 5; 6 and 7 give phases 1 and 2, and both end at 3 + 2 + 1 = 6.
    BetState = static_cast<THOLDEM_ANIEND_STATE>(3 + 2 * street + (phase > 0));
    BetBtnMng->SetButton(TableRoot().Data.HDBetBtnList);
    PotMng->SetBettingPot(game.potsInfo);
    RestoreHoleCards(game, state);
    KELog("roominfo CheckLog");
    RestoreBoard(game.commCards.card, state);
  }
  if (state == THOLDEM_GAME_STATE_RESULT) {
    TableRoot().CurGameState = THOLDEM_GAME_STATE_WAIT;
    Report(THOLDEM_ANIEND_STATE_RESULT);
  }
  if (MyPlayer->IsFold() && state <= THOLDEM_GAME_STATE_RESULT_AFTER_LOBBY) {
    MyPlayer->FoldCard();
    MyPlayer->ShowBettingCall(TBET_BUTTONTYPE_FOLD);
  }
  PlayVoice(SND_HD_Voice_Welcome1);
  // Between two hands a snapshot may still name the last one to bet.
  if (IsWithin(state, THOLDEM_GAME_STATE_PREFLOP, THOLDEM_GAME_STATE_RIVER_BET_WAIT) &&
      !TableRoot().Data.HDCurTurnPid.empty()) {
    // The snapshot is put in the form of a live notice, so that the usual path sets CurTurnPlayer
    // and opens the own turn.
    auto turn = std::make_shared<Holdem::HoldemBettingStart_Ntf>();
    turn->currentBetPlayerId = TableRoot().Data.HDCurTurnPid;
    turn->buttonList = TableRoot().Data.HDBetBtnList;
    OnBettingStartArrived(turn);
    // The time since the scene began to load is taken off the seconds in the snapshot: 12 left and
    // 4 spent loading give 8.
    if (CurTurnPlayer && game.remainSec > 0)
      CurTurnPlayer->SetTurnTimeLeft(game.remainSec -
                                     (Clock::Real() - Managers::Scene().timeCurSceneLoadStart));
  }
  KELog("SetRoomEnterInfo End");
}

void HoldemGameManager::ShowDealer(std::string_view playerId) {
  // Stored even when null, so that MarksInWords doesn't go on naming a former dealer; the icon
  // then stays as it was.
  dealerSeat_ = FindPlayer(playerId);
  if (!dealerSeat_) return;
  SetShown(DealerIcon, true);
  Ref<SceneObject> place =
      AtSeat(Player5DealerIconPositionArr, Player9DealerIconPositionArr, dealerSeat_->UISeatNum);
  Tween::LocalMove(DealerIcon, place->LocalPosition(), 0.3);
}

Ref<SceneObject> HoldemGameManager::BlindPlace(int uiSeatNum) const {
  return AtSeat(Player5BlindIconPositionArr, Player9BlindIconPositionArr, uiSeatNum);
}

Ref<HoldemPlayer> HoldemGameManager::NoteBlind(const HoldemBlindIcon& icon,
                                               std::string_view playerId) {
  return (icon.IsBigBlind ? bigBlindSeat_ : smallBlindSeat_) = FindPlayer(playerId);
}

void HoldemGameManager::RestoreBlind(HoldemBlindIcon& icon, std::string_view playerId) {
  Ref<HoldemPlayer> seat = NoteBlind(icon, playerId);
  if (!seat) return;
  icon.object->SetActive(true);
  icon.PlayEndAni();
  Tween::LocalMove(icon.object, BlindPlace(seat->UISeatNum)->LocalPosition(), 0.3);
}

void HoldemGameManager::RestoreHoleCards(const Holdem::GameInfo& game, THOLDEM_GAME_STATE state) {
  KELog("player setting");
  for (const Holdem::HandCardsInfo& hand : game.handCards.CardInfo)
    if (Ref<HoldemPlayer> seat = FindPlayer(hand.playerId)) {
      seat->SetCardInfo(hand);
      if (seat->IsFold()) seat->ShowBettingCall(TBET_BUTTONTYPE_FOLD);
    } else {
      KELog("Not find player CardsInfo");
    }
  KELog("player setting - 1");
  for (const Ref<HoldemPlayer>& seat : GetPlayingPlayerList())
    if (!seat->IsMine() && !seat->IsFold()) {
      seat->MoveCardFreeFlop(true, {});
      seat->MoveCardFreeFlop(false, {7, 0});
    }
  KELog("player setting - 2");
  if (MyPlayer->IsJoinPlay() && MyPlayer->CardsInfo) RestoreOwnHand(state);
  KELog("player setting - 3");
  for (const Holdem::BettingInfo& bet : game.playersBettingInfo)
    if (Ref<HoldemPlayer> seat = FindPlayer(bet.playerId); seat && bet.betChips > 0)
      seat->SetBettigChip(bet.betChips, TBET_BUTTONTYPE_CALL);
}

void HoldemGameManager::RestoreOwnHand(THOLDEM_GAME_STATE state) {
  const Holdem::HandCardsInfo& hand = *MyPlayer->CardsInfo;
  MyPlayer->SetCardInfo();
  MyPlayer->JokboCardList = hand.jokbocards;  // for the card in the hand's name
  HideAll(AniWaitingGame);
  bool isBeforeFlop = state < THOLDEM_GAME_STATE_FLOP;
  MyPlayer->ShowJokboGauge(isBeforeFlop);
  if (isBeforeFlop)
    MyPlayer->SetJokboGauge(hand.jokbo);
  else
    MyPlayer->SetJokboText(hand.jokbo);
}

void HoldemGameManager::RestoreBoard(const std::vector<int>& cards, THOLDEM_GAME_STATE state) {
  if (state < THOLDEM_GAME_STATE_FLOP) return;
  // A missing or negative first card counts as no board: it is logged, nothing is drawn, and
  // IsOpenRiverCard keeps its value.
  if (cards.empty() || cards[0] < 0)
    return KELog(Format("{0} : communitycard{1} {2} {3}", EnumName(state), ItemAt(cards, 0),
                        ItemAt(cards, 1), ItemAt(cards, 2)));
  IsOpenRiverCard = state >= THOLDEM_GAME_STATE_RIVER;
  // The street sets how many cards to show, and a shorter list lowers it: on the river with only 4
  // cards sent, 4 are drawn.
  size_t count = IsOpenRiverCard ? 5 : state >= THOLDEM_GAME_STATE_TURN ? 4 : 3;
  for (size_t i = 0; i < std::min(count, cards.size()); ++i) {
    ComCardArr.at(i)->SetCard(cards[i]);
    SetShown(ComCardArr[i], true);
    LayOnBoard(i);
    ComCardArr[i]->object->SetLocalPosition({});
  }
}

// --- seats --------------------------------------------------------------------------------------

void HoldemGameManager::SetMyPlayer(const Holdem::HoldemTakeSeatMyInfo_Ntf& m) {
  MyPlayer->SetPlayer(m.playerInfo);
  if (m.playerInfo.isJoinPlay)
    HideAll(AniWaitingGame);
  else
    ShowPlaying(AniWaitingGame, "HD_Waiting");
}

Ref<HoldemPlayer> HoldemGameManager::FreeSeatOf(const Holdem::PlayerInfo& info) const {
  // The own seat is passed over even when nobody sits in it, so another player is not put into
  // MyPlayer while the user only watches.
  for (const Ref<HoldemPlayer>& seat : PlayerList)
    if (!seat->IsMine() && !seat->IsSit && seat->ServerSeatNum == info.seatNum) return seat;
  return nullptr;
}

bool HoldemGameManager::SetOtherPlayer(const Holdem::HoldemTakeSeatOtherUser_Ntf& m) {
  Ref<HoldemPlayer> seat = FreeSeatOf(m.playerInfo);
  if (!seat) return false;
  seat->Clear();
  seat->SetPlayer(m.playerInfo);
  KELog("HoldemTakeSeatOtherUser_Ntf :" + m.playerInfo.playerId);
  return true;
}

Ref<HoldemPlayer> HoldemGameManager::FindPlayer(std::string_view playerId) const {
  if (playerId.empty()) return nullptr;
  for (const Ref<HoldemPlayer>& seat : PlayerList)
    if (seat->Holds(playerId)) return seat;
  KELog(Format("Not find player pid :{0}", playerId));
  return nullptr;
}

Ref<HoldemPlayer> HoldemGameManager::FindPlayerUISeatNum(int uiSeatNum) const {
  for (const Ref<HoldemPlayer>& seat : PlayerList)
    if (seat->UISeatNum == uiSeatNum) return seat;
  KELog(Format("Not find player uiSeatNum :{0}", uiSeatNum));
  return nullptr;
}

Ref<HoldemPlayer> HoldemGameManager::FindPlayerServerSeatNum(int serverSeatNum) const {
  // IsSit is tested first because PlayerInfo is dereferenced next. An empty seat is thus not
  // found, although it has a ServerSeatNum.
  for (const Ref<HoldemPlayer>& seat : PlayerList)
    if (seat->IsSit && seat->PlayerInfo->seatNum == serverSeatNum) return seat;
  KELog(Format("Not find player serverSeatNum :{0}", serverSeatNum));
  return nullptr;
}

Ref<HoldemPlayer> HoldemGameManager::FindWinner(const Holdem::PotResultChipInfo& pot) const {
  Ref<HoldemPlayer> seat = FindPlayer(pot.winnerPlayerId);
  if (!seat) KELog("winPlayer null pid :" + pot.winnerPlayerId);
  return seat;
}

HoldemGameManager::Seats HoldemGameManager::GetPlayingPlayerList() const {
  Seats seats = PlayerList;
  std::erase_if(seats, [](const auto& seat) { return !seat->IsJoinPlay(); });
  return seats;
}

HoldemGameManager::Seats HoldemGameManager::GetRoomJoinPlayerList() const {
  Seats seats = PlayerList;
  std::erase_if(seats, [](const auto& seat) { return !seat->IsSit; });
  return seats;
}

Ref<SceneObject> HoldemGameManager::GetChipTransform(int uiSeatNum) const {
  return AtSeat(Player5ChipPositionArr, Player9ChipPositionArr, uiSeatNum);
}

std::string HoldemGameManager::GetWinJokboString(THOLDEMJOKBO jokbo) { return RankName(jokbo); }

// --- chips --------------------------------------------------------------------------------------

Ref<HoldemChip> HoldemGameManager::AllocChip() {
  Ref<SceneObject> chip = ChipPool->AllocPooledObject();
  chip->SetLocalScale({1, 1, 1});
  return chip->GetComponent<HoldemChip>();
}

void HoldemGameManager::DeallocChip(const Ref<HoldemChip>& chip) {
  // Stops a running move first, or it could go on pulling the chip after the pool has handed it
  // out again.
  Tween::KillOf(chip->object);
  chip->object->SetParent(ChipPool->object);
  ChipPool->DeallocPooledObject(chip->object);
}

// Each unit is ten times the one before. Gold rooms ignore the blind and get eight units, 1 to
// 10,000,000. Others get four, starting with a 1 followed by as many zeros as the blind has among
// its digits: 25,000 has three, giving 1,000 to 1,000,000. At the limit of 15 zeros the largest
// unit is 10^18, which still fits in 64 bits.
std::vector<int64_t> HoldemGameManager::ChipUnitsOf(bool isGold, int64_t smallBlind) {
  std::vector<int64_t> units{1};
  if (!isGold) {
    // With more zeros than these, the largest unit would overflow.
    auto zeros = std::min<ptrdiff_t>(std::ranges::count(std::to_string(smallBlind), '0'), 15);
    while (zeros-- > 0) units[0] *= 10;
  }
  while (units.size() < (isGold ? 8 : 4)) units.push_back(10 * units.back());
  return units;
}

int64_t HoldemGameManager::GetMinChipUnit() {
  ChipUnitList = ChipUnitsOf(PlaysForGold(), SmallBlindOfRoom());
  return ChipUnitList.front();
}

// --- betting turns ------------------------------------------------------------------------------

// Ahead of the notice's step, so that a reserved action does not wait for animations.
void HoldemGameManager::OnBettingStartArrived(Msg<Holdem::HoldemBettingStart_Ntf> m) {
  // Set before the notice is worked through, because a reserved action is sent from inside it and
  // BettingSend needs TakeOwnTurn to succeed. Another player's notice closes the own turn and
  // drops the kept message.
  isOwnTurnOpen_ = MyPlayer->Holds(m->currentBetPlayerId);
  ownTurn_ = isOwnTurnOpen_ ? m : nullptr;
  HoldemBettingStart_Ntf(*m);
}

bool HoldemGameManager::ReopenOwnTurn() {
  if (!ownTurn_) return false;
  isOwnTurnOpen_ = true;
  // The reservation goes before SetButton runs, since ActiveButton returns early for a reserved
  // button and would not show it.
  if (Ref<HoldemBetButton> reserved = std::exchange(MyPlayer->ReservBetBtn, nullptr))
    reserved->SetNormalState();
  BetBtnMng->ResetSendPacket();
  BetBtnMng->SetButton(ownTurn_->buttonList);
  return true;
}

void HoldemGameManager::RefreshBtnList(const Holdem::HoldemBettingStart_Ntf& m) {
  HoldemMyPlayer& me = *MyPlayer;
  // Read before SetButton, whose DisableButton drops the reservation when a check is no longer
  // offered.
  bool hasReservedCheck = me.ReservBetBtn && me.ReservBetBtn->BtnType == TBET_BUTTONTYPE_CHECK;
  if (me.PlayerInfo && !me.IsFold()) BetBtnMng->SetButton(m.buttonList);
  if (!me.IsJoinPlay()) return;

  if (hasReservedCheck) {
    const Holdem::BattingButtonInfo* call = EntryOf(m, TBET_BUTTONTYPE_CALL);
    Ref<HoldemBetButton> button = BetBtnMng->GetBetBtn(TBET_BUTTONTYPE_CALL);
    // A check moves to the call only if that call is usable and costs 0. HasReservedCheck stays
    // set, so a later bet still cancels it.
    if (!button || !call || call->bUse != 1 || call->chips != 0) return;
    button->ReservBetBtnAni();
    me.ReservBetBtn = button;
  } else if (me.ReservBetBtn) {
    const Holdem::BattingButtonInfo* entry = EntryOf(m, me.ReservBetBtn->BtnType);
    // For a player who has not folded, SetButton has already dropped such a reservation through
    // DisableButton; a folded player's list was not applied, so it ends here.
    if (entry && entry->bUse == 0) std::exchange(me.ReservBetBtn, nullptr)->Clear();
  }
}

// A reserved check may have become a free call, which must not go out once somebody has bet.
void HoldemGameManager::DropCheckThatCosts(const Holdem::HoldemBettingStart_Ntf& m) {
  HoldemMyPlayer& me = *MyPlayer;
  if (!me.ReservBetBtn || !me.HasReservedCheck) return;
  // Looks up the button now reserved: if the check became a call at 0 and the entry now says 500,
  // the reservation goes. A missing entry leaves it in place.
  const Holdem::BattingButtonInfo* entry = EntryOf(m, me.ReservBetBtn->BtnType);
  if (entry && entry->chips > 0) std::exchange(me.ReservBetBtn, nullptr)->SetNormalState();
}

void HoldemGameManager::HoldemBettingStart_Ntf(const Holdem::HoldemBettingStart_Ntf& m) {
  DropCheckThatCosts(m);
  if (Ref<HoldemPlayer> seat = FindPlayer(m.currentBetPlayerId)) {
    CurTurnPlayer = seat;
    seat->StartTurn();
    if (seat->IsMine()) {
      HideAll(AniWaitingGame);
      if (Ref<HoldemBetButton> reserved = MyPlayer->ReservBetBtn) {
        const Holdem::BattingButtonInfo* entry = EntryOf(m, reserved->BtnType);
        // The reserved action goes out only if it is still offered, and the return keeps the
        // player's timer from starting. Otherwise he chooses afresh within his time.
        if (entry && entry->bUse == 1) return reserved->ReservBettingSend();
      }
      MyPlayer->ReservBetBtn = nullptr;
      MyPlayer->StartCheckTurnTime();
    }
  }
  // On someone else's turn the flag from the last request is cleared, so that the player can
  // reserve his next action.
  if (CurTurnPlayer && !CurTurnPlayer->IsMine()) BetBtnMng->ResetSendPacket();
}

// --- other --------------------------------------------------------------------------------------

void HoldemGameManager::OnLevelUpCommand(const LevelUpCommand& command) {
  ShowLevelUp(command, _fxLevelUp, _fxLevelUpTemplate, MyPlayer->FxLevelUpRoot);
}

std::string HoldemGameManager::MarksInWords(const HoldemPlayer& seat) const {
  // The marks can add up: in a hand of two the dealer also posts the small blind, which gives ",
  // dealer, small blind". The leading comma lets the text follow other words.
  return std::string(dealerSeat_ == &seat ? ", dealer" : "") +
         (smallBlindSeat_ == &seat ? ", small blind" : "") +
         (bigBlindSeat_ == &seat ? ", big blind" : "");
}

void HoldemGameManager::Describe(Description& out) {
  std::string board;
  // A card counts only once it lies under ComCardEndRoot, so one still waiting to be dealt isn't
  // named early.
  for (const Ref<HoldemCommunityCard>& card : ComCardArr)
    if (card->CardIndex >= 0 && ComCardEndRoot == card->object->Parent())
      board += " " + CardInWords(card->CardIndex);
  if (!board.empty()) out.Line("Board:" + board);
  for (const Ref<HoldemPlayer>& seat : PlayerList)
    out.Label(seat->TxtWinChip1, "");  // seats say it
  for (const Ref<HoldemWinJokboFx>& effect : WinJokboFxArr) out.Label(effect->TxtMoney1, "");
}

}  // namespace client
