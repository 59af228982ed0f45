/*
 * Draws animated outlines around the locked cells of the reels. SetLineList turns the cells into
 * tiles and Trace walks their border, asking GetNextVector for each step; DrawLine then reveals
 * the outer line and, for known ring shapes, a line around each hole. The tiles in symbolPosList_
 * are shared, so they must be set before a hole is traced. Lines stay on screen in activeRenderer
 * until Initialize gives them back to the pool.
 */
#include "slots/machines/1031/chain_controller_1031.h"

#include "engine/content/assets.h"
#include "engine/ui/camera.h"
#include "engine/ui/renderer.h"
#include "slots/machines/1031/coin_manager_1031.h"
#include "slots/machines/common/common.h"

namespace slots::s1031 {

FIELDS(ChainController1031, lockingTimePerDot, lineRendererReference, lineRendererPool,
       lineRendererTarget, lockingChainSound, lockingExtraChainSound, ppCamera, width, height,
       depth, factorMin)

namespace {

// The outline of a single cell has four corners, so fewer points can't enclose anything.
constexpr size_t kFewestPoints = 4;

// Matches when all the cells are locked and none of the holes is.
struct Ring {
  std::vector<int> cells, holes;
};
// The last that matches counts.
const Ring matchTypes[] = {{{0, 1, 2, 5, 7, 10, 11, 12}, {6}},
                           {{1, 2, 3, 6, 8, 11, 12, 13}, {7}},
                           {{2, 3, 4, 7, 9, 12, 13, 14}, {8}},
                           {{0, 1, 2, 3, 5, 8, 10, 11, 12, 13}, {6}},
                           {{1, 2, 3, 4, 6, 9, 11, 12, 13, 14}, {7}},
                           {{0, 1, 2, 3, 4, 5, 9, 10, 11, 12, 13, 14}, {6}},
                           {{0, 1, 2, 3, 4, 5, 7, 9, 10, 11, 12, 13, 14}, {6, 8}}};

// Cells count row by row from the top, but tiles count y upwards, so the row is flipped. With five
// columns and three rows, cell 0 is (0, 2) and cell 11 is (1, 0).
ChainController1031::TilePos TileOf(int cell) {
  return {cell % kColumns, kRows - 1 - cell / kColumns};
}

}  // namespace

void ChainController1031::OnCreated() {
  lineRendererOP_ = GameObjectPool<LineRenderer>(lineRendererReference, lineRendererPool, 3);
}

void ChainController1031::Initialize() {
  symbolPosList_.clear();
  for (Ref<LineRenderer> line : std::exchange(activeRenderer, {})) {
    // The tween must end before the line is returned, or it would go on writing the factor of a
    // line that is in use again.
    Tween::KillOf(line);
    line->GetMaterial()->numbers["_Factor"] = factorMax;
    line->positions.clear();
    lineRendererOP_.Return(line);
  }
}

// --- outlines

std::vector<Vec3> ChainController1031::SetLineList(const std::vector<int>& locks) {
  Initialize();
  for (int cell : locks) symbolPosList_.push_back(TileOf(cell));
  if (std::optional<TilePos> start = GetStartTilePos()) return Trace(*start);
  LogInfo("startPos not find");
  return {};
}

auto ChainController1031::GetStartTilePos() const -> std::optional<TilePos> {
  if (symbolPosList_.empty()) return {};
  // The lowest tile of the leftmost column has nothing locked to its left or below, so its lower
  // left corner is sure to lie on the outer border.
  return std::ranges::min(symbolPosList_, {},
                          [](TilePos tile) { return std::pair(tile.x, tile.y); });
}

// From corner to corner with the locked cells on the right, until it is back.
std::vector<Vec3> ChainController1031::Trace(TilePos start) const {
  // No border has more than four sides per cell, so the limit only ends a walk that fails to come
  // back to its start.
  constexpr size_t kMostPoints = 4 * kCells;
  std::vector<Vec3> points;
  TilePos corner = start, step;
  do {
    // Each cell side adds a point, even along a straight edge: two cells side by side give six
    // points.
    points.emplace_back(width * static_cast<float>(corner.x), height * static_cast<float>(corner.y),
                        depth);
    step = GetNextVector(corner, step);
    corner = {corner.x + step.x, corner.y + step.y};
  } while (corner != start && points.size() < kMostPoints);
  return points;
}

// A tile has the coordinates of its lower left corner, so the tile at the corner itself is the
// upper right one of the four around it. The step follows from which of these are locked; previous
// matters only where two of them touch diagonally.
auto ChainController1031::GetNextVector(TilePos corner, TilePos previous) const -> TilePos {
  constexpr TilePos left{-1, 0}, right{1, 0}, up{0, 1}, down{0, -1}, none;
  auto isLocked = [&](int dx, int dy) {
    return LudraExtensions::Contains(symbolPosList_, TilePos{corner.x + dx, corner.y + dy});
  };
  bool upperLeft = isLocked(-1, 0), upperRight = isLocked(0, 0);
  bool lowerLeft = isLocked(-1, -1), lowerRight = isLocked(0, -1);
  // Where two cells touch at their corners, it stays with the one along which it has come.
  if (upperLeft && lowerRight && !upperRight && !lowerLeft)
    return previous == up ? right : previous == down ? left : none;
  if (upperRight && lowerLeft && !upperLeft && !lowerRight)
    return previous == right ? down : previous == left ? up : none;
  if (upperRight && !upperLeft) return up;
  if (lowerRight && !upperRight) return right;
  if (lowerLeft && !lowerRight) return down;
  return upperLeft && !lowerLeft ? left : none;
}

std::vector<int> ChainController1031::ReturnDrawLineList(const std::vector<int>& locks) {
  auto isLocked = [&](int cell) { return LudraExtensions::Contains(locks, cell); };
  std::vector<int> holes;
  // A later match replaces the holes of an earlier one. With all cells locked but 6 and 8, several
  // rings match, and the last one supplies both holes.
  for (const Ring& ring : matchTypes)
    if (std::ranges::all_of(ring.cells, isLocked) && std::ranges::none_of(ring.holes, isLocked))
      holes = ring.holes;
  return holes;
}

// --- lines

Routine ChainController1031::DrawLine(std::vector<int> locks) {
  if (ppCamera) {
    const Rect& rect = ppCamera->rect;
    LogDebug("Post Processing Camera\nrect : x {0}/y {1}/h {2}/w {3}, size : {4}", rect.x, rect.y,
             rect.height, rect.width, ppCamera->orthographicSize);
  }
  std::vector<Vec3> points = SetLineList(locks);
  if (points.size() < kFewestPoints) co_return LogInfo("someting wrong -- lineList Count <4 ");
  RoutineHandle outer = StartRoutine(Reveal(std::move(points), lockingChainSound));
  // The hole lines run beside the outer one and aren't awaited; their borders are shorter, so they
  // take less time.
  for (int hole : ReturnDrawLineList(locks)) StartRoutine(DrawLineExtra(hole));
  co_await outer;
}

Routine ChainController1031::DrawLineExtra(int hole) {
  // The hole's lower left corner lies on the inner border, and the same rule of locked cells on
  // the right leads the walk around the hole.
  std::vector<Vec3> points = Trace(TileOf(hole));
  if (points.size() < kFewestPoints) co_return LogInfo("someting wrong -- extraLineList Count <4 ");
  co_await Reveal(std::move(points), lockingExtraChainSound);
}

Routine ChainController1031::Reveal(std::vector<Vec3> points, Ref<SoundPlayer> sound) {
  constexpr float kSilentPart = 0.3f;
  auto count = static_cast<float>(points.size());
  // The time grows with the border, so each line is drawn at the same speed.
  float time = lockingTimePerDot * count;
  Ref<LineRenderer> line = activeRenderer.emplace_back(lineRendererOP_.Get());
  line->object->SetParent(lineRendererTarget);
  line->positions = std::move(points);
  Ref<Material> material = line->GetMaterial();
  material->numbers["_TileValue"] = count;
  material->numbers["_Factor"] = factorMax;
  Tween::Value(line, factorMax, factorMin, time, [material](float factor) {
    material->numbers["_Factor"] = factor;
  }).SetEase(Ease::Linear);
  // The sound covers the last 70 percent of the drawing: with 12 points at 0.1 seconds each, it
  // starts at 0.36 and stops at 1.2.
  co_await Seconds(time * kSilentPart);
  Play(sound);
  co_await Seconds(time * (1 - kSilentPart));
  Stop(sound);
}

}  // namespace slots::s1031
