#pragma once
#include "engine/ui/describable.h"
#include "slots/machines/1053/types_1053.h"
#include "slots/machines/common/direct_pay_table.h"

namespace slots::s1053 {

// The wheel of the centre cell: one reel of amounts, with the ids 0 to 9, and of jackpots.
class WheelFeature1053 : public Component, public Describable {
  COMPONENT(WheelFeature1053, Component)
 public:
  static constexpr std::string_view START_REEL_STRIP[] = {"6", "7",  "8", "9",  "21", "0",
                                                          "1", "25", "2", "22", "3"};

  Ref<PopupManager1053> popupManager;
  Ref<ExtraManager1053> extraManager;
  Ref<SceneObject> wheel;
  Ref<Animator> animator;
  Ref<ReelGroup> reelGroup;
  Ref<ReelStripFeed> reelStripFeed;
  Ref<SoundPlayer> sfxSpinStart, sfxSymbolHit, sfxWheelClose;
  float autoSpinDelay = 0, firstSpinStopDelayTime = 0;
  float wheelHitDuration = 0.7f, wheelCloseDuration = 1.5f;

  // The condition is an amount of the wheel, or else a jackpot's id.
  Routine StartWheel(int64_t stopWheelSymbolCondition, int64_t lineBet);
  void OpenWheel();  // a trial spin to the Grand
  void Initialize();
  void SetupDirectPayInfo(int64_t lineBet);
  void SetReelstripCoinValue(ReelGroup& reels) const;
  void SetReelGroupCoinValue(ReelGroup& reels) const;
  void UpdateDirectPay(ReelGroup& reels) const;
  void SetupReelStopInfo(int64_t stopWheelCondition);
  void SpinStart();
  void SpinStop();
  void Unactive() { wheel->SetActive(false); }

  void Describe(Description& out) override;

 private:
  Ref<BaseReel> Reel() const;
  Routine Spin();

  ReelStripHelper reelStripHelper_;
  std::vector<ReelStopInfo> reelStopInfoList_;
  std::map<int64_t, std::string> directPayInfoByCoins_;
  AmountsByID directPayInfoByID_;
};

}  // namespace slots::s1053
