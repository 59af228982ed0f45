#pragma once
#include "engine/animation/ease.h"
#include "slots/framework/foundation/pools.h"
#include "slots/machines/1048/coin_values_1048.h"
#include "slots/machines/1048/link_jackpots_1048.h"

namespace slots::s1048 {

class LinkHUD1048;
class LinkMultiplierPopup1048;
class LinkRandomReel1048;
class SlotMachine1048;

// The link board: three lines of five reels, one for each cell, counted from the top left. Link
// symbols stick and fall to the bottom; full lines are collected, and multiply each other.
class LinkFeature1048 : public Component {
  COMPONENT(LinkFeature1048, Component)
 public:
  static constexpr int ROW_COUNT = 5;     // cells in a line
  static constexpr int COLUMN_COUNT = 3;  // lines
  static constexpr int LAST_COLUMN_INDEX = COLUMN_COUNT - 1;
  static constexpr std::array SPIN_ORDERS{0, 5, 10, 1, 6, 11, 2, 7, 12, 3, 8, 13, 4, 9, 14};
  static constexpr int MAIN_SYMBOL_INDEX = 0, MAX_RESPIN_COUNT = 3;
  static constexpr std::string_view EMPTY_SYMBOL_ID = "0", BLANK_SYMBOL_ID = "23",
                                    randomJackpotSymbolID = "17";
  static constexpr std::array jackpotSymbolIDs{"18", "19", "20", "21", "22"};
  static constexpr std::array onlyNormalSyms{"12", "13", "14"};
  static constexpr std::array linkDimdSyms{1, 11};  // the first and last of the low symbols
  static constexpr std::string_view DROPHIT_TRIGGER_ONOFF = "onoff", TRIGGER_HIT = "hit";
  static constexpr SymbolVisualType emptyVisual = SymbolVisualType::Etc9,
                                    hitVisual = SymbolVisualType::Hit,
                                    appearVisual = SymbolVisualType::Etc1,
                                    getVisual = SymbolVisualType::Etc3,
                                    multiVisual = SymbolVisualType::Etc5,
                                    getHitVisual = SymbolVisualType::Etc8,
                                    getIdleLoopVisual = SymbolVisualType::Etc4;

  Ref<SlotMachine1048> slotMachine;
  Ref<ReelGroup> reelGroup;
  Ref<ReelStripFeed> feed;
  std::vector<Ref<SceneObject>> stickyRoots;  // by line
  Ref<SymbolPool> symbolPool;
  Ref<LinkHUD1048> linkHUD;
  Ref<LinkMultiplierPopup1048> multiplierPopup;
  Ref<LinkRandomReel1048> linkRandomReel;  // copied for each use
  Ref<SceneObject> linkRandomReelRoot;
  float initDelayTime = 0, spinStartDelayTime = 0, spinMoveEndDelayTime = 0, spinEndDelayTime = 0;
  float linkStartDelayTime = 0, resultStartDelayTime = 0;
  float coinHitTime = 0, blankHitTime = 0, coinMultiplyTime = 0;
  float randomReelStartDelayTime = 0, randomReelEndDelayTime = 0;
  float appearTime = 0.667f;
  float multiplyBeforeDelayTime = 0, multiplyAfterDelayTime = 0;
  float dropStartDelayTime = 0, dropTime = 0;
  Ease dropEase = Ease::Linear;
  std::vector<Ref<Animator>> dropHitAnims;  // frames around one, two and three full lines
  float dropHitOnTime = 0, dropHitAfterDelayTime = 0, dropHitTime = 0, dropHitIdleLoopDelayTime = 0;
  Ref<SceneObject> moveEffectRoot;
  Ref<Animator> moveEffectReference;
  Ref<SceneObject> moveTarget;
  float moveTime = 0, moveHitDelayTime = 0;
  Ease moveEffectEase = Ease::Linear;
  Ref<SoundPlayer> dropSound, dropEndSound, afterDropSound, frameOpenSound, frameHitSound;
  Ref<SoundPlayer> multiPopupSound, multiApplySound, winCoinTrailSound, respinResetSound;
  Ref<SoundPlayer> spinStartSound, reelStopSound;

