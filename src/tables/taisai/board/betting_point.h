#pragma once
// The fifty spots of the board, and the rows that lay them out.
#include "tables/taisai/board/chips.h"

namespace client::taisai {

// What a winning spot pays.
struct BetPointResult {
  TBET_TYPE BetType{};
  int64_t GetChip = 0;  // stakes and gains of all its winners
  bool isBettingMe = false;
  std::map<std::string, GameResultWinBetInfo> WinBetInfoDic;  // by player
};

class TaisaiBettingPoint : public Component {
  COMPONENT(TaisaiBettingPoint, Component)
 public:
  TBET_TYPE BetType{};
  Ref<Image> ImgNumber;   // of sums and singles
  Ref<Text> TxtSumRatio;  // of sums
  Ref<Image> ImgDice1, ImgDice2, ImgDice3;
  std::vector<Ref<Text>> TxtArr;
  Ref<Animator> AniRoot;  // its object holds all that is seen of the spot
  Ref<SceneObject> BetRect, TotalBetRect, DoubleUpIconRect, LuckyPotRect;
  Ref<Animator> AniCheck;
  Ref<SceneObject> WinEffect;
  Ref<SceneObject> DimObj;  // of Small and Big

  ChipList SortChipList;   // the stack: the own chips, and after the betting time all
  ChipList OtherChipList;  // scattered
  Ref<TaisaiTotalBetText> TotalBetText;
  Ref<SceneObject> ChipRoot, MyChipRoot, OtherChipRoot;
  int64_t MyBettingChip = 0;
  bool IsDoublePrize = false, IsLuckyPrize = false;
  bool IsResultShowEnd = false;
  Ref<Animator> AniDoubleLucky;  // the icon of its mark
  int64_t TotalChip = 0;         // of all bets that are drawn
  std::map<std::string, int64_t> PlayerBetInfoDic;

  void CreateChipRoot(Ref<SceneObject> betTypeChipRoot);
  void Clear();
  void OnClickBettingPoint();
  void DimOpposite(bool isDimmed);  // Small and Big exclude each other

  // --- looks
  void InitBetPoint();
  void MyBettingPoint();
  void MyPrizeBetPoint();
  void PlayBetAnimation(std::string aniName);
  void DoubleChance(bool isMyPrize);
  void LuckyChance(bool isMyPrize);
  void AddIcon(std::string_view state);

  // --- chips. With isSort they join the stack, else they fly in from startPosition.
  void AddBettingChip(const std::string& pid, int64_t chipValue, Vec3 startPosition, bool isSort,
                      bool isShowText, bool isRebet);
  static ChipCounts CreateChipCount(int64_t chip);
  void CheckChangeChip(ChipList& chipList, int64_t totalChip, bool isAddAni);
  void SortChip();
  void RemoveBettingChip(const std::string& pid, int64_t removeChip, int64_t resultChips,
                         bool isMyChip);
  void ResetOtherPlayer(const std::string& pid);
  void ResetMyBetting();

  // --- the result
  void PrizeBettingPoint(bool isMyPrize);
  void FailBettingPoint();
  void ShowResultChip(std::optional<BetPointResult> result);  // none: it pays nothing
  void SetTransform(Ref<SceneObject> parent);
  void RecoveryTransform();

  std::string Name() const;     // "Sum 9"
  std::string InWords() const;  // with its stakes and marks

 private:
  void SetLook(Color numberColor, Color textColor, const std::vector<Ref<Sprite>>& faces);
  static std::vector<int64_t> ChipValuesOf(int64_t amount);
  static Ref<TaisaiChip> NewChip(Ref<SceneObject> parent, int64_t unit, bool isAddAni);
  void ScatterChip(int64_t unit, Vec3 startPosition);
  void TakeOtherChips(int64_t amount);
  void RemoveIcons();
  Routine CorMoveResultChip(std::optional<BetPointResult> result);
  Routine CollectStakes();
  Routine PayWinners(BetPointResult result);
  void ReturnPayouts();

  std::vector<ChipList> resultWinChipList;  // one stack for each winner
  std::vector<Ref<SceneObject>> icons_;     // a spot can be both doubled and lucky
};

class TaisaiBettingRow : public Component, public Describable {
  COMPONENT(TaisaiBettingRow, Component)
 public:
  Ref<TaisaiBettingPoint> BettingObject;  // the first spot, of which the others are copies
  std::vector<Ref<TaisaiBettingPoint>> BettingPointList;
  bool IsInit = false;

  virtual void Init() {}
  void Describe(Description& out) override;

 protected:
  void LayOutCopies(TBET_TYPE first, int count, float step);
};

// Small, Big, doubles and triples, as the scene places them.
class TaisaiBettingRow1 : public TaisaiBettingRow {
  COMPONENT(TaisaiBettingRow1, TaisaiBettingRow)
 public:
  void Init() override;
};

class TaisaiBettingRow2 : public TaisaiBettingRow {
  COMPONENT(TaisaiBettingRow2, TaisaiBettingRow)
 public:
  static constexpr int BetObjCount = 14;
  void Init() override { LayOutCopies(TBET_TYPE_Sum4, BetObjCount, 76); }
};

class TaisaiBettingRow3 : public TaisaiBettingRow {
  COMPONENT(TaisaiBettingRow3, TaisaiBettingRow)
 public:
  static constexpr int BetObjCount = 15;
  void Init() override { LayOutCopies(TBET_TYPE_TwoKind12, BetObjCount, 67); }
};

class TaisaiBettingRow4 : public TaisaiBettingRow {
  COMPONENT(TaisaiBettingRow4, TaisaiBettingRow)
 public:
  static constexpr int BetObjCount = 6;
  void Init() override { LayOutCopies(TBET_TYPE_One, BetObjCount, 176); }
};

}  // namespace client::taisai
