#include "slots/host/slot_chip_bank.h"

#include "app/texts/format.h"
#include "app/texts/localize.h"
#include "engine/animation/animator.h"
#include "engine/ui/text.h"
#include "protocol/Kavrin/Lobby/CasinoFreeCharge_Ans.h"

namespace client {

FIELDS(SlotChipSavingEffect, AniRoot)
FIELDS(SlotChipSavingTooltip, _txtValue)
FIELDS(SlotChipRefill, AniRoot, TxtRefillChip, TxtCount)

namespace {
Routine PlayOnce(Ref<Animator> animator) {
  animator->object->SetActive(true);  // begins at its start
  co_await WaitForEnd(animator);
  animator->object->SetActive(false);
}
}  // namespace

void SlotChipSavingEffect::ShowChipBankEffect() {
  if (AniRoot && !AniRoot->object->IsActive()) StartRoutine(PlayOnce(AniRoot));
}

void SlotChipSavingTooltip::Show(double rate) {
  Show();
  _txtValue->text = Format("{0}%", rate);
  _tween.Kill();
  _tween = Sequence::Create(this).AppendInterval(2).SetUnscaled().OnComplete(
      this, &SlotChipSavingTooltip::Hide);
}

void SlotChipRefill::ShowChipRefill(const Kavrin::Lobby::CasinoFreeCharge_Ans& answer) {
  if (!AniRoot) return;
  AniRoot->object->SetActive(true);
  TxtRefillChip->text = LocalizeWapper::Format("TEXT_SCR_REFILLCHIP", answer.chargeChip);
  TxtCount->text = Format("{0}/{1}", answer.remainCount, answer.totalCount);
  AniRoot->Play("Slot_ChipRefill", 0, 0);
}

}  // namespace client
