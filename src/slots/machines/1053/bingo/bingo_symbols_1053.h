#pragma once
// The three displays of a board cell, of which the cell's type selects one.
#include "slots/machines/1053/types_1053.h"

namespace slots::s1053 {

// Symbol ids of the board. A display may also be given a number that is none of them.
enum class BingoSymbolType {
  None = -1,
  Grand = 21,
  Mega,
  Major,
  Minor,
  Mini,
  Wheel = 27,
  Red = 31,
  Purple,
  Blue,
  Green,
  DirectPay1 = 71,
  DirectPay2,
  DirectPay3,
  DirectPay4,
  DirectPay5,
  DirectPay6,
  DirectPay7,
  DirectPay8,
};
ENUM_NAMES(BingoSymbolType, None, Grand, Mega, Major, Minor, Mini, Wheel, Red, Purple, Blue, Green,
           DirectPay1, DirectPay2, DirectPay3, DirectPay4, DirectPay5, DirectPay6, DirectPay7,
           DirectPay8)
enum class BingoSymbolState { None = -1, Idle, Bingo };
enum class CreateType { None, Normal, Strong };  // how a mark appears

inline constexpr int JACKPOT_SYMBOL_INDEX_BALANCE = 21;  // the id of grade 0

// From 0 for Grand; -1 for an id that is no jackpot.
constexpr int JackpotGradeOf(int64_t id) {
  bool isJackpot = id >= ToInt(BingoSymbolType::Grand) && id <= ToInt(BingoSymbolType::Mini);
  return isJackpot ? static_cast<int>(id) - JACKPOT_SYMBOL_INDEX_BALANCE : -1;
}

class BingoSymbol1053 : public Component {
  COMPONENT(BingoSymbol1053, Component)
 public:
  struct UpdateInfo {
    BingoSymbolType type = BingoSymbolType::None;  // None keeps the present one
    bool isForceDirectPay = false;                 // coins alone are left
    int64_t addCoins = 0;
    int64_t targetCoins = 0;  // from 1 on: in place of the coins that it has
  };
  struct Info {
    BingoSymbolType type = BingoSymbolType::None;
    BingoSymbolState bingoSymbolState = BingoSymbolState::None;
    int64_t coins = 0;
    void Clear() { *this = {.bingoSymbolState = bingoSymbolState}; }
  };

  Ref<Animator> animator;
  Texts whiteTextMeshArr, redTextMeshArr;
  float setTextDurationTime = 0;
  int64_t StandardBigCoins = 0;

  virtual void UpdateSymbol(CreateType createType, const UpdateInfo& update, bool isExtra);
  virtual void Remove() { info.Clear(); }
  const Info& GetInfo() const { return info; }
  int64_t GetCoins() const { return info.coins; }
  BingoSymbolType GetSymbolType() const { return info.type; }
  int GetJackpotGrade() const { return JackpotGradeOf(ToInt(info.type)); }
  bool IsJackpot() const { return GetJackpotGrade() >= 0; }
  bool IsBigCoins() const { return info.coins >= StandardBigCoins; }

  void Show(CreateType createType, bool isExtra);
  void Idle();
  void Bingo();
  void Reward() { SetTrigger(animator, "Reward"); }
  void IntroFeature() { SetTrigger(animator, "Intro"); }
  void OutroFeature() { SetTrigger(animator, "Outro"); }
  void PlusCoins() { SetTrigger(animator, "DPPlus"); }

  std::string GetType4Log() const { return EnumName(info.type); }
  virtual std::string GetCoins4Log() const { return {}; }
  virtual std::string BadgeInWords() const;  // what it shows beside its coins

 protected:
  void SelectTexts(bool isRed);
  void ToggleTextMesh(bool isOn);
  void SetCoinTextMeshArr(int64_t coins, float duration);
  void UpdateCoins(int64_t targetCoins);
  std::string FirstText() const;

  Info info;
};

// Coins, a jackpot's badge, or both.
class GoldSymbol1053 : public BingoSymbol1053 {
  COMPONENT(GoldSymbol1053, BingoSymbol1053)
 public:
  Objects grandArr, megaArr, majorArr, minorArr, miniArr;
  Ref<SceneObject> singleRoot, dualRoot;

  void UpdateSymbol(CreateType createType, const UpdateInfo& update, bool isExtra) override;
  void Remove() override;
  std::string GetCoins4Log() const override { return FirstText(); }
};

// The colour of a mini game, with its label or with coins.
class MiniGameSymbol1053 : public BingoSymbol1053 {
  COMPONENT(MiniGameSymbol1053, BingoSymbol1053)
 public:
  static constexpr int SYMBOL_INDEX_BALANCE = 31;  // the id of the first colour

  Objects redObjects, purpleObjects, blueObjects, greenObjects;
  Objects miniGameTexts;

  void UpdateSymbol(CreateType createType, const UpdateInfo& update, bool isExtra) override;
  void SetupMiniGame();
  void ToggleText(bool isOn) { SetShown(miniGameTexts, isOn); }
  void AllUnactive();
  void Remove() override;
  std::string GetCoins4Log() const override { return FirstText(); }
  std::string BadgeInWords() const override;

 private:
  void ShowColour(BingoSymbolType type);

  BingoSymbolType colour_ = BingoSymbolType::None;
  bool isSetup_ = false;  // the first colour stays until it is removed
};

// The wheel of the centre cell, and then what it has stopped on.
class WheelSymbol1053 : public BingoSymbol1053 {
  COMPONENT(WheelSymbol1053, BingoSymbol1053)
 public:
  Ref<SceneObject> wheelObject;
  Objects jackpotObjects;  // by grade

  void UpdateSymbol(CreateType createType, const UpdateInfo& update, bool isExtra) override;
  void UpdateCoins(int64_t targetCoins) { SetCoinTextMestArr(targetCoins, setTextDurationTime); }
  void ToggleTextMestArr(bool isOn) { ToggleTextMesh(isOn); }
  void SetCoinTextMestArr(int64_t coins, float duration) { SetCoinTextMeshArr(coins, duration); }
  void ToggleJackpotObject(bool isOn) { SetShown(jackpotObjects, isOn); }
  void UpdateJackpot(int grade) { ShowOnly(jackpotObjects, grade); }
  void Remove() override;
  std::string BadgeInWords() const override;
};

}  // namespace slots::s1053
