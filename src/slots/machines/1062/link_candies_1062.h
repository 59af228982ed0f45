/*
 * Two respin games on a board of nine one-cell reels share a base that holds landed candies and
 * looks up what an id is worth. Before a stop, each game hands PrepareStop its own test for which
 * ids are candies. Landings arrive in OnReelStateEnd, candies are held through SetStickySymbol,
 * and the game's own routine then works on the amounts. One game keeps a running sum for a special
 * candy, while the other raises candies that may have been held since earlier spins.
 */
#pragma once
// The two link games whose candies carry amounts.
#include "slots/machines/1062/mini_game_1062.h"
#include "slots/machines/1062/views_1062.h"
#include "slots/machines/common/common.h"

namespace slots::s1062 {

// Both games use these ids. The next-win id 61 and the upgrade ids from 71 on lie outside the
// range, so each game's IsLinkSymbol has to add its own.
inline constexpr IdRange LINK_DIRECT_PAY_SYMBOL_ID_LIST{62, 68};
inline bool IsLinkDPSymbol(std::string_view id) {
  return LINK_DIRECT_PAY_SYMBOL_ID_LIST.Contains(id);
}

using SymbolsByReel = std::map<int, Ref<Symbol>>;

// A frame that shows how a full board doubles its candies.
class CandyFrame1062 : public MiniGameFrame1062 {
  COMPONENT(CandyFrame1062, MiniGameFrame1062)
 public:
  static constexpr std::string_view TWICE_COIN_TRIGGER_NAME = "2x";
  Ref<Animator> animator;
  Ref<ParticleSystem> twiceParticle;

  void SetTwiceAllCoin();
};

// What both games do alike: hold the candies, anticipate the last cell, double and pay.
class CandyGame1062 : public StickyGame1062 {
  COMPONENT(CandyGame1062, StickyGame1062)
 public:
  static constexpr std::string_view EMPTY_SYMBOL_ID = "0";
  static constexpr int LONG_SPIN_SYMBOL_NUM = 8, LONG_SPIN_SYMBOL_MAX_NUM = 9;

  Ref<ReelEffect> reelEffect;
  float collectWinPanelDelay = 0.2f, collectDPDelay = 0.3f;
  float afterDoubleUpDelay = 0.3f, doubleSymbolWinDelay = 0.5f, doubleWinDelay = 0.5f;
  Ref<SoundPlayer> doubleUpSFX, endCollectSFX;
  // The key is the reel index, so a cell has at most one candy here, and iteration runs row by row
  // across the board whatever the order of landing.
  SymbolsByReel totalLinkSymbolList;

  void Initialize(Ref<SlotMachine1062> machine) override;
  void Set() override;
  Routine SpinStartState();
  // The list is taken by value because a coroutine keeps its own copy of such a parameter; a
  // reference could dangle if the caller's list ended during a wait.
  Routine LinkRespinEndState(std::vector<int64_t> pays);

 protected:
  void AddPays(IdRange ids, const std::vector<int64_t>& values);
  int64_t PayOf(const std::string& id) const;             // 0 for one without
  Ref<Symbol> StickCandy(BaseReel& reel, int reelIndex);  // none: the cell has its candy already

  void AnticipateIfNearlyFull() const;
  // The test comes in as a function pointer because the games differ: "71" is a candy in
  // UpgradeWin1062 but not in CollectWin1062.
  void PrepareStop(const std::vector<std::string>& ids, bool (*isLink)(std::string_view));
  void OnReelLeavesSpin(int reelIndex) const;

  bool isFullLink = false;  // of the coming stop

 private:
  void ShowPay(Ref<Symbol> candy) const;

  // Private, so the derived games go through AddPays and PayOf instead of touching the map.
  std::map<std::string, int64_t> directPayDic;  // by id
  bool isLongSpin = false;                      // of the coming stop
  float reelEffectShowDelay = 0;                // as content has it
};

class CollectWinFrame1062 : public CandyFrame1062 {
  COMPONENT(CollectWinFrame1062, CandyFrame1062)
 public:
  static constexpr std::string_view COLLECT_NEXT_WIN_TRIGGER_NAME = "Up",
                                    SET_NEXT_WIN_TRIGGER_NAME = "Collect";
  Ref<TextMesh> nextWinText;
  float nextWinDuration = 0.2f;
  Ref<SceneObject> nextWinEffectRoot;
  KMBOption kmbOption{.kiloStartingPoint = 3,
                      .minLength = 2,
                      .ignoreDecimalPointUnderKilos = true,
                      .ignorZeroDecimalPoint = true};

