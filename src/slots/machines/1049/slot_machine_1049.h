/*
 * Runs the slot machine whose vault symbols lead to three kinds of free game and whose high
 * symbols move a bonus map forward. Overridden state routines drive a spin, while reel handlers
 * open doors and launch trails beside them; counters of trails still in flight let later states
 * wait for these. The newest feature record and the one before it feed all of this, since the map
 * has to show the old step before it moves. Separate flags hold which vault features the screen
 * shows, so that ending a free game undoes what was set up.
 */
#pragma once
#include "slots/framework/machine/slot_machine.h"
#include "slots/framework/ui/popups/popup_system.h"
#include "slots/machines/1049/bonus_map_1049.h"
#include "slots/machines/1049/intros_1049.h"
#include "slots/machines/1049/jackpot_words_1049.h"
#include "slots/machines/1049/map_hud_1049.h"
#include "slots/machines/1049/mega_bonus_1049.h"
#include "slots/machines/1049/popups_1049.h"
#include "slots/machines/1049/vault_views_1049.h"

namespace slots::s1049 {

// Vault symbols fill three vaults, each of which starts a free game of its own kind: red with
// jackpot words, green with tripled wins, purple on taller reels. High symbols fill the gauge of a
// map, whose steps pay coins and whose chapters end in a pick game.
class SlotMachine1049 : public SlotMachine {
  COMPONENT(SlotMachine1049, SlotMachine)
 public:
  // GetValidVaultDoorOpenType picks Half in the regular mode and Full in any other. Full also puts
  // gold into the opened vault, which Half doesn't.
  enum class VaultDoorOpenType { Half, Full };

  static constexpr std::string_view BONUS_MAP_STATE = "BonusMapState";
  static constexpr std::string_view POPUP_FREEGAME_1049 = "FreeSpinPopup1049";
  static constexpr std::string_view POPUP_RESULT_WIN_1049 = "ResultWinPopup1049";
  static constexpr std::string_view POPUP_MAP_RESULT_1049 = "MapResultPopup1049";
  static constexpr std::string_view POPUP_MAP_MEGA_RESULT_1049 = "MegaBonusResultPopup1049";
  static constexpr std::string_view POPUP_MAP_MEGA_START_1049 = "MegaBonusStartPopup1049";
  static constexpr std::string_view POPUP_JACKPOT_1049 = "JackpotPopup1049";
  static constexpr std::string_view VAULT_DOOR_OPEN_ANIM_NAME = "Vault_Door_Open_Free";
  static constexpr std::string_view VAULT_HALF_DOOR_OPEN_ANIM_NAME = "Vault_Half_Door_Open_Free";
  // Source of the symbols that replace cut-off wilds on a slowing reel. Each id is used once per
  // reel, so at most ten cells can be replaced.
  static constexpr std::array<std::string_view, 10> ID_SYMBOL_LOW_AND_MIDDLE_LIST{
      "1", "2", "3", "4", "5", "6", "7", "8", "9", "10"};
  // Red, green and purple map to a vault colour and send trails to the HUD. Golden maps to no
  // colour: it can hold a bonus but never sends such a trail.
  static constexpr std::string_view ID_SYMBOL_VAULT_RED = "21", ID_SYMBOL_VAULT_GREEN = "22";
  static constexpr std::string_view ID_SYMBOL_VAULT_PURPLE = "23", ID_SYMBOL_VAULT_GOLDEN = "24";
  static constexpr std::string_view ID_SYMBOL_HIGH = "11";
  static constexpr std::string_view ID_SYMBOL_WILD = FeatureInfo1049::WILD_SYMBOL_ID;
  static constexpr std::string_view UI_LAYER = "UI";
  static constexpr int PAYLINE_VIEW_TYPE_NORMAL = 0, PAYLINE_VIEW_TYPE_PURPLE = 1;
  static constexpr int WINSOUND_NORMAL = 0, WINSOUND_VOULT_FEATURE = 1;
  static constexpr int STACKED_WILD_COUNT = FeatureInfo1049::STACKED_WILD_COUNT;
  // At a total bet of 500 these come to 500,000, 50,000, 10,000 and 2,500.
  static constexpr std::array JACKPOT_DEFAULT_MULTIPLE{1000, 100, 20, 5};  // in total bets
  // Half doors use Etc1 while opening and Etc3 once open; full doors use Etc2 and Etc4 in the same
  // way. OpenVaultSymbol reads the current look to tell whether a vault has been opened already.
  static constexpr SymbolVisualType VISUAL_VAULT_OPEN = SymbolVisualType::Etc1;
  static constexpr SymbolVisualType VISUAL_VAULT_OPEN_FULL = SymbolVisualType::Etc2;
  static constexpr SymbolVisualType VISUAL_VAULT_IDLE = SymbolVisualType::Etc3;
  static constexpr SymbolVisualType VISUAL_VAULT_IDLE_FULL = SymbolVisualType::Etc4;
  // Set when the trail of a vault without a bonus lands in free mode. OpenVaultSymbol leaves a
  // vault with this look shut.
  static constexpr SymbolVisualType VISUAL_VAULT_CLOSE = SymbolVisualType::Etc5;

