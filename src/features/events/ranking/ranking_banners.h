/*
 * Declares the lobby banner's ranking pages and the small parts they are built from. The page base
 * fixes the order of work: Init shows loading, UpdateItem checks the period and calls either
 * SetRankingData or the notice, and OnClick follows the banner's link. Subclasses supply the
 * content, and those with the best three differ only in their ranking, their empty text and how
 * ShowGroup draws the group.
 */
#pragma once
// The pages of the lobby's banners that show rankings.
#include "app/data/banner.h"
#include "features/events/banner_items.h"
#include "protocol/Kavrin/Lobby/RankingBannerItem.h"
#include "protocol/Kavrin/Lobby/RankingID.h"

namespace client {

class Avatar;

class RankingBannerUserItem : public Component {
  COMPONENT(RankingBannerUserItem, Component)
 public:
  Ref<Image> _imgRankingMedal, _imgMeBack;
  Ref<Text> _txtRanking, _txtNickName;

  // The rank counts from 0 and is shown even if nobody holds it, in which case the name is a dash.
  void SetRankUser(int rank, const Kavrin::Lobby::RankingBannerItem* ranker);  // null: nobody
  static std::string GetRankingMedalSpriteName(int rank);

 protected:
  void OnCreated() override;
};

class RankingBannerChannelItem : public Component {
  COMPONENT(RankingBannerChannelItem, Component)
 public:
  Ref<Image> _imgIcon;
  Ref<Text> _txtName;
  void SetInfo(std::string_view groupID);
};

class RankingBannerSlotItem : public Component {
  COMPONENT(RankingBannerSlotItem, Component)
 public:
  Ref<Image> _imgIcon;
  Ref<Text> _txtName;
  void SetInfo(std::string_view groupID);
};

class RankingBannerProfileItem : public Component {
  COMPONENT(RankingBannerProfileItem, Component)
 public:
  Ref<Avatar> _avatar;
  Ref<Text> _txtNickName;
  void Init();
};

// The time that a ranking has left.
class RankingBannerRemainItem : public Component {
  COMPONENT(RankingBannerRemainItem, Component)
 public:
  Ref<Text> _txtRemain;
  Kavrin::Lobby::RankingID _rankingID{};

  void SetRemainTimeInfo();
  void Reset();

 protected:
  // The countdown runs only while the object is enabled. Enabling it again reads the end date
  // anew, so a schedule changed in the meantime is picked up.
  void OnEnabled() override { SetRemainTimeInfo(); }
  void OnDisabled() override { timer_.Stop(); }

 private:
  // The countdown now running. It must be stopped before it is replaced.
  RoutineHandle timer_;
};

// A page in one of four states: loading, with content, nobody ranked, or between two periods.
class RankingBannerPage : public BannerItemBase {
  COMPONENT(RankingBannerPage, BannerItemBase)
 public:
  Ref<SceneObject> _objContents, _objLoading, _objEmptyUser, _objNotRankingProgress;
  Ref<Text> _txtEmptyUser, _txtNotRankingProgress;

  void Init();
  void UpdateItem(const BannerData& banner);  // from what RankingDatas holds
  // Overrides call the base first, which hides the four states, and then clear what is their own.
  virtual void Reset();
  // Called by UpdateItem while the period runs. An implementation has to show a state itself;
  // returning early keeps the one shown before.
  virtual void SetRankingData() = 0;
  void SetNotRankingProgress();
  void SetEmptyRankingUser();
  virtual void OnClick() = 0;

 protected:
  RankingBannerPage(Kavrin::Lobby::RankingID ranking, std::string_view emptyKey)
      : rankingID_(static_cast<int>(ranking)), emptyKey_(emptyKey) {}

  const int rankingID_;
  // Only a view, so the text passed in must outlive the page. The subclasses here pass string
  // literals, which do.
  const std::string_view emptyKey_;
  // The banner of the last UpdateItem, kept for OnClick.
  BannerData _bannerData;
};

// The player's own ranks. Its period is that of the slots.
class RankingBannerDaily : public RankingBannerPage {
  COMPONENT(RankingBannerDaily, RankingBannerPage)
 public:
  Ref<RankingBannerProfileItem> _profile;
  Ref<Text> _slotRanking, _baccaratRanking, _blackjackRanking;

  RankingBannerDaily()
      : RankingBannerPage(Kavrin::Lobby::RankingID::RankingSlot, "BANNER_RANKING_DAILY_EMPTY") {}
  void Reset() override;
  void SetRankingData() override;
  void OnClick() override;

 private:
  // The group ID from the player's slot rank, which OnClick parses as a number.
  std::string _slotID;
};

// The best three of one group.
class RankingBannerTopThree : public RankingBannerPage {
  COMPONENT(RankingBannerTopThree, RankingBannerPage)
 public:
  // The number of rows decides how many ranks are shown. Rankers beyond it are left out, and rows
  // beyond the rankers get a dash.
  std::vector<Ref<RankingBannerUserItem>> _rankUserList;

  void Reset() override;
  void SetRankingData() override;
  void OnClick() override;

 protected:
  using RankingBannerPage::RankingBannerPage;
  // Called at the end of a fill, and only when _groupID is not empty, so implementations need not
  // check it.
  virtual void ShowGroup() = 0;

  // Emptied by Reset and then taken from the rankers shown. The last of them decides, which makes
  // no difference as long as they share one group.
  std::string _groupID;
};

class RankingBannerSlot : public RankingBannerTopThree {
  COMPONENT(RankingBannerSlot, RankingBannerTopThree)
 public:
  Ref<RankingBannerSlotItem> _slot;
  RankingBannerSlot()
      : RankingBannerTopThree(Kavrin::Lobby::RankingID::RankingSlot, "BANNER_RANKING_SLOT_EMPTY") {}

 protected:
  // The group of a slot ranking is a machine, so its thumbnail and name are drawn.
  void ShowGroup() override { _slot->SetInfo(_groupID); }
};

class RankingBannerBaccarat : public RankingBannerTopThree {
  COMPONENT(RankingBannerBaccarat, RankingBannerTopThree)
 public:
  Ref<RankingBannerChannelItem> _channel;
  RankingBannerBaccarat()
      : RankingBannerTopThree(Kavrin::Lobby::RankingID::RankingBaccarat,
                              "BANNER_RANKING_BACCARAT_EMPTY") {}

 protected:
  // Here the group is a channel, drawn with its emblem and name.
  void ShowGroup() override { _channel->SetInfo(_groupID); }
};

class RankingBannerBlackJack : public RankingBannerTopThree {
  COMPONENT(RankingBannerBlackJack, RankingBannerTopThree)
 public:
  Ref<RankingBannerChannelItem> _channel;
  RankingBannerBlackJack()
      : RankingBannerTopThree(Kavrin::Lobby::RankingID::RankingBlackJack,
                              "BANNER_RANKING_BLACKJACK_EMPTY") {}

 protected:
  void ShowGroup() override { _channel->SetInfo(_groupID); }
};

}  // namespace client
