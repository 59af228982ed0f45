// The pearl bonus ends every series of free games. The player picks a pearl, which reveals the
// server's colour and number of spins; each spin pays by how many pearls it shows.
#pragma once
#include "engine/animation/animator.h"
#include "engine/content/audio.h"
#include "engine/ui/describable.h"
#include "slots/legacy/states/restore_older.h"
#include "slots/legacy/themes/vid_ur_oredidi/pearl_reels.h"

namespace client::zq {
class zqLudraText;
}

namespace client::legacy {

class ButtonBase;
class CasinoText;

// The two ways in which a pearl shows its number of spins: picked, or not.
struct PearlSphereTextInfo {
  Ref<SceneObject> selectObject;
  Ref<zqLudraText> selectCount;
  Ref<SceneObject> nonSelectObject;
  Ref<zqLudraText> nonSelectCount;
};

class VidUrOredidiPearlBonusGameFontManager : public Component {
  COMPONENT(VidUrOredidiPearlBonusGameFontManager, Component)
 public:
  std::vector<PearlSphereTextInfo> textFont;  // by pearl

  void Init() { TextInitialization(); }
  void TextInitialization();
  Routine TextViewer(int picked, float waitTime);
};

// Each state is a routine. One that still runs is not stopped by the next.
class VidUrOredidiPearlBonsGameState : public Component {
  COMPONENT(VidUrOredidiPearlBonsGameState, Component)
 public:
  enum class GAMESTATE { GameInit, GameArraySetting, GameSpin, GameSpinStop, GameAward, GameEnd };

  GAMESTATE state = GAMESTATE::GameEnd;

  void SetState(GAMESTATE next);

 protected:
  virtual Routine DoGameInit() = 0;
  virtual Routine DoGameArraySetting() = 0;
  virtual Routine DoGameSpin() = 0;
  virtual Routine DoGameSpinStop() = 0;
  virtual Routine DoGameAward() = 0;
  virtual Routine DoGameEnd() = 0;
};

// Saves three bytes: the direction of the free games, its stage, and the spins that are finished.
class VidUrOredidiPearlBonusGameManager : public VidUrOredidiPearlBonsGameState,
                                          public Describable {
  COMPONENT(VidUrOredidiPearlBonusGameManager, VidUrOredidiPearlBonsGameState)
 public:
  // What the design has for one colour: a pearl to pick, and a column of the pay table.
  struct ColorParts {
    Ref<ButtonBase> button;
    Ref<Sprite> revealed;
    Ref<SceneObject> glow, effect, point;
    std::vector<Ref<CasinoText>> payTexts;  // by pay row
    std::vector<int> pays;                  // in total bets
  };

  // --- bound by the finder
  std::array<ColorParts, 3> colors;
  Ref<VidUrOredidiPearlBonusGameFontManager> fontManager;
  Ref<SceneObject> startEffecter;          // the screen of the pick
  Ref<SceneObject> gameBackground;         // with the pay table
  Ref<SceneObject> pearlBonusFrameEffect;  // a child for each colour
  Ref<Animator> pearlBonusScoreEffect;
  Ref<CasinoText> convertCurrentScoreObject;
  Ref<SceneObject> payTableColorEffect, payTableScoreEffect;  // mark a column, and a row of it
  Ref<ButtonBase> spinButtonBase;
  Ref<AudioSource> pearlBonusMainBgm, pearlBonusInstroSound, pearlBonusSelectSound;
  float waitingTime = 0.5f, fadeInOutTime = 1;

  void Init(Ref<VidUrOredidiReelManager> reels);
  bool IsSetUp() const { return vidUrOredidiReelManager != nullptr; }
  // Adds what the free games' total still lacks, for a bonus that can't be played.
  static void PayRemainder(SlotGameController& hub);
  Routine OnPearlBonusGameStart(Ref<SlotGameController> hub);
  Routine PearlButton(std::string value);
  void OnSTOCallback();
  void SpinButtonTouch();
  void OnStopReelSpinAll() { SetState(GAMESTATE::GameSpinStop); }
  Routine AwardCheckCallBack();
  void OnHidePaytable();
  int64_t GetCurrentScore(int color, int pearls) const;
  static float GetPayBoxPositionX(int color);
  static float GetPayBoxPositionY(int pearls);
  void Describe(Description& out) override;

  // --- for the design's clips
  void ChangeSymbol() {
    if (IsSetUp()) vidUrOredidiReelManager->ChangePosition(false);
  }
  void OnSpinButton();

 protected:
  Routine DoGameInit() override;
  Routine DoGameArraySetting() override;
  Routine DoGameSpin() override;
  Routine DoGameSpinStop() override;
  Routine DoGameAward() override;
  Routine DoGameEnd() override;

 private:
  enum Stage : uint8_t { kUnpicked, kPicked, kSpinning, kAwarding };

  void PayAtOnceAndEnd(int64_t score);
  Routine Resume();
  void PearlBonusGameInit();
  Routine PearlBonusGameStart();
  void ResetPickScreen();
  void RevealPearls(int picked);
  void ShowBackground();
  int CheckCurrentColor() const;
  void PearlSymbolColorSetting();
  void ShowFrame(bool isShown);
  void UpdateRemainderSpinCount(int startedSpins);
  void WinSymbolAnimationPlay(bool isPlay);
  void SendRestoreData();
  int SpinCount() const { return static_cast<int>(spins_.size()); }
  int PearlsOf(int spin) const;
  int64_t WinOf(int spin) const;

  Ref<VidUrOredidiReelManager> vidUrOredidiReelManager;
  Ref<SceneObject> spinButtonTarget;  // outside of the bonus
  Ref<zqLudraText> remainderSpinCountObj;
  Ref<AudioSource> mainAudioSource, startEffectAudioSource;
  std::vector<Grid<int>> spins_;  // the rows of each
  int currentSpinCount = 0;       // finished
  int currentColor = 0;
  Stage currentState = kUnpicked;
  Bytes restoreDataB;  // as the server had it when the bonus began
};

// Restores the free games up to their end, where the bonus goes on from its own bytes.
RESTORE_WORKER(SlotGameRestoreFreePearlBonus, SlotGameRestoreWorker)

}  // namespace client::legacy
