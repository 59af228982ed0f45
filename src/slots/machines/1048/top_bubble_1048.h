#pragma once
#include "engine/ui/describable.h"
#include "slots/machines/1048/bubbles_1048.h"

namespace slots::s1048 {

// The pot above the reels. Of its five bubbles, those in the centre are the choices of the next
// pick game; the others wait at its sides.
class TopBubble1048 : public Component, public Describable {
  COMPONENT(TopBubble1048, Component)
 public:
  // The slots of one area.
  struct Rooms {
    RECORD(Rooms)
    std::vector<Ref<SceneObject>> totalRoom;
    std::deque<Ref<SceneObject>> emptyRoom;

    void Initialize() { emptyRoom.assign(totalRoom.begin(), totalRoom.end()); }
    void SetEmptyRoom(Ref<SceneObject> slot) { emptyRoom.push_back(slot); }
    bool IsEnableEmptyRoom() const { return !emptyRoom.empty(); }
    int GetEmptyRoomCount() const { return static_cast<int>(emptyRoom.size()); }
    Ref<SceneObject> GetEmptyRoom();  // the one that has been free longest; none if all are taken
  };

  static constexpr int EXTRA_INDEX_POT_IN_COUNT = 0, EXTRA_INDEX_POT_START_INDEX = 1;
  static constexpr int EXTRA_INDEX_POT_IN_COUNT_AFTER_PICK = 43;
  static constexpr int EXTRA_INDEX_POT_START_INDEX_AFTER_PICK = 44;
  static constexpr int POT_VALUE_COUNT = 5;
  static constexpr std::array colorOrder{9, 18, 8, 27, 17, 7, 36, 26, 16, 6, 45, 35, 25, 15, 5};
  static constexpr std::string_view TRIGGER_SHAKE = "shake", TRIGGER_HIT = "hit{0}",
                                    TRIGGER_COUNT = "count", TRIGGER_SHOT = "shot",
                                    TRIGGER_LEVEL = "Lv{0}", TRIGGER_UP = "up";

  Ref<Animator> topUIAnim, bubbleAnim;
  float moveDuration = 0;
  std::vector<Ref<SceneObject>> bubbleReference;  // of the values 5 to 9
  std::vector<Rooms> bubbleRooms;                 // by PosType
  Ref<SceneObject> bubblePool;
  Ref<SceneObject> mainCenterArea;  // the top bubble's slot
  Ref<Collider> potArea;            // what a bubble touches while it is in the centre
  float shakeDuration = 0.5f, hitDuration = 1, shotDuration = 3.5f;

  // --- bubbles
  void Initialize(Held<SlotMachineInfo> info);
  // Moves them to where the last answer has them, before or after its pick game. With `init`,
  // those that stay take their state from it too.
  void OnMoveChange(bool init, bool pickEnd);
  BubbleList GetCenterInfos() { return At(PosType::Center); }
  BubbleList At(PosType posType);
  void SetSkin();
  void SetSkinOrder();
  void SetCenterColorOrder();
  void OnReset();
  void OnIdle();
  void SetStateDiable(BubbleCoreValue core);

  // --- level
  int CurrentLevel() const { return currentLevel_; }
  void OnBubbleLvInit(int level);
  void OnBubbleLvUp(int level);
  void OnBubbleHit(int level);
  void OnBubblePickUp();
  Routine OnBubbleShot();
  void TriggerIdle() { isShotReady_ = true; }  // called by its animation
  bool GetIsShotReady() const { return isShotReady_; }

  void Describe(Description& out) override;

 private:
  struct Layout {
    int centerCount = 0;
    std::vector<int> codes;  // those of the centre first
  };

  static int GetColorIndex(int originValue);
  Layout ReadLayout(bool afterPick) const;
  BubbleInfo1048* Find(int originValue);
  Rooms& RoomsOf(PosType posType) { return bubbleRooms.at(static_cast<size_t>(posType)); }
  void InitializeArea();
  void InitializeBubbleInfo();
  void SetTransform();
  MoveType ChooseSide(int& fromLeft, int& fromRight);
  void OnMovePos();
  Ref<SceneObject> GetRandomTransform(PosType posType, bool mainCenter);
  void OnMove(BubbleInfo1048& bubble, Ref<SceneObject> slot);
  void OnMove(BubbleInfo1048& first, BubbleInfo1048& second);
  void StartMove(BubbleInfo1048& bubble, Ref<SceneObject> slot);
  void OnArrived(BubbleInfo1048& bubble, bool wasInCenter);
  void OnShake(const BubbleList& moving);

  Held<SlotMachineInfo> info_;
  BubblePools bubbleOP_;
  std::deque<BubbleInfo1048> bubbleInfos_;
  int currentLevel_ = 0;
  bool isMove_ = false, isShotReady_ = false, isPickEnd_ = false;
};

}  // namespace slots::s1048
