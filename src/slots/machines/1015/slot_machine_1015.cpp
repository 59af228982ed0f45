/*
 * Turns some reels into clones of one while they spin, and dresses the cabinet around this.
 * SpinStopState reads the set from the result's extras and announces it clone by clone before the
 * base class stops the reels. The set is then registered with the reel group, whose state events
 * hide the frame and choose the stop sounds. The set lasts until IdleState dissolves it. Apart
 * from the spin, BgMovement loops in the background and is restarted when the reel mode changes.
 */
#include "slots/machines/1015/slot_machine_1015.h"

#include "engine/ui/renderer.h"
#include "slots/machines/1015/effects.h"
#include "slots/machines/common/common.h"

namespace slots::s1015 {

constexpr std::string_view kFreeSpinPopup = "FreeSpinPopup";

FIELDS(SlotMachine1015::CloneReelZoomInEffect, ratio, inTime, inEase, outTime, outEase)
FIELDS(SlotMachine1015, root, intro, introBgmDelay, introSFX, introCabinetSFX, regularBgm, freeBgm,
       normalReelShadows, freeReelShadows, normalLights, freeLights, bigwinEffect, bgList,
       dotEffect, cloneReelEffect, cloneReelDelay2, cloneReelDelay3, cloneReelDelay4,
       cloneReelDelay5, cloneReelZoom3, cloneReelZoom4, cloneReelZoom5, cloneReelAppearedSFX,
       cloneReelAcc3, cloneReelAcc4, cloneReelAcc5, reelStopSFX, cloneReelStopSFX3,
       cloneReelStopSFX4, cloneReelStopSFX5, freeSpinDropSymbolDuration,
       freeSpinDropSYmbolExtraDuration, freeSpinDropSymbolInterval, freeSpinDropSymbolOutEase,
       freeSpinDropSymbolInEase, freeSpinDropSymbolOffset)

// --- coming and going

void SlotMachine1015::OnCreated() {
  Base::OnCreated();
  originalRootSize_ = root->LocalScale();
  SetBigwinEffect(false);
  SetLights(false);
  originalReelGroupPos_ = reelGroup->object->LocalPosition();
  // The reels wait 10 units above their place until Intro drops them, so the place must be stored
  // first.
  reelGroup->object->SetLocalPosition(originalReelGroupPos_ + Vec3(0, 10));
  intro->SetActive(false);

  originalBgmDelay_ = regularBgm->delay;
  // Holds the music back during the intro. Intro gives both players the delay that the regular one
  // had.
  regularBgm->delay = freeBgm->delay = introBgmDelay;
}

void SlotMachine1015::OnSlotMachineAwake() {
  reelGroup->OnStateStart.Add(this, &SlotMachine1015::OnReelStateStart);
  reelGroup->OnStateEnd.Add(this, &SlotMachine1015::OnReelStateEnd);
}

Routine SlotMachine1015::EnterState() {
  co_await Intro();
  co_await Base::EnterState();
}

// The reels drop into the cabinet.
Routine SlotMachine1015::Intro() {
  co_await NextFrame();
  Play(introSFX);
  intro->SetActive(true);
  co_await Seconds(1.7);

  Ref<SceneObject> reels = reelGroup->object;
  reels->SetActive(true);
  Tween::LocalMove(reels, originalReelGroupPos_ - Vec3(0, 0.05f), 0.5).SetEase(Ease::OutQuint);
  Play(introCabinetSFX);
  co_await Seconds(0.2);
  SetLights(true);
  // The waits of 0.2 and 0.3 seconds add up to the 0.5 of the first move, so the rise from 0.05
  // below to the final place starts as the drop ends.
  co_await Seconds(0.3);
  Tween::LocalMove(reels, originalReelGroupPos_, 0.5).SetEase(Ease::OutBack);
  co_await Seconds(0.3);

  regularBgm->delay = freeBgm->delay = originalBgmDelay_;
  intro->Destroy();
}

// --- a spin

Routine SlotMachine1015::IdleState() {
  // The strips are reset while the list still names the reels, since removing the set empties it.
  for (int reel : cloneReelIndexList_) reelGroup->GetReel(reel)->reelStrip.Reset();
  if (!cloneReelIndexList_.empty())
    reelGroup->RemoveReelSet(std::exchange(cloneReelIndexList_, {}));
  co_await Base::IdleState();
}

Routine SlotMachine1015::SpinStartState() {
  SetBigwinEffect(false);
  dotEffect->ignore = false;
  dotEffect->SetRandomEffect();
  co_await Base::SpinStartState();
}

Routine SlotMachine1015::SpinStopState() {
  // A big win keeps new dots away until HitBigwinState has finished, or at the latest until the
  // next spin starts.
  if (Info->SpinResult.IsBigWin()) dotEffect->ignore = true;
  co_await ShowCloneEffect();
  co_await Base::SpinStopState();
}

Routine SlotMachine1015::HitBigwinState() {
  SetBigwinEffect(true);
  co_await Base::HitBigwinState();
  dotEffect->ignore = false;
  SetBigwinEffect(false);
}

// --- clones

// The extras count the reels from 1.
std::vector<int> SlotMachine1015::ReadCloneReels() const {
  Extras extras = SpinExtras(*Info);
  std::vector<int> reels;
  if (extras.Count() < 2) return reels;
  for (int number : extras.Ints(0, extras.Count())) {
    // Extras of 3, 5, 3, 9 on five reels give the reels 2 and 4; the second 3 and the 9 are only
    // logged. The order is kept, because the first reel is the source.
    if (number >= 1 && number <= reelGroup->Column() &&
        !LudraExtensions::Contains(reels, number - 1))
      reels.push_back(number - 1);
    else
      LogWarning(Format("[SlotMachine1015] reel {0} can't join the clones", number));
  }
  return reels;
}

Routine SlotMachine1015::ShowCloneEffect() {
  std::vector<int> reels = ReadCloneReels();
  // Refused numbers can leave a single reel, which has nothing to be cloned to.
  if (reels.size() < 2) co_return;
  cloneReelIndexList_ = {reels[0]};
  for (int clone : std::span(reels).subspan(1)) {
    // The list grows before the calls below, as the frame and AnnounceClone go by its size. Five
    // reels are announced as sets of 2, 3, 4 and 5, which by default takes 0.4 + 1 + 1.5 + 3 = 5.9
    // seconds.
    cloneReelIndexList_.push_back(clone);
    CloneReel(*reelGroup, Info->SpinResult, reels[0], clone);
    cloneReelEffect->Show(cloneReelIndexList_);
    float delay = AnnounceClone();
    // The shadows stay off under the frame until SetBigwinEffect(false) brings them back, at the
    // latest when the next spin starts.
    for (int reel : cloneReelIndexList_) SetReelShadow(reel, false);
    co_await Seconds(delay);
  }
  reelGroup->AddReelSet(cloneReelIndexList_);
  Stop(currentAccSfxPlayer_);
}

float SlotMachine1015::AnnounceClone() {
  auto announce = [this](Ref<SoundPlayer> sound, float delay) {
    Stop(currentAccSfxPlayer_);
    Play(currentAccSfxPlayer_ = sound);
    return delay;
  };
  switch (GetCloneReelCount()) {
    case 2: return announce(cloneReelAppearedSFX, cloneReelDelay2);
    case 3: Zoom(cloneReelZoom3); return announce(cloneReelAcc3, cloneReelDelay3);
    case 4: Zoom(cloneReelZoom4); return announce(cloneReelAcc4, cloneReelDelay4);
    case 5: Zoom(cloneReelZoom5); return announce(cloneReelAcc5, cloneReelDelay5);
    default: return announce(currentAccSfxPlayer_, 0);
  }
}

// Both scales come from the stored size and not from the current one, so a zoom that starts during
// another doesn't add to it.
void SlotMachine1015::Zoom(const CloneReelZoomInEffect& zoom) {
  ZoomInAndOut(root, originalRootSize_ * zoom.ratio, zoom.inTime, zoom.inEase, originalRootSize_,
               zoom.outTime, zoom.outEase);
}

void SlotMachine1015::OnReelStateStart(int reelIndex, ReelState state, Ref<BaseReel>) {
  // The first reel of the set to slow down hides the frame for all; the calls of the others find
  // it hidden.
  if (state == ReelState::Slowdown && reelGroup->IsReelSet(reelIndex)) cloneReelEffect->Hide(true);
}

void SlotMachine1015::OnReelStateEnd(int reelIndex, ReelState state, Ref<BaseReel>) {
  if (state != ReelState::Slowdown) return;
  // A reel outside the set counts as 0 and gets the plain stop sound, as does a set of two.
  switch (reelGroup->IsReelSet(reelIndex) ? GetCloneReelCount() : 0) {
    case 3: return Play(cloneReelStopSFX3);
    case 4: return Play(cloneReelStopSFX4);
    case 5: return Play(cloneReelStopSFX5);
    default: return Play(reelStopSFX);
  }
}

// --- free spins: the symbols fall out of the grid before the popup, and into it afterwards

Routine SlotMachine1015::OpenFreespinPopup() {
  reelGroupHelper->SetVisualAllSymbols(SymbolVisualType::Idle);
  // Remembers the places before anything moves, since both drops are measured from them.
  SymbolPlaces places;
  for (int row = 0; row < Info->ReelRow; ++row)
    for (int reel = 0; reel < Info->ReelColumn; ++reel) {
      Ref<SceneObject> symbol = SymbolIn(*reelGroup, {reel, row})->object;
      places.emplace_back(symbol, symbol->LocalPosition());
    }
  co_await DropSymbols(places, 0, -freeSpinDropSymbolOffset, freeSpinDropSymbolOutEase);
  co_await Seconds(0.7);

  co_await OpenOwnPopup<FeaturePopup>(*this, kFreeSpinPopup)
      .OnInitialize(&FeaturePopup::Initialize, IsAutoClose(), useVibrate)
      .SetBackgroundAlpha(0)
      .WaitForClose();

  co_await DropSymbols(places, freeSpinDropSymbolOffset, 0, freeSpinDropSymbolInEase);
  // DropSymbols returns when the last symbol has started, not when it has landed. With 15 symbols
  // and the default times, the last one falls for 1.2 + 14 * 0.01 = 1.34 seconds, which this wait
  // covers.
  co_await Seconds(1.5);
}

Routine SlotMachine1015::DropSymbols(SymbolPlaces places, float fromOffset, float toOffset,
                                     Ease ease) {
  float duration = freeSpinDropSymbolDuration;
  for (const auto& [symbol, place] : places) {
    // Ends a fall that may still be running from the first drop, which would pull against the new
    // one.
    Tween::KillOf(symbol);
    symbol->SetLocalPosition(place + Vec3(0, fromOffset));
    Tween::LocalMoveY(symbol, place.y + toOffset, duration).SetEase(ease);
    duration += freeSpinDropSYmbolExtraDuration;
    co_await Seconds(freeSpinDropSymbolInterval);
  }
}

// --- the cabinet

void SlotMachine1015::SetLights(bool on) {
  normalLights->SetActive(on);
  freeLights->SetActive(on);
}

void SlotMachine1015::SetReelShadow(int reelIndex, bool on) {
  for (Ref<SceneObject> shadow :
       {ItemAt(normalReelShadows, reelIndex), ItemAt(freeReelShadows, reelIndex)})
    SetShown(shadow, on);
}

void SlotMachine1015::SetAllReelsShadow(bool on) {
  for (int reel = 0; reel < reelGroup->Column(); ++reel) SetReelShadow(reel, on);
}

// The big-win effect replaces the reels' shadows.
void SlotMachine1015::SetBigwinEffect(bool on) {
  bigwinEffect->SetActive(on);
  SetAllReelsShadow(!on);
}

void SlotMachine1015::OnReelModeChanged(ReelMode mode) {
  if (mode == ReelMode::Regular) bgMoveTime_ = 3;
  if (mode == ReelMode::Free) bgMoveTime_ = 0.2f;
  // The loop uses its time when it starts its tweens, so it is stopped and started afresh for the
  // new speed to show at once. Modes other than these two keep the last speed.
  bgMovement_.Stop();
  for (const Ref<SpriteRenderer>& layer : bgList) Tween::KillOf(layer->object, true);
  bgMovement_ = StartRoutine(BgMovement());
}

// Each layer grows into the size and the alpha of the next.
Routine SlotMachine1015::BgMovement() {
  // Each size is 1.25 times the one before, as 0.96 * 1.25 = 1.2. Three layers need four sizes,
  // because the last must also have one to grow into.
  static constexpr Vec3 kScales[] = {
      {0.96f, 0.8f, 1}, {1.2f, 1, 1}, {1.5f, 1.25f, 1}, {1.875f, 1.5625f, 1}};
  static constexpr float kAlphas[] = {0, 0.5f, 1};
  for (;;) {
    for (size_t i = 0; i < 3; ++i) {
      Ref<SpriteRenderer> layer = bgList.at(i);
      Vec3 place = layer->object->LocalPosition();
      layer->object->SetLocalPosition({place.x, place.y, static_cast<float>(i)});
      layer->object->SetLocalScale(kScales[i]);
      layer->color.a = kAlphas[i];
      Tween::Scale(layer->object, kScales[i + 1], bgMoveTime_).SetEase(Ease::Linear);
      // The last layer is already opaque and has no next alpha; an index of 3 would read past the
      // array.
      if (i < 2) Tween::Fade(layer, kAlphas[i + 1], bgMoveTime_).SetEase(Ease::Linear);
    }
    co_await Seconds(bgMoveTime_);
    std::ranges::rotate(bgList, bgList.begin() + 1);
  }
}

}  // namespace slots::s1015