  SlotMachine1049();

  // --- content
  Ref<SymbolPool> symbolPool;
  // Its reelGroup must follow the reels on screen, which SwitchPayline takes care of.
  Ref<Paylines> paylines;
  // While it is in use it overrides the main machine's reel group, so GetCurrentReelGroup returns
  // it in place of reelGroup.
  Ref<ReelGroup> expandedReelGroup;  // of the purple free game
  Ref<SceneObject> bgNormal, bgFree, bgFrameNormal, bgFrameFree, line50, line100, allWinsX3;
  // Hidden together with vaultHUD while expandedJackpotHUD is on; UseExpandedJackpots switches the
  // three in one go.
  Ref<JackpotHUD> jackpotHUD;
  Ref<ExpandedJackpotHUD1049> expandedJackpotHUD;
  Ref<VaultHUD1049> vaultHUD;
  Ref<VaultBonusIntro1049> vaultBonusIntro;
  Ref<MapHUD1049> mapHUD;
  Ref<BonusMap1049> bonusMap;
  Ref<MegaBonusIntro1049> megaBonusIntro;
  Ref<MegaBonusGame1049> megaBonusGame;
  Ref<SceneObject> vaultTrailEffectRoot, mapTrailEffectRoot, nudgeEffectPoolRoot;
  Ref<MovableEffect> vaultTrailEffect1, vaultTrailEffect2, vaultTrailEffect3;  // purple, red, green
  Ref<VaultBonusMovableEffect1049> vaultBonusDpTrailEffect, vaultBonusSpinTrailEffect;
  Ref<VaultBonusMovableEffect1049> vaultBonusGrandTrailEffect, vaultBonusMajorTrailEffect;
  Ref<VaultBonusMovableEffect1049> vaultBonusMinorTrailEffect, vaultBonusMiniTrailEffect;
  Ref<MovableEffect> mapTrailEffect;
  Ref<SceneObject> nudgeEffectRefrence;

  // A jackpot won from a red vault waits 0.3 s, then plays its win animation for 1 s before the
  // popup is opened.
  float jackpotWinAnimDelay = 0.3f, jackpotWinAnimDuration = 1;
  // Together 1 s after the popup. The jackpot's lights go out between the two parts, 0.15 s in.
  float jackpotToIdleAnimDuration1 = 0.15f, jackpotToIdleAnimDuration2 = 0.85f;
  float purpleVaultBonusScale = 0.6f;
  float vaultHalfFullOpenAfterDelay = 0.35f;
  float hitPurpleAndGreenStartDelay = 0.5f, hitPurpleAndGreenBonusDelay = 0.15f;
  // Added after each reel's vaults have been hit, so a green reel takes 0.3 + 0.15 + 0.7 = 1.15 s
  // and a purple one 0.75 s.
  float hitPurpleInterval = 0.3f, hitGreenInterval = 0.7f;
  // Each red vault takes 0.5 s to open and 0.5 s to show its bonus, so its trail leaves after 1 s.
  float resultRedOpenDuration = 0.5f, resultRedBonusDuration = 0.5f;
  float resultPurpleAndGreenBonusDuration = 0.5f;
  // The delay is shorter than the 0.5 s count-up, so the next vault gets its turn while the coins
  // are still counting.
  float resultBonusWinCoinsDuration = 0.5f, resultBonusWinCoinsDelay = 0.2f;
  float resultBonusWinExtraDelay = 0.3f, resultBonusWinJackpotDelay = 0.3f;
  // vaultFullOpenDelay is the wait from a reel's bounce to its doors, for half doors as well as
  // full ones.
  float vaultFullOpenBonusDelay = 0.5f, vaultFullOpenDelay = 0.5f;
  float vaultCoinHitDuration = 0.3f, vaultResultEndDelay = 0.2f;
  float vaultBonusX3Delay = 1, vaultBonusIntroAfterDelay = 0;
  float normalBonusCloseDelay = 0.5f, mapTrailNotTriggeredDelay = 0.1f;
  // The first is the time a full gauge stays on view when no line wins; DelayBeforeMap combines
  // both for a line win.
  float mapBonusTriggerNoneHitDuration = 2, mapBonusTriggerHitDuration = 0.3f;
  float mapNormalMapOpenDelay = 1, mapNormalMapMoveAfterDelay = 1;
  float nudgeEffectDuration = 0.6f;

