#pragma once
// Anticipation: when the first reels show symbols of a feature, those still to stop spin longer,
// each such landing has a sound of its own, and the symbols that have landed change their look. All
// of it is decided once a spin, from the result.
#include "slots/legacy/reels/symbol.h"

namespace client::legacy {

class SlotGameModel;
class SlotGameSoundExtension;
struct SlotInfoGameStart;

enum class SpecialReelStopType { REELSTOP_3TH = 2, REELSTOP_4TH, REELSTOP_5TH, REELSTOP_0TH };
ENUM_NAMES(SpecialReelStopType, REELSTOP_3TH, REELSTOP_4TH, REELSTOP_5TH, REELSTOP_0TH)

using BonusSymbolViews = std::array<SymbolViews, 10>;  // by the kind of bonus

class ROTManager : public Component {
  COMPONENT(ROTManager, Component)
 public:
  enum class ROT_TYPE { ROT_A, ROT_B };  // with A the next reel also changes its speed
  // The reels on which the symbols of a feature count.
  enum class SpecialType {
    All,
    ReelStrip_15,
    ReelStrip_123,
    ReelStrip_135,
    ReelStrip_3th,
    ReelStrip_5th,
    None
  };
  static constexpr int kReels = 5, kBonusKinds = 5;
  using Marks = std::array<bool, kReels>;  // the reels that show a symbol of a feature
  using Modes = std::array<int, kReels>;   // its look, after each reel has come to rest
  using Sounds = std::vector<Ref<AudioSource>>;

  struct Feature {
    SpecialType type = SpecialType::None;
    int winCount = 3, animationCount = 2;  // symbols that win it, and that make it expected
    Sounds sounds;                         // for its first, second ... landing
    // Of this spin, by kind; only bonus symbols may have several.
    std::array<Marks, kBonusKinds> marks{};
    std::array<Modes, kBonusKinds> modes{};

    bool CountsOn(int reel) const;
  };

  ROT_TYPE rotType = ROT_TYPE::ROT_A;
  float ROTaddStopTime = 1;
  int ROTFreeSymbolCount = 0;  // not read
  SpecialReelStopType specialReelStop = SpecialReelStopType::REELSTOP_0TH;
  Ref<ReelManager> currentReelManager;
  Feature free, bonus, minorBonus, jackpot;
  std::set<int> reelIncreaseList;  // the reels that are held back in this spin

  void Init(Ref<SlotGameSoundExtension> sounds);
  // Classic machines go by the symbols of their first two reels. The option tells how to read the
  // rows; the ignored number stands for any symbol.
  void SetClassicROTTypes(int option, std::vector<std::array<int, 3>> rows, int ignoreNumber);
  void SetReelStripSpecialEffect(const SlotGameModel& model);
  bool NextReelAddSpeed(int nextIndex) const { return reelIncreaseList.contains(nextIndex); }

  // --- a reel has come to rest; the views are those that have landed so far
  void ShowFreeSymbolAnimation(const SymbolViews& symbols, int reelIndex) const;
  void ShowBonusSymbolAnimation(const BonusSymbolViews& symbols, int reelIndex) const;
  void ShowJackpotSymbolAnimation(const SymbolViews& symbols, int reelIndex) const;
  void ShowMinorBonusSymbolAnimation(const SymbolViews& symbols, int reelIndex) const;

  // --- all have
  void ShowFreeSymbolFayBoxAnimation(const SymbolViews& symbols) const;
  void ShowBonusSymbolFayBoxAnimation(const BonusSymbolViews& symbols) const;
  void ShowJackpotSymbolFayBoxAnimation(const SymbolViews& symbols) const;
  void HideMinorBonusSymbolAnimation(const SymbolViews& symbols) const;

 private:
  void ReelStripSpecialEffectInit();
  void MarkReels(const SlotInfoGameStart& result);
  void HoldBackFor(const Feature& feature);
  void HoldBack(int reel);
  Sounds ListValueSound(const SlotInfoGameStart& result) const;
  void SpecialReelStopEffect();
  void SetReelStripSpecialEffectForClassic(const SlotInfoGameStart& result);
  void ShowLanding(const Feature& feature, const SymbolViews& symbols, int reelIndex) const;
  static void ShowWon(const Feature& feature, const SymbolViews& symbols);
  int BonusKinds() const { return isMultiBonusSymbol ? kBonusKinds : 1; }

  Ref<SlotGameSoundExtension> soundExtension;
  Ref<AudioSource> playNoneAudioSource;  // for reels that land together with another
  bool isOrdered_ = false;               // the server's stop order counts, not the places of reels
  bool isMultiBonusSymbol = false;
  std::vector<std::array<int, 3>> classicROTTypes;
  int classicROTOption = 0, classicIgnoreNumber = 100;
};
ENUM_NAMES(ROTManager::ROT_TYPE, ROT_A, ROT_B)

enum class InvokeType { INVOKE_123, INVOKE_135, INVOKE_12345 };

// The rule of anticipation that the first machines had, for one spin: it is asked reel by reel.
class ReelIncrease {
 public:
  using Events = std::vector<std::vector<int64_t>>;  // of the cells, by reel
  static constexpr float addTimeForIncreaseSpeed = 2;
  static constexpr int invokeEventMax = 2;

  bool isfreeBonusPlaySound = false, isIncreaseSpeedEffect = false;
  bool isExistFreeSymbol = false, isExistBonusSymbol = false;
  bool isFreeEffectInvoke = false, isBonusEffectInvoke = false;
  InvokeType invokeEventBonus{}, invokeEventFree{};

  void InitTitleType(std::string_view gameName);
  static bool CheckStripsEvent(std::span<const int> selectSymbolValue, int symbolEventValue);
  static int SymbolEventCount(const std::vector<std::vector<int>>& symbolValue, int index,
                              int symbolEventValue);
  static bool CheckInvokeEventType(InvokeType invokeType, int index);
  void SetFreeBonusExist(const Events& reelEvent, int index);
  void SetFreeBonusInvoke(const Events& reelEvent, int index);
  float increaseAddTime() const { return IsInvoked() ? addTimeForIncreaseSpeed : 0; }
  bool GetReelMoveSound();  // true only once
  void SetReelMoveEffect() { isIncreaseSpeedEffect |= IsInvoked(); }

 private:
  bool IsInvoked() const { return isFreeEffectInvoke || isBonusEffectInvoke; }
};

}  // namespace client::legacy
