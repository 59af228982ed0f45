#pragma once
#include "engine/ui/describable.h"
#include "slots/framework/types.h"

namespace slots {
class SimpleTimer;
}
namespace slots::s1041 {

class SlotMachine1041;

// Lies over a reel while that is a golden wild reel. The last call to show or hide it wins.
class GoldenWild1041 : public Component, public Describable {
  COMPONENT(GoldenWild1041, Component)
 public:
  static constexpr std::string_view TRIGGER_IDLE = "idle", TRIGGER_OFF = "off";

  void Initialize(BaseReel& reel, Ref<Animator> frontTemplate, Ref<Animator> backTemplate,
                  float hideDuration);
  void Show(float interval, float delay);
  void ShowImmediately();
  void Hide();
  void HideImmediately();
  bool IsShow() const { return isShow_; }

  void Describe(Description& out) override;

 private:
  bool Begin(bool show);  // false: not initialized
  std::vector<Ref<Animator>> Parts() const;
  Routine ShowRoutine(float interval, float delay);
  Routine HideRoutine();

  bool isInit_ = false, isShow_ = false;
  std::vector<Ref<Animator>> frontList_;  // by row
  Ref<Animator> back_;
  float hideDuration_ = 0;
};

// A goldbar on its way from a symbol to the reel's counter.
class GoldbarEffect1041 : public Component {
  COMPONENT(GoldbarEffect1041, Component)
 public:
  Ref<SceneObject> startObject;
  std::vector<Ref<SceneObject>> endObjectList;  // by the number of goldbars reached, from one

  void Play();
  void Stop(int endIndex, float duration, std::function<void()> onStop);
  Ref<SceneObject> CachedTransform() const { return object; }

 protected:
  void OnCreated() override;
  void OnDisabled() override { Reset(); }

 private:
  void Reset();

  Ref<SimpleTimer> timer_;
};

// Lets an animation flash the screen.
class FlashTrigger1041 : public Component {
  COMPONENT(FlashTrigger1041, Component)
 public:
  bool autoStartWhenEnable = false;
  float delay = 0;
  Ref<SlotMachine1041> slotMachine1041;  // none: that of the scene

  void Flash() { FlashAt(0); }
  void Flash2() { FlashAt(1); }

 protected:
  void OnEnabled() override;

 private:
  void FlashAt(int index);
};

// Lets an animation shake the reels.
class ShakeTrigger1041 : public Component {
  COMPONENT(ShakeTrigger1041, Component)
 public:
  void Shake();

 protected:
  void OnStarted() override;

 private:
  Ref<SlotMachine1041> slotMachine1041_;
};

// A sprite whose texture moves sideways without end.
class Scrolling1041 : public Component {
  COMPONENT(Scrolling1041, Component)
 public:
  Ref<SpriteRenderer> sprite;
  float scrollSpeed = 0;  // texture widths a second

 protected:
  void OnStarted() override;
  void OnFrame() override;
  void OnDisabled() override { SetOffset(startOffset_); }

 private:
  void SetOffset(Vec2 offset);

  Vec2 startOffset_;
};

}  // namespace slots::s1041
