/*
 * Runs the spin states of a machine whose dolphins jump over the reels and leave wilds behind.
 * Dolphins are kept as bit masks: StopSpin records those of the answer, and SpinStartState adds
 * the sticky ones of free spins. SpinEndState turns the masks into paths and plays them one after
 * another through MoveDolphin, which pairs Jump for the animation with HitWild for the symbol and
 * the waiting. The animated objects come from two pools and stay in the active lists until
 * ClearPool returns them.
 */
#include "slots/machines/1009/slot_machine_1009.h"

#include "engine/animation/skeleton.h"
#include "engine/ui/renderer.h"
#include "slots/framework/reels/effects/reel_effect.h"
#include "slots/machines/1009/dolphin_jump_settings.h"
#include "slots/machines/common/common.h"

namespace slots::s1009 {

namespace {
constexpr int kRegularPreset = 1, kFreePreset = 2;  // of the anticipation

Ref<SpriteRenderer> SpriteOf(Symbol& symbol) {
  SymbolVisualElement* element = symbol.GetVisualElement();
  return element ? element->GetSpriteRenderer() : Ref<SpriteRenderer>();
}

Ref<SpineObject> Place(GameObjectPool<SpineObject>& pool, Vec2 at, std::string_view animation) {
  Ref<SpineObject> made = pool.Get();
  made->object->SetPosition({at.x, at.y, made->object->Position().z});
  made->SkeletonAnimation()->SetAnimation(0, animation, false);
  return made;
}

// The list is emptied before its objects go back, so a second call can't return the same object
// twice.
void PutAway(std::vector<Ref<SpineObject>>& active, GameObjectPool<SpineObject>& pool) {
  for (const Ref<SpineObject>& each : std::exchange(active, {})) {
    pool.Return(each);
    each->object->SetActive(false);
  }
}
}  // namespace

FIELDS(SlotMachine1009, dolphinRef, splashRef, dolphinSound, splashSound, symbolPool,
       dolphinJumpSettings)

void SlotMachine1009::OnStarted() {
  Base::OnStarted();
  reelEffect_ = object->GetComponentInChildren<ReelEffect>();
  dolphinPool_ = MakePool("DolphinPool", dolphinRef);
  splashPool_ = MakePool("SplashPool", splashRef);
}

GameObjectPool<SpineObject> SlotMachine1009::MakePool(std::string name, Ref<SceneObject> original) {
  Ref<SceneObject> root = SceneObject::Create(std::move(name), object);
  // The pool keeps this function, which reads symbolPool through the machine, so the pool must not
  // outlive the machine.
  auto create = [this, original, root] {
    Ref<SpineObject> made = Instantiate(original, root)->GetComponent<SpineObject>();
    made->SkeletonAnimation();  // found while it is still active
    made->object->SetActive(false);
    made->object->SetLocalScale(symbolPool->object->LossyScale());
    return made;
  };
  return {root, 3, create, true, false};
}

SlotMachine1009::Path SlotMachine1009::CellsOf(int64_t mask) const {
  return SlotMachineUtils::ConvertBinaryPosAsSymbolPos(reelGroup->Column(), reelGroup->Row(), mask);
}

// --- states

Routine SlotMachine1009::IdleState() {
  co_await Base::IdleState();
  reelEffect_->Enable(Info->IsFreespin ? kFreePreset : kRegularPreset);
  reelEffect_->Disable(Info->IsFreespin ? kRegularPreset : kFreePreset);
}

Routine SlotMachine1009::SpinStartState() {
  // Comes before the visuals are set, so that dolphins added now also get the sticky look.
  AddStickyDolphins();
  for (int index : {0, 1})
    reelGroupHelper->SetVisualSymbolsByID(SYMBOL_ID_DOLPHIN, SymbolVisualType::Sticky, index);
  co_await Base::SpinStartState();
}

// Adds the dolphins that the previous answer brought.
void SlotMachine1009::AddStickyDolphins() {
  Extras extras = SpinExtras(*Info);
  if (!Info->IsFreespin || extras.Count() != 1 || extras.At(0) <= 0) return;
  // Subtracting the masks leaves just the new cells as long as the old dolphins are all in the new
  // mask. From 5 (bits 0 and 2) to 21 (bits 0, 2 and 4) the difference is 16, which is bit 4. A
  // smaller mask gives a negative number, which is raised to 0 and adds nothing.
  int64_t added = extras.At(0) - std::exchange(stickyPosBefore_, extras.At(0));
  for (SymbolPosition cell : CellsOf(std::max<int64_t>(added, 0))) {
    Ref<BaseReel> reel = reelGroup->GetReel(cell.reelIndex);
    if (!reel->IsStickyMainSymbol(cell.mainIndex))
      reel->AddStickyMainSymbol(cell.mainIndex, SYMBOL_ID_DOLPHIN);
  }
}

void SlotMachine1009::StopSpin(const SpinData& spinData) {
  WriteDolphinPos(spinData.syms);
  Base::StopSpin(spinData);
}

// The bit number is the index in syms, so dolphins at 0 and 7 give 1 + 128 = 129. Cells from 32 on
// are ignored. The shifted one is 64 bits wide, since bit 31 would not fit a positive int.
void SlotMachine1009::WriteDolphinPos(const std::vector<int>& syms) {
  dolphinPos_ = 0;
  for (size_t cell = 0; cell < std::min<size_t>(syms.size(), 32); ++cell)
    if (std::to_string(syms[cell]) == SYMBOL_ID_DOLPHIN) dolphinPos_ |= int64_t{1} << cell;
}

// Only now is it known where the reels stop.
Routine SlotMachine1009::SpinUpdateState() {
  co_await Base::SpinUpdateState();
  if (stickyPosBefore_ != 0)
    reelStripHelper->ReplaceStickySymbolWithRandom(*reelGroup, Info->SpinResult, 1, 9);
}

Routine SlotMachine1009::SpinEndState() {
  if (HasNewExtras(*Info) && Info->GetExtrasCount() >= 2) {
    // HitDolphins takes the sticky symbols off the reels, so the next mask has to count as
    // entirely new.
    stickyPosBefore_ = 0;
    Play(dolphinSound);
    std::vector<Path> paths = HitDolphins();
    co_await Seconds(HIT_DURATION);
    // The last path goes first. Wild stops are removed just before each path is played and not for
    // all paths at once, because the dolphins before it have turned more cells wild by then.
    for (size_t i = paths.size(); i-- > 0;) {
      RemoveWildStops(paths[i]);
      co_await MoveDolphin(paths[i]);
    }
    co_await Seconds(0.5);
    ClearPool();
  }
  co_await Base::SpinEndState();
}

Routine SlotMachine1009::FreespinEndState() {
  co_await Base::FreespinEndState();
  // Mask and symbols are cleared together; a mask left over would make the next free spins skip
  // dolphins in the same cells.
  stickyPosBefore_ = 0;
  reelGroupHelper->RemoveAllStickySymbols();
}

// --- jumps

std::vector<SlotMachine1009::Path> SlotMachine1009::HitDolphins() {
  // In free spins the first extra is the mask of the dolphins; otherwise they come from
  // dolphinPos_. Each dolphin then has one more extra, the mask of its stops, in the order of
  // CellsOf. Three dolphins therefore need four extras.
  Extras extras = SpinExtras(*Info);
  Path dolphins = CellsOf(Info->IsFreespin ? extras.At(0) : dolphinPos_);
  extras.Require(static_cast<int>(dolphins.size()) + 1);
  std::vector<Path> paths;
  for (int extra = 1; SymbolPosition dolphin : dolphins) {
    Path& path = paths.emplace_back(CellsOf(extras.At(extra++)));
    path.insert(path.begin(), dolphin);
    // The dolphin becomes the main symbol here, so it is still on the reel once the sticky symbols
    // are removed below.
    reelGroup->GetReel(dolphin.reelIndex)->ChangeMainSymbol(dolphin.mainIndex, SYMBOL_ID_DOLPHIN);
  }
  reelGroupHelper->RemoveAllStickySymbols();
  reelGroupHelper->SetVisualSymbolsByID(SYMBOL_ID_DOLPHIN, SymbolVisualType::Hit, 1);
  return paths;
}

void SlotMachine1009::RemoveWildStops(Path& path) const {
  auto isWild = [this](SymbolPosition cell) { return SymbolIn(*reelGroup, cell)->isWild; };
  // An empty path has no start to step over, so it must not reach begin() + 1.
  if (!path.empty()) path.erase(std::remove_if(path.begin() + 1, path.end(), isWild), path.end());
}

SlotMachine1009::JumpAnimation SlotMachine1009::ReadJumpAnimation(int fromReel, int toReel) {
  // From reel 1 to reel 4 the count is 3, which picks the third entry, 1.333 seconds. Distances
  // beyond the table take its last entry.
  int count = std::clamp(toReel - fromReel, 1, static_cast<int>(jumpAnimations.size()));
  return jumpAnimations[count - 1];
}

// Plays one jump from each stop, the last of them off the grid. With five columns and stops on
// reels 0 and 2, the first jump covers 2 reels, and the second covers 5 - 2 = 3.
Routine SlotMachine1009::MoveDolphin(Path path) {
  auto waterAt = [this](SymbolPosition cell) {
    return Vec2(SymbolIn(*reelGroup, cell)->object->Position()) - Vec2{0, 0.3f};
  };
  reelGroupHelper->SetVisualAllSymbols(SymbolVisualType::Idle);
  for (size_t i = 0; i < path.size(); ++i) {
    SymbolPosition from = path[i];
    bool leaves = i + 1 == path.size();
    int columns = reelGroup->Column();
    Vec2 to = waterAt(leaves ? SymbolPosition{columns - 1, from.mainIndex} : path[i + 1]);
    // The exit lands in the row of the last stop, 1.75 symbol widths right of the last column.
    if (leaves) to.x += 1.75f * reelGroup->GetReel(from.reelIndex)->symbolSize.x;
    JumpAnimation jump =
        ReadJumpAnimation(from.reelIndex, leaves ? columns : path[i + 1].reelIndex);

    Play(splashSound);
    // Jump returns as soon as its objects are shown. The wait for the landing is in HitWild, so
    // the next jump can't start before this one is over.
    co_await Jump(waterAt(from), to, jump);
    co_await HitWild(from, jump);
    co_await NextFrame();
  }
}

Routine SlotMachine1009::Jump(Vec2 from, Vec2 to, JumpAnimation jump) {
  DolphinJumpSetting setting = dolphinJumpSettings->GetValue(jump.Count - 1);
  Ref<SpineObject> dolphin = Place(dolphinPool_, from, Format("jump{0}", jump.Count));
  if (jump.Count < jumpAnimations.back().Count) {  // the longest animation moves by itself
    // The delays are taken out of the animation's length: 0.867 seconds with the default delays of
    // 0.2 leave 0.467 for the move. Delays longer than the animation give 0, not a negative time.
    float flight = std::max(0.f, jump.Duration - setting.preDelay - setting.postDelay);
    Tween::Move(dolphin->object, {to.x, to.y, dolphin->object->Position().z}, flight)
        .SetDelay(setting.preDelay)
        .SetEase(setting.curve);
  }
  Ref<SpineObject> in = Place(splashPool_, from, "in");
  Ref<SpineObject> out = Place(splashPool_, to, Format("out{0}", jump.Count));
  activeDolphins_.push_back(dolphin);
  activeSplashes_.insert(activeSplashes_.end(), {in, out});

  co_await EndOfFrame();
  for (Ref<SpineObject> shown : {dolphin, in, out}) shown->object->SetActive(true);
}

Routine SlotMachine1009::HitWild(SymbolPosition cell, JumpAnimation jump) {
  constexpr float kFadeTime = 0.395f;
  Ref<Symbol> old = SymbolIn(*reelGroup, cell);
  // A cell that is wild already needs no fade, but the full wait stays, as it paces the path.
  if (old->isWild) co_return co_await Seconds(jump.Duration);

  Ref<Symbol> wild = symbolPool->Get(SYMBOL_ID_WILD);
  wild->object->SetPosition(old->object->Position());
  for (int index : {1, 0}) wild->SetVisual(SymbolVisualType::Idle, index);
  Ref<SpriteRenderer> coming = SpriteOf(*wild), going = SpriteOf(*old);
  if (coming) {
    coming->color.a = 0;
    Tween::Fade(coming, 1, kFadeTime).SetEase(Ease::InOutCirc);
  }
  if (going) Tween::Fade(going, 0, kFadeTime).SetEase(Ease::InOutCirc);
  co_await Seconds(kFadeTime);

  wild->SetVisual(SymbolVisualType::Idle);
  reelGroup->GetReel(cell.reelIndex)->ChangeMainSymbol(cell.mainIndex, wild);
  // The old symbol was faded out; its sprite is made opaque again so that it doesn't stay
  // invisible if it is used again.
  if (going) going->color.a = 1;
  // Together with the fade this makes up the whole jump: 0.395 + 0.472 = 0.867 seconds for the
  // shortest.
  co_await Seconds(jump.Duration - kFadeTime);
}

void SlotMachine1009::ClearPool() {
  PutAway(activeDolphins_, dolphinPool_);
  PutAway(activeSplashes_, splashPool_);
}

}  // namespace slots::s1009
