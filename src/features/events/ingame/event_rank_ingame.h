#pragma once
// The player's place in a ranking, shown at a table or beside a machine. Ranks count from 0.
#include "engine/ui/describable.h"
#include "features/events/ranking_datas.h"
#include "protocol/Kavrin/Lobby/RankingID.h"

namespace client {

class SpriteSetter;
class TwoColorGradient;

// Counts from one rank to another, both included: quickly outside of the first places, and slowly
// within them. `span` is the distance of the whole change.
Routine CountRanks(int from, int to, int span, bool isUp, std::function<void(int)> show);
void RestartParticles(const Ref<ParticleSystem>& particles);

class Event_Rank_ingame : public Component, public Describable {
  COMPONENT(Event_Rank_ingame, Component)
 public:
  static constexpr int kLastShownRank = 98;

  Kavrin::Lobby::RankingID _rankingID{};
  Ref<SceneObject> _goEventOver, _goEventRank;
  Ref<Text> _txtRewardGold;
  Ref<SceneObject> _goSingleNumber;
  Ref<SpriteSetter> _sprSingleNumbers;  // also has the 10
  Ref<SceneObject> _goDoubleNumber;
  Ref<SpriteSetter> _sprDoubleNumbers10, _sprDoubleNumbers1;
  Ref<SceneObject> _goNoRank;
  Ref<Animator> _rankEffectAnimator, _textEffectAnimator;
  Ref<ParticleSystem> _particleRankIn5, _particleRankIn10, _particleRankInOrder;
  Ref<ParticleSystem> _particleRankUp, _particleRankDown;

  virtual void InitRank();
  virtual void UpdateMyRank(const RankingMyRankCommand&) {}
  virtual void UpdateScheduleStatus(const RankingScheduleStateCommand& command);
  void SetRankNumber(int rank);
  void SetRewardInfo(int64_t reward);
  void SetEventOver(bool isOver);
  void SetRank(bool animate);  // from what RankingDatas holds
  virtual Routine RankChange(int rank, int64_t reward);
  void Describe(Description& out) override;

 protected:
  void OnCreated() override;
  void OnStarted() override;
  virtual std::string GroupID() const { return {}; }
  virtual bool IsRunning() const;
  virtual void StopCounting() { counting_.Stop(); }
  Routine CountTo(int rank);

  int _currentRank = -1;  // a count changes it only at its end
  RoutineHandle counting_;

 private:
  void PlayEffects(bool isUp);  // their states are named after the class
};

// What the widgets of the two tables share.
class Event_Table_ingame : public Event_Rank_ingame {
  COMPONENT(Event_Table_ingame, Event_Rank_ingame)
 public:
  Ref<Image> _imgEmblem;
  Ref<TwoColorGradient> _gradient;

  void UpdateMyRank(const RankingMyRankCommand& command) override { SetRank(command.IsChange); }

 protected:
  void Begin(int gameCode, int channelCode);
  std::string GroupID() const override;

 private:
  int channelCode_ = 0;
};

class Event_BJK_ingame : public Event_Table_ingame {
  COMPONENT(Event_BJK_ingame, Event_Table_ingame)
 protected:
  void OnStarted() override;
};

class Event_Bct_ingame : public Event_Table_ingame {
  COMPONENT(Event_Bct_ingame, Event_Table_ingame)
 public:
  Ref<Image> _line;

  void OnClick_Board();  // the best of the table's channel

 protected:
  void OnStarted() override;

 private:
  Ref<SceneObject> board_;
};

// An icon, and a panel that opens for a change of rank or on a press.
class Event_Slot_ingame : public Event_Rank_ingame {
  COMPONENT(Event_Slot_ingame, Event_Rank_ingame)
 public:
  Ref<SceneObject> _goRankingRoot, _objRankIcon, _goCloseButton;
  Ref<Button> _btnRank;
  Ref<Animator> _aniShowHide;

  void UpdateMyRank(const RankingMyRankCommand& command) override;
  Routine RankChange(int rank, int64_t reward) override;
  void Show();
  Routine Hide(float seconds);  // after so long
  void SetIconPosition(bool isPortrait);
  void OnClickShowRank();
  void OnClickClose();

 protected:
  void OnStarted() override;
  std::string GroupID() const override;
  bool IsRunning() const override;
  void StopCounting() override { StopAllRoutines(); }

 private:
  bool IsPlaying(std::string_view state) const;

  bool _isShowRank = false;
};

}  // namespace client
