#pragma once
// The lines of a ladder. Which target the player picks never changes the win: the picked one shows
// the line's first value, and the others the rest.
#include "slots/legacy/bonus/hosted/auto_touch.h"
#include "slots/legacy/bonus/multi_step/progress.h"
#include "slots/legacy/bonus/picks/items.h"

namespace client::legacy {

enum class StepState { MULTISTEP_WAIT, MULTISTEP_PLAYING, MULTISTEP_END };

// Runs through numbered phases, each of which plays the items that are tagged with it. It reports
// to its parent: the win by "OnSendAddScore", and the pick by "OnTouchValue".
class MultiStepLine : public MultistepStoBehaviour, public Describable {
  COMPONENT(MultiStepLine, MultistepStoBehaviour)
 public:
  static constexpr int kBeforePick = 3, kPick = 4, kPicked = 5;

  float delayRestoreTime = 3;  // from a winning pick to its report
  StepState stepState = StepState::MULTISTEP_WAIT;
  bool isFever = false;  // the values are multipliers
  std::vector<int64_t> scoreList;

  void Init(bool fever, std::vector<int64_t> values);
  // Ends when its game has added the win; before a wheel (`isSecond`), with its last phase.
  Routine GameControllerEvent(uint8_t savedPick, bool isAuto, bool isSecond);
  void ButtonTouch(int pick);
  void STOButtonTouch(int pick) { StoValue = pick; }
  virtual int GetStateCount(int tag) const = 0;
  virtual void SetNumberWidth(int optionNumSymbolCount) = 0;
  int64_t Win() const { return ValueAt(0); }
  void Describe(Description& out) override;

 protected:
  virtual void InfoInit() = 0;
  virtual std::vector<std::optional<float>> HoldTimes() const = 0;  // of every phase, from 0
  virtual void PlayPhase(int tag) = 0;
  virtual void TouchedEvent(int pick) = 0;
  virtual Bytes GameData() const = 0;
  virtual std::string TargetInWords(size_t valueIndex) const;
  std::string NameInWords() const;
  virtual std::string TitleInWords() const { return NameInWords() + ":"; }

  void SendRestoreData(int pick) const;
  int64_t ValueAt(size_t index) const { return index < scoreList.size() ? scoreList[index] : 0; }
  // The index of the value under a target. Both arguments count from 1.
  static size_t ValueIndex(int target, int pick) {
    return target == pick ? 0 : target - (target > pick);
  }

 private:
  void Pick(int pick, float reportDelay);
  Routine OnSendAddScore(float delay);

  int phase_ = 0;
  int picked_ = 0;
  std::optional<int> StoValue;  // what the countdown has picked
};

// Three or five targets.
class MultiStepController : public MultiStepLine {
  COMPONENT(MultiStepController, MultiStepLine)
 public:
  float ani_Click_Ago_01 = 2, ani_Click_Ago_02 = 2, ani_Click_Ago_03 = 2, ani_Click = 2;
  float ani_Click_After_01 = 2, ani_Click_After_02 = 2, ani_Click_After_03 = 2;
  std::vector<MultiStep::AniInfo> aniInfoArray;

  int GetStateCount(int tag) const override;
  void SetNumberWidth(int optionNumSymbolCount) override;

 protected:
  void InfoInit() override;
  std::vector<std::optional<float>> HoldTimes() const override;
  void PlayPhase(int tag) override;
  void TouchedEvent(int pick) override;
  Bytes GameData() const override { return {0}; }
};

// Three hidden cards against an open one. Their ranks are made up here: above the open card's where
// they win, and below it where they don't. A card is its rank index plus 13 for each suit.
class MultiStepServe : public MultiStepLine {
  COMPONENT(MultiStepServe, MultiStepLine)
 public:
  static constexpr int kNoCard = 255;

  float aniTimeClickPrev01 = 2, aniTimeClickPrev02 = 2, aniTimeClickPrev03 = 2, animationClick = 2;
  float aniTimeClickAfter01 = 2, aniTimeClickAfter02 = 2, aniTimeClickAfter03 = 2;
  std::vector<Ref<MultiStepVegas::AnimationInfo>> aniInfoArray;
  int viewOpenCard = 0;
  std::vector<int> viewHideCardArray;  // in the order of the values; none on the fever line

  static int GetRandomCardOpenIndex();
  static int GetCardNumber(int rank);
  static std::vector<int> GetRandomOtherCardIndex(int openCard, const std::vector<int64_t>& values,
                                                  int savedCard);
  std::vector<int> HideCardSetting(int openCard, const MultistepSaveData& saved) const;
  using MultiStepLine::SendRestoreData;
  int GetStateCount(int tag) const override;
  void SetNumberWidth(int optionNumSymbolCount) override;

 protected:
  void InfoInit() override;
  std::vector<std::optional<float>> HoldTimes() const override;
  void PlayPhase(int tag) override;
  void TouchedEvent(int pick) override;
  Bytes GameData() const override;
  std::string TargetInWords(size_t valueIndex) const override;
  std::string TitleInWords() const override;

 private:
  int CardAt(size_t index) const;
};

}  // namespace client::legacy
