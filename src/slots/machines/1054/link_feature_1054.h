/*
 * Declares the hold-and-spin feature with its timing, sounds and links to the machine's other
 * parts. The order of calls is InitializeFeature, then LinkSpinStart, LinkSpinStop and LinkSpinEnd
 * for each respin, LinkResultEffect for the pay-out and DisposeFeature last, since that undoes the
 * global and reel changes of the first.
 */
#pragma once
#include "engine/ui/describable.h"
#include "slots/machines/1054/types_1054.h"

namespace slots::s1054 {

// Hold and spin: direct-pay symbols stay on their cells while the others spin again, and are paid
// one by one at the end.
class LinkFeature1054 : public Component, public ISlotMachineListener, public Describable {
  COMPONENT(LinkFeature1054, Component)
 public:
  using SaveSymbolInfo = s1054::SaveSymbolInfo;
  // The order in which the cells spin and stop, in steps of five: 0, 5, 10, 15, then 1. Each index
  // from 0 to 19 has to occur once, as the size also serves as the number of cells.
  static constexpr std::array SPIN_ORDERS{0,  5,  10, 15, 1,  6,  11, 16, 2,  7,
                                          12, 17, 3,  8,  13, 18, 4,  9,  14, 19};
  static constexpr int GRAND_JACKPOT_GRADE = 0;
  static constexpr std::string_view ANIM_INTEGER_JACKPOTGRADE = "JackpotGrade",
                                    ANIM_TRIGGER_JACKPOT = "Jackpot", ANIM_TRIGGER_READY = "Ready";

  Ref<SlotMachine1054> slotMachine;
  Ref<FrameholdManager1054> frameholdManager;
  Ref<PopupManager1054> popupManager;
  Ref<CoinManager1054> coinManager;
  Ref<FrameholdFeature1054> frameholdFeature;
  Ref<LinkWinPannel1054> linkWinPannel;
  Ref<LinkCountHUD1054> linkCountHUD;
  Ref<SuperBonusHUD1054> superBonusHUD;
  // Respins run on linkReelGroup, where a cell is a reel of its own with one main symbol.
  // baseReelGroup supplies the places for the sticky symbols.
  Ref<ReelGroup> baseReelGroup, frameholdReelGroup, linkReelGroup;
  Ref<Animator> jackpotHUDAnimator;
  std::vector<std::string> linkSubstitutableIds;  // that have a link variant of their Idle look
  std::string defaultStripChunk;
  Ref<SceneObject> stickySymbolContainer;
  Ref<SoundPlayer> bgmLinkFin, sfxAppearDPSymbol, sfxAppearJackpotSymbol, sfxLinkPay,
      sfxJackpotBell, sfxAppearRewardPanel;
  std::vector<Ref<SoundPlayer>> sfxIntroArray;
  float defaultSpinStartDelay = 0, firstSpinStopDelay = 0, defaultSpinStopDelay = 0;
  // linkPayDelayTime is both the pause after a symbol is paid and the time passed to the panel for
  // its hit.
  float linkSpinAfterDelayTime = 0, linkPayDelayTime = 0, linkJackpotPayDelayTime = 0,
        fianlPayDelayTime = 0;
  float multipleLinkDurationTime = 0, dpCoinsMultipleDelayTime = 0, dpCoinsMultipleDuration = 0;

  bool CanRechargeCount = true;  // once in each respin
  bool IsPlayFinalLinkspinBGM = false;

  void InitializeFeature(const FrameInfo& frameInfo, const CellMap<SaveSymbolInfo>& saveSymbolInfo,
                         int count);
  void LinkSpinStart();
  void LinkSpinStop();
  Routine LinkSpinEnd();
  // Takes the jackpot wins by value because it removes them as it pays, across several waits.
  Routine LinkResultEffect(int superBonusMultiple, JackpotPayInfo jackpotPayInfo);
  void DisposeFeature();

  void PlayIntro();
  void PlayFinalLinkSpinBGM();
  void StopFinalLinkSpinBGM();
  void RemoveHitPannel();
  void PlayJackpotHUDEffect(int grade);
  void StopJackpotHUDEffect();
  Routine OpenJackpotPopup(int grade, int64_t coins, int multiple);
  static bool IsStickySymbol(int id) { return IsDirectPayID(id); }
  void SetSpinOrders(std::vector<int> reels);
  void ResetSpinReel();
  std::vector<int> SpinOrder() const;  // the cells that are not held

  void OnSlotMachineAwake() override;
  void Describe(Description& out) override;

 private:
  void FeedReels();
  void ShowReels(bool on);
  void SetAllSymbolsIdle();
  void HoldLandedBeforeVisit();
  void AddStickySymbol(int cellIndex, const std::string& id);
  Ref<Symbol> SymbolAt(int cellIndex) const;  // the sticky one, where there is one
  void OnReelStateEnd(int reelIndex, ReelState state, Ref<BaseReel> reel);
  Routine MultipleLink(int multiple);
  Task<int64_t> ShowJackpot(int grade, std::vector<Ref<Symbol>> symbols, int multiple,
                            std::deque<int64_t>& wins);
  void ShowWinPanel();

  // Cells that SpinOrder leaves out. LinkSpinEnd fills it before the sticky symbols exist, so it
  // can be ahead of the list below.
  std::set<int> holdReelIndexList;
  // No cell occurs twice; DisposeFeature finds the sticky symbols to remove by it.
  std::vector<int> stickiedReelIndexList;
};

}  // namespace slots::s1054
