#pragma once
// The select game that one animator presents: its clips report the ends of the intros, of a pick's
// effect and of the outro. The score list is that of SelectBonusGameCommon. The flow leaves the
// game when the result panel has closed.
//
// Its progress bytes: the state at the last save, the seed, then the objects as they were picked.
#include <queue>

#include "engine/animation/animator.h"
#include "engine/content/audio.h"
#include "engine/ui/button.h"
#include "engine/ui/describable.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "slots/legacy/design/casino_string.h"
#include "slots/legacy/states/restore_base.h"

namespace client::legacy {

class SlotMachineGameButtonState;
class SlotMachineGameUserInterfaceStandard;

class SlotMachineSelectBonusGame : public Component, public Describable {
  COMPONENT(SlotMachineSelectBonusGame, Component)
 public:
  enum class GAMESTATE {
    Init,
    GameStart,
    RestoreStart,
    FirstHold,
    FirstSelectAnimation,
    AwardCheck,
    SecondHold,
    SecondSelectAnimation,
    SecondAwardCheck,
    Result,
    GameEnd
  };

  struct BonusGameIndex {
    int index = 0;
    int64_t score = 0;
    bool isEnd = false;
  };

  // Something to pick.
  struct BonusGameObject {
    RECORD(BonusGameObject)
    Ref<SceneObject> target;
    int targetIndex = 0, targetNumber = 0;  // from 0, and from 1
    Ref<Button> targetButton;
    Ref<Image> targetTouchRect;
    Ref<Image> targetSecondImage;  // the symbol of the second game
    Ref<Animator> targetAnimator;
    Ref<CasinoString> targetCasinoString;
    Vec3 targetRelativePosition, targetAbsolutePosition;

    void OnEnableButton(bool enable) const;
    void OnEnableText(bool enable) const { targetCasinoString->object->SetActive(enable); }
    void SetTextValue(const std::string& text) const;  // an empty one hides the display
    void SetNumValue(double number) const;             // and so does 0
    void OnChangeSecondImage(const Image& form) const { targetSecondImage->sprite = form.sprite; }
    void OnActiveSecondImage(bool active) const { targetSecondImage->object->SetActive(active); }
    void AnimatorSetTrigger(std::string_view name) const { targetAnimator->SetTrigger(name); }
    void AnimatorSetBool(std::string_view name, bool value) const;
    void AnimatorSetInteger(std::string_view name, int value) const;
    void SetTextColor(const Text& form) const;  // and the rest of its style
  };
  using Objects = std::vector<BonusGameObject>;

  // --- of the design
  Ref<SlotMachineGameButtonState> buttonState;
  Ref<SlotMachineGameUserInterfaceStandard> userInterface;  // not read: the hub has it too
  Ref<Animator> bonusGameAnimator;
  std::string parameterNameBonusStart, parameterNameBonusRestart, parameterNameBonusEnd;
  std::string parameterNameSecondGame, parameterNameSecondStart, parameterNameSecondRestart;
  std::string parameterNameSecondEnd, parameterNameEffectNumber;
  Objects bonusGameFirstObjects, bonusGameSecondObjects;
  std::string parameterNameObjectSelect, parameterNameObjectUnselect, parameterNameObjectNumber;
  std::string collectText;
  Ref<Text> firstSelectedTextColor, firstUnselectedTextColor;
  Ref<Text> secondSelectedTextColor, secondUnselectedTextColor;
  Ref<Image> selectedSecondImage, unselectedSecondImage;
  std::vector<int> secondMultipleValue;
  std::vector<std::string> secondMultipleViewTexts;  // one for each of those
  float collectDelayTime = 0, secondDelayTime = 0;
  Ref<AudioSource> bonusAudioSource;
  Ref<AudioClip> bonusMainBGM, bonusSecondBGM, bonusButtonSound, bonusSecondButtonSound;
  Ref<AudioClip> bonusCollectSound, bonusSecondSound;

  GAMESTATE currentState = GAMESTATE::Init;
  Bytes restoreData;

  // --- messages of the machine
  void StartBonusGame(const SlotBonusGameInfo& start);
  void RestartBonusGame(const SlotInfoRestoreDataBonus& data);
  void SendMessageOnGameEnd() { ChangeState(GAMESTATE::GameEnd); }
  void OnAddScoreDone();
  void OnSTOEventCallback();
  // --- of the buttons
  void OnClickFirstGame(int position);
  void OnClickSecondGame(int position);
  // --- of the clips
  void OnBonusShowEnd();
  void OnSelectEffectEnd();
  void OnSecondShowEnd();
  void OnBonusHideEnd();

  void ChangeState(GAMESTATE state);
  bool CompareState(GAMESTATE state) const { return currentState == state; }
  void Describe(Description& out) override;

  // --- what each state does
  virtual void Init();
  virtual void GameStart() { bonusGameAnimator->SetTrigger(parameterNameBonusStart); }
  virtual void RestoreStart();
  virtual void FirstHold();
  virtual void FirstSelectAnimation();
  virtual Routine AwardCheck();
  virtual void SecondHold();
  virtual void SecondSelectAnimation();
  virtual void SecondAwardCheck();
  virtual void Result();
  virtual void GameEnd() { bonusGameAnimator->SetTrigger(parameterNameBonusEnd); }

  virtual bool GetGameEnd(int value) const { return value == 0 || value == -1; }
  virtual bool GetSecondGame(int multiple) const { return multiple > 1; }
  virtual bool ConfirmRestoreData() const;
  std::string FindSecondViewText(int multiple) const;

 private:
  void BonusGameInitialization();
  void SaveRestoreData(int value, GAMESTATE state);
  bool ReplayFirstGame(std::span<const uint8_t> picks);  // whether it has ended
  BonusGameIndex NextIndex();
  void Pick(int position, Ref<AudioClip> sound);
  void ShowPrize(int64_t score);
  void ShowEndPick();
  void ShowMultipliers();
  void OnDisableUnselectedFirstObjects();
  void OnDisableUnselectedSecondObjects();
  void OnEnableAllButtons(bool enable) const;
  void OnAddScore(int64_t score);  // counted up
  void OnSTOEventStart();
  void AudioPlayEffect(Ref<AudioClip> clip) const;
  void AudioPlayBGM(bool on) const;
  void SetAudioVolume(bool on) const;

  SlotBonusGameInfo info;
  int64_t totalWinScore = 0, remainderWinScore = 0;
  int secondMultiple = 0;
  bool secondGame = false;
  std::queue<BonusGameIndex> bonusGameFirstIndexs;
  std::vector<int> unselectedFirstObjects, unselectedSecondObjects;  // by position
  BonusGameObject currentFirstObject, currentSecondObject;
  bool isHolding = false;  // a pick is on its way
  // A generator of its own, so that the seed alone decides where the missed multipliers appear.
  std::mt19937 layout_;
};

}  // namespace client::legacy
