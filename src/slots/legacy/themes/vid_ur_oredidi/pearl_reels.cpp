/*
 * Runs a second set of reels that trades places with the free games' reels, on strips of one pearl
 * symbol and empty cells. Init builds the reels; after that a spin is Spin, then Setting with the
 * rows to land on, which starts Stop by itself. Break cuts short the wait inside Stop. The
 * remaining methods swap the two sets' positions, switch which set is visible, and redraw the
 * cells in another colour.
 */
#include "slots/legacy/themes/vid_ur_oredidi/pearl_reels.h"

#include "slots/legacy/components/buttons/button_state.h"
#include "slots/legacy/components/display/sound_standard.h"
#include "slots/legacy/hub/model.h"
#include "slots/legacy/reels/reel_manager.h"

namespace client::legacy {

FIELDS(VidUrOredidiReelManager, soundExtensionStandard, freeReelManager, model)
METHODS(VidUrOredidiReelManager, OnStopReelSpin)

namespace {

// Each string is one reel of 20 cells, so the pearls lie in the same places for each colour and
// only their symbol changes. For colour 0 the first reel begins 15, 14, 14, 14.
Grid<int> PearlStrips(int color) {
  static constexpr std::array<std::string_view, 5> kPearlPlaces{
      ".ooo......ooo...ooo.", "oooo.......oooo.....", "........ooooooo.....",
      "oooo.......ooo.....o", "......ooo....oooo..."};
  const int pearl = VidUrOredidiReelManager::kPearlOfColor[color == 0 || color == 1 ? color : 2];
  Grid<int> strips;
  for (std::string_view places : kPearlPlaces) {
    std::vector<int>& strip = strips.emplace_back();
    for (char place : places)
      strip.push_back(place == 'o' ? pearl : VidUrOredidiReelManager::kEmptyCell);
  }
  return strips;
}

}  // namespace

// This runs before the server has described the machine, so the strips give the size.
void VidUrOredidiReelManager::Init() {
  reelManager = GetComponent<ReelManager>();
  const Vec3 place = freeReelManager->reelPosition;
  // Only x differs from the free reels' reelPosition; the pearl reels wait there until
  // ChangePosition trades the two places.
  object->SetPosition({-1200, place.y, place.z});
  const Grid<int> strips = PearlStrips(0);
  reelManager->InitReelStrips(strips, kRows, static_cast<int>(strips.size()),
                              reelManager->reelWidth, reelManager->symbolSpace, 0);
  reelManager->InitReelPosition();
}

// --- a spin

void VidUrOredidiReelManager::Spin() {
  reelManager->ResetAnticipation();
  reelManager->SpinReel();
}

void VidUrOredidiReelManager::Setting(const Grid<int>& rows) {
  if (rows.empty()) zqDebug::LogError("Error : PearlBonusSymbolIndexArray is null");
  // The rows are regrouped by reel, because each reel is given its own symbols to land on.
  const Grid<int> reels = ReelManager::GetChangeWantedValue(rows);
  for (const auto& reel : reelManager->reelStripsList) reel->SelectReelClean();
  for (int i = 0; i < std::ssize(reels); ++i) reelManager->Reel(i).SelectSymbolIndex(reels[i]);
  StartRoutine(Stop());
}

// Until it winds up, a reel still has the speed with which it last landed.
bool VidUrOredidiReelManager::IsRunAll() const {
  return reelManager->IsRunAll() && !reelManager->Reel(0).IsWindingUp();
}

// Waits for full speed first, so a result that comes during the wind-up can't stop the reels
// early. They then run for one more second unless isBreak is set. StopReel is started on the reel
// manager and not awaited.
Routine VidUrOredidiReelManager::Stop() {
  co_await Until([this] { return IsRunAll(); });
  buttonState->SetStop(true);
  buttonState->OnDisabledButtonSpin(false);
  const double end = Clock::Game() + 1;
  co_await Until([&] { return reelManager->isBreak || Clock::Game() >= end; });
  reelManager->StartRoutine(reelManager->StopReel());
}

void VidUrOredidiReelManager::Break() {
  reelManager->isBreak = true;
  for (const auto& reel : reelManager->reelStripsList) reel->stopNow = true;
}

void VidUrOredidiReelManager::OnStopReelSpin() {
  soundExtensionStandard->object->SendMessage("PlayReelStopSoundDefault");
}

// --- their place

// The design gives the place back after every series, also one whose bonus was not shown.
void VidUrOredidiReelManager::ChangePosition(bool isBonusStart) {
  // A call that repeats the present state does nothing. Without this, a second call with false
  // would swap the places again and leave the pearl reels where the free reels belong.
  if (std::exchange(hasTakenPlace_, isBonusStart) == isBonusStart) return;
  const Vec3 place = freeReelManager->object->Position();
  freeReelManager->object->SetPosition(object->Position());
  object->SetPosition(place);
  ShowInPlaceOfFreeReels(isBonusStart);
}

Routine VidUrOredidiReelManager::ReelManagerActive(bool isActive, float delay) {
  co_await Seconds(delay);
  ShowInPlaceOfFreeReels(isActive);
}

void VidUrOredidiReelManager::ShowInPlaceOfFreeReels(bool isShown) {
  for (int i = 0; i < reelManager->ReelCount(); ++i) {
    reelManager->Reel(i).object->SetActive(isShown);
    freeReelManager->Reel(i).object->SetActive(!isShown);
  }
}

Routine VidUrOredidiReelManager::InitReelManagerActive(bool isActive, float delay) {
  return reelManager->ChangeReelStripsActive(isActive, delay);
}

// --- their colour

void VidUrOredidiReelManager::UseStrips(int color) {
  // The temporary grid lives as long as the loop, so its strips can be moved out.
  for (int i = 0; std::vector<int> & strip : PearlStrips(color))
    reelManager->Reel(i++).reelStrips = std::move(strip);
}

void VidUrOredidiReelManager::DisPlayReelStrips(int color) {
  UseStrips(color);
  // New strips don't change the cells already made, so cell i is redrawn with strip entry i.
  for (const auto& reel : reelManager->reelStripsList)
    for (int i = 0; i < std::ssize(reel->CurrentReel()); ++i)
      reel->GetReel(i).ChangeReel(i, reel->reelStrips[i]);
}

void VidUrOredidiReelManager::DisplayReelStrips(int color, const Grid<int>& rows) {
  DisPlayReelStrips(color);
  for (int row = 0; row < std::ssize(rows); ++row)
    for (int i = 0; i < std::ssize(rows[row]); ++i) {
      ReelSprite& cell = reelManager->Reel(i).GetLineIndexReel(row);
      // The cell keeps its strip index and only its symbol changes, so the rows shown need not
      // occur on the strip.
      cell.ChangeReel(cell.StripIndex, rows[row][i]);
    }
}

}  // namespace client::legacy
