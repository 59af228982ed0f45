#include "tables/holdem/popups/holdem_invite_popup.h"

#include "app/popups/dialogs.h"
#include "app/screen.h"
#include "engine/ui/description.h"
#include "features/social/table_invitation.h"
#include "tables/holdem/holdem_common.h"
#include "tables/poker/room/game_room_info.h"

namespace client {

using namespace holdem;

FIELDS(HoldemBuddyInfoItem, ImgOnGreen, TxtName, TxtMoney, TxtTimer, InviteBtn, BuddyStateArr,
       InviteStateArr)
METHODS(HoldemBuddyInfoItem, OnClickInvite)
FIELDS(HoldemInvitePopup, ContainerTrans, Button_reset, empty, FriendTitle, scrollView)
METHODS(HoldemInvitePopup, OnButtonClose, OnButtonRefresh)

namespace {

constexpr double kSecondsForOnlineFriend = 60, kSecondsForOfflineFriend = 300;

}  // namespace

// --- a row --------------------------------------------------------------------------------------

void HoldemBuddyInfoItem::SetData(client::ItemData data) {
  if (data == ItemData) return;
  ItemData = std::static_pointer_cast<Buddy_InfoExtention>(data);
  UpdateInfo();
}

void HoldemBuddyInfoItem::UpdateInfo() {
  if (!ItemData) return;
  if (Manager().FindPlayer(ItemData->info.playerId))
    EnterComplete();
  else if (ItemData->InviteTime <= 0)
    ShowInviteState(kIdle);
  TxtName->text = ItemData->info.nickName;
  if (GameRoomInfo::Instance().IsGoldTypeGame())
    TxtMoney->text = LocalizeWapper::Format("TEXT_HDBII_POKERCHIP", MoneyText(ItemData->info.gold));
  ShowConnection(ItemData->info.state);
}

void HoldemBuddyInfoItem::ShowConnection(int state) {
  bool isOnline = state != 0;
  SetShown(ImgOnGreen, isOnline);
  TxtName->color = Utils::Color::StrToColor(isOnline ? "#FFFFFF" : "#7A83B6");
  TxtMoney->color = Utils::Color::StrToColor(isOnline ? "#FFB526" : "#7A83B6");
  ShowOnly(BuddyStateArr, state == 0 || state == 1 ? state : 2);
}

void HoldemBuddyInfoItem::ShowInviteState(InviteState state) {
  ShowOnly(InviteStateArr, state);
  SetShown(InviteBtn, state == kIdle);
}

void HoldemBuddyInfoItem::EnterComplete() {
  ItemData->InviteTime = 0;
  ShowInviteState(kArrived);
}

void HoldemBuddyInfoItem::DropInvitation() {
  ItemData->InviteTime = 0;
  ItemData->IsInvite = false;
  ShowInviteState(kIdle);
}

void HoldemBuddyInfoItem::OnClickInvite() {
  if (std::exchange(ItemData->IsInvite, true)) return;
  ItemData->InviteTime = kSecondsForOnlineFriend;
  TableInvitation::AskBeforeInviting(ItemData->info.playerId);
}

void HoldemBuddyInfoItem::SetOnline() {
  if (std::exchange(ItemData->IsInvite, false)) RequestInvite();
}

void HoldemBuddyInfoItem::SetOffline() {
  ShowInviteState(kIdle);
  ShowConnection(0);
  if (!std::exchange(ItemData->IsInvite, false)) return;
  RequestInvite();
  ItemData->InviteTime = kSecondsForOfflineFriend;
}

void HoldemBuddyInfoItem::RequestInvite() { TableInvitation::Invite(ItemData->info.playerId); }

void HoldemBuddyInfoItem::OnFrame() {
  if (!ItemData || ItemData->InviteTime <= 0) return;
  ItemData->InviteTime -= Clock::Delta();
  if (ItemData->InviteTime <= 0) return DropInvitation();
  if (!IsShown(ItemAt(InviteStateArr, kRunning))) ShowInvting();
  auto seconds = static_cast<int>(ItemData->InviteTime);
  TxtTimer->text = Format("0{0} : {1:D2}", seconds / 60, seconds % 60);
}

// --- the panel ----------------------------------------------------------------------------------

void HoldemInvitePopup::OpenInvitePopup(const std::vector<Kavrin::Buddy_Info>& buddyList) {
  object->SetActive(true);
  if (!IsGetBuddyList) {
    ConvertBuddyInfoList(buddyList);
    FriendTitle->text = GetString("TEXT_POPUPHOLDEMINVITE_FRIENDLIST");
  }
  IsPopupOpen = true;
  RefreshList();
  HideSpinner();
  StartRoutine(CorSlide(234));
}

void HoldemInvitePopup::OnButtonClose() {
  IsPopupOpen = false;
  StartRoutine(CorSlide(-600));
}

// A closed panel stays active beside the screen.
void HoldemInvitePopup::Describe(Description& out) {
  if (!IsPopupOpen) out.HideChildren();
}

Routine HoldemInvitePopup::CorSlide(float toX) {
  bEndAni = false;
  co_await EndOfFrame();
  Tween::LocalMoveX(ContainerTrans, toX, PopupMoveTime);
  co_await Seconds(PopupMoveTime);
  bEndAni = true;
}

void HoldemInvitePopup::ConvertBuddyInfoList(const std::vector<Kavrin::Buddy_Info>& buddyList) {
  for (const Kavrin::Buddy_Info& buddy : buddyList) {
    std::shared_ptr<Buddy_InfoExtention> record = IsExistBuddy(buddy.playerId);
    if (!record) record = BuddyInfoExList.emplace_back(std::make_shared<Buddy_InfoExtention>());
    record->info = buddy;
  }
}

void HoldemInvitePopup::RefreshList() {
  SetShown(empty, BuddyInfoExList.empty());
  SetShown(scrollView, !BuddyInfoExList.empty());
  if (BuddyInfoExList.empty())
    return WriteText(PartOf<Text>(empty),
                     LocalizeWapper::GetString("초대 가능한 친구가 없습니다."));
  if (std::exchange(IsGetBuddyList, true)) return;
  scrollView->Clear();
  scrollView->SetItem(
      std::make_shared<std::vector<ItemData>>(BuddyInfoExList.begin(), BuddyInfoExList.end()));
  for (const Ref<HoldemBuddyInfoItem>& row : Rows()) row->UpdateInfo();
}

std::vector<Ref<HoldemBuddyInfoItem>> HoldemInvitePopup::Rows() const {
  auto rows = scrollView->object->GetComponentsInChildren<HoldemBuddyInfoItem>();
  std::erase_if(rows, [](const auto& row) { return !row->ItemData; });
  return rows;
}

Ref<HoldemBuddyInfoItem> HoldemInvitePopup::TargetItem(std::string_view playerId) const {
  for (const Ref<HoldemBuddyInfoItem>& row : Rows())
    if (row->ItemData->info.playerId == playerId) return row;
  return nullptr;
}

std::shared_ptr<Buddy_InfoExtention> HoldemInvitePopup::IsExistBuddy(
    std::string_view playerId) const {
  for (const auto& record : BuddyInfoExList)
    if (record->info.playerId == playerId) return record;
  return nullptr;
}

// --- the lobby server ---------------------------------------------------------------------------

void HoldemInvitePopup::OnButtonRefresh() {
  IsGetBuddyList = false;
  TableRoot().OnClickGetFriendList();
}

void HoldemInvitePopup::ConnectionCheck(std::string playerId) {
  TableInvitation::AskWhoIsOnline({std::move(playerId)}, GAMEROOM_TYPE_NONE);
}

void HoldemInvitePopup::Buddy_ConnectCheck_Ans(const Kavrin::Lobby::Buddy_ConnectCheck_Ans& m) {
  HideSpinner();
  const std::vector<std::string> asked = TableInvitation::TakeAsked();
  if (m.errorCode != 0 && !asked.empty()) Dialogs::ToastErrorCode(m.errorCode);
  for (const std::string& id : asked) {
    Ref<HoldemBuddyInfoItem> row = TargetItem(id);
    if (!row) continue;
    if (m.errorCode != 0) {
      if (row->ItemData->IsInvite) row->DropInvitation();
    } else if (std::ranges::count(m.buddyList, id, &Kavrin::Buddy_Info::playerId) > 0) {
      row->SetOnline();
    } else {
      row->SetOffline();
    }
  }
}

void HoldemInvitePopup::InviteFriendlyGame_Ans(const Kavrin::Lobby::InviteFriendlyGame_Ans& m) {
  if (Ref<HoldemBuddyInfoItem> row = TargetItem(m.targetPID)) row->ShowInvting();
}

void HoldemInvitePopup::InviteFriendlyGame_Ntf(const Kavrin::Lobby::InviteFriendlyGame_Ntf& m) {
  using enum Kavrin::ResponseOfInvite;
  Ref<HoldemBuddyInfoItem> row = TargetItem(m.targetPID);
  if (!row) return;
  row->ItemData->InviteTime = 0;
  if (m.status == INVITE_ACCEPT)
    row->EnterComplete();
  else if (m.status == INVITE_REJECT || m.status == INVITE_BLOCK || m.status == INVITE_POSTPONE)
    row->FailInvite();
}

}  // namespace client
