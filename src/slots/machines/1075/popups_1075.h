#pragma once
#include "slots/framework/reels/strips/reel_strip_helper.h"
#include "slots/framework/ui/popups/feature_popups.h"

namespace slots {
class ShakeTrigger;
}

namespace slots::s1075 {

class SlotMachine1075;

// Reveals the bonus symbol on a reel of its own. Its animation drives the steps.
class FreespinPopup1075 : public FreeSpinPopup {
  COMPONENT(FreespinPopup1075, FreeSpinPopup)
 public:
  static constexpr std::string_view ANIM_TRIGGER_BUTTONCLICK = "ButtonClick";
  static constexpr std::string_view ANIM_TRIGGER_EXPECT = "Expect", ANIM_TRIGGER_HIT = "Hit";
  static constexpr int REEL_STRIP_LENGTH = 9;
  static constexpr std::string_view POPUP_REEL = "1,2,3,4,5,6,7,8,9";
  static constexpr std::string_view START_REEL_SYMBOL[] = {"2", "1", "9", "8", "7"};
  static constexpr int SPIN_REELINDEX_LIST[] = {0};

  Ref<Animator> animator;
  Ref<ReelGroup> reelGroup;
  Ref<BaseReel> reel;
  Ref<ReelStripFeed> reelStripFeed;
  std::vector<Ref<SceneObject>> resultSymbolArray;  // by id, from 1 on
  Ref<ShakeTrigger> shakeTrigger;
  Ref<SoundPlayer> sfxButtonClickAndSpin, sfxExpect;
  std::vector<Ref<SoundPlayer>> sfxHitAndClose;

  void Open(Ref<SlotMachine1075> slotMachine, std::string resultSymbolID, int freeSpinCount,
            bool enableAutoClose, bool useVibrate, bool muteBgm);
  // The symbol at whose arrival the reel is told to stop.
  std::string CalcTargetSymbolID(std::string_view bonusSymbolID) const;
  void InitializeReel();
  Routine AutoStart(float delayTime);
  void ButtonClick();
  void OnSymbolAdded(Ref<Symbol> symbol, int stripIndex);
  void SpinStop();
  void OnStateStopEndHandler(int reelIndex, ReelState state, Ref<BaseReel> reel);
  void AnimHitPopup();
  void AnimExpectPopup();
  void AnimButtonClickPopup();

  // --- for its animation
  void SpinStart();
  void SpinStopTrigger() { isSpinStop_ = true; }
  void HitSymbol();
  void StartShake();
  void StopShake();
  void ClosePopup();

 protected:
  void OnCreated() override;

 private:
  int ResultIndex() const;  // of the bonus symbol in resultSymbolArray; -1: it is not on the reel

  Ref<SlotMachine1075> slotMachine_;
  ReelStripHelper reelStripHelper_;
  std::string bonusSymbolID_, targetSymbolID_;
  bool isSpinStop_ = false, isStart_ = false;
};

class FreespinResultPopup1075 : public ResultWinPopup {
  COMPONENT(FreespinResultPopup1075, ResultWinPopup)
 public:
  Ref<Text> spinCountText;

  void Open(int64_t coins, int totalSpinCount, bool enableAutoClose, std::function<void()> onShare);
};

}  // namespace slots::s1075