  // From the base game's symbols, or without any from the server's: a game that is resumed.
  Routine Initialize(std::optional<std::vector<std::string>> startSymsList,
                     std::vector<int64_t> jackpotCoins);
  bool IsInitialize() const { return isInitialize_; }
  void OverrideReelGroup();
  void FeedToReelStrip(bool init);
  void InitializeReels();
  void InitializeReels(const std::vector<std::string>& startSymsList);

  Routine SpinStart();
  void SpinPreStop();
  void SpinStop();
  Routine SpinEnd();
  Routine OnResult();
  void LinkEnd();

  static bool IsLinkSymbol(std::string_view id, bool exceptBlank = false);
  static int IsJackpotSymbol(std::string_view id);  // its grade, or -1
  static bool IsRandomJackpot(std::string_view id) { return id == randomJackpotSymbolID; }

  void DeleteBlankSymbol(const std::vector<int>& matchIndexes);
  Routine DeleteBlankSymbolAction(Ref<Symbol> symbol);

 protected:
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  using Lines = std::vector<int>;

  // A symbol's fall.
  struct MoveInfo {
    int targetIndex = 0, destIndex = 0;  // from which cell into which
    std::string symbolID;
    Vec3 originPos;
  };

  // --- cells
  Ref<BaseReel> ReelAt(int cell) const;
  Ref<Symbol> SymbolAt(int cell) const;  // the sticky one, where there is one
  static std::vector<int> CellsOf(const Lines& lines);
  void SetStickySymbol(int cell);
  Ref<Symbol> Stick(int cell, const std::string& id);
  void Release(int cell);  // it spins again
  void SetupReelGroup(const std::optional<std::vector<std::string>>& startSymsList);
  void ReelStripJumpToSyms();
  void AddSubstitute();
  static void ConvertSymbol(BaseReel& reel);
  static void ConvertReelStrip(int cell, ReelStrip& strip);
  void OnReelStateStart(int cell, ReelState state, Ref<BaseReel> reel);
  void OnReelStateEnd(int cell, ReelState state, Ref<BaseReel> reel);
  void OnSymbolVisualActive(int cell, Ref<Symbol> symbol, SymbolVisualType visual, bool active);
  Routine SetAppaer(Ref<Symbol> symbol, int cell);

  // --- falling and collecting
  Routine OnDropLink();
  std::vector<MoveInfo> GetMoveSymbolList() const;
  Routine OnMoveSymbol(bool firstDrop);
  Lines GetMatchesSymbol() const;  // the full lines, from the top
  Routine HitLines(Lines lines);
  void SetFixJackpotInfo(const Lines& lines);
  void OnGetterSymbol(const Lines& lines);
  Routine SetMultiPly(Lines lines);
  void SetMultiplierSymbol(Symbol& symbol, int multiplier);
  Routine OnDispatchCoin(Lines lines);
  Routine Collect(int cell, int multiplier);
  Routine OnRandomReel(Ref<Symbol> symbol, int grade, std::string stopSymbolID, int multiplier);

  std::vector<int> spinOrder_;  // the cells that spin, in the order of SPIN_ORDERS
  std::optional<CoinManager1048> coinManager_;
  LinkJackpots1048 jackpots_;
  GameObjectPool<Animator> moveEffectOP_;
  std::vector<Ref<SortingGroup>> sortingGroups_;
  std::vector<RoutineHandle> appearing_;
  bool isInitialize_ = false;
};

// Empties the first track of the symbol's skeleton if it plays that animation.
void EndSkeletonAnimation(Symbol& symbol, std::string_view animation);

}  // namespace slots::s1048
