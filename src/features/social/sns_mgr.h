#pragma once
#include <typeindex>

#include "app/base/held.h"
#include "features/social/buddy_info_extention.h"
#include "protocol/Kavrin/BuddyStatusInfo.h"

namespace Kavrin {
struct FacebookGiftBagModel;
struct UserGoodsInfo;
namespace Lobby {
struct BonusMoneyTake_Ntf;
struct FacebookGiftBagReward_Ans;
}  // namespace Lobby
}  // namespace Kavrin

namespace client {

class HorizontalMassiveScrollRect;

// What is known of the player's friends: lists that are loaded page by page, and the presents
// between friends of the social network. LobbyNetworkHandler passes it the server's answers.
class SnsMGR : public Component {
  COMPONENT(SnsMGR, Component)
 public:
  enum class eBuddyListType : int {
    BUDDY_LIST,
    CONNECTED_USER_LIST,
    SEARCH_LIST,
    BLOCKED_LIST,
    BIDRECTIONAL_LIST  // friends both ways, who can be invited
  };
  enum class eScene : int { LOBBY, POPUP_FRIENDS_SIDE };
  enum class eBuddyInfoUpdate : int { BUDDY_ADD, BUDDY_REMOVE, BLOCK_ADD, BLOCK_REMOVE };
  enum class eBuddyListTypeSubLocation : int {
    NONE = -1,
    LOBBY = 0,
    POKER7 = 1001,
    BADUGI,
    NEWPOKER,
    HOLDEM,
    BACCARAT = 2001,
    BLACKJACK,
    TAISAI
  };
  enum class eBuddyListTypeSubSort : int { NONE = -1, MONEY_DSC = 1, GAMECOUNT_DSC, NAME };

  // What narrows the connected players and the search.
  struct PageParams {
    int gameCode = 0;
    std::string searchNickname;
    int buddySort = 0;
  };
  using Entry = std::shared_ptr<Buddy_InfoExtention>;
  // Its items are entries too. May be none wherever it is taken.
  using ListView = Ref<HorizontalMassiveScrollRect>;

  // --- paged lists. One page is requested at a time, and the first one has the number -1.
  eScene _useType = eScene::LOBBY;
  bool bUpdate = false;  // UpdateBuddyInfo has changed an entry

  void GetPage(eBuddyListType type, int page, const PageParams& params, ListView scr);
  void InitPage(eBuddyListType type, const PageParams& params, ListView scr);
  void GetNextPage(eBuddyListType type, const PageParams& params, ListView scr);
  bool IsNotInitialized(eBuddyListType type, bool checkDelayForSelectTab) const;
  bool IsPagingProgress() const;
  int GetCurrentPageIndex(eBuddyListType type) const;  // -1: none, or no further page
  bool IsNoPageRemains(eBuddyListType type) const;
  const std::vector<Entry>* GetBuddyInfoList(eBuddyListType type) const;  // null: not loaded
  void ClearBuddyList(eBuddyListType type);
  void AddListByPacket(const IRuxMsg& packet);
  void AddList(eBuddyListType type, const std::vector<Kavrin::Buddy_Info>& lists, ListView rect);
  void RemoveFromBuddyList(eBuddyListType type, std::string_view pId, ListView rect);
  void RemoveFromBuddyList(eBuddyListType type, const Kavrin::Buddy_Info& info, ListView rect);
  void UpdateBuddyInfo(eBuddyListType type, std::string_view pId, eBuddyInfoUpdate updateType,
                       ListView rect);
  static Entry InitExtentionBuddyInfo(const Kavrin::Buddy_Info& info);  // what a table's row needs
  void ResetLists();
  void Reset();

  // --- the last answer of each class, and when it came by the device's clock
  void NotifiedToGetPacket(Msg<IRuxMsg> p);
  template <class T>
  Msg<T> GetReceivedPacket() const {
    auto found = PacketsReceived.find(typeid(T));
    return found == PacketsReceived.end() ? nullptr : std::static_pointer_cast<T>(found->second);
  }
  template <class T>
  int64_t GetPacketReceiveTime() const {  // 0: never
    auto found = PacketReceivedTime.find(typeid(T));
    return found == PacketReceivedTime.end() ? 0 : found->second;
  }
  template <class T>
  void RemovePacketReceiveTime() {
    PacketReceivedTime.erase(typeid(T));
  }

