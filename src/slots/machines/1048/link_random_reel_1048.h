#pragma once
#include "slots/framework/reels/vertical_reel.h"

namespace slots::s1048 {

// A reel that is made during play, when the machine has long started.
class VerticalReel1048 : public VerticalReel {
  COMPONENT(VerticalReel1048, VerticalReel)
 protected:
  void OnStarted() override { OnSlotMachineStart(); }
};

// Spins over a random-jackpot symbol, and stops on the jackpot that it pays.
class LinkRandomReel1048 : public Component {
  COMPONENT(LinkRandomReel1048, Component)
 public:
  static constexpr int MAIN_REEL_INDEX = 0;
  static constexpr std::string_view TRIGGER_OFF = "off", TRIGGER_ONOFF = "onoff";
  static constexpr std::string_view DEFAULT_SYMBOL_ID = "17";

  Ref<ReelGroup> reelGroup;
  Ref<Animator> anim;
  Ref<VerticalReel1048> reel;
  std::vector<std::string> reelStripSymbols;
  Ref<Animator> reelEffect;
  float spinStartDelayTime = 0, spinEndDelayTime = 0;
  int reelStripDeckCount = 5;
  SymbolVisualType idleVisual = SymbolVisualType::Etc6, appearVisual = SymbolVisualType::Etc7,
                   emptyVisual = SymbolVisualType::Etc9;

  // Ends with its result, and leaves no substitute looks of any symbol id.
  Routine OnStart(Vec3 position, std::string stopSymbolID);
  Routine OnResult();
  bool IsEnded() const { return isEnd_; }
  std::vector<std::string> SetupReelStrip() const;

 protected:
  void OnCreated() override;

 private:
  void OnReelStateEnd(int reelIndex, ReelState state, Ref<BaseReel> landed);

  bool isEnd_ = false;
};

}  // namespace slots::s1048