  Ref<SoundPlayer> introSFX, normalBGM, freeBGM, pickBGM;
  Ref<SoundPlayer> mapSymbolTrailSFX, mapSymbolTrailEndSFX;
  Ref<SoundPlayer> vaultSymbolTrailSFX, vaultSymbolOpenSFX, vaultSymbolFullOpenSFX;
  Ref<SoundPlayer> goldenVaultSymbolAppearSFX, redVaultSymbolAppearSFX;
  Ref<SoundPlayer> purpleVaultSymbolAppearSFX, greenVaultSymbolAppearSFX;
  Ref<SoundPlayer> vaultBonusTrailStartSFX, vaultBonusTrailEndSFX;
  Ref<SoundPlayer> vaultSymbolTriggerSFX, vaultFeatureTriggerSFX, allwinsX3SFX, nudgeSFX;

  // The reference names a slot of the array, not a fixed record. A routine that may outlive the
  // next answer has to copy what it needs before its first wait.
  const FeatureInfo1049& CurrentFeatureInfo() const { return featureInfoList_[0]; }
  // The map opens from this record and the map popup takes its chapter from it, because the
  // current one already describes the state after the step.
  const FeatureInfo1049& PrevFeatureInfo() const { return featureInfoList_[1]; }
  bool IsVaultTrailEffectPlaying() const;
  // Asks the main machine on each call, so callers get the taller reels as soon as the override is
  // set and the usual ones once it is cleared.
  Ref<ReelGroup> GetCurrentReelGroup() const { return MainMachine()->reelGroup(); }
  Routine TestMapResult();  // for developers: shows the popup of a map step

  void SetupPopups() override;
  using Base::StartSpin;
  void StartSpin() override;
  void StopSpin(const SpinData& spinData) override;
  Routine EnterState() override;
  Routine IdleState() override;
  Routine SpinStartState() override;
  Routine SpinUpdateState() override;
  Routine WaitForSpinSignalEffect() override;
  Routine SpinEndState() override;
  Routine ResultStartState() override;
  Routine HitNormalState() override;
  Routine HitBigwinState() override;
  Routine HitJackpotState() override;
  Routine ScatterState() override;
  Routine FreespinStartState() override;
  Routine FreespinEndState() override;
  Routine ResultEndState() override;
  using Base::GetStateBeforeEnd;
  std::string GetStateBeforeEnd(const StateBeforeEndFlags& flags) override;
  using Base::OpenFreespinPopup;
  Routine OpenFreespinPopup(std::string name, int freeSpinCount) override;
  using Base::OpenResultWinPopup;
  Routine OpenResultWinPopup() override;
  void BeforeOpeningResult() override;

 private:
  // A visible vault symbol, and the bonus that this spin has put into it.
  struct Vault {
    Ref<Symbol> symbol;
    // Decoded from the reel strip when the list is built. A list made before
    // SetReelStripForVaultBonus doesn't see the bonuses which that writes.
    BonusVaultSymbolInfo1049 bonus;
  };

  Routine Wait(float seconds) { return WaitForSeconds(seconds, true); }  // a skip doesn't cut it
  // The layer and the background set here are defaults: a caller may chain another SetLayer, as
  // OpenFreespinPopup does.
  template <class T>
  PopupObject<T> OpenPopup(std::string_view name) {
    return OpenOwnPopup<T>(*this, name).SetLayer(UI_LAYER).SetBackgroundAlpha(0);
  }
  void SetupPools();
  void SetupFeatureInfo();
  void UpdateFeautreInfo();
  void SetBG(ReelMode mode);
  void PlayModeBGM() const;
  void ClearPaylines();
  void OnTotalBetChangeHandler(int64_t totalBet);
  void ResetDefaultValueForDisabledJackpot(std::vector<int64_t>& jackpots) const;
  void UpdateJackpotImmediately(bool resetDefaultValueForDisabledJackpot);
  Routine WaitForEndOfMapTrailEffect();
  Routine WaitForEndOfVaultTrailEffect();

