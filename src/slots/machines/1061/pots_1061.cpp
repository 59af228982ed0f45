/*
 * Drives three pot animators, the effects that fly from landed symbols into them, and a ten-step
 * gauge with a lock. A landed symbol enters through PotTrail1061::OnPotTrail, which looks up its
 * pot type, flies an effect to that pot and then has PotProgress1061 play the collect. Pot levels
 * and the active feature are read from the shared ExtraInfo1061, so both Initialize calls must
 * come before anything else. The gauge stands apart: it reads its lock from the machine's bet
 * index and follows bet changes through a listener.
 */
#include "slots/machines/1061/pots_1061.h"

#include "engine/text/format.h"
#include "engine/ui/description.h"
#include "slots/machines/1061/link_symbol_manager_1061.h"
#include "slots/machines/1061/slot_machine_1061.h"
#include "slots/machines/common/common.h"

namespace slots::s1061 {

// --- the pots

FIELDS(PotProgress1061::PotInfo, potAnim, sortingGroup)
FIELDS(PotProgress1061::PandaFollow, type, obj)
FIELDS(PotProgress1061, PurplePot, RedPot, BluePot, pandaFollow, collectTime, upgradeTime,
       hitDelayTime)
METHODS(PotProgress1061, OnHitAction)

void PotProgress1061::Initialize(Ref<ExtraInfo1061> extras) {
  // Must be stored first, because the level setters called by UpdatePotLevel read it.
  extraInfo = extras;
  UpdatePotLevel(true);
}

// With init the pots also return to rest: pending triggers are dropped, the follow objects hidden
// and the idle drawing order restored. Without it only the three step values are refreshed, so a
// running animation is left alone.
void PotProgress1061::UpdatePotLevel(bool init) {
  if (init) {
    ResetAllTriggers();
    for (const PandaFollow& follow : pandaFollow) SetShown(follow.obj, false);
    SetIdleOrder();
  }
  SetPurplePotLevel();
  SetRedPotLevel();
  SetBluePotLevel();
}

void PotProgress1061::ResetAllTriggers() {
  for (const PotInfo& pot : {PurplePot, RedPot, BluePot})
    LudraExtensions::ResetAllTriggers(*pot.potAnim);
}

void PotProgress1061::SetIdleOrder() {
  PurplePot.sortingGroup->sortingOrder = IDLE_ORDER_PURPLE;
  BluePot.sortingGroup->sortingOrder = IDLE_ORDER_BLUE;
  RedPot.sortingGroup->sortingOrder = IDLE_ORDER_RED;
}

void PotProgress1061::SetPurplePotLevel() {
  PurplePot.potAnim->SetInteger(ANIM_HASH_STEP, extraInfo->PurplePotLevel);
}
void PotProgress1061::SetRedPotLevel() {
  RedPot.potAnim->SetInteger(ANIM_HASH_STEP, extraInfo->RedPotLevel);
}
void PotProgress1061::SetBluePotLevel() {
  BluePot.potAnim->SetInteger(ANIM_HASH_STEP, extraInfo->BluePotLevel);
}

// Shows the first entry whose type holds all flags of the current feature, then stops. A feature
// of purple alone also matches an entry for purple and red, so the order of the list decides
// between them.
void PotProgress1061::OnHitAction() {
  PotFeatureType feature = extraInfo->CurrentPotFeature;
  for (const PandaFollow& follow : pandaFollow)
    if ((follow.type & feature) == feature) return SetShown(follow.obj, true);
}

// The type is compared for equality, so a combination of colours finds no animator and the routine
// ends without waiting. The trigger is a view kept across the wait; callers pass the static
// constants, which outlive it.
Routine PotProgress1061::PlayFor(PotFeatureType type, std::string_view trigger, float seconds) {
  Ref<Animator> animator = type == PotFeatureType::Purple ? PurplePot.potAnim
                           : type == PotFeatureType::Red  ? RedPot.potAnim
                           : type == PotFeatureType::Blue ? BluePot.potAnim
                                                          : nullptr;
  if (!animator) co_return;
  animator->SetTrigger(trigger);
  co_await Seconds(seconds);
  animator->ResetTrigger(trigger);
}

Routine PotProgress1061::OnCollectTrigger(PotFeatureType type, bool, bool upgrade) {
  co_await PlayFor(type, ANIM_HASH_COLLECT, collectTime);
  // With a pot feature pending, the upgrade is skipped and the levels stay as they are shown.
  if (extraInfo->HasPotFeature()) co_return;
  if (upgrade) co_await OnUpgradeTrigger(type);
  UpdatePotLevel(false);
}

Routine PotProgress1061::OnUpgradeTrigger(PotFeatureType type) {
  return PlayFor(type, ANIM_HASH_UPGRADE, upgradeTime);
}

// Unlike PlayFor, this accepts a combination: each pot whose flag is in the feature is struck and
// raised. The raised order lasts until UpdatePotLevel(true) calls SetIdleOrder.
Routine PotProgress1061::OnHitTrigger(PotFeatureType feature) {
  ResetAllTriggers();
  co_await Seconds(hitDelayTime);
  auto hit = [feature](PotFeatureType type, const PotInfo& pot, int order) {
    if (!Has(feature, type)) return;
    pot.potAnim->SetTrigger(ANIM_HASH_HIT);
    pot.sortingGroup->sortingOrder = order;
  };
  hit(PotFeatureType::Purple, PurplePot, HIT_ORDER_PURPLE);
  hit(PotFeatureType::Red, RedPot, HIT_ORDER_RED);
  hit(PotFeatureType::Blue, BluePot, HIT_ORDER_BLUE);
}

void PotProgress1061::Describe(Description& out) {
  // Reads the step back from the animator, so the text tells what the pot shows rather than what
  // extraInfo holds.
  auto level = [](const PotInfo& pot) { return pot.potAnim->GetInteger(ANIM_HASH_STEP); };
  out.Line(Format("Pots: purple {0}, red {1}, blue {2}", level(PurplePot), level(RedPot),
                  level(BluePot)));
}

// --- trails

FIELDS(PotTrail1061, linkSymbolManager, potProgress, commonPoolRoot, movableEffectRoot,
       purplePotEffectRef, redPotEffectRef, bluePotEffectRef, purplePotTr, redPotTr, bluePotTr,
       moveStartSound, moveEndSound)

void PotTrail1061::Initialize(Ref<ExtraInfo1061> extras) {
  extraInfo = extras;
  auto add = [this](PotFeatureType type, Ref<MovableEffect> effect, Ref<SceneObject> target) {
    // Each colour gets its own pool, target and coroutine group; restarting purple therefore does
    // not cut off red.
    trails_.emplace(type, Trail{EffectPool(effect, commonPoolRoot, 10), target, Coroutines(this)});
  };
  add(PotFeatureType::Purple, purplePotEffectRef, purplePotTr);
  add(PotFeatureType::Red, redPotEffectRef, redPotTr);
  add(PotFeatureType::Blue, bluePotEffectRef, bluePotTr);
}

void PotTrail1061::OnPotTrail(Ref<Symbol> symbol) {
  const auto* info = linkSymbolManager->GetLinkSymbolInfo(symbol->id);
  // A symbol without link info, or with a pot type that has no trail, is passed over.
  if (!info || !trails_.contains(info->potType)) return;
  PotFeatureType type = info->potType;
  Coroutines& routines = trails_.at(type).routines;
  routines.Clear();
  routines.Add(TrailPotBonuses(symbol, type)).Add(OnPotTrailCollect(type)).Sequence();
}

Routine PotTrail1061::TrailPotBonuses(Ref<Symbol> symbol, PotFeatureType type) {
  LogDebug("TrailPotBonuses - Start");
  if (!trails_.contains(type)) co_return;
  // The reference may be held across the flight because a std::map does not move its elements when
  // others are added.
  Trail& trail = trails_.at(type);
  Play(moveStartSound);
  auto onArrival = [sound = moveEndSound] { Play(sound); };
  co_await FlyUntilEndEffect(trail.pool, movableEffectRoot, symbol->object->Position(),
                             trail.target->Position(), onArrival);
}

Routine PotTrail1061::OnPotTrailCollect(PotFeatureType type) {
  co_await potProgress->OnCollectTrigger(type, !extraInfo->HasPotFeature(),
                                         extraInfo->GetPotUpgrade(type));
}

// --- the gauge

FIELDS(SuperBonus1061, mainAnim, gauge, gaugeOnTime, superOnTime, lockViewAnim, gaugeOnSound,
       lockSound, unLockSound)
METHODS(SuperBonus1061, OnClickedBtn)

void SuperBonus1061::OnSlotMachineStart() {
  // IsLock reads the bet from this machine, so it must be found before the first UpdateLockView.
  slotMachine = object->GetComponentInParent<SlotMachine1061>(true);
  slotMachine->OnTotalBetChange.Add(this, &SuperBonus1061::OnTotalBetChangeListener);
  object->SetActive(true);
  lockViewAnim->object->SetActive(true);
  UpdateLockView(false);
}

bool SuperBonus1061::IsLock() const {
  const SlotMachineInfo& info = *slotMachine->Info;
  return info.GetBenefitGrade(info.TotalBetIndex) <= LOCK_BENEFIT_INDEX;
}

void SuperBonus1061::UpdateLockView(bool forced) {
  bool isLock = IsLock();
  // The new state is stored even when the call is forced. Going from unlocked to locked, exchange
  // returns false, which differs from true, so the change is played; a repeat with the same state
  // plays only if forced.
  if (std::exchange(currentLockState, isLock) == isLock && !forced) return;
  // Drops the opposite trigger so that a quick change of bet cannot leave both pending.
  lockViewAnim->ResetTrigger(isLock ? ANIM_HASH_UNLOCK : ANIM_HASH_LOCK);
  lockViewAnim->SetTrigger(isLock ? ANIM_HASH_LOCK : ANIM_HASH_UNLOCK);
  Play(isLock ? lockSound : unLockSound);
}

void SuperBonus1061::Initialize(int gaugeCount, bool isSuper) {
  LudraExtensions::ResetAllTriggers(*lockViewAnim);
  // A count of 23 gives 3 and lights the first three; 10 or 20 gives 0 and leaves all dark, unless
  // isSuper lights the whole gauge.
  int steps = gaugeCount % SUPER_BONUS_INDEX;
  for (int index = 0; const Ref<SceneObject>& light : gauge)
    SetShown(light, index++ < steps || isSuper);
  if (steps > 0) OnTriggerExpect(steps);
  UpdateLockView(true);
}

void SuperBonus1061::OnTriggerExpect(int step) {
  if (step == EXPECT_INDEX) mainAnim->SetTrigger(ANIM_HASH_EXPECT);
}

Routine SuperBonus1061::OnTriggerGauge(int step) {
  if (IsLock()) co_return;
  // Step 10 lights nothing here and goes to the super animation.
  if (step == SUPER_BONUS_INDEX) co_return co_await OnTriggerSuper();
  co_await Seconds(gaugeOnTime);
  Play(gaugeOnSound);
  // Steps count from 1 and lights from 0: step 4 lights index 3, and step 0 is treated as step 1.
  SetShown(ItemAt(gauge, std::max(step, 1) - 1), true);
  mainAnim->SetTrigger(ANIM_HASH_GET);
}

Routine SuperBonus1061::OnTriggerSuper() {
  if (IsLock()) co_return;
  co_await Seconds(superOnTime);
  mainAnim->SetTrigger(ANIM_HASH_SUPER);
}

void SuperBonus1061::OnClickedBtn() {
  const SlotMachineInfo& info = *slotMachine->Info;
  // At least three benefit ranges are needed for index 2 to exist. The lock view is not touched
  // here; it follows the bet change.
  if (IsLock() && info.GetBenefitRangeCount() > LOCK_BENEFIT_INDEX)
    slotMachine->OnTotalBetRequestMap(info.GetBenefitIndex(LOCK_BENEFIT_INDEX));
}

void SuperBonus1061::Describe(Description& out) {
  auto lit = std::ranges::count_if(gauge, [](const auto& light) { return light->IsActiveSelf(); });
  out.Line(Format("Super bonus: {0} of {1}{2}", lit, SUPER_BONUS_INDEX,
                  currentLockState ? ", locked at this bet" : ""));
}

}  // namespace slots::s1061
