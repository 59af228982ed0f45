/*
 * Shows a link symbol's value and badge, and runs the small wheel of those that have one. Values
 * and counts are handed in from outside, while changes of the symbol's visual arrive through the
 * handler hooked in OnCreated. A wheel symbol sets up its strip on first need, idles after
 * OnWheelStart and ends on a result through OnSpinResult. That routine sets visuals, which the
 * handler turns into frame and wheel animations. The idle run must stop before a spin begins,
 * since both move the same reel.
 */
#include "slots/machines/1052/link_symbols_1052.h"

#include "engine/animation/skeleton.h"
#include "engine/content/word_table.h"
#include "engine/text/format.h"
#include "engine/text/text.h"
#include "engine/ui/description.h"
#include "engine/ui/renderer.h"
#include "engine/ui/text_mesh.h"
#include "slots/framework/framework.h"
#include "slots/machines/1052/link_symbol_manager_1052.h"
#include "slots/machines/1052/slot_machine_1052.h"

namespace slots::s1052 {

FIELDS(LinkSymbol1052, rootAnim, badgeAnim, skeleton, highTextTotalBetMultipleValue, badge,
       badge_idle, badgeText, scaleDownSound, scaleUpSound)

void LinkSymbol1052::OnCreated() {
  Base::OnCreated();
  // The handler is virtual, so a wheel symbol gets these calls in its own override.
  Symbol->onVisualActivationChange.Add(this, &LinkSymbol1052::onVisualActivationChangeHandler);
  SetBadgeActive(false);
}

void LinkSymbol1052::OnEnabled() {
  // The search is repeated at each enabling until a machine is found. Until then Show does not
  // choose between the high and the normal text.
  if (slotMachineInfo) return;
  if (auto machine = object->GetComponentInParent<SlotMachine>(true))
    slotMachineInfo = machine->Info;
}

void LinkSymbol1052::onVisualActivationChangeHandler(Ref<slots::Symbol>, SymbolVisualType visual,
                                                     bool activation) {
  if (activation && visual == SymbolVisualType::Etc5 && badgeCount > 0) SetBadgeIdle(false);
}

// --- the badge

void LinkSymbol1052::SetBadgeIdle(bool idle) {
  // Exactly one of the two looks is on after this. SetBadgeActive sets both alike, which is how
  // the badge is hidden altogether.
  badge_idle->SetActive(idle);
  badge->SetActive(!idle);
}

void LinkSymbol1052::SetBadgeActive(bool active) {
  badge_idle->SetActive(active);
  badge->SetActive(active);
}

void LinkSymbol1052::SetBadgeCount(int count, bool isSticky, bool idleActive) {
  // The symbol with id 34 stores 0 and hides its badge whatever count is given. Others hide it
  // below 1 unless they are sticky; a sticky one at 0 has a badge whose text stays as it was.
  bool hasBadge = Symbol->id != NORMAL_WHEEL_SYMBOL_ID;
  badgeCount = hasBadge ? count : 0;
  if (!hasBadge || (count < 1 && !isSticky)) return SetBadgeActive(false);
  SetBadgeIdle(idleActive);
  if (count >= 1) badgeText->text = std::to_string(count);
}

// Plays the motion only; the number changes through SetBadgeCount.
void LinkSymbol1052::UpgradeBadgeCount() { badgeAnim->SetTrigger(ANIM_HASH_SCALE_UP); }

void LinkSymbol1052::DecreaseBadgeCount() {
  badgeAnim->SetTrigger(ANIM_HASH_SCALE_DOWN);
  // Passing true for sticky keeps the badge shown when the count goes from 1 to 0, so the
  // shrinking can still be seen.
  SetBadgeCount(badgeCount - 1, true, false);
}

void LinkSymbol1052::SetActiveSwitchBadge(bool active) {
  if (Symbol->id != NORMAL_WHEEL_SYMBOL_ID) SetBadgeIdle(active);
}

// --- the value

void LinkSymbol1052::Show(int64_t payValue) {
  std::string shown = PayInWords(payValue);
  currentValue = payValue;
  // With a bet of 1000 and the default multiple of 20, values from 20000 up count as high.
  if (slotMachineInfo)
    ChangeCoinText(payValue >= slotMachineInfo->CurrentTotalBet() * highTextTotalBetMultipleValue);
  Symbol->SetValue(shown);
  SetValue(shown);  // the symbol tells only of changes
}

// --- motion

void LinkSymbol1052::SetSkin(std::string_view name) {
  // A name that comes before the skeleton is ready is dropped, not kept for later.
  if (!skeleton || !skeleton->IsReady()) return;
  skeleton->SetSkin(name);
  skeleton->initialSkinName = name;
}

void LinkSymbol1052::SetAnimation(std::string_view name, bool loop) {
  if (skeleton) skeleton->AddAnimation(0, name, loop);
}

// A plain link symbol has nothing to spin, so the id goes unused and one frame passes. A caller
// can thus await either kind of symbol.
Routine LinkSymbol1052::OnSpinResult(std::string) { co_await NextFrame(); }

void LinkSymbol1052::ScaleUp(bool update) {
  rootAnim->SetInteger(ANIM_HASH_STATE, 1);
  if (update) Play(scaleUpSound);
}

void LinkSymbol1052::ScaleDown() {
  rootAnim->SetInteger(ANIM_HASH_STATE, 2);
  Play(scaleDownSound);
}

// --- the reel of a wheel symbol

FIELDS(VerticalReel1052)

// --- wheel symbols

FIELDS(LinkReelSymbol1052, reel, reelStrip, moveTime, slowdownAnimationCurve, reelMask, wheel,
       wheelAnimator, frameSkeleton, reelBackSortingGroup, childReelSortingGroup, frameSortingGroup,
       defaultOrder, maskOrder, spinDuration, stopIntervalTime, visualChangeTime, wheelStartTime,
       wheelAppearDelayTime, wheelSpinSound, resultSpinSound, wheelStartVisual, wheelLoopVisual,
       wheelEndVisual)

void LinkReelSymbol1052::OnEnabled() {
  Base::OnEnabled();
  // SetBadgeCount decides by the id, so this is left out while the symbol has none.
  if (!Symbol->id.empty()) SetBadgeCount(0, false, true);
  SetDefaultOrder();
  wheel->SetActive(false);
  reel->SetPosition();
}

void LinkReelSymbol1052::OnDisabled() { StopWheelReel(false); }

void LinkReelSymbol1052::Initialize() {
  if (isInitialize) return;
  Ref<SlotMachine1052> machine = object->GetComponentInParent<SlotMachine1052>(true);
  // The manager must be known before the strip is set up, because SetupValue asks it for the pays.
  // The symbol has to sit below its machine by now.
  linkSymbolManager = machine->linkSymbolManager;
  currentFeature = machine->FeatureState();
  machine->OnFeatureChange.Add(this, &LinkReelSymbol1052::OnChangeFeatureKind);
  SetupReelStrip();
  isInitialize = true;
}

void LinkReelSymbol1052::SetupReelStrip() {
  // The ids come first, as SetupValue walks the strip item by item. The start index is chosen
  // before the reel is initialised.
  reel->reelStrip.Setup(text::Split(reelStrip, ","));
  SetupValue();
  JumpReelStrip();
  reel->Initialize();
}

// Writes the pays at the current bet onto the items listed in DirectPaySymbols; the other items
// keep what they have.
void LinkReelSymbol1052::SetupValue() {
  ReelStrip& strip = reel->reelStrip;
  for (int i = 0; i < strip.Length(); ++i)
    if (LudraExtensions::Contains(DirectPaySymbols, strip.GetID(i)))
      strip.SetValue(i, PayInWords(linkSymbolManager->GetValue(strip.GetID(i))));
}

void LinkReelSymbol1052::JumpReelStrip() {
  currentReelStripIndex = RandomInt(0, reel->reelStrip.Length());
  reel->reelStrip.Jump(currentReelStripIndex);
}

void LinkReelSymbol1052::SetReelStripIndex(int index) {
  Initialize();
  reel->reelStrip.Jump(index);
  ResetSymbolOrder();
}

void LinkReelSymbol1052::ResetSymbolOrder() {
  SetupValue();  // a pooled symbol may have been set up at another bet
  const ReelStrip& strip = reel->reelStrip;
  for (int slot = 0; slot < reel->AllSymbolsLength(); ++slot) {
    // Slots begin ahead of the current index: at index 10 with a half length of 1, slots 0, 1 and
    // 2 take items 9, 10 and 11.
    const ReelStripItem& item =
        strip.GetInfo(strip.CurrentIndex + slot - reel->SubSymbolsHalfLength());
    reel->ChangeSymbol(slot, item.id)->SetValue(item.value);
  }
}

// Keeps the strip above the back and the frame above both: a back of 6 gives 6, 7 and 8.
void LinkReelSymbol1052::SetOrders(int back) {
  reelBackSortingGroup->sortingOrder = back;
  childReelSortingGroup->sortingOrder = back + 1;
  frameSortingGroup->sortingOrder = back + 2;
}

void LinkReelSymbol1052::SetMaskWheelOrder() {
  Ref<SortingGroup> above = object->GetComponentInParent<SortingGroup>();
  SetOrders(above ? above->sortingOrder : maskOrder);
}

void LinkReelSymbol1052::SetSkin(std::string_view name) { frameSkeleton->SetSkin(name); }

void LinkReelSymbol1052::onVisualActivationChangeHandler(Ref<slots::Symbol> symbol,
                                                         SymbolVisualType visual, bool activation) {
  if (!activation) return;
  PlayFrameAnimation(visual);
  // Spin ends the idling and hides the wheel, while Etc5 sets up the strip if that has not
  // happened yet.
  if (visual == SymbolVisualType::Spin) StopWheelReel(false);
  if (visual == SymbolVisualType::Etc5) Initialize();
  Base::onVisualActivationChangeHandler(symbol, visual, activation);
}

void LinkReelSymbol1052::PlayFrameAnimation(SymbolVisualType visual) {
  using enum SymbolVisualType;
  struct Look {
    SymbolVisualType visual;
    std::string_view animation;
    bool loops = false, movesWheel = false;
  };
  // The last three names serve twice: Etc7 plays WheelStart once on the frame and sends the same
  // name to the wheel as a trigger. Visuals that are not listed change nothing.
  constexpr Look looks[] = {{Hit, "Hit", true},
                            {Etc1, "Loop", true},
                            {Etc2, "Result"},
                            {Etc4, "WildHit", true},
                            {Etc5, "Appear"},
                            {Etc7, "WheelStart", false, true},
                            {Etc8, "WheelLoop", false, true},
                            {Etc9, "WheelEnd", false, true}};
  const Look* look = std::ranges::find(looks, visual, &Look::visual);
  if (look == std::end(looks)) return;
  frameSkeleton->SetAnimation(0, look->animation, look->loops);
  if (look->movesWheel) wheelAnimator->SetTrigger(look->animation);
}

void LinkReelSymbol1052::OnAppear() {
  OnWheelActive();
  After(wheelAppearDelayTime, [this] { wheel->SetActive(true); });
}

void LinkReelSymbol1052::OnWheelActive() {
  for (int index = 0; const Ref<slots::Symbol>& symbol : reel->symbols)
    symbol->object->SetActive(reel->IsMainSymbol(index++));
}

void LinkReelSymbol1052::OnWheelStart() {
  // A routine ends when its symbol is switched off, so idling cannot begin on an inactive one.
  if (!object->IsActive()) return LogDebug("OnWheelStart active false");
  SetMaskWheelOrder();
  Initialize();
  reel->OnInitializeSymbolPosition();
  wheel->SetActive(true);
  // Stopping first keeps a second call from leaving two routines that step the same reel.
  idleRoutine_.Stop();
  idleRoutine_ = StartRoutine(StartWheelReel());
  isIdling_ = true;
}

Routine LinkReelSymbol1052::StartWheelReel() {
  co_await EndOfFrame();
  Play(wheelSpinSound);
  co_await reel->KeepStepping(moveTime, slowdownAnimationCurve);
}

void LinkReelSymbol1052::StopWheelReel(bool wheelActive) {
  // Sound, routine and position need resetting only after idling, but the wheel's visibility is
  // set on each call.
  if (isIdling_) {
    LogDebug("StopWheelReel");
    Stop(wheelSpinSound);
    idleRoutine_.Stop();
    isIdling_ = false;
    if (reel) reel->OnInitializeSymbolPosition();
  }
  SetShown(wheel, wheelActive);
}

Routine LinkReelSymbol1052::OnSpinResult(std::string id) {
  Initialize();
  // Initialize does nothing for a symbol that is already set up, so the pays are brought to the
  // current bet here.
  SetupValue();
  // The idle run ends but the wheel stays shown, which leaves the reel to SpinTo alone.
  StopWheelReel(true);
  Symbol->SetVisual(wheelStartVisual);
  Play(resultSpinSound);
  co_await Seconds(wheelStartTime);
  Symbol->SetVisual(wheelLoopVisual);
  co_await reel->SpinTo(id, spinDuration);
  Symbol->SetVisual(wheelEndVisual);
  co_await Seconds(stopIntervalTime);
}

void LinkReelSymbol1052::Describe(Description& out) {
  out.HideChildren();
  // Before the set-up there is no manager to ask for the pay below.
  if (!isInitialize || !wheel->IsActive()) return;
  if (isIdling_ || reel->IsBusy())
    return out.Line(isIdling_ ? "Small wheel idles" : "Small wheel spins");
  const int64_t pay = linkSymbolManager->GetValue(reel->GetMainSymbol(0)->id);
  out.Line(Say("Small wheel shows {0}", Say(PayInWords(pay))));
}

}  // namespace slots::s1052
