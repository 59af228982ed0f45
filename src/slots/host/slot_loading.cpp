#include "slots/host/slot_loading.h"

#include "engine/core/scenes.h"
#include "engine/text/format.h"
#include "engine/ui/slider.h"
#include "engine/ui/text.h"

namespace client {

FIELDS(SlotLoadingSlider, LoadingSlider, TxtLoadingRate)
METHODS(SlotLoadingSlider, OnChangeValue)
FIELDS(SlotLoadingScene, Delay)

void SlotLoadingSlider::InitSlider() { LoadingSlider->SetValue(0); }
void SlotLoadingSlider::UpdateLoading(float step) {
  EndRate += step;
  tween_.Kill();
  tween_ = Tween::Slide(LoadingSlider, EndRate, 2).SetEase(Ease::Linear);
}
float SlotLoadingSlider::GetLoadingValue() const { return LoadingSlider->Value(); }
void SlotLoadingSlider::OnChangeValue() {
  TxtLoadingRate->text = Format("{0}%", static_cast<int>(GetLoadingValue() * 100));
}

void SlotLoadingScene::OnStarted() { StartRoutine(Load()); }
Routine SlotLoadingScene::Load() {
  co_await Seconds(Delay);
  co_await Scenes::Current().Load("Scene_SlotGame_V");
  object->Destroy();
}

}  // namespace client
