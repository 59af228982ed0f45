#pragma once
// The board of the pick game, and what lies on it.
#include "engine/animation/animator.h"
#include "engine/ui/describable.h"
#include "engine/ui/pointer.h"
#include "slots/machines/1048/bubbles_1048.h"

namespace slots::s1048 {

inline constexpr int EXTRA_INDEX_PICK_START = 16;

// A bubble that the player can pop.
class PickBubble1048 : public Component, public PointerDownHandler, public Describable {
  COMPONENT(PickBubble1048, Component)
 public:
  static constexpr std::string_view TRIGGER_PICK = "pick", TRIGGER_DIMD = "dimd",
                                    TRIGGER_HIT = "hit", TRIGGER_IDLE = "idle";

  Ref<Animator> anim;
  Ref<Collider> col;
  float idleWaitTime = 1;
  std::vector<Ref<SceneObject>> nums, colors;
  Ref<SoundPlayer> bubblePickSound;

  void InitializeInfo(int slotIndex);  // face down
  void SetActive(BubbleCoreValue kind, std::function<void(int)> callback);
  void SetCoreInfo(BubbleCoreValue kind);
  void SetClickInfo() { core_.ShowMarks(nums, colors); }
  BubbleCoreValue GetCoreInfo() const { return core_; }
  bool IsFaceDown() const { return core_.originValue == 0; }
  bool IsMatchedPickResult(BubbleCoreValue kind) const { return core_ == kind; }

  void OnPick(BubbleCoreValue kind, int count);
  void OnDimd();
  void OnHit();
  void SetIdleTrigger() {
    After(idleWaitTime, [this] { anim->SetTrigger(TRIGGER_IDLE); });
  }

  void OnEnableCollider() { col->SetEnabled(true); }
  void DisableCollider();
  void OnClicked();
  void OnPointerDown(PointerEvent&) override { OnClicked(); }

  void Describe(Description& out) override;

 protected:
  void OnEnabled() override;

 private:
  std::function<void(int)> onClick_;
  int bubbleIndex_ = -1;
  BubbleCoreValue core_;
};

// The trail from a popped bubble to the gauge of its kind.
class PickEffect1048 : public Component {
  COMPONENT(PickEffect1048, Component)
 public:
  std::vector<Ref<SceneObject>> particles;  // by colour

  void OnEffect(int colorIndex);

 protected:
  void OnDisabled() override;
};

// A layout of the board. Whichever bubble is popped, it shows the server's next result.
struct BoardInfo1048 {
  RECORD(BoardInfo1048)

  struct PickInfo {
    BubbleCoreValue core;
    bool mul = false;
  };
  using GaugeCallback = std::function<void(Ref<PickBubble1048>, int count)>;

  static constexpr int PICK_COUNT_MAX = 3;

  Ref<SceneObject> mainBoardParent;
  std::vector<Ref<SceneObject>> mainBoards;  // the slots

  // --- run-time state
  std::map<int, Ref<PickBubble1048>> bubbleInfo;  // by slot
  std::deque<PickInfo> pickInfo;                  // the results to come
  PickInfo resultBubbleInfo;                      // the last one
  std::map<std::array<int, 3>, int> pickCounts;   // by the key of a kind
  std::vector<BubbleCoreValue> allValueInfos;     // what is still face down

  void SetResutlInfo(const SlotMachineInfo& info, const BubbleList& centerInfos);
  void SetBubbles(int slot, Ref<PickBubble1048> bubble);
  void SetInfoValue(int value, int colorIndex, int originValue) {
    allValueInfos.push_back({value, colorIndex, originValue});
  }

  bool OnPickBubble(int slot, const GaugeCallback& onGauge);  // whether that was the last result
  int GetPickInfoCount() const { return static_cast<int>(pickInfo.size()); }
  Ref<PickBubble1048> GetBubble(int slot) const { return bubbleInfo.at(slot); }
  void SetResultBubble(BubbleCoreValue core) { resultBubbleInfo.core = core; }
  BubbleCoreValue GetResultBubble() const { return resultBubbleInfo.core; }
  void EnableCollider();
  void DisbleCollider();
  void OnShowingResult();

  void ReturnPickBubbles(GameObjectPool<PickBubble1048>& pool);
  void ClearMainBoard();

  template <class T>
  static void Shuffle(std::vector<T>& list) {
    for (size_t n = list.size(); n >= 2; --n)
      std::swap(list[RandomInt(0, static_cast<int>(n))], list[n - 1]);
  }
};

}  // namespace slots::s1048
