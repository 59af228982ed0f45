/*
 * Shows link symbols: coins and jackpots as a text, wheels as a small reel inside the symbol. Show
 * sets the base value and drops earlier upgrades, and SetUpgradeValue then adds on top of it. A
 * wheel steps idly from OnWheelStart until OnSpinResult stops that and spins to the result.
 * Changes of the symbol's visual come back through onVisualActivationChangeHandler, which drives
 * the wheel's frame animation. Face values come from the manager's table, so a wheel sets up its
 * strip only once the manager is initialized.
 */
#include "slots/machines/1061/link_symbols_1061.h"

#include "engine/animation/skeleton.h"
#include "engine/content/word_table.h"
#include "engine/text/format.h"
#include "engine/text/text.h"
#include "engine/ui/description.h"
#include "engine/ui/text_mesh.h"
#include "slots/machines/1061/link_symbol_manager_1061.h"
#include "slots/machines/common/common.h"

namespace slots::s1061 {
namespace {

void SetSortingOrder(Ref<SortingGroup> group, int order) {
  // A symbol may lack some of its groups, and those are skipped.
  if (group) group->sortingOrder = order;
}

void SetMaskRange(Ref<SpriteMask> mask, int back, int front) {
  if (!mask) return;
  mask->backSortingOrder = back;
  mask->frontSortingOrder = front;
}

}  // namespace

// --- reels

std::string RandomOrdinarySymbol() { return std::to_string(RandomInt(1, 12)); }

void ReplaceWithOrdinarySymbols(ReelStrip& strip, int firstId, int lastId) {
  // An id that is no number counts as 0. Each replaced entry gets its own random draw, so equal
  // ids can turn into different symbols.
  for (int i = 0; i < strip.Length(); ++i)
    if (int id = text::Parse<int>(strip.GetID(i)).value_or(0); id >= firstId && id <= lastId)
      strip.SetID(i, RandomOrdinarySymbol());
}

FIELDS(VerticalReel1061, wheelReel, targetMask)

void VerticalReel1061::OnSlotMachineAwake() {
  // Runs before the base class wakes, so that it finds a strip whose ids from 21 up are already
  // replaced.
  ConvertReelStrip();
  Base::OnSlotMachineAwake();
}

Ref<Symbol> VerticalReel1061::AddSymbol(int reelStripIndex, std::string_view id,
                                        std::string_view value, bool addToFirst) {
  Ref<Symbol> symbol = Base::AddSymbol(reelStripIndex, id, value, addToFirst);
  // The unlock symbol is moved even if it is not marked as a link symbol.
  if (wheelReel && (symbol->isLink || id == UNLOCK_SYMBOL)) symbol->object->SetParent(wheelReel);
  return symbol;
}

// --- coins and jackpots

FIELDS(LinkSymbol1061, highTextTotalBetMultipleValue, spine, dpBase, upgradeValueText,
       upgradeSymbol, unlockSymbol, upgradeSorting, coinVisualSorting, idleSortingGroup)

void LinkSymbol1061::OnCreated() {
  Base::OnCreated();
  // The handler is virtual, so this one subscription also serves the wheel's override.
  Symbol->onVisualActivationChange.Add(this, &LinkSymbol1061::onVisualActivationChangeHandler);
  slotMachine_ = object->GetComponentInParent<SlotMachine>(true);
  ClearUpgradeText();
}

void LinkSymbol1061::ClearUpgradeText() {
  if (upgradeValueText) upgradeValueText->text.clear();
}

void LinkSymbol1061::Show(int64_t pay) {
  currentValue = pay;
  upgradeValue = 0;
  ClearUpgradeText();
  // At a bet of 100 and a multiple of 20, a pay of 2000 passes the test and 1999 does not. Without
  // a machine the text style stays as it is.
  if (slotMachine_ && slotMachine_->Info && !upgradeSymbol)
    ChangeCoinText(pay >= highTextTotalBetMultipleValue * slotMachine_->GetCurrentTotalBet());
  std::string text = PayInWords(pay);
  Symbol->SetValue(text);
  SetValue(text);
}

void LinkSymbol1061::HideAll() {
  SetShown(dpBase, false);
  Base::HideAll();
}

void LinkSymbol1061::ShowDP(const std::string& text) {
  SetShown(dpBase, true);
  // The main text holds the whole sum now, so a separate "+" text would count the upgrade twice.
  ClearUpgradeText();
  Base::ShowDP(text);
}

void LinkSymbol1061::SetUpgradeValue(int64_t added, bool withVisual) {
  if (upgradeValueText && added > 0 && !upgradeSymbol) {
    // Upgrades add up while currentValue stays untouched: on a coin of 300, adding 50 and then 20
    // shows 350 and then 370. A value below 1 is a grade, or the 0 that a wheel keeps, and cannot
    // be summed, so the "+" text shows 50 and then 70 instead.
    upgradeValue += added;
    if (currentValue < 1)
      upgradeValueText->text = "+" + PayInWords(upgradeValue);
    else
      ShowDP(PayInWords(currentValue + upgradeValue));
  }
  // The visual plays even if nothing was added.
  if (withVisual) Symbol->SetVisual(upgradeVisual);
}

Routine LinkSymbol1061::SetRedOpenAnimation(float openTime) {
  if (upgradeSymbol) co_return;
  SetAnimation(SPINE_RED_OPEN, false, false);
  co_await Seconds(openTime);
  // The loop is queued behind the opening animation rather than replacing it. The routine ends
  // after twice openTime, so 0.5 takes one second.
  SetAnimation(SPINE_RED_LOOP, true, true);
  co_await Seconds(openTime);
}

void LinkSymbol1061::SetRedCloseAnimation() {
  if (!upgradeSymbol) SetAnimation(SPINE_RED_CLOSE, false, false);
}

void LinkSymbol1061::SetAnimation(std::string_view name, bool queue, bool loop) {
  if (spine) queue ? spine->AddAnimation(0, name, loop) : spine->SetAnimation(0, name, loop);
}

void LinkSymbol1061::OnSymbolAddedLink(int, int reelOrder) {
  // An unlock symbol keeps its upgrade text when it is placed on the grid.
  if (!unlockSymbol) ClearUpgradeText();
  SetSortingOrder(coinVisualSorting, reelOrder + 1);
  SetSortingOrder(idleSortingGroup, reelOrder);
}

// A coin has nothing to spin, so it ends after one frame. Callers can await it just as they await
// a wheel.
Routine LinkSymbol1061::OnSpinResult(std::string) { co_await NextFrame(); }

// The grid has the symbol's own value.
void LinkSymbol1061::Describe(Description& out) {
  out.HideChildren();
  // A currentValue of 0 is written as "wheel", since a wheel's Show never stores a value.
  if (upgradeValue > 0)
    out.Line(Say("Upgraded: {0} + {1}", Say(currentValue == 0 ? "wheel" : PayInWords(currentValue)),
                 Say(PayInWords(upgradeValue))));
}

// --- wheels

FIELDS(LinkWheelSymbol1061, reel, moveTime, slowdownAnimationCurve, reelStrip, spineFrame, wheel,
       reelBackSortingGroup, childReelSortingGroup, frameSortingGroup, wheelBgSortingGroup,
       baseSortingGroup, defaultOrder, reelMask, upgradeTextMask, spinDuration, stopIntervalTime,
       visualChangeTime, wheelStartTime, OnDisableWheelEvent)

void LinkWheelSymbol1061::OnEnabled() {
  SetSortingOrder(reelBackSortingGroup, defaultOrder + 1);
  reel->SetPosition();
  // Looked up once and then kept, also when the symbol is disabled and enabled again.
  if (!linkSymbolManager)
    linkSymbolManager = object->GetComponentInParent<LinkSymbolManager1061>(true);
  // The pool makes its symbols before the machine is set up, which would convert their strips.
  if (linkSymbolManager && linkSymbolManager->IsInitialized()) OnWheelStart();
}

void LinkWheelSymbol1061::OnDisabled() {
  Base::OnDisabled();
  StopWheelReel(false);
}

void LinkWheelSymbol1061::OnWheelStart() {
  if (!object->IsActive()) return;
  Ref<SortingGroup> above = object->GetComponentInParent<SortingGroup>();
  SetSortingOrder(reelBackSortingGroup, above ? above->sortingOrder : defaultOrder);
  // The strip has to be set up before the faces are positioned, and only once, because the setup
  // also subscribes to the reel.
  if (!isInitialize) Initialize();
  reel->OnInitializeSymbolPosition();
  // Makes Describe silent until this wheel has a new result.
  hasSpun_ = false;
  // Ends idle steps that may still run, so that two routines never move the same reel. An upgrade
  // wheel stays hidden and still until OnSpinResult shows it.
  StopWheelReel(!upgradeSymbol);
  if (!upgradeSymbol) idleSteps_ = StartRoutine(StartWheelReel());
}

void LinkWheelSymbol1061::StopWheelReel(bool showWheel) {
  idleSteps_.Stop();
  wheel->SetActive(showWheel);
}

Routine LinkWheelSymbol1061::StartWheelReel() {
  co_await EndOfFrame();
  co_await reel->KeepStepping(moveTime, slowdownAnimationCurve);
}

void LinkWheelSymbol1061::Initialize() {
  SetupReelStrip();
  isInitialize = true;
}

void LinkWheelSymbol1061::SetupReelStrip() {
  ReelStrip& strip = reel->reelStrip;
  strip.Setup(text::Split(reelStrip, ","));
  SetupValue();
  // Subscribed before the reel is initialized, so that faces added from then on get their value.
  reel->OnSymbolAdded.Add(this, [this](Ref<slots::Symbol> face, int) { UpdateValue(face); });
  // A random start keeps wheels with the same strip from all beginning on the same face.
  strip.Jump(RandomInt(0, strip.Length()));
  reel->Initialize();
}

std::string LinkWheelSymbol1061::FaceValue(std::string_view id) const {
  // Ids outside "21" to "28" have no text, so jackpot faces show no value here.
  if (!LudraExtensions::Contains(DirectPaySymbols, id)) return {};
  return PayInWords(linkSymbolManager->GetValue(id));
}

void LinkWheelSymbol1061::SetupValue() {
  ReelStrip& strip = reel->reelStrip;
  for (int i = 0; i < strip.Length(); ++i) strip.SetValue(i, FaceValue(strip.GetID(i)));
}

void LinkWheelSymbol1061::UpdateValue(Ref<slots::Symbol> face) {
  // The strip's values were written once at setup. Reading the table again here lets a face follow
  // later changes of the bet.
  face->SetValue(FaceValue(face->id));
}

void LinkWheelSymbol1061::Show(int64_t) {
  upgradeValue = 0;  // it may come from the pool with that of an earlier game
  ClearUpgradeText();
  // The pay passed in is ignored, as a wheel has no value of its own. The manager also gets here
  // when the bet changes, which refreshes the faces in view.
  for (const Ref<slots::Symbol>& face : reel->symbols) UpdateValue(face);
}

Routine LinkWheelSymbol1061::OnSpinResult(std::string symbolID) {
  // The idle steps must end before SpinTo, or both would move the reel. This also shows an upgrade
  // wheel, which was hidden until now.
  StopWheelReel(true);
  Symbol->SetVisual(wheelStartVisual);
  co_await Seconds(wheelStartTime);
  // From here on Describe reports the wheel, first as spinning and then with its result.
  hasSpun_ = true;
  Symbol->SetVisual(wheelLoopVisual);
  co_await reel->SpinTo(symbolID, spinDuration);
  co_await Seconds(stopIntervalTime);
  // An upgrade wheel stays in its loop visual.
  if (!upgradeSymbol) Symbol->SetVisual(wheelEndVisual);
}

void LinkWheelSymbol1061::onVisualActivationChangeHandler(Ref<slots::Symbol>,
                                                          SymbolVisualType visual, bool isOn) {
  // Visuals that turn off are ignored. An upgrade wheel plays no frame animation and only hides
  // itself when it returns to idle.
  if (!isOn) return;
  if (!upgradeSymbol)
    SetSpineFrameAnimation(visual);
  else if (visual == SymbolVisualType::Idle)
    wheel->SetActive(false);
}

void LinkWheelSymbol1061::SetSpineFrameAnimation(SymbolVisualType visual) {
  using enum SymbolVisualType;
  constexpr std::pair<SymbolVisualType, std::string_view> kAnimations[] = {
      {Hit, SPINE_ANIM_HIT},         {Etc1, SPINE_ANIM_APPEAR}, {Etc2, SPINE_ANIM_LOOP},
      {Etc3, SPINE_ANIM_LINK_IN},    {Etc4, SPINE_ANIM_RESULT}, {Etc5, SPINE_ANIM_UPGRADE},
      {Etc6, SPINE_RED_OPEN},        {Etc7, SPINE_RED_LOOP},    {Etc8, SPINE_RED_CLOSE},
      {Etc9, SPINE_ANIM_HIT_JACKPOT}};
  if (!spineFrame) return LogDebug("** spineFrame null return ->  {0} - {1}", Symbol->id, visual);
  // Only the Etc2 and Etc7 animations loop. A visual that is not in the table leaves the running
  // animation alone.
  for (auto [look, name] : kAnimations)
    if (look == visual) spineFrame->SetAnimation(0, name, look == Etc2 || look == Etc7);
}

// Each wheel that shows has orders of its own, so that its mask cuts no other wheel's reel.
int LinkWheelSymbol1061::OnSymbolAdded(int showingIndex) {
  // Index 0 masks 20 to 22 with its reel at 21, and index 1 masks 22 to 24 with its reel at 23.
  // The ranges touch, but each reel lies strictly inside its own. The reel's order is returned for
  // the manager's masks.
  int order = 20 + 2 * showingIndex;
  SetMaskRange(reelMask, order, order + 2);
  SetSortingOrder(childReelSortingGroup, order + 1);
  SetSortingOrder(wheelBgSortingGroup, defaultOrder);
  SetSortingOrder(frameSortingGroup, defaultOrder + 1);
  SetSortingOrder(baseSortingGroup, defaultOrder - 1);
  return order + 1;
}

void LinkWheelSymbol1061::OnSymbolAddedLink(int sortingOrder, int reelOrder) {
  if (!unlockSymbol) ClearUpgradeText();
  // With a row mask at 30, the reel mask covers 29 to 30, the reel sits at 30 and the upgrade text
  // mask covers 30 to 31. The frame parts follow the cell's order instead, one above the idle
  // group.
  SetMaskRange(reelMask, sortingOrder - 1, sortingOrder);
  SetSortingOrder(childReelSortingGroup, sortingOrder);
  SetMaskRange(upgradeTextMask, sortingOrder, sortingOrder + 1);
  SetSortingOrder(idleSortingGroup, reelOrder);
  for (Ref<SortingGroup> group : {wheelBgSortingGroup, frameSortingGroup, baseSortingGroup})
    SetSortingOrder(group, reelOrder + 1);
}

void LinkWheelSymbol1061::SetUpgradeValue(int64_t added, bool withVisual) {
  Base::SetUpgradeValue(added, withVisual);
  // On the link grid both sources hold the same order, that of the reel. Without a text mask the
  // child reel's group must exist.
  SetSortingOrder(upgradeSorting, upgradeTextMask ? upgradeTextMask->backSortingOrder
                                                  : childReelSortingGroup->sortingOrder);
}

void LinkWheelSymbol1061::SetRedCloseAnimation() {
  if (upgradeSymbol)
    reel->GetMainSymbol(0)->SetVisual(disapperDPVisual);
  else
    Base::SetRedCloseAnimation();
}

void LinkWheelSymbol1061::Describe(Description& out) {
  Base::Describe(out);
  // Before a spin the face in view is just an idle step and no result.
  if (!hasSpun_) return;
  std::string_view name = upgradeSymbol ? "Upgrade wheel" : "Wheel";
  int64_t result = linkSymbolManager->GetValue(reel->GetMainSymbol(0)->id);
  out.Line(Format("{0}: {1}", name,
                  reel->IsBusy() || reel->StartFlag ? "spinning" : PayInWords(result)));
}

}  // namespace slots::s1061
