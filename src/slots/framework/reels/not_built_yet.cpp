// What others use of this folder and is not built yet. Whoever builds one takes its lines from
// here.
#include "slots/framework/reels/dim_panel.h"
#include "slots/framework/reels/reel_effect.h"
#include "slots/framework/reels/signal_effect.h"

namespace slots {

namespace {
template <class T>
const Class& Unbuilt() {
  static const Class made{
      .name = TypeName<T>(), .fullName = TypeName<T>(), .base = &Component::StaticClass()};
  return made;
}
}  // namespace

const Class& SignalEffect::StaticClass() { return Unbuilt<SignalEffect>(); }
Routine SignalEffect::Play(SignalPosition) { co_return; }
void SignalEffect::StopAll() {}

const Class& ReelEffect::StaticClass() { return Unbuilt<ReelEffect>(); }
void ReelEffect::OnStarted() {}
void ReelEffect::OnDestroyed() {}
void ReelEffect::SetPaylinesData(bool, const std::vector<std::vector<int>>&) {}
Ref<slots::ReelGroup> ReelEffect::ReelGroup() { return reelGroup; }
std::vector<ReelEffect::TriggeredInfo> ReelEffect::GetTriggeredSymbols(int) const { return {}; }

const Class& DimPanel::StaticClass() { return Unbuilt<DimPanel>(); }
void DimPanel::OnCreated() {}
void DimPanel::Show(float) {}
void DimPanel::Hide(float) {}

}  // namespace slots
