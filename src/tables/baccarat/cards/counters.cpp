/*
 * Shows a hand's score and the countdown of the betting time. The score remembers the last value
 * passed to SetScore and picks its jump by comparing the next one with it. The timer counts its
 * own remaining time down each frame and places both clips to match.
 */
#include "tables/baccarat/cards/counters.h"

#include "app/screen.h"
#include "app/ui/sprite_setter.h"
#include "tables/baccarat/baccarat_common.h"

namespace client {

using namespace baccarat;

FIELDS(Eft_bct_cardnumber, animator, Image_number, Image_light)
FIELDS(Eft_bct_timer, timer_gauge, timer_number)

void Eft_bct_cardnumber::Init() {
  // With -1 the next SetScore counts as the first and plays the neutral entrance.
  preScore = -1;
  object->SetActive(false);
}

// This leaves preScore alone, so the next SetScore compares with the last animated score and not
// with the number on display.
void Eft_bct_cardnumber::SetNumber(int value) {
  Image_number->Set(value);
  Image_light->Set(value);
}

void Eft_bct_cardnumber::SetScore(int value, bool forceEnd) {
  PlayFx("fx_score");
  SetNumber(value);
  object->SetActive(true);
  // From 8 on a score counts as up even when it falls, as from 9 to 8. Below that an equal score
  // counts as down.
  bool isFirst = preScore == -1, isUp = value >= 8 || value > preScore;
  animator->Play(isFirst ? "Eft_bct_cardnumber"
                 : isUp  ? "Eft_bct_cardnumber_up"
                         : "Eft_bct_cardnumber_down");
  if (!forceEnd) PlayFx(isFirst || isUp ? "fx_score" : "fx_score2");
  preScore = value;
}

void Eft_bct_cardnumber::Describe(Description& out) {
  out.HideChildren();
  out.Add(Format("= {0}", Image_number->_index));
}

// ------------------------------------------------------------------------------------------------

void Eft_bct_timer::ShowTimer(float time, float remainSec) {
  object->SetActive(true);
  totalTime = std::max(time, 1.f);  // it divides
  remainTime = remainSec;
  gaugeTime = static_cast<float>(timer_gauge->CurrentState().length);
  numberTime = static_cast<float>(timer_number->CurrentState().length);
  // A gauge clip of 10 s for a betting time of 20 s runs at speed 0.5.
  timer_gauge->speed = gaugeTime / totalTime;
  ShowRemainTime();
  PlayFx(Format("fx_time_{0}", totalTime));
}

// The timer runs ahead of the server's clock, so that a last bet still arrives in time.
void Eft_bct_timer::OnFrame() {
  if (remainTime <= 0) return;
  // At this rate 11 s on the timer pass in 10 s. The last step may end below zero, which Describe
  // clamps.
  remainTime -= 1.1f * static_cast<float>(Clock::Delta());
  ShowRemainTime();
}

void Eft_bct_timer::ShowRemainTime() {
  // Each clip is set to the point where remainTime is left of its length. With 5 s left, a gauge
  // over 20 s stands at 0.75 and a number clip of 10 s at 0.5.
  for (auto& [clip, length] : {std::pair(timer_gauge, totalTime), {timer_number, numberTime}})
    clip->Play(clip->CurrentState().FullPath(), 0, (length - remainTime) / length);
}

void Eft_bct_timer::Describe(Description& out) {
  out.HideChildren();
  // Rounded up, so that 0.3 s left still reads as 1.
  out.Line(
      Format("Place your bets: {0} s", static_cast<int>(std::ceil(std::max(remainTime, 0.f)))));
}

}  // namespace client
