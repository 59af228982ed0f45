#pragma once
#include "slots/framework/reels/vertical_reel.h"
#include "slots/framework/ui/popups/feature_popups.h"

namespace slots::s1037 {

// Red follows a row with a prize. Zero follows one without, and runs from right to left.
enum class RespinState { None, Red, Zero };
ENUM_NAMES(RespinState, None, Red, Zero)

// Eases into new speeds, and rests off-centre when it lands with a blank at its bottom.
class VerticalReel1037 : public VerticalReel {
  COMPONENT(VerticalReel1037, VerticalReel)
 public:
  static constexpr std::string_view SYMBOL_ID_DIA = "10", SYMBOL_ID_BLANK = "11";

  float speedChangingDuration = 0.4f;
  Curve speedChangingCurve = Curve::Linear();
  float symbolsShiftingOffset = 0.4f;

  s1037::RespinState RespinState() const { return respinState_; }
  void SetRespinState(s1037::RespinState state);
  void UpdateVisualIndex();
  void UpdateBaseBottomPositionY(std::string_view bottomSymbolID, std::string_view nextSymbolID,
                                 float duration);
  void ChangeBaseBottomPositionY(float duration);

  using Base::AddSymbol;
  Ref<Symbol> AddSymbol(int reelStripIndex, std::string_view id, std::string_view value,
                        bool addToFirst) override;
  void OnSlotMachineStart() override;

 protected:
  Routine OnSpinState() override;
  Routine OnSlowdownState() override;

 private:
  static constexpr float kShiftTime = 0.4f;
  Routine Shift(float duration);

  s1037::RespinState respinState_ = s1037::RespinState::None;
  float nextBaseBottomPositionY_ = 0, initialSpinSpeed_ = 0;
  RoutineHandle shift_;
};

// Beside a reel group: its reels land without passing further strip cells.
class ReelStripShift1037 : public Component {
  COMPONENT(ReelStripShift1037, Component)
 protected:
  void OnCreated() override;
  void OnStarted() override;

 private:
  void OnReelStateStart(int reelIndex, ReelState state, Ref<BaseReel> reel);
  Ref<ReelGroup> reelGroup_;
};

// Only asks to be closed; the machine closes it when it is ready.
class FreeSpinPopup1037 : public FreeSpinPopup {
  COMPONENT(FreeSpinPopup1037, FreeSpinPopup)
 public:
  void Initialize(int freeSpinCount, bool enableAutoClose, bool useVibrate, bool muteBgm,
                  std::function<void()> letPopupClose);
  void Close() override;
  void CloseManually() { Base::Close(); }

 private:
  std::function<void()> letPopupClose_;
};

}  // namespace slots::s1037
