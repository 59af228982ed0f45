#pragma once
#include "slots/machines/1053/bingo/bingo_checker_1053.h"
#include "slots/machines/1053/bingo/cell_1053.h"

namespace slots::s1053 {

class BingoEffectManager1053;
struct Extra;

// FreespinEnd: the board that the player had before mega or super free spins.
enum class InitializeBingoSymbolType { Normal, FreespinEnd };

// The board. The server says what lands where; this places the marks and finds the lines.
class BingoFeature1053 : public Component {
  COMPONENT(BingoFeature1053, Component)
 public:
  // The bombs of mega free spins spread in the first four directions, those of super ones in all.
  static constexpr Coordinate DIRCTION_INFO[] = {{-1, 0},  {1, 0},  {0, -1}, {0, 1},
                                                 {-1, -1}, {-1, 1}, {1, -1}, {1, 1}};
  static constexpr auto MEGA_CHECK_DIRECTION = std::span(DIRCTION_INFO).first<4>();
  static constexpr auto SUPER_CHECK_DIRECTION = std::span(DIRCTION_INFO);

  Ref<CellGroup1053> cellGroup;
  Ref<BingoChecker1053> bingoChecker;
  Ref<BingoReward1053> bingoReward;
  Ref<BingoEffectManager1053> effectManager;
  Ref<PopupManager1053> popupManager;
  Ref<TrailManager1053> trailManager;
  Ref<DirectPayManager1053> directPayManager;
  Ref<ExtraManager1053> extraManager;
  Ref<SceneObject> bingoBoardClearEffect, bingoBoardRandomEffect, bingoBoardDimmedPanel;
  Objects bingoLineIndexPositions;
  Ref<SoundPlayer> sfxBingoBoardHit, sfxBingoBoardClear, sfxLineExpect;
  Ref<SoundPlayer> sfxRandomBingoSymbolNormal, sfxRandomBingoSymbolJackpot;
  float openBingoPopupDelayTime = 2, bingoBoardClearTime = 2;
  float randomBingoSymbolTrailDelayTime = 1.5f, refreshBingoSymbolTrailDelayTime = 1.5f;

  std::vector<Ref<Cell1053>> finalExtraTrailCellList;  // that the bombs of this spin spread to

  static bool IsWheelSymbol(int64_t id) { return Cell1053::JudgeCellType(id) == CellType::Wheel; }
  static bool IsJackpotSymbol(int64_t id) { return JackpotGradeOf(id) >= 0; }
  static bool IsMiniGameSymbol(int64_t id) {
    return Cell1053::JudgeCellType(id) == CellType::MiniGame;
  }
  static bool IsDirectPaySymbol(int64_t id) {
    return Cell1053::JudgeCellType(id) == CellType::DirectPay;
  }
  static bool IsBingoSymbol(int64_t id) {
    return IsMiniGameSymbol(id) || IsJackpotSymbol(id) || IsDirectPaySymbol(id);
  }

  Ref<Cell1053> GetCell(int index) const { return ItemAt(board_, index); }
  // A negative line bet stands for that of the direct pays.
  void InitializeBingoBoard(InitializeBingoSymbolType type, int64_t baseLineBet);
  BingoResult Inspect(int64_t lineBet);
  void ClearBingoBoard();
  Routine ClearBingoBoard(bool isEffect);
  Routine RestoreBingoBoard();
  void ActiveBingoBoard(const BingoResult& result);
  void UnactiveBingoBoard() { object->SetActive(false); }

  // --- what falls on it
  bool AppearedRandomBingoSymbol() const;
  Routine RandomBingoBoard();
  Routine SuperFreeInitBoard();
  Routine RefreshBingoBoard();
  Routine ExtraTrail(FeatureType type, std::vector<int> targetCellIndex);
  void ClearFinalExtraTrailCellList() { finalExtraTrailCellList.clear(); }

  // --- lines that lack one mark
  // Only the lines through these cells, where there is a list. False: there is no such line.
  bool ExpectLine(const BingoResult& result, const std::vector<Ref<Cell1053>>* trailTargetCellList);
  void ExpectCell(const BingoResult& result, bool isEnter);
  void ClearCellExpect();

  // --- a bingo, in this order
  Routine HitBingoBoard(BingoResult result);
  Routine BingoRewardStart(const BingoResult& result, bool isEnter);
  Routine BingoReward(const BingoResult& result);  // to the end, or to the next mini game
  Routine CloseRewardPanel();
  Routine BingoEnd();

 protected:
  void OnCreated() override;

 private:
  struct Drop {
    int cellIndex;
    int64_t id;
  };

  const Extra& CurrentExtra() const;
  Cell1053::UpdateInfo MarkOf(int64_t id) const;
  Routine DropSymbols(float delay, std::vector<Drop> drops,
                      bool (BingoFeature1053::*place)(Cell1053&, int64_t id));
  bool RandomBingoSymbol(Cell1053& cell, int64_t id);
  bool SuperFreeInitSymbol(Cell1053& cell, int64_t id);
  bool RefreshBingoSymbol(Cell1053& cell, int64_t id);
  void LightLines(const BingoResult& result);
  Vec3 LinePosition(int lineIndex) const;

  BoardCells board_;
};

}  // namespace slots::s1053
