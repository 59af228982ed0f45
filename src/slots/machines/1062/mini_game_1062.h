#pragma once
// The base of the four mini games, and the two of them that have no link candies.
#include "engine/ui/describable.h"
#include "slots/machines/1062/slot_machine_info_1062.h"

namespace slots::s1062 {

class SlotMachine1062;

// Link boards have nine reels of one cell, numbered row by row.
inline constexpr std::array<int, 9> SPIN_ORDERS{0, 3, 6, 1, 4, 7, 2, 5, 8};
inline constexpr int MAIN_SYMBOL_INDEX = 0;

// The frame around a game's reels, with the spins that are left.
class MiniGameFrame1062 : public Component, public Describable {
  COMPONENT(MiniGameFrame1062, Component)
 public:
  Ref<TextMesh> leftSpinText;
  Ref<SceneObject> spinText, spinsText;

  void SetSpinText(int number, bool onlyNumber);
  void Describe(Description& out) override;
};

// A game on reels of its own, which take the place of the main reels while it runs.
class MiniGame1062 : public Component {
  COMPONENT(MiniGame1062, Component)
 public:
  static constexpr IdRange NOT_FIRST_SYMBOL_ID_LIST[] = {{61, 68}, {71, 78}, {89, 91}};

  Ref<MiniGameFrame1062> frame;
  Ref<ReelGroup> reelGroup;
  Ref<ReelStripFeed> feed;
  std::string defaultStrip, defaultStrip2;
  Ref<SlotMachine1062> slotMachine;

  virtual void Initialize(Ref<SlotMachine1062> machine);
  virtual void SetReelStrip(const std::vector<std::string>& strips);
  virtual void Set();  // for a new game
  virtual Routine EndRoutine();
  virtual void FeedToReelStrip();
  virtual void ReelStripJumpToSyms();

  void SetReelGroup();
  void SetSpinStop();
  void SetSpinText(int number) { frame->SetSpinText(number, false); }

 protected:
  virtual void OnReelStateEnd(int reelIndex, ReelState state, Ref<BaseReel> reel);
  std::vector<std::string> CompleteStrips(std::vector<std::string> strips) const;
  static void ShowOpeningSymbols(BaseReel& reel);
};

// A game on a link board, whose symbols stay in their cells.
class StickyGame1062 : public MiniGame1062 {
  COMPONENT(StickyGame1062, MiniGame1062)
 public:
  Ref<SceneObject> stickyRoot1, stickyRoot2, stickyRoot3;  // one for each row
  float appearSymbolDelay = 0.2f, resultDelay = 0.5f;
  std::vector<int> spinOrder;  // the reels that still spin

  void Set() override;
  // Holds what has landed there. None: the cell holds a symbol already.
  virtual Ref<Symbol> SetStickySymbol(BaseReel& reel, int reelIndex) = 0;

 protected:
  Routine OnAppearSymbolRoutine(Ref<BaseReel> reel, Ref<Symbol> symbol, int reelIndex);
  void SpinFreeCells();
  Ref<Symbol> Stick(BaseReel& reel, int reelIndex, std::string_view id);
  Ref<SceneObject> GetSticktyRoot(int reelIndex) const;
  static void DestoryStickySymbol(SceneObject& parent);
};

// High symbols stay around a wild in the centre; their lines pay at the end.
class MajorWin1062 : public StickyGame1062 {
  COMPONENT(MajorWin1062, StickyGame1062)
 public:
  static constexpr IdRange HIGH_SYMBOL_ID_LIST{89, 91};
  static constexpr std::string_view CENTER_WILD_SYMBOL_ID = "92";
  static constexpr int CENTER_WILD_REEL_INDEX = 4;

  float centerWildDelay = 1, symbolHitDelay = 1;
  Ref<SoundPlayer> centerWildAppearSFX, highSymbolAppearSFX, paySFX;
  std::vector<Ref<Symbol>> stickySymbolList;

  void Set() override;
  void FeedToReelStrip() override;
  void ReelStripJumpToSyms() override;
  void ContinueRoutine(const std::vector<std::string>& ids);
  Ref<Symbol> SetCenterWild();
  Ref<Symbol> SetWildStickySymbol(BaseReel& reel, int reelIndex);
  Ref<Symbol> SetStickySymbol(BaseReel& reel, int reelIndex) override;
  static bool IsHighSymbol(std::string_view id) { return HIGH_SYMBOL_ID_LIST.Contains(id); }

  Routine SetCenterWildRoutine();
  Routine SpinStartState();
  Routine MajorWinRoutine();
  Routine LinkRespinEndState();

 protected:
  void OnReelStateEnd(int reelIndex, ReelState state, Ref<BaseReel> reel) override;
};

// Pairs of reels show the left and right halves of candies; halves that fit join and pay.
class SpinMatch1062 : public MiniGame1062 {
  COMPONENT(SpinMatch1062, MiniGame1062)
 public:
  static constexpr std::string_view LEFT_WILD_SYMBOL_ID = "41", RIGHT_WILD_SYMBOL_ID = "42";
  static constexpr std::array<std::string_view, 10> MATCH_LEFT_SYMBOL_ID_LIST{
      "41", "43", "45", "47", "49", "51", "53", "55", "57", "59"};
  static constexpr std::array<std::string_view, 10> MATCH_RIGHT_SYMBOL_ID_LIST{
      "42", "44", "46", "48", "50", "52", "54", "56", "58", "60"};
  static constexpr std::string_view COMPLETE_SYMBOL_ADD_VALUE = "1";

  Ref<SpriteRenderer> dimmedPanel;
  float symbolMatchDelay = 0.4f, symbolBeforeHitDelay = 0.4f;
  float dimmedPanelFadeTime = 0.2f, dimmedPanelAlpha = 0.6f;
  Ref<SoundPlayer> wildAppearSFX, matchPreviewEffectSFX, matchingEffectSFX;
  std::vector<Ref<Symbol>> matchSymbolList;  // the completed candies of the last spin

  Routine IdleState();
  Routine MatchSymbolRoutine();
  void HideDimmed();
  static bool IsMatchSymbol(std::string_view leftId, std::string_view rightId);
  static std::string_view GetLeftSymbolID(std::string_view rightId);

 protected:
  void OnReelStateEnd(int reelIndex, ReelState state, Ref<BaseReel> reel) override;

 private:
  void Complete(BaseReel& left, BaseReel& right, int row);
};

// An animated part of a completed candy, which content moves and plays.
class MatchSymbol1062 : public Component {
  COMPONENT(MatchSymbol1062, Component)
 public:
  static constexpr std::string_view IDLE_TRIGGER = "Idle", HIT_TRIGGER = "Hit";
  Ref<Animator> animator;
  Ref<SceneObject> root;

  void SetIdle();
  void SetHit();
  void SetParent(Ref<SceneObject> parent) { root->SetParent(parent, true); }
  void SetPosition() { root->SetLocalPosition({}); }
};

}  // namespace slots::s1062
