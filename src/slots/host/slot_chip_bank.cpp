/*
 * Plays the short chip bank and refill displays of the top bar. The chip effect and the banner
 * share PlayOnce and treat the active state of the animator's object as their busy flag. The
 * tooltip is closed by a tween instead, and the refill display simply starts over with each
 * answer.
 */
#include "slots/host/slot_chip_bank.h"

#include "app/texts/format.h"
#include "app/texts/localize.h"
#include "app/ui/sprite_setter.h"
#include "engine/animation/animator.h"
#include "engine/ui/text.h"
#include "engine/ui/view_helpers.h"
#include "protocol/Kavrin/Lobby/CasinoFreeCharge_Ans.h"

namespace client {

FIELDS(SlotChipSavingEffect, AniRoot)
FIELDS(SlotChipSavingTooltip, _txtValue)
FIELDS(SlotChipSaving, AniRoot, TxtSavingRate, SprSetterMembers)
FIELDS(SlotChipRefill, AniRoot, TxtRefillChip, TxtCount)

namespace {
// Callers check that the object is inactive before they start this, so it has to be switched off
// again at the end or later calls would be ignored.
Routine PlayOnce(Ref<Animator> animator) {
  animator->object->SetActive(true);  // activating restarts the default animation
  co_await WaitForEnd(animator);
  animator->object->SetActive(false);
}
}  // namespace

void SlotChipSavingEffect::ShowChipBankEffect() {
  if (!object->IsActive()) return;  // some machines hide the top bar
  if (AniRoot && !AniRoot->object->IsActive()) StartRoutine(PlayOnce(AniRoot));
}

// A machine may hide the top bar meanwhile, which ends the routine.
void SlotChipSavingEffect::OnDisabled() {
  // PlayOnce can no longer reach its last line then. Left active, the object would make
  // ShowChipBankEffect ignore later calls.
  if (AniRoot) AniRoot->object->SetActive(false);
}

void SlotChipSavingTooltip::Show(double rate) {
  Show();
  // The rate is already a percentage: 0.25 becomes "0.25%", with at most four decimals.
  _txtValue->text = Format("{0:0.####}%", rate);
  // Ending the earlier countdown gives a repeated Show its full two seconds. Otherwise the old one
  // would hide the new text too soon.
  _tween.Kill();
  _tween = Sequence::Create(this).AppendInterval(2).SetUnscaled().OnComplete(
      this, &SlotChipSavingTooltip::Hide);
}

void SlotChipSaving::ShowChipSaving_Tooltip(double rate) {
  if (!object->IsActive() || !AniRoot || AniRoot->object->IsActive()) return;
  SetShown(SprSetterMembers, false);
  TxtSavingRate->text = Format("({0:0.####}%)", rate);
  StartRoutine(PlayOnce(AniRoot));
}

// There is no busy check here: a second answer replaces the texts and plays the animation again.
void SlotChipRefill::ShowChipRefill(const Kavrin::Lobby::CasinoFreeCharge_Ans& answer) {
  if (!AniRoot) return;
  AniRoot->object->SetActive(true);
  TxtRefillChip->text = LocalizeWapper::Format("TEXT_SCR_REFILLCHIP", answer.chargeChip);
  TxtCount->text = Format("{0}/{1}", answer.remainCount, answer.totalCount);
  AniRoot->Play("Slot_ChipRefill", 0, 0);
}

}  // namespace client
