/*
 * Drives the looks, the values and the movement of the special symbols by switching visuals on the
 * Symbol beside each component. A link symbol takes locked looks until Hit unlocks it, and the
 * later steps send, receive, multiply and collect the value in _dp, which SetDP also writes out as
 * text. ReadyReceive has to come before the last Receive, because it saves the sorting order that
 * the latter puts back. Link and unlock symbols can also trail another object, both through the
 * same FollowTarget routine.
 */
#include "slots/machines/1039/symbols_1039.h"

#include "engine/animation/skeleton.h"
#include "engine/ui/text_mesh.h"
#include "slots/machines/common/amounts.h"
#include "slots/machines/common/common.h"

namespace slots::s1039 {
namespace {

constexpr Color kValueWhite{1, 1, 1, 1};

void ShowLooks(Symbol& symbol, std::initializer_list<SymbolVisualInfo> looks) {
  for (SymbolVisualInfo look : looks) symbol.SetVisual(look.visualType, look.index);
}
// The lock comes after the looks are set, so it holds them as they are; a symbol that is already
// locked is unlocked by its Hit before new looks are shown.
void ShowLooksAndLock(Symbol& symbol, std::initializer_list<SymbolVisualInfo> looks) {
  ShowLooks(symbol, looks);
  symbol.LockVisual();
}

// Jumps to the target, and from then on moves as far as the target's `place` does.
Routine FollowTarget(Ref<SceneObject> follower, Ref<SceneObject> target,
                     Vec3 (SceneObject::*place)() const, float scale) {
  // The jump uses world positions whichever `place` is given; `place` matters only for the
  // movement afterwards.
  follower->SetPosition(target->Position());
  // The target must exist when the routine starts, since its place is read before the first check;
  // once the reference turns empty the loop ends.
  for (Vec3 previous = ((*target).*place)(); target; co_await NextFrame()) {
    Vec3 now = ((*target).*place)();
    // The exchange yields the last frame's place while storing this one, so only the change is
    // added: a target that goes from y 2 to y 1 at scale 0.5 lowers the follower by 0.5.
    follower->SetPosition(follower->Position() + (now - std::exchange(previous, now)) * scale);
  }
}

}  // namespace

FIELDS(LinkSymbol1039, symbol, linkType, dpText, jackpotGrade, spineRenderer, useChangeColor,
       collectValueColor, collectDuration, collectEase, collectEndColor, collectEndDuration,
       collectEndEase)
FIELDS(UnlockSymbol1039, symbol)
FIELDS(MultiplierSymbol1039, symbol, multiplierValue)
FIELDS(MiddleJackpotSymbol1039, skeletonAnimation, longSpinAnim, appearAnim, appearToLongAbleTime)

// --- the value of a link symbol

Ref<LinkSymbol1039> LinkSymbol1039::Of(Ref<Symbol> symbol) {
  // An empty reference and a symbol that is not a link both give an empty result, so callers must
  // check it.
  return symbol && symbol->isLink ? symbol->GetComponent<LinkSymbol1039>() : Ref<LinkSymbol1039>();
}

std::string LinkSymbol1039::GetKMB(int64_t value) {
  return value == 0 ? "" : StringUtils::ToGeneralKMB(value);
}

// A grade outside 0 to 3 gives an empty name, and so does the default jackpotGrade of -1.
std::string_view LinkSymbol1039::JackpotName(int grade) {
  constexpr std::string_view kNames[] = {"Grand", "Major", "Minor", "Mini"};
  return grade >= 0 && grade < std::ssize(kNames) ? kNames[grade] : "";
}

// Without a text the new value is dropped and the old one returned, so a caller should go by the
// result and not by what it passed in.
int64_t LinkSymbol1039::SetDP(int64_t value) {
  if (!dpText) return _dp;
  dpText->text = GetKMB(value);
  symbol->SetValue(dpText->text);  // for the reels' description
  return _dp = value;
}

void LinkSymbol1039::SetValueColor(Color color) {
  if (dpText) dpText->color = color;
}

// The tween is killed before the colour is reset, or its next step would tint the text again. The
// next use then starts white, with a value of 0.
void LinkSymbol1039::OnDisabled() {
  spineValueTween.Kill();
  SetValueColor(kValueWhite);
  _dp = 0;
  if (dpText) dpText->text.clear();
}

// --- its looks

void LinkSymbol1039::Loop() { ShowLooksAndLock(*symbol, {{Look::Etc2, 0}}); }
void LinkSymbol1039::Appear() {
  ShowLooksAndLock(*symbol, {{Look::Etc1, 0}, {Look::Etc2, linkType == LinkType::Sum ? 1 : 0}});
}
void LinkSymbol1039::AppearFromDoor(bool expectation) {
  ShowLooksAndLock(*symbol, {{Look::Etc1, expectation ? 2 : 1}, {Look::Etc2, 0}});
}
void LinkSymbol1039::Unlock() { ShowLooksAndLock(*symbol, {{Look::Etc1, 0}, {Look::Etc2, 0}}); }
void LinkSymbol1039::LoadRegular() { ShowLooksAndLock(*symbol, {{Look::Hit, 0}, {Look::Etc2, 0}}); }

// Leaves the symbol unlocked, unlike the looks above, so that the later steps can change its
// visuals.
void LinkSymbol1039::Hit() {
  symbol->UnlockVisual();
  ShowLooks(*symbol, {{Look::Hit, 0}, {Look::Hit, 1}});
}
void LinkSymbol1039::Intro() { symbol->SetVisual(Look::Etc2, 0); }

// The value is returned but kept, so the sender still has it afterwards.
int64_t LinkSymbol1039::Send() {
  ShowLooks(*symbol, {{Look::Etc4, 1}, {Look::Etc2, 0}});
  return _dp;
}

// Call it once before a run of Receive calls. A second call before the last Receive would save the
// order that is already raised by 10, and the symbol would stay in front.
void LinkSymbol1039::ReadyReceive() {
  symbol->SetVisual(Look::Etc4, 2);
  cachedAdditionalSortingOrder = symbol->GetAdditionalSortingOrder();
  symbol->SetAdditionalSortingOrder(cachedAdditionalSortingOrder + 10);
}

// Adds to what the symbol has: from 5, receiving 3 and then 2 as the last gives 10. Only the last
// value ends the receiving look and restores the order.
void LinkSymbol1039::Receive(int64_t value, bool last) {
  symbol->SetVisual(Look::Etc4, 0);
  SetDP(_dp + value);
  if (!last) return;
  symbol->SetVisual(Look::Etc2, 0);
  StartRoutine(RestoreSortingOrder());
}

// The skeleton stays in front until it has shown the last value arrive.
Routine LinkSymbol1039::RestoreSortingOrder() {
  symbol->SetAdditionalSortingOrder(cachedAdditionalSortingOrder);
  co_await Seconds(0.7);
  if (spineRenderer) spineRenderer->sortingOrder = cachedAdditionalSortingOrder;
}

// A multiplier below 2 plays the look but leaves the value alone; 150 with a multiplier of 2
// becomes 300. SetDP then refreshes the text from _dp.
void LinkSymbol1039::Multiplied(int multiplier) {
  ShowLooks(*symbol, {{Look::Etc5, 0}, {Look::Etc2, 0}});
  if (multiplier >= 2) _dp = SafeProduct(_dp, multiplier);
  SetDP(_dp);
}

// Every call doubles the value, so two calls turn 100 into 400; FullPumpkinImmediately counts as
// such a call too.
void LinkSymbol1039::FullPumpkin() {
  ShowLooks(*symbol, {{Look::Etc6, 0}, {Look::Etc2, 2}});
  SetDP(SafeProduct(_dp, 2));
}

void LinkSymbol1039::ReadyCollect(bool isFull) {
  ShowLooks(*symbol, {{Look::Etc3, isFull ? 3 : 1}, {Look::Etc3, isFull ? 4 : 2}});
}

// Returns the value at once, while the tint still runs. The text goes from white to
// collectValueColor and on to collectEndColor, if useChangeColor is set.
int64_t LinkSymbol1039::Collect() {
  symbol->SetVisual(Look::Etc3, 0);
  if (!useChangeColor) return _dp;
  auto tint = [this](Color from, Color to, float duration, Ease ease) {
    return Tween::Value(this, from, to, duration, [this](Color color) { SetValueColor(color); })
        .SetEase(ease);
  };
  SetValueColor(kValueWhite);
  // Kept in a member so that OnDisabled can stop it halfway.
  spineValueTween =
      Sequence::Create(this)
          .Append(tint(kValueWhite, collectValueColor, collectDuration, collectEase))
          .Append(tint(collectValueColor, collectEndColor, collectEndDuration, collectEndEase));
  return _dp;
}

// An earlier follower is stopped first, or both routines would add the target's movement and the
// symbol would move twice as far. The movement is measured in the target's local space, hence the
// scale.
void LinkSymbol1039::SyncYpos(Ref<SceneObject> target, float scale) {
  StopSyncYpos();
  follow_ = StartRoutine(FollowTarget(object, target, &SceneObject::LocalPosition, scale));
}

// --- the other symbols

void UnlockSymbol1039::Appear() { ShowLooksAndLock(*symbol, {{Look::Etc1, 0}, {Look::Etc2, 0}}); }
// Unlocks just long enough to change the look, then locks again, unlike the Hit of a link symbol.
void UnlockSymbol1039::Hit() {
  symbol->UnlockVisual();
  ShowLooksAndLock(*symbol, {{Look::Hit, 0}});
}
void UnlockSymbol1039::SyncYpos(Ref<SceneObject> target) {
  StopSyncYpos();
  follow_ = StartRoutine(FollowTarget(object, target, &SceneObject::Position, 1));
}

// Any multiplier other than 2 shares the second look.
void MultiplierSymbol1039::Hit() {
  ShowLooksAndLock(*symbol, {{Look::Hit, multiplierValue == 2 ? 0 : 1}});
}

// With no skeleton, or nothing playing on track 0, there is nothing to wait for and the answer is
// yes.
bool MiddleJackpotSymbol1039::CanLongSpin() const {
  Ref<TrackEntry> playing = skeletonAnimation ? skeletonAnimation->Current(0) : Ref<TrackEntry>();
  if (!playing) return true;
  if (playing->animation == longSpinAnim) return false;
  // Only the appear animation has to run for a while first: with the default 0.3, a track time of
  // 0.2 says no and 0.3 says yes.
  return playing->animation != appearAnim || playing->trackTime >= appearToLongAbleTime;
}

}  // namespace slots::s1039
