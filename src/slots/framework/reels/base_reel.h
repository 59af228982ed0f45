#pragma once
#include "engine/animation/curve.h"
#include "slots/framework/reels/strips/reel_strip.h"

namespace slots {

// A column of symbols over a strip, and the loop of its states. Its list of symbols holds the
// visible rows and, half below and half above them, buffer symbols; index 0 is the lowest. A sticky
// symbol is a separate object over a cell and stays where it is.
class BaseReel : public Component, public ISlotMachineListener {
  COMPONENT(BaseReel, Component)
 public:
  enum class InitializeType { None, OnSlotMachineAwake, OnSlotMachineStart };
  using IDConverterDelegate = std::function<std::string(BaseReel&, const std::string& id)>;

  InitializeType autoInitialize = InitializeType::OnSlotMachineStart;
  Ref<SymbolPool> symbolPool;
  Vec2 symbolSize{1.5f, 1};
  int mainSymbolsLength = 1;  // visible rows
  int subSymbolsLength = 2;   // buffer symbols, always an even number
  float stickyLocalZ = -1;

  Event<ReelState> OnStateStart;
  Event<ReelState> OnStateEnd;
  Event<Ref<Symbol>, SymbolVisualType, bool> OnSymbolVisualActivationChange;
  Event<Ref<Symbol>, int> OnSymbolAdded;  // with its position on the strip

  // --- run-time state
  ReelStrip reelStrip;
  ReelState CurrentState = ReelState::Idle;
  int StopIndexOnReelStrip = 0;
  bool pause = false;
  bool delayStateTransition = false;
  bool StartFlag = false, StopFlag = false;
  bool keepSpinning = false;  // holds back a stop request
  float OverTime = 0;  // seconds by which the stop came late; its landing is that much shorter
  int NudgeCount = 0;
  int PassStripCount = 0;  // extra strip positions that pass before it lands
  float timeRate = 1;      // speed of its motion
  std::vector<Ref<Symbol>> symbols;
  std::map<int, Ref<Symbol>> stickySymbols;

  int SubSymbolsHalfLength() const { return subSymbolsLength / 2; }
  int AllSymbolsLength() const { return mainSymbolsLength + subSymbolsLength; }
  bool IsBusy() const { return CurrentState != ReelState::Idle; }
  bool IsSpinning() const {
    return CurrentState == ReelState::Wind || CurrentState == ReelState::Spin;
  }

  void Initialize();  // once: makes the symbols from the strip and starts the loop

  // --- spinning
  virtual void StartSpin();  // only when it is idle
  void StopSpin(int stopIndexOnReelStrip, int nudgeCount = 0, float overTime = 0);
  void InterrupState(ReelState nextState);  // follows the current one
  void SetNudgeCount(int count) { NudgeCount = count; }
  void SetPassStripCount(int count) { PassStripCount = count; }
  void ClearPassStripCount() { PassStripCount = 0; }
  void SetTimeSpeedRate(float rate) { timeRate = rate; }
  float GetDeltaTime() const;  // 0 during a pause
  float GetSmoothDeltaTime() const;
  // Moves all symbols by a distance.
  virtual Routine MoveReel(float movePos, float duration, Curve curve) = 0;
  virtual void Next();  // one step up the strip: the symbols move down
  virtual void Prev();

  // --- symbols. Rows count from the bottom, indexes are those of the whole list.
  Ref<Symbol> GetSymbol(int index, bool includeStickySymbol = false) const;
  Ref<Symbol> GetMainSymbol(int row, bool includeStickySymbol = false) const;
  int CalculateMainIndex(int row) const { return row + SubSymbolsHalfLength(); }
  bool ContainsSymbol(std::string_view id, bool includeStickySymbol = false) const;
  bool ContainsMainSymbol(std::string_view id, bool includeStickySymbol = false) const;
  bool IsSubIndex(int index) const { return !IsMainSymbol(index); }
  bool IsMainSymbol(int index) const {
    return index >= SubSymbolsHalfLength() && index < AllSymbolsLength() - SubSymbolsHalfLength();
  }
  virtual Ref<Symbol> AddSymbol(int reelStripIndex, std::string_view id, std::string_view value,
                                bool addToFirst);
  Ref<Symbol> AddSymbol(int reelStripIndex, Ref<Symbol> symbol, bool addToFirst);
  // A new symbol in place of the old one, which goes back to the pool.
  Ref<Symbol> ChangeSymbol(int index, std::string_view id);
  Ref<Symbol> ChangeSymbol(int index, Ref<Symbol> symbol);
  Ref<Symbol> ChangeMainSymbol(int row, std::string_view id);
  Ref<Symbol> ChangeMainSymbol(int row, Ref<Symbol> symbol);
  Ref<Symbol> CreateSymbol(std::string_view id);
  bool DestorySymbol(Ref<Symbol> symbol);  // false: the pool has not taken it back
  void RemoveSymbol(Ref<Symbol> symbol);

