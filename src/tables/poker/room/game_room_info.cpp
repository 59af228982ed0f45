/*
 * Keeps the state of one card room and of the hand played in it, and passes changes on to the
 * table's controller when one is registered. Two lists run in parallel, both looked up by server
 * seat: RoomInfo.uiGame holds what the server says of the players, and AddInfo holds each seat's
 * part in the hand. Players are added and removed through AddPlayerInfo and RemovePlayerInfo,
 * which change the lists first and then redraw. Calls that act on a screen position get it from
 * TransSeatNumber, so MySeatNum and the room's seat count must be set before them. ResetHand
 * clears a hand, both between hands and on leaving.
 */
#include "tables/poker/room/game_room_info.h"

#include "app/data/game_code.h"
#include "app/data/mediator.h"
#include "app/screen.h"
#include "features/profile/avata_datas.h"
#include "lobby/channels/card_game_channel_datas.h"
#include "protocol/Kavrin/UserInfo_VPClient.h"
#include "startup/login_datas.h"
#include "tables/base/animation_clip.h"
#include "tables/base/animation_clip_manager.h"
#include "tables/base/game_network_handler.h"
#include "tables/base/loss_limit.h"
#include "tables/poker/badugi_game_controller.h"
#include "tables/poker/room/game_controller.h"
#include "tables/popups/popup_mini_profile_card_game.h"

