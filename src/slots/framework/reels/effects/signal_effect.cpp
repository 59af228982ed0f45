/*
 * Plays teaser items from two lists, one for spins and one for big wins. PlayItem checks an item,
 * starts Signal as a separate routine for what is seen and heard, and meanwhile waits for the
 * item's delay and lifeTime on behalf of the caller. The show and the caller's wait can therefore
 * end at different times. Stop clears the run-time state of an item, whether its show has finished
 * or is cut short. OnSlotMachineAwake has to run before a built-in spin condition is checked,
 * since that reads the machine's info.
 */
#include "slots/framework/reels/effects/signal_effect.h"

#include "slots/framework/foundation/sound/sound_player.h"
#include "slots/framework/machine/slot_machine.h"

namespace slots {

FIELDS(SignalEffect::SpinConditionItem, condition, customConditions, probability)
FIELDS(SignalEffect::BaseSignalItem, id, delay, duration, lifeTime, target, sound, OnSignalStart,
       OnSignalEnd)
FIELDS(SignalEffect::SpinSignalItem, conditions)
FIELDS(SignalEffect::BigwinSignalItem, probability)
FIELDS(SignalEffect, spinList, bigwinList)

void SignalEffect::OnSlotMachineAwake() {
  slotMachine_ = object->GetComponentInParent<SlotMachine>(true);
}

// --- items

int SignalEffect::GetItemCount(SignalPosition position) const {
  return static_cast<int>(position == SignalPosition::Spin ? spinList.size() : bigwinList.size());
}

// The pointers lead into the lists themselves, so adding or removing items can invalidate them.
std::vector<SignalEffect::BaseSignalItem*> SignalEffect::GetItemList(SignalPosition position) {
  std::vector<BaseSignalItem*> items;
  for (int i = 0; i < GetItemCount(position); ++i) items.push_back(GetItem(position, i));
  return items;
}

SignalEffect::BaseSignalItem* SignalEffect::GetItem(SignalPosition position, int index) {
  if (index < 0 || index >= GetItemCount(position)) return nullptr;
  auto at = static_cast<size_t>(index);
  if (position == SignalPosition::Spin) return &spinList[at];
  return &bigwinList[at];
}
SignalEffect::BaseSignalItem* SignalEffect::GetItem(SignalPosition position, std::string_view id) {
  return GetItem(position, FindItem(position, id));
}
// An empty id matches nothing, so items without an id can be reached by index only. Of several
// items with the same id, the first is found.
int SignalEffect::FindItem(SignalPosition position, std::string_view id) {
  for (int i = 0; !id.empty() && i < GetItemCount(position); ++i)
    if (GetItem(position, i)->id == id) return i;
  return -1;
}

void SignalEffect::ForcePlayOnce(SignalPosition position, std::string_view id) {
  ForcePlayOnce(position, FindItem(position, id));
}
void SignalEffect::ForcePlayOnce(SignalPosition position, int index) {
  if (BaseSignalItem* item = GetItem(position, index)) item->forcePlayOnce = true;
}

// --- whether one plays

namespace {
// The first test keeps 0 from passing when the random number is itself 0.
bool Draw(float probability) { return probability > 0 && RandomFloat(0, 1) <= probability; }
}  // namespace

// Does not check the index; PlayItem does so beforehand through GetItem.
bool SignalEffect::IsValid(SignalPosition position, int index) {
  auto at = static_cast<size_t>(index);
  return position == SignalPosition::Spin ? IsValid(spinList[at])
                                          : Draw(bigwinList[at].probability);
}

// One passing condition is enough, and an item without conditions does not pass. Every condition
// that holds has its own draw: two that hold with probability 0.5 each pass in 0.5 + 0.5 * 0.5 =
// 75% of checks.
bool SignalEffect::IsValid(SpinSignalItem& item) const {
  for (const SpinConditionItem& condition : item.conditions) {
    bool isForced = std::exchange(item.forcePlayOnce, false);
    if (!condition.customConditions.Empty()) {
      CustomConditionStatus status;
      condition.customConditions(status);
      // The status starts out valid, so the handlers pass the condition unless one calls Failure.
      // After a failure the built-in condition can still hold; with None, which does not hold, the
      // handlers alone decide.
      isForced = status.IsValid();
    }
    if ((isForced || Holds(condition.condition)) && Draw(condition.probability)) return true;
  }
  return false;
}

bool SignalEffect::Holds(SpinCondition condition) const {
  const SlotMachineInfo& info = *slotMachine_->Info;
  // The win conditions below are lower bounds and not exact matches, so they depend on the order
  // of the WinGrade values.
  WinGrade grade = info.SpinResult.WinGrade;
  switch (condition) {
    case SpinCondition::None: return false;
    case SpinCondition::Bigwin: return grade >= WinGrade::Big;
    case SpinCondition::HugeWin: return grade >= WinGrade::Huge;
    case SpinCondition::MegaWin: return grade >= WinGrade::Mega;
    case SpinCondition::EpicWin: return grade >= WinGrade::Epic;
    case SpinCondition::FreeGame: return info.IsFreespinStart && !info.IsFreespinRestart;
    case SpinCondition::ExtraFreeSpin: return info.IsExtraSpin;
  }
  return false;
}

// --- playing

Routine SignalEffect::Play(SignalPosition position) {
  // An item that fails its check returns without waiting, so the next is tried at once. The order
  // of the list is thus the priority.
  for (int i = 0; i < GetItemCount(position); ++i)
    if (co_await PlayItem(position, i)) break;
}
Routine SignalEffect::Play(SignalPosition position, std::string id) {
  return Play(position, FindItem(position, id));
}
Routine SignalEffect::Play(SignalPosition position, int index) {
  co_await PlayItem(position, index);
}

Task<bool> SignalEffect::PlayItem(SignalPosition position, int index) {
  BaseSignalItem* item = GetItem(position, index);
  if (!item) {
    LogWarning("SignalEffect - Play : item이 null 입니다.");
    co_return false;
  }
  if (!IsValid(position, index)) co_return false;
  // A show still running from an earlier call is ended first, so that an item has one routine at a
  // time.
  if (item->coroutine) Stop(*item);
  // Read before the waits, because the item pointer may no longer be good after them.
  float delay = item->delay, lifeTime = item->lifeTime;
  item->coroutine = StartRoutine(Signal(position, index));
  if (delay > 0) co_await Seconds(delay);
  // With delay 0.5, duration 2 and lifeTime 1, the caller goes on after 1.5 seconds while the item
  // shows until 2.5.
  if (lifeTime > 0) co_await Seconds(lifeTime);
  co_return true;
}

Routine SignalEffect::Signal(SignalPosition position, int index) {
  // Looks the item up anew at each use instead of holding a reference across the waits. The index
  // has to stay in range until the end.
  auto item = [&]() -> BaseSignalItem& { return *GetItem(position, index); };
  item().OnSignalStart();
  // The target stays hidden during the delay, although OnSignalStart has already been raised.
  if (item().target) item().target->SetActive(false);
  if (item().delay > 0) co_await Seconds(item().delay);
  if (item().target) item().target->SetActive(true);
  if (Ref<SoundPlayer> sound = item().sound) {
    sound->fadeOut = 0;
    sound->Play();
  }
  if (item().duration > 0) co_await Seconds(item().duration);
  if (Ref<SoundPlayer> sound = item().sound) {
    sound->fadeOut = 0.3f;
    sound->Stop();
  }
  item().OnSignalEnd();
  Stop(item());
}

// Does not raise OnSignalEnd; Signal does that itself before it calls this, so an item cut short
// ends without the event.
void SignalEffect::Stop(BaseSignalItem& item) {
  std::exchange(item.coroutine, {}).Stop();
  if (item.target) item.target->SetActive(false);
  item.forcePlayOnce = false;
}
void SignalEffect::Stop(SignalPosition position, std::string_view id) {
  Stop(position, FindItem(position, id));
}
void SignalEffect::Stop(SignalPosition position, int index) {
  if (BaseSignalItem* item = GetItem(position, index)) Stop(*item);
}
void SignalEffect::StopAll() {
  for (SignalPosition position : {SignalPosition::Spin, SignalPosition::BigWin})
    for (BaseSignalItem* item : GetItemList(position)) Stop(*item);
}

}  // namespace slots
