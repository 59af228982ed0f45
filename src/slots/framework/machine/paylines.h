#pragma once
#include "slots/framework/foundation/pools.h"
#include "slots/framework/machine/paylines_data.h"
#include "slots/framework/machine/spin_result.h"

namespace slots {

// Draws winning lines over the reels, in one of several styles.
class Paylines : public Component, public IPaylinesDataSetter {
  COMPONENT(Paylines, Component)
 public:
  // Lines, markers on the winning symbols, a marker that runs along the line, or an object of its
  // own for each line.
  enum class PaylinesType { Line, Object, Railway, ObjectArray };
  enum class DirectionType { Both, LeftToRight, RightToLeft };
  // The boxes are around all symbols of the line, or only around those that win.
  enum class LineType {
    Default,
    Dotline,
    Box,
    BoxOnlyHit,
    BoxAndCenterLine,
    BoxAndCenterLineOnlyHit,
    BoxAndEdgeLine,
    BoxAndEdgeLineOnlyHit,
    BoxAndHarmonyLine,
  };
  enum class ObjectType { Default, SequentialByReel };
  enum class DelegateType { Default, OnlyUse, NotUse };  // of symbols that have a delegate
  enum class DrawOrder { Default, Position };
  struct PaylineItem {  // a cell of a line, its row from the bottom
    int column = 0, row = 0;
    bool operator==(const PaylineItem&) const = default;
  };

  static constexpr int INITIAL_POOL_SIZE = 10;

  PaylinesType paylinesType = PaylinesType::Line;
  DirectionType directionType = DirectionType::Both;  // which wins it shows
  Ref<ReelGroup> reelGroup;                           // none: that of its machine item
  Ref<SceneObject> paylinePrefab;                     // of a line, or of a marker

  LineType lineType = LineType::Default;
  bool useRootColor = false;
  Color rootColor;
  std::vector<Color> colors;  // by line index, repeating

  ObjectType objectType = ObjectType::Default;
  DelegateType delegateType = DelegateType::Default;
  std::vector<std::string> invalidIdList;  // symbols without markers
  float sequentialInterval = 0.1f;
  float railwayMoveDuration = 0.5f;
  float railwayMargin = 1;  // beside the reels, where it begins and ends
  std::vector<Ref<SceneObject>> paylineObjects;
  DrawOrder drawOrder = DrawOrder::Default;
  bool loadPreset = false;  // these two only serve the layout editor
  std::vector<Color> tempColors;

  int ReelColumns() const;
  const std::vector<PaylineItem>& GetPayline(int index) const { return paylineDatas_.at(index); }

  void SetPaylinesData(bool allWays, const std::vector<std::vector<int>>& paylineDatas) override;
  // A line that is already drawn stays as it is.
  void Draw(int paylineIndex, int hitLength, bool reversed, bool clearFirst);
  void Clear();
  void SetDrawOrder(DrawOrder order, bool force = false);
  DrawOrder GetDrawOrder() const { return drawOrder; }

 private:
  struct SymbolInfo {
    Vec3 pos;  // in the world, as the size
    Vec2 size;
    float Left() const { return pos.x - size.x / 2; }
    float Right() const { return pos.x + size.x / 2; }
  };
  struct DrawnLine {
    bool isInIdle = true;  // not shown
    std::vector<Ref<LineRenderer>> lines;
    std::vector<Ref<SceneObject>> objects;
  };

  SymbolInfo GetSymbolInfo(PaylineItem cell) const;
  PaylineItem Mirror(PaylineItem cell) const { return {ReelColumns() - 1 - cell.column, cell.row}; }
  void SetupPool();
  void SortPaylines();

  void DrawLine(int paylineIndex, int hitLength, bool reversed);
  Ref<LineRenderer> AddLine(DrawnLine& drawn, std::vector<Vec3> points, Color color);
  void DrawBox(DrawnLine& drawn, PaylineItem cell, Color color);
  void DrawHarmonyLine(int paylineIndex, int hitLength, Color color);
  void DrawObjects(int paylineIndex, int hitLength, bool reversed);
  Routine DrawObjectsByReel(int paylineIndex, std::vector<PaylineItem> cells);
  void DrawObject(DrawnLine& drawn, PaylineItem cell);
  void DrawObjectDelegateOnly(DrawnLine& drawn, const Symbol& symbol);
  void PlaceMarker(DrawnLine& drawn, const Symbol& symbol);
  void DrawObjectArray(size_t index, int hitLength);
  void DrawRailway(int paylineIndex, bool reversed);
  Routine MoveRailways();

  std::vector<std::vector<PaylineItem>> paylineDatas_;
  std::vector<DrawnLine> drawn_;  // by line
  Ref<SceneObject> poolRoot_;
  GameObjectPool<LineRenderer> paylinePool_;
  GameObjectPool<SceneObject> paylineObjectPool_;
  std::map<std::pair<int, int>, Ref<LineRenderer>> boxes_;                // by column and row
  std::map<std::pair<float, float>, Ref<SceneObject>> activatedObjects_;  // by place

  struct Railway {
    int paylineIndex;
    bool reversed;
  };
  std::vector<Railway> railways_;                     // that begin at the end of the frame
  std::set<std::array<int, 4>> activatedRailwayPos_;  // ways between two cells, shown already
};
ENUM_NAMES(Paylines::PaylinesType, Line, Object, Railway, ObjectArray)
ENUM_NAMES(Paylines::DirectionType, Both, LeftToRight, RightToLeft)
ENUM_NAMES(Paylines::LineType, Default, Dotline, Box, BoxOnlyHit, BoxAndCenterLine,
           BoxAndCenterLineOnlyHit, BoxAndEdgeLine, BoxAndEdgeLineOnlyHit, BoxAndHarmonyLine)
ENUM_NAMES(Paylines::ObjectType, Default, SequentialByReel)
ENUM_NAMES(Paylines::DelegateType, Default, OnlyUse, NotUse)
ENUM_NAMES(Paylines::DrawOrder, Default, Position)

// On the object of a line: shows one part of it, by the length of the win.
class PaylineObjectArrayElement : public Component {
  COMPONENT(PaylineObjectArrayElement, Component)
 public:
  enum class InitializeType { Manual, Children };  // the children are the parts, by rising length
  struct DisplayInfo {
    RECORD(DisplayInfo)
    int hitLength = 0;
    Ref<SceneObject> target;
  };
  struct DisplayInfoGroup {
    RECORD(DisplayInfoGroup)
    std::vector<DisplayInfo> list;
  };

  InitializeType initializeType = InitializeType::Manual;
  DisplayInfoGroup displayInfoGroup;
  int lengthOffset = 0;  // the first child is for one more

  std::vector<DisplayInfo> displayInfoList;  // run-time state

  void Initialize();
  void SetLength(int hitLength);

 protected:
  void OnCreated() override { Initialize(); }
};
ENUM_NAMES(PaylineObjectArrayElement::InitializeType, Manual, Children)

// All line displays of one grid.
class PaylinesHelper {
 public:
  explicit PaylinesHelper(std::vector<Ref<Paylines>> paylinesList)
      : paylinesList(std::move(paylinesList)) {}

  std::vector<Ref<Paylines>> paylinesList;
  Event<const SpinResult::WinInfo&> OnPaylineDrawEvent;
  Event<> OnPaylineDrawAllEvent;

  void Clear();
  void Draw(const SpinResult::WinInfo& winInfo, PaylineIgnoreType ignore, bool clearFirst = true);
  void DrawAll(const SpinResult& spinResult, PaylineIgnoreType ignore);
};

}  // namespace slots
