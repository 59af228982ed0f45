/*
 * Plays the hunt of the free games through animators: the zone over the centre cell, and the
 * enemies with their coin values. Plain calls set a trigger and return, while the WaitForEndOf
 * routines go through WaitForEndOfAnimation, which polls two fields that the animation writes by
 * StopAnimation and SendAnimationEvent. EnemiesHUD1046 reaches one enemy by index or all of them
 * through its own animator, and each enemy counts its own stack effects.
 */
#include "slots/machines/1046/hunting_1046.h"

#include "engine/ui/description.h"
#include "engine/ui/text.h"
#include "slots/machines/1046/slot_machine_1046.h"
#include "slots/machines/common/common.h"

namespace slots::s1046 {

FIELDS(HuntingZone1046, animator)
METHODS(HuntingZone1046, StopAnimation, SendAnimationEvent)
FIELDS(EnemyHudItem1046, animator, coinText, textMaxLength, appearEffect, stackEffect1,
       stackEffect2, stackEffect3, disableList)
METHODS(EnemyHudItem1046, SetAsLastSibling, SetAsFirstSibling, PlayAppearEffect)
FIELDS(EnemiesHUD1046, enemiesAnimator, itemList, disableList)

// --- the zone

void HuntingZone1046::ShowImmediately() {
  object->SetActive(true);
  animator->SetTrigger(TRIGGER_IDLE);
}
void HuntingZone1046::Hit() { animator->SetTrigger(TRIGGER_HIT); }
void HuntingZone1046::Attack(AttackType type) { animator->SetTrigger(TriggerOf(type)); }

std::string_view HuntingZone1046::TriggerOf(AttackType type) {
  switch (type) {
    case AttackType::Enemy_1: return TRIGGER_ATTACK_1;
    case AttackType::Enemy_2: return TRIGGER_ATTACK_2;
    case AttackType::Enemy_3: return TRIGGER_ATTACK_3;
    case AttackType::Enemy_4: return TRIGGER_ATTACK_4;
    default: return TRIGGER_ATTACK_ALL;
  }
}

Routine HuntingZone1046::WaitForEndOfShow() {
  // The wait ends at once on an inactive object, so the zone is switched on first.
  object->SetActive(true);
  co_await WaitForEndOfAnimation(std::string(TRIGGER_OPEN), {});
}

Routine HuntingZone1046::WaitForEndOfHide(EventHandler handler) {
  co_await WaitForEndOfAnimation(std::string(TRIGGER_CLOSE), std::move(handler));
  object->SetActive(false);
}

Routine HuntingZone1046::WaitForEndOfAttack(AttackType type) {
  return WaitForEndOfAnimation(std::string(TriggerOf(type)), {});
}

// A hidden zone plays nothing, so there is no end to wait for.
Routine HuntingZone1046::WaitForEndOfAnimation(std::string trigger, EventHandler handler) {
  // Cleared before the trigger is set, because a stop or an event left over from an earlier
  // animation would end this wait early or reach the wrong handler.
  eventIndex_ = -1;
  isStop_ = false;
  animator->SetTrigger(trigger);
  auto deliver = [&] {
    // The exchange empties the slot before the handler runs, so an index is delivered once and not
    // again on the next frame.
    if (int index = std::exchange(eventIndex_, -1); index >= 0 && handler) handler(index);
  };
  for (; !isStop_ && IsActive(); co_await NextFrame()) deliver();
  deliver();  // a long frame may hold an event and the end
}

void HuntingZone1046::Describe(Description& out) {
  out.Line("The centre cell is the hunting zone");
}

// --- an enemy

void EnemyHudItem1046::OnEnabled() {
  ResetStackEffect();
  HideAll(disableList);
}

void EnemyHudItem1046::OnDisabled() {
  HideAll(disableList);
  // Triggers that no transition has consumed yet would otherwise fire when the enemy is shown
  // again.
  if (animator) LudraExtensions::ResetAllTriggers(*animator);
}

void EnemyHudItem1046::PlayAnimation(std::string_view trigger) {
  SetOnlyTrigger(animator, trigger);
}

void EnemyHudItem1046::PlayAppearEffect() { Reactivate(appearEffect); }

void EnemyHudItem1046::ShowStack(int count) {
  stackEffectCount = count;
  // The first effect stays on with the others, while the second gives way to the third: a count of
  // 4 shows the first and the third.
  SetShown(stackEffect1, count >= 1);
  SetShown(stackEffect2, count == 2);
  SetShown(stackEffect3, count >= 3);
}

void EnemyHudItem1046::SetCoinValue(int64_t value, float duration) {
  NumberFormat format;
  // Zero and negative values count as one digit. With a limit of 6, a value of 8 digits has an
  // excess of 2 and gets unit index 0; one of 10 digits has an excess of 4 and gets index 1. The
  // index stops at 2.
  int excess = (value < 1 ? 1 : MathUtils::DigitCount(value)) - textMaxLength;
  if (textMaxLength > 0 && excess > 0) {
    format.kmb = StringUtils::DefaultKMBOption();
    format.kmb->forceKMBUnitIndex = std::min((excess - 1) / 3, 2);
  }
  SetNumber(coinText, value, format, std::max(duration, 0.f));
}

// --- all enemies

void EnemiesHUD1046::OnEnabled() { HideAll(disableList); }
void EnemiesHUD1046::OnDisabled() { HideAll(disableList); }

void EnemiesHUD1046::AppearAnimationAll() { enemiesAnimator->SetTrigger(TRIGGER_APPEAR); }

void EnemiesHUD1046::AttackAnimation(int index) {
  Item(index).PlayAnimation(TRIGGER_ATTACK);
  Item(index).PlayStackEffect();
}

void EnemiesHUD1046::AttackAnimationAll() {
  enemiesAnimator->SetTrigger(TRIGGER_ATTACK);
  // The shared trigger leaves the stack counts alone, so they are raised enemy by enemy.
  for (const Ref<EnemyHudItem1046>& item : itemList) item->PlayStackEffect();
}

void EnemiesHUD1046::Describe(Description& out) {
  out.HideChildren();
  Description::Rows rows = {{"Enemy:"}, {"Pays:"}};
  // Ends with the shorter of the two lists, so neither lookup runs past its end.
  for (int i = 0; i < std::min<int>(GetCount(), SlotMachine1046::kEnemyIDs.size()); ++i) {
    rows[0].emplace_back(SlotMachine1046::kEnemyIDs[i]);
    rows[1].push_back(Item(i).coinText->text);
  }
  out.Grid(rows);
}

}  // namespace slots::s1046