  // Maps each id before a symbol is made for it.
  IDConverterDelegate idConverter;
  void SetIDConverter(IDConverterDelegate converter) { idConverter = std::move(converter); }
  const IDConverterDelegate& GetIDConverter() const { return idConverter; }
  void ClearIDConverter() { idConverter = nullptr; }

  // The position of the symbol that Next adds, and of the one from which a landing begins.
  int GetNewSymbolIndex(int stripIndex) const {
    return stripIndex + mainSymbolsLength + SubSymbolsHalfLength() - 1;
  }
  int GetSlowdownStripIndex() const { return StopIndexOnReelStrip - AllSymbolsLength() + 1; }
  virtual float GetSymbolLocalPositionY(int index) const;
  virtual Vec3 GetMainSymbolWoldPosition(int row) const;

  // --- sticky symbols: of the id that is there, or of another; there, or at a place in the world
  Ref<Symbol> AddStickySymbol(int index);
  Ref<Symbol> AddStickySymbol(int index, std::string_view id);
  Ref<Symbol> AddStickySymbol(int index, std::string_view id, float x, float y);
  Ref<Symbol> AddStickySymbol(int index, Ref<Symbol> symbol, float x, float y);
  Ref<Symbol> AddStickyMainSymbol(int row) { return AddStickySymbol(CalculateMainIndex(row)); }
  Ref<Symbol> AddStickyMainSymbol(int row, std::string_view id) {
    return AddStickySymbol(CalculateMainIndex(row), id);
  }
  Ref<Symbol> AddStickyMainSymbol(int row, std::string_view id, float x, float y) {
    return AddStickySymbol(CalculateMainIndex(row), id, x, y);
  }
  Ref<Symbol> AddStickyMainSymbol(int row, Ref<Symbol> symbol, float x, float y) {
    return AddStickySymbol(CalculateMainIndex(row), symbol, x, y);
  }
  void RemoveStickySymbol(int index, bool destroy = true);
  void RemoveStickyMainSymbol(int row, bool destroy = true) {
    RemoveStickySymbol(CalculateMainIndex(row), destroy);
  }
  void RemoveAllStickySymbols(bool destroy = true);
  bool ContainsStickySymbols() const { return !stickySymbols.empty(); }
  bool IsStickySymbol(int index) const { return stickySymbols.contains(index); }
  bool IsStickyMainSymbol(int row) const { return IsStickySymbol(CalculateMainIndex(row)); }

  // --- looks. Index -1: each symbol keeps its own. Symbols that show one of the excepted looks
  // with that index are left alone.
  void SetVisualSymbols(int startIndex, int endIndex, SymbolVisualType visualType, int visualIndex,
                        bool mainOnly, bool includeStickySymbol,
                        std::span<const SymbolVisualType> exceptTypes = {});
  void SetVisualAllSymbols(SymbolVisualType visualType, int visualIndex = 0,
                           bool includeStickySymbol = false,
                           std::span<const SymbolVisualType> exceptTypes = {});
  void SetVisualAllMainSymbols(SymbolVisualType visualType, int visualIndex = 0,
                               bool includeStickySymbol = false,
                               std::span<const SymbolVisualType> exceptTypes = {});
  void SetVisualAllSubSymbols(SymbolVisualType visualType, int visualIndex = 0,
                              bool includeStickySymbol = false,
                              std::span<const SymbolVisualType> exceptTypes = {});

  void OnSlotMachineAwake() override;
  void OnSlotMachineStart() override;

 protected:
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;

  // The routine of each state; the next one begins when it ends.
  virtual Routine OnIdleState() = 0;
  virtual Routine OnWindState() = 0;
  virtual Routine OnSpinState() = 0;
  virtual Routine OnSlowdownState() = 0;
  virtual Routine OnBounceState() = 0;
  virtual Routine OnNudgeState() = 0;
  virtual Routine OnStopState() = 0;

 private:
  void SetupDefaultVariables();
  void SetupSymbols();
  void StartStateLoop();
  Routine StateLoop();
  Routine Run(ReelState state);
  void PutBack(Ref<Symbol> symbol);
  void DispatchSymolVisualActivationChange(Ref<Symbol> symbol, SymbolVisualType visualType,
                                           bool active);

  bool isInitialize_ = false;
  std::optional<ReelState> interruptibleState_;
  RoutineHandle stateLoop_;
};
ENUM_NAMES(BaseReel::InitializeType, None, OnSlotMachineAwake, OnSlotMachineStart)

}  // namespace slots
