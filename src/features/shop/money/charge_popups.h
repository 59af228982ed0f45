#pragma once
// Free money: the notice of a refill, and the two ways to earn more.
#include "app/popups/popup_base.h"

namespace Kavrin::Lobby {
struct CasinoFreeCharge_Ans;
struct FreeCharge_Ntf;
}  // namespace Kavrin::Lobby

namespace client {

class FreeChargeDatas;

enum class REFILE_MONEY_TYPE : int { REFILE_MONEY_FYXCOIN, REFILE_MONEY_POKERCHIP };

// Tells that the server has credited a free charge.
class PopupRefil : public PopupBase {
  COMPONENT(PopupRefil, PopupBase)
 public:
  static constexpr char PopupName[] = "Popup_Refil";
  Ref<Text> TxtTitle, TxtDesc, TxtRefil;
  Ref<Button> BtnCharge1, BtnCharge2;

  // Shows and clears the pending charge. Ends when its popup has closed, or at once without one.
  static Routine OpenAsync(Ref<FreeChargeDatas> datas, REFILE_MONEY_TYPE type);
  void Init(const Kavrin::Lobby::FreeCharge_Ntf& charge);
  void Init(const Kavrin::Lobby::CasinoFreeCharge_Ans& charge);
  Routine OnClickFreeCharge();
  Routine OnClickVideoCharge();

 private:
  void ShowCharge(const std::string& currency, int64_t amount, int remainCount, int totalCount);
  void ShowDailyCharge(const std::string& currency, int64_t amount, int remainCount,
                       int totalCount);
  void FinishInit();
};

class PopupFreeCharge : public PopupBase {
  COMPONENT(PopupFreeCharge, PopupBase)
 public:
  static constexpr char PopupName[] = "Popup_FreeCharge";
  Ref<Text> TxtTitle, TxtDesc, TxtBtnFree, TxtBtnVideo;
  Ref<Button> BtnFree, BtnVideo;

  static Routine OpenAsync();  // ends when it has closed
  void Init();
  void OnClickFreeCharge();
  Routine OnClickVideoCharge();
};

}  // namespace client
