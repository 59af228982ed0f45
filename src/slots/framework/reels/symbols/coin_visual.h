#pragma once
#include "slots/framework/types.h"

namespace slots {

// Shows the value of the symbol on its object: a badge for the names of the jackpots, else the
// text. Machines derive their own coins from it.
class CoinVisual : public Component {
  COMPONENT(CoinVisual, Component)
 public:
  enum class CoinTextType { Single, Multiple };
  struct MultipleCoinText {
    RECORD(MultipleCoinText)
    std::vector<Ref<TextMesh>> items;
  };
  static constexpr std::string_view VALUE_GRAND = "grand", VALUE_MEGA = "mega",
                                    VALUE_MAJOR = "major", VALUE_MINOR = "minor",
                                    VALUE_MINI = "mini";

  bool resetValueOnDisable = false;
  Ref<SceneObject> grand, mega, major, minor, mini;
  CoinTextType coinTextType = CoinTextType::Single;
  Ref<TextMesh> coinText;
  CoinVisual::MultipleCoinText multipleCoinText;
  Ref<SortingGroup> sortingGroup;
  int idleOrder = 0;
  int hitOrder = 1;  // while the symbol appears or is hit

  Ref<slots::Symbol> Symbol;
  std::string value;

  const std::string& GetValue() const { return value; }
  Ref<TextMesh> GetCoinText() const { return coinText; }
  void ChangeCoinText(int index);
  void ChangeVisualColor(Color color);
  void SetOrder(int order);
  void OnExtraValueChangeHandler(const std::string& changed) { SetValue(changed); }

  virtual void HideAll();
  virtual void OnVisualActivationChangeHandler(Ref<slots::Symbol> symbol,
                                               SymbolVisualType visualType, bool activation);
  virtual void SetValue(const std::string& value);
  virtual void ShowGrand();
  virtual void ShowMega();
  virtual void ShowMajor();
  virtual void ShowMinor();
  virtual void ShowMini();
  virtual void ShowDP(const std::string& value);

 protected:
  void OnCreated() override;
  void OnDisabled() override;

 private:
  std::vector<Ref<TextMesh>> coinTextList_;  // to choose from
};
ENUM_NAMES(CoinVisual::CoinTextType, Single, Multiple)

}  // namespace slots
