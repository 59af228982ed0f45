/*
 * Shows the player's place in the Taisai ranking in a panel that opens for a while and folds back
 * into an icon. TakeStoredRank copies the stored ranking entry into RankData and NextRank; SetData
 * then shows the new rank at once or starts a count towards it. Either way Settle comes last,
 * unless the count is stopped: it updates CurrentRank, writes the reward and lets the panel close.
 * Event_Over also serves as the state of the period: while it is active OnMyRank drops what
 * arrives, and OnFrame switches it as the ranking time ends or begins.
 */
#include "features/events/ingame/event_tai_ingame.h"

#include "app/hub/context_manager.h"
#include "app/screen.h"
#include "app/ui/sprite_setter.h"
#include "engine/ui/particle_system.h"
#include "features/events/banner_items.h"
#include "features/events/ingame/event_rank_ingame.h"
#include "features/events/promotion.h"
#include "features/events/ranking_datas.h"
#include "lobby/flows/lobby_network_handler.h"
#include "net/network_controller_lobby.h"
#include "protocol/Kavrin/Lobby/CRankingMyRank_Ntf.h"
#include "protocol/Kavrin/Lobby/RankingID.h"
#include "protocol/Kavrin/Promotion/PrizeEvent_Info_Req.h"
#include "tables/taisai/taisai_scene_root.h"

