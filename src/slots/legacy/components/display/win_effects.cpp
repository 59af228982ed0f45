/*
 * Shows the size of a win and announces free games that were won. A score first sets the grade in
 * the hub's money; the grade picks the animator's flag, the amount counts up, and the skip flag is
 * raised at its end. A separate reset routine then lets the effect stay for a while and clears
 * both flags. The skip and most resets ask for the grade again, so it must not change in between.
 * Newer machines use the director, older ones the animator of their WinEffect.
 */
#include "slots/legacy/components/display/win_effects.h"

#include "slots/legacy/components/display/score_result.h"
#include "slots/legacy/components/features/jackpot.h"
#include "slots/legacy/design/casino_string.h"
#include "slots/legacy/host/animator_director.h"
#include "slots/legacy/host/out_game.h"
#include "slots/legacy/host/win_effect.h"
#include "slots/legacy/hub/hub.h"
#include "slots/legacy/texts/casino_text.h"

namespace client::legacy {

FIELDS(SlotMachineWinScoreEffect)
FIELDS(WinScoreEffect)
FIELDS(ScatterEffectCommon)
FIELDS(WinScatterEffect)

namespace {

constexpr std::string_view kEffectSkip = "win_effect_skip";

Ref<SlotMachineAnimatorDirector> Director() { return Hub().slotMachineAnimatorDirector; }
bool IsPlainWin() { return Hub().money->Multiple == SlotGameMoneyBase::MultipleType::NONE; }
// The marker's place is read as a time: an x of 1.5 means 1.5 seconds, and no marker means no
// wait.
float SecondsOf(Ref<SceneObject> marker) { return marker ? marker->LocalPosition().x : 0; }

// By the grade's value: where a design gives two grades the same, the lower one is shown.
BigWinEffect EffectOfGrade() {
  using Grade = SlotGameMoneyBase::MultipleType;
  // The order of the tests decides between equal values: if big and huge are both 2, a win graded
  // 2 is shown as big.
  int value = Hub().money->Multiple.Value();
  if (value == Grade(Grade::BIG_WIN).Value()) return BigWinEffect::big_win;
  if (value == Grade(Grade::HUGE_WIN).Value()) return BigWinEffect::huge_win;
  if (value == Grade(Grade::MEGA_WIN).Value()) return BigWinEffect::mega_win;
  return BigWinEffect::none;
}

Routine WhileSharing() {
  co_await While([] { return OutGameInterface::Instance().showShare; });
}

Routine LetEffectStay(Ref<SceneObject> delay) {
  // The seconds start to count only once the share panel is gone.
  co_await WhileSharing();
  co_await Seconds(SecondsOf(delay));
}

}  // namespace

// --- the newer machines

void SlotMachineWinScoreEffect::OnCreated() {
  slotMachineJackpotResult = FindInScene<SlotMachineJackpotResult>();
}

void SlotMachineWinScoreEffect::ShowScoreEffect(int64_t score) {
  if (score < 1) return;
  // The grade is set even where a bonus game or a jackpot keeps the effect from showing. A score
  // below 1 leaves the former grade standing.
  Hub().money->SetMultiple(score);
  bool isJackpotShown = slotMachineJackpotResult && slotMachineJackpotResult->IsJackpotResult;
  if (!Hub().IsBonusGame && !isJackpotShown) ShowScoreTextEffect(score);
}

void SlotMachineWinScoreEffect::ShowScoreTextEffect(int64_t score) {
  // The effect starts at once and the count-up runs beside it; nothing here waits for either.
  StartWinScore();
  StartRoutine(SetScore(score));
}

void SlotMachineWinScoreEffect::StartWinScore() {
  if (!Director()) return;
  // Remembered because SwitchOff has to clear this same parameter later.
  CurWinEffect = EffectOfGrade();
  Director()->SlotMachineSetBool(EnumName(CurWinEffect), true);
}

Routine SlotMachineWinScoreEffect::SetScore(int64_t score) {
  // Without a text there is no count-up, and the skip flag is not raised from here.
  if (!scoreText) co_return;
  co_await SlotMachineScoring::Instance().ShowScoringScore(scoreText->object, score);
  SkipWinScore();
}

void SlotMachineWinScoreEffect::SkipWinScore() {
  if (Director() && !IsPlainWin()) Director()->SlotMachineSetBool(kEffectSkip, true);
}

Routine SlotMachineWinScoreEffect::ResetWinScore() {
  if (!Director() || IsPlainWin()) co_return;
  co_await LetEffectStay(delay);
  // The share panel may have opened during the seconds of the stay, so it is waited for once more.
  co_await WhileSharing();
  SwitchOff();
}

// Unlike ResetWinScore this also runs for a plain win, and it does not wait for a share panel that
// opens during the stay.
Routine SlotMachineWinScoreEffect::ResetWinScoreClassic() {
  if (!Director()) co_return;
  co_await LetEffectStay(delay);
  SwitchOff();
}

// Clears the skip flag along with the grade, or it would still be set when the next effect starts.
// Callers have checked that there is a director.
void SlotMachineWinScoreEffect::SwitchOff() {
  Director()->SlotMachineSetBool(EnumName(CurWinEffect), false);
  Director()->SlotMachineSetBool(kEffectSkip, false);
}

void SlotMachineWinScoreEffect::ShowScoreCoinEffect(int64_t score) {
  if (score < 1) return;
  Hub().money->SetMultiple(score);
  StartRoutine(FlyWinScore());
}

Routine SlotMachineWinScoreEffect::FlyWinScore() {
  if (!Director()) co_return;
  // The number stands for a tenth of a second and then returns to 0, so a second win of the same
  // grade is a change again.
  Director()->SlotMachineSetInteger("coin_balance", Hub().money->Multiple.Value());
  co_await Seconds(0.1);
  Director()->SlotMachineSetInteger("coin_balance", 0);
}

// --- the older machines

void WinScoreEffect::OnCreated() { winEffect = FindInScene<WinEffect>(); }

void WinScoreEffect::ShowScoreEffect(int64_t score) {
  if (score < 1) return;
  Hub().money->SetMultiple(score);  // the jingle follows it even where there is no effect
  // Free games won during free games bring no score effect, unless VIVAZUZOV_FREE is set.
  bool isRetrigger = Hub().IsFreeGame && Hub().Result().IsWinFree();
  if (Hub().IsBonusGame || (isRetrigger && !UseFunc(Flag::VIVAZUZOV_FREE))) return;
  ShowScoreTextEffect(score);
}

void WinScoreEffect::ShowScoreTextEffect(int64_t score) {
  ShowTextAnimation();
  // The count-up depends on the text, but the animation above plays without it.
  if (winEffect->scoreText) StartRoutine(ShowScore(score));
}

void WinScoreEffect::ShowTextAnimation() {
  // CurBigWinEffect then keeps an older grade, which does no harm: the reset returns early for a
  // plain win as well.
  if (IsPlainWin()) return;
  CurBigWinEffect = EffectOfGrade();
  winEffect->effect->SetBool(EnumName(CurBigWinEffect), true);
}

Routine WinScoreEffect::ShowScore(int64_t score) {
  if (score < 1) co_return;
  co_await SlotMachineScoring::Instance().ShowScoringScore(winEffect->scoreText->object, score);
  SkipTextAnimation();
}

void WinScoreEffect::SkipTextAnimation() {
  if (!IsPlainWin()) winEffect->effect->SetBool(kEffectSkip, true);
}

Routine WinScoreEffect::ResetWinScoreTextAnimation() {
  if (IsPlainWin()) co_return;
  co_await LetEffectStay(winEffect->scoreDelay);
  co_await WhileSharing();
  winEffect->effect->SetBool(EnumName(CurBigWinEffect), false);
  winEffect->effect->SetBool(kEffectSkip, false);
}

void WinScoreEffect::ShowScoreCoinEffect(int64_t score) {
  if (score < 1) return;
  Hub().money->SetMultiple(score);
  ShowEffect();
}

void WinScoreEffect::ShowEffect() {
  // The grade's value is part of the trigger's name: a value of 2 fires "coin_2".
  winEffect->effect->SetTrigger(Format("coin_{0}", Hub().money->Multiple.Value()));
}

// --- free games that were won

void ScatterEffectCommon::Init(int64_t score, int won, int total) {
  // Must be called before either Show routine, as both read these fields.
  winFreeScatterScore = score;
  winFreeCount = won;
  totalFreeCount = total;
}

Routine ScatterEffectCommon::ShowScatterMainResult() {
  // Hands back the counter's own routine, without filling the texts or showing the effect; only
  // the variant for free games does that.
  return Hub().freeGameController->UpdateScatterEvent(CountSeconds(), winFreeCount, totalFreeCount,
                                                      true);
}

Routine ScatterEffectCommon::ShowScatterFreeResult() {
  // The texts are filled before the effect appears, so it does not show the numbers of the win
  // before.
  SetInfo();
  ShowRetrigger();
  co_await Hub().freeGameController->UpdateScatterEvent(CountSeconds(), winFreeCount,
                                                        totalFreeCount, false);
}

int ScatterEffectCommon::EffectNumber(bool isMain) const {
  // In the main game 1 is with an amount and 2 without; in free games 3 and 4. An amount of 0 in
  // free games gives 3 + 1 = 4. Zero is left for HideEffect.
  return (isMain ? 1 : 3) + (winFreeScatterScore < 1);
}

void WinScatterEffect::OnCreated() { winEffect = FindInScene<WinEffect>(); }
float WinScatterEffect::CountSeconds() const { return SecondsOf(winEffect->scatterDelay); }

void WinScatterEffect::SetInfo() {
  if (winEffect->freeCountText) winEffect->freeCountText->SetNumValue(winFreeCount);
  if (winEffect->freeScoreText)
    winEffect->freeScoreText->SetNumValue(static_cast<double>(winFreeScatterScore));
}

void WinScatterEffect::ShowEffect(bool isMain) {
  winEffect->effect->SetInteger("free_event", EffectNumber(isMain));
}
void WinScatterEffect::HideEffect() { winEffect->effect->SetInteger("free_event", 0); }

}  // namespace client::legacy
