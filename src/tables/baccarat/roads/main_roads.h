#pragma once
// The two roads that show the results themselves: the bead plate (Yukme) and the big road (Wonme).
#include "tables/baccarat/roads/road_board.h"

namespace client {

// A round: its winner, and marks for its pairs.
class RoundCell : public RoadCell {
  COMPONENT(RoundCell, RoadCell)
 public:
  Ref<Image> playerPair, bankerPair;
  Kavrin::Baccarat::Road resultinfo;

  std::string InWords() const override;  // P, B, T or S(uper Six); p and b for the pairs

 protected:
  // The pictures are by winner; a fourth is for Super Six.
  void ShowRound(const Kavrin::Baccarat::Road& road, const std::vector<Ref<Sprite>>& pictures);
};

// --- the bead plate: every round in the next cell, column by column

class YukmeItem : public RoundCell {
  COMPONENT(YukmeItem, RoundCell)
 public:
  std::vector<Ref<Sprite>> yukmeItemImages;
  bool IsInTop = false;

  void SetData(const Kavrin::Baccarat::Road& road);
};

class YukmeBoard : public RoadBoard {
  COMPONENT(YukmeBoard, RoadBoard)
 public:
  Ref<ScrollRect> yukmeScrollRect;
  Ref<YukmeItem> yukmeItem;
  bool IsGrid = false;

  void YukmePosProcess(const Road& road);
  virtual void Init();
  void Reset() override;
  virtual void YukmeGridProcess() {}
  int GetActiveObjCount() const { return static_cast<int>(Cells().size()); }
  float GetYukmeItemMaxWidth() { return TrackRightEdge(true); }

 protected:
  void OnEnabled() override;
  void SetUp() override;
  Ref<ScrollRect> Scroll() const override { return yukmeScrollRect; }
  Ref<RoadCell> CellTemplate() const override { return yukmeItem; }
};

class YukmeBoard_Top : public YukmeBoard {
  COMPONENT(YukmeBoard_Top, YukmeBoard)
 protected:
  void SetUp() override;
};

class YukmeBoard_Bottom : public YukmeBoard {
  COMPONENT(YukmeBoard_Bottom, YukmeBoard)
 public:
  Ref<SceneObject> yukmeGridItem;

  void YukmeGridProcess() override { DrawGrid(yukmeGridItem, rows_, 0); }

 protected:
  void SetUp() override;
};

// --- the big road: a column for each run of one winner, turning right where it has no room

class WonmeItem : public RoundCell {
  COMPONENT(WonmeItem, RoundCell)
 public:
  Ref<Text> number;  // the winning score
  std::vector<Ref<Sprite>> wonmeBackImages;
  bool IsNotNumber = false;

  void SetData(const Kavrin::Baccarat::Road& road);
};

class WonmeBoard : public RoadBoard {
  COMPONENT(WonmeBoard, RoadBoard)
 public:
  using Winner = Kavrin::Baccarat::TWIN_STATE;

  Ref<ScrollRect> wonmeScrollRect;
  Ref<WonmeItem> wonmeItem;
  bool IsGrid = false;
  std::vector<std::vector<Road>> wonmeList;  // the runs, with their ties
  Winner currWonmeType = Winner::TWIN_STATE_NONE;
  Winner currWonmeTypeWithoutTie = Winner::TWIN_STATE_NONE;
  Event<const Road&> AfterCreateItem;

  void WonmePosProcess(const Road& road);
  virtual void Init();
  void Reset() override;
  void GridRedraw() override;
  virtual void WonmeGridProcess() {}
  float GetWonmeItemMaxWidth() { return TrackRightEdge(false); }

 protected:
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void SetUp() override;
  void ShowNewest() override;
  Ref<ScrollRect> Scroll() const override { return wonmeScrollRect; }
  Ref<RoadCell> CellTemplate() const override { return wonmeItem; }
};

class WonmeBoard_Top : public WonmeBoard {
  COMPONENT(WonmeBoard_Top, WonmeBoard)
 protected:
  void SetUp() override;
};

class WonmeBoard_ScrollItem : public WonmeBoard {
  COMPONENT(WonmeBoard_ScrollItem, WonmeBoard)
 protected:
  void SetUp() override;
};

class WonmeBoard_Bottom : public WonmeBoard {
  COMPONENT(WonmeBoard_Bottom, WonmeBoard)
 public:
  Ref<SceneObject> wonmeGridItem;

  void WonmeGridProcess() override { DrawGrid(wonmeGridItem, rows_, 0); }

 protected:
  void SetUp() override;
};

// In a row of the room list.
class BaccaratWonmeBoardItem : public WonmeBoard {
  COMPONENT(BaccaratWonmeBoardItem, WonmeBoard)
 protected:
  void OnCreated() override;
};

}  // namespace client
