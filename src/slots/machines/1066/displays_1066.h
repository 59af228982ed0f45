/*
 * Declares the displays that the machine drives: a HUD for pots and respin counts, a panel for
 * respin wins, and the popups for the bonus, the respins, jackpots and results. The names of
 * triggers and integers must match the parameters of the animators that they are sent to.
 */
#pragma once
#include "engine/ui/describable.h"
#include "slots/framework/ui/popups/feature_popups.h"
#include "slots/machines/1066/pots_1066.h"

namespace slots::s1066 {

class PotBonusHUD1066 : public Component {
  COMPONENT(PotBonusHUD1066, Component)
 public:
  static constexpr std::string_view LOCK_TRIGGER_NAME = "Lock", NORMAL_TRIGGER_NAME = "Normal";
  static constexpr std::string_view STEP_INT_NAME = "Step", SET_TRIGGER_NAME = "Set";
  static constexpr std::string_view RESPIN_TRIGGER_NAME = "BearKing";

  Ref<Animator> ani;
  // Each list may hold several texts, and all of a list get the same number.
  std::vector<Ref<Text>> currentRespinNumText, totalRespinNumText;

  void SetRespinText(int current, int total);
  void SetRespinHUD(bool on);
  // A plain int would choose this overload, because C++ does not convert int to PotType by itself.
  // Pass a PotType to show a set.
  void SetHUD(bool on);
  void SetHUD(PotType type);
};

// Collects the win of the respins, above the control bar.
class RespinWinPanel1066 : public Component {
  COMPONENT(RespinWinPanel1066, Component)
 public:
  Ref<SceneObject> root;
  Ref<Text> winCoinText;

  void SetActive(bool show);
  void ResetWinCoin();
  void SetCoin(int64_t coin, float duration) { SetNumber(winCoinText, coin, {}, duration); }
};

class PotBonusPopup1066 : public FeaturePopup, public Describable {
  COMPONENT(PotBonusPopup1066, FeaturePopup)
 public:
  static constexpr std::string_view SET_TRIGGER_NAME = "Set", STEP_INT_NAME = "Step";

  Ref<Animator> ani;

  void SetPotMode(PotType type);
  void OnTimesUp() override { Close(); }
  void Describe(Description& out) override;

 private:
  // Kept from SetPotMode so that Describe can name the features later.
  PotType type_ = NONE;
};

class RespinPopup1066 : public PopupBehaviour {
  COMPONENT(RespinPopup1066, PopupBehaviour)
};

class JackpotPopup1066 : public ResultWinPopup {
  COMPONENT(JackpotPopup1066, ResultWinPopup)
 public:
  static constexpr std::string_view SET_INT_NAME = "Set";

  Ref<Animator> ani;
  Ref<SceneObject> includeSymbolObject;  // says that the amount includes other wins

  void Set(int jackpotGrade, bool includeSymbol);
};

class ResultPopup1066 : public ResultWinPopup {
  COMPONENT(ResultPopup1066, ResultWinPopup)
};

}  // namespace slots::s1066
