#pragma once
#include "engine/ui/describable.h"
#include "slots/framework/ui/popups/feature_popups.h"

namespace slots::s1041 {

class SlotMachine1041;

// The stars that lead to super free spins.
class SuperBonusHUD1041 : public Component, public Describable {
  COMPONENT(SuperBonusHUD1041, Component)
 public:
  static constexpr std::string_view TRIGGER_ON = "On", TRIGGER_ON_IDLE = "OnIdle";
  static constexpr std::string_view TRIGGER_OFF = "Off", TRIGGER_OFF_IDLE = "OffIdle";
  static constexpr std::string_view TRIGGER_EMPTY = "empty", TRIGGER_SHOT1 = "shot1";
  static constexpr std::string_view TRIGGER_SHOT2 = "shot2", TRIGGER_SHOT3 = "shot3";
  static constexpr std::string_view TRIGGER_SHADOW_ON = "on", TRIGGER_SHADOW_OFF = "off";

  std::vector<Ref<Animator>> starList;
  Ref<SortingGroup> starSortingOrder, titleSortingGroup;
  Ref<Animator> title, shadow;

  void SetCount(int count, bool useAnimation, bool playTitleAnimation);
  int GetCount() const { return count_; }
  void SetShadowActive(bool isOn);
  void SetTitleSortingOrder(int order);
  void SetStarSortingOrder(int order);

  void Describe(Description& out) override;

 protected:
  void OnCreated() override;

 private:
  int count_ = 0;  // the stars below it are lit
};

// Shows for some seconds after the bet has changed.
class BetInfoView1041 : public Component {
  COMPONENT(BetInfoView1041, Component)
 public:
  Ref<Animator> animator;
  float duration = 0, closeDuration = 0;

  void Show();
  void Hide() { currentTime_ = duration; }
  bool IsShow() const { return isShow_; }

 protected:
  void OnCreated() override { object->SetActive(false); }
  void OnDisabled() override { isShow_ = false; }

 private:
  Routine ShowRoutine();

  bool isShow_ = false;  // not while it closes
  float currentTime_ = 0;
};

// Opens with another sound after super free spins.
class ResultWinPopup1041 : public ResultWinPopup {
  COMPONENT(ResultWinPopup1041, ResultWinPopup)
 public:
  Ref<SoundPlayer> normalSound, superSound;
  Ref<SlotMachine1041> slotMachine;  // none: that of the scene

  void Initialize(int64_t wonCoins, bool enableAutoClose,
                  std::function<void()> shareAction) override;
};

}  // namespace slots::s1041