  // A reset takes the same path as any other amount, with 0 as the win and isContinue set.
  void ResetNextWin() { SetCollectWin(0, true); }
  void SetCollectWin(int64_t win, bool isContinue);
  void SetCollectWinAtSymbol();
  // The position is read at each call, so the result stays right if the frame has moved;
  // nextWinEffectRoot must be bound.
  Vec3 GetNextWinEffectPos() const { return nextWinEffectRoot->Position(); }
  void Describe(Description& out) override;
};

// Amounts that land add up on the frame, and a next-win candy is worth their sum so far.
class CollectWin1062 : public CandyGame1062 {
  COMPONENT(CollectWin1062, CandyGame1062)
 public:
  static constexpr std::string_view NEXT_WIN_SYMBOL_ID = "61";
  static constexpr int MAX_RESPIN_NUM = 3;
  static constexpr int NEXT_WIN_EFFECT_MAX_NUM = 3, SET_NEXT_WIN_EFFECT_MAX_NUM = 3;

  Ref<SceneObject> effectRoot;
  Ref<MovableEffect> nextWinEffect, setNextWinEffect;
  float notTrailDelay = 0.5f;
  float collectWinEffectDelay = 0.4f, collectWinDelay = 0.2f;
  float setNextWinEffectDelay = 0.4f, setNextWinDelay = 0.4f, dpTextDuration = 0.3f;
  Ref<SoundPlayer> collectSymbolAppearSFX, collectSymbolTrailSFX, dpSymbolAppearSFX,
      dpSymbolTrailSFX;
  // The running sum behind next-win candies: after amounts of 100 and 250 have landed, such a
  // candy is worth 350.
  int64_t nextWin = 0;

  void Initialize(Ref<SlotMachine1062> machine) override;
  void Set() override;
  void SetDirectPay(const std::vector<int64_t>& values);
  void ContinueRoutine(const std::vector<std::string>& ids, const std::vector<int64_t>& values);
  Ref<Symbol> SetStickySymbol(BaseReel& reel, int reelIndex) override;

  void SpinPreStopState(const std::vector<std::string>& ids) { PrepareStop(ids, IsLinkSymbol); }
  Routine CollectWinRoutine();

  static bool IsNextWinSymbol(std::string_view id) { return id == NEXT_WIN_SYMBOL_ID; }
  static bool IsLinkSymbol(std::string_view id) {
    return IsNextWinSymbol(id) || IsLinkDPSymbol(id);
  }

 protected:
  // MiniGame1062::Initialize registers the base method, and virtual dispatch brings the call here.
  // The Initialize overrides must therefore still run the base one, or no landing is reported.
  void OnReelStateEnd(int reelIndex, ReelState state, Ref<BaseReel> reel) override;

 private:
  Routine CollectIntoFrame(Ref<Symbol> candy);
  Routine FillFromFrame(Ref<Symbol> candy);

  Ref<CollectWinFrame1062> collectWinFrame;
  // Candies of earlier spins need not stay in these lists, because their amounts live on in
  // nextWin.
  SymbolsByReel directPaySymbolList, nextWinSymbolList;  // of this spin
  EffectPool nextWinEffectPool, setNextWinEffectPool;
};

class UpgradeWinFrame1062 : public CandyFrame1062 {
  COMPONENT(UpgradeWinFrame1062, CandyFrame1062)
};

// An upgrade candy that lands adds its amount to every direct-pay candy on the board.
class UpgradeWin1062 : public CandyGame1062 {
  COMPONENT(UpgradeWin1062, CandyGame1062)
 public:
  static constexpr IdRange LINK_UPGRADE_SYMBOL_ID_LIST{71, 78};
  static constexpr int UPGRADE_WIN_EFFECT_MAX_NUM = 5;

  Ref<SceneObject> effectRoot;
  Ref<MovableEffect> upgradeWinEffect;
  float upgradeSymbolDelay = 0.3f, upgradeAfterDelay = 0.3f, dpTextDuration = 0.2f;
  Ref<SoundPlayer> upgradeSymbolAppearSFX, upgradeSymbolTrailSFX, dpSymbolAppearSFX;

  void Initialize(Ref<SlotMachine1062> machine) override;
  void Set() override;
  void SetDirectPay(const std::vector<int64_t>& directPays, const std::vector<int64_t>& upgrades);
  void ContinueRoutine(const std::vector<std::string>& ids, const std::vector<int64_t>& pays);
  Ref<Symbol> SetStickySymbol(BaseReel& reel, int reelIndex) override;

  void SpinPreStopState(const std::vector<std::string>& ids) { PrepareStop(ids, IsLinkSymbol); }
  Routine UpgradeWinRoutine();

  static bool IsLinkSymbol(std::string_view id) {
    return IsLinkDPSymbol(id) || LINK_UPGRADE_SYMBOL_ID_LIST.Contains(id);
  }

 protected:
  void OnReelStateEnd(int reelIndex, ReelState state, Ref<BaseReel> reel) override;

 private:
  Routine Upgrade(Ref<Symbol> upgrade, Ref<Symbol> candy);

  // This list outlives a spin because a later upgrade also raises candies that landed before it:
  // an upgrade of 50 turns held candies of 100 and 200 into 150 and 250. Upgrades act once, so
  // theirs covers a single spin.
  SymbolsByReel directPaySymbolList;  // of the whole game
  SymbolsByReel upgradeSymbolList;    // of this spin
  EffectPool upgradeWinEffectPool;
};

}  // namespace slots::s1062
