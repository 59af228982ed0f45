/*
 * Requests the player's rankings whenever the tab opens and lists them sorted by rank. Refresh
 * needs both an initialized list and an answer; OnStarted and the answer each call it, so
 * whichever comes last fills the list.
 */
#include "features/profile/tabs/ranking_profile_view.h"

#include "app/base/extensions.h"
#include "engine/ui/loop_list_view.h"
#include "features/events/ranking/ranking_rows.h"
#include "features/profile/tabs/profile_view.h"
#include "protocol/Kavrin/Lobby/CRankingMyRank_Ntf.h"
#include "protocol/Kavrin/Lobby/MyProfileRanking_Req.h"

namespace client {

using namespace Kavrin::Lobby;

FIELDS(RankingProfileView, _goEmpty, _goContainer, _listView)

void RankingProfileView::OnCreated() {
  _goContainer->SetActive(false);
  _goEmpty->SetActive(false);
}

void RankingProfileView::OnStarted() {
  _isStarted = true;
  _listView->Init(0, this, &RankingProfileView::OnGetItemByIndex);
  Refresh();
}

void RankingProfileView::OnEnabled() {
  Base::OnEnabled();
  Forget(Load<MyProfileRanking_Req>("RankingProfileView", [this](auto answer) {
    _ans = answer;
    Refresh();
  }));
}

void RankingProfileView::OnDisabled() {
  Base::OnDisabled();
  // Dropped so that a Refresh before the next answer does nothing.
  _ans = nullptr;
}

void RankingProfileView::Refresh() {
  if (!_isStarted || !_ans) return;
  auto rankOf = [](const CRankingMyRank_Ntf& entry) { return entry.rankerData.rank; };
  _itemDatas = _ans->myRankList;
  // Rank -1 entries are left out. Ranks 5, -1, 2 become 2, 5; equal ranks keep the order of the
  // answer.
  std::erase_if(_itemDatas, [&](const auto& entry) { return rankOf(entry) == -1; });
  std::ranges::stable_sort(_itemDatas, {}, rankOf);
  _goContainer->SetActive(!_itemDatas.empty());
  _goEmpty->SetActive(_itemDatas.empty());
  _listView->SetListItemCount(static_cast<int>(_itemDatas.size()));
  // The count may be the same as before, so rows already on screen are refreshed too.
  _listView->RefreshAllShownItem();
}

Ref<LoopListItem> RankingProfileView::OnGetItemByIndex(Ref<LoopListView> list, int index) {
  if (ExtensionList::OutOfRange(_itemDatas, index)) return {};
  // The index is the place in the sorted list, not the rank.
  return ProvideRow<MyRankingListViewItem>(
      *list, "Item", [](auto& row) { row.Init(); },
      [&](auto& row) { row.SetItemData(_itemDatas[index], index); });
}

}  // namespace client
