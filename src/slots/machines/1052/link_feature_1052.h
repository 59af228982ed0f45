#pragma once
#include "slots/framework/reels/strips/reel_strip_helper.h"
#include "slots/machines/1052/feature_kind_1052.h"

namespace slots::s1052 {

class LinkHUD1052;

// A link game on a board with one reel for each cell. Link symbols stay where they land, and are
// paid one by one when the respins have run out.
class LinkFeature1052 : public Component {
  COMPONENT(LinkFeature1052, Component)
 public:
  static constexpr std::string_view RETRIGGER_SYMBOL_ID = "35";
  static constexpr int WHEEL_JACKPOT_INDEX = -6;
  static constexpr std::string_view ANIM_HASH_LINK_START = "LinkStart",
                                    ANIM_HASH_REEL_APPEAR = "ReelAppear";
  static constexpr std::string_view defaultReelStrip =
      "1,1,1,5,3,7,7,2,1,1,9,3,6,7,6,14,1,1,6,3,7,7,7,6,6,4,4,4,7,6,2,7,7,2,7,7,2,7,7,2,2,6,6,6,6,"
      "7,11,2,7,4,7,6,6,9,2,1,7,1,5,1,1,6,6,3,4,21,1,3,7,7,1,9,1,6,1,7,7,2,1,7";

  Ref<SlotMachine1052> slotMachine;
  Ref<ReelGroup> reelGroup;
  Ref<ReelStripFeed> feed;
  Ref<LinkHUD1052> linkHUD;
  Ref<StickyManager1052> stickyManager;
  Ref<SceneObject> reelAppearFx;
  Ref<Animator> bgLinkLinkFxAnim;
  Ref<SoundPlayer> resultSounds, reelFXSound, jackpotBellSound;
  std::string spin_orders;  // the cells as they stop and are paid, with commas between them
  int MAIN_SYMBOL_INDEX = 0;
  float appearTime = 0.433f, retriggerTime = 0.8f, appearFxTime = 2, bottomUIOpenTime = 0.5f;
  float initDelayTime = 0, spinStartDelayTime = 0, spinEndDelayTime = 0;
  float resultSymbolTime = 0, resultEndDelayTime = 0, resultStartDelayTime = 0;
  SymbolVisualType appearVisual = SymbolVisualType::Etc5, loopVisual = SymbolVisualType::Etc1;
  SymbolVisualType resultVisual = SymbolVisualType::Etc2;

  std::vector<int> SPIN_ORDER;  // all cells
  std::vector<int> spinOrder;   // those that still spin

  void InitiailizeEnter(Ref<LinkSymbolManager1052> linkManager, Ref<ExtraInfo1052> extras);
  // Without start symbols the board shows those of the last answer.
  Routine Initialize(std::vector<std::string> startSymbols, bool startOtherFeature);
  Routine SpinStart();
  void SpinPreStop();
  void SpinStop();
  Routine SpinEnd();
  void LinkEnd();

  void OverrideReelGroup();
  void SetupSpinOrder();
  void SetupReelGroup(const std::vector<std::string>& startSymbols);
  void FeedToReelStrip();
  void InitializeReels();
  void InitializeReels(const std::vector<std::string>& startSymbols);
  void ReelStripJumpToSyms();
  void ChangeScatterSymbol();
  void AddStickySymbol();
  void RemoveSpinOrder(int reelIndex, int mainSymbolIndex);
  void OnReelStateEnd(int reelIndex, ReelState state, Ref<BaseReel> reel);
  Routine SetVisualAppear(Ref<BaseReel> reel, Ref<Symbol> symbol, int reelIndex, int mainIndex);
  Routine OnLinkLineAnimation();
  Routine OnRetrigger();
  Routine OnResult();
  Routine ResultWheelSymbol(Ref<LinkSymbol1052> linkSymbol, int64_t wheelValue);

 protected:
  void OnCreated() override { reelAppearFx->SetActive(false); }

 private:
  Routine PaySymbol(Ref<LinkSymbol1052> linkSymbol, int reelIndex);
  Routine PayJackpot(Ref<LinkSymbol1052> linkSymbol, int grade, int64_t jackpotValue);
  void ShowResult(LinkSymbol1052& linkSymbol);

  Ref<ExtraInfo1052> extraInfo;
  Ref<LinkSymbolManager1052> linkSymbolManager;
  ReelStripHelper reelStripHelper;
  bool isLinkAppearFx = false;  // the effect of the first respin has shown, or is not wanted
  bool isCollected_ = false;
};

}  // namespace slots::s1052
