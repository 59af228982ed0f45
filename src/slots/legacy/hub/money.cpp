/*
 * Keeps the balance and the win, grades a win by how many bets it is worth, and counts it up on
 * screen while paying it out. A score enters through AddScore, which either credits it at once or
 * runs ShowScore and CountUp; both ways end in Credit, which raises win and balance together. One
 * count runs at a time, and IsPlayingShowScore and destPoint let later scores join it. An
 * extension may replace the sounds and react to a win.
 */
#include "slots/legacy/hub/money.h"

#include "engine/content/audio.h"
#include "slots/legacy/hub/money_text.h"
#include "slots/legacy/loading/config.h"

namespace client::legacy {

FIELDS(SlotGameMoneyDisplay, text, useCurrencyFormat, countryType, useCurrencySymbol,
       useCurrencyPoint)
FIELDS(SlotGameMoneyExtension, moneyController)
FIELDS(SlotGameMoneyBase, betPerLine, baseScoringSpeed, scoringSound, display, extension,
       recommendPoint, isShowRecommend)

namespace {

using MoneyHook = SlotGameMoneyExtension::Hook;

struct GradeValues {
  std::array<int, 4> byGrade{};
};

}  // namespace

int SlotGameMoneyBase::MultipleType::Value() const {
  return grade == UNGRADED ? 1 : RunState<GradeValues>().byGrade[grade];
}

void SlotGameMoneyBase::MultipleType::SetMultipleType(int none, int big, int huge, int mega) {
  RunState<GradeValues>().byGrade = {none, big, huge, mega};
}

void SlotGameMoneyBase::OnCreated() {
  const SlotGameConfig& config = SlotGameConfig::Instance();
  MultipleType::SetMultipleType(config.None, config.BigWin, config.HugeWin, config.MegaWin);
}

// --- the bet and the balance

bool SlotGameMoneyBase::UseMoney(int64_t amount) {
  // All or nothing: with a balance of 100, an amount of 120 takes nothing and returns false.
  if (PlayPoint < amount) return false;
  PlayPoint -= amount;
  return true;
}

void SlotGameMoneyBase::SetPlayPoint(int64_t point) {
  // Must run before PlayPoint changes, since it compares the old balance with the new one.
  CheckRecommend(point);
  PlayPoint = point;
}

void SlotGameMoneyBase::CheckRecommend(int64_t newPoint) {
  // Set just when the balance rises across the mark: with a mark of 1000, going from 900 to 1200
  // sets it, from 1200 to 1500 doesn't.
  if (PlayPoint < recommendPoint && newPoint >= recommendPoint) isShowRecommend = true;
}

// --- the win

void SlotGameMoneyBase::SetWinPoint(int64_t point) {
  WinPoint = point;
  // Without a text the win is still kept, just not shown.
  if (!display.text) return;
  display.text->SetWinPointText(display.useCurrencyFormat
                                    ? GetCurrencyFormat(point, display.countryType,
                                                        display.useCurrencySymbol,
                                                        display.useCurrencyPoint)
                                    : std::to_string(point));
}

void SlotGameMoneyBase::WinScore(int64_t score) {
  if (TakesOver(extension, MoneyHook::WinScore)) extension->WinScore(score);
}

// Whole bets, rounded down: 1999 at a bet of 100 is 19. Without a bet it is 0.
int64_t SlotGameMoneyBase::InBets(int64_t score) const {
  return BetMoney() != 0 ? score / BetMoney() : 0;
}

void SlotGameMoneyBase::SetMultiple(int64_t score) {
  Multiple = MultipleType::NONE;
  // The last grade reached wins, so the thresholds must rise in this order. If they were 10, 20
  // and 30, a win of 25 bets would end as HUGE_WIN.
  for (MultipleType grade : {MultipleType::BIG_WIN, MultipleType::HUGE_WIN, MultipleType::MEGA_WIN})
    if (InBets(score) >= grade.Value()) Multiple = grade;
}

bool SlotGameMoneyBase::IsMegaMultiple(int64_t score) const {
  return InBets(score) >= MultipleType(MultipleType::MEGA_WIN).Value();
}

// --- the count-up

int64_t SlotGameMoneyBase::ScoringSpeed() const {
  // Above 50 the speed grows with the bet, so that larger sums don't take longer to count: a bet
  // of 100 gives 100 * 0.05 = 5 times the base speed.
  if (BetMoney() <= 50) return baseScoringSpeed;
  return static_cast<int64_t>(static_cast<float>(baseScoringSpeed) *
                              static_cast<float>(BetMoney()) * 0.05f);
}

void SlotGameMoneyBase::Counter::Step(int64_t target) {
  current_ += Clock::Delta() * static_cast<float>(speed_) * acceleration_;
  // From the mega grade on, the count gets faster with every step.
  if (money_->IsMegaMultiple(static_cast<int64_t>(current_))) acceleration_ += 0.01f;
  // Never passes the target, so no more than the score is credited.
  current_ = std::min(current_, static_cast<double>(target));
}

void SlotGameMoneyBase::Credit(int64_t amount) {
  SetWinPoint(WinPoint + amount);
  SetPlayPoint(PlayPoint + amount);
}

void SlotGameMoneyBase::AddScore(int64_t score, bool animation) {
  AddScore(ValueList{Value(), "", score, animation});
}

void SlotGameMoneyBase::AddScore(const ValueList& param) { StartRoutine(ShowScore(param)); }

// Takes the list by value, because the routine may go on after the caller's list is gone.
Routine SlotGameMoneyBase::ShowScore(ValueList param) {
  auto sender = Argument<Ref<SceneObject>>(param, 0);
  auto callback = Argument<std::string>(param, 1);
  auto score = Argument<int64_t>(param, 2);
  if (Argument<bool>(param, 3)) co_return co_await ShowScore(score, sender, callback);
  Credit(score);
  if (sender) sender->SendMessage(callback, WinPoint, kRequireReceiver);
}

Routine SlotGameMoneyBase::ShowScore(int64_t score, Ref<SceneObject> sender, std::string callback) {
  // A score that arrives during a count extends its target and returns at once; the running count
  // pays it.
  if (IsPlayingShowScore) {
    destPoint += score;
    co_return;
  }
  if (score > 0) {
    IsFeatureWin = static_cast<bool>(sender);
    // As a routine of its own: the win is paid even if the one who waits is stopped.
    co_await StartRoutine(CountUp(score));
  }
  // Also sent for a score of 0, so that a sender waiting for the message can go on.
  if (sender) sender->SendMessage(callback, WinPoint, kRequireReceiver);
}

// Credits step by step what was counted since the last frame, so that a score which is added at
// once in the meantime is kept.
Routine SlotGameMoneyBase::CountUp(int64_t score) {
  // Clears a skip left from before, which would end this count at once. Flag and target are set
  // before the sound is awaited, so that a score arriving meanwhile joins in.
  SkipShowScore = false;
  IsPlayingShowScore = true;
  destPoint = score;
  co_await PlaySound(score);

  int64_t credited = 0;
  // destPoint is read anew on each pass, so a score that joins lengthens the count.
  for (Counter counter(*this);
       counter.Current() < static_cast<double>(destPoint) && !SkipShowScore;) {
    counter.Step(destPoint);
    auto counted = static_cast<int64_t>(counter.Current());
    // Pays the difference alone: if 100 were credited and the count is now at 130, it adds 30.
    Credit(counted - std::exchange(credited, counted));
    co_await NextFrame();
  }
  // Pays what a skip left over: stopped at 400 of 1000, it credits 600 at once. After a full count
  // this is 0.
  Credit(std::exchange(destPoint, 0) - credited);
  // Cleared before the sound's end is awaited, so that a score arriving then starts a count of its
  // own.
  IsPlayingShowScore = IsFeatureWin = false;
  co_await StopSound();
}

Routine SlotGameMoneyBase::PlaySound(int64_t score) {
  if (TakesOver(extension, MoneyHook::PlaySound)) co_return co_await extension->PlaySound(score);
  if (!scoringSound) co_return;
  Ref<AudioSource> source = GetComponent<AudioSource>();
  if (!source) source = object->AddComponent<AudioSource>();
  source->clip = scoringSound;
  // Loops because the length of the count isn't known beforehand; StopSound ends it.
  source->loop = true;
  source->Play();
}

Routine SlotGameMoneyBase::StopSound() {
  if (TakesOver(extension, MoneyHook::StopSound)) co_return co_await extension->StopSound();
  if (Ref<AudioSource> source = GetComponent<AudioSource>(); source && scoringSound) source->Stop();
}

}  // namespace client::legacy
