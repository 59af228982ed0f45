/*
 * Counts scores up on screen and runs the panels that show a result. ShowResult stores the request
 * and calls Open; PressOK calls Close, and CallBack reports to the sender named in the request, at
 * most once for each request. The two panels differ in Open and Close: one drives the state
 * machine's animator, the other an animator of its own. Both read the stored request, so neither
 * step may run before ShowResult has set it.
 */
#include "slots/legacy/components/display/score_result.h"

#include "slots/legacy/components/display/stage.h"
#include "slots/legacy/design/casino_string.h"
#include "slots/legacy/host/messages.h"
#include "slots/legacy/hub/hub.h"
#include "slots/legacy/states/state_machine.h"
#include "slots/legacy/texts/casino_text.h"
#include "zqlibs/text/draw_number.h"

namespace client::legacy {

FIELDS(SlotMachineScoring)
FIELDS(SlotScoreResultCommon, waittingTime, delay)
METHODS(SlotScoreResultCommon, ShowResult, PressOK, AutoShowResult)
FIELDS(SlotMachineScoreResult)
METHODS(SlotMachineScoreResult, ResultAniamtionEnd)
FIELDS(SlotScoreResult, textVezirOvorScore, textFreeScore, textSpecialBonusScore, effectController,
       resultAnimator, targetCanvas, slotGameController, controllerMessage)
METHODS(SlotScoreResult, FreeGameResultAniamtionEnd)

void SlotMachineScoring::SetText(Ref<SceneObject> target, double score) {
  // The first component found decides. DrawNumber gets whole numbers, so 12.9 is passed as 12,
  // while the two texts receive the fraction too; a target with none of the three is left alone.
  if (Ref<zqDrawNumber> digits = target->GetComponent<zqDrawNumber>())
    digits->DrawNumber(std::trunc(score));
  else if (Ref<CasinoText> text = target->GetComponent<CasinoText>())
    text->SetNumValue(score);
  else if (Ref<CasinoString> string = target->GetComponent<CasinoString>())
    string->SetNumValue(score);
}

Routine SlotMachineScoring::ShowScoringScore(Ref<SceneObject> target, int64_t score) {
  if (score < 1) co_return;
  Ref<SlotGameMoneyBase> money = Hub().money;
  const auto end = static_cast<double>(score);
  for (SlotGameMoneyBase::Counter counter(*money);
       counter.Current() < end && money->IsPlayingShowScore;) {
    counter.Step(score);
    SetText(target, counter.Current());
    co_await NextFrame();
  }
  // Also reached when IsPlayingShowScore turns false midway, so a count cut short still ends on
  // the full score.
  SetText(target, end);
}

Routine SlotMachineScoring::ShowJackpotScoringScore(Ref<SceneObject> target, double currentScore,
                                                    double scoringScore) {
  for (double part = 0; scoringScore > 0 && part < 1;) {
    // The cap keeps a long frame from overshooting. Adding 50 to 100 gives 125 when part is 0.5
    // and 150 at the end.
    part = std::min(part + Clock::Delta(), 1.0);
    SetText(target, currentScore + scoringScore * part);
    co_await NextFrame();
  }
  SetText(target, currentScore + scoringScore);
}

// --- the panels

Routine SlotScoreResultCommon::ShowResult(ValueList request) {
  co_await Seconds(delay);
  param = std::move(request);
  // Allows one press and one callback for this request. Like param, the flags are set before Open,
  // so the panel starts from the new request.
  isPressOK = false;
  isCallBackDue_ = true;
  target->SetActive(true);
  CancelInvoke("AutoShowResult");  // that of the panel before would close this one early
  Invoke("AutoShowResult", waittingTime);
  Hub().sound->StopBgm();
  Open(Argument<int64_t>(param, PARAMTYPE::SCORE));
}

void SlotScoreResultCommon::PressOK() {
  if (!param.empty() && !std::exchange(isPressOK, true)) Close();
}

void SlotScoreResultCommon::CallBack() {
  // Cleared before sending, so a receiver that leads back here causes no second message.
  if (!std::exchange(isCallBackDue_, false)) return;
  if (auto sender = Argument<Ref<SceneObject>>(param, PARAMTYPE::SENDER))
    sender->SendMessage(Argument<std::string>(param, PARAMTYPE::MESSAGE), {}, kRequireReceiver);
}

void SlotMachineScoreResult::Open(int64_t score) {
  if (ResultType() == TYPE::VEZIROVOR) {
    vezirovorTotalScore->SetNumValue(static_cast<double>(score));
    vezirovorspecialScore->SetNumValue(Extra<double>(0));
    vezirovorFreeScore->SetNumValue(Extra<double>(1));
  } else {
    textScore->SetNumValue(static_cast<double>(score));
  }
  Hub().stateMachine->animator->SetTrigger("ReusltIn");
}

void SlotMachineScoreResult::Close() { Hub().stateMachine->animator->SetTrigger("ResultOut"); }

void SlotScoreResult::Open(int64_t score) {
  if (effectController) effectController->Result();
  if (!resultAnimator) resultAnimator = target->GetComponent<Animator>();
  // The extras change meaning with the type: JACKPOT carries the trigger names for opening and
  // closing, VEZIR_OVOR the special bonus score and the free score.
  if (ResultType() == TYPE::JACKPOT) {
    resultAnimator->SetTrigger(Extra<std::string>(0));
    return textScore->SetTextOut({});
  }
  if (ResultType() == TYPE::VEZIR_OVOR) {
    textVezirOvorScore->SetNumValue(static_cast<double>(score));
    textSpecialBonusScore->SetNumValue(Extra<double>(0));
    textFreeScore->SetNumValue(Extra<double>(1));
    resultAnimator->SetInteger("type", static_cast<int>(TYPE::VEZIR_OVOR));
  } else {
    textScore->SetNumValue(static_cast<double>(score));
  }
  resultAnimator->SetTrigger("resultStart");
}

void SlotScoreResult::Close() {
  if (enterSound) enterSound->Play();
  resultAnimator->SetTrigger(ResultType() == TYPE::JACKPOT ? Extra<std::string>(1) : "resultEnd");
  if (effectController) effectController->Idle();
}

Routine SlotScoreResult::FreeGameResultAniamtionEnd() {
  // The sender is told while the panel is still active. A ShowResult that opens it again within
  // the second resets isPressOK, which the check below relies on.
  CallBack();
  co_await Seconds(1);
  if (isPressOK) target->SetActive(false);  // unless the next request has opened it again
}

}  // namespace client::legacy
