// Emoticons, profiles, kicks and invitations, and the notices about the player's balance.
#include "app/data/mediator.h"
#include "app/data/room_request.h"
#include "app/popups/dialogs.h"
#include "app/screen.h"
#include "features/security/over_money_data.h"
#include "features/social/friends/buddy_list.h"
#include "protocol/Kavrin/Lobby/Buddy_List_Bidirectional_Req.h"
#include "protocol/Kavrin/Lobby/ConfirmInviteFriendlyGame_Req.h"
#include "startup/login_datas.h"
#include "tables/base/money_insurance.h"
#include "tables/base/table_messages.h"
#include "tables/holdem/holdem_common.h"
#include "tables/holdem/popups/holdem_info_popups.h"
#include "tables/holdem/popups/holdem_invite_popup.h"
#include "tables/holdem/popups/holdem_menu.h"
#include "tables/holdem/popups/holdem_mini_profile.h"
#include "tables/poker/room/game_room_info.h"
#include "tables/popups/popup_banish.h"

namespace client {

using namespace holdem;

namespace {

// The one invitation error that is shown as the friend's refusal rather than as an error message.
constexpr int kInviteeBlocks = 34;
constexpr int kFirstFriendPage = -1;  // the next ones are 1, 2 and so on
// A full page means that another may follow, so a list of exactly 20 friends costs one more
// request. The limit of 100 is tested between pages: it stops the asking but cuts nothing off what
// has arrived.
constexpr size_t kFriendsOnPage = 20, kMostFriends = 100;
constexpr int kKickWarned = 1208, kKickReserved = 1209, kKickCannotBeCancelled = 1213;

}  // namespace

void HoldemSceneRoot::SubscribeToSocialMessages() {
  TableMessages on(this);
  on(&ThisClass::HoldemEmoji_Ntf);
  on(&ThisClass::HoldemPlayerProfileInRoom_Ans);
  on(&ThisClass::HoldemRoomProfileInRoom_Ans);
  on(&ThisClass::Banish_Ans);
  on(&ThisClass::BanishCancel_Ans);
  on(&ThisClass::BanishRemindCount_Ntf);
  on(&ThisClass::Buddy_List_Bidirectional_Ans);
  on(&ThisClass::Buddy_ConnectCheck_Ans);
  on(&ThisClass::InviteFriendlyGame_Ans);
  on(&ThisClass::InviteFriendlyGame_Ntf);
  on(&ThisClass::OverMoney_InGame_Ntf);
  on(&ThisClass::GoldSavingBank_Ntf);
}

// --- emoticons and profiles ---------------------------------------------------------------------

void HoldemSceneRoot::OnClickEmoticonPopup() { EmoticonPopup->OpenPopup(); }

void HoldemSceneRoot::HoldemEmoji_Ntf(Msg<Holdem::HoldemEmoji_Ntf> m) {
  // The sender may have left the table by the time this arrives; then there is no seat to show the
  // emoticon on.
  if (Ref<HoldemPlayer> seat = GameMng->FindPlayer(m->playerId))
    seat->ShowEmoticonChat(m->emojiType);
}

void HoldemSceneRoot::HoldemPlayerProfileInRoom_Ans(Msg<Holdem::HoldemPlayerProfileInRoom_Ans> m) {
  // Besides failed answers, this drops a profile whose player is no longer found at the table.
  if (m->errorCode != 0 || !GameMng->FindPlayer(m->playerId)) return;
  if (IsShown(ProfilePopup))
    ProfilePopup->MoveProfile(m);
  else
    ProfilePopup->OpenMiniProfile(m);
}

// The click only asks. The popup opens when HoldemRoomProfileInRoom_Ans brings the figures; an
// error is logged and opens nothing.
void HoldemSceneRoot::OnClickInfoPopup() { SendToGame(Holdem::HoldemRoomProfileInRoom_Req()); }

void HoldemSceneRoot::HoldemRoomProfileInRoom_Ans(Msg<Holdem::HoldemRoomProfileInRoom_Ans> m) {
  if (m->errorCode != 0)
    return KELog(Format("HoldemRoomProfileInRoom_Ans ErrorCode :{0}", m->errorCode));
  RoomInfoPopup->OpenPopup(*m);
}

// --- kicks --------------------------------------------------------------------------------------

void HoldemSceneRoot::Banish_Ans(Msg<Kavrin::Banish_Ans> m) {
  // Stored before the error code is looked at, so that a refused kick brings the list up to date
  // as well.
  Managers::Data().Login().BanList = m->bs;
  // Captured by value below, so that the callbacks do not depend on this method's locals when they
  // run.
  int grade = MySeat().MembersGrade();
  if (m->errorCode == kKickWarned)
    Popup_Banish::CreatePopup([grade](Popup_Banish& popup) { popup.ShowBanishWarning(grade); });
  else if (m->errorCode == kKickReserved)
    Popup_Banish::CreatePopup([grade](Popup_Banish& popup) { popup.ShowReserveBanish(grade); });
}

void HoldemSceneRoot::BanishCancel_Ans(Msg<Kavrin::BanishCancel_Ans> m) {
  Managers::Data().Login().BanList = m->bs;
  if (m->errorCode == kKickCannotBeCancelled)
    ShowRefusal("TEXT_HSR_BANISHCANCEL_ANS_E_T", GetString("TEXT_HSR_BANISHCANCEL_ANS_E1213"));
}

void HoldemSceneRoot::BanishRemindCount_Ntf(Msg<Kavrin::BanishRemindCount_Ntf> m) {
  Managers::Data().Login().RemainBanishCount = static_cast<int>(m->remainCount);
}

// --- inviting friends ---------------------------------------------------------------------------

void HoldemSceneRoot::OnClickGetFriendList() {
  // The popup ignores its argument while IsGetBuddyList is set, so the empty list passed here does
  // not clear the rows.
  if (InvitePopup->IsGetBuddyList) return InvitePopup->OpenInvitePopup({});
  BlockBriefly();
  // A load that was refused halfway leaves its pages here; without this the new ones would be
  // added to them.
  friends_.clear();
  AskForFriends(friendPage_ = kFirstFriendPage);
}

void HoldemSceneRoot::AskForFriends(int page) const {
  Kavrin::Lobby::Buddy_List_Bidirectional_Req request;
  request.page_number = page;
  request.roomType = Room().roomType;
  SendToLobby(request);
}

void HoldemSceneRoot::OnClickFriendPopup() {
  // Ten made-up friends, Friend0 to Friend9, without a request to the server. They reach the rows
  // only while IsGetBuddyList is false, and then count as the loaded list.
  std::vector<Kavrin::Buddy_Info> friends(10);
  for (size_t i = 0; i < friends.size(); ++i) {
    friends[i].playerId = friends[i].nickName = "Friend" + std::to_string(i);
    friends[i].state = RandomInt(0, 4);
  }
  InvitePopup->OpenInvitePopup(std::move(friends));
}

void HoldemSceneRoot::Buddy_List_Bidirectional_Ans(
    Msg<Kavrin::Lobby::Buddy_List_Bidirectional_Ans> m) {
  // The pages gathered so far are not shown. They stay in friends_ until the next load clears
  // them.
  if (IsListRefused(m->errorCode)) {
    HideSpinner();
    return Dialogs::ToastErrorCode(m->errorCode);
  }
  friends_.insert(friends_.end(), m->buddyList.begin(), m->buddyList.end());
  // The pages asked for are -1, 1, 2 and so on: max lifts the first page's -1 to 0 before the
  // step, so page 0 is never requested. With 45 friends the answers hold 20, 20 and 5, and the
  // short third page ends the load.
  if (m->buddyList.size() >= kFriendsOnPage && friends_.size() < kMostFriends)
    return AskForFriends(friendPage_ = std::max(friendPage_, 0) + 1);
  HideSpinner();
  InvitePopup->OpenInvitePopup(std::exchange(friends_, {}));
}

void HoldemSceneRoot::Buddy_ConnectCheck_Ans(Msg<Kavrin::Lobby::Buddy_ConnectCheck_Ans> m) {
  InvitePopup->Buddy_ConnectCheck_Ans(*m);
}

void HoldemSceneRoot::InviteFriendlyGame_Ans(Msg<Kavrin::Lobby::InviteFriendlyGame_Ans> m) {
  if (m->errorCode == 0) return;  // his row counts down already
  if (m->errorCode != kInviteeBlocks) {
    // Any other error puts the row back to idle, so that the friend can be invited again.
    Dialogs::ToastErrorCode(m->errorCode);
    if (auto buddy = InvitePopup->IsExistBuddy(m->targetPID)) buddy->DropInvitation();
    return;
  }
  // A block arrives as an error code of the answer, so it is turned into the notice that a refusal
  // would bring, and the row fails by the same path. The connection is asked about only after
  // that; if the friend proves to be offline, SetOffline clears the failed mark again.
  Kavrin::Lobby::InviteFriendlyGame_Ntf refusal;
  refusal.status = Kavrin::ResponseOfInvite::INVITE_BLOCK;
  refusal.targetPID = m->targetPID;
  InvitePopup->InviteFriendlyGame_Ntf(refusal);
  InvitePopup->ConnectionCheck(m->targetPID);
}

void HoldemSceneRoot::InviteFriendlyGame_Ntf(Msg<Kavrin::Lobby::InviteFriendlyGame_Ntf> m) {
  InvitePopup->InviteFriendlyGame_Ntf(*m);
}

// --- being invited ------------------------------------------------------------------------------

void HoldemSceneRoot::ConfirmInviteFriendlyGame_Accept() {
  // Not the menu's button, which would take back a departure that is reserved already.
  Request_ExitRoomHoldem();
  Menu->OnClickMenuClose();
  // The cancel button takes the menu's place only if no departure is marked as reserved at this
  // moment.
  if (!MySeat().IsReserveLeave) Menu->ActiveIviteCancleBtn(true);
  PlayFromStart(MySeat().AniReserveInvite, "HD_My_Player_InviteReservation_In");
}

void HoldemSceneRoot::OnClickCancleInvite() {
  Kavrin::Lobby::ConfirmInviteFriendlyGame_Req request;
  request.status = Kavrin::ResponseOfInvite::INVITE_REJECT;
  // The rejection carries a copy of the accepted invitation, so AcceptinvitationInfo must still be
  // set when this runs. If it is null, the request goes out with the status alone.
  if (const auto& accepted = Managers::Data().GameRoom().AcceptinvitationInfo)
    request.invitation = *accepted;
  SendToLobby(request);
}

// --- the balance, after a hand ------------------------------------------------------------------

namespace {

// With a buy-in, only that is at the table.
void TakeBalance(HoldemPlayer& seat, int64_t balance) {
  if (Room().buyinMoney > 0) return;
  seat.PlayerInfo->chips = balance;
  seat.SetMyChip();
}

}  // namespace

void HoldemSceneRoot::OverMoney_InGame_Ntf(Msg<Kavrin::OverMoney_InGame_Ntf> m) {
  // The stored figures change at once, while the seats wait in OverMoneyList until CheckOverMoney
  // runs.
  MyInfo::Instance().StoreOverMoney(OverMoneyData(*m));
  OverMoneyList.push_back(m);
}

void HoldemSceneRoot::CheckOverMoney() {
  using enum Kavrin::MONEYTYPE;
  auto moneyType = static_cast<Kavrin::MONEYTYPE>(Room().moneyType);
  // The queue is emptied before the loop, so a notice that is added meanwhile waits for the next
  // call and cannot disturb the iteration.
  for (const auto& notice : std::exchange(OverMoneyList, {})) {
    if (Ref<HoldemPlayer> seat = GameMng->FindPlayer(notice->pid)) {
      // The notice holds both balances, and the room's money type picks one. With any other type
      // the seat's chips stay as they are.
      if (moneyType == MONEYTYPE_MONEY) TakeBalance(*seat, notice->money);
      if (moneyType == MONEYTYPE_GOLD) TakeBalance(*seat, notice->gold);
      if (seat->IsMine()) MySeat().SetMyChipSaving();
    }
    // Outside the check above, so the notice is told even if its player has no seat any more.
    TellOfOverMoney(OverMoneyData(*notice), Room().moneyType);
  }
}

Routine HoldemSceneRoot::_MoneyInsurance(Msg<Kavrin::Lobby::MoneyInsurance_Ntf> m) {
  // Called before the seat is looked up, so it runs for a player without one too. Its result
  // decides only whether the seat's chips follow.
  const bool isPlayedFor =
      TellsBalance(*m, Room().moneyType == static_cast<int>(Kavrin::MONEYTYPE::MONEYTYPE_GOLD));
  if (Ref<HoldemPlayer> seat = GameMng->FindPlayer(MyInfo::Instance().PID()); seat && isPlayedFor)
    TakeBalance(*seat, m->userMoney);
  co_return MainProc->DoneProc();
}

void HoldemSceneRoot::GoldSavingBank_Ntf(Msg<Kavrin::GoldSavingBank_Ntf> m) {
  // Kept for ShowChipSaving in every kind of room; a newer notice replaces one that has not been
  // shown yet. Only in a gold game does the player's own entry also go to the bank at once.
  GoldSaving = m;
  if (!GameRoomInfo::Instance().IsGoldTypeGame()) return;
  for (const Kavrin::GoldSavingUserData& saving : m->goldSavingUserData)
    if (saving.playerId == MyInfo::Instance().PID()) Mediator::TakeGoldBank(saving);
}

void HoldemSceneRoot::ShowChipSaving() {
  // Taking the notice out makes it show once: a second call finds null and does nothing.
  if (auto notice = std::exchange(GoldSaving, nullptr))
    for (const Kavrin::GoldSavingUserData& saving : notice->goldSavingUserData)
      if (MySeat().Holds(saving.playerId)) MySeat().ShowChipSaving(saving);
}

}  // namespace client