namespace client {

FIELDS(GameRoomInfo)

// --- the room -----------------------------------------------------------------------------------

using enum Kavrin::GAMEROOM_TYPE;

bool GameRoomInfo::IsPrivateRoomNow() const {
  return RoomInfo.ri.roomType == GAMEROOM_TYPE_FRIEND ||
         RoomInfo.ri.roomType == GAMEROOM_TYPE_GOLD_FRIEND;
}
bool GameRoomInfo::Is1VS1RoomNow() const { return RoomInfo.ri.roomType == GAMEROOM_TYPE_1VS1; }
bool GameRoomInfo::IsGOLDRoomNow() const { return RoomInfo.ri.roomType == GAMEROOM_TYPE_GOLD; }
// Compares the room's seat limit, not the players now seated, and is true up to and including the
// number: with 5, a gold room for five passes and one for six does not.
bool GameRoomInfo::IsGOLDAndMoreThanPlyerRoomNow(int number) const {
  return IsGOLDRoomNow() && RoomInfo.ri.maxUserNum <= number;
}
bool GameRoomInfo::IsGoldTypeGame() const {
  return IsGOLDRoomNow() || RoomInfo.ri.roomType == GAMEROOM_TYPE_GOLD_FRIEND;
}
// The room kinds overlap: a gold friend room is private, of gold type and a duel room at once,
// while IsGOLDRoomNow is false for it.
bool GameRoomInfo::IsDuelRoom() const {
  return Is1VS1RoomNow() || RoomInfo.ri.roomType == GAMEROOM_TYPE_GOLD_FRIEND;
}

namespace {

// The result points into the list itself, so it is good only while that list stays unchanged.
const Kavrin::ChannelConfigInfo* FindChannel(const CardGameChannelDatas::ChannelList& list,
                                             int channelCode) {
  auto found = std::ranges::find(list, channelCode, &Kavrin::ChannelConfigInfo::channelCode);
  return found == list.end() ? nullptr : &*found;
}

}  // namespace

const Kavrin::ChannelConfigInfo* GameRoomInfo::GetHoldemChannelConfig(int channelCode) const {
  return GetHoldemChannelConfig(RoomInfo.ri.roomType, channelCode);
}

const Kavrin::ChannelConfigInfo* GameRoomInfo::GetHoldemChannelConfig(
    Kavrin::GAMEROOM_TYPE roomType, int channelCode) {
  const CardGameChannelDatas& lists = Mediator::CardGameChannelList();
  // Gold friend rooms share the gold list. Plain friend rooms have no list of their own and fall
  // through to the ordinary one.
  bool isGold = roomType == GAMEROOM_TYPE_GOLD || roomType == GAMEROOM_TYPE_GOLD_FRIEND;
  const auto* channel = FindChannel(isGold                           ? lists.ChannelListHoldemGold
                                    : roomType == GAMEROOM_TYPE_1VS1 ? lists.ChannelListHoldemMtoM
                                                                     : lists.ChannelListHoldem,
                                    channelCode);
  if (!channel) DebugLog::KELog("Not find enterRoom holdemChannelConfig");
  return channel;
}

std::optional<bool> GameRoomInfo::BetsInFirstRound() const {
  const CardGameChannelDatas& lists = Mediator::CardGameChannelList();
  // The lists are searched in this order and the first match decides. A list pointer may be null
  // for this game and is then passed over.
  for (const auto* list :
       {lists.GetChannelConfig_Normal(GameCode()), lists.GetChannelConfig_PokerChip(GameCode()),
        lists.GetChannelConfig_SingleBattle(GameCode())})
    if (const auto* channel = list ? FindChannel(*list, RoomInfo.ri.channel) : nullptr)
      return channel->config.nBet[0] != 0;
  // Kept apart from false, so that a caller can tell an unknown channel from one without a first
  // bet.
  return std::nullopt;
}

void GameRoomInfo::RefreshJackpotMoney(int64_t amount) {
  // Stored even with no table registered; the redraw is skipped then, but the amount stays
  // readable here.
  JackpotMoney = amount;
  RefreshJackpotMoney();
}

void GameRoomInfo::RefreshJackpotMoney() const {
  if (pGameController) pGameController->RefreshJackpotMoney();
}

// Changes nothing in this object: the room's state stays until OutRoom_Initialize is called.
void GameRoomInfo::Request_ExitRoom() const {
  GameNetworkHandler::Request_CardGameOutRoom(GameCode(), RoomNum());
}

void GameRoomInfo::ResetHand() {
  MyCardList.clear();
  BD_LastAutoExCardList.clear();
  // Seat 0 is a real seat, so "none" has to be -1 for the seat numbers.
  CurrentTurnSeatNum = LastTurnSeatNum = gameStartSeatNum = PreMadeJokboCode = -1;
  TotalBetMoney = TotalCallMoney = 0;
  SetFreeBetReserveInfo();
  openOffer_.reset();
  // Left over, it would exchange cards of the next hand without asking.
  BD_ReserveChange_Num = -1;
  NewTurnStart = ThisGameStart = false;
  MyScoreName.clear();
  MyScoreCode = CurrentSection = -1;
  RemoveAllAnimationClips();
  // Redraws each occupied seat through the controller, so the hand's totals, codes and turn seats
  // above are already cleared when the views read them.
  InitializePlayerAddInfo();
  SettingRoomBoss(-1);
}

// The shared state is cleared before the controller's own reset, which can therefore rely on
// finding an empty hand. Unlike ResetHand, this also drops addRankPoint, which leaving the room
// does not touch.
void GameRoomInfo::OneGame_Initialize() {
  ResetHand();
  if (pGameController) pGameController->OneGame_Initialize();
  addRankPoint = 0;
}

void GameRoomInfo::OutRoom_Initialize() {
  // AddInfo is emptied before ResetHand, whose loop over the seats then finds none and redraws no
  // player of the room being left. The controller reference is kept.
  AddInfo.clear();
  RoomInfo = {};
  PopupInfo_WinHistory.clear();
  PopupInfo_MaxPotMoney = PopupInfo_AvgPotMoney = PopupInfo_GameCount = PopupInfo_UserCount = 0;
  MySeatNum = -1;
  ThisRoomGameJoined = false;
  ResetHand();
}

// --- seats --------------------------------------------------------------------------------------

int GameRoomInfo::TransSeatNumber(int seat) const {
  // Rotates the seats so that the player's own lands on position 0. With five seats and MySeatNum
  // 2, seats 2, 3, 4, 0, 1 become positions 0, 1, 2, 3, 4.
  if (MySeatNum == 0) return seat;
  const int64_t seats = RoomInfo.ri.maxUserNum;
  // Covers the seats between the first and the last. What remains is the last seat and -1, for a
  // watcher: with five seats, seat 4 goes to position 0 and seats 0 to 3 go to 1 to 4.
  if (MySeatNum >= 1 && MySeatNum <= seats - 2)
    return static_cast<int>(seat >= MySeatNum && seat < seats ? seat - MySeatNum
                                                              : seat + seats - MySeatNum);
  // From the last seat, whose view a watcher shares.
  return seat >= 0 && seat <= seats - 2 ? seat + 1 : 0;
}

// Searches the player list by account and does not read MySeatNum, so the two can differ until
// MySeatNum is set.
int GameRoomInfo::GetMySeatNumber() const {
  return ReturnPlayerSeatNumber(MyInfo::Instance().PID());
}

int GameRoomInfo::ReturnPlayerSeatNumber(std::string_view pid) const {
  for (const Player& player : RoomInfo.uiGame)
    if (player.Ui.pid == pid) return player.seatNum;
  return -1;
}

// The pointer leads into RoomInfo.uiGame. Don't keep it across AddPlayerInfo or RemovePlayerInfo,
// which can move the entries.
GameRoomInfo::Player* GameRoomInfo::GetPlayerInfo(int seat) {
  auto found = std::ranges::find(RoomInfo.uiGame, seat, &Player::seatNum);
  return found == RoomInfo.uiGame.end() ? nullptr : &*found;
}

bool GameRoomInfo::MayKick() const {
  return RoomInfo.ri.pid == MyInfo::Instance().PID() &&
         Managers::Data().Login().RemainBanishCount >= 1 && ThisRoomGameJoined;
}

void GameRoomInfo::CheckStartButton() {
  // A lone player has nobody to play against, so the right to start is withdrawn. Nothing is
  // redrawn here.
  if (ReturnPlayerCount() <= 1) gameStartSeatNum = -1;
}

// A seat of -1 means that there is no boss, as ResetHand sets it between hands.
void GameRoomInfo::SettingRoomBoss(int seat) {
  RoomInfo.pg.nBossSeatNum = seat;
  if (pGameController) pGameController->RefreshRoomBoss(seat);
}

void GameRoomInfo::ExitReserve(std::string_view pid, bool reserved) const {
  int seat = ReturnPlayerSeatNumber(pid);
  // An unknown player must stop here, because TransSeatNumber can turn -1 into a real position:
  // with five seats and MySeatNum 2 it gives -1 + 5 - 2 = 2, another player's place.
  if (seat != -1 && pGameController) pGameController->ExitReserve(TransSeatNumber(seat), reserved);
}

void GameRoomInfo::Show_Emoticon(int seat, int imageNo) const {
  if (seat != -1 && pGameController) pGameController->Show_Emotion(TransSeatNumber(seat), imageNo);
}

Ref<BadugiGameController> GameRoomInfo::Badugi() const {
  return dynamic_cast<BadugiGameController*>(pGameController.Get());
}

bool GameRoomInfo::IsDrawn(int position) const {
  return pGameController && position < RoomInfo.ri.maxUserNum &&
         ItemAt(pGameController->PlayerObj, position);
}

// --- players ------------------------------------------------------------------------------------

namespace {

PlayerAddInfo AddInfoOf(const GameRoomInfo::Player& player) {
  return {.SeatNum = player.seatNum,
          .ThisGameJoin = player.joinState == 1,
          .AvataGender = AvataDatas::GetAvataGender(player.Ui.curAvatarItemGroupCode)};
}

// A membership that has changed is bought again as the item for returning members.
void TakeMembersGrade(int grade) {
  // The comparison needs the old grade, so the new one is stored last. With an unchanged grade, or
  // another item code, the item to buy again stays as it was.
  Kavrin::UserInfo_VPClient& account = MyInfo::Instance().userInfo_client;
  if (account.members_grade != grade) {
    if (account.members_itemCode == 5001 || account.members_itemCode == 5011)
      account.membersReBuyItemCode = 5011;
    else if (account.members_itemCode == 5002 || account.members_itemCode == 5012)
      account.membersReBuyItemCode = 5012;
  }
  account.members_grade = grade;
}

}  // namespace

bool GameRoomInfo::IsAtLossLimit(const Kavrin::GameUserInfo_Client& ui) {
  return HasReachedLossWarning(ui.lawLimitMoneyInfo.dailyTotalMoney,
                               ui.lawLimitMoneyInfo.lawLimitWarning);
}

// Starts every entry afresh from the player list, so bets, folds and card counts kept so far are
// lost. Only the joining flag is taken over from the server's data.
void GameRoomInfo::MakeAllPlayerAddInfo() {
  AddInfo.clear();
  for (const Player& player : RoomInfo.uiGame) AddInfo.push_back(AddInfoOf(player));
}

void GameRoomInfo::AddPlayerInfo(const Kavrin::GameUserInfo_Client& ui, int seat) {
  DebugLog::KELog(
      Format("NickName : {0} , Money : {1} , SeatNum : {2}", ui.nickName, ui.money, seat));
  Player player;
  player.Ui = ui;
  player.seatNum = seat;
  player.money = ui.money;
  AddPlayerInfo(player);
}

void GameRoomInfo::AddPlayerInfo(const Player& info) {
  const int seat = info.seatNum;
  RoomInfo.uiGame.push_back(info);
  if (GetPlayerAddInfo(seat)) return DebugLog::KELog("이미 있는 자리 정보!!");
  // The entry has to exist before the controller is called, since its redraws may ask for the
  // seat's part in the hand.
  AddInfo.push_back(AddInfoOf(info));
  if (!pGameController) return;
  pGameController->ShowPlayer(seat, true);
  pGameController->SettingPlayerAvata(seat);
  pGameController->RefreshWaitUser();
  const Kavrin::LawLimitMoneyInfo& limit = info.Ui.lawLimitMoneyInfo;
  DebugLog::KELog(Format("AddPlayerInfo DailyLoseMoneyLimit = {0}", limit.lawLimitWarning));
  DebugLog::KELog(Format("AddPlayerInfo dailyTotalMoney = {0}", limit.dailyTotalMoney));
  // The seat may still carry the marks of the player before him.
  const int position = TransSeatNumber(seat);
  pGameController->UpdatePlayerLossMoneyLimit(seat, IsAtLossLimit(info.Ui));
  pGameController->ExitReserve(position, false);
  pGameController->RemoveBetState(position);
  if (auto badugi = Badugi()) badugi->InitializeChangeCardNum(position);
}

void GameRoomInfo::CloseProfilesOf(std::string_view pid) {
  // Walks over a copy of the list, because closing a popup may take it out of the original.
  for (const Ref<PopupBase>& popup : std::vector(Managers::Popup().PopupList)) {
    auto param = popup ? popup->GetPopupParam<Popup_MiniProfileCardGame_Param>() : nullptr;
    if (param && param->info && param->info->playerId == pid) popup->ClosePopup();
  }
}

void GameRoomInfo::RemovePlayerInfo(std::string_view pid) {
  CloseProfilesOf(pid);
  // The player's own seat is left alone here; his open profile popups have been closed all the
  // same, as have those of someone who is not seated.
  if (int seat = ReturnPlayerSeatNumber(pid); seat != -1 && seat != MySeatNum)
    RemovePlayerInfo(seat);
}

void GameRoomInfo::RemovePlayerInfo(int seat) {
  auto found = std::ranges::find(RoomInfo.uiGame, seat, &Player::seatNum);
  if (found != RoomInfo.uiGame.end()) RoomInfo.uiGame.erase(found);
  RemovePlayerAddInfo(seat);
  // Still correct after the player is erased, since the position depends only on MySeatNum and the
  // room's seat count.
  const int position = TransSeatNumber(seat);
  // The local reference keeps hold of the same table through the whole series of calls, even if
  // one of them changes pGameController.
  if (Ref<GameController> table = pGameController) {
    table->ExitReserve(position, false);
    table->RemoveHandCards(seat, false);
    table->ShowPlayer(seat, false);
    table->Show_SideBetIcon(position, false);
    table->Show_MaxIcon(position, false);
    table->Show_AllinIcon(position, false);
    table->ChangePlayerHandGridSpace(seat, false);
  }
  RemoveAllBetImages(position);
}

void GameRoomInfo::SetMyBalance(int64_t amount) const {
  IsGoldTypeGame() ? Mediator::SetCoin(amount) : Mediator::SetMoney(amount);
}

// Writes to the account's coins in a gold type room and to its money elsewhere, as SetMyBalance
// decides. The seat's own entry is updated separately by UpdatePlayerInfo.
void GameRoomInfo::TakeMyStack(const Kavrin::GameOverInfo& info) const {
  SetMyBalance(HasBuyIn() ? info.buyinMoney : info.money);
}

void GameRoomInfo::TakeMySavings(const Kavrin::GameOverInfo& info) const {
  // In a gold type room the coins are the stake itself and belong to TakeMyStack; setting them
  // here as well would overwrite its amount.
  if (!IsGoldTypeGame()) Mediator::SetCoin(info.gold);
  Mediator::SetGoldBank(info.goldBank);
  Mediator::SetGoldBankFloat(info.goldBankFloat);
  TakeMembersGrade(info.members_grade);
}

void GameRoomInfo::UpdatePlayerInfo(const Kavrin::GameOverInfo& info, int64_t bet, bool refreshNow,
                                    bool refreshGold) {
  if (Player* player = GetPlayerInfo(info.seatNum)) {
    Kavrin::GameUserInfo_Client& ui = player->Ui;
    DebugLog::KELog(Format("enterUserInfo.Ui.buyinMoneyResidual 1 = {0} Seat = {1}",
                           ui.buyinMoneyResidual, info.seatNum));
    if (HasBuyIn()) {
      ui.buyinMoney = info.buyinMoney;
      ui.buyinMoneyResidual = info.buyinMoneyResidual;
    } else {
      ui.money = info.money;
    }
    ui.members_grade = info.members_grade;
    DebugLog::KELog(Format("enterUserInfo.Ui.buyinMoneyResidual 2 = {0} Seat = {1}",
                           ui.buyinMoneyResidual, info.seatNum));
  }
  // Stores the bet without a redraw, so that the seat is drawn at most once, below, with the new
  // money and bet together.
  UpdatePlayerBetMoneyInfo(info.seatNum, bet, false);
  if (refreshNow && pGameController) pGameController->RefreshPlayerInfo(info.seatNum, refreshGold);
}

void GameRoomInfo::UpdatePlayerInfo(int seat, int64_t money, int64_t bet, int64_t buyinMoney,
                                    bool refreshNow, bool refreshGold, bool lossLimit) {
  DebugLog::KELog(Format("SeatNum = {0},Money = {1},BetMoney = {2},BuyInMoney = {3}", seat, money,
                         bet, buyinMoney));
  // The account is updated even if the seat is missing from the player list; the seat's entry
  // changes only if it is found.
  if (seat == MySeatNum) SetMyBalance(money);
  if (Player* player = GetPlayerInfo(seat)) {
    player->Ui.money = money;
    player->Ui.buyinMoney = buyinMoney;
  }
  UpdatePlayerBetMoneyInfo(seat, bet, false);
  if (!refreshNow || !pGameController) return;
  pGameController->RefreshPlayerInfo(seat, refreshGold);
  // Needs refreshNow as well: without it, a change of the limit is not shown by this call. In gold
  // type rooms the mark stays as it was.
  if (!IsGoldTypeGame()) pGameController->UpdatePlayerLossMoneyLimit(seat, lossLimit);
}

void GameRoomInfo::TakeMyBalance(int64_t balance) {
  Player* me = GetPlayerInfo(MySeatNum);
  if (!me) return;
  SetMyBalance(balance);  // the steps before it may have shown older bets
  if (HasBuyIn())
    me->Ui.buyinMoneyResidual = balance - me->Ui.buyinMoney;
  else
    me->Ui.money = balance;
  if (pGameController) pGameController->RefreshPlayerInfo(MySeatNum, true);
}

// --- a seat's part in the hand ------------------------------------------------------------------

PlayerAddInfo* GameRoomInfo::GetPlayerAddInfo(int seat) {
  auto found = std::ranges::find(AddInfo, seat, &PlayerAddInfo::SeatNum);
  return found == AddInfo.end() ? nullptr : &*found;
}

void GameRoomInfo::RemovePlayerAddInfo(int seat) {
  std::erase_if(AddInfo, [&](const PlayerAddInfo& info) { return info.SeatNum == seat; });
}

void GameRoomInfo::UpdatePlayerThisGameJoinInfo(int seat, bool joined) {
  if (PlayerAddInfo* info = GetPlayerAddInfo(seat)) info->ThisGameJoin = joined;
}

void GameRoomInfo::UpdatePlayerThisGameDieInfo(int seat, bool folded) {
  if (PlayerAddInfo* info = GetPlayerAddInfo(seat)) info->ThisGameDie = folded;
}

void GameRoomInfo::UpdatePlayerGetCountInfo(int seat, int count) {
  if (PlayerAddInfo* info = GetPlayerAddInfo(seat)) info->GetCard = count;
}

void GameRoomInfo::UpdatePlayerBetMoneyInfo(int seat, int64_t amount, bool refreshNow) {
  PlayerAddInfo* info = GetPlayerAddInfo(seat);
  if (!info) return;
  info->BetMoney = amount;
  if (refreshNow && pGameController) pGameController->RefreshPlayerInfo(seat, true);
}

bool GameRoomInfo::IsThisGameJoin(int seat) {
  const PlayerAddInfo* info = GetPlayerAddInfo(seat);
  return info && info->ThisGameJoin;
}

// False for an empty seat too, so "not folded" alone does not mean that someone is playing;
// IsPlayingHand therefore tests IsThisGameJoin as well.
bool GameRoomInfo::IsThisGameDie(int seat) {
  const PlayerAddInfo* info = GetPlayerAddInfo(seat);
  return info && info->ThisGameDie;
}

int GameRoomInfo::ReturnPlayerGetCountInfo(int seat) {
  const PlayerAddInfo* info = GetPlayerAddInfo(seat);
  return info ? info->GetCard : 0;
}

void GameRoomInfo::InitializePlayerAddInfo() {
  // The flags and counts of all seats are cleared before the first redraw below, so no view sees a
  // half-reset hand. Seat number and avatar gender outlast the hand.
  for (PlayerAddInfo& info : AddInfo) {
    info.ThisGameJoin = info.ThisGameDie = false;
    info.GetCard = 0;
  }
  InitializePlayerBetMoneyInfo();
}

void GameRoomInfo::InitializePlayerBetMoneyInfo() {
  // Each step calls the controller while AddInfo is being walked, so RefreshPlayerInfo must not
  // add or remove players.
  for (const PlayerAddInfo& info : AddInfo) UpdatePlayerBetMoneyInfo(info.SeatNum, 0, true);
}

// --- clips --------------------------------------------------------------------------------------

void GameRoomInfo::RemoveAllAnimationClips() {
  // Marks the clips before the manager's list is cleared, since they are reached through that
  // list.
  for (const auto& clip : Managers::AnimationClip().GetList())
    if (clip) clip->NextRemove = true;
  Managers::AnimationClip().Clear();
}

void GameRoomInfo::RemoveAllBetImages() {
  for (const auto& clip : Managers::AnimationClip().GetList())
    if (clip && clip->Type == ANIMATION_CLIP_TYPE::TYPE_BET) clip->NextRemove = true;
}

void GameRoomInfo::RemoveAllBetImages(int position) {
  using enum ANIMATION_CLIP_TYPE;
  for (const auto& clip : Managers::AnimationClip().GetList()) {
    // The clip's SeatNum is compared with a screen position here, not with a server seat; callers
    // convert with TransSeatNumber first.
    if (!clip || clip->SeatNum != position) continue;
    if (clip->Type != TYPE_BET && clip->Type != TYPE_RESULT_WIN && clip->Type != TYPE_RESULT_LOSE)
      continue;
    DebugLog::KELog(Format("SeatNum {0} / Fined AnimationClipController", position));
    clip->NextRemove = true;
  }
}

}  // namespace client
