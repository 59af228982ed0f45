#pragma once
#include "slots/framework/types.h"

namespace slots {

// Teasers: shown before the reels stop, or before a big win, by conditions on the result and
// chance.
class SignalEffect : public Component, public ISlotMachineListener {
  COMPONENT(SignalEffect, Component)
 public:
  enum class SignalPosition { Spin, BigWin };
  enum class SpinCondition {
    None = 0,
    Bigwin = 10,
    HugeWin = 11,
    MegaWin = 12,
    EpicWin = 13,
    FreeGame = 20,
    ExtraFreeSpin = 21,
  };

  // For handlers that decide in place of a condition.
  class CustomConditionStatus {
   public:
    bool IsValid() const { return *isValid_; }
    void Failure() const { *isValid_ = false; }

   private:
    std::shared_ptr<bool> isValid_ = std::make_shared<bool>(true);  // handlers get copies
  };

  struct SpinConditionItem {
    RECORD(SpinConditionItem)
    SpinCondition condition = SpinCondition::None;
    Event<CustomConditionStatus> customConditions;
    float probability = 1;
  };

  struct BaseSignalItem {
    RECORD(BaseSignalItem)
    std::string id;
    float delay = 0;
    float duration = 1;  // how long it shows
    float lifeTime = 1;  // how long a caller waits, after the delay
    Ref<SceneObject> target;
    Ref<SoundPlayer> sound;
    Event<> OnSignalStart, OnSignalEnd;

    bool forcePlayOnce = false;  // run-time state
    RoutineHandle coroutine;
  };
  struct SpinSignalItem : BaseSignalItem {
    RECORD(SpinSignalItem, BaseSignalItem)
    std::vector<SpinConditionItem> conditions;
  };
  struct BigwinSignalItem : BaseSignalItem {
    RECORD(BigwinSignalItem, BaseSignalItem)
    float probability = 1;
  };

  std::vector<SpinSignalItem> spinList;
  std::vector<BigwinSignalItem> bigwinList;

  std::vector<BaseSignalItem*> GetItemList(SignalPosition position);
  BaseSignalItem* GetItem(SignalPosition position, std::string_view id);  // none: no such item
  BaseSignalItem* GetItem(SignalPosition position, int index);
  // The next check of a spin item then leaves its conditions out.
  void ForcePlayOnce(SignalPosition position, std::string_view id);
  void ForcePlayOnce(SignalPosition position, int index);

  // The first item that passes its check, or one of them; waits for its life time.
  Routine Play(SignalPosition position);
  Routine Play(SignalPosition position, std::string id);
  Routine Play(SignalPosition position, int index);
  void Stop(SignalPosition position, std::string_view id);
  void Stop(SignalPosition position, int index);
  void Stop(BaseSignalItem& item);
  void StopAll();

  void OnSlotMachineAwake() override;

 private:
  int GetItemCount(SignalPosition position) const;
  int FindItem(SignalPosition position, std::string_view id);  // -1: none
  Task<bool> PlayItem(SignalPosition position, int index);     // whether it passed its check
  Routine Signal(SignalPosition position, int index);
  bool IsValid(SignalPosition position, int index);
  bool IsValid(SpinSignalItem& item) const;
  bool Holds(SpinCondition condition) const;

  Ref<SlotMachine> slotMachine_;
};
ENUM_NAMES(SignalEffect::SignalPosition, Spin, BigWin)
ENUM_NAMES(SignalEffect::SpinCondition, None, Bigwin, HugeWin, MegaWin, EpicWin, FreeGame,
           ExtraFreeSpin)

}  // namespace slots