  // --- vault symbols
  static VaultFeature ConvertSymbolIdToVaultFeature(std::string_view id);
  std::vector<Vault> VaultsOnReel(int reelIndex) const;  // from the bottom up
  std::vector<Vault> VaultsInPayOrder() const;           // reel by reel, each from the top down
  bool ContainsVaultSymbols() const { return !VaultsInPayOrder().empty(); }
  bool ContainsVaultSymbolsAtReel(int reelIndex) const { return !VaultsOnReel(reelIndex).empty(); }
  VaultDoorOpenType GetValidVaultDoorOpenType() const;
  void OnReelStateEndHandler(int reelIndex, ReelState state, Ref<BaseReel> reel);
  void PlayVaultAppearSounds(int reelIndex) const;
  void UpdateVaultTrailEffectCountByReel(int reelIndex);
  Routine OpenVaultSymbolsByReel(float delay, int reelIndex, VaultDoorOpenType type);
  Routine OpenVaultSymbolsAndPlayTrailEffect(float delay, int reelIndex, VaultDoorOpenType type);
  static void OpenVaultSymbol(Symbol& symbol, VaultDoorOpenType type);
  void PlayVaultTrailEffectByReel(int reelIndex);
  void PlayVaultTrailEffect(const Vault& vault);
  void OnVaultTrailArrived(VaultFeature colour);
  void ShowVaultSymbolBonus(Symbol& symbol, const BonusVaultSymbolInfo1049& bonus,
                            float delay = 0) const;
  void ResetVaultBonusSymbols() const;
  Routine HitAndTrailAllVaultSymbols();
  Routine HitAndTrailVaultSymbolsForResultStart(int reelIndex);
  float VaultHitInterval() const;

  // --- their bonuses
  void SetReelStripForVaultBonus();
  void ClearReelStripValues();
  Completion<> PlayVaultBonusTrailEffect(const Vault& vault);  // set when it arrives
  Routine ResultVaultsBonus();
  // Takes the vault by value because a coroutine keeps a reference parameter as a mere reference,
  // and this one suspends several times.
  Routine ResultVaultBonusBySymbol(Vault vault);
  Task<bool> ResultVaultBonusAll();  // whether it has paid anything
  Routine ResultVaultBonusSum(VaultBonusType type);
  int64_t SumOfVaultBonuses(VaultBonusType type) const;
  Routine ResultVaultBonusDP(int64_t winCoins);
  Routine ResultVaultBonusFreeGame(int64_t extraSpins);
  Routine ResultVaultBonusJackpot(BonusVaultSymbolInfo1049 bonus);
  Routine HitVaultJackpot(Jackpot jackpot, int64_t winCoins, int64_t totalWinCoins);

  // --- the free games
  void PrepareVaultFeatures();
  void ClearVaultFeatures();
  void ShowVaultSteps(bool force);
  void UseExpandedJackpots(bool on);
  void UseExpandedReels(bool on);
  void SwitchPayline(int index, Ref<ReelGroup> reels);
  // Both functions are handed on to the intro, and the routine that comes back ends when the intro
  // is hidden.
  Routine ShowVaultIntro(std::function<void()> onStart, std::function<void()> onStartClose = {});
  void SetReelStopInfoForNudge();
  void OnExtendedReelStateStartHandler(int reelIndex, ReelState state, Ref<BaseReel> reel);
  Routine PlayNudgeEffect(Ref<BaseReel> reel);
  void SetSubSymbolsForPurpleFeatureForSlowdown(int reelIndex, BaseReel& reel) const;

  // --- the map
  Routine PlayAllMapTrailEffects();
  Routine BonusMapState();
  float DelayBeforeMap() const;
  Routine PlayMegaBonus(int64_t winCoins);
  Routine PayMapStep(int64_t winCoins);
  void ShowMapChapter();
  void OpenCurrentBonusMap();
  PopupObject<MapResultWinPopup1049> OpenMapResultPopup(int64_t coins, int chapter,
                                                        Completion<> coinsArrived);
  Routine OpenMapMegaStartPopup();
  Routine OpenMapMegaResultPopup(int64_t coins);

  // Index 0 is the current record, index 1 the previous one.
  std::array<FeatureInfo1049, 2> featureInfoList_;
  // What the screen shows; the records are ahead of these when a free game starts.
  bool isRedVaultFeatureOn_ = false, isGreenVaultFeatureOn_ = false;
  bool isPurpleVaultFeatureOn_ = false;
  // Read once when the map trails start, and cleared at the end of BonusMapState.
  bool bonusMapTrigger_ = false;
  RoutineHandle mapTrails_;
  std::map<VaultFeature, int> vaultTrailEffectCountList_;  // announced, and not landed yet
  // The total shown beside the current free spin. ResultVaultBonusFreeGame raises it by each extra
  // spin bonus, so several vaults in one spin add up.
  int freespinTotalCountWhenSpinStart_ = 0;
  std::vector<int64_t> tempJackotValues_;  // the server's, while locked ones show defaults
  // The pools of vault trails and bonus trails are keyed by the enum name of the colour or bonus
  // type, so a trail must go back under the name it was taken with.
  GameObjectPoolGroup<MovableEffect> vaultTrailEffectPool_;
  GameObjectPoolGroup<VaultBonusMovableEffect1049> vaultBonusTrailEffectPool_;
  EffectPool mapTrailEffectPool_;
  GameObjectPool<SceneObject> nudgeEffectPool_;
};

}  // namespace slots::s1049
