#pragma once
// The three roads that are derived from the big road. Each compares its runs with those one, two or
// three columns before: red where the shoe repeats itself, blue where it doesn't.
#include "tables/baccarat/roads/road_board.h"

namespace client {

enum class CHINATYPE : int { BLUE, RED, NONE };

class ChinaItem : public RoadCell {
  COMPONENT(ChinaItem, RoadCell)
 public:
  std::vector<Ref<Sprite>> chinaItemImages;  // by CHINATYPE
  CHINATYPE type = CHINATYPE::NONE;

  virtual void SetData(CHINATYPE colour);
  std::string InWords() const override { return type == CHINATYPE::RED ? "r" : "b"; }
};
class ChinaItem1st : public ChinaItem {
  COMPONENT(ChinaItem1st, ChinaItem)
};
class ChinaItem2nd : public ChinaItem {
  COMPONENT(ChinaItem2nd, ChinaItem)
};
class ChinaItem3rd : public ChinaItem {
  COMPONENT(ChinaItem3rd, ChinaItem)
};

class ChinaFortune : public RoadBoard {
  COMPONENT(ChinaFortune, RoadBoard)
 public:
  using Winner = Kavrin::Baccarat::TWIN_STATE;

  Ref<ScoreBoardManager> baseData;
  Ref<ScrollRect> chinaScrollRect;
  Ref<ChinaItem> chinaItem;
  Ref<SceneObject> chinaGridItem;
  const int startColumnIndex;                     // how many columns back it looks
  std::vector<std::vector<CHINATYPE>> chinaList;  // its runs
  // The road, the last winner, and the colour of the next cell if he wins again and if he doesn't.
  Event<const Class*, Winner, CHINATYPE, CHINATYPE> AfterGuessProcess;

  void ChinaPosProcess(const Road& road);  // which the big road has just placed
  void Reset() override;
  void ChinaGridProcess() { DrawGrid(chinaGridItem, GridHeightMax, 1); }
  float GetChinaItemMaxWidth() { return TrackRightEdge(false); }

 protected:
  static constexpr int GridHeightMax = 3;

  explicit ChinaFortune(int distance);
  void OnEnabled() override;
  void SetUp() override;
  Ref<ScrollRect> Scroll() const override { return chinaScrollRect; }
  Ref<RoadCell> CellTemplate() const override { return chinaItem; }

 private:
  bool GuessProcess();
  void CreateItem(CHINATYPE colour);

  Winner currChinaType = Winner::TWIN_STATE_NONE;
  CHINATYPE guessNextRow = CHINATYPE::NONE, guessNextColumn = CHINATYPE::NONE;
};

class ChinaFortune1st : public ChinaFortune {
  COMPONENT(ChinaFortune1st, ChinaFortune)
 public:
  ChinaFortune1st() : ChinaFortune(1) {}
};
class ChinaFortune2nd : public ChinaFortune {
  COMPONENT(ChinaFortune2nd, ChinaFortune)
 public:
  ChinaFortune2nd() : ChinaFortune(2) {}
};
class ChinaFortune3rd : public ChinaFortune {
  COMPONENT(ChinaFortune3rd, ChinaFortune)
 public:
  ChinaFortune3rd() : ChinaFortune(3) {}
};

// The cells that a win of the Player, and one of the Banker, would add to the three roads.
class ChinaFortunePreview : public Component, public Describable {
  COMPONENT(ChinaFortunePreview, Component)
 public:
  Ref<ChinaFortune> china1st, china2nd, china3rd;  // found on its object
  Ref<ChinaItem> p_china1stItem, p_china2ndItem, p_china3rdItem;
  Ref<ChinaItem> b_china1stItem, b_china2ndItem, b_china3rdItem;

  void GuessProcess(const Class* road, ChinaFortune::Winner currType, CHINATYPE guessNextRow,
                    CHINATYPE guessNextColumn);

  void Describe(Description& out) override;

 protected:
  void OnCreated() override;
  void OnEnabled() override;

 private:
  void HideCells();  // a new shoe foretells nothing yet
};

}  // namespace client
