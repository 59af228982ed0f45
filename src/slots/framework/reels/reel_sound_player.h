#pragma once
#include "slots/framework/machine/paylines_data.h"

namespace slots {

// Plays a sound when a reel lands certain symbols.
class ReelSoundPlayer : public Component {
  COMPONENT(ReelSoundPlayer, Component)
 public:
  enum class SoundTriggerType { None, Symbol, SymbolCount, ReelIndex };
  struct SoundBySymbol {
    RECORD(SoundBySymbol)
    std::string SymbolID;
    Ref<SoundPlayer> AppearedSound;
  };
  struct SoundBySymbolCount {
    RECORD(SoundBySymbolCount)
    int SymbolAppearCount = 0;  // how many there are with this one
    Ref<SoundPlayer> AppearedSound;
  };
  struct SoundByReelIndex {
    RECORD(SoundByReelIndex)
    int SymbolAppearReelIndex = 0;
    Ref<SoundPlayer> AppearedSound;
  };

  Ref<ReelGroup> reelGroup;    // none: the machine's first
  Ref<ReelEffect> reelEffect;  // the same
  SoundTriggerType soundTriggerType = SoundTriggerType::None;
  bool useReelEffect = true;            // its reels, not the group's
  bool allowReelEffectTrigger = false;  // only where that counts a symbol
  int presetIndex = 0;                  // for this preset of it
  bool playOnceByReel = true;
  std::vector<std::string> exceptionSymbols;  // a reel that shows one is silent
  std::vector<std::string> symbolID;          // for SymbolCount and ReelIndex
  std::vector<SoundBySymbol> soundBySymbols;
  std::vector<SoundBySymbolCount> soundBySymbolCount;
  std::vector<SoundByReelIndex> soundByReelIndexes;

  bool IsContainSymbolID(std::string_view id) const { return std::ranges::count(symbolID, id) > 0; }

 protected:
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void OnReelStateEnd(int column, ReelState state, Ref<BaseReel> reel);
  bool IsExceptionSymbolAppear(const BaseReel& reel) const;
  bool PlayFor(const std::string& id, int column);  // whether the reel has had its sound

  Ref<SlotMachine> slotMachine_;
  Ref<ReelGroup> listened_;
  int symbolAppearCount_ = 1;
};
ENUM_NAMES(ReelSoundPlayer::SoundTriggerType, None, Symbol, SymbolCount, ReelIndex)

}  // namespace slots
