#pragma once
#include "engine/ui/describable.h"
#include "slots/machines/1052/extra_info_1052.h"
#include "slots/machines/1052/link_symbol_manager_1052.h"

namespace slots::s1052 {

// Keeps the link symbols that stay over their cells: in the base game while their badges count
// down, in the features while they pay. In super free spins it also places the wedge's wilds, and
// merges them with the link symbols that land on them.
class StickyManager1052 : public Component, public ISlotMachineListener, public Describable {
  COMPONENT(StickyManager1052, Component)
 public:
  using StickyEvent = Event<>;
  using StickyUpdateEvent = Event<bool>;
  using RespinInfo = ExtraInfo1052::RespinInfo;
  using LinkSymbolInfo = LinkSymbolManager1052::LinkSymbolInfo;

  struct StickyLinkSymbol {
    static constexpr int MAX_STICKY_LINK_COUNT = 3;

    int ReelIndex = 0, MainSymbolIndex = 0;
    Ref<LinkSymbol1052> symbol;
    std::string id;  // the symbol itself goes back to its pool while a wild has its cell
    bool isFirstShow = true;
    bool IsWildCombine = false;

    void SetSkin(std::string_view skinName) const;
    void DecreaseCount() const;
    void ScaleUp(bool update) const;
    void ScaleDown() const;
    void UpdateInfo(int64_t value, bool isFree);
  };
  struct StickyFeatureInfo {
    RECORD(StickyFeatureInfo)
    FeatureKind featureKind = FeatureKind::Normal;
    Ref<ReelGroup> reelGroup;
    std::vector<Ref<SceneObject>> stickyRoots, stickyWheelRoots;  // by row, from the top
  };

  static constexpr std::string_view WILD_SYMBOL_ID = "10", EMPTY_SYMBOL_ID = "0";
  static constexpr std::string_view SKIN_NORMAL = "normal", SKIN_WILD_LINK = "wildLink",
                                    SKIN_WILD = "wild";
  static constexpr int COLUMN_COUNT = 5;
  static constexpr SymbolVisualType STICKY_SYMBOL_VISUAL_EFFECT = SymbolVisualType::Etc3;

  std::vector<StickyFeatureInfo> stickyFeatureInfos;
  float wildCombineTime = 0.833f, wildStickyTime = 1, wildStickyCombineTime = 0.5f;
  SymbolVisualType loopVisual = SymbolVisualType::Etc1;
  SymbolVisualType wildCombineVisual = SymbolVisualType::Etc6;
  SymbolVisualType emptyVisual = SymbolVisualType::Etc9;
  SymbolVisualType wildHitVisual = SymbolVisualType::Etc4;
  float stickSymbolLocalZ = -1;

  StickyEvent OnDecreaseCount, OnScaleDown;
  StickyUpdateEvent OnScaleUp;  // whether a sound plays

  void OnSlotMachineAwake() override;
  void Initialize(Ref<LinkSymbolManager1052> linkManager, Ref<ExtraInfo1052> extras);
  void OnChangeFeature(FeatureKind kind);
  void OnTotalBetChanged();

  bool IsLink() const { return IsLinkKind(Kind()); }
  bool IsFree() const { return IsFreeKind(Kind()); }
  bool IsSuper() const { return IsSuperKind(Kind()); }
  const std::vector<StickyLinkSymbol>& GetStickySymbols() const { return stickySymbolList; }

  // --- placing. With `init` the extras decide what a cell holds; without, a symbol has landed.
  void SetSticky();
  void SetSticky(int reelIndex, bool init);
  void SetFreeFeature(bool isPrevLink);
  Routine OnSticky(Ref<BaseReel> reel, int reelIndex, int row, bool init);
  Ref<Symbol> CreateStickySymbol(Ref<BaseReel> reel, int reelIndex, int row,
                                 std::string_view linkID, bool isWheel, int visualIndex);
  void SetStickyInfo(Ref<LinkSymbol1052> linkSymbol, int reelIndex, int row);
  std::string_view GetSkinName(bool isWildCombine) const;
  Ref<LinkSymbol1052> SetLinkSymbol(Ref<Symbol> symbol, const RespinInfo& respinInfo);
  // Clears the badge, whatever the count. A value of 0 stands for that of the symbol's id.
  Ref<LinkSymbol1052> SetLinkSymbol(Ref<Symbol> symbol, int badgeCount, int64_t payValue);
  void StartWheelSymbol(Ref<BaseReel> reel, Ref<Symbol> stickySymbol, int row, bool includeSticky);
  const LinkSymbolInfo* GetLinkSymbolInfo(bool init, int64_t payValue, int badgeCount,
                                          std::string_view id) const;
  bool IsStickyEnable(const RespinInfo& respinInfo) const;

  // --- the wilds of super free spins
  void SetWildStickyForSuperFreeStart(int reelIndex, int row, bool init);
  void SetStickyForSuperFree(Ref<Symbol> targetSymbol, int reelIndex, int row);
  Routine OnWildStickyEffect(int reelIndex, int row);
  void OnWildStickyImmediatly(int reelIndex, int row);
  Routine WildStickyCombine(int reelIndex, int row, Ref<Symbol> targetSymbol,
                            Ref<Symbol> wildSymbol);
  bool IsWildStickyHitSymbol(int reelIndex, int row) {
    const StickyLinkSymbol* entry = FindSticky(reelIndex, row);
    return entry && entry->IsWildCombine;
  }

  // --- during a spin
  void UpdateStickySymbolBefore();
  void SyncStickySymbolCount(bool forceMaxCount);
  void UpdateStickySymbol();
  void UpdateInfo();
  void SetStickySymbolVisual(SymbolVisualType visualType, int visualIndex);
  void ScaleUp() { OnScaleUp(false); }
  void ScaleDown() { OnScaleDown(); }
  void OnUpdateAppearSymbol(Ref<Symbol> symbol);

  // --- removing. With isNormalToFree the covered cells stay as they are.
  void RemoveStickySymbol(bool allClear, bool isNormalToFree);
  void SaveSymbolToChangeTotalBet();
  void ChangeSaveSymbol(Ref<BaseReel> reel, int reelIndex, int row);

  void Describe(Description& out) override;

 private:
  FeatureKind Kind() const { return currentInfo ? currentInfo->featureKind : FeatureKind::None; }
  Ref<BaseReel> Reel(int reelIndex) const;
  StickyLinkSymbol* FindSticky(int reelIndex, int row);
  Ref<Symbol> AddSticky(BaseReel& reel, int reelIndex, int row, std::string_view id, bool isWheel);
  void Stick(Ref<BaseReel> reel, int reelIndex, int row, const LinkSymbolInfo& linkInfo,
             const RespinInfo& respinInfo);
  void ShowLoose(Ref<BaseReel> reel, int reelIndex, int row);
  bool PlaceWildLink(int reelIndex, int row, const std::string& linkID);  // false: nothing pays
  void RestoreCell(const StickyLinkSymbol& entry);
  void ChangeRandomSymbol(BaseReel& reel, int row);

  const StickyFeatureInfo* currentInfo = nullptr;
  std::vector<StickyLinkSymbol> stickySymbolList;
  std::vector<std::string> saveSymsList;  // the grid before a change of the bet
  Ref<ExtraInfo1052> extraInfo;
  Ref<LinkSymbolManager1052> linkSymbolManager;
};

}  // namespace slots::s1052
