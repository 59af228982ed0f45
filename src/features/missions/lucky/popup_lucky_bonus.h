#pragma once
#include "app/popups/popup_base.h"

namespace client {

class LuckyBonusGameMultiple;
class LuckyBonusItem;

// The three free bonuses and the multiple of their prizes. It hides while one of their games plays.
class PopupLuckyBonus : public PopupBase {
  COMPONENT(PopupLuckyBonus, PopupBase)
 public:
  static constexpr std::string_view PopupName = "PopupLuckyBonus";

  std::vector<Ref<LuckyBonusItem>> _items;
  Ref<Text> _txtMutipleTime;
  Ref<SceneObject> _container;
  Ref<LuckyBonusGameMultiple> _bonusMultiple;

  static void Open();               // with fresh data
  static Routine HiddenOpenTask();  // behind a game; ends when it exists

  void OnCreatePopup(std::shared_ptr<Popup_Param> param) override;
  // While a game plays, the back button must neither close this popup nor ask to leave the app.
  bool ProcessBackButton() override { return !_isShow || Base::ProcessBackButton(); }
  void Show();
  void Hide();
  void UpdateUI(bool isAniMutiple);
  Routine ResetLuckyBonusTime();
  void OnClick_MutipleInfo();

 protected:
  void OnEnabled() override;

 private:
  Routine CountDownToReset();

  bool _isShow = true;
  RoutineHandle countdown_;
};

}  // namespace client
