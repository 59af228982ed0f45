/*
 * Gives the popups their texts, sounds and timing. The free-spin start popup stores a callback and
 * a delay, and StartBackgroundSetting later uses both; the jackpot popup derives its wording,
 * animation and sound from one grade index.
 */
#include "slots/machines/1062/popups_1062.h"

#include "engine/content/word_table.h"
#include "engine/ui/button.h"
#include "engine/ui/text.h"

namespace slots::s1062 {

FIELDS(FreeStart1062)
METHODS(FreeStart1062, StartBackgroundSetting)
FIELDS(FreeEnd1062)
FIELDS(FreeRetrigger1062, freeNumText)
FIELDS(JackpotPopup1062, animator, jackpotCoinText, gradeText, jackpotSound)
FIELDS(MiniGameStartPopup1062, closeButton)
FIELDS(SpinMatchStartPopup1062, openSound)
FIELDS(MiniGameEndPopup1062, totalWin, winTextDuration)

void FreeStart1062::SetChangeBackgroundCallback(float delay, std::function<void()> callback) {
  setDelay = delay;
  backgroundSetCallback = std::move(callback);
}

Routine FreeStart1062::StartBackgroundSetting() {
  co_await Seconds(setDelay);
  // The callback may be unset, and calling an empty std::function would throw.
  if (backgroundSetCallback) backgroundSetCallback();
}

void FreeRetrigger1062::SetFreeNum(int count) { freeNumText->text = std::to_string(count); }

void JackpotPopup1062::Set(int64_t coin, int jackpot) {
  constexpr std::array<std::string_view, 5> kGrades{"Grand", "Mega", "Major", "Minor", "Mini"};
  // 0 is Grand and 4 is Mini; at() throws for an index outside that range, before the count
  // starts.
  std::string_view grade = kGrades.at(jackpot);
  Count(coin, jackpotCoinText, animator);
  // Grand alone sets isNotSkip.
  isNotSkip = jackpot == 0;
  gradeText->text = Say(Format("{0} jackpot", grade));
  animator->SetTrigger(grade);
  Play(ItemAt(jackpotSound, jackpot));
}

void MiniGameStartPopup1062::OnCreated() {
  Base::OnCreated();
  closeButton->onClick.Add(this, &MiniGameStartPopup1062::Close);
}

void SpinMatchStartPopup1062::OnEnabled() {
  Base::OnEnabled();
  PlayAny(openSound);
}

}  // namespace slots::s1062
