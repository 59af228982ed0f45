/*
 * Shows the wheels, the scores and the fades, and plays the music and the clips, at the word of
 * the game's controller. The event manager owns what is visible, the sound manager its audio
 * sources, and the text component links the sector labels to the big wheel's values. None of them
 * knows the state of the game, so the order of the calls is up to the caller.
 */
#pragma once
// What the Vud Evori shows and plays around its wheels.
#include "engine/animation/animator.h"
#include "engine/content/audio.h"
#include "engine/ui/renderer.h"
#include "slots/legacy/texts/casino_text.h"

namespace client::legacy {

class BigWheelRotateManager;
class DragButton;

// Except for the lists, any of its references may be none.
class BigWheelObjectEventManager : public Component {
  COMPONENT(BigWheelObjectEventManager, Component)
 public:
  Ref<DragButton> dragButton;
  // On from the set-up of a game until its closing fade is over.
  Ref<SceneObject> activeSwitch;
  std::vector<Ref<SceneObject>> bigWheelGameObjact, jackpotWheelGameObjact;
  // Each list holds one grade's labels, of which the first is written.
  std::vector<Ref<CasinoText>> textPetaJackpotScore, textTeraJackpotScore, textGigaJackpotScore,
      textMegaJackpotScore;
  Ref<Animator> jackpotCoverAnimation, jackpotResultAnimation;
  Ref<SceneObject> awardText;
  Ref<CasinoText> jackpotSingleScore, resultBonusScore, resultJackpotScore, resultTotalScore;

  void Init();
  void SetAwardText(bool isShown);
  void SetDragButton(bool isShown);
  void SetActiveSwitch(bool isShown);
  void UseBonusBigWheel() { UseWheel(false); }
  void UseBonusJackpotWheel() { UseWheel(true); }
  void ShowAwardTextAnimation(int64_t score);
  void HideAwardTextAnimation() { SetAwardText(false); }
  // Fades in when isFadeOut is false. A rate of 1 takes one second, and the delay in seconds comes
  // before it.
  Routine FadeAll(bool isFadeOut, float rate, float delay);

  // --- the jackpot
  void SetResultJeckpotText(std::span<const double> jackpot);  // by grade
  // The total is the sum of the two, so bonus must not already contain the jackpot.
  void SetJackpotResultScore(int64_t bonus, int64_t jackpot);
  void JackpotCoverAnimation(std::string_view trigger);
  void JackpotCompletedAnimation(float seconds);
  Routine JackpotEnterAnimation();
  void JackpotWaitAnimation() { JackpotCoverAnimation("jackpotWait"); }
  void JackpotExitAnimation() { JackpotCoverAnimation("jackpotExit"); }
  void JackpotResultAnimation();

 protected:
  void OnStarted() override;

 private:
  void UseWheel(bool isJackpot);
  void Paint(Color color);

  // Filled in OnStarted; before that a fade runs its time but paints nothing.
  std::vector<Ref<Renderer>> rendererObjects;
};

class BigWheelSoundManager : public Component {
  COMPONENT(BigWheelSoundManager, Component)
 public:
  enum class State { PLAY, STOP };

  Ref<AudioClip> audioClipWheelStart, audioClipBGM, audioClipAward, audioClipResult,
      audioClipCollect, audioClipJackpotIntro, audioClipJackpotBGM;
  Ref<AudioClip> audioClipPetaJackpot, audioClipTeraJackpot, audioClipGigaJackpot,
      audioClipMegaJackpot;
  // Made in OnCreated and used without a test, so no sound may be asked for earlier.
  Ref<AudioSource> audioSourceWheel, audioSourceBGM, audioSourceResult, audioSourceJackpotBGM,
      playOneShot;

  void BonusGameBGM(State state) { Switch(*audioSourceBGM, state); }
  void WheelRun(State state) { Switch(*audioSourceWheel, state); }
  void JackpotBGM(State state) { Switch(*audioSourceJackpotBGM, state); }
  // Sets only the volume: at 0 the music runs on unheard, while STOP ends it.
  void BonusGameBGMVolume(float volume) { audioSourceBGM->volume = volume; }
  void JackpotBGMVolume(float volume) { audioSourceJackpotBGM->volume = volume; }
  // All single clips share one source, apart from the music and the wheel.
  void PlayOneShot(Ref<AudioClip> clip) { playOneShot->PlayOneShot(clip); }

 protected:
  void OnCreated() override;

 private:
  static void Switch(AudioSource& source, State state) {
    state == State::PLAY ? source.Play() : source.Stop();
  }
};

// For the events of the design's clips.
class BigWheelAnimationSound : public Component {
  COMPONENT(BigWheelAnimationSound, Component)
 public:
  std::vector<Ref<AudioClip>> audioClips;
  Ref<AudioSource> audioSource;

  // The index comes from the clip's event and must lie within audioClips, since at throws for any
  // other.
  void PlayOneShot(int index) { audioSource->PlayOneShot(audioClips.at(index)); }
};

class BigWheelTextUI : public Component {
  COMPONENT(BigWheelTextUI, Component)
 public:
  Ref<BigWheelRotateManager> rotateManager;
  std::vector<Ref<CasinoText>> casinoText;  // designs list them from the last sector

  void SetText(int64_t multiplier);  // also scales the wheel's own values: once for each game

 protected:
  // After the reversal label 0 belongs to sector 0, which SetText relies on. It must run once, as
  // a second reversal would undo it.
  void OnCreated() override { std::ranges::reverse(casinoText); }
};

class BigWheelValue : public Component {
  COMPONENT(BigWheelValue, Component)
 public:
  // Multiplied by the bet per line: 50 lines at 2 make a total bet of 100.
  int defaultBerPerLine = 50;  // the lines of the wheel's total bet
};

}  // namespace client::legacy
