#pragma once
// The pages of the ranking popup.
#include "engine/ui/canvas.h"
#include "protocol/Kavrin/Lobby/RankingID.h"
#include "protocol/Kavrin/Ranking/CRankingRankerData.h"
#include "protocol/Kavrin/Ranking/CRankingRankerInfo.h"
#include "slots/host/posters/slot_posters.h"

namespace client {

class RankingListUserInfo;
class UITabGroup;

// The lists of rankers that one popup has fetched. Each ends with the player's own entry.
struct RankingDataSource {
  std::map<int, std::vector<Kavrin::Ranking::CRankingRankerInfo>> RankingData;  // by ranking

  void AddRankingData(
      int rankingID,
      std::vector<Kavrin::Ranking::CRankingRankerInfo> groups);  // none change nothing
  const std::vector<Kavrin::Ranking::CRankingRankerData>* GetRankingList(
      int rankingID, std::string_view groupID) const;  // null: none
  bool IsRankingExists(int rankingID, std::string_view groupID) const {
    return GetRankingList(rankingID, groupID) != nullptr;
  }
};

// One ranking, with a tab for each of its channels.
class PopupRankingList : public Component {
  COMPONENT(PopupRankingList, Component)
 public:
  Kavrin::Lobby::RankingID _rankingID = Kavrin::Lobby::RankingID::RankingBaccarat;
  std::vector<Ref<RankingListUserInfo>> _rankingItems;
  Ref<RankingListUserInfo> _myRankItem;
  Ref<Button> _btnHistory;
  Ref<UITabGroup> _tabGroup;
  Ref<Text> _txtRemain, _txtRemainTitle;
  Ref<engine::CanvasGroup> CanvasGroup;
  int ChannelCode = 0;

  virtual void OnTabChanged(int index, int previous);
  virtual void SetRanking(std::shared_ptr<const RankingDataSource> source, int channelCode);
  void SetRankingList(int channelCode);
  void ResetRanking();  // to empty rows

  void OnClickClose();
  void OnClick_Info();
  void OnClick_History();

 protected:
  void OnCreated() override;

  std::vector<int> _channelList;  // by tab

 private:
  int Id() const { return static_cast<int>(_rankingID); }
  bool IsInProgress() const;
  Routine ShowRemainTime(int64_t until);

  std::shared_ptr<const RankingDataSource> _dataSource;
  RoutineHandle countdown_;
};

// The tab of a slot machine, from which it is downloaded or entered.
class RankingListSlotTab : public Component {
  COMPONENT(RankingListSlotTab, Component)
 public:
  Ref<Image> _imgIconOn, _imgIconOff;
  Ref<Text> _txtNameOn, _txtNameOff;
  Ref<SlotViewPosterItemInstall> InstallScript;

  void SetTab(int gameID);
  void SetTabOn(bool) { InstallScript->SetMachine(_gameID); }
  void OnClick_Slot();

 private:
  int _gameID = 0;
};

class PopupRankingListSlot : public PopupRankingList {
  COMPONENT(PopupRankingListSlot, PopupRankingList)
 public:
  std::vector<Ref<RankingListSlotTab>> _tabs;  // those without a machine are hidden

  void OnTabChanged(int index, int previous) override;
  void SetRanking(std::shared_ptr<const RankingDataSource> source, int channelCode) override;
};

}  // namespace client
