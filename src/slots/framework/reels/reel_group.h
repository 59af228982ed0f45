#pragma once
#include "engine/ui/describable.h"
#include "slots/framework/types.h"

namespace slots {

// The reels of one grid. Starts and stops them one after the other, each after its interval.
class ReelGroup : public Component, public Describable {
  COMPONENT(ReelGroup, Component)
 public:
  // Which of the intervals counts; a machine changes it per spin.
  enum class IntervalType { Default, Extra1, Extra2, Extra3, Extra4, Extra5, Extra6 };

  struct ReelInfo {
    RECORD(ReelInfo)
    float startIntervalDefault = 0, stopIntervalDefault = 0.25f;
    float startIntervalExtra1 = 0, stopIntervalExtra1 = 0.25f;
    float startIntervalExtra2 = 0, stopIntervalExtra2 = 0.25f;
    float startIntervalExtra3 = 0, stopIntervalExtra3 = 0.25f;
    float startIntervalExtra4 = 0, stopIntervalExtra4 = 0.25f;
    float startIntervalExtra5 = 0, stopIntervalExtra5 = 0.25f;
    float startIntervalExtra6 = 0, stopIntervalExtra6 = 0.25f;
    Ref<BaseReel> reel;
    int index = 0;  // its column; set by the group
  };
  // Reels that spin as one, in whose place another may be shown.
  struct ReelSetInfo {
    int reelIndexFlags = 0;
    std::optional<ReelInfo> substitueReelInfo;
  };

  int mainSymbolsLength = 3;                    // visible rows
  bool useIntervalForSpinningReelOnly = false;  // reels that did not spin stop at once
  std::vector<ReelInfo> reelInfoList;

  Event<int, ReelState, Ref<BaseReel>> OnStateStart;
  Event<int, ReelState, Ref<BaseReel>> OnStateEnd;
  Event<bool> OnSpinStateChange;
  Event<int, Ref<Symbol>, SymbolVisualType, bool> OnSymbolVisualActivationEvent;

  // --- run-time state, changed by machines between spins
  IntervalType intervalType = IntervalType::Default;
  bool ignoreInterval = false;  // no intervals and waits until all reels have stopped
  bool enableFastSpin = false;
  bool isSpinSkip = false;
  bool isSpinSkipOnce = false;
  Ref<ReelGroup> PrecedingReelGroup;  // stops first

  // The first one of the machine that the object belongs to; none outside a machine.
  static Ref<ReelGroup> OfMachineAround(const SceneObject& object);

  int Column() const { return static_cast<int>(reelInfoList.size()); }
  int GetCount() const { return Column(); }
  int Row() const { return mainSymbolsLength; }
  // For loops that don't wait: for (BaseReel& reel : reelGroup->Reels()).
  auto Reels() const {
    return std::views::transform(reelInfoList,
                                 [](const ReelInfo& info) -> BaseReel& { return *info.reel; });
  }
  Ref<BaseReel> GetReel(int column) const;  // none past the last
  ReelInfo& GetReelInfo(int column) { return reelInfoList.at(column); }
  int GetReelIndex(Ref<BaseReel> reel) const;  // -1: not one of them
  Vec3 GetSymbolPos(int column, int row) const;

  bool IsBusy() const { return spinState_; }  // from the start of a spin until all reels are idle
  void SetBusy(bool busy);
  bool IsSpinning() const;
  bool IsPrecedingReelGropuSpinning() const;
  bool PauseSpins() const { return pauseSpins_; }
  void SetPauseSpins(bool pause);

  void StartSpin(std::vector<int> columns = {});  // none: all
  void StopSpin(std::vector<ReelStopInfo> stopInfos);
  void StopSpin(const std::vector<ReelStopInfo>& stopInfos, int machineIndex);
  bool ContainsReelIndexOnSpin(int column) const;  // started by the last spin

  void AddReelSet(const std::vector<int>& columns, std::optional<ReelInfo> substitute = {},
                  int substituteIndex = 0);
  static int GetReelIndexFlags(const std::vector<int>& columns);
  bool IsReelSet(int column) const { return GetReelSetInfo(column) != nullptr; }
  const ReelSetInfo* GetReelSetInfo(int column) const;
  void RemoveReelSet(const std::vector<int>& columns);
  void RemoveReelSetAll();

  // Seconds more before a reel stops, until the next spin.
  void SetExtraStopDelayTime(int column, float seconds);
  void SetExtraStopDelayTime(float seconds);
  float GetExtraStopDelayTime(int column) const;
  void ClearExtraStopDelayTimes();
  float GetStartInterval(const ReelInfo& info) const;
  float GetStopInterval(const ReelInfo& info) const;
  float GetStartInterval(int column) { return GetStartInterval(GetReelInfo(column)); }
  float GetStopInterval(int column) { return GetStopInterval(GetReelInfo(column)); }

  void Describe(Description& out) override;

 protected:
  void OnStarted() override;

 private:
  // The reels that start or stop together, and the interval before that.
  struct Step {
    struct Entry {
      int index;
      Ref<BaseReel> reel;
    };
    std::vector<Entry> entries;
    float interval = 0;
  };
  Step GetStep(int column, bool isStart) const;
  Routine StartReels();
  Routine StopReels(std::vector<ReelStopInfo> stopInfos);
  void StopReel(int index, BaseReel& reel, const std::vector<ReelStopInfo>& stopInfos,
                float overTime);
  const ReelInfo& GetShownReelInfo(int column) const;  // of the substitute, where it has one

  std::vector<ReelSetInfo> reelSetInfoList_;
  std::map<int, float> reelExtraStopDelayTimes_;
  std::vector<int> startedColumns_;  // by the last spin
  double spinStartTime_ = 0;
  bool isStarting_ = false, isStopping_ = false;
  bool spinState_ = false;
  bool pauseSpins_ = false;
};
ENUM_NAMES(ReelGroup::IntervalType, Default, Extra1, Extra2, Extra3, Extra4, Extra5, Extra6)

}  // namespace slots
