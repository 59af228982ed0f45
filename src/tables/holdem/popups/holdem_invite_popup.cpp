/*
 * Lets the player invite friends from a side panel that slides in and out. OpenInvitePopup turns
 * the server's list into HoldemBuddy records, which hold the course of each invitation, and the
 * rows in view only draw the record they are bound to. A click on a row first has the friend's
 * connection checked through TableInvitation; Buddy_ConnectCheck_Ans carries the invitation on
 * from there, and InviteFriendlyGame_Ntf ends it with the reply. The records outlive both rows and
 * openings, so a countdown goes on while the panel is closed.
 */
#include "tables/holdem/popups/holdem_invite_popup.h"

#include "app/popups/dialogs.h"
#include "app/screen.h"
#include "engine/ui/description.h"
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

// --- a friend -----------------------------------------------------------------------------------

auto HoldemBuddy::InviteState() const -> State {
  // Running is not stored but follows from the clock: with InviteTime at 160 the invitation runs
  // until the clock reads 160. After that btnState counts again, so an unanswered invitation
  // expires without any event.
  return Clock::Real() < InviteTime ? kRunning : static_cast<State>(btnState);
}

void HoldemBuddy::End(State state) {
  // Needed beside btnState, because InviteState would answer kRunning for as long as the old
  // deadline lay ahead.
  InviteTime = 0;
  IsInvite = false;
  btnState = state;
}

void HoldemBuddy::Invite() {
  if (InviteState() != kRunning) TableInvitation::AskBeforeInviting(*this, kSecondsForOnlineFriend);
}

void HoldemBuddy::SetOffline() {
  info.state = 0;
  btnState = kIdle;
  // An offline friend gets the longer wait: asked at 1000, his invitation runs until 1300. If
  // InviteIfAsked says no, the deadline is left alone.
  if (TableInvitation::InviteIfAsked(*this)) InviteTime = Clock::Real() + kSecondsForOfflineFriend;
}

// --- a row --------------------------------------------------------------------------------------

void HoldemBuddyInfoItem::SetData(client::ItemData data) {
  if (data == ItemData) return;
  // The unchecked cast holds because RefreshList gives the scroll view nothing but HoldemBuddy
  // records.
  ItemData = std::static_pointer_cast<HoldemBuddy>(data);
  UpdateInfo();
}

void HoldemBuddyInfoItem::UpdateInfo() {
  if (!ItemData) return;
  // A friend who already sits at this table counts as arrived even if no reply came. This has to
  // precede ShowInvitation, which draws the new state.
  if (Manager().FindPlayer(ItemData->info.playerId)) ItemData->EnterComplete();
  ShowInvitation();
  TxtName->text = ItemData->info.nickName;
  if (GameRoomInfo::Instance().IsGoldTypeGame())
    TxtMoney->text = LocalizeWapper::Format("TEXT_HDBII_POKERCHIP", MoneyText(ItemData->info.gold));
  ShowConnection();
}

void HoldemBuddyInfoItem::ShowConnection() {
  const int state = ItemData->info.state;
  bool isOnline = state != 0;
  SetShown(ImgOnGreen, isOnline);
  TxtName->color = Utils::Color::StrToColor(isOnline ? "#FFFFFF" : "#7A83B6");
  TxtMoney->color = Utils::Color::StrToColor(isOnline ? "#FFB526" : "#7A83B6");
  // Every state other than 0 and 1 shares the third picture, so a 3 or 4 does not run past the
  // array.
  ShowOnly(BuddyStateArr, state == 0 || state == 1 ? state : 2);
}

void HoldemBuddyInfoItem::ShowInvitation() {
  const HoldemBuddy::State state = ItemData->InviteState();
  // The pictures begin with kFailed: it gives 0, kRunning gives 2, and kIdle gives -1, which shows
  // none.
  ShowOnly(InviteStateArr, state - HoldemBuddy::kFailed);
  SetShown(InviteBtn, state == HoldemBuddy::kIdle);
  if (state != HoldemBuddy::kRunning) return;
  // The fraction is cut off: 85.7 seconds become 85 and read "01 : 25". The fixed leading zero
  // suits waits of up to 300 seconds, or "05 : 00".
  auto seconds = static_cast<int>(ItemData->InviteTime - Clock::Real());
  TxtTimer->text = Format("0{0} : {1:D2}", seconds / 60, seconds % 60);
}

// Checked on every frame, since a countdown moves and expires by the clock alone. It also picks up
// states that were changed without a call to UpdateInfo.
void HoldemBuddyInfoItem::OnFrame() {
  if (ItemData) ShowInvitation();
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
  // The tween runs on its own, so the routine waits for the same length of time before it reports
  // the end.
  co_await Seconds(PopupMoveTime);
  bEndAni = true;
}

