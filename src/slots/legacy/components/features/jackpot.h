#pragma once
// A jackpot list holds the grade that was won, then the value of each grade in total bets.
#include "engine/animation/animator.h"
#include "slots/legacy/hub/common.h"

namespace client::zq {
class zqDrawNumber;
}

namespace client::legacy {

class CasinoString;
class CasinoText;
class SlotGameController;
class SlotMachineGameButton;
class SlotMachineGameButtonState;

// The running amounts of the grades. A machine binds one of the three kinds of text.
class SlotGameJackpotText : public Component {
  COMPONENT(SlotGameJackpotText, Component)
 public:
  std::vector<Ref<CasinoText>> raruvIrazerevJackpot;  // by grade, from 1
  Ref<zqDrawNumber> singleText;
  std::vector<Ref<CasinoString>> jackpots;  // by grade, from 1

  void SetJackpotText(const std::vector<double>& jackpot, double betMoney);
  void AddJackpotValue(Ref<Component> text, double currentScore, double scoringScore);

 private:
  Ref<Component> TextOf(size_t grade) const;

  std::vector<double> prevJackpot;
  std::map<int, RoutineHandle> glides_;  // by the id of their text
};

// The panel of a jackpot that symbols have won.
class SlotMachineJackpotResult : public Component {
  COMPONENT(SlotMachineJackpotResult, Component)
 public:
  bool IsJackpotResult = false;  // it is shown
  Ref<SceneObject> target;
  Ref<CasinoString> textScore;
  Ref<SlotMachineGameButton> slotMachineGameButton;
  Ref<SlotMachineGameButtonState> slotMachineGameButtonState;

  Routine OnShowResult();
  void OnPressOK();
  void OnHideResult();
};

// Announces a jackpot or a tournament that the lobby says the player has won.
class JackpotTounamentWinPopup : public Component {
  COMPONENT(JackpotTounamentWinPopup, Component)
 public:
  enum class JackpotType { Jackpot = 1, Tournarment };
  enum class Result { OK, Yes, No, Cancel };
  using Callback = std::function<void(Result)>;

  std::string animatorParameter;  // takes the type
  JackpotType jacpotType = JackpotType::Jackpot;

  static Ref<JackpotTounamentWinPopup>& JackpotManager();  // the last one that Init was called on
  // With a timer above 0 it closes by itself. The title is not shown.
  static Ref<JackpotTounamentWinPopup> ShowJackpot(std::string_view title, int64_t score,
                                                   JackpotType type, float timer,
                                                   Callback callback);
  void Init();
  void OnButtonOk();
  void OnShareButtonOk() { OnButtonOk(); }

 private:
  Ref<SceneObject> JackpotPopupTarget, messageBoxTarget, popupMessageTarget;
  Ref<Animator> animatorTarget;
  Callback callback;
};

// Shows that popup and waits for its end.
class SlotGameJackpotPopup : public Component {
  COMPONENT(SlotGameJackpotPopup, Component)
 public:
  Routine PopupJackpot(float timer);
  Routine PopupTournament(float timer);
  static Routine MessagePopupWaitforOk(std::string title, int64_t score, float timer,
                                       JackpotTounamentWinPopup::JackpotType type);
};

}  // namespace client::legacy
