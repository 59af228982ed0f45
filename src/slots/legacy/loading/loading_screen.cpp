/*
 * Runs the loading screen from three events of the CasinoController: the start shows it, progress
 * moves the bar, and completion fades it out. The fade makes a panel opaque, swaps what lies
 * behind it and clears the panel again, so that the swap isn't seen.
 */
#include "slots/legacy/loading/loading_screen.h"

#include "engine/text/format.h"
#include "engine/ui/camera.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "slots/legacy/hub/casino_controller.h"

namespace client::legacy {

FIELDS(SlotGameLoading, rootActive, progress, progressBar, loadingCamera, particleObject, fadePanel,
       fadeOutTime, startValue, endValue)

void SlotGameLoading::OnCreated() {
  CasinoController& events = CasinoController::Instance();
  events.onGameLoadingStart.Add(this, &SlotGameLoading::OnGameLoadingStart);
  events.onGameLoadingProgress.Add(this, &SlotGameLoading::OnGameLoadingProgress);
  events.onGameLoadingComplete.Add(this, &SlotGameLoading::OnGameLoadingComplete);
}

void SlotGameLoading::OnGameLoadingStart() { rootActive->SetActive(true); }

void SlotGameLoading::OnGameLoadingProgress(float value) {
  // A screen without the percentage text leaves its bar alone too.
  if (!progress) return;
  // Only the width changes. With widths from 0 to 600, a value of 0.5 gives 300 and "50%";
  // fractions of a percent are cut, so 0.999 shows 99%.
  progressBar->SetSizeDelta({Lerp(startValue, endValue, value), progressBar->SizeDelta().y});
  progress->text = Format("{0}%", static_cast<int>(value * 100));
}

void SlotGameLoading::OnGameLoadingComplete() {
  particleObject->SetActive(false);
  StartRoutine(FadeAway());
}

Routine SlotGameLoading::FadeAway() {
  co_await FadePanel(true);
  rootActive->SetActive(false);
  if (loadingAssetObject) loadingAssetObject->SetActive(false);
  // From here on the camera keeps the colours already drawn below it, so the machine shows through
  // as the panel fades.
  loadingCamera->clearFlags = ClearFlags::Depth;
  co_await FadePanel(false);
  loadingCamera->object->SetActive(false);
  fadePanel->SetActive(false);
  if (loadingAssetObject) loadingAssetObject->Destroy();
}

Routine SlotGameLoading::FadePanel(bool fadeIn) {
  const std::vector<Ref<Image>> images = fadePanel->GetComponentsInChildren<Image>();
  for (float done = 0; done < 1; co_await NextFrame()) {
    // A time of zero or less finishes in one step and avoids the division. With 0.5 seconds, a
    // frame of 0.1 adds 0.2.
    done = fadeOutTime > 0 ? Clamp01(done + Clock::Delta() / fadeOutTime) : 1;
    for (const Ref<Image>& image : images) image->SetAlpha(fadeIn ? done : 1 - done);
  }
}

}  // namespace client::legacy
