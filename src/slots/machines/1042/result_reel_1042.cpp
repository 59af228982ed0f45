/*
 * Runs a small reel that opens over a block, waits for a touch and then steps through what the
 * block pays, one symbol at a time. OnStart comes first: it turns the entries into a strip and
 * holds its caller until the touch. Each move then dresses the entering symbol and scrolls one
 * step, and most report the arrival through a callback. visualIndex_ carries the plain or super
 * look through these steps, while isTouched_ both ends the wait and blocks touches. A separate
 * component switches jackpot labels by symbol id.
 */
#include "slots/machines/1042/result_reel_1042.h"

#include "engine/content/word_table.h"
#include "engine/text/text.h"
#include "engine/ui/description.h"
#include "slots/machines/common/common.h"

namespace slots::s1042 {

FIELDS(VerticalReel1042, moveTime, hitTime)
FIELDS(JackpotSymbol1042::JackpotKind, id, activeObj, particle)
FIELDS(JackpotSymbol1042, jackpotKind, symbol)
FIELDS(LinkResultReel1042, reelName, reel, frameSymbol, jackpotHitTime, autoCloseDuration,
       touchPressSound, textIntroVisual, startVisual, emptyVisual, idleVisual, coinVisual,
       subtitleVisual, superTextInVisual, superTextOutVisual, superFrameHitVisual, pressDelayTime,
       pressOnTime, jackpotIdGap)

static int EntryNumber(std::string_view id) { return text::Parse<int>(id).value_or(0); }

// --- jackpot labels

void JackpotSymbol1042::OnStarted() {
  if (!symbol) symbol = GetComponent<Symbol>();
  for (const JackpotKind& kind : jackpotKind) {
    // The first value may have come before this frame.
    SetShown(kind.activeObj, !symbol->Value().empty() && kind.id == symbol->id);
    // The particle is switched on for each kind, matching or not; only activeObj follows the id.
    SetShown(kind.particle, true);
  }
  // The new value itself is ignored: the event only prompts a fresh look at the symbol's id.
  symbol->onExtraValueChange.Add(this, [this](const std::string&) { SetJackpotNum(symbol->id); });
}

// An id that matches no kind hides all the labels.
void JackpotSymbol1042::SetJackpotNum(std::string_view id) {
  for (const JackpotKind& kind : jackpotKind) SetShown(kind.activeObj, kind.id == id);
}

// --- entries

bool LinkResultReel1042::IsJackpot(std::string_view id) {
  // Integer division groups the ids by tens: 10 to 19 give 1 and are jackpots, 23 gives 2 and is
  // not. An id that does not parse counts as 0.
  bool isJackpot = EntryNumber(id) / PARSE_REEL_VALUE == JACKPOT_SYMBOL_ID;
  if (isJackpot) ShowOnSuperFrame(superTextOutVisual);
  return isJackpot;
}

int LinkResultReel1042::GetJackpotGrade(std::string_view id) {
  // With the default gap of 14, id 14 is grade 0 and 16 is grade 2, while 12 would give -2 and is
  // raised to -1.
  return IsJackpot(id) ? std::max(EntryNumber(id) - jackpotIdGap, -1) : -1;
}

std::vector<std::string> LinkResultReel1042::ConvertReelStrip(
    const std::vector<SymbolInfo>& entries) {
  // Two symbols pad each end, so entries 16 and 23 give 3, 3, 16, 2, 2, 2. A jackpot keeps its
  // full id, since dividing would turn each grade into 1.
  std::vector<std::string> strip(2, std::string(SUBTITLE_SYMBOL_ID));
  for (const SymbolInfo& entry : entries)
    strip.push_back(IsJackpot(entry.id) ? entry.id
                                        : std::to_string(EntryNumber(entry.id) / PARSE_REEL_VALUE));
  strip.insert(strip.end(), 2, std::string(DEFAULT_SYMBOL_ID));
  return strip;
}

// --- the start

void LinkResultReel1042::OnStarted() { frameSymbol->object->SetActive(true); }

void LinkResultReel1042::ShowOnSuperFrame(SymbolVisualType look) {
  if (visualIndex_ != 0) frameSymbol->SetVisual(look);
}

Routine LinkResultReel1042::OnStart(std::vector<SymbolInfo> entries, Vec3 position, int visualIndex,
                                    bool isAutoStart) {
  object->SetPosition(position);
  object->SetLocalScale({1, 1, 1});
  // Must be set before ConvertReelStrip, which reaches ShowOnSuperFrame through IsJackpot and so
  // reads it.
  visualIndex_ = visualIndex;
  // Keeps touches out until pressDelayTime is over.
  isTouched_ = true;
  reel->reelStrip.Setup(ConvertReelStrip(entries));
  reel->Initialize();
  reel->SetVisualAllSymbols(idleVisual, visualIndex);
  Shown()->SetVisual(textIntroVisual, visualIndex);
  reel->reelStrip.Jump(0);
  reel->GetSymbol(0)->SetVisual(emptyVisual);
  // Set directly, because ShowOnSuperFrame does nothing for look 0 and a plain frame must drop the
  // super look of an earlier block.
  frameSymbol->SetVisual(visualIndex != 0 ? superTextOutVisual : idleVisual);
  co_await Seconds(pressDelayTime);
  isTouched_ = false;
  co_await OnPressText(isAutoStart);
  ShowOnSuperFrame(superTextInVisual);
}

Routine LinkResultReel1042::OnPressText(bool isAutoStart) {
  // Touches already count during this time, so the wait at the end may be over at once.
  co_await Seconds(pressOnTime);
  if (isAutoStart) StartRoutine(AutoClose());
  co_await Until([this] { return isTouched_; });
}

Routine LinkResultReel1042::AutoClose() {
  co_await Seconds(autoCloseDuration);
  if (!isTouched_) OnTouched();
}

void LinkResultReel1042::OnPointerDown(PointerEvent&) {
  if (!isTouched_) OnTouched();
}

void LinkResultReel1042::OnTouched() {
  LogDebug("onTouched");
  isTouched_ = true;
  Play(touchPressSound);
}

// --- steps

Routine LinkResultReel1042::MoveSubtitle() {
  Entering()->SetVisual(subtitleVisual, visualIndex_);
  co_await reel->ReelNext();
}

Routine LinkResultReel1042::MoveNext(SymbolInfo entry, Callback onValue) {
  std::string value =
      StringUtils::ToGeneralKMB(visualIndex_ != 0 ? entry.value / MULTIPLY_VALUE : entry.value);
  // Read before the scroll, because Shown() stands for another symbol afterwards.
  bool isFirst = Shown()->GetVisual().visualType == subtitleVisual;
  Entering()->SetVisual(isFirst ? startVisual : idleVisual, visualIndex_);
  Entering()->SetValue(value);
  LogDebug("MoveNext] nextId {0}, value {1}, index {2}", Entering()->id, value,
           reel->reelStrip.CurrentIndex);
  co_await reel->ReelNext();
  if (IsJackpot(entry.id)) co_return;
  frameSymbol->SetVisual(superFrameHitVisual, visualIndex_);
  onValue(Shown(), visualIndex_, entry, false);
}

Routine LinkResultReel1042::MoveLast(Callback onArrival) {
  Entering()->SetVisual(coinVisual);
  co_await reel->ReelNext();
  ShowOnSuperFrame(superTextOutVisual);
  onArrival(Shown(), visualIndex_, {}, false);
}

Routine LinkResultReel1042::OnJackpotHit() {
  Shown()->SetVisual(SymbolVisualType::Hit);
  co_await Seconds(jackpotHitTime);
}

void LinkResultReel1042::SetCoinValue(int64_t value) {
  Shown()->SetValue(StringUtils::ToGeneralKMB(value));
}

void LinkResultReel1042::Describe(Description& out) {
  out.HideChildren();
  out.Line(Say(visualIndex_ != 0 ? "Super block {0}" : "Block {0}", reelName));
  if (!reel->symbols.empty() && !Shown()->Value().empty()) out.Add(Shown()->Value());
  out.Label(this, isTouched_ ? "" : "Open the block");
}

}  // namespace slots::s1042
