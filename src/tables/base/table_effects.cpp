/*
 * Shows two short table effects: a panel that announces free chips and then hides itself, and a
 * row of objects of which the one at the current index is visible. Both refill messages end in the
 * same private method, which restarts the panel's timed routine.
 */
#include "tables/base/table_effects.h"

#include "app/screen.h"
#include "protocol/Kavrin/CasinoFreeCharge_Ntf.h"
#include "protocol/Kavrin/Lobby/CasinoFreeCharge_Ans.h"

namespace client {

FIELDS(Eft_bct_Goldrefil, _goPanel, _textGold, _textTimes)
METHODS(Eft_bct_Goldrefil, ShowStart)
FIELDS(BettingAnimationController, Animation, CurrentIndex, DelayTime)
METHODS(BettingAnimationController, PlayBetAnimation, UpdateAniIndex)

// --- free refill --------------------------------------------------------------------------------

void Eft_bct_Goldrefil::ShowRefilInfo(const Kavrin::Lobby::CasinoFreeCharge_Ans& answer) {
  _textTimes->object->SetActive(true);
  _textTimes->text = Format("{0}/{1}", answer.remainCount, answer.totalCount);
  Show(answer.chargeChip);
}
void Eft_bct_Goldrefil::ShowRefilInfo(const Kavrin::CasinoFreeCharge_Ntf& notice) {
  _textTimes->object->SetActive(false);
  Show(notice.chargeChip);
}

void Eft_bct_Goldrefil::Show(int64_t chips) {
  _goPanel->SetActive(false);
  _textGold->text = LocalizeWapper::Format("TEXT_EVCTGF_POKERCHIP", chips);
  // Without this stop the routine of an earlier refill would hide the new panel: a second refill
  // after 2 s would vanish 0.3 s later.
  StopAllRoutines();
  StartRoutine(ShowStart());
}

Routine Eft_bct_Goldrefil::ShowStart() {
  co_await EndOfFrame();
  _goPanel->SetActive(true);
  co_await Seconds(2.3);
  _goPanel->SetActive(false);
}

// --- bets ---------------------------------------------------------------------------------------

void BettingAnimationController::PlayBetAnimation() {
  DebugLog::KELog(Format("CurrentIndex : {0}", CurrentIndex));
  for (const Ref<SceneObject>& step : Animation) step->SetActive(false);
  // The initial index of -1 shows nothing, and so does an index past the last object.
  if (CurrentIndex >= 0 && static_cast<size_t>(CurrentIndex) < Animation.size())
    Animation[CurrentIndex]->SetActive(true);
}

void BettingAnimationController::UpdateAniIndex() {
  ++CurrentIndex;
  PlayBetAnimation();
}

}  // namespace client
