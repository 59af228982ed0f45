#pragma once
#include "engine/ui/describable.h"
#include "slots/framework/foundation/display/spine_player.h"
#include "slots/framework/foundation/pools.h"
#include "slots/framework/reels/effects/reel_effect_element.h"
#include "slots/framework/reels/symbols/symbol.h"
#include "slots/machines/1039/symbols_1039.h"

namespace slots::s1039 {

class LinkFeature1039;
class SlotMachine1039;
class SlotUI1039;

// One link board: nine reels of one cell each, cell = column + 3 * row. Link symbols stick where
// they land. A locked board spins like the others, but pays nothing until it is opened.
class LinkFeatureItem1039 : public Component, public Describable {
  COMPONENT(LinkFeatureItem1039, Component)
 public:
  static constexpr std::array<int, 9> SPIN_ORDERS{0, 1, 2, 3, 4, 5, 6, 7, 8};
  static constexpr std::string_view DEFAULT_STRIP =
      "1,2,3,4,5,6,7,8,11,12,13,14,15,16,17,18,19,22,23,24,25,26,27,28,29";
  static constexpr std::string_view SPINE_IDLE = "Idle", SPINE_HIT = "Hit", ANIM_OFF = "Off";

  Ref<MachineItem> machineItem;
  Ref<slots::ReelGroup> linkReelGroup;
  Ref<ReelStripFeed> feed;
  Ref<SceneObject> stickyContainer, unlockContainer;  // of sticky symbols: open, locked
  Ref<SceneObject> longSpinEffectPoolContainer;
  Ref<ReelEffectElement> longSpinReelEffect;  // optional
  float longSpinDuration = 3, longSpinHideDuration = 0.25f;
  int longSpinChanceThreshold = 1;
  Ref<SoundPlayer> sfxLongSpin;
  float firstStopInterval = 1, eachStopInterval = 0.45f;
  Ref<Animator> fullPumpkinMark;  // this and the next three are optional
  Ref<SpinePlayer> fullPumpkinAnimation, unlockCover;
  Ref<Animator> unlockAnim;
  Ref<SceneObject> unlockDestination;
  std::vector<Ref<Animator>> multiplierAreas;  // by cell

  bool IsLocked = false, IsBonanaza = false;

  int ItemIndex() const;  // among the grids of the server's answers
  Ref<slots::ReelGroup> ReelGroup() const { return linkReelGroup; }
  Vec3 UnlockDestinationPos() const { return unlockDestination->Position(); }
  Ref<LinkSymbol1039> LinkSymbolAt(int cell) const;  // none where the cell shows another symbol
  void Describe(Description& out) override;

  // --- start and end of a game
  void Init(Ref<LinkFeature1039> feature, Ref<SlotMachine1039> machine, Ref<SlotUI1039> ui);
  void Lock();
  // Without start symbols it shows the server's: the game is resumed.
  void LinkRespinStart(std::optional<std::vector<std::string>> startSymbolIDs);
  void FeedToReelStrip();
  void ReelStripJumpToSyms();
  void ChangeMysterySymbols(std::vector<std::string>& ids, int reelIndex) const;
  void ReelStripRandomJump();
  void InitializeReelsFromSyms();
  void InitializeReels(const std::vector<std::string>& startSymbolIDs);
  void StickyLinkSymbolFromStart();
  void UpdateDirectPayFromServer();
  void ReadyToResut();
  bool CacheLinkJackpotCoins();  // whether it has raised a jackpot of the machine's cache
  void LinkRespinEnd();
  void ClearStickyLinkSymbols();

  // --- a respin
  void SpinStart();
  void UpdateSpinOrderList();
  float GetReelStopInterval(int cell);  // also notes the cell that spins long
  bool IsSingleFullPumpkinChance() const;
  void ShowLongSpinEffect();
  void HideLongSpinEffect();
  void SpinPreStop();
  void SpinEnd() { StopSyncLinkSymbols(); }
  void StopSyncLinkSymbols();
  void PlayReelStopSound(int cell);
  void StickyLinkSymbol(int cell, bool atStart);
  bool DetectLinkSymbol(int cell, const BaseReel& reel) const;
  bool DetectMultiplierSymbol(int cell) { return AppearIf(cell, &Symbol::isMultiply); }
  bool DetectMoreSpinSymbol(int cell) { return AppearIf(cell, &Symbol::isBonus); }
  bool DetectUnlockSymbol(int cell) const;
  void AppearUnlockSymbol(int cell);

