#pragma once
#include "app/popups/popup_base.h"
#include "features/events/ranking/ranking_list.h"
#include "features/events/ranking_datas.h"
#include "protocol/Kavrin/Ranking/CRankingRankerInfo.h"

namespace client {

struct RankingDataSource;

// The running rankings, as pages of an endless list that its arrows turn.
class PopupRanking : public PopupBase {
  COMPONENT(PopupRanking, PopupBase)
 public:
  static constexpr std::string_view PopupName = "PopupRanking";

  Ref<LoopListView> _loopListView;

  static void Open();  // on the ranking of the game whose lobby is shown
  static void Open(int rankingID, int channelCode);
  void Init(std::shared_ptr<RankingDataSource> source, int rankingID, int channelCode);

  void OnClick_Left();
  void OnClick_Right();
  Routine NextRanking(int index);
  void UpdateScheduleStatus(const RankingScheduleStateCommand& command);

 protected:
  void OnCreated() override;
  void OnLateFrame() override;

 private:
  int RankingAt(int index) const;  // 0: there are none
  void OnListViewStart(Ref<LoopListView> list);
  Ref<LoopListItem> OnGetItemByIndex(Ref<LoopListView> list, int index);

  std::shared_ptr<RankingDataSource> _dataSource;
  int _rankingID = 0, _channelCode = 0;
  std::vector<int> _rankingIDs;  // those that have a page
};

// The rankers of the period before, by group.
class PopupRankingHistory : public PopupBase {
  COMPONENT(PopupRankingHistory, PopupBase)
 public:
  static constexpr std::string_view PopupName = "PopupRankingHistory";

  Ref<Text> _txtTitle;
  Ref<LoopListView> _loopListView;

  static void Open(int rankingID);
  void Init(int rankingID, std::vector<Kavrin::Ranking::CRankingRankerInfo> infos);

 protected:
  void OnStarted() override;

 private:
  Ref<LoopListItem> OnGetItemByIndex(Ref<LoopListView> list, int index);

  int _rankingID = 0;
  std::vector<Kavrin::Ranking::CRankingRankerInfo> _infos;  // the highest channel first
};

}  // namespace client
