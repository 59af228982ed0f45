#pragma once
#include "engine/animation/ease.h"
#include "slots/framework/foundation/pools.h"
#include "slots/machines/1042/result_reel_1042.h"

namespace slots::s1042 {

class BottomUI1042;
class SlotMachine1042;

// Turns the groups of cells that the server reports into blocks, and pays the blocks at the end of
// the link game. A block's symbol stands on its top left cell; the other cells show nothing.
class LinkMerge1042 : public Component {
  COMPONENT(LinkMerge1042, Component)
 public:
  Event<int64_t> onDispatchGetCoin;  // with what a block has paid
  Ref<SlotMachine1042> slotMachine;
  Ref<SceneObject> stickyRoots;
  float idleAfterMergeDelay = 1;
  Ref<SoundPlayer> mergeSound1, mergeSound2, mergeSound3;  // by the size of the block
  SymbolVisualType mergeVisual = SymbolVisualType::Etc1, changeVisual = SymbolVisualType::Etc2;
  SymbolVisualType idleVisual = SymbolVisualType::Etc3, emptyVisual = SymbolVisualType::Etc7;
  SymbolVisualType bgVisual = SymbolVisualType::Etc6, coinVisual = SymbolVisualType::Etc8;
  SymbolVisualType coinHitVisual = SymbolVisualType::Etc9;

  std::vector<Ref<LinkResultReel1042>> linkResultReels;  // originals, one for each big block
  Ref<SceneObject> resultReelRoots, resultMoveTarget;
  float coinVisualTimeBefore = 0, normalResultDelayTime = 0.5f, changeTime = 1;
  float resultDelayTime = 0, jackpotDelayTime = 0, mergeResultDelayTime = 0;
  float intervalY = 0;  // the bend of a coin's flight
  float coinMoveDuration = 0, coinScaleValue = 1, coinTextPosY = 0;
  Ease coinScaleEase = Ease::Linear, coinMoveEase = Ease::Linear;
  Ref<SceneObject> coinRoot;
  Ref<TextMesh> coinTextTemplate, coinText5xTemplate;
  Ref<BottomUI1042> bottomUI;
  Ref<SoundPlayer> bigReelSpin, bigMergeSound, normalExplod1, normalExplod2, normalExplod3;
  Ref<SoundPlayer> reverseMoveSound, resultCoinSound, showBottomUISound;
  Ref<SoundPlayer> availableJackptEndSound, pressPlaySound;

  void Initialize(Ref<ReelGroup> reelGroup);
  void OnEnd();

  // --- merging. These return whether anything has changed.
  bool OnTransitionSymbol(const Cells& cells, bool isSilent);
  bool OnMergeSymbol(const Cells& cells, int visualIndex);
  void SetMergeForSuperBonusInit(const Cells& cells);
  void SetResultMerge(const SlotMachineInfo& info) {
    results_ = ReadMergeResults(SpinExtras(info));
  }
  bool OnResultTransition();
  bool OnResultMerge();

  // --- paying: the small blocks, and the big ones
  Routine OnResultNormal();
  Routine OnResultMergePress();
  static int GetAvailableJackpot(int cellCount);

 protected:
  void OnCreated() override;

 private:
  Ref<Symbol> SymbolOf(int cell) const;  // the sticky one, if any
  void OnMergeSound(const MergeSymbolInfo& block);
  Ref<Symbol> PlaceBlock(const Cells& cells, const MergeSymbolInfo& block);

  Routine SetCoinVisual(Ref<Symbol> symbol, SymbolInfo entry, int visualIndex, bool stays);
  void PlayNormalCoinResult(std::string_view id);
  Routine OnResultGetCoin(Ref<Symbol> symbol, int visualIndex, SymbolInfo entry, bool stays);
  void OnResultGetCoinCallback(Ref<Symbol> symbol, int visualIndex, SymbolInfo entry, bool stays);
  void OnResultBottomUI(int64_t coinValue);
  Ref<LinkResultReel1042> GetLinkResultReel(std::string_view name) const;
  Routine OpenBlock(ResultMergeReelInfo block);
  Routine OnResultMergeReelSpin(Ref<LinkResultReel1042> reel, std::vector<SymbolInfo> entries);
  Routine CollectJackpot(Ref<LinkResultReel1042> reel, SymbolInfo entry);
  Routine ReturnTotal(Ref<LinkResultReel1042> reel, Ref<Symbol> last, int visualIndex);
  Routine OutBottomUI();
  Routine OnMoveCoinText(int64_t coinValue, Vec3 start, Vec3 end, float fontSize, int visualIndex,
                         bool reverse);
  std::vector<Vec3> GetCoinMoveWayPoints(Vec3 symbolPos, Vec3 targetPos) const;

  Ref<ReelGroup> reelGroup_;
  MergeResults results_;
  GameObjectPool<TextMesh> coinTextOP_, coinText5xOP_;
  int64_t totalWinCoin_ = 0;  // of the big block that is being paid
};

}  // namespace slots::s1042
