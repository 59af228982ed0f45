/*
 * Draws one closed line around a group of cells. DrawLine turns the cells into tiles, walks along
 * their edge vertex by vertex and copies the vertices into a renderer from the pool. That renderer
 * stays in activeRenderer or upgradeRenderer until Initialize or InitializeUpgradeLine gives it
 * back.
 */
#include "slots/machines/1061/chain_controller_1061.h"

#include "engine/content/assets.h"

namespace slots::s1061 {

FIELDS(ChainController1061, lockingTime, lineRendererReference, lineRendererPool,
       lineRendererTarget, width, height, depth, shaderChainTile, shaderFactor, factorMax,
       factorMin)

void ChainController1061::OnCreated() {
  lineRendererOP = GameObjectPool<LineRenderer>(lineRendererReference, lineRendererPool, 20);
}

void ChainController1061::SetNumberOf(LineRenderer& line, const std::string& name, float value) {
  if (Ref<Material> material = line.GetMaterial()) material->numbers[name] = value;
}

void ChainController1061::Initialize() {
  // The exchange empties the member before the loop, so no returned renderer stays listed as
  // active.
  for (const Ref<LineRenderer>& line : std::exchange(activeRenderer, {})) {
    SetNumberOf(*line, shaderFactor, factorMax);
    line->positions.clear();
    lineRendererOP.Return(line);
  }
  InitializeUpgradeLine();
}

void ChainController1061::InitializeUpgradeLine() {
  lineRendererOP.Return(std::exchange(upgradeRenderer, {}));
}

Routine ChainController1061::DrawLines(std::vector<int> cells) {
  Initialize();
  DrawLine(cells, false);
  co_await Seconds(lockingTime);
}

void ChainController1061::DrawLine(const std::vector<int>& lockList, bool isUpgrade) {
  std::vector<TilePos> outline = CalculateLinePosition(SetLineList(lockList));
  // One cell already has four vertices, so this is the case of an empty list. It returns before
  // the old upgrade line is removed, which therefore stays.
  if (outline.size() < 4) return LogWarning("someting wrong -- lineList Count <4 ");
  if (isUpgrade) InitializeUpgradeLine();
  Ref<LineRenderer> line = lineRendererOP.Get();
  line->object->SetParent(lineRendererTarget);
  line->positions.clear();
  for (auto [x, y] : outline)
    line->positions.push_back(
        {width * static_cast<float>(x), height * static_cast<float>(y), depth});
  // A vertex is stored for each unit step, straight stretches included, so the count equals the
  // edge length: 4 for one cell, 6 for two neighbours.
  SetNumberOf(*line, shaderChainTile, static_cast<float>(outline.size()));
  SetNumberOf(*line, shaderFactor, factorMin);
  if (isUpgrade)
    upgradeRenderer = line;
  else
    activeRenderer.push_back(line);
}

// --- the outline

auto ChainController1061::SetLineList(const std::vector<int>& cells) -> Tiles {
  Tiles tiles;
  // Cell 7 becomes x = 2 and y = 8 - 1 = 7. Duplicates merge in the set.
  for (int cell : cells) tiles.insert({cell % COLUMN_COUNT, ROW_COUNT - cell / COLUMN_COUNT});
  return tiles;
}

auto ChainController1061::CalculateLinePosition(const Tiles& tiles) -> std::vector<TilePos> {
  std::vector<TilePos> outline;
  if (tiles.empty()) return outline;
  // The first tile has none to its left or below it, so its lower left corner is on the edge and
  // the walk starts upwards.
  TilePos vertex = *tiles.begin(), direction;
  do {
    outline.push_back(vertex);
    direction = GetNextVector(tiles, vertex, direction);
    vertex = {vertex.x + direction.x, vertex.y + direction.y};
  } while (vertex != outline.front() && direction != TilePos());
  return outline;
}

// Goes on with a tile to its right and none to its left. Where two tiles touch at a corner only,
// it turns right and so stays with the tile that it came along.
auto ChainController1061::GetNextVector(const Tiles& tiles, TilePos vertex, TilePos previous)
    -> TilePos {
  auto [x, y] = vertex;
  bool upperLeft = tiles.contains({x - 1, y}), upperRight = tiles.contains({x, y});
  bool lowerLeft = tiles.contains({x - 1, y - 1}), lowerRight = tiles.contains({x, y - 1});
  // Either all four tiles agree and there is no edge to follow, or two touch diagonally. Then
  // going up, (0, 1), becomes going right, (1, 0).
  if (upperLeft == lowerRight && upperRight == lowerLeft)
    return upperLeft == upperRight ? TilePos() : TilePos{previous.y, -previous.x};
  // With the diagonal case gone, these tests exclude one another. Around a single tile they give
  // up, right, down and left.
  if (upperRight && !upperLeft) return {0, 1};
  if (lowerRight && !upperRight) return {1, 0};
  if (lowerLeft && !lowerRight) return {0, -1};
  return {-1, 0};
}

}  // namespace slots::s1061
