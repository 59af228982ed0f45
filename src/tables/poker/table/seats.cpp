// The panels of the seats and the marks on them.
#include "app/data/mediator.h"
#include "app/screen.h"
#include "app/texts/time.h"
#include "protocol/Kavrin/UserInfo_VPClient.h"
#include "tables/base/game_position.h"
#include "tables/base/seat_effects.h"
#include "tables/base/table_common.h"
#include "tables/poker/cards/card_controller.h"
#include "tables/poker/room/game_room_info.h"
#include "tables/poker/table/card_table_controller.h"
#include "tables/poker/views/player_info_controller.h"

namespace client {

namespace {

// Cuts by text length and adds the dots on top, so the result can reach ten characters:
// "Alexander" becomes "Alexand...", while a name of seven stays whole.
std::string ShortName(std::string_view nickName) {
  constexpr int kLongest = 7;
  std::string name = Utils::String::ConvertNickName(nickName, true);
  return text::Length(name) > kLongest ? text::Substring(name, 0, kLongest) + "..." : name;
}

// A small bank is shown with its thousandths.
std::string GoldBankText() {
  const int64_t gold = Mediator::GoldBank();
  // GoldWithFraction gives a value only when the fraction is to be shown. Otherwise the plain
  // amount is used.
  return GoldWithFraction(gold, Mediator::GoldBankFloat()).value_or(MoneyText(gold));
}

// Without a bet the text is empty, which wipes the last amount from the panel instead of showing a
// zero.
std::string BetText(int64_t bet) {
  if (bet < 1) return "";
  std::string money = MoneyText(bet);
  return GameRoomInfo::Instance().IsGoldTypeGame()
             ? LocalizeWapper::Format("TEXT_GCTR_POKERCHIP", money)
             : money;
}

}  // namespace

// Takes a position on this screen, not a server's seat; GetPlayerInfo is the one for seats. The
// result can be empty, so test it before use.
Ref<PlayerInfoController> CardTableController::PanelAt(int position) const {
  return PartOf<PlayerInfoController>(ItemAt(PlayerObj, position));
}

// Gives the panel of a seat, while the room's method of the same name gives the player's data. The
// range is checked before the seat is translated, so -1 gives an empty result.
Ref<PlayerInfoController> CardTableController::GetPlayerInfo(int seat) {
  if (seat < 0 || seat >= std::ssize(PlayerObj)) return {};
  return PanelAt(Room().TransSeatNumber(seat));
}

void CardTableController::ShowAllPlayers(bool show) {
  for (int seat = 0; seat < std::ssize(PlayerObj); ++seat) ShowPlayer(seat, show);
}

// Shows the seats that have a player and leaves the others as they are.
void CardTableController::ShowAllActivePlayers() {
  GameRoomInfo& room = Room();
  for (int seat = 0; seat < std::ssize(PlayerObj); ++seat) {
    const GameRoomInfo::Player* player = room.GetPlayerInfo(seat);
    if (!player) continue;
    // The data is brought up to date before ShowPlayer puts it on the panel. With a buy-in of 5000
    // and a residual of 300, the room is given 5300 and, separately, the 5000.
    if (room.HasBuyIn())
      room.UpdatePlayerInfo(seat, player->Ui.buyinMoney + player->Ui.buyinMoneyResidual, 0,
                            player->Ui.buyinMoney, true, true, false);
    ShowPlayer(seat, true);
  }
}

// Switches a seat between taken and free. Its cards are cleared both ways; only a seat being shown
// also gets its background, texts and avatar set anew, so nothing of the previous player remains.
void CardTableController::ShowPlayer(int seat, bool show) {
  if (!GetPlayerInfo(seat)) return;
  const int position = Room().TransSeatNumber(seat);
  SetShown(ItemAt(PlayerObj, position), show);
  if (Room().IsPrivateRoomNow()) {
    // Panel and invite button share the place, so one is shown exactly when the other is hidden.
    SetShown(ItemAt(InviteFriendsBtn, position), !show);
    EnableInviteButtons();
  }
  ClearCardLayer(position);
  if (!show) return;
  PlayTurnBackground(position, "LB_Bg_MyTrun_None");
  RefreshPlayerInfo(seat, true);
  SettingPlayerAvata(seat);
}

// Seats share a layer, so the cards on their way to a player who stays are spared.
void CardTableController::ClearCardLayer(int position) {
  for (const Ref<SceneObject>& child : ChildrenOf(GetCardTableObject(position))) {
    Ref<CardController> card = PartOf<CardController>(child);
    // What goes is anything that isn't a card, a card at rest, and a card flying to someone no
    // longer in the game. A card still flying to a player in the game is kept.
    if (!card || !card->IsFlying() || !Room().IsInGame(card->FinalSeatNum)) child->DestroyNow();
  }
}

// Locks or unlocks all the invite buttons together without hiding them: in a room for five they
// work with four players and are locked with five.
void CardTableController::EnableInviteButtons() {
  const bool hasRoom = Room().ReturnPlayerCount() < Room().RoomInfo.ri.maxUserNum;
  for (const Ref<SceneObject>& place : InviteFriendsBtn)
    if (auto button = PartOf<Button>(place)) button->interactable = hasRoom;
}

// Needs the panel, the player and his record of the hand; if one is missing the texts stay as they
// are. Pass refreshGold as false to leave the gold text alone.
void CardTableController::RefreshPlayerInfo(int seat, bool refreshGold) {
  GameRoomInfo& room = Room();
  Ref<PlayerInfoController> panel = GetPlayerInfo(seat);
  const GameRoomInfo::Player* player = room.GetPlayerInfo(seat);
  const PlayerAddInfo* hand = room.GetPlayerAddInfo(seat);
  if (panel && player && hand) {
    const Kavrin::GameUserInfo_Client& ui = player->Ui;
    DebugLog::KELog(
        Format("SeatNum : {0} / money : {1} / BetMoney : {2}", seat, ui.money, hand->BetMoney));
    WriteText(panel->Text_ID, ShortName(ui.nickName));
    // Where there is a buy-in, the panel shows what was brought to the table, not the player's
    // whole money.
    WriteText(panel->Text_MyMoney, MoneyText(room.HasBuyIn() ? ui.buyinMoney : ui.money));
    if (panel->Text_gold && refreshGold) panel->Text_gold->text = GoldBankText();
    WriteText(panel->Text_BetMoney, BetText(hand->BetMoney));
  }
  // Stands outside the check above because the icon depends on the account alone, not on the
  // panel.
  if (seat == room.MySeatNum) RefreshGoldBankOverIcon();
}

// The icon needs all of these: an amount over the limit of at least 1, a grade other than diamond
// and premium, and some time left by the server's clock. An expired entry hides it even if the
// amount is still set.
void CardTableController::RefreshGoldBankOverIcon() {
  using enum Kavrin::MEMBERS_GRADE;
  const Kavrin::UserInfo_VPClient& account = MyInfo::Instance().userInfo_client;
  const auto grade = static_cast<Kavrin::MEMBERS_GRADE>(account.members_grade);
  SetShown(GoldBankOverIcon,
           account.goldBankOver >= 1 && grade != MEMBERS_GRADE_DIAMOND &&
               grade != MEMBERS_GRADE_PREMIUM &&
               Utils::Time::GetRemainTimeByServerTime(account.goldBankOverExpire) >= 1);
}

void CardTableController::SettingPlayerAvata(int seat) {
  Ref<PlayerInfoController> panel = GetPlayerInfo(seat);
  const GameRoomInfo::Player* player = Room().GetPlayerInfo(seat);
  if (!panel || !player) return;
  const Kavrin::GameUserInfo_Client& ui = player->Ui;
  panel->SetAvata(ui.pid, ui.curAvatarItemGroupCode);
  panel->SetFrame(ui.pid, ui.curFrameItemGroupCode);
  panel->SetMembers(ui.pid, ui.members_grade);
  // The king's icon goes to the player whose pid the room itself carries.
  panel->SetActiveRoomKingIcon(ui.pid == Room().RoomInfo.ri.pid);
}

// Marks those who aren't in the current hand. Call it after the start button has been set, since
// it reads that button's state.
void CardTableController::RefreshWaitUser() {
  for (const PlayerAddInfo& hand : Room().AddInfo) {
    const int position = Room().TransSeatNumber(hand.SeatNum);
    DebugLog::KELog(Format("SeatNum : {0} _Tr_Seat : {1} PlayerObj.Length : {2}", hand.SeatNum,
                           position, PlayerObj.size()));
    Ref<PlayerInfoController> panel = PanelAt(position);
    if (!panel) continue;
    DebugLog::KELog(Format("ThisGameJoin : {0}", hand.ThisGameJoin));
    // Only the own place can be spared the mark: with the button up, position 0 shows none even
    // when he isn't in the hand, while position 1 still does.
    const bool mayStart = position == 0 && Button_GameStart && IsShown(Button_GameStart->object);
    SetShown(panel->Image_Wating, !hand.ThisGameJoin && !mayStart);
  }
}

// Each mark is set on every call, so the last boss loses his. A negative seat becomes -1, which
// equals no position, and all marks go out.
void CardTableController::RefreshRoomBoss(int seat) {
  const int boss = seat < 0 ? -1 : Room().TransSeatNumber(seat);
  for (int position = 0; position < std::ssize(Image_Boss); ++position)
    SetShown(ItemAt(Image_Boss, position), position == boss);
}

// --- marks --------------------------------------------------------------------------------------

void CardTableController::CheckLossMoneyLimit() {
  for (const GameRoomInfo::Player& player : Room().RoomInfo.uiGame) {
    const Kavrin::LawLimitMoneyInfo& limit = player.Ui.lawLimitMoneyInfo;
    DebugLog::KELog(Format("CheckLossMoneyLimit lawLimitWarning = {0}, dailyTotalMoney = {1}",
                           limit.lawLimitWarning, limit.dailyTotalMoney));
    // Set for each player both ways, so a mark also disappears once its player is below the limit.
    UpdatePlayerLossMoneyLimit(player.seatNum, GameRoomInfo::IsAtLossLimit(player.Ui));
  }
}

// Gold rooms show the gold in the mark's place.
void CardTableController::UpdatePlayerLossMoneyLimit(int seat, bool atLimit) {
  Ref<PlayerInfoController> panel = GetPlayerInfo(seat);
  if (!panel) return;
  SetShown(panel->GoldTextObject, Room().IsGoldTypeGame());
  SetShown(panel->LossMoneyLimit, atLimit && !Room().IsGoldTypeGame());
}

// This and the next two differ only in name, clip and anchors; ShowSeatIcon does the work for all
// three.
void CardTableController::Show_AllinIcon(int position, bool show) {
  ShowSeatIcon("AllinIcon_", "eft_state_sallin", GamePos->AllinIcon_XY, position, show);
}
void CardTableController::Show_MaxIcon(int position, bool show) {
  ShowSeatIcon("MaxIcon_", "eft_state_smax", GamePos->MaxICon_XY, position, show);
}
void CardTableController::Show_SideBetIcon(int position, bool show) {
  ShowSeatIcon("SideBetIcon_", "eft_state_sidebet", GamePos->SideBetIcon_XY, position, show);
}

void CardTableController::ShowSeatIcon(std::string_view name, std::string_view clip,
                                       const std::vector<Ref<SceneObject>>& anchors, int position,
                                       bool show) {
  const Ref<SceneObject> layer = GetPlayerEffectObject(position);
  if (!MainCanvas || !layer) return;
  // The position is part of the name, as in "AllinIcon_3", and the name is how a later call finds
  // the icon again.
  const std::string fullName = std::string(name) + std::to_string(position);
  Ref<SceneObject> icon = layer->Find(fullName);
  if (icon && !show) icon->DestroyNow();
  // An icon that is already up is left alone, so showing it twice neither restarts nor doubles it.
  // Past this line there is none and one is wanted.
  if (icon || !show) return;
  icon = Managers::AssetBundle().InstantiateFromBundle(clip, layer);
  if (!icon) return;
  // Without this name the next call wouldn't find the icon: it couldn't be removed, and another
  // would be laid over it.
  icon->name = fullName;
  PlaceUnder(*icon, layer, PositionOf(ItemAt(anchors, position)),
             position == 0 ? GamePos->EffMeScale : GamePos->EffEnemyScale);
}

}  // namespace client