// Records are matched by player id and reused, because a new one would lose its InviteTime and
// with it a running countdown. Friends who are no longer listed lose their records.
void HoldemInvitePopup::ConvertBuddyInfoList(const std::vector<Kavrin::Buddy_Info>& buddyList) {
  std::erase_if(BuddyInfoExList, [&](const auto& record) {
    return !std::ranges::count(buddyList, record->info.playerId, &Kavrin::Buddy_Info::playerId);
  });
  for (const Kavrin::Buddy_Info& buddy : buddyList) {
    std::shared_ptr<HoldemBuddy> record = IsExistBuddy(buddy.playerId);
    if (!record) record = BuddyInfoExList.emplace_back(std::make_shared<HoldemBuddy>());
    record->info = buddy;
    // Clears failed and arrived marks, so that those friends can be invited again. A running
    // invitation is not affected, as InviteState looks at InviteTime first.
    record->btnState = HoldemBuddy::kIdle;
  }
}

void HoldemInvitePopup::RefreshList() {
  SetShown(empty, BuddyInfoExList.empty());
  SetShown(scrollView, !BuddyInfoExList.empty());
  // Returning here leaves IsGetBuddyList false after an empty load, so the next opening asks the
  // server again.
  if (BuddyInfoExList.empty())
    return WriteText(PartOf<Text>(empty),
                     LocalizeWapper::GetString("초대 가능한 친구가 없습니다."));
  // Only the first refresh after a load fills the scroll view; later openings leave its rows as
  // they are.
  if (std::exchange(IsGetBuddyList, true)) return;
  scrollView->Clear();
  scrollView->SetItem(
      std::make_shared<std::vector<ItemData>>(BuddyInfoExList.begin(), BuddyInfoExList.end()));
  // SetData skips a row that receives the record it already has, so new names and states would not
  // show without this.
  for (const Ref<HoldemBuddyInfoItem>& row : Rows()) row->UpdateInfo();
}

std::vector<Ref<HoldemBuddyInfoItem>> HoldemInvitePopup::Rows() const {
  auto rows = scrollView->object->GetComponentsInChildren<HoldemBuddyInfoItem>();
  // Callers read ItemData unchecked, so rows that are not bound to a friend are left out.
  std::erase_if(rows, [](const auto& row) { return !row->ItemData; });
  return rows;
}

Ref<HoldemBuddyInfoItem> HoldemInvitePopup::TargetItem(std::string_view playerId) const {
  for (const Ref<HoldemBuddyInfoItem>& row : Rows())
    if (row->ItemData->info.playerId == playerId) return row;
  return nullptr;
}

std::shared_ptr<HoldemBuddy> HoldemInvitePopup::IsExistBuddy(std::string_view playerId) const {
  for (const auto& record : BuddyInfoExList)
    if (record->info.playerId == playerId) return record;
  return nullptr;
}

// --- the lobby server ---------------------------------------------------------------------------

void HoldemInvitePopup::OnButtonRefresh() {
  // Has to come first: with the flag still set, OnClickGetFriendList would just reopen the old
  // list.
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
  // The answer names those who are online, so whoever was asked about and is missing from it is
  // offline.
  for (const std::string& id : asked) {
    std::shared_ptr<HoldemBuddy> buddy = IsExistBuddy(id);
    if (!buddy) continue;
    if (m.errorCode != 0) {
      // Without an invitation under way, a failed check must not wipe the row's failed or arrived
      // mark.
      if (buddy->IsInvite) buddy->DropInvitation();
    } else if (std::ranges::count(m.buddyList, id, &Kavrin::Buddy_Info::playerId) > 0) {
      buddy->SetOnline();
    } else {
      buddy->SetOffline();
    }
    if (Ref<HoldemBuddyInfoItem> row = TargetItem(id)) row->UpdateInfo();
  }
}

void HoldemInvitePopup::InviteFriendlyGame_Ntf(const Kavrin::Lobby::InviteFriendlyGame_Ntf& m) {
  using enum Kavrin::ResponseOfInvite;
  // The friend may have dropped out of the list since he was invited; his reply is then ignored.
  std::shared_ptr<HoldemBuddy> buddy = IsExistBuddy(m.targetPID);
  if (!buddy) return;
  if (m.status == INVITE_ACCEPT)
    buddy->EnterComplete();
  else if (m.status == INVITE_REJECT || m.status == INVITE_BLOCK || m.status == INVITE_POSTPONE)
    buddy->FailInvite();
  else
    buddy->DropInvitation();
}

}  // namespace client
