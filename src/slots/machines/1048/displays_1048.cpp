/*
 * Drives the animators and texts that show the respins, the jackpots, the link win and the
 * multiplier. Calls from the feature become triggers and numbers here. LinkHUD1048 also keeps a
 * respin count of its own, which it lowers at each spin and which ResetRespinCount brings back in
 * line with the machine's info. Its OnStart must come first, as the resets read the info stored
 * there.
 */
#include "slots/machines/1048/displays_1048.h"

#include "engine/ui/description.h"
#include "engine/ui/text.h"
#include "slots/machines/1048/jackpots_1048.h"
#include "slots/machines/common/common.h"

namespace slots::s1048 {

FIELDS(JackpotUI1048, jackpotHitAnim)
FIELDS(Transition1048, onStart, onPlay, onEnd)
METHODS(Transition1048, OnStart, OnPlay, OnEnd)
FIELDS(LinkHUD1048, respinAnim, countUpdateTime, multiplierAnim, jackpotUI, jackpotText,
       jackpotTextAnimTime, kmbMaxLength)
FIELDS(LinkBottomUI1048, anim, coinText, coinTextAnimTime, coinUpdateTime)
FIELDS(LinkMultiplierPopup1048, num2, num3)
METHODS(LinkMultiplierPopup1048, CloseAction)

void JackpotUI1048::OnJackpotUI(int grade) {
  Ref<Animator> mark = ItemAt(jackpotHitAnim, grade);
  if (!mark) return;
  // An off trigger that is still pending would close the mark again right after it opens.
  mark->ResetTrigger(TRIGGER_OFF);
  mark->SetTrigger(TRIGGER_ON);
}

void JackpotUI1048::OffJackpotUI(int grade, bool onIdle) {
  if (Ref<Animator> mark = ItemAt(jackpotHitAnim, grade)) mark->SetTrigger(TRIGGER_OFF);
  // The idle trigger goes to every mark, the one just switched off included.
  if (!onIdle) return;
  for (const Ref<Animator>& mark : jackpotHitAnim) mark->SetTrigger(TRIGGER_IDLE);
}

// --- respins and jackpots

void LinkHUD1048::OnCreated() {
  for (const Ref<Animator>& mark : multiplierAnim) LudraExtensions::ResetAllTriggers(*mark);
}

void LinkHUD1048::OnStart(Held<SlotMachineInfo> info, bool init,
                          const std::vector<int64_t>& jackpotCoins) {
  info_ = info;
  currentCount_ = info->LinkRespinRemainCount;
  // A new game plays the counter's opening; a resumed one goes straight to its count.
  init ? respinAnim->SetTrigger(TRIGGER_ON) : respinAnim->SetInteger(TRIGGER_COUNT, currentCount_);
  for (int grade = 0; grade < kFeatureJackpots; ++grade) {
    // Entry 0 is the magic jackpot, which isn't shown here, so grade 0 reads entry 1.
    int64_t value = ItemAt(jackpotCoins, grade + 1);
    StringUtils::SetForceUnitKMB(kmbOption_, value, kmbMaxLength, 0);
    SetNumber(ItemAt(jackpotText, grade), value, {.kmb = kmbOption_});
  }
}

void LinkHUD1048::UpdateRespinCount() { respinAnim->SetInteger(TRIGGER_COUNT, --currentCount_); }

Routine LinkHUD1048::ResetRespinCount(int count) {
  respinAnim->SetInteger(TRIGGER_COUNT, count);
  // Waits for each step that the counter climbs: from 1 to 3 at 0.5 s a step takes 1 s.
  // currentCount_ is updated afterwards, because the number of steps comes from its old value.
  co_await Seconds(countUpdateTime *
                   static_cast<float>(info_->LinkRespinRemainCount - currentCount_));
  currentCount_ = info_->LinkRespinRemainCount;
}

void LinkHUD1048::ResetJackpot(int grade) {
  SetNumber(ItemAt(jackpotText, grade), ItemAt(info_->finalJackpotCoins, grade + 1),
            {.kmb = kmbOption_}, jackpotTextAnimTime);
}

void LinkHUD1048::OnMultiplier(int grade, int multiCount) {
  // A multiCount of 2 sets the trigger "2x".
  if (Ref<Animator> mark = ItemAt(multiplierAnim, grade))
    mark->SetTrigger(Format(TRIGGER_MULTIPLIER, multiCount));
}

void LinkHUD1048::OffMultiplier(int grade) {
  if (Ref<Animator> mark = ItemAt(multiplierAnim, grade)) mark->SetTrigger(TRIGGER_CLOSE);
}

void LinkHUD1048::Describe(Description& out) {
  if (!info_) return;
  for (int grade = 1; const Ref<Text>& value : jackpotText)
    out.Label(value, JackpotName(grade++) + " " + value->text);
  out.Line(Format("Respins left: {0}", currentCount_));
}

// --- the win

void LinkBottomUI1048::OnStart(int64_t freeCoin) {
  anim->SetBool(TRIGGER_ONOFF, true);
  SetNumber(coinText, freeCoin);
}

void LinkBottomUI1048::OnHit() { anim->SetTrigger(TRIGGER_HIT); }
void LinkBottomUI1048::OnEnd() { anim->SetBool(TRIGGER_ONOFF, false); }

Routine LinkBottomUI1048::UpdateWinCoin(int64_t coins) {
  SetNumber(coinText, coins, {}, coinTextAnimTime);
  OnHit();
  // The text counts up meanwhile; this wait doesn't depend on coinTextAnimTime.
  co_await Seconds(coinUpdateTime);
}

void LinkBottomUI1048::Describe(Description& out) {
  out.Label(coinText, anim->GetBool(TRIGGER_ONOFF) ? "Link win: " + coinText->text : "");
}

void LinkMultiplierPopup1048::Open(int num) {
  // Other numbers change nothing. The popup's own object isn't switched on here, only the number
  // inside it.
  if (num != multiplier_2 && num != multiplier_3) return;
  num2->SetActive(num == multiplier_2);
  num3->SetActive(num == multiplier_3);
}

}  // namespace slots::s1048
