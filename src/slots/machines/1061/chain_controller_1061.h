#pragma once
#include "engine/ui/renderer.h"
#include "slots/framework/foundation/pools.h"
#include "slots/machines/1061/extra_info_1061.h"

namespace slots::s1061 {

// Draws a chain around a connected group of cells of the link grid.
class ChainController1061 : public Component {
  COMPONENT(ChainController1061, Component)
 public:
  // A vertex of the grid, or the cell whose lower left corner it is. The bottom row has y = 1.
  struct TilePos {
    int x = 0, y = 0;
    auto operator<=>(const TilePos&) const = default;
  };
  using Tiles = std::set<TilePos>;

  static constexpr int ROW_COUNT = kLinkRows, COLUMN_COUNT = kLinkColumns;

  float lockingTime = 0;
  Ref<LineRenderer> lineRendererReference;
  Ref<SceneObject> lineRendererPool, lineRendererTarget;
  float width = 1.28f, height = 1.02f, depth = 1;
  std::string shaderChainTile = "_TileValue", shaderFactor = "_Factor";
  float factorMax = 1.5f, factorMin = 0;

  void Initialize();  // removes all lines
  void InitializeUpgradeLine();
  void DrawLine(const std::vector<int>& lockList, bool isUpgrade);
  Routine DrawLines(std::vector<int> cells);

  static Tiles SetLineList(const std::vector<int>& cells);
  // The vertices around the group of the lowest tile of the leftmost column, clockwise.
  static std::vector<TilePos> CalculateLinePosition(const Tiles& tiles);

 protected:
  void OnCreated() override;

 private:
  static TilePos GetNextVector(const Tiles& tiles, TilePos vertex, TilePos previous);
  static void SetNumberOf(LineRenderer& line, const std::string& name, float value);

  GameObjectPool<LineRenderer> lineRendererOP;
  std::vector<Ref<LineRenderer>> activeRenderer;
  Ref<LineRenderer> upgradeRenderer;
};

}  // namespace slots::s1061
