/*
 * Lists the friends who can be invited to the table, with their online state and invitations.
 * FillList loads the first page through SnsMGR and fills the view; after that OnFrame asks for
 * another page whenever the scroll reaches the end, and SnsMGR adds the rows itself. Online checks
 * go out through TableInvitation and come back in Buddy_ConnectCheck_Ans. Updates to a single
 * friend go through Change, which edits the list item first and then redraws the row, if there is
 * one.
 */
#include "features/social/popup_friends_side.h"

#include "app/popups/dialogs.h"
#include "app/popups/popup_parts.h"
#include "app/screen.h"
#include "app/ui/horizontal_massive_scroll_rect.h"
#include "features/social/friends/buddy_list.h"
#include "features/social/item_friends_side.h"
#include "features/social/table_invitation.h"
#include "protocol/Kavrin/GAMEROOM_TYPE.h"
#include "protocol/Kavrin/Lobby/Buddy_ConnectCheck_Ans.h"
#include "protocol/Kavrin/Lobby/Buddy_List_Bidirectional_Ans.h"
#include "protocol/Kavrin/Lobby/InviteFriendlyGame_Ntf.h"

namespace client {

FIELDS(popup_Friends_side, disableTime, Button_reset, empty, scrollView)
METHODS(popup_Friends_side, OnButtonRefresh, OnButtonClose)

namespace {

constexpr auto kInvitable = SnsMGR::eBuddyListType::BIDRECTIONAL_LIST;

std::string WhyNobodyIsListed() {
  // No page index means that no answer was taken in time. This must be tested first, because
  // ResetLists leaves the stored packets alone, and the one read below may stem from an earlier
  // load.
  if (Managers::Sns().IsNotInitialized(kInvitable, false))
    return LocalizeWapper::GetString("NETWORK_ERROR_TIMEOUT");
  auto answer = Managers::Sns().GetReceivedPacket<Kavrin::Lobby::Buddy_List_Bidirectional_Ans>();
  return answer && IsListRefused(answer->errorCode)
             ? LocalizeWapper::Format("VYREX_ERROR_UNDEFINED", answer->errorCode)
             : LocalizeWapper::GetString("TEXT_POPUPFS_INVITEFRIEND_NOTABLE");
}

// Ends also when no answer comes, since SnsMGR gives up a pending page after its timeout. Callers
// must therefore expect a list that is still missing.
Routine WaitForPage() {
  do co_await EndOfFrame();
  while (Managers::Sns().IsPagingProgress());
  co_await EndOfFrame();
}

}  // namespace

void popup_Friends_side::OnCreated() { popupAnimator = GetComponent<PopupAnimatorHandler>(); }

void popup_Friends_side::OnEnabled() {
  // The button starts usable at each opening, in whatever state the last one left it.
  Button_reset->interactable = true;
  // The subscription ends when the panel is disabled, so it is made anew each time.
  NetworkBroadcaster::On<Kavrin::Lobby::Buddy_ConnectCheck_Ans>().AddUntilDisabled(
      this, [this](Msg<Kavrin::Lobby::Buddy_ConnectCheck_Ans> m) { Buddy_ConnectCheck_Ans(*m); });
  // At the first opening, and again if the panel was closed before its list had come.
  if (!bEndAni) Reload();
}

void popup_Friends_side::OnButtonClose() {
  // The object is only hidden, so the list and bEndAni survive until the next opening. With an
  // animator, hiding waits for it to call back.
  auto hide = [panel = object] { SetShown(panel, false); };
  if (popupAnimator)
    popupAnimator->Hide(hide);
  else
    hide();
}

// --- the list -----------------------------------------------------------------------------------

void popup_Friends_side::Reload() {
  // ResetLists comes first for two reasons: it ends a pending page, during which GetPage would
  // ignore the new request, and it sets _useType back to LOBBY, which would undo the next line.
  Managers::Sns().ResetLists();
  Managers::Sns()._useType = SnsMGR::eScene::POPUP_FRIENDS_SIDE;
  // An earlier fill that is still waiting would otherwise fill the view as well.
  filling_.Stop();
  filling_ = StartRoutine(FillList());
}

// The table stays free while a page is on its way: it may be the player's turn.
Routine popup_Friends_side::FillList() {
  SnsMGR& sns = Managers::Sns();
  // No view is passed, because the items are handed over as a whole below.
  sns.InitPage(kInvitable, {}, {});
  co_await WaitForPage();

  // The view gets copies of its own for the first page, so a change made through Change doesn't
  // reach the entries in SnsMGR. A missing list counts as an empty one.
  auto items = std::make_shared<std::vector<ItemData>>();
  if (const auto* friends = sns.GetBuddyInfoList(kInvitable))
    for (const SnsMGR::Entry& entry : *friends)
      items->push_back(SnsMGR::InitExtentionBuddyInfo(entry->info));
  empty->SetActive(items->empty());
  scrollView->object->SetActive(!items->empty());
  if (!items->empty()) {
    scrollView->Clear();
    scrollView->SetItem(items);
  } else if (Ref<Text> notice = empty->GetComponentInChildren<Text>()) {
    notice->text = WhyNobodyIsListed();
  }
  // Set for an empty or failed load too, so reopening the panel doesn't load again; the refresh
  // button does, as long as nobody is listed.
  bEndAni = true;
}

void popup_Friends_side::OnFrame() {
  if (!bEndAni || !scrollView || !scrollView->IsActive() || scrollView->IsEmpty()) return;
  // While a page is pending the flag stays set, so a scroll to the end in that time isn't lost.
  if (!scrollView->bScollReachedEndOfContents || Managers::Sns().IsPagingProgress()) return;
  // Cleared before the request, so that reaching the end once asks for one page and not for one in
  // every frame.
  scrollView->bScollReachedEndOfContents = false;
  StartRoutine(LoadNextPage());
}

Routine popup_Friends_side::LoadNextPage() {
  // With the view passed along, SnsMGR::AddList appends the new friends to it. When no page
  // remains, nothing is sent.
  Managers::Sns().GetNextPage(kInvitable, {}, scrollView);
  co_await WaitForPage();
}

// --- who is online ------------------------------------------------------------------------------

void popup_Friends_side::OnButtonRefresh() {
  Button_reset->interactable = false;
  timestampClickResetBtn = Clock::Real();
  StartRoutine(CheckResetBtnTerm());

  std::vector<std::string> pids;
  if (const auto* friends = Managers::Sns().GetBuddyInfoList(kInvitable))
    for (const SnsMGR::Entry& entry : *friends) pids.push_back(entry->info.playerId);
  // With friends listed, only their online state is asked for, and the rows and scroll position
  // stay. With none, the whole list is loaded again.
  if (pids.empty())
    Reload();
  else
    TableInvitation::AskWhoIsOnline(std::move(pids));
}

// Checks about once a second: pressed at 100 with a disableTime of 5, the button comes back at the
// first check from 105 on, so up to about a second late.
Routine popup_Friends_side::CheckResetBtnTerm() {
  while (Clock::Real() - timestampClickResetBtn < disableTime) co_await Seconds(1);
  Button_reset->interactable = true;
}

void popup_Friends_side::ConnectionCheck(std::string_view pid) {
  TableInvitation::AskWhoIsOnline({std::string(pid)}, Kavrin::GAMEROOM_TYPE::GAMEROOM_TYPE_NONE);
}

// The table passes the answer on as well; by then no id is left to look at.
void popup_Friends_side::Buddy_ConnectCheck_Ans(const Kavrin::Lobby::Buddy_ConnectCheck_Ans& m) {
  Managers::Indicator().ShowLoading(false);
  // Taking the ids is what keeps one answer from being handled twice: a second call finds none,
  // changes no row and shows no error.
  const std::vector<std::string> asked = TableInvitation::TakeAsked();
  if (m.errorCode != 0 && !asked.empty()) Dialogs::ToastErrorCode(m.errorCode);
  // Goes by the ids asked for and not by those in the answer, since a friend missing from the
  // answer has to be marked offline.
  for (const std::string& pid : asked)
    Change(pid, [&](Buddy_InfoExtention& buddy) {
      if (m.errorCode != 0) {
        // The check failed, so the pending invitation is withdrawn and the last known state is
        // kept.
        buddy.IsInvite = false;
        return;
      }
      auto online = std::ranges::find(m.buddyList, pid, &Kavrin::Buddy_Info::playerId);
      // Absent gives 0. Anyone in the answer gets at least 1, even if sent with state 0; a state
      // of 3 stays 3.
      buddy.info.state = online == m.buddyList.end() ? 0 : std::max(online->state, 1);
      // Comes after the new state is set, because the entry is passed on with it.
      TableInvitation::InviteIfAsked(buddy);
    });
}

// --- invitations --------------------------------------------------------------------------------

void popup_Friends_side::Change(std::string_view pid,
                                const std::function<void(Buddy_InfoExtention&)>& change) {
  // Stops at the first match. The item is changed even when the friend has no row, and before
  // Show, which would otherwise draw the old values.
  for (const ItemData& item : *scrollView) {
    auto& buddy = *std::static_pointer_cast<Buddy_InfoExtention>(item);
    if (buddy.info.playerId != pid) continue;
    change(buddy);
    if (auto row = TargetItem(pid)) row->Show();
    return;
  }
}

Ref<item_friendsSide> popup_Friends_side::TargetItem(std::string_view pid) const {
  // Searches only the rows that exist under the content, so a friend can be in the list and still
  // have no row.
  for (const auto& row : scrollView->_rtContent->GetComponentsInChildren<item_friendsSide>())
    if (row->PlayerId() == pid) return row;
  return {};
}

void popup_Friends_side::SendInviteReq(std::string_view pid) {
  Change(pid, item_friendsSide::SendInviteReq);
}

void popup_Friends_side::UpdateItemState(const Kavrin::Lobby::InviteFriendlyGame_Ntf& m) {
  Change(m.targetPID, [&](Buddy_InfoExtention& buddy) {
    // The last argument tells whether the friend has a row at the moment.
    item_friendsSide::UpdateBtnState(buddy, m.status, TargetItem(m.targetPID) != nullptr);
  });
}

void popup_Friends_side::InitItemState(std::string_view pid) {
  Change(pid, item_friendsSide::InitBtnState);
}

}  // namespace client
