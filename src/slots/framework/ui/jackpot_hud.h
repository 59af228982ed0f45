#pragma once
#include "slots/framework/types.h"

namespace slots {

// The machine's jackpots, which creep upwards between two answers.
class JackpotHUD : public Component, public ISlotMachineListener {
  COMPONENT(JackpotHUD, Component)
 public:
  struct JackpotItem {
    RECORD(JackpotItem)
    Ref<Text> text;
    float animationTime = 0.5f;
    bool useKMB = false, useComma = true;
    int kiloStartingPoint = 0;
    std::string prefix, suffix;
    int maxLength = 0;
    int64_t coins = 0;
  };
  // Of a machine that works its jackpots out by itself.
  class IJackpotCoinsDelegate {
   public:
    virtual ~IJackpotCoinsDelegate() = default;
    virtual const std::vector<int64_t>& JackpotCoins() = 0;
    virtual void UpdateJackpotCoinsWhenBetChanged() = 0;
    virtual void UpdateJackpotCoin(int index) = 0;
  };

  std::vector<JackpotItem> jackpotItemList;  // by grade
  bool useForceKMBUnitIndex = false;         // all are shortened alike
  float startingCoinPercentage = 0;          // of the bet, by which they creep
  bool useGlobalSettings = false;
  Ref<IJackpotCoinsDelegate> jackpotCoinsDelegate;

  int Count() const { return static_cast<int>(jackpotItemList.size()); }
  void SetCoins(int index, int64_t coins, bool immediately = false);
  int64_t GetCoins(int index) const;
  Ref<Text> GetJackpotText(int index) const;
  JackpotItem& GetJackpotItem(int index);
  void UpdateJackpotUnitIndex();

  void OnSlotMachineAwake() override;
  void OnSlotMachineStart() override;
};

// Which jackpots the bet unlocks. A tap on a locked one asks for the bet that does.
class BenefitJackpotHUD : public Component, public ISlotMachineListener {
  COMPONENT(BenefitJackpotHUD, Component)
 public:
  Event<int, bool, bool> onValueChanged;  // grade, on, for the first time

  void UpdateItems(bool force, bool isEffectOn);
  bool IsOn(int index) const;
  void AllTooltipsClose();
  void OnButtonClick(int index);

  void OnSlotMachineAwake() override;
  void OnSlotMachineStart() override;
};

}  // namespace slots
