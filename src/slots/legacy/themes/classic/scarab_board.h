#pragma once
// The board of the Zazura bonus: twelve gold pieces, the light that runs over them, and its sounds.
#include "engine/content/audio.h"
#include "engine/ui/describable.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"

namespace client::legacy {

// The light. It slows down with each step, and after its time it goes on to its target.
class ScarabBonusGame : public Component, public Describable {
  COMPONENT(ScarabBonusGame, Component)
 public:
  enum class ActionType { NORMAL, RANDOM };  // from piece to piece, or by leaps
  struct Notices {
    Event<> StartAction, EndAction;
    Event<> RunAction;  // each step
  };
  static Notices& Any() { return RunState<Notices>(); }

  ActionType actionType = ActionType::NORMAL;
  float gapTime = 0.05f;  // after the first step
  float acceleration = 1.1f;
  std::vector<Ref<SceneObject>> objects;  // each has an image, and a text on it or below
  bool startZeroNumber = false;

  int currentNumber = 0, targetNumber = 0;
  bool isAvailable = false;  // it runs

  void StartBonus(int target, float time);
  virtual void Action(float time);
  void NormalAction() { Light((currentNumber + 1) % static_cast<int>(objects.size())); }
  void RandomAction(float time);
  virtual void PlayAction(Ref<SceneObject> piece);
  virtual void StopAction(Ref<SceneObject> piece);
  void Describe(Description& out) override;

 private:
  Routine MoveStart(float time);
  Routine Step(float time);
  void Light(int number);
  double ProcessTime() const { return Clock::Game() - startTime_; }

  Ref<SceneObject> currentObject;
  double startTime_ = 0;
  float tempGapTime = 0;
};
ENUM_NAMES(ScarabBonusGame::ActionType, NORMAL, RANDOM)

class ScarabBonusGameGoldObjectList : public Component {
  COMPONENT(ScarabBonusGameGoldObjectList, Component)
 public:
  int goldPiece = 12;
  std::vector<Ref<SceneObject>> goldObjectList, goldTextObjectList;

  Ref<Image> GetGoldImage(int index) const {
    return goldObjectList.at(index)->GetComponent<Image>();
  }
  Ref<Text> GetGoldText(int index) const {
    return goldTextObjectList.at(index)->GetComponent<Text>();
  }
};

// The multipliers on the pieces, and the two that are won.
class ScarabBonusGameGold : public Component {
  COMPONENT(ScarabBonusGameGold, Component)
 public:
  using Table = std::array<int, 12>;  // by piece
  static constexpr Table goldScoreList1{15, 6, 10, 4, 12, 3, 2, 5, 8, 30, 7, 100};
  static constexpr Table goldScoreList2{60, 10, 25, 6, 30, 5, 3, 8, 20, 80, 15, 300};

  Ref<ScarabBonusGameGoldObjectList> goldObjectList;
  std::vector<Ref<Image>> goldImages;  // one for each of the four tiers
  float goldColorEventTime = 1;
  Ref<Text> gold1, gold2;

  // --- the table of a turn
  void ValueChange(int turn);
  int GetScoreListNumber(int64_t multiple) const;  // its piece; 0 where none has it
  int GetGoldNumber(int index) const { return 10 * (1 + TierOf(currentGoldScoreList.at(index))); }
  int MoveGoldObject(int index) const { return currentMoveAnimatorNumber.at(index); }

  // --- one piece
  Ref<Image> SetGold(int multiple) const { return goldImages.at(TierOf(multiple)); }
  void SetGoldSprite(int index);
  void SetNumber(int index, int number);
  void SetGoldNumber(int index) { SetNumber(index, currentGoldScoreList.at(index)); }
  void HideNumber(int index) { goldObjectList->GetGoldText(index)->text.clear(); }
  void GoldColorUp(int index);
  void GoldColorDown(int index);
  void GoldColorHide(int index);
  void SetActiveText(int index);  // takes it off the board

  // --- all of them
  void SetAllGoldHide() { ForAll(&ScarabBonusGameGold::HideNumber); }
  void GoldColorUpAll() { ForAll(&ScarabBonusGameGold::GoldColorUp); }
  void GoldColorDownAll() { ForAll(&ScarabBonusGameGold::GoldColorDown); }
  void GoldColorHideAll() { ForAll(&ScarabBonusGameGold::GoldColorHide); }
  void ShowGoldText();                                             // with the table's values
  void ShowGoldText2() { ForAll(&ScarabBonusGameGold::PutBack); }  // as they are

  // --- what is won
  void SetSubGoldText1(int index) { ShowWon(*gold1, index); }
  void SetSubGoldText2(int index) { ShowWon(*gold2, index); }
  void HideSubGoldText();

 protected:
  void OnStarted() override { GoldColorHideAll(); }

 private:
  static int TierOf(int multiple) { return (multiple >= 7) + (multiple >= 13) + (multiple >= 100); }
  void ForAll(void (ScarabBonusGameGold::*action)(int index));
  void PutBack(int index);
  void ShowWon(Text& slot, int index) const;

  Table currentGoldScoreList{}, currentMoveAnimatorNumber{};
};

// A light that goes round by itself, for designs to start.
class ScarabBonusGameGoldAnimation : public Component {
  COMPONENT(ScarabBonusGameGoldAnimation, Component)
 public:
  std::vector<Ref<SceneObject>> gold;

  void PlayGoldAnimation();
  void StopGoldAnimation();
  void Play(Ref<SceneObject> piece);
  void Stop(Ref<SceneObject> piece);

 private:
  Routine Chase();

  size_t goldCount = 0;  // the next piece
  RoutineHandle chase_;
};

class ScarabBonusGameSound : public Component {
  COMPONENT(ScarabBonusGameSound, Component)
 public:
  Ref<AudioClip> bonusBGM;
  Ref<AudioClip> pieceSoundClips1;               // each step of the light, at first
  std::vector<Ref<AudioClip>> pieceSoundClips2;  // later these, in turn
  Ref<AudioClip> goldInEffect, goldOutEffect;    // may be none
  float soundNextTime = 4;

  void PlayBonusBGM();
  void StopBonusBGM() { audioSource->Stop(); }
  void StopBonusBGMFadeOut();
  void GoldIn() { PlayEffect(goldInEffect); }
  void GoldOut() { PlayEffect(goldOutEffect); }
  void GoldSound();
  void StartSoundTypeTimer() { seriesFrom_ = Clock::Game() + soundNextTime; }
  void ResetSoundType();

 protected:
  void OnCreated() override;
  void OnEnabled() override;

 private:
  void PlayEffect(Ref<AudioClip> clip);

  Ref<AudioSource> audioSource, audioSource2;  // music; effects
  std::optional<double> seriesFrom_;
  size_t nextBigSound = 0;
};

}  // namespace client::legacy
