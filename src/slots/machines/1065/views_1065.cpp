/*
 * Turns steps, counts and wheel segments into animator values, texts, sounds and visible objects
 * for the pot, the jackpots, the wheel and the popups. Most of the work is translating numbers,
 * because some lists start with the lowest jackpot and others with the highest. The wheel alone
 * runs over time: SetWheel prepares it, SetWheelRoutine opens it and waits, and the player's click
 * starts a second routine that ends the wait through a shared flag. The Describe methods put the
 * current state into words.
 */
#include "slots/machines/1065/views_1065.h"

#include "engine/content/word_table.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/description.h"
#include "engine/ui/text.h"
#include "engine/ui/text_mesh.h"
#include "slots/machines/common/common.h"

namespace slots::s1065 {

FIELDS(Pot1065, ani, pot)
FIELDS(JackpotSymbol1065, jackpotNumText)
FIELDS(JackpotHUD1065, root, canvasGroup, jackpotHud, jackpotAni)
FIELDS(FreeWheelWild, wildObjectList)
FIELDS(FreeWheel1065, root, ani, wheel, spinButton, wheelWildList, wheelOpenDuration,
       wheelBeforeSpinDuration, wheelSpinDuration, wheelStopDuration, wheelResultDuration,
       sfxSpinWheel, sfxResultWheel)
METHODS(FreeWheel1065, SetWild, StopWheel)
FIELDS(FreeStartPopup1065, freeSpinNumObjectList)
FIELDS(FreeEndPopup1065)
FIELDS(JackpotPopup1065, ani, jackpotCoinText, sfxOpen, linePayObject, titleText)

// --- the pot

void Pot1065::SetPot(int step) {
  potStep = step;
  ani->SetInteger(STEP_INT_NAME, step);
}

// UpPot passes a new step, SavePot repeats the current one, and HitPot puts the step back to 1.
// The number is set before the trigger, so the animation that the trigger starts already finds it.
void Pot1065::Show(int step, std::string_view trigger) {
  SetPot(step);
  ani->SetTrigger(trigger);
}

void Pot1065::Describe(Description& out) {
  out.Line(Format("Pot: {0} of {1}", potStep, MAX_POT_STEP));
}

// --- jackpots

void JackpotSymbol1065::SetJackpotNum(int number) {
  // 9 is written as "9", while 10 and anything above become "9+".
  Show(number > MAX_JACKPOT_NUM ? std::string(OVER_JACKPOT_ADD_STRING) : std::to_string(number));
}

void JackpotSymbol1065::Show(std::string_view words) {
  for (const Ref<TextMesh>& text : jackpotNumText)
    if (text) text->text = words;
  if (auto symbol = GetComponent<Symbol>()) symbol->SetValue(words);
}

// Rows run from the last index down to 0, which is top to bottom here. With count at 3 and two
// jackpot symbols on the reel, the upper one gets 4, the lower one 5, and count is left at 5 for
// the next reel.
bool JackpotSymbol1065::NumberAll(const BaseReel& reel, int& count) {
  int before = count;
  for (int row = reel.mainSymbolsLength - 1; row >= 0; --row)
    if (Ref<Symbol> symbol = reel.GetMainSymbol(row); symbol->isJackpot)
      symbol->GetComponent<JackpotSymbol1065>()->SetJackpotNum(++count);
  return count > before;
}

void PlayRising(const std::vector<Ref<SoundPlayer>>& sounds, int& next) {
  // With three sounds, next goes 0, 1, 2 and then 3, which is brought back to 2 here, so the third
  // sound repeats.
  next = std::min(next, static_cast<int>(sounds.size()) - 1);
  Play(ItemAt(sounds, next++));
}

// Only the transparency changes; the object is not switched off.
void JackpotHUD1065::SetActive(bool show) { canvasGroup->alpha = show ? 1 : 0; }

void JackpotHUD1065::Trigger(int jackpot, std::string_view name) {
  // EntryOf counts from the highest jackpot but the animators start with the lowest, so the index
  // is turned round: jackpot 5 has entry 4 and animator 0, jackpot 9 has entry 0 and animator 4. A
  // count of 12 is clamped to 9 first.
  SetTrigger(ItemAt(jackpotAni, MAX_JACKPOT - MIN_JACKPOT - EntryOf(jackpot)), name);
}

void JackpotHUD1065::SetJackpotCoin(int jackpot, const std::vector<int64_t>& values) {
  auto entry = static_cast<size_t>(EntryOf(jackpot));
  // A list too short for this jackpot leaves the displayed value as it was.
  if (entry < values.size()) SetJackpotCoin(jackpot, values[entry]);
}

void JackpotHUD1065::SetJackpotCoin(int jackpot, int64_t coin) {
  jackpotHud->SetCoins(EntryOf(jackpot), coin, true);
}

// --- the wheel

void FreeWheel1065::OnCreated() {
  spinButton->onClick.Add(this, &FreeWheel1065::OnClickSpinButton);
}

void FreeWheel1065::SetActive(bool show) {
  root->SetActive(show);
  // Rewinds on hiding as well as on showing, so the next opening starts from the first segment.
  wheel->GoTo(0);
}

// Must come before SetWheelRoutine, which takes neither segment nor speed: StopWheel would
// otherwise use the previous index, and the speed starts out as 0.
void FreeWheel1065::SetWheel(int index, StickyReels stickyList, float speed) {
  SetActive(true);
  sticyReelList = stickyList;
  wheelIndex = index;
  wheelSpinSpeed = speed;
  showsResult_ = false;
  SetWildObject();
}

void FreeWheel1065::SetWildObject() {
  // The reel counter restarts for each entry of wheelWildList. For {0, 1, 0, 0, 1} the objects at
  // 1 and 4 are shown and the other three hidden.
  for (const FreeWheelWild& wild : wheelWildList)
    for (int reel = 0; int isSticky : sticyReelList)
      SetShown(ItemAt(wild.wildObjectList, reel++), isSticky > 0);
}

Routine FreeWheel1065::SetWheelRoutine(std::function<void()> callback,
                                       std::function<void()> setWild) {
  SetActive(true);
  // Cleared before the wait below; a true left from the previous spin would end it at once.
  isCompleteSpin = false;
  spinButton->interactable = false;
  setWildCallback = std::move(setWild);
  co_await Seconds(wheelOpenDuration);
  spinButton->interactable = true;
  if (callback) callback();
  co_await Until([this] { return isCompleteSpin; });
}

void FreeWheel1065::OnClickSpinButton() {
  Play(sfxSpinWheel);
  // Blocks a second click, which would start another SpinWheelRoutine alongside this one.
  spinButton->interactable = false;
  StartRoutine(SpinWheelRoutine());
}

Routine FreeWheel1065::SpinWheelRoutine() {
  ani->SetTrigger(SPIN_TRIGGER_NAME);
  co_await Seconds(wheelBeforeSpinDuration);
  wheel->Spin(wheelSpinSpeed);
  co_await Seconds(wheelSpinDuration);
  StopWheel();
  // Nothing here checks that the wheel has come to rest, so this duration has to cover its slowing
  // down before the result is announced.
  co_await Seconds(wheelStopDuration);
  Play(sfxResultWheel);
  ani->SetTrigger(RESULT_TRIGGER_NAME);
  showsResult_ = true;
  co_await Seconds(wheelResultDuration);
  SetActive(false);
  // Set last, so whoever waits in SetWheelRoutine goes on only after the wheel is hidden.
  isCompleteSpin = true;
}

void FreeWheel1065::SetWild() {
  if (setWildCallback) setWildCallback();
}

void FreeWheel1065::Describe(Description& out) {
  if (!root->IsActive()) return;
  out.Label(spinButton, "Spin the wheel");
  if (!showsResult_)
    return out.Line(wheel->currentState == Wheel::State::IdleState ? "Wheel of wild reels"
                                                                   : "The wheel turns");
  std::string words = "Wild reels:";
  // Reels are named from 1: {0, 1, 0, 1, 1} reads "Wild reels: 2 4 5".
  for (size_t reel = 0; reel < sticyReelList.size(); ++reel)
    if (sticyReelList[reel] > 0) words += Format(" {0}", reel + 1);
  out.Line(words);
}

// --- popups

void FreeStartPopup1065::Initialize(int count, bool enableAutoClose, bool useVibrate,
                                    bool muteBgm) {
  // Goes first, because SetFreeSpinObject reads freeSpinCount, which is not set in this class.
  Base::Initialize(count, enableAutoClose, useVibrate, muteBgm);
  SetFreeSpinObject();
}

void FreeStartPopup1065::SetFreeSpinObject() {
  // 7, 10 and 15 spins pick objects 0, 1 and 2; another count gives -1, the index of no object.
  ShowOnly(freeSpinNumObjectList, freeSpinCount == FREE_SPIN_NUM_1   ? FREE_SPIN_NUM_1_INDEX
                                  : freeSpinCount == FREE_SPIN_NUM_2 ? FREE_SPIN_NUM_2_INDEX
                                  : freeSpinCount == FREE_SPIN_NUM_3 ? FREE_SPIN_NUM_3_INDEX
                                                                     : -1);
}

void JackpotPopup1065::Set(int64_t coins, int jackpot) {
  isNotSkip = jackpot >= NOT_SKIP_JACKPOT;
  bool isOver = jackpot > MAX_JACKPOT;
  // Jackpot 5 plays entry 0 and 9 plays entry 4. A count above 9 takes the last entry, which is a
  // sound of its own only if the list has a sixth.
  Play(ItemAt(sfxOpen, isOver ? std::ssize(sfxOpen) - 1 : int64_t{jackpot} - MIN_JACKPOT));
  titleText->text =
      Say(Format("Jackpot {0}{1}", std::min(jackpot, MAX_JACKPOT), isOver ? "+" : ""));
  Count(coins, jackpotCoinText, ani);
  // Counts above 9 all become 10, so the animator needs just one extra step for them.
  ani->SetInteger(STEP_INT_NAME, isOver ? MAX_JACKPOT + 1 : jackpot);
  ani->SetTrigger(OPEN_TRIGGER_NAME);
}

}  // namespace slots::s1065
