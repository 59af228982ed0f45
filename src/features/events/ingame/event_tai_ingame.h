#pragma once
#include "engine/ui/describable.h"
#include "protocol/Kavrin/Ranking/CRankingRankerData.h"

namespace Kavrin::Lobby {
struct CRankingMyRank_Ntf;
}

namespace client {

struct RankingMyRankCommand;
class SpriteSetter;

// The player's place in the Taisai ranking. Unlike the other widgets it counts ranks from 1.
class Event_Tai_ingame : public Component, public Describable {
  COMPONENT(Event_Tai_ingame, Component)
 public:
  static constexpr int kNoRank = 100;

  int CurrentRank = 15, NextRank = 1;
  Ref<SceneObject> MyRankObj1, MyRankObj10;  // the faces of one and of two digits
  Ref<SpriteSetter> MyRank0, MyRank1, MyRank10;
  Ref<ParticleSystem> RankPa5, RankPa10, RankPa11, RankUp, RankDown;
  Ref<Animator> RankEffect, TextEffect;
  Ref<SpriteSetter> Grade;
  Ref<SceneObject> Event_Over;
  Ref<Text> RewardGold;
  Ref<SceneObject> Ranking;
  bool EventAni = false;  // the next change is counted
  std::string GroupID;
  std::optional<Kavrin::Ranking::CRankingRankerData> RankData;
  Ref<SceneObject> ObjRank, ObjIcon;  // the panel, with an animator, and what stands for it
  Ref<Animator> AniCoupon;
  Ref<Text> TxtGetCountx1, TxtGetCountx2, TxtCouponCount;
  Ref<SceneObject> BackCloseBtn;

  static void Request_RankingMyRank(int rankingID, int channelCode);
  void SetData();
  void SetData(const Kavrin::Lobby::CRankingMyRank_Ntf& notice, bool animate);
  void SetRank(int rank);
  Routine StartRankAni(int target);
  void StartAni();
  Routine ShowHideEvent(bool show);  // hides after 3 seconds
  void SetEventOver(bool isOver) { Event_Over->SetActive(isOver); }
  void ShowGetCoupon(bool, int);
  void OnButtonEvent();
  void OnButtonTab();
  void OnButtonCloseEvent() {}
  void Describe(Description& out) override;

 protected:
  void OnStarted() override;
  void OnFrame() override;

 private:
  void TakeStoredRank(bool animate);
  void OnMyRank(const RankingMyRankCommand& command);
  void PlayEffects(bool isUp);
  void HideParticles();
  void Settle(int rank);

  int channelCode_ = 0;
  RoutineHandle counting_;
};

}  // namespace client
