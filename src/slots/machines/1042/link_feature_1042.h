#pragma once
#include "slots/framework/reels/strips/reel_strip_helper.h"
#include "slots/machines/1042/merge_records_1042.h"

namespace slots::s1042 {

class LinkMerge1042;
class LinkSpinUI1042;
class SlotMachine1042;

// The link game, on fifteen reels of one cell. Pinatas stick, and cells that hold one or belong to
// a block spin no more. Its object is active only during the game.
class LinkFeature1042 : public Component {
  COMPONENT(LinkFeature1042, Component)
 public:
  static constexpr std::array SPIN_ORDERS{0, 5, 10, 1, 6, 11, 2, 7, 12, 3, 8, 13, 4, 9, 14};

  Ref<SlotMachine1042> slotMachine;
  Ref<ReelGroup> reelGroup;
  Ref<ReelStripFeed> feed;
  Ref<SceneObject> stickyRoots;
  Ref<LinkSpinUI1042> spinUI;
  Ref<LinkMerge1042> linkMerge;
  std::string defaultStripChunk;
  std::string wildSymbolID, pinataSymbolID;
  std::vector<std::string> linkSubstitutableIds;  // these have another idle look on the link reels
  float playStartDelayTime = 0, spinStartDelayTime = 0, spinEndDelayTime = 0;
  float transitionTime = 1, mergeTime = 1, resultStartDelayTime = 1;
  float appearStartDelayTime = 0, defaultIntervalTime = 0.2f;
  Ref<SoundPlayer> reelStopSound;
  int MAIN_SYMBOL_INDEX = 0;
  SymbolVisualType appearVisual = SymbolVisualType::Etc6;

  // --- run-time state
  std::vector<int> spinOrder;  // the cells that still spin
  bool isSuperBonus = false;

  // Without start ids, the game is resumed from the last answer.
  Routine Initialize(std::vector<std::string> startSymbolIDList, bool isSuper);
  void OverrideReelGroup();
  void FeedToReelStrip();
  void InitializeReels();
  void LinkEnd();
  // Gives the ids that the link reels lack the id of an ordinary symbol.
  static void SetNoSymbols(std::vector<std::string>& ids);

  // The block with which a super game begins: its main cell or -1, and its placing.
  int GetSuperBonusPos();
  void SetSuperBonusMerge();

  Routine SpinStart();
  void SpinPreStop();
  void SpinStop();
  Routine SpinEnd();

 protected:
  void OnCreated() override;
  void OnEnabled() override { EnableSortingGroups(true); }
  void OnDisabled() override;

 private:
  void EnableSortingGroups(bool on);
  void SetupReelGroup(const std::vector<std::string>& startIds);
  void InitializeReels(const std::vector<std::string>& startIds);
  void SubstituteIdleLooks();
  void ReelStripJumpToSyms();
  void SetReelStripIndexExceptSymbol(BaseReel& reel);
  void SetStickySymbol(int cell, int visualIndex);

  void OnReelStateStart(int cell, ReelState state, Ref<BaseReel> reel);
  void OnReelStateEnd(int cell, ReelState state, Ref<BaseReel> reel);
  void SetReelInfoForReelStopInterval();
  Routine OnAppear(Ref<BaseReel> reel, Ref<Symbol> symbol, int cell);

  Routine OnPinataMerge(bool isAtStart);
  Routine OnTransitionMergeSymbol(std::vector<Cells> groups, bool isAtStart);
  void SetSpinOrderbyMerge(const Cells& cells);
  int GetVisualIndex(int group) const { return isSuperBonus && group == 0 ? 1 : 0; }
  Routine OnResult();

  ReelStripHelper reelStripHelper_;
  std::vector<Ref<SortingGroup>> sortingGroups_;
  Cells superBonusSymPos_;
};

// Passes the events of the super block's entrance animation on to what content binds.
class LinkMultiplePinata1042 : public Component {
  COMPONENT(LinkMultiplePinata1042, Component)
 public:
  Event<> onAppearMerge, onSetMergeSymbol, onSpinCountAdd, onEnd;

  void AppearMerge() { onAppearMerge(); }
  void SetMergeSymbol() { onSetMergeSymbol(); }
  void SetSpinCountAdd() { onSpinCountAdd(); }
  void OnEnd() { onEnd(); }
};

}  // namespace slots::s1042