  // --- what the last respin has brought
  bool SumSymbolStopped() const { return !addedSumLinkSymbolList.empty(); }
  bool UnlockSymbolStopped() const { return !unlockSymbolIndexList.empty(); }
  int UnlockSymbolCount() const { return static_cast<int>(unlockSymbolIndexList.size()); }
  bool MultiplierSymbolStopped() const { return !addedMultiplierSymbolReelIndexList.empty(); }
  bool MoreSymbolStopped() const { return !moreSymbolIndexList.empty(); }
  int GetMoreSymbolCount() const { return static_cast<int>(moreSymbolIndexList.size()); }
  bool IsFullPumpkin() const;  // full, and not yet marked

  // --- the steps that show it
  Ref<Symbol> HitUnlockSymbol(int index);
  void Unlock(float symbolDelay, float duration);
  Routine AddRemainCount(float hitDuration, float interval);
  Routine AddDirectPayToSumSymbols(float readyTime, float interval);
  Routine MultiplyLinkPays(float hitDuration, float applyDuration, float failDuration);
  Routine ApplyFullPumpkin(float popupDuration, float applyDuration);
  void ApplyFullPumpkinImmediately();
  void MarkingFullPumpkin();
  Routine LinkResult(float jackpotDelay, float normalInterval, float bonanzaInterval,
                     float addDuration);

  // --- the cells around a multiplier
  struct MultiplierTargets {
    std::vector<int> hits;   // with a value to multiply
    std::vector<int> areas;  // all eight, row by row; -1 outside of the board
  };
  MultiplierTargets GetMultiplierTargetIndexes(int center) const;
  bool TryGetMultiplierTargetIndex(int column, int row, int& cell) const;
  static int GetIndexByColRow(int column, int row, int columns) { return column + row * columns; }
  static std::pair<int, int> GetCoordinateFromIndex(int index, int columns) {
    return {index % columns, index / columns};
  }

 private:
  static constexpr int kSide = 3;

  Ref<BaseReel> Reel(int cell) const;
  Ref<Symbol> ReelSymbol(int cell) const;  // the one below a sticky symbol
  Ref<LinkSymbol1039> DealtLinkSymbol(int cell) const;
  Ref<LinkSymbol1039> ValueSymbolAt(int cell) const;  // a link symbol that is no jackpot
  bool IsSticky(int cell) const;
  bool AppearIf(int cell, bool Symbol::* kind);
  int GetAdditionalSortingOrder(int cell) const { return cell + 10 * ItemIndex(); }
  std::string CellInWords(int cell) const;

  Routine SetUpBoard(std::optional<std::vector<std::string>> startSymbolIDs);
  void ClearLandedSymbols();
  void OnLinkReelStateStartHandler(int cell, ReelState state, Ref<BaseReel> reel);
  void OnLanded(int cell, const BaseReel& reel);
  Ref<SoundPlayer> AppearSound(const LinkSymbol1039& link) const;
  static std::string NullSymbolConverter(BaseReel& reel, const std::string& id);
  Routine FadeLongSpinEffect(Ref<ReelEffectElement> effect);
  Routine OpenCover(float symbolDelay, float duration);
  Routine CollectJackpot(int grade, int64_t coins, float delay, float addDuration, float interval);

  Ref<LinkFeature1039> linkFeature;
  Ref<SlotMachine1039> slotMachine;
  Ref<SlotUI1039> slotUI;
  std::vector<int> stickiedLinkIndexList;  // in the order in which they stuck
  std::vector<int> spinOrderList;          // the cells that spin
  std::vector<int> moreSymbolIndexList, unlockSymbolIndexList, addedMultiplierSymbolReelIndexList;
  std::vector<Ref<LinkSymbol1039>> addedSumLinkSymbolList;
  bool fullPumpkinMarked = false;
  int fullPumpkinLongspinReelIndex = -1;
  Ref<ReelEffectElement> longSpinEffect;
  GameObjectPool<ReelEffectElement> longSpinEffectPool;
};

}  // namespace slots::s1039
