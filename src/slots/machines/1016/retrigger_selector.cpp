/*
 * Lets the player pick one of the scatters, then shows the won number on it and the lost numbers
 * on the others. Init sorts the counts into the won one and the rest, and StartSelecting arms the
 * scatters and a timer that picks if the player does not. Both ways meet in Select, whose routine
 * reveals the numbers, waits, marks yield_ as done and clears the pick. Init has to come before
 * each StartSelecting, as the lists are emptied at the end.
 */
#include "slots/machines/1016/retrigger_selector.h"

#include "engine/animation/skeleton.h"
#include "engine/ui/description.h"
#include "engine/ui/renderer.h"
#include "slots/machines/common/common.h"

namespace slots::s1016 {

FIELDS(ScatterSymbol1016, skeletonAnimation, readyAnimation, clickCollider)
METHODS(ScatterSymbol1016, EnableMouseEvent)
FIELDS(RetriggerSelector, autoCloseDuration, openSound, selectSound)
METHODS(RetriggerSelector, StartAutoSelect, StopAutoSelect)

// --- a scatter

std::string ScatterSymbol1016::GetHitAnimationNamae() const { return Format(HIT, retriggerCount); }
std::string ScatterSymbol1016::GetLoseAnimationNamae() const {
  return Format(LOSE, retriggerCount);
}

void ScatterSymbol1016::Ready() {
  EnableMouseEvent(true);
  SetSortingOrder(5);
  skeletonAnimation->SetAnimation(0, readyAnimation, false);
}

// The count is stored first because the animation name is made from it: 8 gives "pick8_hit". Order
// 6 puts the picked scatter above the others, which Ready has set to 5.
void ScatterSymbol1016::Hit(int64_t count) {
  retriggerCount = count;
  SetSortingOrder(6);
  skeletonAnimation->SetAnimation(0, GetHitAnimationNamae(), false);
  Clear();
}

void ScatterSymbol1016::Lose(int64_t count) {
  retriggerCount = count;
  skeletonAnimation->SetAnimation(0, GetLoseAnimationNamae(), false);
  Clear();
}

// Ends the picking for this scatter. Dropping the handlers also keeps the next ReadyToSelect from
// adding Select a second time.
void ScatterSymbol1016::Clear() {
  EnableMouseEvent(false);
  onClick.Clear();
}

void ScatterSymbol1016::EnableMouseEvent(bool on) {
  if (clickCollider) clickCollider->SetEnabled(on);
}

void ScatterSymbol1016::SetSortingOrder(int order) {
  if (auto renderer = skeletonAnimation->GetComponent<Renderer>()) renderer->sortingOrder = order;
}

void ScatterSymbol1016::OnPointerClick(PointerEvent&) { onClick(this); }

// The selector offers the scatters by number.
void ScatterSymbol1016::Describe(Description& out) {
  out.Label(this, "");
  out.Label(clickCollider, "");
}

// --- the pick

RetriggerSelector& RetriggerSelector::Init(int wonPosition, std::vector<int64_t> counts,
                                           std::vector<Ref<ScatterSymbol1016>> scatters) {
  // The won count is read before it is erased, and at() throws for a position outside the counts.
  // With counts 5, 8, 10 and position 1, the result is 8, and 5 and 10 are shuffled for the losing
  // scatters.
  resultCount_ = counts.at(wonPosition);
  counts.erase(counts.begin() + wonPosition);
  LudraExtensions::Shuffle(counts);
  loseCountStack_ = std::move(counts);
  scatterList_ = std::move(scatters);
  return *this;
}

const WaitForExtraSelect& RetriggerSelector::StartSelecting() {
  // The flag is still set from the last pick and would end the new wait at once.
  yield_.Clear();
  StartAutoSelect();
  ReadyToSelect();
  return yield_;
}

void RetriggerSelector::ReadyToSelect() {
  Play(openSound);
  for (Ref<ScatterSymbol1016> scatter : scatterList_) {
    scatter->onClick.Add(this, &RetriggerSelector::Select);
    scatter->Ready();
  }
}

void RetriggerSelector::StartAutoSelect() {
  StopAutoSelect();
  autoSelect_ = StartRoutine(AutoSelect());
}

Routine RetriggerSelector::AutoSelect() {
  co_await Seconds(autoCloseDuration);
  co_await NextFrame();
  // The list is empty if the machine was left during the wait, and then nothing is picked.
  if (auto* scatter = DrawOne(scatterList_)) Select(*scatter);
}

void RetriggerSelector::Select(Ref<ScatterSymbol1016> scatter) {
  StopAutoSelect();
  StartRoutine(SelectedCoroutine(scatter));
}

Routine RetriggerSelector::SelectedCoroutine(Ref<ScatterSymbol1016> picked) {
  Play(selectSound);
  picked_ = picked;
  picked->Hit(resultCount_);
  size_t left = loseCountStack_.size();
  for (Ref<ScatterSymbol1016> scatter : scatterList_)
    if (scatter != picked)
      scatter->Lose(left > 0 ? loseCountStack_[--left] : loseCountStack_.back());
  co_await Seconds(2);
  yield_.Done();
  Clear();
}

void RetriggerSelector::Clear() {
  loseCountStack_.clear();
  scatterList_.clear();
  picked_ = {};
}

void RetriggerSelector::Describe(Description& out) {
  if (scatterList_.empty()) return;
  out.Line(picked_ ? "Extra spins:" : "Pick a scatter for extra spins");
  for (int number = 1; Ref<ScatterSymbol1016> scatter : scatterList_) {
    // After the pick, the numbers are listed with the picked one in stars, such as 5, *8*, 10.
    // Before it, each scatter is an action that raises the same event as a click.
    if (picked_)
      out.Add(Format(scatter == picked_ ? "*{0}*" : "{0}", scatter->retriggerCount));
    else
      out.Action(Format("Scatter {0}", number++), [scatter] { scatter->onClick(scatter); });
  }
}

}  // namespace slots::s1016
