/*
 * Swaps the bear on one fixed reel position for its king form and back, and dresses bear symbols
 * with beads, a skin and a pay. The swap plays a visual on the old symbol, waits, and then
 * replaces it. A bear symbol gets its overlay and pay from outside, but picks its skin itself when
 * its visual changes, and it clears beads and pay when disabled.
 */
#include "slots/machines/1066/bears_1066.h"

#include "engine/animation/skeleton.h"
#include "engine/ui/description.h"
#include "engine/ui/text_mesh.h"
#include "slots/machines/common/common.h"

namespace slots::s1066 {

FIELDS(BearRespin1066, stickyKingBearDelay, returnNormalBearDelay)
FIELDS(BearSymbol1066, symbol, spine, overlayAni, dpText, bigDpText)

void BearRespin1066::Init(Ref<SlotMachine> machine) { reelGroup_ = machine->reelGroup; }

Routine BearRespin1066::StickyKingBear() {
  return TurnInto(KING_BEAR_SYMBOL_ID, SymbolVisualType::Etc2, stickyKingBearDelay);
}

Routine BearRespin1066::ReturnNormalBear() {
  return TurnInto(BEAR_SYMBOL_ID, SymbolVisualType::Etc1, returnNormalBearDelay);
}

// Needs Init first, which supplies the reels. The id is a view that is read only after the wait,
// so its text must outlive the routine.
Routine BearRespin1066::TurnInto(std::string_view id, SymbolVisualType look, float delay) {
  Ref<BaseReel> reel = reelGroup_->GetReel(KING_SYMBOL_REEL_INDEX);
  reel->GetMainSymbol(MAIN_SYMBOL_INDEX)->SetVisual(look);
  co_await Seconds(delay);
  reel->ChangeMainSymbol(MAIN_SYMBOL_INDEX, id);
}

void BearSymbol1066::OnCreated() {
  symbol->onVisualActivationChange.Add(this, &BearSymbol1066::OnVisualChange);
}

// The bear goes back to the pool, and must not return with old beads or an old pay.
void BearSymbol1066::OnDisabled() {
  beads_ = NONE;
  dpText->object->SetActive(false);
  bigDpText->object->SetActive(false);
}

void BearSymbol1066::SetOverlay(int value) {
  // Only the three colour bits are kept for the description, while the animator below gets the
  // whole value.
  beads_ = PotType(value & PURPLE_GREEN_BLUE_POT);
  overlayAni->object->SetActive(true);
  overlayAni->SetInteger(COLOR_INT_NAME, value);
  overlayAni->SetTrigger(SET_TRIGGER_NAME);
}

void BearSymbol1066::HideOverlay() { overlayAni->SetTrigger(TRAIL_TRIGGER_NAME); }

void BearSymbol1066::OnVisualChange(Ref<Symbol>, SymbolVisualType visualType, bool) {
  if (visualType != SymbolVisualType::Etc1) return;
  // The exchange resets trailNum, so a number is used for one visual change only, even when it is
  // out of range. Numbers count from 1: 2 picks the skin at index 1.
  if (int beads = std::exchange(trailNum, 0); beads > 0 && beads <= std::ssize(OVERRAY_SKIN_NAME))
    StartRoutine(SetSkin(std::string(OVERRAY_SKIN_NAME[beads - 1])));
}

Routine BearSymbol1066::SetSkin(std::string name) {
  // Puts the skin on a frame after the visual change; the name is held by value so that it lasts
  // across the wait.
  co_await NextFrame();
  spine->SetSkin(name);
}

void BearSymbol1066::SetDirectPay(int64_t dp, bool isBig) {
  // One text is switched on and the other off, so a bear reused with the other size does not show
  // two pays.
  dpText->object->SetActive(!isBig);
  bigDpText->object->SetActive(isBig);
  SetNumber(isBig ? bigDpText : dpText, dp, {.kmb = kmbOption});
}

Vec3 BearSymbol1066::GetTrailStartPos(int bone) const {
  constexpr std::string_view kBones[] = {BEAD_BONE1_NAME, BEAD_BONE2_NAME, BEAD_BONE3_NAME};
  // Bones are numbered 0 to 2; other numbers give the zero position.
  if (bone < 0 || bone >= std::ssize(kBones)) return {};
  return spine->object->Find(kBones[bone])->Position();
}

void BearSymbol1066::Describe(Description& out) {
  out.HideChildren();
  if (beads_ != NONE)
    out.Line("A bear brings beads: " + PotsInWords(beads_, {"purple", "green", "blue"}));
  // Whichever text is active is read out as displayed, so the words match the number on the bear.
  for (const Ref<TextMesh>& pay : {dpText, bigDpText})
    if (pay->object->IsActive()) out.Line("The bear in the hit zone pays " + pay->text);
}

}  // namespace slots::s1066
