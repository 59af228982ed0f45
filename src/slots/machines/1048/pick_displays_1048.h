#pragma once
// What the pick game shows above its board.
#include "engine/ui/describable.h"
#include "slots/framework/foundation/string_utils.h"
#include "slots/machines/1048/bubbles_1048.h"

namespace slots::s1048 {

// For each kind of bubble, its jackpot and how often it has been popped.
class PickProgressHUD1048 : public Component, public Describable {
  COMPONENT(PickProgressHUD1048, Component)
 public:
  struct ProgressInfo {
    RECORD(ProgressInfo)
    static constexpr BubbleCoreValue defaultCore{.value = JACKPOT_NUM_9};  // of a free entry

    Ref<Animator> anim;
    Ref<Text> jackpotCountText;
    std::vector<Ref<SceneObject>> jackpotGrades, colors;
    Ref<SceneObject> bubbleTarget;
    float textDuration = 0.5f;

    BubbleCoreValue currentCore;
    int64_t jackpotWinCoins = 0;

    void Init() { SetJackpotGradeNColor(defaultCore, 0); }
    void SetJackpotGradeNColor(BubbleCoreValue core, int64_t winCoins);
    void SetJackpotWinCoins(const KMBOption& option);
    bool IsMatched(BubbleCoreValue core) const { return currentCore == core; }
    bool IsDefaluteCore() const { return currentCore == defaultCore; }
  };

  static constexpr std::string_view TRIGGER_OPEN = "open", TRIGGER_HIT = "hit", TRIGGER_OFF = "off",
                                    TRIGGER_ON = "on", TRIGGER_GAUGE = "gauge";

  std::vector<ProgressInfo> progressInfo;
  int kmbMaxLength = 10;

  // The bubbles take the last entries, in their order.
  void OnStart(const BubbleList& centerInfos, const std::vector<int64_t>& jackpots);
  ProgressInfo* GetProgressInfo(BubbleCoreValue core);  // null, and a log line, without one
  void Open(BubbleCoreValue core);
  void ShowOn(BubbleCoreValue core);
  void GaugeOn(BubbleCoreValue core, int count);
  void OnHit(BubbleCoreValue core);

  void Describe(Description& out) override;

 private:
  KMBOption kmbOption_;
};

// Copies of the pot's bubbles, which fly to the progress display when the game begins.
class TopBubblePick1048 : public Component {
  COMPONENT(TopBubblePick1048, Component)
 public:
  std::vector<Ref<SceneObject>> bubbleRef;  // of the values 5 to 9
  Ref<SceneObject> bubblePool;
  float bubbleMoveTime = 0, bubbleDeleteDelayTime = 0;
  Ease bubbleMoveEase = Ease::Linear;
  float bubbleMoveTempo = 0, bubbleMoveEndDelayTime = 0;
  Ref<PickProgressHUD1048> progressHUD;
  Ref<SceneObject> mainCenterArea;  // the top bubble's slot
  std::vector<Ref<SceneObject>> sideArea;
  Ref<SoundPlayer> moveStartSound, moveEndSound;

  void Initialize(const BubbleList& centerInfos);
  Ref<SceneObject> GetRandomSideTransform() const;  // a free one
  BubbleList GetBubbleInfos();
  Routine OnMoveBubbleToHUD();
  void ReturnObject();

 private:
  Routine OnMoveBubble(Ref<SceneObject> bubble, BubbleCoreValue core, Vec3 target);

  BubblePools bubbleOP_;
  std::deque<BubbleInfo1048> bubbleInfos_;
};

}  // namespace slots::s1048
