#pragma once

namespace client {

enum class SeedButtonStates : int { Unknown = -1, Selectable, Selected, Disabled, Max };

// One of the stakes that a new room may have. A disabled one stays disabled.
class SeedMoneyButton : public Component {
  COMPONENT(SeedMoneyButton, Component)
 public:
  Ref<SceneObject> Selectable, Selected, Disabled;  // how it looks
  Ref<Text> SelectableSeedMoney, SelectedSeedMoney, DisabledSeedMoney;
  Ref<Button> SeedButton;
  SeedButtonStates ButtonStates = SeedButtonStates::Unknown;
  int64_t SeedMoney = 0;

  void InitData(int64_t seed, SeedButtonStates state,
                std::function<void(SeedMoneyButton&)> callback = nullptr);
  void SetSeedMoney(int64_t seed);  // only what it shows
  void SetButtonState(SeedButtonStates state);
  void OnClick();

 private:
  std::function<void(SeedMoneyButton&)> _eventCallaback;
};

}  // namespace client
