/*
 * Shows the words of the jackpots letter by letter, with an effect on a letter that is the only
 * one missing and an animator for each jackpot. Single letters and bit masks go through
 * SetJackpotActive, which checks that effect again. Animations go through SetAnimation, which
 * records the trigger so that repeated requests can be skipped. A complete word starts nothing by
 * itself: IsJackpotTriggered reports it, and WinAnimation is a separate call.
 */
#include "slots/machines/1049/jackpot_words_1049.h"

#include "engine/content/word_table.h"
#include "engine/ui/description.h"
#include "slots/machines/common/common.h"

namespace slots::s1049 {

FIELDS(JackpotAlphabet1049, root, display1, display2)
FIELDS(ExpandedJackpotHUD1049, jackpotHUD, benefitJackpotHUD, grandLastEffect, majorLastEffect,
       minorLastEffect, miniLastEffect, grandAnimator, majorAnimator, minorAnimator, miniAnimator,
       grand, major, minor, mini, lastEffectSFX, jackpotTriggerSFX)

void JackpotAlphabet1049::SetActive(bool on) {
  SetShown(display1, on);
  SetShown(display2, on);
  IsOn = on;
}

// --- the parts of one jackpot

std::span<JackpotAlphabet1049> ExpandedJackpotHUD1049::GetAlphabetList(Jackpot jackpot) {
  if (jackpot == Jackpot::None) return {};
  // The array holds pointers, so the span views the member vector itself and changes made through
  // it last. None is -1 and must not reach this index.
  return *std::array{&grand, &major, &minor, &mini}.at(static_cast<size_t>(jackpot));
}
Ref<Animator> ExpandedJackpotHUD1049::GetAnimation(Jackpot jackpot) const {
  return ItemAt(std::vector{grandAnimator, majorAnimator, minorAnimator, miniAnimator},
                static_cast<int>(jackpot));
}
Ref<SceneObject> ExpandedJackpotHUD1049::GetLastEffect(Jackpot jackpot) const {
  return ItemAt(std::vector{grandLastEffect, majorLastEffect, minorLastEffect, miniLastEffect},
                static_cast<int>(jackpot));
}

Vec2 ExpandedJackpotHUD1049::GetJackpotPosition(Jackpot jackpot, int64_t letterIndex) {
  auto letters = GetAlphabetList(jackpot);
  auto at = static_cast<size_t>(letterIndex);
  return at < letters.size() ? letters[at].GetPosition() : Vec2();
}

// --- animations

void ExpandedJackpotHUD1049::Clear() {
  // Forgetting the triggers first makes IdleAnimation send Idle to each jackpot, whatever it was
  // told last.
  animationStateList_.clear();
  for (Jackpot jackpot : kJackpots) {
    IdleAnimation(jackpot);
    SetAllJackpotsActive(jackpot, false);
  }
}

void ExpandedJackpotHUD1049::IdleAnimation(Jackpot jackpot) {
  std::string_view last = animationStateList_[jackpot];
  if (jackpot == Jackpot::None || last == TRIGGER_IDLE) return;
  // A winning jackpot leaves through ToIdle; a further call finds ToIdle recorded and sends Idle.
  SetAnimation(jackpot, last == TRIGGER_WIN ? TRIGGER_TO_IDLE : TRIGGER_IDLE);
}

void ExpandedJackpotHUD1049::WinAnimation(Jackpot jackpot) {
  if (jackpot == Jackpot::None || animationStateList_[jackpot] == TRIGGER_WIN) return;
  Play(jackpotTriggerSFX);
  SetAnimation(jackpot, TRIGGER_WIN);
}

void ExpandedJackpotHUD1049::SetAnimation(Jackpot jackpot, std::string_view trigger) {
  animationStateList_[jackpot] = trigger;
  GetAnimation(jackpot)->SetTrigger(trigger);
}

// --- letters

void ExpandedJackpotHUD1049::SetAllJackpotsActive(Jackpot jackpot, bool on) {
  for (JackpotAlphabet1049& letter : GetAlphabetList(jackpot)) letter.SetActive(on);
  SetShown(GetLastEffect(jackpot), false);
}

// The type of the argument picks the overload: a bool sets the whole word alike, an int is a bit
// mask. For the five letters of GRAND, 20 is binary 10100: i = 0 shifts by 4 and lights G, i = 2
// shifts by 2 and lights A, and the others go dark.
void ExpandedJackpotHUD1049::SetAllJackpotsActive(Jackpot jackpot, int letterBits) {
  int64_t length = std::ssize(JackpotWord(jackpot));
  for (int64_t i = 0; i < length; ++i)
    SetJackpotActive(jackpot, i, (letterBits >> (length - 1 - i) & 1) != 0);
}

void ExpandedJackpotHUD1049::SetJackpotActive(Jackpot jackpot, int64_t letterIndex, bool on) {
  auto letters = GetAlphabetList(jackpot);
  // A negative index becomes a huge unsigned one, so the one comparison below rejects it too.
  auto at = static_cast<size_t>(letterIndex);
  if (at >= letters.size()) return;
  letters[at].SetActive(on);
  UpdateLastEffect(jackpot);
}

void ExpandedJackpotHUD1049::UpdateLastEffect(Jackpot jackpot) {
  auto letters = GetAlphabetList(jackpot);
  Ref<SceneObject> effect = GetLastEffect(jackpot);
  bool lacksOne = std::ranges::count(letters, false, &JackpotAlphabet1049::IsOn) == 1;
  effect->SetActive(lacksOne);
  if (!lacksOne) return;
  auto missing = std::ranges::find(letters, false, &JackpotAlphabet1049::IsOn);
  // The parent comes first, because a local position is relative to it.
  effect->SetParent(missing->root->Parent());
  effect->SetLocalPosition(missing->GetLocalPosition());
  Play(lastEffectSFX);
}

bool ExpandedJackpotHUD1049::IsJackpotTriggered(Jackpot jackpot) {
  auto letters = GetAlphabetList(jackpot);
  // all_of is true for an empty list, so without the first test None would count as complete.
  return !letters.empty() && std::ranges::all_of(letters, &JackpotAlphabet1049::IsOn);
}

void ExpandedJackpotHUD1049::Describe(Description& out) {
  out.Line("Letters:");
  for (Jackpot jackpot : kJackpots) {
    std::string word = JackpotWord(jackpot);
    auto letters = GetAlphabetList(jackpot);
    // Stops at the shorter of word and letter list. GRAND with only G and A lit reads "G_A__".
    for (size_t i = 0; i < std::min(word.size(), letters.size()); ++i)
      if (!letters[i].IsOn) word[i] = '_';
    out.Add(Say(EnumName(jackpot)) + " " + word);
  }
}

}  // namespace slots::s1049
