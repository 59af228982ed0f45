#pragma once
#include "slots/framework/foundation/pools.h"
#include "slots/framework/foundation/string_utils.h"
#include "slots/machines/1028/coin_manager_1028.h"
#include "slots/machines/1028/link_effects_1028.h"
#include "slots/machines/1028/link_symbol_1028.h"
#include "slots/machines/1028/pot_1028.h"
#include "slots/machines/common/coin_link/board.h"

namespace slots::s1028 {

// A new lantern, and the symbols whose values it takes on.
struct AbsorptionInfo {
  Ref<LinkSymbol1028> linkSymbol;
  int pos = 0;
  std::vector<CoinInfo> infos;

  const std::string& SymbolID() const;
  void SortByLanternGrade();
  void Clear() { *this = {}; }
};

// Replays the respins of the answer. A yellow lantern that lands absorbs the values of all red
// coins, a green one those of all coins and lanterns.
class LinkFeature1028 : public Component, public Describable {
  COMPONENT(LinkFeature1028, Component)
 public:
  static constexpr int kColumns = 5;
  static inline const std::vector<int> SPIN_ORDERS = CellsByColumn(kColumns, 3);
  static inline const std::vector<std::string> linkSymbols{BN1, BN2, BN3};
  static constexpr int DEFAULT_SPIN_COUNT = kLinkRespins;

  Ref<ReelGroup> mainReelGroup, linkReelGroup;
  Ref<Pot1028> pot;
  Ref<CanvasGroup> jackpotHUD;
  std::vector<Ref<SceneObject>> stickyContainers;  // by row, from the top
  Ref<Animator> linkUI;
  Ref<DimPanel> linkDimPanel;
  std::vector<std::string> normalSymbols;  // the board shows no others beside the link symbols

  Ref<Text> nextWin, allWin, totalwin;  // what a yellow and a green lantern would get; the result
  Ref<Animator> nextAnim, allAnim;
  Ref<ParticleSystem> nextPtc, allPtc;

  float firstStopInterval = 1, stopInterval = 0.3f, recoveryDuration = 1, spinDelay = 0.5f;
  float bn1UpdateDuration = 0.75f, AbsorbDelay = 0.5f;
  Ref<LinkOutro1028> linkOutro;
  float linkOutroSwitchTime = 1;

  Ref<SceneObject> absorbPoolRoot;
  Ref<LinkBnsFx1028> absorbTemplate;
  float absorbInterval = 0.75f, absorbBN1Interval = 0.3f;
  float absorbBN2EachInterval = 0.4f, absorbBN3EachInterval = 0.4f;
  float absorbLanternGradeUPDelay = 0.3f, absorbEndDelay = 0.4f;
  float updateAllValueDelay = 0.3f, updateAllValueDuration = 0.75f, absorbMoveDuration = 1;
  Curve absorbCurve = Curve::Linear();

  Ref<SceneObject> linkResultFxPoolRoot, resultMoveDest;
  Ref<LinkCountFX1028> countTemplate;
  float resultToalOpenDuration = 1, resultUIOpenDuration = 0.5f;
  std::vector<float> resultIntervals;  // after each of the link symbols
  float resultEndDelay = 1, resultTotalSumDuration = 0.2f, resultbMoveDuration = 1;
  Curve resultMoveCurve = Curve::Linear();

  Ref<SoundPlayer> sndLinkSpinStart, sndAppearR, sndAppearY, sndAppearG;
  Ref<SoundPlayer> sndUpdateAllValueStarting, sndUpdateAllValue, sndAbsorb, sndResult1;
  Ref<SoundPlayer> sndRecoverey, sndEnding, sndResultMoveStart, sndMoveCompleteY, sndMoveCompleteG;
  std::vector<Ref<SoundPlayer>> sndAbsorbEnd, sndResultMoveEnd;  // for the arrivals in turn

  Held<CoinManager1028> coinManager;
  bool FastSpin = false;

  void Setup(Ref<SlotMachine> machine);
  // The machine calls these in turn.
  void OpenLinkUI();
  void InitState(std::vector<std::string> startSymbolIds);
  void InitStartingValue();
  Routine WaitRecoveryRespinCount();
  Routine GameState();
  Routine ResultState();
  Routine ExitState();

  void StartSpin();  // while reels spin, it stops them faster
  void StopSpin();

  static bool IsLinkSymbol(std::string_view id) { return std::ranges::count(linkSymbols, id) > 0; }
  bool IsValidSymbol(std::string_view id) const {
    return std::ranges::count(normalSymbols, id) > 0;
  }
  const std::string& GetRandomNormalSymbolID() const { return *DrawOne(normalSymbols); }
  bool HasNewCoin() const { return spinOrderList_.size() < prevOpenCells_; }  // in this respin
  void RecoveryRespinCount() { UpdateRespinCount(DEFAULT_SPIN_COUNT); }
  static StringUtils::KMBOption GetKMBOption();
  static std::string GetUIKMB(int64_t value) { return StringUtils::ToKMB(value, GetKMBOption()); }
  float GetNormalReelStopInterval(int column) const {
    return column == 0 ? firstStopInterval : stopInterval;
  }

  void Describe(Description& out) override;

 private:
  Ref<LinkSymbol1028> LinkSymbolAt(int cell) const;
  void SetStickyCoinSymbol(int cell, bool isInit);
  void UpdateRespinCount(int count);
  void Spin();
  void UpdateNextValue(int64_t value, bool animation);
  void UpdateAllValue(int64_t value, bool animation);
  void UpdateTotalValue(int64_t value, float duration);
  Routine UpdateBN1Value();

  Routine AbsorbCoinValueToNewLantenrs();
  AbsorptionInfo FindAbsorbed(int cell) const;
  Routine MoveCoinValueToLantern(AbsorptionInfo lantern);
  Routine MoveAbsorbableSymbols(Ref<LinkSymbol1028> source, Ref<LinkSymbol1028> lantern,
                                int64_t sum);
  void PlayArrival(const std::vector<Ref<SoundPlayer>>& sounds, std::string_view id);
  void LoopLink();

  Routine AbsorbAllToTotal();
  Routine MoveToTotal(Ref<LinkSymbol1028> source, int64_t value);
  void RecoveryLinkSymbols();

  GameObjectPool<LinkBnsFx1028> poolBnsFX_;
  GameObjectPool<LinkCountFX1028> poolResultFX_;
  std::vector<int> spinOrderList_;  // the cells without a link symbol
  size_t prevOpenCells_ = 0;        // how many of those there were before the respin
  int remainSpinCount_ = 0, currentSpinCount_ = 0;  // respins left, and played
  int64_t nextValue_ = 0, allValue_ = 0, totalValue_ = 0;
  int arrivals_ = 0;  // at the lantern or the total
  bool enableSpinButton_ = false;
};

}  // namespace slots::s1028
