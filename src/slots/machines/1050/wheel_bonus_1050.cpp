/*
 * Plays the wheel bonus from spin to result, and fills the popups that show the prize. StartSpin
 * carries the sequence: it stores the wedge, starts a variation, waits, asks the wheel to stop and
 * resumes when the wheel reports that it rests. isSpinning links that report to the waiting
 * routine, and stopIndex keeps the wedge until EndBonus clears it. The popups share UnitIndexFor,
 * which decides when a number is too long to be written in full.
 */
#include "slots/machines/1050/wheel_bonus_1050.h"

#include "engine/ui/description.h"
#include "engine/ui/renderer.h"
#include "engine/ui/text.h"
#include "slots/machines/common/common.h"

namespace slots::s1050 {

FIELDS(WheelBonus1050, anim, wheel, wheelIdleSpin, variations, forceVariation, spinDuration,
       hitDuration, wheelSpriteOrderNormal, wheelSpriteOrderResult, wheelSpriteList,
       wheelVariationSfxList, wheelStopNormalVoiceSfxList, wheelStopJackpotVoiceSfxList)
METHODS(WheelBonus1050, TestSpin)
FIELDS(BonusDPPopup1050::WedgeObject, coin, bg)
FIELDS(BonusDPPopup1050, valueDelay, winValueDuration, betValue, winValue, betValueMaxLength,
       winValueMaxLength, wedgeObjects)
FIELDS(JackpotPopup1050, jackpotValue, jackpotValueDuration, maxLength)

void WheelBonus1050::Ready() {
  SetOrderAllWheelSprites(wheelSpriteOrderNormal);
  anim->SetTrigger(ANIM_START);
}

Routine WheelBonus1050::StartSpin(int wedge, bool isJackpot, std::function<void()> onHit) {
  stopIndex = wedge;
  SetOrderAllWheelSprites(wheelSpriteOrderNormal);
  isSpinning = true;
  anim->SetTrigger(ANIM_SPIN);
  int variation = forceVariation;
  // A forced variation skips the random choice. It must be a valid index, as the checked at()
  // below throws for one beyond the list.
  if (variation < 0) {
    variation = RandomInt(0, static_cast<int>(variations.size()));
    LogInfo(Format("random Variation Index : {0}", variation));
  }
  Play(ItemAt(wheelVariationSfxList, variation));
  wheel->Spin(*variations.at(variation));
  co_await Seconds(spinDuration);
  // Stop takes its own time after spinDuration, so the callback and not a timer ends the wait. The
  // callback uses this component, which must therefore live until the wheel rests.
  wheel->Stop(stopIndex, [this] { isSpinning = false; });
  co_await While([this] { return isSpinning; });

  // The hook may be empty, as TestSpin passes it. It runs before the voice, the raised wedge and
  // the result animation.
  if (onHit) onHit();
  PlayRandomSound(isJackpot ? wheelStopJackpotVoiceSfxList : wheelStopNormalVoiceSfxList);
  SetOrderWheelSprite(wheelSpriteOrderResult, stopIndex);
  anim->SetTrigger(isJackpot ? ANIM_RESULT_JACKPOT : ANIM_RESULT_DP);
  co_await Seconds(hitDuration);
}

// The wedge raised by StartSpin goes back in line here, and a stopIndex of -1 makes Describe
// silent again.
void WheelBonus1050::EndBonus() {
  stopIndex = -1;
  SetOrderAllWheelSprites(wheelSpriteOrderNormal);
  anim->SetTrigger(ANIM_IDLE);
}

void WheelBonus1050::SetOrderAllWheelSprites(int order) {
  for (const Ref<SpriteRenderer>& sprite : wheelSpriteList) sprite->sortingOrder = order;
}

void WheelBonus1050::SetOrderWheelSprite(int order, int wedge) {
  if (Ref<SpriteRenderer> sprite = ItemAt(wheelSpriteList, wedge)) sprite->sortingOrder = order;
}

void WheelBonus1050::PlayRandomSound(const Sounds& list) { PlayAny(list); }

void WheelBonus1050::TestSpin() {
  if (!isSpinning) StartRoutine(StartSpin(3, false, {}));
}

void WheelBonus1050::Describe(Description& out) {
  if (stopIndex < 0) return;
  out.Line(isSpinning ? "The wheel spins" : Format("The wheel stops on wedge {0}", stopIndex + 1));
}

// --- popups

// The first unit that leaves at most so many digits; -1: the value needs none.
static int UnitIndexFor(int64_t value, int maxLength) {
  int digits = value < 1 ? 1 : MathUtils::DigitCount(value);
  // Each unit takes three digits away. With maxLength 4, 1234567 has 7 digits: (7 - 4 - 1) / 3 =
  // 0, and unit 0 leaves 4. With 8 digits the result is 1, which leaves 2.
  return digits > maxLength ? (digits - maxLength - 1) / 3 : -1;
}

void BonusDPPopup1050::OnCreated() {
  Base::OnCreated();
  InitWedge(-1);
}

void BonusDPPopup1050::Open(int64_t bet, int64_t win, int wedge) {
  Initialize(true, false);
  InitWedge(wedge);
  StartRoutine(ShowValues(bet, win));
}

// Wedges may share objects, so all are hidden before one is shown.
void BonusDPPopup1050::InitWedge(int wedge) {
  auto show = [](const WedgeObject& each, bool on) {
    SetShown(each.coin, on);
    SetShown(each.bg, on);
  };
  for (const WedgeObject& each : wedgeObjects) show(each, false);
  // An index outside the list, such as the -1 from OnCreated, leaves each wedge hidden.
  if (wedge >= 0 && wedge < std::ssize(wedgeObjects)) show(wedgeObjects[wedge], true);
}

KMBOption BonusDPPopup1050::GetKMBOption(int64_t value, int maxLength) {
  KMBOption option = StringUtils::GeneralKMBOption();
  option.forceKMBUnitIndex = UnitIndexFor(value, maxLength);
  return option;
}

// The bet appears at once while the win stands at 0 for valueDelay, then counts up. Its unit is
// chosen from the final win, so it does not change during the count.
Routine BonusDPPopup1050::ShowValues(int64_t bet, int64_t win) {
  SetNumber(betValue, bet, {.kmb = GetKMBOption(bet, betValueMaxLength)});
  SetNumber(winValue, 0, {}, 0);
  co_await Seconds(valueDelay);
  SetNumber(winValue, win, {.kmb = GetKMBOption(win, winValueMaxLength)}, winValueDuration);
}

void BonusDPPopup1050::Describe(Description& out) {
  out.Label(betValue, "Line bet: " + betValue->text);
  out.Label(winValue, "Won: " + winValue->text);
}

void JackpotPopup1050::Open(int64_t value) {
  Initialize(true, false);
  SetNumber(jackpotValue, 0, {}, 0);
  NumberFormat format;
  // With maxLength 10, a value of 10 digits keeps the default format, and one of 11 gets unit (11
  // - 10 - 1) / 3 = 0.
  if (int unit = UnitIndexFor(value, maxLength); unit >= 0)
    format.kmb = {.forceKMBUnitIndex = unit};
  SetNumber(jackpotValue, value, format, jackpotValueDuration);
}

}  // namespace slots::s1050
