#pragma once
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
    RoutineHandle Coroutine;  // that hides it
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
  ReelEffectPreset& GetPreset(int index) { return presets.at(static_cast<size_t>(index)); }
  void Enable(int presetIndex);
  void Disable(int presetIndex);
  void DisableColumn(int presetIndex, const std::vector<int>& targetColumns);
  void EnableColumn(int presetIndex);
  void DisableColumnBySimbolID(std::string_view symbolID, const std::vector<int>& targetColumns);
  void EnableColumnBySymbolID(std::string_view symbolID);

  void Show(int presetIndex, int reelIndex);
  RoutineHandle ShowWithDuration(int presetIndex, int reelIndex, float duration);
  void HideAll(bool immediately = false);
  void StopAll();
  void OnForceStop();

  // Cells of a reel that count; and, told once, those of a count that has just ended.
  std::vector<TriggeredInfo> GetTriggeredSymbols(int reelIndex) const;
  std::vector<TriggeredInfo> GetCanceledSymbols(int reelIndex);
  int GetLevelIndex(int presetIndex) const;
  int GetStepIndex(int presetIndex);
  int GetFirstReelIndexOnSpin() const;
  int GetLastReelIndexOnSpin() const;
  int GetNextReelIndexOnSpinning(int reelIndex) const;

  void SetPaylinesData(bool allWays, const std::vector<std::vector<int>>& paylineDatas) override;

 protected:
  void OnStarted() override;
  void OnDestroyed() override;
};

// On the effect object: told when it shows and goes.
class IReelEffectElement {
 public:
  virtual ~IReelEffectElement() = default;
  virtual void OnShowEffect(Ref<SceneObject> target, int presetIndex, int reelIndex) = 0;
  virtual void OnHideEffect(Ref<SceneObject> target, float duration, bool isSuccess) = 0;
};

}  // namespace slots
