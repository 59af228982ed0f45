#include "slots/framework/machine/paylines.h"

#include "engine/animation/tween.h"
#include "engine/ui/renderer.h"
#include "slots/framework/machine/machine_item.h"
#include "slots/framework/reels/base_reel.h"
#include "slots/framework/reels/reel_group.h"
#include "slots/framework/reels/symbols/symbol.h"

namespace slots {

FIELDS(Paylines, paylinesType, directionType, reelGroup, paylinePrefab, lineType, useRootColor,
       rootColor, colors, objectType, delegateType, invalidIdList, sequentialInterval,
       railwayMoveDuration, railwayMargin, paylineObjects, drawOrder, loadPreset, tempColors)

// --- set-up

int Paylines::ReelColumns() const { return reelGroup->Column(); }

void Paylines::SetPaylinesData(bool, const std::vector<std::vector<int>>& paylineDatas) {
  Clear();
  if (!reelGroup) reelGroup = object->GetComponentInParent<MachineItem>(true)->reelGroup();
  paylineDatas_.clear();
  for (const std::vector<int>& rows : paylineDatas) {
    std::vector<PaylineItem>& line = paylineDatas_.emplace_back();
    for (size_t column = 0; column < rows.size(); ++column)
      if (rows[column] >= 0) line.push_back({static_cast<int>(column), rows[column]});
  }
  drawn_.assign(paylineDatas_.size(), {});
  SetupPool();
}

void Paylines::SetupPool() {
  if (poolRoot_ || paylinesType == PaylinesType::ObjectArray) return;
  poolRoot_ = SceneObject::Create("Pool", object);
  if (paylinesType == PaylinesType::Line)
    paylinePool_ = GameObjectPool<LineRenderer>(poolRoot_, INITIAL_POOL_SIZE, [this] {
      Ref<SceneObject> made = Instantiate(paylinePrefab, poolRoot_);
      Ref<LineRenderer> line = made->GetComponent<LineRenderer>();
      return line ? line : made->AddComponent<LineRenderer>();
    });
  else
    paylineObjectPool_ = GameObjectPool<SceneObject>(paylinePrefab, poolRoot_,
                                                     reelGroup->Column() * reelGroup->Row());
}

void Paylines::SetDrawOrder(DrawOrder order, bool force) {
  if (!reelGroup || (!force && order == drawOrder)) return;
  drawOrder = order;
  LogDebug("Change draw order : " + EnumName(order));
  SortPaylines();
}

void Paylines::SortPaylines() {
  for (std::vector<PaylineItem>& line : paylineDatas_)
    std::ranges::stable_sort(line, {}, [this](PaylineItem cell) {
      return drawOrder == DrawOrder::Position ? GetSymbolInfo(cell).pos.x
                                              : static_cast<float>(cell.column);
    });
}

Paylines::SymbolInfo Paylines::GetSymbolInfo(PaylineItem cell) const {
  Ref<BaseReel> reel = reelGroup->GetReel(cell.column);
  // A reel has no symbols before the machine has started.
  return {.pos = reel->symbols.empty() ? reel->GetMainSymbolWoldPosition(cell.row)
                                       : reel->GetMainSymbol(cell.row)->object->Position(),
          .size = reel->symbolSize * Vec2(reel->object->LossyScale())};
}

// --- drawing in general

void Paylines::Draw(int paylineIndex, int hitLength, bool reversed, bool clearFirst) {
  if (directionType == (reversed ? DirectionType::LeftToRight : DirectionType::RightToLeft)) return;
  if (clearFirst) Clear();
  auto index = static_cast<size_t>(paylineIndex);
  if (paylinesType == PaylinesType::ObjectArray) return DrawObjectArray(index, hitLength);
  bool isRailway = paylinesType == PaylinesType::Railway;
  if (index >= drawn_.size()) {  // a win on no line
    if (isRailway) LogDebug("=== Returned : Already Exists");
    return;
  }
  if (!std::exchange(drawn_[index].isInIdle, false)) {
    if (isRailway) LogDebug("=== Returned : Not In Idle");
    return;
  }
  if (paylinesType == PaylinesType::Line) DrawLine(paylineIndex, hitLength, reversed);
  if (paylinesType == PaylinesType::Object) DrawObjects(paylineIndex, hitLength, reversed);
  if (isRailway) DrawRailway(paylineIndex, reversed);
}

void Paylines::Clear() {
  StopAllRoutines();
  for (DrawnLine& line : drawn_) {
    for (const Ref<LineRenderer>& renderer : line.lines) paylinePool_.Return(renderer);
    for (const Ref<SceneObject>& marker : line.objects) {
      Tween::KillOf(marker);
      paylineObjectPool_.Return(marker);
    }
    line = {};
  }
  boxes_.clear();
  activatedObjects_.clear();
  railways_.clear();
  activatedRailwayPos_.clear();
  if (paylinesType == PaylinesType::ObjectArray)
    for (const Ref<SceneObject>& each : paylineObjects) each->SetActive(false);
}

// --- lines

Ref<LineRenderer> Paylines::AddLine(DrawnLine& drawn, std::vector<Vec3> points, Color color) {
  Ref<LineRenderer> line = paylinePool_.Get();
  line->object->SetParent(object);
  line->positions = std::move(points);
  line->loop = false;
  line->startColor = line->endColor = color;
  drawn.lines.push_back(line);
  return line;
}

void Paylines::DrawLine(int paylineIndex, int hitLength, bool reversed) {
  auto index = static_cast<size_t>(paylineIndex);
  const std::vector<PaylineItem>& cells = paylineDatas_[index];
  DrawnLine& drawn = drawn_[index];
  if ((!useRootColor && colors.empty()) || cells.empty()) {
    drawn.isInIdle = true;
    return;
  }
  Color color = useRootColor ? rootColor : colors[index % colors.size()];
  float z = object->Position().z;

  if (lineType == LineType::Default) return DrawHarmonyLine(paylineIndex, 0, color);
  if (lineType == LineType::Dotline) {
    constexpr float kHalfLength = 0.1f;
    for (int i = 0; i + 1 < static_cast<int>(cells.size()); ++i) {
      Vec2 from = GetSymbolInfo({i, cells[i].row}).pos;
      Vec2 to = GetSymbolInfo({i + 1, cells[static_cast<size_t>(i) + 1].row}).pos;
      Vec2 middle = (from + to) * 0.5f;
      Vec2 half = (to - from) * (kHalfLength / (to - from).Length());
      AddLine(
          drawn,
          {{(middle - half).x, (middle - half).y, z}, {(middle + half).x, (middle + half).y, z}},
          color);
    }
    return;
  }

  bool isOnlyHit =
      lineType == LineType::BoxOnlyHit || lineType == LineType::BoxAndCenterLineOnlyHit ||
      lineType == LineType::BoxAndEdgeLineOnlyHit || lineType == LineType::BoxAndHarmonyLine;
  reversed = reversed && isOnlyHit;
  int length = std::clamp(isOnlyHit ? hitLength : ReelColumns(), 0, static_cast<int>(cells.size()));
  bool toEdges =
      lineType == LineType::BoxAndEdgeLine || lineType == LineType::BoxAndEdgeLineOnlyHit;
  bool isLinked = toEdges || lineType == LineType::BoxAndCenterLine ||
                  lineType == LineType::BoxAndCenterLineOnlyHit;
  for (int i = 0; i < length; ++i) {
    auto at = [&](int n) {
      PaylineItem cell = cells[n];
      return reversed ? Mirror(cell) : cell;
    };
    PaylineItem cell = at(i);
    DrawBox(drawn, cell, color);
    if (!isLinked || i == 0) continue;
    SymbolInfo from = GetSymbolInfo(at(i - 1)), to = GetSymbolInfo(cell);
    int rise = toEdges ? (cell.row > at(i - 1).row) - (cell.row < at(i - 1).row) : 0;
    float edge = static_cast<float>(rise) * to.size.y / 2;
    AddLine(drawn,
            {{reversed ? from.Left() : from.Right(), from.pos.y + edge, z},
             {reversed ? to.Right() : to.Left(), to.pos.y - edge, z}},
            color);
  }
  if (lineType == LineType::BoxAndHarmonyLine) DrawHarmonyLine(paylineIndex, hitLength, color);
}

// Lines through the same cell share its box, in the colour of the last.
void Paylines::DrawBox(DrawnLine& drawn, PaylineItem cell, Color color) {
  Ref<LineRenderer>& box = boxes_[{cell.column, cell.row}];
  if (box) {
    box->startColor = box->endColor = color;
    drawn.lines.push_back(box);
    return;
  }
  SymbolInfo symbol = GetSymbolInfo(cell);
  box = AddLine(drawn, {}, color);
  box->loop = true;
  float z = object->Position().z;
  float x = symbol.size.x / 2 - box->startWidth / 2, y = symbol.size.y / 2 - box->startWidth / 2;
  const Vec3& at = symbol.pos;
  box->positions = {{at.x - x, at.y - y, z},
                    {at.x - x, at.y + y, z},
                    {at.x + x, at.y + y, z},
                    {at.x + x, at.y - y, z}};
}

// Between the boxes of the cells that win, and from the last of them on through the centres of the
// others. Without boxes it begins at the left edge.
void Paylines::DrawHarmonyLine(int paylineIndex, int hitLength, Color color) {
  auto index = static_cast<size_t>(paylineIndex);
  const std::vector<PaylineItem>& cells = paylineDatas_[index];
  float z = object->Position().z + static_cast<float>(paylineIndex) * 0.01f;
  // Where the way between two centres leaves the box of the first: at its side, or above or below
  // it where the other is further up or down than it is away.
  auto leave = [&](PaylineItem from, PaylineItem to) {
    SymbolInfo box = GetSymbolInfo(from);
    Vec2 way = Vec2(GetSymbolInfo(to).pos) - Vec2(box.pos);
    bool isSteep = std::abs(to.row - from.row) > 1;
    float part = isSteep ? box.size.y / 2 / std::abs(way.y) : box.size.x / 2 / std::abs(way.x);
    return Vec3(box.pos.x + way.x * part, box.pos.y + way.y * part, z);
  };

  std::vector<Vec3> rest;
  for (size_t i = 0; i < cells.size(); ++i) {
    if (cells[i].column < hitLength) {
      if (i > 0)
        AddLine(drawn_[index], {leave(cells[i - 1], cells[i]), leave(cells[i], cells[i - 1])},
                color);
      continue;
    }
    SymbolInfo symbol = GetSymbolInfo(cells[i]);
    if (rest.empty())
      rest.push_back(i > 0 ? leave(cells[i - 1], cells[i]) : Vec3(symbol.Left(), symbol.pos.y, z));
    rest.emplace_back(symbol.pos.x, symbol.pos.y, z);
    if (i + 1 == cells.size()) rest.emplace_back(symbol.Right(), symbol.pos.y, z);
  }
  if (!rest.empty()) AddLine(drawn_[index], std::move(rest), color);
}

// --- markers

void Paylines::DrawObjects(int paylineIndex, int hitLength, bool reversed) {
  auto index = static_cast<size_t>(paylineIndex);
  std::vector<PaylineItem> cells = paylineDatas_[index];
  cells.resize(std::min(static_cast<size_t>(std::max(hitLength, 0)), cells.size()));
  if (reversed)
    for (PaylineItem& cell : cells) cell = Mirror(cell);
  if (objectType == ObjectType::SequentialByReel)
    StartRoutine(DrawObjectsByReel(paylineIndex, std::move(cells)));
  else
    for (PaylineItem cell : cells) DrawObject(drawn_[index], cell);
}

Routine Paylines::DrawObjectsByReel(int paylineIndex, std::vector<PaylineItem> cells) {
  for (PaylineItem cell : cells) {
    DrawObject(drawn_[paylineIndex], cell);
    co_await Seconds(sequentialInterval);
  }
}

void Paylines::DrawObject(DrawnLine& drawn, PaylineItem cell) {
  Ref<Symbol> symbol = reelGroup->GetReel(cell.column)->GetMainSymbol(cell.row);
  if (std::ranges::count(invalidIdList, symbol->id) > 0) return;
  if (delegateType == DelegateType::OnlyUse)
    DrawObjectDelegateOnly(drawn, *symbol);
  else if (delegateType == DelegateType::Default || !symbol->GetVisualDelegate())
    PlaceMarker(drawn, *symbol);
}

void Paylines::DrawObjectDelegateOnly(DrawnLine& drawn, const Symbol& symbol) {
  if (Ref<Symbol> delegate = symbol.GetVisualDelegate()) PlaceMarker(drawn, *delegate);
}

// Lines through the same symbol share its marker.
void Paylines::PlaceMarker(DrawnLine& drawn, const Symbol& symbol) {
  Vec3 at = symbol.object->Position();
  Ref<SceneObject>& marker = activatedObjects_[{at.x, at.y}];
  if (!marker) {
    marker = paylineObjectPool_.Get();
    marker->SetParent(object);
    marker->SetPosition({at.x, at.y, marker->Position().z});
  }
  drawn.objects.push_back(marker);
}

// --- running markers

void Paylines::DrawRailway(int paylineIndex, bool reversed) {
  if (railways_.empty()) StartRoutine(MoveRailways());
  railways_.push_back({paylineIndex, reversed});
}

// All lines that were drawn in this frame, side by side. Where several run the same way, one marker
// is seen.
Routine Paylines::MoveRailways() {
  co_await EndOfFrame();
  struct Run {
    std::vector<PaylineItem> cells;
    bool reversed;
    Ref<SceneObject> marker;
  };
  std::vector<Run> runs;
  for (Railway railway : std::exchange(railways_, {})) {
    auto index = static_cast<size_t>(railway.paylineIndex);
    Run run{paylineDatas_[index], railway.reversed, {}};
    if (run.cells.empty()) continue;
    if (run.reversed) std::ranges::reverse(run.cells);
    run.marker = paylineObjectPool_.Get();
    run.marker->SetActive(false);
    run.marker->SetParent(object);
    drawn_[index].objects.push_back(run.marker);
    runs.push_back(std::move(run));
  }

  int legs = ReelColumns() + 1;
  float duration = railwayMoveDuration / static_cast<float>(legs);
  for (int leg = 0; leg < legs; ++leg) {
    for (const Run& run : runs) {
      int last = static_cast<int>(run.cells.size()) - 1;
      float margin = run.reversed ? -railwayMargin : railwayMargin;
      auto at = [&](int n) {  // -1 and last + 1 are beside the reels
        Vec3 pos = GetSymbolInfo(run.cells[std::clamp(n, 0, last)]).pos;
        return Vec3(pos.x + (n < 0      ? -margin
                             : n > last ? margin
                                        : 0),
                    pos.y, run.marker->Position().z);
      };
      if (leg > last + 1) continue;
      run.marker->SetPosition(at(leg - 1));
      Tween::Move(run.marker, at(leg), duration).SetEase(Ease::Linear);
      auto cell = [&](int n) {
        return n < 0 || n > last ? PaylineItem{-1, run.reversed} : run.cells[n];
      };
      PaylineItem from = cell(leg - 1), to = cell(leg);
      if (activatedRailwayPos_.insert({from.column, from.row, to.column, to.row}).second)
        run.marker->SetActive(true);
    }
    co_await Seconds(duration);
  }
}

// --- objects of lines

FIELDS(PaylineObjectArrayElement::DisplayInfo, hitLength, target)
FIELDS(PaylineObjectArrayElement::DisplayInfoGroup, list)
FIELDS(PaylineObjectArrayElement, initializeType, displayInfoGroup, lengthOffset)

void Paylines::DrawObjectArray(size_t index, int hitLength) {
  if (index >= paylineObjects.size()) return;
  paylineObjects[index]->SetActive(true);
  if (auto element = paylineObjects[index]->GetComponent<PaylineObjectArrayElement>())
    element->SetLength(hitLength);
}

void PaylineObjectArrayElement::Initialize() {
  if (initializeType == InitializeType::Manual) {
    displayInfoList = displayInfoGroup.list;
    return;
  }
  displayInfoList.clear();
  for (SceneObject* child : object->Children())
    displayInfoList.push_back(
        {.hitLength = lengthOffset + static_cast<int>(displayInfoList.size()) + 1,
         .target = child});
}

void PaylineObjectArrayElement::SetLength(int hitLength) {
  for (const DisplayInfo& info : displayInfoList)
    info.target->SetActive(info.hitLength == hitLength);
}

// --- all displays of a grid

void PaylinesHelper::Clear() {
  for (const Ref<Paylines>& paylines : paylinesList) paylines->Clear();
}

void PaylinesHelper::Draw(const SpinResult::WinInfo& winInfo, PaylineIgnoreType ignore,
                          bool clearFirst) {
  if (IsIgnored(ignore, winInfo.feature)) return;
  OnPaylineDrawEvent(winInfo);
  for (const Ref<Paylines>& paylines : paylinesList)
    paylines->Draw(winInfo.paylineIndex, winInfo.paylineHitLength, winInfo.reversePayline,
                   clearFirst);
}

void PaylinesHelper::DrawAll(const SpinResult& spinResult, PaylineIgnoreType ignore) {
  OnPaylineDrawAllEvent();
  for (const Ref<Paylines>& paylines : paylinesList) {
    paylines->Clear();
    for (const SpinResult::WinInfo& win : spinResult.AllWins())
      if (!IsIgnored(ignore, win.feature))
        paylines->Draw(win.paylineIndex, win.paylineHitLength, win.reversePayline, false);
  }
}

}  // namespace slots
