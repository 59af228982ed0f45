/*
 * Moves reels by one cell after they stop, when a symbol next to the middle line pulls them.
 * Pass() walks the reels in order, asks a pull function for a direction, and waits for each move
 * to end before it looks at the next reel. The two public events differ just in that function: one
 * knows bars with a fixed side, the other a symbol that pulls from both.
 */
#include "slots/legacy/themes/classic/up_down.h"

#include "slots/legacy/host/animator_director.h"
#include "slots/legacy/hub/controller.h"
#include "slots/legacy/themes/classic/wiring.h"

namespace client::legacy {

FIELDS(ClassicUpDownReelManager, upDownDelay)

// Every reel set calls this; the main one is the first.
void ClassicUpDownReelManager::InitClassicUpDownReelManager(Ref<SlotGameController> hub,
                                                            const Reels& reels) {
  if (controller) return;
  controller = hub;
  reelStripsList = reels;
}

int ClassicUpDownReelManager::Beside(ReelStripsSprite& reel, int offset) {
  return reel.GetReel(reel.MiddleLine() + offset).SymbolIndex;
}

auto ClassicUpDownReelManager::PullOfBars(ReelStripsSprite& reel) -> Pull {
  using enum JazzTime;
  const JazzTime up{Beside(reel, 1)}, down{Beside(reel, -1)};
  // A bar counts on its own side alone: 7 above the line pulls up, while 10 above it does nothing.
  // If both sides pull, up wins.
  if (up >= BAR_3_UP && up <= BAR_1_UP) return ReelStripsSprite::ReelDirection::UP;
  if (down >= BAR_3_DOWN && down <= BAR_1_DOWN) return ReelStripsSprite::ReelDirection::DOWN;
  return {};
}

auto ClassicUpDownReelManager::PullOfEitherSide(ReelStripsSprite& reel) -> Pull {
  constexpr int kPulls = static_cast<int>(BlackAndWhite::TWO_DIRECTION);
  if (Beside(reel, 1) == kPulls) return ReelStripsSprite::ReelDirection::UP;
  if (Beside(reel, -1) == kPulls) return ReelStripsSprite::ReelDirection::DOWN;
  return {};
}

Routine ClassicUpDownReelManager::Pass(Reels reels, Pull (*pullOf)(ReelStripsSprite&)) {
  ResetUpDownSymbolSound();
  // reels is a copy, so cutting it leaves the caller's list whole.
  if (reels.size() > Classic::kReels) reels.resize(Classic::kReels);
  for (const Ref<ReelStripsSprite>& reel : reels) {
    const Pull pull = pullOf(*reel);
    if (!pull) continue;
    co_await Seconds(upDownDelay);
    PlayUpDownSound(true);
    co_await reel->MoveReelOneShot(*pull);
    PlayUpDownSound(false);
    // Raised after the sound is switched off, so on and off reach the same parameter. It counts
    // moves, not reels: if the first and third reels pull, they use UpDown_0 and UpDown_1.
    ++upDownSymbolSound;
  }
}

void ClassicUpDownReelManager::PlayUpDownSound(bool isOn) {
  controller->slotMachineAnimatorDirector->SlotMachineSetBool(
      Format("UpDown_{0}", upDownSymbolSound), isOn);
}

void ClassicUpDownReelManager::PlaySymbolAnimationHide(int reelIndex, bool hide) {
  ReelStripsSprite& reel = Reel(reelIndex);
  const Pull pull = PullOfBars(reel);
  // The kept cell is shifted from the base line by the number of the bar's direction; without a
  // pull it is the base line itself. With hide false every cell gets false.
  const int kept = reel.BaseLine() - (pull ? static_cast<int>(*pull) : 0);
  for (int cell = 0; cell < std::ssize(reel.CurrentReel()); ++cell)
    reel.GetReel(cell).PlaySymbolAnimationHide(hide && cell != kept);
}

}  // namespace client::legacy
