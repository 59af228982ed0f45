/*
 * Ties the base game, the pots and the link game together by overriding the framework's state
 * hooks. Most of the spin hooks look at the reel mode: in link mode they hand over to linkFeature,
 * otherwise they play the pot trails or the panda, and then the base continues. PostInitialize
 * fetches extraInfo and shares it with the pots and trails, so it has to run before the other
 * hooks. Jackpots are cached up to the start of the link game and read back while it runs.
 */
#pragma once
#include "slots/framework/machine/slot_machine.h"
#include "slots/machines/1061/displays_1061.h"

namespace slots::s1061 {

class LinkFeature1061;
class PotProgress1061;
class PotTrail1061;
class SuperBonus1061;

// Coloured link symbols fill three pots. The pots that burst decide the link game: purple has a
// counter of its own, red brings upgrades, and blue opens all rows.
class SlotMachine1061 : public SlotMachine {
  COMPONENT(SlotMachine1061, SlotMachine)
 public:
  static constexpr std::string_view TRIGGER_NORMAL = "normal", TRIGGER_LINK = "link",
                                    TRIGGER_SUPER_LINK = "superLink";
  // A link symbol plays the first once on landing; the second then takes the place of its idle
  // visual.
  static constexpr SymbolVisualType appearVisual = SymbolVisualType::Etc1,
                                    loopVisual = SymbolVisualType::Etc2;
  static constexpr std::string_view LINK_START_POPUP = "LinkIntroPopup1061",
                                    JACKPOT_POPUP = "JackpotPopup1061",
                                    LINK_RESULT_POPUP = "LinkResultPopup1061";
  static constexpr std::array<std::string_view, 3> PANDA_IDLE{"idle", "idle2", "idle3"};
  static constexpr std::array<std::string_view, 2> PANDA_HIT{"hit", "hit2"};
  static constexpr std::array<std::string_view, 2> PANDA_BIG_HIT{"hit_big", "hit_big2"};
  // The order is fixed by the index sum in OnHitPotPanda: the pair for n pots begins at 2n - 2.
  static constexpr std::array<std::string_view, 6> PANDA_HIT_POT{
      // two for each number of pots
      "hit_pot", "hit_pot2", "hit_pot3", "hit_pot4", "hit_pot5", "hit_pot6"};
  // Played in place of the base's signal when at least two pots are active.
  static constexpr std::string_view SIGNAL_NAME_POT_MIX = "potMix";

  Ref<SceneObject> normalFeature;
  Ref<LinkFeature1061> linkFeature;
  Ref<PotTrail1061> potTrail;
  Ref<PotProgress1061> potProgress;
  Ref<Animator> machineBG, animatorBG;
  Ref<SuperBonus1061> superBonusUI;
  Ref<SceneObject> spinPanel;
  Ref<SkeletonAnimation> pandaSpine;
  Ref<BenefitJackpotHUD> normalJakcpotHUD;
  Ref<ReelStripFeed> feed;
  Ref<LinkSymbolManager1061> linkSymbolManager;
  // appearTime is a lower bound, since a busy reel keeps the appear visual on for longer.
  float appearTime = 0.433f, jackpotTextAnimTime = 1.5f, introAnimTime = 0;
  float linkResultCoinIntervalTime = 0.5f, linkWinCoinTime = 0.3f;
  // At 0 the panda reacts at once and a spin without a win does not pause for its trails.
  float pandaHitDelayTime = 0, pandaBigHitDelayTime = 0, potTrailDelayTime = 0;
  DimmedSymbolData1061 dimmedSymbolData;
  Ref<SoundPlayer> normalBGM;
  Ref<SoundPlayer> linkBGM_Blue, linkBGM_Purple, linkBGM_Red, linkBGM_Mix, linkBGM_Super;

  Ref<ExtraInfo1061> extraInfo;
  // Overwritten by each dispatch outside link mode. GetCachedJackpotCoins falls back on it when a
  // jackpot comes with the value 0.
  std::vector<int64_t> cachedJackpotCoins;  // as they were before the link game; the grand first
  int64_t linkResultWinCoin = 0;            // collected so far

  // --- the framework's hooks
  void PostInitialize(const EnterData& enterData) override;
  void ReelStripJumpToStartIndex(const EnterData& enterData) override;
  void SetupPopups() override;
  void StopSpin(const SpinData& spinData) override;
  void OnReelModeChanged(ReelMode mode) override;
  void DispatchChangeJackpotCoins(const std::vector<int64_t>& jackpots,
                                  bool reset = false) override;

  Routine EnterState() override;
  Routine IdleState() override;
  Routine SpinStartState() override;
  Routine WaitForSpinSignalEffect() override;
  Routine SpinPreStopState() override;
  Routine SpinStopState() override;
  Routine SpinEndState() override;
  Routine HitNormalState() override;
  Routine HitBigwinState() override;
  Routine LinkRespinScatterState() override;
  Routine LinkRespinStartState() override;
  Routine LinkRespinEndState() override;

  // --- jackpots and bets
  void SetCachedJackpot();
  int64_t GetCachedJackpotCoins(int jackpotGrade, int64_t jackpotValue) const;
  void OnJackpotHUD(bool isLink);
  using SlotMachine::OpenJackpotPopup;
  // Declaring this overload would hide the inherited ones, hence the using-declaration above.
  Routine OpenJackpotPopup(int jackpotGrade, int64_t upgradeValue, int64_t jackpotValue);
  void OnTotalBetChangeHandler(int64_t totalBet);
  // Acts only on a real value; an empty one changes nothing.
  void OnAverageBetChangeHandler(std::optional<int64_t> averageBet);
  void OnTotalBetRequestMap(int betIndex);

  // --- the base game's reels
  void InitializeRegularReels();
  void InitializeLinkSymbol();
  void UpdateMainReelStrips();
  void ConvertReelStrip();
  std::vector<std::string> GetCurrentSymbolList();
  void OnReelStateEnd(int reelIndex, ReelState state, Ref<BaseReel> reel);
  Routine SetVisualAppear(Ref<BaseReel> reel, Ref<Symbol> symbol);
  Routine OnPotTrail();

  // --- the panda
  void OnIdlePanda();
  void OnHitPotPanda();
  Routine OnHitPanda(bool isBigWin);

  // --- into and out of the link game. The two popups call the transitions.
  Routine SetEnterLink();
  Routine LinkStartEnter();
  // A plain void entry that starts the coroutine on this component and returns at once.
  void OnLinkScatterAction() { StartRoutine(LinkStartAction()); }
  Routine LinkStartAction();
  Routine OpenLinkStartPopup();
  void LinkInTransition();
  Routine SetLinkWinCoin(int64_t coins, bool useInterval);
  Routine OpenLinkResultPopup();
  void LinkOutTransition();
  void OnPlayLinkBGM();
  void OnStopLinkBGM();

 private:
  // Asks what the reels show, while IsWithinLinkGame asks what the game's info says. They can
  // differ: in a resumed link game the info is ahead until SetEnterLink has switched the mode,
  // which is why IdleState checks both.
  bool IsLinkMode() const { return CurrentReelMode == ReelMode::LinkRespin; }
  bool IsWithinLinkGame() const { return Info->IsLinkRespin && !Info->IsLinkRespinStart; }
  void SetBackground(std::string_view trigger);
  void ShowLinkBackground();

  // No bet has this index, so the first bet handled counts as a change.
  int currentTotalBetIndex = -1;
  std::vector<std::string> currentSymbolList;  // of the spin that has started the link game
};

}  // namespace slots::s1061
