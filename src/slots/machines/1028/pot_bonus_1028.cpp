/*
 * Runs the pot's pick game, in which the coins reveal a queue of grades fixed beforehand, and then
 * shows the jackpot won. Ready must store the result before Open, which starts the picking and
 * waits for pickCompleted_. ShowMatchingCoin then marks the coins of the winning grade, and
 * ShowResult waits for popupCollected_ before it restores the pot. Taps and the automatic routines
 * meet in the same methods, Flip and OnPopupCollect, so a round ends alike either way.
 */
#include "slots/machines/1028/pot_bonus_1028.h"

#include "engine/animation/skeleton.h"
#include "engine/ui/button.h"
#include "engine/ui/description.h"
#include "engine/ui/image.h"
#include "engine/ui/particle_system.h"
#include "engine/ui/text.h"
#include "slots/machines/common/common.h"

namespace slots::s1028 {

FIELDS(PotBonus1028::PickCoin, button, spine)
FIELDS(PotBonus1028, pot, potBgs, potBgDefaultColor, potBgDimColor, potBgDimDuration, pickBoard,
       potIntroDuration, coinFlipDuration, pickCompletedDelay, madeDelay, outDuration, autoSelect,
       coins, popup, jackpotValueText, popupCollectButton, popupDecoes, popupAutoCollect,
       coinParticles, dimmed, dimmedAlpha, dimmedEase, sndPick, sndMatched, sndMatchedPanel,
       sndCongratulation, sndOutro)

// --- a coin

std::string_view PotBonus1028::PickCoin::GetPrefix() const {
  // The words become part of animation names, such as grand_pick, so their spelling has to match
  // the skeleton's. Any grade not listed counts as mini.
  switch (Grade) {
    case -1: return "nomal";
    case 0: return "grand";
    case 1: return "major";
    case 2: return "minor";
    default: return "mini";
  }
}

void PotBonus1028::PickCoin::PlaySpine(std::string_view name, bool loop) const {
  // An animation that is already current is left running instead of starting over.
  if (Ref<TrackEntry> current = spine->Current(); !current || current->animation != name)
    spine->SetAnimation(0, name, loop);
}

void PotBonus1028::PickCoin::Pick() const {
  button->interactable = false;
  PlaySpine(Format("{0}_pick", GetPrefix()), false);
}

void PotBonus1028::PickCoin::Reset() {
  button->interactable = true;
  // Grade -1 means not picked yet, which the draw in GetUnSelectedCoin and the labels in Describe
  // depend on.
  Grade = -1;
}

// --- the board

void PotBonus1028::OnCreated() {
  pickBoard->object->SetActive(false);
  popup->object->SetActive(false);
  popupCollectButton->onClick.Add(this, &PotBonus1028::OnPopupCollect);
  // The handlers keep references to the elements of coins, so these must not move once the
  // handlers are added.
  for (PickCoin& coin : coins)
    coin.button->onClick.Add(this, [this, &coin] { OnCoinSelect(coin); });
  dimmed->SetAlpha(0);
}

void PotBonus1028::Describe(Description& out) {
  for (int number = 1; const PickCoin& coin : coins) {
    std::string name = Format("Coin {0}", number++);
    out.Label(coin.button, coin.Grade == -1 ? name : Format("{0}: {1}", name, coin.GetPrefix()));
  }
  // A temporary coin with the jackpot's grade serves to look up its name.
  out.Label(jackpotValueText,
            Format("The {0} jackpot: {1}", PickCoin{.Grade = jackpotGrade_}.GetPrefix(),
                   jackpotValueText->text));
}

Routine PotBonus1028::Ready(int grade, int64_t win, std::deque<int64_t> pickQueue,
                            bool autoFeature) {
  LogDebug("PotBonus! grade: {0} win: {1} queue: {2}", grade, win,
           LudraExtensions::ToEachString(pickQueue, ", "));
  jackpotGrade_ = grade;
  jackpotWin_ = win;
  potBonusPickQueue_ = std::move(pickQueue);
  autoFreeGameAndFeature_ = autoFeature;
  // Flags left set from the round before would let Open and ShowResult pass their waits at once.
  pickCompleted_ = popupCollected_ = false;
  pot->PickMode(true);
  co_await Seconds(potIntroDuration);
}

Routine PotBonus1028::Open() {
  pot->HideLevel();
  UpdateBGColor(potBgDefaultColor, 0);
  StartPickGame();
  co_await Until([this] { return pickCompleted_; });
}

void PotBonus1028::StartPickGame() {
  pickBoard->object->SetActive(true);
  // The coins are reset before AutoSelect starts, because it draws from those with Grade -1.
  for (PickCoin& coin : coins) coin.Reset();
  if (autoFreeGameAndFeature_) autoSelect_ = StartRoutine(AutoSelect());
}

// A tap takes over from the automatic pick, which stays stopped for the rest of the round. Taps
// after the end, or with no grade left, are ignored.
void PotBonus1028::OnCoinSelect(PickCoin& coin) {
  if (pickCompleted_ || potBonusPickQueue_.empty()) return;
  autoSelect_.Stop();
  bool goesOn = Flip(coin);
  Play(sndPick);
  StartRoutine(goesOn ? PotBonusContinue(coin.Grade) : PotBonusComplete());
}

// The grade comes from the queue, not from the coin: with 2, 0 in the queue, the first coin picked
// turns out minor and the second grand, whichever they are. It returns whether picking goes on,
// which needs a grade short of kMatch, another grade in the queue and an unpicked coin.
bool PotBonus1028::Flip(PickCoin& coin) {
  coin.Grade = static_cast<int>(potBonusPickQueue_.front());
  potBonusPickQueue_.pop_front();
  coin.Pick();
  return GetGradeCount(coin.Grade) != kMatch && !potBonusPickQueue_.empty() && GetUnSelectedCoin();
}

int PotBonus1028::GetGradeCount(int grade) const {
  return static_cast<int>(std::ranges::count(coins, grade, &PickCoin::Grade));
}

auto PotBonus1028::GetUnSelectedCoin() -> PickCoin* {
  // Picked coins weigh 0 and can't be drawn. Flip uses the pointer as a test for whether an
  // unpicked coin remains.
  return DrawByWeight(coins, [](const PickCoin& coin) { return coin.Grade == -1; });
}

void PotBonus1028::DisableCoins() {
  for (PickCoin& coin : coins) coin.button->interactable = false;
}

// Once the flip is over, coins whose grade lacks one more for a match go into their waiting look.
Routine PotBonus1028::PotBonusContinue(int grade) {
  co_await Seconds(coinFlipDuration);
  if (GetGradeCount(grade) != kMatch - 1) co_return;
  for (const PickCoin& coin : coins)
    if (coin.Grade == grade) coin.Wait();
}

// The buttons are locked at once, but pickCompleted_ waits for the last flip, so Open doesn't
// return while that coin is still turning.
Routine PotBonus1028::PotBonusComplete() {
  DisableCoins();
  co_await Seconds(coinFlipDuration);
  pickCompleted_ = true;
}

Routine PotBonus1028::AutoSelect() {
  co_await Seconds(autoSelect);
  // Flips coins without a pause until Flip says stop. Its last condition makes sure that there is
  // a coin to draw for the next turn. An empty queue skips the loop and still completes, so that
  // Open can return.
  for (bool goesOn = !potBonusPickQueue_.empty(); goesOn;) goesOn = Flip(*GetUnSelectedCoin());
  co_await PotBonusComplete();
}

// --- the result

Routine PotBonus1028::ShowMatchingCoin() {
  Play(sndMatched);
  co_await HitJackpot();
}

Routine PotBonus1028::HitJackpot() {
  UpdateBGColor(potBgDimColor, potBgDimDuration);
  for (const PickCoin& coin : coins) coin.Grade == jackpotGrade_ ? coin.Hit() : coin.Lose();
  co_await Seconds(coinFlipDuration);
  Play(sndMatchedPanel);
  pickBoard->SetInteger("Grade", jackpotGrade_);
  co_await Seconds(pickCompletedDelay);
  // ClosePopup leaves this object inactive after its fade, so it has to be switched on before it
  // can fade in.
  dimmed->object->SetActive(true);
  co_await Tween::Fade(dimmed, dimmedAlpha, madeDelay).SetEase(dimmedEase);
}

Routine PotBonus1028::ShowResult() {
  // Grades left over after a match are dropped.
  potBonusPickQueue_.clear();
  Play(sndCongratulation);
  OpenPopup();
  co_await Until([this] { return popupCollected_; });
  Stop(sndCongratulation);
  // Collected leaves the level alone while a bonus is due, so the pot catches up here, just before
  // the level that Open hid is shown again.
  pot->UpdatePotLevel();
  pot->ShowLevel();
  co_await ClosePopup();
  // The board and the popup are switched off after ClosePopup has waited outDuration, which gives
  // their closing animations time to play.
  pickBoard->object->SetActive(false);
  popup->object->SetActive(false);
}

void PotBonus1028::OpenPopup() {
  SetNumber(jackpotValueText, jackpotWin_);
  popup->object->SetActive(true);
  popup->ResetTrigger("Collect");
  popup->SetInteger("Grade", jackpotGrade_);
  for (Ref<SkeletonGraphic> deco : popupDecoes) {
    // The looping idle animation is queued behind the opening one, so it follows without a timer.
    deco->SetAnimation(0, "In", false);
    deco->AddAnimation(0, "Idle", true);
  }
  for (Ref<ParticleSystem> particles : coinParticles) particles->Play();
  if (autoFreeGameAndFeature_) autoCollect_ = AutoCollect();
}

RoutineHandle PotBonus1028::AutoCollect() {
  return After(popupAutoCollect, [this] {
    // The handle is cleared first, because OnPopupCollect stops autoCollect_ and would otherwise
    // stop the very routine that is calling it.
    autoCollect_ = {};
    OnPopupCollect();
  });
}

// Reached from the button or the timer. Stopping the timer keeps it from collecting a second time
// after a tap.
void PotBonus1028::OnPopupCollect() {
  popupCollected_ = true;
  autoCollect_.Stop();
  Play(sndOutro);
}

Routine PotBonus1028::ClosePopup() {
  pickBoard->SetInteger("Grade", -1);
  pot->PickMode(false);
  popup->SetTrigger("Collect");
  for (Ref<SkeletonGraphic> deco : popupDecoes) deco->SetAnimation(0, "Out", false);
  for (Ref<ParticleSystem> particles : coinParticles) particles->Stop();
  // This fade isn't awaited; it switches the dimming object off by itself when it ends.
  Tween::Fade(dimmed, 0, 0.3).SetEase(Ease::OutCirc).OnComplete(this, [this] {
    dimmed->object->SetActive(false);
  });
  co_await Seconds(outDuration);
}

void PotBonus1028::UpdateBGColor(Color color, float duration) {
  for (Ref<Image> background : potBgs) {
    // A duration of 0, as Open passes, sets the color at once without a tween.
    if (duration > 0)
      Tween::Color(background, color, duration);
    else
      background->color = color;
  }
}

}  // namespace slots::s1028
