#pragma once

namespace Kavrin {
struct PromotionUserInfo;
}

namespace client {

// The panel of the hidden-card promotion: one card for each hand played.
class Event_hiddencard : public Component {
  COMPONENT(Event_hiddencard, Component)
 public:
  Ref<SceneObject> goBackCard;
  std::vector<Ref<SceneObject>> goCard;
  Ref<SceneObject> goEndCard, goPlayTime, goOverPlay;
  Ref<Text> textPlayTime;
  Ref<SceneObject> goInGameUI, goGetEffect;

  virtual void AllOffUI();
  virtual void Init();
  virtual Routine PlayShowCard(int count);  // pops the last of so many cards
  void OverPlay();                          // all cards are collected
  void SetPlayCount(int count);             // at once
  void SetPlayTime(const Kavrin::PromotionUserInfo& info);
  Routine SetPlayTime(int count, bool isComplete, bool isOverPlay);
  Routine ShowEffect();

 private:
  void ShowCards(int count);
};

}  // namespace client
