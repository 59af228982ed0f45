/*
 * Drives the jackpot and counter displays through animator parameters and texts. A bet change
 * gives a new benefit grade, which is kept in currentGrade and decides how the jackpots look and
 * whether the grand one is within reach. Jackpot amounts pass through two lists: winJackpotCoins
 * holds what is shown, and an entry set to 0 is refilled from finalJackpotCoins at the next HUD
 * update. ResetJackpotCoins fills both lists and has to run before amounts can be shown.
 */
#include "slots/machines/1043/slot_ui_1043.h"

#include "engine/ui/description.h"
#include "engine/ui/particle_system.h"
#include "engine/ui/text.h"
#include "slots/machines/1043/slot_machine_1043.h"
#include "slots/machines/common/common.h"

namespace slots::s1043 {

FIELDS(SlotUI1043, slotMachine, jackpotHUD, jackpotAnimator, jackpotEffectAnimator, titleAndLink,
       unlockBetTexts, remainAnimator, nextWins, nextWinsText, nextWinsTarget, collectPtc,
       toBluePtc, jackpotPopupAnimator, jackpotPopupCoinTexts, sfxOpenJackpotPopups,
       jackpotPopupDelay, jackpotPopupMegaDuration, jackpotPopupMajorDuration,
       jackpotPopupMinorDuration, jackpotPopupMiniDuration, sfxUnlockJackpot)
METHODS(SlotUI1043, OnJackpotButtonClicked)

namespace {

constexpr int kJackpotCount = 5;
// Entry i belongs to jackpot grade i + 1, and the popup texts, sounds and durations follow the
// same order. Grade 0 has no popup.
constexpr std::string_view kPopupTriggers[] = {"mega", "major", "minor", "mini"};
constexpr std::string_view kRemainStatePrefix = "RemainSpins_";

}  // namespace

void SlotUI1043::OnSlotMachineStart() {
  InitBet();
  LinkEnd();
  // With the list empty, UpdateJackpotHUD has nothing to show until ResetJackpotCoins is called.
  winJackpotCoins.clear();
}

// --- what the bet unlocks

void SlotUI1043::InitBet() {
  slotMachine->OnTotalBetChange.Add(this, &SlotUI1043::OnTotalBetChange);
  // Set directly rather than through OnTotalBetChange, so the grade found at the start does not
  // play the unlock sound.
  currentGrade = slotMachine->Info->GetBenefitGrade(slotMachine->Info->TotalBetIndex);
  titleAndLink->SetBool("GrandJackpot", HasGrandJackpotChance());
  UpdateUnlockBetValue();
  InitJackpotUI();
}

void SlotUI1043::UpdateUnlockBetValue() {
  // The grade advances with each text even if no bet reaches it, so text i stays tied to grade i +
  // 1. Describe recognizes a filled text by the Q prefix.
  for (int grade = 1; const Ref<Text>& text : unlockBetTexts)
    if (std::optional<int64_t> bet = slotMachine->LowestBetOfGrade(grade++))
      SetNumber(text, *bet, {.prefix = "Q"});
}

void SlotUI1043::InitJackpotUI() {
  for (std::string_view trigger : kPopupTriggers) jackpotPopupAnimator->ResetTrigger(trigger);
  ResetJackpotUI();
  if (HasGrandJackpotChance()) return;
  jackpotAnimator->SetTrigger("Changed");
  jackpotAnimator->SetBool("Down", true);
}

// Pending triggers are cleared along with the flags, so one left over from before cannot start a
// transition later.
void SlotUI1043::ResetJackpotUI() {
  jackpotAnimator->ResetTrigger("Win");
  jackpotAnimator->ResetTrigger("Changed");
  jackpotAnimator->SetInteger("Grade", currentGrade);
  jackpotAnimator->SetBool("Up", false);
  jackpotAnimator->SetBool("Down", false);
}

void SlotUI1043::OnTotalBetChange(int64_t totalBet) {
  int index = slotMachine->Info->TotalBetIndex;
  int grade = slotMachine->Info->GetBenefitGrade(index);
  if (grade == currentGrade) return;
  // The exchange stores the new grade and compares the old one with it: from 2 to 4 is up, from 4
  // to 2 is down. HasGrandJackpotChance below depends on the stored value.
  bool isUp = std::exchange(currentGrade, grade) < grade;
  jackpotAnimator->SetTrigger("Changed");
  jackpotAnimator->SetInteger("Grade", grade);
  jackpotAnimator->SetBool("Up", isUp);
  jackpotAnimator->SetBool("Down", !isUp);
  titleAndLink->SetBool("GrandJackpot", HasGrandJackpotChance());
  if (isUp) Play(sfxUnlockJackpot);
  LogDebug("TopJackpot BetChange. grade: {0} index: {1} isUp: {2} value: {3}", grade, index, isUp,
           totalBet);
}

void SlotUI1043::OnJackpotButtonClicked(int nextGrade) {
  // A grade that the bet already unlocks needs no action; only a higher one is passed on to the
  // machine.
  if (currentGrade >= nextGrade) return;
  LogDebug("clicked grade: {0}", nextGrade);
  slotMachine->OnJackpotButtonClicked(nextGrade);
}

// --- jackpot amounts

void SlotUI1043::ResetJackpotCoins(const std::vector<int64_t>& values) {
  // Both lists get the same size, which UpdateJackpotHUD relies on when it uses one index for
  // both.
  winJackpotCoins = finalJackpotCoins = values;
}

int64_t SlotUI1043::GetWinjackpotCoins(int index) const { return ItemAt(winJackpotCoins, index); }

void SlotUI1043::SetWinJackpotCoins(int index, int64_t value) {
  // The cast turns a negative index into a huge one, so a single comparison rejects both ends.
  if (auto at = static_cast<size_t>(index); at < winJackpotCoins.size())
    winJackpotCoins[at] = value;
}

void SlotUI1043::UpdateJackpotHUD(bool immediately) {
  for (size_t i = 0; i < std::min<size_t>(winJackpotCoins.size(), kJackpotCount); ++i) {
    // Zero marks an amount that may move on to its final value. Other entries stay as they are, so
    // a won amount remains visible until UpdateToNextJackpotValue clears it.
    if (winJackpotCoins[i] == 0) winJackpotCoins[i] = finalJackpotCoins[i];
    jackpotHUD->SetCoins(static_cast<int>(i), winJackpotCoins[i], immediately);
  }
}

void SlotUI1043::UpdateToNextJackpotValue(int index) {
  SetWinJackpotCoins(index, 0);
  UpdateJackpotHUD(true);
}

void SlotUI1043::WinJackpot(int grade) { jackpotEffectAnimator->SetInteger("WinGrade", grade); }

std::string_view SlotUI1043::JackpotName(int jackpotGrade) {
  bool hasPopup = jackpotGrade >= 1 && jackpotGrade <= std::ssize(kPopupTriggers);
  return hasPopup ? kPopupTriggers[jackpotGrade - 1] : std::string_view();
}

// The delay comes before the check, so a grade without a popup still waits that long. Texts,
// sounds and durations are indexed from grade 1 but amounts by the grade itself: grade 2 opens
// popup 1, major, with winJackpotCoins[2].
Routine SlotUI1043::OpenJackpotPopup(int jackpotGrade) {
  if (jackpotPopupDelay > 0) co_await Seconds(jackpotPopupDelay);
  if (JackpotName(jackpotGrade).empty()) co_return;
  const float durations[] = {jackpotPopupMegaDuration, jackpotPopupMajorDuration,
                             jackpotPopupMinorDuration, jackpotPopupMiniDuration};
  int popup = jackpotGrade - 1;
  jackpotPopupAnimator->SetTrigger(JackpotName(jackpotGrade));
  SetNumber(ItemAt(jackpotPopupCoinTexts, popup), GetWinjackpotCoins(jackpotGrade));
  Play(ItemAt(sfxOpenJackpotPopups, popup));
  co_await Seconds(durations[popup]);
}

// --- remaining respins

void SlotUI1043::LinkStart() {
  nextWins->object->SetActive(true);
  SetNextWins(0);
}
void SlotUI1043::LinkEnd() { nextWins->object->SetActive(false); }
void SlotUI1043::LinkSpinStart() { remainAnimator->SetTrigger("Down"); }
void SlotUI1043::RecoveryReaminCount() { remainAnimator->SetTrigger("Up"); }
void SlotUI1043::LinkComplete() { remainAnimator->SetTrigger("End"); }
void SlotUI1043::SetLinkSpinImmediately(int count) {
  // Plays the state by name without going through the triggers. Describe reads the count back from
  // the same name.
  remainAnimator->Play(Format("RemainSpins_{0}", count));
}

// --- next wins

KMBOption SlotUI1043::NextWinsKMBOption() {
  return {.minLength = 3,
          .ignoreDecimalPointUnderKilos = true,
          .ignorZeroDecimalPoint = true,
          .startingValue = 10000};
}

void SlotUI1043::SetNextWins(int64_t value) {
  // The plain number is kept because AddNextWis adds to it; the text is shortened, and blank for
  // zero.
  nextWinValue = value;
  nextWinsText->text = value == 0 ? "" : StringUtils::ToKMB(value, NextWinsKMBOption());
}

void SlotUI1043::AnimCollect() {
  nextWins->SetTrigger("Collect");
  if (collectPtc) collectPtc->Play();
}
void SlotUI1043::AnimToBlue() {
  nextWins->SetTrigger("ToBlue");
  if (toBluePtc) toBluePtc->Play();
}
void SlotUI1043::AnimToBlueLaunch() { nextWins->SetTrigger("ToBlueLaunch"); }

void SlotUI1043::Describe(Description& out) {
  // Grades start at 0 with one jackpot unlocked, so grade 2 reads as 3 of 5.
  out.Line(Format("Jackpots unlocked: {0} of {1}", currentGrade + 1, kJackpotCount));
  // The font draws the "Q" before an amount as a coin.
  for (const Ref<Text>& bet : unlockBetTexts)
    if (bet->text.starts_with('Q')) out.Label(bet, "by betting " + bet->text.substr(1));
  // The state RemainSpins_3 gives "3". In a state without the prefix, no count is reported.
  std::string_view state = remainAnimator->CurrentState().Name();
  if (state.starts_with(kRemainStatePrefix))
    out.Line(Format("Respins left: {0}", state.substr(kRemainStatePrefix.size())));
}

}  // namespace slots::s1043
