#pragma once
#include "engine/ui/graphic.h"
#include "slots/framework/ui/set_number.h"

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
    int maxLength = 0;  // digits; 0: any number
    int64_t coins = 0;
  };
  // Implemented by a machine that computes its jackpot amounts itself.
  class IJackpotCoinsDelegate {
   public:
    virtual ~IJackpotCoinsDelegate() = default;
    virtual const std::vector<int64_t>& JackpotCoins() = 0;
    virtual void UpdateJackpotCoinsWhenBetChanged() = 0;
    virtual void UpdateJackpotCoin(int index) = 0;
  };

  static constexpr float GLOBAL_SETTINGS_ANIM_TIME = 60;
  static constexpr float GLOBAL_SETTINGS_STARTING_PER = 0.01f;

  std::vector<JackpotItem> jackpotItemList;  // by grade
  bool useForceKMBUnitIndex = false;         // all are shortened alike
  float startingCoinPercentage = 0;          // of the bet, by which they creep
  bool useGlobalSettings = false;            // 1 % of the bet in a minute
  Ref<IJackpotCoinsDelegate> jackpotCoinsDelegate;
  Ref<SlotMachine> slotMachine;

  int Count() const { return static_cast<int>(jackpotItemList.size()); }
  // Stores and shows the amount. Unless `immediately`, the text then creeps upward from it.
  void SetCoins(int index, int64_t coins, bool immediately = false);
  // Shows the amount, at once or counting towards it, without the creep. `updateCoins` stores it.
  void SetCoins(int index, int64_t coins, bool updateCoins, bool immediately);
  int64_t GetCoins(int index) const;  // 0 past the end
  Ref<Text> GetJackpotText(int index) { return GetJackpotItem(index).text; }
  JackpotItem& GetJackpotItem(int index);  // the nearest one there is
  void DetermineKMBUnit();                 // chooses the unit that all amounts share
  void UpdateJackpotUnitIndex();           // the same, if useForceKMBUnitIndex is on

  void OnSlotMachineAwake() override;
  void OnSlotMachineStart() override;

 private:
  const std::vector<int64_t>& JackpotCoins() const;
  void OnTotalBetChange(int64_t totalBet);
  void OnChangeJackpotCoins(int index, int64_t coins, bool isReset);

  std::optional<int> kmbUnitIndex_;  // that all share
};

// Tells the bet that unlocks a jackpot, or that one has been unlocked.
class BenefitJackpotTooltip : public Component {
  COMPONENT(BenefitJackpotTooltip, Component)
 public:
  struct TextOption {
    RECORD(TextOption)
    bool useComma = true, useKMB = true;
    int kmbStartingPoint = 0;
    bool kmbSpace = false;
    int kmbMinLength = 0;
    bool kmbIgnoreDecimalPointUnderKilos = false, kmbIgnorZeroDecimalPoint = false;
    std::string prefix, sufix;
  };
  struct DestinationInfo {
    RECORD(DestinationInfo)
    Ref<SceneObject> target;
    Vec2 offset;  // in the target's own space
    TextOption textOption;
  };

  bool useAutoClose = false;
  float autoCloseTime = 3;
  bool disableWhenClose = true;
  Ref<Text> unlockText;
  std::vector<Ref<SceneObject>> gradeList;       // one per jackpot
  std::vector<DestinationInfo> destinationList;  // one per jackpot

  bool IsOn() const { return object->IsActive(); }
  void Open(int index, int64_t unlockCoin);
  void Close();

 protected:
  void OnDisabled() override;
};

// Which jackpots the bet unlocks, the highest first. A tap on a locked one asks for the bet that
// does.
class BenefitJackpotHUD : public Component, public ISlotMachineListener {
  COMPONENT(BenefitJackpotHUD, Component)
 public:
  enum class ChangeBetCondition { NotEqual, Less };  // than the wanted bet
  enum class AnimationParameterType { None, Trigger, Int, Float, Bool };

  struct ColorInfo {
    RECORD(ColorInfo)
    Ref<Graphic> target;
    Color on, off;
  };
  struct AlphaInfo {
    RECORD(AlphaInfo)
    Ref<Graphic> target;
    float on = 1, off = 0;
  };
  struct GameObjectInfo {
    RECORD(GameObjectInfo)
    std::vector<Ref<SceneObject>> onList, offList;
  };
  struct AnimationParameterInfo {
    RECORD(AnimationParameterInfo)
    AnimationParameterType parameterType = AnimationParameterType::None;
    std::string triggerValue;  // the parameter's name, whatever its type
    float floatValue = 0;
    bool boolValue = false;
    int intValue = 0;
    // These instead, when the machine is entered.
    bool skipAtFirstUpdate = false;
    AnimationParameterType skipParameterType = AnimationParameterType::None;
    std::string skipTriggerValue;
    float skipFloatValue = 0;
    bool skipBoolValue = false;
    int skipIntValue = 0;

    void Set(Animator& animator, bool isFirstUpdate) const;
  };
  struct AnimatorInfo {
    RECORD(AnimatorInfo)
    Ref<Animator> target;
    AnimationParameterInfo on, off;
  };
  struct SoundInfo {
    RECORD(SoundInfo)
    Ref<SoundPlayer> on, off;
  };
  struct Item {
    RECORD(Item)
    bool isOn = false;
    Ref<SceneObject> effectOn, effectOff;
    Ref<Button> button;
    bool useColor = false;
    std::vector<ColorInfo> colorInfoList;
    bool useAlpah = false;
    std::vector<AlphaInfo> alphaInfoList;
    bool useGameObject = false;
    GameObjectInfo gameObjectInfo;
    bool useAnimator = false;
    std::vector<AnimatorInfo> animatorInfoList;
    bool useSound = false;
    std::vector<SoundInfo> soundInfoList;

    void Show(bool isFirstUpdate, bool isEffectOn) const;
  };

  ChangeBetCondition changeBetCondition = ChangeBetCondition::Less;
  std::vector<int> ignoreBenefitIndexList;  // thresholds of the machine that count for nothing here
  Ref<BenefitJackpotTooltip> nextTooltip, unlockTooltip;
  bool disableFirstUpdateNextTooltip = false, disableFirstUpdateUnlockTooltip = true;
  Event<int, bool, bool> onValueChanged;  // grade, on, for the first time
  std::vector<Item> itemList;             // by grade
  Ref<SlotMachine> slotMachine;

  void UpdateItems(bool force, bool isEffectOn);  // force: also those that stay as they are
  bool IsOn(int index) const { return itemList.at(index).isOn; }
  void AllTooltipsClose();
  void OnButtonClick(int index);

  void OnSlotMachineAwake() override;
  void OnSlotMachineStart() override;

 protected:
  void OnEnabled() override;

 private:
  void OnTotalBetChange(int64_t totalBet);
  void OpenTooltip(Ref<BenefitJackpotTooltip> tooltip, bool disabled, int index);
  int64_t UnlockingBet(int index) const;

  std::vector<int> benefitRangeList_;  // the bet that unlocks each, rising
  int64_t latestTotalBetForNotEqual_ = 0;
  bool isFirstUpdate_ = false;
};
ENUM_NAMES(BenefitJackpotHUD::ChangeBetCondition, NotEqual, Less)
ENUM_NAMES(BenefitJackpotHUD::AnimationParameterType, None, Trigger, Int, Float, Bool)

}  // namespace slots
