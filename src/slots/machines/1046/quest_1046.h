#pragma once
#include "engine/ui/describable.h"
#include "engine/ui/slider.h"
#include "slots/framework/ui/ui_road.h"

namespace slots::s1046 {

// A place on the quest's road. The last step of a chapter and step 0 of the next are one node.
struct QuestPosition {
  int chapter = 0, step = 0;
  bool operator==(const QuestPosition&) const = default;
};

enum class QuestStepState { None, Clear, Progress, ClearAndProgress };

// One node.
class QuestStep1046 : public Component {
  COMPONENT(QuestStep1046, Component)
 public:
  static constexpr std::string_view TRIGGER_NAME = "State";
  static constexpr int TRIGGER_NONE = 0, TRIGGER_PROGRESS = 1;
  static constexpr int TRIGGER_PROGRESS_AND_CLEAR = 2, TRIGGER_CLEAR = 3;

  Ref<Animator> animator;
  Ref<SceneObject> clearObject, progressObject;

  void SetState(QuestStepState state, bool force);
  QuestStepState State() const { return state_; }
  Ref<SceneObject> CachedTransform() const { return object; }

 protected:
  void OnEnabled() override { currentTrigger_ = -1; }

 private:
  QuestStepState state_ = QuestStepState::None;
  int currentTrigger_ = -1;
};

// The chapters that are shown together.
class QuestHudItem1046 : public Component {
  COMPONENT(QuestHudItem1046, Component)
 public:
  struct Chapter {
    RECORD(Chapter)
    int id = 0;
    std::vector<Ref<QuestStep1046>> stepList;
    int StepCount() const { return static_cast<int>(stepList.size()); }
  };

  bool zeroStepIsClear = false;  // step 0 is the end of the chapter before it
  Ref<Slider> slider;
  Ref<SceneObject> startEffect;
  std::vector<Chapter> chapterList;
  float sliderWidth = 0;  // computed

  const Chapter* GetChapter(int id) const;
  bool ContainsID(int id) const { return GetChapter(id) != nullptr; }
  const Chapter& GetChapterWithIndex(int index) const { return chapterList.at(index); }
  int ChapterCount() const { return static_cast<int>(chapterList.size()); }
  void ChangeState(QuestPosition at, QuestStepState state, bool force);
  void SetStep(QuestPosition at);

 protected:
  void OnCreated() override;

 private:
  QuestStepState StateOf(QuestPosition node, QuestPosition current) const;
};

// The road of the quest: on the machine, on the map and in the intro of free games.
class QuestHUD1046 : public Component, public Describable {
  COMPONENT(QuestHUD1046, Component)
 public:
  static constexpr std::string_view OPEN_TRIGGER = "Open";

  Ref<UIRoad> road;
  Ref<Animator> toolTip;
  std::vector<Ref<QuestHudItem1046>> questItemList;
  Ref<SoundPlayer> normalStepSFX, bonusStepSFX;
  Event<> onQuestMapOpen;

  Ref<QuestHudItem1046> currentQuestItem;
  Ref<SlotMachine> slotMachine;  // none within a popup

  void SetChapter(QuestPosition at);
  // These walk step by step. Where the end is not ahead, they walk to the end of the road.
  Routine SetChapter(QuestPosition start, QuestStepState startState, QuestPosition end,
                     float moveInterval, bool enableSound);
  Routine SetChapter(QuestPosition start, QuestPosition end, float moveInterval, bool enableSound);
  void ChangeState(QuestPosition at, QuestStepState state, bool force);

  int ConvertChapterToRoadIndex(QuestPosition at) const;
  bool IsValid(QuestPosition at) const { return at.step >= 0 && at.step < StepCount(at.chapter); }
  bool IsLastStep(QuestPosition at) const {
    return IsValid(at) && at.step + 1 == StepCount(at.chapter);
  }

  void OpenQuestMap();
  void OpenToolTip();
  void PlayStepSFX(bool isBonusStep) const;

  void Describe(Description& out) override;

 protected:
  void OnCreated() override;

 private:
  int StepCount(int chapter) const;  // 0 for an unknown one
  Routine Walk(QuestPosition from, QuestPosition end, float moveInterval, bool enableSound);

  QuestPosition shown_;
};

}  // namespace slots::s1046
