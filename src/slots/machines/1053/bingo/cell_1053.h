#pragma once
#include "engine/ui/describable.h"
#include "slots/machines/1053/bingo/bingo_symbols_1053.h"

namespace slots::s1053 {
enum class CellType { Empty = 0, DirectPay = 1, MiniGame = 2, Jackpot = 4, Wheel = 8 };
ENUM_NAMES(CellType, Empty, DirectPay, MiniGame, Jackpot, Wheel)
}  // namespace slots::s1053

template <>
inline constexpr bool slots::isFlagSet<slots::s1053::CellType> = true;

namespace slots::s1053 {

enum class CellOrderType { Normal = 15, Wheel = 16, Hit = 18, WheelHit = 19, InOutro = 20 };

struct Coordinate {
  int row = 0, column = 0;
  bool operator==(const Coordinate&) const = default;
  bool IsOnBoard() const { return row >= 0 && row < ROWS && column >= 0 && column < COLS; }
  int Index() const { return row * COLS + column; }
};
inline constexpr Coordinate WHEEL_TARGET{2, 2};

// A cell of the board. Marks that land on it merge: coins add up, and a jackpot and a mini game
// displace each other. The centre cell is the wheel, whatever lands there.
class Cell1053 : public Component {
  COMPONENT(Cell1053, Component)
 public:
  using UpdateInfo = BingoSymbol1053::UpdateInfo;

  int cellIndex = 0;
  Ref<SortingGroup> sortingGroup;

  // --- from the cell group
  Ref<SceneObject> connectedReelTransform;
  Ref<DirectPayManager1053> directPayManager;
  Ref<ExtraManager1053> extraManager;

  static CellType JudgeCellType(int64_t symbolId);
  Coordinate coordinate() const { return {cellIndex / COLS, cellIndex % COLS}; }
  Vec3 Position() const { return object->Position(); }
  CellType CurrentType() const { return currentType_; }
  void SetCurrentType(CellType type);
  bool IsMarked() const { return currentType_ != CellType::Empty; }
  bool IsWheel() const { return currentType_ == CellType::Wheel; }
  Ref<BingoSymbol1053> GetBingoSymbol(CellType type) const;
  int64_t GetCoins() const;
  int GetJackpotGrade() const;  // -1: none
  int64_t CalcCoins(std::string_view symbolId) const;

  // The first replaces the cell's type, the others merge with it.
  void InitializeBingoSymbol(const UpdateInfo& update, bool isPlusDP = false);
  void UpdateBingoSymbol(CreateType createType, UpdateInfo update, bool isExtra = false);
  void HitBomb(bool isExtra, int64_t forceCoins = 0);  // without coins: those of the extras
  void SimpleUpdateBingoSymbol();
  void RemoveSymbol();
  void ClearCell();

  // A cell that has paid gets its symbol back for the next line through it.
  void SaveBingoSymbolInfo();
  void LoadBingoSymbolInfo();

  void Idle() { Tell(&BingoSymbol1053::Idle); }
  void Reward() { Tell(&BingoSymbol1053::Reward); }
  void PlusCoins() { Tell(&BingoSymbol1053::PlusCoins); }
  void Bingo();
  void NotBingo();
  void IntroFeature();
  void OutroFeature();
  void SetOrderByType(CellOrderType order);
  void Expect(bool on) { isCellExpect_ = on; }
  bool IsExpect() const { return isCellExpect_; }

  std::string ToString() const;  // for logs
  std::string InWords() const;

 protected:
  void OnCreated() override;

 private:
  static CellType TypeOf(const UpdateInfo& update);
  Ref<BingoSymbol1053> Shown() const { return GetBingoSymbol(currentType_); }
  void Tell(void (BingoSymbol1053::*operation)());
  int64_t Displace(Ref<BingoSymbol1053> symbol, CellType flag);

  Ref<BingoSymbol1053> goldSymbol_, miniGameSymbol_, wheelSymbol_;
  CellType currentType_ = CellType::Empty;
  std::optional<UpdateInfo> restoreInfo_;
  bool isCellExpect_ = false;
};

class CellGroup1053 : public Component, public Describable {
  COMPONENT(CellGroup1053, Component)
 public:
  std::vector<Ref<Cell1053>> cellList;
  Ref<ReelGroup> baseReelGroup;
  Ref<DirectPayManager1053> directPayManager;
  Ref<ExtraManager1053> extraManager;

  Ref<Cell1053> GetCell(int index) const { return ItemAt(cellList, index); }
  void LoopCell(const std::function<void(Cell1053&)>& action) const;
  void Describe(Description& out) override;

 protected:
  void OnStarted() override;
};

}  // namespace slots::s1053
