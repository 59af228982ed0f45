#pragma once
// What the player picks in the bonus games of several steps. An item only presents: its game
// decides each score. A score of 0 is "Collect", and in fever a score is a multiplier.
#include "slots/legacy/components/buttons/button_base.h"
#include "slots/legacy/texts/casino_text.h"

namespace client::legacy {

// The texts of an item: some for when it was touched, and some for when another was.
class PickItemTexts : public Component {
  COMPONENT(PickItemTexts, Component)
 public:
  using Objects = std::vector<Ref<SceneObject>>;
  using MeshTexts = std::vector<Ref<zq::zqLudraText>>;

  int optionNumSymbolCount = 0;
  Objects touchCollectVisibleOff, touchCollectVisibleOn;

  // Shows the text, or without one the number.
  void ShowScore(bool isTouched, int64_t score, const std::string& text);

 protected:
  void BindTexts(const MeshTexts& touched, const MeshTexts& untouched);

 private:
  std::vector<Ref<CasinoText>> ConvertersOf(const MeshTexts& texts) const;

  std::vector<Ref<CasinoText>> convertScoreText, convertScoreFailedText;
};

// Items that play states of animators by the names of clips.
namespace MultiStep {

enum class EventAniState {
  ani_Click_Ago_01 = 1,
  ani_Click_Ago_02,
  ani_Click_Ago_03,
  ani_Click,  // it can be touched
  ani_click_After_01 = 6,
  ani_click_After_02,
  ani_click_After_03
};
ENUM_NAMES(EventAniState, ani_Click_Ago_01, ani_Click_Ago_02, ani_Click_Ago_03, ani_Click,
           ani_click_After_01, ani_click_After_02, ani_click_After_03)
enum class ViewEventAniType { VIEW_ALL, VIEW_COLLECT, VIEW_WIN };  // the steps in which it plays
ENUM_NAMES(ViewEventAniType, VIEW_ALL, VIEW_COLLECT, VIEW_WIN)

struct AniRandomClip {
  RECORD(AniRandomClip)
  Ref<SceneObject> PlayObject;
  Ref<Animator> PlayAnimator;
  Ref<AnimationClip> PlayAniClip;
  int PlayAniIndex = 0;  // the score that it belongs to
};

class AniSprite : public PickItemTexts {
  COMPONENT(AniSprite, PickItemTexts)
 public:
  using Clips = std::vector<AniRandomClip>;

  Ref<AnimationClip> hover, normal, down, disable;
  Ref<AnimationClip> FailTouchAniClip;
  Clips RandomPlay, TouchRandomPlay, TouchCollectRandomPlay;
  Objects ObjVisibleOff, ObjVisibleOn, ObjTouchVisibleOff;
  MeshTexts ScoreText, ScoreFailedText;

  void Init();
  void TextInit() { BindTexts(ScoreText, ScoreFailedText); }
  void SetButtonState(ButtonBase::BUTTON_STATE look);
  void SetAnimation(Ref<AnimationClip> clip);
  void PlayRandom();
  void TouchRandom(bool isFever, int64_t showScore);
  void TouchFail();
  void SelectRandom(const Clips& clips);
  void SelectArray(const Clips& clips, int64_t showScore);
  void PlayAni(const AniRandomClip& clip);

 private:
  Ref<Animator> playAnimator;
};

struct AniInfo {
  RECORD(AniInfo)
  Ref<SceneObject> GetGameObject;
  EventAniState AniState = EventAniState::ani_Click;
  ViewEventAniType viewEventType = ViewEventAniType::VIEW_ALL;
  std::string TouchTarketName = "ButtonTouch";  // the message, which carries TouchIndex

  Ref<ButtonBase> buttonBase;
  Ref<AniSprite> AnimationSprite;
  Ref<BoxCollider> boxColider;
  int TouchIndex = 0;
  int64_t showScore = 0;

  void Init();
  void TouchInit(int touchCount);
  void PlayAni();
  void PlayTouchAni(bool isFever, bool isTouched);
};

}  // namespace MultiStep

// Cards that set integer parameters of animators.
namespace MultiStepVegas {

enum class AnimationGameState {
  animationclickPrev01 = 1,
  animationclickPrev02,
  animationclickPrev03,
  animationclick,  // it can be touched
  animationclickAfter01 = 7,
  animationclickAfter02,
  animationclickAfter03
};
ENUM_NAMES(AnimationGameState, animationclickPrev01, animationclickPrev02, animationclickPrev03,
           animationclick, animationclickAfter01, animationclickAfter02, animationclickAfter03)

struct AnimatorPlayInfo {
  RECORD(AnimatorPlayInfo)
  Ref<Animator> playAnimator;
  std::string playName;
  int playMinInteger = 0, playMaxInteger = 0;  // the second is excluded
  bool playCardGame = false;                   // the game's card, in place of a random value
};

struct ScoreLevel {
  int score = 0, level = 0;
};
struct CardScoreInfo {
  int score = 0, Index = 0;
  bool isSetting = false;
};

class AnimationInfo : public PickItemTexts {
  COMPONENT(AnimationInfo, PickItemTexts)
 public:
  using Entries = std::vector<AnimatorPlayInfo>;

  Entries aniPlay, aniTouch, aniFailTouch;
  MeshTexts scoreTextArray, scoreFailedTextArray;
  Objects objectViewOn, objectViewOff, objectTouchViewOff, objectTouchViewOn;
  AnimationGameState aniState = AnimationGameState::animationclick;
  Ref<Animator> playAnimation;  // none: the one beside it
  std::string touchTarketName = "ButtonTouch";

  Ref<ButtonBase> buttonBase;
  int touchIndex = 0;
  int64_t showScore = 0;

  void TouchInit(int touchCount);
  void TextInit() { BindTexts(scoreTextArray, scoreFailedTextArray); }
  void SetAniPlay(bool isFever, int openCardIndex);
  void SetTouchAniPlay(bool isFever, bool isTouched, int cardGetRange);
  static void PlayAni(const AnimatorPlayInfo& entry, std::string_view parameter, int64_t value);
  static std::string GetFeverText(int64_t score) { return std::to_string(score) + "X"; }
  static std::string GetCollectText() { return "Collect"; }

 protected:
  void OnCreated() override;

 private:
  void PlayAll(const Entries& entries, bool byScore, int card) const;
};

}  // namespace MultiStepVegas
}  // namespace client::legacy
