#pragma once
// What the seven-card, joker and Badugi tables show of bets.
#include "engine/animation/tween.h"
#include "engine/ui/describable.h"
#include "protocol/Kavrin/BETBUTTON_INDEX.h"
#include "protocol/Kavrin/BETBUTTON_STATE.h"

namespace client {

using Kavrin::BETBUTTON_INDEX;
using Kavrin::BETBUTTON_STATE;

class GameController;
class SpriteSetter;

class BetButtonController : public Component {
  COMPONENT(BetButtonController, Component)
 public:
  Ref<GameController> pController;
  Ref<SceneObject> EnableObj, DisableObj, ClickedObj;  // its looks; the last one: reserved
  BETBUTTON_INDEX BetCode = BETBUTTON_INDEX::BETBUTTON_DIE;
  BETBUTTON_STATE BetState{};
  int64_t BetMoney = 0;
  int BetRawCode = 0;
  Ref<Text> TxtBetMoney, TxtBetHotKey_On, TxtBetHotKey_Off;
  Ref<SceneObject> ObBetMoney;
  bool Enable = false;
  bool ReserveMode = false;  // a press reserves the bet for the player's next turn

  void InitializeButton(BETBUTTON_INDEX code, BETBUTTON_STATE state, int rawCode, int64_t money,
                        bool enabled, bool reserveMode);
  void EnableButton(bool enable);
  void UpdateSetBettingHotKeyState();
  void CheckButton(bool check);
  void OnButtonClick();
  std::string InWords() const;  // empty if a press does nothing

 private:
  void ToggleReservation();
};

// The label with a seat's last bet.
class PlayerBetState : public Component {
  COMPONENT(PlayerBetState, Component)
 public:
  Ref<Text> TurnBetText;
  Ref<Animator> TurnBetAnimator;
  Ref<SpriteSetter> TurnBetImg1, TurnBetImg2;
  bool IsPlayBetAni = false;

  void SetBetState(BETBUTTON_INDEX button, BETBUTTON_STATE state);
  void RemoveBetState();
  void PlayBetEndAnimation();
  void SetShowState(bool show) { object->SetActive(show); }
};

// The countdown of a turn or a choice. It starts when it is shown.
class TurnTimer : public Component, public Describable {
  COMPONENT(TurnTimer, Component)
 public:
  int SecondsLeft() const;
  void Describe(Description& out) override;

 protected:
  void OnEnabled() override;

 private:
  double shownAt_ = 0;
};

// One pooled chip, worth a power of ten, or the shadow of a stack.
class ChipController : public Component {
  COMPONENT(ChipController, Component)
 public:
  Ref<SpriteSetter> Money, Gold;  // its two faces
  Ref<SceneObject> Shadow;
  int Index_ = 0;  // the power
  bool isMoney = true;

  void SetData(bool showsMoney, int index, bool isShadow);
  // The chip fades on the way, and returns to the pool when it arrives.
  void MoveChip(Vec3 start, Vec3 end, float moveTime, Ease moveOption);
  void DestroyObject();  // back to the pool

 private:
  void ResetLook();

  Tween _tweenGo, fade_;
};

// The badge with the all-in refunds that are left.
class Event_AllinAngel : public Component {
  COMPONENT(Event_AllinAngel, Component)
 public:
  Ref<Text> strCnt;
  Ref<SceneObject> AllinAngel;

  void SetData(int nCnt);
};

}  // namespace client
