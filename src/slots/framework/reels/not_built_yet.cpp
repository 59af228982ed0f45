// What the machine core uses of this folder and is not built yet: a group spins and stops, but has
// no reels. Whoever builds one takes its lines from here.
#include "slots/framework/reels/base_reel.h"
#include "slots/framework/reels/dim_panel.h"
#include "slots/framework/reels/reel_group.h"
#include "slots/framework/reels/reel_group_helper.h"
#include "slots/framework/reels/reel_strip_feed.h"
#include "slots/framework/reels/reel_strip_helper.h"
#include "slots/framework/reels/signal_effect.h"
#include "slots/framework/reels/symbol.h"

namespace slots {

// --- groups
FIELDS(ReelGroup, mainSymbolsLength)
void ReelGroup::OnCreated() {}
void ReelGroup::OnStarted() {}
Ref<BaseReel> ReelGroup::GetReel(int) const { return {}; }
bool ReelGroup::IsSpinning() const { return IsBusy(); }
void ReelGroup::StartSpin(std::vector<int>) { spinState_ = true; }
void ReelGroup::StopSpin(const std::vector<ReelStopInfo>&, int) { spinState_ = false; }
void ReelGroup::SetPauseSpins(bool pause) { pauseSpins_ = pause; }
void ReelGroup::ClearExtraStopDelayTimes() {}

void ReelGroupHelper::ChangeSymbolsWithCurrentReelStripIndex() {}
void ReelGroupHelper::SetTimeRateAll(float) {}
void ReelGroupHelper::SetKeepSpinning(bool) {}

// --- reels, strips, symbols
Ref<Symbol> BaseReel::GetMainSymbol(int, bool) const { return {}; }

int ReelStrip::GetValidIndex(int) const { return 0; }
void ReelStrip::ConsumeNextData() {}
std::string ReelStrip::GetStripString() const { return {}; }
void ReelStrip::SetAllTags(std::string_view, std::string_view) {}
void ReelStrip::SetID(std::string_view, std::string_view) {}

int ReelStripHelper::FindStopIndexOnReelStrip(ReelStrip&, const std::vector<std::string>&) {
  return 0;
}

void Symbol::SetValue(std::string_view value) { extraValue_ = value; }
void Symbol::RemoveAllSubstituteVisualsAtGlobal() {}

// --- what belongs to them
namespace {
template <class T>
const Class& Unbuilt() {
  static const Class made{
      .name = TypeName<T>(), .fullName = TypeName<T>(), .base = &Component::StaticClass()};
  return made;
}
}  // namespace

const Class& ReelStripFeed::StaticClass() { return Unbuilt<ReelStripFeed>(); }
void ReelStripFeed::Feed(const std::vector<std::string>&) {}

const Class& SignalEffect::StaticClass() { return Unbuilt<SignalEffect>(); }
Routine SignalEffect::Play(SignalPosition) { co_return; }
void SignalEffect::StopAll() {}

const Class& DimPanel::StaticClass() { return Unbuilt<DimPanel>(); }
void DimPanel::OnCreated() {}
void DimPanel::Show(float) {}
void DimPanel::Hide(float) {}

}  // namespace slots
