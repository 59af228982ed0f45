#pragma once
#include "slots/framework/foundation/pools.h"
#include "slots/framework/machine/paylines_data.h"

namespace slots {

// GENERAL counts symbols, LAST shows on the last reel, ALWAYS on every one; with NONE the machine
// shows and hides by itself.
enum class ReelEffectType { GENERAL = 0, ALWAYS = 1, LAST = 3, NONE = 2 };
ENUM_NAMES(ReelEffectType, GENERAL, ALWAYS, LAST, NONE)
enum class ReelEffectParent { Default, Reel };
ENUM_NAMES(ReelEffectParent, Default, Reel)
enum class ReelEffectDurationType { Default, Level, Step, Reel };
ENUM_NAMES(ReelEffectDurationType, Default, Level, Step, Reel)

struct TriggerSymbol {
  RECORD(TriggerSymbol)
  std::string id;
  int count = 1;  // what one of them adds
};
struct EnabledRow {
  RECORD(EnabledRow)
  std::vector<uint8_t> values;  // per column
};

// What is counted, up to which goal, and what is shown meanwhile.
struct ReelEffectPreset {
  RECORD(ReelEffectPreset)
  Ref<SceneObject> prefab;
  ReelEffectParent parent = ReelEffectParent::Default;
  bool controlPositionX = true, controlPositionY = false;
  bool controlSibilingIndex = false;
  int sibilingIndex = 0;
  ReelEffectDurationType durationType = ReelEffectDurationType::Default;
  float duration = 2.5f;
  std::vector<float> levelDuration, stepDuration, reelDuration;
  float hideDelay = 0;
  bool useMinCount = false;
  int minCount = 0;
  int startCount = 0;  // the goal
  float firstShowingDelay = 0, otherShowingDelay = 0;
  bool appearInaRow = false;  // a column without one ends the count
  bool overPaylineOnly = true;
  bool oncePerColumn = true;
  std::vector<TriggerSymbol> triggerSymbols;
  std::vector<uint8_t> enabledColumns;
  std::vector<uint8_t> enabledRows;  // empty: those of the matrix
  std::vector<EnabledRow> enabledRowsInMatrix;

  int GetEnabledRowsCount() const;
  bool GetEnabledRow(int row, int column) const;
  float GetLevelDuration(int index) const;
  float GetStepDuration(int index) const;
  float GetReelDuration(int index) const;
};

// Anticipation: counts trigger symbols while the reels land one by one. Where the goal can still be
// reached, it shows an effect over the next reel, which spins that much longer.
class ReelEffect : public Component, public IPaylinesDataSetter {
  COMPONENT(ReelEffect, Component)
 public:
  struct SymbolInfo {
    std::string id;
    int column = 0, row = 0, count = 0;
    bool operator==(const SymbolInfo& o) const {
      return id == o.id && column == o.column && row == o.row;
    }
  };
  // A counted cell.
  struct TriggeredInfo {
    int presetIndex = 0;
    SymbolInfo symbolInfo;
    bool operator==(const TriggeredInfo&) const = default;
  };
  struct ActivatedEffect {
    int PresetIndex = 0;
    Ref<SceneObject> GameObject;
    float HideDelay = 0;
    int ReelIndex = 0;
  };
  using JudgeEffectSuccessDelegate = std::function<bool(const ActivatedEffect&)>;

  Event<float> onReelEffectOccured;                  // how long it will show
  Event<int, int, Ref<BaseReel>> onReelEffecAppear;  // preset, reel
  Event<> onReelEffecDisappear;
  Event<int, int, Ref<SceneObject>> onReelEffecDisappearDetail;  // preset, reel, effect
  std::vector<ReelEffectPreset> presets;
  ReelEffectType type = ReelEffectType::GENERAL;
  bool includeStickySymbols = false;
  Ref<slots::ReelGroup> reelGroup;  // none: the machine's first

  // In place of its own test whether the goal was reached.
  JudgeEffectSuccessDelegate externalJudgeEffectSuccess;
  void SetExternalJudgeEffectSuccess(JudgeEffectSuccessDelegate judge) {
    externalJudgeEffectSuccess = std::move(judge);
  }
  void ClearExternalJudgeEffectSuccess() { externalJudgeEffectSuccess = nullptr; }
  bool JudgeEffectSuccess(const ActivatedEffect& effect) const;

  Ref<slots::ReelGroup> ReelGroup();
  int ReelColumns() const;
  int ReelRows() const;
  // Machines may change a preset during play; the count tables keep their start-up values.
  ReelEffectPreset& GetPreset(int index) { return presets.at(index); }
  void Enable(int presetIndex) { Info(presetIndex).enabled = true; }
  void Disable(int presetIndex) { Info(presetIndex).enabled = false; }
  void DisableColumn(int presetIndex, const std::vector<int>& targetColumns);
  void EnableColumn(int presetIndex);
  void DisableColumnBySimbolID(std::string_view symbolID, const std::vector<int>& targetColumns);
  void EnableColumnBySymbolID(std::string_view symbolID);

