/*
 * Presents the things a player picks: it opens them, animates them and writes their scores. One
 * kind plays clips by name through AniInfo and AniSprite, the other sets integer parameters of
 * animators through AnimationInfo; both share the text handling of PickItemTexts and the helpers
 * for button and touch area. Texts are bound and the touch is prepared first, then the item is
 * opened, and last it shows its result as touched or untouched. The result is read from showScore,
 * so the game has to set that beforehand.
 */
#include "slots/legacy/bonus/picks/items.h"

#include "engine/ui/collider.h"
#include "slots/legacy/hub/common.h"
#include "zqlibs/text/ludra_text.h"

namespace client::legacy {

FIELDS(PickItemTexts, optionNumSymbolCount, touchCollectVisibleOff, touchCollectVisibleOn)

namespace {

// Hides before it shows, so an object that is in both lists ends up visible.
void Exchange(const PickItemTexts::Objects& hidden, const PickItemTexts::Objects& shown = {}) {
  for (const Ref<SceneObject>& each : hidden) each->SetActive(false);
  for (const Ref<SceneObject>& each : shown) each->SetActive(true);
}

// Empty where the number is to be shown.
std::string PickText(bool isFever, int64_t score) {
  using MultiStepVegas::AnimationInfo;
  // A fever score of 3 reads "3X". Outside fever 0 reads "Collect", while 500 gives no text and
  // ShowScore writes the number.
  if (isFever) return AnimationInfo::GetFeverText(score);
  return score == 0 ? AnimationInfo::GetCollectText() : "";
}

// The button stays hidden until its step opens. None, with a log line, where the item has none.
Ref<ButtonBase> PreparePickButton(SceneObject& item, const std::string& message, int number) {
  Ref<ButtonBase> button = item.GetComponent<ButtonBase>();
  if (!button) {
    zqDebug::LogError(item.name + "buttonBase 을 가지고 있지 않습니다");
    return {};
  }
  button->SetACTIVE(false);
  // A target set in the design is kept; the parent is only the fallback.
  if (!button->sendMessageTarget) button->sendMessageTarget = item.Parent();
  button->sendMessageName = message;
  button->sendMessageValue = std::to_string(number);
  return button;
}

Ref<BoxCollider> PrepareTouchArea(SceneObject& item) {
  Ref<BoxCollider> area = item.GetComponent<BoxCollider>();
  // Only a newly added collider gets this size. One from the design keeps its own, and both are
  // enabled.
  if (!area) (area = item.AddComponent<BoxCollider>())->size = {100, 100, 0};
  area->SetEnabled(true);
  return area;
}

}  // namespace

// --- texts --------------------------------------------------------------------------------------

void PickItemTexts::BindTexts(const MeshTexts& touched, const MeshTexts& untouched) {
  convertScoreText = ConvertersOf(touched);
  convertScoreFailedText = ConvertersOf(untouched);
}

// Finds or adds the converter of each text and hides the text until ShowScore. An added converter
// takes the item's symbol count; one that was there keeps its settings. An empty entry stays empty
// in the result, so positions match the design, and ShowScore logs it and goes on.
std::vector<Ref<CasinoText>> PickItemTexts::ConvertersOf(const MeshTexts& texts) const {
  std::vector<Ref<CasinoText>> converters;
  for (const Ref<zqLudraText>& text : texts) {
    Ref<CasinoText>& converter = converters.emplace_back();
    if (!text) continue;
    if (!(converter = text->GetComponent<CasinoText>())) {
      zqDebug::LogError(text->object->name + "in CasinoText is null : ");
      converter = text->object->AddComponent<CasinoText>();
      converter->type = CasinoText::TextType::Num_Symbol;
      converter->optionNumSymbolCount = optionNumSymbolCount;
      converter->zqTextTarget = text;
    }
    text->object->SetActive(false);
  }
  return converters;
}

void PickItemTexts::ShowScore(bool isTouched, int64_t score, const std::string& text) {
  for (const Ref<CasinoText>& shown : isTouched ? convertScoreText : convertScoreFailedText) {
    if (!shown) {
      zqDebug::LogError(object->name +
                        (isTouched ? "GetScoreText is null" : "GetScoreFailedText is null"));
      continue;
    }
    shown->object->SetActive(true);
    // A given text wins over the score.
    text.empty() ? shown->SetNumValue(static_cast<double>(score)) : shown->SetTextOut(text);
  }
}

// --- items that play clips ----------------------------------------------------------------------

namespace MultiStep {

FIELDS(AniRandomClip, PlayObject, PlayAnimator, PlayAniClip, PlayAniIndex)
FIELDS(AniSprite, hover, normal, down, disable, FailTouchAniClip, RandomPlay, TouchRandomPlay,
       TouchCollectRandomPlay, ObjVisibleOff, ObjVisibleOn, ObjTouchVisibleOff, ScoreText,
       ScoreFailedText)
METHODS(AniSprite, SetButtonState)
FIELDS(AniInfo, GetGameObject, AniState, viewEventType, TouchTarketName)

void AniSprite::Init() {
  if (!(playAnimator = GetComponent<Animator>()))
    zqDebug::LogError("Animator null point exception");
}

// The designs have their clips for hovering and pressing the other way round.
void AniSprite::SetButtonState(ButtonBase::BUTTON_STATE look) {
  Init();
  const std::array clips{normal, down, hover, disable};
  // A state outside the table, a negative one included, becomes an index that is too large and is
  // ignored.
  if (auto index = static_cast<size_t>(look); index < clips.size()) SetAnimation(clips[index]);
}

void AniSprite::SetAnimation(Ref<AnimationClip> clip) {
  // Without a clip, or before Init has found the animator, nothing plays.
  if (clip && playAnimator) playAnimator->Play(clip->name);
}

void AniSprite::PlayRandom() {
  Exchange(ObjVisibleOff, ObjVisibleOn);
  SelectRandom(RandomPlay);
}

// In fever the clips whose index equals the multiplier play, while a normal win takes one at
// random from the same list. A score of 0 has a list of its own, of which the entries with index 0
// play, and it also swaps the collect objects.
void AniSprite::TouchRandom(bool isFever, int64_t showScore) {
  if (isFever) return SelectArray(TouchRandomPlay, showScore);
  if (showScore != 0) return SelectRandom(TouchRandomPlay);
  SelectArray(TouchCollectRandomPlay, 0);
  Exchange(touchCollectVisibleOff, touchCollectVisibleOn);
}

void AniSprite::TouchFail() {
  Exchange(ObjTouchVisibleOff);
  SetAnimation(FailTouchAniClip);
}

void AniSprite::SelectRandom(const Clips& clips) {
  // The upper bound is excluded, so with three clips the index is 0, 1 or 2.
  if (!clips.empty()) PlayAni(clips[RandomInt(0, static_cast<int>(clips.size()))]);
}

// Does not stop at the first match: several entries with the same index play together, and a score
// without an entry plays nothing.
void AniSprite::SelectArray(const Clips& clips, int64_t showScore) {
  for (const AniRandomClip& clip : clips)
    if (clip.PlayAniIndex == showScore) PlayAni(clip);
}

void AniSprite::PlayAni(const AniRandomClip& clip) {
  // A missing object is logged but the clip still plays; a missing animator ends the call.
  if (!clip.PlayAnimator || !clip.PlayObject) zqDebug::LogError(object->name + "getArray is null");
  if (!clip.PlayAnimator) return;
  clip.PlayAnimator->object->SetActive(true);
  if (clip.PlayObject) clip.PlayObject->SetActive(true);
  clip.PlayAnimator->Play(clip.PlayAniClip->name);
}

void AniInfo::Init() {
  // Has to run before the item is opened or touched, since PlayAni and PlayTouchAni use the sprite
  // found here without a test.
  if ((AnimationSprite = GetGameObject->GetComponent<AniSprite>())) AnimationSprite->TextInit();
}

void AniInfo::TouchInit(int touchCount) {
  if (!AnimationSprite)
    zqDebug::LogError(GetGameObject->name + "aniSprite 을 가지고 있지 않습니다");
  // Lifts the disabled state; the call below then hides the button until PlayAni.
  if (Ref<ButtonBase> button = GetGameObject->GetComponent<ButtonBase>())
    button->SetDISABLED(false);
  buttonBase = PreparePickButton(*GetGameObject, TouchTarketName, touchCount);
  TouchIndex = touchCount;
  boxColider = PrepareTouchArea(*GetGameObject);
}

void AniInfo::PlayAni() {
  GetGameObject->SetActive(true);
  // Items in the other states are animated too, but their button stays hidden.
  if (AniState == EventAniState::ani_Click && buttonBase) buttonBase->SetACTIVE(true);
  AnimationSprite->PlayRandom();
}

void AniInfo::PlayTouchAni(bool isFever, bool isTouched) {
  AnimationSprite->ShowScore(isTouched, showScore, PickText(isFever, showScore));
  isTouched ? AnimationSprite->TouchRandom(isFever, showScore) : AnimationSprite->TouchFail();
  GetGameObject->SetActive(true);
}

}  // namespace MultiStep

// --- cards --------------------------------------------------------------------------------------

namespace MultiStepVegas {

FIELDS(AnimatorPlayInfo, playAnimator, playName, playMinInteger, playMaxInteger, playCardGame)
FIELDS(AnimationInfo, aniPlay, aniTouch, aniFailTouch, scoreTextArray, scoreFailedTextArray,
       objectViewOn, objectViewOff, objectTouchViewOff, objectTouchViewOn, aniState, playAnimation,
       touchTarketName)

void AnimationInfo::OnCreated() {
  if (!playAnimation) playAnimation = GetComponent<Animator>();
}

void AnimationInfo::TouchInit(int touchCount) {
  // Binds the texts here, whereas AniInfo does it in its Init.
  TextInit();
  buttonBase = PreparePickButton(*object, touchTarketName, touchCount);
  touchIndex = touchCount;
  PrepareTouchArea(*object);
}

void AnimationInfo::PlayAni(const AnimatorPlayInfo& entry, std::string_view parameter,
                            int64_t value) {
  if (!entry.playAnimator) return;
  entry.playAnimator->object->SetActive(true);
  entry.playAnimator->SetInteger(parameter, value);
}

// Each entry gets one value: showScore if byScore is set, else the card if the entry asks for it,
// else a random number. A minimum of 1 and a maximum of 4 give 1, 2 or 3.
void AnimationInfo::PlayAll(const Entries& entries, bool byScore, int card) const {
  for (const AnimatorPlayInfo& entry : entries)
    PlayAni(entry, entry.playName,
            byScore              ? showScore
            : entry.playCardGame ? card
                                 : RandomInt(entry.playMinInteger, entry.playMaxInteger));
}

void AnimationInfo::SetAniPlay(bool isFever, int openCardIndex) {
  if (aniState == AnimationGameState::animationclick && buttonBase) buttonBase->SetACTIVE(true);
  Exchange(objectViewOff, objectViewOn);
  PlayAll(aniPlay, isFever, openCardIndex);
}

void AnimationInfo::SetTouchAniPlay(bool isFever, bool isTouched, int cardGetRange) {
  ShowScore(isTouched, showScore, PickText(isFever, showScore));
  // An untouched item passes false even in fever, so its animators get the card or a random number
  // and not the multiplier. It also leaves before the objects are swapped.
  if (!isTouched) return PlayAll(aniFailTouch, false, cardGetRange);
  if (!isFever && showScore != 0) Exchange(objectTouchViewOff, objectTouchViewOn);
  if (!isFever && showScore == 0) Exchange(touchCollectVisibleOff, touchCollectVisibleOn);
  PlayAll(aniTouch, isFever, cardGetRange);
}

}  // namespace MultiStepVegas
}  // namespace client::legacy
