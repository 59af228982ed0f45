/*
 * Declares the animated pieces of the hunt: a zone whose animations can be awaited, and a list of
 * enemies with coin values and stack effects. The animations call back into methods set apart for
 * them; in the zone these only write isStop_ and eventIndex_, which a waiting routine reads once
 * per frame. The waits of a zone share both fields, so two at the same time would take each
 * other's signals.
 */
#pragma once
#include "engine/ui/describable.h"
#include "slots/framework/types.h"

namespace slots::s1046 {

// The frame over the centre cell in free games. Its animations report their own ends.
class HuntingZone1046 : public Component, public Describable {
  COMPONENT(HuntingZone1046, Component)
 public:
  // TriggerOf gives the first four their own triggers and sends any other value to
  // TRIGGER_ATTACK_ALL.
  enum class AttackType { Enemy_1, Enemy_2, Enemy_3, Enemy_4, AllEnemies };
  using EventHandler = std::function<void(int eventIndex)>;

  static constexpr std::string_view TRIGGER_OPEN = "Open", TRIGGER_CLOSE = "Close";
  static constexpr std::string_view TRIGGER_HIT = "Hit", TRIGGER_OFF = "Off", TRIGGER_IDLE = "Idle";
  static constexpr std::string_view TRIGGER_ATTACK_1 = "Attack_1", TRIGGER_ATTACK_2 = "Attack_2";
  static constexpr std::string_view TRIGGER_ATTACK_3 = "Attack_3", TRIGGER_ATTACK_4 = "Attack_4";
  static constexpr std::string_view TRIGGER_ATTACK_ALL = "AttackAll";

  Ref<Animator> animator;

  void ShowImmediately();
  // This also ends a wait in progress, whose loop runs only while the zone is active.
  void HideImmediately() { object->SetActive(false); }
  void Hit();
  void Attack(AttackType type);
  Routine WaitForEndOfShow();
  Routine WaitForEndOfHide(EventHandler handler);
  Routine WaitForEndOfAttack(AttackType type);
  // The routine can outlive the caller's arguments, so it takes the trigger and the handler by
  // value.
  Routine WaitForEndOfAnimation(std::string trigger, EventHandler handler);

  // --- for its animations
  void StopAnimation() { isStop_ = true; }
  // There is room for one index: a second event before the next frame replaces the first.
  void SendAnimationEvent(int index) { eventIndex_ = index; }

  void Describe(Description& out) override;

 private:
  static std::string_view TriggerOf(AttackType type);

  bool isStop_ = false;
  int eventIndex_ = -1;  // not yet delivered
};

// An enemy, with the coins that it is worth.
class EnemyHudItem1046 : public Component {
  COMPONENT(EnemyHudItem1046, Component)
 public:
  Ref<Animator> animator;
  Ref<Text> coinText;
  int textMaxLength = 0;  // digits; 0: never shortened
  Ref<SceneObject> appearEffect, stackEffect1, stackEffect2, stackEffect3;
  std::vector<Ref<SceneObject>> disableList;

  // Goes up by one with each PlayStackEffect and back to 0 when the enemy is enabled.
  int stackEffectCount = 0;

  void PlayAnimation(std::string_view trigger);
  void PlayStackEffect() { ShowStack(stackEffectCount + 1); }
  void ResetStackEffect() { ShowStack(0); }
  void SetCoinValue(int64_t value, float duration);

  // --- for its animations
  void SetAsLastSibling() { object->SetAsLastSibling(); }
  void SetAsFirstSibling() { object->SetAsFirstSibling(); }
  void PlayAppearEffect();

 protected:
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void ShowStack(int count);
};

// Finds its enemies by their position in itemList. Calls for one enemy use that enemy's own
// animator; calls for all of them set a single trigger on enemiesAnimator.
class EnemiesHUD1046 : public Component, public Describable {
  COMPONENT(EnemiesHUD1046, Component)
 public:
  static constexpr std::string_view TRIGGER_APPEAR = "Appear", TRIGGER_ATTACK = "Attack";
  static constexpr std::string_view TRIGGER_START_LOOP = "StartLoop";

  Ref<Animator> enemiesAnimator;
  std::vector<Ref<EnemyHudItem1046>> itemList;
  std::vector<Ref<SceneObject>> disableList;

  int GetCount() const { return static_cast<int>(itemList.size()); }
  void SetCoinValue(int index, int64_t value, float duration) {
    Item(index).SetCoinValue(value, duration);
  }
  void LoopAnimation(int index) { Item(index).PlayAnimation(TRIGGER_START_LOOP); }
  void AppearAnimation(int index) { Item(index).PlayAnimation(TRIGGER_APPEAR); }
  void AppearAnimationAll();
  void AttackAnimation(int index);
  void AttackAnimationAll();

  void Describe(Description& out) override;

 protected:
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  // at() throws for an index outside the list instead of reading past its end.
  EnemyHudItem1046& Item(int index) const { return *itemList.at(index); }
};

}  // namespace slots::s1046
