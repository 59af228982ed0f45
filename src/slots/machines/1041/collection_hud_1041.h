/*
 * Holds the goldbar and counter display of the reels. The HUD owns the choice between two lists of
 * views, each ordered by reel, and a CollectionInfo carries the numbers for one reel. A view keeps
 * its own copy of what it was last told, separate from the animators, and answers queries from
 * that copy.
 */
#pragma once
#include "engine/ui/describable.h"
#include "slots/framework/types.h"

namespace slots::s1041 {

// What one reel has collected.
struct CollectionInfo {
  // Lit slots, counted from the first. It has no effect when bonusCount is 0, as all slots are
  // then lit.
  int64_t goldbarCount = 0;
  int64_t bonusCount = 0;  // spins on its counter; -1: no counter
  bool operator==(const CollectionInfo&) const = default;
};
using CollectionInfoList = std::vector<CollectionInfo>;

// The goldbar slots and the counter above one reel.
class CollectionView1041 : public Component {
  COMPONENT(CollectionView1041, Component)
 public:
  static constexpr std::string_view TRIGGER_GOLDBAR_ON = "on", TRIGGER_GOLDBAR_OFF = "off";
  static constexpr std::string_view TRIGGER_GOLDBAR_IDLE = "idle";
  static constexpr std::string_view TRIGGER_GOLDBAR_OFF_IDLE = "offIdle";
  // Despite its prefix, "count" is an integer parameter. The two "off" triggers share a name but
  // go to different animators.
  static constexpr std::string_view TRIGGER_COUNTER_COUNT = "count", TRIGGER_COUNTER_OFF = "off";
  static constexpr std::string_view TRIGGER_COUNTER_IDLE_0 = "idle0";
  static constexpr std::string_view TRIGGER_COUNTER_IDLE_1 = "idle1";
  static constexpr std::string_view TRIGGER_COUNTER_IDLE_2 = "idle2";
  static constexpr std::string_view TRIGGER_COUNTER_IDLE_3 = "idle3";

  Ref<Animator> goldbar1, goldbar2, goldbar3;  // each is optional
  Ref<Animator> counter;

  void SetCounter(int64_t count, bool animation);
  // Set forceUpdate to send the trigger even when the slot already has this state.
  void SetGoldbarActive(int index, bool isOn, bool animation, bool forceUpdate = false);
  void SetGoldbarsActiveAll(bool isOn, bool animation);
  int GetGoldbarMaxCount() const;
  int GetGoldbarActiveCount() const;
  Vec3 GetCounterPosition() const;
  std::string InWords() const;

 protected:
  void OnCreated() override;

 private:
  // isOn is the last state asked for, and it is kept even where there is no animator.
  struct GoldbarInfo {
    Ref<Animator> animator;
    bool isOn = false;
  };

  std::array<GoldbarInfo, 3> goldbars_;
  // Stays -1 until the first SetCounter, so InWords tells no spins before that.
  int64_t count_ = -1;
};

// The collections of all reels, in one set of views for regular play and one for super free spins.
class CollectionHUD1041 : public Component, public Describable {
  COMPONENT(CollectionHUD1041, Component)
 public:
  enum class CollectionType { Normal, Super, Back };  // Back: to Normal, with its own animation

  // MAX_GOLDBAR_COUNT must equal the size of goldbars_ in the view. At 4, the fourth slot would be
  // clamped to index 2 and overwrite the third.
  static constexpr int MAX_GOLDBAR_COUNT = 3, MAX_COUNTER_COUNT = 3;
  static constexpr std::string_view TRIGGER_MODE_NORMAL = "Normal", TRIGGER_MODE_SUPER = "Super";
  static constexpr std::string_view TRIGGER_MODE_BACK = "Back";

  Ref<Animator> rootAnim;
  // Both lists need one view per reel, in reel order, since an index is looked up in whichever
  // list is current.
  std::vector<Ref<CollectionView1041>> normalCollectionViewList, superCollectionViewList;
  // Change stores Normal or Super here, never Back.
  CollectionType currentCollectionType = CollectionType::Normal;

  // Same as the overload below with no wait before the mode animation. Both return at once, and
  // the views change later if there is a delay.
  void Change(CollectionType type, CollectionInfoList infoList, bool goldbarAnimation,
              bool counterAnimation, float changeCollectionDelay);
  void Change(float delay, CollectionType type, CollectionInfoList infoList, bool goldbarAnimation,
              bool counterAnimation, float changeCollectionDelay);
  const std::vector<Ref<CollectionView1041>>& GetCurrentCollectionViewList() const;
  Ref<CollectionView1041> GetView(int reelIndex) const;
  void SetCounter(int reelIndex, int64_t count, bool animation);
  void Clear();

  void Describe(Description& out) override;

 private:
  Routine ChangeRoutine(float delay, CollectionType type, CollectionInfoList infoList,
                        bool goldbarAnimation, bool counterAnimation, float changeCollectionDelay);
};

}  // namespace slots::s1041
