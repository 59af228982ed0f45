/*
 * Shows a multiplier in three ways: as a badge on a hit symbol, as a trail that flies to a win,
 * and as a row of bottles of which one is chosen. Badge and trail both draw through
 * MultiplyView1074, while the badge gets its number from the SlotMachine1074 above it in the
 * scene. The bottles are put back by Reset before a Play, and setting skip from outside cuts short
 * the waits of a running Play.
 */
#include "slots/machines/1074/bottles_1074.h"

#include "slots/machines/1074/slot_machine_1074.h"
#include "slots/machines/common/common.h"

namespace slots::s1074 {

FIELDS(MultiplyView1074::Info, multiply, target)
FIELDS(MultiplyView1074, InfoList)
FIELDS(MultiplySymbol1074, multiplyView)
FIELDS(BottleTrailEffect1074, multiplyView, bottleTrailTime, bottleTrailAnimCurve,
       bottleTrailAfterDelay)
FIELDS(BottleInfo, multiply, target, anim)
FIELDS(MultipleFeature1074, bottleInfos, bottleOpenDelayList, selectBottomDelayOnSkip, bottleSFX)

void MultiplyView1074::Set(int multiply) {
  // Setting the same number again does nothing. currentMultiply starts at -1, so the first real
  // number gets through, and a number without an entry hides all the targets.
  if (std::exchange(currentMultiply, multiply) == multiply) return;
  for (const Info& info : InfoList) SetShown(info.target, info.multiply == multiply);
}

void MultiplySymbol1074::OnCreated() {
  GetComponent<Symbol>()->onVisualActivationChange.Add(
      this, &MultiplySymbol1074::OnVisualActivationChange);
  HideMultiplyView();
}

void MultiplySymbol1074::OnVisualActivationChange(Ref<Symbol>, SymbolVisualType visualType,
                                                  bool active) {
  // Every other change hides the badge, the end of the hit visual included.
  if (active && visualType == SymbolVisualType::Hit)
    ShowMultiplyView();
  else
    HideMultiplyView();
}

void MultiplySymbol1074::ShowMultiplyView() {
  // Looked up at the first show and then kept, so the symbol must be below the machine in the
  // scene by that time.
  if (!slotMachine_) slotMachine_ = object->GetComponentInParent<SlotMachine1074>();
  Reactivate(multiplyView->object);
  multiplyView->Set(slotMachine_->GetCurrentMultiply());
}

void MultiplySymbol1074::HideMultiplyView() { multiplyView->object->SetActive(false); }

Routine BottleTrailEffect1074::Play(int multiply, Vec2 startPos, Vec2 endPos) {
  LogInfo("BottleTrailEffect1074 Start");
  multiplyView->Set(multiply);
  Reactivate(object);
  object->SetPosition({startPos.x, startPos.y, 0});
  Tween move = Tween::Move(object, {endPos.x, endPos.y, 0}, bottleTrailTime);
  move.SetEase(bottleTrailAnimCurve);
  // Stop deactivates the object, which ends this wait too; otherwise a skip would keep the caller
  // here for the whole flight. Kill then drops what is left of the move, but the delay after it
  // still runs.
  co_await While([&] { return move.IsActive() && IsActive(); });
  move.Kill();
  co_await Seconds(bottleTrailAfterDelay);
  LogInfo("BottleTrailEffect1074 End");
}

void MultipleFeature1074::Reset() {
  for (const BottleInfo& bottle : bottleInfos) {
    LudraExtensions::ResetAllTriggers(*bottle.anim);
    Reactivate(bottle.anim->object);
  }
  IsPlay = skip = false;
}

// The pointer leads into bottleInfos and holds only while that list is unchanged. OpeningOrder
// relies on this, as it leaves out the chosen bottle by its address.
const BottleInfo* MultipleFeature1074::GetBottleInfoWithMultiply(int multiply) const {
  auto found = std::ranges::find(bottleInfos, multiply, &BottleInfo::multiply);
  if (found != bottleInfos.end()) return &*found;
  LogError(Format("GetBottleInfoWithMultiply - bottle 객체를 찾지 못하였음 : {0}", multiply));
  return nullptr;
}

// The others in their order, but for one that is held back as the near miss; then the chosen one.
std::vector<BottleInfo> MultipleFeature1074::OpeningOrder(const BottleInfo& chosen) const {
  std::vector<BottleInfo> order;
  for (const BottleInfo& bottle : bottleInfos)
    if (&bottle != &chosen) order.push_back(bottle);
  // Moves the drawn bottle to the end of the others. With bottles 1, 2, 3, 5, of which 5 is chosen
  // and 2 is drawn, the order becomes 1, 3, 2, 5. With no others there is none to draw.
  if (BottleInfo* nearMiss = DrawOne(order)) {
    LogInfo(Format("MultipleFeature nearmissMultiply : {0}", nearMiss->multiply));
    std::rotate(nearMiss, nearMiss + 1, order.data() + order.size());
  }
  order.push_back(chosen);
  return order;
}

Routine MultipleFeature1074::Play(int targetMultiply) {
  LogInfo("MultipleFeature targetMultiply Start");
  const BottleInfo* chosen = GetBottleInfoWithMultiply(targetMultiply);
  if (!chosen) co_return;
  IsPlay = true;
  LogInfo(Format("MultipleFeature targetMultiply : {0}", chosen->multiply));
  std::vector<BottleInfo> order = OpeningOrder(*chosen);
  for (size_t step = 0; step < order.size(); ++step) {
    // Steps beyond the end of the delay list follow without a wait.
    if (step < bottleOpenDelayList.size()) co_await WaitForSeconds(bottleOpenDelayList[step]);
    const BottleInfo& bottle = order[step];
    bool isChosen = step + 1 == order.size();
    LogInfo(
        Format("Bottle - mul : {0} , state : {1}", bottle.multiply, isChosen ? "SELECT" : "CRACK"));
    if (isChosen) {
      // After a skip the others crack without delay, so this pause sets the chosen one apart. It
      // uses Seconds because WaitForSeconds would return at once while skip is set.
      if (skip) co_await Seconds(selectBottomDelayOnSkip);
      bottle.anim->SetTrigger(bottle.multiply == 1 ? BOTTLE_ANIM_TRIGGER_SELECT_X1
                                                   : BOTTLE_ANIM_TRIGGER_SELECT);
    } else {
      bottle.anim->SetTrigger(BOTTLE_ANIM_TRIGGER_CRACK);
      // Qualified, because the member Play hides the free function here.
      slots::Play(bottleSFX);
    }
  }
  IsPlay = skip = false;
  LogInfo("MultipleFeature targetMultiply End");
}

Routine MultipleFeature1074::WaitForSeconds(float seconds) {
  for (float time = 0; time < seconds && !skip; time += Clock::Delta()) co_await NextFrame();
}

}  // namespace slots::s1074
