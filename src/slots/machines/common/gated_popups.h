#pragma once
#include "slots/framework/ui/popups/feature_popups.h"

namespace slots {

// Keeps a popup open while its intro plays, and lets it close once.
class IntroGate {
 public:
  void Open(Component& popup, float openTime) {
    isClosed_ = false;
    intro_ = popup.After(openTime, [] {});
  }
  bool TryClose() { return !intro_.IsRunning() && !std::exchange(isClosed_, true); }

 private:
  RoutineHandle intro_;
  bool isClosed_ = false;
};

// The result of a link game. It plays its way out, and then the dimming ends at once.
class GatedResultPopup : public ResultWinPopup {
  COMPONENT(GatedResultPopup, ResultWinPopup)
 public:
  Ref<Animator> anim;
  float openTime = 0, closeTime = 0;

  void Initialize(int64_t wonCoins, bool enableAutoClose, std::function<void()> onShared) override;
  void Close() override;

 protected:
  void OnCreated() override;
  virtual Routine PlayOut();

 private:
  IntroGate gate_;
};

}  // namespace slots
