/*
 * Turns loading steps into a sliding bar with a percentage, and leads from a waiting scene into
 * the portrait slot scene.
 */
#include "slots/host/slot_loading.h"

#include "engine/core/scenes.h"
#include "engine/text/format.h"
#include "engine/ui/slider.h"
#include "engine/ui/text.h"

namespace client {

FIELDS(SlotLoadingSlider, LoadingSlider, TxtLoadingRate)
METHODS(SlotLoadingSlider, OnChangeValue)
FIELDS(SlotLoadingScene, enViewTye, Delay)

void SlotLoadingSlider::OnCreated() { LoadingSlider->SetValue(0); }
void SlotLoadingSlider::InitSlider(Ref<SlotGameScene_S2> scene) {
  LoadingSlider->SetValue(0);
  ParentScript = scene;
}
// Steps add up in EndRate and not from the bar's present value, so one that interrupts a slide
// loses nothing: 0.3 and then 0.2 aim at 0.5.
void SlotLoadingSlider::UpdateLoading(float step) {
  EndRate += step;
  tween_.Kill();
  tween_ = Tween::Slide(LoadingSlider, EndRate, 2).SetEase(Ease::Linear);
}
float SlotLoadingSlider::GetLoadingValue() const { return LoadingSlider->Value(); }
void SlotLoadingSlider::OnChangeValue() {
  // Holds the bar at its end before the text is made, so 1.2 reads 100%.
  if (GetLoadingValue() > 1) LoadingSlider->SetValue(1);
  TxtLoadingRate->text = Format("{0}%", static_cast<int>(GetLoadingValue() * 100));
}

void SlotLoadingScene::OnStarted() { StartRoutine(Load()); }
Routine SlotLoadingScene::Load() {
  co_await Seconds(Delay);
  co_await Scenes::Current().Load("Scene_SlotGame_V");
  UnLoadLoadingScene();
}
void SlotLoadingScene::UnLoadLoadingScene() { object->Destroy(); }

}  // namespace client
