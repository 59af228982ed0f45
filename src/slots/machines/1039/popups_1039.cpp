/*
 * Opens, times and closes the popups for a link jackpot, the start of a link game and its total.
 * The jackpot popup starts its own closing timer as it opens. The start popup can be closed by its
 * button, and its way out runs as a routine that ends by handing the popup to PopupSystem. The
 * start and result popups queue a looping animation behind their entrance.
 */
#include "slots/machines/1039/popups_1039.h"

#include "engine/animation/skeleton.h"
#include "engine/ui/button.h"
#include "engine/ui/description.h"
#include "engine/ui/text.h"
#include "slots/machines/1039/symbols_1039.h"
#include "slots/machines/common/common.h"

namespace slots::s1039 {

FIELDS(JackpotPopup1039, jackpotDuration, coinText, anim, spine)
FIELDS(LinkStartPopup1039, start, countText, anim, spine, linkDuration, bonanzaDuration)
FIELDS(LinkResultPopup1039, countText, spine)

// --- a jackpot

void JackpotPopup1039::OnCreated() {
  Base::OnCreated();
  // Hidden until OpenJackpot has picked the animation for the grade.
  spine->object->SetActive(false);
}

void JackpotPopup1039::OpenJackpot(int jackpotGrade, int64_t coin) {
  LogDebug("JackpotPopup1039 Initialize. grade: {0} coin: {1}", jackpotGrade, coin);
  StartRoutine(AutoClose(jackpotDuration));  // first, so that a wrong grade can't keep it open
  grade_ = jackpotGrade;
  anim->SetInteger(ANIM_GRADE, jackpotGrade);
  SetNumber(coinText, coin);
  // There are four names, so at() throws for a grade outside 0 to 3. Grade 0 picks Jackpot_Grand.
  spine->animationName = spineJackpotNames.at(jackpotGrade);
  spine->object->SetActive(true);
}

Routine JackpotPopup1039::AutoClose(float openDuration) {
  co_await Seconds(openDuration);
  co_await NextFrame();
  Close();
}

void JackpotPopup1039::Close() {
  spine->object->SetActive(false);
  Base::Close();
}

void JackpotPopup1039::Describe(Description& out) {
  out.Line(Format("{0} jackpot", LinkSymbol1039::JackpotName(grade_)));
}

// --- start and end of the link game

void LinkStartPopup1039::OnCreated() {
  Base::OnCreated();
  start->onClick.Add(this, &LinkStartPopup1039::Close);
  closeDelegate = [this] { StartRoutine(Disappear()); };
}

void LinkStartPopup1039::Open(int count, bool bonanza, bool autoClose) {
  Initialize(autoClose, false);
  isBonanaza = bonanza;
  // Allows Close again when the same popup is opened once more.
  closed = false;
  spine->SetAnimation(0, SPINE_APPEAR, false);
  spine->AddAnimation(0, SPINE_LOOP, true);
  if (countText) countText->text = std::to_string(count);
}

void LinkStartPopup1039::Close() {
  // Only the first Close after an Open goes through, so a second one can't start the way out
  // twice.
  if (!std::exchange(closed, true)) Base::Close();
}

Routine LinkStartPopup1039::Disappear() {
  anim->SetTrigger(ANIM_CLOSE);
  anim->SetBool(ANIM_BONANAZA, isBonanaza);
  spine->SetAnimation(0, isBonanaza ? SPINE_BONANZA : SPINE_LINK, false);
  // The wait must fit the animation chosen above, hence a duration for each of the two.
  co_await Seconds(isBonanaza ? bonanzaDuration : linkDuration);
  PopupSystem::Instance().Close(this);
}

void LinkResultPopup1039::Open(int64_t win, bool autoClose) {
  Initialize(autoClose, false);
  spine->SetAnimation(0, SPINE_APPEAR, false);
  spine->AddAnimation(0, SPINE_LOOP, true);
  SetNumber(countText, win);
}

void LinkResultPopup1039::Close() {
  // Nothing here waits for this animation; the base class closes right after it is started.
  spine->SetAnimation(0, SPINE_DISAPPEAR, false);
  Base::Close();
}

}  // namespace slots::s1039
