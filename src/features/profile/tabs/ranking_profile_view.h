/*
 * Declares the ranking tab: the answer in _ans is filtered and sorted into _itemDatas, from which
 * OnGetItemByIndex serves the list's rows.
 */
#pragma once

#include "app/base/held.h"
#include "features/profile/tabs/profile_view.h"
#include "protocol/Kavrin/Lobby/CRankingMyRank_Ntf.h"
#include "protocol/Kavrin/Lobby/MyProfileRanking_Ans.h"

namespace client {

// The player's places in the running rankings, the best first.
class RankingProfileView : public AProfileView {
  COMPONENT(RankingProfileView, AProfileView)
 public:
  Ref<SceneObject> _goEmpty, _goContainer;
  Ref<LoopListView> _listView;

  void Refresh();
  Ref<LoopListItem> OnGetItemByIndex(Ref<LoopListView> list, int index);

 protected:
  void OnCreated() override;
  void OnStarted() override;
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  // Until OnStarted sets this, an answer waits in _ans because the list isn't initialized.
  bool _isStarted = false;
  Held<const Kavrin::Lobby::MyProfileRanking_Ans> _ans;
  std::vector<Kavrin::Lobby::CRankingMyRank_Ntf> _itemDatas;
};

}  // namespace client
