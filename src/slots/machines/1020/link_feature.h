#pragma once
#include "slots/machines/1020/coins.h"
#include "slots/machines/common/coin_link/board.h"

namespace slots {
class JackpotHUD;
}
namespace slots::s1020 {

class LinkFeatureHUD;
class ThunderEffectManager;

// Plays the respins that the server has dealt with the spin before them, on a board with one reel
// for each cell. Coins stay; each respin that lands one begins the count anew. Then all of them are
// collected.
class LinkFeature : public Component {
  COMPONENT(LinkFeature, Component)
 public:
  static inline const std::vector<int> SPIN_ORDERS = CellsByColumn(5, 3);
  static constexpr int DEFAULT_SPIN_COUNT = kLinkRespins;

  Ref<ReelGroup> reelGroup;  // reel i is cell i
  // Above the reels, for the coins of the lowest row, the middle one and the highest.
  Ref<SceneObject> sitcySymbolsRoot0, sitcySymbolsRoot1, sitcySymbolsRoot2;
  Ref<SceneObject> grandJackpotObject;
  Ref<ThunderEffectManager> thunderEffectManager;
  Ref<LinkFeatureHUD> linkFeatureHUD;
  Ref<JackpotHUD> jackpotHUD;
  float coinLightEffectInterval = 0.12f;
  Ref<SoundPlayer> resetSFX, wildUI, bonusBgm;

  bool autoSpin = false, fastSpin = false;

  // Shows what the main reels show, cell by cell.
  void Initialize(int64_t totalBet, std::string_view coinSymbolID, Held<CoinManager> coins,
                  Held<CoinHelper> coinHelper, const std::vector<std::string>& startSymbolIds,
                  const std::vector<int64_t>& finalJackpotCoins);
  Routine Play();
  void StartSpin();  // while reels spin, it stops them faster
  void StopSpin();
  void ResetCount();  // back to three respins, with its effect and sound

 protected:
  void OnDisabled() override;

 private:
  void SetupReelGroup(const std::vector<std::string>& startSymbolIds);
  void SetStickyCoinSymbol(int reelIndex, SymbolVisualType visualType);
  void OnReelStateEnd(int reelIndex, ReelState state, Ref<BaseReel> reel);
  bool CheckAllCoinSymbols() const;
  void Spin();
  void AddWin(int64_t& win, const CoinInfo& coin) const;

  Routine GameState();
  Routine CoinLightEffect();
  Routine ResultState();
  Routine ShowGrandJackpot(int64_t win);

  int64_t totalBet_ = 0;
  std::string coinSymbolID_;
  Held<CoinManager> coinManager_;  // none before the first feature
  Held<CoinHelper> coinHelper_;
  std::vector<int64_t> finalJackpotCoins_;

  std::vector<int> spinOrder_;  // the cells without a coin
  int currentSpinOrder_ = 0;    // the respins so far
  int remainSpinCount_ = 0;
  bool isPlay_ = false;
  bool readyToSpin_ = false;
  bool isHit_ = false;  // a coin has landed
};

}  // namespace slots::s1020
