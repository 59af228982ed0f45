#pragma once
// The bubbles of the pot. Each stands for a jackpot that the pick game can pay.
#include "engine/animation/ease.h"
#include "engine/ui/collider.h"
#include "slots/framework/foundation/pools.h"
#include "slots/framework/reels/effects/curve_movement.h"

namespace slots::s1048 {

enum class PICK_HIT_KIND { Red, Purple, Orange, Green, Blue, Max };
ENUM_NAMES(PICK_HIT_KIND, Red, Purple, Orange, Green, Blue, Max)
enum class PosType { Center, Left, Right, Max };
ENUM_NAMES(PosType, Center, Left, Right, Max)
enum class MoveType { ToCenter, ToLeft, ToRight, Stay };  // numbered as the place that it leads to
ENUM_NAMES(MoveType, ToCenter, ToLeft, ToRight, Stay)
enum class StateType { Enable, Disable };
ENUM_NAMES(StateType, Enable, Disable)

// The server's code of a bubble is state * stateFactor + id; the id's last digit is its value.
inline constexpr int stateFactor = 100, indexfactor = 10;
inline constexpr int GAP_INDEX = 5, JACKPOT_NUM_9 = 9;  // the lowest value, and the top bubble's

// A kind of bubble.
struct BubbleCoreValue {
  int value = 0;
  int index = 0;        // its colour, a PICK_HIT_KIND
  int originValue = 0;  // its id

  bool operator==(const BubbleCoreValue& other) const { return originValue == other.originValue; }
  bool Equals(const BubbleCoreValue& other) const { return Key() == other.Key(); }
  std::array<int, 3> Key() const { return {value, index, originValue}; }  // for maps

  bool IsTop() const { return value == JACKPOT_NUM_9; }
  int JackpotGrade() const { return JACKPOT_NUM_9 - value + 1; }
  int ShownColor() const { return IsTop() ? 0 : index; }
  std::string InWords() const;  // "Purple Mega"
  // Shows the mark of its jackpot and that of its colour, and hides the others.
  void ShowMarks(const std::vector<Ref<SceneObject>>& jackpots,
                 const std::vector<Ref<SceneObject>>& colors) const;
};

// Any index of the list but its last; 0 for a list of one.
template <class List>
size_t GetRandomIndex(const List& list) {
  return static_cast<size_t>(RandomInt(0, static_cast<int>(std::ssize(list)) - 1));
}

// Bubble objects, in a pool for each value.
class BubblePools {
 public:
  // Only the first call counts.
  void Create(const std::vector<Ref<SceneObject>>& originals, Ref<SceneObject> root);
  GameObjectPool<SceneObject>& Of(const BubbleCoreValue& core) {
    return pools_.at(core.value - GAP_INDEX);
  }

 private:
  std::vector<GameObjectPool<SceneObject>> pools_;
};

// The looks and flights of a bubble object.
class BubblePath1048 : public Component, public TriggerEnterHandler, public TriggerExitHandler {
  COMPONENT(BubblePath1048, Component)
 public:
  Ease moveEase = Ease::Linear;
  Ref<SkeletonAnimation> skeleton;
  float changeTime = 1.667f;
  Ref<SceneObject> removeText;
  Ref<SoundPlayer> dimdSound;

  std::function<void()> onTriggerPotEnter, onTriggerPotExit;

  void Initialize(PosType posType, int colorIndex, std::function<void()> enter,
                  std::function<void()> exit);
  void SetIdle(PosType posType);
  void SetSkin(PosType posType, int colorIndex);
  void OnShakeMove(StateType state);
  void OnShake(PosType posType);
  void OnReset(PosType posType);
  void OnStateDisable(PosType posType);
  void OnStateChange();  // to disabled
  void OnHit();
  void Move(Vec3 target, float duration);
  Routine UpdatePosition(Vec3 target);

  void OnTriggerEnter(Ref<Collider> other) override;
  void OnTriggerExit(Ref<Collider> other) override;

 protected:
  void OnStarted() override;

 private:
  Routine OnChangeDimd();

  RoutineHandle change_;
};

// A bubble with its place and its object, whose callbacks point at it: it is neither copied nor
// moved.
class BubbleInfo1048 {
 public:
  BubbleInfo1048(BubbleCoreValue core, PosType posType, StateType state)
      : core(core), posType(posType), state_(state) {}
  BubbleInfo1048(const BubbleInfo1048&) = delete;
  ~BubbleInfo1048() { Detach(); }

  BubbleCoreValue core;
  PosType posType = PosType::Left;
  MoveType moveType = MoveType::Stay;
  std::function<void()> onChangeSkin;

  StateType stateType() const { return state_; }
  void SetStateType(StateType state);
  Ref<SceneObject> Parent() const { return parent_; }  // its slot, or the one that it flies to
  void SetParent(Ref<SceneObject> slot);
  Ref<SceneObject> Bubble() const { return bubble_; }
  void SetBubble(Ref<SceneObject> bubble);

  Routine DoMove(Ref<SceneObject> target, float duration, std::function<void()> onIdle,
                 float shakeDuration, float hitDuration, bool pickEnd);
  void OnIdle();
  void OnShake(bool movable);
  void OnReset();
  void OnHit();
  void OnStateChange() { bubblePath_->OnStateChange(); }
  void OnStateEnable();
  void OnStateDisable();
  void OnChangeEnable();
  void OnTriggerPotEnter() { OnChangeEnable(); }
  void OnTriggerPotExit() { OnStateDisable(); }

  std::string ToString() const;  // for logs
  std::string ToStringMove() const;

 private:
  bool IsEnabled() const { return state_ == StateType::Enable; }
  void Detach();

  StateType state_;
  Ref<SceneObject> parent_, bubble_;
  Ref<BubblePath1048> bubblePath_;
};

using BubbleList = std::vector<BubbleInfo1048*>;

inline BubbleList SortedByValue(BubbleList bubbles) {
  std::ranges::stable_sort(bubbles, {}, [](BubbleInfo1048* bubble) { return bubble->core.value; });
  return bubbles;
}

}  // namespace slots::s1048