  void Show(int presetIndex, int reelIndex);
  RoutineHandle ShowWithDuration(int presetIndex, int reelIndex, float duration);
  void HideAll(bool immediately = false);
  void StopAll();  // those that are about to show
  void OnForceStop();

  // The cells of a reel that were counted; and, reported once, the cells of cancelled counts.
  std::vector<TriggeredInfo> GetTriggeredSymbols(int reelIndex) const;
  std::vector<TriggeredInfo> GetCanceledSymbols(int reelIndex);
  int GetLevelIndex(int presetIndex) const;
  int GetStepIndex(int presetIndex) { return Info(presetIndex).stepIndex++; }
  // How many cells of a column can count, and the most that the columns from one on can still add.
  // Both are 0 for column -1.
  int CountsCanAppear(int presetIndex, int column) const;
  int RemainingCountsCanAppear(int presetIndex, int columnFrom) const;
  int GetFirstReelIndexOnSpin() const;
  int GetLastReelIndexOnSpin() const;
  int GetNextReelIndexOnSpinning(int reelIndex) const;

  void SetPaylinesData(bool allWays, const std::vector<std::vector<int>>& paylineDatas) override;

 protected:
  void OnStarted() override;

 private:
  // One count: of a line, or of all visible rows.
  struct TriggerInfo {
    int paylineIndex = -1;
    int count = 0;                    // below 0 once it was cancelled
    bool isCanceled = false;          // and told so
    std::vector<SymbolInfo> symbols;  // from left to right
  };
  // Effect objects of one template, of which one is visible at a time.
  struct EffectPool {
    ObjectPool<Ref<SceneObject>> objects;
    Ref<SceneObject> visible;
  };
  struct ReelEffectInfo {
    EffectPool* pool = nullptr;
    int totalCount = 0;
    bool isTotalCountIncreasing = false;  // by the last reel
    bool enabled = true;
    std::vector<TriggerInfo> triggers;
    std::vector<SymbolInfo> stickySymbols;
    std::vector<uint8_t> originEnabledColumns;  // while some are switched off
    int stepIndex = 0;
    std::vector<int> countsCanAppears, remainingCountsCanAppears;  // per column

    void SetTotalCount(int count) {
      isTotalCountIncreasing = count > totalCount;
      totalCount = count;
    }
  };

  ReelEffectInfo& Info(int presetIndex) {
    SetupInfos();
    return infos_.at(presetIndex);
  }
  const ReelEffectInfo& Info(int presetIndex) const { return infos_.at(presetIndex); }
  int PresetCount() const { return static_cast<int>(infos_.size()); }

  void SetupInfos();
  void SetupInfo(const ReelEffectPreset& preset);
  void OnSpinStateChange(bool isBusy);
  void OnReelStateStart(int reelIndex, ReelState state, Ref<BaseReel> reel);
  void ResetCounts();
  void OnFirstReel(int reelIndex);
  void CountStickySymbols(const ReelEffectPreset& preset, ReelEffectInfo& info);
  void OnReelLanding(int reelIndex);
  void ShowIfPossible(int presetIndex, int reelIndex);

  TriggerInfo& AddTrigger(ReelEffectInfo& info);
  const TriggerSymbol* FindTriggerSymbol(const ReelEffectPreset& preset, int column, int row) const;
  void CountPaylines(const ReelEffectPreset& preset, ReelEffectInfo& info, int column, int next);
  void CountRows(const ReelEffectPreset& preset, ReelEffectInfo& info, int column, int next);
  int TotalCount(const ReelEffectInfo& info) const;
  static void Stack(TriggerInfo& trigger, const TriggerSymbol& symbol, int column, int row,
                    bool isCounting = true);
  static void CancelIfLost(TriggerInfo& trigger, const ReelEffectPreset& preset,
                           const ReelEffectInfo& info, bool isFound, int column, int next);

  Routine ShowRoutine(int presetIndex, int reelIndex, float duration);
  Routine HideRoutine(ActivatedEffect effect);
  void Hide(const ActivatedEffect& effect);
  void MakeRoom(const ActivatedEffect& effect);

  bool isStarted_ = false;  // the first reel of this spin
  bool isFirstShowing_ = true;
  int lastReelIndexOnSpin_ = -1;
  std::vector<std::vector<int>> paylineDatas_;
  std::vector<ReelEffectInfo> infos_;                     // of the presets
  std::vector<TriggerInfo> triggerPool_;                  // for the next counts
  std::map<const SceneObject*, EffectPool> effectPools_;  // by template
  std::vector<ActivatedEffect> activatedEffects_;
  std::vector<RoutineHandle> showedCoroutines_;  // of this spin
};

// On the effect object: told when it shows and goes.
class IReelEffectElement {
 public:
  virtual ~IReelEffectElement() = default;
  virtual void OnShowEffect(Ref<SceneObject> target, int presetIndex, int reelIndex) = 0;
  virtual void OnHideEffect(Ref<SceneObject> target, float duration, bool isSuccess) = 0;
};

}  // namespace slots
