/*
 * Plays a bonus wheel, a single reel that comes to rest on a segment the caller has already
 * chosen. WheelView1063::Play drives the round: StartGame selects and fades in the wheel for the
 * mode, the start button releases the wait, and StopGame spins, brakes and lights the segment.
 * StopGame does nothing unless StartGame has gone before. The braking hangs on watchId_ and
 * stopPosition_, which WaitForStop works out before the spin and OnSymbolAdded uses when the
 * watched symbol arrives.
 */
#include "slots/machines/1063/wheel_1063.h"

#include "engine/content/word_table.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "engine/ui/description.h"
#include "engine/ui/text_mesh.h"
#include "slots/framework/framework.h"
#include "slots/framework/reels/strips/reel_strip_feed.h"

namespace slots::s1063 {

FIELDS(FreeGameSymbol1063, countTextList)
FIELDS(WheelGameElement1063, reelGroup, spinTime, startSymbolID, endSymbolID, caption)
FIELDS(WheelGame1063, rootAnim, freeGame, jackpotGame, introFadeTime, introFadeCurve)
FIELDS(WheelUI1063, startButton)
FIELDS(WheelView1063, game, ui, endDelay)

// The pool hands one object out for any segment.
void FreeGameSymbol1063::OnFrame() {
  const std::string& id = GetComponent<Symbol>()->id;
  if (id == shownId_) return;
  shownId_ = id;
  // An id below START_SYMBOL_ID gives a negative difference, which the cast turns into a huge
  // number, so the one check below covers both ends. Id "47" gives segment 3 and shows 10.
  auto segment = static_cast<size_t>(text::Parse<int>(id).value_or(0) - START_SYMBOL_ID);
  if (segment >= FREESPINS.size()) return;
  for (const Ref<TextMesh>& count : countTextList) count->text = std::to_string(FREESPINS[segment]);
}

// --- one wheel

void WheelGameElement1063::Initialize() {
  if (reel) return reel->SetVisualAllSymbols(SymbolVisualType::Idle);  // the last win's is lit
  reelGroup->GetComponent<ReelStripFeed>()->Feed(ReelMode::Regular);
  reel = reelGroup->GetReel(0);
  reel->reelStrip.Jump(RandomInt(0, reel->reelStrip.Length()));
  reel->Initialize();
}

void WheelGameElement1063::Intro(float time, const Curve& curve) {
  for (const Ref<SpriteRenderer>& sprite :
       reel->object->GetComponentsInChildren<SpriteRenderer>()) {
    sprite->color.a = 0;
    Tween::Fade(sprite, 1, time).SetEase(curve);
  }
}

void WheelGameElement1063::Spin() { reel->StartSpin(); }
void WheelGameElement1063::Hit() { reel->GetMainSymbol(0)->SetVisual(SymbolVisualType::Hit); }

Routine WheelGameElement1063::WaitForStop(int index) {
  const ReelStrip& strip = reel->reelStrip;
  // With ids 44 to 53 and a strip of 53, 52 down to 44, index 3 gives target 47 and reference 48.
  // That sits at position 5, so the reel has to stop at 6, where 47 is. Index 9 gives target 53,
  // whose reference wraps to 44.
  int64_t target = int64_t{startSymbolID} + index;
  std::string reference = std::to_string(target + 1 > endSymbolID ? startSymbolID : target + 1);
  int position = 0;
  for (int i = strip.Length() - 1; i >= 0; --i)
    if (strip.GetID(i) == reference) position = i;
  // The difference can be negative, just as position + 1 can pass the end of the strip, so both go
  // through GetValidIndex.
  int watched = strip.GetValidIndex(position - reel->SubSymbolsHalfLength());
  watchId_ = strip.GetID(watched);
  stopPosition_ = strip.GetValidIndex(position + 1);
  LogDebug("Spin - stopPrevIndex : {0}", reference);
  LogDebug("Spin - stopTargetIndex : {0}", target);
  LogDebug("Spin - prevReelStripIndex : {0}", watched);
  LogDebug("Spin - targetReelStripIndex : {0}", position + 1);
  LogDebug("Spin - stopPrevID : " + watchId_);

  Spin();
  co_await Seconds(spinTime);
  // Subscribed only after spinTime, or an earlier pass of the watched symbol would brake the wheel
  // too soon.
  reel->OnSymbolAdded.Add(this, &WheelGameElement1063::OnSymbolAdded);
  co_await While([this] { return reel->IsBusy(); });
  reel->OnSymbolAdded.Remove(this, &WheelGameElement1063::OnSymbolAdded);
}

void WheelGameElement1063::OnSymbolAdded(Ref<Symbol> symbol, int) {
  if (symbol->id != watchId_) return;
  LogDebug("Spin - onSymbolAdded : " + symbol->id);
  // One match is enough: a handler left in place would call StopSpin again if the id came round
  // once more.
  reel->OnSymbolAdded.Remove(this, &WheelGameElement1063::OnSymbolAdded);
  reel->StopSpin(stopPosition_);
  LogDebug("Spin - stopIndexOnReelStrip : {0}", stopPosition_);
}

void WheelGameElement1063::Describe(Description& out) {
  out.HideChildren();
  if (!reel) return;
  Ref<Symbol> segment = reel->GetMainSymbol(0);
  if (segment->GetVisual().visualType == SymbolVisualType::Hit)
    out.Line(Say("{0} won: {1}", Say(caption),
                 segment->object->GetComponentInChildren<TextMesh>()->text));
  else
    out.Line(Say(caption) + ": " + Say(reel->IsBusy() ? "the wheel turns" : "the wheel decides"));
}

// --- both

Routine WheelGame1063::StartGame(WheelMode mode) {
  if (currentState != State::Ready) co_return;
  currentState = State::Start;
  freeGame->object->SetActive(mode == WheelMode::Free);
  jackpotGame->object->SetActive(mode == WheelMode::Jackpot);
  currentGame = mode == WheelMode::Free ? freeGame : jackpotGame;
  currentGame->Initialize();
  currentGame->Intro(introFadeTime, introFadeCurve);
  co_await NextFrame();
}

Routine WheelGame1063::StopGame(int index) {
  if (currentState != State::Start) co_return;
  // In this state StartGame and StopGame both return at once; Ready comes back after the hit.
  currentState = State::Stop;
  rootAnim->SetTrigger(ROOT_ANIM_SPIN);
  currentGame->Spin();
  co_await currentGame->WaitForStop(index);
  rootAnim->SetTrigger(ROOT_ANIM_HIT);
  currentGame->Hit();
  currentState = State::Ready;
}

void WheelUI1063::OnCreated() {
  startButton->onClick.Add(this, [this] {
    if (onStart) onStart();
  });
}

void WheelView1063::SetActive(bool isOn) {
  game->object->SetActive(isOn);
  ui->object->SetActive(isOn);
}

Routine WheelView1063::Play(Mode mode, int index, bool autoEnd) {
  SetActive(true);
  co_await game->StartGame(mode);
  isStarted_ = false;
  // The callback is set after StartGame, so a click before this point starts nothing.
  ui->onStart = [this] { isStarted_ = true; };
  co_await Until([this] { return isStarted_; });
  ui->object->SetActive(false);
  ui->onStart = nullptr;
  co_await game->StopGame(index);
  co_await Seconds(endDelay);
  if (autoEnd) End();
}

}  // namespace slots::s1063
