#pragma once
#include "slots/framework/reels/vertical_reel.h"

namespace slots {

// Other settings for the motion of a reel; each part only where it is enabled.
struct VerticalReelSpinTranstionInfo : ReelWind, ReelSpin, ReelSlowdown, ReelBounce, ReelNudge {
  RECORD(VerticalReelSpinTranstionInfo)
  bool enableWind = false, enableSpin = false, enableSlowdown = false, enableBounce = false,
       enableNudge = false;

  bool operator==(const VerticalReelSpinTranstionInfo&) const = default;
  static VerticalReelSpinTranstionInfo Of(const VerticalReel& reel, bool enableAll = true);
  void Copy(const VerticalReel& reel);
  void Paste(VerticalReel& reel) const;
  void SetEnalbeAll(bool on);
};

// Swaps the motion settings of the reel on the same object.
class VerticalReelSpinTranstion : public Component {
  COMPONENT(VerticalReelSpinTranstion, Component)
 public:
  std::vector<VerticalReelSpinTranstionInfo> settings;

  void Set(int index);
  void SetDefault();  // restores the settings that the reel was created with
  void AddSetting(const VerticalReelSpinTranstionInfo& info);  // unless an equal one is listed
  void RemoveSetting(VerticalReelSpinTranstionInfo info) { std::erase(settings, info); }
  int Count() const { return static_cast<int>(settings.size()); }

 protected:
  void OnCreated() override;

 private:
  Ref<VerticalReel> reel_;
  VerticalReelSpinTranstionInfo originInfo_;
};

}  // namespace slots
