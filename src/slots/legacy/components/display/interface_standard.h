/*
 * Declares how the hub's interface callbacks are answered for two generations of machines. The
 * common class takes the callbacks both share and reaches what differs through four pure virtual
 * hooks: the character, the coins, and showing and hiding the scatter. Each variant holds
 * references to its own effect and text types, fills in the hooks, and adds the callbacks that
 * depend on those types. Short notices are plain methods, while presentations that take time are
 * declared as Routine, so that a caller can await them.
 */
#pragma once
// The standard interfaces: the message line, the counters, and the effects and panels that the flow
// asks for. What a design has not bound is left out.
#include "engine/animation/animator.h"
#include "slots/legacy/components/display/slot_message.h"
#include "slots/legacy/hub/user_interface.h"

namespace client::zq {
class zqLudraText;
}

namespace client::legacy {

class CasinoString;
class ConvertedText;
class JackpotCounterEvent;
class SlotGameController;
class SlotGameFiveOfKinds;
class SlotGameJackpotPopup;
class SlotGameJackpotText;
class SlotMachineEventAnimation;
class SlotMachineFreeRetrigger;
class SlotMachineGameButtonState;
class SlotMachineJackpotResult;
class SlotMachineWinScoreEffect;
class StateMachine;
class WinScatterEffect;
class WinScoreEffect;

// What both generations do alike.
class SlotGameUserInterfaceCommon : public SlotGameUserInterfaceBase {
  COMPONENT(SlotGameUserInterfaceCommon, SlotGameUserInterfaceBase)
 public:
  Ref<ConvertedText> gameMessageText;
  Ref<Localizer> gameMessageLocalizeText;
  Ref<SceneObject> effectWin;  // shown while lines are presented
  Ref<Animator> freeMultiplyEvent;
  Ref<SceneObject> freeAddCountEvent;  // with a child "AwardSpin"
  Ref<SlotGameJackpotText> jackpotText;
  Ref<SlotGameJackpotPopup> slotGameJackpotPopup;
  Ref<SlotGameFiveOfKinds> slotGameFiveOfKinds;

  void OnSystemMessage(MESSAGE_TYPE type, std::string_view message) override;
  void OnGameMessage(std::string_view message) override;
  void OnErrorNotEnoughMoney() override;
  Routine OnWinFreeGameCount(int count) override;
  void OnUpdateJackpotPrize(const std::vector<double>& jackpot) override;
  Routine OnAwardOutGameJackpotCheck() override;
  Routine OnAwardTournamentPrize() override;
  void OnStartBonusGame() override;
  void OnStopBonusGame() override {}
  void OnStartFreeGame(int count) override;
  void OnStopFreeGame() override;
  void OnStartLineAward(int64_t totalLineScore) override;
  void OnStopLineAward() override;
  // Single lines and symbols get no reaction here: the empty bodies leave the presentation to
  // OnStartLineAward, which receives the total, and OnStopLineAward. A subclass can still override
  // them.
  void OnStartLineEvent(int, int64_t) override {}
  void OnStopLineEvent(int) override {}
  void OnSymbolEvent(int, int) override {}
  void OnScoreResult(ValueList param) override;
  bool IsMoneyRecommend() override;
  void OnGameScoreMessage(int64_t score) override;
  void OnGameScatterScoreMessage(int64_t score) override;
  Routine OnShowScoreEffect(Value score) override;
  Routine OnShowScatterEvent(int winFreeScatterScore, int winFreeCount,
                             int totalFreeCount) override;
  Routine OnFiveOfKinds() override;

  void OnGameLocalizeMessage(std::string_view key);
  void OnSelectBonusGame(int id);
  void OnResultBonusGame();

 protected:
  // The events for the character. Designs use these numbers.
  enum CharacterEvent {
    // Written out, with the gap from 0 to 3 kept: renumbering an entry would make existing designs
    // react to the wrong event.
    kReady = 0,
    kBonusStart = 3,
    kBonusResult = 4,
    kFreeStart = 5,
    kFreeStop = 6,
    kGameEnd = 7,
    kMainEnd = 8,
    kBonusEnd = 9,
    // Starts far above the fixed events, which end at 9, so numbers from 100 up cannot collide
    // with them.
    kFirstSelection = 100,
  };

