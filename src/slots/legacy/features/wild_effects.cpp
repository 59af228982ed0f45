/*
 * Turns the attached wilds of a result grid into animations, either as one block for a whole reel
 * or as single throws to cells. Both ways copy the first child of their object and steer the
 * copies through animator integers, in coroutines that the caller can await. The throwing effect
 * makes its copies when it is created and uses them again in later spins, while a block is made
 * anew for each drop. A thrown wild gets onto the reels through ChangeWildSymbol, which the clip
 * calls.
 */
#include "slots/legacy/features/wild_effects.h"

#include "engine/content/audio.h"
#include "engine/content/word_table.h"
#include "engine/ui/description.h"
#include "engine/ui/particle_system.h"
#include "slots/legacy/design/shuffle.h"
#include "slots/legacy/hub/hub.h"
#include "slots/legacy/reels/reel_manager.h"

namespace client::legacy {

FIELDS(WildBlockEffect)
FIELDS(WildThrowingEffect, removeDelay, maxCount)
FIELDS(WildThrowingClipEvent)
METHODS(WildThrowingClipEvent, ChangeWildSymbol)

namespace {

// The marker's x position serves as a time in seconds. Without a marker startDelay keeps the value
// it had.
void ReadTransDelay(float& startDelay) {
  if (Ref<SceneObject> marker = World::Current().Find("ReelInfo/TransDelay"))
    startDelay = marker->Position().x;
}

}  // namespace

// --- blocks -------------------------------------------------------------------------------------

void WildBlockEffect::OnCreated() { ReadTransDelay(startDelay); }

Routine WildBlockEffect::InitWildBlock(Grid<int64_t> winReelInfo, StateEffect effectType) {
  if (effectType == StateEffect::RARUV_IRAZEREV) co_await DropBlocks(winReelInfo, effectType);
  if (effectType != StateEffect::DID_ED_EZAZIZ) co_return;
  // The fire is looked up once and kept. If it isn't found, the blocks fall without it and the
  // next call looks again.
  if (!particleWild)
    if (auto fire = World::Current().Find("Cinematic/AnimatorControl/FireBonusBallEffect_1"))
      particleWild = fire->GetComponent<ParticleSystem>();
  if (particleWild) particleWild->Play();
  co_await Seconds(startDelay);
  co_await DropBlocks(winReelInfo, effectType);
  if (particleWild) particleWild->Stop();
  co_await Seconds(3);
}

Routine WildBlockEffect::DropBlocks(Grid<int64_t> winReelInfo, StateEffect effectType) {
  for (int reel = 0; reel < std::ssize(winReelInfo); ++reel) {
    const std::vector<int64_t>& cells = winReelInfo[reel];
    // The first cell alone decides for its reel; an attached wild further down drops no block.
    if (cells.empty() || !SlotGameEvent::HasEvent(cells[0], SlotGameEvent::AttachWild)) continue;
    CreateWildBlock(reel, effectType);
    co_await Seconds(0.5);
  }
}

// The block's own animation brings it over its reel, so only its holder rides on a cell.
void WildBlockEffect::CreateWildBlock(int row, StateEffect effectType) {
  // row is the index of a reel here, as the cell below shows.
  Ref<SceneObject> original = object->Child(0);
  if (!original)
    return zqDebug::LogError(
        "WildBlockEffect::CreateRaruvIrazerevWildBlock::Error goldWildBlock Transform is null");
  Ref<SceneObject> block = Instantiate(original);
  Ref<SceneObject> holder = blocks_[row] = SceneObject::Create("dummy");
  block->SetParent(holder, true);
  CellOf(CurrentReels(), {row, -1}).AddChild(holder, false);
  // Started and not awaited, so the blocks follow each other by the 0.5 seconds of DropBlocks and
  // not by the 0.8 of this routine.
  StartRoutine(ShowWildBlock(block->GetComponent<Animator>(), effectType, row));
}

Routine WildBlockEffect::ShowWildBlock(Ref<Animator> animator, StateEffect effectType, int row) {
  if (effectType == StateEffect::RARUV_IRAZEREV) co_return animator->SetInteger("control", row);
  animator->SetInteger("move", row);
  co_await Seconds(0.8);
  // The reel may have carried the block away during the wait, so the animator is checked again.
  if (animator) animator->SetInteger("effect", row);
}

void WildBlockEffect::Describe(Description& out) {
  for (const auto& [reel, holder] : blocks_)
    if (holder && holder->IsActive()) out.Line(Format("Reel {0} is all wild", reel + 1));
}

// --- throws -------------------------------------------------------------------------------------

void WildThrowingEffect::OnCreated() {
  ReadTransDelay(startDelay);
  // Sound and particles loop because the length of the effect depends on the number of wilds;
  // ShowEffect stops them.
  if ((particleWild = GetComponent<ParticleSystem>())) particleWild->loop = true;
  if ((audioSource = GetComponent<AudioSource>())) audioSource->loop = true;
  object->AddComponent<WildThrowingClipEvent>();
  Create();
}

void WildThrowingEffect::Create() {
  if (object->ChildCount() == 0)
    return zqDebug::LogError(
        "FreeGameWildEffect::CreateWildEffect::Error wildThrowing Transform is null");
  // The original is hidden and goes last, behind its copies, so a maxCount of 11 gives 12
  // throwers. Without a child the list stays empty and ShowEffect returns at once.
  Ref<Animator> original = object->Child(0)->GetComponent<Animator>();
  original->object->SetActive(false);
  for (int i = 0; i < maxCount; ++i) AddCopy(original);
  animators.push_back(original);
}

// Takes the Ref by value, because ShowEffect passes animators.front() and emplace_back may move
// the elements while the original is still needed for its name.
void WildThrowingEffect::AddCopy(Ref<Animator> original) {
  Ref<SceneObject> copy = animators.emplace_back(Instantiate(original, object))->object;
  copy->name = original->object->name;
  copy->SetActive(false);
}

Routine WildThrowingEffect::ShowEffect(Grid<int64_t> winReelInfo, StateEffect style) {
  if (animators.empty()) co_return;
  if (particleWild) particleWild->Play();
  if (audioSource) audioSource->Play();
  currentGameState = style;
  wildList.clear();
  for (const CellEvent& wild : EventsOf(winReelInfo, SlotGameEvent::AttachWild))
    if (wildList.empty() || wildList.back() != wild.cell) wildList.push_back(wild.cell);
  while (animators.size() < wildList.size()) AddCopy(animators.front());
  co_await Show();
  if (particleWild) particleWild->Stop();
  if (audioSource) audioSource->Stop();
  // The last thrower is hidden 1.5 seconds after Show has ended, so the default of 2 lets it
  // vanish before Reset changes its integers.
  co_await Seconds(removeDelay);
  Reset();
}

Routine WildThrowingEffect::Show() {
  // Shuffled before the first throw, since from then on position i ties a cell to its animator.
  // With a delay of 0.5 the throws start at 0, 0.5 and 1 seconds after startDelay, and each object
  // is hidden 2 seconds after it appeared.
  ShuffleManager::Out::Shuffle(wildList);
  co_await Seconds(startDelay);
  for (size_t i = 0; i < wildList.size(); ++i) {
    animators[i]->object->SetActive(true);
    animators[i]->SetInteger("row", wildList[i].reel);
    animators[i]->SetInteger("col", wildList[i].Col());
    co_await Seconds(GetDelay());
    After(1.5, [this, i] { animators[i]->object->SetActive(false); });
  }
}

float WildThrowingEffect::GetDelay() const {
  return currentGameState == StateEffect::RARUV_IRAZEREV  ? 0.5f
         : currentGameState == StateEffect::DID_ED_EZAZIZ ? 0.3f
                                                          : 0;
}

void WildThrowingEffect::Reset() {
  for (size_t i = 0; i < wildList.size(); ++i) {
    animators[i]->SetInteger("row", 0);
    animators[i]->SetInteger("col", 0);
  }
}

void WildThrowingEffect::Describe(Description& out) {
  for (size_t i = 0; i < wildList.size(); ++i)
    if (animators[i]->IsActive()) out.Line(Say("A wild lands on {0}", Say(wildList[i].InWords())));
}

// A clip value that gives no cell is ignored, and so is a clip that still runs when there is no
// game controller. The flag of the free games picks the set of reels that gets the wild.
void WildThrowingClipEvent::ChangeWildSymbol(float index) {
  const std::optional<Cell> cell = Cell::OfClipValue(index);
  if (!cell || !SlotGameController::Instance()) return;
  const SlotGameReelManagerBase& sets = *Hub().reelManager;
  LaySymbol(Hub().IsFreeGame ? sets.Free() : sets.Main(), *cell, WildSymbol());
}

}  // namespace client::legacy
