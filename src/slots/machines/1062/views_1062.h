/*
 * Declares the components around the reels: the candy numbers, the pot with its trails, the win
 * panel and the background that ties them together. BackgroundControl1062 holds the pot and the
 * win panel and passes calls on to them, so the machine can work through it alone. Its Set is the
 * one place where the mode changes, and PlayBgm relies on the mode stored there. Candies stand
 * apart from it and are reached from their reel symbol with CandyOf.
 */
#pragma once
// What surrounds the reels, and the numbers on candies.
#include "engine/ui/describable.h"
#include "slots/framework/foundation/display/toggles.h"
#include "slots/framework/foundation/string_utils.h"
#include "slots/framework/reels/effects/curve_movement.h"
#include "slots/machines/1062/slot_machine_info_1062.h"

namespace slots::s1062 {

inline constexpr KMBOption kCandyNumbers{
    .minLength = 2, .ignoreDecimalPointUnderKilos = true, .ignorZeroDecimalPoint = true};

// The amount or the free games that a candy shows.
class CandySymbol1062 : public Component {
  COMPONENT(CandySymbol1062, Component)
 public:
  Ref<TextMesh> numText, freeText;
  KMBOption kmbOption = kCandyNumbers;
  // The exact amount behind the shortened text. 0 means that there is none, which lets SetFree put
  // the free games into words.
  int64_t dpNum = 0;

  void SetNum(int64_t num, float duration = 0);
  void AddNum(int64_t num, float duration) { SetNum(dpNum + num, duration); }
  void SetFree(int num);
  void SetEmptyNum();

 protected:
  // A symbol that leaves the screen forgets its amount, so it does not come back with that of an
  // earlier candy.
  void OnDisabled() override { SetEmptyNum(); }

 private:
  void SetWords(std::string_view words);
};
Ref<CandySymbol1062> CandyOf(Ref<Symbol> symbol);

// Fills as wilds land, and bursts on a mystery spin.
class CandyPot1062 : public Component, public Describable {
  COMPONENT(CandyPot1062, Component)
 public:
  Ref<Animator> animator;

  // Sets the same step as UpgradePot; the two differ in the trigger alone, so this one shows a
  // step without the animation of a rise.
  void SetPot(int step) { ShowStep(step, "Idle"); }
  void UpgradePot(int step) { ShowStep(step, "Upgrade"); }
  // Like FakePot, plays an animation and leaves the step as it is.
  void SavePot();
  void HitPot();
  void FakePot();
  void Describe(Description& out) override;

 private:
  void ShowStep(int step, std::string_view trigger);
  // Kept beside the animator's own value, for Describe.
  int step_ = 0;
  bool isHit_ = false;
};

// The candy that flies from a wild to the pot, each time in another colour.
class PotTrail1062 : public CurveMovement {
  COMPONENT(PotTrail1062, CurveMovement)
 public:
  // The upper bound for the random CandyColor, so it has to follow the colours that the animator
  // knows.
  static constexpr int CANDY_COLOR_NUM = 5;
  Ref<Animator> animator;

 protected:
  void OnEnabled() override;
};

// Marks the burst of the pot in the layout.
class PotMystery1062 : public Component {
  COMPONENT(PotMystery1062, Component)
};

// The last win and the total of the running feature.
class FeatureWinPanel1062 : public Component, public Describable {
  COMPONENT(FeatureWinPanel1062, Component)
 public:
  Ref<SceneObject> root;
  Ref<Animator> ani;
  Ref<Image> winImage;  // the caption, which the win replaces
  Ref<Text> winCoinText, totalWinCoinText;
  // The delay and length of the fade back to the caption, in seconds. The caption itself waits one
  // and a half times the delay.
  float fadeDelayTime = 0.5f, fadeTime = 0.2f;

  void Show(bool on) { root->SetActive(on); }
  void Reset();
  // Zero coins bring the caption back, at once without a duration and by a fade with one. Other
  // amounts replace the caption.
  void SetWin(int64_t coins, float duration);
  void SetTotalWin(int64_t coins, float duration);
  void Describe(Description& out) override;

 private:
  void ShowCaption(bool on);
  void StopFades();
};

// Switches the whole scene between the modes.
class BackgroundControl1062 : public Component {
  COMPONENT(BackgroundControl1062, Component)
 public:
  static constexpr std::string_view TRIGGER_NORMAL = "Normal", TRIGGER_FREE = "Free",
                                    TRIGGER_SPIN_MATCH = "MG01", TRIGGER_COLLECT_WIN = "MG02",
                                    TRIGGER_UPGRADE_WIN = "MG03", TRIGGER_MAJOR_WIN = "MG04";
  // Free games, spin match and major win share a jukebox. Collect win and upgrade win have no
  // index and keep the one selected before.
  static constexpr int WINSOUND_BASE_INDEX = 0, WINSOUND_FREE_INDEX = 1,
                       WINSOUND_SPINMATCH_INDEX = 1, WINSOUND_MAJORWIN_INDEX = 1;

  Ref<Animator> machineAnimator;
  Ref<SceneObject> potTransform;
  Ref<SceneObject> normalReelGroup, spinMatchReelGroup, collectWinReelGroup, upgradeWinReelGroup,
      majorWinWinReelGroup;
  Ref<SceneObject> jackpotHUD, beforeBigWinObject;
  std::vector<Ref<DisplayToggle>> normalBg, freeBg;
  // Belongs to this component even after SetWinPanel has moved it elsewhere, so OnDestroyed
  // destroys it.
  Ref<FeatureWinPanel1062> winPanel;
  Ref<CandyPot1062> pot;
  Ref<WinSoundPlayer> winSoundPlayer;
  Ref<SoundPlayer> baseBGM, freeBGM, spinMatchBGM, collectWinBGM, upgradeWinBGM, majorWinBGM;

  // Written by Set, which does not compare it with the new mode: setting the same mode twice
  // applies the scenery twice.
  SlotMode currentMode = SlotMode::Normal;

  void Set(SlotMode mode);
  void PlayFreeBgm();
  void PlayBgm();
  void SetWinPanel(Ref<SceneObject> parent);
  void SetWin(int64_t coins, float duration) { winPanel->SetWin(coins, duration); }
  void SetTotalWin(int64_t coins, float duration) { winPanel->SetTotalWin(coins, duration); }
  Vec3 GetPotPosition() const { return potTransform->Position(); }
  void SetPot(int step) { pot->SetPot(step); }
  void UpgradePot(int step) { pot->UpgradePot(step); }
  void SavePot() { pot->SavePot(); }
  void HitPot() { pot->HitPot(); }
  void FakePot() { pot->FakePot(); }
  // Set does not touch this object, so it stays on over a mode change until HideBeforeBigWIn.
  void ShowBeforeBigWin() { beforeBigWinObject->SetActive(true); }
  void HideBeforeBigWIn() { beforeBigWinObject->SetActive(false); }

 protected:
  void OnDestroyed() override;

 private:
  // What Set needs to know about a mode, gathered so that a new mode gets its scenery from one
  // more case in SceneryOf.
  struct Scenery {
    Ref<SoundPlayer> bgm;
    std::optional<int> jukebox;  // none: it stays
    std::string_view trigger;
    Ref<SceneObject> reels;
  };
  Scenery SceneryOf(SlotMode mode) const;
};

}  // namespace slots::s1062
