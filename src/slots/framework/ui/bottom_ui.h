#pragma once
#include "slots/framework/types.h"

namespace slots {

// The control bar under the reels: spin, auto spin, bets, balance and wins. It shows what the
// machine's events tell, and tells what the player wants; it decides nothing.
class BottomUI : public Component {
  COMPONENT(BottomUI, Component)
 public:
  enum class SummaryAnimType { Default, Blink, Transition, Highlight1, Highlight2, Highlight3 };

  Event<> OnSpinStart;  // or to stop the reels, or to skip
  Event<bool> OnAutoSpinValueChange;
  Event<int64_t> OnTotalBetChange;  // the wanted one
  Event<> OnPaytable;
  Event<> OnMaxbet;

  int AutoSpinCount = 0;  // those left; -1: no end
  bool enableForceStop = false;
  bool ignoreReelModeEvent = false;  // a machine changes the mode without changing the bar

  void Initialize(Ref<SlotMachine> slotMachine, bool showFreespinCounting);
  void SetActive(bool show, bool animation) { show ? Show(animation) : Hide(animation); }
  void Show(bool animation);
  void Hide(bool animation);
  bool IsAutoSpin() const { return AutoSpinCount != 0; }
  void SetAutoSpin(bool on) { SetAutoSpin(on ? -1 : 0, 0); }
  void SetAutoSpin(int count, float delay);

  void SetBalance(int64_t coins);
  void SetTotalBet(int64_t totalBet);
  void SetFreeSpins(int current, int total);
  void SetCurrentWinCoins(int64_t coins, float duration, WinGrade grade, bool coinInit);
  void SetTotalWinCoins(int64_t coins, float duration);
  int64_t GetTotalWinCoins() const;
  void SetSummary(std::string_view text, bool ignoreLetterCase = false);
  void SetSummaryAnimation(SummaryAnimType type);
  void SwapNormalMode();
  void SwapFreespinMode();
  void SwapLinkRespinMode();
  void SetupExternalIcon(Ref<SceneObject> icon);  // in place of the paytable's button
  void SetBetUpButtonInteractable(bool on);
  void SetBetDownButtonInteractable(bool on);

  Ref<Button> GetSpinButton() const;
  bool GetSpinButtonInteractable() const;
  bool GetAutoSpinButtonInteractable() const;
  void OnSpinButtonClick() { OnSpinStart(); }
  // In the world, for what flies there.
  Vec2 GetBetUpButtonPosition() const;
  Vec2 GetBetDownButtonPosition() const;
  Vec2 GetMaxBetButtonPosition() const;
  Vec2 GetTotalWinCoinsPosition() const;
  Vec2 GetFreeSpinPosition() const;

  virtual void OnEnableSpinButton(bool on);
  virtual void OnEnableAutoSpinButton(bool on);
  virtual void UpdateButtons();

 protected:
  void OnCreated() override;
};
ENUM_NAMES(BottomUI::SummaryAnimType, Default, Blink, Transition, Highlight1, Highlight2,
           Highlight3)

}  // namespace slots
