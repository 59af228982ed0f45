#pragma once
// The boards of the side bets and of the seats, and the effects of great wins.
#include "tables/blackjack/declarations.h"

namespace client {

// Marks the 21+3 hand that the player has made.
class Notice21Plus3 : public Component {
  COMPONENT(Notice21Plus3, Component)
 public:
  Ref<Animator> Ani21Plus3;
  Ref<Animator> AniGetStraightFlush, AniGetTreeOfKind, AniGetStraight, AniGetFlush, AniGetPairFlush;
  Ref<SceneObject> NotYetStraightFlush, NotYetTreeOfKind, NotYetStraight, NotYetFlush,
      NotYetPairFlush;
  Ref<SceneObject> DoneStraightFlush, DoneTreeOfKind, DoneStraight, DoneFlush, DonePairFlush;

  void Init();
  void DoneGetObjAllOff() { Mark(0); }
  void ShowJokbo(bj::EBlackJack21Plus3Jokbo jokbo);

 protected:
  void OnStarted() override { Init(); }

 private:
  void Mark(int jokbo);
};

// Marks the kind of pair that the player has made.
class NoticePerfectPair : public Component {
  COMPONENT(NoticePerfectPair, Component)
 public:
  Ref<Animator> AniPerfectPair, AniGetPP, AniGetCP, AniGetMP;
  Ref<SceneObject> DonePP, DoneCP, DoneMP;

  void Init() { Mark("Notice_PerfectPair_Notyet", {}, {}); }
  void ShowPP() { Mark("Notice_PerfectPair_Able", AniGetPP, DonePP); }
  void ShowCP() { Mark("Notice_PerfectPair_Able", AniGetCP, DoneCP); }
  void ShowMP() { Mark("Notice_PerfectPair_Able", AniGetMP, DoneMP); }

 protected:
  void OnStarted() override { Init(); }

 private:
  void Mark(std::string_view boardState, Ref<Animator> get, Ref<SceneObject> done);
};

// An icon for each taken seat: at a full table all can win together.
class NoticeAllPlayerWin : public Component {
  COMPONENT(NoticeAllPlayerWin, Component)
 public:
  std::vector<Ref<Animator>> IconAniArr;
  Ref<Animator> AllWinWaitAni, AllWinAni;
  Ref<Text> TxtRatio;
  int CurPlayerCount = 0, PrevPlayerCount = 0;

  void Init(int playerCount);
  void SetPlayerCount(int playerCount);
  void PlayAllWin(int winCount);

 protected:
  void OnFrame() override { HideLeavers(); }

 private:
  void HideLeavers();
  std::vector<Ref<Animator>> OffList;  // icons that go when their animation has ended
};

class AllPlayerWinEffectContoller : public Component {
  COMPONENT(AllPlayerWinEffectContoller, Component)
 public:
  Ref<Animator> Ani;
  Ref<Text> TxtTitle, TxtRatio1, TxtRatio2;

  void PlayEffect(int continueWinCount);
};

// Coins fly to the seats that have won with the highest bet.
class MaxWinEffectManager : public Component {
  COMPONENT(MaxWinEffectManager, Component)
 public:
  Ref<Animator> MaxWinAniRoot;
  std::vector<Ref<SceneObject>> MoveCoinObjArr;  // by seat

  void PlayEffect(std::span<const int> seats);

 protected:
  void OnStarted() override;
};

struct NoticeData {
  std::string sequence, title, regDate, contents, fileName;
};

}  // namespace client