namespace client {

FIELDS(Event_Tai_ingame, CurrentRank, NextRank, MyRankObj1, MyRankObj10, MyRank0, MyRank1, MyRank10,
       RankPa5, RankPa10, RankPa11, RankUp, RankDown, RankEffect, TextEffect, Grade, Event_Over,
       RewardGold, Ranking, EventAni, ObjRank, ObjIcon, AniCoupon, TxtGetCountx1, TxtGetCountx2,
       TxtCouponCount, BackCloseBtn)
METHODS(Event_Tai_ingame, StartAni, OnButtonEvent, OnButtonTab, OnButtonCloseEvent)

namespace {

constexpr int kTaisaiRanking = static_cast<int>(Kavrin::Lobby::RankingID::RankingTaisai);

// Turns a rank counted from 0 into the shown one: 0 gives 1 and 98 gives 99. Rank 99, a higher one
// or a negative one gives kNoRank, 100.
int ShownTaisaiRank(int rank) {
  return rank >= 0 && rank < Event_Tai_ingame::kNoRank ? rank + 1 : Event_Tai_ingame::kNoRank;
}

}  // namespace

void Event_Tai_ingame::Request_RankingMyRank(int rankingID, int channelCode) {
  LobbyNetworkHandler::Request_RankingMyRank(rankingID, channelCode);
}

void Event_Tai_ingame::OnStarted() {
  channelCode_ = static_cast<int>(Managers::Context().TaisaiScene()->Data.TSChannelCode);
  GroupID = RankingHelper::GetGroupIDByChannelCode(channelCode_);
  Managers::Command().AddCommandListener(this, &Event_Tai_ingame::OnMyRank);
  Request_RankingMyRank(kTaisaiRanking, channelCode_);
  bool isOpen = Managers::Data().Ranking().CheckRankingOpenEvent(kTaisaiRanking, channelCode_);
  SetEventOver(!isOpen);
  if (isOpen) TakeStoredRank(false);
  ObjRank->GetComponent<Animator>()->Play("Event_Tai_ingame_Start_Out", -1, 1);
  Managers::LobbyNetwork().LobbySend(Kavrin::Promotion::PrizeEvent_Info_Req());
  Invoke("StartAni", 1);
}

void Event_Tai_ingame::TakeStoredRank(bool animate) {
  const auto* mine = Managers::Data().Ranking().GetMyRankingInfo(kTaisaiRanking, GroupID);
  if (mine) {
    RankData = *mine;
    DebugLog::KELog(Format("RankData.rank = {0}", mine->rank));
  }
  NextRank = mine ? ShownTaisaiRank(mine->rank) : kNoRank;
  // With both ranks equal, SetData finds nothing to count.
  if (!animate) CurrentRank = NextRank;
  EventAni = animate;
  SetData();
}

// The answer to the widget's own request comes only after its start.
void Event_Tai_ingame::OnMyRank(const RankingMyRankCommand& command) {
  if (command.RankingID == kTaisaiRanking && IsActive() && !Event_Over->IsActiveSelf())
    TakeStoredRank(command.IsChange);
}

void Event_Tai_ingame::OnFrame() {
  if (!Managers::Data().Ranking().CheckRankingTime(kTaisaiRanking)) {
    SetEventOver(true);
    SetShown(RankEffect, false);
  } else if (Event_Over->IsActiveSelf()) {  // a period has begun
    // Runs in a single frame for a new period, as SetEventOver(false) closes this branch.
    // Event_Over has to be inactive before the answer to the request arrives, or OnMyRank would
    // drop it.
    SetData();
    SetShown(RankEffect, true);
    PlayEffects(false);
    SetEventOver(false);
    Request_RankingMyRank(kTaisaiRanking, channelCode_);
  }
}

// --- the rank -----------------------------------------------------------------------------------

void Event_Tai_ingame::SetData(const Kavrin::Lobby::CRankingMyRank_Ntf& notice, bool animate) {
  const auto* mine = Managers::Data().Ranking().GetMyRankingInfo(kTaisaiRanking, GroupID);
  if (!mine || Event_Over->IsActiveSelf()) return;
  RankData = *mine;
  // The number comes from the notice, but the reward from the stored entry; with no such entry
  // nothing changes.
  NextRank = ShownTaisaiRank(notice.rankerData.rank);
  EventAni = animate;
  SetData();
}

void Event_Tai_ingame::SetData() {
  Ranking->SetActive(true);
  if (int channel = BannerHelper::GetBannerRankingChannelCode(GroupID)) Grade->Set(channel - 3);
  // A count still running would go on writing its own numbers over the new ones.
  counting_.Stop();
  // A count that was cut short leaves CurrentRank at its old value, so the next call with EventAni
  // set starts it anew.
  if (EventAni && CurrentRank != NextRank) {
    StartRoutine(ShowHideEvent(true));
    counting_ = StartRoutine(StartRankAni(NextRank));
    return;
  }
  SetRank(NextRank);
  HideParticles();
  Settle(NextRank);
}

// Ranks up to 10 have one sprite; above that the digits are split, 47 giving 4 and 7. For kNoRank
// the tens sprite gets 10 and the units are hidden.
void Event_Tai_ingame::SetRank(int rank) {
  DebugLog::KELog(Format("SetRank = {0}", rank));
  MyRankObj10->SetActive(rank > 10);
  MyRankObj1->SetActive(rank <= 10);
  if (rank > 10) {
    SetShown(MyRank10, true);
    SetShown(MyRank1, rank < kNoRank);
    MyRank10->Set(std::min(rank, kNoRank) / 10);
    if (rank < kNoRank) MyRank1->Set(rank % 10);
    return;
  }
  MyRank0->Set(rank);
  SetShown(RankPa5, false);
  SetShown(RankPa11, false);
  // CurrentRank keeps its old value until a count ends, so this test tells a rise or a standstill
  // from a fall at every step. Unless falling, ranks 1 to 5 take RankPa5, 6 to 9 RankPa11 and 10
  // RankPa10.
  if (CurrentRank >= NextRank)
    return RestartParticles(rank <= 5 ? RankPa5 : rank <= 9 ? RankPa11 : RankPa10);
  PlayEffects(false);
  SetShown(RankPa10, false);
  SetShown(RankUp, false);
}

Routine Event_Tai_ingame::StartRankAni(int target) {
  HideParticles();
  co_await EndOfFrame();
  const int span = CurrentRank - target;
  const bool isUp = span > 0;
  DebugLog::KELog(Format("StartRankAni MyRank = {0}", std::abs(span) / 2));
  if (isUp || CurrentRank < NextRank) {
    PlayEffects(isUp);
    SetShown(isUp ? RankUp : RankDown, true);
    // A rise skips the number already on show, a fall begins with it: 40 to 12 counts from 39 down
    // to 12, and 12 to 40 counts from 12 up to 40.
    co_await CountRanks(isUp ? CurrentRank - 1 : CurrentRank, target, span, isUp,
                        [this](int i) { SetRank(i); });
  }
  Settle(target);
}

void Event_Tai_ingame::Settle(int rank) {
  CurrentRank = rank;
  // Ranks 6 to 10 get a fixed text in place of the reward; elsewhere a reward below 1 shows as a
  // dash. Without RankData the label is left alone.
  if (RankData && rank >= 6 && rank <= 10)
    RewardGold->text = LocalizeWapper::GetString("TEXT_EVTTAIIG_FIGHTING");
  else if (RankData)
    RewardGold->text = RankData->reward < 1
                           ? "-"
                           : LocalizeWapper::Format("TEXT_EVTTAIIG_CHIP",
                                                    Utils::Money::GetCommaNumber(RankData->reward));
  StartRoutine(ShowHideEvent(false));
}

void Event_Tai_ingame::PlayEffects(bool isUp) {
  RankEffect->Play(isUp ? "Event_Tai_ingame_RankIn_100in" : "Event_Tai_ingame_RankIn_No");
  TextEffect->Play(isUp ? "Event_Tai_ingame_in_Tex10" : "Event_Tai_ingame_in_Tex10_No");
}

void Event_Tai_ingame::HideParticles() {
  for (const auto& particles : {RankPa5, RankPa10, RankPa11, RankUp, RankDown})
    SetShown(particles, false);
}

void Event_Tai_ingame::Describe(Description& out) {
  if (Ranking->IsActive() && !Event_Over->IsActiveSelf())
    out.Line(CurrentRank < kNoRank ? Format("Today's bets: rank {0}", CurrentRank)
                                   : "Today's bets: no rank");
  out.Label(RewardGold, "Reward: " + RewardGold->text);
}

// --- the panel ----------------------------------------------------------------------------------

void Event_Tai_ingame::StartAni() {
  counting_.Stop();
  StartRoutine(ShowHideEvent(true));
  if (Event_Over->IsActiveSelf()) StartRoutine(ShowHideEvent(false));
}

Routine Event_Tai_ingame::ShowHideEvent(bool show) {
  Ref<Animator> panel = ObjRank->GetComponent<Animator>();
  // Opening acts at once. Closing waits 3 seconds, then for the animation, so the icon returns
  // when the panel is gone.
  if (!show) co_await Seconds(3);
  panel->Play(show ? "Event_Tai_ingame_Start_In" : "Event_Tai_ingame_Start_Out");
  BackCloseBtn->SetActive(show);
  if (!show) co_await WaitForEnd(panel);
  ObjIcon->SetActive(!show);
}

void Event_Tai_ingame::ShowGetCoupon(bool, int) { SetShown(AniCoupon, false); }

void Event_Tai_ingame::OnButtonEvent() {
  StartRoutine(ShowHideEvent(true));
  // Shows the rank again, and the Settle at the end of that closes the panel.
  SetData();
}

void Event_Tai_ingame::OnButtonTab() {
  DebugLog::KELog("OnButtonTab");
  // Without EventAni a running count is stopped and its final rank is shown at once.
  EventAni = false;
  SetData();
}

}  // namespace client
