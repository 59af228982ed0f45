#pragma once
// The display of the sea collection.
#include "engine/ui/describable.h"
#include "slots/framework/foundation/pools.h"

namespace slots {
class DisplayToggle;
class ListView;
}  // namespace slots
namespace slots::s1013 {

using CoralCounts = std::array<int, 3>;

// The collection as an answer states it.
struct SeaExtras {
  int seaLevel = 0, coralLevel = 0;
  CoralCounts corals{};
  int64_t minTotalBet = 0;  // the lowest that collects

  void Update(const SlotMachine& machine);
};

enum class LevelState { Incomplete, Complete, Progress };

class SeaLevelIndicator1013 : public Component {
  COMPONENT(SeaLevelIndicator1013, Component)
 public:
  Ref<SceneObject> on, progress;

  void Set(LevelState state);
};

// A mark for each sea level, and the three corals that lead to the next.
class SeaProgress1013 : public Component, public Describable {
  COMPONENT(SeaProgress1013, Component)
 public:
  struct CoralItem {
    RECORD(CoralItem)
    Ref<SceneObject> collectingState, collectedState;
    Ref<Animator> animator;
    Ref<Text> currentText, maxText;
    Ref<Image> image;

    bool IsSuccess() const { return collectedState->IsActive(); }
  };
  struct CoralSpriteInfo {
    RECORD(CoralSpriteInfo)
    int id = 0;
    Ref<Sprite> sprite;
  };
  struct UpgradeInfo {
    RECORD(UpgradeInfo)
    int goal = 0;  // pieces of each coral
    int coralID1 = 0, coralID2 = 0, coralID3 = 0;
  };

  float coralStartAnimTime = 0.5f, coralEndAnimTime = 0.3f;
  CoralItem coralItem1, coralItem2, coralItem3;
  Color coralCollectedColor;
  Ref<SoundPlayer> collectSFX;
  Ref<SeaLevelIndicator1013> indicatorRef;
  float indicatorDistance = 31;
  Ref<SceneObject> fullLevelView;
  std::vector<CoralSpriteInfo> coralSpriteList;
  std::vector<UpgradeInfo> upgradeInfoList;  // by coral level, from 1 on
  int upgradeMaxGoal = 500;                  // of all of them, once the sea is at its top level

  // --- run-time state
  std::vector<Ref<SeaLevelIndicator1013>> indicators;
  int CurrentSeaLevel = -1, CurrentCoralLevel = -1;

  void Initialize(int maxSeaLevel, int seaLevel, int coralLevel, CoralCounts counts);
  void SetSeaLevel(int level);
  void SetCorals(int coralLevel, CoralCounts counts);
  Routine SetCoralsWithAnimation(int coralLevel, CoralCounts counts);
  void Describe(Description& out) override;

 private:
  struct CoralData {
    UpgradeInfo info;
    CoralCounts counts;  // at most the goal
  };

  std::array<CoralItem*, 3> Items() { return {&coralItem1, &coralItem2, &coralItem3}; }
  CoralData GetCoralData(int coralLevel, CoralCounts counts) const;
  void ResetItems(const CoralData& data);
  void ShowCounts(const CoralData& data, float animationTime);
  void ShowCollected(const CoralData& data);

  int maxSeaLevel_ = 0;
};

// Lists the fish and the corals that a sea level brings.
class SeaDetail1013 : public Component, public Describable {
  COMPONENT(SeaDetail1013, Component)
 public:
  Ref<SceneObject> rewardView, title, bonusView, allClearView;
  Ref<ListView> listView;
  Ref<SceneObject> listItemPoolRoot;
  std::vector<std::string> fishLevelList;  // per level, names with commas between them
  std::string fishLevelFormat = "UIFish_Lv{0}", coralLevelFormat = "UICoral_Lv{0}_0{1}";

  void Initialize(std::string_view slotID, int maxSeaLevel);
  void Set(int seaLevel);
  void Describe(Description& out) override;

 private:
  bool AddItem(const std::string& spriteName);  // false: the bundle has no such sprite

  Ref<AssetBundle> slotAB_;
  GameObjectPool<Image> listItemPool_;
  std::vector<Ref<Image>> items_;  // the fish come first
  int fish_ = 0;
  int maxSeaLevel_ = 0, currentSeaLevel_ = -1;
};

// The progress, the lock for bets that are too low to collect, and the switch of the detail panel.
class SeaHUD1013 : public Component {
  COMPONENT(SeaHUD1013, Component)
 public:
  Ref<Animator> animator;
  Ref<SeaProgress1013> progress;
  Ref<SeaDetail1013> detail;
  Ref<SceneObject> lockView;
  Ref<Text> lockBetText;
  Ref<Button> detailButton;
  Ref<DisplayToggle> detailDisplayToggle;  // on while the panel is closed
  Ref<SoundPlayer> openDetailSFX, closeDetailSFX;

  void Initialize(SlotMachine& slotMachine, int maxSeaLevel, const SeaExtras& sea,
                  int64_t currentTotalBet);
  void UpdateHUD(const SeaExtras& sea);
  Routine WaitForUpdateHUD(SeaExtras sea);  // the corals count up
  void OpenDetail();
  void CloseDetail();
  void OnDetailButtonClicked();
  void SetDetailButtonInteractable(bool isOn);
  void SetTotalBet(int64_t minTotalBet, int64_t currentTotalBet);
  static bool GetLock(int64_t minTotalBet, int64_t currentTotalBet) {
    return currentTotalBet < minTotalBet;
  }

 protected:
  void OnEnabled() override;

 private:
  void UpdateDetailButton(bool isLock);
  void OnTotalBetChangeHandler(int64_t totalBet) { SetTotalBet(minTotalBet_, totalBet); }

  int64_t minTotalBet_ = 0, currentTotalBet_ = 0;
  bool isDetailOpen_ = false;
};

}  // namespace slots::s1013
