// What the machine core uses of this folder and is not built yet: no popups, no control bar.
// Whoever builds one takes its lines from here.
#include "slots/framework/ui/bottom_ui.h"
#include "slots/framework/ui/buy_feature_ui.h"
#include "slots/framework/ui/feature_popups.h"
#include "slots/framework/ui/popup_system.h"

namespace slots {

namespace {
// Each T gets a static of its own, made on the first call, so repeated StaticClass calls for one
// type return the same address and two types never share one. The base is Component for every T
// passed here.
template <class T>
const Class& Unbuilt() {
  static const Class made{
      .name = TypeName<T>(), .fullName = TypeName<T>(), .base = &Component::StaticClass()};
  return made;
}
}  // namespace

const Class& BigWinPopup::StaticClass() { return Unbuilt<BigWinPopup>(); }
const Class& FreeSpinPopup::StaticClass() { return Unbuilt<FreeSpinPopup>(); }
const Class& ExtraSpinPopup::StaticClass() { return Unbuilt<ExtraSpinPopup>(); }
const Class& ResultWinPopup::StaticClass() { return Unbuilt<ResultWinPopup>(); }
const Class& ResultLosePopup::StaticClass() { return Unbuilt<ResultLosePopup>(); }
const Class& ChoicePopup::StaticClass() { return Unbuilt<ChoicePopup>(); }

// Both cache calls return without loading or keeping a popup.
FIELDS(PopupSystem)
void PopupSystem::AddCachedPopup(Ref<AssetBundle>, std::string_view, const Class&) {}
void PopupSystem::RemoveCachedPopup(std::string_view) {}

const Class& BuyFeatureUI::StaticClass() { return Unbuilt<BuyFeatureUI>(); }
// Drops its options, so callbacks handed over in them are not kept or called here.
void BuyFeatureUI::Initialize(const BuyFeatureOptions&) {}

const Class& BottomUI::StaticClass() { return Unbuilt<BottomUI>(); }
// The calls that change the bar store nothing, so a balance or auto spin count set here cannot be
// read back.
void BottomUI::Initialize(Ref<SlotMachine>, bool) {}
void BottomUI::Show(bool) {}
void BottomUI::Hide(bool) {}
void BottomUI::SetAutoSpin(int, float) {}
void BottomUI::SetBalance(int64_t) {}
// Both queries answer false whatever was set before, so a caller that asks first takes the buttons
// as locked.
bool BottomUI::GetSpinButtonInteractable() const { return false; }
bool BottomUI::GetAutoSpinButtonInteractable() const { return false; }

}  // namespace slots
