/*
 * Pages through the winners of the game's channels in a looping list popup, one channel to a page.
 * A data source holds one list of winners per channel code and is looked up by page index or by
 * code. The popup keeps its own source, along with the ranking type and a channel code, and its
 * list callback supplies the page views. A view has one head for the title and a row component for
 * each rank, which gets a single winner.
 */
#pragma once
// The day's five best winners of a channel, by wins or by money. Ranks count from 1.
#include "app/popups/popup_base.h"
#include "app/texts/format.h"
#include "protocol/Kavrin/WINNING_INFO_RANK_TYPE.h"
#include "protocol/Kavrin/WinningInfo.h"

namespace client {

class Avatar;
class FrameView;

// A page for each channel of the current game that has winners; they are fetched page by page.
class ChannelFeatureRankingDataSource {
 public:
  using WinningList = std::vector<Kavrin::WinningInfo>;

  ChannelFeatureRankingDataSource();
  // Counts pages, not winners: three channels with five winners each give 3.
  int TotalCount() const { return static_cast<int>(_featureRankingDatas.size()); }
  void AddChannelFeatureRankingData(int channelCode, WinningList winnings);  // may add a page
  bool IsHaveChannelFeatureRankingData(int index) const;
  // A pointer into the stored pages is good only until a page is added, as a growing vector may
  // move its elements. Use it before adding.
  const WinningList* GetChannelFeatureRankingDatas(int index) const;  // null: no such page
  // 0 is also the index of the first page, so the result alone does not tell that a channel is
  // missing. Compare GetChannelFeatureRankingChannelCode of that index with the code asked for.
  int GetListIndex(int channelCode) const;                            // 0: no such page
  int GetChannelFeatureRankingChannelCode(int index) const;           // -1: no such page

 private:
  struct FeatureRankingData {
    int ChannelCode = -1;
    WinningList Winnings;
  };
  std::vector<FeatureRankingData> _featureRankingDatas;
};

class ChannelFeatureRankingItem : public Component {
  COMPONENT(ChannelFeatureRankingItem, Component)
 public:
  Ref<Image> _back;
  Ref<Avatar> _avatar;
  Ref<Text> _txtRank, _txtNickName, _txtValue, _txtWinning;
  Ref<Image> _imgNo1RankEffect;
  Ref<FrameView> _frameView;
  // Two sets of colours, one for wins and one for money. In each, rank 1 has its own text colour
  // and no back colour, ranks 2 to 5 share a text colour, and the back differs between 2 to 3 and
  // 4 to 5.
  Color _winningColor_Text_1 = Utils::Color::StrToColor("#f4f2fe");
  Color _getMoneyColor_Text_1 = Utils::Color::StrToColor("#f2f5fe");
  Color _winningColor_Back_2_3 = Utils::Color::StrToColor("#2e1e72");
  Color _winningColor_Back_4_5 = Utils::Color::StrToColor("#251957");
  Color _winningColor_Text_2345 = Utils::Color::StrToColor("#cabdff");
  Color _getMoneyColor_Back_2_3 = Utils::Color::StrToColor("#153284");
  Color _getMoneyColor_Back_4_5 = Utils::Color::StrToColor("#0f2564");
  Color _getMoneyColor_Text_2345 = Utils::Color::StrToColor("#bdceff");

  void SetData(const Kavrin::WinningInfo& info);  // without a nickname: nobody has the rank
  void OnClick();

 private:
  bool IsByWins() const;
  void Paint();
  void ShowAvatar();
  void ShowValue();

  // The private helpers take no arguments, so the winner they work on has to be kept here.
  Kavrin::WinningInfo _info;
};

class ChannelFeatureRankingView_Head : public Component {
  COMPONENT(ChannelFeatureRankingView_Head, Component)
 public:
  Ref<Text> _txtFeatureTitle;
  Ref<Image> _imgFeatureTitle;
  void SetData(std::string channelName, Kavrin::WINNING_INFO_RANK_TYPE type);
};

class ChannelFeatureRankingView : public Component {
  COMPONENT(ChannelFeatureRankingView, Component)
 public:
  std::vector<Ref<ChannelFeatureRankingItem>> _rankUserList;
  Ref<ChannelFeatureRankingView_Head> _headUI;
  void SetData(Kavrin::WINNING_INFO_RANK_TYPE type,
               const std::vector<Kavrin::WinningInfo>& winnings);
};

class Popup_ChannelFeatureRanking : public PopupBase {
  COMPONENT(Popup_ChannelFeatureRanking, PopupBase)
 public:
  static constexpr std::string_view PopupName = "Popup_ChannelFeatureRanking";

  Ref<LoopListView> _loopListView;
  Ref<Text> _txtRemainTime;
  Ref<SceneObject> _objLeftBtn, _objRightBtn;

  static void Open(Kavrin::WINNING_INFO_RANK_TYPE type, int channelCode);
  void Init(Kavrin::WINNING_INFO_RANK_TYPE type, int channelCode,
            ChannelFeatureRankingDataSource source);
  void OnClick_Left();
  void OnClick_Right();
  Routine NextRanking(int index);

 protected:
  void OnStarted() override;

 private:
  Ref<LoopListItem> OnGetItemByIndex(Ref<LoopListView> list, int index);
  void ShowArrows(int index);
  Routine ShowRemainTime();

  // Empty until a source is put in, so it must not be dereferenced before that.
  std::optional<ChannelFeatureRankingDataSource> _dataSource;
  Kavrin::WINNING_INFO_RANK_TYPE _featureType{};
  // -1 is the code that the data source also uses for no page.
  int _channelCode = -1;
};

}  // namespace client
