#pragma once
// The board of a keno machine: numbers that the player marks, and that the machine draws. It keeps
// the marks and shows what it is told; it decides nothing.
#include "engine/ui/describable.h"
#include "engine/ui/pointer.h"
#include "slots/framework/types.h"

namespace slots {

// What a number is, and how it looks. From Etc1 on, each machine gives them a meaning of its own.
enum class KenoBlockVisualType {
  Idle,
  UserPick,   // marked by the player
  KenoPick,   // drawn
  Match,      // both
  Free,       // for free games
  FreeMatch,  // the same, drawn
  Hit,        // a match that is shown as a win
  FreeHit,
  Etc1,
  Etc2,
  Etc3,
  Etc4,
};
ENUM_NAMES(KenoBlockVisualType, Idle, UserPick, KenoPick, Match, Free, FreeMatch, Hit, FreeHit,
           Etc1, Etc2, Etc3, Etc4)

enum class KenoBlockVisualElementType { Go, Animator };
ENUM_NAMES(KenoBlockVisualElementType, Go, Animator)

struct KenoBlockVisualElement {
  RECORD(KenoBlockVisualElement)
  KenoBlockVisualElementType currentType = KenoBlockVisualElementType::Go;
  Ref<SceneObject> gameObject;
  Ref<slots::Animator> animator;
  std::string animatorTrigger;

  Ref<SceneObject> RootObject() const;  // what is switched on and off
  void SetActive(bool active) const;
  void Execute() const;
};

// All variants of one look.
struct KenoBlockVisualGroup {
  RECORD(KenoBlockVisualGroup)
  KenoBlockVisualType visualType = KenoBlockVisualType::Idle;
  std::vector<KenoBlockVisualElement> elements;

  void SetActive(bool active) const;
  void SetActive(bool active, int index) const;
  void Execute(int index) const;
  const KenoBlockVisualElement* GetElement(int index) const;  // none past the last
};

struct KenoBlockVisualInfo {
  KenoBlockVisualType visualType = KenoBlockVisualType::Idle;
  int index = -1;
  bool operator==(const KenoBlockVisualInfo&) const = default;
  std::string ToString() const { return EnumName(visualType) + " , " + std::to_string(index); }
};

// Writes a number with pictures of its digits, around the middle of its object.
class KenoBlockNumber : public Component {
  COMPONENT(KenoBlockNumber, Component)
 public:
  float space = 0;  // between digits
  Ref<Sprite> spriteNum0, spriteNum1, spriteNum2, spriteNum3, spriteNum4, spriteNum5, spriteNum6,
      spriteNum7, spriteNum8, spriteNum9;

  uint32_t GetNumber() const { return currentNumber_; }
  void SetNumber(uint32_t number);
  void Clear();
  void ForceUpdate();  // after its pictures have changed

 private:
  void Show();
  void HideDigits();

  uint32_t currentNumber_ = 0;
  bool firstUpdate_ = true;
  std::vector<Ref<Image>> totalImageList_;  // made so far; the first ones are in use
};

// One number. A touch that begins on any of them marks, or unmarks, all that it runs over.
class KenoBlock : public Component, public PointerDownHandler, public PointerUpHandler {
  COMPONENT(KenoBlock, Component)
 public:
  std::vector<KenoBlockVisualGroup> visualGroups;
  Ref<SceneObject> dimdObject;

  Event<KenoBlockVisualType> OnStateChange;
  Event<Ref<KenoBlock>> OnPickState;  // marked or unmarked by the player
  Event<KenoBlockVisualType> OnPickStateStart, OnPickStateEnd;

  // --- run-time state
  int Number = 0;
  bool lockUserPick = false;
  KenoBlockVisualType inputVisualState = KenoBlockVisualType::Idle;  // what a touch makes of it

  KenoBlockVisualType CurrentState() const { return currentState_; }
  void SetCurrentState(KenoBlockVisualType state);
  // Only the look; one that it lacks changes nothing.
  void SetVisual(KenoBlockVisualType visualType, int index);
  KenoBlockVisualInfo GetVisual() const { return currentVisual_; }

  void Initialize(int number);
  void OnInitializePickState();  // marked, though not by a touch
  void SetFreeBlock() { SetCurrentState(KenoBlockVisualType::Free); }
  void SetResultBlock();  // the number is drawn
  void ResetBlock(bool picked);
  void OnHit();
  void OnFreeHit();
  void OnDimd(bool on);
  bool EnableDimd() const;
  void OnLock(bool on) { lockUserPick = on; }
  void SetInputVisual(KenoBlockVisualType state) { inputVisualState = state; }
  void OnUserPick();  // the finger has come upon it