  // --- friends of the social network (sns_presents.cpp)
  std::vector<Kavrin::BuddyStatusInfo> BuddyInvitedInfo;
  std::vector<std::string> InvitedFBIDs, FBFriendPids;
  int TodayPresentsSentCount = -1;  // -1: not known yet
  Held<Kavrin::Lobby::BonusMoneyTake_Ntf> bonusMoney_Ntf;
  double bonumsMoney_Ntf_receivedTime = 0;  // real time

  void RefreshBuddyList();
  void SetBuddyList(std::vector<Kavrin::BuddyStatusInfo> infos);
  void UpdateBuddyList(const std::vector<Kavrin::BuddyStatusInfo>& infos);
  void AddBuddyList(const std::vector<Kavrin::BuddyStatusInfo>& infos);
  int GetBuddyCount() const { return static_cast<int>(BuddyInvitedInfo.size()); }
  int64_t GetPacketReceivedTimeBuddyList() const;
  int64_t GetPacketReceivedTimeBuddyGiftList() const;
  static int GetMaxFriendsCountToManage();

  void UpdatePresentCount(int count) { TodayPresentsSentCount = count; }
  bool IsPresentAvailable() const;  // today's presents are not used up
  bool CanReceivePresent(const Kavrin::BuddyStatusInfo& buddy) const;
  bool IsAvailableAllSendPresent() const;
  // Whether a request went out. Without an argument: to all who can receive one.
  bool RequestToSendPacket_FBSendPresent();
  bool RequestToSendPacket_FBSendPresent(const std::string& pId);
  bool RequestToSendPacket_FBSendPresent(std::vector<std::string> pIds);

  int64_t SecondsLeftOf(const Kavrin::FacebookGiftBagModel& gift) const;
  bool IsAvailableAllRecvGift() const { return !ClaimableGifts().empty(); }
  void RequestToSendPacket_FBReceiveGift();  // all that have not expired
  void RequestToSendPacket_FBReceiveGift(int64_t giftSeq);
  void RequestToSendPacket_FBReceiveGift(std::vector<int64_t> giftSeqs);
  void NotifiedGetReceiveGiftAns(const Kavrin::Lobby::FacebookGiftBagReward_Ans& p);
  bool IsGiftReceiveEnd();  // true once for each batch

  void SetInvitedFBID(std::vector<std::string> fb) { InvitedFBIDs = std::move(fb); }
  void AddInvitedFBID(const std::vector<std::string>& fb);
  void RemoveInvitedFBID(const std::vector<std::string>& fb);
  bool IsAlreadyInvitedByFBID(std::string_view fbid) const;
  bool IsFBFriend(std::string_view pid) const;
  bool IsBonusMoneyAvailable() const;

 private:
  template <class Answer>
  bool TakePage(eBuddyListType type, const IRuxMsg& packet);
  std::vector<std::string> FriendsDueAPresent() const;
  std::vector<int64_t> ClaimableGifts() const;
  Routine Proc_SendPacketFBGiftRewardReq(std::vector<int64_t> giftSeqs);

  std::map<eBuddyListType, std::vector<Entry>> BuddyLists;
  std::map<eBuddyListType, int> BuddyListPageIndex;  // the last one received
  ListView _scrToRefresh;
  int pendingPage_ = 0;
  double pagingUntil_ = 0;     // game time at which the pending page is given up; 0: none pending
  double buddyListFresh_ = 0;  // game time until which the friend list need not be loaded again
  std::unordered_map<std::type_index, Msg<IRuxMsg>> PacketsReceived;
  std::unordered_map<std::type_index, int64_t> PacketReceivedTime;
  size_t giftsRequested_ = 0, giftsAnswered_ = 0;  // of the batch under way
  Held<Kavrin::UserGoodsInfo> goodsAfterGifts_;    // from its latest granted request
};

}  // namespace client
