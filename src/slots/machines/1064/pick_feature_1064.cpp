/*
 * Runs a pick game whose outcome is settled before the first click. Initialize draws a queue of
 * faces, and each click takes the next one, so the coin the player chooses has no influence on
 * what it shows. The third coin of the awarded grade ends the picking: the remaining coins are
 * turned over from the rest of the queue, the winners play their hit, and isEnd releases OnPlay.
 * OnReset unsubscribes from the coins and closes them, and belongs between two games.
 */
#include "slots/machines/1064/pick_feature_1064.h"

#include "engine/text/format.h"
#include "engine/ui/description.h"
#include "slots/machines/common/common.h"

namespace slots::s1064 {

// --- a coin

FIELDS(PickCoin1064::JackpotCoinInfo, obj, anim, upgrade)
FIELDS(PickCoin1064, defaultCoin, coinInfos, circleCollider)
METHODS(PickCoin1064, OnPickEnd)

void PickCoin1064::JackpotCoinInfo::Open() const { SetTrigger(anim, "Open"); }
void PickCoin1064::JackpotCoinInfo::OpenEnd() const { SetTrigger(anim, "OpenEnd"); }
void PickCoin1064::JackpotCoinInfo::HitReady() const { SetTrigger(anim, "HitReady"); }
void PickCoin1064::JackpotCoinInfo::Hit() const { SetTrigger(anim, "Hit"); }

void PickCoin1064::OnOpen(int jackpotGrade, bool upgrade, bool isOpen) {
  IsOpen = true;
  SetShown(defaultCoin, false);
  // The position in coinInfos is the grade, so the order of the faces matters. CurrentTarget
  // points into this vector, which therefore must not be resized while a coin is open.
  for (int grade = 0; JackpotCoinInfo & face : coinInfos) {
    bool isShown = grade++ == jackpotGrade;
    SetShown(face.obj, isShown);
    SetShown(face.upgrade, isShown && upgrade);
    if (!isShown) continue;
    face.SetJackpotGrade(jackpotGrade);
    CurrentTarget = &face;
  }
  if (isOpen && CurrentTarget) CurrentTarget->Open();
}

void PickCoin1064::ResetObject() {
  for (const JackpotCoinInfo& face : coinInfos) {
    if (face.anim) LudraExtensions::ResetAllTriggers(*face.anim);
    SetShown(face.upgrade, false);
    SetShown(face.obj, false);
  }
  SetShown(defaultCoin, true);
  CurrentTarget = nullptr;
  // The click switched the collider off, so a coin can't be picked again until this turns it back
  // on.
  circleCollider->SetEnabled(true);
  IsOpen = false;
}

void PickCoin1064::OnPickEnd() {
  if (CurrentTarget) CurrentTarget->OpenEnd();
}

void PickCoin1064::OnPointerClick(PointerEvent&) {
  // Switched off before the event goes out, so one coin can't take two faces from the queue.
  circleCollider->SetEnabled(false);
  OnClickCoin(this);
}

// --- the board

FIELDS(PickFeature1064, pickCoins, endDelayTime, hitTime)

// Only the awarded grade is three times among the first eleven; the last four fill the board.
auto PickFeature1064::DrawQueue(int awardedGrade, int upgradeCount) -> std::deque<Coin> {
  std::vector<int> grades(defaultJackpotList.begin(), defaultJackpotList.end());
  // This makes eleven coins. With grade 2 awarded there are three of grade 2 and two of each
  // other, so no other grade can reach three, and the awarded one does so by the eleventh click at
  // the latest.
  grades.push_back(awardedGrade);
  LudraExtensions::Shuffle(grades);

  std::deque<Coin> queue;
  std::string lines;
  auto toss = [] { return RandomInt(0, 2) == 1; };
  int upgrades = 0;
  for (int grade : grades) {
    // Among the awarded coins, the first upgradeCount in shuffled order carry an upgrade: with 2,
    // the first two do and the third does not. The other grades get theirs by chance, as they
    // don't affect the win.
    bool upgrade = grade == awardedGrade ? upgrades++ < upgradeCount : toss();
    lines += Format("[{0}] - jp {1} - up {2}\n", queue.size(), grade, upgrade);
    queue.push_back({grade, upgrade});
  }
  for (int grade = 0; grade < kJackpotGrades; ++grade) {
    if (grade == awardedGrade) continue;
    bool upgrade = toss();
    lines += Format("ex [{0}] - jp {1} - up {2}\n", queue.size() - grades.size(), grade, upgrade);
    queue.push_back({grade, upgrade});
  }
  LogDebug("** + [PickQueue] \n" + lines);
  return queue;
}

void PickFeature1064::Initialize(const StartSyms*, Ref<ExtraInfo1064> extraInfo) {
  // OnReset takes this subscription off again; with two in place, a single click would draw two
  // faces.
  for (const Ref<PickCoin1064>& coin : pickCoins)
    coin->OnClickCoin.Add(this, &PickFeature1064::OnClickedCoin);
  resultCount = 0;
  targetJackpot = extraInfo->ResultJackpotGrade;
  isEnd = false;
  curOpenJackpots.clear();
  pickQueue = DrawQueue(targetJackpot, extraInfo->JackpotUpgradeCount);
}

void PickFeature1064::SetJackpotUpgradeEvent(std::function<void(int)> callback) {
  if (!OnJackpotUpgrade) OnJackpotUpgrade = std::move(callback);
}

Routine PickFeature1064::OnPlay() {
  // Initialize must have run for this game, since isEnd is still true from the one before.
  co_await Until([this] { return isEnd; });
  co_await Seconds(endDelayTime);
}

auto PickFeature1064::OpenWithNext(PickCoin1064& coin, bool isPicked) -> Coin {
  Coin next = pickQueue.front();
  pickQueue.pop_front();
  coin.OnOpen(next.jackpotGrade, next.upgrade, isPicked);
  return next;
}

void PickFeature1064::OnClickedCoin(Ref<PickCoin1064> coin) {
  // Stops clicks that come after the third winning coin, while the result is playing.
  if (resultCount == MAX_RESULT_COUNT || pickQueue.empty()) return;
  Coin picked = OpenWithNext(*coin, true);
  AddOpenJackpot(picked.jackpotGrade);
  // Only picked coins report an upgrade. Those turned over at the end may show one, but it isn't
  // passed on.
  if (picked.upgrade && OnJackpotUpgrade) OnJackpotUpgrade(picked.jackpotGrade);
  // The count goes up only when the grade matches, so resultCount holds the awarded coins alone.
  if (picked.jackpotGrade != targetJackpot || ++resultCount < MAX_RESULT_COUNT) return;

  for (const Ref<PickCoin1064>& other : pickCoins) {
    // The queue may run out before the board does, and any coin left then stays closed.
    if (other->IsOpen || pickQueue.empty()) continue;
    OpenWithNext(*other, false);
    other->OnPickEnd();
  }
  StartRoutine(OnResult());
}

void PickFeature1064::AddOpenJackpot(int jackpotGrade) {
  // Testing for exactly 2 plays the effect once for a grade and not again on its third coin.
  // Grades that can't win get it too when their second coin opens.
  if (++curOpenJackpots[jackpotGrade] != HIT_READY_COUNT) return;
  for (const Ref<PickCoin1064>& coin : pickCoins)
    if (coin->Shows(jackpotGrade)) coin->CurrentTarget->HitReady();
}

Routine PickFeature1064::OnResult() {
  // All three awarded coins were picked by the player, so none of those turned over at the end is
  // lit here.
  for (const Ref<PickCoin1064>& coin : pickCoins)
    if (coin->Shows(targetJackpot)) coin->CurrentTarget->Hit();
  co_await Seconds(hitTime);
  isEnd = true;
}

void PickFeature1064::OnReset() {
  for (const Ref<PickCoin1064>& coin : pickCoins) {
    coin->OnClickCoin.Clear();
    coin->ResetObject();
  }
}

void PickFeature1064::Describe(Description& out) {
  // Indexed by grade, so the order has to stay that of the grades, with 0 as the grand.
  constexpr std::array<std::string_view, kJackpotGrades> kNames{"Grand", "Mega", "Major", "Minor",
                                                                "Mini"};
  out.HideChildren();
  out.Line("Open three coins of one jackpot:");
  for (int number = 1; const Ref<PickCoin1064>& coin : pickCoins) {
    if (const auto* face = coin->CurrentTarget)
      out.Add(Format("({0}{1})", kNames.at(face->JackpotGrade),
                     face->upgrade && face->upgrade->IsActiveSelf() ? ", upgrade" : ""));
    else
      out.Label(coin, Format("Coin {0}", number));
    // Opened coins are counted as well, so each closed one keeps its number throughout the game.
    ++number;
  }
}

}  // namespace slots::s1064