  void OnPointerDown(PointerEvent&) override;
  void OnPointerUp(PointerEvent&) override { OnPickStateEnd(currentState_); }

 private:
  const KenoBlockVisualGroup* FindGroup(KenoBlockVisualType type) const;

  KenoBlockVisualType currentState_ = KenoBlockVisualType::Idle;
  KenoBlockVisualInfo currentVisual_;
};

class KenoManager : public Component, public Describable {
  COMPONENT(KenoManager, Component)
 public:
  Ref<KenoBlock> kenoBlock;                  // the original of all
  std::vector<Ref<SceneObject>> kenoBoards;  // the panels
  Ref<GraphicRaycaster> graphicRaycaster;
  int BLOCK_MAX_COUNT = 80, BLOCK_COUNT = 40;  // numbers on all panels, and on each
  int PICK_MAX_COUNT = 10, PICK_MIN_COUNT = 4;

  Event<bool> OnUserInputLock;  // the player may not mark
  Event<bool> OnReset;          // all are marked, or idle
  Event<bool> OnSpinStateLock;  // too few marks for a spin
  Event<int> OnHitCountUpdate;  // marked numbers that were drawn
  Event<int> OnMarkCountUpdate;
  Event<int> OnHitState;        // the hits are shown
  Event<int> OnSpecialBallHit;  // the number
  Event<KenoBlockVisualType> OnChangeInputVisual;
  Event<> OnNormalMatch, OnFreeMatch, OnUserPickBlock, OnServerPickBlock;

  // --- run-time state
  std::vector<Ref<KenoBlock>> allBlockList;  // by number
  std::vector<Ref<KenoBlock>> pickList;      // in the order of their marking
  std::vector<Ref<KenoBlock>> prevPickList;  // of the last spin
  std::vector<Ref<KenoBlock>> hitBlocks, freeBlocks;

  void Initialize(const std::vector<int>& picks);  // makes the board
  Ref<KenoBlock> GetBlock(int number) const;       // none: no such number

  // --- marks
  std::vector<int> GetUserPickInfo() const;
  int GetPickCount() const { return static_cast<int>(pickList.size()); }
  bool IsSameInputValue() const;  // as for the last spin, in any order
  void SavePrevPickList() { prevPickList = pickList; }
  bool OnEnableSpinState() const { return GetPickCount() >= PICK_MIN_COUNT; }
  void SetSpinState() { OnSpinStateLock(!OnEnableSpinState()); }
  bool IsMaxPickToLocked() const;
  static bool IsStateChangeIdle(KenoBlockVisualType state);  // a touch unmarks such a number
  void OnErase();
  void OnQuickPick();
  void ResetBlock();  // before a spin: only the marks are left

  // --- results
  bool GetResultBlock(int number);  // a drawn number: whether it is marked
  void SetFreeBlock(int number);
  void OnHitBlock();
  void OnFreeHitBlock();
  void OnDimd(bool on);
  void OnSecialBallHitBlock(int number);
  int GetHitCount() const { return hitCount_; }
  const std::vector<Ref<KenoBlock>>& GetHitBlocks() const { return hitBlocks; }

  // --- the machine
  void OnDispatchLockUserInput(bool on) { OnUserInputLock(on || isAutoSpin_); }
  void OnDispatchLockAutoSpin(bool on);
  void OnDispatchAllResetBlock(bool picked) { OnReset(picked); }
  void OnDispatchNormalMatch() { OnNormalMatch(); }
  void OnDispatchFreeMatch() { OnFreeMatch(); }
  void OnDispatchPickBlockServer() { OnServerPickBlock(); }
  void OnDispatchUserPickBlock() { OnUserPickBlock(); }
  void OnStateChange(const std::string& state) { slotmachineState_ = state; }
  void OnChangeReelMode(ReelMode mode) { isFree_ = mode == ReelMode::Free; }

  void Describe(Description& out) override;

 protected:
  void OnFrame() override;

 private:
  void SetHitCount(int count);
  void OnPickStateBlock(Ref<KenoBlock> block);
  void OnPickStateStart(KenoBlockVisualType state);
  void OnStateChangeBlock(KenoBlockVisualType state);

  Ref<SceneObject> touched_;
  int hitCount_ = 0;
  int listedNumber_ = 1;  // in the description
  bool isFree_ = false, isAutoSpin_ = false;
  std::string slotmachineState_;
};

}  // namespace slots