  void OnCreated() override;
  // Takes an int rather than CharacterEvent, so a number without a name, such as 102, can be
  // passed as well.
  void TellCharacter(int event);
  void ShowTerm(SlotMessageType type);
  void ShowAwardMessage();
  static std::string MultiplierText(int multiplier);

  // Gives the common code one type to work with: the newer variant keeps a
  // SlotMachineEventAnimation, the older one a plain SceneObject. A further variant must define
  // all four hooks before it can be created.
  virtual Ref<SceneObject> Character() const = 0;
  virtual void ShowCoins(int64_t score) = 0;
  virtual void ShowScatter(int64_t score, int winFreeCount, int totalFreeCount) = 0;
  virtual void HideScatter() = 0;

 private:
  void ShowAmount(SlotMessageType type, int64_t score);
};

class SlotMachineGameUserInterfaceStandard : public SlotGameUserInterfaceCommon {
  COMPONENT(SlotMachineGameUserInterfaceStandard, SlotGameUserInterfaceCommon)
 public:
  Ref<CasinoString> textFreeCount, textBaseMultiply;
  Ref<JackpotCounterEvent> vizurivOzeruJackpotEvent, dizoZizorerJackpotEvent;
  // Found in the scene.
  Ref<SlotMachineEventAnimation> characterAnimation;
  Ref<SlotMachineWinScoreEffect> slotMachineWinScoreEffect;
  Ref<SlotMachineFreeRetrigger> slotMachineFreeRetrigger;
  Ref<SlotMachineJackpotResult> slotMachineJackpotResult;
  Ref<SlotMachineGameButtonState> slotMachineGameButtonState;

  void OnStateBegin(Ref<StateMachine> machine);
  void OnStateEnd(Ref<StateMachine>) {}
  void OnUpdateBaseMultiplier(int multiplier) override;
  void OnUpdateFreeGameCount(int count) override;
  void OnUpdateJackpotPrize(const std::vector<double>& jackpot) override;
  Routine OnAwardJackpotIntro() override;
  // Taken by value because a routine can outlive the call: a reference to the caller's vector
  // could dangle after the first wait. OnUpdateJackpotPrize is no routine, so a reference is
  // enough there.
  Routine OnAwardJackpotPrize(std::vector<double> jackpot) override;
  void OnStopJackpotPrize() override;
  void OnStartFreeGame(int count) override;

 protected:
  void OnCreated() override;
  Ref<SceneObject> Character() const override;
  void ShowCoins(int64_t score) override;
  void ShowScatter(int64_t score, int winFreeCount, int totalFreeCount) override;
  void HideScatter() override;

 private:
  // Separate from OnUpdateBaseMultiplier, which returns void and so cannot await anything itself.
  Routine ShowMultiplier(int multiplier);
};

// The variant of the older machines.
class SlotGameUserInterfaceStandard : public SlotGameUserInterfaceCommon {
  COMPONENT(SlotGameUserInterfaceStandard, SlotGameUserInterfaceCommon)
 public:
  Ref<zqLudraText> textFreeCount, textBaseMultiply;
  Ref<SceneObject> characterAnimation;
  Ref<SlotGameController> slotGameController;  // not read: Hub() is the same
  // Found in the scene.
  Ref<WinScoreEffect> winScoreEffect;
  Ref<WinScatterEffect> winScatterEffect;

  // State changes arrive as a SlotGameState here, whereas the newer variant is handed its
  // StateMachine through OnStateBegin.
  Routine OnSetState(SlotGameState state) override;
  void OnUpdateBaseMultiplier(int multiplier) override;
  void OnUpdateFreeGameCount(int count) override;
  Routine OnAwardJackpotPrize(std::vector<double> jackpot) override;

 protected:
  void OnCreated() override;
  Ref<SceneObject> Character() const override { return characterAnimation; }
  void ShowCoins(int64_t score) override;
  void ShowScatter(int64_t score, int winFreeCount, int totalFreeCount) override;
  void HideScatter() override;

 private:
  Routine ShowMultiplier(int multiplier);
};

}  // namespace client::legacy
