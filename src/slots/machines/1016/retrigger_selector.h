#pragma once
#include "engine/ui/collider.h"
#include "engine/ui/describable.h"
#include "engine/ui/pointer.h"
#include "slots/framework/types.h"

namespace slots::s1016 {

// The part of a scatter symbol that can be picked, and then shows a number of extra spins.
class ScatterSymbol1016 : public Component, public PointerClickHandler, public Describable {
  COMPONENT(ScatterSymbol1016, Component)
 public:
  static constexpr std::string_view HIT = "pick{0}_hit", LOSE = "pick{0}_lose";

  Ref<SkeletonAnimation> skeletonAnimation;
  std::string readyAnimation;
  Ref<Collider> clickCollider;

  Event<Ref<ScatterSymbol1016>> onClick;
  int64_t retriggerCount = 0;

  void Ready();
  void Hit(int64_t count);
  void Lose(int64_t count);
  void Clear();
  void EnableMouseEvent(bool on);
  std::string GetHitAnimationNamae() const;
  std::string GetLoseAnimationNamae() const;
  void OnPointerClick(PointerEvent&) override;
  void Describe(Description& out) override;

 protected:
  void OnCreated() override { Clear(); }
  void OnDisabled() override { Clear(); }

 private:
  void SetSortingOrder(int order);
};

// What the machine waits on until the pick is over.
struct WaitForExtraSelect {
  bool IsDone = false;

  void Done() { IsDone = true; }
  void Clear() { IsDone = false; }
  auto operator co_await() const {
    return Until([this] { return IsDone; });
  }
};

// Lets the player pick a scatter. The server has decided the extra spins: the pick only decides
// which scatter shows them.
class RetriggerSelector : public Component, public ISlotMachineListener, public Describable {
  COMPONENT(RetriggerSelector, Component)
 public:
  float autoCloseDuration = 10;
  Ref<SoundPlayer> openSound, selectSound;

  // Needs a position within the counts, two counts or more, and a scatter.
  RetriggerSelector& Init(int wonPosition, std::vector<int64_t> counts,
                          std::vector<Ref<ScatterSymbol1016>> scatters);
  const WaitForExtraSelect& StartSelecting();
  void Select(Ref<ScatterSymbol1016> scatter);
  void StartAutoSelect();
  void StopAutoSelect() { autoSelect_.Stop(); }
  void Clear();
  void OnSlotMachineExit() override { Clear(); }
  void Describe(Description& out) override;

 private:
  void ReadyToSelect();
  Routine AutoSelect();
  Routine SelectedCoroutine(Ref<ScatterSymbol1016> picked);

  WaitForExtraSelect yield_;
  int64_t resultCount_ = 0;
  std::vector<int64_t> loseCountStack_;
  std::vector<Ref<ScatterSymbol1016>> scatterList_;
  Ref<ScatterSymbol1016> picked_;
  RoutineHandle autoSelect_;
};

}  // namespace slots::s1016
