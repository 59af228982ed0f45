#pragma once
#include "engine/animation/ease.h"
#include "slots/framework/machine/slot_machine.h"
#include "slots/machines/1024/mouse_spine_control_1024.h"

namespace slots::s1024 {

class LinkFeature1024;
class PiperBonus1024;

// The last reel has a scatter four cells long. When all of it shows, a wheel awards free spins, a
// splash of wilds or a bingo game.
class SlotMachine1024 : public SlotMachine {
  COMPONENT(SlotMachine1024, SlotMachine)
 public:
  static constexpr int EXTRA_INDEX_NUDGE_VECTOR = 0, EXTRA_INDEX_NUDGE_COUNT = 1;
  static constexpr int EXTRA_INDEX_WILD_SPLASH = 2;  // a mask of cells
  static constexpr int SCATTER_REEL_INDEX = 4, SCATTER_MAINSYMBOL_EDGE_INDEX = 0;
  static constexpr int LongSymbolLength = 4;
  static constexpr std::string_view PIPER_BONUS_STATE = "PiperBonusState";
  static constexpr std::string_view WILD_SPLASH_STATE = "WildSplashState";
  static constexpr std::string_view BINGO_STATE_START = "BingoStateStart";
  static constexpr std::string_view BINGO_STATE_END = "BingoStateEnd";

  SlotMachine1024();

  Ref<Camera> mainCamera;
  float cameraZoomInValue = 4, cameraZoomOutValue = 5, cameraZoomTime = 0.7f;
  Ease cameraZoomInEase = Ease::Unset, cameraZoomOutEase = Ease::Unset;

  std::string scatterSymbolID, emptySymbolID;  // its lowest cell, and those above
  Ref<SceneObject> scatterHitEffect;
  std::vector<Ref<SceneObject>> scatterParticles;
  float scatterHitEffectTime = 1;
  Ref<SceneObject> scatterAccDown, scatterAccUp, scatterAcc;
  float nudgeAccOffDelayTime = 0.5f, nudgeAppearDelayTime = 0.5f;
  float scatterAppearStopInterval = 1.5f, scatterAppearEndDelay = 0.5f;
  float scatterAppearStartDelay = 0.2f;

  Ref<PiperBonus1024> piperBonus;
  Ref<MouseSpineControl1024> mouseSpine;
  float featureEndDelayTime = 1;

  std::string wildSymbolID;
  float wildAppearTime = 0.5f, wildShowingDelayTime = 0.5f;
  float wildEndDelayTime = 2;  // covers the last reel's wilds
  Ref<SceneObject> wildDimdPanel;

  std::string coinSymbolID;
  Ref<LinkFeature1024> linkFeature;
  Ref<SymbolPool> linkFeatureSymbolPool;
  Ref<ParticleSystem> particleCoin;
  float particlePullTime = 0.7f, linkStartDelayTime = 0.5f, linkInitializeTime = 0.5f;
  float linkWinTime = 0.5f;
  Ref<SceneObject> bingoResultLineTrailParticle;

  Ref<SoundPlayer> bgmRegular, bgmFreeWild, bgmLink;
  Ref<SoundPlayer> scatterSound, scatterNudgeSound, scatterWinSound, scatterAccSound;
  Ref<SoundPlayer> wildPeekSound, wildAppearSound, linkIntroSound;

  void OnClickBtn_Pull();
  void OnNudgeEnd() { StartRoutine(NudgeScatterAccOff()); }
  void ChangeEnvReelMove();

  Routine EnterState() override;
  Routine SpinStartState() override;
  Routine SpinEndState() override;
  Routine HitState() override;
  Routine ResultEndState() override;
  Routine FreespinStartState() override;
  Routine FreespinEndState() override;
  using Base::GetStateBeforeEnd;
  std::string GetStateBeforeEnd() override;

 private:
  bool IsFree() const { return CurrentReelMode == ReelMode::Free; }
  Ref<SoundPlayer> CurrentBgm() const { return IsFree() ? bgmFreeWild : bgmRegular; }

  // --- the scatter reel
  Ref<Symbol> ScatterEdgeSymbol() const;
  bool HasScatterLanded() const;
  void OnReelStateStart(int reelIndex, ReelState state, Ref<BaseReel> reel);
  void OnReelStateEnd(int reelIndex, ReelState state, Ref<BaseReel> reel);
  Routine ScatterAppearOn();
  void ScatterAppearOff();
  void OnNudgeStart(BaseReel& reel);
  Routine NudgeScatterAccOff();
  Routine SetMotionLookingPiperToMouse();

  // --- the wheel
  Routine PiperBonusState();
  Routine EarnCoinsBeforePiperBonus();
  Routine PlayScatterHitEffect();
  void ShowScatterHitEffect(bool on);
  FeatureKind ReadFeatureKind() const;

  // --- wilds
  Routine WildSplashState();
  Routine ShowWildByReel(int reelIndex, std::vector<SymbolPosition> wilds);
  Routine ShowWildRandomTiming(float delay, Ref<BaseReel> reel, int row, bool isReal);
  Routine ShowWildFeatureWiningLines();

  // --- bingo
  Routine BingoStateStart();
  Routine BingoStateEnd();
  Routine ZoomIn();
  void ZoomCamera(float size, Ease ease);
  void SetMultiplayCount();
  void SetAllSymbolDimd();
  void OnDispatchWinCoinBingoCoin(int64_t winCoin, int64_t totalWinCoin, float duration);
  void AddToFeatureWin(int64_t coins, float duration, WinGrade grade);
  Routine FeatureAllWinMultiplay();

  bool isPiperState_ = false;      // this spin has had the wheel
  int64_t paidBeforeWheel_ = 0;    // its line wins
  bool isStateBeforeEnd_ = false;  // its wins have been shown
  float originStopInterval_ = 0;   // of the scatter reel
  float intervalTimeSum_ = 0;      // until the anticipation begins
  std::vector<Ref<ParticleSystem>> scatterAppearParticles_;
  std::optional<RoutineHandle> scatterAppear_;  // none: this spin has no anticipation

  int bingoMultiCount_ = 0;
  int64_t bingoTotalWinCoin_ = 0;  // the total that is shown
  int64_t freespinTotalCoin_ = 0;  // the feature's share of it
};

}  // namespace slots::s1024
