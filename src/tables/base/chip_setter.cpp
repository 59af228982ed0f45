/*
 * Draws one chip from its value and runs its effects. The number of decimal digits selects the
 * picture, and SetChip first clears the marks of an earlier use, since chips are taken from pools
 * and used again. The result and maximum bet effects are routines that switch their object on,
 * wait for the animation and switch it off. Disabling the chip drops what its shooter had stored
 * in it.
 */
#include "tables/base/chip_setter.h"

#include "app/screen.h"
#include "app/ui/sprite_setter.h"

namespace client {

FIELDS(ChipSetter, Image_BctCoin, bctImage, Image_ResultAniCoin, Text_Val, coinVal, digitIndex,
       Eft_bct_resultcoin, Eft_bct_maxbetting, Eft_bct_maxchip_me, Eft_bct_maxchip_user,
       Eft_CoinBottom)

std::optional<int> ChipSetter::DenominationOf(int64_t value) {
  // Only values of one to eight digits have a picture. For example, 5,000 can be divided by ten
  // three times before it reaches 0, which gives 3.
  if (value < 1 || value >= 100'000'000) return std::nullopt;
  int denomination = 0;
  while ((value /= 10) > 0) ++denomination;
  return denomination;
}

void ChipSetter::SetChip(int64_t value) {
  for (const Ref<Animator>& effect : {Eft_bct_resultcoin, Eft_bct_maxbetting})
    SetShown(effect, false);
  for (const Ref<SceneObject>& mark : {Eft_bct_maxchip_me, Eft_bct_maxchip_user, Eft_CoinBottom})
    SetShown(mark, false);
  coinVal = value;
  // ResultAni turns the image off while it runs, so a chip that is used again must start with it
  // on.
  bctImage->SetEnabled(true);
  Text_Val->text = Utils::Money::GetMoneyMarkShort(value);
  SetCoin();
}

void ChipSetter::SetCoin() {
  std::optional<int> denomination = DenominationOf(coinVal);
  // A value without a picture keeps the pictures the chip had before; SetChip has already written
  // its text.
  if (!denomination) return;
  Image_BctCoin->Set(*denomination);
  Image_ResultAniCoin->Set(*denomination);
  std::string amount = Utils::Money::GetMoneyMarkShort(coinVal);
  // Denomination 3 starts at 1,000, so 999 keeps the plain text and 1,000 gets the coloured one.
  Text_Val->text = *denomination < 3 ? amount : "<color=#513F03FF>" + amount + "</color>";
}

Routine ChipSetter::ResultAni() {
  Eft_bct_resultcoin->object->SetActive(true);
  SetCoin();
  bctImage->SetEnabled(false);
  co_await WaitForEnd(Eft_bct_resultcoin);
  Eft_bct_resultcoin->object->SetActive(false);
  bctImage->SetEnabled(true);
}

Routine ChipSetter::MaxBetAni() {
  // Off for one frame and then on again, so that an effect that is still showing starts anew.
  Eft_bct_maxbetting->object->SetActive(false);
  co_await EndOfFrame();
  Eft_bct_maxbetting->object->SetActive(true);
  co_await HideMaxBetAtItsEnd();
}

void ChipSetter::PlayMaxBetEftAni(bool bMe) {
  if (!Eft_bct_maxbetting || !Eft_bct_maxchip_me || !Eft_bct_maxchip_user) return;
  Eft_bct_maxbetting->object->SetActive(true);
  Eft_bct_maxchip_me->SetActive(bMe);
  Eft_bct_maxchip_user->SetActive(!bMe);
  Eft_bct_maxbetting->Play(bMe ? "Eft_bct_maxbetting_me" : "Eft_bct_maxbetting_other");
  StartRoutine(HideMaxBetAtItsEnd());
}

Routine ChipSetter::HideMaxBetAtItsEnd() {
  co_await WaitForEnd(Eft_bct_maxbetting);
  Eft_bct_maxbetting->object->SetActive(false);
}

void ChipSetter::SetEffectCoinBottom(bool show) {
  if (!Eft_CoinBottom) return;
  Eft_CoinBottom->SetActive(show);
  if (Ref<Animator> glow = Eft_CoinBottom->GetComponent<Animator>(); glow && show)
    glow->Play("Eft_bct_mychip_renew_Bottom", -1, 0);
}

void ChipSetter::OnDisabled() {
  param = {};
  _shooter = nullptr;
  _receiver = nullptr;
  // Hidden before the reference is dropped, because afterwards the chip has no way to reach it.
  SetShown(_particle, false);
  _particle = nullptr;
}

}  // namespace client
