/*
 * Moves one reel through a spin. SetReelStrips lays out the cells, StartReelGame starts the
 * wind-up, and each UpdateReelStrips call moves the cells and then brings at most one round to the
 * other end. SelectSymbolIndex must have filled selectReel before StopReelGame, which lets that
 * queue replace the running strip. Once it is empty the reel lands, springs back (or shakes, if
 * classic) and rests, telling OnSendMessage on the way. Cells are found by their place in
 * currentReel, top first, so baseLine and middleLine hold good whatever has passed through.
 */
#include "slots/legacy/reels/reel_strips.h"

#include "slots/legacy/hub/hub.h"

namespace client::legacy {

FIELDS(ReelStripsSprite, extendReelType, moveDirection, updateMethod, reelSize, extendSize,
       maxSpeed, acceleration, stopMaxSpeed, moveReelSpeed, moveUpAndDownReelSpeed, shakingSize,
       endShakingTime, endShakingUpTime, shakeDuration, shakeAmount, shakeMin, shakeDecrease,
       decreaseFactor, classicGameBlankSymbol, OnSendMessage, currentCurve, stopMinSpeed,
       startAcceleration, stopAcceleration, scaleValue, scaleTime, effectOutToFront,
       scoreOutToFront, showBound)

// --- a cell -------------------------------------------------------------------------------------

ReelSprite::ReelSprite(int stripIndex, int symbolIndex, Ref<SceneObject> parent)
    : symbol(SymbolManagerSprite::Instance().CreateSymbol(symbolIndex)),
      StripIndex(stripIndex),
      SymbolIndex(symbolIndex) {
  symbol->SetParent(parent);
}

// The scene object stays and takes on another symbol. A running reel thus creates no symbols;
// MakeCells does that when the strip is set.
void ReelSprite::ChangeReel(int stripIndex, int symbolIndex) {
  StripIndex = stripIndex;
  SymbolIndex = symbolIndex;
  symbol->ChangeSymbol(symbolIndex, false, false, false);
}

void ReelSprite::AddChild(Ref<SceneObject> overlay, bool usePosition) {
  RemoveChild();  // one that is forgotten would ride on the cell for ever
  child = overlay;
  // Marks the overlay as belonging to this spin, so Recycle leaves it on while the reel is ending.
  // StartReelGame turns the mark to old for the next spin.
  isChildOld = false;
  if (usePosition) overlay->SetPosition(symbol->GetPosition());
  overlay->SetParent(symbol->object, true);
}
void ReelSprite::RemoveChild() {
  if (child) std::exchange(child, {})->Destroy();
}

void ReelSprite::PlayAward(int64_t score) {
  symbol->PlayPayBox(true);
  // A score of exactly 1 lights the pay box without showing a number.
  if (score > 1) symbol->ShowScore(score);
}
void ReelSprite::StopAward() {
  symbol->ShowScore(true);
  // A theme may build reels before the server has described the machine.
  const Held<SlotInfoGameInit>& machine = Hub().Model().gameInitInfo;
  if (!machine || !machine->IsSpecialSymbol(SymbolIndex)) symbol->PlayPayBox(false);
}
void ReelSprite::StopEventAll() {
  StopSymbol();
  StopAward();
  StopEvent();
}
void ReelSprite::PlayScatter(bool animation, bool effect, bool rot) {
  symbol->PlayScatter(animation, effect, rot);
}

// --- layout -------------------------------------------------------------------------------------

void ReelStripsSprite::SetExtendSize() {
  isClassic_ = UseFunc(Flag::CLASSIC);
  if (isClassic_) extendSize = 8;
  if (UseFunc(Flag::SLIDEREEL)) {
    extendReelType = ExtendReelType::Up;
    extendSize = 11;
  }
}

void ReelStripsSprite::SetReelStrips(std::vector<int> strips) {
  reelStrips = std::move(strips);
  SetExtendSize();
  reelState = UnitReelState::REEL_STOP;
  movePerSecond = 0;
  const bool isUp = extendReelType == ExtendReelType::Up;
  totalSize = reelSize + extendSize;
  baseLine = isUp ? extendSize - 1 : (extendSize + 1) / 2;
  middleLine = isUp ? totalSize - 2 : totalSize / 2;

  symbolHeight = SymbolStartPosition != 0 ? SymbolStartPosition
                                          : SymbolManagerSprite::Instance().GetSymbolSize(0);
  float y = symbolStartPositionY - symbolHeight * ((extendSize - 2) / 2 + 4) + symbolHeight / 2;
  object->SetLocalPosition({object->LocalPosition().x, y, object->Position().z});
  // The resting height of the middle cell, against which all later crossings are measured. With 9
  // cells 140 high it is 140 * (1 + 3) = 560 above the object: the bottom cell starts at the
  // object, and cell 4 is four cells higher.
  removeBoundCenter = object->Position().y + symbolHeight * (totalSize % 2 + extendSize / 2);

  // Strictly longer, because MakeCells reads positions totalSize down to 1. Nine cells need a
  // strip of at least ten. A shorter strip leaves the cells as they were.
  if (std::ssize(reelStrips) > totalSize)
    MakeCells();
  else
    zqDebug::LogError("ReelStrips length is small than total size.");
  if (currentReel.empty()) return;
  for (int line = 0; line < reelSize; ++line) PlaySymbol(line, 0);
}

void ReelStripsSprite::MakeCells() {
  for (const ReelSprite& cell : currentReel) cell.symbol->object->Destroy();
  currentReel.clear();
  // Filled from the bottom up, each cell going in above the last, so the top cell ends with
  // position 1 and the bottom one with totalSize.
  for (int position = totalSize; position > 0; --position)
    InsertFirstReel(ReelSprite(position, reelStrips[position], object));
  InitReelPosition(0);
}

// Hands the cell over without destroying its symbol; the caller has to insert it again or dispose
// of it.
ReelSprite ReelStripsSprite::RemoveFirstReel() {
  ReelSprite cell = GetFirstReel();
  currentReel.pop_front();
  return cell;
}
ReelSprite ReelStripsSprite::RemoveLastReel() {
  ReelSprite cell = GetLastReel();
  currentReel.pop_back();
  return cell;
}

// Above the neighbour for side 1, below it for -1.
void ReelStripsSprite::PlaceBeside(const ReelSprite& cell, const ReelSprite* neighbour, int side) {
  SymbolSprite& view = *cell.symbol;
  view.SymbolHeight = SymbolManagerSprite::Instance().GetSymbolSize(cell.SymbolIndex);
  const int half = view.SymbolHeight / 2;
  // Centres lie half of each cell apart: a cell 140 high next to one of 100 is placed 50 + 70 =
  // 120 away. The exchange also stores this cell's half for the next insertion.
  const float distance = side * (std::exchange(insertSymbolHeightTemp, half) + half);
  view.SetPosition(neighbour ? neighbour->symbol->GetPosition() + Vec3{0, distance, 0}
                             : object->Position());
}
void ReelStripsSprite::InsertFirstReel(ReelSprite cell) {
  PlaceBeside(cell, currentReel.empty() ? nullptr : &currentReel.front(), 1);
  currentReel.push_front(cell);
}
void ReelStripsSprite::InsertLastReel(ReelSprite cell) {
  PlaceBeside(cell, currentReel.empty() ? nullptr : &currentReel.back(), -1);
  currentReel.push_back(cell);
}

// Puts the cells back on exact places, which removes the overshoot that frame steps leave. A
// positive offset lowers the whole reel.
void ReelStripsSprite::InitReelPosition(float offset) {
  const int count = static_cast<int>(currentReel.size());
  const float centre = removeBoundCenter - offset;
  if (extendReelType == ExtendReelType::Up) {
    for (int i = 0; i < count; ++i)
      GetReel(i).symbol->SetPosY(centre + symbolHeight * (extendSize + 1 - i));
    return;
  }
  // The middle cell is on the centre line; the others stack by their own heights.
  auto half = [&](int i) { return GetReel(i).symbol->SymbolHeight / 2; };
  // Goes up from the middle cell, then down from it. The middle is set twice, to the same height.
  for (int step : {-1, 1}) {
    float y = centre;
    for (int i = count / 2; i >= 0 && i < count; i += step) {
      if (i != count / 2) y -= step * (half(i - step) + half(i));
      GetReel(i).symbol->SetPosY(y);
      GetReel(i).symbol->SetName(std::to_string(i));
    }
  }
}

void ReelStripsSprite::InitReelDefaultPosition() {
  reelStripsDefaultPositionList.clear();
  for (const ReelSprite& cell : currentReel)
    reelStripsDefaultPositionList.push_back(cell.symbol->object->LocalPosition());
}

// Puts the cells back where InitReelDefaultPosition last recorded them. The smaller count is used
// because the reel may have been rebuilt with another number of cells since.
void ReelStripsSprite::OnEnabled() {
  for (size_t i = 0; i < std::min(currentReel.size(), reelStripsDefaultPositionList.size()); ++i)
    currentReel[i].symbol->object->SetLocalPosition(reelStripsDefaultPositionList[i]);
}

// Wraps in both directions: on a strip of 20, -1 gives 19 and 20 gives 0. The second modulo is
// needed because % keeps the sign of a negative index.
int ReelStripsSprite::GetStripIndex(int index) const {
  const int length = static_cast<int>(reelStrips.size());
  return length == 0 ? 0 : (index % length + length) % length;
}

// --- motion -------------------------------------------------------------------------------------

void ReelStripsSprite::StartReelGame() {
  for (ReelSprite& cell : currentReel) cell.isChildOld = true;
  reelState = UnitReelState::REEL_START;
  totalMoveTime = 0;
  // Cleared before the routine starts, since UpdateEachFrame ends as soon as it finds this true.
  isReelMoveEnding = false;
  if (updateMethod == UpdateMethod::COROUTINE && !updating_)
    updating_ = StartRoutine(UpdateEachFrame());
}

bool ReelStripsSprite::IsWindingUp() const {
  return reelState == UnitReelState::REEL_START || reelState == UnitReelState::REEL_STARTSHAKING;
}

bool ReelStripsSprite::StopReelGame() {
  if (reelState != UnitReelState::REEL_MOVE) {
    zqDebug::LogWarning("You only stop the reel when state is REEL_MOVE, " + EnumName(reelState));
    return false;
  }
  // Without queued positions the reel would go from REEL_ENDING straight to landing, on whatever
  // cells happen to be there. This check also guards the back() call in
  // ClassicGameRemoveEqualsSymbol.
  if (selectReel.empty()) return false;
  if (isClassic_) ClassicGameRemoveEqualsSymbol();
  reelState = UnitReelState::REEL_ENDING;
  return true;
}

void ReelStripsSprite::OnFixedFrame() {
  if (updateMethod == UpdateMethod::FIXEDUPDATE)
    UpdateReelStrips(static_cast<float>(Clock::FixedDelta()));
}
Routine ReelStripsSprite::UpdateEachFrame() {
  for (; !isReelMoveEnding; co_await NextFrame()) UpdateReelStrips(Clock::Delta());
}
// Movement comes first, so that crossings are judged on the new heights. As one call recycles at
// most one cell, steps have to stay below a cell's height on average: at speed 1000 and 140 high,
// below 0.14 seconds.
void ReelStripsSprite::UpdateReelStrips(float seconds) {
  MoveReelState(seconds);
  UpdateReel();
}

void ReelStripsSprite::MoveReelState(float seconds) {
  using enum UnitReelState;
  auto travel = [&] { MoveCurrentReel(-movePerSecond * seconds); };
  switch (reelState) {
    case REEL_STOP: isReelMoveEnding = true; break;
    case REEL_START:
      movePerSecond = 0;
      // Opposite to the travel: a reel that runs down first rises by shakingSize. The value is
      // kept for the landing.
      addReachPosition = shakingSize * static_cast<int>(moveDirection);
      BeginShaking();
      reelState = REEL_STARTSHAKING;
      break;
    case REEL_STARTSHAKING:
      if (ReelLerpStart(seconds / endShakingTime)) reelState = REEL_MOVE;
      break;
    case REEL_MOVE:
      UpdateSpeed(seconds);
      travel();
      break;
    case REEL_ENDING:
      // The speed is no longer updated here; the reel runs on at the one it had when told to stop.
      if (!selectReel.empty()) return travel();
      reelState = REEL_ENDSHAKING_DOWN;
      if (isClassic_) {
        Tell("OnReelMoveBreak");
        // From here ShakingClassic is in charge and sets REEL_END itself; until then updates leave
        // the cells alone.
        StartRoutine(ShakingClassic());
      }
      Tell("OnReelMoveEnding");
      break;
    case REEL_ENDSHAKING_DOWN:
      if (isClassic_) return;
      if (!HasLanded()) return travel();
      // Snaps the reel shakingSize beyond its resting place, 32 below for a reel running down. The
      // spring-back then covers the same 32 the other way and ends on the centre line.
      InitReelPosition(addReachPosition);
      BeginShaking();
      // The spring-back goes by lerpTime, not by this speed. IsRun() still reads it: 1024 against
      // a maxSpeed of 1000 counts as running.
      movePerSecond = stopMaxSpeed;
      reelState = REEL_ENDSHAKING_UP;
      Tell("OnReelMoveBreak");
      break;
    case REEL_ENDSHAKING_UP:
      if (ReelLerpStart(seconds / endShakingUpTime)) reelState = REEL_END;
      break;
    case REEL_END:
      // The state is still REEL_END during this message, and IsStop() turns true after it. A
      // StartReelGame made from inside it would be overwritten by REEL_STOP below.
      Tell("OnReelMoveEnd");
      InitReelPosition(0);
      reelState = REEL_STOP;
      break;
    default: zqDebug::LogError("reelstate is not exist, " + EnumName(reelState));
  }
}

void ReelStripsSprite::UpdateSpeed(float seconds) {
  if (!isAddSpeed) {
    // Follows the speed until anticipation begins and then stands still, so the easing below
    // starts from a fixed value instead of compounding each frame.
    currentMovePerSecond = movePerSecond;
    if (movePerSecond < maxSpeed)
      movePerSecond = std::min(maxSpeed, movePerSecond + acceleration * seconds);
    return;
  }
  const float duration = stopTime + addStopTime;
  // Timer is what advances totalMoveTime, so the easing progresses while that routine runs.
  // Slowing from 1000 to 300, a curve value of 0.25 gives 825.
  const float eased = Clamp01(currentCurve(duration > 0 ? totalMoveTime / duration : 0));
  const float target = moveReelSpeed;
  if (target > maxSpeed) {
    if (movePerSecond < target)
      movePerSecond = std::min(target, Lerp(target, currentMovePerSecond, eased));
  } else if (movePerSecond > target) {
    movePerSecond = std::max(target, Lerp(currentMovePerSecond, target, eased));
  }
}

void ReelStripsSprite::MoveCurrentReel(float distance) {
  for (const ReelSprite& cell : currentReel)
    cell.symbol->AddPosY(distance * static_cast<int>(moveDirection));
}

void ReelStripsSprite::BeginShaking() {
  lerpTime = 0;
  startPosition.clear();
  for (const ReelSprite& cell : currentReel) startPosition.push_back(cell.symbol->GetPosition());
}

// True once the cells have been shown at the end of their way.
bool ReelStripsSprite::ReelLerpStart(float progress) {
  // The answer comes one call after the last position was set, so that position gets its own
  // update. Steps of 0.02 seconds in an endShakingTime of 0.2 add 0.1 each.
  if (std::exchange(hasReached_, false)) return true;
  const Vec3 way{0, addReachPosition * Clamp01(lerpTime), 0};
  for (size_t i = 0; i < currentReel.size(); ++i)
    currentReel[i].symbol->SetPosition(startPosition[i] + way);
  hasReached_ = lerpTime >= 1;
  lerpTime += progress;
  return false;
}

bool ReelStripsSprite::HasLanded() {
  // Recycle has just made the cell that crossed the line the middle one, so the cell ahead of it
  // is normally past the line already and landing follows at once.
  return moveDirection == ReelDirection::DOWN ? CellY(middleLine + 1) <= removeBoundCenter
                                              : CellY(middleLine - 1) >= removeBoundCenter;
}

// Whether the cell behind the middle one has crossed the centre line.
bool ReelStripsSprite::IsPastCentre(ReelDirection direction) {
  return direction == ReelDirection::DOWN ? CellY(middleLine - 1) < removeBoundCenter
                                          : CellY(middleLine + 1) > removeBoundCenter;
}

int ReelStripsSprite::NextStripIndex(ReelDirection direction) {
  return GetStripIndex(direction == ReelDirection::DOWN ? GetFirstReel().StripIndex - 1
                                                        : GetLastReel().StripIndex + 1);
}

// The cell that leaves comes back at the other end.
void ReelStripsSprite::Recycle(ReelDirection direction, int stripIndex) {
  const bool isDown = direction == ReelDirection::DOWN;
  ReelSprite cell = isDown ? RemoveLastReel() : RemoveFirstReel();
  // Works on a copy, so the symbol and the overlay have to be settled before the cell is inserted
  // again.
  cell.ChangeReel(stripIndex, reelStrips.at(stripIndex));
  // A short spin is ending before all that the last one had attached has passed by.
  if (isDown && (reelState != UnitReelState::REEL_ENDING || cell.isChildOld)) cell.RemoveChild();
  isDown ? InsertFirstReel(cell) : InsertLastReel(cell);
}

void ReelStripsSprite::UpdateReel() {
  if (reelState == UnitReelState::REEL_MOVE) {
    if (IsPastCentre(moveDirection)) Recycle(moveDirection, NextStripIndex(moveDirection));
  } else if (reelState == UnitReelState::REEL_ENDING && !selectReel.empty() &&
             IsPastCentre(moveDirection)) {
    // The entry is removed after its cell is in place; an empty queue therefore means that every
    // chosen cell is on the reel.
    Recycle(moveDirection, selectReel.back());
    selectReel.pop_back();
  }
}

Routine ReelStripsSprite::Timer(float targetTime) {
  // Counts from StartReelGame, not from this call: a second wait for a time already reached
  // returns at once.
  for (; targetTime > totalMoveTime && !stopNow; co_await NextFrame())
    totalMoveTime += Clock::Delta();
}

Routine ReelStripsSprite::ShakingClassic() {
  // These are the resting places recorded at REEL_START, before the wind-up, one for each place in
  // the reel. Whatever cell now has that place is put there.
  for (size_t i = 0; i < currentReel.size(); ++i)
    currentReel[i].symbol->SetPosition(startPosition[i]);
  float amount = shakeAmount, least = shakeMin, sign = 1;
  // Swings around a shrinking offset: with 3 and 2 the first two heights are near +7 and -1. A
  // swing lasts two frames but takes one frame's time off, so a shakeDuration of 0.1 lasts about
  // 0.2 seconds.
  for (float left = shakeDuration; left > 0; sign = -sign) {
    for (size_t i = 0; i < currentReel.size(); ++i)
      currentReel[i].symbol->SetPosition(
          {startPosition[i].x, startPosition[i].y + least + sign * 2 * amount, 0});
    left -= Clock::Delta() * decreaseFactor;
    amount = std::max(0.f, amount - shakeDecrease * Clock::Delta());
    least = std::max(0.f, least - shakeDecrease * Clock::Delta());
    co_await NextFrame();
    co_await NextFrame();
  }
  reelState = UnitReelState::REEL_END;
}

// Moves a resting reel by one cell: it runs until the cell behind has passed the middle cell's old
// height, then recycles one and straightens up. reelState is untouched, so IsStop() stays true
// meanwhile.
Routine ReelStripsSprite::MoveReelOneShot(ReelDirection direction) {
  const int sign = static_cast<int>(direction);
  const float middle = CellY(middleLine);
  for (; sign * (CellY(middleLine - sign) - middle) >= 0; co_await NextFrame())
    for (const ReelSprite& cell : currentReel)
      cell.symbol->AddPosY(-sign * moveUpAndDownReelSpeed * Clock::Delta());
  if (IsPastCentre(direction)) Recycle(direction, NextStripIndex(direction));
  InitReelPosition(0);
}

void ReelStripsSprite::Tell(std::string_view message) {
  if (OnSendMessage) OnSendMessage->SendMessage(message, Ref(this));
}

// --- what it stops on ---------------------------------------------------------------------------

void ReelStripsSprite::SelectSymbolIndex(std::span<const int> selected) {
  // A wrong number of symbols leaves the queue as it was. A right one is appended to it, so
  // SelectReelClean has to come first.
  if (std::ssize(selected) != reelSize) return;
  auto push = [&](int position) { selectReel.push_back(GetStripIndex(position)); };
  if (isClassic_) {
    // With extendSize 8 the reach is 4: nine neighbouring strip positions are queued, and the
    // symbol in their middle stops at baseLine 4.
    const int reach = (extendSize + 1) / 2;
    for (int symbol : selected)
      for (int at = GetSingleRandomChStripIndex(symbol), i = -reach; i <= reach; ++i) push(at + i);
  } else {
    const int first = GetFirstReel().StripIndex;
    // The queue reads like the finished reel from the top: baseLine fillers, the chosen symbols,
    // then the cells below. Taken from the back, the lowest enters first. With baseLine 3 and
    // three rows that is 9 entries, one per cell.
    for (int i = 0; i < baseLine; ++i) push(first - i - baseLine - extendSize);
    for (int symbol : selected) push(GetChStripIndex(symbol));
    if (UseFunc(Flag::SLIDEREEL))
      push(first);
    else
      for (int i = 0; i < baseLine; ++i) push(first - i - extendSize);
  }
  // A reel running up takes cells in at the bottom, so the top one has to enter first.
  if (moveDirection == ReelDirection::UP) std::ranges::reverse(selectReel);
}

int ReelStripsSprite::GetChStripIndex(int symbol) const {
  auto found = std::ranges::find(reelStrips, symbol);
  return found == reelStrips.end() ? 0 : static_cast<int>(found - reelStrips.begin());
}

int ReelStripsSprite::GetSingleRandomChStripIndex(int symbol) const {
  // The number of matches to pass over: on 5, 20, 7, 20, a skip of 1 for symbol 20 gives position
  // 3.
  int skip = RandomInt(0, static_cast<int>(std::ranges::count(reelStrips, symbol)));
  for (int i = 0; i < std::ssize(reelStrips); ++i)
    if (reelStrips[i] == symbol && skip-- == 0) return i;
  return -1;
}

// Symbols and blanks keep alternating where the queued cells join the running ones.
void ReelStripsSprite::ClassicGameRemoveEqualsSymbol() {
  const bool nextIsBlank = reelStrips[selectReel.back()] == classicGameBlankSymbol;
  // Dropping the first cell to enter leaves the chosen symbol's place unchanged, because places
  // are settled from the end of the queue; a running cell fills the lowest place instead.
  if (nextIsBlank == (GetFirstReel().SymbolIndex == classicGameBlankSymbol)) selectReel.pop_back();
}

// --- visible lines ------------------------------------------------------------------------------

std::optional<int> ReelStripsSprite::GetLineValue(int lineNumber) const {
  // Hidden cells can be asked for too: with baseLine 3 and 9 cells, lines -3 to 5 are valid. A sum
  // below zero becomes a huge size_t and fails the same test.
  if (size_t cell = lineNumber + baseLine; cell < currentReel.size())
    return currentReel[cell].SymbolIndex;
  zqDebug::LogError(Format("out of line number, {0}", lineNumber));
  return std::nullopt;
}

ReelSprite* ReelStripsSprite::CellOfLine(int lineNumber) {
  if (size_t cell = lineNumber + baseLine; cell < currentReel.size()) return &currentReel[cell];
  zqDebug::LogError(currentReel.empty()
                        ? "cannot set line event because current reel is not initialized."
                        : "out of line number...");
  return nullptr;
}

void ReelStripsSprite::PlayEvent(int lineNumber, int64_t score, std::string_view eventType,
                                 int eventValue) {
  if (ReelSprite* cell = CellOfLine(lineNumber))
    score < 1 ? cell->StopEventAll() : cell->PlayEvent(eventType, eventValue);
}
// A score below 1 ends the award but not the symbol's animation; StopSymbol or StopEventAll does
// that.
void ReelStripsSprite::PlaySymbol(int lineNumber, int64_t score) {
  if (ReelSprite* cell = CellOfLine(lineNumber)) score < 1 ? cell->StopAward() : cell->PlaySymbol();
}
void ReelStripsSprite::PlayAward(int lineNumber, int64_t score) {
  if (ReelSprite* cell = CellOfLine(lineNumber))
    score < 1 ? cell->StopAward() : cell->PlayAward(score);
}
void ReelStripsSprite::StopSymbol(int lineNumber) {
  if (ReelSprite* cell = CellOfLine(lineNumber)) cell->StopSymbol();
}
void ReelStripsSprite::StopEventAll(int lineNumber) {
  if (ReelSprite* cell = CellOfLine(lineNumber)) cell->StopEventAll();
}

}  // namespace client::legacy
