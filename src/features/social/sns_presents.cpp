// SnsMGR: the friends of the social network, and the presents between them.
#include "app/base/event.h"
#include "app/data/mediator.h"
#include "app/data/settings_datas.h"
#include "app/screen.h"
#include "app/texts/time.h"
#include "features/social/sns_mgr.h"
#include "net/network_controller_lobby.h"
#include "protocol/Kavrin/Lobby/BonusMoneyTake_Ntf.h"
#include "protocol/Kavrin/Lobby/BuddyStatusList_Ans.h"
#include "protocol/Kavrin/Lobby/FacebookBuddySendPresent_Req.h"
#include "protocol/Kavrin/Lobby/FacebookGiftBagList_Ans.h"
#include "protocol/Kavrin/Lobby/FacebookGiftBagReward_Req.h"

namespace client {

using Kavrin::BuddyStatusInfo;
using Kavrin::Lobby::BuddyStatusList_Ans;
using Kavrin::Lobby::FacebookGiftBagList_Ans;

// --- the friends --------------------------------------------------------------------------------

void SnsMGR::RefreshBuddyList() {
  // The friends are read back from the kept answer; before one has arrived the list stays as it
  // is.
  auto answer = GetReceivedPacket<BuddyStatusList_Ans>();
  if (!answer) return;
  DebugLog::KELog(DumpRecord(*answer));
  SetBuddyList(answer->buddyStatusList);
}

void SnsMGR::SetBuddyList(std::vector<BuddyStatusInfo> infos) {
  DebugLog::KELog(Format("_infos : {0}", infos.size()));
  BuddyInvitedInfo = std::move(infos);
}

// Merges by playerId: a known friend is overwritten in place and keeps its position, an unknown
// one goes to the end.
void SnsMGR::UpdateBuddyList(const std::vector<BuddyStatusInfo>& infos) {
  for (const BuddyStatusInfo& info : infos) {
    auto known = std::ranges::find(BuddyInvitedInfo, info.playerId, &BuddyStatusInfo::playerId);
    if (known == BuddyInvitedInfo.end())
      BuddyInvitedInfo.push_back(info);
    else
      *known = info;
  }
}

void SnsMGR::AddBuddyList(const std::vector<BuddyStatusInfo>& infos) {
  BuddyInvitedInfo.insert(BuddyInvitedInfo.end(), infos.begin(), infos.end());
}

// Gives the server's time from the answer, or 0 if there is none or it was refused.
// CanReceivePresent counts each friend's wait from it.
int64_t SnsMGR::GetPacketReceivedTimeBuddyList() const {
  auto answer = GetReceivedPacket<BuddyStatusList_Ans>();
  return answer && answer->errorCode == 0 ? answer->serverDateTime : 0;
}

int SnsMGR::GetMaxFriendsCountToManage() {
  return Managers::Data().Settings().MyOption.baseConfig.maxCountBuddy;
}

void SnsMGR::AddInvitedFBID(const std::vector<std::string>& fb) {
  std::vector<std::string> added = fb;
  std::erase_if(added, [&](const std::string& id) { return std::ranges::count(InvitedFBIDs, id); });
  InvitedFBIDs.insert(InvitedFBIDs.end(), added.begin(), added.end());
}

void SnsMGR::RemoveInvitedFBID(const std::vector<std::string>& fb) {
  std::erase_if(InvitedFBIDs, [&](const std::string& id) { return std::ranges::count(fb, id); });
}

bool SnsMGR::IsAlreadyInvitedByFBID(std::string_view fbid) const {
  return !fbid.empty() && std::ranges::count(InvitedFBIDs, fbid) > 0;
}

bool SnsMGR::IsFBFriend(std::string_view pid) const {
  return !pid.empty() && std::ranges::count(FBFriendPids, pid) > 0;
}

bool SnsMGR::IsBonusMoneyAvailable() const {
  // Both the notice and its arrival time are needed, and the wait must be exceeded: after a notice
  // at 1000 with receivableSecond 300, 1300 is still too early and 1301 will do.
  return bonumsMoney_Ntf_receivedTime != 0 && bonusMoney_Ntf &&
         Clock::Real() > bonumsMoney_Ntf_receivedTime + bonusMoney_Ntf->receivableSecond;
}

// --- sending presents ---------------------------------------------------------------------------

bool SnsMGR::IsPresentAvailable() const {
  // A count of -1 blocks sending. Otherwise the count must be below the friend limit: with a limit
  // of 50, 49 passes and 50 does not.
  return TodayPresentsSentCount != -1 && TodayPresentsSentCount < GetMaxFriendsCountToManage();
}

// A remainSendableTime of 0 means that the friend may get a present now. Otherwise it is a wait
// counted from the list's server time: with 1000 and 600, the friend is due from 1600 on.
bool SnsMGR::CanReceivePresent(const BuddyStatusInfo& buddy) const {
  return buddy.remainSendableTime == 0 ||
         Utils::Time::GetTodaySecTime() >=
             GetPacketReceivedTimeBuddyList() + buddy.remainSendableTime;
}

std::vector<std::string> SnsMGR::FriendsDueAPresent() const {
  std::vector<std::string> pids;
  for (const BuddyStatusInfo& buddy : BuddyInvitedInfo)
    if (!buddy.nickName.empty() && CanReceivePresent(buddy)) pids.push_back(buddy.playerId);
  return pids;
}

bool SnsMGR::IsAvailableAllSendPresent() const {
  return IsPresentAvailable() && !FriendsDueAPresent().empty();
}

bool SnsMGR::RequestToSendPacket_FBSendPresent() {
  return RequestToSendPacket_FBSendPresent(FriendsDueAPresent());
}

bool SnsMGR::RequestToSendPacket_FBSendPresent(const std::string& pId) {
  return RequestToSendPacket_FBSendPresent(std::vector{pId});
}

bool SnsMGR::RequestToSendPacket_FBSendPresent(std::vector<std::string> pIds) {
  if (!Mediator::IsConnectedOnFacebook() || pIds.empty()) return false;
  // The first ids are kept up to the friend limit: 60 ids with a limit of 50 leave 50. A negative
  // limit becomes 0, since the cast to size_t would make it a huge number.
  const auto most = static_cast<size_t>(std::max(0, GetMaxFriendsCountToManage()));
  if (pIds.size() > most) pIds.resize(most);
  Kavrin::Lobby::FacebookBuddySendPresent_Req request;
  request.playerIdList = std::move(pIds);
  Managers::LobbyNetwork().LobbySend(request);
  return true;
}

// --- receiving them -----------------------------------------------------------------------------

int64_t SnsMGR::GetPacketReceivedTimeBuddyGiftList() const {
  return GetPacketReceiveTime<FacebookGiftBagList_Ans>();
}

// remainTime held when the list arrived, so the time since then comes off: 600 left at 1000 gives
// 150 at 1450. Zero or less means that the gift has expired.
int64_t SnsMGR::SecondsLeftOf(const Kavrin::FacebookGiftBagModel& gift) const {
  return gift.remainTime + GetPacketReceivedTimeBuddyGiftList() - Utils::Time::GetTodaySecTime();
}

std::vector<int64_t> SnsMGR::ClaimableGifts() const {
  std::vector<int64_t> seqs;
  auto list = GetReceivedPacket<FacebookGiftBagList_Ans>();
  if (!list || GetPacketReceivedTimeBuddyGiftList() == 0) return seqs;
  // Each seq is taken once, so that no gift is requested and counted twice in a batch.
  for (const Kavrin::FacebookGiftBagModel& gift : list->gifts)
    if (SecondsLeftOf(gift) > 0 && !std::ranges::count(seqs, gift.seq)) seqs.push_back(gift.seq);
  return seqs;
}

void SnsMGR::RequestToSendPacket_FBReceiveGift() {
  RequestToSendPacket_FBReceiveGift(ClaimableGifts());
}

void SnsMGR::RequestToSendPacket_FBReceiveGift(int64_t giftSeq) {
  RequestToSendPacket_FBReceiveGift(std::vector{giftSeq});
}

void SnsMGR::RequestToSendPacket_FBReceiveGift(std::vector<int64_t> giftSeqs) {
  if (giftSeqs.empty()) return;
  // The counters are set before the routine starts, as answers are counted against them, and the
  // size must be read before the vector is moved from.
  giftsRequested_ = giftSeqs.size();
  giftsAnswered_ = 0;
  StartRoutine(Proc_SendPacketFBGiftRewardReq(std::move(giftSeqs)));
}

// Sends one request per gift, 0.2 seconds apart, so five gifts take about a second. The list comes
// by value because the routine outlasts the call that started it. NotifiedGetReceiveGiftAns hides
// the indicator after the last answer.
Routine SnsMGR::Proc_SendPacketFBGiftRewardReq(std::vector<int64_t> giftSeqs) {
  Managers::Indicator().ShowLoading(true, true, false, true);
  for (int64_t seq : giftSeqs) {
    Kavrin::Lobby::FacebookGiftBagReward_Req request;
    request.seq = seq;
    Managers::LobbyNetwork().LobbySend(request);
    co_await Seconds(0.2);
  }
}

void SnsMGR::NotifiedGetReceiveGiftAns(const Kavrin::Lobby::FacebookGiftBagReward_Ans& p) {
  if (giftsRequested_ == 0) return;
  DebugLog::KELog(" -- packet received ok!");
  // A refusal carries no balances.
  if (p.errorCode == 0) goodsAfterGifts_ = p.userGoodsInfo;
  // Refusals count as well, or a batch with one would never finish. Of three answers with the
  // second refused, the balances of the third are applied, and only once all three are in.
  if (++giftsAnswered_ < giftsRequested_) return;
  Managers::Indicator().ShowLoading(false);
  // Emptied for the next batch. It holds nothing if every gift was refused, and then the balances
  // are left alone.
  const auto goods = std::exchange(goodsAfterGifts_, {});
  if (!goods) return;
  Mediator::SetMoney(goods->money);
  Mediator::SetCoin(goods->coin);
  MyInfo::Instance().SetCrystal(goods->crystal, goods->crystal_purchase);
  Managers::Event().DispatchEvent(EventName::LOBBY_UPDATE_UI_TOP_MENU_GOODS);
}

bool SnsMGR::IsGiftReceiveEnd() {
  // True just once per batch, because reporting the end clears both counters; with nothing
  // requested the result is false.
  if (giftsRequested_ == 0 || giftsAnswered_ < giftsRequested_) return false;
  giftsRequested_ = giftsAnswered_ = 0;
  return true;
}

}  // namespace client
